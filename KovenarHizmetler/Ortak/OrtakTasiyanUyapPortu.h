#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Ortak/OrtakDurumAkisi.h"
#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"

namespace kovenar::hizmet {

// On a client computer the lawyer portal is the station's.
class OrtakTasiyanUyapPortu final : public UyapIstemciPortu
{
public:
    OrtakTasiyanUyapPortu(UyapIstemciPortu& ic, OrtakImzaModulu& ortak, SaatPortu& saat);

    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<SaglikAlanlari> saglikAlanlari(bool yoklama) override;
    Akis<BilesenOlayi> durumAkisi() override { return akis_.birlestir(ic_.durumAkisi()); }
    Gorev<void> oturumuKapat() override { return ic_.oturumuKapat(); }

private:
    UyapIstemciPortu& ic_;
    OrtakImzaModulu& ortak_;
    OrtakDurumAkisi akis_;
    GorevKapsami kapsam_;
    const Abonelik eslesme_;
};

} // namespace kovenar::hizmet
