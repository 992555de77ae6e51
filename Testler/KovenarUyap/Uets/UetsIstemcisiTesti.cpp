#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/Json.h"
#include "Testler/Ciftler/SiteOrtami.h"

#include <gtest/gtest.h>

namespace kovenar::uyap {
namespace {

using namespace deneme;
using enum UyapOturumDurumu;
using Ariza = SahteSite::Ariza;
const UyapJSON bos = UyapJSON::Nesne{};

// A card whose signatures are none.
struct Kart final : UetsImzaPortu, UetsKartOturumu, std::enable_shared_from_this<Kart>
{
    Gorev<std::shared_ptr<UetsKartOturumu>> kartOturumuAc(KartPini pin) override
    {
        if (pin.metin() != u"123456")
            throw KovenarHatasi(u"CKR_PIN_INCORRECT"_s, u"PIN yanlış."_s, 500);
        olanlar += "ac ";
        co_return shared_from_this();
    }
    QString tcKimlikNo() const override { return SahteSite::ornekKimlik; }
    Gorev<QByteArray> cadesImzala(QByteArray icerik) override
    {
        olanlar += "imzala ";
        if (suren)
            co_await *suren;
        co_return icerik;
    }
    Gorev<void> kapat() override
    {
        olanlar += "kapat";
        co_return;
    }

    std::string olanlar;
    std::optional<Bekleyis<void>> suren;
};

struct UetsIstemcisiTesti : ::testing::Test
{
    UetsIstemcisi& uets() { return o.modul->uets(); }
    void baglan(const QString& kimlik = SahteSite::ornekKimlik)
    {
        bekle(uets().girisPenceresiAc());
        o.penceredeGir(o.uets, uets(), kimlik);
        ASSERT_EQ(uets().durum(), bagli);
    }
    UyapYaniti kartla(const char* govde = R"({"pin":"123456"})")
    {
        return bekle(o.iste(u"/uets/login-eimza"_s, json(govde)));
    }
    void kartlaBasla()
    {
        kapsam.baslat([](UetsIstemcisiTesti* t) -> Gorev<void> {
            t->sonuc = co_await t->o.iste(u"/uets/login-eimza"_s, json(R"({"pin":"123456"})"));
        }(this));
    }

