/*
 * Checks the client of the signing application that runs on the user's own computer: which
 * requests it sends, how it reads the answers, and what code and text it gives for each failure.
 * Most tests speak over real local HTTP with a fake application that records its requests in
 * istekler and signs with a test key. A test may put a fixed answer in the way of a path, then it
 * runs a client task to its end with bekle and compares the result or the recorded requests.
 * Failures of the transport itself come from a second carrier that throws on demand.
 */
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portal/UyapGirisMetni.h"
#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Hizmet/AdaletEImzaIstemcisi.h"
#include "KovenarImza/Kart/PinKoruma.h"
#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"

#include "Deneme/Dongu.h"
#include "Deneme/Kart/SahteAdaletEImza.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Pinler.h"

#include <gtest/gtest.h>

#include <QScopeGuard>
#include <QTcpServer>

using namespace kovenar;
using namespace kovenar::imza;
using namespace std::chrono_literals;
using deneme::bekle;
using deneme::elle;

namespace {

// The trailing slash matters: the origin header is expected without it, and the referer with one
// slash before giris, so the client must not simply append text to this address.
const QString portal = u"https://avukat.ornek.test/"_s;

// The members depend on each other in the order of their declaration: the carrier refers to http,
// and the client needs the carrier and the address of a fake that already exists.
struct AdaletEImza : testing::Test
{
    // One key for all tests: making it takes longer than they do.
    static const deneme::Anahtar& anahtar()
    {
        // A static inside a function is built at the first call, so a run that leaves these tests
        // out makes no key.
        static const deneme::Anahtar a = deneme::anahtarUret();
        return a;
    }

    // Code and message of what the task throws.
    template <class T>
    static QString hatasi(Gorev<T> gorev)
    {
        try {
            bekle(std::move(gorev));
        } catch (const KovenarHatasi& h) {
            return h.description();
        }
        // Stands for a task that did not throw. No expected text equals or begins with a dash, so
        // a missing error fails the comparison.
        return u"—"_s;
    }

    void sertifikaYaniti(const QByteArray& json) { uygulama.sertifikalar = JSONDegeri::oku(json); }
    void sabitYanit(const QString& yol, const QByteArray& govde, int durum = 200)
    {
        // The answer stays in place for this path until it is overwritten, and it replaces the
        // fake's own signing there.
        uygulama.yanitlar[u"/api/v1/"_s + yol] = {durum, {}, govde};
    }

    deneme::SahteAdaletEImza uygulama{anahtar(), deneme::sertifikaYap(anahtar())};
    HTTPIstemcisi http;
    DogrudanTasiyici tasiyici{http};
    AdaletEImzaIstemcisi istemci{tasiyici, uygulama.adres()};
};

// Throws what it is told to.
struct HataliTasiyici final : HttpTasiyici
{
    // With imzadaHata unset each request fails. With it set, the GET for the list brings one
    // certificate and only the signing request fails, which is how a test reaches the second step.
    Gorev<HttpYanit> gonder(GidenIstek istek, std::chrono::milliseconds sinir) override
    {
        // Recorded before the outcome is decided, so failed requests count too.
        sinirlar.push_back(sinir);
        if (istek.yontem == "GET" && imzadaHata)
            co_return HttpYanit{200, R"({"data":[{"certificates":[{"certificateId":"7"}]}]})"};
        throw HttpHatasi(tur);
    }
    HttpHatasi::Tur tur = HttpHatasi::Tur::zamanAsimi;
    bool imzadaHata = false;
    std::vector<std::chrono::milliseconds> sinirlar;
};

} // namespace

