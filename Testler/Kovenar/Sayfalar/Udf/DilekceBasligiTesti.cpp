/*
 * Checks how the court, the branch of law and the case number are read from the start of a
 * petition. Each table row pairs a raw text with what must come out, and each text is read on its
 * own, so no row depends on another. The rows are close variants of each other, so loosening one
 * rule of the reader tends to break a neighbouring row.
 */
#include "Kovenar/Sayfalar/Udf/DilekceBasligi.h"

#include <gtest/gtest.h>

using namespace kovenar::arayuz;

namespace {

TEST(DilekceBasligi, readsCourtAndJurisdictionFromTheFirstLines)
{
    // The eighth line with text is still read and the ninth is not; blank lines do not count, as
    // the two numbered rows show. Without a known court the branch stays "hukuk", and VERGİ
    // outranks CEZA. A dotless IDARE is not taken for İDARE. Where several courts are named, a
    // first-instance one is preferred to a higher one, and the first of two such courts stays.
    // "Mah." after a neighbourhood's name is no court.
    const std::array<const char*, 3> ornekler[] = {
        {"T.C.\r\n\n  ANKARA 1. ASLİYE HUKUK MAHKEMESİ'NE", "Ankara 1. Asliye Hukuk Mahkemesi", "hukuk"},
        {"T.C. İSTANBUL 3. İDARE MAHKEMESİNE", "İstanbul 3. İdare Mahkemesi", "idari"},
        {"SAYIN ANKARA 5. AİLE MAHKEMESİ HAKİMLİĞİNE", "Ankara 5. Aile Mahkemesi Hakimliği", "hukuk"},
        {"Sayın T.C. izmir 2. çocuk mahkemesi’ne", "İzmir 2. Çocuk Mahkemesi", "ceza"},
        {"ANKARA VERGİ CEZA MAHKEMESİ'NE", "Ankara Vergi Ceza Mahkemesi", "idari"},
        {"ANKARA 1. IDARE MAHKEMESI", "Ankara 1. Idare Mahkemesı", "hukuk"},
        {"1\n2\n3\n4\n \n5\n6\n7\nİNFAZ HAKİMLİĞİNE", "İnfaz Hakimliği", "ceza"},
        {"ANKARA 2. SULH CEZA HÂKİMLİĞİ'NE", "Ankara 2. Sulh Ceza Hâkimliği", "ceza"},
        {"1\n2\n3\n4\n5\n6\n7\n8\nİDARE MAHKEMESİNE", "", "hukuk"},
        {"", "", "hukuk"},
        {"T.C.\nKONYA\n7. ASLİYE HUKUK MAHKEMESİ'NE", "Konya 7. Asliye Hukuk Mahkemesi", "hukuk"},
        {"GÖLBAŞI (ANKARA)\nAsliye Ceza Mahkemesine", "Gölbaşı (ankara) Asliye Ceza Mahkemesi", "ceza"},
        {"DURUŞMA TALEPLİDİR: 1\n7. İŞ MAHKEMESİNE", "7. İş Mahkemesi", "hukuk"},
        {"İSTANBUL BÖLGE ADLİYE MAHKEMESİ İLGİLİ HUKUK DAİRESİ'NE gönderilmek üzere Ankara 7. Aile "
         "Mahkemesi'ne",
         "Ankara 7. Aile Mahkemesi", "hukuk"},
        {"ANKARA BÖLGE İDARE MAHKEMESİ'NE\nSUNULMAK ÜZERE\nANKARA 3. VERGİ MAHKEMESİ'NE",
         "Ankara 3. Vergi Mahkemesi", "idari"},
        {"ANKARA 7. AİLE MAHKEMESİ'NE sunulmak üzere\nESKİŞEHİR NÖBETÇİ AİLE MAHKEMESİ'NE",
         "Ankara 7. Aile Mahkemesi", "hukuk"},
        {"KONYA\n7. ASLİYE HUKUK\nMAHKEMESİ'NE", "Konya 7. Asliye Hukuk Mahkemesi", "hukuk"},
        {"KONYA 7.\nASLİYE HUKUK MAHKEMESİ'NE", "Konya 7. Asliye Hukuk Mahkemesi", "hukuk"},
        {"İZMİR BÖLGE ADLİYE MAHKEMESİ\n3. CEZA DAİRESİ'NE", "İzmir Bölge Adliye Mahkemesi 3. Ceza Dairesi",
         "ceza"},
        {"MAHKEMESİ : ANKARA 7. İŞ MAHKEMESİ", "Ankara 7. İş Mahkemesi", "hukuk"},
        {"ANKARA 7. İŞ MAHKEMESİ'NE DOSYA NO: 2025/412", "Ankara 7. İş Mahkemesi", "hukuk"},
        {"Ankara 7. Tüketici Mah.'ne", "Ankara 7. Tüketici Mah.", "hukuk"},
        {"Kızılay Mah. Gül Sok. No: 4", "", "hukuk"},
        {"ANKARA 7. AİLE MAHKEMESİ ARACILIĞIYLA\nYARGITAY 2. HUKUK DAİRESİ'NE", "Ankara 7. Aile Mahkemesi",
         "hukuk"},
    };
    // Compared as std::string, so the contents count and not the pointers in the table.
    for (const auto& [metin, birim, tur] : ornekler) {
        const DilekceBasligi baslik = dilekceBasligiOku(QString::fromUtf8(metin));
        EXPECT_EQ(baslik.birim.toStdString(), birim);
        EXPECT_EQ(baslik.yargiTuru.toStdString(), tur) << metin;
    }
}

TEST(DilekceBasligi, aLabelledNumberComesBeforeASuffixedOne)
{
    // A label wins even when a suffixed number stands before it, as in the row giving 2024/9. A
    // labelled number that is malformed, such as 202/5, gives nothing and does not fall back to
    // 2024/5. The kind of case is kept once, from the label if that names it: "DEĞİŞİK İŞ NO:
    // 2023/405 D.İŞ" gives "2023/405 DEĞİŞİK İŞ". Plain Esas is dropped.
    const std::array<const char*, 2> ornekler[] = {
        {"Esas No : 2025 / 123", "2025/123"},
        {"DOSYA NUMARASI\t: 2024/7", "2024/7"},
        {"2023/456 E.", "2023/456"},
        {"ESAS NO.: 2025/412", "2025/412"},
        {"ESAS NO. : 2025/412", "2025/412"},
        {"2023/456 Esas sayılı dosyada\nDosya no: 2024/9", "2024/9"},
        {"Esas No: 202/5 ve 2024/5", ""},
        {"DOSYA NO: 2025/412 D.İŞ", "2025/412 D.İŞ"},
        {"Dosya no: 2025/412 Esas", "2025/412"},
        {"2025/412 D.İş sayılı", "2025/412 D.İş"},
        {"D.İŞ NO: 2025/45", "2025/45 D.İŞ"},
        {"DEĞİŞİK İŞ NO: 2023/405 D.İŞ", "2023/405 DEĞİŞİK İŞ"},
        {"TALİMAT NO: 2024/55", "2024/55 TALİMAT"},
        {"2024/55 Talimat", "2024/55 Talimat"},
        {"Dosya No – 2025/412", "2025/412"},
        {"2025/412 e. sayılı", "2025/412"},
        {"E. 2025/412", "2025/412"},
        {"1\n2\n3\n4\n5\n6\n7\n8\nYargıtay 2. HD, E. 2019/12", ""},
    };
    for (const auto& [metin, no] : ornekler)
        EXPECT_EQ(dilekceBasligiOku(QString::fromUtf8(metin)).dosyaNo.toStdString(), no) << metin;
}

} // namespace
