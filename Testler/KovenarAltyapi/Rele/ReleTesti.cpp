/*
 * Drives the relay client against a WebSocket server on this machine and a clock that moves only
 * when a test moves it. Request frames go through the client to a handler and the answers go back,
 * while close frames, refusals and silence change its state. Timers follow the manual clock but
 * sockets need the real event loop, so tests move the clock and then turn the loop before they
 * check. Plain TCP servers stand in where the handshake itself has to fail.
 */
#include "KovenarAltyapi/Depo/BellekAyarDeposu.h"
#include "KovenarAltyapi/Gunluk/SessizGunluk.h"
#include "KovenarAltyapi/Rele/ReleIstemcisi.h"
#include "KovenarAltyapi/Rele/ReleSabitleri.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include "Deneme/Dongu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/SahteRele.h"
#include "Testler/Ciftler/SusanVekilAyari.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QWebSocketCorsAuthenticator>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::dondur;

namespace {

JSONDegeri istek(const QString& id, const QString& yol)
{
    return JSONDegeri::Nesne{{u"t"_s, u"istek"_s}, {u"id"_s, id}, {u"yol"_s, yol}};
}

struct DoluDisk : BellekAyarDeposu
{
    using BellekAyarDeposu::BellekAyarDeposu;
    void guncelle(const std::function<void(Ayarlar&)>& duzenle) override
    {
        if (dolu)
            throw std::runtime_error("no space left");
        BellekAyarDeposu::guncelle(duzenle);
    }
    bool dolu = false;
};

// Members are built from top to bottom, and the order matters: ayarlar needs the server's address,
// rele needs the handlers, clock and settings above it.
struct Ortam
{
    deneme::ElleSaat saat;
    deneme::SahteRele sunucu;
    DoluDisk ayarlar{Ayarlar{sunucu.kok()}};
    SessizGunluk gunluk;
    std::optional<QString> belirtec = u"cihaz"_s;
    bool tut = false;
    std::vector<Bekleyis<void>> tutulanlar;
    // 90'000 is the limit in milliseconds for one request. The lambda is no coroutine itself; it
    // passes on to yanitla, whose own copy of yol outlives the call.
    ReleIstekIsleyicisi isleyici{
        saat, 90'000, [this](QString yol, std::optional<JSONDegeri>, bool) { return yanitla(*this, yol); }};
    ReleOrtakIsleyicisi ortak;
    ReleIstemcisi rele{ayarlar, {u"1.2"_s, u"linux"_s, u"kovenar"_s}, isleyici,
                       ortak,   [this] { return belirtec; },          saat,
                       gunluk};
    // Opened before any test calls baslat, so that the first baglandi is not missed.
    Akis<ReleOlayi> olaylar = rele.olaylar();

    static Gorev<YerelYanit> yanitla(Ortam& o, QString yol)
    {
        if (o.tut) {
            // The stored copy and this one share one signal: coz on the copy ends the wait below,
            // which otherwise outlasts even the 90 second limit.
            const Bekleyis<void> birakilinca;
            o.tutulanlar.push_back(birakilinca);
            co_await iptalsiz(yanitiBekle(birakilinca));
        }
        co_return YerelYanit::tamam(JSONDegeri::Nesne{{u"yol"_s, yol}});
    }
    bool durumBekle(ReleDurumu durum)
    {
        return dondur([&] { return rele.durum().durum == durum; });
    }
    // Takes out what is ready and keeps the Ani values alone, in order. Events read here are gone
    // for the next call.
    std::vector<rele_olayi::Ani> anilar()
    {
        std::vector<rele_olayi::Ani> sonuc;
        while (const auto olay = deneme::hazirOlan(olaylar)) {
            if (const auto* ani = std::get_if<rele_olayi::Ani>(&*olay))
                sonuc.push_back(*ani);
        }
        return sonuc;
    }
};

} // namespace

TEST(Rele, GreetsAnswersAndBeats)
{
    Ortam o;
    o.rele.baslat();
    ASSERT_TRUE(o.durumBekle(ReleDurumu::bagli));
    ASSERT_TRUE(dondur([&] { return !o.sunucu.gelenler.isEmpty(); }));
    EXPECT_EQ(o.sunucu.acilislar[0].rawHeader("authorization"), "Bearer cihaz");
    EXPECT_EQ(o.sunucu.acilislar[0].rawHeader("x-arac-surum"), "1.2");
    EXPECT_EQ(o.sunucu.acilislar[0].url().path(), u"/mcp/rele"_s);
    EXPECT_EQ(o.sunucu.gelenler[0][u"t"].metinDegeri(), u"merhaba"_s);

    o.sunucu.gonder(istek(u"1"_s, u"/health"_s));
    ASSERT_TRUE(dondur([&] { return !o.sunucu.yanit(u"1"_s).nullMu(); }));
    EXPECT_EQ(o.sunucu.yanit(u"1"_s)[u"govde"][u"yol"].metinDegeri(), u"/health"_s);

    o.saat.ilerlet(25'000);
    ASSERT_TRUE(dondur([&] { return o.sunucu.gelenler.last()[u"t"].metinDegeri() == u"ping"_s; }));
    // Silence: the socket is renewed.
    for (int i = 0; i < 2; ++i) {
        // A turn of the loop between the steps lets each ping go out before the next falls due.
        // With nothing heard, the socket is renewed by 25 + 50 + 10 = 85 seconds.
        o.saat.ilerlet(25'000);
        dondur();
    }
    o.saat.ilerlet(10'000);
    ASSERT_TRUE(dondur([&] { return o.sunucu.acilislar.size() == 2; }));
}

TEST(Rele, RunsTwoRequestsAndGivesUpAtNinetySecondsWhileTheCallKeepsItsPlace)
{
    Ortam o;
    o.tut = true;
    o.rele.baslat();
    ASSERT_TRUE(o.durumBekle(ReleDurumu::bagli));
    // a and b take the two places. The second a repeats a running id and gets RELE_TEKRAR, c finds
    // no place and gets RELE_MESGUL, and d asks for a path that is not allowed, which gives 403
    // even while both places are taken.
    o.sunucu.gonder(istek(u"a"_s, u"/uyap/session"_s));
    o.sunucu.gonder(istek(u"b"_s, u"/uyap/session"_s));
    o.sunucu.gonder(istek(u"a"_s, u"/uyap/session"_s));
    o.sunucu.gonder(istek(u"c"_s, u"/uyap/session"_s));
    o.sunucu.gonder(istek(u"d"_s, u"/esign/sign"_s));
    ASSERT_TRUE(dondur([&] { return !o.sunucu.yanit(u"d"_s).nullMu(); }));
    EXPECT_EQ(o.sunucu.yanit(u"a"_s)[u"govde"][u"code"].metinDegeri(), u"RELE_TEKRAR"_s);
    EXPECT_EQ(o.sunucu.yanit(u"c"_s)[u"govde"][u"code"].metinDegeri(), u"RELE_MESGUL"_s);
    EXPECT_EQ(o.sunucu.yanit(u"d"_s)[u"durum"].tamsayiDegeri(), 403);

    // Five steps of 18 seconds make the 90 second limit. The pong in each step keeps the line from
    // counting as silent; otherwise it would be renewed at about 85 seconds, before the limit.
    for (int i = 0; i < 5; ++i) {
        o.saat.ilerlet(18'000);
        o.sunucu.gonder(JSONDegeri::Nesne{{u"t"_s, u"pong"_s}});
        dondur();
    }
    ASSERT_TRUE(dondur([&] { return !o.sunucu.yanit(u"b"_s).nullMu(); }));
    EXPECT_EQ(o.sunucu.yanit(u"b"_s)[u"durum"].tamsayiDegeri(), 504);
    // The caller has its 504, but the work still runs and so still holds both places.
    EXPECT_EQ(o.isleyici.aktifSayisi(), 2u);
    for (const auto& tutulan : o.tutulanlar)
        tutulan.coz();
    dondur();
    EXPECT_EQ(o.isleyici.aktifSayisi(), 0u);
}

TEST(Rele, ObeysTheServersClose)
{
    using Ani = rele_olayi::Ani;
    // What the server sends, the state it leads to, the moments reported and whether the close is
    // remembered. With neither kod nor neden, the close means that another computer took over, and
    // this one stays off until it is told to reconnect.
    const struct
    {
        JSONDegeri::Nesne kapat;
        ReleDurumu durum;
        std::vector<Ani> olaylar;
        bool kapandiSaklanir;
    } ornekler[] = {
        {{{u"neden"_s, u"bakim"_s}}, ReleDurumu::bekliyor, {Ani::baglandi}, false},
        {{{u"kod"_s, u"CIKIS"_s}}, ReleDurumu::kapatildi, {Ani::baglandi, Ani::cikisYapildi}, false},
        {{{u"neden"_s, u"Bu bilgisayarın bağlantısı Kovenar panelinden kaldırıldı"_s}},
         ReleDurumu::kapatildi,
         {Ani::baglandi, Ani::cihazKaldirildi},
         false},
        {{}, ReleDurumu::kapatildi, {Ani::baglandi, Ani::baskaBilgisayardaAcildi}, true},
    };
    for (const auto& ornek : ornekler) {
        Ortam o;
        o.rele.baslat();
        ASSERT_TRUE(o.durumBekle(ReleDurumu::bagli));
        JSONDegeri kapat(ornek.kapat);
        kapat.ayarla(u"t"_s, u"kapat"_s);
        o.sunucu.gonder(kapat);
        EXPECT_TRUE(o.durumBekle(ornek.durum)) << kapat.veri().toStdString();
        EXPECT_EQ(o.anilar(), ornek.olaylar) << kapat.veri().toStdString();
        EXPECT_EQ(o.ayarlar.oku().releBaskaCihazdaKapatildi, ornek.kapandiSaklanir);
        if (ornek.kapandiSaklanir) {
            // As with a new token.
            o.rele.yenidenBaglan();
            EXPECT_TRUE(o.durumBekle(ReleDurumu::bagli));
            EXPECT_FALSE(o.ayarlar.oku().releBaskaCihazdaKapatildi);
        }
    }
}

TEST(Rele, ARefusedTokenIsNotTriedAgain)
{
    // A plain TCP server, so that the refusal can be written by hand: the client must act on the
    // 401 although the connection stays open.
    QTcpServer reddeden;
    ASSERT_TRUE(reddeden.listen(QHostAddress::LocalHost));
    int deneme = 0;
    QObject::connect(&reddeden, &QTcpServer::newConnection, &reddeden, [&] {
        ++deneme;
        auto* soket = reddeden.nextPendingConnection();
        QObject::connect(soket, &QTcpSocket::readyRead, soket, [soket] {
            soket->readAll();
            soket->write("HTTP/1.1 401 Unauthorized\r\nContent-Length: 0\r\n\r\n"); // and keeps the line
        });
    });
    Ortam o;
    o.ayarlar.guncelle([&](Ayarlar& a) { a.apiKoku = u"http://127.0.0.1:%1"_s.arg(reddeden.serverPort()); });
    o.rele.baslat();
    ASSERT_TRUE(o.durumBekle(ReleDurumu::reddedildi));
    EXPECT_EQ(o.rele.durum().neden, u"cihaz belirteci kabul edilmedi (401). Yeniden giriş yapın."_s);
    // Ten minutes pass without a second attempt, unlike after the 403 in the next test, which is
    // retried.
    o.saat.ilerlet(600'000);
    dondur();
    EXPECT_EQ(deneme, 1);
    EXPECT_EQ(o.anilar(), std::vector{rele_olayi::Ani::belirtecReddedildi});
    // As other versions of the library tell it.
    const QString el = u"QWebSocketPrivate::processHandshake: "_s;
    // Two wordings without a number mean 401; otherwise the number is read out of the text, here
    // 503.
    EXPECT_EQ(ReleSabitleri::acilisDurumu(el + u"Unsupported WWW-Authenticate challenge encountered."_s),
              401);
    EXPECT_EQ(ReleSabitleri::acilisDurumu(u"QWebSocket::processHandshake: Host requires authentication"_s),
              401);
    EXPECT_EQ(ReleSabitleri::acilisDurumu(el + u"Unhandled http status code: 503 (Busy)."_s), 503);
}

TEST(Rele, AGatewayThatRefusesForGoodIsAskedEverMoreSeldom)
{
    Ortam o;
    int deneme = 0;
    bool izin = false;
    QObject::connect(&o.sunucu.yuvalar(), &QWebSocketServer::originAuthenticationRequired,
                     [&](QWebSocketCorsAuthenticator* yanit) {
                         ++deneme;
                         yanit->setAllowed(izin);
                     });
    // The account is read each minute and after each refusal, and its answer takes the token.
    const auto hesapOkundu = [&] {
        ASSERT_TRUE(o.durumBekle(ReleDurumu::reddedildi));
        // belirtecGecerli must neither end the refused state nor bring the next attempt forward,
        // however often it is called.
        for (int kez = 0; kez < 3; ++kez)
            o.rele.belirtecGecerli();
        EXPECT_EQ(o.rele.durum().durum, ReleDurumu::reddedildi);
        EXPECT_EQ(o.rele.durum().neden, u"cihaz belirteci kabul edilmedi (403). Yeniden giriş yapın."_s);
    };
    o.rele.baslat();
    // The wait doubles from one second to 1024 and stays there. One millisecond short of it
    // nothing may happen; the last one starts exactly one attempt.
    for (const int saniye : {1, 2, 4, 8, 16, 32, 64, 128, 256, 512, 1024, 1024}) {
        hesapOkundu();
        const int once = deneme;
        o.saat.ilerlet(saniye * 1'000 - 1);
        dondur();
        EXPECT_EQ(deneme, once) << saniye;
        o.saat.ilerlet(1);
        EXPECT_TRUE(dondur([&] { return deneme == once + 1; })) << saniye;
    }
    hesapOkundu();
    izin = true;
    o.saat.ilerlet(1'024'000);
    ASSERT_TRUE(o.durumBekle(ReleDurumu::bagli));
    // The next single refusal is over after a second.
    izin = false;
    // Drops the line without a closing handshake. The connection that had succeeded resets the
    // doubling, so the refusal that follows waits one second, not 1024.
    o.sunucu.soket->abort();
    ASSERT_TRUE(o.durumBekle(ReleDurumu::bekliyor));
    o.saat.ilerlet(2'000);
    hesapOkundu();
    izin = true;
    o.saat.ilerlet(1'000);
    EXPECT_TRUE(o.durumBekle(ReleDurumu::bagli));
}

TEST(Rele, StaysOffAlsoWhenThatCannotBeStored)
{
    Ortam o;
    o.rele.baslat();
    ASSERT_TRUE(o.durumBekle(ReleDurumu::bagli));
    // From here storing fails; the switch still has to hold in memory, and the error must not
    // reach the caller.
    o.ayarlar.dolu = true;
    o.rele.acikAyarla(false);
    o.saat.ilerlet(60'000);
    dondur();
    EXPECT_EQ(o.rele.durum().durum, ReleDurumu::kapali);
}

TEST(Rele, GivesUpOnAServerThatNeverAnswers)
{
    QTcpServer susan;
    ASSERT_TRUE(susan.listen(QHostAddress::LocalHost));
    int deneme = 0;
    QObject::connect(&susan, &QTcpServer::newConnection, &susan, [&] { ++deneme; });
    Ortam o;
    o.ayarlar.guncelle([&](Ayarlar& a) { a.apiKoku = u"http://127.0.0.1:%1"_s.arg(susan.serverPort()); });
    o.rele.baslat();
    ASSERT_TRUE(dondur([&] { return deneme == 1; }));
    EXPECT_EQ(o.rele.durum().durum, ReleDurumu::baglaniyor);
    // The connection was made but the handshake stays unanswered, which is given up after 15
    // seconds.
    o.saat.ilerlet(15'000);
    ASSERT_TRUE(o.durumBekle(ReleDurumu::bekliyor));
    o.saat.ilerlet(2'000);
    EXPECT_TRUE(dondur([&] { return deneme == 2; }));
}

TEST(Rele, LeavesTheSocketTimeToTurnFromADeadAddressToTheNext)
{
    // Its queue is full, so it swallows packets.
    QTcpServer olu;
    olu.setListenBacklogSize(0);
    ASSERT_TRUE(olu.listen(QHostAddress::LocalHost));
    olu.pauseAccepting();
    QTcpSocket dolduranlar[4];
    for (auto& soket : dolduranlar) {
        soket.connectToHost(QHostAddress::LocalHost, olu.serverPort());
        // The result is ignored: once the queue is full, further sockets are expected to stay
        // unconnected.
        soket.waitForConnected(50);
    }
    Ortam o;
    o.ayarlar.guncelle([&](Ayarlar& a) { a.apiKoku = u"http://127.0.0.1:%1"_s.arg(olu.serverPort()); });
    o.rele.baslat();
    // As no connection comes about, the client still waits after four steps, 60 seconds, and gives
    // up by the fifth at 75. The 15 seconds for a silent server would cut the socket off before it
    // could try a host's next address.
    for (const auto beklenen : {ReleDurumu::baglaniyor, ReleDurumu::baglaniyor, ReleDurumu::baglaniyor,
                                ReleDurumu::baglaniyor, ReleDurumu::bekliyor}) {
        o.saat.ilerlet(15'000);
        dondur();
        EXPECT_EQ(o.rele.durum().durum, beklenen);
    }
}

TEST(Rele, LooksForTheOfficesProxyBesideTheMainThreadAndTakesIt)
{
    QTcpServer vekil;
    ASSERT_TRUE(vekil.listen(QHostAddress::LocalHost));
    QByteArray gelen;
    QObject::connect(&vekil, &QTcpServer::newConnection, &vekil, [&] {
        auto* soket = vekil.nextPendingConnection();
        QObject::connect(soket, &QTcpSocket::readyRead, soket,
                         [soket, &gelen] { gelen += soket->readAll(); });
    });
    Ortam o;
    o.ayarlar.guncelle([](Ayarlar& a) { a.apiKoku = u"https://ornek.test"_s; });
    {
        // Holds up a proxy lookup for three seconds. baslat and a turn of the loop have to be done
        // within one, so the lookup cannot run on this thread.
        const deneme::SusanVekilAyari susan(std::chrono::seconds(3));
        QElapsedTimer gecen;
        gecen.start();
        o.rele.baslat();
        dondur();
        EXPECT_LT(gecen.elapsed(), 1'000);
        EXPECT_EQ(o.rele.durum().durum, ReleDurumu::baglaniyor);
        o.rele.durdur();
    }
    qputenv("http_proxy", "http://127.0.0.1:" + QByteArray::number(vekil.serverPort()));
    // baslat is repeated whenever the client is not connecting. EXPECT instead of ASSERT lets a
    // failure still reach qunsetenv, or later tests could pick up this proxy.
    EXPECT_TRUE(dondur([&] {
        if (o.rele.durum().durum != ReleDurumu::baglaniyor)
            o.rele.baslat();
        return gelen.startsWith("CONNECT ornek.test:443 ");
    }));
    qunsetenv("http_proxy");
}

TEST(Rele, WaitsLongerAfterEachLossAndNeedsATokenAndAnAddress)
{
    // The results fit a doubling with a ceiling of 60, raised by up to three tenths: for 3 losses,
    // 8 times 1.297 is 10.4, rounded to 10; at the ceiling, 60 times 1.2997 gives 78.
    EXPECT_EQ(ReleSabitleri::bekleme(0, 0.99), 1);
    EXPECT_EQ(ReleSabitleri::bekleme(3, 0.99), 10);
    EXPECT_EQ(ReleSabitleri::bekleme(500, 0), 60);
    EXPECT_EQ(ReleSabitleri::bekleme(500, 0.999), 78);
    // Path and query are replaced and https becomes wss. Plain http is refused for this host,
    // although other tests here use it with 127.0.0.1.
    EXPECT_EQ(ReleSabitleri::adres(u"https://a.example/x?y"_s), QUrl(u"wss://a.example/mcp/rele"_s));
    EXPECT_FALSE(ReleSabitleri::adres(u"http://a.example"_s));
    EXPECT_FALSE(ReleSabitleri::adres(u"https://"_s));

    Ortam o;
    o.belirtec.reset();
    o.rele.baslat();
    EXPECT_EQ(o.rele.durum().durum, ReleDurumu::belirtecYok);
    o.belirtec = u"x"_s;
    o.ayarlar.guncelle([](Ayarlar& a) { a.apiKoku = u"http://127.0.0.1:1"_s; });
    o.rele.yenidenBaglan();
    EXPECT_TRUE(o.durumBekle(ReleDurumu::bekliyor));
    EXPECT_FALSE(o.rele.acikAyarla(false).acik);
    EXPECT_EQ(o.rele.durum().durum, ReleDurumu::kapali);
}

TEST(ReleOrtak, CarriesFourPathsAndOnlyWhileTheStationIsOpen)
{
    ReleOrtakIsleyicisi ortak;
    const auto sor = [&](const QString& yol) {
        const auto yanit = deneme::bekle(ortak.isle(istek(u"1"_s, yol)));
        return std::get<cerceve::Yanit>(*yanit).durum;
    };
    // The path must match as a whole, so a query makes it 400; the bare path gives 503 until a
    // handler is set.
    EXPECT_EQ(sor(u"/ortak/istek?x=1"_s), 400);
    EXPECT_EQ(sor(u"/ortak/istek"_s), 503);
    ortak.isleyiciAyarla([](QString, std::optional<JSONDegeri>) -> Gorev<YerelYanit> {
        co_return YerelYanit{201, std::nullopt};
    });
    EXPECT_EQ(sor(u"/ortak/istek"_s), 201);
    // An id with a space is not answered at all, though the path is right and the handler set.
    EXPECT_FALSE(deneme::bekle(ortak.isle(istek(u"a b"_s, u"/ortak/istek"_s))));
}
