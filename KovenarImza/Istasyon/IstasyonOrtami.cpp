/*
 * Gives a station's parts their common view of settings, log and inner application, reading the
 * settings afresh at each call.
 */
#include "KovenarImza/Istasyon/IstasyonOrtami.h"

namespace kovenar::imza {

std::optional<OrtakIstasyonAyari> IstasyonOrtami::acikIstasyon() const
{
    const OrtakAyar ayar = kaynak.ayar();
    return ayar.istasyonMu() ? ayar.istasyon : std::nullopt;
}

JSONDegeri IstasyonOrtami::adresler(qint64 port) const
{
    JSONDegeri::Dizi liste;
    for (const QString& adres : b.yerelAdresler())
        liste.append(QString(adres + u':' + QString::number(port)));
    return liste;
}

void IstasyonOrtami::olayYaz(const QString& olay, JsonDeger::Nesne alanlar) const
{
    // The event's name goes in front of the fields that the caller gave.
    alanlar.prepend({u"olay"_s, olay});
    kayit->yaz(std::move(alanlar));
}

Gorev<JSONDegeri> IstasyonOrtami::icOku(QString hedef) const
{
    try {
        const YerelYanit yanit = co_await icCagri.cagir(hedef, u"GET"_s, {}, false);
        co_return yanit.govde.value_or(nullptr);
    } catch (const IptalEdildi&) {
        // Cancellation has to pass through, or a cancelled caller would take null for an answer
        // and go on working.
        throw;
    } catch (const std::exception&) {
        co_return nullptr;
    }
}

JsonDeger::Nesne IstasyonIstegi::kimlikAlanlari() const
{
    return cihazAlanlari() + JsonDeger::Nesne{{u"kullaniciId"_s, kullaniciId}, {u"kullanici"_s, kullanici}};
}

} // namespace kovenar::imza
