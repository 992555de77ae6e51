/*
 * Runs a station and a colleague's computer in one process and checks what passes between them. A
 * client's call enters one of its ports, is carried by the fixture to the station's module, and
 * goes through the station's internal call to the station's own ports, where a double records it.
 * The fixture also plays the server: it issues tokens, notes the cloud switches in the order they
 * complete, and can hold back its next step. Both computers share one clock that is moved by hand.
 * The station is open from the start, but the two are paired only once eslestir is called.
 */
#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"

#include "Deneme/Sunucu/YetkiImzacisi.h"
#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Ortak/OrtakDurum.h"
#include "KovenarHizmetler/Ortak/OrtakIcCagri.h"
#include "KovenarHizmetler/Ortak/OrtakTasiyanImzaPortu.h"
#include "KovenarHizmetler/Ortak/OrtakTasiyanUyapPortu.h"
#include "KovenarHizmetler/Ortak/SiraliUyapPortu.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "Testler/Ciftler/Buro.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

namespace kovenar::hizmet {
namespace {

using namespace imza;
using deneme::bekle;
using deneme::dondur;
using deneme::hazir;
using Nesne = JSONDegeri::Nesne;

// A settings store in memory with two faults: dolu refuses writes and keeps the earlier content,
// while kilitli makes reads say that the store can't be reached, which is not the same as finding
// nothing.
struct Depo final : BellekOrtakAyarDeposu
{
    using BellekOrtakAyarDeposu::BellekOrtakAyarDeposu;
    bool dolu = false;
    bool kilitli = false;

    DepoOkuma oku() const override
    {
        return kilitli ? DepoOkuma::Durum::erisilemedi : BellekOrtakAyarDeposu::oku();
    }
    bool yaz(const QByteArray& veri) override { return !dolu && BellekOrtakAyarDeposu::yaz(veri); }
};

// A computer's own portal client and card.
struct Yerel final : UyapIstemciPortu, ImzaPortu
{
    QList<std::pair<IstekBaglami, JSONDegeri>> cagrilar;
    // While set, it is thrown at each recorded call.
    std::optional<KovenarHatasi> hata;
    QString tc = u"10000000146"_s;
    qint64 giris = 1;
    AkisYazari<BilesenOlayi> olaylar;
    int kapatilan = 0;

    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override
    {
        // Session queries are answered before anything is recorded, so that they don't disturb the
        // counts the tests rely on.
        if (baglam.yol == u"/uyap/session")
            co_return YerelYanit::tamam(json(R"({"status":"CONNECTED"})"));
        // Recorded before the error is thrown, so a failed call counts as one that arrived.
        cagrilar.append({baglam, govde});
        if (hata)
            throw KovenarHatasi(*hata);
        co_return YerelYanit::tamam(
            Nesne{{u"ok"_s, true}, {u"islem"_s, hamDeger(islem)}, {u"data"_s, Nesne{{u"success"_s, true}}}});
    }
    Gorev<YerelYanit> isle(ImzaIslemi, JSONDegeri, IstekBaglami) override
    {
        co_return YerelYanit::tamam(Nesne{});
    }
    Akis<BilesenOlayi> durumAkisi() override { return olaylar.akis(); }
    Gorev<void> oturumuKapat() override
    {
        ++kapatilan;
        co_return;
    }
    // Built anew from the fields at each call, so a test changes the session by setting tc or
    // raising giris.
    PortalOturumBilgisi oturum() const { return {BaglantiDurumu::bagli, giris, tc}; }
};

// What both computers have in common: the clock, the transport, the signer of the tokens and the
// rights a colleague currently has.
struct Dunya
{
    deneme::ElleSaat saat;
    HTTPIstemcisi http;
    DogrudanTasiyici tasiyici{http};
    deneme::YetkiImzacisi imzaci;
    JSONDegeri haklar = json(R"(["sorgu","imza","uzak"])");

