/*
 * Checks the digest of a draft's content and the rules for deciding whether written case numbers
 * and requests mean the same case. The digest is compared with fixed values and with a
 * hand-written JSON text, since one changed byte gives another hash. The number tests go from
 * finding a number in a text, to comparing two numbers, to weighing a whole request against a
 * known case, and finally to the kind of case. Where too little was written to tell, the comparing
 * functions do not report a difference.
 */
#include "KovenarAlan/Portal/AvukatDosyasi.h"
#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarAlan/Taslak/TaslakIcerikOzeti.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(TaslakIcerikOzetiTesti, isTheServersDigestOfTheContentAlone)
{
    // An empty draft has a digest too, so missing fields must still be written out in a fixed
    // form.
    Taslak taslak;
    EXPECT_EQ(TaslakIcerikOzeti::ozet(taslak),
              u"d8f7900d0a39dd46c88f62695004422112958c47a2984eb576b87906acedca6b"_s);

    taslak.id = u"t1"_s;
    taslak.durum = TaslakDurumu::onaylandi;
    taslak.dosya = {u"Ankara 1. Asliye Hukuk Mahkemesi"_s, u"2024/15"_s, u"hukuk"_s, {}};
    taslak.evrakTuru = u"Dilekçe"_s;
    taslak.baslik = u"Beyan"_s;
    // The line break, quotes and slash are here because JSON writers differ in how they escape
    // them, and a different escape changes the digest.
    taslak.metin = u"Sayın Mahkeme\n\"delil\" a/b"_s;
    taslak.ekler = {{7, u"Sözleşme.pdf"_s, u"application/pdf"_s, 4,
                     u"315d429b7714cedb6ad04ac31240145257692630457f3c88253c5beceac76027"_s}};
    EXPECT_EQ(TaslakIcerikOzeti::ozet(taslak),
              u"492b4f0b84ce2b3ecd3bb47e8a90c673eb0e52006ee66f0f8163d9cbe8650f0e"_s);

    taslak = {};
    taslak.metin = u"\x1f\b"_s;
    taslak.ekler = {{0, u"a"_s, {}, 1, {}}, {1, u"b"_s, {}, 2, {}}};
    EXPECT_EQ(TaslakIcerikOzeti::ozet(taslak),
              TaslakIcerikOzeti::sha256Hex(
                  R"({"dosya":{"birim":"","dosyaNo":"","yargiTuru":null,"dosyaId":null},"evrakTuru":"",)"
                  R"("baslik":"","metin":"\u001f\b","ekler":[{"ad":"a","tur":"","bayt":1,"sha256":""},)"
                  R"({"ad":"b","tur":"","bayt":2,"sha256":""}]})"));
}

TEST(EsasNoTesti, comparesWholeNumbers)
{
    // Leading zeros and spaces around the slash do not matter, but digits must end where the
    // number ends: 2025/1234 and 12025/123 are other numbers. A space also ends a number, so
    // "2025/123 4" matches and "2025/12 3" does not.
    for (const auto& [metin, geciyor] :
         std::initializer_list<std::pair<QString, bool>>{{u"Esas No: 2025/123"_s, true},
                                                         {u"2024/9 ve 2025 / 0123 E."_s, true},
                                                         {u"2025/123 4 adet ek"_s, true},
                                                         {u"2025/1234"_s, false},
                                                         {u"12025/123"_s, false},
                                                         {u"2025/12 3"_s, false}})
        EXPECT_EQ(esasNoGeciyor(metin, u"2025/123"_s), geciyor) << qPrintable(metin);
    EXPECT_TRUE(esasNoGeciyor(u"sayı: A - 17"_s, u"A-17"_s));
}

TEST(EsasNoTesti, onlyTwoNumbersThatDifferAreTwoCases)
{
    const QString no = u"2025/412 2. Heyet"_s;
    // A lone 412 or an empty text gives no year and number to compare, so it cannot prove another
    // case. 2025/41 can, although it is the beginning of 2025/412.
    for (const auto& yazilan : {no, u"2025 / 0412 Esas"_s, u"2025-412"_s, u"412"_s, QString()})
        EXPECT_FALSE(baskaEsasMi(yazilan, no)) << qPrintable(yazilan);
    EXPECT_TRUE(baskaEsasMi(u"2025/41"_s, no));
    EXPECT_FALSE(baskaEsasMi(no, u"-"_s));
}

