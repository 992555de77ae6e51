#include "Kovenar/Sayfalar/Belge/HizliBakis.h"

#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>

namespace kovenar::arayuz {

namespace {

constexpr int kenar = 24;
constexpr int ara = 16;
// A page of absurd length gets narrower, not longer.
constexpr int enCokOran = 4;

// Quitting waits for the common pool to the end, and for this one only a moment.
QThreadPool* cizimHavuzu()
{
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
    setAccessibleName(u"Evrak önizlemesi, %1 sayfa"_s.arg(kaynak_->boyutlar().size()));
    setFrameShape(QFrame::NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    verticalScrollBar()->setSingleStep(40);
}

// The same with and without the scroll bar, which would otherwise come and go.
QSize HizliBakis::sinir() const
{
    const int en = std::max(1, width() - 2 * kenar - verticalScrollBar()->sizeHint().width());
    return {en, en * enCokOran};
}

void HizliBakis::resizeEvent(QResizeEvent*)
{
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
    int y = kenar;
    for (QRect& yer : yerler_) {
        yer.moveTo((viewport()->width() - yer.width()) / 2, y);
        y += yer.height() + ara;
    }
    verticalScrollBar()->setRange(0, std::max(0, y - ara + kenar - viewport()->height()));
    verticalScrollBar()->setPageStep(viewport()->height());
    viewport()->update();
}

void HizliBakis::keyPressEvent(QKeyEvent* olay)
{
    if (olay->key() == Qt::Key_Home || olay->key() == Qt::Key_End)
        verticalScrollBar()->setValue(olay->key() == Qt::Key_Home ? 0 : verticalScrollBar()->maximum());
    else
        QAbstractScrollArea::keyPressEvent(olay);
}

std::pair<int, int> HizliBakis::gorunenler() const
{
    const int ust = verticalScrollBar()->value();
    return {int(std::ranges::lower_bound(yerler_, ust, {}, &QRect::bottom) - yerler_.begin()),
            int(std::ranges::lower_bound(yerler_, ust + viewport()->height(), {}, &QRect::top) -
                yerler_.begin())};
}

std::optional<int> HizliBakis::eksikSayfa() const
{
    for (auto [sayfa, son] = gorunenler(); sayfa < son; ++sayfa) {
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
        resimler_.removeIf([gorunen = gorunenler()](const auto& eski) {
            return eski.key() < gorunen.first - 2 || eski.key() > gorunen.second + 1;
        });
        resimler_.insert(sayfa, resim);
        if (!resim.isNull())
            yerler_[sayfa].setSize(resim.size() / oran);
        yerlestir();
    }
}

void HizliBakis::paintEvent(QPaintEvent*)
{
    QPainter ressam(viewport());
    ressam.setRenderHint(QPainter::SmoothPixmapTransform);
    ressam.fillRect(viewport()->rect(), Tema::renk(ikincilZeminRengi));
    for (auto [sayfa, son] = gorunenler(); sayfa < son; ++sayfa) {
        const QRect yer = yerler_[sayfa].translated(0, -verticalScrollBar()->value());
        const QImage resim = resimler_.value(sayfa);
        ressam.fillRect(yer.adjusted(-1, -1, 1, 1), Tema::renk(kenarRengi));
        ressam.fillRect(yer, Tema::renk(resim.isNull() ? kartRengi : beyazRenk));
        ressam.drawImage(yer, resim);
        // Or it would pass for an empty page.
        if (resim.isNull()) {
            ressam.setPen(Tema::renk(ikincilMetinRengi));
            ressam.drawText(yer & viewport()->rect(), Qt::AlignCenter,
                            resimler_.contains(sayfa) ? u"Bu sayfa gösterilemiyor."_s
                                                      : u"Sayfa hazırlanıyor…"_s);
        }
    }
    if (yerler_.size() > 1)
        sayfaNoYaz(ressam);
    if (kapsam_.bos() && !hazir())
        kapsam_.baslat(eksikleriCiz());
}

void HizliBakis::sayfaNoYaz(QPainter& ressam) const
{
    const int orta = verticalScrollBar()->value() + viewport()->height() / 2;
    const auto sayfa = std::ranges::lower_bound(yerler_, orta, {}, &QRect::top) - yerler_.begin();
    const QString yazi = u"%1 / %2"_s.arg(sayfa).arg(yerler_.size());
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
