/*
 * Plays the browser in a sign-in with Google or Apple. The opened address is caught instead of
 * shown, its query is read, and the answer is sent to the address on this computer where the
 * sign-in listens. Google's code is then exchanged for a token at the fake server, while Apple's
 * answer brings its token along. Each run ends in either a result or an exception, which the
 * fixture keeps for the test.
 */
#include "Kovenar/Kok/Saglayici/SaglayiciGirisi.h"

#include "Deneme/Dongu.h"
#include "Kovenar/Kok/Saglayici/YetkiDegerleri.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"
#include "Testler/Ciftler/SahteSunucu.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using Saglayici = SosyalGirdi::Saglayici;

namespace {

using Alanlar = QMap<QString, QString>;

class SaglayiciGirisiTesti : public testing::Test
{
protected:
    SaglayiciGirisiTesti()
    {
        sunucu_.yanitla(u"POST /jeton"_s, 200, JSONDegeri::Nesne{{u"id_token"_s, u"google.jeton"_s}});
    }

    SaglayiciAyarlari ayarlar() const
    {
        return {.googleIstemciKimligi = u"42-ab.apps.googleusercontent.com"_s,
                .googleIstemciSirri = {},
                .googleYetkiAdresi = u"https://google.example/yetki"_s,
                .googleJetonAdresi = sunucu_.kok() + u"/jeton"_s,
                .appleHizmetKimligi = u"example.kovenar.giris"_s,
                .appleDonusAdresi = u"https://kovenar.example/apple"_s,
                .appleYetkiAdresi = u"https://apple.example/yetki"_s};
    }

    // Starts a sign-in and gives what the browser is asked for.
    Alanlar baslat(Saglayici saglayici)
    {
        // Clears the last run's outcome, or bitti() would be true at once when a test signs in
        // several times.
        sonuc_.reset();
        hata_ = nullptr;
        // Captures nothing and takes what it needs as parameters: those are copied into the
        // coroutine, whereas captures would die with this temporary lambda at its first
        // suspension.
        kapsam_.baslat([](SaglayiciGirisiTesti* t, Saglayici s) -> Gorev<void> {
            try {
                t->sonuc_ = co_await t->giris_.girisYap(s);
            } catch (...) {
                t->hata_ = std::current_exception();
            }
        }(this, saglayici));
        // Read straight after the start, so the sign-in must have opened the browser before it
        // first waits. The query is taken still encoded, which leaves the decoding to sorguCoz
        // alone.
        return sorguCoz(acilan_.query(QUrl::FullyEncoded));
    }
    // The browser's request to this computer.
    GelenYanit don(const QString& adres)
    {
        GidenIstek istek;
        istek.adres = adres;
        return bekle(http_.gonder(istek));
    }
    GelenYanit don(const Alanlar& istek, const QString& kokVeYol, Alanlar alanlar)
    {
        // Returns the state of the request as an honest provider would, unless the test brings its
        // own to forge one.
        if (!alanlar.contains(u"state"_s))
            alanlar[u"state"_s] = istek[u"state"_s];
        QList<std::pair<QString, QString>> ciftler;
        for (auto a = alanlar.cbegin(); a != alanlar.cend(); ++a)
            ciftler.append({a.key(), a.value()});
        return don(kokVeYol + u'?' + sorguYaz(ciftler));
    }
    QString appleDonusu(const Alanlar& istek) const
    {
        // Apple returns to a page on the web, which cannot know the local port, so the state
        // carries it as its second part: "d.1.x" would give port 1. Here the test takes the page's
        // place.
        return u"http://127.0.0.1:"_s + istek[u"state"_s].section(u'.', 1, 1) + u"/apple"_s;
    }
    bool bitti()
    {
        return dondur([this] { return sonuc_ || hata_; });
    }
    QString hataKodu() const
    {
        try {
            // Throwing it again is how the stored exception is sorted by type. Without one the
            // code stays empty, and types not caught here go on to the test.
            if (hata_)
                std::rethrow_exception(hata_);
        } catch (const KovenarHatasi& hata) {
            return hata.kod;
        } catch (const IptalEdildi&) {
            return u"iptal"_s;
        }
        return {};
    }

