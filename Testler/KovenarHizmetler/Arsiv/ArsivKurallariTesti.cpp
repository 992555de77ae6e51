/*
 * Pins the archive's rules to fixed examples: how a portal answer or an exception is classed,
 * which keys files and documents get, how documents are told apart, and how identity numbers and
 * names are read. Most inputs are JSON texts shaped like portal answers. The document tests share
 * one path: evrakKimlikleri() flattens the lists into identities, from which stabilKimlik() and
 * belgeAnahtarlari() derive theirs.
 */
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"
#include "KovenarHizmetler/Kurulum/KartSahibi.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::hizmet;
using namespace kovenar::hizmet::ArsivKurallari;
using enum Sonuc::Tur;

TEST(ArsivKurallari, ReadsAnAnswerAsGoodLimitLostSessionOrOther)
{
    // Status and body are read together. A limit code outranks the rest: in the last row TEMPO
    // wins over both KOTA and "expired". Types and case matter, since "ok":"false" as a string and
    // "kota" in lower case are still good answers, while a uyapHata that is present but null is
    // not.
    const struct
    {
        int durum;
        const char* govde;
        Sonuc beklenen;
    } durumlar[] = {
        {200, "{}", {basarili}},
        {200, R"({"ok":"false"})", {basarili}},
        {200, R"({"code":"kota"})", {basarili}},
        {200, R"({"ok":false})", {diger}},
        {200, R"({"uyapHata":null})", {diger}},
        {200, R"({"data":{"errorCode":"PRTL_1"}})", {diger}},
        {500, "null", {diger}},
        {503, "null", {oturumYok}},
        {409, "{}", {oturumYok}},
        {409, R"({"code":"OTURUM_DEGISTI"})", {oturumDegisti}},
        {200, R"({"ok":true,"uyapHata":{"kod":"DIGER","uyapKodu":"PRTL_GNL_10001"}})", {oturumDegisti}},
        {200, R"({"expired":true})", {oturumYok}},
        {200, R"({"uyapHata":{"kod":"OTURUM"}})", {oturumYok}},
        {500, R"({"code":"ORTAK_ULASILAMADI"})", {oturumYok}},
        {503, R"({"code":"KOTA"})", {sinir, u"KOTA"_s}},
        {200, R"({"uyapHata":{"kod":"TEMPO"},"code":"KOTA","expired":true})", {sinir, u"TEMPO"_s}},
    };
    for (const auto& d : durumlar)
        EXPECT_EQ(sonuc(d.durum, json(d.govde)), d.beklenen) << d.durum << d.govde;

    // A thrown error is classed differently from an answer: status 500 with a null body is "other"
    // above, but a thrown 500 counts as a lost session, as does an unknown exception. Cancellation
    // is neither a limit nor a lost session.
    const auto hatadan = [](auto hata) { return hataSonucu(std::make_exception_ptr(hata)); };
    EXPECT_EQ(hatadan(KovenarHatasi(u"ROBOT"_s, {}, 403)), (Sonuc{sinir, u"ROBOT"_s}));
    EXPECT_EQ(hatadan(KovenarHatasi(u"X"_s, {}, 403)), Sonuc{diger});
    EXPECT_EQ(hatadan(KovenarHatasi(u"X"_s, {}, 500)), Sonuc{oturumYok});
    EXPECT_EQ(hatadan(std::runtime_error("ağ")), Sonuc{oturumYok});
    EXPECT_EQ(hatadan(IptalEdildi()), Sonuc{diger});
}

// Other computers and the server compute the same.
TEST(ArsivKurallari, KeysAreTheAgreedDigests)
{
    // The expected digests are fixed values, so any change to the fields, their order or their
    // separators shows up here as a mismatch with the other sides.
    const Dosya dosya{u"1053"_s, u"X"_s, u"2024/15"_s};
    EXPECT_EQ(dosya.anahtar(), u"1c98f58e594dd3a53688f7c9"_s);
    const auto evraklar = evrakKimlikleri(
        json(R"([{"evrakId":1,"tur":"Karar","onaylandigiTarih":" 01.02.2024 ","birimEvrakNo":7}])"));
    EXPECT_EQ(belgeAnahtarlari(dosya, evraklar).at(0).anahtar, u"ba8587e78d3a78f1373eb5a73315f199"_s);
    EXPECT_EQ(klasorAdi(QByteArray(32, 'k'), u"tc:10000000146"_s), u"k-dec2a7ac8671dad4"_s);
    EXPECT_EQ(ArsivAdi::tebligatParcasi(u"m1"_s, u"p1"_s),
              u"tebligat-belgeleri/5c50c426b72f60a0fd1aaa6e2d190462"_s);
    // The parts are joined by "|". A missing third part becomes "tum", and the number is appended
    // only when given, so 3 adds "|s3".
    EXPECT_EQ(listeAnahtari(u"1"_s, true, {}), u"1|acik|tum"_s);
    EXPECT_EQ(listeAnahtari(u"1"_s, false, u"1053"_s, 3), u"1|kapali|1053|s3"_s);
}

