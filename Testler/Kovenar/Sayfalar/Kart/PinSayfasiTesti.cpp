/*
 * Checks that the PIN sheet sends a PIN once, ends on time and leaves a request alone that isn't
 * its own. sor puts a request in the model and opens the sheet for it, and yaz then types into
 * alan and presses Return. The outcome is read from servisler.istekler, the calls that reached the
 * service, and from model.pinIstegi, the request still open.
 */
#include "Kovenar/Sayfalar/Kart/PinSayfasi.h"

#include "Testler/Ciftler/EkranTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class PinSayfasiTesti : public EkranTesti
{
protected:
    // The end is a point in time in milliseconds, counted from the test clock. A fresh id keeps
    // two requests apart even when all else is equal.
    PinIstegi istekYap(int saniye = 120)
    {
        return {QUuid::createUuid(), u"UYAP'a bağlanmak için"_s, saat.simdiMs() + saniye * 1000, {}};
    }
    // The sheet of the request that the model holds.
    void sor(const PinIstegi& istek)
    {
        model.pinIstegi.ata(istek);
        ac<PinSayfasi>(istek, nullptr);
        pencere->activateWindow();
        // A field has the focus only in an active window, so the focus check would fail without
        // this wait.
        ASSERT_TRUE(QTest::qWaitForWindowActive(pencere.get()));
        alan = pencere->findChild<QLineEdit*>();
    }
    void yaz(const QString& pin)
    {
        QTest::keyClicks(alan, pin);
        QTest::keyClick(alan, Qt::Key_Return);
        dondur();
    }

    QLineEdit* alan = nullptr;
};

} // namespace

TEST_F(PinSayfasiTesti, ReturnSendsThePinOnceAndEmptiesTheField)
{
    sor(istekYap());
    EXPECT_TRUE(alan->hasFocus());
    EXPECT_FALSE(dugme(u"Gönder"_s)->isEnabled());
    yaz({});
    EXPECT_TRUE(servisler.istekler.isEmpty());

    // Blanks are part of the PIN and must not be trimmed: the entry has two spaces on either side
    // of 12, one of them typed.
    yaz(u" 12 "_s);
    EXPECT_EQ(servisler.istekler, QStringList{u"pin  12  unut"_s});
    EXPECT_TRUE(alan->text().isEmpty());
    // Emptying isn't enough: undo could bring the PIN back into the field.
    EXPECT_FALSE(alan->isUndoAvailable());
    // While it is being tried only giving up is possible.
    EXPECT_FALSE(alan->isEnabled());
    EXPECT_TRUE(dugme(u"Vazgeç"_s)->isEnabled());
    // Return goes to the window this time, past the disabled field, and still must not send again.
    QTest::keyClick(pencere.get(), Qt::Key_Return);
    dondur();
    EXPECT_EQ(servisler.istekler.size(), 1);
    EXPECT_TRUE(pencere->isVisible());
}

TEST_F(PinSayfasiTesti, ASheetNeverAnswersANewerRequest)
{
    // The sheet's own request ends after 5 seconds, the newer one after 120. Neither a typed PIN
    // nor the end of the old time, passed at 6 seconds, may touch the newer request.
    sor(istekYap(5));
    const PinIstegi yeni = istekYap();
    model.pinIstegi.ata(yeni);
    yaz(u"1234"_s);
    saat.ilerlet(6000);
    dondur();
    EXPECT_TRUE(servisler.istekler.isEmpty());
    EXPECT_EQ(*model.pinIstegi, yeni);
}

TEST_F(PinSayfasiTesti, EndsWithItsTime)
{
    auto istek = istekYap();
    // Leaves 119,600 ms, shown rounded down as 1:59. After 601 ms more, 118,999 are left, just
    // under the next full second, so 1:58 must be shown.
    istek.bitis -= 400;
    sor(istek);
    const auto kalan = [this] { return pencere->findChild<GeriSayimHalkasi*>()->accessibleName(); };
    EXPECT_EQ(kalan(), u"Kalan süre 1 dakika 59 saniye");
    saat.ilerlet(601);
    dondur();
    EXPECT_EQ(kalan(), u"Kalan süre 1 dakika 58 saniye");
    // Also when the computer has slept meanwhile.
    saat.ilerlet(200'000);
    dondur();
    EXPECT_EQ(servisler.istekler, QStringList{u"pin zaman"_s});
    EXPECT_FALSE(*model.pinIstegi);
}

TEST_F(PinSayfasiTesti, RememberingIsProposedWhenItIsWantedOrAlreadySo)
{
    // Goes through all four combinations: the box is unticked when both are false and ticked in
    // the other three.
    for (const bool oneri : {false, true}) {
        for (const bool hatirlaniyor : {false, true}) {
            model.pinHatirlaOnerisi.ata(oneri);
            EimzaBilgisi eimza;
            eimza.pinHatirlaniyor = hatirlaniyor;
            model.eimza.ata(eimza);
            const PinSayfasi sayfa(ortam, istekYap(), nullptr);
            EXPECT_EQ(sayfa.findChild<QCheckBox*>()->isChecked(), oneri || hatirlaniyor);
        }
    }
}
