#include "KovenarHizmetler/Indirme/IndirmeIscisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"
#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"
#include "KovenarHizmetler/Arsiv/YerelArsiv.h"
#include "KovenarHizmetler/Indirme/IndirmeKuyrugu.h"
#include "KovenarHizmetler/Indirme/IndirmeOzeti.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <algorithm>

namespace kovenar::hizmet {

namespace {

using Nesne = JSONDegeri::Nesne;
using Is = IndirmePlani::Is;

constexpr qint64 sayfaBoyu = AvukatDosyaKurallari::sayfaBoyutu;
constexpr int enCokYanitsiz = 3;

QString belgeAdi(const QString& anahtar)
{
    return ArsivAdi::belge(ArsivTuru::avukat, anahtar);
}

// What came and can't be kept is not asked for again: nothing else would come of it.
bool alindi(ArsivKopyasi kopya)
{
    return kopya == ArsivKopyasi::kendisinin || kopya == ArsivKopyasi::saklanamayan;
}

} // namespace

Gorev<IndirmePlani::Sonuc> IndirmeIscisi::yap(Is is, qint64 damga)
{
    const Sonuc sonuc = co_await dene(is, damga);
    yanitsiz_ = sonuc.tur == Sonuc::Tur::oturumYok ? yanitsiz_ + 1 : 0;
    if (yanitsiz_ < enCokYanitsiz)
        co_return sonuc;
    // What never arrives must not hold up all the rest; but while nothing arrives, nothing is given up.
    try {
        co_await uyapIstegi(UyapIslemi::kullaniciBilgileri, Nesne{});
    } catch (const Kesildi& kesildi) {
        co_return kesildi.sonuc.tur == Sonuc::Tur::hata ? sonuc : kesildi.sonuc;
    }
    yanitsiz_ = 0;
    co_return Sonuc{Sonuc::Tur::hata};
}

Gorev<IndirmePlani::Sonuc> IndirmeIscisi::dene(Is is, qint64 damga)
{
    if (!ortam_.arsiv.saklaniyor(ArsivVerisi::dosya))
        co_return Sonuc{.tur = Sonuc::Tur::saklanamaz, .kod = saklamaKapali};
    try {
        if (is.tur == Is::Tur::dosyaListesi)
            co_return co_await dosyaListesiAl(is.listeAnahtari);
        if (is.tur == Is::Tur::evrakListesi)
            co_return Sonuc{.tur = Sonuc::Tur::liste, .liste = co_await evrakListesiAl(is.dosya, damga)};
        co_return Sonuc{co_await belgeAl(is.dosya, is.evrak, damga)};
    } catch (const Kesildi& kesildi) {
        co_return kesildi.sonuc;
    }
}

Gorev<IndirmePlani::Sonuc> IndirmeIscisi::dosyaListesiAl(QString listeAnahtari)
{
    const QStringList alanlar = listeAnahtari.split(u'|');
    if (alanlar.size() < 3)
        throw Kesildi{};
    Nesne govde{{u"yargiTuru"_s, alanlar[0]},
                {u"dosyaDurumKod"_s, alanlar[1] == "acik"_L1 ? 0 : 1},
                {u"pageSize"_s, sayfaBoyu}};
    // The portal knows no unit "tum": its empty answer would replace the stored list.
    if (alanlar[2] != "tum"_L1)
        govde.ayarla(u"birim"_s, alanlar[2]);
    Sonuc sonuc{Sonuc::Tur::dosyalar};
    sonuc.yarim =
        co_await AvukatDosyaKurallari::sayfalariGez(AvukatDosyaKurallari::azamiButunSayfa, [&](int sayfa) {
            return dosyaSayfasiAl(govde, sayfa, sonuc.dosyalar);
        });
    co_return sonuc;
}

Gorev<std::optional<AvukatDosyaSayfasi>> IndirmeIscisi::dosyaSayfasiAl(Nesne govde, int sayfa,
                                                                       QList<Dosya>& dosyalar)
{
    govde.ayarla(u"pageNumber"_s, sayfa);
    try {
        const JSONDegeri satirlar = co_await listeIstegi(UyapIslemi::dosyaAra, std::move(govde));
        dosyalar += Dosya::listeden(satirlar);
        co_return AvukatDosyaAyristirici::sayfa(satirlar);
    } catch (const Kesildi& kesildi) {
        // After a limit or a lost session the rest can still be had.
        if (sayfa == 1 || kesildi.sonuc.tur != Sonuc::Tur::hata)
            throw;
        co_return std::nullopt;
    }
}

Gorev<IndirmePlani::Liste> IndirmeIscisi::ayir(YerelArsiv& arsiv, QString klasor,
                                               QList<ArsivKurallari::Belge> belgeler)
{
    IndirmePlani::Liste liste;
    liste.saklanamaz = belgeler.removeIf([](const auto& belge) { return belge.cakisiyor; });
    QList<YerelArsiv::Aranan> arananlar;
    for (const auto& belge : std::as_const(belgeler))
        arananlar.append({belgeAdi(belge.anahtar), belge.kunye()});
    const auto kopyalar = co_await arsiv.kopyalar(klasor, arananlar);
    for (qsizetype i = 0; i < belgeler.size(); ++i) {
        if (alindi(kopyalar[i]))
            ++liste.mevcut;
        else
            liste.eksik.append({belgeler[i].kimlik.evrakId, belgeler[i].anahtar});
    }
    co_return liste;
}

Gorev<std::optional<IndirmePlani::Liste>>
IndirmeIscisi::arsivdekiListe(YerelArsiv& arsiv, QString klasor, ArsivKurallari::Dosya dosya, qint64 enEski)
{
    const auto kayit = co_await arsiv.oku(klasor, ArsivAdi::evrakListesi(ArsivTuru::avukat, dosya.anahtar()));
    if (!kayit || (*kayit)[u"ts"].tamsayiDegeri().value_or(0) < enEski)
        co_return std::nullopt;
    const auto evraklar = ArsivKurallari::evrakKimlikleri((*kayit)[u"satirlar"]);
    co_return co_await ayir(arsiv, klasor, ArsivKurallari::belgeAnahtarlari(dosya, evraklar));
}

Gorev<IndirmePlani::Liste> IndirmeIscisi::evrakListesiAl(Dosya dosya, qint64 damga)
{
    const qint64 enEski = plan_.baslangic.value_or(ortam_.saat.simdiMs()) + 1;
    const auto eski = co_await arsivdekiListe(ortam_.arsiv, plan_.klasor, dosya.arsivde(), enEski);
    if (eski && eski->eksik.isEmpty())
        co_return *eski;

    const QString id = co_await canliDosyaId(dosya, damga);
    const Nesne govde{{u"dosyaId"_s, id},
                      {u"sayfa"_s, 1},
                      {u"birimId"_s, dosya.birimId},
                      {u"dosyaNo"_s, dosya.dosyaNo},
                      {u"birimAdi"_s, dosya.birimAdi}};
    const auto evraklar =
        ArsivKurallari::evrakKimlikleri(co_await listeIstegi(UyapIslemi::dosyaEvraklar, govde));
    co_return co_await ayir(ortam_.arsiv, plan_.klasor,
                            ortam_.harita.belgeleriKaydet(id, dosya.arsivde(), evraklar, true));
}

Gorev<IndirmePlani::Sonuc::Tur> IndirmeIscisi::belgeAl(Dosya dosya, IndirmePlani::Evrak evrak, qint64 damga)
{
    const QString id = co_await canliDosyaId(dosya, damga);
    const auto belge = ortam_.harita.belge(id, evrak.evrakId);
    if (!belge)
        co_return Sonuc::Tur::hata;
    const QString ad = belgeAdi(belge->anahtar);
    if (alindi(co_await ortam_.arsiv.kopya(plan_.klasor, ad, belge->kunye)))
        co_return Sonuc::Tur::belgeMevcut;
    const Nesne govde{{u"evrakId"_s, evrak.evrakId}, {u"dosyaId"_s, id}, {u"format"_s, u"udf"_s}};
    const qint64 yazilamayan = ortam_.arsiv.yazilamayanBelge();
    co_await uyapIstegi(UyapIslemi::belge, govde);
    const ArsivKopyasi kopya = co_await ortam_.arsiv.kopya(plan_.klasor, ad, belge->kunye);
    if (kopya == ArsivKopyasi::kendisinin)
        co_return Sonuc::Tur::belgeIndirildi;
    if (ortam_.arsiv.yazilamayanBelge() != yazilamayan)
        throw Kesildi{{.tur = Sonuc::Tur::saklanamaz, .kod = yazilamiyor}};
    co_return alindi(kopya) ? Sonuc::Tur::belgeMevcut : Sonuc::Tur::hata;
}

Gorev<QString> IndirmeIscisi::canliDosyaId(Dosya dosya, qint64 damga)
{
    if (plan_.dosyaDamgasi == damga)
        co_return dosya.dosyaId;
    if (const auto id = ortam_.harita.canliId(dosya.arsivde()))
        co_return *id;
    const QString grup = co_await grupAnahtari(dosya);
    // Read anew and whole, the scope's lists no longer have it: there is nothing left to do.
    if (grup.isEmpty() && plan_.kapsam && plan_.atlananListe.value_or(0) == 0)
        throw Kesildi{{Sonuc::Tur::liste}};
    if (!grup.isEmpty() && !ortam_.tazelenen.contains(grup)) {
        try {
            // Its pages renew the map's ids on their way.
            co_await dosyaListesiAl(grup);
        } catch (const Kesildi& kesildi) {
            if (kesildi.sonuc.tur != Sonuc::Tur::hata)
                throw;
        }
        ortam_.tazelenen.insert(grup);
    }
    if (const auto id = ortam_.harita.canliId(dosya.arsivde()))
        co_return *id;
    throw Kesildi{};
}

Gorev<QString> IndirmeIscisi::grupAnahtari(Dosya dosya)
{
    const auto kayit = co_await ortam_.arsiv.oku(plan_.klasor, ArsivAdi::dosyalar);
    if (!kayit)
        throw Kesildi{};
    co_return co_await arkaPlanda([kayit, aranan = dosya.arsivde().ayirtEdici()] {
        const auto ayniDosya = [&](const Dosya& d) { return d.arsivde().ayirtEdici() == aranan; };
        const auto listeler = IndirmeKuyrugu::listeleriOku(*kayit);
        for (const auto& [anahtar, dosyalar] : listeler.asKeyValueRange()) {
            // All pages of a list are fetched together.
            if (std::ranges::any_of(dosyalar, ayniDosya))
                return anahtar.section(u'|', 0, 2);
        }
        return QString();
    });
}

Gorev<JSONDegeri> IndirmeIscisi::listeIstegi(UyapIslemi islem, JSONDegeri govde)
{
    const JSONDegeri veri = (co_await uyapIstegi(islem, govde))[u"data"];
    if (!(islem == UyapIslemi::dosyaAra ? AvukatDosyaAyristirici::dosyaListesiMi(veri)
                                        : AvukatDosyaAyristirici::evrakListesiMi(veri)))
        throw Kesildi{};
    co_return veri;
}

Gorev<JSONDegeri> IndirmeIscisi::uyapIstegi(UyapIslemi islem, JSONDegeri govde)
{
    if (!ortam_.port)
        throw Kesildi{};
    const qsizetype adet = islem == UyapIslemi::dosyaEvraklar ? IndirmeKuyrugu::evrakListesiIstekleri : 1;
    const qint64 simdi = ortam_.saat.simdiMs();
    co_await ortam_.saat.bekle(plan_.sonrakiIstek(simdi, ortam_.rastgele(), adet) - simdi);
    co_await iptalNoktasi();
    plan_.istekKaydet(ortam_.saat.simdiMs(), adet);

    IstekBaglami baglam;
    baglam.yontem = islem == UyapIslemi::kullaniciBilgileri ? u"GET"_s : u"POST"_s;
    baglam.yol = hamDeger(islem);
    baglam.sorgu.insert(ArsivKurallari::yalnizCanli, u"1"_s);
    baglam.arkaPlan = true;
    YerelYanit yanit;
    ArsivKurallari::Sonuc sonuc;
    try {
        yanit = co_await ortam_.port->isle(islem, govde, baglam);
        sonuc = ArsivKurallari::sonuc(yanit.durum, yanit.govde);
    } catch (const std::exception&) {
        sonuc = ArsivKurallari::hataSonucu(std::current_exception());
    }
    co_await iptalNoktasi();
    const JSONDegeri gelen = yanit.govde.value_or(JSONDegeri());
    if (!sonuc.basarili())
        throw Kesildi{sonucaCevir(sonuc, gelen)};
    co_return gelen;
}

IndirmePlani::Sonuc IndirmeIscisi::sonucaCevir(const ArsivKurallari::Sonuc& sonuc,
                                               const JSONDegeri& govde) const
{
    using Tur = ArsivKurallari::Sonuc::Tur;
    if (sonuc.tur != Tur::sinir)
        return {sonuc.tur == Tur::oturumYok ? Sonuc::Tur::oturumYok : Sonuc::Tur::hata};
    if (sonuc.kod != "TEMPO"_L1)
        return {.tur = Sonuc::Tur::sinir, .kod = sonuc.kod};
    return {.tur = Sonuc::Tur::tempo,
            .bitis = isoZamanCoz(metinYaDaBos(govde[u"bitis"]))
                         .value_or(ortam_.saat.simdiMs() + IndirmeKuyrugu::belirsizBeklemeMs)};
}

} // namespace kovenar::hizmet
