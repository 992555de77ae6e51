#include "Deneme/Kart/SahteAdaletEImza.h"
#include "Deneme/Kart/SahteKart.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarHizmetler/Baglayicilar/AdaletEimzaBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/BelgeImzaBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/ImzaBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/PinKorumaBaglayicisi.h"
#include "KovenarHizmetler/Kasa/KasaPinKasasi.h"
#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Cades/Udf.h"
#include "KovenarImza/Kart/Pkcs11Kart.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Metin/Base64.h"
#include "Testler/Ciftler/CmsYardimcisi.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/KurguKart.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::hizmet;
using deneme::bekle;
using deneme::hatasi;

namespace {

using Nesne = JSONDegeri::Nesne;

// The service with everything around it, over a given card.
struct Duzen
{
    // Members are built in the order of their declaration, whatever this list says. The service is
    // handed the vault, the folder's path and the application's client, so hizmet has to stay
    // below them and baglayici below hizmet. With kartHizmetiVar false the change stream is empty,
    // and the state is then followed by the clock alone.
    explicit Duzen(imza::KartPortu& kart, SaatPortu& saat, bool kartHizmetiVar = false)
        : hizmet({.kart = kart,
                  .adalet = adalet,
                  .kasa = std::make_shared<KasaPinKasasi>(kasa),
                  .korumaDosyasi = klasor.filePath(u"pin-koruma.json"_s),
                  .saat = saat,
                  .okuyucu = [this] { return okuyucuDurumu(okuyucu); },
                  .okuyucuDegisimleri =
                      [=, this] { return kartHizmetiVar ? degisimler.akis() : Akis<std::monostate>::bos(); }})
        , baglayici(hizmet)
    {}
    // Takes the state by value, so the coroutine keeps its own copy. The callback above is a plain
    // lambda that calls this, which leaves no coroutine depending on the life of a closure.
    static Gorev<std::optional<imza::AkilliKartOkuyucu::Durum>>
    okuyucuDurumu(std::optional<imza::AkilliKartOkuyucu::Durum> durum)
    {
        co_return durum;
    }

    // Read anew at each call of the callback, so a test changes what the service sees by assigning
    // here. It starts as a reader with a name; std::nullopt stands for a card service that isn't
    // running.
    std::optional<imza::AkilliKartOkuyucu::Durum> okuyucu{{u"Okuyucu"_s}};
    Yayin<std::monostate> degisimler;
    altyapi::BellekKasasi kasa;
    QTemporaryDir klasor;
    deneme::SahteAdaletEImza uygulama{deneme::KurguKart::anahtar(),
                                      deneme::sertifikaYap(deneme::KurguKart::anahtar())};
    HTTPIstemcisi http;
    imza::DogrudanTasiyici tasiyici{http};
    imza::AdaletEImzaIstemcisi adalet{tasiyici, uygulama.adres()};
    imza::ImzaHizmeti hizmet;
    ImzaBaglayicisi baglayici;
};

class CardOverTheLocalApi : public ::testing::Test
{
public:
    // Every answer has the status 200.
    JSONDegeri iste(ImzaIslemi islem, JSONDegeri govde = {})
    {
        // Refusals carry 200 as well, so callers must look at ok and code in the body to tell how
        // a request ended.
        const YerelYanit yanit = bekle(duzen.baglayici.isle(islem, std::move(govde), {}));
        EXPECT_EQ(yanit.durum, 200);
        return yanit.govde.value_or(nullptr);
    }
    QByteArray cms(const JSONDegeri& yanit)
    {
        const QByteArray cms = base64Coz(yanit[u"cmsBase64"].metinDegeri().value_or(QString())).value();
        // Comparing the whole object also catches an extra member, a size that differs from the
        // decoded length and Base64 written in another form than base64Yaz gives.
        EXPECT_EQ(yanit, JSONDegeri(Nesne{
                             {u"ok"_s, true}, {u"cmsBase64"_s, base64Yaz(cms)}, {u"size"_s, cms.size()}}));
        return cms;
    }

    // Declared first, so the token is set up before the card class looks for drivers and is taken
    // down after everything that uses it.
    deneme::SahteKart token;
    SistemSaati saat;
    imza::Pkcs11Kart kart{imza::SurucuKesfi::sistem(), saat};
    Duzen duzen{kart, saat};
    const QByteArray veri = "Dava dilekçesi";
    const QString veri64 = base64Yaz(veri);
};

} // namespace

