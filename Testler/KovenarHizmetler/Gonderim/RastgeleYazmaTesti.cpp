/*
 * Plays random filings and other portal writes against a simulated portal and compares what the
 * caller was told with what the portal counted. Gezinti owns the surroundings, one draft store and
 * two confirm-and-send services that share that store and one delaying port. A step draws a fault,
 * an event and the moment for it, runs one write, lets the background tasks finish and logs in
 * again if the session is gone. One generator, seeded per walk, feeds every draw, the port's
 * included, so a seed repeats its walk.
 */
#include "Deneme/Sunucu/TaslaklarBolumu.h"
#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"
#include "KovenarHizmetler/Gonderim/OnayGonderimi.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Json.h"
#include "Testler/Ciftler/PortalOrtami.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include <random>

// Walks at random over writes, with log-outs, sleeps, a second computer and a rude portal between the
// confirmation and the sending. What the portal has got is what was confirmed, at most once, and what was
// told is true.
namespace kovenar::hizmet {
namespace {

using namespace deneme;
using Ariza = SahtePortal::Ariza;

const QString kalemYolu = SahteKalem::yol;

// Whoever asks may have to wait: for the PIN, or behind others.
struct BekletenPort final : UyapIstemciPortu
{
    BekletenPort(UyapIstemciPortu& port, const uyap::UyapAvukatIstemcisi& a, SaatPortu& s, std::mt19937& z)
        : ic(port)
        , avukat(a)
        , saat(s)
        , zar(z)
    {}
    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override
    {
        // zar() % 2 is 0 or 1, so about half of these calls wait 40 seconds and the others ask for
        // no delay.
        if (islem == UyapIslemi::evrakImzala || islem == UyapIslemi::evrakGonder)
            co_await saat.bekle(zar() % 2 * bekletmeMs);
        const auto yanit = co_await ic.isle(islem, govde, std::move(baglam));
        // The mark is compared after the answer: had a log-in during the wait changed the session
        // while the old body still went through, the two would differ.
        if (islem == UyapIslemi::evrakGonder && yazmaHukmu(yanit) == YazmaHukmu::yapildi)
            EXPECT_EQ(govde[u"oturum"], JSONDegeri(avukat.oturumImi())) << "found in another session";
        co_return yanit;
    }

    UyapIstemciPortu& ic;
    const uyap::UyapAvukatIstemcisi& avukat;
    SaatPortu& saat;
    std::mt19937& zar;
    // Long enough for a log-in, too short to end a filing.
    static constexpr qint64 bekletmeMs = 40'000;
};

class Gezinti
{
public:
    explicit Gezinti(unsigned tohum)
        : zar_(tohum)
    {
        ortam.portal.kalem.denetimsiz = true;
        ortam.portal.huylar.yeniNumaralar = true;
        ortam.baglan();
    }

    // adim() casts a drawn 0, 1 or 2 to this, so the values must stay without gaps and match the
    // sec(3) there.
    enum class Olay { giris, cikis, uyku };

    // A filing of a draft under which this happens just before it leaves.
    void sonAndaGonder(Olay olay)
    {
        olay_ = olay;
        // araya() lets six reports of progress pass and acts on the seventh: the counter reads 6
        // down to 1, then 0, and is left at -1. A filing that is refused or ends earlier leaves it
        // at 0 or more, and the check below fails.
        olayaKalan_ = 6;
        taslakGonder();
        EXPECT_LT(olayaKalan_, 0) << "nothing happened";
        ortam.calistir(olaylar_.bosalinca());
    }
    qsizetype alinanSayisi() const { return ortam.portal.kalem.alinanlar.size(); }

    void adim()
    {
        // Only drawn here; each write hands the fault to the portal with boz() just before it
        // sends, so the look-ups for a confirmation don't meet it.
        portalBozulur();
        olay_ = Olay(sec(3));
        // 0 to 6, so the event comes with the first to seventh report of progress, or not at all
        // if there are fewer. baskaYazma() reports nothing and has no event.
        olayaKalan_ = sec(7);
        switch (sec(3)) {
        case 0:
            taslakGonder();
            break;
        case 1:
            yerelGonder();
            break;
        default:
            baskaYazma();
        }
        ortam.calistir(olaylar_.bosalinca());
        if (ortam.modul->avukat().durum() != UyapOturumDurumu::bagli)
            yenidenGir();
    }

private:
    enum class Haber { gitti, belirsiz, gitmedi };

