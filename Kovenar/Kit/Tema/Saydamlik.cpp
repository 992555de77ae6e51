#include "Kovenar/Kit/Tema/Saydamlik.h"

#include <QEvent>
#include <QGuiApplication>
#include <QWidget>

#include <cmath>
#include <cstdlib>
#include <memory>

#include <xcb/xcb.h>

namespace kovenar::arayuz {

namespace {

template <class Y>
auto sahipli(Y* yanit)
{
    return std::unique_ptr<Y, decltype(&std::free)>(yanit, &std::free);
}

class KoseKesici : public QObject
{
public:
    KoseKesici(QWidget* pencere, int yaricap)
        : QObject(pencere)
        , pencere_(pencere)
        , yaricap_(yaricap)
    {
        pencere->installEventFilter(this);
        kes();
    }

protected:
    bool eventFilter(QObject*, QEvent* olay) override
    {
        if (olay->type() == QEvent::Resize)
            kes();
        return false;
    }

private:
    void kes()
    {
        // Row by row: an elliptic region isn't the same above and below.
        const QRect alan = pencere_->rect();
        QRegion sekil(alan.adjusted(0, yaricap_, 0, -yaricap_));
        for (int y = 0; y < yaricap_; ++y) {
            const double uzaklik = yaricap_ - y - 0.5;
            const int pay = qRound(yaricap_ - std::sqrt(yaricap_ * yaricap_ - uzaklik * uzaklik));
            for (const int satir : {y, alan.height() - 1 - y})
                sekil += QRect(pay, satir, alan.width() - 2 * pay, 1);
        }
        pencere_->setMask(sekil);
    }

    QWidget* pencere_;
    int yaricap_;
};

} // namespace

bool saydamPencereOlur()
{
    const auto* x11 = QGuiApplication::platformName() == u"xcb"
                          ? qGuiApp->nativeInterface<QNativeInterface::QX11Application>()
                          : nullptr;
    if (!x11)
        return true;
    // The compositing manager owns this selection.
    constexpr std::string_view ad = "_NET_WM_CM_S0";
    auto* baglanti = x11->connection();
    const auto atom = sahipli(xcb_intern_atom_reply(
        baglanti, xcb_intern_atom(baglanti, false, uint16_t(ad.size()), ad.data()), nullptr));
    if (!atom)
        return false;
    const auto sahip = sahipli(
        xcb_get_selection_owner_reply(baglanti, xcb_get_selection_owner(baglanti, atom->atom), nullptr));
    return sahip && sahip->owner != XCB_NONE;
}

void koseleriYuvarla(QWidget* pencere, int yaricap)
{
    if (saydamPencereOlur())
        pencere->setAttribute(Qt::WA_TranslucentBackground);
    else if (pencere->mask().isEmpty())
        new KoseKesici(pencere, yaricap);
}

} // namespace kovenar::arayuz
