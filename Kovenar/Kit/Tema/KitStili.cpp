/*
 * Paints tick boxes, radio buttons and the focus ring over the Fusion style. Qt asks pixelMetric
 * and styleHint for sizes and habits, then calls drawPrimitive or drawControl with a rectangle to
 * fill, so the numbers of both halves must agree. Whatever isn't handled here goes on to the base
 * style.
 */
#include "Kovenar/Kit/Tema/KitStili.h"

#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Saydamlik.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QFocusFrame>
#include <QMenu>
#include <QPainter>
#include <QStyleOption>

namespace kovenar::arayuz {

namespace {

constexpr int halkaKalinligi = 2;
constexpr int halkaUzakligi = 2;

void kutuCiz(QPainter* ressam, QRectF alan, QStyle::State durum, bool yuvarlak)
{
    // The painter belongs to the caller, so its opacity, pen and brush are put back at the end.
    ressam->save();
    ressam->setRenderHint(QPainter::Antialiasing);
    const bool secili = durum & (QStyle::State_On | QStyle::State_NoChange);
    if (!(durum & QStyle::State_Enabled))
        ressam->setOpacity(0.45);
    ressam->setPen(QPen(Tema::renk(secili ? seciliSecenekKenari : secenekKenari), 1));
    ressam->setBrush(Tema::renk(secili ? sabitMarkaRengi : kartRengi));
    alan.adjust(0.5, 0.5, -0.5, -0.5);
    const double yaricap = yuvarlak ? alan.width() / 2 : 3.5;
    ressam->drawRoundedRect(alan, yaricap, yaricap);
    const QColor beyaz = Tema::renk(beyazRenk);
    if (secili && yuvarlak) {
        ressam->setPen(Qt::NoPen);
        ressam->setBrush(beyaz);
        ressam->drawEllipse(alan.center(), 3, 3);
    } else if (secili) {
        // Undoes the inset, so that the marks count from the box's true corner. Their coordinates
        // suit the 16 pixels that pixelMetric returns: the dash at 8 lies in the middle.
        const QPointF o = alan.topLeft() - QPointF(0.5, 0.5);
        const QPointF imler[] = {o + QPointF(4, 8.25), o + QPointF(6.75, 11), o + QPointF(12, 5.25)};
        const QPointF cizgi[] = {o + QPointF(4.5, 8), o + QPointF(11.5, 8)};
        ressam->setPen(QPen(beyaz, 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        if (durum & QStyle::State_NoChange)
            ressam->drawPolyline(cizgi, 2);
        else
            ressam->drawPolyline(imler, 3);
    }
    ressam->restore();
}

} // namespace

KitStili::KitStili()
    : QProxyStyle(u"Fusion"_s)
{}

void KitStili::polish(QWidget* parca)
{
    QProxyStyle::polish(parca);
    // Menus and lists that pop up have round corners.
    if (qobject_cast<QMenu*>(parca) || parca->inherits("QComboBoxPrivateContainer")) {
        parca->setWindowFlag(Qt::FramelessWindowHint);
        koseleriYuvarla(parca, 8);
    }
}

int KitStili::pixelMetric(PixelMetric olcu, const QStyleOption* secenek, const QWidget* parca) const
{
    switch (olcu) {
    case PM_FocusFrameHMargin:
    case PM_FocusFrameVMargin: {
        // The widget passed in is the frame, not the control it surrounds. Ring 2 and gap 2 give 4
        // on each side; a ring drawn inside needs no room. drawControl must use the same margin.
        const auto* cerceve = qobject_cast<const QFocusFrame*>(parca);
        return cerceve && OdakHalkasi::iceride(cerceve->widget()) ? 0 : halkaKalinligi + halkaUzakligi;
    }
    case PM_IndicatorWidth:
    case PM_IndicatorHeight:
    case PM_ExclusiveIndicatorWidth:
    case PM_ExclusiveIndicatorHeight:
        return 16;
    case PM_CheckBoxLabelSpacing:
    case PM_RadioButtonLabelSpacing:
        return 7;
    case PM_SmallIconSize:
    case PM_ListViewIconSize:
        return 16;
    case PM_ScrollBarExtent:
        return 10;
    case PM_MenuVMargin:
    case PM_MenuHMargin:
        return 4;
    default:
        return QProxyStyle::pixelMetric(olcu, secenek, parca);
    }
}

int KitStili::styleHint(StyleHint ipucu, const QStyleOption* secenek, const QWidget* parca,
                        QStyleHintReturn* yanit) const
{
    switch (ipucu) {
    // Otherwise a control could cover a ring that is drawn inside it.
    case SH_FocusFrame_AboveWidget:
        return 1;
    // Without a mask the round ends of the ring stay whole.
    case SH_FocusFrame_Mask:
    case SH_ComboBox_Popup:
    case SH_EtchDisabledText:
    case SH_DialogButtonBox_ButtonsHaveIcons:
        return 0;
    default:
        return QProxyStyle::styleHint(ipucu, secenek, parca, yanit);
    }
}

void KitStili::drawPrimitive(PrimitiveElement oge, const QStyleOption* secenek, QPainter* ressam,
                             const QWidget* parca) const
{
    switch (oge) {
    case PE_FrameFocusRect:
        // The focus frame in drawControl takes the place of this rectangle.
        return;
    case PE_IndicatorCheckBox:
    case PE_IndicatorItemViewItemCheck:
        return kutuCiz(ressam, secenek->rect, secenek->state, false);
    case PE_IndicatorRadioButton:
        return kutuCiz(ressam, secenek->rect, secenek->state, true);
    default:
        QProxyStyle::drawPrimitive(oge, secenek, ressam, parca);
    }
}

void KitStili::drawControl(ControlElement oge, const QStyleOption* secenek, QPainter* ressam,
                           const QWidget* parca) const
{
    const auto* cerceve = qobject_cast<const QFocusFrame*>(parca);
    if (oge != CE_FocusFrame || !cerceve || !cerceve->widget())
        return QProxyStyle::drawControl(oge, secenek, ressam, parca);
    const int pay = OdakHalkasi::iceride(cerceve->widget()) ? 0 : halkaKalinligi + halkaUzakligi;
    // The radius is that of the line's middle, 1 inside the frame's edge like the rectangle below.
    // A control with radius 6 gets 6 + 4 - 1 = 9, or 5 when the ring is inside.
    const double yaricap = OdakHalkasi::yaricap(cerceve->widget()) + pay - halkaKalinligi / 2.0;
    ressam->setRenderHint(QPainter::Antialiasing);
    ressam->setPen(QPen(Tema::renk(altinRengi), halkaKalinligi));
    ressam->setBrush(Qt::NoBrush);
    ressam->drawRoundedRect(QRectF(secenek->rect).adjusted(1, 1, -1, -1), yaricap, yaricap);
}

} // namespace kovenar::arayuz
