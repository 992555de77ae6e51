/*
 * Turns the server's answers about the account's connections into records, and words the usage,
 * remote access and privacy lines for the user. Records that stand for one entry of a list are
 * none without an id, while the account's own status is built from whatever is there. Times pass
 * through undecoded and become text only when a line is worded.
 */
#include "KovenarAlan/Hesap/BaglantiKayitlari.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Metin/SayiMetni.h"

namespace kovenar {

BaglantiHesapDurumu BaglantiHesapDurumu::coz(const JSONDegeri& yanit)
{
    const JSONDegeri& kullanim = yanit[u"kullanim"];
    const JSONDegeri& arac = yanit[u"arac"];
    const JSONDegeri& kvkk = yanit[u"kvkk"];
    // Absent counters become 0, whereas absent versions and times stay none, since the texts below
    // tell "none" apart from a value.
    return {
        .buAy = kullanim[u"buAy"].tamsayiDegeri().value_or(0),
        .aylikKota = kullanim[u"aylikKota"].tamsayiDegeri().value_or(0),
        .dakikaSiniri = kullanim[u"dakikaSiniri"].tamsayiDegeri().value_or(0),
        .aracBagli = bayrak(arac[u"bagli"]),
        .aracSurum = duzMetin(arac[u"surum"]),
        .aracBaglanma = uyeVarsa(arac, u"baglanma"),
        .kvkkGuncelSurum = metinYaDaBos(kvkk[u"guncelSurum"]),
        .kvkkOnaylananSurum = duzMetin(kvkk[u"onaylananSurum"]),
        .kvkkOnayZamani = uyeVarsa(kvkk, u"onayZamani"),
        .mcpAdresi = duzMetin(yanit[u"mcpAdresi"]),
    };
}

QString BaglantiHesapDurumu::kullanimMetni() const
{
    // With 12 calls this month and a quota of 500 the text is "12 / 500 çağrı".
    return sayiMetni(buAy) + u" / "_s + sayiMetni(aylikKota) + u" çağrı"_s;
}

QString BaglantiHesapDurumu::uzaktanErisimMetni() const
{
    // Checked first, so a version or time left in the answer is not shown for a computer that
    // isn't connected.
    if (!aracBagli)
        return u"Bağlı bilgisayar yok (web ve telefondaki asistanlar çalışmaz)"_s;
    const QString surum = aracSurum ? u" (Kovenar "_s + *aracSurum + u')' : QString();
    // An absent time is passed on as a JSON null, so the date's wording is left to `tarihMetni` in
    // that case too.
    return u"Bir bilgisayar bağlı"_s + surum + u" · "_s + tarihMetni(aracBaglanma.value_or(nullptr));
}

QString BaglantiHesapDurumu::kvkkMetni() const
{
    if (!kvkkOnaylananSurum)
        return u"Henüz verilmedi (ilk bağlantıda istenir)"_s;
    const QString metin =
        u"Sürüm "_s + *kvkkOnaylananSurum + u" · "_s + tarihMetni(kvkkOnayZamani.value_or(nullptr));
    // The versions are compared as plain text, not by rank: with "1.0" approved and "1.1" current
    // the note is added, and it would be with the two swapped as well.
    return *kvkkOnaylananSurum == kvkkGuncelSurum
               ? metin
               : metin + u" (metin güncellendi; bir sonraki bağlantıda yeniden onay istenir)"_s;
}

std::optional<ApiAnahtari> ApiAnahtari::coz(const JSONDegeri& deger)
{
    // The id is what `apiAnahtariSil` takes, so an entry without one could be listed but not
    // deleted.
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return ApiAnahtari{*id, metinYaDaBos(deger[u"ad"]), metinYaDaBos(deger[u"onek"]),
                       uyeVarsa(deger, u"sonKullanim")};
}

ApiAnahtarListesi ApiAnahtarListesi::coz(const JSONDegeri& yanit)
{
    // The limit stays none when the server gives no integer, so it can't be mistaken for a limit
    // of 0.
    return {nesneDizisi<ApiAnahtari>(yanit[u"anahtarlar"]), yanit[u"sinir"].tamsayiDegeri()};
}

std::optional<BagliUygulama> BagliUygulama::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"istemciId"]);
    if (!id)
        return std::nullopt;
    return BagliUygulama{*id, metinYaDaBos(deger[u"ad"]), uyeVarsa(deger, u"baglanma"),
                         uyeVarsa(deger, u"sonKullanim")};
}

std::optional<HesapCihazi> HesapCihazi::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return HesapCihazi{
        .id = *id,
        .ad = duzMetin(deger[u"ad"]),
        .olusturma = uyeVarsa(deger, u"olusturma"),
        .sonBaglanti = uyeVarsa(deger, u"sonBaglanti"),
        .surum = duzMetin(deger[u"aracSurum"]),
        .bagli = bayrak(deger[u"bagli"]),
    };
}

} // namespace kovenar
