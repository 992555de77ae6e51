#pragma once

#include <QByteArray>

namespace kovenar::arayuz {

struct PdfYazilari
{
    QByteArray pdf;
    bool harfEksik = false;
};

// For drawing only. Qt's PDF library has no ğ, ş and İ for a font that a PDF names without holding it, and
// looks for no other; so the copy names one of ours. False in `harfEksik`: every such letter is drawn.
PdfYazilari yazilariTamamla(QByteArray pdf);

} // namespace kovenar::arayuz
