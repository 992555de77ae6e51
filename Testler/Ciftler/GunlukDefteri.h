#pragma once

#include "KovenarAlan/Portlar.h"

namespace kovenar::deneme {

// A log that keeps what it is told.
class GunlukDefteri : public GunlukPortu
{
public:
    void yaz(GunlukDuzeyi duzey, const QString& metin) override
    {
        satirlar << hamDeger(duzey) + u' ' + metin;
    }
    void gizliEkle(const QString& gizli) override { gizliler << gizli; }

    QStringList satirlar;
    QStringList gizliler;
};

} // namespace kovenar::deneme
