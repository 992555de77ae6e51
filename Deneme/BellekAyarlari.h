#pragma once

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Portlar.h"

namespace kovenar::deneme {

// Settings that last as long as the object.
class BellekAyarlari : public AyarlarPortu
{
public:
    explicit BellekAyarlari(Ayarlar ilk = {})
        : ayarlar(std::move(ilk))
    {}
    Ayarlar oku() const override { return ayarlar; }
    void guncelle(const std::function<void(Ayarlar&)>& duzenle) override { duzenle(ayarlar); }

    Ayarlar ayarlar;
};

} // namespace kovenar::deneme
