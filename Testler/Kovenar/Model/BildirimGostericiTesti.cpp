/*
 * Runs the desktop notifier against a fake notification service that sits on a second bus
 * connection, so that what it sends and gets back passes through D-Bus. The fake writes down each
 * Notify call and each closed number, and the tests compare those lists. They play the desktop's
 * part by emitting the fake's signals. As replies arrive later, a test must turn the event loop
 * before it looks at a result.
 */
#include "Kovenar/Model/BildirimGosterici.h"

#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeKaynakServisleri.h"
#include "Kovenar/Kok/ArayuzKoprusu.h"
#include "Kovenar/Model/OrtakYetkiRozeti.h"
#include "KovenarHizmetler/Tebligat/YeniTebligatIzleyici.h"
#include "Testler/Ciftler/VeriyoluTesti.h"

#include <QDBusContext>
#include <QDBusMessage>
#include <QTemporaryDir>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

// One recorded Notify call. The fake fills it by position, so the order of the fields counts.
struct Gelen
{
    // The number of the notification that this one replaces, 0 for a new one.
    uint yerineGectigi;
    QString baslik, govde;
    QStringList eylemler;
    // The urgency hint of the D-Bus standard: 0 low, 1 normal, 2 critical. A call without the hint
    // is recorded as 1.
    uint ivedilik;
};

} // namespace

class SahteBildirimServisi : public QObject, protected QDBusContext
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.Notifications")
public:
    QList<Gelen> gelenler;
    QList<uint> kapatilanlar;
    // While set, Notify answers with an error, yet still records the call, so that refused
    // attempts can be counted.
    bool reddeder = false;

public Q_SLOTS:
    // With body-markup on offer the body is read as markup, which is why the notifier has to
    // escape it.
    QStringList GetCapabilities() { return {u"actions"_s, u"body-markup"_s}; }
    void CloseNotification(uint numara) { kapatilanlar << numara; }
    uint Notify(const QString&, uint eski, const QString&, const QString& baslik, const QString& govde,
                const QStringList& eylemler, const QVariantMap& ekler, int)
    {
        // The error reply takes the place of the return value. The method runs on all the same, so
        // the refused call lands in the list below.
        if (reddeder)
            sendErrorReply(u"org.freedesktop.Notifications.Error.ExcessNotificationGeneration"_s,
                           u"Çok fazla"_s);
        gelenler.append({eski, baslik, govde, eylemler, ekler.value(u"urgency"_s, 1).toUInt()});
        // A replacement keeps its number; a new one gets the count of calls so far, replacements
        // and refusals included. After calls answered with 1, 2 and 3 the next new one is 4.
        return eski ? eski : uint(gelenler.size());
    }

Q_SIGNALS:
    void ActionInvoked(uint numara, const QString& eylem);
    void NotificationClosed(uint numara, uint neden);
};

namespace {

class BildirimGostericiTesti : public VeriyoluTesti
{
protected:
    void SetUp() override
    {
        VeriyoluTesti::SetUp();
        // A skip in the base class ends only the base's SetUp, so this one has to stop by itself.
        if (IsSkipped())
            return;
        // The object comes before the name, and both before kur(), so that whoever finds the name
        // also finds the object.
        ASSERT_TRUE(masaustu.registerObject(u"/org/freedesktop/Notifications"_s, &servis,
                                            QDBusConnection::ExportAllContents));
        ASSERT_TRUE(masaustu.registerService(u"org.freedesktop.Notifications"_s));
        gosterici = std::make_unique<BildirimGosterici>(program);
        gosterici->kur();
        EXPECT_TRUE(bekle(gosterici->izinDurumu()));
    }
    // Shows one notification and returns when the notifier has had time to learn its number. Tests
    // that replace, close or click it afterwards depend on that.
    void goster(const YerelBildirim& bildirim)
    {
        const auto sayi = servis.gelenler.size();
        gosterici->goster(bildirim);
        EXPECT_TRUE(dondur([&] { return servis.gelenler.size() > sayi; }));
        // Its number comes back.
        EXPECT_TRUE(bekle(gosterici->izinDurumu()));
        // The condition is never true, so the loop turns for the full 50 ms.
        dondur([] { return false; }, 50);
    }

