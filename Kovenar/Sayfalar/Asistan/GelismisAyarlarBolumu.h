#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class GelismisAyarlarModeli;

// The tabs below the assistants, for a signed-in account.
class GelismisAyarlarBolumu : public QWidget
{
    Q_OBJECT
public:
    explicit GelismisAyarlarBolumu(const ArayuzOrtami& ortam);

private:
    void hesabiGoster();
    void sekmeyiAc(GelismisSekme sekme);
    QWidget* sekmeIcerigi(GelismisSekme sekme) const;

    KaynakDeposu& depo_;
    GelismisAyarlarModeli& model_;
    Bolge* ust_;
    Bolge* sekme_;
};

} // namespace kovenar::arayuz
