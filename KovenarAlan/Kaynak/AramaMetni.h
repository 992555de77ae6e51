#pragma once

#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QStringList>

namespace kovenar {

// What the user typed into a search field, ready to be looked for; empty means everything.
inline QString aramaMetni(QStringView sorgu)
{
    return trKucuk(kenarBosluksuz(sorgu).toString());
}

// Whether the fields, one after the other, hold a text made by `aramaMetni`.
inline bool aramadaVar(const QString& aranan, const QStringList& alanlar)
{
    return trKucuk(alanlar.join(u' ')).contains(aranan);
}

} // namespace kovenar