// Each signing call first fetches the certificate list and then posts, so two calls make four
// requests: the list at 0 and 2, the signatures at 1 and 3.
TEST_F(AdaletEImza, isteklerBaytiBaytina)
{
    // The quotes, the slash and the ş test the JSON writing: the quote gets a backslash, while the
    // slash and the UTF-8 bytes of ş go out as they are.
    bekle(istemci.imzala(u"metin/\"ş\""_s, elle(u"123456"_s), portal));
    // Three bytes of 0xFF are 24 set bits, that is four groups of value 63, which standard Base64
    // writes as "////".
    bekle(istemci.ozetImzala(QByteArray(3, '\xFF'), elle(u"123456"_s), portal));
    ASSERT_EQ(uygulama.istekler.size(), 4u);
    for (const HTTPIstegi& istek : uygulama.istekler) {
        EXPECT_EQ(istek.baslik(u"content-type"), u"application/json"_s);
        EXPECT_EQ(istek.baslik(u"origin"), u"https://avukat.ornek.test"_s);
        EXPECT_EQ(istek.baslik(u"referer"), u"https://avukat.ornek.test/giris"_s);
        EXPECT_EQ(istek.baslik(u"connection"), u"close"_s);
    }
    const HTTPIstegi& liste = uygulama.istekler[0];
    EXPECT_EQ(liste.yontem + u' ' + liste.hedef, u"GET /api/v1/signature/getCertificates"_s);
    EXPECT_EQ(liste.govde, GovdeDurumu());
    const HTTPIstegi& giris = uygulama.istekler[1];
    EXPECT_EQ(giris.yontem + u' ' + giris.hedef, u"POST /api/v1/signature/sign"_s);
    // The two addresses name the PIN differently: "password" here and "pin" for signdigest. The
    // certificate id goes back as the bare number that the list gave.
    EXPECT_EQ(giris.govde.bayt, R"({"certificateId":1,"password":"123456","content":"metin/\"ş\""})");
    const HTTPIstegi& ozet = uygulama.istekler[3];
    EXPECT_EQ(ozet.yontem + u' ' + ozet.hedef, u"POST /api/v1/docsignature/signdigest"_s);
    EXPECT_EQ(ozet.govde.bayt, R"({"certificateId":1,"pin":"123456","content":"////"})");
}

TEST_F(AdaletEImza, imzalarGecerli)
{
    const QByteArray imza = bekle(istemci.veriImzala("<template/>", elle(u"123456"_s), portal));
    EXPECT_TRUE(CmsDogrulama::dogrula(imza, "<template/>").valid);
    // One added space must break the signature. This shows that the check above really depends on
    // the content.
    EXPECT_FALSE(CmsDogrulama::dogrula(imza, "<template />").valid);

    const auto giris = bekle(istemci.imzala(uyapGirisMetni, elle(u"123456"_s), portal));
    // The length is pinned because the signature covers the exact bytes; an edit that adds or
    // drops one shows here.
    EXPECT_EQ(uyapGirisMetni.size(), 164);
    // The log-in signature comes back as Base64 text, so it is decoded before the check, unlike
    // the result of veriImzala.
    EXPECT_TRUE(
        CmsDogrulama::dogrula(base64Coz(giris.signedData).value(), QByteArrayView(uyapGirisMetni)).valid);

    // The fake refuses this PIN. The error joins the code, the general sentence and the
    // application's own words, in that order.
    EXPECT_EQ(hatasi(istemci.ozetImzala(sha256("x"), elle(u"1111"_s), portal)),
              u"SIGN_FAIL: İmza alınamadı (PIN yanlış olabilir): PIN hatalı"_s);
    const size_t istekSayisi = uygulama.istekler.size();
    // Empty data is refused before the first request: the count does not move, so not even the
    // list is fetched and the PIN is not sent.
    EXPECT_EQ(hatasi(istemci.veriImzala({}, elle(u"123456"_s), portal)), u"NO_DATA: İmzalanacak veri yok."_s);
    EXPECT_EQ(uygulama.istekler.size(), istekSayisi);
}

