#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"
#include "KovenarTemel/Http/SistemVekili.h"
#include "KovenarTemel/Metin/Metin.h"

#include "Deneme/Dongu.h"
#include "Deneme/Kart/SahteSertifika.h"
#include "Testler/Ciftler/SusanVekilAyari.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QElapsedTimer>
#include <QProcess>
#include <QSemaphore>
#include <QSslKey>
#include <QSslServer>
#include <QTcpServer>
#include <QTcpSocket>

#include <csignal>
#include <unistd.h>

using namespace kovenar;
using namespace std::chrono_literals;
using deneme::bekle;
using deneme::dondur;
using Tur = TasimaHatasi::Tur;

namespace {

// Answers by a table of targets; every other one gets its own body back.
struct Sunucu
{
    Sunucu()
        : http([this](HTTPIstegi istek) {
            istekler.push_back(istek);
            return yanitla(yanitlar.value(istek.hedef, HTTPYaniti{200, {}, istek.govde.bayt}));
        })
    {
        http.baslat();
    }
    static Gorev<HTTPYaniti> yanitla(HTTPYaniti yanit) { co_return yanit; }
    QString adres(const QString& yol) const { return u"http://127.0.0.1:%1%2"_s.arg(http.port()).arg(yol); }

    QMap<QString, HTTPYaniti> yanitlar;
    std::vector<HTTPIstegi> istekler;
    HTTPSunucusu http;
};

// Accepts connections, counts the requests on them, and does with each connection as told.
struct HamSunucu
{
    explicit HamSunucu(std::function<void(QTcpSocket&)> islem)
    {
        sunucu.listen(QHostAddress::LocalHost);
        QObject::connect(&sunucu, &QTcpServer::newConnection, &sunucu, [this, islem] {
            QTcpSocket* soket = sunucu.nextPendingConnection();
            QObject::connect(soket, &QTcpSocket::readyRead, soket, [this, soket, islem] {
                gelen += soket->readAll();
                if (gelen.endsWith("\r\n\r\n") || gelen.endsWith('$'))
                    islem(*soket);
            });
            QObject::connect(soket, &QTcpSocket::disconnected, soket, [this] { ++kopan; });
        });
    }
    QString adres() const { return u"http://127.0.0.1:%1/"_s.arg(sunucu.serverPort()); }

    QTcpServer sunucu;
    QByteArray gelen;
    int kopan = 0;
};

// The process that looks the proxy up; 0 while there is none.
pid_t vekilSureci()
{
    for (const QString& is : QDir(u"/proc/self/task"_s).entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        const auto oku = [](const QString& yol) {
            QFile dosya(u"/proc/"_s + yol);
            return dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray();
        };
        for (const QByteArray& surec : oku(u"self/task/%1/children"_s.arg(is)).split(' ')) {
            if (oku(QString::fromLatin1(surec) + u"/comm"_s) == "proxy\n")
                return surec.toInt();
        }
    }
    return 0;
}

TasimaHatasi hatasi(HTTPIstemciPortu& istemci, const GidenIstek& istek)
{
    try {
        bekle(istemci.gonder(istek));
    } catch (const TasimaHatasi& hata) {
        return hata;
    }
    ADD_FAILURE() << "There was an answer";
    return {Tur::gecersizIstek, true};
}

} // namespace

TEST(HTTPAdresi, kokeniAyirir)
{
    const auto adres = HTTPAdresi::coz(u"HTTPS://Ornek.Test/a%2Eb/../c+d?e"_s);
    ASSERT_TRUE(adres);
    EXPECT_EQ(adres->metin, u"HTTPS://Ornek.Test/a%2Eb/../c+d?e");
    EXPECT_TRUE(adres->ayniKoken(*HTTPAdresi::coz(u"https://ornek.test:443"_s)));
    EXPECT_FALSE(adres->ayniKoken(*HTTPAdresi::coz(u"http://ornek.test:443"_s)));
    for (const QString& bozuk : {u""_s, u"/yol"_s, u"ftp://a"_s, u"https://"_s, u"https://a b"_s,
                                 u"https://a/\n"_s, u"ornek.test/a"_s, u"https://a:99999"_s})
        EXPECT_FALSE(HTTPAdresi::coz(bozuk)) << bozuk.toStdString();
    for (const QString& yerel : {u"http://localhost:1"_s, u"http://127.9.9.9"_s, u"http://[::1]:80/"_s})
        EXPECT_TRUE(HTTPAdresi::coz(yerel)->geriDongu()) << yerel.toStdString();
    for (const QString& uzak : {u"http://127.0.0.1.ornek.test"_s, u"http://10.0.0.1"_s, u"http://[fe80::1]"_s,
                                u"http://127.0.0.1@ornek.test"_s})
        EXPECT_FALSE(HTTPAdresi::coz(uzak)->geriDongu()) << uzak.toStdString();
}

