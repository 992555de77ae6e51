/*
 * Fills a temporary archive with sample lawyers, cases and documents through the real archive
 * service, waiting for each asynchronous step with bekle. The constructor also stores a half-done
 * bulk download and then marks the lawyer as connected; bulutuAc and vatandasEkle build on that
 * state.
 */
#include "Deneme/Onizleme/OnizlemeArsivi.h"

#include "Deneme/Dongu.h"
#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarHizmetler/Indirme/IndirmeKuyrugu.h"

namespace kovenar::ornekler {

using namespace hizmet;
using deneme::bekle;
using Nesne = JSONDegeri::Nesne;

namespace {

// Both the source that the resolver asks and the identity under which the constructor files the
// data, so the two cannot drift apart.
Gorev<std::optional<ArsivKimligi>> bagliAvukat()
{
    co_return ArsivKimligi::tc(u"10000000146"_s, u"Deniz Örnek"_s, ArsivTuru::avukat);
}

} // namespace

OnizlemeArsivi::OnizlemeArsivi(SaatPortu& saat)
    : servis({klasor_.path(), kasa_, saat})
{
    doldur(ArsivKimligi::tc(u"20000000282"_s, u"Elif Karaduman"_s, ArsivTuru::avukat), 9, 2);
    const QString klasor = doldur(*bekle(bagliAvukat()), 128, 6);

    // Reads back the list that doldur has just written, so the plan covers the very cases in the
    // archive.
    const auto listeler = IndirmeKuyrugu::listeleriOku(*bekle(servis.arsiv.oku(klasor, ArsivAdi::dosyalar)));
    IndirmePlani plan{.klasor = klasor,
                      .dosyalar = IndirmeKuyrugu::kapsamDosyalari(IndirmeKapsami::tumu, listeler),
                      .kapsam = IndirmeKapsami::tumu};
    // Made-up progress; the position must lie within the 128 cases above.
    plan.siradaki = 86;
    plan.tamamlanan = 1204;
    plan.toplamEvrak = 1890;
    plan.uygula({.tur = IndirmePlani::Sonuc::Tur::sinir, .kod = u"KOTA"_s}, {}, saat.simdiMs(), 0);
    // Stored before the lawyer is marked as connected, so the plan is in place when the downloader
    // looks for it.
    bekle(servis.arsiv.yaz(klasor, ArsivAdi::indirme, jsonYap(plan)));

    servis.cozucu.kaynakKaydet(ArsivTuru::avukat, bagliAvukat);
    servis.cozucu.bagliIsaretle(ArsivTuru::avukat, true);
    deneme::dondur([this] { return servis.indirici.ozet().has_value(); });
}

void OnizlemeArsivi::bulutuAc(deneme::BulutHatti& hat)
{
    servis.bulut.baslat(hat.istemci);
    servis.bulut.izinGuncelle(BulutSenkron::Hesap{u"1"_s, BulutIzni{true}});
    servis.bulut.acikAyarla(true);
    // The mark is already on from the constructor; off and on again makes a change that happens
    // while uploading is enabled.
    servis.cozucu.bagliIsaretle(ArsivTuru::avukat, false);
    servis.cozucu.bagliIsaretle(ArsivTuru::avukat, true);
    deneme::dondur([this] { return servis.bulut.ozet().sonSenkron.has_value(); });
}

void OnizlemeArsivi::vatandasEkle()
{
    // The same person with another kind of archive, which gets an entry of its own with an empty
    // but dated list.
    ArsivKimligi kimlik = *bekle(bagliAvukat());
    kimlik.tur = ArsivTuru::vatandas;
    const Nesne liste{{u"ts"_s, servis.saat.simdiMs()}, {u"satirlar"_s, JSONDegeri::Dizi()}};
    bekle(servis.arsiv.yaz(*bekle(servis.arsiv.kimlikKaydet(kimlik)), ArsivAdi::vatandasDosyalari,
                           Nesne{{u"tum"_s, liste}}));
}

QString OnizlemeArsivi::doldur(const ArsivKimligi& kimlik, int dosya, int evrak)
{
    const QString klasor = *bekle(servis.arsiv.kimlikKaydet(kimlik));
    JSONDegeri::Dizi satirlar;
    // Case 3 becomes number 2024/21 at court 4; the courts run from 1 to 9 and repeat.
    for (int i = 1; i <= dosya; ++i)
        satirlar.append(Nesne{{u"dosyaId"_s, i},
                              {u"dosyaNo"_s, u"2024/%1"_s.arg(i * 7)},
                              {u"birimAdi"_s, u"Ankara %1. Asliye Hukuk Mahkemesi"_s.arg(i % 9 + 1)}});
    const Nesne liste{{u"ts"_s, servis.saat.simdiMs()}, {u"satirlar"_s, satirlar}};
    bekle(servis.arsiv.yaz(klasor, ArsivAdi::dosyalar, Nesne{{u"1|acik|0920"_s, liste}}));
    // Each document is 240,000 blanks, so six of them give the archive 1.44 MB to show.
    for (int i = 0; i < evrak; ++i)
        bekle(servis.arsiv.belgeYaz(klasor, ArsivAdi::belge(ArsivTuru::avukat, QString::number(i)),
                                    {QByteArray(240'000, ' '), Nesne{}}));
    return klasor;
}

} // namespace kovenar::ornekler
