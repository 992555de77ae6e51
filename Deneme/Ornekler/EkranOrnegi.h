#pragma once

#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Ornekler.h"

#include "Kovenar/Kabuk/AnaPencere.h"
#include "Kovenar/Kit/SayfaPenceresi.h"

#include <QAbstractButton>
#include <QTest>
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

// Presses the button whose name begins so, once the screen has settled.
inline void bas(QWidget* pencere, const QString& ad)
{
    QTest::qWait(20);
    for (auto* dugme : pencere->findChildren<QAbstractButton*>()) {
        if (dugme->isVisible() && (dugme->accessibleName().startsWith(ad) || dugme->text().startsWith(ad)))
            return dugme->click();
    }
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
