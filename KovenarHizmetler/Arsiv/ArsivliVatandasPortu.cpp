/*
 * Answers the citizen portal's requests with the help of the archive. Lists are asked of the inner
 * port first, stored when they arrive, and read from the archive when the call may be answered
 * from there; a document is looked for in the archive first. Portal ids lead to archive keys
 * through `harita_`, which is filled from live and stored lists alike, so a document can be opened
 * after either. `ArsivliCagri` carries one request through these steps, and its session is checked
 * again after waits.
 */
#include "KovenarHizmetler/Arsiv/ArsivliVatandasPortu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarHizmetler/Arsiv/ArsivliCagri.h"
#include "KovenarHizmetler/Arsiv/YerelArsivHizmeti.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

namespace kovenar::hizmet {

namespace {

using Nesne = JSONDegeri::Nesne;
constexpr auto vatandas = ArsivTuru::vatandas;

} // namespace

ArsivliVatandasPortu::ArsivliVatandasPortu(VatandasPortu& ic, YerelArsivHizmeti& hizmet)
    : ic_(ic)
    , hizmet_(hizmet)
    , harita_(hizmet.vatandasHaritasi)
    , izleyici_([this] { return ic_.durumAkisi(); },
                [this](bool bagli) { hizmet_.cozucu.bagliIsaretle(vatandas, bagli); })
{}

Gorev<YerelYanit> ArsivliVatandasPortu::isle(VatandasIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    switch (islem) {
    case VatandasIslemi::dosyalar:
    case VatandasIslemi::yenile:
        return hizmet_.yedegiBildir(vatandas, dosyalar(islem, std::move(govde), std::move(baglam)));
    case VatandasIslemi::evraklar:
        return hizmet_.yedegiBildir(vatandas, evraklar(std::move(govde), std::move(baglam)));
    case VatandasIslemi::evrak:
        return evrak(std::move(govde), std::move(baglam));
    // Whatever is not a list or a document bypasses the archive.
    default:
        return ic_.isle(islem, std::move(govde), std::move(baglam));
    }
}

Gorev<YerelYanit> ArsivliVatandasPortu::dosyalar(VatandasIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, vatandas);
    co_await cagri.sor(ic_.isle(islem, govde, baglam));
    // A success without a connected session is not taken at its word. This must come before the
    // branches below, which ask `cagri` for its outcome again.
    if (cagri.basarili() && !hizmet_.cozucu.bagliMi(vatandas))
        cagri.oturumYokSay();
    // An empty list is not written, so it cannot replace the stored one.
    if (const JSONDegeri& satirlar = cagri.govde()[u"dosyalar"];
        cagri.basarili() && !satirlar.dizi().isEmpty()) {
        const Nesne liste{{u"ts"_s, cagri.simdi()}, {u"satirlar"_s, satirlar}};
        co_await cagri.yaz(ArsivAdi::vatandasDosyalari, Nesne{{u"tum"_s, liste}});
    } else if (cagri.arsivYanitlar()) {
        const JSONDegeri listeler = co_await cagri.oku(ArsivAdi::vatandasDosyalari);
        if (const JSONDegeri* kayit = listeler.uye(u"tum")) {
            // A record without a time is dated to the start of the epoch.
            const qint64 zaman = (*kayit)[u"ts"].tamsayiDegeri().value_or(0);
            co_return cagri.arsivYaniti({{u"dosyalar"_s, uyeYaDa(*kayit, u"satirlar", JSONDegeri::Dizi())},
                                         {u"status"_s, u"DISCONNECTED"_s},
                                         {u"sonGuncelleme"_s, isoZamanYazIstanbul(zaman)}},
                                        *kayit);
        }
    }
    // Also reached when the archive might answer but holds no list; the caller then sees what the
    // portal said.
    co_return cagri.canliYanit();
}

Gorev<std::optional<ArsivHaritasi::Dosya>> ArsivliVatandasPortu::dosyaBul(const ArsivliCagri& cagri,
                                                                          QString dosyaId)
{
    // An unknown id is looked up in the stored list once, which lets files be found before a live
    // list has been fetched.
    if (!harita_.dosya(dosyaId)) {
        const JSONDegeri listeler = co_await cagri.oku(ArsivAdi::vatandasDosyalari);
        // Its rows have "birimAdi" and "esasNo", and no unit id.
        auto dosyalar = AvukatDosyaAyristirici::dosyalar(listeler[u"tum"][u"satirlar"]);
        // Cleared whatever the parser put there; for a file without a unit id `Dosya::dan` takes
        // the unit's name.
        for (AvukatDosyasi& dosya : dosyalar)
            dosya.birimId.clear();
        harita_.dosyalariKaydet(dosyalar, false);
    }
    const auto dosya = harita_.dosya(dosyaId);
    // A file with a twin in the map is given up, because its archive could be either's. The
    // session is compared last, after the read above may have waited.
    co_return dosya && !harita_.esiVar(*dosya) && cagri.ayniOturum() ? dosya : std::nullopt;
}

