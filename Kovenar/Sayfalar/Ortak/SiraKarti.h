#pragma once

#include "Kovenar/Sayfalar/Ortak/OrtakImzaModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class Etiket;

// The station's signing queue.
class SiraKarti : public QWidget
{
    Q_OBJECT
public:
    explicit SiraKarti(OrtakImzaModeli& model);

private:
    void goster();
    QLayout* liste(const QList<OrtakSiraIsi>& isler);

    OrtakImzaModeli& model_;
    Bolge* bolge_;
    // The seconds move at every refresh: they change in place.
    QList<Etiket*> beklemeler_;
};

} // namespace kovenar::arayuz
