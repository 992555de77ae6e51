/*
 * Lists the example screens of one page, each with a name, a window size and a function that makes
 * the window. Some add a step that runs on the window, such as a click or a wait. The makers share
 * two helpers, which adjust the OnizlemeOrtami before the page is shown: one sets a connected
 * session, the other a server scenario with uyapBagli off.
 */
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

auto sunucuyla(PanelSenaryosu senaryo)
{
    return sayfada(Sayfa::tebligatlar, [senaryo](OnizlemeOrtami& o) {
        o.panelServisleri.senaryoAyarla(senaryo);
        o.panelServisleri.tebligatlar.uyapBagli = false;
    });
}

void satiraBas(QWidget* pencere, int sira)
{
    // Lets the event loop run so that the rows exist; sira counts from 0 and must be below the
    // number of rows.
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
             bas(pencere, u"Delilleri getir"_s);
         }},
        {u"e-tebligat-bagli"_s, {1000, 900}, bagli},
        {u"e-tebligat-bos"_s, enDar, sunucuyla(PanelSenaryosu::bos), [](QWidget*) { QTest::qWait(1500); }},
        {u"e-tebligat-hata"_s, enDar, sunucuyla(PanelSenaryosu::hata), yazincaya(u"ulaşılamıyor"_s)},
    };
}

} // namespace kovenar::ornekler
