#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"

#include "Kovenar/Kit/Pencere/OnaySayfasi.h"
#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QApplication>
#include <QBoxLayout>
#include <QPainter>
#include <QTimer>

namespace kovenar::arayuz {

namespace {

// Dims the window below a sheet, and keeps the mouse and dropped files from it.
class Karartma : public QWidget
{
public:
    explicit Karartma(QWidget* pencere)
        : QWidget(pencere)
    {
        setAcceptDrops(true);
        resize(pencere->size());
        raise();
        show();
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter(this).fillRect(rect(), QColor(0, 0, 0, Tema::koyuMu() ? 128 : 82));
    }
};

} // namespace

SayfaPenceresi::SayfaPenceresi(QWidget* ust, int genislik)
    : QDialog(ust ? ust->window() : nullptr, Qt::Dialog | Qt::FramelessWindowHint)
    , kart_(this)
    , pencere_(ust ? ust->window() : nullptr)
    , govde_(new QWidget)
{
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

// Never modal: window managers give such a window the keyboard unasked, and Qt drops the keys that are still
// on their way to the one below, so that nobody learns that a PIN has lost its beginning.
void SayfaPenceresi::open()
{
    if (!pencere_ || (kullanimdaMi(pencere_) && kullaniciGetirdi(pencere_))) {
        pencereyiGetir(this, Gelis::istendi);
        return;
    }
    ilkOdak_ = focusWidget();
    pencereyiGetir(this, Gelis::kendiliginden);
}

void SayfaPenceresi::setVisible(bool gorunur)
{
    if (!gorunur && isVisible() && pencere_)
        klavyeyiAltaVer(this, pencere_);
    QDialog::setVisible(gorunur);
}

void SayfaPenceresi::odagiVer()
{
    if (ilkOdak_)
        std::exchange(ilkOdak_, nullptr)->setFocus(Qt::OtherFocusReason);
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
    if (pencere_ && !karartma_) {
        karartma_ = new Karartma(pencere_);
        pencere_->installEventFilter(this);
    }
    QDialog::showEvent(olay);
}

bool SayfaPenceresi::event(QEvent* olay)
{
    const bool sonuc = QDialog::event(olay);
    if (olay->type() == QEvent::LayoutRequest || olay->type() == QEvent::Show)
        boyuAl();
    if (olay->type() == QEvent::WindowActivate && karartma_ && kullaniciGetirdi(this))
        odagiVer();
    if (olay->type() == QEvent::Hide && karartma_) {
        delete karartma_;
        pencere_->removeEventFilter(this);
        // As after a modal one.
        QCoreApplication::postEvent(pencere_, new QEvent(QEvent::WindowUnblocked));
        // Some window managers would give the keyboard to the window that had it last, which may lie behind.
        // Not at once: the sheet may be going with its page, and the window is half of one then.
        if (!testAttribute(Qt::WA_ShowWithoutActivating) && klavyeAraliktaMi())
            QTimer::singleShot(0, pencere_, [pencere = pencere_.data()] {
                if (pencere->isVisible() && !pencere->isMinimized())
                    pencereyiGetir(pencere, Gelis::istendi);
            });
    }
    return sonuc;
}

bool SayfaPenceresi::eventFilter(QObject* nesne, QEvent* olay)
{
    if (nesne != pencere_ || !karartma_)
        return false;
    const auto tur = olay->type();
    if (tur == QEvent::Close) {
        olay->ignore();
        return true;
    }
    if (tur == QEvent::Resize)
        karartma_->resize(pencere_->size());
    if (tur == QEvent::Resize || tur == QEvent::Move)
        boyuAl();
    // A click on the window below would leave the keyboard there, where nothing can use it.
    if (tur == QEvent::WindowActivate && kullaniciGetirdi(pencere_)) {
        odagiVer();
        QTimer::singleShot(0, this, [this] { pencereyiGetir(pencere_, Gelis::istendi); });
    }
    return false;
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
