/*
 * Tests a station that does jobs with its owner's card and portal session for paired computers,
 * near ones over the local network and far ones through a cloud relay. Requests come as sealed
 * envelopes through agIstegi() and bulutIstegi(), mostly by way of a client's cagri() or cagir(),
 * and ozet() shortens the answers to status and code. The fake application answers by path,
 * records its calls and can hold them from tut until birak(); the clock is moved by hand, so
 * limits are hit to the millisecond. The last tests take the log file alone, with its rotation and
 * its failed writes.
 */
#include "KovenarAlan/Ortak/OrtakUyap.h"
#include "KovenarAlan/Portal/UyapGirisMetni.h"
#include "Testler/Ciftler/Buro.h"

#include <QTemporaryDir>

#include <deque>

using namespace kovenar;
using namespace kovenar::deneme;

namespace {

// The base brings an open station, its application, and two paired clients: istemci, which comes
// over the network, and uzaktaki, which comes through the cloud. Added here are bare requests from
// an address of no paired computer, and the client yeni, which has no pairing yet.
class Istasyon : public Buro
{
protected:
    QString agdan(const QString& yontem, const QString& hedef, const QByteArray& govde = {},
                  const QString& uzak = u"10.0.0.9"_s)
    {
        return ozet(bekle(istasyon.agIstegi(yontem, hedef, govde, uzak)));
    }
    QString yeniKod() { return metinYaDaBos(istasyon.eslesmeKoduUret()[u"kod"]); }
    Gorev<OrtakTasimaSonucu> girisIste(OrtakIstemci& kim, char pencere,
                                       const QString& icerik = uyapGirisMetni)
    {
        // The window's identifier is one letter sixteen times over, so 'a' gives aaaaaaaaaaaaaaaa.
        // Tests that report open windows write it out in that form.
        return kim.cagir(
            OrtakYollar::uyapGirisImzasi, u"POST"_s,
            JSONDegeri::Nesne{{u"icerik"_s, icerik}, {u"pencereId"_s, QString(16, QLatin1Char(pencere))}},
            belirtec());
    }
    void girisImzasiVerilir()
    {
        // The field fazla is there to be dropped: the station should hand on the fields it knows
        // and not the whole answer.
        uygulama.yanitlar[girisYolu].govde = json(R"({"ok":true,"imzaliVeri":"v","txId":"t","fazla":1})");
    }

    const QString girisYolu = u"/ortak-ic/uyap-giris-imza"_s;
    const QString oturumYolu = u"/uyap/session?ortakYoklama=1"_s;
    OrtakIstemci yeni{std::nullopt, *this, nullptr, saat};
};

} // namespace

TEST_F(Istasyon, YalnizKartSahibiTaninanSunucuylaAcar)
{
    const OrtakAyar once = kaynak.ayar();
    // Each row spoils one field of an opening that would otherwise succeed. The port "7373" is
    // refused for its value and not for being text, as "8080" is accepted as text in the next
    // test. The last two rows show that the right "sahip" is not enough with any account, nor the
    // account deniz without that right.
    const std::pair<JSONDegeri::Nesne, const char*> ornekler[] = {
        {{{u"api"_s, u"https://baska.example"_s}}, "ORTAK_API"},
        {{{u"api"_s, u"https://api.tarsimvel.example"_s}}, "ORTAK_API"},
        {{{u"port"_s, 80}}, "ORTAK_PORT"},
        {{{u"port"_s, u"7373"_s}}, "ORTAK_PORT"},
        {{{u"belirtec"_s, nullptr}}, "ORTAK_BELIRTEC_YOK"},
        {{{u"belirtec"_s, belirtec(R"(["sahip"])")}}, "ORTAK_YETKI"},
        {{{u"belirtec"_s, belirtec(R"(["imza"])", {{u"uid"_s, u"deniz"_s}})}}, "ORTAK_YETKI"},
    };
    for (const auto& [ek, kod] : ornekler)
        EXPECT_EQ(hatasi(ac(ek)).kod, QLatin1StringView(kod)) << JSONDegeri(ek).veri().constData();
    EXPECT_EQ(kaynak.ayar(), once);

    // Another server's keys do not become the station's own by a failed attempt.
    imzaci = YetkiImzacisi(u"kardes"_s);
    hatasi(ac({{u"api"_s, u"https://api-test.tarsimvel.example"_s}, {u"belirtec"_s, nullptr}}));
    EXPECT_EQ(kaynak.ayar().anahtarlar, once.anahtarlar);

    // Paired with another station, already or while it waits for the card.
    const auto kart = kartBekletmesi.emplace();
    // The opening is held while it reads the card, and meanwhile the settings become those of a
    // client. When the card answers, the opening has to notice this and fail, or it would
    // overwrite the new pairing.
    Suren<JSONDegeri> acilan(ac());
    dondur();
    kaynak.degistir([&](OrtakAyar& a) { a = {OrtakMod::istemci, std::nullopt, istemci.ayar()}; });
    kart.coz();
    EXPECT_THROW(acilan.al(), KovenarHatasi);
    EXPECT_TRUE(kaynak.ayar().istemciMi());
    EXPECT_EQ(hatasi(ac()).kod, u"ORTAK_MOD"_s);
}

TEST_F(Istasyon, AyniSahipBilgisayarlariniKorurBaskasiSifirdanBaslar)
{
    const OrtakIstasyonAyari once = ayar();
    EXPECT_EQ(istasyon.istasyonKapat(false),
              json(R"({"ok":true,"v":1,"mod":"kapali","kullanilabilir":true})"));
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"503 ORTAK_KAPALI"_s);

    // The same owner opens again: the identifier and both computers are kept, the port may come as
    // text, and slashes at the end of the server's address do no harm.
    const JSONDegeri durum = bekle(ac({{u"port"_s, u"8080"_s}, {u"api"_s, api + u"//"_s}}))[u"istasyon"];
    EXPECT_EQ(durum[u"id"], once.id);
    EXPECT_EQ(durum[u"ad"], u"Kartlı PC"_s);
    EXPECT_EQ(durum[u"adresler"], json(R"(["192.168.1.20:8080"])"));
    EXPECT_EQ(durum[u"bulut"], true);
    EXPECT_EQ(durum[u"cihazlar"].dizi().size(), 2);
    // The status goes out for display, so a computer's key must not be in it.
    EXPECT_FALSE(durum.jsonMetni().contains(once.cihazlar[0].anahtar));
    EXPECT_EQ(OrtakAyarKaynagi(depo).ayar(), kaynak.ayar());
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"200"_s);

    yeniKod();
    // Another owner gets a new identifier with the cloud switched off. The old computers and the
    // waiting pairing code are void, or they would reach the new owner's card.
    bekle(ac({{u"belirtec"_s, sahipBelirteci(u"can"_s)}}));
    EXPECT_NE(ayar().id, once.id);
    EXPECT_FALSE(ayar().bulut);
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"403 ORTAK_ESLESME_GECERSIZ"_s);
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::eslestirBasla), u"409 ORTAK_KOD_YOK"_s);
}

TEST_F(Istasyon, KaydedilemeyenKaldirmaVeKapatmaGecerlidirAmaHataOlarakSoylenir)
{
    uygulama.tut = true;
    // One job runs and two wait. siradaOlsun() counts the running one too, hence 1 here and 3
    // below.
    SurenCagri calisan(cagri(uzaktaki, imzaYolu));
    ASSERT_TRUE(siradaOlsun(1));
    SurenCagri kaldirilan(cagri(istemci, imzaYolu));
    SurenCagri kapanan(cagri(uzaktaki, imzaYolu));
    ASSERT_TRUE(siradaOlsun(3));

    depo->dolu = true;
    // The write fails and is reported as an error, but the removal holds in memory: the computer's
    // waiting job is cancelled, its next call is refused, and a second removal does not find it
    // any more.
    EXPECT_THROW(istasyon.cihazKaldir(u"yakin"_s), KovenarHatasi);
    EXPECT_EQ(ozet(kaldirilan.al()), u"409 ORTAK_IPTAL"_s);
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"403 ORTAK_ESLESME_GECERSIZ"_s);
    EXPECT_EQ(istasyon.cihazKaldir(u"yakin"_s)[u"code"], u"ORTAK_CIHAZ_YOK"_s);
    EXPECT_THROW(istasyon.istasyonKapat(true), KovenarHatasi);
    EXPECT_EQ(ozet(kapanan.al()), u"503 ORTAK_KAPALI"_s);

    uygulama.birak();
    // Closing the station ends what waits, not what the card has begun; the running job still
    // gives its result.
    EXPECT_EQ(ozet(calisan.al()), u"200"_s);
    EXPECT_EQ(uygulama.sayi(imzaYolu), 1);
    EXPECT_EQ(olaylar(), u"basladi cihaz-kaldirildi siradan-dustu istasyon-kapandi bitti"_s);
}

