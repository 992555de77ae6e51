/*
 * Builds the detail fields of the filter and ties each one to a string member of the model's
 * filter, named by a member pointer. Text fields are bound by `modeleBagla`, dates by their own
 * connections in both directions. A separate function makes the button that resets the whole
 * filter.
 */
#include "Kovenar/Sayfalar/Ictihat/IctihatAyrintiAlanlari.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/ModelAlani.h"

namespace kovenar::arayuz {

IctihatAyrintiAlanlari::IctihatAyrintiAlanlari(IctihatModeli& model, bool genis)
    : model_(model)
{
    auto* daire = yaziAlani(u"Daire / kurul"_s, {}, 80, &IctihatFiltresi::daire);
    const auto ornekGoster = [this, daire] {
        daire->alan()->setPlaceholderText(IctihatMetinleri::daireOrnegi(model_.durum().daireliMerciSecili()));
    };
    // Called once by hand, because the signal reports only later changes of the model.
    ornekGoster();
    connect(&model_, &IctihatModeli::degisti, this, ornekGoster);

    const auto cift = [genis](QWidget* ilk, QWidget* ikinci) {
        return genis ? yatay(12, {pay(ustte(ilk)), pay(ustte(ikinci))}) : dikey(12, {ilk, ikinci});
    };
    auto* tarihler = cift(tarihAlani(u"Tarihten"_s, &IctihatFiltresi::tarihBas),
                          tarihAlani(u"Tarihe"_s, &IctihatFiltresi::tarihSon));
    auto* numaralar = cift(yaziAlani(u"Esas no"_s, u"2023/1234"_s, 20, &IctihatFiltresi::esasNo),
                           yaziAlani(u"Karar no"_s, u"2024/567"_s, 20, &IctihatFiltresi::kararNo));
    setLayout(dikey(12, {daire, tarihler, numaralar}));
}

EtiketliAlan* IctihatAyrintiAlanlari::yaziAlani(const QString& baslik, const QString& yer, int sinir, Uye uye)
{
    auto* alan = new EtiketliAlan(baslik, {}, yer, sinir);
    // `uye` is captured by value, since the binding outlives this call. The generic lambda gives a
    // const or a writable reference, depending on the state it is handed.
    modeleBagla(alan->alan(), model_, [uye](auto& d) -> auto& { return d.filtre.*uye; });
    return alan;
}

QWidget* IctihatAyrintiAlanlari::tarihAlani(const QString& baslik, Uye uye)
{
    auto* alan = new IstegeBagliTarih(baslik, model_.durum().filtre.*uye);
    connect(alan, &IstegeBagliTarih::degisti, this, [this, uye](const QString& gun) {
        model_.degistir([&](IctihatDurumu& d) { d.filtre.*uye = gun; });
    });
    // The title is what tells the model which date is half filled, so the two date fields need
    // different titles.
    connect(alan, &IstegeBagliTarih::yarimKaldi, &model_,
            [this, baslik](bool yarim) { model_.yarimAyarla(baslik, yarim); });
    // Brings changes made elsewhere, such as an emptied filter, back into the field. With `alan`
    // as the context, the connection ends with the field.
    connect(&model_, &IctihatModeli::degisti, alan,
            [this, alan, uye] { alan->ayarla(model_.durum().filtre.*uye); });
    return alan;
}

QWidget* suzgeciTemizleDugmesi(IctihatModeli& model)
{
    // The button keeps a reference to `model`, which therefore has to outlive it.
    auto* temizle = dugme(u"Temizle"_s, [&model] { model.ata(&IctihatDurumu::filtre, {}); });
    const auto dolu = [&model] { return model.durum().filtre.etkinSayisi() > 0; };
    // Only hides: the button has no parent here, and showing it would open it as a window of its
    // own.
    if (!dolu())
        temizle->hide();
    QObject::connect(&model, &IctihatModeli::degisti, temizle,
                     [temizle, dolu] { temizle->setVisible(dolu()); });
    return temizle;
}

} // namespace kovenar::arayuz
