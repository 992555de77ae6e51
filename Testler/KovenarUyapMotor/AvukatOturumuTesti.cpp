#include "Portal.h"

#include "Deneme/Portal/SahtePortal.h"
#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarUyap/Avukat/URLSessionKesif.h"
#include "KovenarUyap/Avukat/UyapAvukatIstemcisi.h"
#include "Testler/Ciftler/BellekDeposu.h"
#include "Testler/Ciftler/SahteImzaPortlari.h"

#include <QKeyEvent>
#include <QPointer>
#include <QWidget>

#include <algorithm>

namespace kovenar::uyap::test {

using deneme::bekle;
using deneme::dondur;

namespace {

// The windows of a lawyer who presses Enter on every page that is shown.
struct EnterBasanAvukat final : WebPenceresiDenetcisi
{
    void goster(WebKitOturumu& oturum) override
    {
        pencere = oturum.gorunum();
        pencere->show();
        pencere->activateWindow();
    }
    void gizle(WebKitOturumu&) override { pencere->hide(); }
    void kapat(WebKitOturumu&) override { pencere = nullptr; }
    void bas() const
    {
        pencere->focusProxy()->setFocus();
        for (const auto tur : {QEvent::KeyPress, QEvent::KeyRelease}) {
            QKeyEvent olay(tur, Qt::Key_Return, Qt::NoModifier, u"\r"_s);
            QCoreApplication::sendEvent(pencere->focusProxy(), &olay);
        }
    }

    QPointer<QWidget> pencere;
};

// The whole road: client, browser engine, stand-in portal.
struct AvukatOturumuTesti : ::testing::Test
{
    AvukatOturumuTesti()
    {
        UyapAvukatOrtami ortam{saat,
                               std::make_shared<WebKitOturumFabrikasi>(pencereler),
                               std::make_shared<deneme::SahteAdaletEimza>(),
                               std::make_shared<deneme::SahtePinKoruma>(),
                               std::make_shared<URLSessionKesif>(http),
                               std::make_shared<deneme::BellekDeposu>()};
        ortam.adres = UyapAdres(PortalAdresleri{portal.koken(), {}, {}, true});
        istemci = std::make_unique<UyapAvukatIstemcisi>(ortam);
        istemci->tarifYukle(deneme::SahtePortalVerileri::tarif(), YerelIstek::Kapsam::tarayici);
    }
    ~AvukatOturumuTesti() override
    {
        bekle(istemci->durdur());
        dondur();
    }
    UyapHamYanit dosyalar()
    {
        return bekle(istemci->fetch(
            UyapFetchGirdisi(istemci->tarif().yol(u"dosyaAra"_s), u"POST"_s, UyapJSON::Nesne())));
    }

    SistemSaati saat;
    HTTPIstemcisi http;
    deneme::SahtePortal portal{saat};
    std::shared_ptr<EnterBasanAvukat> pencereler = std::make_shared<EnterBasanAvukat>();
    std::unique_ptr<UyapAvukatIstemcisi> istemci;
};

} // namespace

TEST_F(AvukatOturumuTesti, kartlaGirerDosyaVeEvrakOkurCikar)
{
    bekle(istemci->eimzaIleGiris(KartPini::elle(u"123456"_s)));
    // Whose session it is, the client asks soon afterwards.
    const auto refereri = [this](const QString& yol) {
        return std::ranges::find(portal.istekler(), yol, &deneme::SahtePortal::Istek::yol)->referer;
    };
    ASSERT_EQ(portal.yollar().first(2), (QStringList{u"/web1.uyap"_s, u"/login.uyap"_s}));
    EXPECT_EQ(refereri(u"/login.uyap"_s), u"/giris"_s);

    EXPECT_EQ(dosyalar().json.value_or(UyapJSON()).dizi().value(0).dizi().size(), 5);
    EXPECT_EQ(refereri(istemci->tarif().yol(u"dosyaAra"_s)), u"/dosya-sorgulama"_s);
    const auto belge =
        bekle(istemci->belge(u"710001"_s, u"9007199254740993"_s, u"udf"_s, [] { return false; }));
    EXPECT_TRUE(belge[u"base64"].metinDegeri().value_or(QString()).startsWith("UEsDB"_L1));
    EXPECT_TRUE(istemci->yakalanan().isEmpty()) << "the client's own requests are not the page's";

    portal.oturumlariBitir();
    EXPECT_TRUE(dosyalar().expired);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::suresiDoldu);
}

TEST_F(AvukatOturumuTesti, portalinKendiPenceresindenGirer)
{
    bekle(istemci->baglan());
    ASSERT_TRUE(pencereler->pencere);
    ASSERT_TRUE(dondur(
        [&] {
            if (!portal.oturumVar())
                pencereler->bas();
            return istemci->durum() == UyapOturumDurumu::bagli;
        },
        20'000));
    ASSERT_TRUE(dondur([&] { return !istemci->yakalanan().isEmpty(); }))
        << "the page's own requests are seen";
    EXPECT_EQ(dosyalar().status, 200);

    // She signs out there, and anybody may log in next.
    EXPECT_TRUE(dondur(
        [&] {
            if (portal.kacKez(u"/kill_session.uyap"_s) == 0)
                pencereler->bas();
            return istemci->durum() == UyapOturumDurumu::bagliDegil;
        },
        20'000));
}

} // namespace kovenar::uyap::test
