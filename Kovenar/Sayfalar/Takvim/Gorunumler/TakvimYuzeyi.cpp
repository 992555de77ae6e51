/*
 * Keeps the list of targets that a derived view lays out, and paints it, selects in it and presses
 * its entries. The model's days are copied, so that a change can be told from a mere repaint; new
 * days or a new size run yenidenYerlestir, which replaces the list and finds the selection again
 * in the new one. Pointer and keyboard both end in bas, which hands the target to etkinlestir.
 * secili_ is an index into hedefler_ and must be reset or found anew whenever that list is
 * replaced.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"

#include "Kovenar/Kit/Tema/DuzIpucu.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/YuzeyErisimi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include <QAccessible>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollArea>
#include <QToolTip>

namespace kovenar::arayuz {

namespace {

using Hedef = TakvimYuzeyi::Hedef;

bool ayniHedef(const Hedef& a, const Hedef& b)
{
    // The place is left out, as it changes with each layout. The day is needed, because an
    // occurrence may have targets on several days.
    return a.tur == b.tur && a.gun == b.gun && a.o.id == b.o.id && a.o.ornek == b.o.ornek;
}

} // namespace

TakvimYuzeyi::TakvimYuzeyi(TakvimModeli& model)
    : model_(model)
    , gunler_(model.gunler())
    , okunanGunler_(model.okunanGunler())
{
    yuzeyErisiminiKur();
    setFocusPolicy(Qt::StrongFocus);
    // Without tracking, moves arrive only while a button is held, and the cursor would not change
    // over a target.
    setMouseTracking(true);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    OdakHalkasi::kendiCizsin(this);
    // No layout here: yerlestir is pure virtual and cannot be reached from this constructor. The
    // first one comes with the first resize.
    connect(&model, &TakvimModeli::degisti, this, [this] { modelDegisti(); });
}

void TakvimYuzeyi::modelDegisti()
{
    // A view that is being replaced lays out nothing.
    if ((gunler_ != model_.gunler() || okunanGunler_ != model_.okunanGunler()) && isEnabled()) {
        gunler_ = model_.gunler();
        okunanGunler_ = model_.okunanGunler();
        yenidenYerlestir();
    }
    // Even with the same days something else in the model, such as a calendar's colour, may have
    // changed.
    update();
}

bool TakvimYuzeyi::okundu(const QString& gun) const
{
    return okunanGunler_.contains(gun);
}

void TakvimYuzeyi::yenidenYerlestir()
{
    // yerlestir runs before the exchange, so it still sees the old targets; they are kept here to
    // look up the selected one.
    const QList<Hedef> eskiler = std::exchange(hedefler_, yerlestir());
    if (secili_ >= 0) {
        const auto ayni = std::ranges::find_if(
            std::as_const(hedefler_), [&](const Hedef& hedef) { return ayniHedef(hedef, eskiler[secili_]); });
        // Set directly and not through sec, so that a finished load does not scroll the view. A
        // target that is gone leaves nothing selected.
        secili_ = ayni == hedefler_.cend() ? -1 : int(ayni - hedefler_.cbegin());
    }
    update();
    Q_EMIT yerlesti();
    if (QAccessible::isActive()) {
        QAccessibleEvent olay(this, QAccessible::ObjectReorder);
        QAccessible::updateAccessibility(&olay);
    }
}

QString TakvimYuzeyi::renk(const TakvimOrnegi& o) const
{
    return model_.renk(o.takvimId);
}

int TakvimYuzeyi::gununSirasi(const QString& gun) const
{
    const auto bulunan = std::ranges::find(hedefler_, gun, &Hedef::gun);
    return bulunan == hedefler_.end() ? -1 : int(bulunan - hedefler_.begin());
}

QString TakvimYuzeyi::hedefAdi(const Hedef& hedef) const
{
    if (hedef.ornekMi())
        return ornekAdi(hedef.o);
    if (hedef.tur == Hedef::Tur::fazla)
        return u"+%1 daha"_s.arg(hedef.sayi);
    return gunBasligi(hedef.gun) + (okundu(hedef.gun) ? QString() : u", bilinmiyor"_s);
}

int TakvimYuzeyi::hedefBul(QPoint yer) const
{
    // Backwards, because later targets are painted over earlier ones and the topmost has to win.
    for (int sira = int(hedefler_.size()) - 1; sira >= 0; --sira) {
        if (hedefler_[sira].yer.contains(yer) && hedefler_[sira].tur != Hedef::Tur::baslik)
            return sira;
    }
    return -1;
}

int TakvimYuzeyi::ilkHedef() const
{
    const QRect gorunen = visibleRegion().boundingRect();
    int ilk = -1;
    for (int sira = 0; sira < hedefler_.size(); ++sira) {
        if (hedefler_[sira].tur == Hedef::Tur::baslik)
            continue;
        if (hedefler_[sira].yer.intersects(gorunen))
            return sira;
        // Remembers the first target that can be pressed, in case none is in sight.
        ilk = ilk < 0 ? sira : ilk;
    }
    return ilk;
}

void TakvimYuzeyi::sec(int sira)
{
    secili_ = sira;
    update();
    if (sira < 0)
        return;
    // A sira of 0 or more must be a valid index; only negative ones are caught above.
    const QRect yer = hedefler_[sira].yer;
    // In a scroll area the direct parent is the viewport. The margin of 64 keeps the target away
    // from the edges.
    if (auto* alan = qobject_cast<QScrollArea*>(parentWidget() ? parentWidget()->parentWidget() : nullptr))
        alan->ensureVisible(0, yer.top(), 0, 64);
    if (QAccessible::isActive()) {
        QAccessibleEvent olay(this, QAccessible::Focus);
        olay.setChild(sira);
        QAccessible::updateAccessibility(&olay);
    }
}

void TakvimYuzeyi::yuru(int adim)
{
    // With nothing selected, either direction starts at the same target instead of taking a step.
    if (secili_ < 0)
        return sec(ilkHedef());
    // Headers are stepped over; past either end the selection stays where it is.
    for (int sira = secili_ + adim; sira >= 0 && sira < hedefler_.size(); sira += adim) {
        if (hedefler_[sira].tur != Hedef::Tur::baslik)
            return sec(sira);
    }
}

void TakvimYuzeyi::bas(int sira)
{
    // A copy: the action lays the targets out anew.
    if (sira >= 0 && sira < hedefler_.size() && hedefler_[sira].tur != Hedef::Tur::baslik)
        etkinlestir(Hedef(hedefler_[sira]));
}

void TakvimYuzeyi::etkinlestir(const Hedef& hedef)
{
    if (hedef.ornekMi())
        model_.pencereAc(hedef.o);
    else
        model_.guneGir(hedef.gun);
}

// A scroll area brings this into sight when Tab arrives; the whole surface would make it jump.
QVariant TakvimYuzeyi::inputMethodQuery(Qt::InputMethodQuery sorgu) const
{
    if (sorgu != Qt::ImCursorRectangle)
        return QWidget::inputMethodQuery(sorgu);
    // Without a selection a single pixel amid the visible part is given, which needs no scrolling.
    return secili_ < 0 ? QRect(visibleRegion().boundingRect().center(), QSize(1, 1)) : hedefler_[secili_].yer;
}

void TakvimYuzeyi::ipucuGoster(const QHelpEvent& olay)
{
    const int sira = hedefBul(olay.pos());
    if (sira < 0 || !hedefler_[sira].ornekMi())
        return QToolTip::hideText();
    const Hedef& hedef = hedefler_[sira];
    const QString saat = hedef.tur == Hedef::Tur::blok ? saatAraligi(hedef.o) + u' ' : QString();
    // The target's rectangle bounds the tip, which goes away when the pointer leaves it.
    QToolTip::showText(olay.globalPos(), duzIpucu(saat + hedef.o.baslik), this, hedef.yer);
}

bool TakvimYuzeyi::event(QEvent* olay)
{
    if (olay->type() != QEvent::ToolTip)
        return QWidget::event(olay);
    ipucuGoster(*static_cast<QHelpEvent*>(olay));
    return true;
}

void TakvimYuzeyi::paintEvent(QPaintEvent* olay)
{
    QPainter ressam(this);
    // The background comes before antialiasing is turned on, which keeps its thin lines sharp.
    zeminCiz(ressam, olay->rect());
    ressam.setRenderHint(QPainter::Antialiasing);
    for (const Hedef& hedef : std::as_const(hedefler_)) {
        if (hedef.yer.intersects(olay->rect()))
            hedefCiz(ressam, hedef);
    }
    // After the targets, so that a view can cover them; the focus ring comes last, on top of both.
    ustuneCiz(ressam);
    if (secili_ < 0 || !hasFocus())
        return;
    ressam.setPen(QPen(Tema::renk(altinRengi), 2));
    ressam.setBrush(Qt::NoBrush);
    ressam.drawRoundedRect(hedefler_[secili_].yer.adjusted(1, 1, -1, -1), 4, 4);
}

void TakvimYuzeyi::resizeEvent(QResizeEvent*)
{
    yenidenYerlestir();
}

void TakvimYuzeyi::mousePressEvent(QMouseEvent* olay)
{
    const int sira = olay->button() == Qt::LeftButton ? hedefBul(olay->pos()) : -1;
    // The whole target is copied, and another button than the left one clears it.
    basili_ = sira < 0 ? std::nullopt : std::optional(hedefler_[sira]);
    if (secili_ >= 0)
        sec(-1);
}

void TakvimYuzeyi::mouseReleaseEvent(QMouseEvent* olay)
{
    const auto basilan = std::exchange(basili_, std::nullopt);
    const int sira = hedefBul(olay->pos());
    // The index is looked up again at release, and the press counts only if the same target is
    // still under the pointer, even if it has moved in the list.
    if (basilan && sira >= 0 && ayniHedef(*basilan, hedefler_[sira]))
        bas(sira);
}

void TakvimYuzeyi::mouseMoveEvent(QMouseEvent* olay)
{
    setCursor(hedefBul(olay->pos()) < 0 ? Qt::ArrowCursor : Qt::PointingHandCursor);
}

void TakvimYuzeyi::keyPressEvent(QKeyEvent* olay)
{
    // Combinations with these keys go on to the parent, so shortcuts still work while the view has
    // the focus. Shift is not among them.
    if (olay->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier))
        return olay->ignore();
    switch (olay->key()) {
    case Qt::Key_Up:
    case Qt::Key_Down:
        return yuru(olay->key() == Qt::Key_Up ? -1 : 1);
    case Qt::Key_Left:
    case Qt::Key_Right:
        // A held key walks through targets with Up and Down, but turns one page or presses once.
        if (!olay->isAutoRepeat())
            model_.kaydir(olay->key() == Qt::Key_Left ? -1 : 1);
        return;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        if (!olay->isAutoRepeat())
            bas(secili_);
        return;
    default:
        olay->ignore();
    }
}

void TakvimYuzeyi::focusInEvent(QFocusEvent* olay)
{
    // Only Tab brings a selection, the earlier one if there is one; a click gives the focus
    // without it.
    if (olay->reason() == Qt::TabFocusReason || olay->reason() == Qt::BacktabFocusReason)
        sec(secili_ < 0 ? ilkHedef() : secili_);
    update();
}

} // namespace kovenar::arayuz
