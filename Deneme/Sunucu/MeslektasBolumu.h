#pragma once

#include "Deneme/Sunucu/DenemeHesaplari.h"
#include "Deneme/Sunucu/Takvim/TakvimBolumu.h"
#include "Deneme/Sunucu/TaslaklarBolumu.h"

namespace kovenar::deneme {

// The colleague's own calendar, drafts and saved notifications, empty at first. Add it before the lawyer's.
class MeslektasBolumu final : public SunucuBolumu
{
public:
    MeslektasBolumu(DenemeHesaplari& hesaplar, const SaatPortu& saat, QString takvimGunlugu);
    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;

private:
    DenemeHesaplari& hesaplar_;
    TakvimBolumu takvim_;
    TaslaklarBolumu taslaklar_;
};

} // namespace kovenar::deneme
