/*
 * Declares the widget for an event's repetition, which writes edits to the shared model and
 * refreshes itself from the model's change signal.
 */
#pragma once

#include <QWidget>

class QAbstractButton;
class QLabel;

namespace kovenar {
struct EtkinlikFormu;
}

namespace kovenar::arayuz {

class EtkinlikModeli;

// How an event repeats and when that ends.
class TekrarBolumu : public QWidget
{
    Q_OBJECT
public:
    explicit TekrarBolumu(EtkinlikModeli& model);

private:
    QLayout* siklikSatiri();
    QLayout* gunSatiri();
    QLayout* bitisSatiri();
    // `alan` is the form's number to edit, from 1 to `enBuyuk`.
    QWidget* sayiAlani(const QString& ad, qint64 EtkinlikFormu::*alan, int enBuyuk);
    void goster();

    EtkinlikModeli& model_;
    QWidget *aralik_ = nullptr, *gunler_ = nullptr, *bitis_ = nullptr, *bitisGunu_ = nullptr,
            *adet_ = nullptr;
    // Monday first, at index 0.
    QList<QAbstractButton*> gunDugmeleri_;
    QLabel *birim_ = nullptr, *ozet_ = nullptr;
};

} // namespace kovenar::arayuz
