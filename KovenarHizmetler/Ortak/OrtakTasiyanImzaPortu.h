#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Ortak/OrtakDurumAkisi.h"
#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"

namespace kovenar::hizmet {

// The signature component with the shared signature: its routes go to the module, and on a client computer
// the card is the station's.
class OrtakTasiyanImzaPortu final : public ImzaPortu
{
public:
    // Signs the portal's log-in sentence with this computer's card and its remembered PIN.
    using GirisImzalayici = std::function<Gorev<OrtakGirisImzasi>()>;

    OrtakTasiyanImzaPortu(ImzaPortu& ic, OrtakImzaModulu& ortak, SaatPortu& saat,
                          GirisImzalayici girisImzala);

    Gorev<YerelYanit> isle(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<SaglikAlanlari> saglikAlanlari() override;
    Akis<BilesenOlayi> durumAkisi() override { return akis_.birlestir(ic_.durumAkisi()); }
    Gorev<void> kayitliPiniSil() override { return ic_.kayitliPiniSil(); }

private:
    Gorev<YerelYanit> istemciIcinImzala();

    ImzaPortu& ic_;
    OrtakImzaModulu& ortak_;
    const GirisImzalayici girisImzala_;
    OrtakDurumAkisi akis_;
};

} // namespace kovenar::hizmet
