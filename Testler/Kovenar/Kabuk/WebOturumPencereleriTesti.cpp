/*
 * Checks the windows in which web sessions are shown, using real sessions on an engine whose page
 * is a bare widget. ac builds a session from the fake plug-in and the shared window keeper, and
 * the plug-in remembers the listener it was given, through which a test reports page requests as
 * an engine would. The user's closing takes effect only on a later turn of the event loop, so
 * dondur comes before those checks. QPointer and weak_ptr show which of window, view and session
 * is still alive.
 */
#include "Deneme/Dongu.h"
#include "Kovenar/Kabuk/WebOturumPencereleri.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPointer>
#include <QScreen>
#include <QWindow>

#include <gtest/gtest.h>

namespace kovenar::arayuz {

namespace {

using uyap::WebKitOturumu;
using uyap::WebOturumuTuru;

// An engine whose page is a plain widget.
class BosMotor final : public uyap::SayfaMotoru
{
public:
    std::unique_ptr<uyap::SayfaMotoru> yanSayfa(uyap::SayfaMotoruDinleyicisi&) override { return nullptr; }
    void ac(const QUrl&) override {}
    void bosSayfaAc(const QUrl&) override {}
    void durdur() override {}
    void kes() override {}
    QUrl adres() const override { return QUrl(u"https://portal.ornek.invalid/sorgu"_s); }
    void istekGonder(int, const QString&, bool) override {}
    void cerezYaz(const uyap::WebCerezi&) override {}
    QWidget* gorunum() override { return &gorunum_; }
    bool gosteriliyor() const override { return false; }

private:
    // A member, not a heap object: a window deleted while this is still its child would delete it
    // too, so the view has to leave the window first.
    QWidget gorunum_;
};

class BosEklenti final : public uyap::SayfaMotoruEklentisi
{
public:
    std::unique_ptr<uyap::SayfaMotoru> olustur(WebOturumuTuru, uyap::SayfaMotoruDinleyicisi& d) override
    {
        dinleyici = &d;
        return std::make_unique<BosMotor>();
    }

    // Not owned. Each olustur overwrites it, so it speaks for the session opened last.
    uyap::SayfaMotoruDinleyicisi* dinleyici = nullptr;
};

} // namespace

class WebOturumPencereleriTesti : public ::testing::Test
{
protected:
    std::shared_ptr<WebKitOturumu> ac(WebOturumuTuru tur = WebOturumuTuru::uyapAvukat)
    {
        return WebKitOturumu::olustur(tur, eklenti_, pencereler, std::make_shared<SistemSaati>());
    }
    static int acikPencere()
    {
        // topLevelWidgets also lists hidden windows, so each adds its visibility as 0 or 1.
        int sayi = 0;
        for (const auto* pencere : QApplication::topLevelWidgets())
            sayi += pencere->isVisible();
        return sayi;
    }

    std::shared_ptr<WebOturumPencereleri> pencereler = std::make_shared<WebOturumPencereleri>();