    const std::shared_ptr<Kart> kart = std::make_shared<Kart>();
    SiteOrtami o{kart};
    std::optional<UyapYaniti> sonuc;
    GorevKapsami kapsam;
};

TEST_F(UetsIstemcisiTesti, AWindowLogInIsJoinedAndEndsHiddenWithItsIdentityKnown)
{
    auto durumlar = uets().durumAkisi();
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(bekle(o.iste(u"/uets/connect"_s, bos)).govde, json(R"({"status":"CONNECTING"})"));
    EXPECT_EQ(o.web->oturumlar.size(), 1u);
    EXPECT_EQ(kartla(), (UyapYaniti{200, json(R"({"status":"CONNECTING","code":"UETS_MESGUL",
        "error":"UETS'e zaten bağlanılıyor; lütfen bekleyin."})")}));

    o.penceredeGir(o.uets, uets(), u"20000000046"_s);
    EXPECT_EQ(uets().girisTc(), u"20000000046"_s);
    EXPECT_FALSE(o.sayfa().gorunur);
    const auto liste = bekle(o.iste(u"/uets/messages"_s, json(R"({"sort":"a&b","count":2,"x":null})"))).govde;
    EXPECT_EQ(o.uets.istekler().back(), u"/messages?count=2&sort=a%26b"_s);
    EXPECT_EQ(liste[u"toplam"], UyapJSON(30));
    EXPECT_EQ(bekle(o.iste(u"/uets/unread"_s)).govde, json(R"({"okunmamis":2})"));

    EXPECT_EQ(bekle(o.iste(u"/uets/disconnect"_s, bos)).govde, json(R"({"status":"DISCONNECTED"})"));
    EXPECT_EQ(o.uets.kacKez(u"/logout"_s), 1);
    EXPECT_TRUE(o.sayfa().kapali);
    EXPECT_EQ(uets().girisTc(), std::nullopt);
    using B = BaglantiDurumu;
    for (const B beklenen : {B::kapali, B::baglaniyor, B::bagli, B::kapali})
        EXPECT_EQ(deneme::hazirOlan(durumlar), beklenen);
}

TEST_F(UetsIstemcisiTesti, AWindowThatIsLeftOnAForeignPageIsAskedNothingAndTimesOut)
{
    bekle(uets().girisPenceresiAc());
    ASSERT_TRUE(dondur([&] { return o.sayfa().adres.has_value(); }));
    o.sayfa().adres = QUrl(u"https://kapi.example/"_s);
    ASSERT_TRUE(o.ilerlet([&] { return uets().durum() == bagliDegil; }, 20'000));
    EXPECT_EQ(bekle(o.iste(u"/uets/status"_s)).govde[u"lastError"],
              UyapJSON(u"Giriş süresi doldu (6 dakika)."_s));
    EXPECT_TRUE(o.sayfa().istekler.empty());
    EXPECT_TRUE(o.sayfa().kapali);
}

TEST_F(UetsIstemcisiTesti, TheGuardSeesTheCardsErrorsAndTheCardIsClosedOnEveryWayOut)
{
    EXPECT_EQ(kartla(R"({"pin":"12"})").govde[u"code"], UyapJSON(u"NO_PIN"_s));
    EXPECT_TRUE(o.web->oturumlar.empty());
    EXPECT_EQ(kartla(R"({"pin":"9999"})").govde[u"lastError"], UyapJSON(u"PIN yanlış."_s));
    EXPECT_EQ(o.pinKoruma->gorulenHatalar.size(), 1u);

    const auto red = kartla();
    EXPECT_EQ(red.durum, 502);
    EXPECT_EQ(red.govde[u"error"], UyapJSON(u"İmza doğrulanamadı."_s));
    EXPECT_EQ(std::exchange(kart->olanlar, {}), "ac imzala kapat");

    o.uets.arizala(u"/login/challenge"_s, Ariza::asili);
    kartlaBasla();
    ASSERT_TRUE(dondur([&] { return o.uets.kacKez(u"/login/challenge"_s) == 2; }, 30'000));
    o.saat.ilerlet(240'000);
    ASSERT_TRUE(dondur([&] { return sonuc.has_value(); }));
    EXPECT_EQ(sonuc->durum, 504);
    EXPECT_EQ(kart->olanlar, "ac kapat");
    EXPECT_EQ(o.pinKoruma->gorulenHatalar.size(), 1u);
}

TEST_F(UetsIstemcisiTesti, ADisconnectLetsTheCardFinishAndSendsItsSignatureNowhere)
{
    kart->suren.emplace();
    kartlaBasla();
    ASSERT_TRUE(dondur([&] { return kart->olanlar == "ac imzala "; }, 30'000));
    bekle(uets().kes());
    dondur();
    EXPECT_EQ(sonuc.value().govde[u"code"], UyapJSON(u"GIRIS_IPTAL"_s));
    EXPECT_EQ(kart->olanlar, "ac imzala ");
    baglan();
    kart->suren->coz();
    dondur();
    EXPECT_EQ(kart->olanlar, "ac imzala kapat");
    EXPECT_EQ(o.uets.kacKez(u"/login/esign"_s), 0);
    EXPECT_EQ(uets().durum(), bagli);
}

TEST_F(UetsIstemcisiTesti, AnOpeningWithoutAClearAnswerIsUncertain)
{
    baglan();
    const QString yol = u"/messages/41030/open"_s;
    EXPECT_EQ(hatasi<UyapHatasi>(uets().tebligatAc(u"41030"_s, false)).kod, u"ONAY_GEREKLI"_s);
    EXPECT_EQ(hatasi<UyapHatasi>(uets().tebligatAc(u".."_s, true)).kod, u"GIRDI"_s);
    EXPECT_EQ(hatasi<UyapHatasi>(uets().tebligatAc(u"1/../41030"_s, true)).ileti, u"Tebligat bulunamadı."_s);
    int gonderilen = 0;
    for (const Ariza ariza :
         {Ariza::kopuk, Ariza::yarim, Ariza::gecitSuresi, Ariza::htmlSayfa, Ariza::bakim, Ariza::giriseAt}) {
        EXPECT_EQ(uets().durum(), bagli);
        o.uets.arizala(yol, ariza);
        EXPECT_EQ(hatasi<UyapHatasi>(uets().tebligatAc(u"41030"_s, true)).kod, u"BELIRSIZ"_s) << int(ariza);
        EXPECT_EQ(o.uets.kacKez(yol), ++gonderilen);
    }
    EXPECT_EQ(uets().durum(), suresiDoldu);

    baglan();
    o.uets.oturumlariBitir();
    EXPECT_EQ(hatasi<UyapHatasi>(uets().tebligatAc(u"41030"_s, true)).kod, u"UETS_OTURUM_YOK"_s)
        << "it was refused";
    EXPECT_EQ(uets().durum(), suresiDoldu);
}

TEST_F(UetsIstemcisiTesti, AWaitingOpeningNeverLeavesInTheNextPersonsSession)
{
    baglan();
    const Bekleyis<SayfaYaniti> yavas;
    o.sayfa().yanitla = [yavas](SayfaIstegi istek) {
        return [](Bekleyis<SayfaYaniti> yanit, bool cikis) -> Gorev<SayfaYaniti> {
            co_return cikis ? SayfaYaniti() : co_await yanit;
        }(yavas, istek.url.path().endsWith(u"/logout"));
    };
    auto okuma = kapsam.yurut(uets().mesajlar(bos));
    auto acma = kapsam.yurut(uets().tebligatAc(u"41030"_s, true));
    bekle(uets().kes());
    baglan(u"20000000046"_s);
    yavas.coz(SayfaYaniti{200, QUrl(o.uets.koken()), {}, "[]"});
    EXPECT_EQ(hatasi<UyapHatasi>(std::move(okuma)).kod, u"UETS_OTURUM_YOK"_s);
    EXPECT_EQ(hatasi<UyapHatasi>(std::move(acma)).kod, u"UETS_OTURUM_YOK"_s);
    EXPECT_EQ(o.uets.kacKez(u"/messages/41030/open"_s), 0);
    EXPECT_EQ(uets().durum(), bagli);
}

TEST_F(UetsIstemcisiTesti, ReadsFailAsWhatTheyAre)
{
    baglan();
    const QString parca = u"/messages/41028/parts/1"_s;
    EXPECT_EQ(bekle(uets().belgeIndir(u"41028"_s, {u"1"_s})).dosyaAdi, u"Tebligat zarfı.pdf"_s);
    o.uets.arizala(parca, Ariza::htmlSayfa);
    const UyapHatasi hata = hatasi<UyapHatasi>(uets().belgeIndir(u"41028"_s, {u"1"_s}));
    EXPECT_EQ(hata.kod, u"PORTAL_HATA"_s);
    EXPECT_TRUE(hata.ileti.contains("UETS"_L1) && !hata.ileti.contains("UYAP"_L1))
        << hata.ileti.toStdString();

    for (const auto& [ariza, durum] : {std::pair(Ariza::htmlSayfa, 502),
                                       {Ariza::reddet, 502},
                                       {Ariza::kopuk, 503},
                                       {Ariza::giriseAt, 409}}) {
        EXPECT_EQ(uets().durum(), bagli);
        o.uets.arizala(u"/messages"_s, ariza);
        EXPECT_EQ(bekle(o.iste(u"/uets/messages"_s, bos)).durum, durum);
    }
    EXPECT_EQ(uets().durum(), suresiDoldu);
    EXPECT_TRUE(o.sayfa().kapali);
}

} // namespace
} // namespace kovenar::uyap
