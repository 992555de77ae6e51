/*
 * Reads the answers about UYAP windows and sessions and the station's log, and words both for the
 * screens. Counts that are missing take fixed defaults, while a window without an id or a log
 * record without an event gives no value. A log record is shown through two texts that complement
 * each other: olayEtiketi says what was done, sonucMetni how it ended.
 */
#include "KovenarAlan/Ortak/OrtakUyap.h"

#include "KovenarAlan/Json/JSONOkuma.h"

#include <QHash>

namespace kovenar {

namespace {

// The default also stands in for a value that does not read as an integer.
qint64 sayi(const JSONDegeri& deger, qint64 varsayilan)
{
    return deger.tamsayiDegeri().value_or(varsayilan);
}

QString olayMetni(const QString& olay)
{
    static const QHash<QString, QString> etiketler{
        {u"bitti"_s, u"Tamamlandı"_s},
        {u"belirsiz"_s, u"Belirsiz"_s},
        {u"yetkisiz"_s, u"Yetkisiz deneme"_s},
        {u"eslesti"_s, u"Bilgisayar eşleşti"_s},
        {u"cihaz-kaldirildi"_s, u"Bilgisayar kaldırıldı"_s},
        {u"istasyon-acildi"_s, u"İstasyon açıldı"_s},
        {u"istasyon-kapandi"_s, u"İstasyon kapandı"_s},
        {u"siradan-dustu"_s, u"Sıradan düştü"_s},
        {u"eslesme-kilit"_s, u"Kod kilitlendi"_s},
        {u"uyap-ac"_s, u"UYAP penceresi açıldı"_s},
        {u"uyap-kapandi"_s, u"UYAP penceresi kapandı"_s},
        {u"bulut-acildi"_s, u"Bulut erişimi açıldı"_s},
        {u"bulut-kapandi"_s, u"Bulut erişimi kapandı"_s},
        {u"uzak-red"_s, u"Onaylanmadı"_s},
        {u"uzak-pencere-reddi"_s, u"Uzaktan pencere reddi"_s},
        {u"serbest-imza-reddi"_s, u"Serbest imza reddi"_s},
    };
    // An event without a label is shown under its raw name, so new ones remain visible.
    return etiketler.value(olay, olay);
}

QString yolMetni(const QString& yol)
{
    static const QHash<QString, QString> etiketler{
        {u"/uyap/takip-talebi/olustur"_s, u"Belge imzası"_s},
        {u"/uyap/mts/takip-talebi"_s, u"MTS takip talebi imzası"_s},
        {u"/uyap/talep-evraki/olustur"_s, u"Talep evrakı imzası"_s},
        {u"/uyap/evrak/imzala"_s, u"Evrak imzası"_s},
        {u"/uyap/evrak/gonder"_s, u"Evrak gönderimi"_s},
        {u"/uyap/yazma/evrak-gonder"_s, u"Evrak gönderimi"_s},
        {u"/uyap/yazma/odeme"_s, u"Harç ödemesi"_s},
        {u"/uyap/malvarligi/sorgula"_s, u"Malvarlığı sorgusu"_s},
        {u"/uyap/malvarligi/toplu"_s, u"Malvarlığı sorgusu"_s},
        {u"/uyap/oto-baglan"_s, u"UYAP girişi"_s},
        {u"/uyap/fetch"_s, u"UYAP işlemi"_s},
        {u"/ortak/uyap-giris-imza"_s, u"UYAP giriş imzası"_s},
        {u"/ortak/uyap-ac"_s, u"UYAP penceresi açıldı"_s},
    };
    // Paths are looked up whole; one that is not listed gets the general label instead of being
    // shown to the user.
    return etiketler.value(yol, u"UYAP işlemi"_s);
}

} // namespace

UyapOturumSayimi UyapOturumSayimi::coz(const JSONDegeri& deger)
{
    // A missing limit is taken as 5 and missing counts as 0; the other readers here use the same
    // defaults.
    return {sayi(deger[u"sinir"], 5), sayi(deger[u"toplam"], 0), sayi(deger[u"buCihaz"], 0)};
}

std::optional<OrtakUyapOturumlari::Pencere> OrtakUyapOturumlari::Pencere::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    return id ? std::optional(Pencere{*id, uyeVarsa(deger, u"acilis")}) : std::nullopt;
}

