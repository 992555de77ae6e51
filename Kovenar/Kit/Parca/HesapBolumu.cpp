/*
 * Builds a card whose outer column holds the heading and, under it, an inner column that can still
 * grow after construction.
 */
#include "Kovenar/Kit/Parca/HesapBolumu.h"

#include "Kovenar/Kit/Parca/SayfaParcalari.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

HesapBolumu::HesapBolumu(const QString& baslik, const QString& aciklama, const QList<Oge>& icerik)
    : KartYuzeyi(dikey(14, {bolumBasligi(baslik, aciklama)}))
    , icerik_(dikey(12, icerik))
{
    setAccessibleName(baslik);
    // The base constructor has already installed the heading column, so `layout()` returns it
    // here.
    ekle(static_cast<QBoxLayout*>(layout()), icerik_);
}

void HesapBolumu::icerikEkle(const QList<Oge>& icerik)
{
    for (const Oge& oge : icerik)
        ekle(icerik_, oge);
}

} // namespace kovenar::arayuz
