/*
 * Takes a file name from a header: the starred, percent-decoded form wins over the plain one, and
 * either loses its folders and control characters.
 */
#include "KovenarUyap/WebOturumu/YerlesimAdi.h"

#include "KovenarTemel/Metin/YuzdeKodlama.h"
#include "KovenarUyap/Desen.h"

#include <QStringDecoder>

#include <algorithm>

namespace kovenar::uyap {

namespace {

// A page gets every byte of a header as a character.
QString utf8den(const QString& baytlar)
{
    // toLatin1 can't hold characters above 0xFF, so a text with one stays as it came.
    const bool tekBaytli = std::ranges::all_of(baytlar, [](QChar c) { return c.unicode() <= 0xFF; });
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString metin = utf8(baytlar.toLatin1());
    return tekBaytli && !utf8.hasError() ? metin : baytlar;
}

} // namespace

QString yerlesimAdi(const SayfaYaniti& yanit)
{
    static const Desen kodlu(uR"(filename\*\s*=\s*[\w-]*'[^']*'([^;]+))"_s);
    // (?|...) makes the quoted and the bare form both group 1.
    static const Desen duz(uR"re(filename\s*=\s*(?|"([^"]*)"|([^;]*)))re"_s);
    // Greedy up to the last slash: "a/b\c.pdf" becomes "c.pdf".
    static const Desen atilan(uR"((?s)\A.*[/\\]|\p{Cc})"_s);
    const QString yerlesim = yanit.basliklar.value(u"content-disposition"_s);
    QString ad = yuzdeCoz(kodlu.ifade().match(yerlesim).captured(1));
    if (ad.isEmpty())
        ad = utf8den(duz.ifade().match(yerlesim).captured(1));
    return ad.remove(atilan.ifade());
}

} // namespace kovenar::uyap