OrtakUyapOturumlari OrtakUyapOturumlari::coz(const JSONDegeri& deger)
{
    return {
        .yerel = sayi(deger[u"yerel"], 0),
        .sinir = sayi(deger[u"sinir"], 5),
        .aciliyor = bayrak(deger[u"aciliyor"]),
        .pencereler = nesneDizisi<Pencere>(deger[u"pencereler"]),
        .oturum = nesneVarsa<UyapOturumSayimi>(deger[u"oturum"]),
    };
}

QString OrtakUyapOturumlari::ozetMetni() const
{
    const QString ozet = u"%1 / %2"_s.arg(kullanilan()).arg(etkinSinir());
    // The addition is worth showing only when sessions are open elsewhere too: with a total of 3
    // and 1 here, "(bu bilgisayarda 1)" follows; with equal counts, or none reported, the summary
    // stands alone.
    if (!oturum || oturum->toplam == oturum->buCihaz)
        return ozet;
    return ozet + u" (bu bilgisayarda %1)"_s.arg(oturum->buCihaz);
}

OrtakUyapAcYaniti OrtakUyapAcYaniti::coz(const JSONDegeri& deger)
{
    return {sayi(deger[u"yerel"], 0), sayi(deger[u"sinir"], 5),
            nesneVarsa<UyapOturumSayimi>(deger[u"oturum"])};
}

std::optional<OrtakKayit> OrtakKayit::coz(const JSONDegeri& deger)
{
    // The event is the one member a record cannot do without, since the label and the result are
    // both worked out from it.
    const auto olay = duzMetin(deger[u"olay"]);
    if (!olay)
        return std::nullopt;
    return OrtakKayit{
        .z = uyeVarsa(deger, u"z"),
        .olay = *olay,
        .kullanici = duzMetin(deger[u"kullanici"]),
        .cihaz = duzMetin(deger[u"cihaz"]),
        .yol = duzMetin(deger[u"yol"]),
        .sonuc = duzMetin(deger[u"sonuc"]),
        .dosya = duzMetin(deger[u"dosya"]),
        .isEmriNo = duzMetin(deger[u"isEmriNo"]),
    };
}

QString OrtakKayit::olayEtiketi() const
{
    // A path says more than the event, so it wins when present; the file, if there is one, goes on
    // a second line.
    return (yol ? yolMetni(*yol) : olayMetni(olay)) + (dosya ? u'\n' + *dosya : QString());
}

QString OrtakKayit::sonucMetni() const
{
    static const QHash<QString, QString> sonlar{{u"tamam"_s, u"Tamamlandı"_s},
                                                {u"reddedildi"_s, u"Reddedildi"_s},
                                                {u"gonderilmedi"_s, u"Yapılmadı"_s}};
    // Without a path the label already names the event, so there is no separate result to show.
    if (!yol)
        return u"—"_s;
    // Only a finished job is judged by sonuc: "tamam" gives Tamamlandı, while a missing or
    // unlisted value gives Hata. Other events, such as "belirsiz", show their own label here. A
    // work order number goes on a second line.
    return (olay == "bitti"_L1 ? sonlar.value(sonuc.value_or(QString()), u"Hata"_s) : olayMetni(olay)) +
           (isEmriNo ? u"\nİş emri "_s + *isEmriNo : QString());
}

bool OrtakKayit::uyariMi() const
{
    // Either member is enough for a warning; "gonderilmedi" as a result does not raise one by
    // itself.
    return olay == "belirsiz"_L1 || olay == "yetkisiz"_L1 || sonuc == "hata"_L1 || sonuc == "reddedildi"_L1;
}

} // namespace kovenar
