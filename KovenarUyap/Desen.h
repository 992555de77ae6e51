#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QRegularExpression>

namespace kovenar::uyap {

// A pattern compiled from a fixed text. Letters match without regard to case, the four Turkish "i" as one,
// and the classes know Unicode ("\s" finds the no-break space). Keep it as a constant.
class Desen
{
public:
    explicit Desen(const QString& metin);

    bool bulur(const QString& metin) const;
    const QRegularExpression& ifade() const { return ifade_; }

private:
    QRegularExpression ifade_;
};

} // namespace kovenar::uyap
