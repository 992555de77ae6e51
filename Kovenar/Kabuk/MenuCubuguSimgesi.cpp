/*
 * Keeps an icon in the system tray that shows whether a connection is lost, and opens the panel
 * next to it. A timer calls kur() until the desktop has a tray; then the icon is made, tied to the
 * model's changes, and the timer stops. After that goster() keeps menu and icon current, while
 * each click builds a new panel. gizle() ends all of it, and the model has to outlive this object.
 */
#include "Kovenar/Kabuk/MenuCubuguSimgesi.h"

#include "Kovenar/Kabuk/MenuCubuguIcerigi.h"
#include "Kovenar/Kit/Pencere/Tepsi.h"
#include "Kovenar/Kit/Pencere/YuzenKart.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>
#include <QCursor>
#include <QGuiApplication>
#include <QPainter>
#include <QScreen>

namespace kovenar::arayuz {

namespace {

constexpr int tepsiBekleme = 5000;

class Panel : public QWidget
{
public:
    // The card's own margins become the layout's, which leaves ciz() room around the contents. The
    // fixed size constraint makes the window follow when the contents are rebuilt with more or
    // fewer rows.
    explicit Panel(QWidget* icerik)
        : QWidget(nullptr, Qt::Popup | Qt::FramelessWindowHint)
        , kart_(this)
    {
        setLayout(kenarli(kart_.pay(), dikey(0, {icerik})));
        layout()->setSizeConstraint(QLayout::SetFixedSize);
        adjustSize();
    }

protected:
    void paintEvent(QPaintEvent*) override { kart_.ciz(); }

private:
    YuzenKart kart_;
};

} // namespace

MenuCubuguSimgesi::MenuCubuguSimgesi(UygulamaModeli& model)
    : model_(model)
{
    // The menu comes first, since goster() uses baglan_.
    menuyuKur();
    connect(&bekleme_, &QTimer::timeout, this, &MenuCubuguSimgesi::kur);
    // Started before the first try, because kur() stops the timer when it succeeds. The other way
    // round it would go on running and make a new icon every five seconds.
    bekleme_.start(tepsiBekleme);
    kur();
}

void MenuCubuguSimgesi::kur()
{
    if (!tepsiVar())
        return;
    bekleme_.stop();
    simge_ = std::make_unique<QSystemTrayIcon>();
    simge_->setContextMenu(&menu_);
    connect(simge_.get(), &QSystemTrayIcon::activated, this, [this](QSystemTrayIcon::ActivationReason neden) {
        if (neden != QSystemTrayIcon::Context)
            paneliAc();
    });
    // As long as there is an icon.
    connect(&model_, &UygulamaModeli::degisti, simge_.get(), [this] { goster(); });
    // Before show(), so that the icon already has its picture and tooltip. uyari_ is empty until
    // then, so this call can't return early.
    goster();
    simge_->show();
}

void MenuCubuguSimgesi::menuyuKur()
{
    menu_.addAction(u"Kovenar'ı aç"_s, this, [this] { model_.pencereyiOneGetir(); });
    baglan_ = menu_.addAction(u"UYAP'a yeniden bağlan"_s, this, [this] {
        model_.pencereyiOneGetir(); // with the question for the PIN
        model_.bilesenYenidenBaglan(Bilesen::uyapAvukat);
    });
    menu_.addSeparator();
    menu_.addAction(u"Kovenar'dan çık"_s, this, &MenuCubuguSimgesi::cikisIstendi);
}

MenuCubuguSimgesi::~MenuCubuguSimgesi() = default;

void MenuCubuguSimgesi::gizle()
{
    panel_.reset();
    // Otherwise a tray that turns up later would bring the icon back.
    bekleme_.stop();
    simge_.reset();
}

void MenuCubuguSimgesi::goster()
{
    // The menu entry is updated on every change, ahead of the early return below, which concerns
    // only the icon.
    baglan_->setVisible(model_.gorunurBilesenler().contains(Bilesen::uyapAvukat));
    baglan_->setEnabled(model_.uyapaBaglanilabilir());
    const bool uyari = model_.sorunVar();
    // Stores the new value and compares the old one: empty to false sets the icon, false to false
    // returns, false to true draws it again.
    if (std::exchange(uyari_, uyari) == uyari)
        return;
    simge_->setIcon(simge(uyari));
    simge_->setToolTip(uyari ? u"Kovenar: bağlantı kopuk"_s : u"Kovenar"_s);
}

std::unique_ptr<QWidget> MenuCubuguSimgesi::panelOlustur()
{
    auto* icerik = new MenuCubuguIcerigi(model_);
    const auto cik = [this] {
        panel_.reset();
        Q_EMIT cikisIstendi();
    };
    // Not from within the panel, which goes first.
    connect(icerik, &MenuCubuguIcerigi::cikisIstendi, this, cik, Qt::QueuedConnection);
    return std::make_unique<Panel>(icerik);
}

void MenuCubuguSimgesi::paneliAc()
{
    // The assignment deletes the panel of the previous click, which may only be hidden.
    panel_ = panelOlustur();
    // Many desktops don't tell where the icon is.
    const QRect yer = simge_->geometry().isValid() ? simge_->geometry() : QRect(QCursor::pos(), QSize(1, 1));
    const QPoint uc = yer.center();
    const QScreen* ekran = QGuiApplication::screenAt(uc);
    const QRect alan = (ekran ? ekran : QGuiApplication::primaryScreen())->availableGeometry();
    const QMargins pay = panel_->layout()->contentsMargins();
    // The position is worked out for the visible card without its margins; move() takes them off
    // again at the end.
    const QSize kart = panel_->size().shrunkBy(pay);
    const int enSol = alan.left() + 8;
    // Centred on the icon but 8 inside the screen. With a screen from 0 to 1919, a card of 300 and
    // an icon at 1900, 1750 is cut to 1919 - 8 - 300 = 1611. The inner max keeps the upper bound
    // from falling below the lower one, for which std::clamp is undefined.
    const int x =
        std::clamp(uc.x() - kart.width() / 2, enSol, std::max(enSol, alan.right() - 8 - kart.width()));
    // An icon in the upper half gets the panel below it, otherwise above. The max and min keep the
    // card off a bar that reaches further than the icon.
    const int y = uc.y() < alan.center().y() ? std::max(alan.top(), yer.bottom()) + 6
                                             : std::min(alan.bottom(), yer.top()) - 6 - kart.height();
    panel_->move(x - pay.left(), y - pay.top());
    panel_->show();
    panel_->activateWindow();
}

// A K over the wordmark's cursor bar. One tone that shows on light and on dark panels.
QIcon MenuCubuguSimgesi::simge(bool uyari)
{
    QIcon sonuc;
    for (const int boy : {16, 22, 24, 32, 48, 64}) {
        QPixmap resim(boy, boy);
        resim.fill(Qt::transparent);
        QPainter ressam(&resim);
        ressam.setRenderHint(QPainter::Antialiasing);
        // Everything below is in units of a 16 by 16 grid; at size 32 the pen of 2 becomes 4
        // pixels wide.
        ressam.scale(boy / 16.0, boy / 16.0);
        const QColor ton = Tema::renk(sabitBronzRengi);
        ressam.setPen(QPen(ton, 2, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
        ressam.drawLine(QPointF(4, 1.5), QPointF(4, 11));
        ressam.drawLine(QPointF(11.3, 1.2), QPointF(5, 7.2));
        ressam.drawLine(QPointF(6.6, 5.4), QPointF(11.6, 11.2));
        ressam.fillRect(QRectF(3, 13, 10, 1.8), ton);
        if (uyari) {
            // Clears a disc of radius 4.2 to transparent, then puts a dot of radius 3 in it. The
            // gap of 1.2 separates the dot from the K, which has the same tone. In this mode the
            // brush's colour doesn't matter.
            ressam.setCompositionMode(QPainter::CompositionMode_Clear);
            ressam.setPen(Qt::NoPen);
            ressam.setBrush(Qt::black);
            ressam.drawEllipse(QPointF(12.6, 3.4), 4.2, 4.2);
            ressam.setCompositionMode(QPainter::CompositionMode_SourceOver);
            ressam.setBrush(ton);
            ressam.drawEllipse(QPointF(12.6, 3.4), 3, 3);
        }
        sonuc.addPixmap(resim);
    }
    return sonuc;
}

} // namespace kovenar::arayuz
