#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

class SatirIletisi;

// The sheet that shows one document.
class EvrakOnizlemesi : public SayfaPenceresi
{
    Q_OBJECT
public:
    // Opens a copy that belongs to no file.
    using EditordeAc = std::function<void(const OnizlenenEvrak& evrak)>;

    // Without `editordeAc` it is there to look at and to save, not to work on.
    EvrakOnizlemesi(QWidget* ust, std::shared_ptr<const OnizlenenEvrak> evrak,
                    const std::optional<EditordeAc>& editordeAc = {});

private:
    void calismaDugmeleri(const EditordeAc& editordeAc);
    QLayout* ustSatir() const;
    QWidget* icerik() const;
    Gorev<void> uygulamadaAc();
    Gorev<void> kaydet();

    const std::shared_ptr<const OnizlenenEvrak> evrak_;
    SatirIletisi* hata_;
    SatirIletisi* kaydedildi_;
    QBoxLayout* dugmeler_;
    QString kopya_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
