#pragma once

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Portlar.h"

#include <mutex>

namespace kovenar::altyapi {

// The settings in "ayarlar.json". The file is read once; a missing or broken one means the defaults, and
// stays as it is until the first change.
class DosyaAyarDeposu : public AyarlarPortu
{
public:
    // The program's data folder: other files of the user's live beside the settings.
    static QString varsayilanKlasor();

    explicit DosyaAyarDeposu(const QString& klasor);

    Ayarlar oku() const override;
    // Throws std::system_error. `duzenle` must not call the store.
    void guncelle(const std::function<void(Ayarlar&)>& duzenle) override;

private:
    QString dosya_;
    Ayarlar onbellek_;
    mutable std::mutex kilit_;
};

} // namespace kovenar::altyapi
