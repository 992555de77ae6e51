/*
 * Declares the settings screen, whose regions are rebuilt from the model and the updater it refers
 * to.
 */
#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

class QLineEdit;

namespace kovenar::arayuz {

class Bolge;

class AyarlarEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit AyarlarEkrani(const ArayuzOrtami& ortam);

private:
    void goster();
    QWidget* genel();
    QWidget* guncellemeler();
    QWidget* gelismis();
    QWidget* hesap();

    void oturumAcilisiAyarla(bool acik);
    void bildirimAyarla(bool acik);
    QString kayitliKok() const;
    void kokuGoster();
    void kokuKaydet();
    Gorev<void> cikisYap();
    Gorev<bool> istasyonAcik() const;
    Gorev<void> bildirimIzniniOku();

    UygulamaModeli& model_;
    const KaynakServisleri& servisler_;
    Guncelleyici& guncelleyici_;
    std::optional<QString> oturumHatasi_;
    bool bildirimIzniYok_ = false;
    // The stored address last put into the field, not what the user has typed since.
    QString gosterilenKok_;
    QLineEdit* apiKoku_;
    Bolge* genelBolge_;
    Bolge* guncellemeBolgesi_;
    Bolge* hesapBolgesi_;
    // Declared last and so destroyed first, while the members that its tasks use still exist.
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
