/*
 * Runs the readiness check and stores its result. uyanikTutAyarla() passes the wish to the
 * service, shows it at once if a result exists, then starts a check whose answer replaces the
 * whole state.
 */
#include "Kovenar/Sayfalar/Ortak/IstasyonHazirlikModeli.h"

#include "KovenarAlan/Ortak/IstasyonHazirligiPortu.h"

namespace kovenar::arayuz {

void IstasyonHazirlikModeli::uyanikTutAyarla(bool acik)
{
    auto* hazirlik = servisler_.istasyonHazirligi();
    if (!hazirlik)
        return;
    hazirlik->uyanikTutAyarla(acik);
    // The check may have to wait for the card.
    degistir([acik](Durum& durum) {
        if (durum)
            durum->uykuEngeli = acik;
    });
    denetle();
}

Gorev<void> IstasyonHazirlikModeli::oku()
{
    auto* hazirlik = servisler_.istasyonHazirligi();
    if (!hazirlik)
        co_return;
    const auto yeni = co_await hazirlik->denetle();
    degistir([&](Durum& durum) { durum = yeni; });
}

} // namespace kovenar::arayuz
