/*
 * Shows a text field as a sheet of paper in a graphics scene and zooms by the view's transform,
 * which leaves the line breaks alone. Scene coordinates are layout units, udfBirimi to the point,
 * while the magnification is pixels per point. Changes of text height, view size or zoom end in
 * yerlestir, which recomputes sheet, field and scene rectangle; the sheet grows with its text
 * instead of splitting into pages. Header and footer are painted with the background. The text
 * must be loaded before sayfaAyarla is called, since its width and height are read there.
 */
#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"

#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"

#include <QAbstractTextDocumentLayout>
#include <QAccessibleWidget>
#include <QCoreApplication>
#include <QGraphicsProxyWidget>
#include <QMenu>
#include <QScrollBar>
#include <QWheelEvent>

#include <cmath>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

constexpr double bilgiAraligi = 12 * udfBirimi;
// Pixels per point when 96 pixels make an inch of 72 points; the fitted page gets no larger than
// this.
constexpr double gercekBoy = 96.0 / 72;
constexpr double enKisaGovde = 24 * udfBirimi;

// A field in a scene is nobody's child, and screen readers would not find it.
class SayfaErisimi : public QAccessibleWidget
{
public:
    explicit SayfaErisimi(UdfSayfaKabi* kap)
        : QAccessibleWidget(kap, QAccessible::Pane)
    {}
    int childCount() const override { return 1; }
    int indexOfChild(const QAccessibleInterface* cocuk) const override { return cocuk == child(0) ? 0 : -1; }
    QAccessibleInterface* focusChild() const override { return child(0); }
    QAccessibleInterface* child(int sira) const override
    {
        return sira == 0 ? QAccessible::queryAccessibleInterface(static_cast<UdfSayfaKabi*>(widget())->alan())
                         : nullptr;
    }

    static QAccessibleInterface* olustur(const QString&, QObject* nesne)
    {
        auto* kap = qobject_cast<UdfSayfaKabi*>(nesne);
        return kap ? new SayfaErisimi(kap) : nullptr;
    }
};

std::unique_ptr<UdfMetni> bilgiMetni(const QList<UdfBlok>& bloklar, const UdfSayfa& sayfa)
{
    // No blocks give no text at all: boy then counts 0 and bilgiCiz draws nothing.
    if (bloklar.isEmpty())
        return {};
    auto metin = std::make_unique<UdfMetni>();
    metin->yukle(bloklar, sayfa, DizgiButcesi(DizgiButcesi::bilgi));
    return metin;
}

double boy(const std::unique_ptr<UdfMetni>& metin)
{
    return metin ? std::ceil(metin->size().height()) : 0;
}

void bilgiCiz(QPainter& ressam, UdfMetni* metin, QPointF yer, const QRectF& alan)
{
    if (!metin || !alan.intersects({yer, metin->size()}))
        return;
    ressam.save();
    ressam.translate(yer);
    ressam.setOpacity(0.7);
    // drawContents wants its clip in the text's own coordinates: with the text at y 50, an exposed
    // strip from y 80 begins at 30.
    metin->drawContents(&ressam, alan.translated(-yer));
    ressam.restore();
}

QRectF puntoyla(const QRectF& alan)
{
    return {alan.topLeft() / udfBirimi, alan.size() / udfBirimi};
}

} // namespace

UdfSayfaKabi::UdfSayfaKabi(UdfMetinAlani* alan, int cevre)
    : alan_(alan)
    , cevre_(cevre)
{
    QAccessible::installFactory(SayfaErisimi::olustur);
    setAccessibleName(u"Sayfa"_s);
    setFrameShape(QFrame::NoFrame);
    // The view neither centres nor anchors: yerlestir works out the left edge, and buyut picks the
    // point that stays in sight.
    setAlignment(Qt::AlignLeft | Qt::AlignTop);
    setTransformationAnchor(QGraphicsView::NoAnchor);
    setTransform(QTransform::fromScale(1 / udfBirimi, 1 / udfBirimi));
    setScene(new QGraphicsScene(this));
    scene()->setItemIndexMethod(QGraphicsScene::NoIndex);
    scene()->setStickyFocus(true);
    vekil_ = scene()->addWidget(alan);
    // The field itself: the scene hands the focus on only to a part that has had it, and without it the
    // caret neither blinks nor leaves the text.
    alan->setFocus();

    // Restarting a pending single shot merges a burst of changes into one call.
    for (QTimer* sayac : {&yerlesim_, &imlecIzi_})
        sayac->setSingleShot(true);
    connect(&yerlesim_, &QTimer::timeout, this, &UdfSayfaKabi::yerlestir);
    connect(&imlecIzi_, &QTimer::timeout, this, &UdfSayfaKabi::imleciGoster);
    connect(alan, &QTextEdit::cursorPositionChanged, &imlecIzi_, qOverload<>(&QTimer::start));
    connect(alan->metin().documentLayout(), &QAbstractTextDocumentLayout::documentSizeChanged, &yerlesim_,
            [this](QSizeF boyut) {
                if (std::exchange(metinBoyu_, boyut.height()) != boyut.height())
                    yerlesim_.start();
            });
}

