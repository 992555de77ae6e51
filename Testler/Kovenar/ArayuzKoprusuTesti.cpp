/*
 * Checks the life of a PIN request: it ends by an answer, by a newer request, by time or with its
 * caller. A small coroutine asks and keeps the PIN or the error code, while the fixture reads the
 * events the bridge publishes. Time moves only by the manual clock, and the event loop has to turn
 * before a result can be read.
 */
#include "Kovenar/Servisler/ArayuzKoprusu.h"

#include "Deneme/Dongu.h"
#include "Deneme/ElleSaat.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

// An operation that asks for the PIN, and how it ended.
struct Soran
{
    QString sonuc;
    // Declared after sonuc and so destroyed before it, because the coroutine writes to that
    // string.
    GorevKapsami kapsam;

    explicit Soran(ArayuzKoprusu& kopru) { kapsam.baslat(sor(kopru, sonuc)); }
    static Gorev<void> sor(ArayuzKoprusu& kopru, QString& sonuc)
    {
        try {
            sonuc = (co_await kopru.pinIste(u"İmza için"_s, {})).pin;
        } catch (const KovenarHatasi& hata) {
            sonuc = hata.kod;
        }
    }
};

class ArayuzKoprusuTesti : public testing::Test
{
protected:
    // Empties the stream, so each call gives only what came since the last one.
    QList<UygulamaOlayi> olaylar()
    {
        QList<UygulamaOlayi> liste;
        while (auto olay = akis.hazirOlan())
            liste.append(*olay);
        return liste;
    }
    QUuid sonIstek() { return std::get<PinIstegi>(olaylar().constLast()).id; }

    ElleSaat saat;
    ArayuzKoprusu kopru{saat};
    Akis<UygulamaOlayi> akis = kopru.olayAkisi({});
};

} // namespace

TEST_F(ArayuzKoprusuTesti, NewerRequestEndsTheOlder)
{
    Soran ilk(kopru);
    const QUuid eski = sonIstek();
    Soran ikinci(kopru);
    const auto sonra = olaylar();
    ASSERT_EQ(sonra.size(), 2);
    EXPECT_TRUE(std::holds_alternative<PinKapandi>(sonra[0]));
    const auto istek = std::get<PinIstegi>(sonra[1]);
    EXPECT_EQ(istek.bitis, saat.simdiMs() + 120'000);

    // Closing or answering under the old id must leave the newer request open.
    kopru.pinIstegiKapat(eski, false);
    kopru.pinYanitla(eski, u"1111"_s, false);
    EXPECT_TRUE(kopru.pinBekliyor());
    kopru.pinYanitla(istek.id, u"4821"_s, false);
    dondur();
    EXPECT_EQ(ilk.sonuc, u"PIN_IPTAL");
    EXPECT_EQ(ikinci.sonuc, u"4821");
}

TEST_F(ArayuzKoprusuTesti, EndsInTimeAlsoWhenNobodyShowsIt)
{
    Soran soran(kopru);
    dondur();
    // One millisecond short of the 120,000 that a request lasts.
    saat.ilerlet(119'999);
    dondur();
    EXPECT_TRUE(kopru.pinBekliyor());
    saat.ilerlet(5'000);
    dondur();
    EXPECT_EQ(soran.sonuc, u"PIN_ZAMAN_ASIMI");
    EXPECT_EQ(olaylar().size(), 2);
}

TEST_F(ArayuzKoprusuTesti, PromptGoesWithItsCaller)
{
    {
        Soran soran(kopru);
        soran.kapsam.iptalEt();
        dondur();
        EXPECT_EQ(soran.sonuc, u"PIN_ZAMAN_ASIMI");
    }
    EXPECT_EQ(olaylar().size(), 2);
    {
        Soran soran(kopru);
    }
    EXPECT_FALSE(kopru.pinBekliyor());
    EXPECT_EQ(olaylar().size(), 2);
}
