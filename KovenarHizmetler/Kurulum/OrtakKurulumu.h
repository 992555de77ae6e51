#pragma once

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarHizmetler/Kurulum/ArsivKurulumu.h"

namespace kovenar {
class IstasyonHazirligiPortu;
} // namespace kovenar

namespace kovenar::imza {
class ImzaHizmeti;
}

namespace kovenar::hizmet {

class OrtakImzaModulu;
class UykuPortu;
struct ModulOrtami;

// What the shared signature needs beyond the other modules.
struct OrtakOrtami
{
    QString cihazAdi;
    QString surum;
    UykuPortu* uyku = nullptr;
    // Asks the card's owner about a signature from outside the office. Empty: it is refused.
    std::function<Gorev<bool>(QString isteyen, QString islem)> uzakOnaySor;
    // The product's own server, as the settings have it now.
    std::function<QString()> sunucuKoku = [] { return Ayarlar::varsayilanApiKoku; };
};

// Builds the shared signature and puts it in front of the lawyer portal's port and the card's.
class OrtakKurulumu
{
public:
    // What the station has to know of its portal and archive, and of the card's owner.
    struct KartSahibi
    {
        std::function<PortalOturumBilgisi()> uyapOturumu;
        std::function<Gorev<std::optional<bool>>(QString tc)> arsivOnunMu;
        std::function<Gorev<std::optional<QString>>()> ad;
        UyapSiniflama::OkumaYolu okumaYolu;
    };

    // The service and the two ports outlive it.
    OrtakKurulumu(const ModulOrtami& ortam, imza::ImzaHizmeti& imza, UyapIstemciPortu& uyap, ImzaPortu& kart,
                  KartSahibi sahip);
    ~OrtakKurulumu();

    void baslat();
    Gorev<void> durdur();

    OrtakImzaModulu& modul();
    bool istemciMi() const;
    // Is a colleague's call, a filing perhaps, being carried out here?
    bool cagriSuruyor() const;
    // Throws on a client computer, whose portal session is the station's to open and close.
    void istemciOlmamali() const;
    ArsivKurulumu::Istasyon arsivIcin();
    IstasyonHazirligiPortu& hazirlik();
    UyapIstemciPortu& uyapPortu();
    ImzaPortu& imzaPortu();
    // The outermost port of the lawyer portal, which the clients' calls pass as this computer's own do. Null
    // before that port goes.
    void disPortuAyarla(UyapIstemciPortu* uyap);

private:
    struct Parcalar;
    const std::unique_ptr<Parcalar> p_;
};

} // namespace kovenar::hizmet
