#pragma once

#include "KovenarTemel/Metin/Metin.h"

class QWidget;

namespace kovenar::arayuz {

// What the lawyer is told when a filing ends with an error.
struct GonderimSorunu
{
    QString ileti;
    // The court may have the document all the same.
    bool belirsiz = false;

    static GonderimSorunu hatadan(const std::exception& hata);
    QWidget* gorunum() const;
    bool operator==(const GonderimSorunu&) const = default;
};

} // namespace kovenar::arayuz
