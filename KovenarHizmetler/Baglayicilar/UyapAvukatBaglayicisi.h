#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarUyap/UyapModulu.h"

namespace kovenar::hizmet {

// The lawyer portal, as the rest of the program knows it, over the portal module.
class UyapAvukatBaglayicisi final : public UyapIstemciPortu
{
public:
    explicit UyapAvukatBaglayicisi(std::shared_ptr<uyap::UyapModulu> modul)
        : modul_(std::move(modul))
    {}

    // The module goes by the context's path. Once the caller has gone it sends nothing more, but what has
    // left runs to its end.
    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<SaglikAlanlari> saglikAlanlari(bool yoklama) override { return modul_->durumOzeti(yoklama); }
    Akis<BilesenOlayi> durumAkisi() override;
    Gorev<void> oturumuKapat() override;

private:
    const std::shared_ptr<uyap::UyapModulu> modul_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
