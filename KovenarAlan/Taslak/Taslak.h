/*
 * Holds the records that pass between this program and the server about drafts, their approval and
 * their filing. Each record names its JSON members once in alanlar, which hands every name with
 * its field to the given visitor; X may be const or not, so one list can serve both directions.
 * Enums travel as the texts in enumAdlari. The coz functions are the entry points where a plain
 * field-by-field reading is not enough.
 */
#pragma once

#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar {

// State of a draft; the server alone changes it.
enum class TaslakDurumu {
    bekliyor,
    // The lawyer agreed, but nothing has been filed.
    onaylandi,
    gonderiliyor,
    gonderildi,
    // The filing was tried, and whether it arrived is not known.
    belirsiz,
    reddedildi,
    hata,
    arsiv,
    bilinmiyor,
};

// The names stand without their enumerators, so both lists must keep the same order; a new state
// goes to the same place in each.
template <>
inline constexpr auto enumAdlari<TaslakDurumu> =
    adlar(u"bekliyor", u"onaylandi", u"gonderiliyor", u"gonderildi", u"belirsiz", u"reddedildi", u"hata",
          u"arsiv", u"bilinmiyor");
// Lets a draft with an unfamiliar state still be read.
template <>
inline constexpr std::optional taninmayan<TaslakDurumu> = TaslakDurumu::bilinmiyor;

QString etiket(TaslakDurumu durum);

// The case file that a draft belongs to.
struct TaslakDosyasi
{
    QString birim;
    QString dosyaNo;
    // Absent and empty are different here: TaslakIcerikOzeti writes null for the one and a text
    // for the other, which changes the digest.
    std::optional<QString> yargiTuru;
    std::optional<QString> dosyaId;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"birim", x.birim);
        alan(u"dosyaNo", x.dosyaNo);
        alan(u"yargiTuru", x.yargiTuru);
        alan(u"dosyaId", x.dosyaId);
    }
    // Nothing where the value is not a JSON object.
    static std::optional<TaslakDosyasi> coz(const JSONDegeri& deger);
    bool operator==(const TaslakDosyasi&) const = default;
};

// Describes an attachment without its bytes, which come separately as TaslakEkIcerigi.
struct TaslakEki
{
    qint64 sira = 0; // place in the draft's list; its identity
    QString ad;
    QString tur;
    // Also 0 where the server gave no size.
    qint64 bayt = 0;
    // The digest of the draft includes this text, so a capital letter would change it.
    QString sha256; // lower case

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"sira", x.sira);
        alan(u"ad", x.ad);
        alan(u"tur", x.tur);
        alan(u"bayt", x.bayt);
        alan(u"sha256", x.sha256);
    }
    bool operator==(const TaslakEki&) const = default;
};

// A document that an assistant wrote for the lawyer. Times are milliseconds since 1970.
struct Taslak
{
    QString id;
    // Until a state is read, the draft must not pass for pending or approved.
    TaslakDurumu durum = TaslakDurumu::bilinmiyor;
    QString baslik;
    QString evrakTuru;
    TaslakDosyasi dosya;
    std::optional<qint64> olusturma;
    std::optional<qint64> guncelleme;
    std::optional<QString> isEmriNo;
    std::optional<QString> aciklama;
    std::optional<QString> kaynak; // "mcp-yerel", "mcp-uzak", "web"
    std::optional<QString> istemciAd;
    QString metin;
    QList<TaslakEki> ekler;
    // Taken over as sent; TaslakIcerikOzeti::ozet computes a digest from the members themselves.
    std::optional<QString> icerikSha256;
    std::optional<QString> onaySha256; // the content that the lawyer approved
    std::optional<qint64> onayZamani;
    std::optional<QString> beyanSurum;
    std::optional<QString> durumAciklama;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"durum", x.durum);
        alan(u"baslik", x.baslik);
        alan(u"evrakTuru", x.evrakTuru);
        alan(u"dosya", x.dosya);
        // Members that hold a time are wrapped in TarihAlani, and a new one needs the same; plain
        // numbers go without.
        alan(u"olusturma", TarihAlani(x.olusturma));
        alan(u"guncelleme", TarihAlani(x.guncelleme));
        alan(u"isEmriNo", x.isEmriNo);
        alan(u"aciklama", x.aciklama);
        alan(u"kaynak", x.kaynak);
        alan(u"istemciAd", x.istemciAd);
        alan(u"metin", x.metin);
        // When a draft is read through coz, this list is replaced by one numbered by place.
        alan(u"ekler", x.ekler);
        alan(u"icerikSha256", x.icerikSha256);
        alan(u"onaySha256", x.onaySha256);
        alan(u"onayZamani", TarihAlani(x.onayZamani));
        alan(u"beyanSurum", x.beyanSurum);
        alan(u"durumAciklama", x.durumAciklama);
    }
    // Only a missing "id" makes it unreadable.
    static std::optional<Taslak> coz(const JSONDegeri& deger);
    // Where it came from, for the inbox rows.
    std::optional<QString> kaynakEtiketi() const;
    // Compares state and times as well, so a draft of which only guncelleme moved on is a
    // different one.
    bool operator==(const Taslak&) const = default;
};

