/*
 * Drives the pairing, remote-signature and certificate questions the way a user would and checks
 * what their tasks answer. Most cases hand a task and an action to yanit, which starts the task,
 * spins the event loop until a question window is visible, runs the action on it and waits for the
 * result. Windows are found among the application's top-level widgets, so one left open would be
 * mistaken for the next question; yanit therefore checks that none remains.
 */
#include "Deneme/Dongu.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Onay/EslesmeOnayPenceresi.h"
#include "Kovenar/Sayfalar/Onay/SertifikaSecimPenceresi.h"
#include "Kovenar/Sayfalar/Onay/UzaktanImzaSorusu.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QTest>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::dondur;

namespace {

// Returns the first visible match, so it can't tell one open question from two; a test that cares
// about the number has to count. Null means that none is open, which lets it serve as a condition
// for dondur.
SoruPenceresi* acikSoru()
{
    for (auto* ust : QApplication::topLevelWidgets()) {
        if (auto* soru = qobject_cast<SoruPenceresi*>(ust); soru && soru->isVisible())
            return soru;
    }
    return nullptr;
}

// Compares the whole text and throws when nothing matches, so callers may use the result without a
// null check.
QPushButton* dugmesi(SoruPenceresi* soru, const QString& yazi)
{
    for (auto* dugme : soru->findChildren<QPushButton*>()) {
        if (dugme->text() == yazi)
            return dugme;
    }
    throw std::logic_error("There is no such button");
}

// What the task answers after the user has done something with its window.
template <class T>
T yanit(Gorev<T> gorev, const std::function<void(SoruPenceresi*)>& eylem)
{
    // Stands before kapsam because the coroutine writes through a reference to it: locals are
    // destroyed in reverse order, so the scope goes first.
    std::optional<T> sonuc;
    GorevKapsami kapsam;
    // The lambda captures nothing on purpose. Parameters are kept in the coroutine's frame, while
    // captures would sit in this temporary closure, which is gone after the statement.
    kapsam.baslat([](Gorev<T> g, std::optional<T>& s) -> Gorev<void> {
        s.emplace(co_await std::move(g));
    }(std::move(gorev), sonuc));
    if (!dondur([] { return acikSoru(); }))
        throw std::runtime_error("No window opened");
    eylem(acikSoru());
    if (!dondur([&] { return sonuc.has_value(); }))
        throw std::runtime_error("No answer came");
    EXPECT_FALSE(acikSoru());
    return *sonuc;
}

struct OnayPencereleri : testing::Test
{
    void SetUp() override { Tema::kur(GorunumTercihi::acik); }
};

} // namespace

TEST_F(OnayPencereleri, pairingAndARemoteSignatureAreApprovedByTheirButtonAlone)
{
    const EslesmeTalebi talep{EslesmeTuru::uygulama, u"418207"_s, {}, u"<b>Asistan</b>"_s};
    // Approval comes from a click, or from Space with the approval button focused. Return gives a
    // refusal even there, so a habitual Return can't approve anything.
    const std::tuple<const char*, std::function<void(SoruPenceresi*)>, bool> durumlar[] = {
        {"approval", [](auto* s) { dugmesi(s, u"Onayla"_s)->click(); }, true},
        {"approval by keyboard",
         [](auto* s) {
             dugmesi(s, u"Onayla"_s)->setFocus();
             QTest::keyClick(dugmesi(s, u"Onayla"_s), Qt::Key_Space);
         },
         true},
        {"refusal", [](auto* s) { dugmesi(s, u"Reddet"_s)->click(); }, false},
        {"Return", [](auto* s) { QTest::keyClick(s->focusWidget(), Qt::Key_Return); }, false},
        {"Return on the approval",
         [](auto* s) {
             dugmesi(s, u"Onayla"_s)->setFocus();
             QTest::keyClick(dugmesi(s, u"Onayla"_s), Qt::Key_Return);
         },
         false},
        {"Escape", [](auto* s) { QTest::keyClick(s, Qt::Key_Escape); }, false},
        {"closing", [](auto* s) { s->close(); }, false},
    };
    // One object serves all rows, so it must be able to ask again after any kind of answer.
    EslesmeOnayPenceresi pencere;
    for (const auto& [ad, eylem, beklenen] : durumlar) {
        EXPECT_EQ(yanit(pencere.onayIste(talep), eylem), beklenen) << ad;
        EXPECT_EQ(yanit(uzaktanImzaOnayiIste({}, u"Evrak imzası"_s), eylem), beklenen) << ad;
    }
}

