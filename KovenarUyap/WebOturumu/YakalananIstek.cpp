/*
 * Tests a report from the cheapest check to the dearest: length, JSON, origin, then the query. A
 * suspicious query is dropped while the other members stay.
 */
#include "KovenarUyap/WebOturumu/YakalananIstek.h"

#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarUyap/Desen.h"

namespace kovenar::uyap {

namespace {

constexpr qsizetype enUzun = 8 * 1024;

} // namespace

std::optional<UyapJSON> yakalananIstegiOku(const QString& metin, const QUrl& sayfa)
{
    static const Desen gizli(u"signature|token|sifre|pin"_s);
    // UTF-8 never has fewer bytes than UTF-16 has units, so the first test spares converting a
    // huge text.
    if (metin.size() > enUzun || metin.toUtf8().size() > enUzun)
        return std::nullopt;
    const auto istek = UyapJSON::ayristir(metin);
    const auto adresMetni = istek ? (*istek)[u"url"].metinDegeri() : std::nullopt;
    if (!adresMetni)
        return std::nullopt;
    QUrl adres(*adresMetni);
    if (!ayniKoken(adres, sayfa))
        return std::nullopt;
    // Decoded, so that an escaped name such as "%74oken" is found too.
    if (!gizli.bulur(adres.query(QUrl::FullyDecoded)))
        return istek;
    adres.setQuery(QString());
    return istek->birlestir({{u"url"_s, QString::fromLatin1(adres.toEncoded())}});
}

} // namespace kovenar::uyap
