// Log-ins and documents.
#include "KovenarAlan/Portal/UyapGirisMetni.h"
#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Cades/Udf.h"
#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::imza {

namespace {

KovenarHatasi imzalanacakYok()
{
    return {u"NO_DATA"_s, u"İmzalanacak veri yok."_s, 500};
}

KovenarHatasi sertifikaOkunamadi()
{
    return {u"NO_CERT"_s, u"Karttan sertifika/TC okunamadı (NES sertifikası)."_s, 500};
}

bool uygulamadaMi(const KartPini& pin)
{
    return pin.hedef() && pin.hedef()->yol == KartYolu::uygulama;
}

Gorev<UetsGirisImzasi> tekImza(UetsKartBaglami kart, std::function<Gorev<QByteArray>(QString)> icerik)
{
    const QByteArray cms = co_await kart.imzala(co_await icerik(kart.tc));
    if (kart.sertifikaDer.isEmpty())
        kart.sertifikaDer = CmsDogrulama::imzaciSertifikasi(cms).value_or(QByteArray());
    co_return UetsGirisImzasi{cms, kart.tc, kart.sertifikaDer};
}

} // namespace

void ImzaHizmeti::imzaciyiDenetle(const QByteArray& imza, const Sahip& imzaci, qint64 simdi)
{
    const auto der = CmsDogrulama::imzaciSertifikasi(imza);
    if (!der)
        return;
    if (baskasiMi(imzaci, tcKimlikCikar(*der)))
        throw baskaKisininKarti();
    if (const qint64 bitis = X509Ayrintisi::oku(*der).bitis; bitis < simdi)
        throw KovenarHatasi(
            u"SERTIFIKA_SURESI_DOLDU"_s,
            u"İmza sertifikanızın süresi %1 tarihinde doldu; belge imzalanmadı."_s.arg(istanbulTarihi(bitis)),
            409);
}

Gorev<AdaletEImzaIstemcisi::GirisImzasi> ImzaHizmeti::uyapGirisImzasi(PinSecimi secim)
{
    return adaletMetinImzala(uyapGirisMetni, std::move(secim));
}

Gorev<AdaletEImzaIstemcisi::GirisImzasi> ImzaHizmeti::adaletMetinImzala(QString metin, PinSecimi secim)
{
    if (metin.isEmpty())
        throw imzalanacakYok();
    secim.yol = KartYolu::uygulama;
    co_return co_await pinIleCalistir(std::move(secim), [this, metin](KartPini pin) {
        return ortam_.adalet.imzala(metin, std::move(pin), ortam_.uyapKoku);
    });
}

Gorev<UdfImzasi> ImzaHizmeti::udfImzala(QByteArray icerik, PinSecimi secim,
                                        std::optional<QString> sertifikaId)
{
    // A portal whose session has ended sends its log-in page.
    if (const auto hata = Udf::icerikDenetle(icerik, u"Belge"_s))
        throw KovenarHatasi(u"NO_DATA"_s, hata->ileti, 400);
    const Sahip imzaci = secim.imzaci;
    const bool sorulur = secim.sertifikaSorulur;
    UdfImzasi sonuc =
        co_await pinIleCalistir(std::move(secim), [this, icerik, sertifikaId, sorulur](KartPini pin) {
            return belgeImzala(icerik, std::move(pin), sertifikaId, sorulur);
        });
    imzaciyiDenetle(sonuc.imza, imzaci, ortam_.saat.simdiMs());
    sonuc.udf = co_await arkaPlanda([icerik, imza = sonuc.imza] { return Udf::paketle(icerik, imza); });
    co_return sonuc;
}

Gorev<UdfImzasi> ImzaHizmeti::belgeImzala(QByteArray icerik, KartPini pin, std::optional<QString> sertifikaId,
                                          bool sorulur)
{
    if (uygulamadaMi(pin))
        co_return UdfImzasi{{}, co_await adaletleBelgeImzala(icerik, std::move(pin)), u"5975"_s};
    const CadesBes::Girdi girdi{.icerik = icerik, .ayrik = true, .profil = CadesBes::Profil::genel};
    const QByteArray imza = co_await ortam_.kart.oturumAc(
        pin, true, [this, pin, girdi, sertifikaId, sorulur](KartOturumu& oturum) {
            return cadesImzala(oturum, pin, girdi, sertifikaId, sorulur);
        });
    co_return UdfImzasi{{}, imza, u"local-cades"_s};
}

Gorev<QByteArray> ImzaHizmeti::adaletleBelgeImzala(QByteArray icerik, KartPini pin)
{
    const QByteArray imza = co_await ortam_.adalet.veriImzala(icerik, std::move(pin), ortam_.uyapKoku);
    // The PIN was right: this must not count as a wrong one.
    if (!CmsDogrulama::dogrula(imza, icerik).digestMatch)
        throw KovenarHatasi(u"CADES_FAIL"_s, u"CAdES oluşturulamadı."_s, 500);
    co_return imza;
}

// --- The log-in to the notification portal

Gorev<UetsGirisImzasi> ImzaHizmeti::uetsTekImza(PinSecimi secim,
                                                std::function<Gorev<QByteArray>(QString)> icerik)
{
    return pinIleCalistir(std::move(secim), [this, icerik = std::move(icerik)](KartPini pin) {
        return uetsGirisImzasi(std::move(pin),
                               [icerik](UetsKartBaglami kart) { return tekImza(std::move(kart), icerik); });
    });
}

Gorev<void> ImzaHizmeti::uetsKartiyla(KartPini pin, UetsIslemi islem)
{
    if (uygulamadaMi(pin))
        return uetsAdaletle(std::move(pin), std::move(islem));
    return ortam_.kart.oturumAc(pin, true, [this, pin, islem = std::move(islem)](KartOturumu& oturum) {
        return uetsOturumda(oturum, pin, islem);
    });
}

Gorev<void> ImzaHizmeti::uetsOturumda(KartOturumu& oturum, KartPini pin, UetsIslemi islem)
{
    // A log-in that nobody has typed a PIN for may be the program's own.
    const bool sorulur = pin.elleMi();
    const KartSertifikasi sertifika = co_await sertifikaSec(oturum, std::move(pin), std::nullopt, sorulur);
    const auto tc = tcKimlikCikar(sertifika.der);
    if (!tc)
        throw sertifikaOkunamadi();
    co_await islem({*tc, sertifika.der, [this, &oturum, sertifika](QByteArray icerik) {
                        return sertifikaylaImzala(oturum, {.icerik = std::move(icerik)}, sertifika);
                    }});
}

Gorev<void> ImzaHizmeti::uetsAdaletle(KartPini pin, UetsIslemi islem)
{
    const Sahip tc = pin.sahip();
    if (!tc)
        throw sertifikaOkunamadi();
    co_await islem(
        {*tc, {}, [this, pin](QByteArray icerik) { return adaletleUetsImzala(std::move(icerik), pin); }});
}

Gorev<QByteArray> ImzaHizmeti::adaletleUetsImzala(QByteArray icerik, KartPini pin)
{
    const QByteArray cms = co_await ortam_.adalet.ozetImzala(sha256(icerik), std::move(pin), ortam_.uyapKoku);
    co_return CmsDogrulama::icerikEkle(cms, icerik, true);
}

} // namespace kovenar::imza
