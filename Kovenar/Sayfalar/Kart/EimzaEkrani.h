#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Kart/KartGozculeri.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;

// Can the signature card be used on this computer, and what is to be done when not?
class EimzaEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit EimzaEkrani(const ArayuzOrtami& ortam,
                         OkuyucuGozcusu::Sorgu okuyucuSorgusu = &imza::AkilliKartOkuyucu::durum);

private:
    void goster();
    bool istasyonIstemcisi() const;
    bool kartGorunuyorSurucuEksik() const;
    QLayout* istasyonIcerigi();
    QLayout* kartIcerigi();
    QWidget* kartOzeti();

    UygulamaModeli& model_;
    OkuyucuGozcusu okuyucu_;
    IstasyonGozcusu istasyon_;
    std::vector<Abonelik> abonelikler_;
    bool yerelKartAcik_ = false;
    Bolge* bolge_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
