#pragma once

#include "KovenarImza/Istasyon/IstemciPencereleri.h"
#include "KovenarImza/Istasyon/MuhurluIstek.h"
#include "KovenarImza/Istasyon/TekrarDenetimi.h"
#include "KovenarImza/Istasyon/UzakDurumYaniti.h"

namespace kovenar::imza {

// Takes an opened request through its checks to the station's own route or to the application.
class IstekDagitici
{
public:
    IstekDagitici(const IstasyonOrtami& ortam, YetkiDenetimi& yetki, IstasyonIsleri& isler,
                  IstemciPencereleri& pencereler)
        : ortam_(ortam)
        , yetki_(yetki)
        , isler_(isler)
        , pencereler_(pencereler)
        , tekrar_(ortam)
        , uzakDurum_(ortam, isler.sira())
    {}

    // What it gives travels sealed; what it throws does not.
    Gorev<OrtakIcYanit> istegiYurut(MuhurluIstek acilan, OrtakKaynak kaynak, qint64 gelis);

private:
    Gorev<OrtakIcYanit> yonlendir(IstasyonIstegi istek);
    Gorev<OrtakIcYanit> uygulamayaIlet(IstasyonIstegi istek);
    Gorev<std::optional<OrtakIcYanit>> baglanmadan(bool imzalayabilir) const;

    const IstasyonOrtami& ortam_;
    YetkiDenetimi& yetki_;
    IstasyonIsleri& isler_;
    IstemciPencereleri& pencereler_;
    TekrarDenetimi tekrar_;
    UzakDurumYaniti uzakDurum_;
};

} // namespace kovenar::imza
