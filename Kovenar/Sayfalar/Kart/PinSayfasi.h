#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Model/ArayuzOrtami.h"

class QCheckBox;
class QLineEdit;

namespace kovenar::arayuz {

class Dugme;
class GeriSayimHalkasi;

// Asks for the card's PIN, for one request: whatever happens here never answers another one.
class PinSayfasi : public SayfaPenceresi
{
    Q_OBJECT
public:
    PinSayfasi(const ArayuzOrtami& ortam, PinIstegi istek, QWidget* ust);

private:
    void goster();
    void gonder();
    bool istekSuruyor() const { return *model_.pinIstegi && (*model_.pinIstegi)->id == istek_.id; }
    Gorev<void> sureyiIzle();

    UygulamaModeli& model_;
    SaatPortu& saat_;
    const PinIstegi istek_;
    GeriSayimHalkasi* halka_;
    QLineEdit* pin_;
    QCheckBox* hatirla_;
    Dugme* gonder_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
