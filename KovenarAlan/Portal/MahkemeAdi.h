#pragma once

#include <QString>

// The names of courts, however lawyers write them: "ANKARA 7.ASLIYE HUKUK MAHKEMESİ SAYIN HAKİMLİĞİ'NE" is
// the portal's "Ankara 7. Asliye Hukuk Mahkemesi".
namespace kovenar::MahkemeAdi {

// Without what only addresses the court: "Sayın", "T.C.", and the dative with all that follows it.
QString hitapsiz(const QString& ad);
bool ayniMi(const QString& a, const QString& b);
// Whether the court may be one of this type: "Sulh Ceza Hâkimliği", "Bölge Adliye Mah. Hukuk Dairesi". Also
// with the court's number: "7. Asliye Hukuk Mahkemesi".
bool turundenMi(const QString& mahkeme, const QString& birimTuru);
// An enforcement office, which is no court.
bool icraDairesiMi(const QString& ad);

} // namespace kovenar::MahkemeAdi
