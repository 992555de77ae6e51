/*
 * Declares the pane that lists drafts. It keeps references to the application and inbox models,
 * which must outlive it, and remembers what was drawn last.
 */
#pragma once

#include "Kovenar/Sayfalar/Taslak/OnayKutusuModeli.h"

#include <QWidget>

class QToolButton;

namespace kovenar::arayuz {

class Bolge;
class SecilirSatir;
class UygulamaModeli;

// The inbox's left pane: tabs, search and the drafts' rows.
class TaslakListesiBolmesi : public QWidget
{
    Q_OBJECT
public:
    TaslakListesiBolmesi(UygulamaModeli& uygulama, OnayKutusuModeli& model);

private:
    void goster();
    QLayout* eskilereGotur();
    void listeyiGoster(const QList<Taslak>& gorunen);
    QWidget* bosDurum();

    UygulamaModeli& uygulama_;
    OnayKutusuModeli& model_;
    QWidget* bekleme_;
    QToolButton* yenile_;
    Bolge* sekmeler_;
    Bolge* notlar_;
    Bolge* liste_;
    // Labels last drawn, compared by goster().
    QStringList sekmeYazilari_;
    QList<Taslak> gosterilen_;
    // One row for each draft in `gosterilen_`, in the same order.
    QList<SecilirSatir*> satirlar_;
};

} // namespace kovenar::arayuz
