#pragma once

#include "Kovenar/Sayfalar/Mevzuat/MevzuatModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class SonucKarti;
class TembelListe;

// The work area of the legislation page: the hits, else the law's articles, else the introduction.
class MevzuatIcerigi : public QWidget
{
    Q_OBJECT
public:
    explicit MevzuatIcerigi(MevzuatModeli& model);

private:
    QWidget* kanunuKur();
    void goster();
    void digeriniGoster();
    QLayout* sonuclar();
    void maddeleriGoster();
    void seciliyiGoster();

    MevzuatModeli& model_;
    Bolge *hata_, *kanunBasligi_, *diger_;
    TembelListe* maddeler_;
    QWidget* kanun_;
    SonucKarti* kart_ = nullptr;
    QWidget* ozet_ = nullptr;
    std::optional<MevzuatDurumu> gosterilen_;
};

} // namespace kovenar::arayuz