    SahteBildirimServisi servis;
    std::unique_ptr<BildirimGosterici> gosterici;
};

} // namespace

TEST_F(BildirimGostericiTesti, ActionReachesTheComponent)
{
    int oneGeldi = 0;
    std::optional<Bilesen> baglanan, tiklanan;
    gosterici->oneGetir = [&] { ++oneGeldi; };
    gosterici->yenidenBaglanIstendi = [&](Bilesen b) { baglanan = b; };
    gosterici->tiklandi = [&](std::optional<Bilesen> b) { tiklanan = b; };
    const YerelBildirim bildirim{.baslik = u"UYAP bağlantısı koptu"_s,
                                 .govde = u"<b>Yılmaz</b> & Kaya"_s,
                                 .bilesen = Bilesen::uyapAvukat,
                                 .yenidenBaglanEylemi = true};
    goster(bildirim);
    EXPECT_EQ(servis.gelenler[0].govde, u"&lt;b&gt;Yılmaz&lt;/b&gt; &amp; Kaya");
    EXPECT_TRUE(servis.gelenler[0].eylemler.contains(u"Yeniden bağlan"_s));
    goster(bildirim);
    EXPECT_EQ(servis.gelenler[1].yerineGectigi, 1u) << "the newer one takes the place of the older";

    // 99 was never handed out. Signals arrive in order, so when the answer to 1 is there, 99 has
    // been dealt with, and the count of one below shows that it did nothing.
    Q_EMIT servis.ActionInvoked(99, u"YENIDEN_BAGLAN"_s);
    Q_EMIT servis.ActionInvoked(1, u"YENIDEN_BAGLAN"_s);
    EXPECT_TRUE(dondur([&] { return baglanan.has_value(); }));
    EXPECT_EQ(baglanan, Bilesen::uyapAvukat);
    EXPECT_EQ(oneGeldi, 1);
    // "default" is the standard's key for a click on the notification itself.
    Q_EMIT servis.ActionInvoked(1, u"default"_s);
    EXPECT_TRUE(dondur([&] { return tiklanan.has_value(); }));
}

TEST_F(BildirimGostericiTesti, APersonsNotificationsAreTakenBackAlsoOnTheirWay)
{
    goster({.baslik = u"Yeni e-Tebligat"_s, .bilesen = Bilesen::uets, .kimlik = u"1"_s});
    goster({.baslik = u"Yeniden giriş yapın"_s, .bilesen = Bilesen::hesap});
    // Calls the notifier directly instead of the helper: number 3 is still on its way when
    // geriCek() runs, and has to be closed once it is known. Number 2, about the account, stays.
    gosterici->goster({.baslik = u"Yeni e-Tebligat"_s, .bilesen = Bilesen::uets, .kimlik = u"2"_s});
    gosterici->geriCek();
    EXPECT_TRUE(dondur([&] { return servis.kapatilanlar == QList{1u, 3u}; }));
    // The PIN was given.
    goster({.baslik = u"PIN"_s, .kimlik = u"pin"_s, .soru = true});
    EXPECT_EQ(servis.gelenler.last().ivedilik, 2u) << "the desktop keeps it until it is answered";
    gosterici->geriCek(u"pin"_s);
    // Same kimlik as the one just closed, again taken back before its number is known. It comes as
    // a new notification: a replacement would have kept number 4, and 5 is expected.
    gosterici->goster({.baslik = u"PIN"_s, .kimlik = u"pin"_s});
    gosterici->geriCek(u"pin"_s);
    EXPECT_TRUE(dondur([&] { return servis.kapatilanlar == (QList{1u, 3u, 4u, 5u}); }));
}

