/*
 * Drives a station's gate over real sockets with malformed and unauthorised requests, idle and
 * slow connections, a large document, shutdown, dropped lines and search datagrams, and lastly
 * with a changed address. The fixture opens the gate, stores its port in the settings, hands the
 * gate to the station and gives a client the matching address. Tests then either push raw bytes
 * through a socket and read the reply, or make calls through that client. The address test runs
 * this same program twice more, as station and client in separate network namespaces, which keep
 * step through lines on standard input and output.
 */
#include "KovenarImza/Istasyon/OrtakIstasyonKapisi.h"
#include "KovenarImza/Kanal/KesifIletisi.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "Testler/Ciftler/Buro.h"

#include <QNetworkDatagram>
#include <QProcess>
#include <QTcpServer>
#include <QTcpSocket>
#include <QUdpSocket>

#include <sys/resource.h>

#include <iostream>

using namespace kovenar;
using namespace kovenar::deneme;
using namespace std::chrono_literals;

namespace {

constexpr int sabirMs = 30'000;
const QHostAddress yabanci = QHostAddress::LocalHostIPv6;

// The length is passed in and not measured, so a test can announce one that no body matches, such
// as -1 or one byte over the limit.
QByteArray bas(const QString& yol, qint64 boy)
{
    return "POST " + yol.toLatin1() + " HTTP/1.1\r\ncontent-length: " + QByteArray::number(boy) + "\r\n\r\n";
}

QByteArray post(const QByteArray& govde, const QString& yol = OrtakYollar::istek)
{
    return bas(yol, govde.size()) + govde;
}

// The station behind its real gate, and a colleague who reaches it over a socket.
class Kapi : public Buro
{
protected:
    explicit Kapi(std::chrono::milliseconds sabir = 60s)
        : kapi(istasyon, kaynak, sabir)
    {
        // The port is read back after opening, and must be known before the two later steps that
        // use it: the station's settings and the client's address.
        kapi.ac(0);
        port = *kapi.port();
        kaynak.degistir([this](OrtakAyar& a) { a.istasyon->port = port; });
        istasyon.kapiAyarla(&kapi);
        meslektas.ayarla(eslesmis(u"meslektas"_s, u"127.0.0.1:%1"_s.arg(port)));
    }

    std::unique_ptr<QTcpSocket> baglan(const QByteArray& veri, const QHostAddress& kimden = yabanci) const
    {
        auto soket = std::make_unique<QTcpSocket>();
        soket->bind(kimden);
        soket->connectToHost(kimden == yabanci ? yabanci : QHostAddress(QHostAddress::LocalHost), port);
        EXPECT_TRUE(soket->waitForConnected(sabirMs));
        soket->write(veri);
        return soket;
    }
    static bool kapali(const std::unique_ptr<QTcpSocket>& soket)
    {
        return soket->state() == QAbstractSocket::UnconnectedState;
    }
    // The end of the reply is recognised by the gate closing the connection, so a request after
    // which the gate keeps the line open fails once sabirMs has passed.
    QByteArray konus(const QByteArray& veri, const QHostAddress& kimden = yabanci) const
    {
        const auto soket = baglan(veri, kimden);
        EXPECT_TRUE(dondur([&] { return kapali(soket); }, sabirMs));
        return soket->readAll();
    }
    static QString yanitOzeti(const QByteArray& yanit)
    {
        // "HTTP/1.1 " is 9 characters long, so "HTTP/1.1 403 Forbidden" yields 403. The body is
        // cut from the blank line onwards, and one that does not parse becomes JSON null.
        return ozet(
            OrtakTasimaSonucu{yanit.mid(9, 3).toInt(),
                              JSONDegeri::ayristir(yanit.mid(yanit.indexOf("\r\n\r\n"))).value_or(nullptr)});
    }
    // The station itself only asks.
    void kartaYalnizMeslektasUlasir()
    {
        // Counts POST calls that reached the application. The count must be 0 on entry, so a test
        // that let one through earlier has to clear the list first; it then rises to 1 with the
        // colleague's signature.
        const auto isler = [&] {
            return std::ranges::count(uygulama.cagrilar, u"POST"_s, &SahteUygulama::Cagri::yontem);
        };
        EXPECT_EQ(isler(), 0);
        EXPECT_EQ(ozet(bekle(cagri(meslektas, imzaYolu))), u"200"_s);
        EXPECT_EQ(isler(), 1);
    }

