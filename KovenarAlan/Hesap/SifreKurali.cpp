/*
 * Checks new passwords and the form of e-mail addresses. `denetle` reports only the first rule
 * broken, in the order of its checks.
 */
#include "KovenarAlan/Hesap/SifreKurali.h"

#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QRegularExpression>

namespace kovenar::SifreKurali {

QString kuralMetni()
{
    return u"Şifre en az 8 karakter olmalı; en az bir harf ve bir rakam içermeli."_s;
}

std::optional<QString> denetle(const QString& sifre)
{
    static const QRegularExpression harf(u"[\\p{L}\\p{M}]"_s);
    static const QRegularExpression rakam(u"\\p{Nd}"_s);
    if (gorunurUzunluk(sifre) < enAzUzunluk)
        return kuralMetni();
    // Counts UTF-8 bytes: 36 two-byte letters such as ş just fit, a 37th does not.
    if (sifre.toUtf8().size() > 72)
        return u"Şifre çok uzun (en fazla 72 karakter)."_s;
    if (!sifre.contains(harf) || !sifre.contains(rakam))
        return kuralMetni();
    // front() and back() need a text that is not empty; the letter and digit check above ensures
    // it.
    if (sifre.front().isSpace() || sifre.back().isSpace())
        return u"Şifre boşlukla başlayamaz veya bitemez."_s;
    return std::nullopt;
}

bool epostaGecerli(const QString& eposta)
{
    // One line break at the end is let through.
    static const QRegularExpression kural(uR"(\A[^\t\n\f\r\p{Z}@]+@[^\t\n\f\r\p{Z}@]+\.)"
                                          uR"([^\t\n\f\r\p{Z}@]{2,}(?:\r\n|\r|\n)?\z)"_s);
    return eposta.contains(kural);
}

} // namespace kovenar::SifreKurali