// Drafts together with two counts, which are read from the JSON and not derived from the list.
struct TaslakListesi
{
    QList<Taslak> taslaklar;
    qint64 toplam = 0;
    qint64 bekleyen = 0;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"taslaklar", x.taslaklar);
        alan(u"toplam", x.toplam);
        alan(u"bekleyen", x.bekleyen);
    }
    bool operator==(const TaslakListesi&) const = default;
};

// What the lawyer accepts with an approval.
struct SorumlulukBeyani
{
    QString surum;
    QString metin;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"surum", x.surum);
        alan(u"metin", x.metin);
    }
    bool operator==(const SorumlulukBeyani&) const = default;
};

// One row of a draft's evidence log.
struct KanitSatiri
{
    qint64 id = 0;
    // Kept as text and not as an enum, so that an event without a known wording can still be
    // shown.
    QString olay;
    std::optional<qint64> zaman;
    std::optional<QString> beyanSurum;
    std::optional<QString> icerikSha256;
    std::optional<QString> belgeSha256;
    std::optional<qint64> belgeBoyut;
    std::optional<QString> isEmriNo;
    std::optional<QString> aracSurum;
    QString kayitSha256; // chains the rows

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"olay", x.olay);
        alan(u"zaman", TarihAlani(x.zaman));
        alan(u"beyanSurum", x.beyanSurum);
        alan(u"icerikSha256", x.icerikSha256);
        alan(u"belgeSha256", x.belgeSha256);
        alan(u"belgeBoyut", x.belgeBoyut);
        alan(u"isEmriNo", x.isEmriNo);
        alan(u"aracSurum", x.aracSurum);
        alan(u"kayitSha256", x.kayitSha256);
    }
    // The event in words, or its bare code where there are none.
    QString olayMetni() const;
    bool operator==(const KanitSatiri&) const = default;
};

// One draft with the statement to be accepted and its evidence log.
struct TaslakAyrintisi
{
    Taslak taslak;
    // May be absent without making the details unreadable.
    std::optional<SorumlulukBeyani> beyan;
    QList<KanitSatiri> kanit;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"taslak", x.taslak);
        alan(u"beyan", x.beyan);
        alan(u"kanit", x.kanit);
    }
    // Only an unreadable draft makes it unreadable.
    static std::optional<TaslakAyrintisi> coz(const JSONDegeri& deger);
    bool operator==(const TaslakAyrintisi&) const = default;
};

struct TaslakEkIcerigi
{
    QString ad;
    QString icerikBase64;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"ad", x.ad);
        alan(u"icerikBase64", x.icerikBase64);
    }
    // The decoded bytes, or nothing where decoding gives none.
    std::optional<QByteArray> veri() const;
    bool operator==(const TaslakEkIcerigi&) const = default;
};

// The lawyer's word after a filing whose outcome is uncertain: did it reach the court?
enum class BelirsizKarar { gitti, gitmedi };

// In the order of the enumerators, as above.
template <>
inline constexpr auto enumAdlari<BelirsizKarar> = adlar(u"gitti", u"gitmedi");

// What the server is told about one filing.
struct GonderimSonucuGovdesi
{
    enum class Sonuc { basarili, hata, belirsiz };

    QString icerikSha256;
    // A body that nobody filled in claims neither success nor failure.
    Sonuc sonuc = Sonuc::belirsiz;
    std::optional<QString> isEmriNo;
    std::optional<QString> belgeSha256;
    std::optional<qint64> belgeBoyut;
    std::optional<QString> uyapHamOzet;
    std::optional<QString> aracSurum;
    std::optional<QString> hataMesaji;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        // The names in this record are written with underscores, unlike those of the records
        // above; the server's side of the exchange depends on the exact spelling.
        alan(u"icerik_sha256", x.icerikSha256);
        alan(u"sonuc", x.sonuc);
        alan(u"is_emri_no", x.isEmriNo);
        alan(u"belge_sha256", x.belgeSha256);
        alan(u"belge_boyut", x.belgeBoyut);
        alan(u"uyap_ham_ozet", x.uyapHamOzet);
        alan(u"arac_surum", x.aracSurum);
        alan(u"hata_mesaji", x.hataMesaji);
    }
    bool operator==(const GonderimSonucuGovdesi&) const = default;
};

// Stands behind the struct because the nested enum can be named only once the struct is defined.
template <>
inline constexpr auto enumAdlari<GonderimSonucuGovdesi::Sonuc> = adlar(u"basarili", u"hata", u"belirsiz");

} // namespace kovenar
