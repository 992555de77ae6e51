/*
 * Builds the choice controls: switch, tick boxes, radio buttons and a strip of joined segments.
 * The factory functions set the first state before they connect the callback, so building a
 * control does not call it. The callbacks hang on toggled, which also fires when code or an
 * assistive tool changes the state. The strip filters this further and reports an index only if it
 * differs from the one it holds.
 */
#include "Kovenar/Kit/Denetim/Secimler.h"

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>
#include <QPainter>

namespace kovenar::arayuz {

namespace {

// One segment of the strip: a radio button that paints itself without the round indicator. The
// strip paints the ground, and the chosen segment adds its own raised field on top.
class Dilim : public QRadioButton
{
public:
    explicit Dilim(const QString& yazi)
        : QRadioButton(yazi)
    {
        OdakHalkasi::iceriAl(this);
    }
    QSize sizeHint() const override
    {
        // The chosen one is heavier; the widths must not jump.
        return {QFontMetrics(yaziTipi(Yazi::aciklamaOrta)).horizontalAdvance(text()) + 27, 24};
    }
    QSize minimumSizeHint() const override { return {30, 24}; }

protected:
    // The whole segment takes the press, not just the area that the style gives an indicator and
    // its label.
    bool hitButton(const QPoint& yer) const override { return rect().contains(yer); }
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        if (isChecked()) {
            ressam.setPen(Tema::renk(dugmeKenari));
            ressam.setBrush(Tema::renk(seritSecimi));
            ressam.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 4.5, 4.5);
        }
        // Disabled wins over chosen, and a chosen segment keeps the strong colour without the
        // pointer on it.
        const Renk renk = !isEnabled()                  ? solukRenk
                          : isChecked() || underMouse() ? metinRengi
                                                        : ikincilMetinRengi;
        ressam.setPen(Tema::renk(renk));
        ressam.setFont(yaziTipi(isChecked() ? Yazi::aciklamaOrta : Yazi::aciklama));
        // A layout may shrink a segment to 30 pixels, so a long text is cut; at least 4 pixels
        // stay free on either side.
        const QString yazi = ressam.fontMetrics().elidedText(text(), Qt::ElideRight, width() - 8);
        ressam.drawText(rect(), Qt::AlignCenter, yazi);
    }
};

} // namespace

Anahtar::Anahtar(const QString& ad, bool acik)
{
    setAccessibleName(ad);
    setChecked(acik);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setFixedSize(sizeHint());
    // Half of the height 22, in line with the round ends that paintEvent draws.
    OdakHalkasi::yaricapVer(this, 11);
}

void Anahtar::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    if (!isEnabled())
        ressam.setOpacity(0.45);
    const QColor dolgu = Tema::renk(isChecked() ? sabitMarkaRengi : kapaliAnahtarRengi);
    // When off, the border is the fill colour itself, so the switch is then drawn without a pen.
    const QColor kenar = isChecked() ? Tema::renk(seciliSecenekKenari) : dolgu;
    // A border of the same colour would show through a pale one.
    const double pay = kenar == dolgu ? 0.5 : 1;
    const QRectF alan = QRectF(rect()).adjusted(pay, pay, -pay, -pay);
    ressam.setPen(kenar == dolgu ? QPen(Qt::NoPen) : QPen(kenar));
    ressam.setBrush(dolgu);
    ressam.drawRoundedRect(alan, alan.height() / 2, alan.height() / 2);
    ressam.setPen(Qt::NoPen);
    ressam.setBrush(Tema::renk(beyazRenk));
    // At the fixed size of 38 by 22 the knob is 16 wide: it sits at x = 3 when off and at 38 - 16
    // - 3 = 19 when on.
    const int cap = height() - 6;
    ressam.drawEllipse(QRectF(isChecked() ? width() - cap - 3 : 3, 3, cap, cap));
}

Anahtar* anahtar(const QString& ad, bool acik, std::function<void(bool)> degisti)
{
    auto* yeni = new Anahtar(ad, acik);
    // An empty function must not be connected: calling it would throw.
    if (degisti)
        QObject::connect(yeni, &QCheckBox::toggled, yeni, std::move(degisti));
    return yeni;
}

