#pragma once

#include "KovenarTemel/Http/HTTPIletisi.h"

#include <QString>

namespace kovenar::deneme {

// Google's and Apple's sign-in pages, on which the user has said yes at once. Nothing for other requests.
std::optional<HTTPYaniti> saglayiciSayfasi(const HTTPIstegi& istek);
// The "giris.json" that leads to them.
QByteArray saglayiciAyarlari(const QString& kok);

} // namespace kovenar::deneme
