#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QTextCursor>

class QTextDocument;

namespace kovenar::arayuz {

// A document's blocks as editable text, and back. What goes in comes out again, except that neighbouring
// runs of one format become one.
namespace UdfMetinCozucu {

// Layout takes twice as long with every table inside a table.
inline constexpr int enCokDerinlik = 8;
inline constexpr qint64 enCokHucre = 20'000;

// False for tables too deep or too large to lay out. `derinlik`: the tables around the place they go to.
bool duzenlenebilirMi(const QList<uyap::UdfBlok>& bloklar, int derinlik = 0);
// The same paragraphs, one below the other.
QList<uyap::UdfBlok> tablosuz(const QList<uyap::UdfBlok>& bloklar);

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
