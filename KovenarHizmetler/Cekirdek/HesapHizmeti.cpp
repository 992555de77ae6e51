/*
 * Polls the account client until a device connection request is approved, fails or runs out of
 * time, then returns the device or throws an error with a code and a message for the user.
 */
#include "KovenarHizmetler/Cekirdek/HesapHizmeti.h"

namespace kovenar::hizmet {

namespace {

KovenarHatasi sureDoldu()
{
    return {u"SURE_DOLDU"_s, u"Bağlantı isteğinin süresi doldu. Yeniden deneyin."_s, 410};
}

KovenarHatasi sonucHatasi(BaglanmaSonucu::Tur tur)
{
    switch (tur) {
    case BaglanmaSonucu::Tur::reddedildi:
        return {u"REDDEDILDI"_s, u"Bağlantı isteği tarayıcıda reddedildi."_s, 403};
    case BaglanmaSonucu::Tur::kullanildi:
        return {u"KULLANILDI"_s, u"Bu bağlantı isteği zaten kullanıldı. Yeniden giriş yapın."_s, 410};
    case BaglanmaSonucu::Tur::dogrulayiciHatali:
        return {u"DOGRULAYICI"_s, u"Bağlantı isteği doğrulanamadı. Yeniden deneyin."_s, 400};
    // An outcome without a text of its own is reported as expired.
    default:
        return sureDoldu();
    }
}

} // namespace

Gorev<BaglanmisCihaz> cihazBaglanmasiniBekle(altyapi::HesapIstemcisi& istemci, SaatPortu& saat,
                                             CihazBaglanmaIstegi istek)
{
    const auto bitis = saat.simdi() + std::chrono::seconds(istek.sureSn);
    // The deadline is checked only between polls, so the last wait may run past it by up to one
    // interval.
    while (saat.simdi() < bitis) {
        co_await iptalNoktasi();
        const auto sonuc = co_await istemci.baglanmaSonucu(istek);
        if (sonuc.tur == BaglanmaSonucu::Tur::tamam)
            co_return *sonuc.cihaz;
        if (sonuc.tur != BaglanmaSonucu::Tur::bekliyor)
            throw sonucHatasi(sonuc.tur);
        // The interval is in seconds, the wait in milliseconds. An interval of 0 becomes 1000,
        // which prevents a loop without pause.
        co_await saat.bekle(std::max<qint64>(istek.aralikSn, 1) * 1'000);
    }
    throw sureDoldu();
}

} // namespace kovenar::hizmet