TEST_F(Istasyon, KodlaEslesenBilgisayarAyniAltiHaneyiGorurVeKodTukenir)
{
    const QString kod = yeniKod();
    EXPECT_EQ(hatasi(yeni.eslestir(istasyonAdresi, u"AAAA-AAAA"_s, {})).kod, u"ORTAK_KOD_HATALI"_s);
    // The address may have a scheme and a slash, and the code may be in lower case. The computer's
    // name is trimmed and its line break becomes a space, as the saved record shows.
    const auto sonuc = bekle(yeni.eslestir(u"http://192.168.1.20/"_s, kod.toLower(), u" Ece'nin\nPC'si"_s));

    EXPECT_EQ(sonuc.ayar.istasyonId, ayar().id);
    EXPECT_EQ(sonuc.ayar.sahipAd, u"Av. Deniz Örnek"_s);
    // Both ends hold the same check value, so that people can compare the two screens.
    EXPECT_EQ(istasyon.istasyonDurumu()[u"istasyon"][u"cihazlar"].dizi().last()[u"dogrulama"],
              sonuc.dogrulama);
    EXPECT_EQ(OrtakAyarKaynagi(depo).ayar().istasyon->cihazlar.last(),
              (OrtakCihazKaydi{sonuc.ayar.cihazId,
                               u"Ece'nin PC'si"_s,
                               sonuc.ayar.anahtar,
                               u"2025-10-09T08:53:20.000Z"_s,
                               {},
                               u"192.168.1.30"_s,
                               u"lan"_s}));
    EXPECT_EQ(ozet(bekle(cagri(yeni, sorguYolu))), u"200"_s);
    // A code serves one pairing. The failed second attempt also leaves the client's first pairing
    // as it was.
    EXPECT_EQ(hatasi(yeni.eslestir(istasyonAdresi, kod, {})).kod, u"ORTAK_KOD_YOK"_s);
    EXPECT_EQ(yeni.ayar(), sonuc.ayar);
}

TEST_F(Istasyon, EslesmeKoduDegisinceDoluncaYaDaKaydedilemeyinceKimseEklenmez)
{
    yeniKod();
    // The request begins under the first code. The new code replaces that one, so the request ends
    // at once instead of adding a computer under a code that is no longer shown.
    Suren<OrtakAgYaniti> bekleyen(istasyon.agIstegi(u"POST"_s, OrtakYollar::eslestir, "{}", u"10.0.0.9"_s));
    const QString kod = yeniKod();
    EXPECT_EQ(ozet(bekleyen.al()), u"409 ORTAK_KOD_YOK"_s);

    depo->dolu = true;
    EXPECT_EQ(hatasi(yeni.eslestir(istasyonAdresi, kod, {})).kod, u"AYAR_YAZILAMADI"_s);
    // The client was told that saving failed, so the station must not keep the computer either; it
    // still has the two it began with.
    EXPECT_EQ(ayar().cihazlar.size(), 2);

    yeniKod();
    kaynak.degistir([](OrtakAyar& a) { a.istasyon->cihazlar.resize(250); });
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::eslestir), u"409 ORTAK_CIHAZ_SINIR"_s);
    // The code was made without the clock moving since, so this is one millisecond short of ten
    // minutes. The next step reaches 600,000 ms, and the code is gone.
    saat.ilerlet(599'999);
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::eslestirBasla), u"200"_s);
    saat.ilerlet(1);
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::eslestirBasla), u"409 ORTAK_KOD_YOK"_s);
    EXPECT_TRUE(istasyon.istasyonDurumu()[u"istasyon"][u"eslesme"].nullMu());
}

TEST_F(Istasyon, YirmiHatadanSonraOAdresiBirDakikaDinlemez)
{
    // The greeting is answered without a pairing, but on the network alone: the same path through
    // the cloud gives 404 below.
    EXPECT_EQ(bekle(istasyon.agIstegi(u"GET"_s, u"/ortak/merhaba?x"_s, {}, u"::1"_s)).govde.veri(),
              R"({"ok":true,"urun":"tarsimvel-ortak-imza","v":1,"id":")" + ayar().id.toUtf8() +
                  R"(","ad":"Kartlı PC","surum":"1.2.3","zaman":1760000000000,"eslesmeAcik":false})");
    for (int i = 0; i < 20; ++i) {
        ASSERT_EQ(agdan(u"GET"_s, OrtakYollar::istek), u"405 ORTAK_YONTEM"_s);
        ASSERT_EQ(agdan(u"POST"_s, OrtakYollar::istek, "{"), u"400 ORTAK_ZARF"_s);
        // A round brings three refusals from the network, sixty in the whole loop. If each
        // counted, the limit of twenty would be met in the seventh round and the expected codes
        // would turn into 429, so a part of them must not count.
        ASSERT_EQ(agdan(u"POST"_s, i % 2 ? OrtakYollar::merhaba : OrtakYollar::istek),
                  i % 2 ? u"404 ORTAK_YOL"_s : u"403 ORTAK_ESLESME_GECERSIZ"_s);
        ASSERT_EQ(ozet(bekle(istasyon.bulutIstegi(u"/ortak/merhaba?x"_s, {}))), u"404 ORTAK_YOL"_s);
        saat.ilerlet(1000);
    }
    EXPECT_EQ(agdan(u"GET"_s, OrtakYollar::merhaba), u"429 ORTAK_HIZ"_s);
    // The limit holds for one address. Paired computers at other addresses, and those that come
    // through the cloud, are still served.
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"200"_s);
    EXPECT_EQ(ozet(bekle(cagri(uzaktaki, sorguYolu))), u"200"_s);
    // The loop took twenty seconds by this clock, so the first refusal is now a full minute old
    // and the address is heard again.
    saat.ilerlet(40'000);
    EXPECT_EQ(agdan(u"GET"_s, OrtakYollar::merhaba), u"200"_s);

    saat.ilerlet(1);
    for (int i = 0; i < 20; ++i)
        agdan(u"POST"_s, OrtakYollar::merhaba);
    EXPECT_EQ(agdan(u"GET"_s, OrtakYollar::merhaba), u"429 ORTAK_HIZ"_s);
    // The end of the block must not be taken from the clock alone: set back by an hour, it would
    // otherwise keep the address out for more than an hour.
    saat.ilerlet(-3'600'000);
    EXPECT_EQ(agdan(u"GET"_s, OrtakYollar::merhaba), u"200"_s) << "the clock was set back";
}

