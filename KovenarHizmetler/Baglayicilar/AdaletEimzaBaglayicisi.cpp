#include "KovenarHizmetler/Baglayicilar/AdaletEimzaBaglayicisi.h"

#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"
#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar::hizmet {

using uyap::AdaletEimzaOnKontrol;

namespace {

// Whose card made the signature; nothing when it does not carry its certificate.
Sahip imzalayan(const QString& imzaliVeri)
{
    const auto cms = base64Coz(imzaliVeri);
    const auto sertifika = cms ? imza::CmsDogrulama::imzaciSertifikasi(*cms) : std::nullopt;
    return sertifika ? imza::tcKimlikCikar(*sertifika) : std::nullopt;
}

} // namespace

Gorev<AdaletEimzaOnKontrol> AdaletEimzaBaglayicisi::onKontrol()
{
    // The application may go on showing a card that was drawn, and then calls the PIN wrong.
    const auto kart = kartOku_ ? co_await kartOku_() : std::nullopt;
    if (kart && !kart->hazir() && !kart->uygulamadan)
        co_return AdaletEimzaOnKontrol::kartYok;
    const auto yanit = co_await istemci_.onKontrol(uyapKoku_);
    if (yanit.hazir)
        co_return AdaletEimzaOnKontrol::hazir;
    co_return yanit.reason == u"APP_DOWN" ? AdaletEimzaOnKontrol::uygulamaKapali
                                          : AdaletEimzaOnKontrol::kartYok;
}

Gorev<uyap::AdaletGirisImzasi> AdaletEimzaBaglayicisi::girisImzala(KartPini pin, QString icerik,
                                                                   QString koken)
{
    if (!HTTPAdresi::coz(koken))
        koken = uyapKoku_;
    const auto imza = co_await istemci_.imzala(std::move(icerik), std::move(pin), std::move(koken));
    co_return uyap::AdaletGirisImzasi{imza.signedData, imza.txId, imzalayan(imza.signedData)};
}

} // namespace kovenar::hizmet
