/*
 * Runs the API server on a real loopback socket to check what depends on the connection: body
 * limits, the user behind the peer, and a port already taken. The fixture picks one free port and
 * gives it to both the origin rules and the server, so the expected host and the listening address
 * agree. Nothing listens until a test calls baslat().
 */
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarAltyapi/Gunluk/SessizGunluk.h"
#include "KovenarAltyapi/YerelApi/YerelSunucu.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"

#include <gtest/gtest.h>

#include <QTcpServer>
#include <QTcpSocket>

#include <sys/fsuid.h>
#include <unistd.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;

namespace {

constexpr uid_t yabanci = 65'533;

// Listening without a port number lets the system choose one; it is released when the function
// returns, so the server can take it.
int bosPort()
{
    QTcpServer sunucu;
    sunucu.listen(QHostAddress::LocalHost);
    return sunucu.serverPort();
}

struct YerelSunucuTesti : testing::Test
{
    GelenYanit gonder(const QByteArray& yontem, const QString& yol, const QByteArray& govde = {})
    {
        return bekle(http.gonder(
            {.yontem = yontem, .adres = u"http://127.0.0.1:%1"_s.arg(port) + yol, .govde = govde}));
    }

    // Must stay the first member, because the origin rules and the server are initialised from it.
    const int port = bosPort();
    deneme::ElleSaat saat;
    BellekKasasi kasa;
    SessizGunluk gunluk;
    HTTPIstemcisi http;
    KokenKurallari kokenler{port, {}};
    UygulamaKimligi kimlik{u"1.2.3"_s, u"linux"_s, u"kovenar"_s};
    EslesmeDeposu depo{kasa, saat, gunluk};
    Eslestirme eslestirme{depo, nullptr, kokenler, kimlik, saat, 120'000};
    YerelApiIsleyicisi isleyici{kokenler, depo, eslestirme, {}, kimlik, saat, gunluk};
    YerelSunucu sunucu{isleyici, port};
};

} // namespace

TEST_F(YerelSunucuTesti, istekleriIsleyiciyeTasir)
{
    sunucu.baslat();
    const GelenYanit saglik = gonder("GET", u"/health?probe=0"_s);
    EXPECT_EQ(saglik.durum, 200);
    EXPECT_TRUE(JSONDegeri::ayristir(saglik.govde));

    // This path allows 4096 bytes. The 5000 sent are not JSON either, but the size is judged
    // first, hence 413.
    const GelenYanit buyuk = gonder("POST", u"/eslesme/iste"_s, QByteArray(5000, 'x'));
    EXPECT_EQ(buyuk.durum, 413);
    EXPECT_TRUE(buyuk.govde.contains("GOVDE_BUYUK")) << buyuk.govde.toStdString();
    sunucu.durdur();
    // Stopping twice must do no harm.
    sunucu.durdur();
    EXPECT_THROW(gonder("GET", u"/health"_s), TasimaHatasi);
}

TEST_F(YerelSunucuTesti, baskaKullanicininPrograminiIceriAlmaz)
{
    if (::getuid() != 0)
        GTEST_SKIP() << "Only root can make another user's socket.";
    sunucu.baslat();
    QTcpSocket soket;
    ::setfsuid(yabanci);
    // On Linux a socket belongs to the filesystem uid in force when it is created. A literal
    // address needs no lookup, so the socket is created within this call, between the two
    // switches.
    soket.connectToHost(QHostAddress(QHostAddress::LocalHost), quint16(port));
    ::setfsuid(0);
    soket.write("GET /health HTTP/1.1\r\nhost: 127.0.0.1:" + QByteArray::number(port) + "\r\n\r\n");
    // The other user's connection is closed without a single byte of answer, while the server goes
    // on serving its own user.
    EXPECT_TRUE(deneme::dondur([&] { return soket.state() == QAbstractSocket::UnconnectedState; }));
    EXPECT_EQ(soket.readAll(), "");
    EXPECT_EQ(gonder("GET", u"/health"_s).durum, 200);
}

// A web page can send as much as it likes without a key.
TEST_F(YerelSunucuTesti, yabancininBuyukGovdesiniOkumaz)
{
    sunucu.baslat();
    // Sends only the head, which announces 5000 bytes that never come. An unknown key is refused
    // on the head alone; with the right key the server waits for the body, so nothing arrives
    // within 500 ms.
    const auto sor = [this](const QByteArray& anahtar) {
        QTcpSocket soket;
        soket.connectToHost(QHostAddress::LocalHost, quint16(port));
        soket.write("POST /uyap/dosya/ara HTTP/1.1\r\nhost: 127.0.0.1:" + QByteArray::number(port) +
                    "\r\nauthorization: Bearer " + anahtar + "\r\ncontent-length: 5000\r\n\r\n");
        deneme::dondur([&] { return soket.bytesAvailable() > 0; }, 500);
        return soket.readAll().left(12);
    };
    EXPECT_EQ(sor("baska"), "HTTP/1.1 401");
    EXPECT_EQ(sor(depo.tarayiciAnahtari().toUtf8()), "");
}

TEST_F(YerelSunucuTesti, doluPortuKullaniciyaSoyler)
{
    QTcpServer baskasi;
    ASSERT_TRUE(baskasi.listen(QHostAddress::LocalHost, quint16(port)));
    try {
        sunucu.baslat();
        ADD_FAILURE();
    } catch (const KovenarHatasi& hata) {
        EXPECT_EQ(hata.kod, u"PORT_DOLU");
        EXPECT_EQ(hata.httpDurum, 503);
        EXPECT_TRUE(hata.ileti.contains(u"(port %1 kullanımda)"_s.arg(port))) << hata.ileti.toStdString();
    }
    if (::getuid() == 0) {
        // Changes the owner of the listening socket, so the port now appears to be held by another
        // user; a group of -1 leaves the group as it is.
        ASSERT_EQ(::fchown(int(baskasi.socketDescriptor()), yabanci, gid_t(-1)), 0);
        const auto ac = [this]() -> Gorev<void> {
            sunucu.baslat();
            co_return;
        };
        EXPECT_TRUE(deneme::hatasi(ac()).ileti.contains(u"başka bir kullanıcısı"));
    }
    baskasi.close();
    // A failed start must leave the server able to start once the port is free.
    sunucu.baslat();
    EXPECT_EQ(gonder("GET", u"/health"_s).durum, 200);
}
