#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QStringList>

namespace kovenar::deneme {

// A query as the stand-in's search reads it: each word matches the words that begin like it.
class MetinArama
{
public:
    explicit MetinArama(const QString& sorgu);

    // The share of the query's words that the text has; 1 for an empty query.
    double uyum(const QString& metin) const;
    // The text around its first hit, with the hits between <m> and </m>.
    QString ozet(const QString& metin) const;

private:
    bool tutar(const QString& kelime) const;

    QStringList kokler_;
};

} // namespace kovenar::deneme
