#include "Portal.h"

#include "KovenarUyap/WebOturumu/SayfaMotoru.h"
#include "Testler/Ciftler/SusanVekilAyari.h"

#include <QApplication>
#include <QDateTime>
#include <QDir>
#include <QElapsedTimer>
#include <QMessageBox>
#include <QNetworkProxy>
#include <QTimer>

#include <csignal>
#include <unistd.h>

namespace kovenar::uyap::test {

using deneme::bekle;
using deneme::dondur;

namespace {

QStringList cerezMetinleri(const std::vector<WebCerezi>& cerezler)
{
    QStringList sonuc;
    for (const auto& c : cerezler)
        sonuc << c.ad + u'=' + c.deger + u' ' + c.alan + c.yol + (c.yalnizHttp ? u" http"_s : QString());
    return sonuc;
}

// What is left on the stream, up to its end.
std::vector<SayfaOlayi> kalanlar(WebKitOturumu& oturum)
{
    return bekle([](Akis<SayfaOlayi> akis) -> Gorev<std::vector<SayfaOlayi>> {
        std::vector<SayfaOlayi> sonuc;
        while (auto olay = co_await akis.sonraki())
            sonuc.push_back(*olay);
        co_return sonuc;
    }(oturum.olaylar()));
}

int ustSurec(int surec)
{
    QFile durum(u"/proc/%1/stat"_s.arg(surec));
    // The name before it may hold anything.
    return durum.open(QIODevice::ReadOnly) ? durum.readAll().split(')').last().split(' ').value(2).toInt()
                                           : 0;
}

// The running processes of pages: children of the engine's own. Its sandbox, which root runs without, puts
// one more process in between.
QList<int> sayfaSurecleri()
{
    const bool kumHavuzu = qEnvironmentVariableIsEmpty("QTWEBENGINE_DISABLE_SANDBOX");
    QList<int> sonuc;
    for (const auto& ad : QDir(u"/proc"_s).entryList(QDir::Dirs)) {
        const int surec = ad.toInt();
        QFile komut(u"/proc/%1/cmdline"_s.arg(surec));
        const int dede = surec ? ustSurec(ustSurec(surec)) : 0;
        if ((kumHavuzu ? ustSurec(dede) : dede) == getpid() && komut.open(QIODevice::ReadOnly) &&
            !komut.readAll().isEmpty())
            sonuc << surec;
    }
    return sonuc;
}

template <class T>
T* acikPencere()
{
    for (auto* pencere : QApplication::topLevelWidgets()) {
        if (auto* bulunan = qobject_cast<T*>(pencere); bulunan && bulunan->isVisible())
            return bulunan;
    }
    return nullptr;
}

} // namespace

class OturumTesti : public PortalTesti
{
protected:
    SayfaIstegi istek(const QString& yol)
    {
        SayfaIstegi sonuc;
        sonuc.url = adres(yol);
        return sonuc;
    }
};

TEST_F(OturumTesti, loadsEndWithThePageOrWithTheEnginesText)
{
    sayfa(u"/yok"_s, "Yok", 404);
    yol(u"/kopuk"_s, [](HTTPIstegi) -> Gorev<HTTPYaniti> { throw IptalEdildi(); });
    yol(u"/yavas"_s, [](HTTPIstegi) -> Gorev<HTTPYaniti> {
        co_await SistemSaati().bekle(1'000);
        co_return HTTPYaniti{200, {{u"content-type"_s, u"text/html"_s}}, QByteArray("geç")};
    });
    sayfa(u"/dosya"_s, "x", 200, {{u"content-disposition"_s, u"attachment"_s}});
    sayfa(u"/resimli"_s, "<img src='/gelmeyen'>");
    yol(u"/gelmeyen"_s, [](HTTPIstegi) -> Gorev<HTTPYaniti> { co_return co_await Bekleyis<HTTPYaniti>(); });
    const auto oturum = ac(WebOturumuTuru::uets, {});
    EXPECT_EQ(hatasi(oturum->adresAc(adres(u"/resimli"_s), 10'000)), std::nullopt);
    EXPECT_EQ(hatasi(oturum->adresAc(adres(u"/yok"_s), 10'000)), std::nullopt);
    EXPECT_EQ(oturum->gecerliAdres(), adres(u"/yok"_s));
    EXPECT_EQ(hatasi(oturum->adresAc(adres(u"/kopuk"_s), 10'000)),
              SayfaHatasi::yuklenemedi(u"net::ERR_EMPTY_RESPONSE"_s));
    EXPECT_EQ(hatasi(oturum->adresAc(adres(u"/dosya"_s), 10'000)),
              SayfaHatasi::yuklenemedi(u"net::ERR_ABORTED"_s));
    EXPECT_EQ(hatasi(oturum->adresAc(adres(u"/yavas"_s), 200)), SayfaHatasi::zamanAsimi());
    // The late page does not come after all, and does not count as the next one.
    EXPECT_EQ(hatasi(oturum->adresAc(adres(u"/"_s), 10'000)), std::nullopt);
    EXPECT_EQ(oturum->gecerliAdres(), adres(u"/"_s));

    GorevKapsami kapsam;
    std::optional<SayfaHatasi> ilk;
    kapsam.baslat([](std::shared_ptr<WebKitOturumu> o, QUrl a, auto& h) -> Gorev<void> {
        try {
            co_await o->adresAc(a, 10'000);
        } catch (const SayfaHatasi& e) {
            h = e;
        }
    }(oturum, adres(u"/yavas"_s), ilk));
    bekle(oturum->adresAc(adres(u"/"_s), 10'000));
    EXPECT_EQ(ilk, SayfaHatasi::yuklenemedi(u"net::ERR_ABORTED"_s));
}

TEST_F(OturumTesti, theOfficesProxyGetsItsPasswordOnceForAnAddressAndNothingForThisComputer)
{
    const QString giris = u"http://ornek.test/giris"_s;
    yol(giris, [](HTTPIstegi istek) -> Gorev<HTTPYaniti> {
        if (istek.baslik(u"proxy-authorization"_s) == u"Basic YWQ6Z2l6bGk="_s)
            co_return HTTPYaniti{200, {{u"content-type"_s, u"text/html"_s}}, QByteArray("x")};
        co_return HTTPYaniti{407, {{u"proxy-authenticate"_s, u"Basic realm=\"ofis\""_s}}, {}};
    });
    const auto port = quint16(adres(u"/"_s).port());
    QNetworkProxy::setApplicationProxy({QNetworkProxy::HttpProxy, u"127.0.0.1"_s, port});
    const std::pair<QStringList, std::size_t> ornekler[] = {
        {{u"ad"_s, u"gizli"_s}, 2}, {{u"ad"_s, u"eski"_s}, 2}, {{u""_s, u""_s}, 1}};
    for (const auto& [kimlik, sayi] : ornekler) {
        qApp->setProperty(vekilKimligi, kimlik);
        const auto oturum = ac(WebOturumuTuru::uets, {});
        istekler.clear();
        EXPECT_EQ(hatasi(oturum->adresAc(QUrl(giris), 10'000)), std::nullopt) << "its refusal is a page, too";
        EXPECT_EQ(istekler.size(), sayi) << kimlik.join(u':').toStdString();
        EXPECT_EQ(hatasi(oturum->adresAc(adres(u"/"_s), 10'000)), std::nullopt);
        EXPECT_EQ(istekler.back().hedef, u"/"_s);
    }
    QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
}

TEST_F(OturumTesti, aRequestTakesTheProxyThatIsInForceNow)
{
    const QString uzak = u"http://ornek.test/"_s;
    yol(uzak, [](HTTPIstegi) -> Gorev<HTTPYaniti> {
        co_return HTTPYaniti{200, {{u"content-type"_s, u"text/html"_s}}, QByteArray("x")};
    });
    const QNetworkProxy ofis(QNetworkProxy::HttpProxy, u"127.0.0.1"_s, quint16(adres(u"/"_s).port()));
    QNetworkProxy::setApplicationProxy(ofis);
    const auto oturum = ac(WebOturumuTuru::uets, {});
    EXPECT_EQ(hatasi(oturum->adresAc(QUrl(uzak), 10'000)), std::nullopt);
    const SayfaIstegi istek{.url = QUrl(uzak)};
    for (int kez = 0; kez < 2; ++kez) {
        QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
        EXPECT_NE(hatasi(oturum->istekYap(istek)), std::nullopt);
        QNetworkProxy::setApplicationProxy(ofis);
        EXPECT_EQ(hatasi(oturum->istekYap(istek)), std::nullopt);
    }
    QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
}

TEST_F(OturumTesti, readsTheSettingsOfTheEnvironmentWithTheirExceptions)
{
    const QString uzak = u"http://ornek.test/"_s;
    yol(uzak, [](HTTPIstegi) -> Gorev<HTTPYaniti> {
        co_return HTTPYaniti{200, {{u"content-type"_s, u"text/html"_s}}, QByteArray("x")};
    });
    QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
    qputenv("http_proxy", adres(u"/"_s).toEncoded());
    qputenv("no_proxy", "muaf.test");
    const auto oturum = ac(WebOturumuTuru::uets, {});
    EXPECT_NE(hatasi(oturum->istekYap({.url = QUrl(uzak)})), std::nullopt);
    QNetworkProxyFactory::setUseSystemConfiguration(true);
    EXPECT_EQ(hatasi(oturum->istekYap({.url = QUrl(uzak)})), std::nullopt);
    istekler.clear();
    EXPECT_NE(hatasi(oturum->istekYap({.url = QUrl(u"http://muaf.test/"_s)})), std::nullopt);
    EXPECT_TRUE(istekler.empty());
    {
        const deneme::SusanVekilAyari susan(std::chrono::seconds(5));
        QElapsedTimer gecen;
        gecen.start();
        EXPECT_EQ(hatasi(oturum->istekYap({.url = QUrl(uzak)})), std::nullopt);
        EXPECT_LT(gecen.elapsed(), 2'000) << "Qt isn't asked for them in this thread";
    }
    qunsetenv("no_proxy");
    QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
}

TEST_F(OturumTesti, cookiesAreThereAtOnceAndStayWithTheirSession)
{
    sayfa(u"/cerez"_s, "x", 200, {{u"set-cookie"_s, u"oturum=abc; HttpOnly; Path=/uyap"_s}});
    sayfa(u"/sil"_s, "x", 200, {{u"set-cookie"_s, u"oturum=; Path=/uyap; Max-Age=0"_s}});
    const auto bir = ac();
    const auto iki = ac(WebOturumuTuru::vatandas, {});
    bekle(bir->istekYap(istek(u"/cerez"_s)));
    EXPECT_EQ(cerezMetinleri(bekle(bir->cerezler())), QStringList(u"oturum=abc 127.0.0.1/uyap http"_s));
    EXPECT_EQ(bekle(iki->cerezler()).size(), 0U);

    // Saved cookies go into a session before its first load. Engines keep none for more than 400 days.
    const qint64 bitis = (QDateTime::currentSecsSinceEpoch() + 86'400) * 1'000;
    WebCerezi kayitli{u"kayit"_s, u"1=2"_s, u"127.0.0.1"_s, u"/"_s, false, true, bitis};
    WebCerezi baskasi{u"genis"_s, u"3"_s, u".ornek.test"_s, u"/"_s, true, false, std::nullopt};
    bekle(iki->cerezleriYaz({kayitli, baskasi}));
    EXPECT_EQ(bekle(iki->cerezler()), (std::vector{baskasi, kayitli}));
    bekle(iki->adresAc(adres(u"/"_s), 10'000));
    EXPECT_EQ(istekler.back().baslik(u"cookie"), u"kayit=1=2"_s);

    bekle(bir->istekYap(istek(u"/sil"_s)));
    EXPECT_EQ(bekle(bir->cerezler()).size(), 0U);
    iki->kapat();
    EXPECT_EQ(bekle(iki->cerezler()), (std::vector{baskasi, kayitli}));
}

TEST_F(OturumTesti, closingTheWindowEndsEverythingThatWaits)
{
    const auto oturum = ac();
    oturum->goster();
    oturum->gizleKapatincaAyarla(true);
    EXPECT_TRUE(oturum->kapatmaIstegi());
    EXPECT_FALSE(oturum->gorunum()->isVisible());
    EXPECT_EQ(bekle(oturum->istekYap(istek(u"/"_s))).durum, 200);

    GorevKapsami kapsam;
    std::optional<SayfaHatasi> hata;
    kapsam.baslat(istekYap(oturum, adres(u"/yavas"_s), hata));
    ASSERT_TRUE(dondur([&] { return istekler.back().yol() == "/yavas"_L1; }));
    oturum->gizleKapatincaAyarla(false);
    EXPECT_FALSE(oturum->kapatmaIstegi());
    EXPECT_TRUE(dondur([&] { return hata.has_value(); }));
    EXPECT_EQ(hata, SayfaHatasi::kapandi());
    EXPECT_EQ(pencereler->kapanan, 1);
    EXPECT_EQ(kalanlar(*oturum).back(), SayfaOlayi(SayfaKapandi()));
    EXPECT_EQ(hatasi(oturum->istekYap(istek(u"/"_s))), SayfaHatasi::kapandi());
    EXPECT_EQ(hatasi(oturum->adresAc(adres(u"/"_s), 1'000)), SayfaHatasi::kapandi());
    oturum->kapat();
    EXPECT_EQ(pencereler->kapanan, 1);
}

TEST_F(OturumTesti, aSessionClosedByTheProgramEndsItsStreamQuietly)
{
    const auto oturum = ac();
    // Closed while a large request is still being put together.
    SayfaIstegi buyuk = istek(u"/yukle"_s);
    buyuk.yontem = u"POST"_s;
    buyuk.govde = QString(5'000'000, u'x');
    anaDongude([oturum] { oturum->kapat(); });
    EXPECT_EQ(hatasi(oturum->istekYap(buyuk)), SayfaHatasi::kapandi());
    EXPECT_EQ(istekler.back().yol(), u"/"_s);
    EXPECT_EQ(kalanlar(*oturum),
              (std::vector<SayfaOlayi>{SayfaGezindi{adres(u"/"_s)}, SayfaYuklendi{adres(u"/"_s)}}));
}

TEST_F(OturumTesti, dialogsOfAHiddenPageAreAnswered)
{
    sayfa(u"/"_s, "<script>alert(1); document.title = confirm(2) + '' + prompt(3); window.open('/pencere');"
                  "Notification.requestPermission().then(izin => fetch('/izin?' + izin))</script>");
    const auto oturum = ac();
    EXPECT_TRUE(dondur([&] { return istekler.back().yol() == "/izin"_L1; }));
    EXPECT_EQ(istekler.back().hedef, u"/izin?denied"_s);
    for (const auto& gelen : istekler)
        EXPECT_NE(gelen.yol(), u"/pencere"_s);
}

TEST_F(OturumTesti, aShownPageMayOpenWindowsAndAskUntilItsSessionEnds)
{
    sayfa(u"/"_s, "<script>window.open('/pencere')</script>");
    sayfa(u"/pencere"_s, "<script>confirm('<b>Emin misiniz?</b>')</script>");
    const auto oturum = ac(WebOturumuTuru::uyapAvukat, {});
    oturum->goster();
    // The question runs an event loop inside the test's.
    bool soruldu = false;
    QTimer bakici;
    QObject::connect(&bakici, &QTimer::timeout, &bakici, [&] {
        const auto* soru = acikPencere<QMessageBox>();
        if (!soru || std::exchange(soruldu, true))
            return;
        EXPECT_EQ(soru->textFormat(), Qt::PlainText);
        oturum->kapat();
    });
    bakici.start(10);
    bekle(oturum->adresAc(adres(u"/"_s), 10'000));
    EXPECT_TRUE(dondur([&] { return soruldu; }));
    dondur();
    EXPECT_EQ(acikPencere<QWidget>(), nullptr);
}

TEST_F(OturumTesti, aShownPageIsTheUsersAndHoldsUpNoRequest)
{
    sayfa(u"/"_s, "<script>fetch('/kendisi')</script>", 200, {{u"set-cookie"_s, u"oturum=1; HttpOnly"_s}});
    sayfa(u"/kutu"_s, "<input><script>alert('Oturumunuz 5 dakika sonra sona erecek')</script>");
    const auto oturum = ac();
    oturum->goster();
    // The same machine under another name is another site.
    QUrl banka = adres(u"/kutu"_s);
    banka.setHost(u"localhost"_s);
    bekle(oturum->adresAc(banka, 10'000));
    ASSERT_TRUE(dondur([] { return acikPencere<QMessageBox>() != nullptr; }));

    for (const bool yazma : {false, true}) {
        EXPECT_EQ(bekle(oturum->istekYap({.url = adres(u"/"_s), .yazma = yazma}), 10'000).durum, 200);
        EXPECT_EQ(istekler.back().yol(), u"/"_s) << "no page was loaded for it";
        EXPECT_EQ(istekler.back().baslik(u"cookie"), u"oturum=1"_s);
        EXPECT_EQ(oturum->gecerliAdres(), banka);
    }
    EXPECT_TRUE(acikPencere<QMessageBox>()) << "she hasn't read it yet";
    oturum->kapat();
    dondur();
    EXPECT_EQ(acikPencere<QWidget>(), nullptr);
}

TEST_F(OturumTesti, aClosedSessionLeavesNoProcessAndADeadProcessClosesTheSession)
{
    ASSERT_TRUE(dondur([] { return sayfaSurecleri().isEmpty(); }));
    auto oturum = ac();
    EXPECT_EQ(sayfaSurecleri().size(), 1);
    oturum->kapat();
    dondur();
    EXPECT_TRUE(dondur([] { return sayfaSurecleri().isEmpty(); }));

    oturum = ac();
    ASSERT_EQ(sayfaSurecleri().size(), 1);
    kill(sayfaSurecleri().first(), SIGKILL);
    EXPECT_EQ(kalanlar(*oturum).back(), SayfaOlayi(SayfaKapandi()));
    EXPECT_EQ(pencereler->kapanan, 2);
}

} // namespace kovenar::uyap::test
