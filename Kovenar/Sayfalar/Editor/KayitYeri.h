#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QString>

namespace kovenar::arayuz {

struct ArayuzOrtami;
class BelgeEditoruModeli;

struct KayitYeri
{
    QString yol;
    QString gercekYol;
    // Why nothing may be saved there.
    std::optional<QString> engel;
};

// Asks where the document, or what `ek` calls it, is to be saved; nothing when she gave up.
Gorev<std::optional<KayitYeri>> kayitYeriIste(const ArayuzOrtami& ortam, const BelgeEditoruModeli& belge,
                                              QString baslik, QString ek);

} // namespace kovenar::arayuz