    Gorev<QList<YetkiBelirteci::AcikAnahtar>> anahtarlar()
    {
        // The public half of the key that signs the tokens, for checking them.
        co_return QList<YetkiBelirteci::AcikAnahtar>{{imzaci.kid(), imzaci.acik()}};
    }
    // A token good for 300 seconds. The owner gets the right sahip, anybody else what haklar holds
    // now, so a later change of haklar does not touch tokens already issued. The signed end is in
    // whole seconds and the returned one in milliseconds: at 1'000'500 ms they are 1300 and
    // 1'300'500.
    OrtakBelirteci belirtec(const QString& kim)
    {
        const qint64 bitis = saat.simdiMs() + 300'000;
        const auto yetki = kim == u"sahip" ? json(R"(["sahip"])") : haklar;
        return {imzaci.belirtec({{u"tid"_s, u"buro"_s},
                                 {u"uid"_s, kim},
                                 {u"ad"_s, kim},
                                 {u"sahip"_s, u"sahip"_s},
                                 {u"yetki"_s, yetki},
                                 {u"exp"_s, bitis / 1000}}),
                double(bitis)};
    }
};

struct Bilgisayar
{
    // Giving the store from outside lets a test start a second computer on settings saved earlier.
    // The lambdas that ask yerel for its session do so when called, so changes a test makes later
    // are seen.
    explicit Bilgisayar(Dunya& d, std::shared_ptr<Depo> deposu = std::make_shared<Depo>())
        : depo(std::move(deposu))
        , modul(depo,
                {.icCagri = icCagri,
                 .kayit = kayit,
                 .baglantilar = {.anahtarCek = [&d](QString) { return d.anahtarlar(); },
                                 .saat = d.saat,
                                 .pinVar = [] { return true; },
                                 .uyapOturumu = [this] { return yerel.oturum(); },
                                 .arsivOnunMu = [](const QString&) { return hazir(std::optional(true)); },
                                 .kartSahibi = [] { return hazir(std::optional(u"DENİZ ÖRNEK"_s)); },
                                 .takiliKart = [] { return hazir(std::optional(u"1"_s)); },
                                 .kartTc = [this] { return hazir(yerel.oturum().sahip); },
                                 .uyapOkumaYolu = [](const QString&) { return false; }},
                 .duvarDenetle = [](QString) -> Gorev<MacGuvenlikDuvariDurumu> {
                     // An empty state, so that no firewall tool is run.
                     co_return MacGuvenlikDuvariDurumu();
                 }},
                {.saat = d.saat, .http = d.http, .tasiyici = d.tasiyici, .cihazAdi = u"Yan oda"_s})
        , uyap(yerel, modul, d.saat)
        , kart(yerel, modul, d.saat, []() -> Gorev<OrtakGirisImzasi> {
            // A fixed signature, so that no card is needed.
            co_return OrtakGirisImzasi{u"imza"_s, u"1"_s, {}};
        })
    {
        // Closes a circle: the module needs icCagri, the ports need the module, and icCagri needs
        // the ports, so the last link can be made only after all of them exist.
        icCagri.portlariAyarla(&uyap, &kart);
    }
    Gorev<YerelYanit> sor(ImzaIslemi islem, JSONDegeri govde = {})
    {
        return kart.isle(islem, govde, {.yol = hamDeger(islem)});
    }
    // Waits and hands out the body, refusals included, so a test can look at code. The answer must
    // have a body.
    JSONDegeri iste(ImzaIslemi islem, const JSONDegeri& govde = {})
    {
        return *bekle(sor(islem, govde)).govde;
    }
    // Sends a filing, the call the tests use for work that needs the right imza.
    Gorev<YerelYanit> yaz()
    {
        return uyap.isle(UyapIslemi::evrakGonder, Nesne{},
                         {.yontem = u"POST"_s, .yol = u"/uyap/evrak/gonder"_s});
    }

    // The order is the order of construction: the module refers to the members above it and the
    // ports to the module.
    const std::shared_ptr<Depo> depo;
    const std::shared_ptr<BellekOrtakKayit> kayit = std::make_shared<BellekOrtakKayit>();
    Yerel yerel;
    OrtakIcCagri icCagri;
    OrtakImzaModulu modul;
    OrtakTasiyanUyapPortu uyap;
    OrtakTasiyanImzaPortu kart;
};

// The test is the maker's server between the two.
class OrtakImzaModuluTesti : public testing::Test
{
protected:
    // Connects both computers to the methods below before the first call, then opens the station.
    // The token provider comes as a pair, one function to fetch a token and one to name the
    // present user.
    OrtakImzaModuluTesti()
    {
        sahip.modul.istasyon().bulutKaydediciAyarla(
            [this](QString, QString, bool acik) { return kaydet(acik); });
        meslektas.modul.istemci().bulutTasiyiciAyarla(
            [this](QString, QString yol, std::optional<QByteArray> govde, auto) { return tasi(yol, govde); });
        meslektas.modul.istemci().belirtecler.saglayiciAyarla(
            {[this](auto) { return belirtecGetir(); }, [this] { return kullanici; }});
        istasyon = sahip.iste(ImzaIslemi::ortakIstasyonAc, acilis())[u"istasyon"];
    }

