/*
 * Declares the list of found events, which draws its own rows and reports a chosen event through a
 * signal.
 */
#pragma once

#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"

namespace kovenar::arayuz {

// The rows of the events that a search has found.
class AramaSonuclari : public TakvimYuzeyi
{
    Q_OBJECT
public:
    explicit AramaSonuclari(TakvimModeli& model);

    void ayarla(QList<TakvimEtkinligi> etkinlikler);
    QString hedefAdi(const Hedef& hedef) const override;

Q_SIGNALS:
    void secildi(const kovenar::TakvimEtkinligi& etkinlik);

protected:
    QList<Hedef> yerlestir() override;
    void hedefCiz(QPainter& ressam, const Hedef& hedef) const override;
    void etkinlestir(const Hedef& hedef) override;

private:
    // Targets point into this list by index, so a change of it needs a new layout, as in ayarla.
    QList<TakvimEtkinligi> etkinlikler_;
};

} // namespace kovenar::arayuz