void UdfSayfaKabi::sayfaAyarla(const UdfBelge& belge)
{
    sayfa_ = belge.sayfa;
    ust_ = bilgiMetni(belge.ustBilgi, sayfa_);
    alt_ = bilgiMetni(belge.altBilgi, sayfa_);
    // The same rounded width that the text was laid out with; another value would break its lines
    // anew.
    alan_->setLineWrapColumnOrWidth(qRound(alan_->metin().genislik() * udfBirimi));
    // Who reads further down stays there.
    const UdfMetni& metin = alan_->metin();
    // size() lays out everything, which is needed when scrolled down: a shorter known height would
    // shrink the scroll range and lose the place. At the top the known height will do, and
    // documentSizeChanged brings the rest.
    metinBoyu_ = verticalScrollBar()->value() > 0 ? metin.size().height() : metin.bilinenBoy();
    imlecIzi_.stop();
    yerlestir();
    viewport()->update();
}

QRectF UdfSayfaKabi::kagit() const
{
    return puntoyla(kagit_);
}

QRectF UdfSayfaKabi::govde() const
{
    return puntoyla(vekil_->geometry());
}

void UdfSayfaKabi::yerlestir()
{
    yerlesim_.stop();
    // Whether the scroll bar is there must not count: it comes and goes with the magnification.
    const int en = width() - verticalScrollBar()->sizeHint().width() - 2;
    // Fits page and surround into the width: 800 pixels for a page of 595 points with 24 on either
    // side give 800 / 643 = 1.24, while 1000 would give 1.56 and are held at 1.33.
    if (sigdiriliyor_)
        olcekle(std::clamp(en / (sayfa_.genislik() + 2 * cevre_), 1.0, gercekBoy));
    const QMarginsF kenar = UdfMetni::kenarlar(sayfa_) * udfBirimi;
    const double ustPayi = ust_ ? boy(ust_) + bilgiAraligi : 0;
    const double altPayi = alt_ ? boy(alt_) + bilgiAraligi : 0;
    const double govdeBoyu = std::max(enKisaGovde, std::ceil(metinBoyu_));
    const double dolu = kenar.top() + ustPayi + govdeBoyu + altPayi + kenar.bottom();
    const double yer = viewport()->width() / buyutme_;
    // Centred while there is room: 900 pixels at magnification 1 leave a 595-point page
    // floor(152.5) = 152 on the left; 600 pixels would leave 2, so a surround of 24 counts
    // instead.
    const double sol = std::max<double>(cevre_, std::floor((yer - sayfa_.genislik()) / 2));
    const QRectF yeni(sol * udfBirimi, cevre_ * udfBirimi, sayfa_.genislik() * udfBirimi,
                      std::max(sayfa_.yukseklik() * udfBirimi, dolu));
    if (std::exchange(kagit_, yeni) != yeni)
        viewport()->update();
    // Whole units for the position, and the caret's width on top of the wrap width, so that it
    // still fits behind a full line.
    vekil_->setGeometry(QRectF(std::round(kagit_.left() + kenar.left()),
                               std::round(kagit_.top() + kenar.top() + ustPayi),
                               alan_->lineWrapColumnOrWidth() + alan_->cursorWidth(), govdeBoyu));
    // While it was too short for its text, the field has scrolled by itself.
    alan_->verticalScrollBar()->setValue(0);
    setSceneRect(0, 0, kagit_.right() + cevre_ * udfBirimi, kagit_.bottom() + cevre_ * udfBirimi);
}

void UdfSayfaKabi::imleciGoster()
{
    // The text may not have told yet that it is laid out this far.
    const int imlecAlti = alan_->cursorRect().bottom() + alan_->verticalScrollBar()->value();
    // Can raise the height but not lower it; the scene must reach the caret before ensureVisible
    // can scroll there.
    metinBoyu_ = std::max<double>(metinBoyu_, imlecAlti);
    yerlestir();
    ensureVisible(vekil_->mapRectToScene(alan_->cursorRect()), 8, 24);
}

