/*
 * Checks the page that asks whether an assistant may connect. Each test shows a request built from
 * one complete template, answers by button or key, and reads the recorded answers from the fake
 * services along with the page's text. The rules under test are that approval needs every
 * condition, that an answer belongs to the request on show, and that it is recorded once even if
 * the user presses again.
 */
#include "Kovenar/Sayfalar/Asistan/McpOnaySayfasi.h"

#include "Testler/Ciftler/EkranTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

const QString onayla = u"Onayla ve bağlan"_s;
const QString reddet = u"Reddet"_s;

class McpOnaySayfasiTesti : public EkranTesti
{
protected:
    // A request with which approval is open, so a test changes only the field it is about.
    // erisimIzni keeps its default, and the approvals below succeed with it.
    static McpOnayIstegi istekYap()
    {
        McpOnayIstegi istek;
        istek.id = u"ist_1"_s;
        istek.istemciAd = u"Asistan"_s;
        istek.kvkkMetin = u"Bilgilendirme"_s;
        istek.epostaDogrulandi = true;
        istek.kvkkOncedenOnaylandi = true;
        return istek;
    }
    void sor(const McpOnayIstegi& istek) { ac<McpOnaySayfasi>(istek, nullptr); }
};

} // namespace

TEST_F(McpOnaySayfasiTesti, ApprovingNeedsConsentAVerifiedAddressAndTheRight)
{
    struct Durum
    {
        bool kvkk, eposta, izin;
    };
    // One row has everything and each of the others lacks a single condition, so each is shown to
    // block approval by itself. Refusing stays possible in every row.
    for (const auto& [kvkk, eposta, izin] :
         {Durum{true, true, true}, {false, true, true}, {true, false, true}, {true, true, false}}) {
        auto istek = istekYap();
        istek.kvkkOncedenOnaylandi = kvkk;
        istek.epostaDogrulandi = eposta;
        istek.erisimIzni = izin;
        sor(istek);
        EXPECT_EQ(dugme(onayla)->isEnabled(), kvkk && eposta && izin);
        EXPECT_TRUE(dugme(reddet)->isEnabled());
        EXPECT_EQ(yazilar().contains(u"önce e-posta adresinizi doğrulayın"), !eposta);
    }
    sor(istekYap());
    // The box is ticked already because consent was given earlier; this click takes it back, and
    // approval must close again.
    pencere->findChild<QCheckBox*>()->click();
    EXPECT_FALSE(dugme(onayla)->isEnabled());
}

TEST_F(McpOnaySayfasiTesti, TheAnswerGoesToTheRequestThatIsShown)
{
    sor(istekYap());
    auto yeni = istekYap();
    yeni.id = u"ist_2"_s;
    // A newer request arrives while the first is on show. Both answers below must still carry
    // ist_1, or the user would approve something never seen.
    model.mcpOnayi.ata(yeni);

    servisler.onayHatasi = KovenarHatasi(u"SUNUCU"_s, u"Sunucu yanıt vermedi."_s, 502);
    bas(onayla);
    EXPECT_TRUE(yazilar().contains(u"Sunucu yanıt vermedi."));
    // The failed try leaves the page open for another, so the same button is pressed again and
    // both tries are recorded.
    servisler.onayHatasi.reset();
    bas(onayla);
    EXPECT_EQ(servisler.istekler, (QStringList{u"ist_1 onay"_s, u"ist_1 onay"_s}));
    EXPECT_TRUE(yazilar().contains(u"Bağlantı onaylandı."));
    EXPECT_FALSE(yazilar().contains(u"Sunucu yanıt vermedi."));
    EXPECT_TRUE(pencere->isVisible());
    bas(u"Kapat"_s);
    EXPECT_FALSE(pencere->isVisible());
}

TEST_F(McpOnaySayfasiTesti, EscapeRefusesAndClosingTheWindowIsNoAnswer)
{
    sor(istekYap());
    // With no answer given, the window stays and nothing is sent.
    pencere->close();
    dondur();
    EXPECT_TRUE(pencere->isVisible());
    EXPECT_TRUE(servisler.istekler.isEmpty());
    QTest::keyClick(pencere.get(), Qt::Key_Escape);
    // The second press comes before the first answer has been handled and must not send a second
    // refusal.
    QTest::keyClick(pencere.get(), Qt::Key_Escape);
    dondur();
    EXPECT_EQ(servisler.istekler, QStringList{u"ist_1 red"_s});
    EXPECT_TRUE(yazilar().contains(u"Bağlantı reddedildi."));
}

TEST_F(McpOnaySayfasiTesti, ReturnRefusesAndAFailedAnswerLetsTheUserLeave)
{
    servisler.onayHatasi = KovenarHatasi(u"SURE"_s, u"İstek bulunamadı."_s, 410);
    const std::function<void()> yollar[] = {
        [this] { QTest::keyClick(pencere.get(), Qt::Key_Escape); },
        [this] { pencere->close(); },
    };
    for (const auto& cik : yollar) {
        servisler.istekler.clear();
        sor(istekYap());
        // Goes to whatever has the focus when the page opens, so a stray Return refuses and never
        // approves.
        QTest::keyClick(pencere->focusWidget(), Qt::Key_Return);
        dondur();
        EXPECT_EQ(servisler.istekler, QStringList{u"ist_1 red"_s});
        EXPECT_TRUE(pencere->isVisible() && yazilar().contains(u"İstek bulunamadı."));
        // After the failed answer, Escape and closing both just leave: the count below stays at
        // one request.
        cik();
        dondur();
        EXPECT_FALSE(pencere->isVisible());
        EXPECT_EQ(servisler.istekler.size(), 1);
    }
}
