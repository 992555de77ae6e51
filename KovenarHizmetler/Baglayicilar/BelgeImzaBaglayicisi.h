#pragma once

#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarUyap/ImzaPortlari.h"

namespace kovenar::hizmet {

// Signs the portal client's documents with the card, or through the judiciary's application where that alone
// sees it.
class BelgeImzaBaglayicisi : public uyap::BelgeImzaPortu
{
public:
    // `istasyonSahibi`: whose card alone signs unasked where there is no session; nobody's unless this
    // computer is an open station.
    BelgeImzaBaglayicisi(imza::ImzaHizmeti& hizmet, std::function<Sahip()> istasyonSahibi)
        : hizmet_(hizmet)
        , istasyonSahibi_(std::move(istasyonSahibi))
    {}

    Gorev<QByteArray> imzala(QByteArray icerik, std::optional<KartPini> pin, Sahip imzaci,
                             bool sorulur) override;

private:
    imza::ImzaHizmeti& hizmet_;
    std::function<Sahip()> istasyonSahibi_;
};

} // namespace kovenar::hizmet