    // Must come before giris_, whose initialiser calls ayarlar() and so needs the server's
    // address.
    SahteSunucu sunucu_;
    HTTPIstemcisi http_;
    SistemSaati saat_;
    QUrl acilan_;
    SaglayiciGirisi giris_{http_, saat_, ayarlar(), [this](const QUrl& adres) {
                               // Keeps the address for baslat() and reports the browser as opened.
                               acilan_ = adres;
                               return true;
                           }};
    std::optional<SosyalGirdi> sonuc_;
    std::exception_ptr hata_;
    // Last, so it is destroyed first and ends a running sign-in while the members that it uses
    // still exist.
    GorevKapsami kapsam_;
};

} // namespace

TEST_F(SaglayiciGirisiTesti, googleCodeIsExchangedWithItsProof)
{
    const auto istek = baslat(Saglayici::google);
    EXPECT_TRUE(acilan_.toString().startsWith(u"https://google.example/yetki?client_id="));
    EXPECT_EQ(istek[u"scope"_s], u"openid email profile");
    // The code holds a slash, a plus and a space on purpose, as these suffer when a query is
    // encoded wrongly.
    EXPECT_EQ(don(istek, istek[u"redirect_uri"_s] + u'/', {{u"code"_s, u"4/0A+b c"_s}}).durum, 200);
    ASSERT_TRUE(bitti());
    ASSERT_TRUE(sonuc_);

    const auto jetonIstegi = sorguCoz(QString::fromUtf8(sunucu_.son().govde.bayt));
    EXPECT_EQ(jetonIstegi[u"code"_s], u"4/0A+b c");
    // In a form a bare plus would be read as a space. The plus has to travel as %2B, and the space
    // must not become a plus either.
    EXPECT_FALSE(sunucu_.son().govde.bayt.contains('+'));
    EXPECT_EQ(jetonIstegi[u"redirect_uri"_s], istek[u"redirect_uri"_s]);
    // Proves that the exchange comes from whoever started the sign-in: the browser saw only the
    // digest of the verifier, which is revealed here for the first time.
    EXPECT_EQ(kodSinamasi(jetonIstegi[u"code_verifier"_s]), istek[u"code_challenge"_s]);
    EXPECT_EQ(
        *sonuc_,
        (SosyalGirdi{.saglayici = Saglayici::google, .jeton = u"google.jeton"_s, .nonce = sonuc_->nonce}));
    // The provider is given the digest, and the result carries the nonce it was made from, so the
    // two can be compared later.
    EXPECT_EQ(nonceOzeti(sonuc_->nonce), istek[u"nonce"_s]);
}

TEST_F(SaglayiciGirisiTesti, appleAnswerComesBackThroughItsPage)
{
    const auto istek = baslat(Saglayici::apple);
    const QString adres = appleDonusu(istek);
    // What a browser asks for by itself changes nothing.
    EXPECT_EQ(don(adres + u"/"_s).durum, 404);
    // The name arrives as JSON in its own field, and its two parts are joined with a space: "Elif"
    // and "Şahin" become "Elif Şahin".
    don(istek, adres,
        {{u"id_token"_s, u"apple.jeton"_s},
         {u"code"_s, u"c1"_s},
         {u"user"_s, uR"({"name":{"firstName":"Elif","lastName":"Şahin"},"email":"e@x"})"_s}});
    ASSERT_TRUE(bitti());
    ASSERT_TRUE(sonuc_);
    EXPECT_EQ(*sonuc_, (SosyalGirdi{.saglayici = Saglayici::apple,
                                    .jeton = u"apple.jeton"_s,
                                    .nonce = sonuc_->nonce,
                                    .ad = u"Elif Şahin"_s,
                                    .yetkiKodu = u"c1"_s}));
    EXPECT_EQ(nonceOzeti(sonuc_->nonce), istek[u"nonce"_s]);
    // The page is gone with the sign-in.
    EXPECT_THROW(don(adres), TasimaHatasi);
}

