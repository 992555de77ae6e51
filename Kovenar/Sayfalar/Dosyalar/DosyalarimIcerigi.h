#pragma once

#include "Kovenar/Sayfalar/Dosyalar/DosyaTarayicisi.h"

namespace kovenar::arayuz {

class DosyalarimModeli;
class DosyaListesi;
class Etiket;
class Secici;

// "Dosyalarım" for a party to proceedings.
class DosyalarimIcerigi : public DosyaTarayicisi
{
    Q_OBJECT
public:
    DosyalarimIcerigi(const ArayuzOrtami& ortam, DosyalarimModeli& model,
                      EvrakOnizlemesi::EditordeAc editordeAc);
    ~DosyalarimIcerigi() override;

private:
    void goster();
    void turleriGoster();
    QLayout* durumSatiri();
    QLayout* girisAlani();

    DosyalarimModeli& model_;
    Bolge* oturum_;
    QStringList turler_;
    Secici* tur_;
    Etiket* guncelleme_;
    DosyaListesi* liste_;
};

} // namespace kovenar::arayuz
