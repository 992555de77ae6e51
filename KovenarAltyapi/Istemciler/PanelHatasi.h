#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar::altyapi {

// The error behind a refused answer of the maker's server; sign-in uses it too. The server's own code,
// message and status reach the caller unchanged.
KovenarHatasi hataEslestir(int durum, const JSONDegeri& govde);

} // namespace kovenar::altyapi