// Serves live and stored rows the same way, so that `belgeBul` finds their documents in the map.
void ArsivliVatandasPortu::evraklariKaydet(const QString& dosyaId, const ArsivHaritasi::Dosya& dosya,
                                           const JSONDegeri& satirlar)
{
    QList<ArsivKurallari::EvrakKimligi> evraklar;
    for (const JSONDegeri& satir : satirlar.dizi())
        evraklar << ArsivKurallari::belgeMetasi(satir);
    harita_.belgeleriKaydet(dosyaId, dosya, evraklar);
}

Gorev<YerelYanit> ArsivliVatandasPortu::evraklar(JSONDegeri govde, IstekBaglami baglam)
{
    const QString dosyaId = metinYaDaBos(govde[u"dosyaId"]);
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, vatandas);
    const auto dosya = co_await dosyaBul(cagri, dosyaId);
    co_await cagri.sor(ic_.isle(VatandasIslemi::evraklar, govde, baglam));
    // Without a known file there is no key, so the portal's answer goes back and nothing is
    // stored.
    if (!dosya)
        co_return cagri.isaretliYanit();

    const QString ad = ArsivAdi::evrakListesi(vatandas, dosya->anahtar());
    // The session may have changed while the portal was answering; such a list is neither mapped
    // nor stored. Unlike the list of files, an empty list of documents is written.
    if (cagri.basarili() && cagri.ayniOturum()) {
        const JSONDegeri satirlar = uyeYaDa(cagri.govde(), u"evraklar", JSONDegeri::Dizi());
        evraklariKaydet(dosyaId, *dosya, satirlar);
        co_await cagri.yaz(ad, cagri.evrakListesi(*dosya, satirlar));
    } else if (cagri.arsivYanitlar()) {
        if (const JSONDegeri kayit = co_await cagri.oku(ad); !kayit.nullMu()) {
            const JSONDegeri satirlar = uyeYaDa(kayit, u"satirlar", JSONDegeri::Dizi());
            // Mapped again from the stored rows, since the caller will ask for documents by the
            // ids in them.
            evraklariKaydet(dosyaId, *dosya, satirlar);
            co_return cagri.arsivYaniti({{u"evraklar"_s, satirlar}}, kayit);
        }
    }
    co_return cagri.canliYanit();
}

// Asks the map first, then fills it from the file's stored list and asks once more. A file that
// cannot be told for certain gives nothing.
Gorev<std::optional<ArsivHaritasi::Belge>> ArsivliVatandasPortu::belgeBul(const ArsivliCagri& cagri,
                                                                          QString dosyaId, QString evrakId)
{
    if (const auto belge = harita_.belge(dosyaId, evrakId))
        co_return belge;
    const auto dosya = co_await dosyaBul(cagri, dosyaId);
    if (!dosya)
        co_return std::nullopt;
    const JSONDegeri kayit = co_await cagri.oku(ArsivAdi::evrakListesi(vatandas, dosya->anahtar()));
    evraklariKaydet(dosyaId, *dosya, kayit[u"satirlar"]);
    co_return harita_.belge(dosyaId, evrakId);
}

Gorev<YerelYanit> ArsivliVatandasPortu::evrak(JSONDegeri govde, IstekBaglami baglam)
{
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, vatandas);
    const auto belge =
        co_await belgeBul(cagri, metinYaDaBos(govde[u"dosyaId"]), metinYaDaBos(govde[u"evrakId"]));
    // Stays empty for an unknown document, and is then not used.
    const QString ad = belge ? ArsivAdi::belge(vatandas, belge->anahtar) : QString();
    if (belge) {
        // A stored copy spares the portal a request; the portal is asked only when there is none.
        if (const auto kopya = co_await cagri.belgeOku(ad)) {
            const Nesne uyeler{{u"ad"_s, uyeYaDa(kopya->meta, u"ad", QString())},
                               {u"mime"_s, uyeYaDa(kopya->meta, u"tur", bilinmeyenIcerikTuru)},
                               {u"boyut"_s, kopya->veri.size()}};
            co_return co_await cagri.belgeYaniti(uyeler, *kopya);
        }
    }
    co_await cagri.sor(ic_.isle(VatandasIslemi::evrak, govde, baglam));
    if (belge && cagri.basarili()) {
        // The sidecar keeps the MIME type under `tur`, which is where the branch above reads it
        // back.
        const Nesne meta{{u"ad"_s, uyeYaDa(cagri.govde(), u"ad", QString())},
                         {u"tur"_s, uyeYaDa(cagri.govde(), u"mime", bilinmeyenIcerikTuru)}};
        co_await cagri.gelenBelgeyiYaz(ad, meta);
    }
    co_return cagri.isaretliYanit();
}

} // namespace kovenar::hizmet
