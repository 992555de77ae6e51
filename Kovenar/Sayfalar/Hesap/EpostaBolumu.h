#pragma once

#include "Kovenar/Sayfalar/Hesap/IslemliBolum.h"

class QLineEdit;

namespace kovenar::arayuz {

class Etiket;

// Changes the address in two steps: the new one with the password, then the code that was mailed to it.
class EpostaBolumu : public IslemliBolum
{
    Q_OBJECT
public:
    explicit EpostaBolumu(HesabimModeli& model);

private:
    void goster() override;
    QWidget* formuKur();
    QWidget* kodSatiriniKur();
    bool kodTamam() const;

    void degistir();
    void onayla();
    void vazgec();
    Gorev<QString> dogrulamaGonder();
    Gorev<QString> kodIste(QString adres);
    Gorev<QString> koduIlet();

    std::optional<QString> kodBekleyen_; // the address that a code went to
    Etiket* adres_;
    Etiket* kodIpucu_;
    QLineEdit *yeni_, *sifre_, *kod_;
    QWidget *degistir_, *onayla_;
    QWidget *form_, *kodSatiri_;
};

} // namespace kovenar::arayuz
