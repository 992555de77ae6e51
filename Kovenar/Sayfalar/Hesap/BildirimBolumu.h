/*
 * Declares the section with the checkbox for news e-mails, which shows the model's state and keeps
 * no copy of its own.
 */
#pragma once

#include "Kovenar/Kit/Parca/HesapBolumu.h"
#include "Kovenar/Sayfalar/Hesap/HesabimModeli.h"

class QCheckBox;

namespace kovenar::arayuz {

class Bolge;
class SatirIletisi;

class BildirimBolumu : public HesapBolumu
{
    Q_OBJECT
public:
    explicit BildirimBolumu(HesabimModeli& model);

private:
    void goster();

    HesabimModeli& model_;
    QCheckBox* kutucuk_;
    Bolge* okumaHatasi_;
    SatirIletisi* hata_;
};

} // namespace kovenar::arayuz
