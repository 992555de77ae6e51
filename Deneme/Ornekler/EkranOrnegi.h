#pragma once

#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "OrnekKaydi.h"

#include "Kovenar/Kabuk/AnaPencere.h"
#include "Kovenar/Kit/SayfaPenceresi.h"

#include <QTimer>

namespace kovenar::ornekler {

using Senaryo = OnizlemeServisleri::Senaryo;

// The main window on one page. `hazirla` may change the sample agent before it starts.
inline QWidget* sayfaPenceresi(Sayfa sayfa, Senaryo senaryo,
                               const std::function<void(OnizlemeOrtami&)>& hazirla = {})
{
    // Lives as long as the program.
    static std::unique_ptr<OnizlemeOrtami> onizleme;
    onizleme = std::make_unique<OnizlemeOrtami>(senaryo);
    if (hazirla)
        hazirla(*onizleme);
    onizleme->model.secilenSayfa.ata(sayfa);
    onizleme->baslat();
    return new AnaPencere(onizleme->ortam);
}

// For windows that open with a sheet: the window itself is activated last otherwise.
inline void sayfacigaGec(QWidget* pencere)
{
    QTimer::singleShot(60, pencere, [pencere] {
        if (auto* sayfacik = pencere->findChild<SayfaPenceresi*>())
            sayfacik->activateWindow();
    });
}

} // namespace kovenar::ornekler
