/*
 * Supplies the painted surfaces that other parts stand on: cards, inner boxes, hairlines and plain
 * fills. The widgets keep a `Renk` instead of a finished colour and ask `Tema` for it while
 * painting, so a repaint uses the colours in force at that moment. A layout handed in belongs to
 * the widget from then on.
 */
#include "Kovenar/Kit/Parca/Kart.h"

#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>
#include <QPainter>

namespace kovenar::arayuz {

namespace {

// Border inside the edge.
void yuzeyCiz(QWidget* parca, QColor dolgu, QColor kenar, double kalinlik, double yaricap)
{
    QPainter ressam(parca);
    ressam.setRenderHint(QPainter::Antialiasing);
    // The path runs through the middle of the border: a thickness of 1.5 and a radius of 10 give
    // an inset of 0.75 and a path radius of 9.25.
    const double yarim = kalinlik / 2;
    ressam.setPen(QPen(kenar, kalinlik));
    ressam.setBrush(dolgu);
    ressam.drawRoundedRect(QRectF(parca->rect()).adjusted(yarim, yarim, -yarim, -yarim), yaricap - yarim,
                           yaricap - yarim);
}

class IcKutu : public QWidget
{
public:
    IcKutu(QLayout* icerik, Renk renk, QMargins kenar)
        : zemin_(renk)
    {
        setLayout(icerik);
        icerik->setContentsMargins(kenar);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        yuzeyCiz(this, Tema::renk(zemin_), Tema::renk(kenarRengi), 1, 6);
    }

private:
    Renk zemin_;
};

class Zemin : public QWidget
{
public:
    Zemin(Renk renk, QLayout* icerik)
        : renk_(renk)
    {
        // Hairlines come without a layout, and Qt warns when it is given a null one.
        if (icerik)
            setLayout(icerik);
    }

protected:
    void paintEvent(QPaintEvent*) override { QPainter(this).fillRect(rect(), Tema::renk(renk_)); }

private:
    Renk renk_;
};

} // namespace

KartYuzeyi::KartYuzeyi(QLayout* icerik, std::optional<Renk> vurgu, QMargins kenar)
    : vurgu_(vurgu)
{
    setLayout(icerik);
    // Replaces the margins that the layout came with. Unlike in `Zemin`, the layout must not be
    // null.
    icerik->setContentsMargins(kenar);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
}

void KartYuzeyi::paintEvent(QPaintEvent*)
{
    // Both accent tones are mixed with `kartRengi`, weighted 0.05 for the fill and 0.55 for the
    // border.
    if (vurgu_)
        yuzeyCiz(this, Tema::karistir(*vurgu_, 0.05, kartRengi), Tema::karistir(*vurgu_, 0.55, kartRengi),
                 1.5, 10);
    else
        yuzeyCiz(this, Tema::renk(kartRengi), Tema::renk(kenarRengi), 1, 10);
}

QWidget* icKutu(QLayout* icerik, Renk renk, QMargins kenar)
{
    return new IcKutu(icerik, renk, kenar);
}

QWidget* ayirici()
{
    auto* cizgi = new Zemin(kenarRengi, nullptr);
    cizgi->setFixedHeight(1);
    cizgi->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    return cizgi;
}

QWidget* dikAyirici()
{
    auto* cizgi = new Zemin(kenarRengi, nullptr);
    cizgi->setFixedWidth(1);
    cizgi->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Expanding);
    return cizgi;
}

KartYuzeyi* satirKarti(const QList<Oge>& satirlar)
{
    auto* sutun = dikey(0, {});
    for (const Oge& satir : satirlar) {
        if (satir.bos())
            continue;
        // Empty rows are skipped before this test, so a hairline goes only between rows that are
        // shown: A, empty, B gives A, line, B.
        if (sutun->count())
            ekle(sutun, ayirici());
        ekle(sutun, kenarli({0, 10, 18, 9}, yatay(0, {pay(satir)})));
    }
    // The right margin is 1 here and 18 in each row, so the hairlines run almost to the card's
    // edge while the content stops 19 short of it.
    return new KartYuzeyi(sutun, {}, {18, 4, 1, 4});
}

QWidget* zemin(Renk renk, QLayout* icerik)
{
    return new Zemin(renk, icerik);
}

} // namespace kovenar::arayuz
