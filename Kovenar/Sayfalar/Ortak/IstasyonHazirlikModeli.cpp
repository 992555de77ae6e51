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
    if (auto yeni = durum_) {
        yeni->uykuEngeli = acik;
        yaz(*yeni);
    }
    denetle();
}

Gorev<void> IstasyonHazirlikModeli::oku()
{
    if (auto* hazirlik = servisler_.istasyonHazirligi())
        yaz(co_await hazirlik->denetle());
}

void IstasyonHazirlikModeli::yaz(IstasyonHazirlikDurumu yeni)
{
    if (std::exchange(durum_, yeni) != yeni)
        Q_EMIT degisti();
}

} // namespace kovenar::arayuz
