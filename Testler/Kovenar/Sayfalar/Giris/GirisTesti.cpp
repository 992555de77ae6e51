/*
 * Drives the sign-in model, and at the end the sign-in screen itself, without a server or a
 * browser. A recording service notes what is sent and leaves sign-in, registration and browser
 * calls hanging until the test settles them, so each test can look at the state before, during and
 * after an answer. Most tests work on the fixture's bare model; the last ones build a GirisEkrani,
 * which brings its own model but uses the same services. Time moves by a hand-driven clock, and
 * answers take effect when dondur() turns the event loop.
 */
#include "Kovenar/Sayfalar/Giris/GirisEkrani.h"

#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QLineEdit>
#include <QPushButton>
#include <QTest>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::ornekler;
using Mod = GirisModeli::Mod;
using Saglayici = SosyalGirdi::Saglayici;

namespace {

// Keeps what the screen sends, and answers when the test says so.
class KayitliServisler : public OnizlemePanelServisleri
{
public:
    using OnizlemePanelServisleri::OnizlemePanelServisleri;

    // One line per call, with the arguments in it. Registrations and provider sign-ins go to the
    // two fields below instead, so a check that nothing was sent must look at those too.
    QStringList cagrilar;
    QList<SosyalGirdi> sosyaller;
    std::optional<KayitGirdisi> kayit;
    // Shared by e-mail sign-in, provider sign-in and registration: settling it answers whichever
    // of them is waiting.
    Bekleyis<GirisSonucu> yanit;
    // Unlike yanit, this has no helper that renews it. A test that goes to the browser twice must
    // put a fresh one here itself.
    Bekleyis<SosyalGirdi> tarayici;

    Gorev<GirisSonucu> epostaIleGirisYap(QString eposta, QString sifre) override
    {
        // A single blank parts address and password, and both are noted as received, so blanks the
        // model left on them show up in the expected string.
        cagrilar << u"giris "_s + eposta + u' ' + sifre;
        co_return co_await yanit;
    }
    Gorev<SosyalGirdi> saglayicidaOnayAl(Saglayici) override { co_return co_await tarayici; }
    Gorev<GirisSonucu> sosyalGirisYap(SosyalGirdi girdi) override
    {
        sosyaller << girdi;
        co_return co_await yanit;
    }
    Gorev<GirisSonucu> kayitOl(KayitGirdisi girdi) override
    {
        kayit = girdi;
        co_return co_await yanit;
    }
    Gorev<void> kayitDogrula(QString eposta, QString kod) override
    {
        cagrilar << u"dogrula "_s + eposta + u' ' + kod;
        co_return;
    }
    Gorev<void> kodYenidenGonder(QString eposta) override
    {
        cagrilar << u"kod "_s + eposta;
        co_return;
    }
    Gorev<void> sifreSifirlamaIste(QString eposta) override
    {
        cagrilar << u"sifirla "_s + eposta;
        co_return;
    }
};

class GirisTesti : public testing::Test
{
protected:
    // Runs after the members are built, so the model is made before the theme is set, while
    // screens made in a test body come after it.
    void SetUp() override { Tema::kur(GorunumTercihi::acik); }

    void yanitla(const GirisSonucu& sonuc)
    {
        // The fresh value is in place before the old one is settled. A request sent from within
        // the answer therefore waits for an answer of its own and does not get this one again.
        std::exchange(servisler.yanit, {}).coz(sonuc);
        dondur();
    }
    void hataVer(const KovenarHatasi& hata)
    {
        std::exchange(servisler.yanit, {}).hataVer(hata);
        dondur();
    }
    void saniyeGecir(int saniye)
    {
        // Goes second by second with a turn of the loop after each. One big jump would give the
        // loop a single turn, and a countdown that ticks once a second could not be followed.
        for (int i = 0; i < saniye; ++i) {
            saat.ilerlet(1000);
            dondur();
        }
    }

