/*
 * Runs the panel's clients against a fake server and compares the requests they send, letter by
 * letter, with those expected. A call passes through the connection, which needs the sign-in token
 * from the vault, to the server double, which answers by method and target and keeps what it was
 * sent. An answer therefore has to be registered before the call is awaited. The later tests cover
 * a missing token, refusals and bodies that lack what a call needs.
 */
#include "KovenarAltyapi/Istemciler/PanelIstemcisi.h"

#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;
using deneme::hatasi;

namespace {

// One body that every operation can read.
const QByteArray herkeseYanit = R"({
    "id":"i","ad":"a","renk":"r","tur":"t","gorunur":true,"sira":1,"icerikBase64":"",
    "tebligatlar":[],"acik":true,"aracBagli":true,"durusma":"tamam","uets":"tamam",
    "takvimler":[],"tatilTakvimi":{"id":"tatiller","ad":"","renk":""},"ornekler":[],"etkinlikler":[],
    "takvimId":"t","baslik":"b","tumGun":false,"baslangic":"2026-03-09T09:00:00Z",
    "bitis":"2026-03-09T10:00:00Z","baslangicTarih":"","bitisTarih":"","istisnalar":[],"hatirlatmalar":[],
    "kaynak":"","surum":1,"var":false,"taslaklar":[],"toplam":0,"bekleyen":0,"taslak":{"id":"t"},
    "kullanici":{"id":"k"},"epostaBildirim":true,"baglantilar":[]})";

// The constructor signs in first, so a test that wants no account has to delete the token itself.
class PanelIstemcileri : public testing::Test
{
protected:
    PanelIstemcileri() { ortam_.girisYapilmis(); }

    deneme::SunucuOrtami ortam_;
    // Built from ortam_'s network and vault, so ortam_ has to be declared above it: members are
    // initialised in that order.
    const PanelIstemcisi panel_{PanelBaglantisi(ortam_.ag, ortam_.kasa)};
};

// Drops a call's result so that calls of different types fit one table; errors still pass through
// the co_await.
template <class T>
Gorev<void> sonucsuz(Gorev<T> gorev)
{
    co_await std::move(gorev);
}

} // namespace

