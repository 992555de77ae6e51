#pragma once

#include "KovenarTemel/Metin/Metin.h"

namespace kovenar::arayuz {

// So many random bytes as base64url.
QString rastgeleDizgi(int bayt);
// What a provider is told of a nonce, whose text goes to the account server only.
QString nonceOzeti(const QString& nonce);
// The PKCE challenge (S256) of a code verifier.
QString kodSinamasi(const QString& dogrulayici);

} // namespace kovenar::arayuz
