/*
 * Drives the application model in a preview environment, where example services stand for the real
 * ones and the clock is moved by hand. A test changes the services, publishes an event or calls
 * the model, lets the event loop turn, and then reads the model's values. Much of the model's work
 * runs in coroutines, so a value read before the loop has turned may still be the old one. The
 * tests of links and stored preferences partly do without the model.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Model/DerinBaglanti.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::ornekler;
using Senaryo = OnizlemeServisleri::Senaryo;

namespace {

// Building and starting are separate steps, so that a test can first put something into the
// preferences or the services and see what the model makes of it at its start.
class UygulamaModeliTesti : public testing::Test
{
protected:
    // Replaces the whole environment. The two plain pointers lead into it, so they are set again
    // here and are null before the first call.
    void kur(Senaryo senaryo)
    {
        onizleme = std::make_unique<OnizlemeOrtami>(senaryo, &saat);
        model = &onizleme->model;
        servisler = &onizleme->servisler;
    }
    void baslat(Senaryo senaryo = Senaryo::olagan)
    {
        kur(senaryo);
        onizleme->baslat();
        dondur();
    }
    // Publishes an event and lets the loop turn, so the model has taken it in when this returns.
    void yayinla(const UygulamaOlayi& olay)
    {
        servisler->yayinla(olay);
        dondur();
    }
    void ilerlet(qint64 ms)
    {
        // Work that was just begun must reach its wait before the clock moves, or the wait would
        // count from the later time. The second turn lets it go on.
        dondur();
        saat.ilerlet(ms);
        dondur();
    }

    // Declared before the environment, which keeps its address, and so destroyed after it.
    ElleSaat saat;
    std::unique_ptr<OnizlemeOrtami> onizleme;
    UygulamaModeli* model = nullptr;
    OnizlemeServisleri* servisler = nullptr;
};

// The sample account with its features replaced, for tests that depend on what an account may do.
HesapGorunumu hesapYap(const QSet<QString>& ozellikler, std::optional<HesapTuru> tur)
{
    auto hesap = OnizlemeServisleri::ornekHesap(tur);
    hesap.ozellikler = ozellikler;
    return hesap;
}

} // namespace

TEST_F(UygulamaModeliTesti, RememberedAccountIsShownWhileItReconnects)
{
    kur(Senaryo::ilkAcilis);
    const auto hesap = OnizlemeServisleri::ornekHesap();
    // Written before the start, since that is when the model reads the remembered account.
    onizleme->tercihler.sonHesapYaz(hesap);
    servisler->bilesenAyarla(Bilesen::hesap, BaglantiDurumu::baglaniyor);
    onizleme->baslat();
    dondur();
    EXPECT_EQ(*model->hesap, hesap);

    // From here on the account is confirmed by the service and no longer just remembered, so a
    // lost connection does not take it away.
    servisler->girisYap(hesap);
    servisler->bilesenAyarla(Bilesen::hesap, BaglantiDurumu::kopuk);
    dondur();
    EXPECT_EQ(*model->hesap, hesap) << "a confirmed account stays when its connection drops";
    // An event without an account means signed out. It also clears the stored copy, or the next
    // start would show the account again.
    yayinla(HesapDegisti{});
    EXPECT_FALSE(*model->hesap);
    EXPECT_FALSE(onizleme->tercihler.sonHesap());
}

TEST_F(UygulamaModeliTesti, AccountOfAComputerRemovedMeanwhileIsForgotten)
{
    kur(Senaryo::ilkAcilis);
    onizleme->tercihler.sonHesapYaz(OnizlemeServisleri::ornekHesap());
    servisler->bilesenAyarla(Bilesen::hesap, BaglantiDurumu::baglaniyor);
    onizleme->baslat();
    dondur();
    ASSERT_TRUE(*model->hesap);

    // Unlike in the test before, the account was never confirmed in this run, and the lost
    // connection comes with a demand to sign in again. Then both the shown and the stored account
    // go.
    servisler->bilesenAyarla(Bilesen::hesap, BaglantiDurumu::kopuk, u"Yeniden giriş yapın."_s);
    dondur();
    EXPECT_FALSE(*model->hesap);
    EXPECT_FALSE(onizleme->tercihler.sonHesap());
}

TEST_F(UygulamaModeliTesti, RecentOperationsGoWithTheAccount)
{
    baslat();
    ASSERT_FALSE(model->uyap->sonIslemler.isEmpty());
    // Emptied at the service without telling the model, which still holds what it read at the
    // start. The change of account has to bring the lists together.
    servisler->uyap.sonIslemler.clear();
    yayinla(HesapDegisti{});
    EXPECT_TRUE(model->uyap->sonIslemler.isEmpty());
}

TEST_F(UygulamaModeliTesti, AnErrorGoesWithItsPersonUnlessWorkOfHersWasLeftUndone)
{
    baslat();
    // An ordinary error belongs to the person who saw it and goes when she signs out. Work left
    // half done, reported below, must still be readable afterwards.
    model->hataIletisi.ata(u"Kart yok."_s);
    yayinla(HesapDegisti{});
    EXPECT_FALSE(*model->hataIletisi);
    yayinla(HesapDegisti{OnizlemeServisleri::ornekHesap()});
    yayinla(IslemYarimKaldi{u"Evrak gönderilmedi."_s});
    yayinla(HesapDegisti{});
    EXPECT_EQ(*model->hataIletisi, u"Evrak gönderilmedi."_s);
}

TEST_F(UygulamaModeliTesti, AccountThatLosesThePageMovesToTheFirst)
{
    baslat();
    // The new account has only the feature "uyap", which does not open this page, so the model may
    // not stay on it.
    model->secilenSayfa.ata(Sayfa::tebligatlar);
    yayinla(HesapDegisti{hesapYap({u"uyap"_s}, HesapTuru::avukat)});
    EXPECT_EQ(*model->secilenSayfa, Sayfa::durum);
}

TEST_F(UygulamaModeliTesti, ChangesAreToldOnceFromTheEventLoop)
{
    baslat();
    int haber = 0;
    QObject::connect(model, &UygulamaModeli::degisti, model, [&] { ++haber; });
    model->secilenSayfa.ata(Sayfa::uyap);
    model->hataIletisi.ata(u"Olmadı"_s);
    // Setting a value does not send the signal at once. Both changes are gathered and told
    // together when the loop turns.
    EXPECT_EQ(haber, 0);
    dondur();
    EXPECT_EQ(haber, 1);
    // The same value again is no change, so the count stays at 1.
    model->secilenSayfa.ata(Sayfa::uyap);
    dondur();
    EXPECT_EQ(haber, 1);
}

TEST_F(UygulamaModeliTesti, ABusyCardHoldsUpNoOtherState)
{
    baslat();
    // Keeps the card's answer open until bitti.coz() is called, as a card does that is busy with
    // something else.
    const auto bitti = servisler->kartMesgul.emplace();
    servisler->eimza.kartTakili = false;
    servisler->bilesenAyarla(Bilesen::eimza, BaglantiDurumu::kopuk);
    dondur();
    servisler->bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::kopuk);
    dondur();
    // The second change arrived although the first still waits for the card. If the model read one
    // state after the other, this would hang as well.
    EXPECT_EQ(model->bilesenDurumu(Bilesen::uyapAvukat).durum, BaglantiDurumu::kopuk);
    bitti.coz();
    dondur();
    // The card's state was not lost, only late: it arrives once the card answers.
    EXPECT_FALSE(model->eimza->kartTakili);
}

TEST_F(UygulamaModeliTesti, OneJobAtATimeForAComponent)
{
    baslat(Senaryo::kopuk);
    // Without a card the login must fail, which gives the error that the next lines look for.
    servisler->eimza.kartTakili = false;
    model->bilesenYenidenBaglan(Bilesen::uyapAvukat);
    dondur();
    EXPECT_EQ(*model->hataIletisi, (*model->uyapHatasi)->ileti) << "the status page has no place for it";
    model->hataIletisi.ata(std::nullopt);
    // On the page of the component itself the error has its own place, so the general message
    // stays empty this time.
    model->secilenSayfa.ata(Sayfa::uyap);
    model->bilesenYenidenBaglan(Bilesen::uyapAvukat);
    dondur();
    EXPECT_EQ((*model->uyapHatasi)->kod, HataKodlari::eimzaKartYok);
    EXPECT_FALSE(*model->hataIletisi);
    // A connection made in another way settles the old error too.
    servisler->bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::bagli);
    dondur();
    EXPECT_FALSE(*model->uyapHatasi) << "she has logged in in the portal's window";

    // A job that fails after its first suspension, so the error comes while the loop turns and not
    // from the call itself. The code is a parameter because one code is treated differently.
    const auto basarisiz = [](QString kod = u"X"_s) -> Gorev<void> {
        co_await iptalNoktasi();
        throw KovenarHatasi(kod, u"Bağlanılamadı."_s, 500);
    };
    EXPECT_TRUE(model->bilesenIsiCalistir(Bilesen::uets, basarisiz(u"GIRIS_IPTAL"_s)));
    dondur();
    EXPECT_FALSE(*model->hataIletisi) << "she has closed the log-in window herself";
    model->bilesenYenidenBaglan(Bilesen::uets);
    EXPECT_TRUE(model->mesgulBilesenler->contains(Bilesen::uets));
    // Reconnecting already occupies uets, so a second job is turned down with false. Another
    // component, rele, can take one at the same time.
    EXPECT_FALSE(model->bilesenIsiCalistir(Bilesen::uets, basarisiz()));
    EXPECT_TRUE(model->bilesenIsiCalistir(Bilesen::rele, basarisiz()));
    // Long enough for the sample reconnection to end as well, so no component is left busy.
    ilerlet(2000);
    EXPECT_EQ(*model->hataIletisi, u"Bağlanılamadı.");
    EXPECT_TRUE(model->mesgulBilesenler->isEmpty());
}

TEST_F(UygulamaModeliTesti, RememberingThePinIsProposedOnlyForItsOwnJob)
{
    baslat(Senaryo::kopuk);
    model->bilesenYenidenBaglan(Bilesen::uyapAvukat);
    dondur();
    // The reconnection still waits for its PIN. A wish to remember the PIN that comes meanwhile is
    // dropped, and must not mark the open question as its own.
    model->pinHatirlamaAyarla(true);
    EXPECT_FALSE(*model->pinHatirlaOnerisi) << "the job was dropped";

    // Cancelling ends the reconnection with its own error code. After that the same wish gets
    // through and its question offers to remember the PIN.
    model->pinIsteginiKapat(false);
    dondur();
    EXPECT_EQ((*model->uyapHatasi)->kod, HataKodlari::pinIptal);
    model->pinHatirlamaAyarla(true);
    dondur();
    EXPECT_TRUE(*model->pinHatirlaOnerisi);
    model->pinGonder(u"4821"_s, true);
    EXPECT_TRUE(*model->pinDogrulaniyor);
    // Two steps, because a wait that begins only when the first has ended counts from the moved
    // clock. One step of 2700 ms would not cover it.
    ilerlet(900);
    ilerlet(1800);
    EXPECT_FALSE(*model->pinHatirlaOnerisi);
    EXPECT_TRUE(model->eimza->pinHatirlaniyor);
}

TEST_F(UygulamaModeliTesti, APinKeptWhileConnectingShowsAtOnce)
{
    baslat(Senaryo::kopuk);
    model->bilesenYenidenBaglan(Bilesen::uyapAvukat);
    dondur();
    // Here the wish to remember comes with the PIN of a login, not as a job of its own. The model
    // has to show it without a further request.
    model->pinGonder(u"4821"_s, true);
    ilerlet(900);
    ilerlet(1800);
    EXPECT_TRUE(model->eimza->pinHatirlaniyor);
    // The newest operation stands first in the list.
    EXPECT_EQ(model->uyap->sonIslemler.constFirst().aciklama, u"Oturum açıldı · e-İmza ile");
}

TEST_F(UygulamaModeliTesti, OnlyLostConnectionsCanBeSwitchedOff)
{
    baslat();
    // The setting is off for the whole test. It holds back only the notification marked kopus; the
    // others below still appear.
    model->ayarlar.ata(UygulamaAyarlari{.bildirimler = false, .apiKoku = {}});
    yayinla(YerelBildirim{.baslik = u"Oturum düştü"_s, .kopus = true});
    EXPECT_TRUE(onizleme->bildirimler.gosterilenler.isEmpty());
    yayinla(YerelBildirim{.baslik = u"Yeni e-Tebligat"_s});
    EXPECT_EQ(onizleme->bildirimler.gosterilenler.size(), 1);
    onizleme->bildirimler.gosterilenler.clear();
    int oneGeldi = 0;
    // Returning false says that the question could not be brought before the person, so a
    // notification has to follow the attempt.
    model->soruyuGetir = [&] {
        ++oneGeldi;
        return false;
    };
    yayinla(PinIstegi{QUuid::createUuid(), u"Belge imzalamak için"_s, 0, {}});
    EXPECT_EQ(oneGeldi, 1);
    ASSERT_EQ(onizleme->bildirimler.gosterilenler.size(), 1);
    EXPECT_EQ(onizleme->bildirimler.gosterilenler[0].govde, u"Belge imzalamak için");
    // The question is closed from the other side, and the model must let go of it without an
    // answer.
    yayinla(PinKapandi());
    EXPECT_FALSE(*model->pinIstegi);
    yayinla(McpOnayIstegi{.id = u"ist_1"_s, .istemciAd = u"Asistan"_s});
    // The list was not cleared after the PIN question, so this is the second entry.
    ASSERT_EQ(onizleme->bildirimler.gosterilenler.size(), 2);
    EXPECT_EQ(onizleme->bildirimler.gosterilenler[1].baslik, u"Asistan Kovenar hesabınıza bağlanmak istiyor");
}

TEST_F(UygulamaModeliTesti, StepsAndPagesFollowTheAccount)
{
    using enum SihirbazAdimi;
    // One kind of account with what it should lead to: the wizard's steps, the pages that are
    // closed to it and the title of the connection group.
    struct Durum
    {
        std::optional<HesapGorunumu> hesap;
        QList<SihirbazAdimi> adimlar;
        QList<Sayfa> kapali;
        QString grup;
    };
    // Without an account no page in the list is closed, so all can be looked at. With both "uyap"
    // and "vatandas" the lawyer's way wins, as the third row shows.
    const QList<Durum> durumlar{
        {{}, {giris, uyap, yapayZeka, hazir}, {}, u"UYAP"_s},
        {hesapYap({u"vatandas"_s}, HesapTuru::vatandas),
         {giris, vatandas, yapayZeka, hazir},
         {Sayfa::uyap, Sayfa::eimza, Sayfa::tebligatlar, Sayfa::ortakImza},
         u"UYAP Vatandaş"_s},
        {hesapYap({u"uyap"_s, u"vatandas"_s}, HesapTuru::avukat),
         {giris, uyap, yapayZeka, hazir},
         {Sayfa::tebligatlar},
         u"UYAP"_s},
        {hesapYap({}, HesapTuru::hakim),
         {giris, yapayZeka, hazir},
         {Sayfa::uyap, Sayfa::eimza, Sayfa::tebligatlar, Sayfa::dosyalarim, Sayfa::ortakImza},
         u"Bağlantı"_s},
    };
    baslat(Senaryo::ilkAcilis);
    for (const auto& durum : durumlar) {
        // The account is set directly and the answers are read without turning the loop, so they
        // must follow from the current value.
        model->hesap.ata(durum.hesap);
        EXPECT_EQ(model->sihirbazAdimlari(), durum.adimlar);
        EXPECT_EQ(model->baglantiGrubuBasligi(), durum.grup);
        // Goes through each page, not only the listed ones, so a page opened by mistake is noticed
        // too. The page onayKutusu is expected closed in each row.
        for (const Sayfa sayfa : butunDegerler<Sayfa>())
            EXPECT_EQ(model->sayfaIzinliMi(sayfa),
                      sayfa != Sayfa::onayKutusu && !durum.kapali.contains(sayfa))
                << hamDeger(sayfa).toStdString();
    }
}

TEST_F(UygulamaModeliTesti, SkippedStepsAreRememberedUntilDone)
{
    baslat(Senaryo::ilkAcilis);
    EXPECT_TRUE(*model->sihirbazGorunur);
    // From giris to uyap, which is then skipped. Two more steps, past yapayZeka and hazir, finish
    // the wizard.
    model->sonrakiAdim();
    model->adimiAtla();
    EXPECT_EQ(*model->sihirbazAdimi, SihirbazAdimi::yapayZeka);
    EXPECT_TRUE(model->kurulumuAtlandiMi(Bilesen::uyapAvukat));
    model->sonrakiAdim();
    model->sonrakiAdim();
    EXPECT_FALSE(*model->sihirbazGorunur);
    EXPECT_TRUE(onizleme->tercihler.acikMi(TercihAnahtari::sihirbazTamamlandi));

    // One successful connection strikes the step from the skipped ones for good; switching the
    // component off again does not bring it back.
    servisler->bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::bagli);
    dondur();
    servisler->bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::kapali);
    dondur();
    EXPECT_TRUE(model->atlananGecerliAdimlar().isEmpty()) << "she has connected before";
    EXPECT_TRUE(onizleme->tercihler.atlananAdimlar().isEmpty());
}

TEST_F(UygulamaModeliTesti, CardOffersTheWayOut)
{
    using enum BilesenEylemi;
    baslat(Senaryo::kopuk);
    // Sets the state of one component and returns the action that its card then offers. No value
    // means that there is nothing to press, as while it is connecting.
    const auto eylem = [this](Bilesen b, BaglantiDurumu durum) {
        servisler->bilesenAyarla(b, durum);
        dondur();
        return model->bilesenEylemi(b);
    };
    EXPECT_EQ(eylem(Bilesen::uets, BaglantiDurumu::baglaniyor), std::nullopt);
    EXPECT_EQ(eylem(Bilesen::uyapAvukat, BaglantiDurumu::kopuk), yenidenBaglan);
    EXPECT_EQ(eylem(Bilesen::uyapAvukat, BaglantiDurumu::kapali), baglan);
    EXPECT_EQ(eylem(Bilesen::eimza, BaglantiDurumu::kapali), kartTak);
    // Nothing changed at uyapAvukat itself: it was told to connect a moment ago, but without a
    // card the first thing to do is to insert one.
    EXPECT_EQ(model->bilesenEylemi(Bilesen::uyapAvukat), kartTak);
    // A client that shares another's signature needs no card of its own, so the way out is a
    // different one.
    model->eimza.ata({.ortakIstemci = true});
    EXPECT_EQ(model->bilesenEylemi(Bilesen::uyapAvukat), ortakImza);
    yayinla(OzelDurumDegisti{OzelDurum{OzelDurum::Tur::baskaBilgisayardaEtkin, {}}});
    // The relay is connected and would need nothing, but another computer is the active one, and
    // that goes first.
    EXPECT_EQ(eylem(Bilesen::rele, BaglantiDurumu::bagli), etkinYap);
}

TEST_F(UygulamaModeliTesti, WhatStandsOnTheAccountLeadsToTheSignIn)
{
    baslat(Senaryo::ilkAcilis);
    for (const Bilesen bilesen : {Bilesen::hesap, Bilesen::rele, Bilesen::esitleme}) {
        // The round before has opened the wizard, so it is closed again for each component.
        model->sihirbazGorunur.ata(false);
        model->bilesenYenidenBaglan(bilesen);
        EXPECT_TRUE(*model->sihirbazGorunur);
        // No job may be started, since without an account it could only fail.
        EXPECT_TRUE(model->mesgulBilesenler->isEmpty());
    }
}

TEST_F(UygulamaModeliTesti, LinksSelectAndShowOnly)
{
    struct Durum
    {
        QString adres;
        std::optional<DerinBaglanti> beklenen;
    };
    const QString kimlik = u"ist_3f2b8c1e-0d4a"_s;
    // The scheme is accepted in capitals too. An unknown page name leads to the status page: links
    // say "tebligat", so "tebligatlar" is unknown. An id with a slash or a letter outside ASCII
    // (%C3%A7 is ç) is dropped and only the page opens. Another action or scheme gives nothing.
    const QList<Durum> durumlar{
        {u"KOVENAR://ac?sayfa=takvim"_s, Sayfa::takvim},
        {u"kovenar://ac?sayfa=tebligat"_s, Sayfa::tebligatlar},
        {u"kovenar://ac?sayfa=tebligatlar"_s, Sayfa::durum},
        {u"kovenar://ac"_s, Sayfa::durum},
        {u"kovenar://ac?sayfa=onay&taslak=a-1"_s, TaslakBaglantisi{u"a-1"_s}},
        {u"kovenar://ac?sayfa=onay&taslak=a/b"_s, Sayfa::onayKutusu},
        {u"kovenar://ac?sayfa=onay&taslak=%C3%A7"_s, Sayfa::onayKutusu},
        {u"kovenar://ac?sayfa=asistanlar&istek="_s + kimlik, OnayBaglantisi{kimlik}},
        {u"kovenar://ac?sayfa=asistanlar&istek=../x"_s, Sayfa::asistanlar},
        {u"kovenar:baglandi"_s, BaglandiBaglantisi()},
        {u"kovenar://baglandi"_s, BaglandiBaglantisi()},
        {u"kovenar://sil"_s, std::nullopt},
        {u"https://ac?sayfa=takvim"_s, std::nullopt},
    };
    for (const auto& durum : durumlar)
        EXPECT_EQ(derinBaglantiCoz(QUrl(durum.adres)), durum.beklenen) << durum.adres.toStdString();

    baslat();
    // The draft is only noted as wanted, and the page that can show it is selected.
    model->baglantiAc(QUrl(u"kovenar://ac?sayfa=onay&taslak=t-7"_s));
    EXPECT_EQ(*model->istenenTaslak, u"t-7");
    EXPECT_EQ(*model->secilenSayfa, Sayfa::udfEditoru);
    model->sihirbaziGoster(SihirbazAdimi::giris);
    model->baglantiAc(QUrl(u"kovenar://ac?sayfa=takvim"_s));
    EXPECT_EQ(*model->secilenSayfa, Sayfa::udfEditoru) << "nothing changes behind the wizard";
}

TEST_F(UygulamaModeliTesti, SigningOutOutlivesThePageThatAsked)
{
    baslat();
    {
        // The scope ends right after the call, like a page that is closed. Its own coroutine may
        // end with it, but the sign-out has to run to its end, or the account would stay stored.
        GorevKapsami sayfa;
        sayfa.baslat(model->cikisYap());
    }
    ilerlet(600);
    EXPECT_FALSE(*model->hesap);
    EXPECT_FALSE(onizleme->tercihler.sonHesap());
}

TEST(KullaniciTercihleriTesti, ForeignValuesCountAsMissing)
{
    QTemporaryDir klasor;
    const auto hesap = OnizlemeServisleri::ornekHesap();
    {
        KullaniciTercihleri yazan(klasor.path());
        // Of these seven entries three count as steps. Among the others are a word and a number of
        // 29 digits, too long for a 64-bit integer; they are passed over and do not spoil the rest
        // of the list.
        yazan.yaz(u"atlananAdimlar"_s,
                  QStringList{u"2"_s, u"0"_s, u"6"_s, u"4"_s, u"+5"_s, u"iki"_s, QString(29, u'2')});
        // Neither yes nor no, so the default handed to acikMi below applies.
        yazan.yaz(u"bildirimler"_s, u"belki"_s);
        yazan.sonHesapYaz(hesap);
    }
    KullaniciTercihleri okuyan(klasor.path());
    using enum SihirbazAdimi;
    EXPECT_EQ(okuyan.atlananAdimlar(), (QSet{uyap, yapayZeka, hazir}));
    EXPECT_TRUE(okuyan.acikMi(u"bildirimler"_s, true));
    EXPECT_EQ(okuyan.sonHesap(), hesap);
    // Valid JSON, but with a name alone it is no complete account, and counts as none instead of a
    // half-filled one.
    okuyan.yaz(u"sonHesap"_s, u"{\"ad\": \"Elif\"}"_s);
    EXPECT_FALSE(okuyan.sonHesap());
}
