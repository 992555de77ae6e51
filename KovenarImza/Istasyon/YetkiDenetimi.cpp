#include "KovenarImza/Istasyon/YetkiDenetimi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"

namespace kovenar::imza {

namespace {

constexpr qint64 anahtarOmruMs = 43'200'000;
constexpr qsizetype enCokAnahtar = 8;

bool kendiSunucusu(const OrtakAyar& ayar, const QString& sunucu)
{
    return ayar.istasyon && ayar.istasyon->api == sunucu;
}

KovenarHatasi yetkiYok(const QString& ileti)
{
    return {u"ORTAK_YETKI"_s, ileti, 403};
}

KovenarHatasi hakYok(const IstasyonIstegi& istek, UcSinifi sinif)
{
    const QString& yol = istek.yol;
    if (yol == OrtakYollar::uyapGirisImzasi)
        return yetkiYok(
            u"Bu e-imza ile UYAP'a giriş yetkiniz yok. Kart sahibi avukattan \"imza\" yetkisi isteyin."_s);
    if (sinif == UcSinifi::sorgu)
        return yetkiYok(u"Bu e-imza ile UYAP sorgusu yetkiniz yok. Kart sahibi avukattan yetki isteyin."_s);
    if (UyapSiniflama::ucretliSorguMu(yol, istek.govde))
        return yetkiYok(
            u"Bu sorgu ücretlidir; bu e-imza ile ücretli sorgu yetkiniz yok. Kart sahibi avukattan "
            u"\"İmza ve gönderim\" yetkisi isteyin."_s);
    return yetkiYok(u"Bu e-imza ile imza/gönderim yetkiniz yok. Kart sahibi avukattan yetki isteyin."_s);
}

} // namespace

Gorev<YetkiBelirteci::Yuk> YetkiDenetimi::sahibinYetkisi(QString belirtec)
{
    const auto istasyon = ortam_.kaynak.ayar().istasyon.value_or(OrtakIstasyonAyari());
    const YetkiBelirteci::Yuk yuk = co_await belirteciDogrula(std::move(belirtec), istasyon.api);
    if (!OrtakSunucu::ayniBuroMu(yuk.tid, istasyon.tenantId) || yuk.sahip != istasyon.sahipId)
        throw yetkiYok(u"Bu e-imzayı kullanma yetkiniz yok (farklı ofis ya da kart sahibi)."_s);
    co_return yuk;
}

Gorev<bool> YetkiDenetimi::hakkiVar(IstasyonIstegi istek)
{
    try {
        const YetkiBelirteci::Yuk yuk = co_await sahibinYetkisi(istek.belirtec);
        co_return (yuk.yetkisiVar(u"sorgu") || yuk.yetkisiVar(u"imza")) &&
            (!istek.buluttan() || yuk.yetkisiVar(u"uzak"));
    } catch (const KovenarHatasi&) {
        co_return false;
    }
}

Gorev<void> YetkiDenetimi::yetkiDenetle(IstasyonIstegi& istek, UcSinifi sinif)
{
    const YetkiBelirteci::Yuk yuk = co_await sahibinYetkisi(istek.belirtec);
    istek.kullaniciId = yuk.uid;
    istek.kullanici = OrtakMetin::temizle(yuk.ad, 80);
    istek.imzalayabilir = yuk.yetkisiVar(u"imza");

    const bool uzakYok = istek.buluttan() && !yuk.yetkisiVar(u"uzak");
    if (!uzakYok && (sinif == UcSinifi::sorgu ? yuk.yetkisiVar(u"sorgu") : istek.imzalayabilir))
        co_return;
    ortam_.olayYaz(
        u"yetkisiz"_s,
        istek.kimlikAlanlari() +
            JsonDeger::Nesne{{u"yol"_s, istek.kayitYolu()},
                             {u"sinif"_s, hamDeger(sinif)},
                             {u"kaynak"_s, uzakYok ? JsonDeger(hamDeger(istek.kaynak)) : nullptr}});
    throw uzakYok ? OrtakUzakKurallari::uzakYetkiHatasi() : hakYok(istek, sinif);
}

Gorev<YetkiBelirteci::Yuk> YetkiDenetimi::belirteciDogrula(QString belirtec, QString api)
{
    const QString buro = metinYaDaBos(YetkiBelirteci::yukuOku(belirtec).value_or(nullptr)[u"tid"]);
    const QString sunucu = ortam_.b.sunucu.adres(buro, api);
    Anahtarlar anahtarlar = co_await dogrulamaAnahtarlari(sunucu, false);
    try {
        co_return YetkiBelirteci::dogrula(belirtec, anahtarlar, ortam_.simdi());
    } catch (const KovenarHatasi& hata) {
        if (hata.kod != YetkiBelirteci::anahtarBilinmiyorKodu)
            throw;
    }
    anahtarlar = co_await dogrulamaAnahtarlari(sunucu, true);
    co_return YetkiBelirteci::dogrula(belirtec, anahtarlar, ortam_.simdi());
}

Gorev<YetkiDenetimi::Anahtarlar> YetkiDenetimi::dogrulamaAnahtarlari(QString sunucu, bool zorla)
{
    const OrtakAyar ayar = ortam_.kaynak.ayar();
    const OrtakAnahtarOnbellegi eski = kendiSunucusu(ayar, sunucu)
                                           ? ayar.anahtarlar.value_or(OrtakAnahtarOnbellegi())
                                           : ayar.ekAnahtarlar.value(sunucu);
    if (!zorla && !eski.liste.isEmpty() && eski.zaman > ortam_.simdi() - anahtarOmruMs)
        co_return eski.liste;
    const Bekleyis<Anahtarlar> geldi;
    const bool suruyor = anahtarCekiliyor_.contains(sunucu);
    anahtarCekiliyor_[sunucu].push_back(geldi);
    if (!suruyor)
        kapsam_.baslat(anahtarIndir(sunucu));
    try {
        co_return co_await geldi;
    } catch (const KovenarHatasi&) {
        if (eski.liste.isEmpty())
            throw;
    }
    co_return eski.liste;
}

Gorev<void> YetkiDenetimi::anahtarIndir(QString sunucu)
{
    Anahtarlar anahtarlar;
    KovenarHatasi hata = sunucuYok(sunucu);
    try {
        if (!ortam_.b.sunucu.izinli(sunucu))
            throw KovenarHatasi(u"ORTAK_API"_s, u"İstasyon sunucu adresi geçersiz."_s, 500);
        anahtarlar = (co_await ortam_.b.anahtarCek(sunucu)).mid(0, enCokAnahtar);
    } catch (const KovenarHatasi& h) {
        hata = h;
    } catch (const std::exception&) {
    }
    if (!anahtarlar.isEmpty())
        sakla(sunucu, anahtarlar);
    const auto bekleyenler = anahtarCekiliyor_.extract(sunucu);
    for (const auto& bekleyen : bekleyenler.mapped()) {
        if (anahtarlar.isEmpty())
            bekleyen.hataVer(hata);
        else
            bekleyen.coz(anahtarlar);
    }
}

// By whose they are now: an attempt to open the station with another server must not replace its own keys.
void YetkiDenetimi::sakla(const QString& sunucu, const Anahtarlar& anahtarlar)
{
    const OrtakAnahtarOnbellegi yeni{anahtarlar, ortam_.simdi()};
    ortam_.kaynak.degistir([&](OrtakAyar& ayar) {
        if (kendiSunucusu(ayar, sunucu))
            ayar.anahtarlar = yeni;
        else
            ayar.ekAnahtarlar.insert(sunucu, yeni);
    });
    ortam_.kaynak.arkaPlandaKaydet();
}

KovenarHatasi YetkiDenetimi::sunucuYok(const QString& sunucu) const
{
    const QString urun = ortam_.b.sunucu.marka(sunucu) == "kv"_L1 ? u"Kovenar"_s : u"Tarsimvel"_s;
    return {u"ORTAK_SUNUCU_YOK"_s,
            urun + u" sunucusuna ulaşılamadı; yetki doğrulanamıyor. İstasyonun internet bağlantısını kontrol "
                   u"edin."_s,
            503};
}

} // namespace kovenar::imza
