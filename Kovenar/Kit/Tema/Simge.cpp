/*
 * Draws the named SVG symbols in colours of the theme. Requests from an icon, from simgeCiz or
 * from SimgeGorunumu end in simgeResmi, which looks in the pixmap cache and calls ciz only on a
 * miss. Icons go there through SimgeMotoru, which keeps a name and palette names instead of
 * finished pictures, and turns them into colours when a picture is asked for. SimgeGorunumu does
 * the same in its paintEvent.
 */
#include "Kovenar/Kit/Tema/Simge.h"

#include "Kovenar/Kit/Tema/Tema.h"

#include <QFile>
#include <QIconEngine>
#include <QPainter>
#include <QPixmapCache>
#include <QSvgRenderer>

namespace kovenar::arayuz {

namespace {

// The suffix isn't part of the file name: ciz cuts it off before it opens the resource.
const QString doluEki = u".fill"_s;

// The first shape gets fill and stroke in the tone, the rest the colour of the surface.
void doldur(QByteArray& svg, const QByteArray& renk, const QByteArray& yuzey)
{
    // Just behind the opening svg tag, whose own attributes stay as they are.
    const auto basla = svg.indexOf('>', svg.indexOf("<svg")) + 1;
    const auto son = svg.indexOf("</svg>");
    QList<QByteArray> sekiller;
    for (auto yer = svg.indexOf('<', basla); yer >= 0 && yer < son;) {
        // Relies on each shape being a self-closing tag. Groups or elements with a closing tag
        // would be cut in the wrong place.
        const auto bitis = svg.indexOf("/>", yer) + 2;
        sekiller << svg.sliced(yer, bitis - yer);
        yer = svg.indexOf('<', bitis);
    }
    // The outer shape is the first one, except where the file begins with half a cross.
    const auto dis = std::ranges::find_if(
        sekiller, [](const QByteArray& s) { return s.size() > 60 || s.contains("circle"); });
    // Brings the outer shape to the front and keeps the order of the others: A, B, C with C found
    // becomes C, A, B. It is then painted first, below the strokes in the surface colour.
    if (dis != sekiller.end())
        std::rotate(sekiller.begin(), dis, dis + 1);
    QByteArray ic;
    for (qsizetype i = 0; i < sekiller.size(); ++i) {
        const QByteArray bicim = i == 0 ? QByteArray(" fill=\"" + renk + "\" stroke=\"" + renk + "\"/>")
                                        : QByteArray(" stroke=\"" + yuzey + "\"/>");
        // The closing "/>" is cut off so that the colours can be added as attributes, and comes
        // back with them.
        ic += sekiller[i].chopped(2) + bicim;
    }
    svg.replace(basla, son - basla, ic);
}

QPixmap ciz(const QString& ad, int boyut, QColor renk, QColor yuzey, double oran)
{
    const bool dolu = ad.endsWith(doluEki);
    const QString kok = dolu ? ad.chopped(doluEki.size()) : ad;
    QFile dosya(u":/simge/"_s + kok);
    // A name without a file leaves a warning and a null pixmap, not an exception.
    if (!dosya.open(QIODevice::ReadOnly)) {
        qWarning("No icon is called \"%s\"", qPrintable(kok));
        return {};
    }
    QByteArray svg = dosya.readAll();
    // Written as #rrggbb, so the alpha of the tone plays no part in the drawing.
    const QByteArray ton = renk.name().toLatin1();
    if (dolu)
        doldur(svg, ton, yuzey.name().toLatin1());
    svg.replace("currentColor", ton);
    // Large symbols are drawn thin.
    if (boyut >= 30)
        svg.replace("stroke-width=\"2\"", "stroke-width=\"1.4\"");

    // Size 16 at ratio 2 is painted on 32 by 32 pixels. The ratio set at the end makes that count
    // as 16 by 16 again.
    QPixmap resim(QSize(boyut, boyut) * oran);
    resim.fill(Qt::transparent);
    QPainter ressam(&resim);
    QSvgRenderer(svg).render(&ressam);
    ressam.end();
    resim.setDevicePixelRatio(oran);
    return resim;
}

// Colours are looked up per request, so an icon made once suits both appearances.
class SimgeMotoru : public QIconEngine
{
public:
    // `etkinRenk`: where the pointer or the keyboard is.
    SimgeMotoru(QString ad, Renk renk, Renk etkinRenk)
        : ad_(std::move(ad))
        , renk_(renk)
        , etkinRenk_(etkinRenk)
    {}

