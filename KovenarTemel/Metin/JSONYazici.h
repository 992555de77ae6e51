#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>

namespace kovenar {

// Writes JSON text token by token; commas, colons and brackets come from the caller through `isaret`.
class JSONYazici
{
public:
    void isaret(char c) { *yer(1) = c, son_ += 1; }
    void ham(QByteArrayView metin);
    void tamsayi(qint64 sayi);
    // Whole numbers below 1e21 without fraction or exponent, others in the shortest form that reads back.
    // False, with nothing written, for NaN and the infinities.
    [[nodiscard]] bool ondalik(double sayi);
    // In quotes. Escapes are short where JSON has a short one, else \u00xx in lower case; "/" stays plain.
    void metin(QStringView metin);

    QByteArray al();

private:
    // At least `adet` writable bytes behind what is written.
    char* yer(qsizetype adet);

    QByteArray tampon_;
    char* bas_ = nullptr;
    qsizetype son_ = 0;
};

} // namespace kovenar
