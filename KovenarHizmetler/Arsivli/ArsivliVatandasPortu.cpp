/*
 * Serves the citizen portal's case list, document lists and documents with the archive behind or
 * before the inner port. Lists are asked of the portal first; a good answer is stored, and a
 * stored one steps in when the portal fails and the archive may answer. Documents go the other way
 * round: a stored copy is returned without asking the portal. The case and document lookups share
 * the citizen's own map, which is separate from the lawyer's.
 */
#include "KovenarHizmetler/Arsivli/ArsivliVatandasPortu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarHizmetler/Arsivli/ArsivBulucu.h"
#include "KovenarHizmetler/Arsivli/ArsivliCagri.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

namespace kovenar::hizmet {

namespace {

using Nesne = JSONDegeri::Nesne;
constexpr auto vatandas = ArsivTuru::vatandas;

} // namespace

// The map belongs to hizmet, so hizmet must outlive this port. Connection changes are reported
// under the citizen's kind and leave the lawyer's state alone.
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
    // A refresh shares the path of the plain list, so it too renews the stored list or falls back
    // on it.
    case VatandasIslemi::yenile:
        return dosyalar(islem, std::move(govde), std::move(baglam));
    case VatandasIslemi::evraklar:
        return evraklar(std::move(govde), std::move(baglam));
    case VatandasIslemi::evrak:
        return metinle(belgeIste(std::move(govde), std::move(baglam)));
    default:
        return ic_.isle(islem, std::move(govde), std::move(baglam));
    }
}

Gorev<YerelYanit> ArsivliVatandasPortu::dosyalar(VatandasIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, vatandas);
    co_await cagri.sor(ic_.isle(islem, govde, baglam));
    // A list that arrives while the portal is not connected counts as having no session. This has
    // to happen before the outcome is tested below.
    if (cagri.basarili() && !hizmet_.cozucu.bagliMi(vatandas))
        cagri.oturumYokSay();
    // An empty list is not stored even when the call succeeded, so it can't wipe out the cases
    // already kept; the archive may answer in its place.
    if (const JSONDegeri& satirlar = cagri.govde()[u"dosyalar"];
        cagri.basarili() && !satirlar.dizi().isEmpty()) {
        const Nesne liste{{u"ts"_s, cagri.simdi()}, {u"satirlar"_s, satirlar}};
        // The whole list sits under the single key "tum", so each write replaces the earlier one
        // and there are no pages to merge.
        co_await cagri.yaz(ArsivAdi::vatandasDosyalari, Nesne{{u"tum"_s, liste}});
    } else if (cagri.arsivYanitlar(baglam)) {
        const JSONDegeri listeler = co_await cagri.oku(ArsivAdi::vatandasDosyalari);
        if (const JSONDegeri* kayit = listeler.uye(u"tum")) {
            const qint64 zaman = (*kayit)[u"ts"].tamsayiDegeri().value_or(0);
            // The answer imitates the portal's shape but says DISCONNECTED, and its update time is
            // that of the stored list, not of this request. A missing ts counts as 0.
            co_return cagri.arsivYaniti({{u"dosyalar"_s, uyeYaDa(*kayit, u"satirlar", JSONDegeri::Dizi())},
                                         {u"status"_s, u"DISCONNECTED"_s},
                                         {u"sonGuncelleme"_s, isoZamanYazIstanbul(zaman)}},
                                        *kayit);
        }
    }
    co_return cagri.canliYanit();
}

Gorev<YerelYanit> ArsivliVatandasPortu::evraklar(JSONDegeri govde, IstekBaglami baglam)
{
    const QString dosyaId = metinYaDaBos(govde[u"dosyaId"]);
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, vatandas);
    ArsivBulucu bulucu(cagri, vatandas, harita_);
    const auto dosya = co_await bulucu.dosyaBul(dosyaId);
    co_await cagri.sor(ic_.isle(VatandasIslemi::evraklar, govde, baglam));
    // Without a known case there is no name to store the list under or to look for it, so only the
    // portal's answer remains.
    if (!dosya)
        co_return cagri.isaretliYanit();

    // An answer that crosses a change of session is not stored, since it may belong to another
    // person's folder.
    if (cagri.basarili() && cagri.ayniOturum()) {
        co_await bulucu.evraklariSakla(dosyaId, *dosya,
                                       uyeYaDa(cagri.govde(), u"evraklar", JSONDegeri::Dizi()));
    } else if (cagri.arsivYanitlar(baglam)) {
        if (const JSONDegeri kayit = co_await bulucu.saklananEvraklar(dosyaId, *dosya); !kayit.nullMu())
            co_return cagri.arsivYaniti({{u"evraklar"_s, uyeYaDa(kayit, u"satirlar", JSONDegeri::Dizi())}},
                                        kayit);
    }
    co_return cagri.canliYanit();
}

Gorev<BelgeliYanit> ArsivliVatandasPortu::belgeIste(JSONDegeri govde, IstekBaglami baglam)
{
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, vatandas);
    const auto belge = co_await ArsivBulucu(cagri, vatandas, harita_)
                           .belgeBul(metinYaDaBos(govde[u"dosyaId"]), metinYaDaBos(govde[u"evrakId"]));
    const QString ad = belge ? ArsivAdi::belge(vatandas, belge->anahtar) : QString();
    if (belge) {
        // A hit ends the call here, so a document once stored is not fetched again as long as its
        // kunye still finds it.
        if (const auto kopya = co_await cagri.belgeOku(ad, belge->kunye)) {
            const Nesne uyeler{{u"ad"_s, uyeYaDa(kopya->meta, u"ad", QString())},
                               {u"mime"_s, uyeYaDa(kopya->meta, u"tur", bilinmeyenIcerikTuru)},
                               {u"boyut"_s, kopya->veri.size()}};
            co_return BelgeliYanit(cagri.arsivYaniti(uyeler, kopya->meta), kopya->veri);
        }
    }
    co_await cagri.sor(ic_.isle(VatandasIslemi::evrak, govde, baglam));
    if (belge && cagri.basarili()) {
        // The portal's mime is kept as tur, and the branch above turns it back into mime when the
        // copy is served.
        const JSONDegeri meta = Nesne{{u"ad"_s, uyeYaDa(cagri.govde(), u"ad", QString())},
                                      {u"tur"_s, uyeYaDa(cagri.govde(), u"mime", bilinmeyenIcerikTuru)}};
        co_await cagri.gelenBelgeyiYaz(ad, meta.birlestir(belge->kunye).nesne());
    }
    co_return cagri.isaretliYanit();
}

} // namespace kovenar::hizmet
