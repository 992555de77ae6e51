#include "KovenarImza/Istasyon/TekrarDenetimi.h"

#include "KovenarImza/Kanal/OrtakHatalari.h"

#include <cmath>

namespace kovenar::imza {

namespace {

constexpr qint64 saatPayiMs = 90'000;
constexpr qint64 kayitAraligiMs = 60'000;

} // namespace

void TekrarDenetimi::zamanVeTekrarDenetle(const IstasyonIstegi& istek, const JSONDegeri& zaman)
{
    const qint64 simdi = ortam_.simdi();
    const auto damga = zaman.sayiDegeri();
    if (!damga || std::abs(*damga - double(simdi)) > saatPayiMs)
        throw OrtakHatalari::saatUyusmuyor();
    // A stamp is good on both sides of the clock, so its identifier is kept twice as long.
    while (!gorulmeSirasi_.empty() && gorulmeSirasi_.front().first < simdi - 2 * saatPayiMs) {
        gorulen_.remove(gorulmeSirasi_.front().second);
        gorulmeSirasi_.pop_front();
    }
    const QString anahtar = istek.cihaz.id + u':' + istek.id;
    if (gorulen_.contains(anahtar))
        throw OrtakHatalari::tekrar();
    gorulen_.insert(anahtar);
    gorulmeSirasi_.emplace_back(simdi, anahtar);
}

void TekrarDenetimi::cihazGoruldu(const IstasyonIstegi& istek)
{
    const qint64 simdi = ortam_.simdi();
    const QString yol = hamDeger(istek.kaynak);
    bool yolDegisti = false;
    ortam_.kaynak.degistir([&](OrtakAyar& ayar) {
        if (!ayar.istasyon)
            return;
        for (OrtakCihazKaydi& cihaz : ayar.istasyon->cihazlar) {
            if (cihaz.id != istek.cihaz.id)
                continue;
            cihaz.sonGorulme = isoZamanYaz(simdi);
            yolDegisti = std::exchange(cihaz.kaynak, yol) != yol;
        }
    });
    const auto son = sonYazim_.constFind(istek.cihaz.id);
    if (!yolDegisti && son != sonYazim_.cend() && simdi - *son <= kayitAraligiMs)
        return;
    sonYazim_.insert(istek.cihaz.id, simdi);
    ortam_.kaynak.arkaPlandaKaydet();
}

} // namespace kovenar::imza