// Goes the way of a client: find the driver, list the certificates, then sign with the id from
// that list. The signatures are checked by OpenSSL, so a mistake made alike in signing and in the
// project's own checking can't hide.
TEST_F(CardOverTheLocalApi, SignsWhatOtherSoftwareAccepts)
{
    const JSONDegeri surucu = Nesne{{u"path"_s, token.surucu()}, {u"brand"_s, u"CUSTOM"_s}};
    EXPECT_EQ(iste(ImzaIslemi::surucuAlgila), JSONDegeri(Nesne{{u"ok"_s, true}, {u"driver"_s, surucu}}));
    EXPECT_EQ(iste(ImzaIslemi::surucuKesfet)[u"active"], surucu);

    // Certificates can be listed without a PIN; needLogin then stays true, and turns false once a
    // PIN is given.
    const JSONDegeri liste = iste(ImzaIslemi::sertifikalar);
    EXPECT_EQ(liste[u"needLogin"], JSONDegeri(true));
    // QList::value gives an empty value for a missing entry, so an empty list makes the
    // comparisons fail instead of reading out of bounds.
    const JSONDegeri sertifika = liste[u"certs"].dizi().value(0);
    EXPECT_EQ(sertifika[u"derBase64"], JSONDegeri(base64Yaz(token.sertifika())));
    // A number is a PIN too.
    EXPECT_EQ(iste(ImzaIslemi::sertifikalar, Nesne{{u"pin"_s, token.pin().toInt()}})[u"needLogin"],
              JSONDegeri(false));

    const Nesne istek{{u"pin"_s, token.pin()}, {u"dataBase64"_s, veri64}, {u"certId"_s, sertifika[u"id"]}};
    const JSONDegeri ham = iste(ImzaIslemi::imzala, istek);
    EXPECT_EQ(ham[u"certBase64"], sertifika[u"derBase64"]);
    EXPECT_EQ(base64Coz(ham[u"signatureBase64"].metinDegeri().value()).value().size(), 256);

    // Without a detached member the signature leaves the content out, so the check has to be given
    // veri. With detached false the content travels inside, and the check below gets it back with
    // nothing handed in.
    EXPECT_EQ(deneme::opensslDogrula(cms(iste(ImzaIslemi::cades, istek)), token.sertifika(), veri), veri);
    const JSONDegeri ekli = JSONDegeri(istek).birlestir({{u"detached"_s, false}});
    EXPECT_EQ(deneme::opensslDogrula(cms(iste(ImzaIslemi::cades, ekli)), token.sertifika()), veri);
    // The given digest counts, not the data beside it.
    const JSONDegeri ozetli = JSONDegeri(istek).birlestir(
        {{u"digestBase64"_s, base64Yaz(sha256("başka"))}, {u"detached"_s, false}});
    // The request still holds dataBase64 of veri, yet the signature fits "başka". A digest can't
    // give its text back, so the text is handed to the check although detached is false.
    EXPECT_EQ(deneme::opensslDogrula(cms(iste(ImzaIslemi::cades, ozetli)), token.sertifika(), "başka"),
              "başka");
}

// Each refusal has to name its own code, since clients decide by it what to do next. The empty
// body shows the order: it lacks both PIN and data and is answered with NO_PIN.
TEST_F(CardOverTheLocalApi, AnswersWhatCannotBeSigned)
{
    const JSONDegeri pin = token.pin();
    // The values fail for different reasons: "123" is too short, 1234.5 is no whole number, and
    // "Dava!" has a character outside the Base64 alphabet. The digest row decodes well, but to the
    // 15 bytes of veri, where a SHA-256 digest has 32.
    const std::tuple<ImzaIslemi, JSONDegeri, QString> durumlar[] = {
        {ImzaIslemi::imzala, {}, u"NO_PIN"_s},
        {ImzaIslemi::imzala, Nesne{{u"pin"_s, u"123"_s}, {u"dataBase64"_s, veri64}}, u"NO_PIN"_s},
        {ImzaIslemi::imzala, Nesne{{u"pin"_s, 1234.5}, {u"dataBase64"_s, veri64}}, u"NO_PIN"_s},
        {ImzaIslemi::imzala, Nesne{{u"pin"_s, pin}, {u"dataBase64"_s, u"Dava!"_s}}, u"NO_DATA"_s},
        // One member of the wrong kind spoils the whole body.
        {ImzaIslemi::imzala, Nesne{{u"pin"_s, pin}, {u"dataBase64"_s, 5}}, u"NO_PIN"_s},
        {ImzaIslemi::cades, Nesne{{u"pin"_s, pin}, {u"digestBase64"_s, veri64}}, u"NO_DATA"_s},
        {ImzaIslemi::cades, Nesne{{u"pin"_s, pin}, {u"dataBase64"_s, veri64}, {u"certId"_s, u"ff"_s}},
         u"NO_CERT"_s},
        {ImzaIslemi::pinKaydet, Nesne{{u"pin"_s, u"123"_s}}, u"BAD_PIN"_s},
        {ImzaIslemi::xades, {}, u"NOT_IMPLEMENTED"_s},
        {ImzaIslemi::ortakSira, {}, u"NOT_IMPLEMENTED"_s},
    };
    for (const auto& [islem, govde, kod] : durumlar) {
        const JSONDegeri yanit = iste(islem, govde);
        EXPECT_EQ(yanit[u"ok"], JSONDegeri(false));
        EXPECT_EQ(yanit[u"code"], JSONDegeri(kod)) << govde.veri().constData();
        EXPECT_FALSE(yanit[u"error"].metinDegeri().value_or(QString()).isEmpty());
    }
}

