/*
 * Checks the records behind a shared station: its role, the station's and the client's view of it,
 * pairing codes, session counts and audit rows. Each test reads a JSON answer with coz, or fills a
 * record directly, and compares fields or display texts. Single unreadable entries are left out
 * without losing the rest of the answer.
 */
#include "KovenarAlan/Ortak/OrtakDurum.h"
#include "KovenarAlan/Ortak/OrtakUyap.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(OrtakDurum, holdsOnlyWhatItsRoleNeeds)
{
    using Mod = OrtakDurum::Mod;
    // A client drops the station block even when it is sent, and a kullanilabilir of 1 is not
    // taken for true.
    EXPECT_EQ(OrtakDurum::coz(json(R"({"mod":"istemci","istasyon":{"id":"i"},"kullanilabilir":1})")),
              OrtakDurum{.mod = Mod::istemci});
    // The role name is case-sensitive, so this answer falls back to the default record.
    EXPECT_EQ(OrtakDurum::coz(json(R"({"mod":"ISTASYON","istasyon":{}})")), OrtakDurum{});
    EXPECT_EQ(OrtakDurum::coz(json("[]")), OrtakDurum{});
    EXPECT_TRUE(OrtakDurum::coz(json(R"({"mod":"istasyon","istasyon":{}})")).istasyon);
}

TEST(OrtakDurum, aStationKeepsWhatCanBeRead)
{
    const auto istasyon = OrtakIstasyonBilgisi::coz(json(R"({"id":"abc","bulutAdres":"","eslesme":{"bitis":5},
        "adresler":["10.0.0.2:8",5,null],"cihazlar":[{"id":42,"eklendi":null},{"id":""},{"ad":"x"}],
        "sira":{"aktif":{},"bekleyen":[{"id":1,"sira":2,"bekleme":2500.0,"is":"İmza","kullanici":"A"},
                                       {"id":2}]}})"));
    // An empty cloud address is rebuilt from the id; without an id, as in the last check, it stays
    // empty instead of becoming a bare "bulut:".
    EXPECT_EQ(istasyon.bulutAdres, u"bulut:abc"_s);
    EXPECT_EQ(istasyon.kodBitisi, 5);
    EXPECT_EQ(istasyon.adresler, QStringList{u"10.0.0.2:8"_s});
    EXPECT_EQ(istasyon.cihazlar, (QList<OrtakCihaz>{{.id = u"42"_s, .eklendi = JSONDegeri()}}));
    ASSERT_TRUE(istasyon.sira);
    // The answer carries no length, so it is worked out from the queue's own entries.
    EXPECT_EQ(istasyon.sira->uzunluk, 2);
    // 2500 ms is 2.5 seconds, shown rounded up to 3.
    EXPECT_EQ(istasyon.sira->bekleyen[0].beklemeMetni(), u"3 sn bekliyor"_s);
    EXPECT_EQ(istasyon.sira->bekleyen[0].baslik(), u"İmza · A"_s);
    EXPECT_EQ(OrtakIstasyonBilgisi::coz({}).bulutAdres, QString());
}

TEST(OrtakDurum, aClientSaysWhyItsStationIsOutOfReach)
{
    // The cloud prefix is matched without regard to case, but an explicit "bulut":false wins over
    // it. The missing-permission text appears only for a cloud address; the same error at a local
    // address reads as an unreachable station.
    const std::pair<const char*, QString> durumlar[] = {
        {R"({"bagli":true,"adres":"BULUT:x"})", u"Bulut üzerinden"_s},
        {R"({"bagli":true,"adres":"bulut:x","bulut":false})", u"Bağlı"_s},
        {R"({"adres":"bulut:x","hata":"ORTAK_UZAK_YETKI"})",
         u"Kart sahibi size uzaktan kullanım yetkisi vermemiş."_s},
        {R"({"adres":"10.0.0.2:8","hata":"ORTAK_UZAK_YETKI"})",
         u"İstasyona ulaşılamıyor (bilgisayar ya da Kovenar kapalı olabilir)"_s},
        {R"({"hata":"ORTAK_ESLESME_GECERSIZ"})",
         u"Eşleştirme istasyonda kaldırılmış — ayrılıp yeniden bağlanın"_s},
    };
    for (const auto& [metin, beklenen] : durumlar)
        EXPECT_EQ(OrtakIstemciBilgisi::coz(json(metin)).durumMetni(), beklenen) << metin;

    // Without remote data there are three rows. A connected session adds three more, and a session
    // error brings the count to seven.
    EXPECT_EQ(OrtakIstemciBilgisi::coz(json("{}")).satirlar().size(), 3);
    EXPECT_EQ(OrtakIstemciBilgisi::coz(json(R"({"uzak":{"uyap":{"status":"connected"}}})")).satirlar().size(),
              6);
    EXPECT_EQ(OrtakIstemciBilgisi::coz(json(R"({"uzak":{"uyap":{"hata":"x"}}})")).satirlar().size(), 7);
}

