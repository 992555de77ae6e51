/*
 * Drives the local API handler with requests built in memory, without a socket. Ortam joins the
 * real key store, pairing, origin rules and handler to a fake portal client, a fake approval
 * prompt and a clock moved by hand; istek() builds a request, sor() runs it to its end and kod()
 * reads the error code from the answer. Tests that need a request still in flight start it in a
 * task scope, turn the loop with dondur() and then release the fake. The endpoint table, origin
 * rules and body decoder are also tested on their own.
 */
#include "KovenarAlan/Ayarlar.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarAltyapi/Gunluk/SessizGunluk.h"
#include "KovenarAltyapi/Kurallar/KapsamKurallari.h"
#include "KovenarAltyapi/YerelApi/YerelApiIsleyicisi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include "Deneme/Dongu.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;
using deneme::dondur;

namespace {

const QString panel = Ayarlar::varsayilanWebKoku;

class SahteUyap : public UyapIstemciPortu
{
public:
    // The call is recorded before it can fail or wait, so a test sees that it got this far
    // whatever follows. On success the body is echoed under "gelen" for comparison.
    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override
    {
        islemler << hamDeger(islem);
        sonBaglam = baglam;
        if (hata)
            throw *hata;
        if (tut) {
            // The copy kept in tutulanlar shares its state with the one awaited, so coz() on it
            // wakes this coroutine. The iptalsiz wrapper keeps the wait alive when the caller is
            // cancelled.
            const Bekleyis<void> birakilinca;
            tutulanlar.push_back(birakilinca);
            co_await iptalsiz(yanitiBekle(birakilinca));
        }
        co_return YerelYanit::tamam(JSONDegeri::Nesne{{u"ok"_s, true}, {u"gelen"_s, govde}});
    }
    // Echoes the probe flag, which lets the health test see that probe=0 arrives as false.
    Gorev<SaglikAlanlari> saglikAlanlari(bool yoklama) override
    {
        co_return SaglikAlanlari{{u"uyap"_s, yoklama}};
    }

