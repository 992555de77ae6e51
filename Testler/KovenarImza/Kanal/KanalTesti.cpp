/*
 * Pins the fixed points of the channel between client, station and relay: key derivation and
 * sealed envelopes, signed tokens, allowed servers, discovery messages, the reading of relay
 * answers and the stored settings. The cases feed fixed bytes or texts and compare exact results
 * or error codes, so a change to these formats shows up here. hataKodu turns a thrown error into
 * its code, and muhurle makes the envelopes that the opening and parsing tests then take apart.
 * The settings tests work on an in-memory store, which two of them make locked or slow.
 */
#include "Deneme/Sunucu/YetkiImzacisi.h"
#include "KovenarImza/HttpTasiyici.h"
#include "KovenarImza/Kanal/KesifIletisi.h"
#include "KovenarImza/Kanal/OrtakAg.h"
#include "KovenarImza/Kanal/OrtakAyarKaynagi.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarImza/Kanal/OrtakKripto.h"
#include "KovenarImza/Kanal/OrtakSiniflama.h"
#include "KovenarImza/Kanal/OrtakSunucu.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"
#include "KovenarImza/Kanal/Scrypt.h"
#include "KovenarTemel/Kripto/Egri25519.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"
#include "Testler/Ciftler/Json.h"

#include <QSemaphore>
#include <QThreadPool>

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::imza;

namespace {

// An empty result means that nothing was thrown. Only KovenarHatasi is caught; anything else
// passes through and fails the test.
QString hataKodu(const std::function<void()>& islem)
{
    try {
        islem();
    } catch (const KovenarHatasi& hata) {
        return hata.kod;
    }
    return {};
}

const QByteArray anahtar(32, 'k');

// Both members stay in base64, as they stand in the body.
struct Zarf
{
    QByteArray n;
    QByteArray t;
};

// Twelve bytes of 0xff give a nonce that is sixteen slashes in base64, which the tests on URL-safe
// letters and escaped slashes count on.
Zarf muhurle(const QByteArray& duz, char nonce = '\xff')
{
    const JSONDegeri govde = JSONDegeri::oku(
        OrtakKripto::muhurluGovde({{u"ok"_s, true}}, anahtar, u"ek"_s, duz, QByteArray(12, nonce)));
    return {govde[u"n"].metinHali().toLatin1(), govde[u"t"].metinHali().toLatin1()};
}

} // namespace

// The expected bytes come from another implementation of the same primitives.
TEST(OrtakKripto, BaskaBirUygulamaylaAyniBaytlariUretir)
{
    const QByteArray istemci(32, '\1');
    const QByteArray istasyon(32, '\2');
    const QByteArray istemciSpki = OrtakKripto::spkiOlustur(x25519AcikAnahtar(istemci));
    const QByteArray istasyonSpki = OrtakKripto::spkiOlustur(x25519AcikAnahtar(istasyon));
    const QByteArray kod = OrtakKripto::kodAnahtari(u" abcd-efgh\n"_s, QByteArray(16, '\3'));
    const QByteArray kanal = OrtakKripto::kanalAnahtari(
        OrtakKripto::ortakSir(istemci, OrtakKripto::acikAnahtarCoz(istasyonSpki)), kod);
    EXPECT_EQ(kanal.toHex(), "53299db508703007ea4b71d8a911807dc16059351bcf4aab73dd85f38c703a12");
    EXPECT_EQ(OrtakKripto::dogrulamaKodu(kanal), u"757153"_s);
    EXPECT_EQ(OrtakKripto::istemciKaniti(kod, istemciSpki, istasyonSpki).toBase64(),
              "jXkqkc79FnueLeUmnGAiCuvK0geVXG4tKLAZFoqN8CU=");
    // The two proofs take the same inputs yet differ, so neither side can pass by echoing the
    // other's.
    EXPECT_EQ(OrtakKripto::istasyonKaniti(kod, istemciSpki, istasyonSpki).toBase64(),
              "33ohK/veymq+pFdBeC/zW+qHysNr7Jbi8IKmEHlZ0Xs=");
    // Two bytes of text and the 16-byte tag make 18 bytes, hence the 24 base64 characters of t.
    EXPECT_EQ(OrtakKripto::muhurluGovde({{u"ok"_s, true}}, kanal, OrtakKripto::Ek::yanit(u"c"_s, u"i"_s),
                                        "{}", QByteArray(12, '\4')),
              R"({"ok":true,"n":"BAQEBAQEBAQEBAQE","t":"cWTaVr0pRG7ph0O0Pjpi3sI2"})");
}

