/*
 * Tests coroutine tasks: who owns a waiting frame, what cancellation does to it, and how locks,
 * streams and threads join in. Typically a task starts in a GorevKapsami, waits for a Bekleyis
 * that the test answers with coz or hataVer, and goes on when dondur runs the loop. The order of
 * these calls is the scenario: what stands between an answer and dondur happens while the answer
 * is on its way. Time moves by ilerlet, and counters and lists held by reference show how far the
 * tasks came.
 */
#include "KovenarTemel/Gorev/Akis.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"
#include "KovenarTemel/Gorev/SiraliKilit.h"
#include "KovenarTemel/Metin/Metin.h"

#include "Deneme/Dongu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HazirOlan.h"

#include <gtest/gtest.h>

#include <QStringList>

#include <future>

using namespace kovenar;
using deneme::bekle;
using deneme::dondur;

namespace {

// As a local of a coroutine it counts the frames that exist: the count falls when a frame is
// destroyed while waiting just as when it finishes. A copy would be counted out but not in, so
// there are none.
struct Iz
{
    explicit Iz(int& sayac)
        : sayac_(&sayac)
    {
        ++*sayac_;
    }
    Iz(const Iz&) = delete;
    Iz& operator=(const Iz&) = delete;
    ~Iz() { --*sayac_; }
    int* sayac_;
};

Gorev<int> dogrudan(int deger)
{
    co_return deger;
}

// canli is raised before the wait and falls when the frame goes. The answer is taken by value but
// shares its state with the test's own, which is how coz reaches it.
Gorev<int> yanitla(Bekleyis<int> yanit, int& canli)
{
    const Iz iz(canli);
    co_return co_await yanit;
}

Gorev<void> topla(Gorev<int> gorev, int& sonuc)
{
    sonuc += co_await std::move(gorev);
}

Gorev<int> firlat(int derinlik)
{
    if (derinlik == 0)
        throw std::runtime_error("dipte");
    co_return co_await firlat(derinlik - 1);
}

// The name is noted once the lock is held, so sira shows the order of service. The handle is a
// local: the lock is freed when kadar is answered or the frame destroyed.
Gorev<void> yazarakBekle(SeriKilit& kilit, Bekleyis<void> kadar, QStringList& sira, QString ad)
{
    const auto tutamac = co_await kilit.al();
    sira << ad;
    co_await kadar;
}

} // namespace

TEST(Gorev, AnExceptionTravelsThroughThreeLevels)
{
    EXPECT_THROW(bekle(firlat(3)), std::runtime_error);
}

TEST(Gorev, AWaitingFrameGoesWithItsOwnerAndALateAnswerIsHarmless)
{
    int canli = 0;
    int sonuc = 0;
    const Bekleyis<int> yanit;
    {
        GorevKapsami kapsam;
        kapsam.baslat(topla(yanitla(yanit, canli), sonuc));
        EXPECT_EQ(canli, 1);
    }
    EXPECT_EQ(canli, 0);
    // The answer is accepted though nobody waits any more, and it must not touch the destroyed
    // frame.
    EXPECT_TRUE(yanit.coz(5));
    dondur();
    EXPECT_EQ(sonuc, 0);
}

TEST(Gorev, AnAnswerOnItsWayIsDroppedWithTheOwner)
{
    int canli = 0;
    int sonuc = 0;
    const Bekleyis<int> yanit;
    {
        GorevKapsami kapsam;
        kapsam.baslat(topla(yanitla(yanit, canli), sonuc));
        // The block ends before the loop can deliver this value, so the frames are gone when their
        // turn comes.
        yanit.coz(5);
    }
    dondur();
    EXPECT_EQ(canli, 0);
    EXPECT_EQ(sonuc, 0);
}

