#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QSet>

namespace kovenar::arayuz {

// What a text may cost to lay out. That happens on the main thread, and a file of a few kilobytes can ask for
// minutes of it: thousands of runs may name the same long text, and every table doubles what stands in it.
class DizgiButcesi
{
public:
    // In letters of plain text.
    static constexpr qint64 govde = 3'000'000;
    static constexpr qint64 bilgi = govde / 10; // a header or footer, which is laid out before the page shows

    explicit DizgiButcesi(qint64 harf = govde)
        : kalan_(harf)
    {}

    // False once the text is too much. `derinlik`: the tables around it.
    bool yeter(const QList<uyap::UdfBlok>& bloklar, int derinlik = 0);
    // A table's cells without what they hold; `derinlik` counts it too.
    bool izgara(qint64 hucreler, int derinlik);

private:
    bool harca(qint64 yuk, int derinlik);
    bool yeter(const uyap::UdfParagraf& paragraf, int derinlik);
    bool yeter(const uyap::UdfTablo& tablo, int derinlik);

    qint64 kalan_;
    double boy_ = 0; // in pixels, rather too many than too few
    QSet<QString> yazilar_;
};

} // namespace kovenar::arayuz
