/*
 * Gathers one snapshot of how ready the computer is to act as a station, asking the station's
 * operations and the signing service one after the other, and passes the stay-awake switch on.
 */
#include "KovenarHizmetler/Ortak/IstasyonHazirligi.h"

#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"
#include "KovenarImza/Hizmet/ImzaHizmeti.h"

namespace kovenar::hizmet {

Gorev<IstasyonHazirlikDurumu> IstasyonHazirligi::denetle()
{
    auto& istasyon = ortak_.istasyon();
    IstasyonHazirlikDurumu durum;
    // This system asks for no permission to use the local network.
    durum.yerelAg = YerelAgIzni::izinli;
    durum.guvenlikDuvari = co_await istasyon.guvenlikDuvariDenetle();
    durum.kartTakili = co_await imza_.kartHazirMi();
    durum.pinKayitli = co_await imza_.pinVarMi();
    // Awaited before the two reads below, so that they come after the answer that is still
    // pending.
    co_await istasyon.uyku().yanitiBekle();
    durum.uykuEngeli = istasyon.uyku().uyanikTut();
    durum.uykuTutuluyor = istasyon.uyku().tutuluyor();
    durum.istasyonAcik = ortak_.istasyonMu();
    durum.dinliyor = istasyon.dinliyor();
    durum.port = istasyon.port();
    co_return durum;
}

void IstasyonHazirligi::uyanikTutAyarla(bool acik)
{
    ortak_.istasyon().uyku().uyanikTutAyarla(acik);
}

} // namespace kovenar::hizmet
