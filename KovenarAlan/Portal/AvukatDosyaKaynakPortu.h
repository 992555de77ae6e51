#pragma once

#include "KovenarAlan/Portal/AvukatDosyasi.h"
#include "KovenarAlan/Portal/YargiTuru.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar {

// The lawyer's case files in the portal. Every task may throw a KovenarHatasi.
class AvukatDosyaKaynakPortu
{
public:
    virtual ~AvukatDosyaKaynakPortu() = default;

    virtual Gorev<QList<YargiBirimi>> birimler(YargiTuru tur) = 0;
    // One page, counted from 1, of the open or the closed files of one unit type.
    virtual Gorev<AvukatDosyaSayfasi> dosyaAra(YargiTuru tur, QString birimKodu, bool acik, int sayfa,
                                               int sayfaBoyutu) = 0;
    virtual Gorev<AvukatEvrakListesi> evraklar(AvukatDosyasi dosya) = 0;
    virtual Gorev<AvukatEvrakIcerigi> evrakIndir(AvukatEvraki evrak, AvukatDosyasi dosya) = 0;
};

} // namespace kovenar
