/*
 * Keeps the settings in memory only, behind one mutex. guncelle edits the stored object in place
 * with the lock held, so the callback must not call the store.
 */
#pragma once

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Portlar.h"

#include <mutex>

namespace kovenar::altyapi {

class BellekAyarDeposu : public AyarlarPortu
{
public:
    explicit BellekAyarDeposu(Ayarlar ayarlar = {})
        : ayarlar_(std::move(ayarlar))
    {}

    Ayarlar oku() const override
    {
        const std::scoped_lock tut(kilit_);
        return ayarlar_;
    }
    void guncelle(const std::function<void(Ayarlar&)>& duzenle) override
    {
        const std::scoped_lock tut(kilit_);
        duzenle(ayarlar_);
    }

private:
    Ayarlar ayarlar_;
    mutable std::mutex kilit_;
};

} // namespace kovenar::altyapi