TEST(Gorev, ATaskThatDestroysItsOwnScopeRunsOnToItsNextWait)
{
    // Not even its error handlers run then: their owner may be gone.
    static int adim;
    for (const bool yalnizNokta : {false, true}) {
        adim = 0;
        auto kapsam = std::make_unique<GorevKapsami>();
        const Bekleyis<void> basla;
        // The coroutine lambdas here capture nothing: the closure is gone after the statement,
        // while parameters live in the frame. This one destroys its own scope and still reaches 2.
        // Its next wait ends it, be it a mere cancellation point or an answer that never comes, so
        // neither 3 nor 4 is set.
        kapsam->baslat([](std::unique_ptr<GorevKapsami>& sahip, Bekleyis<void> b, bool nokta) -> Gorev<void> {
            co_await b;
            adim = 1;
            sahip.reset();
            adim = 2;
            try {
                if (nokta)
                    co_await iptalNoktasi();
                co_await Bekleyis<void>();
                adim = 3;
            } catch (...) {
                adim = 4;
            }
        }(kapsam, basla, yalnizNokta));
        basla.coz();
        dondur();
        EXPECT_EQ(adim, 2);
        EXPECT_EQ(kapsam, nullptr);
    }
}

TEST(Gorev, CancellationEndsEveryKindOfWait)
{
    deneme::ElleSaat saat;
    SeriKilit kilit;
    // Held throughout, so that the wait for the lock below can't succeed. The stream isn't written
    // to and the clock doesn't move, so those waits too end only by cancellation.
    const auto tutulan = bekle(kilit.al());
    const AkisYazari<int> yazar;
    auto akis = yazar.akis();
    IsParcacigi parcacik;

    std::vector<Gorev<void>> beklemeler;
    beklemeler.push_back([](Bekleyis<int> b) -> Gorev<void> { co_await b; }({}));
    beklemeler.push_back(saat.bekle(1000));
    beklemeler.push_back([](SeriKilit& k) -> Gorev<void> { co_await k.al(); }(kilit));
    beklemeler.push_back([](Akis<int>& a) -> Gorev<void> { co_await a.sonraki(); }(akis));
    // This work and the next end by themselves after 30 ms, but their caller must still see the
    // cancellation as an exception.
    beklemeler.push_back(arkaPlanda([] { std::this_thread::sleep_for(std::chrono::milliseconds(30)); }));
    beklemeler.push_back(
        parcacik.calistir([] { std::this_thread::sleep_for(std::chrono::milliseconds(30)); }));
    beklemeler.push_back(
        [](SaatPortu& s) -> Gorev<void> { co_await ilkBiten(s.bekle(1000), s.bekle(2000)); }(saat));

    for (auto& bekleme : beklemeler) {
        GorevKapsami kapsam;
        bool iptal = false;
        kapsam.baslat([](Gorev<void> g, bool& i) -> Gorev<void> {
            try {
                co_await std::move(g);
            } catch (const IptalEdildi&) {
                i = true;
            }
        }(std::move(bekleme), iptal));
        kapsam.iptalEt();
        dondur([&] { return iptal; });
        EXPECT_TRUE(iptal);
    }
}

TEST(Gorev, WithoutCancellationRunsToItsEndForACancelledCaller)
{
    deneme::ElleSaat saat;
    GorevKapsami kapsam;
    bool bitti = false;
    kapsam.baslat([](SaatPortu& s, bool& b) -> Gorev<void> {
        // The caller is cancelled before the clock moves, yet the shielded wait goes on to 1000
        // and the line after it still runs.
        co_await iptalsiz(s.bekle(1000));
        b = true;
    }(saat, bitti));
    kapsam.iptalEt();
    dondur();
    EXPECT_FALSE(bitti);
    saat.ilerlet(1000);
    dondur();
    EXPECT_TRUE(bitti);
}

