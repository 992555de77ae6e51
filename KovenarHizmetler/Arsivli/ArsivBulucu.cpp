/*
 * Resolves the ids in a request by asking the map first; only on a miss are the stored lists read,
 * entered into the map and the map asked again. Document lists run both ways: a portal's good
 * answer goes to the map and to the disk, and a list read back from the disk goes to the map as
 * well. The map is held by reference and shared beyond the request, so a stored case list enters
 * it only while the request's session still stands.
 */
#include "KovenarHizmetler/Arsivli/ArsivBulucu.h"

#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarHizmetler/Arsivli/ArsivliCagri.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <algorithm>

namespace kovenar::hizmet {

namespace {

using ArsivKurallari::listedekiEvraklar;

// Only the list that has it: the others may be thousands of rows.
QList<AvukatDosyasi> dosyaninListesi(const JSONDegeri& listeler, ArsivTuru tur, const QString& dosyaId)
{
    // The whole list is returned and not just the one case, so that the map also learns the
    // neighbours against which dosyaBul looks for a twin.
    for (const auto& [anahtar, kayit] : listeler.nesne()) {
        auto dosyalar = AvukatDosyaAyristirici::dosyalar(kayit[u"satirlar"]);
        if (std::ranges::none_of(dosyalar, [&](const AvukatDosyasi& d) { return d.id() == dosyaId; }))
            continue;
        // A citizen's cases are kept under the unit's name.
        if (tur == ArsivTuru::vatandas) {
            for (AvukatDosyasi& dosya : dosyalar)
                dosya.birimId.clear();
        }
        return dosyalar;
    }
    return {};
}

} // namespace

Gorev<std::optional<ArsivBulucu::Dosya>> ArsivBulucu::dosyaBul(QString dosyaId)
{
    if (!harita_.dosya(dosyaId)) {
        const JSONDegeri listeler = co_await cagri_.oku(ArsivAdi::dosyaListesi(tur_));
        const auto liste = co_await arkaPlanda(
            [listeler, tur = tur_, dosyaId] { return dosyaninListesi(listeler, tur, dosyaId); });
        // Both waits above may outlast the session, and the map must not then receive the cases of
        // the person before.
        if (cagri_.ayniOturum())
            harita_.dosyalariKaydet(liste, false);
    }
    const auto dosya = harita_.dosya(dosyaId);
    // A case found in the map without any reading passes the same session check.
    co_return dosya && !harita_.esiVar(*dosya) && cagri_.ayniOturum() ? dosya : std::nullopt;
}

Gorev<std::optional<ArsivHaritasi::Belge>> ArsivBulucu::belgeBul(QString dosyaId, QString evrakId)
{
    if (const auto belge = harita_.belge(dosyaId, evrakId))
        co_return belge;
    const auto dosya = co_await dosyaBul(dosyaId);
    if (!dosya)
        co_return std::nullopt;
    // Called for what it does to the map; the record itself is not needed here.
    co_await saklananEvraklar(dosyaId, *dosya);
    co_return harita_.belge(dosyaId, evrakId);
}

Gorev<void> ArsivBulucu::evraklariSakla(QString dosyaId, Dosya dosya, JSONDegeri satirlar)
{
    const auto evraklar = listedekiEvraklar(tur_, satirlar);
    // The last argument is true only for rows that the portal itself has just given; a station's
    // stored answer passes false, like the rows that saklananEvraklar reads back.
    harita_.belgeleriKaydet(dosyaId, dosya, evraklar, !cagri_.baskaArsivden());
    const JSONDegeri yeni = JSONDegeri::Nesne{{u"ts"_s, cagri_.simdi()},
                                              {u"birimId"_s, dosya.birimId},
                                              {u"birimAdi"_s, dosya.birimAdi},
                                              {u"dosyaNo"_s, dosya.dosyaNo},
                                              {u"satirlar"_s, satirlar}};
    const QString ad = ArsivAdi::evrakListesi(tur_, dosya.anahtar());
    if (!evraklar.isEmpty())
        co_return co_await cagri_.yaz(ad, yeni);
    // A case never loses all its documents, and their copies are found through this list alone.
    co_await cagri_.guncelle(ad, [yeni, tur = tur_](const JSONDegeri& eski) {
        // With 12 documents stored and none in the answer the old record stays whole, its "ts"
        // included; with none stored the new one is written. Deciding inside the update means that
        // no other write can come between the look and the change.
        return listedekiEvraklar(tur, eski[u"satirlar"]).isEmpty() ? yeni : eski;
    });
}

Gorev<JSONDegeri> ArsivBulucu::saklananEvraklar(QString dosyaId, Dosya dosya)
{
    const JSONDegeri kayit = co_await cagri_.oku(ArsivAdi::evrakListesi(tur_, dosya.anahtar()));
    harita_.belgeleriKaydet(dosyaId, dosya, listedekiEvraklar(tur_, kayit[u"satirlar"]), false);
    co_return kayit;
}

} // namespace kovenar::hizmet
