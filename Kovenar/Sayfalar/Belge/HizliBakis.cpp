/*
 * Shows pages in one scrolled column and draws them on demand. A paint event that finds a page in
 * view without a picture starts eksikleriCiz(), which draws one page after another on a thread
 * pool of its own, stores each picture and lays the column out again, which asks for the next
 * paint. Resizing and zooming change sinir_, the box that pages are fitted into. yerler_ must stay
 * sorted from top to bottom, because the lookups by scroll position are binary searches.
 */
#include "Kovenar/Sayfalar/Belge/HizliBakis.h"

#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>
#include <QWheelEvent>

#include <cmath>

namespace kovenar::arayuz {

namespace {

constexpr int kenar = 24;
constexpr int ara = 16;
// A page of absurd length gets narrower, not longer.
constexpr int enCokOran = 4;
constexpr double enCokBuyutme = 4;

// Quitting waits for the common pool to the end, and for this one only a moment.
QThreadPool* cizimHavuzu()
{
    // The pool is never deleted, because its destructor would wait without a limit for a page
    // still being drawn.
    static auto* const havuz = [] {
        qAddPostRoutine([] { cizimHavuzu()->waitForDone(3'000); });
        return new QThreadPool;
    }();
    return havuz;
}

} // namespace

HizliBakis::HizliBakis(std::shared_ptr<const SayfaKaynagi> kaynak)
    : kaynak_(std::move(kaynak))
{
    setAccessibleName(u"Evrak önizlemesi, %1 sayfa"_s.arg(sayfaSayisi()));
    setFrameShape(QFrame::NoFrame);
    for (QScrollBar* cubuk : {horizontalScrollBar(), verticalScrollBar()})
        cubuk->setSingleStep(40);
}

// The same with and without the scroll bar, which would otherwise come and go.
QSize HizliBakis::sinir() const
{
    const int en = std::max(1, width() - 2 * kenar - verticalScrollBar()->sizeHint().width());
    return QSize(en, en * enCokOran) * buyutme_;
}

void HizliBakis::buyut(double buyutme)
{
    const double oran = std::clamp(buyutme, 1.0, enCokBuyutme) / buyutme_;
    buyutme_ *= oran;
    const auto ortala = [oran](QScrollBar* cubuk, int boy) {
        // Notes the middle of the view now and returns the step that restores it: at value 400 in
        // a view of 600, doubling moves the middle from 700 to 1400, so the bar goes to 1100. That
        // step must run after yerlestir(), since a scroll bar clamps to the range it has.
        return [=, yer = (cubuk->value() + boy / 2.0) * oran] { cubuk->setValue(qRound(yer - boy / 2.0)); };
    };
    const auto yatayi = ortala(horizontalScrollBar(), viewport()->width());
    const auto dikeyi = ortala(verticalScrollBar(), viewport()->height());
    // Their shapes are known by now, and the small pictures serve until the large ones come.
    if (!resimler_.isEmpty())
        kucukler_ = std::exchange(resimler_, {});
    for (QRect& yer : yerler_)
        yer.setSize(yer.size() * oran);
    // Set here so that a later resize to the same width keeps the pictures, and eksikleriCiz()
    // drops a drawing ordered for the old box.
    sinir_ = sinir();
    yerlestir();
    yatayi();
    dikeyi();
}

void HizliBakis::resizeEvent(QResizeEvent*)
{
    // The box depends on the width alone, so a change of height only lays the pages out again. In
    // a box of 938 x 3752 a page of 600 x 800 becomes 938 x 1251, and one of 100 x 1000 becomes
    // 375 x 3752.
    if (std::exchange(sinir_, sinir()) != sinir()) {
        resimler_.clear();
        yerler_.clear();
        for (const QSizeF& boyut : kaynak_->boyutlar())
            yerler_.append({{}, boyut.scaled(sinir_, Qt::KeepAspectRatio).toSize()});
    }
    yerlestir();
}

void HizliBakis::yerlestir()
{
    int y = kenar, enGenis = 0;
    for (const QRect& yer : std::as_const(yerler_))
        enGenis = std::max(enGenis, yer.width() + 2 * kenar);
    for (QRect& yer : yerler_) {
        yer.moveTo((std::max(enGenis, viewport()->width()) - yer.width()) / 2, y);
        y += yer.height() + ara;
    }
    horizontalScrollBar()->setRange(0, std::max(0, enGenis - viewport()->width()));
    horizontalScrollBar()->setPageStep(viewport()->width());
    // The loop leaves a gap behind the last page, where the margin belongs: with one page 1251
    // high y ends at 1291, the column is 1299 high, and a view of 600 scrolls as far as 699.
    verticalScrollBar()->setRange(0, std::max(0, y - ara + kenar - viewport()->height()));
    verticalScrollBar()->setPageStep(viewport()->height());
    viewport()->update();
}

void HizliBakis::keyPressEvent(QKeyEvent* olay)
{
    // Most keyboards have "+" on a shifted key, which the standard sequence for zooming in doesn't match.
    if (olay->modifiers() & Qt::ControlModifier &&
        (olay->key() == Qt::Key_Plus || olay->key() == Qt::Key_Minus))
        buyut(buyutme_ * (olay->key() == Qt::Key_Plus ? 1.25 : 0.8));
    else if (olay->key() == Qt::Key_Home || olay->key() == Qt::Key_End)
        verticalScrollBar()->setValue(olay->key() == Qt::Key_Home ? 0 : verticalScrollBar()->maximum());
    else
        QAbstractScrollArea::keyPressEvent(olay);
}

void HizliBakis::wheelEvent(QWheelEvent* olay)
{
    if (olay->modifiers() & Qt::ControlModifier)
        buyut(buyutme_ * std::pow(1.1, olay->angleDelta().y() / 120.0));
    else
        QAbstractScrollArea::wheelEvent(olay);
}

void HizliBakis::mouseDoubleClickEvent(QMouseEvent*)
{
    buyut(buyutme_ > 1 ? 1 : 2);
}

bool HizliBakis::viewportEvent(QEvent* olay)
{
    if (olay->type() != QEvent::NativeGesture)
        return QAbstractScrollArea::viewportEvent(olay);
    const auto* hareket = static_cast<QNativeGestureEvent*>(olay);
    if (hareket->gestureType() == Qt::ZoomNativeGesture)
        buyut(buyutme_ * (1 + hareket->value()));
    return true;
}

std::pair<int, int> HizliBakis::gorunenler() const
{
    const int ust = verticalScrollBar()->value();
    // From the first page whose bottom reaches the view to the first whose top is at or below its
    // end. With pages at 24 to 1274, 1291 to 2541 and from 2558 on, a view of 600 at 1280 gives
    // {1, 2}.
    return {int(std::ranges::lower_bound(yerler_, ust, {}, &QRect::bottom) - yerler_.begin()),
            int(std::ranges::lower_bound(yerler_, ust + viewport()->height(), {}, &QRect::top) -
                yerler_.begin())};
}

int HizliBakis::sayfa() const
{
    const int orta = verticalScrollBar()->value() + viewport()->height() / 2;
    const auto sonraki = std::ranges::lower_bound(yerler_, orta, {}, &QRect::top);
    // The last page that begins above the middle, so the gap under a page still counts as that
    // page. Without pages it is 0.
    return std::max(0, int(sonraki - yerler_.begin()) - 1);
}

void HizliBakis::sayfayaGit(int sayfa)
{
    verticalScrollBar()->setValue(yerler_.value(sayfa).top() - ara);
}

Gorev<QString> HizliBakis::sayfaMetni(int sayfa) const
{
    return arkaPlanda([kaynak = kaynak_, sayfa] { return kaynak->metin(sayfa); }, cizimHavuzu());
}

std::optional<int> HizliBakis::eksikSayfa() const
{
    for (auto [sayfa, son] = gorunenler(); sayfa < son; ++sayfa) {
        // A page that could not be drawn is kept as a null picture and counts as done; otherwise
        // eksikleriCiz() would try it again without end.
        if (!resimler_.contains(sayfa))
            return sayfa;
    }
    return std::nullopt;
}

Gorev<void> HizliBakis::eksikleriCiz()
{
    while (const auto eksik = eksikSayfa()) {
        const int sayfa = *eksik;
        const QSize istenen = sinir_;
        const double oran = devicePixelRatioF();
        const QImage resim = co_await arkaPlanda(
            [kaynak = kaynak_, sayfa, boyut = istenen * oran] { return kaynak->ciz(sayfa, boyut); },
            cizimHavuzu());
        if (istenen != sinir_)
            continue;
        // The second number is already one past the view, so two pages stay on either side: with 5
        // and 6 in view the pair is {5, 7}, and 3 to 8 are kept.
        resimler_.removeIf([gorunen = gorunenler()](const auto& eski) {
            return eski.key() < gorunen.first - 2 || eski.key() > gorunen.second + 1;
        });
        resimler_.insert(sayfa, resim);
        if (!resim.isNull())
            yerler_[sayfa].setSize(resim.size() / oran);
        yerlestir();
    }
    kucukler_.clear();
}

void HizliBakis::paintEvent(QPaintEvent*)
{
    QPainter ressam(viewport());
    ressam.setRenderHint(QPainter::SmoothPixmapTransform);
    ressam.fillRect(viewport()->rect(), Tema::renk(ikincilZeminRengi));
    for (auto [sayfa, son] = gorunenler(); sayfa < son; ++sayfa) {
        const QRect yer =
            yerler_[sayfa].translated(-horizontalScrollBar()->value(), -verticalScrollBar()->value());
        const QImage resim = resimler_.value(sayfa, kucukler_.value(sayfa));
        ressam.fillRect(yer.adjusted(-1, -1, 1, 1), Tema::renk(kenarRengi));
        ressam.fillRect(yer, Tema::renk(resim.isNull() ? kartRengi : beyazRenk));
        ressam.drawImage(yer, resim);
        // Or it would pass for an empty page.
        if (resim.isNull()) {
            ressam.setPen(Tema::renk(ikincilMetinRengi));
            // Centred in the visible part of the page, so that the notice is in sight on a page
            // taller than the view.
            ressam.drawText(yer & viewport()->rect(), Qt::AlignCenter,
                            resimler_.contains(sayfa) ? u"Bu sayfa gösterilemiyor."_s
                                                      : u"Sayfa hazırlanıyor…"_s);
        }
    }
    if (yerler_.size() > 1)
        sayfaNoYaz(ressam);
    // One run at a time is enough, since its loop looks up the next missing page anew after each
    // drawing.
    if (kapsam_.bos() && !hazir())
        kapsam_.baslat(eksikleriCiz());
}

void HizliBakis::sayfaNoYaz(QPainter& ressam) const
{
    const QString yazi = u"%1 / %2"_s.arg(sayfa() + 1).arg(yerler_.size());
    ressam.setFont(yaziTipi(Yazi::kucukKod));
    QRectF hap(0, 0, ressam.fontMetrics().horizontalAdvance(yazi) + 20, 24);
    hap.moveBottomRight(QPointF(viewport()->width() - 12.5, viewport()->height() - 12.5));
    ressam.setRenderHint(QPainter::Antialiasing);
    ressam.setPen(Tema::renk(dugmeKenari));
    ressam.setBrush(Tema::renk(kartRengi));
    ressam.drawRoundedRect(hap, 12, 12);
    ressam.setPen(Tema::renk(ikincilMetinRengi));
    ressam.drawText(hap, Qt::AlignCenter, yazi);
}

} // namespace kovenar::arayuz
