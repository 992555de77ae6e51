#pragma once

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Portlar.h"

#include <mutex>

namespace kovenar::altyapi {

// The settings in "ayarlar.json". The file is read once; a missing or broken one means the defaults. The
// first change keeps a broken one as "ayarlar-bozuk.json".
class DosyaAyarDeposu : public AyarlarPortu
{
public:
    // The program's data folder: other files of the user's live beside the settings.
    static QString varsayilanKlasor();

    explicit DosyaAyarDeposu(const QString& klasor);

    Ayarlar oku() const override;
    // There was a file at the start that nobody could read.
    bool okunamadi() const { return okunamadi_; }
    // Throws std::system_error. `duzenle` must not call the store.
    void guncelle(const std::function<void(Ayarlar&)>& duzenle) override;

private:
    QString dosya_;
    bool okunamadi_ = false;
    bool saklanacak_ = false;
    Ayarlar onbellek_;
    mutable std::mutex kilit_;
};

} // namespace kovenar::altyapi