TEST_F(OnayPencereleri, theProgramGoesOnWhileAQuestionWaits)
{
    int basilma = 0;
    auto* dugme_ = dugme(u"Yenile"_s, [&] { ++basilma; });
    const std::unique_ptr<QWidget> pencere(kutu(dikey(0, {dugme_})));
    pencere->show();
    // The temporary window object lives until the end of this full expression, thus until yanit
    // has the answer.
    const bool onay = yanit(EslesmeOnayPenceresi().onayIste({}), [&](SoruPenceresi* soru) {
        EXPECT_EQ(soru->windowTitle(), u"Eşleştirme"_s) << "Qt adds the program's name";
        // Through the window, which a modal one would block.
        QTest::mouseClick(pencere->windowHandle(), Qt::LeftButton, {}, dugme_->geometry().center());
        soru->close();
    });
    EXPECT_EQ(basilma, 1);
    EXPECT_FALSE(onay);
}

TEST_F(OnayPencereleri, oneQuestionIsAskedAtATimeAndTakesNoKeyboard)
{
    // Declared ahead of both scopes, since the coroutines started in them append to it by
    // reference.
    QStringList yanitlar;
    const auto sor = [](QString kim, QStringList& y) -> Gorev<void> {
        const bool onay = co_await uzaktanImzaOnayiIste(kim, u"Evrak imzası"_s);
        y << kim + (onay ? u" evet"_s : u" hayır"_s);
    };
    GorevKapsami kapsam;
    // A scope of its own on the heap, so that the second question can be dropped alone while it
    // still waits behind the first.
    auto vazgecilen = std::make_unique<GorevKapsami>();
    kapsam.baslat(sor(u"Ayşe"_s, yanitlar));
    vazgecilen->baslat(sor(u"Can"_s, yanitlar));
    kapsam.baslat(sor(u"Elif"_s, yanitlar));
    const auto acikSayisi = [] {
        return std::ranges::count_if(QApplication::topLevelWidgets(), [](const QWidget* p) {
            return p->isVisible() && qobject_cast<const SoruPenceresi*>(p);
        });
    };
    dondur();
    EXPECT_EQ(acikSayisi(), 1);
    EXPECT_TRUE(acikSoru()->testAttribute(Qt::WA_ShowWithoutActivating));
    vazgecilen.reset();
    dugmesi(acikSoru(), u"Onayla"_s)->click();
    // Waits for the answer and the next window together, as the two needn't arrive in the same
    // turn of the loop.
    ASSERT_TRUE(dondur([&] { return yanitlar.size() == 1 && acikSoru(); }));
    EXPECT_EQ(acikSayisi(), 1);
    dugmesi(acikSoru(), u"Reddet"_s)->click();
    ASSERT_TRUE(dondur([&] { return yanitlar.size() == 2; }));
    EXPECT_EQ(yanitlar, (QStringList{u"Ayşe evet"_s, u"Elif hayır"_s}));
    // Gives the dropped question a last chance to turn up before the check that nothing is open.
    dondur();
    EXPECT_FALSE(acikSoru());
}

TEST_F(OnayPencereleri, certificateIsChosenFromTheList)
{
    // Three candidates: one with name and issuer, one with issuer and id, one with none of these
    // set. The last still takes a row.
    QList<imza::SertifikaOgesi> adaylar(3);
    adaylar[0].cn = u"A"_s;
    adaylar[0].issuer = u"Sağlayıcı"_s;
    adaylar[1].issuer = u"Sağlayıcı"_s;
    adaylar[1].id = u"02"_s;
    QStringList yazilar;
    SertifikaSecimPenceresi pencere;
    // Row 1 is the second candidate, hence the answer "02". Return accepts here, unlike in the
    // approval questions.
    const auto sec = [&](SoruPenceresi* soru) {
        auto* liste = soru->findChild<QComboBox*>();
        for (int i = 0; i < liste->count(); ++i)
            yazilar.append(liste->itemText(i));
        liste->setCurrentIndex(1);
        QTest::keyClick(soru, Qt::Key_Return);
    };
    EXPECT_EQ(yanit(pencere.sec(adaylar), sec), u"02"_s);
    EXPECT_EQ(yazilar, (QStringList{u"A — Sağlayıcı"_s, u"Sağlayıcı"_s, QString()}));
    EXPECT_EQ(yanit(pencere.sec(adaylar), [](auto* s) { dugmesi(s, u"Vazgeç"_s)->click(); }), std::nullopt);
}
