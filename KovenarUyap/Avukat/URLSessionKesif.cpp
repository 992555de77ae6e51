#include "KovenarUyap/Avukat/URLSessionKesif.h"

#include "KovenarUyap/WebOturumu/SayfaMotoru.h"

#include <QDeadlineTimer>

namespace kovenar::uyap {

namespace {

constexpr int enCokYonlendirme = 5;

} // namespace

URLSessionKesif::URLSessionKesif(HTTPIstemciPortu& http, const PortalAdresleri& adresler)
    : http_(http)
    , adres_(adresler)
    , yalnizPortal_(adresler.uyapAyarli)
{}

// With a portal set from outside no redirect may lead to the real one.
bool URLSessionKesif::sorulabilir(const QUrl& adres) const
{
    return !yalnizPortal_ || adres_.uyapAdresiMi(adres);
}

Gorev<std::optional<KesifYaniti>> URLSessionKesif::yokla(QUrl koken, qint64 sinirMs)
{
    const QDeadlineTimer bitis(sinirMs);
    GidenIstek istek;
    istek.adres = koken.resolved(QUrl(u"/"_s)).toString(QUrl::FullyEncoded);
    istek.basliklar = {{"user-agent", sayfaKullaniciAraci.toLatin1()},
                       {"accept", "text/html,application/xhtml+xml"},
                       {"accept-language", "tr-TR,tr;q=0.9"}};
    istek.yalnizBaslik = true;
    for (int i = 0; i <= enCokYonlendirme; ++i) {
        // 0 would mean no limit.
        istek.toplamSinir = std::chrono::milliseconds(std::max<qint64>(bitis.remainingTime(), 1));
        GelenYanit yanit;
        try {
            yanit = co_await http_.gonder(istek);
        } catch (const TasimaHatasi&) {
            co_return std::nullopt;
        }
        if (!yanit.yonlendirme)
            co_return KesifYaniti{yanit.durum, QUrl(yanit.sonAdres)};
        if (!sorulabilir(QUrl(*yanit.yonlendirme)))
            co_return KesifYaniti{yanit.durum, QUrl(*yanit.yonlendirme)};
        istek.adres = *yanit.yonlendirme;
    }
    co_return std::nullopt;
}

} // namespace kovenar::uyap
