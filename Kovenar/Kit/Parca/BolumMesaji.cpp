/*
 * Shows a section's message through two stacked lines, one for notices and one for errors. ayarla
 * sets both on each call, filling the one that fits and emptying the other, so no old text stays
 * when the type changes.
 */
#include "Kovenar/Kit/Parca/BolumMesaji.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

BolumMesajiGorunumu::BolumMesajiGorunumu(const std::optional<BolumMesaji>& mesaj)
    : bilgi_(satirBilgisi({}))
    , hata_(satirHatasi({}))
{
    setLayout(dikey(0, {bilgi_, hata_}));
    ayarla(mesaj);
}

void BolumMesajiGorunumu::ayarla(const std::optional<BolumMesaji>& mesaj)
{
    const QString metin = mesaj ? mesaj->metin : QString();
    const bool hatali = mesaj && mesaj->tur == BolumMesaji::Tur::hata;
    bilgi_->ayarla(hatali ? QString() : metin);
    hata_->ayarla(hatali ? metin : QString());
    // Shown before it has a parent, it would be a window.
    if (metin.isEmpty() || parentWidget())
        setVisible(!metin.isEmpty());
}

} // namespace kovenar::arayuz
