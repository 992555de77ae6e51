#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QTextFormat>

namespace kovenar::arayuz {

// Text is laid out at two units a point and the view scales it back: Qt's fonts have whole pixel sizes, and
// 10.5 points must not become 11.
inline constexpr double udfBirimi = 2;

// A document's attributes as Qt's formats, and back. A format keeps the file's own values beside what is
// drawn, so that nothing is rounded, limited or substituted on the way: whoever signs a text must have seen
// it, so white, tiny and far indented text is drawn dark, larger and on the sheet. Each sets all of its
// properties and may be merged over another.
namespace UdfBicimi {

inline constexpr double varsayilanSekme = 36;

// Without the run's text and image.
QTextCharFormat karakter(const uyap::UdfRun& run);
uyap::UdfRun run(const QTextCharFormat& bicim);
std::optional<uyap::UdfOge> asil(const QTextCharFormat& bicim);
// Only the size.
QTextCharFormat punto(double punto);

// Without the paragraph's runs. `genislik`: the room between the margins there, in points.
QTextBlockFormat blok(const uyap::UdfParagraf& paragraf, double genislik);
double genislik(const QTextBlockFormat& bicim);
uyap::UdfParagraf paragraf(const QTextBlockFormat& bicim);
// For a further paragraph of the same look.
uyap::UdfParagraf devami(const QTextBlockFormat& bicim);

// Qt needs a block before, between and after tables, where the document may have no paragraph.
QTextBlockFormat dolgu(double genislik, const uyap::UdfParagraf& paragraf = {});
bool dolguMu(const QTextBlockFormat& bicim);

// Without the table's cells. `paylar`: each column's share of the width.
QTextTableFormat cerceve(const uyap::UdfTablo& tablo, const QList<double>& paylar);
uyap::UdfTablo tablo(const QTextTableFormat& bicim);

// What a length from a file may be on the screen, in units.
double uzunluk(double punto, double enAz = 0, double enCok = 800);

} // namespace UdfBicimi

} // namespace kovenar::arayuz
