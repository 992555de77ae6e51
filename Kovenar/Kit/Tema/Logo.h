/*
 * A widget of fixed size that follows its own showing and hiding, so that a caller only chooses
 * whether the bar blinks.
 */
#pragma once

#include <QWidget>

class QTimer;

namespace kovenar::arayuz {

// The wordmark and its cursor bar, which can blink.
class Logo : public QWidget
{
    Q_OBJECT
public:
    explicit Logo(double boyut, bool koyuZemin = false, bool yanar = false);

    void yanarAyarla(bool yanar);
    bool gorunur() const { return gorunur_; }
    QRectF cubuk() const;

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* olay) override;
    void showEvent(QShowEvent* olay) override;
    void hideEvent(QHideEvent* olay) override;

private:
    double yaziEni() const;

    double boyut_;
    bool koyuZemin_, yanar_;
    // The bar's present half of the blink; true whenever blinking is switched off.
    bool gorunur_ = true;
    QTimer* sayac_;
};

} // namespace kovenar::arayuz
