/*
 * Draws the provider buttons and shows under them which sign-ins are waiting in the browser. The
 * widget builds a button and a hidden waiting row for each provider and hands clicks to the two
 * callbacks; it keeps no sign-in state itself. goster takes the set of waiting providers and
 * brings both parts of every row in line with it, so it can be called again with the same set.
 */
#include "Kovenar/Sayfalar/Giris/SosyalGirisDugmeleri.h"

#include "Kovenar/Kit/Denetim/Bekleme.h"
#include "Kovenar/Kit/Denetim/Dugme.h"
#include "Kovenar/Kit/Tema/Etiket.h"

#include <QBoxLayout>
#include <QFile>
#include <QPainter>
#include <QSvgRenderer>

// Outside the namespace, because Q_INIT_RESOURCE declares a function that must be found in the
// global one.
static void resimleriYukle()
{
    Q_INIT_RESOURCE(giris);
}

namespace kovenar::arayuz {

namespace {

using Saglayici = SosyalGirdi::Saglayici;

constexpr int simgeBoyu = 16;
constexpr int simgeAraligi = 10;

// The providers prescribe these, for both appearances.
struct Bicim
{
    QRgb zemin, uzerinde, kenar, yazi;
};

constexpr Bicim bicimi(Saglayici saglayici)
{
    return saglayici == Saglayici::apple ? Bicim{0xFF000000, 0xFF262626, 0xFF4F4D4C, 0xFFFFFFFF}
                                         : Bicim{0xFFFFFFFF, 0xFFF2F2F2, 0xFF747775, 0xFF1F1F1F};
}

QByteArray simgesi(Saglayici saglayici)
{
    resimleriYukle();
    QFile dosya(u":/saglayici/"_s + hamDeger(saglayici) + u".svg"_s);
    // With no data the renderer draws nothing, and the button shows its text alone.
    if (!dosya.open(QIODevice::ReadOnly))
        return {};
    QByteArray svg = dosya.readAll();
    // The mark alone, without its white ground; Apple's is black by itself.
    svg.replace("fill=\"#fff\"", "fill=\"none\"");
    // Must follow the replacement above, which would turn this fill into "none" as well. Shapes
    // without a fill of their own inherit it.
    if (saglayici == Saglayici::apple)
        svg.replace("<svg", "<svg fill=\"#fff\"");
    return svg;
}

} // namespace

SaglayiciDugmesi::SaglayiciDugmesi(Saglayici saglayici)
    : saglayici_(saglayici)
{
    setText((saglayici == Saglayici::apple ? u"Apple"_s : u"Google"_s) + u" ile devam et"_s);
    setFont(yaziTipi(Yazi::govdeOrta));
    setFocusPolicy(Qt::StrongFocus);
    setAttribute(Qt::WA_Hover);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

QSize SaglayiciDugmesi::sizeHint() const
{
    return {icerikEni() + 32, 38};
}

// Mark, gap and text, centred as one block. With a text 130 wide that is 16 + 10 + 130 = 156; in a
// button 300 wide the mark starts at 72 and the text at 98.
int SaglayiciDugmesi::icerikEni() const
{
    return simgeBoyu + simgeAraligi + fontMetrics().horizontalAdvance(text());
}

void SaglayiciDugmesi::mesgulAyarla(bool mesgul)
{
    // goster calls this for all rows at every change, so an unchanged state must not build a
    // second spinner.
    if (mesgul == bool(bekleme_))
        return;
    // A disabled control passes the focus on, and the next key would press the other provider's.
    if (mesgul && hasFocus())
        parentWidget()->setFocus(Qt::OtherFocusReason);
    setEnabled(!mesgul);
    if (mesgul) {
        bekleme_ = bekleme();
        bekleme_->setParent(this);
        // The button keeps its size, so no resize event would place the new spinner. The handler
        // ignores its argument.
        resizeEvent(nullptr);
        bekleme_->show();
    } else {
        delete std::exchange(bekleme_, nullptr);
    }
    update();
}

void SaglayiciDugmesi::resizeEvent(QResizeEvent*)
{
    if (bekleme_)
        bekleme_->move((width() - icerikEni()) / 2, (height() - bekleme_->height()) / 2);
}

void SaglayiciDugmesi::paintEvent(QPaintEvent*)
{
    const Bicim bicim = bicimi(saglayici_);
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    // Only a button disabled from outside is faded; one that waits keeps its full colours.
    if (!isEnabled() && !bekleme_)
        ressam.setOpacity(0.45);
    ressam.setPen(QColor(bicim.kenar));
    ressam.setBrush(QColor(isEnabled() && (underMouse() || isDown()) ? bicim.uzerinde : bicim.zemin));
    // Moved in by half a pixel, so that the one-pixel border falls on whole pixels.
    ressam.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 5.5, 5.5);
    const int sol = (width() - icerikEni()) / 2;
    if (!bekleme_) {
        QSvgRenderer simge(simgesi(saglayici_));
        simge.setViewBox(QRect(60, 52, 392, 392)); // without the ground's margin
        simge.render(&ressam, QRectF(sol, (height() - simgeBoyu) / 2.0, simgeBoyu, simgeBoyu));
    }
    ressam.setPen(QColor(bicim.yazi));
    ressam.drawText(rect().adjusted(sol + simgeBoyu + simgeAraligi, 0, 0, 0), Qt::AlignVCenter, text());
}

SosyalGirisDugmeleri::SosyalGirisDugmeleri(const QList<Saglayici>& saglayicilar, const Eylem& baslat,
                                           const Eylem& vazgec)
{
    QList<Oge> ogeler;
    for (const Saglayici saglayici : saglayicilar) {
        auto* dugmesi = new SaglayiciDugmesi(saglayici);
        // Both callbacks are captured by value, as the references end with the constructor.
        connect(dugmesi, &QAbstractButton::clicked, this, [baslat, saglayici] { baslat(saglayici); });
        auto* bekleyen = kutu(yatay(8, {pay(aciklama(u"Girişinizi açılan tarayıcı sayfasında tamamlayın."_s)),
                                        dugme(u"Vazgeç"_s, [vazgec, saglayici] { vazgec(saglayici); },
                                              {.tur = DugmeTuru::baglanti, .boy = Boy::kucuk})}));
        bekleyen->hide();
        satirlar_.append({saglayici, dugmesi, bekleyen});
        ogeler << dugmesi << bekleyen;
    }
    setLayout(dikey(10, ogeler));
}

void SosyalGirisDugmeleri::goster(const QSet<Saglayici>& tarayicida)
{
    for (const Satir& satir : satirlar_) {
        const bool acik = tarayicida.contains(satir.saglayici);
        // Hidden with its "Vazgeç", it would pass the focus on too.
        if (!acik && satir.bekleyen->isAncestorOf(window()->focusWidget()))
            setFocus(Qt::OtherFocusReason);
        satir.dugme->mesgulAyarla(acik);
        satir.bekleyen->setVisible(acik);
    }
}

} // namespace kovenar::arayuz
