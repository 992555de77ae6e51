#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"

namespace kovenar::UyapSiniflama {

// What a local request does to the portals, from its path (a query may follow) and, for the pass-through
// route, its body.
UcSinifi sinifla(const QString& yol, const JSONDegeri& govde = {});

// Whether an address holds a word that marks a write, however it is spelled: also percent-encoded, once or
// more, or with tabs and line breaks inside, which browsers drop.
bool yazmaMi(const QString& adres);

// Whether the portal takes money for this kind of asset query, and whether a local request asks for one.
bool ucretliMi(const QString& tip);
bool ucretliSorguMu(const QString& yol, const JSONDegeri& govde);

} // namespace kovenar::UyapSiniflama
