#include "Portal.h"

#include "KovenarTemel/Metin/Base64.h"

#include "Testler/Ciftler/HazirOlan.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

#include <ctime>

namespace kovenar::uyap::test {

using deneme::bekle;
using deneme::dondur;

namespace {

QByteArray rastgeleGovde(qsizetype boy)
{
    QByteArray govde(boy, Qt::Uninitialized);
    quint32 durum = 1;
    for (char& bayt : govde) {
        durum = durum * 1664525 + 1013904223;
        bayt = char(durum >> 24);
    }
    return govde;
}

#if defined(__has_feature) && __has_feature(address_sanitizer)
constexpr double enUzunTutma = 500;
#else
constexpr double enUzunTutma = 50;
#endif

// The longest work between two turns of the event loop, in ms of this thread's own time: what other
// programs take does not count.
class EnUzunTutma
{
public:
    EnUzunTutma()
    {
        QObject::connect(&zamanlayici_, &QTimer::timeout, &zamanlayici_, [this] {
            const double onceki = std::exchange(son_, simdi());
            ms = std::max(ms, son_ - onceki);
        });
        zamanlayici_.start(1);
    }
    double ms = 0;

private:
    static double simdi()
    {
        timespec an{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &an);
        return double(an.tv_sec) * 1e3 + double(an.tv_nsec) / 1e6;
    }
    double son_ = simdi();
    QTimer zamanlayici_;
};

// Answers every request with `adet` pieces of a body of ten, one each 200 ms.
class YavasSunucu
{
public:
    explicit YavasSunucu(int adet)
    {
        sunucu_.listen(QHostAddress::LocalHost);
        QObject::connect(&sunucu_, &QTcpServer::newConnection, &sunucu_, [this, adet] {
            QTcpSocket* arayan = sunucu_.nextPendingConnection();
            auto* zamanlayici = new QTimer(arayan);
            QObject::connect(arayan, &QTcpSocket::readyRead, zamanlayici, [arayan, zamanlayici] {
                arayan->readAll();
                arayan->write("HTTP/1.1 200 OK\r\ncontent-length: 10\r\n\r\n");
                zamanlayici->start(200);
            });
            QObject::connect(zamanlayici, &QTimer::timeout, arayan,
                             [arayan, zamanlayici, kalan = adet]() mutable {
                                 arayan->write("x");
                                 if (--kalan == 0)
                                     zamanlayici->stop();
                             });
        });
    }
    QUrl adres() const { return QUrl(u"http://127.0.0.1:%1/tarama"_s.arg(sunucu_.serverPort())); }

private:
    QTcpServer sunucu_;
};

} // namespace

class SayfaIstegiTesti : public PortalTesti
{
protected:
    SayfaIstegi istek(const QString& yol, const QString& yontem = u"GET"_s)
    {
        SayfaIstegi sonuc;
        sonuc.url = adres(yol);
        sonuc.yontem = yontem;
        sonuc.zamanAsimiMs = 60'000;
        return sonuc;
    }
};

TEST_F(SayfaIstegiTesti, requestsCarryThePagesCookiesOriginAndReferer)
{
    sayfa(u"/"_s, "<title>Portal</title>", 200, {{u"set-cookie"_s, u"oturum=1; HttpOnly; Path=/"_s}});
    sayfa(u"/ara"_s, "{\"a\": \"ğ\"}", 200,
          {{u"content-type"_s, u"application/json"_s}, {u"X-Ek"_s, u"var"_s}});
    const auto oturum = ac();
    auto gonderilen = istek(u"/ara?b=%C5%9F"_s, u"POST"_s);
    gonderilen.basliklar = {{u"content-type"_s, u"application/json"_s}};
    gonderilen.govde = u"{\"ad\":\"Ş😀\"}"_s;
    gonderilen.referer = koken() + u"/dosya-sorgulama?x=1"_s;

    const SayfaYaniti yanit = bekle(oturum->istekYap(gonderilen));

    EXPECT_EQ(yanit.durum, 200);
    EXPECT_EQ(yanit.sonUrl, gonderilen.url);
    EXPECT_EQ(yanit.basliklar.value(u"x-ek"_s), u"var"_s);
    EXPECT_EQ(yanit.metin(), u"{\"a\": \"ğ\"}"_s);
    const HTTPIstegi gelen = istekler.back();
    EXPECT_EQ(gelen.yontem, u"POST"_s);
    EXPECT_EQ(gelen.hedef, u"/ara?b=%C5%9F"_s);
    EXPECT_EQ(gelen.govde.bayt, QByteArray("{\"ad\":\"Ş😀\"}"));
    EXPECT_EQ(gelen.baslik(u"cookie"), u"oturum=1"_s);
    EXPECT_EQ(gelen.baslik(u"origin"), koken());
    EXPECT_EQ(gelen.baslik(u"referer"), koken() + u"/dosya-sorgulama?x=1"_s);
    EXPECT_EQ(gelen.baslik(u"content-type"), u"application/json"_s);
    EXPECT_EQ(gelen.baslik(u"user-agent"), sayfaKullaniciAraci);
    EXPECT_EQ(gelen.baslik(u"accept-language"), u"tr-TR,tr;q=0.9"_s);
}

TEST_F(SayfaIstegiTesti, redirectsAreFollowedAndStatusesAreAnswers)
{
    sayfa(u"/veri"_s, "", 302, {{u"location"_s, u"/giris"_s}});
    sayfa(u"/giris"_s, "Giriş");
    sayfa(u"/hata"_s, "{}", 500);
    const auto oturum = ac();

    const auto giris = bekle(oturum->istekYap(istek(u"/veri"_s)));
    EXPECT_EQ(giris.sonUrl, adres(u"/giris"_s));
    EXPECT_EQ(giris.metin(), u"Giriş"_s);
    EXPECT_EQ(bekle(oturum->istekYap(istek(u"/hata"_s))).durum, 500);
    EXPECT_EQ(bekle(oturum->istekYap(istek(u"/giris"_s, u"HEAD"_s))).govde, QByteArray());
}

TEST_F(SayfaIstegiTesti, failuresHaveTheirKinds)
{
    yol(u"/kopuk"_s, [](HTTPIstegi) -> Gorev<HTTPYaniti> { throw IptalEdildi(); });
    const auto oturum = ac();
    EXPECT_EQ(hatasi(oturum->istekYap(istek(u"/kopuk"_s))), SayfaHatasi::ag(u"TypeError: Failed to fetch"_s));
    auto yavas = istek(u"/yavas"_s);
    yavas.zamanAsimiMs = 300;
    EXPECT_EQ(hatasi(oturum->istekYap(yavas)), SayfaHatasi::zamanAsimi());
}

TEST_F(SayfaIstegiTesti, aSlowLineIsNoDeadOne)
{
    const auto oturum = ac();
    SayfaIstegi belge;
    belge.zamanAsimiMs = 1'000;
    belge.ikili = true;
    const YavasSunucu yavas(10);
    belge.url = yavas.adres();
    EXPECT_EQ(bekle(oturum->istekYap(belge)).govde, QByteArray(10, 'x'));
    SayfaIstegi liste = belge;
    liste.ikili = false;
    liste.url = yavas.adres();
    EXPECT_EQ(hatasi(oturum->istekYap(liste)), SayfaHatasi::zamanAsimi()) << "others wait for it";
    const YavasSunucu susan(3);
    belge.url = susan.adres();
    EXPECT_EQ(hatasi(oturum->istekYap(belge)), SayfaHatasi::zamanAsimi());
}

TEST_F(SayfaIstegiTesti, nothingIsSentTwiceWhenTheLineBreaks)
{
    yol(u"/kopuk"_s, [](HTTPIstegi) -> Gorev<HTTPYaniti> { throw IptalEdildi(); });
    const auto oturum = ac();
    for (int i = 0; i < 3; ++i) {
        bekle(oturum->istekYap(istek(u"/"_s)));
        istekler.clear();
        EXPECT_TRUE(hatasi(oturum->istekYap(istek(u"/kopuk"_s, u"POST"_s))));
        EXPECT_EQ(istekler.size(), 1u);
    }
}

TEST_F(SayfaIstegiTesti, largeBodiesArriveWholeInBothDirectionsAndTheWindowStaysAwake)
{
    const QByteArray belge = rastgeleGovde(20'000'000);
    sayfa(u"/belge"_s, belge, 200, {{u"content-type"_s, u"application/octet-stream"_s}});
    sayfa(u"/yukle"_s, "tamam");
    const auto oturum = ac();
    bekle(oturum->istekYap(istek(u"/"_s)));

    const EnUzunTutma inerken;
    const SayfaYaniti inen = bekle(oturum->istekYap(istek(u"/belge"_s)), 60'000);
    EXPECT_LE(inerken.ms, enUzunTutma);
    EXPECT_TRUE(inen.govde == belge);

    auto yukle = istek(u"/yukle"_s, u"POST"_s);
    yukle.govde = SayfaIstegi::Alanlar{{u"dosyaId"_s, u"9007199254740993"_s, {}, {}, {}},
                                       {u"file_1"_s, {}, base64Yaz(belge), u"Dilekçe.udf"_s, {}},
                                       {u"file_2"_s, {}, base64Yaz("%PDF"), {}, u"application/pdf"_s}};
    const EnUzunTutma cikarken;
    EXPECT_EQ(bekle(oturum->istekYap(yukle), 60'000).metin(), u"tamam"_s);
    EXPECT_LE(cikarken.ms, enUzunTutma);
    const QByteArray govde = istekler.back().govde.bayt;
    EXPECT_TRUE(govde.contains("name=\"dosyaId\"\r\n\r\n9007199254740993\r\n"));
    EXPECT_TRUE(govde.contains("name=\"file_1\"; filename=\"Dilekçe.udf\"\r\nContent-Type: "
                               "application/octet-stream\r\n\r\n" +
                               belge + "\r\n"));
    EXPECT_TRUE(govde.contains("name=\"file_2\"; filename=\"file_2\"\r\nContent-Type: "
                               "application/pdf\r\n\r\n%PDF\r\n"));
}

TEST_F(SayfaIstegiTesti, navigatingAwayTouchesNoRequest)
{
    const Bekleyis<HTTPYaniti> yanit;
    yol(u"/gec"_s, [yanit](HTTPIstegi) { return yanitiBekle(yanit); });
    const auto oturum = ac();
    GorevKapsami kapsam;
    auto istenen = kapsam.yurut(oturum->istekYap(istek(u"/gec"_s)));
    ASSERT_TRUE(dondur([&] { return istekler.back().yol() == "/gec"_L1; }));
    bekle(oturum->adresAc(adres(u"/"_s), 10'000));
    yanit.coz(HTTPYaniti{200, {}, "geldi"});
    EXPECT_EQ(bekle(std::move(istenen)).metin(), u"geldi"_s);
}

TEST_F(SayfaIstegiTesti, aHostilePageNeitherSeesNorDisturbsTheChannel)
{
    sayfa(u"/"_s, R"(<script>
        fetch('/gordugum?' + typeof qt + typeof QWebChannel);
        window.fetch = () => { throw 1; };
        window.Promise = JSON.parse = JSON.stringify = window.btoa = null;
        Object.prototype.toJSON = () => { throw 2; };
        for (const metin of ['{', '[]', '{"url":"http://baska.invalid/"}', 'x'.repeat(9000),
                             '{"url":"/goreli"}'])
            document.dispatchEvent(new CustomEvent('kovenar-yakala', {detail: metin}));
        </script>)");
    const auto oturum = ac();
    ASSERT_TRUE(dondur([&] { return istekler.back().yol() == "/gordugum"_L1; }));
    EXPECT_EQ(istekler.back().hedef, u"/gordugum?undefinedundefined"_s);
    EXPECT_EQ(bekle(oturum->istekYap(istek(u"/"_s))).durum, 200);
    oturum->kapat();
    auto olaylar = oturum->olaylar();
    while (const auto olay = deneme::hazirOlan(olaylar))
        EXPECT_FALSE(std::holds_alternative<SayfaIletisi>(*olay) &&
                     !std::get<SayfaIletisi>(*olay).govde[u"url"].metinHali().contains("/gordugum"_L1));
}

TEST_F(SayfaIstegiTesti, thePagesOwnRequestsAreReportedWithoutTheirSecrets)
{
    sayfa(u"/a"_s, "{}", 200, {{u"content-type"_s, u"application/json"_s}});
    sayfa(u"/"_s, R"(<script>(async () => {
        const yanit = await fetch('/a?b=1', {method: 'post', body: 'x'});
        if (await yanit.text() !== '{}') return;
        await fetch(new Request('/a?Signature=gizli'));
        const x = new XMLHttpRequest();
        x.onload = () => fetch('/son');
        x.open('GET', '/a?%70in=1234');
        x.send();
        })()</script>)");
    const auto oturum = ac();
    ASSERT_TRUE(dondur([&] { return istekler.back().yol() == "/son"_L1; }));
    bekle(oturum->istekYap(istek(u"/a?program=1"_s)));

    QStringList baslayan, yakalanan;
    auto olaylar = oturum->olaylar();
    while (const auto olay = deneme::hazirOlan(olaylar)) {
        if (const auto* ileti = std::get_if<SayfaIletisi>(&*olay)) {
            EXPECT_EQ(ileti->ad, u"uyapYakala"_s);
            (ileti->govde.uye(u"basladi") ? baslayan : yakalanan) << ileti->govde.jsonMetni();
        }
    }
    const auto beklenen = [this](const QString& yontem, const QString& yol) {
        return uR"({"ctype":"application/json","method":"%1","status":200,"url":"%2"})"_s.arg(yontem,
                                                                                              koken() + yol);
    };
    EXPECT_EQ(yakalanan.mid(0, 3), (QStringList{beklenen(u"POST"_s, u"/a?b=1"_s), beklenen(u"GET"_s, u"/a"_s),
                                                beklenen(u"GET"_s, u"/a"_s)}));
    EXPECT_EQ(baslayan.value(0), uR"({"basladi":true,"method":"POST","url":"%1/a?b=1"})"_s.arg(koken()));
    EXPECT_FALSE((yakalanan + baslayan).join(u' ').contains("program"_L1));
}

} // namespace kovenar::uyap::test
