/*
 * Lays out a long column while keeping widgets only for rows near the view. boylar_ has a height
 * for each row, an estimate until satirYap() builds the row and measures it; yer() sums these into
 * positions. Scrolling, resizing and showing all lead to yerlestir(), which builds the rows that
 * are lacking, sets the scroll range, moves the live rows and drops distant ones. Moving the
 * scroll bar calls back into yerlestir(), so yerlesiyor_ blocks the nested run.
 */
#include "Kovenar/Sayfalar/Mevzuat/TembelListe.h"

#include <QKeyEvent>
#include <QLayout>
#include <QScopedValueRollback>
#include <QScrollBar>

#include <numeric>

namespace kovenar::arayuz {

namespace {

// Rows exist this far beyond the view.
constexpr int tasma = 40;

} // namespace

TembelListe::TembelListe(int enGenis, int yanPay)
    : enGenis_(enGenis)
    , yanPay_(yanPay)
{
    setFrameShape(QFrame::NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    viewport()->setAutoFillBackground(false);
    verticalScrollBar()->setSingleStep(24);
}

void TembelListe::goster(Satirlar satirlar)
{
    satirlar_ = std::move(satirlar);
    {
        const QScopedValueRollback kilit(yerlesiyor_, true);
        tahminEt();
        verticalScrollBar()->setValue(0);
    }
    yerlestir();
}

void TembelListe::tahminEt()
{
    for (const auto& [sira, satir] : std::exchange(canlilar_, {}))
        satirSil(satir);
    boylar_.resize(satirlar_.adet);
    for (int sira = 0; sira < satirlar_.adet; ++sira)
        boylar_[sira] = satirlar_.tahminiBoy(sira, en_);
}

int TembelListe::yer(int sira) const
{
    return std::accumulate(boylar_.begin(), boylar_.begin() + sira, 0);
}

void TembelListe::yerlestir()
{
    if (yerlesiyor_ || !viewport()->isVisible())
        return;
    const QScopedValueRollback kilit(yerlesiyor_, true);
    auto* cubuk = verticalScrollBar();
    int ust = cubuk->value();
    // A view at the end is kept there while true heights replace estimates; ust > 0 leaves out a
    // list at its top.
    bool sonda = ust > 0 && ust == cubuk->maximum();
    // The scroll bar stands in the margin, so its coming changes no row.
    if (const int en = std::min(enGenis_, width() - 2 * yanPay_); std::exchange(en_, en) != en) {
        // Heights of 100, 100 and 100 with ust 150 give ilk 1. The view then starts at the top of
        // row 1 under the new estimates, since the old offset no longer fits.
        int ilk = 0;
        for (int y = 0; ilk + 1 < boylar_.size() && (y += boylar_[ilk]) <= ust;)
            ++ilk;
        tahminEt();
        ust = yer(ilk);
        sonda = false;
    }
    ust = satirlariYap(ust, sonda);

    const int boy = viewport()->height();
    cubuk->setRange(0, std::max(0, yer(satirlar_.adet) - boy));
    cubuk->setPageStep(boy);
    cubuk->setValue(ust);
    for (auto o = canlilar_.begin(); o != canlilar_.end();) {
        QWidget* satir = o->second;
        const int y = yer(o->first) - ust;
        // Rows are made up to 40 pixels beyond the view but dropped only from 80, so small scrolls
        // back and forth do not rebuild them.
        if (y + satir->height() > -2 * tasma && y < boy + 2 * tasma) {
            satir->move(yanPay_, y);
            ++o;
        } else {
            satirSil(satir);
            o = canlilar_.erase(o);
        }
    }
}

int TembelListe::satirlariYap(int ust, bool sonda)
{
    const int boy = viewport()->height();
    const int ilkCanli = canlilar_.empty() ? 0 : canlilar_.begin()->first;
    for (;;) {
        // Each pass builds one row and starts over, because its measured height can shift the rows
        // after it and the end of the list. With ust 500 and boy 400, rows ending by 460 are
        // skipped, and the loop ends when the next missing row starts at 940 or later.
        const int enAlt = std::max(0, yer(satirlar_.adet) - boy);
        ust = sonda ? enAlt : std::clamp(ust, 0, enAlt);
        int sira = 0, y = 0;
        while (sira < satirlar_.adet && (y + boylar_[sira] <= ust - tasma || canlilar_.contains(sira)))
            y += boylar_[sira++];
        if (sira == satirlar_.adet || y >= ust + boy + tasma)
            return ust;
        const int tahmin = boylar_[sira];
        satirYap(sira);
        // What is being read stays where it is when a row above it turns out higher or lower.
        if (sira < ilkCanli && y < ust)
            ust += boylar_[sira] - tahmin;
    }
}

void TembelListe::satirYap(int sira)
{
    QWidget* satir = satirlar_.olustur(sira);
    satir->setParent(viewport());
    satir->setGeometry(yanPay_, viewport()->height(), en_, boylar_[sira]);
    // A text knows its height once it has been shown in its width.
    satir->show();
    satir->layout()->activate();
    boylar_[sira] = satir->hasHeightForWidth() ? satir->heightForWidth(en_) : satir->sizeHint().height();
    satir->resize(en_, boylar_[sira]);
    canlilar_.emplace(sira, satir);
}

void TembelListe::satirSil(QWidget* satir)
{
    if (satir->isAncestorOf(window()->focusWidget()))
        setFocus(Qt::OtherFocusReason);
    // deleteLater() waits for the event loop, so the row is hidden at once.
    satir->hide();
    // The change may come from a button inside.
    satir->deleteLater();
}

// Rows are made in any order.
void TembelListe::sekmeSirasiniKur()
{
    QWidget* onceki = this;
    for (const auto& [sira, satir] : canlilar_) {
        for (auto* parca : satir->findChildren<QWidget*>()) {
            if (parca->focusPolicy() & Qt::TabFocus && !parca->focusProxy())
                setTabOrder(std::exchange(onceki, parca), parca);
        }
    }
}

bool TembelListe::focusNextPrevChild(bool ileri)
{
    sekmeSirasiniKur();
    if (!QAbstractScrollArea::focusNextPrevChild(ileri))
        return false;
    // Brings the whole row into the view, and so the next one into being.
    for (const auto& [sira, satir] : canlilar_) {
        if (!satir->isAncestorOf(window()->focusWidget()))
            continue;
        const int ust = yer(sira);
        // With row top 900, height 200 and view 500, enAz is 600, so a value of 300 becomes 600. A
        // row taller than the view is aligned by its top.
        const int enAz = ust + boylar_[sira] - viewport()->height();
        verticalScrollBar()->setValue(std::min(ust, std::max(enAz, verticalScrollBar()->value())));
        // setValue() can run yerlestir(), which may erase from canlilar_, so the loop must not go
        // on.
        break;
    }
    return true;
}

void TembelListe::keyPressEvent(QKeyEvent* olay)
{
    if (olay->key() == Qt::Key_Home || olay->key() == Qt::Key_End)
        verticalScrollBar()->setValue(olay->key() == Qt::Key_Home ? 0 : verticalScrollBar()->maximum());
    else
        QAbstractScrollArea::keyPressEvent(olay);
}

void TembelListe::resizeEvent(QResizeEvent*)
{
    yerlestir();
}

void TembelListe::showEvent(QShowEvent*)
{
    // yerlestir() does nothing while the viewport is hidden, so rows handed over before then are
    // built here.
    yerlestir();
}

void TembelListe::scrollContentsBy(int, int)
{
    yerlestir();
}

} // namespace kovenar::arayuz
