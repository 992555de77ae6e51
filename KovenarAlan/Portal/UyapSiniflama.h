#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"

#include <functional>

namespace kovenar::UyapSiniflama {

// Whether one of the portal's own paths only reads.
using OkumaYolu = std::function<bool(const QString& portalYolu)>;

// What a local request does to the portals, from its path (a query may follow) and its body: a query that
// costs money is a write, and so is everything that the pass-through route sends elsewhere than to an
// `okumaYolu`. Without that, only a write's words and methods tell.
UcSinifi sinifla(const QString& yol, const JSONDegeri& govde = {}, const OkumaYolu& okumaYolu = {});

// Whether a local request may change something at the portals: then it is never repeated, and its lost
// answer is told as uncertain. What the pass-through route posts reads only where the path is an `okumaYolu`.
bool degistirebilir(const QString& yol, const JSONDegeri& govde, const OkumaYolu& okumaYolu);

// Whether an address holds a word that marks a write, however it is spelled: also percent-encoded, once or
// more, or with tabs and line breaks inside, which browsers drop.
bool yazmaMi(const QString& adres);

// Whether the portal takes money for this kind of asset query, and whether a local request asks for one.
bool ucretliMi(const QString& tip);
bool ucretliSorguMu(const QString& yol, const JSONDegeri& govde);

} // namespace kovenar::UyapSiniflama
