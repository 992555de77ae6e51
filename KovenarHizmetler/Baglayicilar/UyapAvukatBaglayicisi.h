#pragma once

#include "KovenarHizmetler/Baglayicilar/ModulKoprusu.h"

namespace kovenar::hizmet {

// The lawyer portal, as the rest of the program knows it, over the portal module.
class UyapAvukatBaglayicisi final : public UyapIstemciPortu
{
public:
    explicit UyapAvukatBaglayicisi(std::shared_ptr<uyap::UyapModulu> modul)
        : kopru_(std::move(modul))
    {}

    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<SaglikAlanlari> saglikAlanlari(bool yoklama) override { return kopru_.modul().durumOzeti(yoklama); }
    Akis<BilesenOlayi> durumAkisi() override;
    Gorev<void> oturumuKapat() override;

private:
    ModulKoprusu kopru_;
};

} // namespace kovenar::hizmet
