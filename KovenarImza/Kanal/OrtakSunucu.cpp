/*
 * Chooses the server that an office's calls go to, and holds the rule for which addresses may be
 * used at all. The choice starts from the configured address if it is permitted, otherwise from
 * the product's own server, and moves away only when the office's prefix names the other family.
 * Addresses are compared as exact strings, so those from the environment are trimmed and lose
 * their trailing slashes before they join the list.
 */
#include "KovenarImza/Kanal/OrtakSunucu.h"

#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QRegularExpression>

namespace kovenar::imza {

namespace {

const QString kardesKoku = u"https://api.tarsimvel.example"_s;
const QString kardesDenemeKoku = u"https://api-test.tarsimvel.example"_s;

QString duzgunKok(QStringView metin)
{
    return sonEgikCizgileriSil(kenarBosluksuz(metin).toString());
}

// "tz:42" and a bare "42" are the same office, while "kv:42" keeps its prefix and so differs from
// both.
QString yalinBuro(const std::optional<QString>& buro)
{
    const QString metin = buro.value_or(QString());
    return metin.startsWith("tz:"_L1) ? metin.sliced(3) : metin;
}

} // namespace

QString sonEgikCizgileriSil(QString metin)
{
    while (metin.endsWith(u'/'))
        metin.chop(1);
    return metin;
}

QStringList OrtakSunucu::izinliAdresler() const
{
    QStringList kokler{kardesKoku, kardesDenemeKoku, urunKoku()};
    // An unset variable splits into one empty part, which is skipped.
    for (const QString& parca : ortam("TZ_ORTAK_API").split(u',')) {
        if (const QString kok = duzgunKok(parca); !kok.isEmpty())
            kokler.append(kok);
    }
    return kokler;
}

bool OrtakSunucu::izinli(const QString& kok) const
{
    static const QRegularExpression yerel(uR"(\Ahttp://(127\.0\.0\.1|localhost):\d{2,5}\z)"_s);
    return izinliAdresler().contains(kok) || (ortam("TZ_ORTAK_YEREL") == "1"_L1 && kok.contains(yerel));
}

QString OrtakSunucu::marka(const QString& kok) const
{
    // With a dot before both names the match ends at a label boundary: the host itself and its
    // subdomains pass, a longer name that merely ends in the same letters does not.
    static const QString alan = u'.' + HTTPAdresi::coz(Ayarlar::varsayilanWebKoku)->sunucu;
    if (!kok.isEmpty() && (kok == urunKoku() || kok == sonEgikCizgileriSil(ortam("TZ_ORTAK_API_KV"))))
        return u"kv"_s;
    const auto cozulen = HTTPAdresi::coz(kok);
    return cozulen && QString(u'.' + cozulen->sunucu).endsWith(alan) ? u"kv"_s : u"tz"_s;
}

QString OrtakSunucu::adres(const QString& buro, const QString& ayarli) const
{
    // A station remembers the address that it was opened with; the product's server may have moved since.
    const QString bilinen = izinli(ayarli) ? ayarli : urunKoku();
    const auto aile = buroMarkasi(buro);
    if (!aile || *aile == marka(bilinen))
        return bilinen;
    const bool kendi = *aile == "kv"_L1;
    // Being named in one of these variables does not permit an address: it must pass izinli like
    // any other, or the family's fixed server is used.
    const QString secilen = duzgunKok(ortam(kendi ? "TZ_ORTAK_API_KV" : "TZ_ORTAK_API_TZ"));
    if (izinli(secilen))
        return secilen;
    return kendi ? urunKoku() : kardesKoku;
}

std::optional<QString> OrtakSunucu::buroMarkasi(const QString& buro)
{
    if (buro.startsWith("kv:"_L1) || buro.startsWith("tz:"_L1))
        return buro.first(2);
    return std::nullopt;
}

bool OrtakSunucu::ayniBuroMu(const std::optional<QString>& a, const std::optional<QString>& b)
{
    const QString buro = yalinBuro(a);
    // Two missing or empty offices do not count as the same one.
    return !buro.isEmpty() && buro == yalinBuro(b);
}

} // namespace kovenar::imza
