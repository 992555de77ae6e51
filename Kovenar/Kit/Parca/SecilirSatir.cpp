/*
 * A push button that shows a layout instead of a text, takes its size from that layout and paints
 * only the background of its state. A click does not select the row by itself: it runs the
 * callback, and the selection changes through seciliAyarla. secimKarti stacks rows and tells each
 * one which of the card's corners it covers.
 */
#include "Kovenar/Kit/Parca/SecilirSatir.h"

#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>
#include <QPainter>
#include <QPainterPath>

namespace kovenar::arayuz {

SecilirSatir::SecilirSatir(Tur tur, const QString& ad, QLayout* icerik, bool secili)
    : tur_(tur)
    , secili_(secili)
{
    setProperty("tur", u"satir"_s);
    setAccessibleName(ad);
    icerik->setContentsMargins(tur == Tur::kart ? QMargins(14, 10, 14, 10) : QMargins(12, 10, 10, 10));
    // Makes the content's widgets children of the row, which the search below relies on; widgets
    // added later are not covered by it.
    setLayout(icerik);
    // Lets Enter press the focused row, not only Space.
    setAutoDefault(true);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    OdakHalkasi::iceriAl(this);
    // Texts and symbols leave the mouse to the row; buttons in it keep theirs.
    for (auto* parca : findChildren<QWidget*>()) {
        if (parca->focusPolicy() == Qt::NoFocus)
            parca->setAttribute(Qt::WA_TransparentForMouseEvents);
    }
}

void SecilirSatir::seciliAyarla(bool secili)
{
    if (std::exchange(secili_, secili) != secili)
        update();
}

void SecilirSatir::koseAyarla(bool ust, bool alt)
{
    ustKose_ = ust;
    altKose_ = alt;
    update();
}

QSize SecilirSatir::sizeHint() const
{
    return layout()->totalSizeHint();
}

QSize SecilirSatir::minimumSizeHint() const
{
    return layout()->totalMinimumSize().expandedTo({0, 24});
}

void SecilirSatir::paintEvent(QPaintEvent*)
{
    if (!secili_ && !underMouse() && !isDown())
        return;
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    QPainterPath bicim;
    // The rectangles added below overlap the rounded shape; under the default odd-even rule the
    // overlap would become a hole.
    bicim.setFillRule(Qt::WindingFill);
    const double kose = tur_ == Tur::kart ? 9 : 5;
    bicim.addRoundedRect(rect(), kose, kose);
    // Square where the card's corners are elsewhere.
    if (tur_ == Tur::kart && !ustKose_)
        bicim.addRect(0, 0, width(), height() / 2.0);
    // A middle row covers neither corner pair, so both halves are squared and it becomes a plain
    // rectangle.
    if (tur_ == Tur::kart && !altKose_)
        bicim.addRect(0, height() / 2.0, width(), height() / 2.0);

    ressam.fillPath(bicim, Tema::renk(secili_ ? secimRengi : isDown() ? notrDolguRengi : zeminRengi));
    if (secili_) {
        // Keeps the 3 wide strip inside the rounded corners.
        ressam.setClipPath(bicim);
        ressam.fillRect(0, 0, 3, height(), Tema::renk(markaRengi));
    }
}

SecilirSatir* secilirSatir(const QString& ad, QLayout* icerik, bool secili, std::function<void()> secildi,
                           SecilirSatir::Tur tur)
{
    auto* satir = new SecilirSatir(tur, ad, icerik, secili);
    if (secildi)
        QObject::connect(satir, &QPushButton::clicked, satir, std::move(secildi));
    return satir;
}

KartYuzeyi* secimKarti(const QList<SecilirSatir*>& satirlar)
{
    auto* sutun = dikey(0, {});
    for (auto* satir : satirlar) {
        if (sutun->count())
            ekle(sutun, ayirici());
        ekle(sutun, satir);
        // A single row is both first and last and gets all four corners. With an empty list the
        // loop never reaches front().
        satir->koseAyarla(satir == satirlar.front(), satir == satirlar.back());
    }
    return new KartYuzeyi(sutun, {}, {1, 1, 1, 1});
}

} // namespace kovenar::arayuz
