/*
 * Joins the lists of the sample groups and the three single samples into one list, sorted by name,
 * so a caller needs only this function.
 */
#include "Ornekler.h"

#include <algorithm>

namespace kovenar::ornekler {

QList<Ornek> butunOrnekler()
{
    QList<Ornek> hepsi{parcalarOrnegi(), renkVeYaziOrnegi(), simgelerOrnegi()};
    hepsi << arsivOrnekleri();
    hepsi << asistanOnayiOrnekleri();
    hepsi << ayarlarOrnekleri();
    hepsi << bulutOrnekleri();
    hepsi << dosyalarimOrnekleri();
    hepsi << durumOrnekleri();
    hepsi << editorOrnekleri();
    hepsi << girisOrnekleri();
    hepsi << hesapOrnekleri();
    hepsi << kartOrnekleri();
    hepsi << kaynakOrnekleri();
    hepsi << ortakOrnekleri();
    hepsi << pencereOrnekleri();
    hepsi << sayfaOrnekleri();
    hepsi << soruOrnekleri();
    hepsi << takvimOrnekleri();
    hepsi << taslakOrnekleri();
    hepsi << tebligatOrnekleri();
    hepsi << uyapOrnekleri();
    // QString compares by code unit, so "takvim" comes before "takvim-gun". The sort is not
    // stable: two samples with one name would have no set order.
    std::ranges::sort(hepsi, {}, &Ornek::ad);
    return hepsi;
}

} // namespace kovenar::ornekler
