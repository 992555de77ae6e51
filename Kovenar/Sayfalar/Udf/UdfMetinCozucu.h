#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QTextCursor>

class QTextDocument;

namespace kovenar::arayuz {

// A document's blocks as editable text, and back. What goes in comes out again, except that neighbouring
// runs of one format become one.
namespace UdfMetinCozucu {

// The columns of the grid that all rows fit into.
qint64 sutunSayisi(const uyap::UdfTablo& tablo);
// The same text and images without tables and formats, in paragraphs of moderate length.
QList<uyap::UdfBlok> yalin(const QList<uyap::UdfBlok>& bloklar);

// With blanks where Qt would begin a paragraph or a frame.
QString tekParagraf(QString metin);
// Takes the selection's place, as one step of undo. Images are drawn at most `genislik` points wide.
void ekle(QTextCursor& imlec, const QList<uyap::UdfBlok>& bloklar, double genislik);

QList<uyap::UdfBlok> bloklar(const QTextDocument& metin);
QList<uyap::UdfBlok> secilenBloklar(const QTextCursor& secim);

// A line for each paragraph and table row, with tabs between cells.
QString duzMetin(const QList<uyap::UdfBlok>& bloklar);

} // namespace UdfMetinCozucu

} // namespace kovenar::arayuz