TEST_F(SaglayiciGirisiTesti, anythingButTheAwaitedAnswerSignsNobodyIn)
{
    struct Durum
    {
        const char* ad;
        Saglayici saglayici;
        Alanlar yanit;
        // What hataKodu() must give, where "iptal" stands for a cancellation and not for a
        // failure.
        QString kod;
    };
    const QString basarisiz = u"SAGLAYICI_GIRISI"_s;
    const Durum durumlar[] = {
        {"another state", Saglayici::google, {{u"state"_s, u"d.1.x"_s}, {u"code"_s, u"c"_s}}, basarisiz},
        {"no code", Saglayici::google, {{u"error"_s, u"access_denied"_s}}, basarisiz},
        {"a forged page",
         Saglayici::apple,
         {{u"state"_s, u"d.1.x"_s}, {u"id_token"_s, u"sahte"_s}},
         basarisiz},
        {"no token", Saglayici::apple, {{u"code"_s, u"c"_s}}, basarisiz},
        {"declined",
         Saglayici::apple,
         {{u"error"_s, u"user_cancelled_authorize"_s}, {u"id_token"_s, u"j"_s}},
         u"iptal"_s},
    };
    for (const Durum& durum : durumlar) {
        SCOPED_TRACE(durum.ad);
        const auto istek = baslat(durum.saglayici);
        const QString adres =
            durum.saglayici == Saglayici::apple ? appleDonusu(istek) : istek[u"redirect_uri"_s] + u'/';
        const auto sayfa = don(istek, adres, durum.yanit);
        // The page goes by state and error alone. In the "no token" case it therefore shows the
        // completed text, while the sign-in itself still ends in SAGLAYICI_GIRISI.
        EXPECT_EQ(sayfa.govde.contains("Giriş tamamlandı"),
                  !durum.yanit.contains(u"state"_s) && !durum.yanit.contains(u"error"_s));
        ASSERT_TRUE(bitti());
        EXPECT_EQ(hataKodu(), durum.kod);
    }
    // None of the cases may get as far as the exchange, not even those for Google.
    EXPECT_TRUE(sunucu_.istekler.empty());

    sunucu_.yanitla(u"POST /jeton"_s, 201, JSONDegeri::Nesne{{u"id_token"_s, u"j"_s}});
    const auto istek = baslat(Saglayici::google);
    don(istek, istek[u"redirect_uri"_s] + u'/', {{u"code"_s, u"c"_s}});
    ASSERT_TRUE(bitti());
}

TEST_F(SaglayiciGirisiTesti, isOfferedOnlyWhenSetUp)
{
    EXPECT_TRUE(giris_.acikMi(Saglayici::google));
    EXPECT_TRUE(giris_.acikMi(Saglayici::apple));
    // The blanks around the Google id are trimmed away, and the addresses and the secret may be
    // left out. An unreplaced "$(...)" counts as no value, so Apple stays off even with a return
    // address.
    const auto okunan = SaglayiciAyarlari::coz(
        JSONDegeri::Nesne{{u"googleIstemciKimligi"_s, u" \t1.apps.googleusercontent.com "_s},
                          {u"appleHizmetKimligi"_s, u"$(APPLE_KIMLIK)"_s},
                          {u"appleDonusAdresi"_s, u"https://kovenar.example/apple"_s}});
    EXPECT_TRUE(okunan.acikMi(Saglayici::google));
    EXPECT_FALSE(okunan.acikMi(Saglayici::apple));
    EXPECT_FALSE(SaglayiciAyarlari().acikMi(Saglayici::google));
    auto acikta = ayarlar();
    // The code and its verifier would go to this address, so plain http to such a host turns the
    // provider off although everything else is set.
    acikta.googleJetonAdresi = u"http://google.example/jeton"_s;
    EXPECT_FALSE(acikta.acikMi(Saglayici::google));
}
