/*
 * Runs the program with its windows and works it as a user does, by finding visible widgets and
 * pressing them. The base class has set up the surroundings already; the constructor then points
 * the settings to the trial server and stores a token, so programiAc finds an account. Here kok
 * and uygulama take the place of ajan, which stays null, so programiKapat does the stopping and
 * the check of the log.
 */
#include "ArayuzTesti.h"

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QAbstractButton>
#include <QApplication>
#include <QComboBox>
#include <QLabel>

namespace kovenar {

using deneme::bekle;

ArayuzTesti::ArayuzTesti()
{
    arayuz::Tema::kur(GorunumTercihi::acik);
    kart.ortamiKur();
    qputenv("TZ_ESIGN_APP", adalet.adres().toUtf8());
    sunucu.bolumEkle(meslektas);
    sunucu.bolumEkle(taslaklar);
    portal().kalem.alinanlar.clear();
    altyapi::DosyaAyarDeposu(veriKlasoru()).guncelle([&](Ayarlar& a) { a.apiKoku = sunucu.kok(); });
    altyapi::AnahtarZinciriKasasi().metinYaz(u"deneme-belirteci-0"_s, KasaHesabi::cihazBelirteci);
    tercihler = std::make_unique<arayuz::KullaniciTercihleri>();
    tercihler->yaz(arayuz::TercihAnahtari::sihirbazTamamlandi, true);
}

ArayuzTesti::~ArayuzTesti()
{
    if (kok)
        programiKapat();
    qunsetenv("TZ_AGENT_PKCS11_LIB");
}

void ArayuzTesti::programiAc()
{
    kok = std::make_unique<arayuz::UygulamaKoku>(*tercihler, arayuz::KokAyari{port, &kullanici});
    uygulama = std::make_unique<arayuz::KovenarUygulamasi>(*kok, *tercihler);
    // Connected before baslat, so that no request for the PIN is missed. degisti may come again
    // while a PIN is being checked, and pinDogrulaniyor keeps a second one from being sent then.
    QObject::connect(&model(), &arayuz::UygulamaModeli::degisti, uygulama.get(), [this] {
        if (pinKendiliginden && *model().pinIstegi && !*model().pinDogrulaniyor)
            model().pinGonder(kart.pin(), false);
    });
    uygulama->baslat({});
    eslestir();
    EXPECT_TRUE(tarifBekle());
}

void ArayuzTesti::programiKapat()
{
    // uygulama was built on kok, so it goes first, and the event loop turns after each of the two.
    bekle(kok->uygulama().durdur(), 60'000);
    uygulama.reset();
    deneme::dondur();
    kok.reset();
    deneme::dondur();
    gunluguDenetle(durumKlasoru() + u"/ajan.log"_s, {kart.pin(), u"2025/412"_s});
}

void ArayuzTesti::uyapaBaglan()
{
    const auto giris = iste(u"/uyap/login-eimza"_s, JSONDegeri::Nesne{{u"pin"_s, adalet.pin}});
    ASSERT_EQ(giris.durum, 200) << giris.govde.veri().constData();
    ASSERT_TRUE(
        olana([&] { return model().bilesenDurumu(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli; }));
}

QWidgetList ArayuzTesti::parcalar()
{
    // Widgets given to deleteLater are destroyed now and cannot turn up in the list. Its pointers
    // are good only until the event loop turns again.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QWidgetList hepsi = QApplication::allWidgets();
    hepsi.removeIf([](const QWidget* parca) { return !parca->isVisible(); });
    return hepsi;
}

void ArayuzTesti::bas(const QString& ad)
{
    QAbstractButton* dugme = nullptr;
    ASSERT_TRUE(olana([&] {
        // Looked up anew on each turn, since a sheet may open or close meanwhile. With a modal
        // window only its own buttons count; otherwise, if a sheet is shown, only buttons on
        // sheets do.
        const QWidget* ustteki = QApplication::activeModalWidget();
        // In a window that is not in use sheets are not modal, and one may stand over another.
        const bool sayfada = !ustteki && gorunen<arayuz::SayfaPenceresi>();
        return (dugme = gorunen<QAbstractButton>([&](const QAbstractButton& d) {
                    return d.isEnabled() && (!ustteki || d.window() == ustteki) &&
                           (!sayfada || qobject_cast<arayuz::SayfaPenceresi*>(d.window())) &&
                           (d.accessibleName().startsWith(ad) || d.text().startsWith(ad));
                })) != nullptr;
    })) << qPrintable(ad);
    dugme->click();
}

bool ArayuzTesti::yazar(const QString& metin)
{
    return olana([&] { return gorunen<QLabel>([&](const QLabel& e) { return e.text().contains(metin); }); });
}

void ArayuzTesti::turuSecVeOnayla(const QString& tur)
{
    QComboBox* turler = nullptr;
    ASSERT_TRUE(olana([&] {
        return (turler = gorunen<QComboBox>(
                    [](const auto& s) { return s.accessibleName() == u"Evrak türü"_s && s.count() > 0; }));
    }));
    // Choosing an entry from code does not emit activated, which Qt keeps for the user's choice,
    // so it is emitted by hand.
    Q_EMIT turler->activated(turler->findText(tur));
    bas(u"Mahkemeyi, esas numarasını"_s);
}

} // namespace kovenar