    // Made at each use, because the token in it runs out as the clock is moved.
    JSONDegeri acilis()
    {
        return Nesne{{u"belirtec"_s, dunya.belirtec(u"sahip"_s).belirtec},
                     {u"api"_s, Ayarlar::varsayilanApiKoku}};
    }
    Gorev<void> kaydet(bool acik)
    {
        // Takes the delay away as it uses it, so it holds one step and those after it pass. The
        // switch is noted after the wait, so the list shows what completed, in that order.
        if (const auto gecikme = std::exchange(sunucuGecikir, std::nullopt))
            co_await *gecikme;
        sunucudakiler << acik;
    }
    Gorev<HttpYanit> tasi(QString yol, std::optional<QByteArray> govde)
    {
        if (const auto gecikme = std::exchange(sunucuGecikir, std::nullopt))
            co_await *gecikme;
        // Hands the request directly to the other computer's station; a missing body stays
        // missing.
        const auto yanit = co_await sahip.modul.istasyon().bulutIstegiIsle(
            yol, govde ? JSONDegeri::ayristir(*govde) : std::nullopt);
        co_return HttpYanit{yanit.durum, yanit.govde->veri()};
    }
    Gorev<OrtakBelirteci> belirtecGetir()
    {
        // Counted before the refusal below, so failed fetches are included.
        ++getirilen;
        if (dunya.haklar.dizi().isEmpty())
            throw KovenarHatasi(u"ORTAK_YETKI_YOK"_s, u"Yetki yok."_s, 403);
        OrtakBelirteci belirtec = dunya.belirtec(kullanici);
        // Moves the end that the client goes by and leaves the signed one as it is, just as a slow
        // clock would.
        belirtec.bitis += saatGeri;
        // The token is already made out for the user who asked, and a change of user during the
        // wait does not alter it.
        if (const auto gecikme = std::exchange(sunucuGecikir, std::nullopt))
            co_await *gecikme;
        co_return belirtec;
    }
    // The cloud is opened first because the pairing itself goes to the station's cloud address. A
    // fresh code is asked for each time. Returns the client's answer, which may be a refusal.
    JSONDegeri eslestir()
    {
        sahip.iste(ImzaIslemi::ortakIstasyonBulut, json(R"({"acik":true})"));
        return meslektas.iste(ImzaIslemi::ortakIstemciEslestir,
                              Nesne{{u"adres"_s, istasyon[u"bulutAdres"]},
                                    {u"kod"_s, sahip.iste(ImzaIslemi::ortakIstasyonEslesmeKodu)[u"kod"]}});
    }
    // Starts a call without waiting for its end and collects the body in yanitlar, in the order in
    // which calls finish. The coroutine gets everything as parameters and captures nothing: the
    // lambda object is gone after the statement, while parameters live on in the coroutine.
    GorevTutamaci baslat(Gorev<YerelYanit> gorev)
    {
        const auto tutamac = kapsam.baslat([](Gorev<YerelYanit> g, QList<JSONDegeri>& liste) -> Gorev<void> {
            const auto yanit = co_await std::move(g);
            liste << *yanit.govde;
        }(std::move(gorev), yanitlar));
        // Lets the call run as far as it can, so the caller finds it waiting or done.
        dondur();
        return tutamac;
    }
    // The user named in the station's latest record; there must be at least one.
    QString sonImzalayan() const { return metinYaDaBos(sahip.kayit->oku().last()[u"kullanici"]); }

