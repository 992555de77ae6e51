#pragma once

class QAccessibleEvent;

namespace kovenar::arayuz {

// Puts right what Qt tells screen readers.
void erisimOlaylariniDuzelt();

bool ekranOkunuyor();
void ekranOkuyucuyaIlet(QAccessibleEvent* olay);

} // namespace kovenar::arayuz