QCheckBox* onayKutusu(const QString& yazi, bool secili, std::function<void(bool)> degisti, Yazi bicim)
{
    auto* yeni = new QCheckBox(dugmeYazisi(yazi));
    yeni->setFont(yaziTipi(bicim));
    yeni->setMinimumHeight(24);
    yeni->setChecked(secili);
    yeni->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    if (degisti)
        QObject::connect(yeni, &QCheckBox::toggled, yeni, std::move(degisti));
    return yeni;
}

// toggled arrives when the box has already changed, so the handler first turns it back and then
// passes the wish on. A click on a box that is off leaves it off and calls istendi(true). A plain
// setChecked from outside takes the same path and is turned back too; a granted value has to be
// shown with signals blocked or by a new control.
QCheckBox* istekKutusu(QCheckBox* kutu, bool etkin, std::function<void(bool)> istendi)
{
    kutu->setEnabled(etkin);
    // An assistive tool ticks without a click.
    QObject::connect(kutu, &QCheckBox::toggled, kutu, [kutu, istendi = std::move(istendi)](bool yeni) {
        // Without this the change back would emit toggled and enter the handler again, without
        // end.
        QSignalBlocker sessiz(kutu);
        kutu->setChecked(!yeni);
        // Before the callback, or signals the box sends while istendi runs would be lost.
        sessiz.unblock();
        istendi(yeni);
    });
    return kutu;
}

QRadioButton* secenek(const QString& yazi, bool secili, std::function<void()> secildi)
{
    auto* yeni = new QRadioButton(dugmeYazisi(yazi));
    yeni->setFont(yaziTipi(Yazi::aciklama));
    yeni->setMinimumHeight(24);
    yeni->setChecked(secili);
    yeni->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    if (secildi) {
        // A radio button also toggles when a sibling takes over from it; just the change to on
        // counts as a choice.
        QObject::connect(yeni, &QRadioButton::toggled, yeni, [secildi = std::move(secildi)](bool secili) {
            if (secili)
                secildi();
        });
    }
    return yeni;
}

SecimSeridi::SecimSeridi(const QString& ad, const QStringList& yazilar, int secili, bool genis)
{
    setAccessibleName(ad);
    setSizePolicy(genis ? QSizePolicy::Expanding : QSizePolicy::Fixed, QSizePolicy::Fixed);
    auto* duzen = new QHBoxLayout(this);
    duzen->setContentsMargins(3, 3, 3, 3);
    duzen->setSpacing(0);
    for (const QString& yazi : yazilar) {
        // Radio buttons with the same parent exclude each other, so the strip needs no button
        // group.
        auto* dilim = new Dilim(yazi);
        duzen->addWidget(dilim, genis ? 1 : 0);
        const int sira = int(dilimler_.size());
        connect(dilim, &QRadioButton::toggled, this, [this, sira](bool secili) {
            // The exchange stores the new index and yields the old one: a click that moves from 0
            // to 2 finds 0 and emits 2.
            if (secili && std::exchange(secili_, sira) != sira)
                Q_EMIT secildi(sira);
        });
        dilimler_ << dilim;
    }
    sec(secili);
}

// Stores the index before it checks the button, so the toggled handler finds no difference and
// secildi stays silent. An index out of range, such as -1, is stored as well but checks no
// segment.
void SecimSeridi::sec(int sira)
{
    secili_ = sira;
    if (sira >= 0 && sira < dilimler_.size())
        dilimler_[sira]->setChecked(true);
}

void SecimSeridi::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    ressam.setPen(Tema::renk(kenarRengi));
    ressam.setBrush(Tema::renk(seritZemini));
    ressam.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 6.5, 6.5);
}

SecimSeridi* secimSeridi(const QString& ad, const QStringList& yazilar, int secili,
                         std::function<void(int)> secildi, bool genis)
{
    auto* yeni = new SecimSeridi(ad, yazilar, secili, genis);
    if (secildi)
        QObject::connect(yeni, &SecimSeridi::secildi, yeni, std::move(secildi));
    return yeni;
}

} // namespace kovenar::arayuz
