/*
 * Places both grant views in a section of the account page and reads the lists again when the
 * number of waiting grants changes.
 */
#include "Kovenar/Sayfalar/Ortak/OrtakYetkilerBolumu.h"

#include "Kovenar/Sayfalar/Ortak/OrtakYetkiGorunumleri.h"

namespace kovenar::arayuz {

OrtakYetkilerBolumu::OrtakYetkilerBolumu(const ArayuzOrtami& ortam)
    : HesapBolumu(u"Ortak e-İmza yetkileri"_s,
                  u"Büronuzdaki avukat ve çalışanlar, Ortak e-İmza istasyonunuz üzerinden kartınızı bu "
                  u"yetkilerle kullanabilir. Kart ve PIN istasyonda kalır."_s)
    , model_(ortam.modeller.al<OrtakYetkiModeli>(
          ortam.kaynakDeposu.servisler(),
          [&rozet = ortam.ortakYetkiRozeti](int sayi) { rozet.bekleyenAyarla(sayi); }))
{
    // The model may still hold an earlier visit, so it is reset before the views first draw it,
    // unless something is being sent.
    model_.sifirla();
    icerikEkle({ortakYetkiGorunumleri(model_, *ortam.ortakYetkiRozeti.bekleyen > 0)});
    bekleyen_ = ortam.ortakYetkiRozeti.bekleyen.dinle([this] { yenile(); });
    model_.yukle();
}

void OrtakYetkilerBolumu::yenile()
{
    // Her own answer changes the badge too.
    if (!model_.durum().mesgul)
        model_.yukle(false);
}

} // namespace kovenar::arayuz
