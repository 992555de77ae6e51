/*
 * Checks the time code: that a wait on the real clock does not end early, and that ISO, portal and
 * Istanbul date texts turn into epoch milliseconds and back. The parsers return an optional, so
 * the tables pair a text with a number, or with nothing when it must be refused. The portal table
 * holds distances from one moment which the ISO parser reads, so that test leans on the ISO one.
 */
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Zaman/IsoZaman.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "KovenarTemel/Zaman/PortalZamani.h"

#include "Deneme/Dongu.h"

#include <gtest/gtest.h>

using namespace kovenar;

// Appends true when the wait came back before its time. It measures with steady_clock, which a
// change of the system's time does not move.
static Gorev<void> olc(SaatPortu& saat, qint64 ms, QList<bool>& erken)
{
    const auto bas = std::chrono::steady_clock::now();
    co_await saat.bekle(ms);
    erken << (std::chrono::steady_clock::now() - bas < std::chrono::milliseconds(ms));
}

TEST(SistemSaati, BeklemeErkenBitmez)
{
    SistemSaati saat;
    QList<bool> erken;
    GorevKapsami kapsam;
    // The ten waits, from 2,001 to 2,118 ms, run side by side in one scope, so the test lasts
    // little more than two seconds.
    for (int i = 0; i < 10; ++i)
        kapsam.baslat(olc(saat, 2'001 + 13 * i, erken));
    deneme::dondur([&] { return erken.size() == 10; });
    EXPECT_EQ(erken, QList<bool>(10, false));
}

TEST(IsoZaman, TamBicimiOkur)
{
    constexpr auto yok = std::nullopt;
    // Digits past the millisecond are cut, not rounded: .123987 gives 123. Before 1970 the count
    // is negative: 250 ms into the last second of 1969 is -750.
    const std::pair<QStringView, std::optional<qint64>> ornekler[] = {
        {u"2023-11-14T22:13:20Z", 1'700'000'000'000},
        {u"2023-11-15T01:13:20+03:00", 1'700'000'000'000},
        {u"2023-11-14T17:43:20-04:30", 1'700'000'000'000},
        {u"2023-11-14T22:13:20.5Z", 1'700'000'000'500},
        {u"2023-11-14T22:13:20.123987Z", 1'700'000'000'123},
        {u"1969-12-31T23:59:59.250Z", -750},
        {u"2023-11-14", yok},
        {u"2023-11-14T22:13:20", yok},
        {u"2023-11-14T22:13:20+03", yok},
        {u"2023-11-14T22:13:20+0300", yok},
        {u"2023-11-14T22:13:20+24:00", yok},
        {u"2023-11-14T22:13:20.Z", yok},
        {u"2023-11-14T22:13:20,5Z", yok},
        {u"2023-11-14T22:13Z", yok},
        {u"2023-11-14 22:13:20Z", yok},
        {u"2023-11-14T22:13:20Z ", yok},
        {u"2023-02-29T00:00:00Z", yok},
        {u"2023-11-14T24:00:00Z", yok},
        {u"14.11.2023 22:13", yok},
        {u"", yok},
    };
    for (const auto& [metin, ms] : ornekler)
        EXPECT_EQ(isoZamanCoz(metin), ms) << metin.toString().toStdString();
}

TEST(PortalZamani, HerBicimiAyniAnOlarakOkur)
{
    constexpr auto yok = std::nullopt;
    // Milliseconds from 10:15 Istanbul time. A date alone means midnight there, 615 minutes
    // earlier; 3 January at 0:05 lies 355 days and 610 minutes back, a product too large for int,
    // hence the ll.
    const std::pair<QStringView, std::optional<qint64>> ornekler[] = {
        {u"24.12.2026 10:15", 0},
        {u" 24.12.2026 10:15:00 ", 0},
        {u"24/12/2026 10:15:30", 30'000},
        {u"2026-12-24 10:15", 0},
        {u"2026-12-24T10:15+03:00", 0},
        {u"2026-12-24T07:15:00.5Z", 0},
        {u"2026-12-24T10:15:00+0300", 0},
        {u"2026-12-24T02:45:00-04:30", 0},
        {u"24.12.2026", -615 * 60'000},
        {u"3.1.2026 0:05", -(355 * 1440 + 610) * 60'000ll},
        {u"30.02.2026 10:15", yok},
        {u"24.12.2026 24:15", yok},
        {u"24.12.26 10:15", yok},
        {u"dün 10:15", yok},
        {u"", yok},
    };
    const qint64 an = *isoZamanCoz(u"2026-12-24T10:15:00+03:00");
    for (const auto& [metin, fark] : ornekler)
        EXPECT_EQ(portalZamaniCoz(metin), fark ? std::optional(an + *fark) : yok)
            << metin.toString().toStdString();
}

TEST(IsoZaman, Yazar)
{
    EXPECT_EQ(isoZamanYaz(1'738'311'330'123), u"2025-01-31T08:15:30.123Z"_s);
    EXPECT_EQ(isoZamanYazIstanbul(1'700'000'000'000), u"2023-11-15T01:13:20+03:00"_s);
}

TEST(IstanbulSaati, GunuOradakiSaatBelirler)
{
    EXPECT_EQ(istanbulTarihi(1'700'000'000'000), u"15.11.2023"_s);
    EXPECT_EQ(istanbulTarihSaati(1'700'000'000'000), u"15.11.2023 01:13"_s);
    EXPECT_EQ(istanbulGunBasi(QDate(2024, 3, 5)), isoZamanCoz(u"2024-03-05T00:00:00+03:00"));
    // Summer time, until 2016.
    EXPECT_EQ(istanbulTarihSaati(*isoZamanCoz(u"2015-01-05T10:00:00Z")), u"05.01.2015 12:00"_s);
}