TEST_F(Istasyon, BirIstegiZamaniGecerliOlduguSureceBirKezKabulEder)
{
    // A request stamped 90 seconds ahead is accepted at once. After 180 seconds its stamp lies 90
    // seconds back, which is still in time, so its identifier must be remembered until then; one
    // millisecond later the stamp itself is too old.
    const QByteArray ileri = muhurlu({{u"zaman"_s, saat.simdiMs() + 90'000}});
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::istek, ileri), u"200"_s);
    saat.ilerlet(180'000);
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::istek, ileri), u"409 ORTAK_TEKRAR"_s);
    // Both ways share one memory of identifiers, or a request caught on the network could be sent
    // again through the cloud.
    EXPECT_EQ(ozet(bekle(istasyon.bulutIstegi(OrtakYollar::istek, ileri))), u"409 ORTAK_TEKRAR"_s);
    saat.ilerlet(1);
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::istek, ileri), u"409 ORTAK_SAAT"_s);
    EXPECT_EQ(uygulama.sayi(imzaYolu), 1);
    EXPECT_TRUE(
        dondur([&] { return OrtakAyarKaynagi(depo).ayar().istasyon->cihazlar.value(0).kaynak == u"lan"_s; }));

    // One whose token was too old comes again under its identifier, and counts from then on.
    const JSONDegeri id = QString(32, u'b');
    const QString eskiBelirtec = belirtec(R"(["imza"])", {{u"exp"_s, saat.simdiMs() / 1000 - 1}});
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::istek, muhurlu({{u"id"_s, id}, {u"belirtec"_s, eskiBelirtec}})),
              u"401 ORTAK_BELIRTEC_SURE"_s);
    // The second try comes 89 seconds after the refused one, and its repetition 100 seconds later.
    // Counted from the refused try that would be 189 seconds, past the 180 for which an identifier
    // matters, and the repetition would run.
    saat.ilerlet(89'000);
    const QByteArray yeniden = muhurlu({{u"id"_s, id}, {u"zaman"_s, saat.simdiMs() + 90'000}});
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::istek, yeniden), u"200"_s);
    saat.ilerlet(100'000);
    EXPECT_EQ(agdan(u"POST"_s, OrtakYollar::istek, yeniden), u"409 ORTAK_TEKRAR"_s);
}

TEST_F(Istasyon, YakalananGonderimYenidenBasladiktanSonraDaBirKezdir)
{
    const QTemporaryDir klasor;
    const auto defter = std::make_shared<DosyaOrtakKayit>(klasor.filePath(u"kayit"_s), saat);
    const QByteArray yakalanan = muhurlu({{u"yol"_s, gonderimYolu}, {u"zaman"_s, saat.simdiMs() + 90'000}});
    for (const char* beklenen : {"200", "409 ORTAK_TEKRAR"}) {
        // Each turn builds a new station over the same log file, as a restart does. The second has
        // nothing in memory, so the log has to tell it that this filing was already taken.
        OrtakIstasyon yeniden{kaynak, uygulama, defter, baglantilar()};
        EXPECT_EQ(ozet(bekle(yeniden.agIstegi(u"POST"_s, OrtakYollar::istek, yakalanan, u"10.0.0.9"_s))),
                  QLatin1StringView(beklenen));
        saat.ilerlet(180'000);
    }
    EXPECT_EQ(uygulama.sayi(gonderimYolu), 1);
}

TEST_F(Istasyon, KayitIsinGercekSonunuSoyler)
{
    // On the left is the application's answer to a filing, on the right the event and result that
    // the log must show. An outer ok says no more than that the call got through: success false,
    // an errorCode or the type error inside it make it a refusal. One ok among several partial
    // results is enough for tamam, and an end that is not known stays belirsiz.
    const std::pair<const char*, const char*> ornekler[] = {
        {R"({"ok":true,"data":{"success":true}})", "bitti tamam"},
        {R"({"ok":true,"data":{"success":false,"message":"Kapalı dosya"}})", "bitti reddedildi"},
        {R"({"ok":true,"data":{"errorCode":5}})", "bitti reddedildi"},
        {R"({"status":403,"json":{}})", "bitti reddedildi"},
        {R"({"ok":false,"expired":true,"status":401,"uyapHata":{"kod":"OTURUM"}})", "bitti reddedildi"},
        {R"({"ok":false,"code":"BELIRSIZ"})", "belirsiz belirsiz"},
        {R"({"ok":true,"belirsiz":true})", "belirsiz belirsiz"},
        {R"({"ok":false,"gonderilmedi":true})", "bitti gonderilmedi"},
        {R"({"ok":true,"data":{"type":"error"}})", "bitti reddedildi"},
        {R"({"ok":false,"sonuclar":{"gsm":{"ok":false},"egm":{"ok":true}}})", "bitti tamam"},
    };
    const auto son = [&] { return bekle(istasyon.kayitlariOku(1))[u"kayitlar"].dizi().value(0); };
    for (const auto& [yanit, beklenen] : ornekler) {
        uygulama.yanitlar[gonderimYolu].govde = json(yanit);
        const JSONDegeri soylenen = cagir(gonderimYolu).json;
        EXPECT_EQ(metinYaDaBos(son()[u"olay"]) + u' ' + metinYaDaBos(son()[u"sonuc"]),
                  QLatin1StringView(beklenen))
            << yanit;
        // Nor does the colleague read of a success then.
        EXPECT_TRUE(son()[u"olay"] == u"bitti"_s || soylenen[u"ok"] == JSONDegeri(false)) << yanit;
    }
    // A signature that the card has refused, and a look-up that finds nothing, leave nothing open.
    uygulama.yanitlar[imzaYolu] = YerelYanit::hata(500, u"SIGN_FAIL"_s, u"?"_s);
    cagir(imzaYolu);
    EXPECT_EQ(son()[u"sonuc"], JSONDegeri(u"hata"_s));
    const QString hesap = u"/uyap/yazma/harc-hesap"_s;
    uygulama.yanitlar[hesap].govde = json(R"({"ok":true,"data":{}})");
    EXPECT_EQ(cagir(hesap).json[u"ok"], JSONDegeri(true));
    EXPECT_EQ(son()[u"sonuc"], JSONDegeri(u"tamam"_s));
}

TEST_F(Istasyon, CagriyiPinsizVeSinifininYoluylaIletir)
{
    uygulama.yanitlar[u"/uyap/session?a=1"_s] = {207, json(R"({"status":"CONNECTED"})")};
    // A GET loses its body on the way to the application, while the query in the path and the
    // background flag are kept.
    EXPECT_EQ(bekle(istemci.cagir(u"/uyap/session?a=1"_s, u"GET"_s, json(R"({"x":1})"), std::nullopt, true)),
              (OrtakTasimaSonucu{207, json(R"({"status":"CONNECTED"})")}));
    EXPECT_TRUE(uygulama.cagrilar[0].govde.nullMu() && uygulama.cagrilar[0].arkaPlan);
    EXPECT_EQ(ozet(cagir(u"/esign/sign"_s)), u"403 ORTAK_YASAK"_s);

    // The request asks for GET and carries a PIN. The station uses the method that belongs to the
    // path and takes the PIN out; the other field goes through unchanged.
    agdan(u"POST"_s, OrtakYollar::istek,
          muhurlu(
              {{u"yol"_s, sorguYolu}, {u"method"_s, u"get"_s}, {u"govde"_s, json(R"({"pin":"1","a":2})")}}));
    EXPECT_EQ(uygulama.cagrilar.last().yontem, u"POST"_s);
    EXPECT_EQ(uygulama.cagrilar.last().govde, json(R"({"a":2})"));
    EXPECT_EQ(olaylar(), QString());

    uygulama.yanitlar[u"/uyap/fetch"_s].govde = json(R"({"ok":false,"code":"X"})");
    bekle(cagri(uzaktaki, u"/uyap/fetch"_s, R"({"path":"/evrakGonder.ajx?tc=1"})"));
    EXPECT_EQ(uygulama.cagrilar.last().govde[u"yazma"], true) << "or the gateway would repeat it";
    // The identifier differs from run to run and is blanked for the comparison. The logged portal
    // path has lost its query, so the number in tc=1 is not written down.
    JSONDegeri son = kayit->oku().last();
    son.ayarla(u"id"_s, nullptr);
    EXPECT_EQ(son, json(R"({"olay":"bitti","id":null,"cihazId":"uzak","cihaz":"uzak PC","kullaniciId":"ece",
        "kullanici":"Av. Ece Misal","yol":"/uyap/fetch","sinif":"yazma","uyapYol":"/evrakGonder.ajx",
        "kaynak":"bulut","sonuc":"reddedildi","kod":"X","sureMs":0})"));

    uygulama.yanitlar[u"/uyap/evrak/gonder"_s].govde =
        json(R"({"ok":true,"data":{"success":true,"isEmriNo":[7,"8"]}})");
    bekle(cagri(uzaktaki, u"/uyap/evrak/gonder"_s, R"({"dosyaNo":"2025/412","birimAdi":"Ankara 7. Aile"})"));
    const auto gonderim = OrtakKayit::coz(kayit->oku().last());
    EXPECT_EQ(gonderim->olayEtiketi(), u"Evrak gönderimi\n2025/412 Ankara 7. Aile"_s);
    EXPECT_EQ(gonderim->sonucMetni(), u"Tamamlandı\nİş emri 7, 8"_s);

    // A call for the recipe is answered from the application's status path and marked as shared;
    // the recipe's own path is not called at all, as the count at the end shows.
    for (const bool yuklu : {false, true}) {
        const JSONDegeri durum = JSONDegeri::Nesne{{u"ok"_s, true}, {u"yuklu"_s, yuklu}};
        uygulama.yanitlar[u"/uyap/tarif/durum"_s].govde = durum;
        EXPECT_EQ(cagir(u"/uyap/tarif"_s).json, durum.birlestir({{u"ortak"_s, true}}));
    }
    EXPECT_EQ(uygulama.sayi(u"/uyap/tarif"_s), 0);
}

TEST_F(Istasyon, BuyukGovdeyiYalnizImzaVeGonderimTasir)
{
    // Each body is its beginning, 70,000 letters and a closing quote and brace. A query is too
    // large at that size and a signature is not. In the fetch row the letters make the path itself
    // that long, which is refused as a bad envelope.
    struct
    {
        QString yol;
        const char* basi;
        QString beklenen;
    } const durumlar[] = {{sorguYolu, R"({"a":")", u"413 ORTAK_BUYUK"_s},
                          {u"/uyap/malvarligi/sorgula"_s, R"({"tip":"takbis","a":")", u"413 ORTAK_BUYUK"_s},
                          {imzaYolu, R"({"icerikB64":")", u"200"_s},
                          {u"/uyap/fetch"_s, R"({"path":"/odeme)", u"400 ORTAK_ZARF"_s}};
    for (const auto& d : durumlar) {
        const QByteArray govde = d.basi + QByteArray(70'000, 'a') + "\"}";
        EXPECT_EQ(ozet(cagir(d.yol, govde.constData())), d.beklenen) << d.yol.toStdString();
    }
}

TEST_F(Istasyon, UygulamaninBelirsizVeGonderilmediIsaretleriIstemciyeUlasir)
{
    // A plain exception says nothing about how far the filing got, so it has to count as
    // uncertain, just like an error that says so. Calling it a failure would invite a second
    // filing.
    const std::pair<std::exception_ptr, const char*> ornekler[] = {
        {std::make_exception_ptr(KovenarHatasi(u"A"_s, u"a"_s, 502, {{u"belirsiz"_s, u"true"_s}})),
         "belirsiz"},
        {std::make_exception_ptr(KovenarHatasi(u"B"_s, u"b"_s, 409, {{u"gonderilmedi"_s, u"true"_s}})),
         "gonderilmedi"},
        {std::make_exception_ptr(std::runtime_error("x")), "belirsiz"},
    };
    for (const auto& [hata, isaret] : ornekler) {
        uygulama.hata = hata;
        EXPECT_EQ(cagir(gonderimYolu).json[QString::fromLatin1(isaret)], true) << isaret;
    }
    uygulama.hata = nullptr;
    uygulama.yanitlar[gonderimYolu] = YerelYanit::hata(500, u"BELIRSIZ"_s, u"?"_s);
    EXPECT_EQ(cagir(gonderimYolu).json[u"belirsiz"], true);
}

TEST_F(Istasyon, UzaktanKullanimAyriHakIster)
{
    // This token may query and sign, but lacks the right to do so from afar. The refusal is logged
    // with the cloud as its source, and nothing reaches the application.
    EXPECT_EQ(ozet(bekle(uzaktaki.cagir(sorguYolu, u"POST"_s, {}, belirtec(R"(["sorgu","imza"])")))),
              u"403 ORTAK_UZAK_YETKI"_s);
    EXPECT_EQ(kayit->oku().last()[u"kaynak"], u"bulut"_s);
    EXPECT_EQ(ozet(bekle(girisIste(uzaktaki, 'a'))), u"403 ORTAK_UZAK_PENCERE_YOK"_s);
    EXPECT_TRUE(uygulama.cagrilar.isEmpty());
    EXPECT_EQ(ozet(bekle(uzaktaki.cagir(imzaYolu, u"POST"_s, {}, sahipBelirteci(u"deniz"_s)))), u"200"_s);
    EXPECT_EQ(olaylar(), u"yetkisiz uzak-pencere-reddi basladi bitti"_s);
}

TEST_F(Istasyon, SunucununAnahtarlariniSaklarYenilerVeSunucusuzDaCalisir)
{
    cagir(sorguYolu);
    EXPECT_EQ(cekimler, 1);

    imzaci = YetkiImzacisi(u"yeni"_s);
    // The fetch of the new keys is held while two requests need them. They share one fetch, and
    // when the first caller gives up, the second must still get the keys.
    const Bekleyis<void> bekletme = anahtarBekletmesi.emplace();
    Suren<OrtakAgYaniti> ilk(istasyon.bulutIstegi(OrtakYollar::istek, muhurlu()));
    Suren<OrtakAgYaniti> ikinci(istasyon.bulutIstegi(OrtakYollar::istek, muhurlu()));
    ilk.iptalEt();
    bekletme.coz();
    EXPECT_EQ(ozet(ikinci.al()), u"200"_s);
    EXPECT_EQ(cekimler, 2);

    sunucuAcik = false;
    // After twelve hours the keys are due again. The third fetch fails and the stored keys go on
    // serving; the call fails once there are none left.
    saat.ilerlet(43'200'000);
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"200"_s);
    EXPECT_EQ(cekimler, 3);
    kaynak.degistir([](OrtakAyar& a) { a.anahtarlar.reset(); });
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"503 ORTAK_SUNUCU_YOK"_s);
}

TEST_F(Istasyon, UzaktanImzaYalnizSahibiZamanindaOnaylarsaAtilir)
{
    istasyon.bulutAyarla(std::nullopt, true);
    // Sends one remote signature, waits until the owner has been asked, lets karar decide and
    // returns the short answer. The number of questions is taken first, so that an earlier
    // question is not mistaken for this one.
    const auto sor = [&](const std::function<void()>& karar) {
        const auto once = sorular.size();
        SurenCagri imza(cagri(uzaktaki, imzaYolu));
        EXPECT_TRUE(dondur([&] { return sorular.size() > once; }, 30'000));
        karar();
        return ozet(imza.al());
    };
    EXPECT_EQ(sor([&] { onay.coz(false); }), u"403 ORTAK_UZAK_RED"_s);
    // A minute without an answer counts as a no, and the open question is settled with it.
    EXPECT_EQ(sor([&] { saat.ilerlet(60'000); }), u"403 ORTAK_UZAK_RED"_s);
    EXPECT_TRUE(onay.cozuldu());
    EXPECT_TRUE(uygulama.cagrilar.isEmpty());
    EXPECT_EQ(sor([&] { onay.coz(true); }), u"200"_s);
    // Neither a near computer's signature nor a remote filing asks the owner, so three questions
    // are listed below for five jobs.
    EXPECT_EQ(ozet(cagir(imzaYolu)), u"200"_s);
    EXPECT_EQ(ozet(bekle(cagri(uzaktaki, gonderimYolu))), u"200"_s);

    EXPECT_EQ(sorular, QStringList(3, u"Av. Ece Misal: Evrak imzası"_s));
    EXPECT_EQ(bildirimler, QStringList{u"Av. Ece Misal uzaktan imza attı (Evrak imzası)"_s});
    EXPECT_EQ(olaylar(), u"uzak-red uzak-red basladi bitti basladi bitti basladi bitti"_s);
}

TEST_F(Istasyon, BeklerkenKapatilanYaDaKaldirilanIstekKartaUlasmaz)
{
    istasyon.bulutAyarla(std::nullopt, true);
    const OrtakAyar acik = kaynak.ayar();
    // Three ways in which a remote request loses its ground while it waits, each with the code it
    // must then give. Every one is tried against a signature, a filing and a query.
    const std::pair<std::function<void()>, QString> degisiklikler[] = {
        {[&] { istasyon.istasyonKapat(false); }, u"503 ORTAK_KAPALI"_s},
        {[&] { istasyon.cihazKaldir(u"uzak"_s); }, u"403 ORTAK_ESLESME_GECERSIZ"_s},
        {[&] { istasyon.bulutAyarla(false, std::nullopt); }, u"404 ORTAK_BULUT_YOK"_s},
    };
    for (const auto& [degistir, beklenen] : degisiklikler) {
        for (const QString& yol : {imzaYolu, gonderimYolu, sorguYolu}) {
            // The signature waits for the owner, the others for the server's keys.
            kaynak.degistir([&](OrtakAyar& a) { a = acik; });
            const Bekleyis<void> bekletme = anahtarBekletmesi.emplace();
            if (yol != imzaYolu)
                kaynak.degistir([](OrtakAyar& a) { a.anahtarlar.reset(); });
            sorular.clear();
            SurenCagri bekleyen(cagri(uzaktaki, yol));
            // The hold is taken once the key fetch has reached it, so an empty anahtarBekletmesi
            // or a question to the owner means that the request is really waiting. A change made
            // before that would meet it at the door and test less.
            ASSERT_TRUE(dondur([&] { return !anahtarBekletmesi || !sorular.isEmpty(); }, 30'000));
            degistir();
            bekletme.coz();
            // The consent comes after the change. The station has to check again after each wait
            // and not rely on what held when the request arrived.
            onay.coz(true);
            EXPECT_EQ(ozet(bekleyen.al()), beklenen) << qPrintable(yol);
        }
    }

    // The computer goes while another job has the card.
    const std::function<Gorev<OrtakTasimaSonucu>()> imzalar[] = {[&] { return cagri(istemci, imzaYolu); },
                                                                 [&] { return girisIste(istemci, 'a'); }};
    for (const auto& imza : imzalar) {
        kaynak.degistir([&](OrtakAyar& a) { a = acik; });
        const Bekleyis<void> kart = kartBekletmesi.emplace();
        SurenCagri bekleyen(imza());
        // The station has begun to look at the card. Removing the computer now must still stop
        // both the document and the log-in before either reaches the application.
        ASSERT_TRUE(dondur([&] { return !kartBekletmesi; }, 30'000));
        istasyon.cihazKaldir(u"yakin"_s);
        kart.coz();
        EXPECT_EQ(ozet(bekleyen.al()), u"403 ORTAK_ESLESME_GECERSIZ"_s);
    }
    const auto kartaGiden = [&](const auto& c) { return c.hedef == imzaYolu || c.hedef == girisYolu; };
    EXPECT_TRUE(std::ranges::none_of(uygulama.cagrilar, kartaGiden));
}

TEST_F(Istasyon, UzaktanIsOnayDahil110SaniyedeBaslamazsaHicBaslamaz)
{
    istasyon.bulutAyarla(std::nullopt, true);
    uygulama.tut = true;
    SurenCagri calisan(cagri(istemci, imzaYolu));
    SurenCagri yakindan(cagri(istemci, imzaYolu));
    SurenCagri uzaktan(cagri(uzaktaki, imzaYolu));
    // Two jobs are in the queue and the remote one is not yet among them, as it waits for the
    // owner. That time counts all the same: 50,000 ms here and 59,999 ms in the queue leave it one
    // millisecond.
    ASSERT_TRUE(siradaOlsun(2) && dondur([&] { return !sorular.isEmpty(); }, 30'000));
    saat.ilerlet(50'000);
    onay.coz(true);
    ASSERT_TRUE(siradaOlsun(3));
    saat.ilerlet(59'999);
    dondur();
    ASSERT_TRUE(siradaOlsun(3));

    // The card comes free in the very moment in which the time is over.
    uygulama.birak();
    saat.ilerlet(1);
    // The remote job gives up although the card is free in that moment. The near one has waited
    // just as long and still runs, so this limit is for remote work alone.
    EXPECT_EQ(ozet(uzaktan.al()), u"503 ORTAK_SIRA_SURE"_s);
    EXPECT_EQ(ozet(calisan.al()) + ozet(yakindan.al()), u"200200"_s);
    EXPECT_EQ(uygulama.sayi(imzaYolu), 2);
    EXPECT_EQ(olaylar().count(u"siradan-dustu"_s), 1);
}

TEST_F(Istasyon, SiraTekTekIslerBekleyeniVeCalisaniSinirlar)
{
    uygulama.tut = true;
    SurenCagri ilk(cagri(istemci, imzaYolu));
    ASSERT_TRUE(siradaOlsun(1));
    SurenCagri sabirsiz(cagri(istemci, imzaYolu));
    ASSERT_TRUE(siradaOlsun(2));
    // Sets the waiting jobs apart in age: sabirsiz has waited 200 seconds when cekilen joins, so
    // that one of them can run out of time while the others stay.
    saat.ilerlet(200'000);
    SurenCagri cekilen(cagri(istemci, u"/uyap/mts/takip-talebi"_s));
    ASSERT_TRUE(siradaOlsun(3));
    SurenCagri son(cagri(istemci, imzaYolu));
    ASSERT_TRUE(siradaOlsun(4));

    saat.ilerlet(1500);
    // The second in the waiting list is cekilen, behind sabirsiz, with the 1,500 ms since it
    // joined.
    const JSONDegeri satir = cagir(OrtakYollar::sira).json[u"bekleyen"].dizi().at(1);
    EXPECT_EQ(satir.birlestir({{u"id"_s, 0}}),
              json(R"({"id":0,"kullanici":"Av. Ece Misal","bilgisayar":"yakin PC",
        "is":"MTS takip talebi imzası","durum":"sırada","sira":2,"bekleme":1500})"));
    const QByteArray iptal = JSONDegeri(JSONDegeri::Nesne{{u"id"_s, satir[u"id"]}}).veri();
    // Another computer cannot take the job out of the queue. It gets the same answer as for a job
    // that does not exist.
    EXPECT_EQ(ozet(bekle(cagri(uzaktaki, OrtakYollar::siraIptal, iptal.constData()))),
              u"200 ORTAK_SIRADA_YOK"_s);
    EXPECT_EQ(ozet(cagir(OrtakYollar::siraIptal, iptal.constData())), u"200"_s);
    EXPECT_EQ(ozet(cekilen.al()), u"409 ORTAK_IPTAL"_s);
    EXPECT_EQ(istasyon.siradanCikar(metinYaDaBos(istasyon.siraDurumu()[u"aktif"][u"id"]))[u"ok"], false);

    // 200,000, 1,500 and 38,500 ms make 240,000: after four minutes of waiting sabirsiz is dropped
    // without having reached the application.
    saat.ilerlet(38'500);
    EXPECT_EQ(ozet(sabirsiz.al()), u"503 ORTAK_SIRA_SURE"_s);
    EXPECT_EQ(uygulama.cagrilar.size(), 1);
    // Now the first job has run for 360,000 ms. After six minutes its caller hears that the
    // outcome is uncertain, and the queue moves on to son.
    saat.ilerlet(120'000);
    EXPECT_EQ(ilk.al().json[u"belirsiz"], true);
    // The late end of the first job does not free the card for a third.
    uygulama.tutulanlar[0].coz();
    dondur();
    EXPECT_TRUE(siradaOlsun(1));
    uygulama.birak();
    EXPECT_EQ(ozet(son.al()), u"200"_s);
}

TEST_F(Istasyon, SiraIkiYuzBekleyendeDolar)
{
    uygulama.tut = true;
    // A deque builds each job in place and does not move the earlier ones when it grows. One job
    // runs and two hundred wait, so the next is turned away.
    std::deque<Suren<OrtakAgYaniti>> isler;
    for (int i = 0; i < 201; ++i)
        isler.emplace_back(istasyon.bulutIstegi(OrtakYollar::istek, muhurlu()));
    ASSERT_TRUE(siradaOlsun(201));
    EXPECT_EQ(ozet(cagir(imzaYolu)), u"503 ORTAK_SIRA_DOLU"_s);
    uygulama.birak();
    EXPECT_EQ(ozet(isler.back().al()), u"200"_s);
    EXPECT_EQ(uygulama.bitenler, 201);
}

TEST_F(Istasyon, ArayanGidinceBaslayanIsBiterBekleyenHicBaslamaz)
{
    uygulama.tut = true;
    {
        SurenCagri imza(cagri(uzaktaki, imzaYolu));
        SurenCagri gonderim(cagri(istemci, gonderimYolu));
        // The signature and the filing are with the application at the same time: a filing does
        // not wait for the card.
        ASSERT_TRUE(dondur([&] { return uygulama.cagrilar.size() == 2; }, 30'000));
        SurenCagri bekleyen(cagri(istemci, imzaYolu));
        ASSERT_TRUE(siradaOlsun(2));
    }
    // The callers are gone with the block. The waiting signature left the queue with its caller,
    // while the two begun jobs run to their end and are logged, since the card or the portal may
    // already have acted.
    EXPECT_TRUE(siradaOlsun(1));
    uygulama.birak();
    EXPECT_TRUE(dondur([&] { return olaylar() == "basladi basladi siradan-dustu bitti bitti"_L1; }));
    EXPECT_EQ(uygulama.bitenler, 2);
    EXPECT_EQ(uygulama.cagrilar.size(), 2);
    EXPECT_EQ(bildirimler.size(), 1);
}

TEST_F(Istasyon, AFilingThatIsGivenUpWhileItComesNeverStarts)
{
    // Slows the upload, so that the filing is still on its way when its caller gives up.
    const Bekleyis<void> yukleme = yavasYukleme.emplace();
    SurenCagri giden(cagri(uzaktaki, gonderimYolu));
    ASSERT_TRUE(dondur([&] { return yollar.size() == 1; }));
    int geriAlinan = 0;
    // Set after the filing has left, so it counts what the client sends next, which is the
    // withdrawal.
    yolda = [&](const QString&, HttpYanit&) { ++geriAlinan; };
    giden.iptalEt();
    ASSERT_TRUE(dondur([&] { return geriAlinan == 1; }));
    // The filing arrives after its own withdrawal. The station must know it by then and not start
    // it, and so the client can say for certain that nothing was sent.
    yukleme.coz();
    EXPECT_EQ(giden.al().json[u"gonderilmedi"], true);
    EXPECT_EQ(uygulama.sayi(gonderimYolu), 0);
}

TEST_F(Istasyon, YalnizGirisMetniniImzalar)
{
    girisImzasiVerilir();
    EXPECT_EQ(ozet(bekle(girisIste(istemci, 'a', u"Borcum var"_s))), u"403 ORTAK_SERBEST_IMZA_YASAK"_s);
    // Capital letters make an invalid window identifier; the same request with small letters is
    // accepted below.
    EXPECT_EQ(ozet(bekle(girisIste(istemci, 'A'))), u"400 ORTAK_ZARF"_s);
    EXPECT_EQ(ozet(cagir(girisYolu)), u"403 ORTAK_YASAK"_s);
    EXPECT_EQ(uygulama.sayi(girisYolu), 0);
    EXPECT_EQ(bekle(girisIste(istemci, 'a')).json, json(R"({"ok":true,"imzaliVeri":"v","txId":"t"})"));

    uygulama.yanitlar[girisYolu].govde = json(R"({"ok":true,"imzaliVeri":"v"})");
    // An answer without txId is no usable log-in, even with ok set. It opens no window, so the
    // total below is still the one of 'a'.
    EXPECT_EQ(ozet(bekle(girisIste(istemci, 'b'))), u"502 SIGN_FAIL"_s);
    uygulama.yanitlar[girisYolu] = YerelYanit::hata(401, u"PIN_YOK"_s, u"PIN yok."_s);
    EXPECT_EQ(ozet(bekle(girisIste(istemci, 'b'))), u"401 PIN_YOK"_s);
    EXPECT_EQ(cagir(OrtakYollar::uyapPencere).json[u"toplam"], 1);
    EXPECT_EQ(olaylar(), u"serbest-imza-reddi basladi bitti uyap-ac basladi bitti basladi bitti"_s);
}

TEST_F(Istasyon, KendiOturumuylaBirlikteBesOturumuAsmaz)
{
    girisImzasiVerilir();
    uygulama.yanitlar[oturumYolu].govde = json(R"({"status":"CONNECTED"})");
    // The station's own session and these three windows make four. A window that is already open
    // cannot be opened again.
    for (const char pencere : {'a', 'b', 'c'})
        bekle(girisIste(istemci, pencere));
    EXPECT_EQ(ozet(bekle(girisIste(istemci, 'c'))), u"400 ORTAK_ZARF"_s);
    uygulama.tut = true;
    SurenCagri besinci(girisIste(istemci, 'd'));
    ASSERT_TRUE(siradaOlsun(1));
    // Asked while the fifth is not yet signed, so there seems to be room. The limit has to be
    // checked again when its turn comes, or both would pass.
    SurenCagri altinci(girisIste(istemci, 'e'));
    ASSERT_TRUE(siradaOlsun(2));
    uygulama.birak();
    EXPECT_EQ(ozet(besinci.al()), u"200"_s);
    EXPECT_EQ(ozet(altinci.al()), u"409 UYAP_OTURUM_SINIRI"_s);
    EXPECT_EQ(altinci.al().json[u"oturum"],
              json(R"({"ok":true,"sinir":5,"toplam":5,"pencere":4,"istasyonOturumu":true,"buCihaz":4})"));

    saat.ilerlet(200'000);
    // The list names the windows that are still open at the computer that sends it. From uzaktaki
    // it changes nothing, as the four belong to istemci. From istemci it keeps 'a' and closes the
    // other three; the number and the unknown window are passed over.
    const char* aciklar = R"({"acik":["aaaaaaaaaaaaaaaa",7,"ffffffffffffffff"]})";
    EXPECT_EQ(bekle(cagri(uzaktaki, OrtakYollar::uyapPencere, aciklar)).json[u"pencere"], 4);
    EXPECT_EQ(cagir(OrtakYollar::uyapPencere, aciklar).json[u"pencere"], 1);
    EXPECT_EQ(olaylar().count(u"uyap-kapandi"_s), 3);
    // A window lasts 300 seconds after the last report that named it. The call in between names
    // none and must not renew it, or it would still be there one millisecond later.
    saat.ilerlet(300'000);
    EXPECT_EQ(cagir(OrtakYollar::uyapPencere).json[u"pencere"], 1);
    saat.ilerlet(1);
    EXPECT_EQ(cagir(OrtakYollar::uyapPencere).json[u"pencere"], 0);
}

TEST_F(Istasyon, DurumunuSoylerKartiSeyrekOkur)
{
    uygulama.yanitlar[oturumYolu].govde = json(R"({"status":"CONNECTED","oturumTuru":"eimza"})");
    uygulama.yanitlar[u"/esign/pin/status"_s].govde = json(R"({"var":1})");
    const JSONDegeri durum = cagir(OrtakYollar::uzakDurum).json;
    JSONDegeri oturum = durum[u"uyap"];
    oturum.ayarla(u"kisi"_s, nullptr);
    EXPECT_EQ(oturum, json(R"({"status":"CONNECTED","tc":"10000000146","kisi":null,"hata":null,"adres":null,
        "oturumTuru":"eimza"})"));
    // Without a token the computer still learns the name, but not the identity number.
    const JSONDegeri haksiz = bekle(istemci.cagir(OrtakYollar::uzakDurum, u"GET"_s)).json[u"uyap"];
    EXPECT_TRUE(haksiz[u"tc"].nullMu()) << "her number is for those whom she has given a right";
    EXPECT_EQ(haksiz[u"kisi"], durum[u"uyap"][u"kisi"]);
    EXPECT_EQ(durum[u"esign"], json(R"({"ready":true,"driver":null,"sahip":"DENİZ ÖRNEK"})"));
    EXPECT_EQ(durum[u"pin"], json(R"({"var":true,"koruma":null})"));
    cagir(OrtakYollar::uzakDurum);
    // Two full status calls and the one without a token came to a single reading of the card.
    EXPECT_EQ(kartOkumalari, 1);

    // Busy signing, then pulled out, then exchanged for a colleague's who has connected, too.
    const auto kart = [&](std::optional<QString> no) {
        takiliKart = std::move(no);
        return cagir(OrtakYollar::uzakDurum).json[u"esign"][u"ready"];
    };
    EXPECT_EQ(kart(std::nullopt), true);
    EXPECT_EQ(kart(QString()), false);
    // Card and portal session now both belong to someone else, and agree with each other. The
    // station must still compare them with its owner, report neither as usable and show no number
    // or name.
    kartTc = uyapTc = u"20000000282"_s;
    EXPECT_EQ(kart(u"2"_s), false);
    const JSONDegeri baskasi = cagir(OrtakYollar::uzakDurum).json;
    EXPECT_EQ(baskasi[u"uyap"][u"status"], u"DISCONNECTED"_s);
    EXPECT_TRUE(baskasi[u"uyap"][u"tc"].nullMu() && baskasi[u"esign"][u"sahip"].nullMu());
    istasyon.istasyonKapat(false);
    bekle(ac());
    EXPECT_EQ(kart(u"2"_s), true) << "the same card, and the station is hers now";

    uygulama.hata = std::make_exception_ptr(std::runtime_error("x"));
    EXPECT_EQ(cagir(OrtakYollar::uzakDurum).json[u"uyap"][u"status"], u"DISCONNECTED"_s);
}

TEST_F(Istasyon, YalnizKendiSahibininKartiniVeOturumunuKullandirir)
{
    // Gives the answers to a query, a filing and a signature, in this order. The first two hang on
    // whose portal session it is, the third on whose card is in the reader.
    const auto sonuclar = [&] {
        QStringList yanitlar;
        for (const QString& yol : {sorguYolu, gonderimYolu, imzaYolu})
            yanitlar.append(ozet(cagir(yol)));
        return yanitlar.join(u", ");
    };
    const Sahip sahip = kartTc;
    uyapTc = u"20000000282"_s;
    EXPECT_EQ(sonuclar(), u"403 ORTAK_BASKA_KISI, 403 ORTAK_BASKA_KISI, 200"_s);
    uyapTc.reset();
    EXPECT_EQ(sonuclar(), u"409 OTURUM_YOK, 409 OTURUM_YOK, 200"_s);
    // Without a session, as after a restart, her archive answers those who read.
    uyapAcik = false;
    EXPECT_EQ(sonuclar(), u"409 OTURUM_YOK, 409 OTURUM_YOK, 200"_s);
    // With the session closed the archive decides for queries: another's is refused, the owner's
    // is readable. A filing needs a session in both cases.
    arsivTc = u"20000000282"_s;
    EXPECT_EQ(sonuclar(), u"403 ORTAK_BASKA_KISI, 409 OTURUM_YOK, 200"_s);
    arsivTc = sahip;
    EXPECT_EQ(sonuclar(), u"200, 409 OTURUM_YOK, 200"_s);
    uyapAcik = true;
    EXPECT_EQ(sonuclar(), u"409 OTURUM_YOK, 409 OTURUM_YOK, 200"_s)
        << "the session's holder is not known yet";
    // The other way round: the session is the owner's and the card is not. Queries and filings
    // work, while signature and log-in are refused before the application is called.
    uyapTc = sahip;
    kartTc = u"20000000282"_s;
    girisImzasiVerilir();
    EXPECT_EQ(sonuclar(), u"200, 200, 403 ORTAK_BASKA_KISI"_s);
    EXPECT_EQ(ozet(bekle(girisIste(istemci, 'a'))), u"403 ORTAK_BASKA_KISI"_s);
    EXPECT_EQ(uygulama.sayi(girisYolu), 0);

    // Nor does the owner's account lend another's card.
    EXPECT_EQ(hatasi(ac()).kod, u"ORTAK_BASKA_KISI"_s);
    istasyon.istasyonKapat(true);
    kartTc.reset();
    EXPECT_EQ(hatasi(ac()).kod, u"ORTAK_KART_YOK"_s);
    kartTc = sahip;
    bekle(ac());
    EXPECT_EQ(ayar().kartTc, sahip);

    // Whoever had been taken for its holder: closed, it becomes hers whose card opens it.
    istasyon.istasyonKapat(false);
    kartTc = u"20000000282"_s;
    EXPECT_EQ(hatasi(ac()).kod, u"ORTAK_BASKA_KISI"_s) << "while the portal is the other's";
    uyapTc.reset();
    bekle(ac());
    EXPECT_EQ(ayar().kartTc, kartTc);
}

TEST_F(Istasyon, EskidenAcilmisIstasyonSahibiniKonuktanOgrenmez)
{
    kaynak.degistir([](OrtakAyar& a) { a.istasyon->kartTc.reset(); });
    // Puts a guest's card in and keeps the owner's number for later. The station has no holder on
    // record, and the guest's card must not become it; with the owner's card back, the same query
    // writes the number down.
    const Sahip sahip = std::exchange(kartTc, u"20000000282"_s);
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"409 OTURUM_YOK"_s);
    EXPECT_FALSE(ayar().kartTc);
    kartTc = sahip;
    EXPECT_EQ(ozet(cagir(sorguYolu)), u"200"_s);
    EXPECT_EQ(ayar().kartTc, sahip);
}

TEST_F(Istasyon, SonuKaydedilmemisIsiBelirsizGosterirSureniGostermez)
{
    // A start without an end, left by an earlier run. As no such job is running, the reader is
    // shown an uncertain one.
    kayit->yaz({{u"olay"_s, u"basladi"_s}, {u"id"_s, u"yarim"_s}});
    cagir(imzaYolu);
    uygulama.tut = true;
    SurenCagri suren(cagri(istemci, gonderimYolu));
    ASSERT_TRUE(dondur([&] { return uygulama.cagrilar.size() == 2; }, 30'000));
    // Two entries are asked for and three jobs exist. The filing that is still held must not
    // appear as uncertain, so the two are the unfinished and the finished one.
    const JSONDegeri::Dizi kayitlar = bekle(istasyon.kayitlariOku(2))[u"kayitlar"].dizi();
    ASSERT_EQ(kayitlar.size(), 2);
    EXPECT_EQ(kayitlar[0], json(R"({"olay":"belirsiz","id":"yarim"})"));
    EXPECT_EQ(kayitlar[1][u"olay"], u"bitti"_s);

    for (int i = 0; i < 1000; ++i)
        kayit->yaz({});
    // Zero gives the usual 200 entries, and more than a thousand are not given out.
    EXPECT_EQ(bekle(istasyon.kayitlariOku(0))[u"kayitlar"].dizi().size(), 200);
    EXPECT_EQ(bekle(istasyon.kayitlariOku(5000))[u"kayitlar"].dizi().size(), 1000);
}

TEST_F(Istasyon, RetlerYapilaniListedenDusurmez)
{
    cagir(imzaYolu);
    for (int i = 0; i < 20; ++i)
        bekle(istemci.cagir(imzaYolu, u"POST"_s, {}, belirtec(R"(["sorgu"])")));
    // Four entries are asked for with twenty refusals newer than the rest. The three real events
    // come first and the refusals get the one place left.
    const JSONDegeri::Dizi kayitlar = bekle(istasyon.kayitlariOku(4))[u"kayitlar"].dizi();
    QStringList olaylar;
    for (const JSONDegeri& kayit : kayitlar)
        olaylar.append(metinYaDaBos(kayit[u"olay"]));
    EXPECT_EQ(olaylar, (QStringList{u"istasyon-acildi"_s, u"bulut-acildi"_s, u"bitti"_s, u"yetkisiz"_s}));
    // Where nothing else is there, they have the page.
    EXPECT_EQ(bekle(istasyon.kayitlariOku(15))[u"kayitlar"].dizi().size(), 15);
}

TEST_F(Istasyon, SaatYanlisKurulmusOlsaDaYalnizKendiSahibininKayitlariniGosterir)
{
    const auto yaz = [&](const char* id, const char* zaman) {
        kayit->yaz({{u"olay"_s, u"bitti"_s},
                    {u"id"_s, QString::fromLatin1(id)},
                    {u"z"_s, QString::fromLatin1(zaman)}});
    };
    yaz("eski", "2020-01-01");
    bekle(ac({{u"belirtec"_s, sahipBelirteci(u"can"_s)}}));
    // The dates contradict the order of writing on purpose. What belongs to which owner follows
    // from the place between the openings in the log: by date, this entry would come after all the
    // others.
    yaz("can", "2040-01-01");
    bekle(ac());
    yaz("yeni", "2020-01-01");
    const JSONDegeri okunan = bekle(istasyon.kayitlariOku({}));
    QStringList gorunen;
    for (const JSONDegeri& is : okunan[u"kayitlar"].dizi()) {
        if (is[u"id"].metinDegeri())
            gorunen.append(metinYaDaBos(is[u"id"]));
    }
    EXPECT_EQ(gorunen, (QStringList{u"eski"_s, u"yeni"_s}));
}

TEST(DosyaOrtakKayit, SatirSatirYazarBozukSatiriAtlarVeDoner)
{
    const QTemporaryDir klasor;
    // The folder does not exist yet, so the first write has to create it.
    QFile dosya(klasor.filePath(u"yeni/kayit.jsonl"_s));
    ElleSaat saat;
    DosyaOrtakKayit kayit(dosya.fileName(), saat);
    kayit.yaz({{u"olay"_s, u"a"_s}, {u"yok"_s, nullptr}});
    EXPECT_FALSE(dosya.permissions() & (QFile::ReadGroup | QFile::ReadOther));
    ASSERT_TRUE(dosya.open(QIODevice::ReadWrite | QIODevice::Unbuffered));
    EXPECT_EQ(dosya.readAll(), "{\"z\":\"2025-10-09T08:53:20.000Z\",\"olay\":\"a\"}\n");
    // The beginning is twelve bytes long, so the file ends at exactly 5 MiB, with an array that is
    // no entry and a line that breaks off. At the limit the next entry still fits without a
    // rotation and has to start on a line of its own; the one after it rotates.
    dosya.write("[]\n{\"yarim\":" + QByteArray((5 << 20) - dosya.size() - 12, ' '));

    kayit.yaz({{u"olay"_s, u"b"_s}});
    EXPECT_FALSE(QFile::exists(dosya.fileName() + u".1"_s));
    kayit.yaz({{u"olay"_s, u"c"_s}});
    EXPECT_LT(QFile(dosya.fileName()).size(), 100);
    QString olaylar;
    for (const JSONDegeri& satir : kayit.oku())
        olaylar += metinYaDaBos(satir[u"olay"]);
    EXPECT_EQ(olaylar, u"abc"_s);
}

TEST(DosyaOrtakKayit, YazilamayanIsiYazilincayaKadarTutar)
{
    const QTemporaryDir klasor;
    // A plain file stands where the log's folder should be, so writing fails until it is removed.
    QFile engel(klasor.filePath(u"yer"_s));
    ASSERT_TRUE(engel.open(QIODevice::WriteOnly));
    ElleSaat saat;
    DosyaOrtakKayit kayit(engel.fileName() + u"/kayit.jsonl"_s, saat);
    const auto olaylar = [](OrtakKayitPortu& okunan) {
        QStringList liste;
        for (const JSONDegeri& satir : okunan.oku())
            liste.append(metinYaDaBos(satir[u"olay"]));
        return liste.join(u' ');
    };
    kayit.yaz({{u"olay"_s, u"basladi"_s}});
    kayit.yaz({{u"olay"_s, u"yetkisiz"_s}});
    // The start of a job is kept in memory for the next write, while a refusal is given up. The
    // second log object below reads the file afresh, which shows that the kept entry was written
    // before the new one.
    EXPECT_EQ(olaylar(kayit), u"basladi"_s);
    ASSERT_TRUE(engel.remove());
    kayit.yaz({{u"olay"_s, u"bitti"_s}});
    DosyaOrtakKayit yeniden(engel.fileName() + u"/kayit.jsonl"_s, saat);
    EXPECT_EQ(olaylar(yeniden), u"basladi bitti"_s);
}

TEST(DosyaOrtakKayit, YapilaniKimseTasiramaz)
{
    const QTemporaryDir klasor;
    ElleSaat saat;
    DosyaOrtakKayit kayit(klasor.filePath(u"kayit.jsonl"_s), saat);
    const auto yaz = [&](const char* olay, const char* id, const char* sonuc = nullptr) {
        kayit.yaz({{u"olay"_s, QString::fromLatin1(olay)},
                   {u"cihazId"_s, u"c"_s},
                   {u"id"_s, QString::fromLatin1(id)},
                   {u"sonuc"_s, sonuc ? JsonDeger(QString::fromLatin1(sonuc)) : nullptr}});
    };
    yaz("basladi", "imza");
    yaz("bitti", "imza", "tamam");
    // Of this one nobody knows how it ended; its identifier comes again, in a job that did nothing.
    yaz("basladi", "yarim");
    // Two starts and one end under the same identifier: the end speaks for one of them, so one
    // start must stay open.
    yaz("basladi", "yarim");
    yaz("bitti", "yarim", "gonderilmedi");
    const QString uzun(10'000, u'a');
    // Some 13 MB of refusals, more than twice the 5 MiB limit, so the two jobs have to survive
    // more than one rotation. The refusals themselves are left behind, as the small size of the
    // older file shows.
    for (int i = 0; i < 1'300; ++i)
        kayit.yaz({{u"olay"_s, i % 2 ? u"yetkisiz"_s : u"uzak-red"_s}, {u"yol"_s, uzun}});

    QStringList kalan;
    for (const JSONDegeri& satir : kayit.oku()) {
        if (satir[u"id"].metinDegeri())
            kalan.append(metinYaDaBos(satir[u"olay"]) + u' ' + metinYaDaBos(satir[u"id"]));
    }
    EXPECT_EQ(kalan, (QStringList{u"bitti imza"_s, u"basladi yarim"_s}));
    EXPECT_LT(QFile(klasor.filePath(u"kayit.jsonl.1"_s)).size(), 1'000);
}

TEST(DosyaOrtakKayit, YaridaKesilenDevirIsleriIkilemez)
{
    const QTemporaryDir klasor;
    QFile yeni(klasor.filePath(u"kayit.jsonl"_s));
    QFile eski(yeni.fileName() + u".1"_s);
    const QByteArray isler = R"({"olay":"bitti","id":"a"})"
                             "\n"
                             R"({"olay":"bitti","id":"b"})"
                             "\n";
    ASSERT_TRUE(yeni.open(QIODevice::WriteOnly) && eski.open(QIODevice::WriteOnly));
    yeni.write(isler + QByteArray(5 << 20, ' '));
    // Both lines are equally long, so half of the text is exactly the first entry. This is what a
    // rotation leaves when it stops midway: 'a' stands in both files and 'b' in the newer one
    // alone.
    eski.write(isler.first(isler.size() / 2));
    yeni.close();
    eski.close();

    ElleSaat saat;
    DosyaOrtakKayit(yeni.fileName(), saat).yaz({});
    ASSERT_TRUE(eski.open(QIODevice::ReadOnly));
    // The repeated rotation adds what was missing and does not write 'a' a second time.
    EXPECT_EQ(eski.readAll(), isler);
}

TEST(DosyaOrtakKayit, DoluncaEskininGunleriniSayarHicbirIsiDusurmez)
{
    const QTemporaryDir klasor;
    const QString yol = klasor.filePath(u"kayit.jsonl"_s);
    constexpr qint64 sinir = 100'000;
    ElleSaat saat;
    DosyaOrtakKayit kayit(yol, saat, sinir);
    // Builds one finished job; boy pads the portal path so that a line can be made as long as
    // needed.
    const auto satir = [](const char* gun, const char* kim, const char* is, qsizetype boy = 0) {
        return JSONDegeri(JSONDegeri::Nesne{{u"z"_s, QString::fromLatin1(gun)},
                                            {u"olay"_s, u"bitti"_s},
                                            {u"kullaniciId"_s, QString::fromLatin1(kim)},
                                            {u"yol"_s, QString::fromLatin1(is)},
                                            {u"sonuc"_s, u"tamam"_s},
                                            {u"uyapYol"_s, QString(boy, u'a')}})
                   .veri() +
               '\n';
    };
    QFile eski(yol + u".1"_s);
    ASSERT_TRUE(eski.open(QIODevice::WriteOnly));
    eski.write(satir("2025-01-02T10", "ece", "odeme") + satir("2025-01-02T11", "can", "odeme"));
    const QByteArray sel = satir("2025-01-02T12", "ece", "imza", 500);
    // At 599 bytes a line this makes over 150 signatures of one person on one day, enough to fill
    // the older file behind the two payments.
    while (eski.size() <= sinir)
        eski.write(sel);
    // A line of 75,000 zero bytes holds no entry. The size checked after the rotation is below
    // that, so it must have been dropped.
    eski.write(QByteArray(sinir * 3 / 4, '\0') + '\n');
    eski.close();
    QFile yeni(yol);
    ASSERT_TRUE(yeni.open(QIODevice::WriteOnly));
    yeni.write(satir("2025-01-03T10", "can", "imza") + QByteArray(5 << 20, ' '));
    yeni.close();

    kayit.yaz({});
    ASSERT_LT(eski.size(), sinir * 3 / 4);
    ASSERT_TRUE(eski.open(QIODevice::ReadOnly));
    QStringList isler;
    for (const QByteArray& metin : eski.readAll().split('\n')) {
        const JSONDegeri is = JSONDegeri::ayristir(metin).value_or(nullptr);
        const QString ozet = metinYaDaBos(is[u"kullaniciId"]) + u' ' + metinYaDaBos(is[u"yol"]);
        // An entry with adet stands for that many jobs of a day, and more than fifty in one show
        // that the flood was condensed. Neighbours with the same person and job are listed once.
        if (is[u"adet"].tamsayiDegeri().value_or(0) > 50)
            isler.append(u"…"_s);
        if (isler.isEmpty() || isler.last() != ozet)
            isler.append(ozet);
    }
    // The payments keep their own entries, and the newer file's signature follows the older ones.
    // The blank at the end comes from the empty piece behind the last line break.
    EXPECT_EQ(isler.join(u", "), u"ece odeme, can odeme, …, ece imza, can imza,  "_s);
}