TEST(HTTPIstemcisi, istegiOlduguGibiTasir)
{
    Sunucu sunucu;
    HTTPIstemcisi istemci;
    sunucu.yanitlar[u"/yok"_s] = {404, {{u"X-Ad"_s, u"şu"_s}}, "{}"};

    GidenIstek istek{
        .yontem = "PUT", .adres = sunucu.adres(u"/a%2Fb/../c?d=+"_s), .govde = QByteArray("iki\0uc", 6)};
    istek.baslikKoy("X-Kimlik", "1");
    istek.baslikKoy("x-kimlik", "2");
    istek.baslikKoy("x-bos", "");
    EXPECT_EQ(bekle(istemci.gonder(istek)).govde, QByteArray("iki\0uc", 6));
    const HTTPIstegi& gelen = sunucu.istekler.at(0);
    EXPECT_EQ(gelen.yontem, u"PUT");
    EXPECT_EQ(gelen.hedef, u"/a%2Fb/../c?d=+");
    EXPECT_EQ(gelen.baslik(u"x-kimlik"), u"2"_s);
    EXPECT_EQ(gelen.baslik(u"x-bos"), u""_s);
    EXPECT_EQ(gelen.baslik(u"content-type"), std::nullopt);
    EXPECT_EQ(gelen.baslik(u"expect"), std::nullopt);

    const GelenYanit yok = bekle(istemci.gonder({.adres = sunucu.adres(u"/yok"_s)}));
    EXPECT_EQ(yok.durum, 404);
    EXPECT_EQ(yok.govde, "{}");
    EXPECT_EQ(yok.basliklar.value(u"x-ad"_s), u"şu");

    const QByteArray buyuk(3'000'000, 'x');
    EXPECT_EQ(bekle(istemci.gonder({.yontem = "POST", .adres = sunucu.adres(u"/"_s), .govde = buyuk})).govde,
              buyuk);
    bekle(istemci.gonder({.yontem = "POST", .adres = sunucu.adres(u"/"_s)}));
    EXPECT_EQ(sunucu.istekler.back().baslik(u"content-length"), u"0"_s);
}

TEST(HTTPIstemcisi, onlyAReadFollowsRedirectsAndOnlyWithinItsOrigin)
{
    Sunucu sunucu;
    Sunucu yabanci;
    HTTPIstemcisi istemci;
    sunucu.yanitlar[u"/yerel"_s] = {307, {{u"location"_s, u"/son"_s}}, {}};
    sunucu.yanitlar[u"/gorildi"_s] = {303, {{u"location"_s, u"son"_s}}, {}};
    sunucu.yanitlar[u"/disari"_s] = {302, {{u"location"_s, yabanci.adres(u"/kap"_s)}}, {}};
    sunucu.yanitlar[u"/dongu"_s] = {302, {{u"location"_s, u"/dongu"_s}}, {}};
    const auto gonder = [&](const QString& yol, const QByteArray& yontem = "GET") {
        return bekle(istemci.gonder({.yontem = yontem,
                                     .adres = sunucu.adres(yol),
                                     .basliklar = {{"authorization", "Bearer gizli"}}}));
    };

    EXPECT_EQ(gonder(u"/yerel"_s, "POST").durum, 307);
    EXPECT_EQ(gonder(u"/gorildi"_s, "PUT").durum, 303);
    EXPECT_EQ(gonder(u"/dongu"_s, "DELETE").durum, 302);
    EXPECT_EQ(sunucu.istekler.size(), 3u);

    EXPECT_EQ(gonder(u"/yerel"_s).sonAdres, sunucu.adres(u"/son"_s));
    EXPECT_EQ(sunucu.istekler.back().baslik(u"authorization"), u"Bearer gizli"_s);
    EXPECT_EQ(gonder(u"/gorildi"_s).durum, 200);

    const GelenYanit disari = gonder(u"/disari"_s);
    EXPECT_EQ(disari.durum, 302);
    EXPECT_EQ(disari.yonlendirme, yabanci.adres(u"/kap"_s));
    EXPECT_TRUE(yabanci.istekler.empty());
    EXPECT_EQ(gonder(u"/dongu"_s).durum, 302);
}

