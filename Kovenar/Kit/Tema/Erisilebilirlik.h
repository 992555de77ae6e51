#pragma once

class QString;
class QWidget;

namespace kovenar::arayuz {

// Tells screen readers which labels are headings and which boxes are news.
void erisilebilirligiKur();

// Screen readers say what stands in a news box, or a label, whenever it appears. Returns it.
QWidget* haberOlsun(QWidget* kutu);
// The text of one that is on the screen has changed.
void haberVer(const QWidget* kutu);
void haberVer(const QString& soz);
// Tells a state, by its name or its text: news only where its region showed another one before.
QWidget* durumOlsun(QWidget* kutu);
// What a region shows anew with the same words was heard already.
void ayniHaberlerSussun(const QWidget* eski, const QWidget* yeni);

} // namespace kovenar::arayuz
