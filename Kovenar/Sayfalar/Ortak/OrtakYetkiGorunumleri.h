#pragma once

#include "Kovenar/Sayfalar/Ortak/OrtakYetkiModeli.h"

#include <QWidget>

class QCheckBox;
class QLineEdit;

namespace kovenar::arayuz {

class Bolge;
class Oge;

// The grants that the user gave, with the form that adds a colleague.
class VerdigimYetkilerGorunumu : public QWidget
{
    Q_OBJECT
public:
    explicit VerdigimYetkilerGorunumu(OrtakYetkiModeli& model);

private:
    QWidget* formuKur();
    void goster();
    QLayout* liste();
    QList<Oge> satir(const OrtakYetkiSatiri& yetki);

    OrtakYetkiModeli& model_;
    Bolge* liste_;
    QLineEdit* eposta_ = nullptr;
    QCheckBox* sorgu_ = nullptr;
    QCheckBox* imza_ = nullptr;
    QWidget* ver_ = nullptr;
    BolumMesajiGorunumu* mesaj_ = nullptr;
    QWidget* form_ = nullptr;
};

// The grants that card owners gave to the user.
class BanaVerilenYetkilerGorunumu : public QWidget
{
    Q_OBJECT
public:
    explicit BanaVerilenYetkilerGorunumu(OrtakYetkiModeli& model);

private:
    void goster();
    QLayout* liste();
    QLayout* eylemler(const OrtakVerilenYetki& yetki);

    OrtakYetkiModeli& model_;
    BolumMesajiGorunumu* mesaj_;
    Bolge* liste_;
};

// Both, one under the other; what waits for the user's answer comes first.
QLayout* ortakYetkiGorunumleri(OrtakYetkiModeli& model, bool bekleyenVar = false);

} // namespace kovenar::arayuz