TEST(ArsivKurallari, TellsDocumentsApartByWhatOutlastsASession)
{
    // Groups are read in key order, "a" before "b", and nested lists are walked as well. A missing
    // evrakId falls back to evrakID, but one that is null drops the entry, so 9 never appears. The
    // entry in son20Evrak has the same details as document 1 and is left out.
    const auto evraklar = evrakKimlikleri(json(R"({
        "tumEvraklar": {
            "b": [{"evrakId":"3","aciklama":"a|b","tur":"Ek"}, {"evrakId":null,"evrakID":"9"},
                  [{"evrakId":"4","tur":"Ek","gonderenYerKisi":"Av"}, {"evrakID":5,"tur":"Ek","gonderenYerKisi":"Av"}]],
            "a": [{"evrakId":"1","tip":"Karar","sistemeGonderildigiTarih":"dün","birimEvrakNo":7}, {"evrakId":"2"}]},
        "son20Evrak": [{"evrakId":"başka","tip":"Karar","sistemeGonderildigiTarih":"dün","birimEvrakNo":7}]})"));
    QStringList kimlikler;
    for (const auto& evrak : evraklar)
        kimlikler << evrak.evrakId + u' ' + stabilKimlik(u"B"_s, u"1"_s, evrak);
    // The "|" within a description becomes "/", so it cannot pass for a separator. Documents 4 and
    // 5 differ only in their ids and are numbered #1 and #2; document 2 has no details and gets #1
    // even without a twin.
    EXPECT_EQ(kimlikler, (QStringList{u"1 B|1|Karar|dün|7"_s, u"2 B|1|Evrak|||#1"_s, u"3 B|1|Ek|||a/b"_s,
                                      u"4 B|1|Ek|||Av#1"_s, u"5 B|1|Ek|||Av#2"_s}));

    // With nothing but a name to go by, the identity falls back on the evrakId, 77, and is
    // therefore marked as volatile. A counter such as #1 is not.
    const EvrakKimligi adsiz = belgeMetasi(json(R"({"ad":"Tutanak","evrakId":"77"})"));
    EXPECT_TRUE(oynak(adsiz));
    EXPECT_EQ(stabilKimlik(u"B"_s, u"1"_s, adsiz), u"B|1|Tutanak|||77"_s);
    EXPECT_FALSE(oynak(evraklar.at(1)));
}

TEST(ArsivKurallari, MarksDocumentsThatShareAKey)
{
    const auto evraklar = evrakKimlikleri(json(R"({
        "tumEvraklar": [{"evrakId":1,"tur":"Dilekçe","onaylandigiTarih":"dün","gonderenYerKisi":"Davacı"},
                        {"evrakId":2,"tur":"Dilekçe","onaylandigiTarih":"dün","gonderenYerKisi":"Davalı"},
                        {"evrakId":3,"tur":"Makbuz","onaylandigiTarih":"dün"},
                        {"evrakId":4,"tur":"Makbuz","onaylandigiTarih":"dün"},
                        {"evrakId":5,"tur":"Karar","onaylandigiTarih":"dün"}],
        "son20Evrak": [{"evrakId":6,"tur":"Karar","onaylandigiTarih":"dün"}]})"));
    QStringList cakisanlar;
    // Same type and date are enough to mark documents, even when the senders differ as in 1 and 2.
    // Document 5 stays unmarked because its double, 6, is listed only in son20Evrak and is
    // dropped.
    for (const Belge& belge : belgeAnahtarlari({u"1"_s, u"B"_s, u"1"_s}, evraklar))
        cakisanlar << belge.kimlik.evrakId + (belge.cakisiyor ? u"!"_s : QString());
    EXPECT_EQ(cakisanlar.join(u' '), u"1! 2! 3! 4! 5"_s);
}

TEST(ArsivKurallari, FindsAValidIdentityNumberAndItsHolder)
{
    // In turn: a wrong last digit, a wrong tenth digit, a leading zero, too few digits, a leading
    // space and a letter.
    for (const auto* yanlis :
         {u"10000000147", u"10000000156", u"00000000000", u"1000000014", u" 10000000146", u"1000000014a"})
        EXPECT_FALSE(tcGecerli(yanlis));
    // The odd places sum to 1 and the even ones to 36, so 7 * 1 - 36 = -29. The remainder in C++
    // is -9, which has to be brought up to 1, the tenth digit.
    EXPECT_TRUE(tcGecerli(u"19090909018")) << "the difference is negative";
    // The last four characters stay visible, unless the text has no more than those four; then all
    // of it is hidden.
    EXPECT_EQ(maske(u"10000000146"_s), u"*******0146"_s);
    EXPECT_EQ(maske(u"1234"_s), u"****"_s);

    // The number may be a JSON number or a string with spaces, inside "data" or at the top level.
    EXPECT_EQ(portalKisisi(json(R"({"data":{"tckn":10000000146,"ad":" Ayşe","soyad":"Kaya"}})")),
              (PortalKisisi{u"10000000146"_s, u"Ayşe Kaya"_s}));
    EXPECT_EQ(portalKisisi(json(R"({"tcKimlikNo":"100 000 001 46","adiSoyadi":"A K"})")),
              (PortalKisisi{u"10000000146"_s, u"A K"_s}));
    EXPECT_FALSE(portalKisisi(json(R"({"tcKimlikNo":"1*********6"})"))) << "masked, it tells nobody's";
    EXPECT_FALSE(ArsivKimligi::sahibin(u"10000000147"_s, {}, ArsivTuru::avukat));

    // The cn part is found whatever its case and trimmed. A text without such parts is taken as
    // the name itself, and a blank one gives none.
    EXPECT_EQ(konudakiAd(u"C=TR, cn=Ayşe Kaya ,SERIALNUMBER=1"_s), u"Ayşe Kaya"_s);
    EXPECT_EQ(konudakiAd(u" Ayşe Kaya "_s), u"Ayşe Kaya"_s);
    EXPECT_FALSE(konudakiAd(u" "_s));
}
