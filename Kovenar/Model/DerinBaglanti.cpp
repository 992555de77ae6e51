/*
 * Turns an address into one of the alternatives of DerinBaglanti, the special ones before the
 * plain page. Another scheme or an unknown host gives nothing, while an unknown page still opens
 * Sayfa::durum.
 */
#include "Kovenar/Model/DerinBaglanti.h"

#include "KovenarAlan/Hesap/McpOnayIstegi.h"

#include <QUrlQuery>

namespace kovenar::arayuz {

namespace {

bool taslakKimligiGecerli(const QString& kimlik)
{
    const auto gecerli = [](QChar im) {
        return (im >= u'0' && im <= u'9') || (im >= u'a' && im <= u'z') || (im >= u'A' && im <= u'Z') ||
               im == u'-';
    };
    return !kimlik.isEmpty() && kimlik.size() <= 64 && std::ranges::all_of(kimlik, gecerli);
}

} // namespace

std::optional<DerinBaglanti> derinBaglantiCoz(const QUrl& adres)
{
    if (adres.scheme().compare(u"kovenar", Qt::CaseInsensitive) != 0)
        return std::nullopt;
    // Without its slashes the path also matches kovenar:/baglandi, where the word isn't the host.
    const QString yol = adres.path().remove(u'/');
    if (adres.host() == u"baglandi" || yol == u"baglandi")
        return BaglandiBaglantisi();
    if (adres.host() != u"ac")
        return std::nullopt;
    const QUrlQuery sorgu(adres);
    const auto oge = [&](const QString& ad) { return sorgu.queryItemValue(ad, QUrl::FullyDecoded); };
    const QString sayfa = oge(u"sayfa"_s);
    // A missing or malformed identity is no error: the link falls through and merely opens a page.
    if (const QString taslak = oge(u"taslak"_s); sayfa == u"onay" && taslakKimligiGecerli(taslak))
        return TaslakBaglantisi{taslak};
    if (const QString istek = oge(u"istek"_s); sayfa == u"asistanlar" && McpOnayIstegi::kimlikGecerli(istek))
        return OnayBaglantisi{istek};
    return baglantidanSayfa(sayfa).value_or(Sayfa::durum);
}

} // namespace kovenar::arayuz
