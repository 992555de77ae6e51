#include "Deneme/Sunucu/DenemeHesaplari.h"

#include <algorithm>

namespace kovenar::deneme {

DenemeHesabi* DenemeHesaplari::bul(QString DenemeHesabi::*alan, const QString& deger)
{
    const auto bulunan = std::ranges::find(hesaplar_, deger, alan);
    return bulunan == hesaplar_.end() ? nullptr : &*bulunan;
}

DenemeHesabi* DenemeHesaplari::arayan(const QString& yetkiBasligi)
{
    DenemeHesabi* hesap = bul(&DenemeHesabi::belirtec, yetkiBasligi.section(u' ', 1));
    return hesap && hesap->oturumAcik ? hesap : nullptr;
}

DenemeHesabi* DenemeHesaplari::arayan(const HTTPIstegi& istek)
{
    return arayan(istek.baslik(u"authorization").value_or(QString()));
}

} // namespace kovenar::deneme
