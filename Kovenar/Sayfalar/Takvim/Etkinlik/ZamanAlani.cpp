/*
 * Ties a day or hour field to the event form in both directions, and reports half-typed input to
 * the model.
 */
#include "Kovenar/Sayfalar/Takvim/Etkinlik/ZamanAlani.h"

#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikModeli.h"

namespace kovenar::arayuz {

ZamanAlani::ZamanAlani(EtkinlikModeli& model, Tur tur, const QString& ad, Bag bag)
    : VakitAlani(tur, ad, bag.oku(model.f()))
    , model_(model)
{
    connect(this, &VakitAlani::degisti, this, [this, bag](const QString& deger) {
        model_.degistir([&](EtkinlikFormu& f) { bag.yaz(f, deger); });
        // Reads the value back, so the field shows what the form now holds rather than what was
        // typed.
        ayarla(bag.oku(model_.f()));
    });
    connect(this, &VakitAlani::yarimKaldi, &model, [&model, ad, tur](bool yarim) {
        const auto hata = tur == Tur::gun ? EtkinlikFormu::tarihHatasi : EtkinlikFormu::saatHatasi;
        // The model keys these errors by `ad`, so fields of one form need different names.
        model.yarimAyarla(ad, yarim ? std::optional(hata) : std::nullopt);
    });
    connect(&model, &EtkinlikModeli::degisti, this, [this, oku = bag.oku] { ayarla(oku(model_.f())); });
}

QString ZamanAlani::baslangic() const
{
    return model_.f().basT;
}

QWidget* satirEtiketi(const QString& yazi)
{
    auto* etiket = aciklama(yazi)->sarma();
    etiket->setFixedWidth(74);
    return etiket;
}

} // namespace kovenar::arayuz
