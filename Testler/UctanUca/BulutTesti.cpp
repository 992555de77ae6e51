/*
 * Checks that the cloud archive keeps accounts apart. The agent is pointed at a fake server, a
 * citizen's document is read through it and must arrive in the signed-in lawyer's cloud account;
 * then the token is swapped for a colleague's, whose account must stay empty. The uploader's
 * summary tells the test when each stage has been reached.
 */
#include "AjanTesti.h"

#include "Deneme/Sunucu/BulutBolumu.h"
#include "Deneme/Sunucu/DenemeSunucusu.h"

using namespace kovenar;
using Nesne = JSONDegeri::Nesne;

namespace {

class BulutTesti : public AjanTesti
{
protected:
    BulutTesti()
    {
        sunucu.bolumEkle(bolum);
        // Written before baslat(), so that the agent knows the fake server's address from its
        // first start.
        altyapi::DosyaAyarDeposu(veriKlasoru()).guncelle([&](Ayarlar& a) { a.apiKoku = sunucu.kok(); });
        baslat();
        eslestir();
    }
    // Stops the agent while the server and its section still exist; they are destroyed before the
    // base class gets its turn.
    ~BulutTesti() override { durdur(); }

    void girisYap(deneme::DenemeHesabi& kisi)
    {
        kisi.oturumAcik = true;
        deneme::bekle(
            ajan->cekirdek().oturumuUygula(Nesne{{u"belirtec"_s, kisi.belirtec}, {u"cihazId"_s, 1}}));
    }
    hizmet::BulutOzeti ozet() { return ajan->arsiv().bulut.ozet(); }

    SistemSaati saat;
    deneme::BulutBolumu bolum{saat};
    deneme::DenemeSunucusu sunucu;
};

} // namespace

TEST_F(BulutTesti, ACitizensDocumentReachesTheSignedInAccountAndNoOther)
{
    using Durum = hizmet::BulutOzeti::Durum;
    const QString ayse = deneme::SahteSite::ornekKimlik;
    auto& avukat = sunucu.hesaplar().avukat();
    girisYap(avukat);
    ajan->arsiv().bulut.acikAyarla(true);
    iste(u"/vatandas/baglan"_s, Nesne{});
    penceredeGir(u"e-Devlet ile giriş"_s, vatandas(), ayse);
    ASSERT_TRUE(olana([&] { return durum(Bilesen::uyapVatandas).durum == BaglantiDurumu::bagli; }));
    const Nesne evrak{{u"dosyaId"_s, u"5002"_s}, {u"evrakId"_s, u"92"_s}};
    for (const auto& [yol, govde] :
         {std::pair(u"dosyalar"_s, std::optional<JSONDegeri>()), {u"evraklar"_s, evrak}, {u"evrak"_s, evrak}})
        ASSERT_EQ(iste(u"/vatandas/"_s + yol, govde).durum, 200) << qPrintable(yol);
    // One upload alone isn't enough: the uploader must also be idle, or more could still be on its
    // way.
    ASSERT_TRUE(olana([&] { return ozet().yuklenen == 1 && ozet().durum == Durum::bosta; }))
        << qPrintable(ozet().metin(0));
    EXPECT_EQ(bolum.hesap(avukat.belirtec).first().icerikler.values(),
              QList{deneme::SahteVatandasPortali::belge(ayse, u"5002"_s, u"92"_s)});

    // The token changes before anybody knows whose it is.
    auto& baskasi = sunucu.hesaplar().meslektas();
    baskasi.oturumAcik = true;
    ajan->cekirdek().hesapIstemcisi().belirteciKaydet(baskasi.belirtec);
    // In the first round the token is new and its account unknown, giving hesapYok. hesabiYenile()
    // then finds the colleague, for whom the cloud was never switched on, so the second round
    // gives kapali.
    for (const Durum beklenen : {Durum::hesapYok, Durum::kapali}) {
        ajan->arsiv().bulut.devamEt();
        EXPECT_TRUE(olana([&] { return ozet().durum == beklenen; }));
        deneme::bekle(ajan->cekirdek().hesabiYenile());
    }
    EXPECT_TRUE(bolum.hesap(baskasi.belirtec).isEmpty());
    EXPECT_FALSE(deneme::bekle(ajan->arsiv().dosyaListesiBilgisi(hizmet::ArsivTuru::vatandas)));
    deneme::bekle(ajan->cikisYap());
    EXPECT_EQ(ozet().durum, Durum::hazirDegil);
}
