#pragma once

#include "KovenarAlan/Takvim/Takvim.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class TakvimDuzenleyici;
class TakvimModeli;

// The user's calendars and the holidays, each with its tick, and the box in which a calendar is edited.
class TakvimListesiBolumu : public QWidget
{
    Q_OBJECT
public:
    explicit TakvimListesiBolumu(TakvimModeli& model);

private:
    void goster();
    QLayout* satir(const Takvim& takvim);

    TakvimModeli& model_;
    Bolge* satirlar_;
    TakvimDuzenleyici* duzenleyici_;
};

} // namespace kovenar::arayuz
