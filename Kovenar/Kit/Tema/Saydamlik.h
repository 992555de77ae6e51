#pragma once

class QWidget;

namespace kovenar::arayuz {

// Do translucent windows show what lies below them? Without a compositing manager they stand in a black box.
bool saydamPencereOlur();

// A frameless window with round corners: translucent, or else cut to that shape.
void koseleriYuvarla(QWidget* pencere, int yaricap);

} // namespace kovenar::arayuz
