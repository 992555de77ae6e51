#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Takvim/TakvimEkrani.h"

#include <QAbstractButton>
#include <QLineEdit>
#include <QTest>

namespace kovenar::ornekler {

namespace {

auto takvim(TakvimGorunumu gorunum)
{
    return [gorunum] {
        return sayfaPenceresi(Sayfa::takvim, Senaryo::olagan, [gorunum](OnizlemeOrtami& onizleme) {
            onizleme.tercihler.yaz(u"takvim.gorunum"_s, hamDeger(gorunum));
            onizleme.panelServisleri.takvim.yol = [&onizleme](QString) { return onizleme.saat.bekle(0); };
        });
    };
}

TakvimModeli& modeli(QWidget* pencere)
{
    QTest::qWait(20);
    return pencere->findChild<TakvimEkrani*>()->model();
}

void tikla(QWidget* pencere, const QString& ad)
{
    QTest::qWait(20);
    for (auto* aday : pencere->findChildren<QAbstractButton*>()) {
        if (aday->isVisible() && (aday->accessibleName() == ad || aday->text() == ad))
            return aday->click();
    }
}

void araclariAc(QWidget* pencere)
{
    for (const auto& ad :
         {u"Büro düzenle"_s, u"Telefon takvimine bağla"_s, u"Bağlantı oluştur"_s, u"Takvimde ara"_s})
        tikla(pencere, ad);
    if (auto* alan = qobject_cast<QLineEdit*>(pencere->focusWidget()))
        alan->setText(u"büro"_s);
    modeli(pencere).bildir(u"Etkinlik güncellendi."_s);
    QTest::qWait(350);
}

void seriyiAc(QWidget* pencere)
{
    auto& model = modeli(pencere);
    model.pencereAc(*std::ranges::find(model.gorunurOrnekler(), true, &TakvimOrnegi::tekrarli));
    tikla(pencere, u"+ Hatırlatma ekle"_s);
    tikla(pencere, u"Kaydet"_s);
}

} // namespace

QList<Ornek> takvimOrnekleri()
{
    return {
        {u"takvim"_s, {1440, 900}, takvim(TakvimGorunumu::ay)},
        {u"takvim-hafta"_s, {1440, 900}, takvim(TakvimGorunumu::hafta)},
        {u"takvim-liste"_s, {1440, 1100}, takvim(TakvimGorunumu::liste), araclariAc},
        {u"takvim-etkinlik"_s, {1440, 900}, takvim(TakvimGorunumu::hafta), seriyiAc},
        {u"takvim-yeni"_s,
         {1000, 720},
         takvim(TakvimGorunumu::gun),
         [](QWidget* pencere) {
             modeli(pencere).yeniEtkinlikAc();
             tikla(pencere, u"Ekle"_s);
         }},
    };
}

} // namespace kovenar::ornekler
