#pragma once

namespace kovenar::arayuz {

// Tells screen readers which labels are headings.
void erisilebilirligiKur();

} // namespace kovenar::arayuz