// A stored PIN that the card refuses may be tried only once, because a card locks after a few
// wrong tries. The steps depend on each other: save, fail, see the PIN gone, list without it, then
// recover with a typed one.
TEST_F(CardOverTheLocalApi, SparesTheCardsTries)
{
    // Saving doesn't ask the card, so a wrong PIN is accepted here and shows only at the next
    // log-in.
    EXPECT_EQ(iste(ImzaIslemi::pinKaydet, Nesne{{u"pin"_s, u"000000"_s}}),
              JSONDegeri(Nesne{{u"ok"_s, true}}));
    EXPECT_EQ(iste(ImzaIslemi::pinDurum)[u"var"], JSONDegeri(true));

    // The body names no PIN, so the stored one is used. The refusal carries the card's own code
    // along with pinKoruma, and the stored PIN is dropped, as the next line sees.
    const JSONDegeri ret = iste(ImzaIslemi::sertifikalar);
    EXPECT_EQ(ret[u"code"], JSONDegeri(u"CKR_PIN_INCORRECT"_s));
    EXPECT_EQ(ret[u"pinKoruma"], JSONDegeri(true));
    EXPECT_EQ(iste(ImzaIslemi::pinDurum)[u"var"], JSONDegeri(false));

    // From now on the list comes without a log-in, and says why.
    const JSONDegeri liste = iste(ImzaIslemi::sertifikalar);
    EXPECT_EQ(liste[u"ok"], JSONDegeri(true));
    EXPECT_EQ(liste[u"needLogin"], JSONDegeri(true));
    EXPECT_EQ(liste[u"uyari"], JSONDegeri(imza::PinKoruma::durduMesaji));
    // The single failure shows in two places: the card's own low-count flag and the guard's count
    // of failures in a row.
    const JSONDegeri durum = iste(ImzaIslemi::pinKartDurum);
    EXPECT_EQ(durum[u"countLow"], JSONDegeri(true));
    EXPECT_EQ(durum[u"koruma"][u"ardisikHata"], JSONDegeri(1));

    // A typed PIN is still let through while the automatic log-in is stopped, and its success
    // lifts the stop.
    const Nesne istek{{u"pin"_s, token.pin()}, {u"dataBase64"_s, veri64}};
    EXPECT_EQ(iste(ImzaIslemi::imzala, istek)[u"ok"], JSONDegeri(true));
    EXPECT_EQ(iste(ImzaIslemi::pinKartDurum)[u"koruma"][u"otomatikDurdu"], JSONDegeri(false));
}

