#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

class QMimeData;

// What comes from the clipboard or is dropped, as blocks that a document can hold.
namespace kovenar::arayuz::Yapistirma {

bool alinirMi(const QMimeData& veri);

struct Alinan
{
    // Nothing when it is to be taken as plain text.
    QList<uyap::UdfBlok> bloklar;
    // An image was only named by its address.
    bool gorselKaldi = false;
};
// Images come at most `genislik` points wide, and a web page's text in the colour and typeface of `yazi`.
Alinan al(const QMimeData& veri, double genislik, const uyap::UdfRun& yazi);

} // namespace kovenar::arayuz::Yapistirma
