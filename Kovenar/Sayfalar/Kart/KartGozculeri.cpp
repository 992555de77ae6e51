/*
 * Polls the card reader and the shared signature service in endless loops and publishes each
 * reading to subscribers. A reading that yields nothing leaves the last value in place.
 */
#include "Kovenar/Sayfalar/Kart/KartGozculeri.h"

#include "KovenarAlan/Ortak/OrtakImzaKaynakPortu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::arayuz {

Gorev<void> OkuyucuGozcusu::izle(Sorgu sorgu, SaatPortu& saat)
{
    for (;;) {
        if (const auto yeni = co_await sorgu())
            durum.ata(*yeni);
        co_await saat.bekle(3000);
    }
}

Gorev<void> IstasyonGozcusu::izle(OrtakImzaKaynakPortu& port, SaatPortu& saat)
{
    for (;;) {
        try {
            durum.ata(co_await port.durum());
        } catch (const IptalEdildi&) {
            // Passed on so that cancelling ends the loop instead of counting as a failed reading.
            throw;
        } catch (const std::exception&) {
            // The next reading comes soon; until then the last one holds.
        }
        co_await saat.bekle(4000);
    }
}

} // namespace kovenar::arayuz