TEST(HTTPIstemcisi, cancelledTaskSendsNothing)
{
    Sunucu sunucu;
    HTTPIstemcisi istemci;
    GorevKapsami kapsam;
    for (int i = 0; i < 200; ++i) {
        kapsam
            .baslat([](Gorev<GelenYanit> gonderim) -> Gorev<void> {
                const Bekleyis<void> iptal;
                co_await iptal.iptalde([iptal] { iptal.coz(); });
                co_await std::move(gonderim);
            }(istemci.gonder({.yontem = "POST", .adres = sunucu.adres(u"/ode"_s)})))
            .iptalEt();
        dondur();
    }
    bekle(istemci.gonder({.adres = sunucu.adres(u"/"_s)}));
    EXPECT_EQ(sunucu.istekler.size(), 1u);
}

TEST(HTTPIstemcisi, hicbirGonderimiYinelemez)
{
    HTTPIstemcisi istemci;
    HamSunucu kapatan([](QTcpSocket& soket) { soket.disconnectFromHost(); });
    const GidenIstek istek{.yontem = "POST", .adres = kapatan.adres(), .govde = "bir kez$"};
    const TasimaHatasi hata = hatasi(istemci, istek);
    EXPECT_EQ(hata.tur, Tur::baglantiKoptu);
    EXPECT_TRUE(hata.gonderilmisOlabilir);
    dondur();
    EXPECT_EQ(kapatan.gelen.count("POST"), 1);

    // The first answer leaves the connection open; the server closes it when the second request comes.
    int sira = 0;
    HamSunucu ikinciyiKapatan([&sira](QTcpSocket& soket) {
        if (++sira == 1)
            soket.write("HTTP/1.1 200 OK\r\ncontent-length: 0\r\n\r\n");
        else
            soket.disconnectFromHost();
    });
    bekle(istemci.gonder({.adres = ikinciyiKapatan.adres()}));
    EXPECT_EQ(hatasi(istemci, {.yontem = "POST", .adres = ikinciyiKapatan.adres(), .govde = "$"}).tur,
              Tur::baglantiKoptu);
    dondur();
    EXPECT_EQ(ikinciyiKapatan.gelen.count("POST"), 1);
}

TEST(HTTPIstemcisi, gonderilmeyeniYanitsizKalandanAyirir)
{
    HTTPIstemcisi istemci;
    QTcpServer kapali;
    kapali.listen(QHostAddress::LocalHost);
    const QString kapaliAdres = u"http://127.0.0.1:%1/"_s.arg(kapali.serverPort());
    kapali.close();
    HamSunucu susan([](QTcpSocket&) {});
    HamSunucu sacmalayan([](QTcpSocket& soket) {
        soket.write("merhaba\r\n\r\n");
        soket.disconnectFromHost();
    });
    HamSunucu yarimBirakan([](QTcpSocket& soket) {
        soket.write("HTTP/1.1 200 OK\r\nx-a: b\r\n");
        soket.disconnectFromHost();
    });
    const struct
    {
        GidenIstek istek;
        Tur tur;
        bool gonderilmisOlabilir;
    } durumlar[] = {
        {{.adres = u"olmaz"_s}, Tur::gecersizIstek, false},
        {{.adres = u"http://ornek.test/"_s}, Tur::gecersizIstek, false},
        {{.adres = kapaliAdres, .basliklar = {{"a", "b\r\nc: d"}}}, Tur::gecersizIstek, false},
        {{.adres = kapaliAdres}, Tur::baglanilamadi, false},
        {{.adres = susan.adres(), .sessizlikSiniri = 100ms}, Tur::zamanAsimi, true},
        {{.adres = susan.adres(), .toplamSinir = 100ms}, Tur::zamanAsimi, true},
        {{.adres = sacmalayan.adres()}, Tur::gecersizYanit, true},
        {{.adres = yarimBirakan.adres()}, Tur::baglantiKoptu, true},
    };
    for (const auto& durum : durumlar) {
        const TasimaHatasi hata = hatasi(istemci, durum.istek);
        EXPECT_EQ(hata.tur, durum.tur) << durum.istek.adres.toStdString();
        EXPECT_EQ(hata.gonderilmisOlabilir, durum.gonderilmisOlabilir) << durum.istek.adres.toStdString();
    }
}