    QStringList islemler;
    std::optional<IstekBaglami> sonBaglam;
    std::optional<KovenarHatasi> hata;
    bool tut = false;
    std::vector<Bekleyis<void>> tutulanlar;
};

class SahteOnay : public OnayPortu
{
public:
    // Each request gets a fresh awaitable, since the previous one may already be resolved. The
    // coroutine then waits until a test calls coz() on yanit with the user's answer.
    Gorev<bool> onayIste(EslesmeTalebi talep) override
    {
        sonTalep = talep;
        yanit = Bekleyis<bool>();
        co_return co_await *yanit;
    }
    std::optional<EslesmeTalebi> sonTalep;
    std::optional<Bekleyis<bool>> yanit;
};

// Members are initialised in the order declared, and later ones take references to earlier ones:
// the store needs vault, clock and log, pairing needs the store and the prompt, and the handler
// needs them all. Keep api last.
struct Ortam
{
    deneme::ElleSaat saat;
    BellekKasasi kasa;
    SessizGunluk gunluk;
    SahteUyap uyap;
    SahteOnay onay;
    QStringList onayIstekleri;
    KovenarHatasi sunucuHatasi{u"HTTP_200"_s, u"Okunamadı."_s, 200};
    KokenKurallari kokenler{7373, {}};
    UygulamaKimligi kimlik{u"1.2.3"_s, u"linux"_s, u"kovenar"_s};
    EslesmeDeposu depo{kasa, saat, gunluk};
    // The last argument is how many milliseconds a request waits for the user; the pairing test
    // moves the clock by the same 120'000 to let one expire.
    Eslestirme eslestirme{depo, &onay, kokenler, kimlik, saat, 120'000};
    YerelApiIsleyicisi api{kokenler, depo, eslestirme, baglantilar(), kimlik, saat, gunluk};

    YerelApiBaglantilari baglantilar()
    {
        YerelApiBaglantilari b;
        b.uyap = &uyap;
        b.hesapOzeti = [] { return HesapOzeti{true, u"a@b.example"_s}; };
        b.bilesenDurumlari = [] { return QMap<Bilesen, BilesenDurumu>{{Bilesen::hesap, {}}}; };
        b.mcpOnayIste = [this](QString id) { return kaydet(onayIstekleri, id); };
        // Reads sunucuHatasi at the time of the call, so a test can swap the error later. The
        // lambda has no co_ keyword and is therefore no coroutine: it throws at the call itself,
        // before any task exists.
        b.webGirisKodu = [this]() -> Gorev<WebGirisKodu> { throw sunucuHatasi; };
        return b;
    }
    // A static coroutine with the text passed by value: its parameters live in the coroutine
    // frame, whereas captures of a lambda coroutine would end with the lambda object.
    static Gorev<void> kaydet(QStringList& liste, QString metin)
    {
        liste << metin;
        co_return;
    }

    HTTPIstegi istek(const QString& yontem, const QString& hedef, const std::optional<QString>& anahtar = {},
                     QMap<QString, QString> basliklar = {}, const QByteArray& govde = {}) const
    {
        // The host is filled in only when absent, so that a test can send a wrong one.
        if (!basliklar.contains(u"host"_s))
            basliklar[u"host"_s] = kokenler.anaHost;
        if (anahtar)
            basliklar[u"authorization"_s] = u"Bearer "_s + *anahtar;
        return {yontem, hedef, basliklar, GovdeDurumu::veri(govde)};
    }
    HTTPYaniti sor(const HTTPIstegi& i) { return bekle(api.isle(i)); }
};

// Gives "?" for a body that is not JSON and an empty string for JSON without a code, which is what
// the successful rows below expect.
QString kod(const HTTPYaniti& yanit)
{
    const auto json = JSONDegeri::ayristir(yanit.govde.value_or(QByteArray()));
    return json ? (*json)[u"code"].metinDegeri().value_or(QString()) : u"?"_s;
}

} // namespace

TEST(UcTablosu, KnowsEveryOperationByItsOneMethod)
{
    int acik = 0;
    int islem = 0;
    for (const auto& uc : UcTablosu::tum()) {
        // Endpoints of this kind are not portal operations and stay out of both counts.
        if (std::holds_alternative<KendiUcu>(uc.hedef))
            continue;
        ++islem;
        acik += KapsamKurallari::mcpEngeli(uc.yol) ? 0 : 1;
        EXPECT_TRUE(UcTablosu::bul(uc.yontem, uc.yol));
        // The opposite method must find nothing: POST for a GET operation, GET for the others.
        EXPECT_FALSE(UcTablosu::bul(uc.yontem == "GET"_L1 ? u"POST"_s : u"GET"_s, uc.yol))
            << uc.yol.toStdString();
    }
    // Of 92 operations 37 are open to an application key, so 55 are barred. Adding an operation or
    // changing its scope must be matched here.
    EXPECT_EQ(islem, 92);
    EXPECT_EQ(acik, 37);
    // Paths not in their plain form, with a missing leading slash, "..", a doubled slash or a
    // backslash, are barred too, so spelling a path differently does not open it.
    for (const auto& yol : {u"uyap/session"_s, u"/uyap/dosya/../yazma/odeme"_s, u"/uyap//dosya/ara"_s,
                            u"/uyap/dosya\\ara"_s, u"/esign/certs"_s, u"/uyap/fetch"_s, u"/rele/belirtec"_s})
        EXPECT_TRUE(KapsamKurallari::mcpEngeli(yol)) << yol.toStdString();
}

TEST(YerelApi, DecidesWhoMayDoWhat)
{
    Ortam o;
    const auto tarayici = o.depo.tarayiciAnahtari();
    const auto uygulama = o.depo.mcpUret(u"Asistan"_s);
    const QMap<QString, QString> yabanci{{u"origin"_s, u"https://kotu.example"_s}};
    // A wrong host or a foreign origin is refused even with a valid key. A wrong method gives 404,
    // an operation with no connection behind it 501, and an upstream error that itself carries
    // status 200 is passed on as 502.
    const struct
    {
        HTTPIstegi istek;
        int durum;
        QString kod;
    } ornekler[] = {
        {o.istek(u"GET"_s, u"/health"_s, tarayici, {{u"host"_s, u"ornek.invalid:7373"_s}}), 403, u"YASAK"_s},
        {o.istek(u"GET"_s, u"/uyap/session"_s, tarayici, yabanci), 403, u"YASAK"_s},
        {o.istek(u"GET"_s, u"/uyap/session"_s), 401, u"ESLESME_GEREKLI"_s},
        {o.istek(u"GET"_s, u"/uyap/session"_s, tarayici), 200, {}},
        {o.istek(u"GET"_s, u"/uyap/dosya/ara"_s, tarayici), 404, {}},
        {o.istek(u"POST"_s, u"/uyap/dosya/ara"_s, uygulama), 200, {}},
        {o.istek(u"POST"_s, u"/uyap/evrak/gonder"_s, uygulama), 403, u"MCP_YAZMA_YASAK"_s},
        {o.istek(u"POST"_s, u"/uyap/fetch"_s, uygulama), 403, u"MCP_YAZMA_YASAK"_s},
        {o.istek(u"POST"_s, u"/esign/sign"_s, uygulama), 403, u"MCP_YAZMA_YASAK"_s},
        {o.istek(u"POST"_s, u"/rele/belirtec"_s, uygulama), 403, u"MCP_YAZMA_YASAK"_s},
        {o.istek(u"POST"_s, u"/esign/sign"_s, tarayici), 501, u"HAZIR_DEGIL"_s},
        {o.istek(u"POST"_s, u"/uyap/dosya/ara"_s, tarayici, {}, "{"), 400, u"GOVDE_BOZUK"_s},
        {o.istek(u"POST"_s, u"/hesap/web-giris"_s, tarayici), 502, u"HTTP_200"_s},
    };
    for (const auto& ornek : ornekler) {
        const auto yanit = o.sor(ornek.istek);
        EXPECT_EQ(yanit.durum, ornek.durum) << ornek.istek.hedef.toStdString();
        EXPECT_EQ(kod(yanit), ornek.kod) << ornek.istek.hedef.toStdString();
    }
    // Only the two permitted requests reached the portal client. The refused ones, the broken body
    // among them, were stopped before it.
    EXPECT_EQ(o.uyap.islemler, QStringList({u"/uyap/session"_s, u"/uyap/dosya/ara"_s}));
    o.sunucuHatasi = {u"HESAP_YOK"_s, u"Giriş yapılmamış."_s, 401};
    EXPECT_EQ(o.sor(o.istek(u"POST"_s, u"/hesap/web-giris"_s, tarayici)).durum, 409)
        << "401 would make the panel pair again";
    // Without this header a browser does not let the foreign page read the answer.
    EXPECT_FALSE(o.sor(o.istek(u"GET"_s, u"/health"_s, {}, yabanci))
                     .basliklar.contains(u"access-control-allow-origin"_s));
}

TEST(YerelApi, ReadsTheContextFromTheRequestButNeverTheInnerFlag)
{
    Ortam o;
    // Of a repeated query name the first value counts, and it is decoded: x=a%20b&x=2 gives "a b".
    // The background header turns its field true, while x-tz-ortak-ic is sent as 1 and the last
    // field still stays false. An empty x-tz-ortak-belirtec counts as none.
    o.sor(o.istek(
        u"GET"_s, u"/uyap/session?x=a%20b&x=2"_s, o.depo.tarayiciAnahtari(),
        {{u"x-tz-ortak-ic"_s, u"1"_s}, {u"x-tz-arka-plan"_s, u"1"_s}, {u"x-tz-ortak-belirtec"_s, {}}}));
    ASSERT_TRUE(o.uyap.sonBaglam);
    EXPECT_EQ(
        *o.uyap.sonBaglam,
        (IstekBaglami{
            u"GET"_s, u"/uyap/session"_s, {{u"x"_s, u"a b"_s}}, KimlikTuru::tarayici, true, {}, {}, false}));
}

TEST(YerelApi, TellsStrangersOnlyWhoAnswers)
{
    Ortam o;
    // Without a key the answer holds exactly five members; the account's address and the component
    // states are checked only in the answer to a known key.
    const auto yabanciya = JSONDegeri::oku(*o.sor(o.istek(u"GET"_s, u"/health"_s)).govde);
    EXPECT_EQ(yabanciya.nesne().size(), 5);
    EXPECT_EQ(yabanciya[u"uygulama"].metinDegeri(), u"kovenar"_s);
    const auto taniyana =
        JSONDegeri::oku(*o.sor(o.istek(u"GET"_s, u"/health?probe=0"_s, o.depo.tarayiciAnahtari())).govde);
    EXPECT_EQ(taniyana[u"hesap"][u"eposta"].metinDegeri(), u"a@b.example"_s);
    EXPECT_EQ(taniyana[u"uyap"].mantiksalDegeri(), false);
    EXPECT_TRUE(taniyana[u"bilesenler"].uye(u"hesap"));
}

TEST(YerelApi, AnswersThePreflightOfThePanel)
{
    Ortam o;
    // Browsers send a preflight without credentials, so it has to be answered without a key, even
    // for a path that needs one.
    const auto yanit =
        o.sor(o.istek(u"OPTIONS"_s, u"/uyap/fetch"_s, {},
                      {{u"origin"_s, panel}, {u"access-control-request-private-network"_s, u"true"_s}}));
    EXPECT_EQ(yanit.durum, 204);
    EXPECT_EQ(yanit.basliklar[u"access-control-allow-origin"_s], panel);
    EXPECT_EQ(yanit.basliklar[u"access-control-allow-methods"_s], u"GET, POST, OPTIONS"_s);
    EXPECT_EQ(yanit.basliklar[u"access-control-allow-private-network"_s], u"true"_s);
}

TEST(KokenKurallari, AcceptsTheSitesOfTheSettings)
{
    const auto kokenler = [](const QString& web) {
        return KokenKurallari(7373, {.apiKoku = u"https://api.buro.test/v1/"_s,
                                     .webKoku = web,
                                     .ekKokenler = {u"https://Ek.test/"_s}})
            .corsKokenleri;
    };
    // An origin keeps only scheme, host and a port that is not the scheme's default: 443 vanishes
    // after https but stays after http. Case is lowered, and path, query and fragment are cut. The
    // panel comes first, then the API, then the extras.
    for (const auto& [web, koken] :
         {std::pair(u"https://Panel.Buro.test:443/x?y#z"_s, u"https://panel.buro.test"_s),
          {u"http://127.0.0.1:8080/"_s, u"http://127.0.0.1:8080"_s},
          {u"http://panel.test:443"_s, u"http://panel.test:443"_s}})
        EXPECT_EQ(kokenler(web), (QStringList{koken, u"https://api.buro.test"_s, u"https://ek.test"_s}));
}

TEST(YerelApi, CountsWhatReallyRunsWhenTheCallerHasGone)
{
    Ortam o;
    const auto uygulama = o.depo.mcpUret(u"Asistan"_s);
    o.uyap.tut = true;
    // Held by pointer so that the test can destroy the scope, and with it the callers, while their
    // requests are still running.
    auto arayanlar = std::make_unique<GorevKapsami>();
    for (int i = 0; i < 2; ++i)
        arayanlar->baslat([](YerelApiIsleyicisi& api, HTTPIstegi i) -> Gorev<void> {
            co_await api.isle(i);
        }(o.api, o.istek(u"POST"_s, u"/uyap/dosya/ara"_s, uygulama)));
    arayanlar.reset();
    dondur();
    // Both callers are gone, but their two portal calls are still held and keep counting, so a
    // third request is refused. It returns at all only because it is turned away before reaching
    // the fake, which would hold it as well.
    EXPECT_TRUE(o.api.istekSuruyorMu());
    EXPECT_EQ(kod(o.sor(o.istek(u"POST"_s, u"/uyap/dosya/ara"_s, uygulama))), u"COK_ISTEK"_s);
    for (const auto& tutulan : o.uyap.tutulanlar)
        tutulan.coz();
    dondur();
    EXPECT_FALSE(o.api.istekSuruyorMu());
}

TEST(YerelApi, LimitsConsentRequestsToFiveAMinute)
{
    Ortam o;
    const auto iste = [&](const QMap<QString, QString>& basliklar) {
        return o.sor(o.istek(u"POST"_s, u"/hesap/mcp-onay"_s, {}, basliklar, R"({"istek":"ist_123456"})"))
            .durum;
    };
    // Without the panel's origin the request is refused, and it uses up none of the five: five
    // more succeed, the next gets 429, and 60'000 ms later one passes again. That makes 5 + 1 = 6
    // recorded requests.
    EXPECT_EQ(iste({}), 403);
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(iste({{u"origin"_s, panel}}), 200);
    EXPECT_EQ(iste({{u"origin"_s, panel}}), 429);
    o.saat.ilerlet(60'000);
    EXPECT_EQ(iste({{u"origin"_s, panel}}), 200);
    EXPECT_EQ(o.onayIstekleri.size(), 6);
}

TEST(Eslestirme, HandsOutAKeyOnlyAfterTheUsersYes)
{
    Ortam o;
    GorevKapsami kapsam;
    std::optional<HTTPYaniti> yanit;
    // Starts a request and turns the loop. Afterwards yanit is filled if the request was answered
    // at once, and empty if it is waiting for the user.
    const auto iste = [&](const QString& yol, const QMap<QString, QString>& basliklar,
                          const QByteArray& govde) {
        yanit.reset();
        kapsam.baslat([](YerelApiIsleyicisi& api, HTTPIstegi i, std::optional<HTTPYaniti>& y) -> Gorev<void> {
            y = co_await api.isle(i);
        }(o.api, o.istek(u"POST"_s, yol, {}, basliklar, govde), yanit));
        dondur();
    };
    // Needs a request that is waiting, since it resolves the awaitable the fake prompt last
    // created; then it turns the loop until the answer arrives.
    const auto bitir = [&](bool onay) {
        o.onay.yanit->coz(onay);
        dondur([&] { return yanit.has_value(); });
        return *yanit;
    };

    const QMap<QString, QString> panelden{{u"origin"_s, panel}};
    // The two paths are mirror images: the panel's needs its origin, the application's refuses a
    // request that carries one.
    iste(u"/eslesme/iste"_s, {}, R"({"kod":"123456"})");
    EXPECT_EQ(kod(*yanit), u"YASAK"_s);
    iste(u"/eslesme/uygulama"_s, panelden, R"({"kod":"123456","tur":"mcp"})");
    EXPECT_EQ(kod(*yanit), u"YASAK"_s);
    // The last digit is an Arabic-Indic six. Unicode calls it a digit, but only the ASCII ones are
    // accepted in a code.
    iste(u"/eslesme/iste"_s, panelden, R"({"kod":"12345٦"})");
    EXPECT_EQ(kod(*yanit), u"ESLESME_GECERSIZ"_s);
    iste(u"/eslesme/uygulama"_s, {}, R"({"kod":"123456"})");
    EXPECT_TRUE(yanit->govde->contains(R"(\"tur\": \"mcp\")")) << "it has no panel to reload";

    // The name is shown to the user, so its ends are trimmed and the line break becomes a space.
    iste(u"/eslesme/iste"_s, panelden, R"({"kod":"123456","ad":"  Tara\nyıcı "})");
    ASSERT_FALSE(yanit);
    EXPECT_EQ(o.onay.sonTalep->ad, u"Tara yıcı"_s);
    // A second request while one is open is turned away at once and leaves the first waiting,
    // which is then approved below.
    EXPECT_EQ(kod(o.sor(o.istek(u"POST"_s, u"/eslesme/iste"_s, {}, panelden, R"({"kod":"123456"})"))),
              u"ESLESME_SURUYOR"_s);
    auto json = JSONDegeri::oku(*bitir(true).govde);
    EXPECT_EQ(o.depo.kimlik(json[u"anahtar"].metinDegeri()), KimlikTuru::tarayici);

    iste(u"/eslesme/uygulama"_s, {}, "{\"kod\":\"123456\",\"tur\":\"mcp\",\"ad\":\"\u202E\u200F\"}");
    json = JSONDegeri::oku(*bitir(true).govde);
    EXPECT_EQ(o.depo.kimlik(json[u"anahtar"].metinDegeri()), KimlikTuru::uygulama);
    EXPECT_EQ(o.depo.mcpAdi(), u"Uygulama"_s);

    // Three refusals lock pairing for ten minutes.
    for (int i = 0; i < 3; ++i) {
        iste(u"/eslesme/iste"_s, panelden, R"({"kod":"123456"})");
        EXPECT_EQ(kod(bitir(false)), u"ESLESME_REDDEDILDI"_s);
    }
    iste(u"/eslesme/iste"_s, panelden, R"({"kod":"123456"})");
    EXPECT_EQ(kod(*yanit), u"ESLESME_COK_DENEME"_s);
    // Ten minutes later the lock is lifted and a request waits for the user again. Nobody answers
    // it, and after 120'000 ms it ends by itself.
    o.saat.ilerlet(600'000);
    iste(u"/eslesme/iste"_s, panelden, R"({"kod":"123456"})");
    ASSERT_FALSE(yanit);
    o.saat.ilerlet(120'000);
    dondur([&] { return yanit.has_value(); });
    EXPECT_EQ(kod(*yanit), u"ESLESME_ZAMAN_ASIMI"_s);
}

TEST(GovdeCozucu, TakesObjectsAndArraysOnly)
{
    // Blank input, even with a byte order mark, counts as readable, and so does a stray byte that
    // is not UTF-8. Bare numbers and strings are refused although they are valid JSON.
    const std::pair<QByteArray, bool> ornekler[] = {
        {"", true},
        {" \n", true},
        {"\xEF\xBB\xBF ", true},
        {"\xEF\xBB\xBF{}", true},
        {"[1,2]", true},
        {"42", false},
        {"\"a\"", false},
        {"{", false},
        {"{\"a\":\"\xFF\"}", true},
    };
    for (const auto& [govde, okunur] : ornekler)
        EXPECT_EQ(std::holds_alternative<JSONDegeri>(GovdeCozucu::coz(govde)), okunur) << govde.toStdString();
    // The small limit belongs to the exact path; its parent path has the default.
    EXPECT_EQ(GovdeSiniri::sinir(u"/eslesme/iste"_s), 4096);
    EXPECT_EQ(GovdeSiniri::sinir(u"/eslesme"_s), GovdeSiniri::varsayilan);
}

TEST(YerelApiIsleyicisi, CarriesLongBodiesBothWays)
{
    Ortam o;
    const QString tarayici = o.depo.tarayiciAnahtari();
    const JSONDegeri govde = JSONDegeri::Nesne{{u"belge"_s, QString(300'000, u'x')}};
    const HTTPYaniti yanit = o.sor(o.istek(u"POST"_s, u"/uyap/dosya/ara"_s, tarayici, {}, govde.veri()));
    EXPECT_EQ(JSONDegeri::oku(*yanit.govde)[u"gelen"], govde);
    // A long broken body gets the same code as a short one.
    EXPECT_EQ(kod(o.sor(o.istek(u"POST"_s, u"/uyap/dosya/ara"_s, tarayici, {}, QByteArray(300'000, '{')))),
              u"GOVDE_BOZUK"_s);
}

TEST(YerelApiIsleyicisi, NoFilingTakesTheShortWayToThePortal)
{
    Ortam o;
    YerelApiBaglantilari b = o.baglantilar();
    b.evrakGonder = [](UyapIslemi islem, const JSONDegeri&, const IstekBaglami&) -> Gorev<YerelYanit> {
        co_return YerelYanit::tamam(JSONDegeri::Nesne{{u"gonderen"_s, hamDeger(islem)}});
    };
    // With evrakGonder set, both filing paths must go through it. The answer names the operation
    // it was given, and the portal client's empty list shows that neither took the direct way.
    o.api.baglantilariAyarla(b);
    for (const QString& yol : {u"/uyap/evrak/gonder"_s, u"/uyap/yazma/talep-evraki-gonder"_s}) {
        const HTTPYaniti yanit = o.sor(o.istek(u"POST"_s, yol, o.depo.tarayiciAnahtari(), {}, "{}"));
        EXPECT_EQ(JSONDegeri::oku(*yanit.govde)[u"gonderen"], yol);
    }
    EXPECT_EQ(o.uyap.islemler, QStringList());
}