TEST_F(AdaletEImza, sertifikaListesininOkunmasi)
{
    const QString kimlikYok = u"NO_CERT: Kart sertifikası bulunamadı."_s;
    // kimlik holds the id as JSON, so "7" as a string keeps its quotes and 7 as a number has none.
    // Left empty, it means that NO_CERT is expected.
    struct Durum
    {
        QByteArray yanit, kimlik;
        QList<KartHedefi> kartlar;
    };
    // An empty group is passed over for the next one. A subjectSerial counts as the holder only
    // with eleven digits: ten digits, or ten and a letter, leave the field empty. The id 0 still
    // lists a card but cannot be signed with, and an object in place of the data list gives
    // nothing.
    const QList<Durum> durumlar = {
        {R"({"data":[{"certificates":[]},{"certificates":[{"certificateId":"7","subjectSerial":"12345678901","subject":"A"}]}]})",
         "\"7\"",
         {{KartYolu::uygulama, u"7"_s, u"12345678901"_s, u"A"_s}}},
        {R"({"data":[{"certificates":[{"certificateId":7,"subjectSerial":"1234567890"}]}]})",
         "7",
         {{KartYolu::uygulama, u"7"_s}}},
        {R"({"data":[{"certificates":[{"certificateId":0,"subjectSerial":"1234567890a"}]}]})",
         {},
         {{KartYolu::uygulama, u"0"_s}}},
        {R"({"data":{"certificates":[{"certificateId":7}]}})", {}, {}},
        {"[]", {}, {}},
    };
    for (const Durum& d : durumlar) {
        sertifikaYaniti(d.yanit);
        if (d.kimlik.isEmpty())
            EXPECT_EQ(hatasi(istemci.sertifikaKimligi(portal)), kimlikYok);
        else
            EXPECT_EQ(bekle(istemci.sertifikaKimligi(portal)).veri(), d.kimlik);
        // The list of cards reports nothing found as an empty list, where sertifikaKimligi throws.
        EXPECT_EQ(bekle(istemci.kartlar(portal)), d.kartlar);
    }
    // B wins over A, which comes earlier but is not marked default, and over C, which is marked
    // too but comes later. The date text is passed on unparsed.
    sertifikaYaniti(
        R"({"data":[{"certificates":[{"subject":"A"}]},{"certificates":[{"subject":"B","default":true,"notAfter":"2030"},{"subject":"C","default":true}]}]})");
    EXPECT_EQ(bekle(istemci.sertifikaBilgisi(portal)),
              (AdaletEImzaIstemcisi::SertifikaBilgisi{u"B"_s, {}, u"2030"_s}));
}

TEST_F(AdaletEImza, yanitBicimleri)
{
    // A signature in the body counts even under status 500, and the numeric txId 42 is handed on
    // as text.
    sabitYanit(u"signature/sign"_s, R"({"data":{"signedData":"x","txId":42}})", 500);
    EXPECT_EQ(bekle(istemci.imzala(u"a"_s, elle(u"1234"_s), portal)),
              (AdaletEImzaIstemcisi::GirisImzasi{u"x"_s, u"42"_s}));
    // data may be the signature itself or an object. In the object the empty signedData is
    // skipped, and signature is taken before cmsSignature: the result is "abc", not the "x" that
    // "eA==" would give.
    const QList<std::pair<QByteArray, QByteArray>> okunanlar = {
        {R"({"data":"YWJj"})", "abc"},
        {R"({"data":{"signedData":"","signature":"YWJj","cmsSignature":"eA=="}})", "abc"},
    };
    for (const auto& [yanit, beklenen] : okunanlar) {
        sabitYanit(u"docsignature/signdigest"_s, yanit);
        EXPECT_EQ(bekle(istemci.ozetImzala("o", elle(u"1234"_s), portal)), beklenen);
    }
}

