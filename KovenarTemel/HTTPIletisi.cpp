/*
 * Holds the parts of an HTTP message that need no connection: the request with its header, path
 * and query lookups, and the checks for header names and values. Header names are stored in lower
 * case, and baslik() lowers its argument to match.
 */
#include "KovenarTemel/HTTPIletisi.h"

#include "KovenarTemel/Metin.h"

#include <algorithm>

namespace kovenar {

namespace {

bool onaltilik(char16_t c)
{
    return (c >= u'0' && c <= u'9') || (c >= u'a' && c <= u'f') || (c >= u'A' && c <= u'F');
}

// Refuses a broken escape such as "%4" or "%zz" instead of letting it through. The search jumps
// over each whole escape, so "%2541" is decoded once, to "%41". A plus sign stays a plus sign.
std::optional<QString> yuzdeCoz(QStringView metin)
{
    for (qsizetype i = metin.indexOf(u'%'); i >= 0; i = metin.indexOf(u'%', i + 3)) {
        if (i + 2 >= metin.size() || !onaltilik(metin[i + 1].unicode()) || !onaltilik(metin[i + 2].unicode()))
            return std::nullopt;
    }
    return QString::fromUtf8(QByteArray::fromPercentEncoding(metin.toUtf8()));
}

} // namespace

GovdeDurumu GovdeDurumu::veri(QByteArray bayt)
{
    if (bayt.isEmpty())
        return {};
    return {Tur::veri, std::move(bayt)};
}

HTTPIstegi::HTTPIstegi(QStringView yontem_, QString hedef_, const QMap<QString, QString>& basliklar_,
                       GovdeDurumu govde_)
    : yontem(yontem_.toString().toUpper())
    , hedef(std::move(hedef_))
    , govde(std::move(govde_))
{
    // If two names differ only in case, the one later in the map's order wins.
    for (auto b = basliklar_.begin(); b != basliklar_.end(); ++b)
        basliklar.insert(b.key().toLower(), b.value());
}

std::optional<QString> HTTPIstegi::baslik(QStringView ad) const
{
    const auto bulunan = basliklar.find(ad.toString().toLower());
    return bulunan == basliklar.end() ? std::nullopt : std::optional(*bulunan);
}

QString HTTPIstegi::yol() const
{
    return yalinYol(hedef);
}

// The first of several equal names counts, and a name without "=" gets an empty value:
// "/a?x=1&x=2&y#z" gives x as "1" and y as empty. One broken escape empties the whole result.
QMap<QString, QString> HTTPIstegi::sorgu() const
{
    const QStringView adres = QStringView(hedef).left(hedef.indexOf(u'#'));
    const qsizetype soru = adres.indexOf(u'?');
    QMap<QString, QString> sonuc;
    if (soru < 0)
        return sonuc;
    for (const QStringView oge : adres.mid(soru + 1).split(u'&', Qt::SkipEmptyParts)) {
        const qsizetype esit = oge.indexOf(u'=');
        const auto ad = yuzdeCoz(oge.left(esit));
        const auto deger = yuzdeCoz(esit < 0 ? QStringView() : oge.mid(esit + 1));
        if (!ad || !deger)
            return {};
        if (!sonuc.contains(*ad))
            sonuc.insert(*ad, *deger);
    }
    return sonuc;
}

QString yalinYol(QStringView hedef)
{
    // Without a "?" the index is -1, and left() then returns the whole text.
    return hedef.left(hedef.indexOf(u'?')).toString();
}

bool baslikAdiGecerli(QByteArrayView ad)
{
    return !ad.isEmpty() && std::all_of(ad.begin(), ad.end(), [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
               QByteArrayView("!#$%&'*+-.^_`|~").contains(c);
    });
}

bool baslikDegeriGecerli(QByteArrayView deger)
{
    // A line break would end the header early and start another one.
    return !deger.contains('\r') && !deger.contains('\n') && !deger.contains('\0');
}

} // namespace kovenar
