#pragma once

class QSize;
class QWidget;

namespace kovenar::arayuz {

// Gives a new window its size, or less on a small screen, in the middle of the screen.
void ortayaYerlestir(QWidget* pencere, QSize boyut);

} // namespace kovenar::arayuz