TEST(EsasNoTesti, onlyWhatARequestNamesOtherwiseMakesItAnotherCase)
{
    const AvukatDosyasi dosya{
        .dosyaNo = u"2025/77"_s, .birimAdi = u"Ankara 12. İş Mahkemesi"_s, .birimId = u"1040610"_s};
    // A court named in part, such as "12. İş", agrees with the case, and a code in birim that
    // differs from birimId is not taken as another court. A different number, place in brackets or
    // birimId is a contradiction, even when the other fields fit. The rows with brackets use the
    // R"-( delimiter because their JSON contains )", which would end a plain raw string early.
    for (const auto& [istenen, baska] : std::initializer_list<std::pair<const char*, bool>>{
             {"{}", false},
             {R"({"dosyaNo":"2025/077 Esas","birim":"ANKARA 12.İŞ MAH."})", false},
             {R"({"dosyaNo":"2025/77","birim":"0908"})", false},
             {R"({"birimId":1040610,"birimAdi":"12. İş"})", false},
             {R"({"dosyaNo":"2025/77","birim":"12. İş Mahkemesi"})", false},
             {R"({"dosyaNo":"2025/77","birim":"İş Mahkemesi"})", false},
             {R"-({"dosyaNo":"2025/77","birimAdi":"12. İş Mahkemesi (Ankara)"})-", false},
             {R"-({"dosyaNo":"2025/77","birimAdi":"12. İş Mahkemesi (İzmir)"})-", true},
             {R"({"dosyaNo":"2025/77","birimAdi":"Ankara Adliyesi 12. İş Mahkemesi"})", false},
             {R"({"dosyaNo":"2025/77","birim":"13. İş Mahkemesi"})", true},
             {R"({"birimId":1040611})", true},
             {R"({"dosyaNo":"2025/77","birimAdi":"Ankara 13. İş Mahkemesi"})", true},
             {R"({"dosyaNo":"2025/78","birimId":"1040610"})", true}})
        EXPECT_EQ(baskaDosyaMi(JSONDegeri::oku(istenen), dosya), baska) << istenen;
    // A case with no number or court of its own has nothing to contradict, so no request can
    // differ from it here.
    EXPECT_FALSE(baskaDosyaMi(JSONDegeri::oku(R"({"dosyaNo":"2025/78","birimId":"1"})"), {}));
}

TEST(EsasNoTesti, aKindThatWasTypedMustMatch)
{
    const QString dava = u"Hukuk Dava Dosyası"_s, degisik = u"Değişik İş Dosyası"_s;
    struct Durum
    {
        QString yazilan, dosyaNo, tur;
        bool uyar;
    };
    // The numbers must agree first; then a kind counts only if it was typed. It is compared with
    // the kind in the case's own number or in tur, so "2025/123 D.İş" fits a plain 2025/123 of the
    // Değişik İş kind but not a Hukuk Dava one. Typing no kind fits either, while "E." rules out
    // Değişik İş even when the digits match.
    for (const auto& [yazilan, dosyaNo, tur, uyar] :
         std::initializer_list<Durum>{{u"2025 / 0123 Esas"_s, u"2025/123"_s, dava, true},
                                      {u"Esas No: 2025/123"_s, u"2025/123 E."_s, {}, true},
                                      {u"2025/1234"_s, u"2025/123"_s, dava, false},
                                      {u"talimat  7"_s, u"TALİMAT 7"_s, {}, true},
                                      {u"2025/123"_s, u"2025/123 D.İş"_s, degisik, true},
                                      {u"2025/123 D.İş"_s, u"2025/123"_s, dava, false},
                                      {u"2025/123 D.İş"_s, u"2025/123 D. İş."_s, {}, true},
                                      {u"2025/123 D.İş"_s, u"2025/123"_s, degisik, true},
                                      {u"2025/123 değişik iş"_s, u"2025/123 D.İş"_s, {}, true},
                                      {u"2025/123 E."_s, u"2025/123 D.İş"_s, degisik, false},
                                      {u"2025/123 E."_s, u"2025/123"_s, degisik, false},
                                      {u"2025/123 Tal."_s, u"2025/123"_s, u"Talimat Dosyası"_s, true},
                                      {u"2025/123 Tal."_s, u"2025/123"_s, degisik, false}})
        EXPECT_EQ(dosyaNoUyar(yazilan, dosyaNo, tur), uyar)
            << qPrintable(u"%1 | %2 %3"_s.arg(yazilan, dosyaNo, tur));
}