TEST(Gorev, FirstOfTwoCancelsAndAwaitsTheOther)
{
    deneme::ElleSaat saat;
    int canli = 0;
    int sonuc = 0;
    GorevKapsami kapsam;
    kapsam.baslat([](SaatPortu& s, int& c, int& sonucu) -> Gorev<void> {
        // The clock's answer has index 1. The other task has to be gone when ilkBiten returns:
        // then c is 0 and the result 1, otherwise it would be 11.
        const auto ilk = co_await ilkBiten(yanitla({}, c), s.bekle(50));
        sonucu = int(ilk.index()) + 10 * c;
    }(saat, canli, sonuc));
    EXPECT_EQ(canli, 1);
    saat.ilerlet(50);
    dondur([&] { return sonuc != 0; });
    EXPECT_EQ(sonuc, 1);
}

TEST(Gorev, ATimeLimitAnswersWhileTheTaskGoesOn)
{
    deneme::ElleSaat saat;
    GorevKapsami kapsam;
    int canli = 0;
    const Bekleyis<int> yanit;
    bool zamanDoldu = false;
    GorevKapsami cagiran;
    cagiran.baslat([](GorevKapsami& k, SaatPortu& s, Gorev<int> g, bool& z) -> Gorev<void> {
        // The task belongs to k, not to the caller. After 100 the caller gets an empty result,
        // while the frame lives on until its own answer comes.
        z = !(co_await sinirla(k, s, std::move(g), 100)).has_value();
    }(kapsam, saat, yanitla(yanit, canli), zamanDoldu));
    saat.ilerlet(100);
    dondur([&] { return zamanDoldu; });
    EXPECT_TRUE(zamanDoldu);
    EXPECT_EQ(canli, 1);
    yanit.coz(1);
    dondur();
    EXPECT_EQ(canli, 0);
}

TEST(Gorev, WorkOfAScopeSurvivesItsCaller)
{
    GorevKapsami hizmet;
    int canli = 0;
    const Bekleyis<int> yanit;
    int sonuc = 0;
    {
        GorevKapsami cagiran;
        // hizmet owns the inner task and cagiran just waits for it. When cagiran goes, topla goes
        // too and sonuc stays 0, but the shielded task runs on to its answer.
        cagiran.baslat(topla(hizmet.yurut(iptalsiz(yanitla(yanit, canli))), sonuc));
    }
    EXPECT_EQ(canli, 1);
    yanit.coz(4);
    dondur();
    EXPECT_EQ(canli, 0);
    EXPECT_EQ(sonuc, 0);
    EXPECT_TRUE(hizmet.bos());
    EXPECT_EQ(bekle(hizmet.yurut(dogrudan(7))), 7);
}

TEST(Gorev, WorkersAnswerFromOtherThreads)
{
    IsParcacigi parcacik;
    const auto ilk = bekle(parcacik.calistir([] { return std::this_thread::get_id(); }));
    EXPECT_EQ(bekle(parcacik.calistir([] { return std::this_thread::get_id(); })), ilk);
    EXPECT_NE(ilk, std::this_thread::get_id());
    EXPECT_THROW(bekle(arkaPlanda([]() -> int { throw std::runtime_error("işçi"); })), std::runtime_error);
}

TEST(Akis, KeepsTheNewestAndEnds)
{
    const AkisYazari<int> yazar(2);
    auto akis = yazar.akis();
    // There is room for two, so 3 and 4 push out 1 and 2. The end comes after what is still
    // unread, not in its place.
    for (int i = 1; i <= 4; ++i)
        yazar.yaz(i);
    yazar.bitir();
    EXPECT_EQ(bekle(akis.sonraki()), 3);
    EXPECT_EQ(bekle(akis.sonraki()), 4);
    EXPECT_EQ(bekle(akis.sonraki()), std::nullopt);
}

TEST(Akis, AStateBeginsWithTheLatestAndDropsRepeats)
{
    DurumYayini<int> yayin(1);
    // A reader that comes after this gets 2 first and not the older 1. The second 2 is no change
    // and is dropped.
    yayin.yayinla(2);
    auto akis = yayin.akis();
    yayin.yayinla(2);
    yayin.yayinla(3);
    EXPECT_EQ(bekle(akis.sonraki()), 2);
    EXPECT_EQ(bekle(akis.sonraki()), 3);
    EXPECT_EQ(deneme::hazirOlan(akis), std::nullopt);
}

