#pragma once

#include <QWidget>

namespace kovenar::arayuz {

// A long text meant for reading: a serif face, wide lines, selectable. As high as its text.
QWidget* okumaMetni(const QString& metin, int boyut = 15);

// Behind a hit; the same in both appearances.
QColor vurguZemini();

// A search result's summary with its hits marked ("<m>…</m>"); at most so many lines, 0 for all.
QWidget* vurguluOzet(const QString& metin, int satir = 0);

} // namespace kovenar::arayuz
