#pragma once

#include <QProxyStyle>

namespace kovenar::arayuz {

// Draws what the style sheet cannot: tick boxes, radio buttons and the frame of the keyboard focus.
class KitStili : public QProxyStyle
{
    Q_OBJECT
public:
    KitStili();

    using QProxyStyle::polish;
    void polish(QWidget* parca) override;
    int pixelMetric(PixelMetric olcu, const QStyleOption* secenek, const QWidget* parca) const override;
    int styleHint(StyleHint ipucu, const QStyleOption* secenek, const QWidget* parca,
                  QStyleHintReturn* yanit) const override;
    void drawPrimitive(PrimitiveElement oge, const QStyleOption* secenek, QPainter* ressam,
                       const QWidget* parca) const override;
    void drawControl(ControlElement oge, const QStyleOption* secenek, QPainter* ressam,
                     const QWidget* parca) const override;
};

} // namespace kovenar::arayuz
