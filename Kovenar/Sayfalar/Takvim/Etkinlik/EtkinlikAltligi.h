#pragma once

#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;

// Below the form: what went wrong, and the buttons or the question that stands in their place.
class EtkinlikAltligi : public QWidget
{
    Q_OBJECT
public:
    EtkinlikAltligi(EtkinlikModeli& model, std::function<void()> kapat);

private:
    void goster();
    QLayout* eylemSatiri();
    QLayout* silmeOnayi();
    QLayout* kapsamSorusu();
    QLayout* yenidenSorusu();
    QLayout* zamanSorusu();

    EtkinlikModeli& model_;
    std::function<void()> kapat_;
    Bolge *hataKutusu_, *satir_;
    // Where the keyboard goes when the row changes: never to a button that deletes.
    QWidget* ilkOdak_ = nullptr;
    QString hata_;
    std::optional<std::pair<EtkinlikModeli::Soru, bool>> gosterilen_;
};

} // namespace kovenar::arayuz