TEST(Kilit, ServesInOrderAndSkipsWhoLeft)
{
    SeriKilit kilit;
    QStringList sira;
    const Bekleyis<void> a, c;
    GorevKapsami kapsam;
    // The first task takes the lock at once; b, x and c queue up behind it. With b cancelled and x
    // destroyed, the lock has to pass over both to c.
    kapsam.baslat(yazarakBekle(kilit, a, sira, u"a"_s));
    const auto iptalEdilen = kapsam.baslat(yazarakBekle(kilit, {}, sira, u"b"_s));
    auto giden = std::make_unique<GorevKapsami>();
    giden->baslat(yazarakBekle(kilit, {}, sira, u"x"_s));
    kapsam.baslat(yazarakBekle(kilit, c, sira, u"c"_s));
    iptalEdilen.iptalEt();
    giden.reset();
    a.coz();
    dondur([&] { return sira.size() == 2; });
    EXPECT_EQ(sira, QStringList({u"a"_s, u"c"_s}));
    EXPECT_TRUE(kilit.mesgul());
    c.coz();
    dondur();
    EXPECT_FALSE(kilit.mesgul());
}

TEST(Kilit, AHoldLimitHandsTheLockOnOnceAndGivesUpInTime)
{
    deneme::ElleSaat saat;
    SiraliKilit kilit(saat);
    GorevKapsami kapsam;
    const Bekleyis<void> uzun, ikinci;
    int adim = 0;
    // The first caller adds 100, the one that gives up 1 and the second holder 10. At 1000 the
    // limit hands the lock on though the first work isn't done, so adim goes from 1 to 11 and
    // later to 111.
    kapsam.baslat([](SiraliKilit& k, Bekleyis<void> b, int& adimlar) -> Gorev<void> {
        co_await k.calistir(yanitiBekle(b), 1000);
        adimlar += 100;
    }(kilit, uzun, adim));

    // Given up before the limit: never runs.
    kapsam.baslat([](SiraliKilit& k, int& adimlar) -> Gorev<void> {
        if (!co_await k.dene(dogrudan(1), 300))
            adimlar += 1;
    }(kilit, adim));
    saat.ilerlet(300);
    dondur();
    EXPECT_EQ(adim, 1);

    kapsam.baslat([](SiraliKilit& k, Bekleyis<void> b, int& adimlar) -> Gorev<void> {
        co_await k.calistir([](int& s, Bekleyis<void> bitis) -> Gorev<void> {
            s += 10;
            co_await bitis;
        }(adimlar, b));
    }(kilit, ikinci, adim));
    saat.ilerlet(700);
    dondur();
    EXPECT_EQ(adim, 11);
    uzun.coz();
    dondur();
    EXPECT_EQ(adim, 111);
    // The late end of the first work must not free the lock, which now belongs to the second.
    EXPECT_TRUE(kilit.mesgul());
    ikinci.coz();
    dondur();
    EXPECT_FALSE(kilit.mesgul());
}