TEST_F(BildirimGostericiTesti, AGrantThatWasAnsweredIsNoNewsAnyMore)
{
    const QTemporaryDir klasor;
    KullaniciTercihleri tercihler(klasor.path());
    ornekler::OnizlemeKaynakServisleri servisler;
    SistemSaati saat;
    OrtakYetkiRozeti rozet(tercihler, servisler, *gosterici, saat);
    rozet.izle(u"k1"_s);
    ASSERT_TRUE(dondur([&] { return servis.gelenler.size() == 1; }));
    // Nothing is pending any more, so the badge must take back the notification that it caused
    // itself.
    rozet.bekleyenAyarla(0);
    EXPECT_TRUE(dondur([&] { return servis.kapatilanlar == QList{1u}; }));
}

TEST_F(BildirimGostericiTesti, ANotificationThatTheDesktopRefusedIsAnnouncedAgain)
{
    const QTemporaryDir klasor;
    SistemSaati saat;
    ArayuzKoprusu kopru(saat);
    GorevKapsami kapsam;
    // The lambda captures nothing and takes all it needs as parameters. Those are copied into the
    // coroutine's frame, while captures would be gone with the temporary lambda.
    kapsam.baslat([](BildirimGosterici& g, Akis<UygulamaOlayi> olaylar) -> Gorev<void> {
        while (const auto olay = co_await olaylar.sonraki())
            g.goster(std::get<YerelBildirim>(*olay));
    }(*gosterici, kopru.olayAkisi({})));
    int gosterilen = 0;
    QObject::connect(gosterici.get(), &BildirimGosterici::gosterildi, [&] { ++gosterilen; });

    // A new store on the same folder each time, so that the test reads what was written to disk
    // and not what the watcher holds in memory.
    const auto depo = [&] { return std::make_unique<hizmet::DosyaGorulenTebligatDeposu>(klasor.path()); };
    hizmet::YeniTebligatIzleyici izleyici(depo(), kopru);
    // Hands the watcher an inbox and tells whether the store takes over exactly these ids within
    // 300 ms. The id also makes the date: "2" was sent on 02.03.2025.
    const auto gelir = [&](const QStringList& kimlikler) {
        UetsGelenKutusu kutu;
        for (const QString& id : kimlikler)
            kutu.tebligatlar.append({.id = id, .gonderim = u"0%1.03.2025 10:00"_s.arg(id)});
        izleyici.listeGeldi(kutu);
        return dondur([&] { return depo()->oku() == kimlikler; }, 300);
    };
    // The first list is stored without a notification, so the count of calls below starts at 0.
    EXPECT_TRUE(gelir({u"1"_s}));
    servis.reddeder = true;
    // Each refused round adds one call, 1 and then 2, and leaves id 2 out of the store. That is
    // why the next list announces it again.
    for (int i = 1; i <= 2; ++i) {
        EXPECT_FALSE(gelir({u"2"_s, u"1"_s}));
        EXPECT_EQ(servis.gelenler.size(), i);
    }
    EXPECT_EQ(gosterilen, 0);
    servis.reddeder = false;
    EXPECT_TRUE(gelir({u"2"_s, u"1"_s}));
    EXPECT_EQ(gosterilen, 1);
}

TEST(BildirimsizMasaustuTesti, CostsOneLine)
{
    // No connection of this name was ever opened, so it is not connected. Both kur() and goster()
    // meet that, but together they may report it once.
    BildirimGosterici gosterici(QDBusConnection(u"yok"_s));
    int satir = 0;
    gosterici.sorun = [&](const QString&) { ++satir; };
    gosterici.kur();
    gosterici.goster({.baslik = u"Deneme"_s});
    EXPECT_FALSE(bekle(gosterici.izinDurumu()));
    dondur();
    EXPECT_EQ(satir, 1);
}

#include "BildirimGostericiTesti.moc"
