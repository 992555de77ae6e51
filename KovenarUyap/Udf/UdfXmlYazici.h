#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

namespace kovenar::uyap {

// Writes "content.xml": the whole text once, as one running text, and the layout beside it, pointing into the
// text by offset and length.
namespace UdfXmlYazici {

QString yaz(const UdfBelge& belge);

// What the file will say where it cannot hold a character: the format knows no emoji, for one. Whoever shows
// a document that is to be signed shows this. Line breaks stay U+2028.
UdfBelge yazilan(UdfBelge belge);
QString yazilan(const QString& metin);

// Lengths as the format writes them: two decimals at most.
QString sayi(double deger);

} // namespace UdfXmlYazici

} // namespace kovenar::uyap