    BosEklenti eklenti_;
};

TEST_F(WebOturumPencereleriTesti, aSessionHasOneWindowThatKeepsItsPlace)
{
    const auto oturum = ac();
    oturum->gizle();
    EXPECT_EQ(acikPencere(), 0);
    oturum->goster();
    QWidget* const pencere = oturum->gorunum()->window();
    EXPECT_EQ(pencere->windowTitle(), u"UYAP Avukat Portalı — Kovenar"_s);
    EXPECT_TRUE(pencere->screen()->availableGeometry().contains(pencere->frameGeometry()));
    // Hiding and showing again must reuse this very window, which is why both the pointer and the
    // moved geometry are compared.
    pencere->setGeometry(20, 30, 400, 300);
    oturum->gizle();
    EXPECT_FALSE(oturum->gorunum()->isVisible());
    oturum->goster();
    EXPECT_EQ(oturum->gorunum()->window(), pencere);
    EXPECT_EQ(pencere->geometry(), QRect(20, 30, 400, 300));
    EXPECT_EQ(acikPencere(), 1);

    const auto ikinci = ac(WebOturumuTuru::vatandas);
    ikinci->goster();
    EXPECT_EQ(ikinci->gorunum()->window()->windowTitle(), u"e-Devlet ile giriş — Kovenar"_s);
    EXPECT_EQ(acikPencere(), 2);
}

TEST_F(WebOturumPencereleriTesti, theUsersClosingHidesOrEndsTheSession)
{
    auto oturum = ac();
    oturum->gizleKapatincaAyarla(true);
    oturum->goster();
    const QPointer<QWidget> pencere = oturum->gorunum()->window();
    const QPointer<QWidget> gorunum = oturum->gorunum();
    pencere->close();
    // Right after close() the window is still visible, as the session decides on the next turn.
    // With hiding set, the window and the view survive; without it both go, and a later goster
    // opens nothing.
    EXPECT_TRUE(pencere->isVisible());
    deneme::dondur();
    ASSERT_TRUE(pencere);
    EXPECT_FALSE(pencere->isVisible());
    EXPECT_EQ(oturum->gorunum(), gorunum);

    oturum->gizleKapatincaAyarla(false);
    oturum->goster();
    pencere->close();
    deneme::dondur();
    EXPECT_FALSE(pencere);
    EXPECT_EQ(oturum->gorunum(), nullptr);
    oturum->goster();
    EXPECT_EQ(acikPencere(), 0);
}

TEST_F(WebOturumPencereleriTesti, whatSheHasTypedIsHersUntilThePageSendsIt)
{
    using enum uyap::PencereIsi;
    const auto oturum = ac();
    oturum->goster();
    // Events go to the native window, as the desktop would deliver them, and not straight to the
    // view.
    QWindow* const pencere = oturum->gorunum()->window()->windowHandle();
    const auto basar = [&](int tus, const QString& metin, Qt::KeyboardModifiers ek = {}) {
        QKeyEvent olay(QEvent::KeyPress, tus, ek, metin);
        QApplication::sendEvent(pencere, &olay);
    };
    const auto tiklar = [&] {
        QMouseEvent olay(QEvent::MouseButtonRelease, QPointF(5, 5), QPointF(5, 5), Qt::LeftButton, {}, {});
        QApplication::sendEvent(pencere, &olay);
    };
    const auto sayfaSorar = [&](const char* yol) {
        eklenti_.dinleyici->yakalandi(
            uR"({"method":"POST","url":"https://portal.ornek.invalid/%1","basladi":true})"_s.arg(
                QLatin1StringView(yol)));
    };
    const auto yarimMi = [&] { return oturum->pencereIsi() == yarim; };
    // As it comes, the page lists once what she will search for; its bell goes on.
    for (const char* yol : {"ara", "bildirim", "bildirim"})
        sayfaSorar(yol);
    EXPECT_FALSE(yarimMi());
    basar(Qt::Key_A, u"a"_s);
    sayfaSorar("oneri");
    EXPECT_TRUE(yarimMi()) << "a suggestion while she types";
    tiklar();
    EXPECT_TRUE(yarimMi());
    // "bildirim" has already come twice unprompted, so even after a click it does not count as her
    // sending. "ara" came only once, and after Return it does.
    sayfaSorar("bildirim");
    EXPECT_TRUE(yarimMi()) << "not her doing";
    basar(Qt::Key_Return, u"\r"_s);
    sayfaSorar("ara");
    EXPECT_FALSE(yarimMi());
    // Both shortcuts carry a control character as their text, so having text is not enough to tell
    // input: copying leaves the state alone, pasting makes it half done.
    basar(Qt::Key_C, u"\x03"_s, Qt::ControlModifier);
    EXPECT_FALSE(yarimMi()) << "she copies what was found";
    basar(Qt::Key_V, u"\x16"_s, Qt::ControlModifier);
    EXPECT_TRUE(yarimMi());
    tiklar();
    sayfaSorar("ara");
    EXPECT_FALSE(yarimMi());
}

TEST_F(WebOturumPencereleriTesti, theWindowKeepsItsSessionAndTheViewOutlivesTheWindow)
{
    auto oturum = ac();
    oturum->goster();
    const QPointer<QWidget> gorunum = oturum->gorunum();
    const std::weak_ptr zayif = oturum;
    // Dropping the test's own pointer leaves the session alive, because its open window holds it;
    // only kapat lets it go, and the view with it.
    oturum.reset();
    EXPECT_FALSE(zayif.expired());
    zayif.lock()->kapat();
    deneme::dondur();
    EXPECT_TRUE(zayif.expired());
    EXPECT_FALSE(gorunum);

    oturum = ac();
    oturum->goster();
    // The other way round: the windows go with their keeper, while the session still owns its
    // engine. Its view must come out with no parent, or it would have been deleted along with the
    // window.
    pencereler.reset();
    EXPECT_EQ(acikPencere(), 0);
    EXPECT_EQ(oturum->gorunum()->parentWidget(), nullptr);
}

} // namespace kovenar::arayuz
