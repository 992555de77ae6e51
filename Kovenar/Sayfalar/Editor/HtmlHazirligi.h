#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QString>

#include <optional>

namespace kovenar::arayuz {

// What stands before a list's item. It travels as the state of the item's paragraph.
struct MaddeImi
{
    enum class Tur { sayi, yok, im, kucukHarf, buyukHarf, kucukRoma, buyukRoma };

    Tur tur = Tur::sayi;
    int derinlik = 1;
    int sira = 1;

    int paketle() const;
    static std::optional<MaddeImi> ac(int paket);
    // With a blank behind it.
    QString metin() const;
};

struct HazirHtml
{
    QString html;
    // An image was named by its address, which nothing fetches.
    bool gorselKaldi = false;
    // An office program wrote it: a browser doesn't copy what names a page's maker.
    bool ofisten = false;
};

// Foreign HTML in the terms that Qt's reader understands: struck text as it knows it, items with their
// numbers in place of lists, no hidden text. Nothing when reading it would take too long.
std::optional<HazirHtml> htmlHazirla(const QString& html);

} // namespace kovenar::arayuz
