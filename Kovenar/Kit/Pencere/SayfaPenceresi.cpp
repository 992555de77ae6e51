#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"

#include "Kovenar/Kit/Pencere/OnaySayfasi.h"
#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>
#include <QPainter>
#include <QResizeEvent>
#include <QTimer>

namespace kovenar::arayuz {

namespace {

// Dims the window below a sheet.
class Karartma : public QWidget
{
public:
    Karartma(QWidget* pencere, std::function<void()> yeriDegisince)
        : QWidget(pencere)
        , yeriDegisince_(std::move(yeriDegisince))
    {
        pencere->installEventFilter(this);
        resize(pencere->size());
        raise();
        show();
    }

protected:
    bool eventFilter(QObject*, QEvent* olay) override
    {
        // A click on the window below would leave the keyboard there, where nothing can use it.
        if (olay->type() == QEvent::WindowActivate)
            QTimer::singleShot(0, this, [this] { pencereyiGetir(window(), Gelis::istendi); });
        if (olay->type() == QEvent::Resize)
            resize(static_cast<QResizeEvent*>(olay)->size());
        if (olay->type() == QEvent::Resize || olay->type() == QEvent::Move)
            yeriDegisince_();
        return false;
    }
    void paintEvent(QPaintEvent*) override
    {
        QPainter(this).fillRect(rect(), QColor(0, 0, 0, Tema::koyuMu() ? 128 : 82));
    }

private:
    std::function<void()> yeriDegisince_;
};

} // namespace

SayfaPenceresi::SayfaPenceresi(QWidget* ust, int genislik)
    : QDialog(ust ? ust->window() : nullptr, Qt::Dialog | Qt::FramelessWindowHint)
    , kart_(this)
    , pencere_(ust ? ust->window() : nullptr)
    , govde_(new QWidget)
{
    setWindowModality(Qt::WindowModal);
    const QMargins kenar = kart_.pay();
    setFixedWidth(genislik + kenar.left() + kenar.right());
    setLayout(kenarli(kenar, dikey(0, {pay(govde_)})));
}

void SayfaPenceresi::icerikAyarla(QLayout* icerik)
{
    icerik->setContentsMargins(24, 24, 24, 24);
    govde_->setLayout(icerik);
}

Gorev<bool> SayfaPenceresi::sor()
{
    Bekleyis<bool> yanit;
    connect(this, &QDialog::finished, this, [yanit](int sonuc) { yanit.coz(sonuc == Accepted); });
    connect(this, &QObject::destroyed, [yanit] { yanit.coz(false); });
    open();
    co_return co_await yanit;
}

void SayfaPenceresi::boyuAl()
{
    // A dialog neither opens at the height of its text nor shrinks with it.
    setFixedHeight(layout()->hasHeightForWidth() ? layout()->totalHeightForWidth(width())
                                                 : layout()->totalSizeHint().height());
    if (pencere_ && pencere_->isVisible() && isVisible()) {
        const QPoint orta = pencere_->geometry().center();
        // A little above the middle, where there is room for that.
        const int yukari = std::clamp((pencere_->height() - height()) / 6, 0, 40);
        move(orta.x() - width() / 2, std::max(pencere_->y(), orta.y() - height() / 2 - yukari));
    }
}

void SayfaPenceresi::showEvent(QShowEvent* olay)
{
    boyuAl();
    if (pencere_ && !karartma_)
        karartma_ = new Karartma(pencere_, [sayfa = QPointer(this)] {
            if (sayfa)
                sayfa->boyuAl();
        });
    QDialog::showEvent(olay);
}

bool SayfaPenceresi::event(QEvent* olay)
{
    const bool sonuc = QDialog::event(olay);
    if (olay->type() == QEvent::LayoutRequest || olay->type() == QEvent::Show)
        boyuAl();
    if (olay->type() == QEvent::Hide)
        delete karartma_;
    return sonuc;
}

void SayfaPenceresi::paintEvent(QPaintEvent*)
{
    kart_.ciz();
}

Gorev<bool> onayAl(QWidget* ust, QString soru, QString dugme)
{
    SayfaTutucu<SayfaPenceresi> sayfa(new OnaySayfasi(ust, soru, dugme, u"Vazgeç"_s));
    co_return co_await sayfa->sor();
}

} // namespace kovenar::arayuz
