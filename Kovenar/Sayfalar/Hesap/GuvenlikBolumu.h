/*
 * Declares an account page section that holds its three line edits and three further widgets by
 * raw pointer. Its tasks that yield a QString have the form the sibling sections pass to
 * `islem_.calistir`.
 */
#pragma once

#include "Kovenar/Sayfalar/Hesap/IslemliBolum.h"

class QLineEdit;

namespace kovenar::arayuz {

// The password, and the sessions on other devices.
class GuvenlikBolumu : public IslemliBolum
{
    Q_OBJECT
public:
    explicit GuvenlikBolumu(HesabimModeli& model);

private:
    void goster() override;
    void sifreyiDegistir();
    Gorev<QString> sifreyiIlet();
    Gorev<void> kapatSor();
    Gorev<QString> oturumlariKapat();
    Gorev<QString> baglantiGonder();

    QLineEdit *eski_, *yeni_, *yeni2_;
    QWidget *degistir_, *kapat_, *belirle_;
};

} // namespace kovenar::arayuz
