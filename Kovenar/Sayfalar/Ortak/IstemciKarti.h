#pragma once

#include "Kovenar/Sayfalar/Ortak/OrtakImzaModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;

// A computer that is paired with a station: the station's state, its own portal windows, leaving.
class IstemciKarti : public QWidget
{
    Q_OBJECT
public:
    explicit IstemciKarti(OrtakImzaModeli& model);

private:
    void goster();
    QLayout* uyapBlogu(bool bagli);
    QLayout* pencereler(const QList<OrtakUyapOturumlari::Pencere>& liste);

    OrtakImzaModeli& model_;
    Bolge* satirlar_;
    Bolge* eylemler_;
};

} // namespace kovenar::arayuz
