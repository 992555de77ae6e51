/*
 * Tests how the text answers of the macOS firewall tool become yes, no or unknown, and when the
 * lock that keeps a computer awake is held. The firewall cases pass the tool's text in directly;
 * the sleep cases use a desktop double that hands out copies of one shared pointer, so that its
 * use count tells how many locks are out.
 */
#include "Deneme/Dongu.h"
#include "KovenarHizmetler/Ortak/MacGuvenlikDuvari.h"
#include "KovenarHizmetler/Ortak/UykuEngeli.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

namespace kovenar::hizmet {
namespace {

TEST(GuvenlikDuvari, theToolsAnswersTellWhetherConnectionsMayBeBlocked)
{
    // Later answers count only if earlier ones leave the matter open. State = 0 means off whatever
    // the word before it says, and blocking everything beats a permitted application. An
    // application the tool does not list passes if downloaded signed software is let in; the
    // built-in setting alone does not help it. An explicit block holds even then.
    const struct
    {
        QString genel, tumunu, uygulama, imzali;
        std::optional<bool> engelli;
    } haller[]{
        {{}, u"enabled"_s, u"blocked"_s, {}, std::nullopt},
        {u"enabled (State = 0)"_s, u"enabled"_s, u"blocked"_s, {}, false},
        {u"(State = 2)"_s, u"ENABLED"_s, u"permitted"_s, {}, true},
        {u"enabled"_s, u"DISABLED"_s, u"is permitted"_s, {}, false},
        {u"enabled"_s, {}, u"is blocked"_s, u"downloaded ENABLED"_s, true},
        {u"enabled"_s, {}, u"not found, blocked"_s, u"built-in DISABLED\ndownloaded ENABLED"_s, false},
        {u"enabled"_s, {}, u"not part of"_s, u"built-in ENABLED"_s, true},
        {u"enabled"_s, {}, u"?"_s, {}, std::nullopt},
    };
    // Taken by reference, so that subtracting the array's start gives the row's index for the
    // failure message.
    for (const auto& h : haller)
        EXPECT_EQ(MacGuvenlikDuvari::ciktiCoz(h.genel, h.tumunu, h.uygulama, h.imzali).engelliOlabilir(),
                  h.engelli)
            << &h - haller;
}

TEST(GuvenlikDuvari, commandsAreQuotedAndOnlyOfferedWhereTheToolAnswers)
{
    EXPECT_EQ(deneme::bekle(MacGuvenlikDuvari::denetle(u"/a"_s)).json(u"/a"_s),
              json(R"({"engelliOlabilir":null,"etkin":null,"tumunuEngelle":null,"uygulama":"bilinmiyor",
                       "komutlar":null})"));
    // Knowing that the firewall is on is enough to offer commands. A quote in the path closes the
    // shell string, is escaped and opens it again, and %1 must come out as it went in.
    const auto komutlar =
        MacGuvenlikDuvariDurumu{.etkin = true}.json(u"/a'b %1"_s)[u"komutlar"].metinDegeri();
    EXPECT_TRUE(komutlar->endsWith(uR"(--unblockapp '/a'\''b %1')"));
}

// A desktop that can refuse the lock or answer late. A null lock means refused.
struct Masaustu final : UykuPortu
{
    bool ayar = true;
    bool verir = true;
    const Kilit kilit = std::make_shared<char>();
    std::optional<Bekleyis<void>> gecikme;

    // One reference is the double's own, so the rest are locks held by others.
    long tutulan() const { return kilit.use_count() - 1; }
    bool uyanikTut() const override { return ayar; }
    void uyanikTutYaz(bool acik) override { ayar = acik; }
    Gorev<Kilit> kilitAl(QString) override
    {
        // The wait comes first, so verir is read when the answer is given and not when it was
        // asked for.
        if (gecikme)
            co_await *gecikme;
        co_return verir ? kilit : nullptr;
    }
};

TEST(UykuEngeli, holdsOneInhibitorWhileTheStationIsOpenAndTheSettingOn)
{
    Masaustu masaustu;
    UykuEngeli uyku(&masaustu);
    // Locks are taken by a coroutine, so the event loop has to run before counting. The count must
    // also agree with what uyku says of itself.
    const auto tutulan = [&] {
        deneme::dondur();
        EXPECT_EQ(uyku.tutuluyor(), masaustu.tutulan() > 0);
        return masaustu.tutulan();
    };
    masaustu.verir = false;
    uyku.istasyonAcikAyarla(true);
    EXPECT_EQ(tutulan(), 0);
    masaustu.verir = true;
    // After a refusal, saying again that the station is open makes another attempt. The repetition
    // that follows finds a lock held and must not take a second one.
    uyku.istasyonAcikAyarla(true);
    uyku.istasyonAcikAyarla(true);
    EXPECT_EQ(tutulan(), 1);
    uyku.uyanikTutAyarla(false);
    EXPECT_EQ(tutulan(), 0);

    // The system answers after the station has closed.
    masaustu.gecikme.emplace();
    uyku.uyanikTutAyarla(true);
    // The lock asked for one line above is still on its way. When it arrives nobody wants it any
    // more, and it has to be let go at once.
    uyku.istasyonAcikAyarla(false);
    masaustu.gecikme->coz();
    EXPECT_EQ(tutulan(), 0);
}

} // namespace
} // namespace kovenar::hizmet
