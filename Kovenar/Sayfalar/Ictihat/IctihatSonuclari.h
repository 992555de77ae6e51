#pragma once

#include "Kovenar/Sayfalar/Ictihat/IctihatModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class Dugme;
class Etiket;
class KaydirmaAlani;
class SonucKarti;

// One page of a search's results, with its order and the way to the next.
class IctihatSonuclari : public QWidget
{
    Q_OBJECT
public:
    explicit IctihatSonuclari(IctihatModeli& model);

private:
    QWidget* ustuKur();
    QWidget* sayfalayiciyiKur();
    void goster();
    QLayout* liste();
    void sayfalayiciyiGoster();

    IctihatModeli& model_;
    Bolge *hata_, *liste_;
    Etiket *ozet_, *sayfa_;
    Dugme *onceki_, *sonraki_;
    QWidget *ust_, *sayfalayici_, *araniyor_, *eski_;
    KaydirmaAlani* alan_;
    SonucKarti* kart_ = nullptr;
    std::optional<IctihatYaniti> gosterilenYanit_;
    std::optional<KovenarHatasi> gosterilenHata_;
};

} // namespace kovenar::arayuz