TEST(OrtakKripto, KullanilamayanAnahtarlariVeParametreleriReddeder)
{
    const QByteArray spki = OrtakKripto::spkiOlustur(anahtar);
    EXPECT_EQ(hataKodu([&] { OrtakKripto::acikAnahtarCoz(spki.chopped(1)); }), u"ORTAK_ZARF"_s);
    EXPECT_EQ(hataKodu([&] { OrtakKripto::imzaAnahtariCoz(spki); }), u"ORTAK_ZARF"_s);
    EXPECT_THROW(OrtakKripto::ortakSir(anahtar, QByteArray(32, '\0')), KriptoHatasi);
    EXPECT_THROW(Scrypt::turet("a", "b", 3, 8, 1, 32), KriptoHatasi);
    EXPECT_THROW(Scrypt::turet("a", "b", 16, 8, 1, 0), KriptoHatasi);
    // The low five bits of a byte pick its character: 0x20 gives A like 0x00, and 0xff gives 9
    // like 0x1f.
    EXPECT_EQ(OrtakKripto::kodBicimle(OrtakKripto::kodUret(QByteArray::fromHex("00081f20ff0d1718"))),
              u"AJ9A-9PZ2"_s);
    EXPECT_EQ(OrtakKripto::kodNormallestir(u"ı-İş0 o"_s), u"I0O"_s);
}

TEST(OrtakKripto, ZarfYalnizKendiAnahtariVeBaglamiylaAcilir)
{
    const QByteArray duz(40, '\xfb');
    const auto zarf = muhurle(duz);
    // 40 bytes and the 16-byte tag make 56, so the base64 text ends in one padding sign. The
    // sloppy copy loses it, uses the URL-safe letters and carries a line break, and must open all
    // the same.
    const QByteArray ozensiz =
        QByteArray(zarf.t).replace('+', '-').replace('/', '_').replace('=', "").insert(4, "\n ");
    EXPECT_EQ(OrtakKripto::ac(anahtar, u"ek"_s, "________________", ozensiz), duz);

    const QString gecersiz = u"ORTAK_ESLESME_GECERSIZ"_s;
    const auto bos = muhurle({}, 'n');
    // A well-formed envelope that does not authenticate gives ORTAK_ESLESME_GECERSIZ, even when
    // the key has the wrong length. ORTAK_ZARF is for broken pieces, and for bos, whose sealed
    // text is empty.
    const std::tuple<QByteArray, QString, QByteArray, QByteArray, QString> ornekler[] = {
        {anahtar, u"başka"_s, zarf.n, zarf.t, gecersiz},
        {QByteArray(32, 'x'), u"ek"_s, zarf.n, zarf.t, gecersiz},
        {"kısa", u"ek"_s, zarf.n, zarf.t, gecersiz},
        {anahtar, u"ek"_s, bos.n, zarf.t, gecersiz},
        {anahtar, u"ek"_s, zarf.n.chopped(1), zarf.t, u"ORTAK_ZARF"_s},
        {anahtar, u"ek"_s, zarf.n, "!" + zarf.t, u"ORTAK_ZARF"_s},
        {anahtar, u"ek"_s, bos.n, bos.t, u"ORTAK_ZARF"_s},
    };
    for (const auto& ornek : ornekler)
        EXPECT_EQ(
            hataKodu([&] { OrtakKripto::ac(get<0>(ornek), get<1>(ornek), get<2>(ornek), get<3>(ornek)); }),
            get<4>(ornek));
}

