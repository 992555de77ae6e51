#pragma once

#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarUyap/ImzaPortlari.h"

namespace kovenar::hizmet {

// Signs the portal client's documents: with the card where its driver runs in this program, else through the
// judiciary's application.
class BelgeImzaBaglayicisi : public uyap::BelgeImzaPortu
{
public:
    explicit BelgeImzaBaglayicisi(imza::ImzaHizmeti& hizmet)
        : hizmet_(hizmet)
    {}

    Gorev<QByteArray> imzala(QByteArray icerik, std::optional<KartPini> pin, Sahip imzaci) override;

private:
    imza::ImzaHizmeti& hizmet_;
};

} // namespace kovenar::hizmet
