/*
 * Shows one message at a time over the bottom of its parent page. A single animation value from 0
 * to 1 drives both the opacity and the height at which yerlestir puts the capsule. Showing runs it
 * forwards and clearing runs it backwards, with the old text left in place until the capsule is
 * gone.
 */
#include "Kovenar/Sayfalar/Takvim/BildirimKapsulu.h"

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"

#include <QBoxLayout>
#include <QGraphicsOpacityEffect>
#include <QPainter>

namespace kovenar::arayuz {

BildirimKapsulu::BildirimKapsulu(QWidget* sayfa)
    : QWidget(sayfa)
    , yazi_(metin({}, Yazi::aciklama, kartRengi)->ortala())
{
    haberOlsun(this);
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setLayout(kenarli({14, 8, 14, 8}, dikey(0, {yazi_})));
    auto* saydamlik = new QGraphicsOpacityEffect(this);
    setGraphicsEffect(saydamlik);
    gecis_.setDuration(200);
    gecis_.setEasingCurve(QEasingCurve::OutQuad);
    gecis_.setStartValue(0.0);
    gecis_.setEndValue(1.0);
    connect(&gecis_, &QVariantAnimation::valueChanged, this, [this, saydamlik](const QVariant& oran) {
        saydamlik->setOpacity(oran.toDouble());
        yerlestir();
    });
    // Asks for the present message, so one that arrives during the way out keeps the capsule
    // visible.
    connect(&gecis_, &QVariantAnimation::finished, this, [this] { setVisible(!ileti_.isEmpty()); });
    hide();
}

void BildirimKapsulu::goster(const QString& ileti)
{
    const QString onceki = std::exchange(ileti_, ileti);
    if (ileti == onceki)
        return;
    // Replacing one message by another starts no new run. A change of direction halfway goes on
    // from the value reached.
    if (ileti.isEmpty() != onceki.isEmpty()) {
        gecis_.setDirection(ileti.isEmpty() ? QAbstractAnimation::Backward : QAbstractAnimation::Forward);
        gecis_.start();
    }
    if (ileti.isEmpty())
        return;
    yazi_->setText(ileti);
    yerlestir();
    raise();
    if (isVisible())
        haberVer(this);
    show();
}

void BildirimKapsulu::yerlestir()
{
    // With a text 200 wide and 20 high on a page of 800 x 600, the capsule is 232 x 36. At 0 its
    // top lies on the page's lower edge, at 600; at 1 it is at 546, which leaves 18 below.
    const QSize sayfa = parentWidget()->size();
    const int en = std::min(yazi_->fontMetrics().horizontalAdvance(yazi_->text()) + 32, sayfa.width() - 64);
    const int boy = yazi_->heightForWidth(en - 28) + 16;
    setGeometry((sayfa.width() - en) / 2,
                sayfa.height() - qRound((boy + 18) * gecis_.currentValue().toDouble()), en, boy);
}

void BildirimKapsulu::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    dolguCiz(ressam, rect(), Tema::renk(metinRengi), std::min(height() / 2.0, 18.0));
}

} // namespace kovenar::arayuz