    int sec(int adet) { return int(zar_() % unsigned(adet)); }

    void portalBozulur()
    {
        constexpr Ariza hepsi[] = {Ariza::yavas,    Ariza::giriseAt,    Ariza::htmlSayfa,   Ariza::oturumYok,
                                   Ariza::yetkisiz, Ariza::kopuk,       Ariza::yarim,       Ariza::kota,
                                   Ariza::bakim,    Ariza::gecitSuresi, Ariza::gecitHatasi, Ariza::icHata,
                                   Ariza::bosYanit};
        // About one step in three gets a fault. The others must clear the last one, because
        // baskaYazma() also judges its answer by bozuk_.
        if (sec(3) == 0)
            bozuk_ = hepsi[sec(std::size(hepsi))];
        else
            bozuk_.reset();
    }
    void boz(const QString& yol)
    {
        if (bozuk_)
            ortam.portal.arizala(yol, *bozuk_);
    }

    void yenidenGir() { ortam.calistir(ortam.modul->avukat().eimzaIleGiris(elle(ortam.eimza->dogruPin))); }
    // Between two steps of a filing something happens, once.
    void araya()
    {
        if (olayaKalan_-- != 0)
            return;
        switch (olay_) {
        case Olay::giris:
            // The callback can't wait, so the log-in runs as a task beside the filing. The walk is
            // a parameter and not a capture: the lambda is gone after this statement, while
            // parameters live on in the coroutine.
            olaylar_.baslat([](Gezinti& g) -> Gorev<void> {
                co_await g.ortam.modul->avukat().eimzaIleGiris(elle(g.ortam.eimza->dogruPin));
            }(*this));
            break;
        case Olay::cikis:
            olaylar_.baslat([](Gezinti& g) -> Gorev<void> { co_await g.ortam.modul->avukat().kes(); }(*this));
            break;
        case Olay::uyku:
            // Eleven minutes in one jump take a filing under way past the silence that
            // baskaBilgisayardan() looks for.
            ortam.saat.ilerlet(660'000);
            break;
        }
    }

    Taslak yeniTaslak()
    {
        Taslak taslak = TaslaklarBolumu::beyanDilekcesi();
        // alinan() finds a filing by this title, so no two drafts of a walk may share one.
        taslak.baslik = u"Evrak %1"_s.arg(++sonNo_);
        if (sec(2)) {
            taslak.dosya.birim = u"Ankara 12. İş Mahkemesi"_s;
            taslak.dosya.dosyaNo = u"2025/77"_s;
        }
        return taslak;
    }
    // What the registry has of it.
    int alinan(const Taslak& taslak) const
    {
        int adet = 0;
        for (const auto& evrak : ortam.portal.kalem.alinanlar) {
            if (evrak.dosyalar.value(0).ad != taslak.baslik + u".udf"_s)
                continue;
            ++adet;
            EXPECT_EQ(evrak.dosyaNo.toStdString(), taslak.dosya.dosyaNo.toStdString())
                << "another case got it";
        }
        return adet;
    }
    // After gitti exactly one filing must be there, after gitmedi none. belirsiz claims nothing,
    // so only the upper limit holds.
    void sozDogruMu(const Taslak& taslak, Haber haber, int enCok)
    {
        const int adet = alinan(taslak);
        EXPECT_LE(adet, enCok);
        if (haber != Haber::belirsiz)
            EXPECT_EQ(adet, int(haber == Haber::gitti));
    }
    Haber sonu(Gorev<GonderimSonucu> gonderim)
    {
        try {
            const bool gitti = ortam.calistir(std::move(gonderim)).sonuc == GonderimSonucu::Tur::gonderildi;
            return gitti ? Haber::gitti : Haber::belirsiz;
        } catch (const std::exception&) {
            return Haber::gitmedi;
        }
    }
    std::optional<GonderimOnayi> onayla(OnayGonderimi& bilgisayar, const Taslak& taslak)
    {
        try {
            GonderimOnayi onay{ortam.calistir(bilgisayar.gonderimHedefiBul(taslak.dosya)).dosya};
            const auto onceki =
                ortam.calistir(bilgisayar.mukerrerBul(onay.dosya.birimAdi, onay.dosya.dosyaNo, u"101"_s));
            if (onceki)
                onay.mukerrer = onceki->kimlik;
            return onay;
        } catch (const std::exception&) {
            return std::nullopt;
        }
    }

    void yerelGonder()
    {
        const Taslak taslak = yeniTaslak();
        const auto onay = onayla(hizmet_, taslak);
        if (!onay)
            return;
        boz(kalemYolu);
        sozDogruMu(taslak,
                   sonu(hizmet_.yerelBelgeGonder("<template/>", taslak.baslik, taslak.dosya, u"101"_s, *onay,
                                                 [this](const QString&) { araya(); })),
                   1);
    }

    void taslakGonder()
    {
        Taslak taslak = yeniTaslak();
        taslak.durum = TaslakDurumu::onaylandi;
        taslak = defter_.ekle(taslak);
        const auto onay = onayla(hizmet_, taslak);
        if (!onay)
            return;
        boz(kalemYolu);
        // araya() comes first: after a sleep the same report already sees a silent filing, and the
        // second computer can step in at once.
        const Haber ilk = sonu(hizmet_.gonder(taslak, *onay, [&](const QString&) {
            araya();
            baskaBilgisayardan(taslak);
        }));
        ortam.calistir(olaylar_.bosalinca());
        if (!digeri_)
            return sozDogruMu(taslak, ilk, 1);
        // Of two computers at most one has filed it.
        const Haber ikinci = *std::exchange(digeri_, {});
        EXPECT_LE(alinan(taslak), 1);
        EXPECT_FALSE(ilk == Haber::gitti && ikinci == Haber::gitti);
    }
    // A filing that has been silent for ten minutes, and that the portal has not: she settles it, and files
    // from another computer.
    void baskaBilgisayardan(const Taslak& taslak)
    {
        // The stored state counts, not the copy from before the sending. guncelleme is read only
        // for a draft in gonderiliyor, where it must be set.
        const Taslak guncel = defter_.ayrinti(taslak.id).taslak;
        const bool takildi = guncel.durum == TaslakDurumu::gonderiliyor &&
                             ortam.saat.simdiMs() - *guncel.guncelleme > gonderimTakilmaMs;
        // She acts once per filing, and not when the registry has the document, since her decision
        // gitmedi would then be untrue.
        if (!takildi || digeri_ || alinan(taslak) > 0)
            return;
        // Set before the task starts: further reports find it taken, and it remains the outcome if
        // the look-up or the sending throws.
        digeri_ = Haber::gitmedi;
        olaylar_.baslat([](Gezinti& g, Taslak t) -> Gorev<void> {
            const Taslak acik =
                g.defter_.kararYaz(t.id, {}, BelirsizKarar::gitmedi, t.onaySha256.value_or(QString()), {});
            try {
                const GonderimOnayi onay{(co_await g.oteki_.gonderimHedefiBul(t.dosya)).dosya};
                const auto sonuc = co_await g.oteki_.gonder(acik, onay, [](const QString&) {});
                g.digeri_ = sonuc.sonuc == GonderimSonucu::Tur::gonderildi ? Haber::gitti : Haber::belirsiz;
            } catch (const std::exception&) {
            }
        }(*this, taslak));
    }

    // Payments, distribution, paid queries, and what the pass-through posts.
    void baskaYazma()
    {
        const struct
        {
            UyapIslemi islem;
            const char* govde;
            QString yol;
        } yazmalar[] = {
            {UyapIslemi::yazmaTevzi, R"({"onay":true,"tevziForm":{"a":1}})", u"/icra_tevzi_brd.ajx"_s},
            {UyapIslemi::malvarligiSorgula, R"({"tip":"egm","kisiKurumId":4})",
             u"/borclu_egm_sorgula_brd.ajx"_s},
            {UyapIslemi::fetch, R"({"path":"/evrakSil.ajx","method":"POST"})", u"/evrakSil.ajx"_s},
        };
        const auto& y = yazmalar[sec(std::size(yazmalar))];
        const int once = ortam.portal.kacKez(y.yol);
        boz(y.yol);
        const YerelYanit yanit =
            ortam.calistir(port_.isle(y.islem, json(y.govde), kaynakBaglami(u"POST"_s, hamDeger(y.islem))));
        const int gorulen = ortam.portal.kacKez(y.yol) - once;
        const YazmaHukmu hukum = yazmaHukmu(yanit);
        EXPECT_LE(gorulen, 1);
        if (hukum == YazmaHukmu::gonderilmedi)
            EXPECT_EQ(gorulen, 0);
        if (hukum == YazmaHukmu::yapildi)
            EXPECT_EQ(gorulen, 1);
        // After these faults a request that arrived must be judged belirsiz, as nobody can tell
        // whether it took effect.
        if (bozuk_ == Ariza::kopuk || bozuk_ == Ariza::yarim || bozuk_ == Ariza::gecitSuresi)
            EXPECT_TRUE(hukum == YazmaHukmu::belirsiz || gorulen == 0) << yanit.govde->veri().constData();
    }

    // The order matters: ortam comes first because members below are built from it, and olaylar_
    // comes last so that it is destroyed first, while what its tasks refer to still exists.
    PortalOrtami ortam;
    QTemporaryDir klasor_, otekiKlasor_;
    std::mt19937 zar_;
    UyapAvukatBaglayicisi portal_{ortam.modul};
    BekletenPort port_{portal_, ortam.modul->avukat(), ortam.saat, zar_};
    TaslakDefteri defter_{ortam.saat, {}};
    // Both services use the same drafts and port, but each has a folder of its own, as two
    // computers would.
    OnayGonderimi hizmet_{{defter_, port_, {nullptr, nullptr}, ortam.saat, klasor_.path(), u"1"_s}};
    OnayGonderimi oteki_{{defter_, port_, {nullptr, nullptr}, ortam.saat, otekiKlasor_.path(), u"1"_s}};
    std::optional<Ariza> bozuk_;
    std::optional<Haber> digeri_;
    Olay olay_ = Olay::giris;
    int olayaKalan_ = 0;
    int sonNo_ = 0;
    GorevKapsami olaylar_;
};

TEST(RastgeleYazma, WhatThePortalGetsIsWhatWasConfirmedAndWhatIsToldIsTrue)
{
    for (unsigned tohum = 1; tohum <= 3; ++tohum) {
        Gezinti gezinti(tohum);
        // The walk ends at the first failure, since later steps would build on it; the trace gives
        // the seed and step to repeat.
        for (int adim = 0; adim < 20 && !testing::Test::HasFailure(); ++adim) {
            SCOPED_TRACE("seed " + std::to_string(tohum) + ", step " + std::to_string(adim));
            gezinti.adim();
        }
    }
}

// Whether or not somebody waits before the portal: a log-in that has ended meanwhile, and a second computer.
TEST(RastgeleYazma, WhatIsOvertakenJustBeforeItLeavesStays)
{
    for (unsigned tohum = 1; tohum <= 2; ++tohum) {
        SCOPED_TRACE(tohum);
        Gezinti gezinti(tohum);
        gezinti.sonAndaGonder(Gezinti::Olay::uyku);
        EXPECT_EQ(gezinti.alinanSayisi(), 1) << "the second computer's alone";
        // The new log-in overtakes a second draft, which must not arrive, so the count stays at
        // the one from before.
        gezinti.sonAndaGonder(Gezinti::Olay::giris);
        EXPECT_EQ(gezinti.alinanSayisi(), 1);
    }
}

} // namespace
} // namespace kovenar::hizmet
