#pragma once

#include "Kovenar/Kit/Parca/Kart.h"
#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

class Dugme;
class HesapTuruSecici;
class SatirIletisi;

// Asks a signed-in user for the kind of account. It never goes by itself: whoever shows it sees the account
// change.
class TurSecimiEkrani : public KartYuzeyi
{
    Q_OBJECT
public:
    explicit TurSecimiEkrani(const ArayuzOrtami& ortam);

private:
    void devam();
    Gorev<void> kaydet(HesapTuru tur);

    PanelServisleri& servisler_;
    SaatPortu& saat_;
    HesapTuruSecici* secici_;
    SatirIletisi* hata_;
    Dugme* dugme_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
