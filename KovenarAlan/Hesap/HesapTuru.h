#pragma once

#include "KovenarTemel/Metin/EnumAdlari.h"
#include "KovenarTemel/Metin/Metin.h"

namespace kovenar {

// The kind of account, chosen at sign-up.
enum class HesapTuru { vatandas, avukat, hakim, savci, arabulucu, bilirkisi };

template <>
inline constexpr auto enumAdlari<HesapTuru> =
    adlar(u"vatandas", u"avukat", u"hakim", u"savci", u"arabulucu", u"bilirkisi");

// For the user: name and one sentence.
QString hesapTuruAdi(HesapTuru tur);
QString hesapTuruAciklamasi(HesapTuru tur);

} // namespace kovenar
