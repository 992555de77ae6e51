#pragma once

#include <QString>

namespace kovenar {

// The user's own folders for the program, after the XDG rules.
QString veriKlasoru();  // settings, sent drafts, archive
QString durumKlasoru(); // logs
// Closes them to the computer's other users, whoever made them.
void kullaniciKlasorleriniKapat();

// Makes the folder with its missing parents, all of them for the user alone; an existing one stays as it
// is. False with errno set when that fails.
bool klasorHazirla(const QString& yol);

} // namespace kovenar