TEST(Gorev, cancelledTaskStartsNoWork)
{
    std::atomic<int> baslayan = 0;
    const auto is = [&baslayan] { ++baslayan; };
    const auto say = [](std::function<void()> f) -> Gorev<void> { co_return f(); };
    deneme::ElleSaat saat;
    SiraliKilit kilit(saat);
    GorevKapsami kapsam;
    {
        IsParcacigi parcacik;
        // Swallows its cancellation and then awaits the work, so the work is asked for by a task
        // that is already cancelled.
        const auto iptaldenSonra = [](Gorev<void> gorev) -> Gorev<void> {
            try {
                co_await Bekleyis<void>();
            } catch (const IptalEdildi&) {
            }
            co_await std::move(gorev);
        };
        kapsam.baslat(iptaldenSonra(arkaPlanda(is))).iptalEt();
        kapsam.baslat(iptaldenSonra(parcacik.calistir(is))).iptalEt();
        kapsam.baslat(iptaldenSonra(kilit.calistir(say(is)))).iptalEt();
        dondur();

        // In the thread's queue.
        std::promise<void> birak;
        // Keeps the thread busy, so the next job is cancelled while still queued. The empty job
        // after it shows that the queue has passed both, and that birak is no longer in use when
        // it is destroyed.
        parcacik.gonder([&birak] { birak.get_future().wait(); });
        kapsam.baslat(parcacik.calistir(is)).iptalEt();
        birak.set_value();
        bekle(parcacik.calistir([] {}));
    }
    // While the lock is being handed over.
    SeriKilit seri;
    auto tutamac = bekle(seri.al());
    QStringList sira;
    const auto bekleyen = kapsam.baslat(yazarakBekle(seri, {}, sira, u"geç"_s));
    // The lock is being handed to the waiting task, but the loop hasn't woken it. Cancelled now,
    // it must neither run nor keep the lock.
    tutamac.birak();
    bekleyen.iptalEt();
    dondur();
    // Work started in the pool after all would be counted before the check.
    QThreadPool::globalInstance()->waitForDone();
    EXPECT_EQ(baslayan, 0);
    EXPECT_TRUE(sira.isEmpty());
    EXPECT_FALSE(seri.mesgul());
}

TEST(Gorev, childThatDestroysTheOwnerKeepsItsParentsLocalsAndTheParentStops)
{
    for (const bool ayriBayrak : {false, true}) {
        auto ekran = std::make_unique<GorevKapsami>();
        const Bekleyis<void> yanit;
        QStringList iz;
        using Sahip = std::unique_ptr<GorevKapsami>;
        static constexpr auto cocuk = [](Bekleyis<void> y, Sahip& sahip, const QString& yerel,
                                         QStringList& i) -> Gorev<void> {
            co_await y;
            // This destroys the parent's owner while yerel is a local of the parent's frame, so
            // that frame has to last until the child is done. The parent must then stop at its
            // co_await, with or without iptalsiz around the child.
            sahip.reset();
            i << yerel;
        };
        ekran->baslat([](bool ayri, Bekleyis<void> y, Sahip& sahip, QStringList& i) -> Gorev<void> {
            const QString yerel = u"yerel"_s;
            auto gorev = cocuk(y, sahip, yerel, i);
            if (ayri)
                gorev = iptalsiz(std::move(gorev));
            co_await std::move(gorev);
            i << u"sahipsiz sürdü"_s;
        }(ayriBayrak, yanit, ekran, iz));
        yanit.coz();
        dondur();
        EXPECT_EQ(iz, QStringList{u"yerel"_s}) << ayriBayrak;
    }
}

TEST(Gorev, servedTaskLosesNeitherItsErrorNorItsCaller)
{
    int bildirilen = 0, canli = 0, sonuc = 0;
    gorevHatasiDinle([&bildirilen](const std::exception_ptr&) { ++bildirilen; });
    auto hizmet = std::make_unique<GorevKapsami>();
    const Bekleyis<int> yanit;
    // The temporary scope is destroyed at the end of the statement, and the caller with it. The
    // task runs on in hizmet, and as nobody is left to receive its error, the listener gets it
    // once.
    GorevKapsami().baslat(topla(hizmet->yurut(iptalsiz(yanitla(yanit, canli))), sonuc));
    yanit.hataVer(std::runtime_error("geç"));
    dondur();
    EXPECT_EQ(bildirilen, 1);

    GorevKapsami arayan;
    arayan.baslat(topla(hizmet->yurut(yanitla({}, canli)), sonuc));
    // The service goes while arayan waits for it. The waiting task has to end too, and that isn't
    // reported as an error.
    hizmet.reset();
    dondur();
    EXPECT_TRUE(arayan.bos());
    EXPECT_EQ(bildirilen, 1);

    const Bekleyis<int> kapanan;
    arayan.baslat(topla(iptalsiz(yanitla(kapanan, canli)), sonuc));
    kapanan.hataVer(std::runtime_error("kapandı"));
    anaDongude([&arayan] { arayan.birak(); });
    dondur();
    EXPECT_EQ(bildirilen, 1) << "whoever waited went before the error reached it";
    // The listener above refers to a local of this test, so it is replaced before the test ends.
    gorevHatasiDinle([](const std::exception_ptr&) {});
}

