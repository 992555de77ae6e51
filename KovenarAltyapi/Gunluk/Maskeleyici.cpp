/*
 * Replaces secrets and personal data in a text with placeholders. The known secrets are replaced
 * literally first; then the pattern rules run in their listed order, each on what the one before
 * has left.
 */
#include "KovenarAltyapi/Gunluk/Maskeleyici.h"

#include "KovenarTemel/Metin/GecerliMetin.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::altyapi {

namespace {

// `harfBoyu` true means that case matters. `kosul` names a character without which the pattern
// cannot match, so that the search can be skipped.
Maskeleyici::Kural kural(const QString& desen, const QString& sablon, bool harfBoyu = true,
                         std::optional<QChar> kosul = std::nullopt)
{
    // Without Unicode properties "\b" ends inside "şifre".
    QRegularExpression::PatternOptions secenekler = QRegularExpression::UseUnicodePropertiesOption;
    secenekler.setFlag(QRegularExpression::CaseInsensitiveOption, !harfBoyu);
    QRegularExpression ifade(desen, secenekler);
    ifade.optimize();
    return {ifade, sablon, kosul};
}

} // namespace

const QList<Maskeleyici::Kural>& Maskeleyici::varsayilanKurallar()
{
    // The order counts: were the rule for long numbers to run before the IBAN rule, it would turn
    // "TR" with 24 digits into "TR[sayı]". Rules with \1 keep the captured part, so "pin=1234"
    // becomes "pin=[gizli]". The digit rules look at both neighbours and so take whole runs only:
    // 11 digits give "[tc]", 10 or at least 12 give "[sayı]". A phone number needs a separator
    // after its first group; "5321234567" therefore falls to the rule for 10 digits.
    static const QList<Kural> kurallar{
        kural(uR"rx(Bearer\s+[A-Za-z0-9._~+/=-]+)rx"_s, u"Bearer [jeton]"_s, false),
        kural(uR"rx(eyJ[A-Za-z0-9_-]{8,}\.[A-Za-z0-9_-]{8,}\.[A-Za-z0-9_-]{8,})rx"_s, u"[jeton]"_s),
        kural(uR"rx(\b[0-9a-f]{32,}\b)rx"_s, u"[anahtar]"_s, false),
        kural(
            uR"rx(\b(jsessionid|session_?id|access_?token|refresh_?token|token|sifre|şifre|parola|password|pin|cookie|set-cookie)(["']?\s*[=:]\s*["']?)[^\s&;,"'}]+)rx"_s,
            u"\\1\\2[gizli]"_s, false),
        kural(uR"rx(\bTR[ -]?\d{2}(?:[ -]?\d){22}(?!\d))rx"_s, u"[iban]"_s, false),
        kural(uR"rx([A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,})rx"_s, u"[eposta]"_s, true, u'@'),
        kural(uR"rx((?<!\d)(?:\+?90[ -]?)?0?5\d{2}[ -]\d{3}[ -]?\d{2}[ -]?\d{2}(?!\d))rx"_s, u"[telefon]"_s),
        kural(uR"rx((?<!\d)\d{11}(?!\d))rx"_s, u"[tc]"_s),
        kural(uR"rx((?<!\d)\d{10}(?!\d)|(?<!\d)\d{12,}(?!\d))rx"_s, u"[sayı]"_s),
        kural(uR"rx((?<![\d/])(?:19|20)\d{2} ?/ ?\d{1,7}(?![\d/]))rx"_s, u"[dosya-no]"_s),
        kural(uR"rx(([A-Za-z]:\\Users\\)[^\\/\r\n'"():]+)rx"_s, u"\\1[kullanıcı]"_s, false),
        kural(uR"rx((/Users/|/home/)[^/\s'"():]+)rx"_s, u"\\1[kullanıcı]"_s),
    };
    return kurallar;
}

QString Maskeleyici::maskele(QString metin, const QStringList& gizliler) const
{
    for (const QString& gizli : gizliler) {
        // Replacing a very short secret would tear up ordinary words and numbers that happen to
        // contain it.
        if (gorunurUzunluk(gizli) >= enKisaGizli)
            metin.replace(gizli, u"[gizli]"_s);
    }
    // QRegularExpression finds no match in invalid UTF-16, so a single broken character would
    // switch off all the rules below.
    metin = gecerliMetin(std::move(metin));
    for (const auto& [desen, sablon, kosul] : varsayilanKurallar()) {
        // For the mail rule this means that a text without "@" costs only a search for one
        // character.
        if (!kosul || metin.contains(*kosul))
            metin.replace(desen, sablon);
    }
    return metin;
}

} // namespace kovenar::altyapi
