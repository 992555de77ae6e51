#pragma once

#include "KovenarHizmetler/Baglayicilar/ImzaBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/VatandasBaglayicisi.h"
#include "KovenarHizmetler/Cekirdek/CekirdekKayitlari.h"
#include "KovenarHizmetler/Kurulum/ArsivKurulumu.h"
#include "KovenarHizmetler/Kurulum/OrtakKurulumu.h"
#include "KovenarHizmetler/Tebligat/UetsBaglayicisi.h"
#include "KovenarHizmetler/Tebligat/YeniTebligatIzleyici.h"
#include "KovenarImza/Hizmet/AdaletEImzaIstemcisi.h"
#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarImza/HttpTasiyici.h"
#include "KovenarImza/Kart/Pkcs11Kart.h"

namespace kovenar::hizmet {

// What the modules need; all of it outlives them. Without a PIN or a certificate port nobody is asked.
struct ModulOrtami
{
    QString veriKlasoru;
    KasaPortu& kasa;
    SaatPortu& saat;
    HTTPIstemciPortu& http;
    GunlukPortu& gunluk;
    PinPortu* pin = nullptr;
    imza::SertifikaSecimPortu* sertifikaSecimi = nullptr;
    std::shared_ptr<uyap::WebOturumuFabrikasi> web;
    BildirimPortu* bildirim = nullptr;
    OrtakOrtami ortak = {};
};

// The modules of this computer: the card with its signature service, and the portals.
class ModulKurulumu
{
public:
    explicit ModulKurulumu(ModulOrtami ortam);
    ~ModulKurulumu() { ortak_.disPortuAyarla(nullptr); }

    void portlariBagla(CekirdekPortlari& portlar);
    void baslat();
    Gorev<void> durdur();

    imza::ImzaHizmeti& imza() { return imza_; }
    YerelArsivHizmeti& arsiv() { return arsiv_.hizmet(); }
    OrtakKurulumu& ortak() { return ortak_; }
    const OrtakKurulumu& ortak() const { return ortak_; }

    // Which log-in to the lawyer portal is open here, and whose.
    PortalOturumBilgisi uyapOturumu() const;
    // Settles whose PIN the window asks for.
    std::function<Gorev<KartHedefi>()> kartSecici()
    {
        return std::bind_front(&imza::ImzaHizmeti::kartSec, &imza_);
    }
    // The user's own log-in: asks for the PIN when none is remembered. At a station's client the station
    // connects, with its owner's.
    Gorev<void> uyapBaglan();
    Gorev<void> uyapKes();
    // To the log-in's end. The citizen's outcome is its state alone.
    Gorev<void> uetsBaglan() { return uetsPortu_.baglan(); }
    Gorev<void> vatandasBaglan() { return uyap_->vatandas().baglan(); }
    // What this computer keeps of the portals beyond their sessions.
    Gorev<void> portalVerileriniSil();
    // The card's certificate as the judiciary's signing application sees it.
    Gorev<std::optional<imza::AdaletEImzaIstemcisi::SertifikaBilgisi>> adaletSertifikasi();
    Gorev<bool> adaletEimzaCalisiyorMu();
    const QString& imzaUygulamasi() const { return adalet_.taban(); }

private:
    Gorev<void> sahibiIzle();
    Gorev<std::optional<bool>> arsivOnunMu(QString tc);
    Sahip istasyonSahibi();

    SaatPortu& saat_;
    GunlukPortu& gunluk_;
    imza::DogrudanTasiyici tasiyici_;
    imza::AdaletEImzaIstemcisi adalet_;
    imza::Pkcs11Kart kart_;
    imza::OkuyucuNobeti okuyucuNobeti_;
    imza::ImzaHizmeti imza_;
    std::shared_ptr<uyap::UyapModulu> uyap_;
    UyapAvukatBaglayicisi uyapPortu_;
    std::unique_ptr<YeniTebligatIzleyici> tebligatIzleyici_;
    UetsBaglayicisi uetsPortu_;
    VatandasBaglayicisi vatandasPortu_;
    ImzaBaglayicisi imzaPortu_;
    OrtakKurulumu ortak_;
    ArsivKurulumu arsiv_; // after the ports that it wraps
    GorevKutusu tebligatDongusu_;
    GorevKutusu sahipIzleme_;
};

} // namespace kovenar::hizmet