    // The order of these members matters: each is built from the ones above it, and destruction
    // runs backwards, so the model goes before the services and the clock it uses.
    ElleSaat saat;
    OnizlemeOrtami onizleme{OnizlemeServisleri::Senaryo::ilkAcilis, &saat};
    KayitliServisler servisler{onizleme.servisler, saat};
    ArayuzOrtami ortam{onizleme.model,        servisler,
                       onizleme.kaynakDeposu, onizleme.guncelleyici,
                       onizleme.tercihler,    onizleme.ortakYetkiRozeti,
                       onizleme.modeller,     saat};
    GirisModeli model{ortam, Mod::giris};
};

} // namespace

// Each row has at least one fault, and the model must name the first in its own order of checks.
TEST_F(GirisTesti, tellsTheFirstThingThatIsWrongAndSendsNothing)
{
    struct Durum
    {
        Mod mod;
        GirisModeli::Form form;
        const char16_t* ileti;
    };
    const QString adres = u"a@b.tr"_s;
    // The rows show that order. "kısa" is too short as a password, but the missing account kind is
    // told first. "harfler!" has 8 characters and still fails, as it holds no digit. "gizli123"
    // passes, which leaves the missing consent to complain about.
    const Durum durumlar[] = {
        {Mod::giris, {}, u"Geçerli bir e-posta"},
        {Mod::giris, {.eposta = u"a@b"_s, .sifre = u"s"_s}, u"Geçerli bir e-posta"},
        {Mod::giris, {.eposta = u"a@b@c.tr"_s, .sifre = u"s"_s}, u"Geçerli bir e-posta"},
        {Mod::giris, {.eposta = adres}, u"Şifrenizi girin."},
        {Mod::unuttum, {.eposta = u"a b@c.tr"_s}, u"Geçerli bir e-posta"},
        {Mod::kayit, {.eposta = adres, .sifre = u"kısa"_s}, u"Hesap türünüzü seçin"},
        {Mod::kayit, {.eposta = adres, .sifre = u"harfler!"_s, .tur = HesapTuru::avukat}, u"Şifre en az 8"},
        {Mod::kayit, {.eposta = adres, .sifre = u"gizli123"_s, .tur = HesapTuru::savci}, u"Devam etmek için"},
    };
    for (const Durum& durum : durumlar) {
        // Names the row in a failure report, since all rows fail at the same lines.
        SCOPED_TRACE(QString::fromUtf16(durum.ileti).toStdString());
        model.moduDegistir(durum.mod);
        // Replaces the whole form, so nothing from the row before can hide or cause a fault.
        model.form = durum.form;
        model.gonder();
        EXPECT_FALSE(model.durum().mesgul);
        // With no error set, the empty string fails the comparison, where reading the empty
        // optional would be undefined.
        EXPECT_TRUE(model.durum().hata.value_or(QString()).startsWith(durum.ileti));
    }
    EXPECT_TRUE(servisler.cagrilar.isEmpty());
    EXPECT_FALSE(servisler.kayit);
}

TEST_F(GirisTesti, signsInOnceAndShowsWhatTheServerSays)
{
    model.form = {.eposta = u" a@b.tr\n"_s, .sifre = u" s "_s};
    // The second call comes while the first is still unanswered and must add no request.
    model.gonder();
    model.gonder();
    // The address loses its outer blanks and the line break, but the password goes out untouched:
    // the two blanks before "s" are the separator and the password's own.
    EXPECT_EQ(servisler.cagrilar, QStringList{u"giris a@b.tr  s "_s});
    hataVer({u"GIRIS_HATALI"_s, u"<b>Şifre</b> hatalı."_s, 401});
    EXPECT_EQ(model.durum().hata, u"<b>Şifre</b> hatalı.");
    // A refused password stays in the form so it can be corrected or sent again; success below
    // empties it.
    EXPECT_EQ(model.form.sifre, u" s ");

    model.gonder();
    // The old error goes as soon as a new attempt starts, before its answer.
    EXPECT_FALSE(model.durum().hata);
    yanitla(GirisTamam{});
    EXPECT_FALSE(model.durum().mesgul);
    EXPECT_TRUE(model.form.sifre.isEmpty());
}