    Dunya dunya;
    QString kullanici = u"ece"_s;
    int getirilen = 0;
    double saatGeri = 0; // how slow the colleague's clock is
    // Shared by kaydet, tasi and belirtecGetir: whichever runs first takes it.
    std::optional<Bekleyis<void>> sunucuGecikir;
    QList<bool> sunucudakiler;
    QList<JSONDegeri> yanitlar;
    JSONDegeri istasyon;
    Bilgisayar sahip{dunya};
    Bilgisayar meslektas{dunya};
    // Last, so that it is destroyed first, while the computers its tasks work with still exist.
    GorevKapsami kapsam;
};

TEST_F(OrtakImzaModuluTesti, aClientsCallRunsAtTheStationAndKeepsWhatItSaysOfItsOutcome)
{
    const auto durum = OrtakDurum::coz(eslestir());
    ASSERT_TRUE(durum.istemci);
    EXPECT_TRUE(durum.istemci->bagli && durum.istemci->bulut);
    EXPECT_EQ(durum.istemci->dogrulama, durum.dogrulama);

    // The query holds a space, a plus, an ampersand and a question mark: unescaped, x would arrive
    // as a parameter of its own. The body carries a PIN, which must not leave the computer.
    const IstekBaglami giden{.yontem = u"PUT"_s,
                             .yol = u"/uyap/dosya/ara"_s,
                             .sorgu = {{u"a"_s, u"1 + 2&x=?"_s}, {u"b"_s, {}}},
                             .kimlik = KimlikTuru::rele,
                             .arkaPlan = true};
    EXPECT_EQ(bekle(meslektas.uyap.isle(UyapIslemi::dosyaAra, json(R"({"x":1,"pin":"1234"})"), giden)).durum,
              200);
    ASSERT_EQ(sahip.yerel.cagrilar.size(), 1);
    // At the station the call is a POST from tarayici, whatever method and identity it had; path
    // and query are unchanged.
    EXPECT_EQ(sahip.yerel.cagrilar[0].first,
              (IstekBaglami{u"POST"_s, giden.yol, giden.sorgu, KimlikTuru::tarayici, true, {}, {}, true}));
    EXPECT_EQ(sahip.yerel.cagrilar[0].second, json(R"({"x":1})"));
    EXPECT_TRUE(meslektas.yerel.cagrilar.isEmpty());

    for (const auto& soz : {u"belirsiz"_s, u"gonderilmedi"_s}) {
        // The flag tells the client whether the work may have been done. It goes through as a
        // boolean although it was set as text, while the entry ic stays at the station.
        sahip.yerel.hata.emplace(u"X"_s, u"Olmadı."_s, 502,
                                 QMap<QString, QString>{{soz, u"true"_s}, {u"ic"_s, u"1"_s}});
        EXPECT_EQ(bekle(meslektas.yaz()), YerelYanit::hata(502, u"X"_s, u"Olmadı."_s, {{soz, true}}));
    }
    // What has come from another computer is not handed on.
    bekle(meslektas.icCagri.cagir(u"/uyap/dosya/ara"_s, u"POST"_s, {}, false));
    EXPECT_EQ(meslektas.yerel.cagrilar.size(), 1);
    // This operation is answered on the colleague's own computer even while it is paired.
    bekle(meslektas.uyap.isle(UyapIslemi::tarif, Nesne{}, {.yontem = u"POST"_s, .yol = u"/uyap/tarif"_s}));
    EXPECT_EQ(meslektas.yerel.cagrilar.last().first.yol, u"/uyap/tarif");
}

TEST_F(OrtakImzaModuluTesti, onlyTheUserReachesTheRoutesAndOnlyPortalAndCardAreOpenToClients)
{
    for (const IstekBaglami& baglam :
         {IstekBaglami{.kimlik = KimlikTuru::uygulama}, IstekBaglami{.kimlik = KimlikTuru::rele},
          IstekBaglami{.ortakIc = true}})
        EXPECT_EQ(bekle(sahip.kart.isle(ImzaIslemi::ortakDurum, {}, baglam)).durum, 403);
    // The user can't ask for the log-in signature directly either; the internal call below may,
    // and gets 200.
    EXPECT_EQ(bekle(sahip.sor(ImzaIslemi::ortakIcUyapGirisImza)).durum, 403);

    const QString giris = u"/ortak-ic/uyap-giris-imza"_s;
    // An empty query after the question mark does no harm. A method the portal route does not have
    // gives 404, a route outside portal and card gives 403.
    const std::tuple<QString, QString, int> haller[]{{u"POST"_s, giris, 200},
                                                     {u"GET"_s, u"/esign/detect?"_s, 200},
                                                     {u"DELETE"_s, u"/uyap/dosya/ara"_s, 404},
                                                     {u"GET"_s, u"/ortak/durum"_s, 403},
                                                     {u"GET"_s, u"/uets/status"_s, 403},
                                                     {u"POST"_s, u"/rele/belirtec"_s, 403}};
    for (const auto& [yontem, hedef, durum] : haller)
        EXPECT_EQ(bekle(sahip.icCagri.cagir(hedef, yontem, {}, false)).durum, durum) << qPrintable(hedef);
    // The same route that answered at the station is refused here, as this computer is not one.
    EXPECT_EQ(bekle(meslektas.icCagri.cagir(giris, u"POST"_s, {}, false)).durum, 403);

    // Neither station nor client yet: the line is empty, and what needs a pairing answers
    // ORTAK_MOD. So does a station that is asked to pair as a client.
    EXPECT_EQ(meslektas.iste(ImzaIslemi::ortakDurum)[u"mod"], u"kapali"_s);
    EXPECT_EQ(bekle(meslektas.kart.saglikAlanlari())[u"ortakImza"], json(R"({"mod":"kapali"})"));
    EXPECT_EQ(meslektas.iste(ImzaIslemi::ortakSira), json(R"({"aktif":null,"bekleyen":[],"uzunluk":0})"));
    EXPECT_EQ(meslektas.iste(ImzaIslemi::ortakSiraIptal)[u"code"], u"ORTAK_SIRADA_YOK"_s);
    EXPECT_EQ(meslektas.iste(ImzaIslemi::ortakUyapAc)[u"code"], u"ORTAK_MOD"_s);
    EXPECT_EQ(sahip.iste(ImzaIslemi::ortakIstemciEslestir)[u"code"], u"ORTAK_MOD"_s);
    EXPECT_EQ(istasyon[u"uyku"], json(R"({"etkin":true,"tutuluyor":false})"));
}

TEST_F(OrtakImzaModuluTesti, anAssistantSpendsNoMoneyThroughTheStation)
{
    eslestir();
    // The limit depends on who asks: the user in the browser may run takbis, the application and
    // the relay may not. In a batch one such kind is enough, so mernis with egm is refused
    // although mernis alone passes.
    const std::tuple<KimlikTuru, UyapIslemi, const char*, int> haller[]{
        {KimlikTuru::uygulama, UyapIslemi::malvarligiSorgula, R"({"tip":"takbis"})", 403},
        {KimlikTuru::rele, UyapIslemi::malvarligiToplu, R"({"tipler":["mernis","egm"]})", 403},
        {KimlikTuru::uygulama, UyapIslemi::malvarligiSorgula, R"({"tip":"mernis"})", 200},
        {KimlikTuru::tarayici, UyapIslemi::malvarligiSorgula, R"({"tip":"takbis"})", 200}};
    for (const auto& [kimlik, islem, govde, durum] : haller) {
        const IstekBaglami baglam{.yontem = u"POST"_s, .yol = hamDeger(islem), .kimlik = kimlik};
        EXPECT_EQ(bekle(meslektas.uyap.isle(islem, json(govde), baglam)).durum, durum) << govde;
    }
    // The two allowed calls; the refused ones did not reach the portal.
    EXPECT_EQ(sahip.yerel.cagrilar.size(), 2);
}

TEST_F(OrtakImzaModuluTesti, aJobThatLosesItsRightWhileItWaitsForThePortalsLineNeverStarts)
{
    eslestir();
    auto& sira = sahip.modul.uyapSirasi();
    auto& ist = sahip.modul.istasyon().istasyon();
    // Puts the station's portal calls in the module's line, so that they can be kept waiting
    // there.
    SiraliUyapPortu sirali(
        sahip.yerel, sira, [] { return true; }, [] { return Sahip(); }, [] { return PortalOturumBilgisi(); },
        [](KartPini pin, auto...) -> Gorev<KartPini> { co_return pin; });
    sahip.icCagri.portlariAyarla(&sirali, &sahip.kart);
    // Is not resolved in this test, so the job started with it holds the line and everything after
    // it has to wait.
    const Bekleyis<YerelYanit> uzunYukleme;
    baslat(sira.sirayla({}, [&] { return yanitiBekle(uzunYukleme); }));
    const auto bekleyenler = [&](std::size_t adet) {
        return dondur([&] { return sira.bekleyenSayisi() == adet; }, 30'000);
    };

    const auto giden = baslat(meslektas.yaz());
    ASSERT_TRUE(bekleyenler(1));
    // The cancellation has to travel from the client to the station and take the job out of the
    // line there.
    giden.iptalEt();
    ASSERT_TRUE(bekleyenler(0));
    ASSERT_TRUE(dondur([&] { return yanitlar.size() == 1; }, 30'000));
    EXPECT_TRUE(bayrak(yanitlar[0][u"gonderilmedi"])) << "so that the same filing may be repeated";

    // Copied now, because the last case needs it to remove the pairing. That case must stay last:
    // no later round could use the pairing.
    const QString cihaz = **meslektas.modul.istemci().eslesme;
    const std::pair<std::function<void()>, QString> haller[]{
        {[&] { dunya.saat.ilerlet(110'000); }, u"ORTAK_SIRA_SURE"_s},
        {[&] { ist.bulutAyarla(false, {}); }, u"ORTAK_BULUT_YOK"_s},
        {[&] { ist.istasyonKapat(false); }, u"ORTAK_KAPALI"_s},
        {[&] { ist.cihazKaldir(cihaz); }, u"ORTAK_ESLESME_GECERSIZ"_s}};
    for (const auto& [degistir, kod] : haller) {
        // An earlier round may have closed the station or its cloud, so both are opened again. The
        // pairing outlives that.
        sahip.iste(ImzaIslemi::ortakIstasyonAc, acilis());
        ist.bulutAyarla(true, {});
        yanitlar.clear();
        // Two jobs wait in each round, so that all who wait are shown to be told and not just the
        // first in line.
        baslat(meslektas.yaz());
        baslat(meslektas.uyap.isle(UyapIslemi::evrakImzala, Nesne{},
                                   {.yontem = u"POST"_s, .yol = u"/uyap/evrak/imzala"_s}));
        ASSERT_TRUE(bekleyenler(2));
        degistir();
        ASSERT_TRUE(dondur([&] { return yanitlar.size() == 2; }, 30'000)) << qPrintable(kod);
        for (const JSONDegeri& yanit : yanitlar) {
            EXPECT_EQ(metinYaDaBos(yanit[u"code"]), kod);
            EXPECT_TRUE(bayrak(yanit[u"gonderilmedi"]));
        }
    }
    EXPECT_EQ(sira.bekleyenSayisi(), 0u);
    // The refusals said nothing was sent, and here it is confirmed: no job reached the portal.
    EXPECT_TRUE(sahip.yerel.cagrilar.isEmpty());
}

TEST_F(OrtakImzaModuluTesti, nobodySignsUnderTheNameOfTheUserBefore)
{
    eslestir();
    bekle(meslektas.yaz());
    // A token lasts 300'000 ms and is replaced 30'000 before its end: at 269'999 the first one is
    // still used, at 270'000 a second is fetched.
    dunya.saat.ilerlet(269'999);
    bekle(meslektas.yaz());
    EXPECT_EQ(getirilen, 1);
    dunya.saat.ilerlet(1);
    bekle(meslektas.yaz());
    EXPECT_EQ(getirilen, 2);

    // No time passes, so the former user's token is still good, yet it must not be used for the
    // new one.
    kullanici = u"can"_s;
    bekle(meslektas.yaz());
    EXPECT_EQ(sonImzalayan(), u"can");

    // The user goes while a token is being fetched.
    dunya.saat.ilerlet(300'000);
    const Bekleyis<void> geldi;
    // The copy shares its state with geldi, so resolving geldi lets the fetch go on. The clock was
    // moved first, since a token still good would make a fetch needless.
    sunucuGecikir = geldi;
    baslat(meslektas.yaz());
    meslektas.modul.kisiAyrildi();
    geldi.coz();
    ASSERT_TRUE(dondur([&] { return !yanitlar.isEmpty(); }));
    EXPECT_TRUE(bayrak(yanitlar[0][u"gonderilmedi"]));
    // Three calls by the first user and one by the second; the fifth, whose user left, did not
    // arrive.
    EXPECT_EQ(sahip.yerel.cagrilar.size(), 4);
}

TEST_F(OrtakImzaModuluTesti, aTokenThatIsGoodOnlyByTheColleaguesSlowClockIsReplacedAndTheWorkDoneOnce)
{
    eslestir();
    // The client takes the token to be good for 700'000 ms, but it is signed for 300'000. After
    // 301'000 it still sends it, the station refuses, and the client fetches another and repeats
    // the call. That makes two fetches and two pieces of work, not three.
    saatGeri = 400'000;
    bekle(meslektas.yaz());
    dunya.saat.ilerlet(301'000);
    EXPECT_EQ(bekle(meslektas.yaz()).durum, 200);
    EXPECT_EQ(getirilen, 2);
    EXPECT_EQ(sahip.yerel.cagrilar.size(), 2);
}

TEST_F(OrtakImzaModuluTesti, aRightIsInForceAtTheNextCallAndTheOwnersCasesGoWithIt)
{
    eslestir();
    bool gizlendi = false, geldi = false;
    meslektas.modul.istemci().yetkiGidince = [&] { gizlendi = true; };
    meslektas.modul.istemci().yetkiGelince = [&] { geldi = true; };
    const auto oku = [&] {
        return bekle(meslektas.uyap.isle(UyapIslemi::dosyaAra, Nesne{},
                                         {.yontem = u"POST"_s, .yol = u"/uyap/dosya/ara"_s}));
    };
    dunya.haklar = json(R"(["sorgu","uzak"])");
    EXPECT_EQ(oku().durum, 200);
    EXPECT_EQ((*bekle(meslektas.yaz()).govde)[u"code"], u"ORTAK_YETKI"_s);
    // The clock has not moved, so the token without imza would still be good; the call passes
    // because a new one has been fetched.
    dunya.haklar = json(R"(["sorgu","imza","uzak"])");
    EXPECT_EQ(bekle(meslektas.yaz()).durum, 200);
    // Losing one right of several does not hide the owner's cases.
    EXPECT_FALSE(gizlendi);

    dunya.haklar = JSONDegeri::Dizi();
    // Past the token's end a new one must be fetched, and with no rights left the fetch itself is
    // refused. Then the cases are hidden and the station's identity is gone.
    dunya.saat.ilerlet(300'000);
    EXPECT_EQ(oku().durum, 403);
    EXPECT_TRUE(std::exchange(gizlendi, false));
    EXPECT_FALSE(bekle(meslektas.modul.istemci().istasyonKimligi(true)));
    dunya.haklar = json(R"(["sorgu","uzak"])");
    EXPECT_EQ(oku().durum, 200);
    EXPECT_TRUE(geldi);

    // Whichever hears first that the computer has lost its place.
    for (const bool cagri : {true, false}) {
        // Paired anew in each round, because the round before ended with the computer removed from
        // the station.
        eslestir();
        EXPECT_EQ(oku().durum, 200);
        gizlendi = false;
        sahip.modul.istasyon().istasyon().cihazKaldir(**meslektas.modul.istemci().eslesme);
        dunya.saat.ilerlet(5'000);
        if (cagri)
            EXPECT_EQ((*oku().govde)[u"code"], u"ORTAK_ESLESME_GECERSIZ"_s);
        else
            bekle(meslektas.modul.istemci().uzakDurum());
        EXPECT_TRUE(gizlendi) << cagri;
        EXPECT_FALSE(bekle(meslektas.modul.istemci().istasyonKimligi(true)));
    }
    gizlendi = false;
    meslektas.iste(ImzaIslemi::ortakIstemciAyril);
    EXPECT_TRUE(gizlendi);
}

TEST_F(OrtakImzaModuluTesti, theServerHearsTheCloudSwitchesInTheirOrderAndTheLastOneHolds)
{
    const auto cevir = [&](const char* govde) {
        baslat(sahip.sor(ImzaIslemi::ortakIstasyonBulut, json(govde)));
    };
    // Asks the station itself and not the list. It goes through tasi, which would take a waiting
    // delay, so it is called only when none is left.
    const auto bulutta = [&] { return bekle(tasi(u"/ortak/merhaba"_s, {})).durum == 200; };
    const auto geciktir = [&] { return sunucuGecikir.emplace(); };

    // Holds the first switch at the server. The second must wait behind it: if it overtook, the
    // server would end with the cloud open although the user closed it.
    const auto acma = geciktir();
    cevir(R"({"acik":true})");
    cevir(R"({"acik":false})");
    acma.coz();
    dondur();
    EXPECT_EQ(sunucudakiler, (QList{true, false}));
    EXPECT_FALSE(bulutta());

    cevir(R"({"acik":true})");
    const auto kapama = geciktir();
    cevir(R"({"acik":false})");
    // The station stops taking cloud calls at once, though the server has not yet confirmed the
    // closing.
    EXPECT_FALSE(bulutta());
    cevir(R"({"acik":true})");
    kapama.coz();
    dondur();
    // Leaves out the two entries checked above.
    EXPECT_EQ(sunucudakiler.mid(2), (QList{true, false, true}));
    EXPECT_TRUE(bulutta());

    sunucudakiler.clear();
    sahip.modul.hesapDegisti(u"baskasi"_s);
    sahip.modul.hesapDegisti(u"sahip"_s);
    sahip.iste(ImzaIslemi::ortakIstasyonKapat);
    dondur();
    // Going to another account and back and then closing leaves one opening and one closing at the
    // server, the closing last.
    EXPECT_EQ(sunucudakiler, (QList{true, false}));
}

TEST_F(OrtakImzaModuluTesti, theStationClosesWhenItsOwnerSignsOutAndOpensAgainForHerAlone)
{
    sahip.modul.hesapDegisti(u"sahip"_s);
    ASSERT_TRUE(sahip.modul.istasyonMu());
    sahip.modul.kisiAyrildi();
    EXPECT_FALSE(sahip.modul.istasyonMu());
    // Signing out closes the station but does not forget whose it was: another account does not
    // open it, and its owner's return does, without a new request to open.
    sahip.modul.hesapDegisti(u"baskasi"_s);
    EXPECT_FALSE(sahip.modul.istasyonMu());
    sahip.modul.hesapDegisti(u"sahip"_s);
    EXPECT_TRUE(sahip.modul.istasyonMu());
}

TEST_F(OrtakImzaModuluTesti, aComputerThatBecomesAStationWhileItPairsStaysOne)
{
    sahip.iste(ImzaIslemi::ortakIstasyonBulut, json(R"({"acik":true})"));
    const auto kod = sahip.iste(ImzaIslemi::ortakIstasyonEslesmeKodu)[u"kod"];
    // Set after the switch and the code, which would otherwise go first and might take the delay.
    // It is meant for the pairing request.
    const auto yolda = sunucuGecikir.emplace();
    baslat(meslektas.sor(ImzaIslemi::ortakIstemciEslestir,
                         Nesne{{u"adres"_s, istasyon[u"bulutAdres"]}, {u"kod"_s, kod}}));
    // The role changes while the pairing is under way. Its late answer must be turned down and not
    // make a client of the new station.
    meslektas.iste(ImzaIslemi::ortakIstasyonAc, acilis());
    yolda.coz();
    ASSERT_TRUE(dondur([&] { return !yanitlar.isEmpty(); }));
    EXPECT_EQ(yanitlar.first()[u"code"], u"ORTAK_MOD"_s);
    EXPECT_TRUE(meslektas.modul.istasyonMu());
}

TEST_F(OrtakImzaModuluTesti, aChangeThatCouldNotBeSavedIsInForceAndToldAsAFailure)
{
    // Writes fail from here on. Pairing and leaving both take effect in memory, and the error
    // tells that they were not stored.
    meslektas.depo->dolu = true;
    EXPECT_EQ(eslestir()[u"code"], u"AYAR_YAZILAMADI"_s);
    EXPECT_TRUE(meslektas.modul.istemciMi());
    EXPECT_EQ(meslektas.iste(ImzaIslemi::ortakIstemciAyril)[u"code"], u"AYAR_YAZILAMADI"_s);
    EXPECT_FALSE(meslektas.modul.istemciMi());

    sahip.depo->dolu = true;
    EXPECT_EQ(sahip.iste(ImzaIslemi::ortakIstasyonBulut, json(R"({"acik":false})"))[u"code"],
              u"AYAR_YAZILAMADI"_s);
    dondur();
    // The opening comes from eslestir. The closing reaches the server as well, although it could
    // not be saved.
    EXPECT_EQ(sunucudakiler, (QList{true, false}));
}

TEST_F(OrtakImzaModuluTesti, aPairingBehindALockedKeyringComesBackWhenItOpens)
{
    eslestir();
    // A copy of the saved pairing in a store that can't be read yet, as after a restart with the
    // keyring locked.
    const auto depo = std::make_shared<Depo>(meslektas.depo->oku().veri);
    depo->kilitli = true;
    Bilgisayar yeniden(dunya, depo);
    yeniden.modul.baslat();
    // Pairing is refused while the old settings are out of reach, as it would write over a pairing
    // nobody could read.
    EXPECT_EQ(yeniden.iste(ImzaIslemi::ortakIstemciEslestir)[u"code"], u"NO_DPAPI"_s);
    depo->kilitli = false;
    // The next query after unlocking finds the pairing; no second start is needed.
    EXPECT_EQ(yeniden.iste(ImzaIslemi::ortakDurum)[u"istemci"][u"istasyonId"], istasyon[u"id"]);
}

TEST_F(OrtakImzaModuluTesti, theStateIsTheStationsWhilePairedAndClosesBetweenTwoLawyers)
{
    auto akis = meslektas.uyap.durumAkisi();
    // Joins the states that have arrived since the last call into one text, a star marking those
    // that carry a detail. In this test the star sets the station's states apart from the
    // computer's own.
    const auto gelenler = [&] {
        dondur();
        // A client waits for its next poll, and nobody else for anything.
        EXPECT_TRUE(
            dondur([&] { return dunya.saat.bekleyenSayisi() == (meslektas.modul.istemciMi() ? 1 : 0); }));
        QStringList hepsi;
        while (const auto olay = deneme::hazirOlan(akis))
            hepsi << hamDeger(olay->durum) + (olay->ayrinti ? u"*"_s : QString());
        return hepsi.join(u' ');
    };
    meslektas.yerel.olaylar.yaz({Bilesen::uyapAvukat, BaglantiDurumu::bagli, {}, false});
    EXPECT_EQ(gelenler(), u"bagli");
    eslestir();
    // Between the own session and the station's there is a closing, so that the cases of one are
    // not taken for those of the other.
    EXPECT_EQ(gelenler(), u"kapali bagli*");
    EXPECT_EQ(meslektas.yerel.kapatilan, 1) << "nobody could end her own session from now on";
    dunya.saat.ilerlet(5'000);
    // A poll that finds nothing new reports nothing.
    EXPECT_EQ(gelenler(), u"");
    EXPECT_EQ(bekle(meslektas.modul.istemci().istasyonKimligi(true))->girdi, u"tc:10000000146");

    // The station's portal session now belongs to somebody else. The client shows it as closed,
    // and the identity falls back from the session's number to the station's owner.
    sahip.yerel.tc = u"baska"_s;
    dunya.saat.ilerlet(5'000);
    EXPECT_EQ(gelenler(), u"kapali") << "it is not the session of the station's holder";
    EXPECT_EQ(bekle(meslektas.modul.istemci().istasyonKimligi(true))->girdi, u"ortak:sahip");
    EXPECT_EQ(bekle(meslektas.uyap.saglikAlanlari(false))[u"uyap"][u"status"], u"DISCONNECTED"_s);
    sahip.yerel.tc = u"10000000146"_s;
    dunya.saat.ilerlet(5'000);
    EXPECT_EQ(gelenler(), u"bagli*");
    EXPECT_EQ(bekle(meslektas.kart.saglikAlanlari())[u"ortakImza"][u"sahipAd"], u"sahip"_s);

    // No poll sees the station closed, so the client has to tell from the session's holder and
    // log-in number that it is another one.
    sahip.iste(ImzaIslemi::ortakIstasyonKapat);
    sahip.yerel.tc = u"30000000014"_s;
    ++sahip.yerel.giris;
    sahip.iste(ImzaIslemi::ortakIstasyonAc, acilis());
    dunya.saat.ilerlet(5'000);
    EXPECT_EQ(gelenler(), u"kapali bagli*") << "between two polls it has become another holder's";
    ++sahip.yerel.giris;
    dunya.saat.ilerlet(5'000);
    EXPECT_EQ(gelenler(), u"kapali bagli*") << "her new log-in numbers the cases that are on the screen anew";

    meslektas.iste(ImzaIslemi::ortakIstemciAyril);
    // After leaving, the computer's own last state is shown again, without the star.
    EXPECT_EQ(gelenler(), u"kapali bagli");
}

} // namespace
} // namespace kovenar::hizmet