TEST(OrtakIleti, ZarfiHerYazilisindaOkurVeKalabalikGovdeyiOkumaz)
{
    const auto zarf = muhurle("gizli");
    const QByteArray n = R"("n":")" + zarf.n + '"';
    const QByteArray t = R"("t":")" + zarf.t + '"';
    // The order of members, blanks and escaped slashes must not matter. n is all slashes here, so
    // the last form is sure to hold escapes.
    const QByteArray govdeler[] = {R"({"c":"x",)" + n + ',' + t + '}', '{' + t + ',' + n + R"(,"c":"x"})",
                                   '{' + n + ',' + t + R"(,"c":"x"})",
                                   QByteArray(R"({ "c": "x", )" + n + ", " + t + " }").replace('/', "\\/")};
    for (const QByteArray& govde : govdeler) {
        const auto ileti = OrtakIleti::govdeCoz(govde);
        EXPECT_EQ(ileti[u"c"], u"x"_s) << govde.constData();
        EXPECT_EQ(ileti.ac(anahtar, u"ek"_s), "gizli") << govde.constData();
    }
    // None of these is an envelope, and none is an error either. The t inside x does not count for
    // the outer object.
    for (const char* govde : {"", "null", "[]", R"({"n":"","x":{"a":1,"t":"b"}})"})
        EXPECT_FALSE(OrtakIleti::govdeCoz(govde).zarfli()) << govde;
    EXPECT_EQ(hataKodu([] { OrtakIleti::govdeCoz(R"({"c":,"t":"a"})"); }), u"ORTAK_ZARF"_s);
    EXPECT_EQ(hataKodu([] { OrtakIleti::govdeCoz('[' + QByteArray("0,").repeated(20'000) + "0]"); }),
              u"ORTAK_ZARF"_s);
}

TEST(YetkiBelirteci, YalnizSunucununImzaladiginiSuresiIcindeKabulEder)
{
    const deneme::YetkiImzacisi imzaci(u"k1"_s);
    const deneme::YetkiImzacisi yabanci(u"k2"_s);
    // Both keys carry the id k1, with the right one first. The foreign token that claims k1 is
    // still refused below, so the first key of an id decides.
    const QList<YetkiBelirteci::AcikAnahtar> anahtarlar{{u"k1"_s, imzaci.acik()}, {u"k1"_s, yabanci.acik()}};
    const JSONDegeri yuk = json(R"({"tid":"t","uid":"u","sahip":"s","yetki":["imza"],"exp":1000.5})");
    const auto ile = [&](const char* ek) { return yuk.birlestir(json(ek).nesne()).nesne(); };
    const QString iyi = imzaci.belirtec(yuk.nesne());

    // 1'000'500 ms is exactly exp, 1000.5 s, and still passes; the sample with 1000.499 has run
    // out.
    const auto okunan = YetkiBelirteci::dogrula(iyi, anahtarlar, 1'000'500);
    EXPECT_EQ(okunan, (YetkiBelirteci::Yuk{1, u"k1"_s, u"t"_s, u"u"_s, {}, u"s"_s, {u"imza"_s}, 1000.5}));
    EXPECT_FALSE(okunan.yetkisiVar(u"sorgu"));

    const QString yukseltilmis = imzaci.belirtec(ile(R"({"yetki":["sahip"]})")).section(u'.', 0, 0);
    const std::pair<QString, const char*> ornekler[] = {
        {{}, "ORTAK_BELIRTEC_YOK"},
        {u"a."_s + iyi, "ORTAK_BELIRTEC_YOK"},
        {yukseltilmis + u'.', "ORTAK_BELIRTEC_YOK"},
        {u"abcde.abcd"_s, "ORTAK_BELIRTEC"},
        {yabanci.belirtec(yuk.nesne()), "ORTAK_ANAHTAR_BILINMIYOR"},
        {yabanci.belirtec(ile(R"({"kid":"k1"})")), "ORTAK_BELIRTEC"},
        {yukseltilmis + u'.' + iyi.section(u'.', 1), "ORTAK_BELIRTEC"},
        {imzaci.belirtec(ile(R"({"v":2})")), "ORTAK_BELIRTEC"},
        {imzaci.belirtec(ile(R"({"sahip":null})")), "ORTAK_BELIRTEC"},
        {imzaci.belirtec(ile(R"({"exp":1000.499})")), "ORTAK_BELIRTEC_SURE"},
    };
    for (const auto& ornek : ornekler)
        EXPECT_EQ(hataKodu([&] { YetkiBelirteci::dogrula(ornek.first, anahtarlar, 1'000'500); }),
                  QLatin1StringView(ornek.second))
            << qPrintable(ornek.first);
}

TEST(OrtakSunucu, YalnizTaninanSunuculariKullanir)
{
    // sunucu reads both through its callbacks, so the later assignments take effect without
    // building it anew.
    QMap<QByteArray, QString> ortam;
    QString kv = u"https://api.kovenar.example"_s;
    const OrtakSunucu sunucu{[&](const char* ad) { return ortam.value(ad); }, [&] { return kv; }};
    const QString tz = sunucu.izinliAdresler().first();
    const QString yerel = u"http://127.0.0.1:8080"_s;
    EXPECT_TRUE(sunucu.izinli(kv));
    EXPECT_FALSE(sunucu.izinli(yerel) || sunucu.izinli({}) || sunucu.izinli(kv + u'/'));
    EXPECT_EQ(sunucu.marka(kv), u"kv"_s);
    EXPECT_EQ(sunucu.marka(u"https://sahtekovenar.example"_s), u"tz"_s);
    EXPECT_EQ(sunucu.adres(u"buro"_s, tz), tz);
    // A saved address that is not on the list gives way to kv, whereas a tz: or kv: prefix on the
    // office overrides the saved address.
    EXPECT_EQ(sunucu.adres(u"buro"_s, u"https://eski-adres.test"_s), kv);
    EXPECT_EQ(sunucu.adres(u"tz:buro"_s, kv), tz);

    // Blanks, trailing slashes and empty entries go, so one address is left after the three that
    // come first. The plain http address has no effect until TZ_ORTAK_YEREL is set.
    ortam = {{"TZ_ORTAK_API", u" https://a.example// ,,"_s}, {"TZ_ORTAK_API_KV", yerel + u'/'}};
    EXPECT_EQ(sunucu.izinliAdresler().mid(3), QStringList{u"https://a.example"_s});
    EXPECT_EQ(sunucu.adres(u"kv:buro"_s, tz), kv);
    ortam["TZ_ORTAK_YEREL"] = u"1"_s;
    EXPECT_EQ(sunucu.adres(u"kv:buro"_s, tz), yerel);
    EXPECT_EQ(sunucu.marka(yerel), u"kv"_s);
    EXPECT_FALSE(sunucu.izinli(yerel + u".example"_s) || sunucu.izinli(yerel + u'\n'));

    // A real office's server has any name; what the settings say is the product's.
    ortam.clear();
    kv = u"https://api.buro.test"_s;
    EXPECT_TRUE(sunucu.izinli(kv));
    EXPECT_EQ(sunucu.marka(kv), u"kv"_s);
    EXPECT_EQ(sunucu.adres(u"kv:buro"_s, kv), kv);
    EXPECT_EQ(sunucu.adres(u"kv:buro"_s, tz), kv);

    // An office without a prefix counts as tz.
    EXPECT_TRUE(OrtakSunucu::ayniBuroMu(u"tz:a"_s, u"a"_s));
    EXPECT_FALSE(OrtakSunucu::ayniBuroMu(u"kv:a"_s, u"a"_s));
    EXPECT_FALSE(OrtakSunucu::ayniBuroMu(u"tz:"_s, std::nullopt));
}

TEST(OrtakAg, BuroIciAdresleriVeAramalariTanir)
{
    for (const char* adres : {"::FFFF:10.1.2.3", "127.0.0.1", "::1", "172.16.0.1", "172.31.255.255",
                              "192.168.0.1", "169.254.1.1", "fd12:3456::1", "fe80::1%en0"})
        EXPECT_TRUE(OzelAg::ozelMi(QString::fromLatin1(adres))) << adres;
    // 172.16 to 172.31 is private, so 172.15 and 172.32 mark the edges. fd counts at the start of
    // an address, not inside one.
    for (const char* adres : {"::ffff:8.8.8.8", "127.0.0.2", "172.15.0.1", "172.32.0.1", "192.169.0.1",
                              "fe81::1", "2001:db8::fd00:1", "10.0.0", "10.0.0.1.5", "bulut", ""})
        EXPECT_FALSE(OzelAg::ozelMi(QString::fromLatin1(adres))) << adres;

    const QString id = u"ist"_s;
    const QString yakin = u"10.0.0.7"_s;
    const QByteArray arama = KesifIletisi::arama(id);
    EXPECT_EQ(arama, R"({"t":"tz-ortak-ara","id":"ist"})");
    // Padded to 200 bytes the search is still answered, at 201 no longer.
    const auto yanit = KesifIletisi::kesifYaniti(arama.leftJustified(200), yakin, id, 7711);
    ASSERT_EQ(yanit, R"({"t":"tz-ortak-burada","id":"ist","port":7711})");
    EXPECT_FALSE(KesifIletisi::kesifYaniti(arama.leftJustified(201), yakin, id, 7711));
    EXPECT_FALSE(KesifIletisi::kesifYaniti(arama, u"8.8.8.8"_s, id, 7711));
    // An answer is not itself answered, or two stations could keep each other busy.
    EXPECT_FALSE(KesifIletisi::kesifYaniti(*yanit, yakin, id, 7711));
    // The host comes from the sender and only the port from the message.
    EXPECT_EQ(KesifIletisi::bulunanAdres(*yanit, yakin, id), u"10.0.0.7:7711"_s);
    EXPECT_FALSE(KesifIletisi::bulunanAdres(*yanit, yakin, u"öteki"_s));
    for (const char* port : {"0", "77110", "\"7711\"", "1.5"})
        EXPECT_FALSE(KesifIletisi::bulunanAdres(QByteArray(*yanit).replace("7711", port), yakin, id)) << port;
}

TEST(OrtakUzakKurallari, SunucununRettiniIstasyonunYanitindanAyirir)
{
    // A body with ok, or one that is not JSON, passes unchanged. A code without ok is the server's
    // own refusal and is rewritten with gonderilmedi. An offline station gets its own text and no
    // such mark.
    const std::tuple<int, const char*, const char*> ornekler[] = {
        {503, R"({"ok":false,"code":"ORTAK_SIRA_DOLU"})", R"({"ok":false,"code":"ORTAK_SIRA_DOLU"})"},
        {504, "<html>", "<html>"},
        {404, R"({"kod":"X","hata":"Yok."})",
         R"({"ok":false,"error":"Yok.","code":"X","gonderilmedi":true})"},
        {400, R"({"code":"X"})",
         R"({"ok":false,"error":"Kovenar sunucusu isteği iletmedi.","code":"X","gonderilmedi":true})"},
        {503, R"({"kod":"ORTAK_ISTASYON_CEVRIMDISI","hata":"x"})",
         R"({"ok":false,"error":"İstasyon bilgisayarı kapalı ya da Kovenar çalışmıyor.",)"
         R"("code":"ORTAK_ISTASYON_CEVRIMDISI"})"},
    };
    for (const auto& [durum, gelen, beklenen] : ornekler)
        EXPECT_EQ(OrtakUzakKurallari::bulutYanitiCoz(durum, gelen), beklenen);
    // A 502 is not taken as a refusal even with a code; it is raised as a transport error.
    EXPECT_THROW(OrtakUzakKurallari::bulutYanitiCoz(502, R"({"kod":"X"})"), HttpHatasi);
}

TEST(OrtakSiniflama, KartVeGirisIsleriIstemcideKalir)
{
    // No local answer becomes null, which means that the call is not settled on the client.
    const auto yanit = [](const QString& yol) {
        return OrtakSiniflama::istemcideYerelYanit(yol).value_or(nullptr);
    };
    EXPECT_EQ(yanit(u"/uyap/disconnect"_s), json(R"({"status":"CONNECTED","ortak":true})"));
    EXPECT_EQ(yanit(u"/esign/pin/clear"_s), json(R"({"ok":true,"ortak":true})"));
    EXPECT_EQ(yanit(u"/uyap/connect?x=1"_s)[u"status"], u"DISCONNECTED"_s);
    EXPECT_EQ(yanit(u"/esign/pin/save"_s)[u"code"], u"ORTAK_ISTEMCI"_s);
    EXPECT_EQ(yanit(u"/esign/cades"_s)[u"code"], u"ORTAK_DESTEKLENMIYOR"_s);
    EXPECT_TRUE(yanit(u"/uyap/fetch"_s).nullMu());
}

TEST(OrtakAyarKaynagi, BelgeyiOkurDuzeltirVeGeriYazar)
{
    // Keys are in sorted order and the slash is escaped, so this text must come back byte for
    // byte.
    const char* tam =
        R"({"anahtarlar":{"liste":[{"acik":"a\/b","kid":"k"}],"zaman":5},)"
        R"("ekAnahtarlar":{"s":{"liste":[],"zaman":6}},"istasyon":{"ad":"A","api":"x","bulut":true,)"
        R"("cihazlar":[{"ad":"B","anahtar":"k","eklendi":"e","id":"c"}],"id":"i","port":7711},)"
        R"("mod":"istasyon"})";
    // An unknown mode, or a client mode without its part, quietly becomes kapali. Damage does the
    // same but leaves AYAR_BOZUK until the next save. A null error stands for none.
    const std::tuple<const char*, const char*, const char*> ornekler[] = {
        {tam, nullptr, tam},
        {R"({"mod":"ISTASYON"})", nullptr, R"({"mod":"kapali"})"},
        {R"({"mod":"istemci"})", nullptr, R"({"mod":"kapali"})"},
        {"{}", "AYAR_BOZUK", R"({"mod":"kapali"})"},
        {"yarım", "AYAR_BOZUK", R"({"mod":"kapali"})"},
        {R"({"mod":"istasyon","istasyon":{"ad":"A","api":"x","id":"i","port":1}})", "AYAR_BOZUK",
         R"({"mod":"kapali"})"},
    };
    for (const auto& [belge, hata, yazilan] : ornekler) {
        const auto depo = std::make_shared<BellekOrtakAyarDeposu>(belge);
        OrtakAyarKaynagi kaynak(depo);
        EXPECT_EQ(kaynak.hata().value_or(QString()), QLatin1StringView(hata)) << belge;
        kaynak.kaydet();
        EXPECT_EQ(depo->oku().veri, yazilan);
        EXPECT_FALSE(kaynak.hata());
    }

    OrtakAyarKaynagi kasasiz(std::make_shared<BellekOrtakAyarDeposu>(std::nullopt, false));
    EXPECT_EQ(hataKodu([&] { kasasiz.kaydet(); }), u"NO_DPAPI"_s);
    EXPECT_EQ(kasasiz.durum(),
              json(R"({"ok":true,"v":1,"mod":"kapali","kullanilabilir":false,"ayarHatasi":"NO_DPAPI"})"));
}

TEST(OrtakAyarKaynagi, SimdiOkunamayanBelgeninUstuneYazmaz)
{
    struct Kilitli : BellekOrtakAyarDeposu
    {
        using BellekOrtakAyarDeposu::BellekOrtakAyarDeposu;
        DepoOkuma oku() const override
        {
            // erisilemedi differs from a missing document: something is stored, it just cannot be
            // read now.
            return kilitli ? DepoOkuma(DepoOkuma::Durum::erisilemedi) : BellekOrtakAyarDeposu::oku();
        }
        bool kilitli = true;
    };
    const auto depo = std::make_shared<Kilitli>(OrtakAyar{OrtakMod::istasyon, OrtakIstasyonAyari()}.veri());
    OrtakAyarKaynagi kaynak(depo);
    EXPECT_FALSE(kaynak.gerekirseYukle());
    depo->kilitli = false;
    // The lock is gone, but nothing has been loaded yet. A save now would put the defaults over
    // the stored station.
    EXPECT_EQ(hataKodu([&] { kaynak.kaydet(); }), u"NO_DPAPI"_s);
    EXPECT_TRUE(kaynak.gerekirseYukle());
    EXPECT_TRUE(kaynak.ayar().istasyonMu());
    EXPECT_FALSE(kaynak.gerekirseYukle());
}

TEST(OrtakAyarKaynagi, YavasBirKayitSonrakininUstuneInmez)
{
    struct Yavas : BellekOrtakAyarDeposu
    {
        bool yaz(const QByteArray& veri) override
        {
            // Only the first write waits. It reports that it has begun, then gives the second save
            // 200 ms to overtake it; if that happens, the old state lands last and the test fails.
            if (!basladi.exchange(true)) {
                yaziyor.release();
                // Ends early only when the second save has overtaken this one.
                gecildi.tryAcquire(1, 200);
            }
            BellekOrtakAyarDeposu::yaz(veri);
            gecildi.release();
            return true;
        }
        std::atomic<bool> basladi = false;
        QSemaphore yaziyor;
        QSemaphore gecildi;
    };
    const auto depo = std::make_shared<Yavas>();
    OrtakAyarKaynagi kaynak(depo);
    kaynak.degistir([](OrtakAyar& ayar) { ayar.istasyon.emplace(); });
    kaynak.arkaPlandaKaydet();
    // From here the background save holds its old data inside yaz, so the change below comes after
    // it for certain.
    depo->yaziyor.acquire();
    kaynak.degistir([](OrtakAyar& ayar) { ayar.istasyon.reset(); });
    kaynak.kaydet();
    QThreadPool::globalInstance()->waitForDone();
    EXPECT_EQ(depo->oku().veri, R"({"mod":"kapali"})");
}

TEST(OrtakMetin, AdiTekSatiraIndirirVeKeser)
{
    EXPECT_EQ(OrtakMetin::temizle(u"  Ece\r\n\tMisal  "_s, 60), u"Ece Misal"_s);
    // The cut comes after the trimming, so a blank can stay at the end.
    EXPECT_EQ(OrtakMetin::temizle(u"abc def"_s, 4), u"abc "_s);
    // The emoji takes two UTF-16 units, and the cut at 2 halves it; the lone half becomes U+FFFD.
    EXPECT_EQ(OrtakMetin::temizle(u"a😀"_s, 2), u"a\uFFFD"_s);
}