void UdfSayfaKabi::buyut(double buyutme)
{
    // Scene coordinates outlast the change of scale, so the height read in the middle beforehand
    // can be centred again.
    const double orta = mapToScene(viewport()->rect().center()).y();
    // Otherwise yerlestir would fit the page again and undo the new scale.
    sigdiriliyor_ = false;
    olcekle(std::clamp(buyutme, 0.5, 3.0));
    yerlestir();
    centerOn(kagit_.center().x(), orta);
}

void UdfSayfaKabi::gercekBoyaSigdir()
{
    sigdiriliyor_ = true;
    yerlestir();
}

void UdfSayfaKabi::olcekle(double buyutme)
{
    if (std::exchange(buyutme_, buyutme) != buyutme)
        setTransform(QTransform::fromScale(buyutme / udfBirimi, buyutme / udfBirimi));
}

void UdfSayfaKabi::drawBackground(QPainter* ressam, const QRectF& alan)
{
    // One screen pixel in scene units, so that the shadow stays equally thin at each
    // magnification.
    const double nokta = udfBirimi / buyutme_;
    const QRectF gorunen = alan.adjusted(-nokta, -nokta, nokta, nokta);
    if (!kagit_.contains(gorunen)) {
        ressam->fillRect(gorunen, Tema::renk(ikincilZeminRengi));
        const auto golge = [&](const QMarginsF& pay, double koyuluk) {
            ressam->fillRect((kagit_ + pay * nokta) & gorunen,
                             Tema::karistir(Qt::black, koyuluk, Tema::renk(ikincilZeminRengi)));
        };
        // Wide and faint first, then narrow and darker; the white sheet covers the middle and
        // leaves the rims.
        golge({2, 1, 2, 3}, 0.02);
        golge({1, 1, 1, 1}, 0.1);
    }
    ressam->fillRect(kagit_ & gorunen, Qt::white);
    const QMarginsF kenar = UdfMetni::kenarlar(sayfa_) * udfBirimi;
    // Header and footer keep the field's left edge and fill the room that yerlestir reserved: one
    // starts at the top margin, the other ends at the bottom one.
    bilgiCiz(*ressam, ust_.get(), {vekil_->x(), kagit_.top() + kenar.top()}, alan);
    bilgiCiz(*ressam, alt_.get(), {vekil_->x(), kagit_.bottom() - kenar.bottom() - boy(alt_)}, alan);
}

void UdfSayfaKabi::resizeEvent(QResizeEvent* olay)
{
    QGraphicsView::resizeEvent(olay);
    yerlestir();
}

void UdfSayfaKabi::wheelEvent(QWheelEvent* olay)
{
    // A wheel notch reports 120, so it scales by 1.1, two notches by 1.21, and one backwards
    // divides by 1.1.
    if (olay->modifiers() & Qt::ControlModifier)
        buyut(buyutme_ * std::pow(1.1, olay->angleDelta().y() / 120.0));
    else
        QAbstractScrollArea::wheelEvent(olay); // the scene would hand it to the field, which has no room
}

bool UdfSayfaKabi::viewportEvent(QEvent* olay)
{
    if (olay->type() == QEvent::NativeGesture) {
        const auto* hareket = static_cast<QNativeGestureEvent*>(olay);
        if (hareket->gestureType() == Qt::ZoomNativeGesture) {
            buyut(buyutme_ * (1 + hareket->value()));
            return true;
        }
    }
    return QGraphicsView::viewportEvent(olay);
}

// The scene would move its own focus with Tab, and it has only the field.
bool UdfSayfaKabi::event(QEvent* olay)
{
    const auto* tus = olay->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(olay) : nullptr;
    if (!tus || (tus->key() != Qt::Key_Tab && tus->key() != Qt::Key_Backtab))
        return QGraphicsView::event(olay);
    const bool geri = tus->key() == Qt::Key_Backtab || tus->modifiers() & Qt::ShiftModifier;
    // With Ctrl or the like, or when the field declines the key, the focus moves on to another
    // widget. Called on QWidget, as QGraphicsView's own version would look in the scene first.
    if (tus->modifiers() & ~Qt::ShiftModifier || !alan_->sekmeBasildi(geri))
        QWidget::focusNextPrevChild(!geri);
    return true;
}

