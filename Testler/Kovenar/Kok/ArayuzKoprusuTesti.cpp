/*
 * Follows PIN requests through the bridge: a coroutine asks, the event stream shows the request to
 * the interface, and an answer, a newer request, the clock or the end of the caller's scope
 * finishes it. Time comes from a clock moved by hand, so the two minutes pass at once.
 */
#include "Kovenar/Kok/ArayuzKoprusu.h"
#include "KovenarAlan/KovenarHatasi.h"

#include "Deneme/Dongu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HazirOlan.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::dondur;

namespace {

struct Soran
{
    std::optional<PinYaniti> yanit;
    QString kod;

    static Gorev<void> sor(ArayuzKoprusu& kopru, Soran& soran)
    {
        try {
            // Leaves either an answer or an error code behind, so a test can tell how the request
            // ended.
            soran.yanit = co_await kopru.pinIste(u"İmza için"_s, std::nullopt);
        } catch (const KovenarHatasi& hata) {
            soran.kod = hata.kod;
        }
    }
};

} // namespace

TEST(ArayuzKoprusu, ANewerPinRequestEndsTheOlderAndAnswersOnlyItself)
{
    deneme::ElleSaat saat;
    ArayuzKoprusu kopru(saat);
    auto olaylar = kopru.olayAkisi({});
    GorevKapsami kapsam;
    Soran ilk, ikinci;
    kapsam.baslat(Soran::sor(kopru, ilk));
    const auto ilkIstek = std::get<PinIstegi>(*deneme::hazirOlan(olaylar));
    // The deadline is a point on the clock's scale, not a duration: now plus 120 000 ms.
    EXPECT_EQ(ilkIstek.bitis, saat.simdiMs() + 120'000);
    kapsam.baslat(Soran::sor(kopru, ikinci));
    dondur();
    EXPECT_EQ(ilk.kod, u"PIN_IPTAL"_s);
    // The stream keeps the order: the older request closes before the newer one is announced.
    EXPECT_TRUE(std::holds_alternative<PinKapandi>(*deneme::hazirOlan(olaylar)));
    const auto ikinciIstek = std::get<PinIstegi>(*deneme::hazirOlan(olaylar));

    // The first request's id is stale by now, so neither closing nor answering with it may touch
    // the second request.
    kopru.pinIstegiKapat(ilkIstek.id, false);
    kopru.pinGir(ilkIstek.id, u"1111"_s, false);
    EXPECT_TRUE(kopru.pinBekliyorMu());
    kopru.pinGir(ikinciIstek.id, u"1234"_s, true);
    dondur();
    EXPECT_EQ(ikinci.yanit, (PinYaniti{u"1234"_s, true}));
    EXPECT_FALSE(kopru.pinBekliyorMu());
}

TEST(ArayuzKoprusu, EndsByItselfAndWithItsCaller)
{
    deneme::ElleSaat saat;
    ArayuzKoprusu kopru(saat);
    Soran soran;
    auto kapsam = std::make_unique<GorevKapsami>();
    kapsam->baslat(Soran::sor(kopru, soran));
    saat.ilerlet(120'000);
    dondur([&] { return !soran.kod.isEmpty(); });
    EXPECT_EQ(soran.kod, u"PIN_ZAMAN_ASIMI"_s);

    kapsam->baslat(Soran::sor(kopru, soran));
    EXPECT_TRUE(kopru.pinBekliyorMu());
    // Destroying the scope cancels the waiting coroutine, and the bridge must not go on holding a
    // request nobody waits for.
    kapsam.reset();
    EXPECT_FALSE(kopru.pinBekliyorMu());
}