TEST(Gorev, ofTheTasksInABoxOnlyTheLatestRunsOnAndWhoeverWaitsWaitsForIt)
{
    // Neither an answer that was on its way nor cancellation wakes the older one: not even its handlers run.
    for (const bool hizmetten : {false, true}) {
        int canli = 0, sonuc = 0, hata = 0, biten = 0;
        GorevKapsami hizmet, bekleyenler;
        GorevKutusu kutu;
        const auto oku = [&](Bekleyis<int> yanit) {
            Gorev<int> soru =
                hizmetten ? hizmet.yurut(iptalsiz(yanitla(yanit, canli))) : yanitla(yanit, canli);
            // When the second question replaces the first, the answer 100 is already on its way.
            // It must be dropped without an exception, so sonuc ends as 1, not 101, and hata stays
            // 0.
            kutu.degistir([](Gorev<int> s, int& toplam, int& h) -> Gorev<void> {
                try {
                    toplam += co_await std::move(s);
                } catch (...) {
                    ++h;
                }
            }(std::move(soru), sonuc, hata));
            // One waiter starts per question. Replacing the first task wakes neither; both wake
            // when the box is empty, so biten goes from 0 to 2.
            bekleyenler.baslat([](GorevKutusu& k, int& b) -> Gorev<void> {
                co_await k.bosalinca();
                ++b;
            }(kutu, biten));
        };
        const Bekleyis<int> eski, yeni;
        oku(eski);
        eski.coz(100);
        oku(yeni);
        dondur();
        EXPECT_TRUE(kutu.dolu());
        EXPECT_EQ(biten, 0);
        yeni.coz(1);
        dondur();
        EXPECT_EQ(biten, 2);
        EXPECT_EQ(sonuc, 1) << hizmetten;
        EXPECT_EQ(hata, 0) << hizmetten;
        EXPECT_FALSE(kutu.dolu());
    }
}

TEST(Gorev, taskThatReplacesItselfAtItsStartLeavesTheNewOneInTheBox)
{
    int canli = 0, sonuc = 0;
    GorevKutusu kutu;
    kutu.degistir([](GorevKutusu& k, Gorev<void> yeni) -> Gorev<void> {
        // degistir runs here inside degistir, before the outer call has finished. The inner one
        // has to win, so the box holds the waiting task and iptal ends that one.
        co_return k.degistir(std::move(yeni));
    }(kutu, topla(yanitla({}, canli), sonuc)));
    EXPECT_TRUE(kutu.dolu());
    kutu.iptal();
    dondur();
    EXPECT_EQ(canli, 0);
}

TEST(Gorev, secondWaiterIsRefusedAndTheFirstIsAnswered)
{
    int canli = 0, sonuc = 0;
    GorevKapsami kapsam;
    const Bekleyis<int> yanit;
    kapsam.baslat(topla(yanitla(yanit, canli), sonuc));
    // A Bekleyis takes one waiter at a time. The second gets the error, and its failure must not
    // disturb the first, which still receives 7.
    EXPECT_THROW(bekle(yanitla(yanit, canli)), std::logic_error);
    yanit.coz(7);
    dondur();
    EXPECT_EQ(sonuc, 7);
}
