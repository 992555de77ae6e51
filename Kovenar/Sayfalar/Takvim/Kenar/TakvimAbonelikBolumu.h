#pragma once

#include "Kovenar/Kit/Parca/Yukleme.h"
#include "KovenarAlan/Takvim/Takvim.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QWidget>

#include <functional>

class QAbstractButton;

namespace kovenar::arayuz {

class Bolge;
class PanelServisleri;

// The feed for the calendars of phones. Its address is a secret: it shows after it was made, for as long as
// this section lives, and is written nowhere.
class TakvimAbonelikBolumu : public QWidget
{
    Q_OBJECT
public:
    TakvimAbonelikBolumu(PanelServisleri& servisler, std::function<void(const QString&)> bildir);

private:
    Gorev<void> yukle();
    Gorev<void> olustur();
    Gorev<void> kapat();
    Gorev<void> yurut(Gorev<void> islem);
    Gorev<void> takvimdeAc();

    void goster();
    QLayout* durumSatirlari();
    QLayout* adresKutusu();

    PanelServisleri& servisler_;
    std::function<void(const QString&)> bildir_;
    Yukleme<TakvimAboneligi> durum_;
    std::optional<TakvimAboneligi::Adres> adres_;
    bool mesgul_ = false;

    QAbstractButton* acici_;
    Bolge* icerik_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