TEST_F(CardOverTheLocalApi, SignsThePortalClientsDocuments)
{
    const QByteArray belge = "<template></template>";
    Sahip istasyonSahibi;
    // The holder is asked for through a callback on the variable, so the loop below can change it
    // without building another connector.
    BelgeImzaBaglayicisi imzalayan(duzen.hizmet, [&] { return istasyonSahibi; });
    const QByteArray udf = bekle(imzalayan.imzala(belge, KartPini::elle(token.pin()), {}, true));
    const auto dosyalar = imza::Udf::dosyalar(udf).value();
    // Stops the test here, since the next lines index both entries.
    ASSERT_EQ(dosyalar.size(), 2);
    // The document has to stand in the package byte for byte, because the signature beside it is
    // made over exactly these bytes.
    EXPECT_EQ(dosyalar[0], (imza::Udf::Dosya{u"content.xml"_s, belge}));
    EXPECT_EQ(dosyalar[1].ad, u"sign.sgn"_s);
    EXPECT_EQ(deneme::opensslDogrula(dosyalar[1].veri, token.sertifika(), belge), belge);

    // Remembered, it signs on an open station for its holder alone.
    iste(ImzaIslemi::pinKaydet, Nesne{{u"pin"_s, token.pin()}});
    // Both rounds use the same stored PIN and the same card. Only the station's holder differs:
    // the first gets a signed package, the second is refused with BASKA_KISI.
    for (const auto& [sahip, imzali] :
         {std::pair(u"10000000146"_s, true), std::pair(u"30000000014"_s, false)}) {
        istasyonSahibi = sahip;
        if (imzali)
            EXPECT_FALSE(bekle(imzalayan.imzala(belge, {}, {}, false)).isEmpty());
        else
            EXPECT_EQ(hatasi(imzalayan.imzala(belge, {}, {}, false)).kod, u"BASKA_KISI"_s);
    }
}

