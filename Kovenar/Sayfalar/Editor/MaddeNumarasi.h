#pragma once

#include <QString>

#include <optional>

class QTextBlock;

namespace kovenar::arayuz {

// The number or bullet that a list's item has in its text. "3. Asliye Hukuk Mahkemesi" is no item unless a
// "2." stands above it.
struct MaddeNumarasi
{
    qsizetype boy = 0; // with the blanks around it
    QString sonraki;

    static std::optional<MaddeNumarasi> oku(const QTextBlock& paragraf);
};

} // namespace kovenar::arayuz
