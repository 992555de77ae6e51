/*
 * Splits a typed reference such as "TBK 49" into law and article. The pattern is anchored at both
 * ends, so a longer sentence that merely contains a reference gives nothing.
 */
#include "KovenarAlan/Kaynak/MaddeIfadesi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QRegularExpression>

namespace kovenar {

std::optional<MaddeIfadesi> MaddeIfadesi::coz(const QString& metin)
{
    // A law's number takes all its digits: "6098" is not article 8 of law 609.
    static const QRegularExpression desen(
        uR"(^\s*([A-Za-zÇĞİÖŞÜçğıöşü]{2,8}|\d{3,5}(?!\d))(?:\s*sayılı(?:\s*kanun)?)?\s*+(?:m(?:adde|d)?\.?)?)"
        uR"(\s*(\d{1,4}(?:/[a-zçğıöşü]|\s*/\s*[A-Za-z])?)\s*$)"_s,
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption);
    const auto eslesme = desen.match(metin);
    if (!eslesme.hasMatch())
        return std::nullopt;
    // Blanks around the slash are dropped: "68 / a" becomes "68/a".
    return MaddeIfadesi{eslesme.captured(1), eslesme.captured(2).simplified().remove(u' ')};
}

} // namespace kovenar
