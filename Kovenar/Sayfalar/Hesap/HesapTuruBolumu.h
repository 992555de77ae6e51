#pragma once

#include "Kovenar/Sayfalar/Hesap/IslemliBolum.h"

namespace kovenar::arayuz {

class Dugme;

// What a change of the account's kind takes away and brings, in lines.
QString turDegisimiEtkileri(std::optional<HesapTuru> eski, std::optional<HesapTuru> yeni);

class HesapTuruBolumu : public IslemliBolum
{
    Q_OBJECT
public:
    explicit HesapTuruBolumu(HesabimModeli& model);

private:
    void goster() override;
    void seciciyiKur();
    std::optional<HesapTuru> mevcutTur() const;
    Gorev<void> onaySor();
    Gorev<QString> turuDegistir(HesapTuru tur);

    std::optional<HesapTuru> tur_;
    std::optional<HesapTuru> gosterilenMevcut_;
    Bolge* secici_ = new Bolge;
    QWidget* avukatNotu_;
    Dugme* kaydet_;
};

} // namespace kovenar::arayuz
