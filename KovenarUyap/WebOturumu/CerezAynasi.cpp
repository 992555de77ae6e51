/*
 * Mirrors the engine's cookies from its reports and tells when the mirror has caught up. isaretle
 * writes a marker cookie on a domain kept for this, eklendi wakes the waiting task when the marker
 * is reported, and after that hepsi holds what was set before it.
 */
#include "KovenarUyap/WebOturumu/CerezAynasi.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarUyap/WebOturumu/SayfaMotoru.h"

namespace kovenar::uyap {

namespace {

const QString isaretAlani = u"kovenar.invalid"_s;

// The marker's domain may be reported with a leading dot, so both forms match.
bool isaretMi(const WebCerezi& cerez)
{
    return cerez.alan == isaretAlani || cerez.alan == u'.' + isaretAlani;
}

} // namespace

void CerezAynasi::eklendi(const WebCerezi& cerez)
{
    // Markers stay out of the map, so hepsi does not hand them on as cookies.
    if (!isaretMi(cerez)) {
        cerezler_[{cerez.ad, cerez.alan, cerez.yol}] = cerez;
        return;
    }
    if (const auto isaret = isaretler_.find(cerez.deger); isaret != isaretler_.end())
        isaret->second.coz();
}

void CerezAynasi::silindi(const WebCerezi& cerez)
{
    cerezler_.erase({cerez.ad, cerez.alan, cerez.yol});
}

std::vector<WebCerezi> CerezAynasi::hepsi() const
{
    const qint64 simdi = saat_->simdiMs();
    std::vector<WebCerezi> sonuc;
    for (const auto& [anahtar, cerez] : cerezler_) {
        // A cookie without an expiry is kept; one that expires at this very millisecond is already
        // left out.
        if (!cerez.bitis || *cerez.bitis > simdi)
            sonuc.push_back(cerez);
    }
    return sonuc;
}

Gorev<bool> CerezAynasi::isaretle(SayfaMotoru& motor, qint64 sinirMs)
{
    // A new number for each call lets several calls wait at once, each for its own marker.
    const QString deger = QString::number(++sonIsaret_);
    const Bekleyis<void> geldi;
    isaretler_.emplace(deger, geldi);
    // Also runs after a timeout; a marker that comes later then finds no entry and is dropped.
    const auto bitince = qScopeGuard([&] { isaretler_.erase(deger); });
    motor.cerezYaz({u"isaret"_s, deger, isaretAlani, u"/"_s, false, false, std::nullopt});
    co_return (co_await ilkBiten(yanitiBekle(geldi), saat_->bekle(sinirMs))).index() == 0;
}

} // namespace kovenar::uyap
