/*
 * Declares the readiness port's implementation, which keeps no results between calls: it borrows
 * its two services by reference, so both must outlive it.
 */
#pragma once

#include "KovenarAlan/Ortak/IstasyonHazirligiPortu.h"

namespace kovenar::imza {
class ImzaHizmeti;
}

namespace kovenar::hizmet {

class OrtakImzaModulu;

class IstasyonHazirligi final : public IstasyonHazirligiPortu
{
public:
    IstasyonHazirligi(OrtakImzaModulu& ortak, imza::ImzaHizmeti& imza)
        : ortak_(ortak)
        , imza_(imza)
    {}

    Gorev<IstasyonHazirlikDurumu> denetle() override;
    void uyanikTutAyarla(bool acik) override;

private:
    OrtakImzaModulu& ortak_;
    imza::ImzaHizmeti& imza_;
};

} // namespace kovenar::hizmet
