/*
 * Opens the calendar page in its views and in its failure states. A setup function first writes
 * the view and replaces the preview server's answers; after showing, another function drives the
 * page through its model and its buttons. Answers come through the event loop, so the model is
 * reached only after a short wait.
 */
#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Takvim/TakvimEkrani.h"

#include <QLineEdit>
#include <QTest>

namespace kovenar::ornekler {

namespace {

// Returns a builder that keeps its own copy of the view, so it can run long after this call.
auto takvim(TakvimGorunumu gorunum)
{
    return [gorunum] {
        return sayfaPenceresi(Sayfa::takvim, Senaryo::olagan, [gorunum](OnizlemeOrtami& onizleme) {
            onizleme.tercihler.yaz(u"takvim.gorunum"_s, hamDeger(gorunum));
            // The handler stays in the environment and refers back to it, so it is valid just as
            // long as the environment is.
            onizleme.panelServisleri.takvim.yol = [&onizleme](QString) { return onizleme.saat.bekle(0); };
        });
    };
}

TakvimModeli& modeli(QWidget* pencere)
{
    // Runs the event loop for 20 ms so that answers with a zero delay can arrive before the model
    // is used.
    QTest::qWait(20);
    return pencere->findChild<TakvimEkrani*>()->model();
}

void araclariAc(QWidget* pencere)
{
    // The order matters: these steps build on each other, and the last should leave the focus in
    // the search field.
    for (const auto& ad :
         {u"Büro düzenle"_s, u"Telefon takvimine bağla"_s, u"Bağlantı oluştur"_s, u"Takvimde ara"_s})
        bas(pencere, ad);
    // With no focus, or with it on another widget, the cast gives null and the text is skipped.
    if (auto* alan = qobject_cast<QLineEdit*>(pencere->focusWidget()))
        alan->setText(u"büro"_s);
    modeli(pencere).bildir(u"Etkinlik güncellendi."_s);
    QTest::qWait(350);
}

void sunucuYok(OnizlemeOrtami& o)
{
    o.tercihler.yaz(u"takvim.gorunum"_s, hamDeger(TakvimGorunumu::gun));
    o.panelServisleri.senaryoAyarla(PanelSenaryosu::hata);
}

// As a coroutine, it fails after the wait, so the caller meets the error when awaiting and not
// when calling.
Gorev<void> kopuk(SaatPortu& saat)
{
    co_await saat.bekle(0);
    throw KovenarHatasi(u"AG"_s, {}, 503);
}

// The server answers once: the next month stays unknown, and the hearings are old.
void eksikKalsin(OnizlemeOrtami& o)
{
    auto& esitleme = o.panelServisleri.tebligatlar.esitleme.durusma;
    // The last success lies 26 days back: 26 × 86,400,000 = 2,246,400,000 ms. That is more than a
    // 32-bit int can hold, hence the LL.
    esitleme = {.sonBasari = o.saat.simdiMs() - 26 * 86'400'000LL, .sonuc = u"uyap_bagli_degil"_s};
    o.panelServisleri.takvim.yol = [&o, gelen = 0](const QString& islem) mutable {
        // The count rises only for "etkinlikleriGetir", as && stops early for other calls. The
        // first such call finds 0 and succeeds, the second finds 1 and fails.
        return islem == u"etkinlikleriGetir" && gelen++ > 0 ? kopuk(o.saat) : o.saat.bekle(0);
    };
}

void seriyiAc(QWidget* pencere)
{
    auto& model = modeli(pencere);
    // The result is dereferenced unchecked, so the first day shown must hold a repeating event.
    model.pencereAc(*std::ranges::find(model.gunler()[0].ornekler, true, &TakvimOrnegi::tekrarli));
    bas(pencere, u"+ Hatırlatma ekle"_s);
    bas(pencere, u"Kaydet"_s);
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
             bas(pencere, u"Ekle"_s);
         }},
        {u"takvim-eksik"_s,
         {1366, 768},
         sayfada(Sayfa::takvim, eksikKalsin),
         [](QWidget* pencere) { modeli(pencere).kaydir(1); }},
        {u"takvim-gun"_s, enDar, takvim(TakvimGorunumu::gun)},
        {u"takvim-hata"_s, enDar, sayfada(Sayfa::takvim, sunucuYok), yazincaya(u"ulaşılamıyor"_s)},
    };
}

} // namespace kovenar::ornekler
