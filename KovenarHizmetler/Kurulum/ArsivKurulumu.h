#pragma once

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
    using TcKaynagi = std::function<std::optional<QString>()>;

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
    UyapIstemciPortu& uyapiSar(UyapIstemciPortu& ic, TcKaynagi oturumSahibi, Istasyon istasyon = {});
    UetsPortu& uetsiSar(UetsPortu& ic, TcKaynagi girisTc);
    // As wrapped.
    UetsPortu& uets() { return *uets_; }
    VatandasPortu& vatandasiSar(VatandasPortu& ic, TcKaynagi kayitliKimlik);

    // The number of the lawyer who last connected to the portal.
    const std::optional<QString>& avukatTc() const { return avukatTc_; }

    // Asks anew who that is, as if the portal had just connected.
    void avukatiYenidenSor();
    // Hides the lawyer's archive until its owner connects again.
    void avukatiGizle();

    // Halts the bulk download and the uploads, and writes what waits. May be repeated.
    Gorev<void> durdur();

private:
    Gorev<std::optional<ArsivKimligi>> avukatKimligi(UyapIstemciPortu& ic, TcKaynagi oturumSahibi);

    Istasyon istasyon_;
    std::optional<QString> avukatTc_;
    std::unique_ptr<YerelArsivHizmeti> hizmet_;
    std::unique_ptr<UyapIstemciPortu> uyap_;
    std::unique_ptr<UetsPortu> uets_;
    std::unique_ptr<VatandasPortu> vatandas_;
};

} // namespace kovenar::hizmet
