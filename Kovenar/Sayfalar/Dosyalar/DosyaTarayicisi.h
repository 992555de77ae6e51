#pragma once

#include "Kovenar/Sayfalar/Belge/EvrakOnizlemesi.h"

namespace kovenar::arayuz {

struct ArayuzOrtami;
class DosyaTarayiciModeli;

// The page around either portal's card: heading, hint, error, and the preview sheet.
class DosyaTarayicisi : public QWidget
{
    Q_OBJECT
protected:
    struct Cerceve
    {
        QString aciklama;
        QString kartBasligi;
        QString asistanMetni;
        // Beside the heading, and under it.
        Oge dugmeler = nullptr;
        Oge rozet = nullptr;
    };

    DosyaTarayicisi(const ArayuzOrtami& ortam, DosyaTarayiciModeli& model,
                    EvrakOnizlemesi::EditordeAc editordeAc);
    void kur(const Cerceve& cerceve, QLayout* icerik);
    // Says that the page shows stored data; null while it does not.
    QWidget* cevrimdisiSatiri() const;
    // Out of a part that is about to be hidden or disabled: Qt would hand it on to the sidebar.
    void odagiAl(const QWidget* parca);

private:
    void hatayiGoster();
    void onizlemeyiGoster();

    const QString etiket_;
    DosyaTarayiciModeli& model_;
    const EvrakOnizlemesi::EditordeAc editordeAc_;
    Bolge* hata_;
    std::shared_ptr<const OnizlenenEvrak> onizlenen_;
    std::optional<SayfaTutucu<EvrakOnizlemesi>> sayfacik_;
};

} // namespace kovenar::arayuz