TEST_F(AdaletEImza, uygulamaninSozleriDuyulur)
{
    struct Durum
    {
        int durum;
        QByteArray yanit;
        QString beklenen, sebep = {};
    };
    const QString genel = u"İmza alınamadı (PIN yanlış olabilir): "_s;
    const QString yanlisPin = PinKoruma::pinYanlisDenildi;
    // Without a message the client shows what else the answer holds, less data, with sorted keys
    // and cut at 160 characters: the six of {"a":" and 154 times x. A status other than 200 is put
    // in front, message is preferred to error, and the PIN 1234 is masked where the application
    // repeats it. Words about a wrong PIN also set the reason, and a known CKR_ name brings its
    // own text.
    const QList<Durum> durumlar = {
        {200, R"({"data":"!","b":1,"a":")" + QByteArray(200, 'x') + "\"}",
         genel + u"{\"a\":\""_s + QString(154, u'x')},
        {200, R"({"data":"!","metadata":null})", genel + u"null"_s},
        {200, "<html>", genel + u"{}"_s},
        {400, R"({"status":400,"error":"Bad Request","message":"signatureType alanı zorunludur"})",
         genel + u"HTTP 400: signatureType alanı zorunludur"_s},
        {400, R"({"message":"pin: rejected value [1234]"})",
         genel + u"HTTP 400: pin: rejected value [****]"_s},
        {404, "<html>", genel + u"HTTP 404"_s},
        {200, R"({"metadata":{"message":"Girilen PİN hatalı"}})", genel + u"Girilen PİN hatalı"_s, yanlisPin},
        {500, R"({"message":"Wrong password"})", genel + u"HTTP 500: Wrong password"_s, yanlisPin},
        {200, R"({"metadata":{"message":"C_Login: CKR_PIN_INCORRECT"}})",
         Pkcs11Hatalari::hata(u"CKR_PIN_INCORRECT"_s, {}).ileti, u"CKR_PIN_INCORRECT"_s},
    };
    QStringList gunluk;
    kapilariDinle([&gunluk](const QString& satir) { gunluk << satir; });
    // The listener writes into gunluk, so it must be gone before that list is. The guard is
    // declared later and therefore runs first, also when the test ends early.
    const auto bitince = qScopeGuard([] { kapilariDinle({}); });
    for (const Durum& d : durumlar) {
        sabitYanit(u"signature/sign"_s, d.yanit, d.durum);
        // Both signing paths get the same answer, so one table row holds for the log-in text and
        // for the digest.
        sabitYanit(u"docsignature/signdigest"_s, d.yanit, d.durum);
        for (const auto& ret : {deneme::hatasi(istemci.imzala(u"x"_s, elle(u"1234"_s), portal)),
                                deneme::hatasi(istemci.ozetImzala("o", elle(u"1234"_s), portal))}) {
            EXPECT_EQ(ret.description(), u"SIGN_FAIL: "_s + d.beklenen);
            EXPECT_EQ(ret.ayrinti[u"sebep"_s], d.sebep);
        }
    }
    EXPECT_TRUE(gunluk.contains(u"imza uygulaması: HTTP 400: signatureType alanı zorunludur"_s));
    // One of the answers above repeats the PIN, so this also proves that the masking comes before
    // the logging.
    EXPECT_FALSE(gunluk.join(u' ').contains(u"1234"_s));

    // No card is missing where the application has another address, or takes nothing from here.
    const size_t istekSayisi = uygulama.istekler.size();
    sabitYanit(u"signature/getCertificates"_s, R"({"message":"Origin reddedildi"})", 403);
    const QString ret = u"Adalet E-İmza uygulaması isteği yerine getirmedi: HTTP 403: Origin reddedildi"_s;
    EXPECT_EQ(hatasi(istemci.imzala(u"x"_s, elle(u"1234"_s), portal)), u"ADALET_EIMZA_HATA: "_s + ret);
    EXPECT_EQ(bekle(istemci.onKontrol(portal)).message, ret);
    // Two calls added two requests: imzala stops at the refused list and sends no signing request.
    EXPECT_EQ(uygulama.istekler.size(), istekSayisi + 2) << "the PIN stays here";
}

// What counts keeps the PIN from the card.
TEST_F(AdaletEImza, yalnizPinUzerineSozlerPiniTutar)
{
    // A sentence counts only if it names the PIN or password and also calls it wrong. Suffixes,
    // capitals with İ, underscores and joined words such as InvalidPin must be recognised. The
    // letters inside "mapping" or "YAPINIZ" are no PIN, and a closed PIN window is no wrong PIN.
    const std::pair<bool, QList<QString>> sozler[] = {
        {true,
         {u"Hatalı giriş. PIN kodunuzu kontrol ediniz."_s, u"PIN'iniz yanlış"_s,
          u"Girdiğiniz pininiz hatalı"_s, u"Girdiğiniz pin doğru değil"_s, u"PİN HATALI"_s,
          u"PIN_INCORRECT"_s, u"user_pin: invalid"_s, u"InvalidPin"_s, u"WrongPIN"_s,
          u"PinError: wrong value"_s, u"Invalid pincode"_s, u"Giriş yapılamadı, parola hatalı"_s}},
        {false,
         {u"Geçersiz oturum. Lütfen yeniden giriş yapınız."_s, u"HATALI OTURUM: YENİDEN GİRİŞ YAPINIZ"_s,
          u"Hatalı istek, yeniden seçim yapın"_s, u"Invalid mapping"_s, u"invalidMapping"_s,
          u"PIN giriş ekranı kapatıldı"_s}},
    };
    for (const auto& [pinUzerine, cumleler] : sozler) {
        for (const QString& cumle : cumleler) {
            sabitYanit(u"signature/sign"_s, JSONDegeri(JSONDegeri::Nesne{{u"message"_s, cumle}}).veri(), 400);
            const auto ret = deneme::hatasi(istemci.imzala(u"x"_s, elle(u"1234"_s), portal));
            // Comparing with pinUzerine tests both directions: a missed wrong PIN fails as surely
            // as a false alarm.
            EXPECT_EQ(ret.ayrinti[u"sebep"_s] == PinKoruma::pinYanlisDenildi, pinUzerine)
                << qPrintable(cumle);
        }
    }
}

