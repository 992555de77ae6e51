/*
 * Reads laws, their articles and article search hits from JSON and words their headings and
 * citations. Each coz gives nothing when the field it depends on is missing, and
 * KanunAyrintisi::coz passes on such a failure of its law. The heading methods share baslikli, and
 * the citation is made in maddeAtfi alone, so its form changes in one place.
 */
#include "KovenarAlan/Kaynak/Mevzuat.h"

#include "KovenarAlan/Json/JSONOkuma.h"

namespace kovenar {

namespace {

// A number or a text, also an empty one.
QString numara(const JSONDegeri& deger)
{
    // A missing number becomes an empty text, so it does not cost the whole record.
    return duzMetin(deger).value_or(QString());
}

QString baslikli(const QString& madde, const std::optional<QString>& baslik)
{
    // The dash comes only with a heading: "Madde 49" stays as it is without one.
    return baslik ? madde + u" — "_s + *baslik : madde;
}

} // namespace

std::optional<Kanun> Kanun::coz(const JSONDegeri& deger)
{
    const auto no = duzMetin(deger[u"no"]);
    if (!no)
        return std::nullopt;
    // A law without a name is shown by its number.
    return Kanun{
        .no = *no,
        .ad = deger[u"ad"].metinDegeri().value_or(*no),
        .kisaltma = duzMetin(deger[u"kisaltma"]),
        .maddeSayisi = deger[u"maddeSayisi"].tamsayiDegeri().value_or(0),
    };
}

QString Kanun::bilgiSatiri() const
{
    return u"%1 sayılı · %2 madde"_s.arg(no, QString::number(maddeSayisi));
}

std::optional<KanunMaddesi> KanunMaddesi::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return KanunMaddesi{
        .id = *id,
        .maddeNo = numara(deger[u"maddeNo"]),
        .baslik = duzMetin(deger[u"baslik"]),
        .icerik = metinYaDaBos(deger[u"icerik"]),
    };
}

QString KanunMaddesi::baslikMetni() const
{
    return baslikli(u"Madde "_s + maddeNo, baslik);
}

std::optional<KanunAyrintisi> KanunAyrintisi::coz(const JSONDegeri& deger)
{
    // Without a usable law the articles are not read at all.
    const auto kanun = Kanun::coz(deger[u"kanun"]);
    if (!kanun)
        return std::nullopt;
    return KanunAyrintisi{*kanun, nesneDizisi<KanunMaddesi>(deger[u"maddeler"])};
}

std::optional<MaddeAramaSonucu> MaddeAramaSonucu::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return MaddeAramaSonucu{
        .id = *id,
        .kanunNo = numara(deger[u"kanunNo"]),
        .kanunAd = metinYaDaBos(deger[u"kanunAd"]),
        .kisaltma = duzMetin(deger[u"kisaltma"]),
        .maddeNo = numara(deger[u"maddeNo"]),
        .baslik = duzMetin(deger[u"baslik"]),
        .ozet = metinYaDaBos(deger[u"ozet"]),
        .skor = deger[u"skor"].sayiDegeri(),
    };
}

QString MaddeAramaSonucu::baslikMetni() const
{
    // The abbreviation is preferred and the full name stands in for it: "TBK m.49", followed by
    // the dash and the heading if there is one.
    return baslikli(kisaltma.value_or(kanunAd) + u" m."_s + maddeNo, baslik);
}

QString MaddeAramaSonucu::kanunMetni() const
{
    return u"%1 (%2)"_s.arg(kanunAd, kanunNo);
}

std::optional<MaddeMetni> MaddeMetni::coz(const JSONDegeri& deger, const QString& yedekId)
{
    // The law's number is what makes an answer usable here, not the identifier, which the caller
    // can supply. This differs from the other coz methods, where a missing identifier rejects the
    // record.
    if (!deger[u"kanunNo"].esnekMetin())
        return std::nullopt;
    return MaddeMetni{
        .id = duzMetin(deger[u"id"]).value_or(yedekId),
        .kanunNo = numara(deger[u"kanunNo"]),
        .kanunAd = metinYaDaBos(deger[u"kanunAd"]),
        .kisaltma = duzMetin(deger[u"kisaltma"]),
        .maddeNo = numara(deger[u"maddeNo"]),
        .baslik = duzMetin(deger[u"baslik"]),
        .icerik = metinYaDaBos(deger[u"icerik"]),
    };
}

QString MaddeMetni::baslikMetni() const
{
    return baslikli(kisaltma.value_or(kanunAd) + u" m."_s + maddeNo, baslik);
}

QString MaddeMetni::kanunSatiri() const
{
    return u"%1 · %2 sayılı"_s.arg(kanunAd, kanunNo);
}

// Cites by the full name even when an abbreviation is known, unlike baslikMetni.
QString MaddeMetni::atif() const
{
    return maddeAtfi(kanunAd, kanunNo, maddeNo);
}

QString maddeAtfi(const QString& kanunAd, const QString& kanunNo, const QString& maddeNo)
{
    // All three values are put in by one call, so a "%1" inside a name is not taken for a
    // placeholder.
    return u"%1 (%2) m.%3"_s.arg(kanunAd, kanunNo, maddeNo);
}

} // namespace kovenar
