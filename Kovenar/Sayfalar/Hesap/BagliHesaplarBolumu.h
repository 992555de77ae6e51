#pragma once

#include "Kovenar/Sayfalar/Hesap/IslemliBolum.h"

namespace kovenar::arayuz {

// The Google and Apple sign-ins of the account.
class BagliHesaplarBolumu : public IslemliBolum
{
    Q_OBJECT
public:
    explicit BagliHesaplarBolumu(HesabimModeli& model);

private:
    void goster() override;
    QWidget* liste(const QList<SosyalBaglanti>& baglantilar);
    Gorev<QString> baglantiyiKaldir(SosyalBaglanti baglanti);

    Bolge* bolge_ = new Bolge;
};

} // namespace kovenar::arayuz
