/*
 * Checks that a request marked yazma reaches the portal exactly once, also where the web engine by
 * itself would send it again. KabaPortal answers over TLS with the raw bytes that a test puts into
 * yanit, and keeps the requests for /uc in gelenler. gonder posts to /uc and returns the status,
 * which the tests hold against the number of requests that arrived. Headers, cookies and documents
 * that break off are checked the same way.
 */
#include "Portal.h"

#include "Deneme/Kart/SahteSertifika.h"

#include <QSslKey>
#include <QSslServer>

namespace kovenar::uyap::test {

using deneme::bekle;
using deneme::dondur;

namespace {

// A portal over TLS that keeps every connection, whatever it is asked. "/uc" gets `yanit`, and then the line
// is cut when `kes` says so.
class KabaPortal
{
public:
    KabaPortal()
    {
        const auto anahtar = deneme::anahtarUret();
        QSslConfiguration ayar = QSslConfiguration::defaultConfiguration();
        EVP_PKEY_up_ref(anahtar.get()); // QSslKey frees it
        ayar.setPrivateKey(QSslKey(Qt::HANDLE(anahtar.get()), QSsl::PrivateKey));
        ayar.setLocalCertificate(
            QSslCertificate(deneme::sertifikaYap(anahtar, {.anahtarKullanimi = {}}), QSsl::Der));
        sunucu_.setSslConfiguration(ayar);
        sunucu_.listen(QHostAddress::LocalHost);
        QObject::connect(&sunucu_, &QTcpServer::pendingConnectionAvailable, &sunucu_, [this] {
            QTcpSocket* soket = sunucu_.nextPendingConnection();
            QObject::connect(soket, &QTcpSocket::readyRead, soket,
                             [this, soket, gelen = QByteArray()]() mutable { oku(*soket, gelen); });
        });
    }
    QUrl adres(const QString& yol) const
    {
        return u"https://127.0.0.1:%1%2"_s.arg(sunucu_.serverPort()).arg(yol);
    }

    QByteArray yanit;
    bool kes = false;
    QList<QByteArray> gelenler;

private:
    // A request may come in pieces, so they gather in gelen, of which each connection has its own.
    // A POST is whole at the "$" that ends gonder's body, anything else at the blank line after
    // its headers. std::exchange empties the buffer for the next request on the same connection.
    void oku(QTcpSocket& soket, QByteArray& gelen)
    {
        gelen += soket.readAll();
        if (!gelen.endsWith(gelen.startsWith("POST") ? "$" : "\r\n\r\n"))
            return;
        const QByteArray istek = std::exchange(gelen, {});
        if (!istek.contains(" /uc ")) {
            soket.write("HTTP/1.1 200 OK\r\nconnection: keep-alive\r\ncontent-type: text/html\r\n"
                        "set-cookie: oturum=ilk; HttpOnly; Secure\r\nset-cookie: bilet=1\r\ncontent-length: "
                        "1\r\n\r\nx");
            return;
        }
        gelenler << istek.toLower();
        soket.write(yanit);
        // disconnectFromHost sends what is still queued before it closes, so yanit goes out first.
        // With an empty yanit the line closes without a byte of answer.
        if (kes)
            soket.disconnectFromHost();
    }

