#pragma once

#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Metin.h"

#include <optional>

namespace kovenar::imza {

using OzetAlgoritmasi = OzetTuru;

constexpr OzetAlgoritmasi ozetAlgoritmalari[] = {OzetAlgoritmasi::sha256, OzetAlgoritmasi::sha1,
                                                 OzetAlgoritmasi::sha384, OzetAlgoritmasi::sha512};

// From exactly "sha256" and so on.
std::optional<OzetAlgoritmasi> ozetAlgoritmasi(QStringView ad);

QStringView ozetOid(OzetAlgoritmasi algoritma);
// The RSA signature algorithm over this digest.
QStringView imzaOid(OzetAlgoritmasi algoritma);

// What the card signs for a signature over the data: the digest with its algorithm, as DER.
QByteArray digestInfo(OzetAlgoritmasi algoritma, QByteArrayView veri);
QByteArray ozettenDigestInfo(OzetAlgoritmasi algoritma, QByteArrayView ozet);

} // namespace kovenar::imza