    void paint(QPainter* ressam, const QRect& alan, QIcon::Mode kip, QIcon::State durum) override
    {
        ressam->drawPixmap(alan, resim(alan.size(), kip, durum, ressam->device()->devicePixelRatioF()));
    }
    QPixmap pixmap(const QSize& boyut, QIcon::Mode kip, QIcon::State durum) override
    {
        return resim(boyut, kip, durum, 1);
    }
    // Asked for in device pixels.
    QPixmap scaledPixmap(const QSize& boyut, QIcon::Mode kip, QIcon::State durum, qreal oran) override
    {
        // 32 by 32 device pixels at ratio 2 become size 16 here, and ciz multiplies by the ratio
        // again.
        return resim((QSizeF(boyut) / oran).toSize(), kip, durum, oran);
    }
    QIconEngine* clone() const override { return new SimgeMotoru(*this); }
    bool isNull() override { return false; }
    QString key() const override { return u"kovenar"_s; }

private:
    // A size wider than high leaves room at the right, between symbol and text.
    QPixmap resim(QSize boyut, QIcon::Mode kip, QIcon::State durum, double oran) const
    {
        const int kenar = qMin(boyut.width(), boyut.height());
        // The order decides: disabled wins over checked, and checked wins over the pointer or the
        // chosen row.
        const Renk renk = kip == QIcon::Disabled ? solukRenk
                          : durum == QIcon::On   ? markaRengi
                          : kip == QIcon::Normal ? renk_
                                                 : etkinRenk_;
        const QPixmap sekil = simgeResmi(ad_, kenar, Tema::renk(renk), Tema::renk(kartRengi), oran);
        if (boyut.width() == boyut.height())
            return sekil;
        // For 22 by 16 the symbol is 16 wide at the left edge, with 6 free at its right. In a size
        // higher than wide it is centred vertically.
        QPixmap genis(boyut * oran);
        genis.setDevicePixelRatio(oran);
        genis.fill(Qt::transparent);
        QPainter(&genis).drawPixmap(0, (boyut.height() - kenar) / 2, sekil);
        return genis;
    }

    QString ad_;
    Renk renk_, etkinRenk_;
};

} // namespace

QPixmap simgeResmi(const QString& ad, int boyut, QColor renk, QColor yuzey, double oran)
{
    // Holds everything the picture depends on. After a change of appearance the colours differ, so
    // the key does too, and old pictures needn't be cleared.
    const QString anahtar =
        u"%1|%2|%3|%4|%5"_s.arg(ad).arg(boyut).arg(renk.rgba()).arg(yuzey.rgba()).arg(oran);
    QPixmap resim;
    if (!QPixmapCache::find(anahtar, &resim)) {
        resim = ciz(ad, boyut, renk, yuzey, oran);
        QPixmapCache::insert(anahtar, resim);
    }
    return resim;
}

QIcon simge(const QString& ad, Renk renk)
{
    // An empty name means no icon, so no file is looked for. The QIcon owns the engine.
    return ad.isEmpty() ? QIcon() : QIcon(new SimgeMotoru(ad, renk, renk));
}

QIcon menuSimgesi(const QString& ad, Renk renk)
{
    return QIcon(new SimgeMotoru(ad, renk, beyazRenk));
}

void simgeCiz(QPainter& ressam, const QPointF& yer, int boyut, const QString& ad, Renk renk, Renk yuzey)
{
    ressam.drawPixmap(yer, simgeResmi(ad, boyut, Tema::renk(renk), Tema::renk(yuzey),
                                      ressam.device()->devicePixelRatioF()));
}

SimgeGorunumu::SimgeGorunumu(QString ad, int boyut, Renk renk, Renk yuzey)
    : ad_(std::move(ad))
    , boyut_(boyut)
    , renk_(renk)
    , yuzey_(yuzey)
{
    setFixedSize(boyut, boyut);
}

void SimgeGorunumu::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    // The disabled tone is chosen at paint time, so the widget stores nothing about its state.
    simgeCiz(ressam, {0, 0}, boyut_, ad_, isEnabled() ? renk_ : solukRenk, yuzey_);
}

} // namespace kovenar::arayuz
