#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QTextDocument>

namespace kovenar::arayuz {

// The text of a body, header or footer, set up so that its lines break alike at every magnification.
class UdfMetni : public QTextDocument
{
public:
    UdfMetni();

    // Replaces the text; there is nothing to undo afterwards.
    void yukle(const QList<uyap::UdfBlok>& bloklar, const uyap::UdfSayfa& sayfa);
    // Between the page's margins, in points.
    double genislik() const { return genislik_; }
    // In units, as far as it is known. size() would lay out all of the text at once.
    double bilinenBoy() const { return bilinenBoy_; }

    // Margins as far as they leave room for a text, in points.
    static QMarginsF kenarlar(const uyap::UdfSayfa& sayfa);

private:
    double genislik_ = 0;
    double bilinenBoy_ = 0;
};

} // namespace kovenar::arayuz
