#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portlar.h"

namespace kovenar::altyapi {

// This computer's token for the maker's server. None when nothing usable is stored or the vault cannot be
// read now: good for asking the server, not for deciding that the user has signed out.
std::optional<QString> cihazBelirteci(KasaPortu& kasa);

// The same for a call that the server answers to nobody in particular too: throws when the vault cannot be
// read now, since its answer would then say nothing of the reason.
std::optional<QString> okunanBelirtec(KasaPortu& kasa);

// What a call that needs the token throws without one.
KovenarHatasi hesapYok();
// The token, or why there is none: nobody is signed in, or the vault cannot be read now.
QString gerekliBelirtec(KasaPortu& kasa);

} // namespace kovenar::altyapi
