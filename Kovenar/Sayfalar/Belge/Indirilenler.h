#pragma once

#include "KovenarAlan/Tebligat/UetsParcaIcerigi.h"

// Files under names that came from outside. A name never chooses its folder, and nothing is overwritten.
namespace kovenar::arayuz {

// Without what a file name cannot or should not hold; at most 120 characters, and maybe none.
QString dosyaAdiTemizle(const QString& ad);
// The 1 to 10 ASCII letters or digits behind the last dot; empty when the name ends otherwise.
QString dosyaUzantisi(const QString& ad);
// The better of the two names, cleaned, with the extension of `icerikTuru` when it has none. Never empty.
QString kayitAdi(const std::optional<QString>& dosyaAdi, const QString& onerilenAd,
                 const QString& icerikTuru);

// Writes a new file into the folder, "ad (2).pdf" when "ad.pdf" is there, and gives its path. The name is
// cleaned and cut to 255 bytes. Throws KovenarHatasi, and leaves nothing behind then. From any thread.
QString yeniDosyaYaz(const QString& klasor, const QString& ad, const QByteArray& veri);
// The same in the user's Downloads folder.
QString indirilenlereKaydet(const UetsParcaIcerigi& belge, const QString& onerilenAd);

} // namespace kovenar::arayuz
