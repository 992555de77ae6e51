#pragma once

class QWidget;

namespace kovenar::arayuz {

// Tells screen readers which labels are headings and which boxes are news.
void erisilebilirligiKur();

// Screen readers say what stands in it whenever it appears. Call it before the widget holds anything, and
// give it no name: they would read its text twice.
void haberOlsun(QWidget* kutu);
// The text of one that is on the screen has changed.
void haberVer(QWidget* kutu);

} // namespace kovenar::arayuz
