/*
 * Builds HTTP messages in one normal form and takes request targets apart. The request constructor
 * raises the method to upper case and lowers header names, and the lookup lowers the name it is
 * asked for, so code that fills the header map directly must use lower case too. The two header
 * checks are free functions working on raw bytes.
 */
#include "KovenarTemel/Http/HTTPIletisi.h"

#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include <algorithm>

namespace kovenar {

namespace {

// Two hexadecimal digits behind each "%".
bool kacislariTam(QStringView metin)
{
    // The search resumes three characters on, behind the escape: in "a%20b" it finds 1, then looks
    // from 4. A "%" at the very end leaves nothing to decode, hence the test for an empty result.
    for (qsizetype i = metin.indexOf(u'%'); i >= 0; i = metin.indexOf(u'%', i + 3)) {
        const auto bayt = onaltilikCoz(metin.mid(i + 1, 2));
        if (!bayt || bayt->isEmpty())
            return false;
    }
    return true;
}

} // namespace

GovdeDurumu GovdeDurumu::veri(QByteArray bayt)
{
    // No bytes become `yok`, so an empty body compares equal to an absent one.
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
    // Names that differ in case alone fall together. The map is walked in key order, capitals
    // first, so of "Host" and "host" the value of "host" stays.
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

QMap<QString, QString> HTTPIstegi::sorgu() const
{
    // The fragment goes first, so a "?" inside it starts no query: "/a?x=1#b?c" gives "x=1".
    // Without "#" the index is -1, for which left() returns the whole view.
    const QStringView adres = QStringView(hedef).left(hedef.indexOf(u'#'));
    const qsizetype soru = adres.indexOf(u'?');
    const QStringView sorgu = soru < 0 ? QStringView() : adres.mid(soru + 1);
    return kacislariTam(sorgu) ? sorguCoz(sorgu) : QMap<QString, QString>();
}

QString yalinYol(QStringView hedef)
{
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
    return !deger.contains('\r') && !deger.contains('\n') && !deger.contains('\0');
}

} // namespace kovenar