TEST_F(GirisTesti, newAccountIsConfirmedByTheMailedCode)
{
    model.moduDegistir(Mod::kayit);
    model.form = {.eposta = u"a@b.tr"_s,
                  .sifre = u"gizli123"_s,
                  .ad = u" Av. Elif "_s,
                  .tur = HesapTuru::avukat,
                  .onay = true};
    model.gonder();
    EXPECT_EQ(servisler.kayit, (KayitGirdisi{.ad = u"Av. Elif"_s,
                                             .eposta = u"a@b.tr"_s,
                                             .sifre = u"gizli123"_s,
                                             .hesapTuru = HesapTuru::avukat,
                                             .onay = true}));
    // The server answers with another address than the one typed. Every later code request must
    // use this one, as the calls at the end show.
    yanitla(DogrulamaGerekli{u"elif@b.tr"_s});
    EXPECT_EQ(model.durum().mod, Mod::kod);
    EXPECT_EQ(model.durum().geriSayim, 60);

    // Keeps the digits and cuts after six: "Kod: 12-34 56 78" gives 12345678, then 123456.
    EXPECT_EQ(GirisModeli::kodSuz(u"Kod: 12-34 56 78"_s), u"123456");
    model.form.kod = u"1234"_s;
    model.kodDogrula();
    EXPECT_EQ(model.durum().hata, u"6 haneli kodun tamamını girin.");
    // The countdown goes on while the user looks elsewhere, and no code is sent before its end.
    saniyeGecir(20);
    model.moduDegistir(Mod::giris);
    // 20 and 39 seconds make 59 of the 60, so one is left and a new code is still refused.
    saniyeGecir(39);
    EXPECT_EQ(model.durum().geriSayim, 1);
    model.moduDegistir(Mod::kod);
    model.koduYenidenGonder();
    // Covers both the four-digit code and the early request for a new one.
    EXPECT_TRUE(servisler.cagrilar.isEmpty());
    saniyeGecir(1);
    model.koduYenidenGonder();
    dondur();
    // Sending a new code starts the wait over.
    EXPECT_EQ(model.durum().geriSayim, 60);
    EXPECT_TRUE(model.durum().bilgi);
    model.form.kod = u"654321"_s;
    model.kodDogrula();
    EXPECT_EQ(servisler.cagrilar, (QStringList{u"kod elif@b.tr"_s, u"dogrula elif@b.tr 654321"_s}));
    EXPECT_TRUE(model.durum().bilgi) << "which code counts";
}

TEST_F(GirisTesti, accountFromAProviderAsksForConsentOnce)
{
    const SosyalGirdi girdi{.saglayici = Saglayici::google, .jeton = u"j"_s, .nonce = u"n"_s};
    model.saglayiciylaGir(Saglayici::google);
    EXPECT_TRUE(model.durum().tarayicida.contains(Saglayici::google));
    // Settling the browser step leads straight to sosyalGirisYap, which then waits on yanit.
    servisler.tarayici.coz(girdi);
    dondur();
    hataVer({u"SOZLESME_GEREKLI"_s, u"Onay gerekli."_s, 409});
    // This error code is no failure the first time: it opens the consent step, with no error
    // shown.
    EXPECT_EQ(model.durum().mod, Mod::sosyalOnay);
    EXPECT_FALSE(model.durum().hata || model.durum().mesgul);

    // Without an account kind the check fails locally and nothing is sent, which is why just two
    // inputs are counted further down.
    model.sosyalOnayla();
    EXPECT_TRUE(model.durum().hata->startsWith(u"Hesap türünüzü seçin"));
    model.form.tur = HesapTuru::hakim;
    model.form.onay = true;
    model.sosyalOnayla();
    // The second request carries the same token and nonce, with consent and kind added. The
    // browser is not asked again.
    SosyalGirdi onayli = girdi;
    onayli.onay = true;
    onayli.hesapTuru = HesapTuru::hakim;
    EXPECT_EQ(servisler.sosyaller, (QList<SosyalGirdi>{girdi, onayli}));
    // The same answer again is a failure like any other.
    hataVer({u"SOZLESME_GEREKLI"_s, u"Onay gerekli."_s, 409});
    EXPECT_EQ(model.durum().hata, u"Onay gerekli.");
    model.sosyalVazgec();
    EXPECT_EQ(model.durum().mod, Mod::giris);
    // Giving up dropped the kept provider input, so consenting now has nothing to send.
    model.sosyalOnayla();
    EXPECT_EQ(servisler.sosyaller.size(), 2);
}

