/*
 * Answers only when the caller is the colleague; everyone else gets nullopt, which leaves the path
 * to another section. Saved notifications are always an empty list, then the calendar is asked,
 * and the drafts only if it has no answer.
 */
#include "Deneme/Sunucu/MeslektasBolumu.h"

#include "Deneme/Sunucu/TebligatBolumu.h"
#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar::deneme {

MeslektasBolumu::MeslektasBolumu(DenemeHesaplari& hesaplar, const SaatPortu& saat, QString takvimGunlugu)
    : hesaplar_(hesaplar)
    , takvim_(saat, std::move(takvimGunlugu))
    , taslaklar_(saat)
{
    // Drops whatever events and drafts the two sections hold after construction.
    takvim_.defter.etkinlikler.clear();
    taslaklar_.defter.temizle();
}

std::optional<Cevap> MeslektasBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    if (hesaplar_.arayan(istek) != &hesaplar_.meslektas())
        return std::nullopt;
    if (istek.yol() == "/tebligat/kayitli"_L1)
        return Cevap{200, jsonYap(TebligatListesi())};
    const auto cevap = takvim_.isle(istek, govde);
    return cevap ? cevap : taslaklar_.isle(istek, govde);
}

} // namespace kovenar::deneme
