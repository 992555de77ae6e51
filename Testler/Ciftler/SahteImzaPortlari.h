#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarUyap/ImzaPortlari.h"
#include "Testler/Ciftler/Pinler.h"

namespace kovenar::deneme {

// The judiciary's signing application, as far as the portal clients see it.
class SahteAdaletEimza final : public uyap::AdaletEimzaPortu
{
public:
    uyap::AdaletEimzaOnKontrol hazirlik = uyap::AdaletEimzaOnKontrol::hazir;
    QString dogruPin = u"123456"_s;
    QString tcKimlikNo = u"10000000146"_s;
    int imzaSayisi = 0;
    // Called while the card signs.
    std::function<Gorev<void>()> imzalarken = []() -> Gorev<void> { co_return; };

    // Called while it is asked for the card.
    std::function<Gorev<void>()> bakarken = []() -> Gorev<void> { co_return; };

    Gorev<uyap::AdaletEimzaOnKontrol> onKontrol() override
    {
        co_await bakarken();
        co_return hazirlik;
    }
    Gorev<uyap::AdaletGirisImzasi> girisImzala(KartPini pin, QString icerik, QString) override
    {
        ++imzaSayisi;
        co_await imzalarken();
        if (pin.karta({KartYolu::uygulama, {}, tcKimlikNo}) != dogruPin)
            throw KovenarHatasi(u"SIGN_FAIL"_s, u"İmza alınamadı (PIN yanlış olabilir): PIN hatalı"_s, 500);
        co_return uyap::AdaletGirisImzasi{u"imza+/="_s + icerik.left(4), u"tx 1"_s, tcKimlikNo};
    }
};

// The PIN guard without a card: takes the trial lawyer's remembered PIN when none is given.
class SahtePinKoruma final : public uyap::PinKorumaPortu
{
public:
    std::optional<QString> sakliPin;
    std::vector<KovenarHatasi> gorulenHatalar;
    int baglanan = 0;

    Gorev<void> korumaliCalistir(std::optional<KartPini> pin, Islem islem, std::optional<KartYolu>) override
    {
        if (!pin && sakliPin)
            pin = hatirlanan(*sakliPin);
        if (!pin)
            throw KovenarHatasi(u"NO_PIN"_s, u"PIN gerekli."_s, 500);
        try {
            co_await islem(*pin);
        } catch (const KovenarHatasi& h) {
            gorulenHatalar.push_back(h);
            throw;
        }
    }
    Gorev<KartPini> kartaBagla(KartPini pin, Sahip imzaci) override
    {
        ++baglanan;
        co_return imzaci ? pin.hedefle({.sahip = imzaci}) : pin;
    }
    Gorev<bool> sakliPinVar() override { co_return sakliPin.has_value(); }
};

} // namespace kovenar::deneme
