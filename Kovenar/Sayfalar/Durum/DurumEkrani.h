/*
 * Declares the status page, a widget that renews its content on model changes, around retries and
 * every minute.
 */
#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

class QBoxLayout;

namespace kovenar::arayuz {

class Bolge;

// How all connections stand, at a glance.
class DurumEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit DurumEkrani(const ArayuzOrtami& ortam);

    QString ozetMetni() const;
    // Dropped ones first.
    QList<Bilesen> siraliBilesenler() const;

private:
    void goster();
    QBoxLayout* kartlar();
    QWidget* sunucuYonergesi();
    Gorev<void> yenidenDene();
    QWidget* baskaBilgisayarKarti();
    QWidget* kurulumKarti();
    Gorev<void> dakikalariIzle();

    const ArayuzOrtami ortam_;
    UygulamaModeli& model_;
    Bolge* bolge_;
    // True while yenidenDene waits for the model.
    bool deneniyor_ = false;
    // Declared last and so destroyed first, while the members its tasks use still exist.
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
