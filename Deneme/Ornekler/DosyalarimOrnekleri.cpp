/*
 * Opens the case list as a lawyer or a citizen sees it, connected or not, with or without a local
 * and cloud archive behind it. A window is first prepared with its data; after it is shown, a
 * second step presses buttons or changes the open environment through acikOrtam, and often waits
 * for a text that marks the wanted state.
 */
#include "EkranOrnegi.h"

#include "Deneme/Onizleme/OnizlemeArsivi.h"
#include "Kovenar/Sayfalar/Belge/HizliBakis.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"

#include <QComboBox>
#include <QCoreApplication>
#include <QTest>

namespace kovenar::ornekler {

namespace {

QWidget* pencereyiKur(const std::function<void(OnizlemeOrtami&)>& hazirla)
{
    // The cache is shared by the whole process. When all screens are saved in one run, a list left
    // by an earlier sample would otherwise show up here.
    AvukatDosyaOnbellegi::paylasilan().temizle();
    return sayfaPenceresi(Sayfa::dosyalarim, Senaryo::olagan, [&hazirla](OnizlemeOrtami& o) {
        o.tercihler.yaz(u"dosyalarim.avukat.birim"_s, u"0920"_s);
        hazirla(o);
    });
}

QWidget* dosyalarim()
{
    return pencereyiKur([](OnizlemeOrtami&) {});
}

// With a download that waits and a cloud that is up to date.
QWidget* arsivliDosyalarim()
{
    struct Arsiv
    {
        // The order matters: the clock is given by the caller, hat and yerel are then built from
        // it, and yerel is destroyed before the line it is connected to.
        SaatPortu& saat;
        deneme::BulutHatti hat{saat};
        OnizlemeArsivi yerel{saat};
    };
    std::shared_ptr<Arsiv> arsiv;
    // Captured by reference because the archive can only be made here, where the window's clock is
    // known. The pointer must be filled before the connection below copies it.
    QWidget* pencere = pencereyiKur([&arsiv](OnizlemeOrtami& o) {
        arsiv.reset(new Arsiv{o.saat});
        arsiv->yerel.bulutuAc(arsiv->hat);
        arsiv->yerel.vatandasEkle();
        o.kaynakServisleri.arsivHizmeti = &arsiv->yerel.servis;
        o.kaynakServisleri.vatandasPortu.arsiv = SaklananVeri{u"100******46"_s, 1'766'000'000'000};
    });
    // It goes with the window.
    QObject::connect(pencere, &QObject::destroyed, [arsiv] {});
    // From here the connection holds the only reference. It is released in QObject's destructor,
    // after QWidget's has deleted the child widgets that use the archive.
    return pencere;
}

// Presses a button of the heading, and waits for a line of its card.
auto kart(const QString& dugme, const QString& yazi)
{
    // Captures by copy, since the returned function runs long after the arguments are gone.
    return [=](QWidget* pencere) {
        yazincaya(u"senkron"_s)(pencere);
        bas(pencere, dugme);
        yazincaya(yazi)(pencere);
    };
}

void vatandasOl(const QString& oturum)
{
    QTest::qWait(10);
    // The portal's state is set before the account type changes, so that whatever reacts to the
    // change already finds it.
    acikOrtam().kaynakServisleri.vatandasPortu.durum.status = oturum;
    acikOrtam().servisler.hesapTuruDegistir(HesapTuru::vatandas);
}

void baglantiyiKes(QWidget*)
{
    QTest::qWait(10);
    // Works on a copy and assigns the whole map back, so the other components keep their states
    // and the model learns of the change through ata.
    auto bilesenler = *acikOrtam().model.bilesenler;
    bilesenler[Bilesen::uyapAvukat] = {};
    acikOrtam().model.bilesenler.ata(bilesenler);
}

void dosyayiAc(QWidget* pencere)
{
    bas(pencere, u"İstanbul 1. Asliye"_s);
}

void evrakiAc(QWidget* pencere, const QString& evrak)
{
    // A PDF must be closed before its library goes.
    qAddPostRoutine([] { acikOrtam().modeller.birak(); });
    // The document can only be pressed once its case is open.
    dosyayiAc(pencere);
    bas(pencere, evrak);
    // Waits for the page window and, if it holds a quick look, until that is ready; a window
    // without one is enough by itself. The result is ignored, so after the default five seconds
    // the sample goes on with what there is.
    std::ignore = QTest::qWaitFor([pencere] {
        const auto* sayfalar = pencere->findChild<HizliBakis*>();
        return pencere->findChild<SayfaPenceresi*>() && (!sayfalar || sayfalar->hazir());
    });
}

} // namespace

QList<Ornek> dosyalarimOrnekleri()
{
    return {
        {u"dosyalarim-baglantisiz"_s, {1000, 720}, dosyalarim, baglantiyiKes},
        {u"dosyalarim"_s, {1440, 900}, dosyalarim, dosyayiAc},
        {u"evrak-onizleme-tarama"_s, {1000, 720}, dosyalarim, [](QWidget* p) { evrakiAc(p, u"Tebligat"_s); }},
        {u"evrak-onizleme-udf"_s, {1000, 720}, dosyalarim, [](QWidget* p) { evrakiAc(p, u"Dilekçe"_s); }},
        {u"evrak-onizleme-pdf"_s, {1240, 820}, dosyalarim, [](QWidget* p) { evrakiAc(p, u"Bilirkişi"_s); }},
        {u"dosyalarim-indirme"_s, {1240, 820}, arsivliDosyalarim, kart(u"Bilgisayara"_s, u"Arşivde"_s)},
        {u"dosyalarim-bulut"_s, {1240, 820}, arsivliDosyalarim, kart(u"Buluta"_s, u"kullanılıyor"_s)},
        {u"dosyalarim-bulut-kapali"_s,
         {1240, 820},
         arsivliDosyalarim,
         [](QWidget* pencere) {
             kart(u"Buluta"_s, u"kullanılıyor"_s)(pencere);
             bas(pencere, u"Durdur"_s);
             yazincaya(u"sunucu tarafında"_s)(pencere);
         }},
        // The stored list, while the portal's is on its way.
        {u"dosyalarim-taraniyor"_s,
         {1240, 820},
         arsivliDosyalarim,
         [](QWidget* pencere) {
             // QComboBox sends activated only when a user chooses, so it is sent by hand: the page
             // acts as if the first entry were picked again, and the picture catches the stored
             // list before the new one arrives.
             Q_EMIT pencere->findChild<QComboBox*>()->activated(0);
             yazincaya(u"henüz yenilenmedi"_s)(pencere);
         }},
        {u"dosyalarim-cevrimdisi"_s,
         {1240, 820},
         arsivliDosyalarim,
         [](QWidget* pencere) {
             baglantiyiKes(pencere);
             yazincaya(u"dosya gösteriliyor"_s)(pencere);
         }},
        {u"dosyalarim-vatandas-giris"_s,
         {1000, 720},
         dosyalarim,
         [](QWidget*) { vatandasOl(u"DISCONNECTED"_s); }},
        {u"dosyalarim-vatandas"_s,
         {1240, 820},
         arsivliDosyalarim,
         [](QWidget* pencere) {
             // With the portal connected the citizen's cases can be opened; the next sample uses
             // the same archive without a connection and waits for the offline notice.
             vatandasOl(u"CONNECTED"_s);
             bas(pencere, u"Muğla"_s);
         }},
        {u"dosyalarim-vatandas-cevrimdisi"_s,
         {1240, 820},
         arsivliDosyalarim,
         [](QWidget* pencere) {
             vatandasOl(u"DISCONNECTED"_s);
             yazincaya(u"Bağlantı yok"_s)(pencere);
         }},
    };
}

} // namespace kovenar::ornekler
