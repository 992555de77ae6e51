#include "KovenarImza/Istasyon/TekrarDenetimi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <cmath>

namespace kovenar::imza {

namespace {

constexpr qint64 saatPayiMs = 90'000;
constexpr qint64 kayitAraligiMs = 60'000;

} // namespace

Gorev<void> TekrarDenetimi::kayittanOgren()
{
    if (okundu_)
        co_return;
    const KilitTutamaci kilit = co_await okuma_.al();
    if (okundu_)
        co_return;
    const auto kayitlar = co_await iptalsiz(arkaPlanda([kayit = ortam_.kayit] { return kayit->oku(); }));
    const QString baslangic = isoZamanYaz(ortam_.simdi() - 2 * saatPayiMs);
    for (const JSONDegeri& kayit : kayitlar) {
        if (kayit[u"id"].metinDegeri() && metinYaDaBos(kayit[u"z"]) >= baslangic)
            goruldu(IstasyonIstegi::anahtar(metinYaDaBos(kayit[u"cihazId"]), metinYaDaBos(kayit[u"id"])));
    }
    okundu_ = true;
}

void TekrarDenetimi::goruldu(const QString& anahtar)
{
    gorulen_.insert(anahtar);
    gorulmeSirasi_.emplace_back(ortam_.simdi(), anahtar);
}

void TekrarDenetimi::unut(const IstasyonIstegi& istek)
{
    // With its old time it would be forgotten too early when it has come again.
    std::erase_if(gorulmeSirasi_, [&](const auto& goren) { return goren.second == istek.anahtar(); });
    gorulen_.remove(istek.anahtar());
}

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
    if (gorulen_.contains(istek.anahtar()))
        throw OrtakHatalari::tekrar();
    goruldu(istek.anahtar());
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
