/*
 * Runs the agent through the account states against scripted HTTP answers and a fake relay:
 * sign-in by code, sign-out from either side, displacement by another computer and a required
 * update. The constructor queues the pairing answers before the agent starts. The tests then send
 * relay frames or replace an answer, wait for the resulting state, and only then read the special
 * state, the component state and the local endpoints. Waiting comes first because those states
 * follow the relay or the account answer asynchronously.
 */
#include "AjanTesti.h"

using namespace kovenar;
using deneme::bekle;
using Tur = hizmet::OzelDurum::Tur;

namespace {

class HesapTesti : public AjanTesti
{
protected:
    HesapTesti()
    {
        uretici.http.yanitla(u"POST /uygulama/baglan/baslat"_s, 200,
                             JSONDegeri::oku(R"({"istek":"i","kullaniciKodu":"AB12","aralikSn":1,
                                                 "dogrulamaUrl":"https://panel.deneme.example/baglan"})"));
        // Two answers for one path, used in order: the first poll finds the code unconfirmed, the
        // second gets the session. The sign-in test therefore counts two polls.
        uretici.http.yanitla(u"POST /uygulama/baglan/al"_s, 428, JSONDegeri::oku(R"({"kod":"BEKLIYOR"})"));
        uretici.http.yanitla(u"POST /uygulama/baglan/al"_s, 200, oturum);
    }
    // Applies the session directly, without the code exchange, so that one test can sign in
    // repeatedly. It also checks that a special state left by the previous sign-out is gone.
    void oturumAc()
    {
        bekle(ajan->cekirdek().oturumuUygula(oturum));
        EXPECT_TRUE(releBekle(ReleDurumu::bagli));
        EXPECT_FALSE(ozelDurum());
        EXPECT_EQ(durum(Bilesen::hesap).durum, BaglantiDurumu::bagli);
    }
    void kapat(const QString& kod)
    {
        uretici.rele.gonder(JSONDegeri::Nesne{{u"t"_s, u"kapat"_s}, {u"neden"_s, u"x"_s}, {u"kod"_s, kod}});
    }
    bool girisli() const
    {
        return iste(u"/health?probe=0"_s).govde[u"hesap"][u"bagli"].mantiksalDegeri().value();
    }

    // Members are initialised before the constructor body runs, so the body can already queue this
    // as an answer.
    const JSONDegeri oturum =
        JSONDegeri::oku(R"({"cihazId":"c","belirtec":"yeni-belirtec-1","kullanici":{"id":"k1"}})");
};

} // namespace

TEST_F(HesapTesti, SignsInWithACodeAndOutOnEitherSide)
{
    baslat();
    eslestir();
    EXPECT_FALSE(girisli());
    EXPECT_EQ(rele(), ReleDurumu::belirtecYok);

    EXPECT_EQ(bekle(ajan->cekirdek().girisBaslat()).kullaniciKodu, u"AB12"_s);
    const auto ilk = uretici.http.son();
    EXPECT_FALSE(ilk.baslik(u"authorization"_s));
    // Anchored at both ends, so an extra, missing or reordered field in the body fails the match.
    EXPECT_TRUE(QRegularExpression(
                    uR"(\A\{"cihazAd":"[^"]+","ozet":"[^"]{43}","platform":"linux","surum":"[^"]+"\}\z)"_s)
                    .match(QString::fromUtf8(ilk.govde.bayt))
                    .hasMatch())
        << ilk.govde.bayt.constData();
    ASSERT_TRUE(bekle(ajan->cekirdek().girisTamamla()));
    EXPECT_EQ(uretici.http.sayi(u"POST /uygulama/baglan/al"_s), 2);
    EXPECT_EQ(uretici.http.son().baslik(u"authorization"_s), u"Bearer yeni-belirtec-1"_s);
    ASSERT_TRUE(releBekle(ReleDurumu::bagli));
    EXPECT_TRUE(girisli());

    // Leaves one entry in the list, without which the emptiness after the sign-out would prove
    // nothing.
    bekle(ajan->uyapOturumuKapat());
    EXPECT_EQ(bekle(ajan->uyapBilgisi()).sonIslemler.size(), 1);
    bekle(ajan->cekirdek().cikisYap());
    EXPECT_TRUE(bekle(ajan->uyapBilgisi()).sonIslemler.isEmpty()) << "the next user must not see them";
    EXPECT_EQ(uretici.http.sayi(u"POST /uygulama/cikis"_s), 1);
    EXPECT_TRUE(releBekle(ReleDurumu::belirtecYok));
    EXPECT_FALSE(girisli());

    oturumAc();
    kapat(u"CIKIS"_s);
    EXPECT_TRUE(releBekle(ReleDurumu::belirtecYok));
    EXPECT_FALSE(ozelDurum());
    EXPECT_EQ(durum(Bilesen::hesap).durum, BaglantiDurumu::kapali);
    EXPECT_FALSE(girisli());

    // Removed in the web panel, as the relay tells it and as any other answer does.
    for (const bool releden : {true, false}) {
        oturumAc();
        if (releden) {
            kapat(u"CIHAZ_KALDIRILDI"_s);
        } else {
            // Nothing restores this answer, so the round that replaces it comes last.
            uretici.http.degistir(u"GET /uygulama/ben"_s, 401, {});
            bekle(ajan->cekirdek().hesabiYenile());
        }
        EXPECT_TRUE(releBekle(ReleDurumu::belirtecYok));
        ASSERT_TRUE(ozelDurum());
        EXPECT_EQ(ozelDurum()->tur, Tur::baglantiKaldirildi);
        EXPECT_EQ(durum(Bilesen::hesap).ayrinti, u"Yeniden giriş yapın."_s);
        EXPECT_FALSE(girisli());
    }
}

