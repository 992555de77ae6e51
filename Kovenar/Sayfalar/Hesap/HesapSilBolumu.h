#pragma once

#include "Kovenar/Sayfalar/Hesap/IslemliBolum.h"

class QLineEdit;

namespace kovenar::arayuz {

class Dugme;

// Only asks and sends: the page is gone before the deletion has ended.
class HesapSilBolumu : public IslemliBolum
{
    Q_OBJECT
public:
    explicit HesapSilBolumu(HesabimModeli& model);

    static bool onayDogru(const QString& yazi);

private:
    void goster() override;
    QWidget* paneliKur();
    void ac();
    void vazgec();
    Gorev<QString> sil();

    bool acik_ = false;
    QLineEdit *sifre_, *onay_;
    Dugme *ac_, *sil_;
    QWidget* panel_;
};

} // namespace kovenar::arayuz
