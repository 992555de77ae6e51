#pragma once

class QWidget;

namespace kovenar::arayuz {

class TakvimModeli;

// The page's left column: a new event, the small month, the calendars, the subscription and the keys.
QWidget* takvimKenarCubugu(TakvimModeli& model);

} // namespace kovenar::arayuz