TEST(OrtakDurum, aPairingCodeHasEightSignsAndAnEnd)
{
    // Dashes and blanks don't count towards the eight signs. The ş below makes eight characters
    // too, but it is not an accepted sign.
    EXPECT_TRUE(eslesmeKoduTamMi(u"ab12-cd 34"_s));
    EXPECT_FALSE(eslesmeKoduTamMi(u"ab12cd3"_s));
    EXPECT_FALSE(eslesmeKoduTamMi(u"ab12cd345"_s));
    EXPECT_FALSE(eslesmeKoduTamMi(u"ab12cd3ş"_s));

    const OrtakEslesmeKodu kod{.bitis = 100'000};
    // 60,001 ms are left, just over a minute, and a started minute counts as a whole one.
    EXPECT_EQ(kod.kalanDakika(39'999), 2);
    EXPECT_TRUE(kod.gecerliMi(99'999));
    // The end itself is already outside the code's life.
    EXPECT_FALSE(kod.gecerliMi(100'000));
    EXPECT_EQ(kod.kalanDakika(200'000), 0);
}

TEST(OrtakUyap, theStationsCountHoldsOverThisComputers)
{
    const auto bos = OrtakUyapOturumlari::coz(json(R"({"sinir":4.5,"pencereler":[{"id":7},{}]})"));
    EXPECT_EQ(bos.ozetMetni(), u"0 / 5"_s);
    EXPECT_FALSE(bos.dolu());
    EXPECT_EQ(bos.pencereler.size(), 1);

    const auto dolu = OrtakUyapOturumlari::coz(json(R"({"oturum":{"toplam":5,"buCihaz":2}})"));
    // The station's total of 5 reaches the limit, although only 2 of the sessions belong to this
    // computer.
    EXPECT_TRUE(dolu.dolu());
    EXPECT_EQ(dolu.ozetMetni(), u"5 / 5 (bu bilgisayarda 2)"_s);
}

TEST(OrtakUyap, auditRowsNameTheRequestAndItsOutcome)
{
    struct Durum
    {
        const char* metin;
        QString etiket, sonuc;
        bool uyari;
    };
    // The label comes from the path, with a general one for unknown paths; without a path the
    // event names the row, and an unknown event shows as sent. The warning is decided apart from
    // the outcome text: a finished request without "sonuc" reads "Hata" but raises none.
    const Durum durumlar[] = {
        {R"({"olay":"bitti","yol":"/yeni","sonuc":"tamam"})", u"UYAP işlemi"_s, u"Tamamlandı"_s, false},
        {R"({"olay":"bitti","yol":"/uyap/evrak/gonder"})", u"Evrak gönderimi"_s, u"Hata"_s, false},
        {R"({"olay":"belirsiz","yol":"/uyap/evrak/gonder"})", u"Evrak gönderimi"_s, u"Belirsiz"_s, true},
        {R"({"olay":"bitti","sonuc":"hata"})", u"Tamamlandı"_s, u"—"_s, true},
        {R"({"olay":"baska"})", u"baska"_s, u"—"_s, false},
    };
    for (const auto& [metin, etiket, sonuc, uyari] : durumlar) {
        const auto kayit = OrtakKayit::coz(json(metin));
        ASSERT_TRUE(kayit);
        EXPECT_EQ(kayit->olayEtiketi(), etiket) << metin;
        EXPECT_EQ(kayit->sonucMetni(), sonuc) << metin;
        EXPECT_EQ(kayit->uyariMi(), uyari) << metin;
    }
}
