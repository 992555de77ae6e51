#include "KovenarTemel/Gorev/Bekleyis.h"
#include "KovenarTemel/Http/HTTPAyristirici.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"
#include "KovenarTemel/Metin/Metin.h"

#include "Deneme/Dongu.h"

#include <gtest/gtest.h>

#include <QTcpSocket>
#include <QTimer>

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace kovenar;
using namespace std::chrono_literals;
using deneme::dondur;

namespace {

// A caller that speaks HTTP by hand.
class HamArayan
{
public:
    explicit HamArayan(quint16 port)
    {
        soket.connectToHost(QHostAddress(QHostAddress::LocalHost), port);
        EXPECT_TRUE(dondur([this] { return soket.state() == QAbstractSocket::ConnectedState; }));
    }
    void yaz(const QByteArray& metin) { soket.write(metin); }
    // Everything that has come, once `bitis` stands at its end.
    QByteArray oku(const QByteArray& bitis)
    {
        EXPECT_TRUE(dondur(
            [&] {
                gelen += soket.readAll();
                return gelen.endsWith(bitis);
            },
            30'000))
            << gelen.left(1000).toStdString();
        return std::exchange(gelen, {});
    }
    bool kapandi()
    {
        return dondur([this] {
            gelen += soket.readAll();
            return soket.state() == QAbstractSocket::UnconnectedState;
        });
    }

    QTcpSocket soket;
    QByteArray gelen;
};

// Answers "<method> <target> <kind of body>:<body>" and keeps the requests.
struct Yankilayan
{
    explicit Yankilayan(HTTPSunucuAyari ayar = {})
        : sunucu(
              [this](HTTPIstegi istek) {
                  istekler.push_back(istek);
                  return yanitla(std::move(istek));
              },
              std::move(ayar))
    {
        sunucu.baslat();
    }

    static Gorev<HTTPYaniti> yanitla(HTTPIstegi istek)
    {
        const QByteArray tur = QByteArray::number(int(istek.govde.tur));
        co_return HTTPYaniti{istek.govde.tur == GovdeDurumu::Tur::buyuk ? 413 : 200,
                             {},
                             istek.yontem.toUtf8() + ' ' + istek.hedef.toUtf8() + ' ' + tur + ':' +
                                 istek.govde.bayt.left(100) + '$'};
    }

    std::vector<HTTPIstegi> istekler;
    HTTPSunucusu sunucu;
};

} // namespace

TEST(HTTPIletisi, sorguIlkDegeriVerir)
{
    const HTTPIstegi istek(u"post", u"/a?x=1&x=2&flag&ad=%C5%9Fu+bu#son"_s, {{u"X-Ad"_s, u"d"_s}});
    EXPECT_EQ(istek.yontem, u"POST");
    EXPECT_EQ(istek.yol(), u"/a");
    EXPECT_EQ(istek.baslik(u"x-AD"), u"d"_s);
    EXPECT_EQ(istek.sorgu(),
              (QMap<QString, QString>{{u"x"_s, u"1"_s}, {u"flag"_s, u""_s}, {u"ad"_s, u"şu+bu"_s}}));
    EXPECT_TRUE(HTTPIstegi(u"GET", u"/a"_s).sorgu().isEmpty());
    EXPECT_TRUE(HTTPIstegi(u"GET", u"/a?x=1&y=%zz"_s).sorgu().isEmpty());
}

TEST(HTTPSunucusu, ayniBaglantidaIstekleriSiraylaYanitlar)
{
    Yankilayan y;
    HamArayan arayan(y.sunucu.port());
    // The first arrives in pieces, the last two at once.
    arayan.yaz("POST /bir?a=1 HTTP/1.1\r\nHost: x\r\nX-Test: a\r\nx-test: b\r\nConte");
    dondur();
    arayan.yaz("nt-Length: 5\r\n\r\nmer");
    dondur();
    arayan.yaz("ha");
    const QByteArray ilk = arayan.oku("$");
    EXPECT_TRUE(ilk.startsWith("HTTP/1.1 200 \r\n")) << ilk.toStdString();
    EXPECT_TRUE(ilk.endsWith("\r\n\r\nPOST /bir?a=1 0:merha$")) << ilk.toStdString();
    EXPECT_EQ(y.istekler.at(0).baslik(u"x-test"), u"b"_s);
    EXPECT_EQ(y.istekler.at(0).uzakAdres, u"127.0.0.1");
    arayan.yaz("POST /iki HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n3\r\nabc\r\n2;x=y\r\nde\r\n0\r\n\r\n"
               "GET /uc HTTP/1.1\r\nConnection: close\r\n\r\n");
    EXPECT_TRUE(arayan.kapandi());
    EXPECT_TRUE(arayan.gelen.contains("POST /iki 0:abcde$")) << arayan.gelen.toStdString();
    EXPECT_TRUE(arayan.gelen.endsWith("GET /uc 1:$")) << arayan.gelen.toStdString();
}

TEST(HTTPSunucusu, govdeSiniriniYolaGoreUygular)
{
    HTTPSunucuAyari ayar;
    ayar.govdeSiniri = [](const HTTPIstegi& istek) { return istek.yol() == u"/dar" ? 10 : 1000; };
    Yankilayan y(ayar);

    HamArayan bildiren(y.sunucu.port()); // refused before a byte of the body is sent
    bildiren.yaz("POST /dar HTTP/1.1\r\nExpect: 100-continue\r\nContent-Length: 11\r\n\r\n");
    EXPECT_TRUE(bildiren.oku("POST /dar 2:$").startsWith("HTTP/1.1 413 "));

    HamArayan parcali(y.sunucu.port());
    parcali.yaz("POST /dar HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n6\r\n123456\r\n5\r\n12345\r\n");
    EXPECT_TRUE(parcali.oku("POST /dar 2:$").startsWith("HTTP/1.1 413 "));

    HamArayan bekleyen(y.sunucu.port());
    bekleyen.yaz("POST /genis HTTP/1.1\r\nExpect: 100-continue\r\nContent-Length: 11\r\n\r\n");
    EXPECT_EQ(bekleyen.oku("\r\n\r\n"), "HTTP/1.1 100 Continue\r\n\r\n");
    bekleyen.yaz("merhaba ben");
    EXPECT_TRUE(bekleyen.oku("$").endsWith("POST /genis 0:merhaba ben$"));
}

TEST(HTTPSunucusu, okunamayanBasligiKendisiReddeder)
{
    HTTPSunucuAyari ayar;
    ayar.baslikSiniri = 2000;
    ayar.enCokBaslik = 5;
    ayar.durumMetni = [](int) { return QByteArray("Olmaz"); };
    Yankilayan y(ayar);
    const struct
    {
        QByteArray istek;
        QByteArray yanit;
    } durumlar[] = {
        {"merhaba\r\n\r\n", "HTTP/1.1 400 Olmaz\r\n"},
        {"GET / HTTP/1.1\r\nContent-Length: x\r\n\r\n", "HTTP/1.1 400 Olmaz\r\n"},
        {"GET / HTTP/1.1\r\nA: " + QByteArray(3000, 'a') + "\r\n\r\n", "HTTP/1.1 431 Olmaz\r\n"},
        {"GET / HTTP/1.1\r\na:1\r\nb:1\r\nc:1\r\nd:1\r\ne:1\r\nf:1\r\n\r\n", "HTTP/1.1 431 Olmaz\r\n"},
    };
    for (const auto& durum : durumlar) {
        HamArayan arayan(y.sunucu.port());
        arayan.yaz(durum.istek);
        EXPECT_TRUE(arayan.kapandi()) << durum.istek.left(40).toStdString();
        EXPECT_TRUE(arayan.gelen.startsWith(durum.yanit)) << arayan.gelen.toStdString();
    }
    EXPECT_TRUE(y.istekler.empty());
}

TEST(HTTPSunucusu, yarimGovdeyiBildirir)
{
    Yankilayan y;
    {
        HamArayan kopan(y.sunucu.port());
        kopan.yaz("POST /kopan HTTP/1.1\r\nContent-Length: 5\r\n\r\nab");
        kopan.soket.flush();
    }
    HamArayan bozuk(y.sunucu.port());
    bozuk.yaz("POST /bozuk HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\nzz\r\n");
    EXPECT_TRUE(bozuk.oku("$").endsWith("POST /bozuk 3:$"));
    EXPECT_TRUE(dondur([&] { return y.istekler.size() == 2; }));
    for (const auto& istek : y.istekler)
        EXPECT_EQ(istek.govde.tur, GovdeDurumu::Tur::yarim);
}

TEST(HTTPSunucusu, ayrilanArayaninGoreviIptalEdilir)
{
    int baslayan = 0;
    int biten = 0;
    struct Iz
    {
        int& biten;
        ~Iz() { ++biten; }
    };
    HTTPSunucusu sunucu([&](HTTPIstegi) {
        return [](int& b, int& s) -> Gorev<HTTPYaniti> {
            ++b;
            const Iz iz{s};
            const Bekleyis<HTTPYaniti> hic;
            co_return co_await hic;
        }(baslayan, biten);
    });
    sunucu.baslat();
    {
        HamArayan giden(sunucu.port());
        giden.yaz("GET / HTTP/1.1\r\n\r\n");
        EXPECT_TRUE(dondur([&] { return baslayan == 1; }));
        EXPECT_EQ(biten, 0);
    }
    EXPECT_TRUE(dondur([&] { return biten == 1; }));

    HamArayan kalan(sunucu.port());
    kalan.yaz("GET / HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(dondur([&] { return baslayan == 2; }));
    sunucu.durdur();
    EXPECT_EQ(biten, 2);
    EXPECT_TRUE(kalan.kapandi());
}

TEST(HTTPSunucusu, endlessLinesCostOneConnection)
{
    HTTPSunucuAyari ayar;
    ayar.govdeSiniri = [](const HTTPIstegi& istek) -> qint64 {
        if (istek.hedef == u"/patla")
            throw std::runtime_error("on the sockets' thread");
        return 4096;
    };
    Yankilayan y(ayar);
    const QByteArray parcali = "POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n";
    const QByteArray uzun(70'000, 'a');
    const std::pair<QByteArray, QByteArray> durumlar[] = {
        {"GET / HTTP/1.1\r\n" + uzun + ": 1\r\n\r\n", "HTTP/1.1 431"},
        {"GET / HTTP/1.1\r\na: " + uzun + "\r\n\r\n", "HTTP/1.1 431"},
        {parcali + "0\r\n" + uzun + ": 1\r\n\r\n", "HTTP/1.1 431"},
        {parcali + "1;" + uzun + uzun, "HTTP/1.1 431"},
        {"GET /patla HTTP/1.1\r\n\r\n", ""},
    };
    for (const auto& [istek, yanit] : durumlar) {
        HamArayan arayan(y.sunucu.port());
        arayan.yaz(istek);
        EXPECT_TRUE(arayan.kapandi()) << istek.left(60).toStdString();
        EXPECT_EQ(arayan.gelen.left(12), yanit);
    }
    HamArayan sonraki(y.sunucu.port());
    sonraki.yaz("GET / HTTP/1.1\r\n\r\n");
    sonraki.oku("$");
}

// Without a socket, which would join the pieces as it likes.
TEST(HTTPSunucusu, headThatComesFieldByFieldIsBounded)
{
    using Durum = http_ic::HTTPAyristirici::Durum;
    http_ic::HTTPAyristirici ayristirici(1000, 100);
    QByteArray gelen = "GET / HTTP/1.1\r\na";
    int alan = 0;
    for (; alan < 100 && ayristirici.oku(gelen) == Durum::eksik; ++alan)
        gelen += ": " + QByteArray(295, 'x') + "\r\na";
    EXPECT_EQ(alan, 4);
    EXPECT_EQ(ayristirici.hataDurumu(), 431);
}

TEST(HTTPSunucusu, callerThatReadsNoAnswersIsNotServedAhead)
{
    int sayi = 0;
    HTTPSunucusu sunucu([&sayi](HTTPIstegi) {
        ++sayi;
        return []() -> Gorev<HTTPYaniti> { co_return HTTPYaniti{200, {}, QByteArray(16 << 20, 'x')}; }();
    });
    sunucu.baslat();
    HamArayan arayan(sunucu.port());
    arayan.soket.setReadBufferSize(1024);
    arayan.yaz(QByteArray("GET / HTTP/1.1\r\n\r\n").repeated(3));
    ASSERT_TRUE(dondur([&] { return arayan.soket.bytesAvailable() > 0; }));
    EXPECT_FALSE(dondur([&] { return sayi > 1; }, 300));
    arayan.soket.setReadBufferSize(0);
    EXPECT_TRUE(dondur([&] { return sayi == 3; }, 30'000));
}

TEST(HTTPSunucusu, tricklingCallersMakeWay)
{
    HTTPSunucuAyari ayar;
    ayar.enCokBaglanti = 2;
    Yankilayan y(ayar);
    HamArayan basi(y.sunucu.port()), govdesi(y.sunucu.port());
    basi.yaz("GET /");
    govdesi.yaz("POST / HTTP/1.1\r\nContent-Length: 4000\r\n\r\n");
    QTimer damla;
    damla.callOnTimeout([&] { govdesi.yaz("a"); });
    damla.start(100);
    HamArayan panel(y.sunucu.port());
    panel.yaz("GET /panel HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(panel.oku("$").endsWith("GET /panel 1:$"));
    EXPECT_TRUE(basi.kapandi() && govdesi.kapandi());
}

TEST(HTTPSunucusu, callersInVainKeepNobodyWaiting)
{
    std::atomic<quint16> aranan = 0;
    const auto bosunaAra = [&aranan] {
        sockaddr_in adres{};
        adres.sin_family = AF_INET;
        adres.sin_port = htons(aranan);
        adres.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const int soket = ::socket(AF_INET, SOCK_STREAM, 0);
        ::connect(soket, reinterpret_cast<sockaddr*>(&adres), sizeof adres);
        ::close(soket);
    };
    HTTPSunucuAyari ayar;
    // Whoever is turned away has called again by then.
    ayar.kabul = [&](int) {
        if (aranan == 0)
            return true;
        bosunaAra();
        return false;
    };
    Yankilayan y(ayar);
    HamArayan arayan(y.sunucu.port());
    arayan.yaz("GET /bir HTTP/1.1\r\n\r\n");
    arayan.oku("$");
    aranan = y.sunucu.port();
    bosunaAra();
    arayan.yaz("GET /iki HTTP/1.1\r\n\r\n");
    arayan.oku("$");
    aranan = 0;
}

TEST(HTTPSunucusu, yalnizIstegiEksikKalaniBirakir)
{
    HTTPSunucuAyari ayar;
    ayar.eksikIstekSiniri = 200ms;
    Yankilayan y(ayar);
    HamArayan bosta(y.sunucu.port());
    bosta.yaz("GET / HTTP/1.1\r\n\r\n");
    bosta.oku("$");
    HamArayan basi(y.sunucu.port());
    basi.yaz("GET / HT");
    HamArayan govdesi(y.sunucu.port());
    govdesi.yaz("POST / HTTP/1.1\r\nContent-Length: 5\r\n\r\nab");
    EXPECT_TRUE(basi.kapandi());
    EXPECT_TRUE(govdesi.kapandi());
    bosta.yaz("GET /yine HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(bosta.oku("$").endsWith("GET /yine 1:$"));
}

TEST(HTTPSunucusu, doluykenBekleyenlereBostakilerinYeriniVerir)
{
    HTTPSunucuAyari ayar;
    ayar.enCokBaglanti = 2;
    ayar.eksikIstekSiniri = 1s;
    Yankilayan y(ayar);
    HamArayan ilk(y.sunucu.port());
    ilk.yaz("GET /1 HTTP/1.1\r\n\r\n");
    ilk.oku("$");
    HamArayan suskun(y.sunucu.port());
    HamArayan ucuncu(y.sunucu.port());
    ucuncu.yaz("GET /3 HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(ilk.kapandi());
    EXPECT_TRUE(ucuncu.oku("$").endsWith("GET /3 1:$"));
}

TEST(HTTPSunucusu, doluykenYarimYanitiKesmez)
{
    HTTPSunucuAyari ayar;
    ayar.enCokBaglanti = 1;
    ayar.eksikIstekSiniri = 2s;
    constexpr int uzun = 16 << 20; // more than the system takes over
    HTTPSunucusu sunucu(
        [](HTTPIstegi) -> Gorev<HTTPYaniti> {
            co_return HTTPYaniti{200, {}, QByteArray(uzun, 'x') + '$'};
        },
        ayar);
    sunucu.baslat();
    HamArayan yavas(sunucu.port());
    yavas.soket.setReadBufferSize(1024);
    yavas.yaz("GET / HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(dondur([&] { return yavas.soket.bytesAvailable() > 0; }));

    HamArayan bekleyen(sunucu.port());
    bekleyen.soket.setReadBufferSize(1024);
    bekleyen.yaz("GET / HTTP/1.1\r\n\r\n");
    const auto bas = std::chrono::steady_clock::now();
    EXPECT_TRUE(dondur([&] { return std::chrono::steady_clock::now() - bas > 600ms; }));
    yavas.soket.setReadBufferSize(0);
    EXPECT_GT(yavas.oku("$").size(), uzun);

    EXPECT_TRUE(dondur([&] { return bekleyen.soket.bytesAvailable() > 0; }));
    HamArayan sonraki(sunucu.port());
    sonraki.yaz("GET / HTTP/1.1\r\n\r\n");
    EXPECT_GT(sonraki.oku("$").size(), uzun) << "a caller that reads nothing must not keep its place";
}

TEST(HTTPSunucusu, govdeyiOkumadanDenetletir)
{
    HTTPSunucuAyari ayar;
    ayar.onDenetim = [](HTTPIstegi istek) -> Gorev<std::optional<HTTPYaniti>> {
        if (istek.yol() == u"/yasak")
            co_return HTTPYaniti{
                403, {{u"X-İz"_s, u"a"_s}, {u"bol"_s, u"a\r\nb"_s}, {u"X-Iz"_s, u"b"_s}}, "yok$"};
        co_return std::nullopt;
    };
    Yankilayan y(ayar);
    HamArayan yasakli(y.sunucu.port());
    yasakli.yaz("POST /yasak HTTP/1.1\r\nContent-Length: 5\r\n\r\n");
    EXPECT_EQ(yasakli.oku("$"),
              "HTTP/1.1 403 \r\nx-iz: b\r\nconnection: close\r\ncontent-length: 4\r\n\r\nyok$");
    HamArayan serbest(y.sunucu.port());
    serbest.yaz("POST /acik HTTP/1.1\r\nContent-Length: 5\r\n\r\nsalut");
    EXPECT_TRUE(serbest.oku("$").endsWith("POST /acik 0:salut$"));
    EXPECT_EQ(y.istekler.size(), 1u);
}

TEST(HTTPSunucusu, portuYenidenAcar)
{
    HTTPSunucuAyari ayar;
    quint16 port = 0;
    {
        Yankilayan ilk;
        port = ilk.sunucu.port();
        ayar.port = port;
        HTTPSunucusu ikinci(&Yankilayan::yanitla, ayar);
        try {
            ikinci.baslat();
            ADD_FAILURE();
        } catch (const DinlemeHatasi& hata) {
            EXPECT_TRUE(hata.portDolu);
        }
        EXPECT_FALSE(ikinci.dinliyor());
        // The server closes first, so the port stays in TIME_WAIT.
        HamArayan arayan(port);
        arayan.yaz("GET / HTTP/1.1\r\nConnection: close\r\n\r\n");
        EXPECT_TRUE(arayan.kapandi());
    }
    Yankilayan yeni(ayar);
    EXPECT_EQ(yeni.sunucu.port(), port);
}

TEST(HTTPSunucusu, ToplamSinirAsilincaEnCokTutaniKapatir)
{
    HTTPSunucuAyari ayar;
    ayar.toplamIstekSiniri = 900'000;
    ayar.eksikIstekSiniri = 10min;
    Yankilayan yanki(ayar);
    HamArayan obur(yanki.sunucu.port());
    HamArayan olculu(yanki.sunucu.port());
    obur.yaz("POST /a HTTP/1.1\r\ncontent-length: 900000\r\n\r\n" + QByteArray(800'000, 'a'));
    olculu.yaz("POST /b HTTP/1.1\r\ncontent-length: 300001\r\n\r\n" + QByteArray(300'000, 'b'));
    EXPECT_TRUE(obur.kapandi());
    olculu.yaz("b");
    EXPECT_TRUE(olculu.oku("$").contains("POST /b"));
}