// Follows the stream through a series of readings, then asks for the state directly to check the
// text for each reason.
TEST(CardState, IsToldWhenItChanges)
{
    deneme::KurguKart kart;
    deneme::ElleSaat saat;
    Duzen duzen(kart, saat);
    // Leaves the signing application with nothing to show, so the states that follow come from the
    // driver alone.
    duzen.uygulama.tak({});
    const auto yok = imza::PinBayraklari::okunmadi(u"CKR_TOKEN_NOT_PRESENT"_s);
    const auto mesgul = imza::PinBayraklari::okunmadi(u"MESGUL"_s);
    const auto takili = imza::PinBayraklari::okunan(0);

    kart.bayraklar = yok;
    auto akis = duzen.baglayici.durumAkisi();
    QStringList durumlar;
    // The reading before the loop gives the first event, kapali. Of the seven that follow, only
    // three are told: the busy card between two present ones changes nothing, and the repeated
    // absence counts once. A card that was there and went is kopuk, not kapali.
    for (const auto& bayraklar : {yok, takili, mesgul, takili, yok, yok, takili}) {
        // The stream must be waiting on the clock before time moves on, or the three seconds would
        // pass before its wait has begun.
        ASSERT_TRUE(deneme::dondur([&] { return saat.bekleyenSayisi() == 1; }));
        kart.bayraklar = bayraklar;
        saat.ilerlet(3'000);
        deneme::dondur();
    }
    // Takes only events that are already there and ends at the first gap; the stream itself has no
    // end to wait for.
    while (const auto olay = deneme::hazirOlan(akis))
        durumlar.append(hamDeger(olay->durum) + u": "_s + olay->ayrinti.value());
    EXPECT_EQ(durumlar, (QStringList{u"kapali: Kart takılı değil"_s, u"bagli: Kart takılı"_s,
                                     u"kopuk: Kart takılı değil"_s, u"bagli: Kart takılı"_s}));

    // Why there is none, as far as the driver and the system can tell.
    using Okuyucu = imza::AkilliKartOkuyucu::Durum;
    // The driver's code alone doesn't settle the text. NO_TOKEN has three, depending on whether
    // the reader is empty, has no name or can't be asked about at all.
    const std::tuple<QString, std::optional<Okuyucu>, QString> nedenler[] = {
        {u"CKR_TOKEN_NOT_RECOGNIZED"_s, Okuyucu{u"O"_s, true}, u"Kart görünüyor, sürücüsü eksik"_s},
        {u"NO_CERT"_s, Okuyucu{u"O"_s, true}, u"Takılı kartta e-imza sertifikası yok"_s},
        {u"CKR_DEVICE_ERROR"_s, Okuyucu{u"O"_s, true},
         u"Kart yanıt vermiyor; başka bir program kullanıyor olabilir"_s},
        {u"NO_TOKEN"_s, Okuyucu{u"O"_s, false}, u"Kart takılı değil"_s},
        {u"NO_TOKEN"_s, Okuyucu{}, u"Kart okuyucu bağlı değil"_s},
        {u"NO_TOKEN"_s, std::nullopt, u"Akıllı kart hizmeti çalışmıyor"_s},
    };
    for (const auto& [neden, okuyucu, metin] : nedenler) {
        kart.bayraklar = imza::PinBayraklari::okunmadi(neden);
        duzen.okuyucu = okuyucu;
        EXPECT_EQ(bekle(duzen.hizmet.kartDurumu())->metin, metin);
    }
    // One that the signing application alone knows is there too.
    duzen.uygulama.kartTak(kart.anahtar(), deneme::sertifikaYap(kart.anahtar()), {});
    // The last row left the reader state at std::nullopt and the driver at NO_TOKEN, so the
    // application is the only one here that shows a card.
    EXPECT_EQ(bekle(duzen.hizmet.kartHazirMi()), true);
    // It may go on showing one that was drawn.
    duzen.okuyucu = Okuyucu{u"O"_s, false};
    // An empty reader outweighs the application, which still has its certificate.
    EXPECT_EQ(bekle(duzen.hizmet.kartDurumu())->metin, u"Kart takılı değil"_s);

    const auto saglik = bekle(duzen.baglayici.saglikAlanlari());
    EXPECT_EQ(saglik[u"esign"][u"driver"][u"brand"], JSONDegeri(u"AKIS"_s));
}

// Each look costs the card dozens of commands.
TEST(CardState, IsReadWhenTheCardServiceTellsOfAChangeAndThenEverMoreRarely)
{
    // Counts the looks by overriding the one call that reads the card's PIN flags.
    struct : deneme::KurguKart
    {
        Gorev<imza::PinBayraklari> pinBayraklari() override
        {
            ++bakislar;
            co_return bayraklar;
        }
        int bakislar = 0;
    } kart;
    deneme::ElleSaat saat;
    Duzen duzen(kart, saat, true);
    // Held to the end of the test to keep the looks going; its events aren't read.
    const auto akis = duzen.baglayici.durumAkisi();
    // Lets time pass second by second, so that a wait begun after a look starts at its true time
    // and not at the end of a long jump. Returns the looks made since the last call and sets the
    // count back to zero.
    const auto gecince = [&](int saniye) {
        for (int i = 0; i < saniye; ++i) {
            deneme::dondur();
            EXPECT_TRUE(deneme::dondur([&] { return saat.bekleyenSayisi() > 0; }));
            saat.ilerlet(1'000);
        }
        deneme::dondur();
        return std::exchange(kart.bakislar, 0);
    };
    // The first look falls within 4 s, the second by 6 s, none follows until 29 s, and the third
    // comes by 31 s. After that there is one a minute: 10 in 600 s.
    EXPECT_EQ(gecince(4), 1);
    EXPECT_EQ(gecince(2), 1);
    EXPECT_EQ(gecince(23), 0);
    EXPECT_EQ(gecince(2), 1);
    EXPECT_EQ(gecince(600), 10);
    // A change starts the same series over: one look within 4 s, and the second and third within
    // the 30 s after.
    duzen.degisimler.yayinla({});
    EXPECT_EQ(gecince(4), 1);
    EXPECT_EQ(gecince(30), 2);
    // The signing application may be started, or closed, at any time.
    kart.bayraklar = imza::PinBayraklari::okunmadi(u"CKR_TOKEN_NOT_RECOGNIZED"_s);
    duzen.okuyucu->kartVar = true;
    duzen.degisimler.yayinla({});
    // With a card in the reader that the driver doesn't recognize, the looks don't thin out: 11 in
    // 30 s, which fits one at once and one every three seconds.
    EXPECT_EQ(gecince(30), 11);
}

// Her renewed card may need a driver that isn't there yet.
TEST(CardState, TellsOfAnExchangeForOneThatTheApplicationAloneKnows)
{
    deneme::KurguKart kart;
    deneme::ElleSaat saat;
    Duzen duzen(kart, saat);
    duzen.okuyucu->kartVar = true;
    kart.bayraklar.kart = u"42"_s;
    auto akis = duzen.baglayici.durumAkisi();
    ASSERT_TRUE(deneme::dondur([&] { return saat.bekleyenSayisi() == 1; }));
    kart.bayraklar = imza::PinBayraklari::okunmadi(u"CKR_TOKEN_NOT_RECOGNIZED"_s);
    saat.ilerlet(3'000);
    // The second look is over once the stream waits again; only then are all its events there to
    // collect.
    ASSERT_TRUE(deneme::dondur([&] { return saat.bekleyenSayisi() == 1; }));
    QStringList durumlar;
    while (const auto olay = deneme::hazirOlan(akis))
        durumlar.append(hamDeger(olay->durum));
    EXPECT_EQ(durumlar, (QStringList{u"bagli"_s, u"kapali"_s, u"bagli"_s}));
}

TEST(PortalClientsCard, GoesThroughTheApplicationAndTheGuard)
{
    deneme::KurguKart kart;
    kart.ekle(u"01"_s);
    SistemSaati saat;
    Duzen duzen(kart, saat);
    const QString portal = u"https://portal.ornek.test"_s;
    AdaletEimzaBaglayicisi adalet(duzen.adalet, portal);
    EXPECT_EQ(bekle(adalet.onKontrol()), uyap::AdaletEimzaOnKontrol::hazir);
    // A given origin is passed on as it is; a null one is replaced by the portal's address from
    // the constructor.
    for (const auto& [koken, gelen] :
         {std::pair(u"https://baska.ornek.test"_s, u"https://baska.ornek.test"_s),
          std::pair(QString(), portal)}) {
        const auto imza = bekle(adalet.girisImzala(KartPini::elle(duzen.uygulama.pin), u"metin"_s, koken));
        EXPECT_EQ(imza.tcKimlikNo, u"10000000146"_s);
        EXPECT_EQ(duzen.uygulama.istekler.back().baslik(u"origin"), gelen);
    }
    duzen.uygulama.sertifikalar = Nesne{};
    EXPECT_EQ(bekle(adalet.onKontrol()), uyap::AdaletEimzaOnKontrol::kartYok);

    PinKorumaBaglayicisi koruma(duzen.hizmet);
    QStringList pinler;
    // The inner lambda captures nothing and gets the list and the PIN as parameters, which live in
    // the coroutine itself. A coroutine lambda with captures would reach into a closure that may
    // be gone when it resumes.
    const auto yaz = [&pinler](KartPini pin) -> Gorev<void> {
        return [](QStringList& hepsi, QString p) -> Gorev<void> {
            hepsi.append(p);
            co_return;
        }(pinler, pin.metin());
    };
    // The short PIN is refused before yaz runs, which is why the list further down holds only the
    // stored one.
    EXPECT_EQ(hatasi(koruma.korumaliCalistir(KartPini::elle(u"123"_s), yaz, {})).kod, u"NO_PIN"_s);
    EXPECT_FALSE(bekle(koruma.sakliPinVar()));
    bekle(duzen.hizmet.pinKaydet(u"654321"_s));
    EXPECT_TRUE(bekle(koruma.sakliPinVar()));
    // An empty PIN means the stored one.
    bekle(koruma.korumaliCalistir({}, yaz, {}));
    EXPECT_EQ(pinler, QStringList{u"654321"_s});

    // On an open station, for its holder alone.
    PinKorumaBaglayicisi istasyon(duzen.hizmet, {}, [] { return Sahip(u"30000000014"_s); });
    EXPECT_EQ(hatasi(istasyon.korumaliCalistir({}, yaz, {})).kod, u"BASKA_KISI"_s);
    // The refused call never reached yaz, so no second PIN was written down.
    EXPECT_EQ(pinler.size(), 1);
}

TEST(PortalClientsCard, IsGoneWhenItWasDrawnWhateverTheApplicationStillShows)
{
    deneme::KurguKart bos;
    bos.bayraklar = imza::PinBayraklari::okunmadi(u"NO_TOKEN"_s);
    SistemSaati saat;
    Duzen duzen(bos, saat);
    // The callback holds a plain pointer to the service in duzen, so duzen has to outlive this
    // connector. With it the reader's state is asked as well as the application.
    AdaletEimzaBaglayicisi adalet(duzen.adalet, u"https://portal.ornek.test"_s,
                                  std::bind_front(&imza::ImzaHizmeti::kartDurumu, &duzen.hizmet));
    // The application still lists its certificate, but the reader is empty, and that decides.
    EXPECT_EQ(bekle(adalet.onKontrol()), uyap::AdaletEimzaOnKontrol::kartYok);
    duzen.okuyucu->kartVar = true;
    EXPECT_EQ(bekle(adalet.onKontrol()), uyap::AdaletEimzaOnKontrol::hazir) << "one that no driver knows";

    // Where its driver doesn't start.
    bos.bayraklar.surucuHatasi = u"Kart sürücüsü yüklenemedi."_s;
    // With a driver that failed to load, an application that answers 503 is reported as not
    // running rather than as a missing card.
    duzen.uygulama.yanitlar[u"/api/v1/signature/getCertificates"_s] = {503, {}, {}};
    EXPECT_EQ(bekle(adalet.onKontrol()), uyap::AdaletEimzaOnKontrol::uygulamaKapali);
}