TEST_F(HesapTesti, StaysQuietWhileAnotherComputerIsActiveUntilTheUserTakesOver)
{
    girisYapilmis();
    baslat();
    ASSERT_TRUE(releBekle(ReleDurumu::bagli));
    kapat(u"BASKA_CIHAZ"_s);
    ASSERT_TRUE(releBekle(ReleDurumu::kapatildi));
    yenidenBaslat();
    ASSERT_TRUE(releBekle(ReleDurumu::kapatildi));
    EXPECT_EQ(ozelDurum(), (hizmet::OzelDurum{Tur::baskaBilgisayardaEtkin, {}}));
    EXPECT_EQ(durum(Bilesen::rele).ayrinti, u"Bu hesap başka bir bilgisayarda etkin"_s);
    // Still the one opening from before the restart: the displaced program remembers its state and
    // does not try the relay again.
    EXPECT_EQ(uretici.rele.acilislar.size(), 1);

    bekle(ajan->buBilgisayariEtkinYap());
    ASSERT_TRUE(releBekle(ReleDurumu::bagli));
    EXPECT_FALSE(ozelDurum());
    // The takeover has to outlast a restart too, or the program would come up displaced again.
    yenidenBaslat();
    EXPECT_TRUE(releBekle(ReleDurumu::bagli));
    EXPECT_FALSE(ozelDurum());
}

TEST_F(HesapTesti, StopsThePortalsAndTheCardUntilARequiredUpdate)
{
    girisYapilmis();
    const QString ben = u"GET /uygulama/ben"_s;
    uretici.http.degistir(ben, 200,
                          JSONDegeri::oku(R"({"kullanici":{"id":"k1"},"uygulama":{"enDusukSurum":"99.0"}})"));
    baslat();
    eslestir();
    ASSERT_TRUE(olana([&] { return ozelDurum().has_value(); }));
    EXPECT_EQ(ozelDurum(), (hizmet::OzelDurum{Tur::guncellemeGerekli, u"99.0"_s}));
    const auto ret = iste(u"/esign/detect"_s);
    EXPECT_EQ(ret.durum, 426);
    EXPECT_EQ(ret.kod(), u"GUNCELLEME_GEREKLI"_s);
    EXPECT_EQ(iste(u"/health"_s).govde[u"guncellemeGerekli"], JSONDegeri(true));

    // Without a minimum version in the answer, the next account refresh lifts the block; no
    // restart is needed.
    uretici.http.degistir(ben, 200, JSONDegeri::oku(R"({"kullanici":{"id":"k1"}})"));
    bekle(ajan->cekirdek().hesabiYenile());
    EXPECT_FALSE(ozelDurum());
    EXPECT_EQ(iste(u"/esign/detect"_s).durum, 200);
}
