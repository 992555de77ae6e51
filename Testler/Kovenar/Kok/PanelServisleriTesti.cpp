/*
 * Drives the panel services against a fake server and records in a list what they ask of the agent
 * core. The core must hear of a sign-in, deletion or change of account kind only when the server
 * has settled it. Several tests start a call in a scope that ends at once, as when the user leaves
 * the screen; the work must still be finished.
 */
#include "Kovenar/Kok/CekirdekPanelServisleri.h"

#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::bekle;
using deneme::dondur;

namespace {

class PanelServisleriTesti : public testing::Test
{
protected:
    PanelServisleriTesti() { ortam_.girisYapilmis(); }

    // Static, with the text taken by value: the coroutine then owns its copy and needs nothing
    // from the lambda that called it.
    static Gorev<void> yaz(QStringList* olaylar, QString olay)
    {
        olaylar->append(olay);
        co_return;
    }

    // Has to stand before servisler_, because members are built in the order of their declaration
    // and the clients below take its network, vault and identity.
    deneme::SunucuOrtami ortam_;
    bool hesapGitti_ = false;
    bool silmeBelirsiz_ = false;
    QStringList olaylar_; // what the agent core was asked for
    CekirdekPanelServisleri servisler_{
        altyapi::PanelIstemcisi(altyapi::PanelBaglantisi(ortam_.ag, ortam_.kasa)),
        altyapi::GirisIstemcisi(ortam_.ag, ortam_.kimlik, u"Masa"_s),
        {
            .oturumuUygula =
                [this](JSONDegeri yanit) { return yaz(&olaylar_, *yanit[u"belirtec"].metinDegeri()); },
            .hesabiYenile = [this] { return yaz(&olaylar_, u"yenile"_s); },
            .hesapGitti = [this]() -> Gorev<bool> { co_return hesapGitti_; },
            .hesapSilindi = [this] { return yaz(&olaylar_, u"cikis"_s); },
            .hesapSilmeBelirsiz = [this](bool b) { silmeBelirsiz_ = b; },
            .uyapBagliMi = [] { return true; },
        }};
};

} // namespace

TEST_F(PanelServisleriTesti, adoptsOnlyAFinishedSignIn)
{
    const QString giris = u"POST /uygulama/giris/eposta"_s;
    const JSONDegeri oturum = JSONDegeri::Nesne{{u"belirtec"_s, u"yeni"_s}, {u"cihazId"_s, 1}};
    // The two answers to the same path are given in turn: first a demand for verification, then a
    // session.
    ortam_.sunucu.yanitla(giris, 200, JSONDegeri::Nesne{{u"dogrulamaGerekli"_s, true}});
    ortam_.sunucu.yanitla(giris, 200, oturum);
    ortam_.sunucu.yanitla(u"POST /uygulama/kayit/dogrula"_s, 200, oturum);
    EXPECT_EQ(bekle(servisler_.epostaIleGirisYap(u"a@b.tr"_s, u"s"_s)),
              GirisSonucu(DogrulamaGerekli{u"a@b.tr"_s}));
    // A sign-in that still needs verification must not hand over a session.
    EXPECT_EQ(olaylar_, QStringList());

    EXPECT_TRUE(std::holds_alternative<GirisTamam>(bekle(servisler_.epostaIleGirisYap(u"a@b.tr"_s, u"s"_s))));
    bekle(servisler_.kayitDogrula(u"a@b.tr"_s, u"123456"_s));
    EXPECT_EQ(olaylar_, (QStringList{u"yeni"_s, u"yeni"_s}));

    // The user has gone to another page meanwhile.
    {
        GorevKapsami ekran;
        ekran.baslat(servisler_.kayitDogrula(u"a@b.tr"_s, u"123456"_s));
    }
    // The scope ended with the request under way, yet a third session is adopted: the server has
    // already granted it, so dropping it would lose a valid sign-in.
    EXPECT_TRUE(dondur([&] { return olaylar_.size() == 3; }));
}

TEST_F(PanelServisleriTesti, signsOutAfterTheAccountIsDeletedEvenWhenTheScreenHasGone)
{
    ortam_.sunucu.yanitla(u"POST /hesap/sil"_s, 403, nullptr);
    ortam_.sunucu.yanitla(u"POST /hesap/sil"_s, HTTPYaniti{204, {}, {}});
    EXPECT_EQ(deneme::hatasi(servisler_.hesabiSil(u"s"_s, u"SİL"_s)).httpDurum, 403);
    // A refused deletion leaves the user signed in.
    EXPECT_EQ(olaylar_, QStringList());

    {
        GorevKapsami ekran;
        ekran.baslat(servisler_.hesabiSil(u"s"_s, u"SİL"_s));
    }
    EXPECT_TRUE(dondur([&] { return !olaylar_.isEmpty(); }));
    EXPECT_EQ(olaylar_, QStringList{u"cikis"_s});
}

TEST_F(PanelServisleriTesti, finishesADeletionWhoseAnswerWasLostOnceTheAccountHasGone)
{
    // One answer for each of the three attempts below: a refusal, a gateway timeout and a rejected
    // session.
    for (const int durum : {403, 504, 401})
        ortam_.sunucu.yanitla(u"POST /hesap/sil"_s, durum, nullptr);
    const auto sil = [&] { return servisler_.hesabiSil(u"s"_s, u"SİL"_s); };
    // Set although the server refuses, to show that a plain 403 is passed on without regard to
    // this answer.
    hesapGitti_ = true;
    EXPECT_EQ(deneme::hatasi(sil()).httpDurum, 403) << "the server has refused it";
    EXPECT_FALSE(silmeBelirsiz_);
    hesapGitti_ = false;
    // After a 504 nobody knows whether the deletion took place. With the account still there, the
    // call reports an uncertain error and raises the flag, but does not sign out.
    EXPECT_TRUE(belirsizMi(deneme::hatasi(sil())));
    EXPECT_TRUE(silmeBelirsiz_);
    EXPECT_EQ(olaylar_, QStringList());
    // The 401 now fits an account that no longer exists, so the repeated attempt counts as done
    // and signs out instead of throwing.
    hesapGitti_ = true;
    bekle(sil());
    EXPECT_EQ(olaylar_, QStringList{u"cikis"_s});
}

TEST_F(PanelServisleriTesti, readsTheAccountAgainAfterItsKindHasChanged)
{
    ortam_.sunucu.yanitla(u"POST /hesap/tur"_s, HTTPYaniti{204, {}, {}});
    bekle(servisler_.hesapTuruDegistir(HesapTuru::hakim));
    EXPECT_EQ(olaylar_, QStringList{u"yenile"_s});
}

TEST_F(PanelServisleriTesti, finishesChangesWhoseScreenHasGone)
{
    {
        GorevKapsami ekran;
        ekran.baslat(servisler_.taslakSil(u"t1"_s));
        ekran.baslat(servisler_.esitlemeAyariKaydet(false));
    }
    // Both requests must arrive at the server although their scope ended right after they were
    // started.
    EXPECT_TRUE(dondur([&] { return ortam_.sunucu.istekler.size() == 2; }));
}
