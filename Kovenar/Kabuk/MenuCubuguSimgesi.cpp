#include "Kovenar/Kabuk/MenuCubuguSimgesi.h"

#include "Kovenar/Kabuk/MenuCubuguIcerigi.h"
#include "Kovenar/Kit/Saydamlik.h"
#include "Kovenar/Kit/Tema.h"

#include <QBoxLayout>
#include <QCursor>
#include <QGraphicsDropShadowEffect>
#include <QGuiApplication>
#include <QPainter>
#include <QScreen>

namespace kovenar::arayuz {

namespace {

constexpr int yaricap = 12;
constexpr int golge = 32;
constexpr int golgeInisi = 8;

} // namespace

MenuCubuguSimgesi::MenuCubuguSimgesi(UygulamaModeli& model)
    : model_(model)
{
    connect(&simge_, &QSystemTrayIcon::activated, this, &MenuCubuguSimgesi::paneliAc);
    connect(&model, &UygulamaModeli::degisti, this, &MenuCubuguSimgesi::goster);
    goster();
    simge_.show();
}

MenuCubuguSimgesi::~MenuCubuguSimgesi() = default;

void MenuCubuguSimgesi::gizle()
{
    panel_.reset();
    simge_.hide();
}

void MenuCubuguSimgesi::goster()
{
    const bool uyari = model_.sorunVar();
    if (std::exchange(uyari_, uyari) == uyari)
        return;
    simge_.setIcon(simge(uyari));
    simge_.setToolTip(uyari ? u"Kovenar: bağlantı kopuk"_s : u"Kovenar"_s);
}

std::unique_ptr<QWidget> MenuCubuguSimgesi::panelOlustur()
{
    auto panel = std::make_unique<QWidget>(nullptr, Qt::Popup | Qt::FramelessWindowHint);
    koseleriYuvarla(panel.get(), yaricap);
    auto* icerik = new MenuCubuguIcerigi(model_);
    const auto cik = [this] {
        panel_.reset();
        Q_EMIT cikisIstendi();
    };
    // Not from within the panel, which goes first.
    connect(icerik, &MenuCubuguIcerigi::cikisIstendi, this, cik, Qt::QueuedConnection);
    int kenar = 0;
    if (saydamPencereOlur()) {
        kenar = golge;
        auto* golgesi = new QGraphicsDropShadowEffect(icerik);
        golgesi->setOffset(0, golgeInisi);
        golgesi->setBlurRadius(golge);
        golgesi->setColor(QColor(0, 0, 0, 80));
        icerik->setGraphicsEffect(golgesi);
    }
    panel->setLayout(kenarli({kenar, kenar, kenar, kenar}, dikey(0, {icerik})));
    panel->layout()->setSizeConstraint(QLayout::SetFixedSize);
    panel->adjustSize();
    return panel;
}

void MenuCubuguSimgesi::paneliAc()
{
    panel_ = panelOlustur();
    const int kenar = panel_->layout()->contentsMargins().left();
    // Many desktops don't tell where the icon is.
    const QRect yer = simge_.geometry();
    const QPoint uc = yer.isValid() ? yer.center() : QCursor::pos();
    const QScreen* ekran = QGuiApplication::screenAt(uc);
    const QRect alan = (ekran ? ekran : QGuiApplication::primaryScreen())->availableGeometry();
    const int enCokSol = alan.right() - panel_->width() + kenar - 8;
    const int x = std::clamp(uc.x() - panel_->width() / 2, alan.left() + 8 - kenar,
                             std::max(alan.left() + 8 - kenar, enCokSol));
    const QRect simgeYeri = yer.isValid() ? yer : QRect(uc, QSize(1, 1));
    const int y = uc.y() < alan.center().y()
                      ? std::max(alan.top(), simgeYeri.bottom()) + 6 - kenar
                      : std::min(alan.bottom(), simgeYeri.top()) - 6 + kenar - panel_->height();
    panel_->move(x, y);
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
        ressam.scale(boy / 16.0, boy / 16.0);
        const QColor ton = Tema::renk(sabitBronzRengi);
        ressam.setPen(QPen(ton, 2, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
        ressam.drawLine(QPointF(4, 1.5), QPointF(4, 11));
        ressam.drawLine(QPointF(11.3, 1.2), QPointF(5, 7.2));
        ressam.drawLine(QPointF(6.6, 5.4), QPointF(11.6, 11.2));
        ressam.fillRect(QRectF(3, 13, 10, 1.8), ton);
        if (uyari) {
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
