#pragma once

#include "Kovenar/Model/DurumluModel.h"
#include "Kovenar/Servisler/KaynakServisleri.h"
#include "KovenarAlan/Ortak/IstasyonHazirlikDurumu.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

// The last look at this computer's readiness as a station. Without the service nothing happens.
class IstasyonHazirlikModeli : public DurumluModel<std::optional<IstasyonHazirlikDurumu>>
{
public:
    explicit IstasyonHazirlikModeli(KaynakServisleri& servisler)
        : servisler_(servisler)
    {}

    void denetle() { denetim_.degistir(oku()); }
    void uyanikTutAyarla(bool acik);

private:
    Gorev<void> oku();

    KaynakServisleri& servisler_;
    GorevKutusu denetim_;
};

} // namespace kovenar::arayuz
