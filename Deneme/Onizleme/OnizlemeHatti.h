#pragma once

#include "Deneme/Sunucu/BaglantilarBolumu.h"
#include "Deneme/Sunucu/IctihatBolumu.h"
#include "Deneme/Sunucu/MevzuatBolumu.h"
#include "KovenarAltyapi/Depo/BellekAyarDeposu.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarAltyapi/Istemciler/BaglantiIstemcisi.h"
#include "KovenarAltyapi/Istemciler/KaynakIstemcisi.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

namespace kovenar::ornekler {

// The real clients for research and connections, wired to the trial server's sections without a network.
class OnizlemeHatti final : private HTTPIstemciPortu
{
    SistemSaati saat_;
    inline static const QString kok = u"https://sunucu.test"_s;
    altyapi::BellekAyarDeposu ayarlar_{Ayarlar{.apiKoku = kok}};
    altyapi::BellekKasasi kasa_;
    altyapi::AgIstemcisi ag_;

public:
    OnizlemeHatti();

    altyapi::KaynakIstemcisi kaynak;
    altyapi::BaglantiIstemcisi baglanti;
    deneme::BaglantilarBolumu baglantilar;

    QList<HTTPIstegi> istekler;
    // The server is away.
    bool kopuk = false;
    // Answers wait here until they are let go, in any order.
    bool beklet = false;
    QList<Bekleyis<void>> bekleyenler;

private:
    Gorev<GelenYanit> gonder(GidenIstek giden) override;
    deneme::Cevap yanitla(const HTTPIstegi& istek);

    deneme::IctihatBolumu ictihat_;
    deneme::MevzuatBolumu mevzuat_;
};

} // namespace kovenar::ornekler
