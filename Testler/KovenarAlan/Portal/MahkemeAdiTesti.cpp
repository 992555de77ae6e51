/*
 * Checks that the many ways of writing a court's name are matched to the portal's name for it,
 * without mixing up courts that look alike. One constant table pairs each portal name with
 * spellings that must count as the same court, and the first test crosses every spelling with
 * every portal name, so a new row tests both matching and separation. The other tests take near
 * misses that the table does not hold, and ask for the type of court in a name and whether the
 * name is an enforcement office. They share nothing that changes, so their order does not matter.
 */
#include "KovenarAlan/Portal/MahkemeAdi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QStringList>

using namespace kovenar;

namespace {

// The portal's own name, and what lawyers and assistants write for it.
const std::pair<QString, QStringList> yazilislar[] = {
    {u"Ankara 7. Asliye Hukuk Mahkemesi"_s,
     {u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ"_s,
      u"ankara 7. asliye hukuk mahkemesi"_s,
      u"ANKARA 7. ASLIYE HUKUK MAHKEMESI"_s,
      u"Ankara 7.Asliye Hukuk Mahkemesi"_s,
      u"Ankara 7 Asliye Hukuk Mahkemesi"_s,
      u"Ankara 07. Asliye Hukuk Mahkemesi"_s,
      u"  Ankara  7.\u00A0Asliye\tHukuk  Mahkemesi "_s,
      u"Ankara 7'nci Asliye Hukuk Mahkemesi"_s,
      u"Ankara 7. nci Asliye Hukuk Mahkemesi"_s,
      u"Ankara 7. Asliye Hukuk Mah."_s,
      u"Ankara 7. Asliye Hukuk Mahk."_s,
      u"Ankara 7. Asliye Hukuk Mahkemesı"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ’NE"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİNE"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ'NE,"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ HAKİMLİĞİNE"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ SAYIN HAKİMLİĞİ'NE"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ SAYIN HÂKİMLİĞİNE"_s,
      u"Ankara 7. Asliye Hukuk Mahkemesi Başkanlığı"_s,
      u"T.C. ANKARA 7. ASLİYE HUKUK MAHKEMESİ"_s,
      u"TC Ankara 7. Asliye Hukuk Mahkemesi"_s,
      u"SAYIN ANKARA 7. ASLİYE HUKUK MAHKEMESİ'NE"_s,
      u"ANKARA 7. ASLİYE HUKUK HAKİMLİĞİ'NE"_s,
      u"Ankara 7. Asliye Hukuk Mahkemesi (Tüketici Mahkemesi Sıfatıyla)"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ'NE (İŞ MAHKEMESİ SIFATIYLA)"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ (İŞ MAHKEMESİ SIFATIYLA)'NE"_s,
      u"ANKARA 7 NO'LU ASLİYE HUKUK MAHKEMESİNE"_s,
      u"Ankara 7. Asl. Huk. Mah.'ne"_s,
      u"Ankara 7. Asliye Hukuk Mah ne"_s,
      u"Ankara 7. AHM"_s,
      u"Ankara 7. Asliye Hukuk"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ SAYIN YARGIÇLIĞI'NA"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ YAZI İŞLERİ MÜDÜRLÜĞÜNE"_s,
      u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ'NE – ANKARA"_s,
      u"(Kapatılan) Ankara 7. Asliye Hukuk Mahkemesi"_s,
      u"7. Asliye Hukuk Mahkemesi (Ankara)"_s,
      u"Ankara Adliyesi 7. Asliye Hukuk Mahkemesi"_s}},
    {u"Bursa 1. Sulh Ceza Hâkimliği"_s,
     {u"Bursa 1. Sulh Ceza Hakimliği"_s, u"BURSA 1. SULH CEZA HAKİMLİĞİ'NE"_s,
      u"Bursa 1. Sulh Ceza Hakimligi"_s, u"Bursa 1. Sulh Ceza"_s, u"BURSA 1.SULH CEZA HÂKİMLİĞİNE"_s,
      u"BURSA 1. SULH CEZA HAKİMLİĞİ SAYIN HAKİMLİĞİ'NE"_s}},
    {u"(Kapatılan) Çanakkale 4. Asliye Hukuk Mahkemesi"_s,
     {u"Çanakkale 4. Asliye Hukuk Mahkemesi"_s, u"Canakkale 4. Asliye Hukuk Mahkemesi"_s,
      u"ÇANAKKALE 4.ASLİYE HUKUK MAHKEMESİ'NE"_s}},
    {u"İstanbul Anadolu 12. İş Mahkemesi"_s,
     {u"ISTANBUL ANADOLU 12. IS MAHKEMESI"_s, u"istanbul anadolu 12. iş mahkemesi"_s,
      u"İstanbul Anadolu 12.İş Mahkemesi Hakimliği"_s}},
    {u"Iğdır 3. Ağır Ceza Mahkemesi"_s,
     {u"IĞDIR 3. AĞIR CEZA MAHKEMESİ BAŞKANLIĞI'NA"_s, u"Iğdır 3. Ağır Ceza Mahkemesi Sayın Başkanlığına"_s,
      u"iğdir 3. agir ceza mahkemesi"_s}},
    {u"Ankara Bölge Adliye Mahkemesi 23. Hukuk Dairesi"_s,
     {u"ANKARA BÖLGE ADLİYE MAHKEMESİ 23. HUKUK DAİRESİ BAŞKANLIĞINA"_s, u"Ankara BAM 23. Hukuk Dairesi"_s,
      u"Ankara Bölge Adliye Mah. 23. Hukuk Dairesi"_s, u"ANKARA BAM 23.HUKUK DAİRESİ'NE"_s}},
    {u"Gölbaşı(Ankara) 1. Asliye Ceza Mahkemesi"_s,
     {u"Gölbaşı (Ankara) 1. Asliye Ceza Mahkemesi"_s, u"Gölbaşı 1. Asliye Ceza Mahkemesi"_s,
      u"GÖLBAŞI (ANKARA) 1. ASLİYE CEZA MAHKEMESİ'NE"_s}},
    {u"İzmir 2. İdare Mahkemesi"_s,
     {u"İZMİR 2. İDARE MAHKEMESİ BAŞKANLIĞI'NA"_s, u"İzmir 2. İdare Mahkemesi Başkanlığına"_s,
      u"izmir 2.idare mahkemesi'ne"_s}},
    {u"Ankara 10. Tüketici Mahkemesi"_s,
     {u"ANKARA 10. TÜKETİCİ MAHKEMESİ'NE"_s, u"Ankara 10'uncu Tüketici Mahkemesi"_s,
      u"Ankara 10 uncu Tüketici Mahkemesi"_s}},
    {u"Ankara 22. İcra Dairesi"_s,
     {u"Ankara 22. İcra Müdürlüğü"_s, u"T.C. ANKARA 22. İCRA MÜDÜRLÜĞÜ'NE"_s,
      u"Ankara 22. İcra Dairesi Müdürlüğüne"_s}},
};

// A looser matching rule can make one row pass and break another, which is why each spelling must
// answer true for its own court and false for the rest of the table. A row's portal name must be
// unique, because the expected answer comes from comparing those names as plain strings.
TEST(MahkemeAdi, aCourtIsKnownHoweverItIsWritten)
{
    for (const auto& [ad, yazilanlar] : yazilislar) {
        for (const QString& yazilan : yazilanlar) {
            // For "Bursa 1. Sulh Ceza" the expected answer is true against the Bursa row and false
            // against the other nine. Both names are printed on failure, since the mismatch may
            // lie in a row far from the spelling.
            for (const auto& [aday, digerleri] : yazilislar)
                EXPECT_EQ(MahkemeAdi::ayniMi(aday, yazilan), aday == ad)
                    << yazilan.toStdString() << " / " << aday.toStdString();
        }
    }
}

TEST(MahkemeAdi, neighboursStayApart)
{
    // Each pair differs in one part that must not be folded away: 7 is the tail of 17, Batı is an
    // extra word in the place, and Hukuk and Ceza are different courts. Hâkimliği may stand for
    // Mahkemesi in an Asliye Hukuk name, but for Sulh Ceza it tells two courts apart. A district
    // in brackets may be left out, yet two different ones, Ankara and Adıyaman, must clash.
    const std::pair<const char*, const char*> ciftler[] = {
        {"Ankara 7. Asliye Hukuk Mahkemesi", "Ankara 17. Asliye Hukuk Mahkemesi"},
        {"Ankara 1. Sulh Ceza Hâkimliği", "Ankara 1. Sulh Ceza Mahkemesi"},
        {"Ankara 7. Asliye Hukuk Mahkemesi", "Ankara Batı 7. Asliye Hukuk Mahkemesi"},
        {"Gölbaşı(Ankara) Asliye Hukuk Mahkemesi", "Gölbaşı(Adıyaman) Asliye Hukuk Mahkemesi"},
        {"Ankara 7. Asliye Hukuk Mahkemesi", "Ankara 7. Asliye Ceza Mahkemesi"},
    };
    for (const auto& [a, b] : ciftler)
        EXPECT_FALSE(MahkemeAdi::ayniMi(QString::fromUtf8(a), QString::fromUtf8(b))) << a << " / " << b;
}

TEST(MahkemeAdi, tellsTheTypeOfTheCourtAndEnforcementOffices)
{
    // The type is given without place or number, so both have to be passed over in the written
    // name, and short forms such as BAM and Mah. must meet in the middle.
    EXPECT_TRUE(MahkemeAdi::turundenMi(u"Bursa 1.Sulh Ceza Hakimliği"_s, u"Sulh Ceza Hâkimliği"_s));
    EXPECT_TRUE(
        MahkemeAdi::turundenMi(u"Ankara BAM 3. Hukuk Dairesi"_s, u"Bölge Adliye Mah. Hukuk Dairesi"_s));
    // "Satış" ends in the letters of "İş" once dotted and dotless i are treated alike, so the type
    // has to be matched by whole words.
    EXPECT_FALSE(MahkemeAdi::turundenMi(u"Ankara Satış Mahkemesi"_s, u"İş Mahkemesi"_s));
    for (const QString& ad :
         {u"Ankara 5. İcra Dairesi"_s, u"ANKARA 5. İCRA MÜDÜRLÜĞÜ'NE"_s, u"Ankara 5.icra"_s})
        EXPECT_TRUE(MahkemeAdi::icraDairesiMi(ad)) << ad.toStdString();
    // These names contain İcra too, but the words after it make them courts, so finding İcra alone
    // is not enough.
    for (const QString& ad : {u"Ankara 3. İcra Hukuk Mahkemesi"_s, u"Ankara 1. İcra Ceza Hâkimliği"_s})
        EXPECT_FALSE(MahkemeAdi::icraDairesiMi(ad)) << ad.toStdString();
}

} // namespace
