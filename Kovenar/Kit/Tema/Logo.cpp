/*
 * Draws the name as text with a bar behind it, which a timer shows and hides in turn. The timer
 * runs only while the widget is visible and set to blink.
 */
#include "Kovenar/Kit/Tema/Logo.h"

#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"

#include <QFontMetricsF>
#include <QPainter>
#include <QTimer>

#include <cmath>

namespace kovenar::arayuz {

namespace {

const QString ad = u"Kovenar"_s;

} // namespace

Logo::Logo(double boyut, bool koyuZemin, bool yanar)
    : boyut_(boyut)
    , koyuZemin_(koyuZemin)
    , yanar_(yanar)
    , sayac_(new QTimer(this))
{
    setFont(logoTipi(boyut));
    setAccessibleName(ad);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    sayac_->setInterval(530);
    connect(sayac_, &QTimer::timeout, this, [this] {
        gorunur_ = !gorunur_;
        update();
    });
}

void Logo::yanarAyarla(bool yanar)
{
    // Kept also while hidden: showEvent passes it in again, and the timer starts then.
    yanar_ = yanar;
    if (yanar && isVisible()) {
        sayac_->start();
        return;
    }
    sayac_->stop();
    // Blinking may stop in its dark half; the bar must not stay away.
    gorunur_ = true;
    update();
}

void Logo::showEvent(QShowEvent*)
{
    yanarAyarla(yanar_);
}

void Logo::hideEvent(QHideEvent*)
{
    sayac_->stop();
}

double Logo::yaziEni() const
{
    return QFontMetricsF(font()).horizontalAdvance(ad);
}

QRectF Logo::cubuk() const
{
    // The bar stands on the baseline. At size 20 it is 1.8 high and 8.4 wide; at 10 the minimum of
    // 1.5 replaces 0.9.
    const double boy = std::max(0.09 * boyut_, 1.5);
    return {yaziEni() + 0.06 * boyut_, QFontMetricsF(font()).ascent() - boy, 0.42 * boyut_, boy};
}

QSize Logo::sizeHint() const
{
    return {int(std::ceil(cubuk().right())), int(std::ceil(QFontMetricsF(font()).height()))};
}

void Logo::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.setPen(Tema::renk(koyuZemin_ ? beyazRenk : logoRengi));
    ressam.drawText(QPointF(0, QFontMetricsF(font()).ascent()), ad);
    if (gorunur_)
        ressam.fillRect(cubuk(), Tema::renk(koyuZemin_ ? sabitAltinRengi : altinRengi));
}

} // namespace kovenar::arayuz
