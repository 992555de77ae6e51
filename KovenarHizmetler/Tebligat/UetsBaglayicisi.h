#pragma once

#include "KovenarHizmetler/Baglayicilar/ModulKoprusu.h"

namespace kovenar::hizmet {

class YeniTebligatIzleyici;

// UETS, as the rest of the program knows it, over the portal module. Every list of the inbox that passes
// is shown to the watcher, when there is one; it outlives the adapter.
class UetsBaglayicisi final : public UetsPortu
{
public:
    UetsBaglayicisi(std::shared_ptr<uyap::UyapModulu> modul, YeniTebligatIzleyici* izleyici)
        : kopru_(std::move(modul))
        , izleyici_(izleyici)
    {}

    Gorev<YerelYanit> isle(UetsIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Akis<BilesenOlayi> durumAkisi() override;
    Gorev<void> oturumuKapat() override { return uets().kes(); }
    Gorev<JSONDegeri> tebligatDetayi(QString id, bool onay) override;
    Gorev<JSONDegeri> tebligatDelilleri(QString id) override;
    Gorev<UetsParcaIcerigi> tebligatParcasi(QString id, UetsParcasi parca) override;

    // With the remembered PIN, else in the window; to the log-in's end.
    Gorev<void> baglan();

private:
    uyap::UetsIstemcisi& uets() const { return kopru_.modul().uets(); }

    ModulKoprusu kopru_;
    YeniTebligatIzleyici* izleyici_;
};

} // namespace kovenar::hizmet