TEST(HTTPIstemcisi, taninmayanSertifikayaHicbirSeySoylemez)
{
    const deneme::Anahtar anahtar = deneme::anahtarUret();
    QSslConfiguration ayar = QSslConfiguration::defaultConfiguration();
    EVP_PKEY_up_ref(anahtar.get()); // QSslKey frees it
    ayar.setPrivateKey(QSslKey(Qt::HANDLE(anahtar.get()), QSsl::PrivateKey));
    ayar.setLocalCertificate(QSslCertificate(deneme::sertifikaYap(anahtar), QSsl::Der));
    QSslServer sunucu;
    sunucu.setSslConfiguration(ayar);
    sunucu.listen(QHostAddress::LocalHost);
    HTTPIstemcisi istemci;
    const TasimaHatasi hata = hatasi(istemci, {.adres = u"https://127.0.0.1:%1/"_s.arg(sunucu.serverPort())});
    EXPECT_EQ(hata.tur, Tur::guvenliDegil);
    EXPECT_FALSE(hata.gonderilmisOlabilir);
}

TEST(HTTPIstemcisi, sirBaskaKullanicininPrograminaGitmez)
{
    if (::getuid() != 0)
        GTEST_SKIP() << "Only root can hand a socket to another user.";
    QTcpServer sunucu;
    sunucu.listen(QHostAddress::LocalHost);
    sunucu.pauseAccepting();
    HTTPIstemcisi istemci;
    for (const uid_t sahip : {65'533, 0}) {
        ASSERT_EQ(::fchown(int(sunucu.socketDescriptor()), sahip, gid_t(-1)), 0);
        GidenIstek istek{.yontem = "POST", .adres = u"http://127.0.0.1:%1/"_s.arg(sunucu.serverPort())};
        istek.toplamSinir = 300ms;
        istek.sirTasir = true;
        try {
            bekle(istemci.gonder(istek));
            ADD_FAILURE() << "nobody answers there";
        } catch (const TasimaHatasi& hata) {
            EXPECT_EQ(hata.gonderilmisOlabilir, sahip == 0);
        }
    }
}

TEST(HTTPIstemcisi, iptalBaglantiyiHemenKeser)
{
    HTTPIstemcisi istemci;
    // Also while a program runs that was started meanwhile.
    QProcess program;
    HamSunucu susan([&](QTcpSocket&) { program.start(u"sleep"_s, {u"60"_s}); });
    SistemSaati saat;
    QElapsedTimer gecen;
    const auto sonuc =
        bekle([](HTTPIstemcisi& i, QString adres, SaatPortu& s, QElapsedTimer& g) -> Gorev<int> {
            const auto ilk = co_await ilkBiten(i.gonder({.adres = adres}),
                                               [](SaatPortu& s2, QElapsedTimer& g2) -> Gorev<void> {
                                                   co_await s2.bekle(50);
                                                   g2.start();
                                               }(s, g));
            co_return int(ilk.index());
        }(istemci, susan.adres(), saat, gecen));
    EXPECT_EQ(sonuc, 1);
    EXPECT_TRUE(dondur([&] { return susan.kopan == 1; }));
    EXPECT_LT(gecen.elapsed(), 100);
    EXPECT_EQ(program.state(), QProcess::Running);
    program.kill();
    program.waitForFinished();
}

TEST(HTTPIstemcisi, baslikYeterseGovdeyiBeklemez)
{
    HTTPIstemcisi istemci;
    HamSunucu yavas([](QTcpSocket& soket) {
        soket.write("HTTP/1.1 100 Continue\r\n\r\nHTTP/1.1 200 OK\r\nx-a: b\r\ncontent-length: 9999\r\n\r\n");
    });
    const GelenYanit yanit = bekle(istemci.gonder({.adres = yavas.adres(), .yalnizBaslik = true}));
    EXPECT_EQ(yanit.durum, 200);
    EXPECT_EQ(yanit.basliklar.value(u"x-a"_s), u"b");
}

TEST(HTTPIstemcisi, vekilYalnizBaskaBilgisayarIcindir)
{
    Sunucu vekil;
    Sunucu hedef;
    const QByteArray adres = vekil.adres({}).toUtf8();
    for (const char* ad : {"http_proxy", "https_proxy"})
        qputenv(ad, adres);
    HTTPIstemcisi istemci;
    bekle(istemci.gonder({.adres = hedef.adres(u"/"_s)}));
    EXPECT_TRUE(vekil.istekler.empty());
    EXPECT_EQ(hedef.istekler.size(), 1u);
    // The look-up of the proxy does not wait for the shared workers.
    QSemaphore birak;
    const int isciler = QThreadPool::globalInstance()->maxThreadCount();
    for (int i = 0; i < isciler; ++i)
        QThreadPool::globalInstance()->start([&birak] { birak.acquire(); });
    EXPECT_FALSE(hatasi(istemci, {.adres = u"https://ornek.test/gizli"_s}).gonderilmisOlabilir);
    birak.release(isciler);
    QThreadPool::globalInstance()->waitForDone();
    ASSERT_EQ(vekil.istekler.size(), 1u);
    EXPECT_EQ(vekil.istekler.at(0).yontem, u"CONNECT");
    EXPECT_EQ(vekil.istekler.at(0).hedef, u"ornek.test:443");
    for (const char* ad : {"http_proxy", "https_proxy"})
        qunsetenv(ad);
}

TEST(SistemVekili, isNotWaitedForWhereItsSettingNeverAnswers)
{
    const QString uzak = u"https://ornek.test/a?b"_s;
    const auto vekil = [](const QString& adres, std::chrono::milliseconds sinir) {
        return bekle(sistemVekili(adres, sinir));
    };
    {
        const deneme::SusanVekilAyari susan(10s);
        QElapsedTimer gecen;
        gecen.start();
        EXPECT_EQ(vekil(uzak, 100ms).type(), QNetworkProxy::NoProxy);
        // The next ones not at all.
        for (const QString& adres : {uzak, u"https://baska.test"_s, u"https://127.0.0.1:1"_s})
            EXPECT_EQ(vekil(adres, 60s).type(), QNetworkProxy::NoProxy);
        EXPECT_LT(gecen.elapsed(), 3'000);
    }
    // In the office again, its answer counts.
    qputenv("https_proxy", "http://ad:gizli@vekil.test:3128");
    EXPECT_TRUE(dondur([&] { return vekil(uzak, 5s).hostName() == u"vekil.test"_s; }));
    EXPECT_EQ(vekil(uzak, 5s),
              QNetworkProxy(QNetworkProxy::HttpProxy, u"vekil.test"_s, 3128, u"ad"_s, u"gizli"_s));
    EXPECT_EQ(vekil(u"https://[::1]/"_s, 5s).type(), QNetworkProxy::NoProxy);
    // Also when a change of network has brought the look-up down.
    const pid_t onceki = vekilSureci();
    ASSERT_GT(onceki, 0) << "no process of its own";
    ::kill(onceki, SIGKILL);
    EXPECT_EQ(vekil(uzak, 5s).hostName(), u"vekil.test");
    EXPECT_NE(vekilSureci(), onceki);
    qunsetenv("https_proxy");
}
