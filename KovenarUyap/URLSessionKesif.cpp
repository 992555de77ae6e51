/*
 * Asks a service's root page for headers only and follows redirects itself, all under one time
 * limit. It gives the status and address of the first answer that isn't a redirect, or nothing
 * when the transport fails, the time runs out or the redirects don't end.
 */
#include "KovenarUyap/URLSessionKesif.h"

#include "KovenarUyap/SayfaMotoru.h"

#include <QDeadlineTimer>

namespace kovenar::uyap {

Gorev<std::optional<KesifYaniti>> URLSessionKesif::yokla(QUrl koken, qint64 sinirMs)
{
    constexpr int enCokYonlendirme = 5;
    const QDeadlineTimer sure(sinirMs);
    koken.setPath(u"/"_s);
    QString adres = koken.toString(QUrl::FullyEncoded);
    // The first request and five redirects make six rounds at most, which also ends a redirect
    // loop.
    for (int i = 0; i <= enCokYonlendirme && !sure.hasExpired(); ++i) {
        GidenIstek istek;
        istek.adres = adres;
        istek.basliklar = {{"user-agent", sayfaKullaniciAraci.toUtf8()},
                           {"accept", "text/html,application/xhtml+xml"},
                           {"accept-language", "tr-TR,tr;q=0.9"}};
        // Each round gets only the time that is left: of 3000 ms with 1200 used, the next request
        // has 1800.
        istek.toplamSinir = std::chrono::milliseconds(sure.remainingTime());
        istek.yalnizBaslik = true;
        try {
            const GelenYanit yanit = co_await istemci_.gonder(std::move(istek));
            if (!yanit.yonlendirme)
                co_return KesifYaniti{yanit.durum, QUrl(yanit.sonAdres)};
            adres = *yanit.yonlendirme;
        } catch (const TasimaHatasi&) {
            co_return std::nullopt;
        }
    }
    co_return std::nullopt;
}

} // namespace kovenar::uyap