TEST_F(AdaletEImza, onKontrolVeTasimaHatalari)
{
    EXPECT_TRUE(bekle(istemci.onKontrol(portal)).hazir);
    sertifikaYaniti("{}");
    EXPECT_EQ(bekle(istemci.onKontrol(portal)).reason, u"NO_CARD"_s);

    HataliTasiyici hatali;
    const AdaletEImzaIstemcisi kapali(hatali);
    EXPECT_EQ(bekle(kapali.onKontrol(portal)).reason, u"APP_DOWN"_s);
    EXPECT_TRUE(hatasi(kapali.kartlar(portal)).startsWith("ADALET_EIMZA_KAPALI: "_L1));
    // From here the list succeeds and only the signing request fails, so the codes below belong to
    // the second step.
    hatali.imzadaHata = true;
    EXPECT_TRUE(hatasi(kapali.imzala(u"a"_s, elle(u"1234"_s), portal)).startsWith("IMZA_ZAMAN_ASIMI: "_L1));
    // No answer is treated like a timeout, since the application may have received the request and
    // be signing. Only a request that could not be sent counts as a closed application.
    hatali.tur = HttpHatasi::Tur::yanitYok;
    EXPECT_TRUE(hatasi(kapali.imzala(u"a"_s, elle(u"1234"_s), portal)).startsWith("IMZA_ZAMAN_ASIMI: "_L1));
    hatali.tur = HttpHatasi::Tur::gonderilemedi;
    EXPECT_TRUE(
        hatasi(kapali.imzala(u"a"_s, elle(u"1234"_s), portal)).startsWith("ADALET_EIMZA_KAPALI: "_L1));
    // onKontrol and kartlar take one request of 8 seconds each, and each of the three signatures 8
    // for the list and 20 for signing. Eight entries in all also show that nothing was sent twice.
    EXPECT_EQ(hatali.sinirlar, (std::vector<std::chrono::milliseconds>{8s, 8s, 8s, 20s, 8s, 20s, 8s, 20s}));
}

TEST_F(AdaletEImza, tasiyici)
{
    const auto gonder = [this](const QString& adres) -> HttpHatasi {
        GidenIstek istek;
        istek.adres = adres;
        try {
            bekle(tasiyici.gonder(istek, 200ms));
        } catch (const HttpHatasi& hata) {
            return hata;
        }
        // An answer where none is expected becomes an error that matches neither check below.
        return {HttpHatasi::Tur::yanitYok, u"there was an answer"_s};
    };
    // The connection succeeds, but nobody answers on it, so the 200 ms must run out. Without a
    // port given, listen takes a free one.
    QTcpServer susan;
    susan.listen(QHostAddress::LocalHost);
    EXPECT_EQ(gonder(u"http://127.0.0.1:%1/"_s.arg(susan.serverPort())),
              HttpHatasi(HttpHatasi::Tur::zamanAsimi));
    // Nothing is expected to listen on port 1, so the connection itself fails and the request
    // counts as not sent.
    EXPECT_EQ(gonder(u"http://127.0.0.1:1/"_s).tur, HttpHatasi::Tur::gonderilemedi);
}
