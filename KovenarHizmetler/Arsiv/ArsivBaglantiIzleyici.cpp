/*
 * Passes the source's events on to the archive first, then to all listeners, over one shared
 * subscription.
 */
#include "KovenarHizmetler/Arsiv/ArsivBaglantiIzleyici.h"

namespace kovenar::hizmet {

Akis<BilesenOlayi> ArsivBaglantiIzleyici::akis()
{
    const AkisYazari<BilesenOlayi> yazar;
    if (son_)
        yazar.yaz(*son_);
    auto akis = yayin_.ekle(yazar);
    // The listener is added before the source is opened, so it misses no event.
    if (!gorev_.dolu())
        gorev_.degistir(izle(kaynak_()));
    return akis;
}

Gorev<void> ArsivBaglantiIzleyici::izle(Akis<BilesenOlayi> olaylar)
{
    while (const auto olay = co_await olaylar.sonraki()) {
        son_ = olay;
        bildir_(olay->durum == BaglantiDurumu::bagli);
        yayin_.yayinla(*olay);
    }
    son_.reset();
    yayin_.bitir();
}

} // namespace kovenar::hizmet
