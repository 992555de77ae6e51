#pragma once

#include <QFont>

namespace kovenar::arayuz {

// The styles of text. Sizes are whole pixels and stand nowhere else.
enum class Yazi {
    govde,
    govdeOrta, // medium weight: row titles
    baslik,    // heading of a card or section
    aciklama,
    aciklamaOrta, // field labels
    aciklamaKalin,
    dipnot,
    dipnotOrta,
    sayfaBasligi,
    sayfacikBasligi,
    iletiBasligi,
    bolmeBasligi,
    kaynakBasligi,
    kod,      // addresses, codes, numbers
    kucukKod, // times, versions, step numbers
    okuma,    // decisions and laws
};

void yaziTipleriniYukle();
QFont yaziTipi(Yazi bicim);
// The label font: fixed width with spaced letters, meant for capitals.
QFont etiketTipi(int boyut);
QFont logoTipi(double boyut);
QFont okumaTipi(int boyut);

} // namespace kovenar::arayuz
