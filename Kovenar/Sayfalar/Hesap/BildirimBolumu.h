#pragma once

#include "Kovenar/Sayfalar/Hesap/HesabimModeli.h"
#include "Kovenar/Sayfalar/Hesap/HesapBolumu.h"

class QCheckBox;

namespace kovenar::arayuz {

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
    SatirIletisi* hata_;
};

} // namespace kovenar::arayuz
