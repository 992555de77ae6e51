#pragma once

#include "KovenarAlan/Bilesen.h"
#include "KovenarAlan/Hesap/KartPini.h"

namespace kovenar {

// One log-in to a portal, told together with its state. The portal module has it from its client's `oturum`,
// the rest of the program from `ModulKurulumu::uyapOturumu`, which the composition root hands to whom files.
struct PortalOturumBilgisi
{
    BaglantiDurumu durum = BaglantiDurumu::kapali;
    // Another with each log-in of this run, also the same person's; 0 before the first, and on a computer
    // that uses a station's session. A write that was meant for one leaves in no other.
    qint64 no = 0;
    // Nothing: not known yet, which is not "somebody else".
    Sahip sahip = {};
    std::optional<QString> ad = {}; // the holder's, as the portal gives it

    bool operator==(const PortalOturumBilgisi&) const = default;
};

struct PortalKisisi
{
    QString tc;
    std::optional<QString> ad;
    bool operator==(const PortalKisisi&) const = default;
};
// The logged-in person of a portal's answer.
std::optional<PortalKisisi> portalKisisi(const JSONDegeri& yanit);

} // namespace kovenar
