/*
 * Scales a pair of counts to a fixed range of 0 to 1000 and paints the bar itself, the filled part
 * over the track.
 */
#include "Kovenar/Sayfalar/Arsiv/IlerlemeCubugu.h"

#include "Kovenar/Kit/Tema/Tema.h"

#include <QPainter>

#include <algorithm>

namespace kovenar::arayuz {

namespace {
constexpr int kalinlik = 6;
constexpr int adim = 1000;
} // namespace

IlerlemeCubugu::IlerlemeCubugu(const QString& ad, qint64 deger, qint64 toplam, Renk renk)
    : renk_(renk)
{
    setAccessibleName(ad);
    setFixedHeight(kalinlik);
    setRange(0, adim);
    // A total of 0 counts as 1, so nothing is divided by zero; 3 of 4 gives 0.75 and the value
    // 750.
    const double oran = std::clamp(double(deger) / double(std::max<qint64>(toplam, 1)), 0.0, 1.0);
    // A little is not nothing.
    setValue(std::max(int(oran * adim), int(oran > 0)));
}

void IlerlemeCubugu::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    ressam.setPen(Qt::NoPen);
    const auto ciz = [&](Renk renk, int en) {
        ressam.setBrush(Tema::renk(renk));
        ressam.drawRoundedRect(QRectF(0, 0, en, kalinlik), kalinlik / 2.0, kalinlik / 2.0);
    };
    ciz(kenarRengi, width());
    // Never narrower than it is high, so the rounded ends keep their shape.
    if (value() > 0)
        ciz(renk_, std::max(kalinlik, width() * value() / adim));
}

} // namespace kovenar::arayuz
