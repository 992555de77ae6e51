/*
 * Checks the helper that runs a task which may need a card PIN: it tries without one, asks if the
 * answer calls for it, tries again and stores a PIN that worked. One object plays the PIN dialog,
 * the signing module and the task, and all three write into the same string, so a single
 * comparison covers which steps ran and in what order.
 */
#include "KovenarHizmetler/Baglayicilar/PinYardimcisi.h"

#include "Deneme/Dongu.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

namespace kovenar::hizmet {
namespace {

struct PinOrtami final : PinPortu, ImzaPortu
{
    Gorev<KartHedefi> kartSec() const { co_return kart; }
    Gorev<PinYaniti> pinIste(QString gerekce, std::optional<QString> hata) override
    {
        // The caller gives no reason of its own, so the text consists of the card's line alone.
        EXPECT_EQ(gerekce, u"\nKart: ECE MİSAL"_s);
        olanlar += u"sor(%1) "_s.arg(hata.value_or(QString()));
        co_return PinYaniti{u"1234"_s, true};
    }
    Gorev<YerelYanit> isle(ImzaIslemi islem, JSONDegeri govde, IstekBaglami) override
    {
        // The question for the mode isn't written down. Any other operation is taken as saving and
        // fails, which shows that a locked vault doesn't spoil the task's own answer.
        if (islem == ImzaIslemi::ortakDurum)
            co_return YerelYanit::tamam(JSONDegeri::Nesne{{u"mod"_s, mod}});
        olanlar += u"kaydet(%1)"_s.arg(govde[u"pin"].metinHali());
        throw KovenarHatasi(u"KASA"_s, u"Kasa kilitli."_s, 503);
    }
    Gorev<YerelYanit> dene(std::shared_ptr<const KartPini> pin)
    {
        // The PIN has to be bound to the card that was chosen, so it can't be tried on another.
        EXPECT_TRUE(!pin || pin->hedef() == kart);
        olanlar += u"dene(%1) "_s.arg(pin ? pin->metin() : QString());
        co_return YerelYanit::tamam(pin ? ikinci : ilk);
    }

    JSONDegeri ilk, ikinci;
    QString mod, olanlar;
    const KartHedefi kart{KartYolu::surucu, u"42"_s, u"30000000014"_s, u"ECE MİSAL"_s};
};

TEST(PinYardimcisi, AsksOnlyWhenAPinCanHelpAndRemembersOnlyOneThatWorked)
{
    const char* const pinYok = R"({"code":"NO_PIN","error":"PIN gerekli."})";
    // Only a missing PIN or pinKoruma leads to a question, and in the mode istemci not even that.
    // Where nothing is asked, the second answer is "0", which would show in the result if it were
    // used. A busy answer after the PIN was given doesn't prove the PIN right, so nothing is
    // saved.
    const struct
    {
        const char *ilk, *ikinci, *mod, *beklenen;
    } durumlar[]{
        {R"({"ok":true})", "0", "kapali", "dene() "},
        {R"({"code":"PORTAL_ULASILAMADI","error":"Yok."})", "0", "kapali", "dene() "},
        {R"({"code":"CKR_PIN_LOCKED"})", "0", "kapali", "dene() "},
        {R"({"code":"PIN_KORUMA","sebep":"locked"})", "0", "kapali", "dene() "},
        {pinYok, "0", "istemci", "dene() "},
        {pinYok, R"({"ok":true})", "kapali", "dene() sor() dene(1234) kaydet(1234)"},
        {pinYok, R"({"code":"UETS_MESGUL","error":"Bekleyin."})", "kapali", "dene() sor() dene(1234) "},
        {R"({"pinKoruma":true,"error":"Tek hak"})", R"({"ok":false,"code":"CKR_PIN_INCORRECT"})", "istasyon",
         "dene() sor(Tek hak) dene(1234) "},
    };
    for (const auto& d : durumlar) {
        PinOrtami o;
        o.ilk = json(d.ilk);
        o.ikinci = json(d.ikinci);
        o.mod = QString::fromLatin1(d.mod);
        const PinYardimcisi yardimci(&o, &o, [&o] { return o.kartSec(); });
        const auto yanit = deneme::bekle(yardimci.calistir({}, [&](auto pin) { return o.dene(pin); }));
        EXPECT_EQ(o.olanlar.toStdString(), d.beklenen);
        // The result is the answer of the last try made.
        EXPECT_EQ(yanit.govde, o.olanlar.contains(u"sor") ? o.ikinci : o.ilk);
    }
}

} // namespace
} // namespace kovenar::hizmet