    OrtakIstasyonKapisi kapi;
    quint16 port = 0;
    // Declaration order matters: the client refers to the carrier and the carrier to the HTTP
    // client, so they are built in this order and destroyed in reverse.
    HTTPIstemcisi http;
    DogrudanTasiyici tasiyici{http};
    OrtakIstemci meslektas{std::nullopt, tasiyici, nullptr, saat};
};

// Gives the gate 2 seconds of patience in place of 60, so that a test can wait for it to run out.
class SabirsizKapi : public Kapi
{
protected:
    SabirsizKapi()
        : Kapi(2s)
    {}
};

} // namespace

TEST_F(Kapi, KotuNiyetliArayanlariReddeder)
{
    // Token, path and body travel inside the sealed envelope, while the outer HTTP path stays the
    // same. The rows below thus vary what the station reads after opening it.
    const auto belirtecli = [&](const QString& metin, const QString& yol = imzaYolu,
                                const char* govde = "{}") {
        return post(muhurlu({{u"belirtec"_s, metin}, {u"yol"_s, yol}, {u"govde"_s, json(govde)}}));
    };
    const char* hepsi = R"(["sahip"])";
    const QString yalnizSorgu = belirtec(R"(["sorgu"])");
    const QByteArray yakalanan = post(muhurlu());
    // The first sending must succeed, or the later 409 for the same bytes would prove nothing
    // about replay. Its call is then cleared so that the final count starts from 0.
    ASSERT_EQ(yanitOzeti(konus(yakalanan)), u"200"_s);
    uygulama.cagrilar.clear();
    QByteArray degistirilen = muhurlu();
    // Swaps one character near the end for a different one, whatever it was: 'A' becomes 'B',
    // anything else becomes 'A'.
    char& harf = degistirilen[degistirilen.size() - 40];
    harf = harf == 'A' ? 'B' : 'A';
    const QByteArray yanlisKod = post(R"({"acik":"AAAA","kanit":"AAAA"})", OrtakYollar::eslestir);
    istasyon.eslesmeKoduUret();
    // A colleague who may only read.
    const auto okuyan = [&](const char* yol, const char* govde) {
        // In the row that hides a write, %256f decodes to %6f and that to "o", and the JSON \t
        // puts a tab inside the name. A check on the path as it arrives, or after one decoding,
        // would miss it.
        return belirtecli(yalnizSorgu, QString::fromLatin1(yol), govde);
    };

    // Row order matters for the pairing codes. Five wrong ones get ORTAK_KOD_HATALI and the sixth
    // finds no code left. The one carrying an Origin header sits between the third and fourth and
    // must not use up a try, otherwise the fifth would already get ORTAK_KOD_YOK.
    const std::tuple<const char*, QByteArray, const char*> ornekler[] = {
        {"replayed", yakalanan, "409 ORTAK_TEKRAR"},
        {"altered", post(degistirilen), "403 ORTAK_ESLESME_GECERSIZ"},
        {"under another computer's name", post(muhurlu().replace("yakin", "uzak")),
         "403 ORTAK_ESLESME_GECERSIZ"},
        {"not paired", post(muhurlu().replace("yakin", "kim")), "403 ORTAK_ESLESME_GECERSIZ"},
        {"no envelope", post(R"({"c":"yakin"})"), "400 ORTAK_ZARF"},
        {"short identifier", post(muhurlu({{u"id"_s, QString(15, u'a')}})), "400 ORTAK_ZARF"},
        {"old", post(muhurlu({{u"zaman"_s, saat.simdiMs() - 90'001}})), "409 ORTAK_SAAT"},
        {"time as text", post(muhurlu({{u"zaman"_s, QString::number(saat.simdiMs())}})), "409 ORTAK_SAAT"},
        {"no token", belirtecli({}), "401 ORTAK_BELIRTEC_YOK"},
        {"expired token", belirtecli(belirtec(hepsi, {{u"exp"_s, 1}})), "401 ORTAK_BELIRTEC_SURE"},
        {"own key", belirtecli(YetkiImzacisi(u"x"_s).belirtec({})), "401 ORTAK_ANAHTAR_BILINMIYOR"},
        {"other office", belirtecli(belirtec(hepsi, {{u"tid"_s, u"kv:komsu"_s}})), "403 ORTAK_YETKI"},
        {"other owner", belirtecli(sahipBelirteci(u"can"_s)), "403 ORTAK_YETKI"},
        {"may not sign", belirtecli(yalnizSorgu), "403 ORTAK_YETKI"},
        {"may not file", belirtecli(yalnizSorgu, gonderimYolu), "403 ORTAK_YETKI"},
        {"may not query", belirtecli(belirtec(R"(["imza"])"), sorguYolu), "403 ORTAK_YETKI"},
        {"hides a write", okuyan("/uyap/fetch", R"({"path":"/evrak_g%256fn\tder.ajx"})"), "403 ORTAK_YETKI"},
        {"names no write", okuyan("/uyap/fetch", R"({"path":"/kill_session.uyap","method":"POST"})"),
         "403 ORTAK_YETKI"},
        {"deletes", okuyan("/uyap/fetch", R"({"path":"/liste.ajx","method":"DELETE"})"), "403 ORTAK_YETKI"},
        {"spends money", okuyan("/uyap/malvarligi/sorgula", R"({"tip":"takbis"})"), "403 ORTAK_YETKI"},
        {"spends money in a row", okuyan("/uyap/malvarligi/toplu", R"({"tipler":["mernis","egm"]})"),
         "403 ORTAK_YETKI"},
        {"brings a recipe", okuyan("/uyap/tarif", R"({"ep":{"dosyaAra":"/odeme.ajx"}})"), "200"},
        {"connects with the card", okuyan("/uyap/oto-baglan", "{}"), "200"},
        {"long path", post(muhurlu({{u"yol"_s, QString(sorguYolu + QString(2'048, u'a'))}})),
         "400 ORTAK_ZARF"},
        {"long identifier", post(muhurlu({{u"id"_s, QString(65, u'a')}})), "400 ORTAK_ZARF"},
        {"long token", belirtecli(QString(8'193, u'a')), "400 ORTAK_ZARF"},
        {"wrong code 1", yanlisKod, "403 ORTAK_KOD_HATALI"},
        {"wrong code 2", yanlisKod, "403 ORTAK_KOD_HATALI"},
        {"wrong code 3", yanlisKod, "403 ORTAK_KOD_HATALI"},
        {"wrong code from a web page",
         QByteArray(yanlisKod).replace("\r\n\r\n", "\r\nOrigin: http://x\r\n\r\n"), "403 ORTAK_ZARF"},
        {"wrong code 4", yanlisKod, "403 ORTAK_KOD_HATALI"},
        {"wrong code 5", yanlisKod, "403 ORTAK_KOD_HATALI"},
        {"wrong code 6", yanlisKod, "409 ORTAK_KOD_YOK"},
        {"oversized", bas(OrtakYollar::istek, ortakGovdeSiniri + 1), "413 ORTAK_BUYUK"},
        {"large rubbish", post(QByteArray(200'000, '[')), "400 ORTAK_ZARF"},
        {"endless head", "GET / HTTP/1.1\r\nx: " + QByteArray(70'000, 'a'), "431 ORTAK_ZARF"},
        {"chunked", "POST /ortak/istek HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n", "411 ORTAK_ZARF"},
        {"negative length", bas(OrtakYollar::istek, -1), "400 ORTAK_ZARF"},
        {"no HTTP", "GET /\r\n\r\n", "400 ORTAK_ZARF"},
    };
    for (const auto& [ad, istek, beklenen] : ornekler)
        EXPECT_EQ(yanitOzeti(konus(istek)), QLatin1StringView(beklenen)) << ad;
    // Ten rows expect 403 ORTAK_YETKI but eight yetkisiz events are expected, so a refusal does
    // not necessarily leave an event. The wrong codes together leave a single lock event.
    EXPECT_EQ(olaylar(), QString(u"basladi bitti"_s + u" yetkisiz"_s.repeated(8) + u" eslesme-kilit"_s));

    // Of the loopback addresses only 127.0.0.1 counts as the office's.
    const QByteArray ret =
        R"({"ok":false,"error":"Yalnız büro içi ağdan erişilebilir.","code":"ORTAK_DIS_AG"})";
    // The same head gets 413 in the table above, so the 403 here shows that the caller's address
    // is judged before the announced length. The whole reply is compared, and content-length
    // counts bytes, not letters.
    EXPECT_EQ(konus(bas(OrtakYollar::istek, ortakGovdeSiniri + 1), QHostAddress(u"127.0.0.2"_s)),
              "HTTP/1.1 403 Forbidden\r\ncache-control: no-store\r\ncontent-type: application/json; "
              "charset=utf-8\r\n"
              "connection: close\r\ncontent-length: " +
                  QByteArray::number(ret.size()) + "\r\n\r\n" + ret);
    kartaYalnizMeslektasUlasir();
}

TEST_F(Kapi, BinBosBaglantiMeslektasiDisaridaBirakmaz)
{
    rlimit sinir{};
    ::getrlimit(RLIMIT_NOFILE, &sinir);
    // Both ends of the 1000 connections live in this process and take about 2000 descriptors. The
    // soft limit is raised to 4096 or the hard limit, whichever is smaller, and is not lowered if
    // already higher: 1024 becomes 4096, 8192 stays.
    sinir.rlim_cur = std::max(sinir.rlim_cur, std::min<rlim_t>(sinir.rlim_max, 4096));
    ::setrlimit(RLIMIT_NOFILE, &sinir);
    std::vector<std::unique_ptr<QTcpSocket>> boslar;
    for (int i = 0; i < 1000; ++i)
        boslar.push_back(baglan({}));
    kartaYalnizMeslektasUlasir();
    // Of the 1000 idle connections 936 must be closed and 64 left open.
    EXPECT_TRUE(dondur([&] { return std::ranges::count_if(boslar, kapali) == 1000 - 64; }, sabirMs));
}

TEST_F(SabirsizKapi, DamlatanArayaniYanitsizKapatir)
{
    // One caller stays inside the head, the other announces a million bytes and sends a few
    // hundred at most.
    const std::unique_ptr<QTcpSocket> damlatanlar[] = {baglan("POST /ortak/istek HTTP/1.1\r\nx: "),
                                                       baglan(bas(OrtakYollar::istek, 1'000'000))};
    // Bytes keep arriving on both lines, so a time limit that restarted with each byte would not
    // run out. The 300 rounds bound the test if the gate fails to close them.
    for (int i = 0; i < 300 && !std::ranges::all_of(damlatanlar, kapali); ++i) {
        for (const auto& soket : damlatanlar) {
            if (!kapali(soket))
                soket->write("a");
        }
        bekle(SistemSaati().bekle(100));
    }
    for (const auto& soket : damlatanlar)
        EXPECT_TRUE(kapali(soket) && soket->readAll().isEmpty());
    kartaYalnizMeslektasUlasir();
}

TEST_F(Kapi, BuyukBelgeyiIkiYondeTasir)
{
    const JSONDegeri belge = JSONDegeri::Nesne{{u"veri"_s, base64Yaz(rastgeleBaytlar(1 << 20))}};
    // The same document is the request body and the prepared answer, so the two comparisons cover
    // both directions. A mebibyte of random bytes grows to about 1.4 million characters in base64.
    uygulama.yanitlar[gonderimYolu].govde = belge;
    EXPECT_TRUE(bekle(meslektas.cagir(gonderimYolu, u"POST"_s, belge, belirtec())).json == belge);
    EXPECT_TRUE(uygulama.cagrilar.value(0).govde == belge);
}

TEST_F(Kapi, KapaninceIceridekilerYanitiniAlirVePortHemenBosalir)
{
    uygulama.tut = true;
    SurenCagri calisan(cagri(meslektas, imzaYolu));
    // Waiting for one job before sending the second fixes which call is running and which is
    // queued when the station closes.
    ASSERT_TRUE(siradaOlsun(1));
    SurenCagri bekleyen(cagri(meslektas, imzaYolu));
    ASSERT_TRUE(siradaOlsun(2));
    istasyon.istasyonKapat(false);
    EXPECT_EQ(ozet(bekleyen.al()), u"503 ORTAK_KAPALI"_s);
    EXPECT_EQ(hatasi(cagri(meslektas, imzaYolu)).kod, u"ORTAK_ULASILAMADI"_s);

    QTcpServer baskasi;
    // Another server must get the port while the first job is still held, which shows that closing
    // does not wait for running work. Reopening then has to fail with a message naming the port.
    ASSERT_TRUE(baskasi.listen(QHostAddress::LocalHost, port));
    EXPECT_TRUE(hatasi(ac()).ileti.contains(u"%1 numaralı port"_s.arg(port)));
    EXPECT_EQ(istasyon.istasyonDurumu()[u"istasyon"][u"dinliyor"], false);
    baskasi.close();
    istasyon.istasyonuSurdur();
    EXPECT_EQ(ozet(bekle(cagri(meslektas, sorguYolu))), u"200"_s);

    // The held job outlives both the closing and the reopening, and its answer still arrives at
    // the original call.
    uygulama.birak();
    EXPECT_EQ(ozet(calisan.al()), u"200"_s);
}

TEST_F(Kapi, HatKopuncaBekleyenImzaBaslamaz)
{
    uygulama.tut = true;
    const auto calisan = baglan(post(muhurlu()));
    const auto bekleyen = baglan(post(muhurlu()));
    ASSERT_TRUE(siradaOlsun(2));
    // Both lines drop, but the queue must fall to 1, not 0: the waiting job is discarded while the
    // one already running is carried to its end. Hence a single finished job.
    calisan->abort();
    bekleyen->abort();
    ASSERT_TRUE(siradaOlsun(1));
    uygulama.birak();
    EXPECT_TRUE(siradaOlsun(0));
    EXPECT_EQ(uygulama.bitenler, 1);
}

TEST_F(Kapi, BozukAramalardanSonraDaKendiAramasiniYanitlar)
{
    QUdpSocket arayan;
    ASSERT_TRUE(arayan.bind(QHostAddress::LocalHost, 0));
    // Empty, oversized, meant for another station, and lastly a proper search for this one. An
    // answer to one of the first three would be read in place of the right one or remain pending
    // at the end.
    for (const QByteArray& veri : {QByteArray(""), QByteArray(2000, '['), KesifIletisi::arama(u"öteki"_s),
                                   KesifIletisi::arama(ayar().id)})
        arayan.writeDatagram(veri, QHostAddress::LocalHost, port);
    ASSERT_TRUE(dondur([&] { return arayan.hasPendingDatagrams(); }, sabirMs));
    EXPECT_EQ(KesifIletisi::bulunanAdres(arayan.receiveDatagram().data(), u"127.0.0.1"_s, ayar().id),
              meslektas.ayar()->adres);
    EXPECT_FALSE(arayan.hasPendingDatagrams());
}

// The station's process makes a network of its own, starts the client's in another, and joins them by a
// cable.
namespace {

void kabuk(const QString& komut)
{
    // With -e the shell stops at the first failing command, so a failure in the middle of a chain
    // is not hidden by a later success. The assertion leaves only this function; the calling test
    // goes on.
    ASSERT_EQ(QProcess::execute(u"sh"_s, {u"-ec"_s, u"PATH=$PATH:/usr/sbin:/sbin; "_s + komut}), 0)
        << qPrintable(komut);
}

QStringList kendiniCalistir(const QString& test)
{
    // The DISABLED_ prefix keeps the two process tests out of an ordinary run, so the flag is
    // needed to start them by name.
    return {QCoreApplication::applicationFilePath(), u"--gtest_also_run_disabled_tests"_s,
            u"--gtest_filter=*."_s + test};
}

// Blocks until the other process writes a line; at the end of input it returns an empty string.
QString satirOku()
{
    std::string satir;
    std::getline(std::cin, satir);
    return QString::fromStdString(satir);
}

} // namespace

TEST(IkiAg, IstemciAdresiDegisenIstasyonuYayinlaBulur)
{
    const QStringList ayriAg{u"--map-root-user"_s, u"--net"_s};
    // Tries the namespace with a harmless command first, so a system that forbids it skips the
    // test. Mapping to root gives the new process the rights to set up its own network.
    if (QProcess::execute(u"unshare"_s, ayriAg + QStringList{u"true"_s}) != 0)
        GTEST_SKIP() << "This system lets no user make a network namespace";
    EXPECT_EQ(QProcess::execute(u"unshare"_s, ayriAg + kendiniCalistir(u"DISABLED_IstasyonunSureci"_s)), 0);
}

TEST_F(Kapi, DISABLED_IstasyonunSureci)
{
    QProcess surec;
    surec.start(u"unshare"_s, QStringList{u"--net"_s} + kendiniCalistir(u"DISABLED_IstemcininSureci"_s));
    QByteArray cikti;
    const auto dedi = [&](const char* soz) {
        // Output is gathered across calls, so a marker that arrived together with an earlier one
        // is still found. The wait also ends when the process does, and the second check then
        // decides.
        return dondur([&] { return (cikti += surec.readAll()).contains(soz) || !surec.processId(); },
                      60'000) &&
               cikti.contains(soz);
    };
    // The client must already be in its own namespace when ist1 is moved there by process number;
    // before that, the number would still lead to this one.
    ASSERT_TRUE(dedi("<ağım hazır>")) << cikti.constData();
    kabuk(u"ip link add name ist0 type veth peer name ist1 netns %1; ip addr add 10.77.0.1/24 dev ist0; "
          u"ip link set ist0 up"_s.arg(surec.processId()));
    // The client reads these three lines in the same order: address, pairing code, token.
    surec.write(u"10.77.0.1:%1\n%2\n%3\n"_s.arg(port)
                    .arg(metinYaDaBos(istasyon.eslesmeKoduUret()[u"kod"]), belirtec())
                    .toUtf8());
    ASSERT_TRUE(dedi("<eşleştim>")) << cikti.constData();
    EXPECT_EQ(ayar().cihazlar.last().adres, u"10.77.0.2"_s);

    // The cable stays and the address moves from .1 to .9, so the address the client has stored no
    // longer leads here.
    kabuk(u"ip addr flush dev ist0; ip addr add 10.77.0.9/24 dev ist0"_s);
    EXPECT_EQ(OrtakAg::yerelAdresler(), QStringList{u"10.77.0.9"_s});
    // The text is ignored by the client; the line's arrival releases it.
    surec.write("taşındım\n");
    EXPECT_TRUE(dedi("[  PASSED  ] 1 test")) << cikti.constData();
    surec.waitForFinished();
    // Looking for the station again and repeating the call must not file twice.
    EXPECT_EQ(uygulama.sayi(gonderimYolu), 1);
}

TEST(IkiAg, DISABLED_IstemcininSureci)
{
    // std::endl flushes; in a pipe the marker could otherwise sit in the buffer while both
    // processes wait for each other.
    std::cout << "<ağım hazır>" << std::endl;
    const QString adres = satirOku();
    const QString kod = satirOku();
    const QString belirtec = satirOku();
    // ist1 exists by now, because the station sends the three lines after laying the cable.
    kabuk(u"ip addr add 10.77.0.2/24 dev ist1; ip link set ist1 up"_s);
    SistemSaati saat;
    HTTPIstemcisi http;
    DogrudanTasiyici tasiyici(http);
    UdpIstasyonKesfi kesif(saat);
    // Unlike the fixture's client, this one is given a search, which it needs to find the station
    // at its new address.
    OrtakIstemci istemci(std::nullopt, tasiyici, &kesif, saat);
    bekle(istemci.eslestir(adres, kod, u"Ece"_s));
    std::cout << "<eşleştim>" << std::endl;

    satirOku();
    EXPECT_EQ(bekle(istemci.cagir(gonderimYolu, u"POST"_s, {}, belirtec)).kod, 200);
    EXPECT_EQ(istemci.ayar()->adres, QString(adres).replace(".1:"_L1, ".9:"_L1));
    EXPECT_FALSE(bekle(kesif.ara(u"olmayan"_s, quint16(istemci.ayar()->port))));
}
