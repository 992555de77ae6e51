#pragma once

#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarUyap/ImzaPortlari.h"

namespace kovenar::hizmet {

// Keeps the card open for the signatures of one UETS log-in. Call it inside the PIN guard.
class UetsImzaBaglayicisi final : public uyap::UetsImzaPortu
{
public:
    explicit UetsImzaBaglayicisi(imza::ImzaHizmeti& hizmet)
        : hizmet_(hizmet)
    {}

    // A session that is let go without `kapat` frees the card too.
    Gorev<std::shared_ptr<uyap::UetsKartOturumu>> kartOturumuAc(KartPini pin) override;

private:
    imza::ImzaHizmeti& hizmet_;
};

} // namespace kovenar::hizmet