TEST_F(PanelIstemcileri, askTheServerAsAgreed)
{
    // 1773046800250 is 2026-03-09T09:00:00.250Z in milliseconds. Both the instant and the date are
    // set, to show that a timed event sends baslangic and leaves baslangicTarih out.
    const EtkinlikGirdisi saatli{.takvimId = u"t"_s,
                                 .baslik = u"Duruşma"_s,
                                 .baslangic = 1773046800250,
                                 .baslangicTarih = u"2026-03-09"_s,
                                 .hatirlatmalar = {0, 60}};
    // The all-day copy keeps the instant too, yet its body has only baslangicTarih and bitisTarih;
    // the unset end goes out as null.
    EtkinlikGirdisi tumGun = saatli;
    tumGun.tumGun = true;
    tumGun.hatirlatmalar = {};
    tumGun.tekrar = TakvimTekrari{.siklik = TekrarSikligi::ay, .aralik = 2};
    // Keys go out in alphabetical order, so this shared start stops after hatirlatmalar: an update
    // puts kapsam next, a new event konum.
    const QString saatliGovde =
        uR"("baslangic":"2026-03-09T09:00:00.250Z","baslik":"Duruşma","bitis":null,"dosya":null,)"
        uR"("hatirlatmalar":[0,60],)"_s;

    const auto& [tebligat, esitleme, takvim, taslak, hesap] = panel_;
    // Each row holds a function, not a running call, since its answer is registered only in the
    // loop below. Counts are brought into range (-5 becomes 1, 1000 becomes 300, 500 becomes 50),
    // a reason of 1200 characters is cut to 1000, and reserved characters in ids and searches are
    // percent-encoded.
    const std::pair<std::function<Gorev<void>()>, QString> durumlar[] = {
        {[&] { return sonucsuz(tebligat.kayitlilariListele(-5)); }, u"GET /tebligat/kayitli?adet=1"_s},
        {[&] { return sonucsuz(tebligat.kayitlilariListele(1000)); }, u"GET /tebligat/kayitli?adet=300"_s},
        {[&] { return esitleme.ayarla(false); }, uR"(PUT /esitleme/ayar {"acik":false})"_s},
        {[&] { return sonucsuz(esitleme.simdiEsitle()); }, u"POST /esitleme/simdi {}"_s},

        {[&] { return sonucsuz(takvim.takvimOlustur(u"İş"_s, u"#fff"_s)); },
         uR"(POST /takvim {"ad":"İş","renk":"#fff"})"_s},
        {[&] { return sonucsuz(takvim.takvimGuncelle(u"a/b c"_s, {.gorunur = false})); },
         uR"(PUT /takvim/a%2Fb%20c {"gorunur":false})"_s},
        {[&] { return sonucsuz(takvim.etkinlikleriListele(0, 1500, true)); },
         u"GET /takvim/etkinlikler?bas=1970-01-01T00:00:00.000Z&son=1970-01-01T00:00:01.500Z&tatil=1"_s},
        {[&] { return sonucsuz(takvim.ara(u"a+b ç&"_s)); }, u"GET /takvim/ara?q=a%2Bb%20%C3%A7%26"_s},
        {[&] { return sonucsuz(takvim.etkinlikOlustur(saatli)); },
         u"POST /takvim/etkinlik {"_s + saatliGovde +
             uR"("konum":null,"notlar":null,"takvimId":"t","tekrar":null,"tumGun":false,"url":null})"_s},
        {[&] { return takvim.etkinlikGuncelle(u"e"_s, saatli, EtkinlikKapsami::sonraki, u"o"_s); },
         u"PUT /takvim/etkinlik/e {"_s + saatliGovde +
             uR"("kapsam":"sonraki","konum":null,"notlar":null,"ornek":"o","takvimId":"t","tekrar":null,)"
             uR"("tumGun":false,"url":null})"_s},
        {[&] { return sonucsuz(takvim.etkinlikOlustur(tumGun)); },
         uR"(POST /takvim/etkinlik {"baslangicTarih":"2026-03-09","baslik":"Duruşma","bitisTarih":null,)"
         uR"("dosya":null,"hatirlatmalar":[],"konum":null,"notlar":null,"takvimId":"t",)"
         uR"("tekrar":{"aralik":2,"siklik":"ay"},"tumGun":true,"url":null})"_s},
        {[&] { return takvim.etkinlikSil(u"e"_s, {}, {}); }, u"DELETE /takvim/etkinlik/e"_s},
        {[&] { return takvim.etkinlikSil(u"e"_s, EtkinlikKapsami::bu, u"o"_s); },
         u"DELETE /takvim/etkinlik/e?kapsam=bu&ornek=o"_s},
        {[&] { return sonucsuz(takvim.abonelikOlustur()); }, u"POST /takvim/abonelik {}"_s},

        {[&] { return sonucsuz(taslak.taslaklariListele(500)); }, u"GET /taslaklar?adet=50"_s},
        {[&] { return sonucsuz(taslak.ekAl(u"t"_s, 3)); }, u"GET /taslaklar/t/ekler/3"_s},
        {[&] { return sonucsuz(taslak.onayla(u"t"_s, u"s"_s, u"2"_s, u"ab"_s)); },
         uR"(POST /taslaklar/t/onay {"beyan_surum":"2","icerik_sha256":"ab","sifre":"s"})"_s},
        {[&] { return sonucsuz(taslak.reddet(u"t"_s, QString(1200, u'x'))); },
         u"POST /taslaklar/t/red {\"neden\":\"%1\"}"_s.arg(QString(1000, u'x'))},
        {[&] {
             // Only gitti carries the order number; the next row passes the same "9" with gitmedi
             // and it is left out.
             return sonucsuz(
                 taslak.belirsizKararBildir(u"t"_s, u"s"_s, BelirsizKarar::gitti, u"ab"_s, u"9"_s));
         },
         uR"(POST /taslaklar/t/belirsiz-karar {"icerik_sha256":"ab","is_emri_no":"9","karar":"gitti","sifre":"s"})"_s},
        {[&] {
             return sonucsuz(
                 taslak.belirsizKararBildir(u"t"_s, u"s"_s, BelirsizKarar::gitmedi, u"ab"_s, u"9"_s));
         },
         uR"(POST /taslaklar/t/belirsiz-karar {"icerik_sha256":"ab","karar":"gitmedi","sifre":"s"})"_s},
        {[&] { return sonucsuz(taslak.gonderimSonucuBildir(u"t"_s, {.icerikSha256 = u"ab"_s})); },
         uR"(POST /taslaklar/t/gonderim-sonucu {"icerik_sha256":"ab","sonuc":"belirsiz"})"_s},

        {[&] { return sonucsuz(hesap.hesapOzetiAl()); }, u"GET /uygulama/ben"_s},
        {[&] { return hesap.hesapTuruAyarla(HesapTuru::hakim); },
         uR"(POST /hesap/tur {"hesapTuru":"hakim"})"_s},
        {[&] { return hesap.tumOturumlariKapat(); }, u"POST /hesap/tum-oturumlari-kapat {}"_s},
        {[&] { return sonucsuz(hesap.sosyalBaglantilariAl()); }, u"GET /hesap/sosyal"_s},
    };
    for (const auto& [islem, beklenen] : durumlar) {
        // section keeps the first two words, so "PUT /esitleme/ayar {"acik":false}" is answered
        // under "PUT /esitleme/ayar". This relies on encoded targets, which hold no space.
        ortam_.sunucu.yanitla(beklenen.section(u' ', 0, 1), {200, {}, herkeseYanit});
        bekle(islem());
        const HTTPIstegi& istek = ortam_.sunucu.son();
        // Without a body the format leaves a space at the end; trimmed removes it.
        EXPECT_EQ(u"%1 %2 %3"_s.arg(istek.yontem, istek.hedef, QString::fromUtf8(istek.govde.bayt)).trimmed(),
                  beklenen);
        EXPECT_EQ(istek.baslik(u"authorization"), u"Bearer gizli"_s);
        EXPECT_EQ(istek.baslik(u"content-type").has_value(), istek.govde.tur == GovdeDurumu::Tur::veri);
    }
}

TEST_F(PanelIstemcileri, readAMonthAlthoughOneOfItsEventsCannotBeRead)
{
    // "{\n" occurs just once, at the start, so this adds the field to the outer object alone.
    const QByteArray saglam = QByteArray(herkeseYanit).replace("{\n", R"({"tekrarli":false,)");
    // The quote after bitis keeps bitisTarih as it is. The event now has no end and cannot be
    // read.
    const QByteArray sonsuz = QByteArray(saglam).replace("bitis\"", "son\"");
    ortam_.sunucu.yanitla(u"GET /takvim/etkinlikler?bas=1970-01-01T00:00:00.000Z"
                          "&son=1970-01-01T00:00:00.001Z&tatil=1"_s,
                          {200, {}, R"({"ornekler":[)" + sonsuz + ',' + saglam + "]}"});
    // The broken event comes first and leaves a default entry in its place; the sound one after it
    // is still read.
    const auto ornekler = bekle(panel_.takvim.etkinlikleriListele(0, 1, true)).ornekler;
    ASSERT_EQ(ornekler.size(), 2);
    EXPECT_EQ(ornekler[0], TakvimOrnegi()) << "it is known to be missing";
    EXPECT_EQ(ornekler[1].id, u"i"_s);
}

TEST_F(PanelIstemcileri, sendNothingWithoutASignIn)
{
    // The token is looked for before anything is sent, so both calls fail and the server sees no
    // request.
    ortam_.kasa.sil(KasaHesabi::cihazBelirteci);
    EXPECT_EQ(hatasi(panel_.hesap.dogrulamaGonder()).kod, u"HESAP_YOK"_s);
    EXPECT_EQ(hatasi(panel_.taslak.taslakAl(u"t"_s)).kod, u"HESAP_YOK"_s);
    EXPECT_TRUE(ortam_.sunucu.istekler.empty());
}

TEST_F(PanelIstemcileri, tellRefusalsFromAnswersThatCannotBeRead)
{
    // A refusal keeps the server's own code; PANEL_YANIT is for a success whose body lacks what
    // the call must return.
    ortam_.sunucu.yanitla(u"POST /taslaklar/t/onay"_s, 409,
                          JSONDegeri::Nesne{{u"kod"_s, u"BEYAN_SURUM"_s}, {u"hata"_s, u"Beyan değişti."_s}});
    EXPECT_EQ(hatasi(panel_.taslak.onayla(u"t"_s, {}, {}, {})).kod, u"BEYAN_SURUM"_s);

    // No body counts as the empty object: an answer to some, nothing to read for others.
    for (const QString& istek : {u"DELETE /taslaklar/t"_s, u"POST /esitleme/simdi"_s,
                                 u"POST /taslaklar/t/red"_s, u"GET /uygulama/ben"_s})
        ortam_.sunucu.yanitla(istek, HTTPYaniti{204, {}, {}});
    bekle(panel_.taslak.sil(u"t"_s));
    EXPECT_EQ(bekle(panel_.esitleme.simdiEsitle()), EsitlemeSonucu{});
    EXPECT_EQ(hatasi(panel_.taslak.reddet(u"t"_s, {})).kod, u"PANEL_YANIT"_s);
    EXPECT_EQ(hatasi(panel_.hesap.hesapOzetiAl()).kod, u"PANEL_YANIT"_s);
}
