#include "Kovenar/Model/BildirimGosterici.h"

#include "Deneme/Dongu.h"

#include <gtest/gtest.h>

#include <QDBusMessage>
#include <QProcess>
#include <QStandardPaths>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

struct Gelen
{
    uint yerineGectigi;
    QString baslik, govde;
    QStringList eylemler;
};

} // namespace

class SahteBildirimServisi : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.Notifications")
public:
    QList<Gelen> gelenler;
    QList<uint> kapatilanlar;

public Q_SLOTS:
    QStringList GetCapabilities() { return {u"actions"_s, u"body-markup"_s}; }
    void CloseNotification(uint numara) { kapatilanlar << numara; }
    uint Notify(const QString&, uint eski, const QString&, const QString& baslik, const QString& govde,
                const QStringList& eylemler, const QVariantMap&, int)
    {
        gelenler.append({eski, baslik, govde, eylemler});
        return eski ? eski : uint(gelenler.size());
    }

Q_SIGNALS:
    void ActionInvoked(uint numara, const QString& eylem);
    void NotificationClosed(uint numara, uint neden);
};

namespace {

// A message bus of the test's own.
class BildirimGostericiTesti : public testing::Test
{
protected:
    void SetUp() override
    {
        if (QStandardPaths::findExecutable(u"dbus-daemon"_s).isEmpty())
            GTEST_SKIP() << "dbus-daemon is not installed";
        yol.start(u"dbus-daemon"_s, {u"--session"_s, u"--nofork"_s, u"--print-address"_s});
        ASSERT_TRUE(yol.waitForReadyRead());
        const QString adres = QString::fromUtf8(yol.readLine()).trimmed();
        auto servisYolu = QDBusConnection::connectToBus(adres, u"servis"_s);
        ASSERT_TRUE(servisYolu.registerObject(u"/org/freedesktop/Notifications"_s, &servis,
                                              QDBusConnection::ExportAllContents));
        ASSERT_TRUE(servisYolu.registerService(u"org.freedesktop.Notifications"_s));
        gosterici = std::make_unique<BildirimGosterici>(QDBusConnection::connectToBus(adres, u"program"_s));
        gosterici->kur();
        EXPECT_TRUE(bekle(gosterici->izinDurumu()));
    }
    void TearDown() override
    {
        gosterici.reset();
        QDBusConnection::disconnectFromBus(u"servis"_s);
        QDBusConnection::disconnectFromBus(u"program"_s);
        yol.kill();
        yol.waitForFinished();
    }
    void goster(const YerelBildirim& bildirim)
    {
        const auto sayi = servis.gelenler.size();
        gosterici->goster(bildirim);
        EXPECT_TRUE(dondur([&] { return servis.gelenler.size() > sayi; }));
        // Its number comes back.
        EXPECT_TRUE(bekle(gosterici->izinDurumu()));
        dondur([] { return false; }, 50);
    }

    QProcess yol;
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

    Q_EMIT servis.ActionInvoked(99, u"YENIDEN_BAGLAN"_s);
    Q_EMIT servis.ActionInvoked(1, u"YENIDEN_BAGLAN"_s);
    EXPECT_TRUE(dondur([&] { return baglanan.has_value(); }));
    EXPECT_EQ(baglanan, Bilesen::uyapAvukat);
    EXPECT_EQ(oneGeldi, 1);
    Q_EMIT servis.ActionInvoked(1, u"default"_s);
    EXPECT_TRUE(dondur([&] { return tiklanan.has_value(); }));
}

TEST_F(BildirimGostericiTesti, APersonsNotificationsAreTakenBackAlsoOnTheirWay)
{
    goster({.baslik = u"Yeni e-Tebligat"_s, .bilesen = Bilesen::uets, .kimlik = u"1"_s});
    goster({.baslik = u"Yeniden giriş yapın"_s, .bilesen = Bilesen::hesap});
    gosterici->goster({.baslik = u"Yeni e-Tebligat"_s, .bilesen = Bilesen::uets, .kimlik = u"2"_s});
    gosterici->geriCek();
    EXPECT_TRUE(dondur([&] { return servis.kapatilanlar == QList{1u, 3u}; }));
}

TEST(BildirimsizMasaustuTesti, CostsOneLine)
{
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
