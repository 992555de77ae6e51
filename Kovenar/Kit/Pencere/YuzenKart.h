#pragma once

#include <QMargins>

class QWidget;

namespace kovenar::arayuz {

// The card that a window without a frame shows, and its shadow, where the desktop lets windows be
// translucent. Otherwise the window is cut to the card.
class YuzenKart
{
public:
    // Made with the window, before it is shown.
    explicit YuzenKart(QWidget* pencere);

    // The room that the shadow takes around the card: the margins of the window's layout.
    QMargins pay() const;
    // From the window's paintEvent.
    void ciz() const;

private:
    QWidget* pencere_;
    bool golgeli_;
};

} // namespace kovenar::arayuz
