#include "Kovenar/Kit/Pencere/YuzenKart.h"

#include "Kovenar/Kit/Tema/Saydamlik.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QPainter>
#include <QWidget>
#include <qdrawutil.h>

#include <cmath>

namespace kovenar::arayuz {

namespace {

constexpr int yaricap = 12;
constexpr int golge = 32;
constexpr int golgeInisi = 8;
constexpr QMargins golgePayi(golge, golge - golgeInisi, golge, golge + golgeInisi);

// The shadow of a small card, from the distance to its edge; its middle parts are stretched when painted.
QPixmap golgeResmi(double koyuluk)
{
    constexpr int kenar = 2 * (golge + yaricap) + 1;
    QImage resim(kenar, kenar, QImage::Format_ARGB32_Premultiplied);
    const double merkez = kenar / 2.0;
    for (int y = 0; y < kenar; ++y) {
        for (int x = 0; x < kenar; ++x) {
            const double dx = std::max(std::abs(x + 0.5 - merkez) - 0.5, 0.0);
            const double dy = std::max(std::abs(y + 0.5 - merkez) - 0.5, 0.0);
            // Half as dark at the edge as far inside.
            const double uzaklik = std::clamp((std::hypot(dx, dy) - yaricap) / golge, -1.0, 1.0);
            const double pay = (1 - std::abs(uzaklik)) * (1 - std::abs(uzaklik)) / 2;
            resim.setPixel(x, y, qRgba(0, 0, 0, int(255 * koyuluk * (uzaklik < 0 ? 1 - pay : pay))));
        }
    }
    return QPixmap::fromImage(resim);
}

} // namespace

YuzenKart::YuzenKart(QWidget* pencere)
    : pencere_(pencere)
    , golgeli_(!pencere->isWindow() || saydamPencereOlur())
{
    if (pencere->isWindow())
        koseleriYuvarla(pencere, yaricap);
}

QMargins YuzenKart::pay() const
{
    return golgeli_ ? golgePayi : QMargins();
}

void YuzenKart::ciz() const
{
    QPainter ressam(pencere_);
    const QRect kart = pencere_->rect().marginsRemoved(pay());
    if (golgeli_) {
        static const QPixmap acik = golgeResmi(0.22);
        static const QPixmap koyu = golgeResmi(0.55);
        const int parca = golge + yaricap;
        qDrawBorderPixmap(&ressam, kart.adjusted(-golge, golgeInisi - golge, golge, golgeInisi + golge),
                          QMargins(parca, parca, parca, parca), Tema::koyuMu() ? koyu : acik);
    }
    ressam.setRenderHint(QPainter::Antialiasing);
    // Without a shadow the edge alone tells the card from a page of its colour.
    ressam.setPen(Tema::renk(Tema::koyuMu() || !golgeli_ ? dugmeKenari : kenarRengi));
    ressam.setBrush(Tema::renk(kartRengi));
    ressam.drawRoundedRect(QRectF(kart).adjusted(0.5, 0.5, -0.5, -0.5), yaricap - 0.5, yaricap - 0.5);
}

} // namespace kovenar::arayuz
