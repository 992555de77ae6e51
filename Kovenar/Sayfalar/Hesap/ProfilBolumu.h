/*
 * Declares the account page section for the user's name: one line edit and a save button.
 */
#pragma once

#include "Kovenar/Sayfalar/Hesap/IslemliBolum.h"

class QLineEdit;

namespace kovenar::arayuz {

class Dugme;

class ProfilBolumu : public IslemliBolum
{
    Q_OBJECT
public:
    explicit ProfilBolumu(HesabimModeli& model);

private:
    void goster() override;
    QString mevcutAd() const;
    Gorev<QString> kaydet();

    QLineEdit* ad_;
    Dugme* kaydet_;
};

} // namespace kovenar::arayuz