// The scene forgets its field when the page was disabled.
void UdfSayfaKabi::focusInEvent(QFocusEvent* olay)
{
    QGraphicsView::focusInEvent(olay);
    vekil_->setFocus(olay->reason());
    // Qt reports this view's focus, also when its window comes back and the text had it all along. After
    // that, screen readers have to hear of the text.
    const auto bildir = [this] {
        QAccessibleEvent odak(alan_, QAccessible::Focus);
        QAccessible::updateAccessibility(&odak);
    };
    // Queued, to come after Qt's own report; if the view is destroyed first, the call is dropped.
    QMetaObject::invokeMethod(this, bildir, Qt::QueuedConnection);
}

void UdfSayfaKabi::keyPressEvent(QKeyEvent* olay)
{
    const int tus = olay->key();
    if (tus == Qt::Key_PageUp || tus == Qt::Key_PageDown)
        sayfaAtla(tus == Qt::Key_PageUp ? -1 : 1, olay->modifiers() & Qt::ShiftModifier);
    else
        QGraphicsView::keyPressEvent(olay);
}

// The scene would lose it: "â" comes this way, typed with a dead key.
void UdfSayfaKabi::inputMethodEvent(QInputMethodEvent* olay)
{
    QCoreApplication::sendEvent(alan_, olay);
}

// The field's own page is the whole document.
void UdfSayfaKabi::sayfaAtla(int yon, bool secerek)
{
    // Nine tenths of the viewport keep some lines in sight: 600 pixels high scroll by 540.
    const int adim = yon * viewport()->height() * 9 / 10;
    verticalScrollBar()->setValue(verticalScrollBar()->value() + adim);
    // Plain reading just scrolls; editing or selecting takes the caret along by the same distance.
    if (alan_->isReadOnly() && !secerek)
        return;
    // Pixels become field units: 540 at magnification 1.5 are 360 points, times udfBirimi.
    const QPoint hedef = alan_->cursorRect().center() + QPoint(0, qRound(adim * udfBirimi / buyutme_));
    QTextCursor imlec = alan_->textCursor();
    imlec.setPosition(hedef.y() < 0 ? 0 : alan_->cursorForPosition(hedef).position(),
                      secerek ? QTextCursor::KeepAnchor : QTextCursor::MoveAnchor);
    alan_->setTextCursor(imlec);
}

void UdfSayfaKabi::mousePressEvent(QMouseEvent* olay)
{
    QGraphicsView::mousePressEvent(olay);
    // The scene has already dealt with clicks on the field; those beside it focus the field and,
    // if it can be edited, put the caret at the end.
    if (olay->button() != Qt::LeftButton || vekil_->geometry().contains(mapToScene(olay->pos())))
        return;
    vekil_->setFocus();
    if (alan_->isReadOnly())
        return;
    alan_->moveCursor(QTextCursor::End);
    // A click beside the text doesn't leave the place that is being read.
    imlecIzi_.stop();
}

// The field's own menu would be scaled with the page.
void UdfSayfaKabi::contextMenuEvent(QContextMenuEvent* olay)
{
    auto* menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const auto satir = [&](const QString& ad, void (QTextEdit::*islem)(), bool etkin) {
        menu->addAction(ad, alan_, islem)->setEnabled(etkin);
    };
    // Through the scene, so that scaling and scrolling are undone and the text under the mouse is
    // found.
    const QPoint yer = vekil_->mapFromScene(mapToScene(olay->pos())).toPoint();
    // Opened by key, the menu concerns the caret, wherever the event's position lies.
    const bool tuslaGeldi = olay->reason() == QContextMenuEvent::Keyboard;
    const QTextCursor imlec = tuslaGeldi ? alan_->textCursor() : alan_->cursorForPosition(yer);
    alan_->menuyeEkle(*menu, imlec.position());
    const bool secili = alan_->textCursor().hasSelection();
    if (!alan_->isReadOnly()) {
        satir(u"Geri al"_s, &QTextEdit::undo, alan_->metin().isUndoAvailable());
        satir(u"Yinele"_s, &QTextEdit::redo, alan_->metin().isRedoAvailable());
        menu->addSeparator();
        satir(u"Kes"_s, &QTextEdit::cut, secili);
    }
    satir(u"Kopyala"_s, &QTextEdit::copy, secili);
    if (!alan_->isReadOnly())
        satir(u"Yapıştır"_s, &QTextEdit::paste, alan_->canPaste());
    menu->addSeparator();
    satir(u"Tümünü seç"_s, &QTextEdit::selectAll, true);
    menu->popup(olay->globalPos());
}

} // namespace kovenar::arayuz
