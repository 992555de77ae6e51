#pragma once

#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"

namespace kovenar::imza {
class AdaletEImzaIstemcisi;
}

namespace kovenar::hizmet {

class YerelArsivHizmeti;

// Puts the archive in front of the portals' ports, and tells it how to learn who has logged in. The wrapped
// ports outlive it.
class ArsivKurulumu
{
public:
    // For a computer that may reach the portal through an office's station.
    struct Istasyon
    {
        std::function<bool()> istemciMi;
        std::function<Gorev<std::optional<ArsivKimligi>>(bool arsivAcik)> istemciKimligi;
    };

    ArsivKurulumu(const QString& veriKlasoru, KasaPortu& kasa, SaatPortu& saat, BildirimPortu* bildirim);
    ~ArsivKurulumu();

    YerelArsivHizmeti& hizmet() { return *hizmet_; }

    // Each once.
    UyapIstemciPortu& uyapiSar(UyapIstemciPortu& ic, std::function<PortalOturumBilgisi()> oturum,
                               Istasyon istasyon);
    UetsPortu& uetsiSar(UetsPortu& ic, std::function<PortalOturumBilgisi()> oturum);
    // As wrapped.
    UetsPortu& uets() { return *uets_; }
    VatandasPortu& vatandasiSar(VatandasPortu& ic, std::function<std::optional<QString>()> kayitliKimlik);

    // Asks anew who the lawyer is, as if the portal had just connected.
    void avukatiYenidenSor();
    // Hides the lawyer's archive until its owner connects again.
    void avukatiGizle();

    // Halts the bulk download and the uploads, and writes what waits. May be repeated.
    Gorev<void> durdur();

private:
    Gorev<std::optional<ArsivKimligi>> avukatKimligi();

    std::function<PortalOturumBilgisi()> uyapOturumu_;
    Istasyon istasyon_;
    std::unique_ptr<YerelArsivHizmeti> hizmet_;
    std::unique_ptr<UyapIstemciPortu> uyap_;
    std::unique_ptr<UetsPortu> uets_;
    std::unique_ptr<VatandasPortu> vatandas_;
};

} // namespace kovenar::hizmet
