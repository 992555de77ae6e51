/*
 * Checks how the citizen portal's JSON answers become session, case, document and file records,
 * and how lists of those records are searched. Answers go through each type's coz, and fields of
 * the wrong shape must fall back to defaults or drop the record. The search tests build their
 * records directly and need no JSON.
 */
#include "KovenarAlan/Portal/VatandasKayitlari.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(Vatandas, tellsTheSessionsState)
{
    EXPECT_EQ(VatandasOturumu::coz(json("[]")), VatandasOturumu());
    // The count passed to durumMetni, 3, shows up only in the connected text; while connecting,
    // asama picks the wording and its absence means waiting for the login.
    const std::pair<const char*, QString> ornekler[] = {
        {R"({"status":"CONNECTED"})", u"Bağlı · 3 dosya"_s},
        {R"({"status":"CONNECTING","asama":"DOSYALAR"})", u"Dosyalar getiriliyor…"_s},
        {R"({"status":"CONNECTING","asama":"OTURUM"})", u"Önceki e-Devlet oturumu kontrol ediliyor…"_s},
        {R"({"status":"CONNECTING"})", u"e-Devlet girişi bekleniyor…"_s},
        {R"({"status":"EXPIRED"})", u"Bağlı değil"_s},
    };
    for (const auto& [yanit, metin] : ornekler)
        EXPECT_EQ(VatandasOturumu::coz(json(yanit)).durumMetni(3), metin) << yanit;
    // A fractional count, a null time and an empty error each leave the field at its default.
    const auto oturum = VatandasOturumu::coz(json(R"({"dosyaSayisi":12.5,"sonGuncelleme":null,"hata":""})"));
    EXPECT_EQ(oturum, VatandasOturumu());
}

TEST(Vatandas, readsTheRecordsThatHaveAnIdentifier)
{
    // A numeric identifier is kept as text, 47 becoming "47", while an empty, array or missing one
    // drops the record. The numeric tur is not turned into text as esasNo is.
    const auto liste = VatandasDosyaListesi::coz(json(
        R"({"dosyalar":[{"dosyaId":47,"esasNo":17,"tur":5},{"dosyaId":""},{"dosyaId":[]},{}],"sonGuncelleme":1})"));
    ASSERT_EQ(liste.dosyalar.size(), 1);
    EXPECT_EQ(liste.dosyalar[0], (VatandasDosyasi{.dosyaId = u"47"_s, .esasNo = u"17"_s}));
    EXPECT_EQ(VatandasEvraki::coz(json(R"({"evrakId":1,"tur":5,"tarih":5})")),
              (VatandasEvraki{u"1"_s, {}, {}, u"5"_s}));

    EXPECT_EQ(VatandasBelgesi::coz(json(R"({"base64":"TWE="})"), {}),
              (VatandasBelgesi{u"evrak"_s, u"application/octet-stream"_s, "Ma"}));
    EXPECT_FALSE(VatandasBelgesi::coz(json(R"({"base64":"TWE"})"), u"a"_s));
    EXPECT_FALSE(VatandasBelgesi::coz(json("{}"), u"a"_s));
}

TEST(Vatandas, searchesByKindAndText)
{
    // Kinds are listed once each, in order of first appearance. The kind filter is exact, so
    // "icra" finds nothing, while the text is trimmed and compared by Turkish case rules; the
    // third record shows that the text is not looked for in the kind.
    const QList<VatandasDosyasi> dosyalar{{.tur = u"İcra"_s, .birimAdi = u"Ankara icra"_s},
                                          {.tur = u"Dava"_s, .durum = u"Açık"_s},
                                          {.tur = u"İcra"_s, .rol = u"Alacaklı"_s}};
    EXPECT_EQ(VatandasKurallari::turler(dosyalar), (QStringList{u"İcra"_s, u"Dava"_s}));
    EXPECT_EQ(VatandasKurallari::dosyaAra(dosyalar, u" "_s, u""_s), dosyalar);
    EXPECT_EQ(VatandasKurallari::dosyaAra(dosyalar, u"?"_s, u""_s).size(), 0);
    EXPECT_EQ(VatandasKurallari::dosyaAra(dosyalar, u""_s, u"icra"_s).size(), 0);
    EXPECT_EQ(VatandasKurallari::dosyaAra(dosyalar, u" İCRA "_s, u"İcra"_s), dosyalar.first(1));
    EXPECT_EQ(VatandasKurallari::evrakAra({{.ad = u"Karar"_s}, {.tarih = u"2024"_s}}, u"KARAR"_s).size(), 1);
}