TEST_F(GirisTesti, givingUpInTheBrowserSaysNothing)
{
    model.saglayiciylaGir(Saglayici::apple);
    model.saglayicidanVazgec(Saglayici::apple);
    ASSERT_TRUE(dondur([&] { return model.durum().tarayicida.isEmpty(); }));
    EXPECT_FALSE(model.durum().hata);
    // The service waits on this same field each time, so a fresh one keeps the second attempt
    // apart from the one given up.
    servisler.tarayici = {};
    model.saglayiciylaGir(Saglayici::apple);
    // A failure from the browser step is shown, unlike giving up.
    servisler.tarayici.hataVer(KovenarHatasi(u"SAGLAYICI_GIRISI"_s, u"Tamamlanamadı."_s, 502));
    dondur();
    EXPECT_EQ(model.durum().hata, u"Tamamlanamadı.");
}

TEST_F(GirisTesti, aSignInEndsWhatIsStillOpenInTheBrowser)
{
    model.saglayiciylaGir(Saglayici::google);
    // Signs in past the model, as if by another way, while its browser step is still open.
    onizleme.servisler.girisYap();
    onizleme.baslat();
    ASSERT_TRUE(dondur([&] { return model.durum().tarayicida.isEmpty(); }));
    // The browser's answer comes too late and must not turn into a sign-in request.
    servisler.tarayici.coz(SosyalGirdi{.saglayici = Saglayici::google});
    dondur();
    EXPECT_TRUE(servisler.sosyaller.isEmpty()) << "another account may be signed in there";
    EXPECT_FALSE(model.durum().hata);
}

TEST_F(GirisTesti, givingUpAimsAtNoOtherProvider)
{
    GirisEkrani ekran(ortam);
    ekran.show();
    ekran.activateWindow();
    // Key presses and focus need an active window, so there is no point in going on without one.
    ASSERT_TRUE(QTest::qWaitForWindowActive(&ekran));
    ekran.model().saglayiciylaGir(Saglayici::apple);
    dondur();
    for (auto* d : ekran.findChildren<QPushButton*>()) {
        if (d->text() == u"Vazgeç" && d->isVisible()) {
            d->setFocus();
            QTest::keyClick(d, Qt::Key_Space);
        }
    }
    ASSERT_TRUE(dondur([&] { return ekran.model().durum().tarayicida.isEmpty(); }));
    // The cancel button is gone by now and focus has moved on. A second Space, pressed out of
    // haste, must not land on a provider's button and open the browser again.
    QTest::keyClick(ekran.focusWidget(), Qt::Key_Space);
    EXPECT_TRUE(ekran.model().durum().tarayicida.isEmpty());
}