    QSslServer sunucu_;
};

QByteArray bas(const QByteArray& satirlar)
{
    return "HTTP/1.1 " + satirlar + "\r\nconnection: keep-alive\r\ncontent-length: 0\r\n\r\n";
}

class YazmaTesti : public PortalTesti
{
protected:
    void SetUp() override
    {
        oturum = ac(WebOturumuTuru::uyapAvukat, {});
        bekle(oturum->adresAc(portal.adres(u"/"_s), 30'000));
    }
    // The status, or -1 without an answer. The session has an idle connection when the request leaves.
    int gonder(bool yazma)
    {
        // Besides leaving the connection open, this sets oturum=ilk and bilet=1 again, whatever
        // the answer to an earlier call did to them. The clear() after it drops the requests of
        // earlier calls, so that a test counts only its own.
        bekle(oturum->istekYap({.url = portal.adres(u"/"_s)}));
        portal.gelenler.clear();
        try {
            return bekle(oturum->istekYap({.url = portal.adres(u"/uc"_s),
                                           .yontem = u"POST"_s,
                                           .govde = u"imzalı belge$"_s,
                                           .referer = portal.adres(u"/odeme"_s).toString(),
                                           .yazma = yazma}),
                         60'000)
                .durum;
        } catch (const SayfaHatasi& hata) {
            EXPECT_FALSE(hata.gonderilmedi);
            return -1;
        }
    }

    KabaPortal portal;
    std::shared_ptr<WebKitOturumu> oturum;
};

const QByteArray parolaSorusu = bas("401 No\r\nwww-authenticate: Basic realm=\"x\"");

} // namespace

TEST_F(YazmaTesti, aWriteLeavesOnceWhateverThePortalDoes)
{
    portal.kes = true;
    // The counter-check: a read that is cut off must arrive more than once, or the single arrivals
    // below would prove nothing about yazma.
    gonder(false);
    ASSERT_GT(portal.gelenler.size(), 1) << "this portal no longer makes the engine repeat a request";

    // Each row is the answer, whether the line is cut, and the expected status. A redirect is not
    // followed and gives 0. A line cut before a final status gives -1, even after a 100. The other
    // statuses come back as they are, with no second try.
    const std::tuple<QByteArray, bool, int> durumlar[] = {
        {"", true, -1},
        {bas("307 Again\r\nlocation: /uc"), false, 0},
        {bas("308 Away\r\nlocation: " + adres(u"/yabanci"_s).toEncoded()), false, 0},
        {bas("408 Slow"), false, 408},
        {parolaSorusu, false, 401},
        {bas("401 No\r\nwww-authenticate: Negotiate\r\nwww-authenticate: NTLM"), false, 401},
        {bas("401 No\r\nwww-authenticate: Digest realm=\"x\", nonce=\"1\", stale=true"), false, 401},
        {"HTTP/1.1 100 Continue\r\n\r\n", true, -1},
        {bas("425 Too Early"), false, 425},
        {bas("503 Busy\r\nretry-after: 0"), false, 503},
    };
    for (const auto& [yanit, kes, durum] : durumlar) {
        portal.yanit = yanit;
        portal.kes = kes;
        EXPECT_EQ(gonder(true), durum) << yanit.toStdString();
        EXPECT_EQ(portal.gelenler.size(), 1) << yanit.toStdString();
    }
    EXPECT_TRUE(istekler.empty());
}

TEST_F(YazmaTesti, aWriteComesAsFromThePortalsPageAndItsCookiesReachTheSession)
{
    portal.yanit =
        bas("200 OK\r\nset-cookie: oturum=yeni; HttpOnly; Secure\r\nset-cookie: bilet=; Max-Age=0");
    EXPECT_EQ(gonder(true), 200);
    for (const QByteArray& satir :
         {"oturum=ilk"_ba, "origin: " + portal.adres({}).toEncoded(), "sec-fetch-site: same-origin"_ba,
          "referer: " + portal.adres(u"/odeme"_s).toEncoded()})
        EXPECT_TRUE(portal.gelenler.value(0).contains(satir)) << satir.toStdString();
    const auto cerezler = bekle(oturum->cerezler());
    // The visit to / in gonder had set two cookies. The answer replaced oturum, and Max-Age=0
    // deleted bilet, so one is left.
    ASSERT_EQ(cerezler.size(), 1u);
    EXPECT_EQ(cerezler[0].deger, u"yeni"_s);

    oturum->kapat();
    EXPECT_TRUE(hatasi(oturum->istekYap({.url = portal.adres(u"/uc"_s), .yazma = true}))->gonderilmedi);
}

TEST_F(YazmaTesti, aReadRefusesAChallengeAndNoticesACutDocument)
{
    portal.yanit = parolaSorusu;
    EXPECT_EQ(gonder(false), 401);
    EXPECT_EQ(portal.gelenler.size(), 1);

    portal.kes = true;
    // A ZIP file closes with a record of 22 bytes: the 4 of this last signature and 18 more, zero
    // here. chopped(1) leaves 21 of them, so the record is incomplete and the document counts as
    // cut.
    const QByteArray zip = "PK\x03\x04 içerik PK\x05\x06" + QByteArray(18, '\0');
    const std::pair<QByteArray, bool> belgeler[] = {
        {"\r\n%PDF-1.4 içerik\n%%EOF\n", false},
        {"\r\n%PDF-1.4 içer", true},
        {"\r\n" + zip, false},
        {"\r\n" + zip.chopped(1), true},
        {"\r\nBilirkişiye teslim", false},
        {"content-length: 6\r\n\r\n%PDF-1", false},
        {"transfer-encoding: chunked\r\n\r\n6\r\n%PDF-1\r\n0\r\n\r\n", false}};
    // With no length given, the body ends where the connection does, and only its content can show
    // a cut, such as a PDF without %%EOF. Plain text has no such mark and passes as whole. So does
    // the PDF without %%EOF whose length or chunks say where it ends.
    for (const auto& [belge, yarim] : belgeler) {
        portal.yanit = "HTTP/1.1 200 OK\r\nconnection: close\r\n" + belge;
        EXPECT_EQ(bekle(oturum->istekYap({.url = portal.adres(u"/uc"_s)})).yarim(), yarim)
            << belge.toStdString();
    }
}

} // namespace kovenar::uyap::test
