/*
 * Loads a page and repeats the try after failures that may pass, with a longer pause each time.
 * geciciMi decides from the error's kind, or from its text, whether another try is worthwhile, and
 * each outcome is noted with kapidaOlan.
 */
#include "KovenarUyap/WebOturumu/TekrarliAc.h"

#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarUyap/Desen.h"

namespace kovenar::uyap {

namespace {

constexpr int enCokDeneme = 4;

bool geciciMi(const SayfaHatasi& hata)
{
    static const Desen desen(
        u"ERR_CONNECTION|ERR_TIMED_OUT|ERR_NETWORK|ERR_NAME_NOT_RESOLVED|ERR_INTERNET_DISCONNECTED|NSURLErrorDomain|Timeout|zamanAsimi|timed out|offline|network"_s);
    // A failed load counts as passing only if its text matches; script errors are not repeated.
    return hata.tur == SayfaHatasi::Tur::ag || hata.tur == SayfaHatasi::Tur::zamanAsimi ||
           (hata.tur == SayfaHatasi::Tur::yuklenemedi && desen.bulur(hata.metin));
}

} // namespace

Gorev<bool> tekrarliAc(std::shared_ptr<WebOturumuPortu> sayfa, QUrl adres, SaatPortu& saat,
                       std::function<void(int)> beklerken)
{
    const QString kapi = u"sayfa "_s + kapiAdresi(adres.toString());
    for (int deneme = 1;; ++deneme) {
        try {
            co_await sayfa->adresAc(adres, 45'000);
            kapidaOlan(kapi, u"açıldı: "_s + kapiAdresi(sayfa->gecerliAdres().value_or(QUrl()).toString()));
            co_return true;
        } catch (const SayfaHatasi& hata) {
            kapidaOlan(kapi, hata.metin);
            // A closed page cannot be loaded again, so the caller gets the exception itself.
            if (hata.tur == SayfaHatasi::Tur::kapandi)
                throw;
            if (!geciciMi(hata) || deneme == enCokDeneme)
                co_return false;
        }
        if (beklerken)
            beklerken(deneme);
        // The pauses are 1500, 3000 and 6000 ms; the fourth failure returns before this. It stands
        // outside the handler because co_await is not allowed in one.
        co_await saat.bekle(750 << deneme);
    }
}

} // namespace kovenar::uyap