TEST_F(GirisTesti, aSignInThatTheBrowserFinishesOutlivesItsCard)
{
    auto kart = std::make_unique<GirisEkrani>(ortam);
    kart->model().saglayiciylaGir(Saglayici::google);
    // Destroys the screen and its model while the browser step is open. The request must still go
    // out afterwards.
    kart.reset();
    servisler.tarayici.coz(SosyalGirdi{.saglayici = Saglayici::google});
    dondur();
    ASSERT_EQ(servisler.sosyaller.size(), 1);
    hataVer({u"SOZLESME_GEREKLI"_s, u"Onay gerekli."_s, 409});
    EXPECT_TRUE(*onizleme.model.sihirbazGorunur) << "the question needs a card";
    // A new screen on the same ortam opens at the consent step, so the pending question is kept
    // outside the card that began it.
    EXPECT_EQ(GirisEkrani(ortam).model().durum().mod, Mod::sosyalOnay);
}

TEST_F(GirisTesti, canBeUsedByKeyboardAlone)
{
    GirisEkrani ekran(ortam);
    ekran.show();
    ekran.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&ekran));
    // Looks the field up by its accessible name on each use, because the visible fields change
    // with the step. Gives null when none matches.
    const auto alan = [&](const QString& ad) -> QLineEdit* {
        for (auto* a : ekran.findChildren<QLineEdit*>()) {
            if (a->accessibleName() == ad && a->isVisibleTo(&ekran))
                return a;
        }
        return nullptr;
    };
    QStringList sira;
    // The focus chain is a ring, so the walk ends when it is back at the screen. Hidden widgets
    // and those Tab skips are left out.
    for (auto* p = ekran.nextInFocusChain(); p != &ekran; p = p->nextInFocusChain()) {
        if (const auto* d = qobject_cast<QAbstractButton*>(p);
            p->isVisible() && p->focusPolicy() & Qt::TabFocus)
            sira << (d ? d->text() : p->accessibleName());
    }
    EXPECT_EQ(sira, (QStringList{u"Apple ile devam et"_s, u"Google ile devam et"_s, u"E-posta"_s, u"Şifre"_s,
                                 u"Şifremi unuttum"_s, u"Giriş yap"_s, u"Ücretsiz üye olun"_s}));

    alan(u"E-posta"_s)->setFocus();
    QTest::keyClicks(alan(u"E-posta"_s), u"a@b.tr"_s);
    // Return in the address field moves on to the password instead of sending.
    QTest::keyClick(alan(u"E-posta"_s), Qt::Key_Return);
    EXPECT_TRUE(alan(u"Şifre"_s)->hasFocus());
    EXPECT_TRUE(servisler.cagrilar.isEmpty());
    QTest::keyClicks(alan(u"Şifre"_s), u"gizli"_s);
    QTest::keyClick(alan(u"Şifre"_s), Qt::Key_Return);
    EXPECT_EQ(servisler.cagrilar, QStringList{u"giris a@b.tr gizli"_s});
    EXPECT_FALSE(alan(u"Şifre"_s)->isEnabled());
    hataVer({u"GIRIS_HATALI"_s, u"Şifre hatalı."_s, 401});
    // The field was disabled during the request, and a disabled widget loses focus, so the screen
    // has to give it back.
    EXPECT_TRUE(alan(u"Şifre"_s)->hasFocus());
    // The error is also tied to the field for screen readers.
    EXPECT_EQ(alan(u"Şifre"_s)->accessibleDescription(), u"Şifre hatalı.");

    QTest::keyClick(alan(u"Şifre"_s), Qt::Key_Return);
    yanitla(DogrulamaGerekli{u"a@b.tr"_s});
    ASSERT_TRUE(alan(u"Doğrulama kodu"_s));
    EXPECT_TRUE(alan(u"Doğrulama kodu"_s)->hasFocus());
    QTest::keyClicks(alan(u"Doğrulama kodu"_s), u"12 34-56789"_s);
    EXPECT_EQ(alan(u"Doğrulama kodu"_s)->text(), u"123456");
    QTest::keyClick(alan(u"Doğrulama kodu"_s), Qt::Key_Return);
    EXPECT_EQ(servisler.cagrilar.last(), u"dogrula a@b.tr 123456");
    // Two sign-ins and one code: neither the sixth digit nor Return sent the code twice.
    EXPECT_EQ(servisler.cagrilar.size(), 3);
}
