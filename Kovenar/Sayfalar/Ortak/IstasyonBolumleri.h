#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Ortak/OrtakImzaModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class Etiket;

// The station on its own computer: state and pairing code, cloud access, readiness, paired computers.
class IstasyonBolumleri : public QWidget
{
    Q_OBJECT
public:
    IstasyonBolumleri(const ArayuzOrtami& ortam, OrtakImzaModeli& model);

private:
    void goster();
    bool baskasinin(const OrtakIstasyonBilgisi& ist) const;
    QLayout* durum(const OrtakIstasyonBilgisi& ist) const;
    QLayout* eylemler(bool dinliyor);
    QLayout* bulut(const OrtakIstasyonBilgisi& ist);
    QLayout* cihazlar(const QList<OrtakCihaz>& liste);

    const KaynakDeposu& depo_;
    OrtakImzaModeli& model_;
    Bolge* durum_;
    Bolge* eylemler_;
    Etiket* kod_;
    Etiket* kodNotu_;
    QWidget* kodBlogu_;
    Bolge* bulut_;
    Bolge* cihazlar_;
};

} // namespace kovenar::arayuz
