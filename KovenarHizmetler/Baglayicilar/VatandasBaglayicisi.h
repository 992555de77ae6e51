#pragma once

#include "KovenarHizmetler/Baglayicilar/ModulKoprusu.h"

namespace kovenar::hizmet {

// The citizen portal, as the rest of the program knows it, over the portal module.
class VatandasBaglayicisi final : public VatandasPortu
{
public:
    explicit VatandasBaglayicisi(std::shared_ptr<uyap::UyapModulu> modul)
        : kopru_(std::move(modul))
    {}

    Gorev<YerelYanit> isle(VatandasIslemi, JSONDegeri govde, IstekBaglami baglam) override
    {
        return kopru_.ilet(std::move(govde), std::move(baglam));
    }
    Akis<BilesenOlayi> durumAkisi() override
    {
        return kopru_.olaylar(Bilesen::uyapVatandas, kopru_.modul().vatandas().durumAkisi());
    }
    Gorev<void> oturumuKapat() override { return kopru_.modul().vatandas().kes(); }

private:
    ModulKoprusu kopru_;
};

} // namespace kovenar::hizmet
