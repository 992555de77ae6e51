#include "EkranOrnegi.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatSatiriGorunumu.h"

#include <QTest>

namespace kovenar::ornekler {

namespace {

QWidget* bagli()
{
    return sayfaPenceresi(Sayfa::tebligatlar, Senaryo::olagan, [](OnizlemeOrtami& o) {
        o.panelServisleri.tebligatlar.oturum.durum = UetsOturumu::Durum::bagli;
    });
}

void satiraBas(QWidget* pencere, int sira)
{
    QTest::qWait(20);
    pencere->findChildren<TebligatSatiriGorunumu*>().at(sira)->click();
    QTest::qWait(20);
    sayfacigaGec(pencere);
}

} // namespace

QList<Ornek> tebligatOrnekleri()
{
    return {
        {u"e-tebligat"_s, {1440, 900}, [] { return sayfaPenceresi(Sayfa::tebligatlar, Senaryo::kopuk); }},
        {u"e-tebligat-soru"_s, {1000, 800}, bagli, [](QWidget* pencere) { satiraBas(pencere, 0); }},
        {u"e-tebligat-ayrinti"_s,
         {1000, 800},
         bagli,
         [](QWidget* pencere) {
             satiraBas(pencere, 2);
             for (auto* dugme : pencere->findChildren<QPushButton*>()) {
                 if (dugme->text() == u"Delilleri getir")
                     dugme->click();
             }
         }},
    };
}

} // namespace kovenar::ornekler
