/*
 * Runs a route's call without a PIN and, when the refusal is one that a PIN can cure, asks the
 * user and runs it once more. Between the two tries `calistir` rules out a station's client and
 * settles the card. Side requests to the signature port go through `imzayaSor`, where a
 * `KovenarHatasi` becomes null and so does not replace the route's own answer.
 */
#include "KovenarHizmetler/Baglayicilar/PinYardimcisi.h"

#include "KovenarAlan/Tebligat/TebligatBaglantisi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"

namespace kovenar::hizmet {

namespace {

// Either sign of a lock, the code or `sebep`, is enough to say no: a locked card accepts no PIN,
// so a prompt would be useless.
bool pinIseYararMi(const JSONDegeri& yanit)
{
    const auto kod = yanit[u"code"].metinDegeri();
    const bool kilitli = kod == u"CKR_PIN_LOCKED" || yanit[u"sebep"].metinDegeri() == u"locked";
    return !kilitli &&
           TebligatKutusu::pinHatasiMi(kod, yanit[u"error"].metinDegeri(), yanit[u"pinKoruma"].jsDogru());
}

// "Busy" comes with status 200, and says nothing of the PIN.
bool basariliMi(const YerelYanit& yanit)
{
    // A body with `ok` false fails even with status 200, and so does one with an `error`. A
    // missing `ok` passes.
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    return yanit.durum < 300 && govde[u"ok"].mantiksalDegeri() != false && govde[u"error"].nullMu();
}

} // namespace

Gorev<YerelYanit> PinYardimcisi::calistir(QString gerekce, Deneme deneme) const
{
    const YerelYanit ilk = co_await deneme(nullptr);
    const JSONDegeri red = ilk.govde.value_or(JSONDegeri());
    if (!pin_ || !pinIseYararMi(red))
        co_return ilk;
    // A PIN does not travel to the office's station.
    const JSONDegeri ortak = co_await imzayaSor(u"GET"_s, ImzaIslemi::ortakDurum, JSONDegeri::Nesne{});
    // If the question failed, `ortak` is null and has no such mode, so the user is still asked.
    if (ortak[u"mod"].metinDegeri() == u"istemci")
        co_return ilk;

    // With `NO_PIN` no PIN was refused, so the prompt opens without an error text.
    const bool pinYok = red[u"code"].metinDegeri() == u"NO_PIN";
    const KartHedefi kart = co_await kartSec_();
    const PinYaniti girilen = co_await pin_->pinIste(kart.pinGerekcesi(gerekce),
                                                     pinYok ? std::nullopt : red[u"error"].metinDegeri());
    const YerelYanit ikinci =
        co_await deneme(std::make_shared<const KartPini>(KartPini::elle(girilen.pin).hedefle(kart)));
    // Only a PIN that has just worked is stored, and a failure to store it leaves the answer as it
    // is.
    if (girilen.hatirla && basariliMi(ikinci))
        co_await imzayaSor(u"POST"_s, ImzaIslemi::pinKaydet, JSONDegeri::Nesne{{u"pin"_s, girilen.pin}});
    co_return ikinci;
}

// Null when it fails.
Gorev<JSONDegeri> PinYardimcisi::imzayaSor(QString yontem, ImzaIslemi islem, JSONDegeri govde) const
{
    if (!imza_)
        co_return JSONDegeri();
    try {
        const auto yanit =
            co_await imza_->isle(islem, std::move(govde), kaynakBaglami(yontem, hamDeger(islem)));
        co_return yanit.govde.value_or(JSONDegeri());
    } catch (const KovenarHatasi&) {
        co_return JSONDegeri();
    }
}

} // namespace kovenar::hizmet
