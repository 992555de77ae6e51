#pragma once

#include "Kovenar/Sayfalar/Ortak/OrtakImzaModeli.h"

#include <QWidget>

class QLineEdit;
class QPushButton;

namespace kovenar::arayuz {

class Bolge;

// A computer without a role: it becomes the station, or pairs with one.
class KurulumBolumu : public QWidget
{
    Q_OBJECT
public:
    explicit KurulumBolumu(OrtakImzaModeli& model);

private:
    QLayout* formuKur();
    void goster();

    OrtakImzaModeli& model_;
    Bolge* acma_;
    QLineEdit* adres_ = nullptr;
    QLineEdit* kod_ = nullptr;
    QPushButton* baglan_ = nullptr;
};

} // namespace kovenar::arayuz
