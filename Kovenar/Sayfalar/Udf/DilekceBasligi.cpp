#include "Kovenar/Sayfalar/Udf/DilekceBasligi.h"

#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarTemel/Metin/UnicodeDeseni.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar::arayuz {

namespace {

QString mahkemeSatiri(const QString& metin)
{
    static const auto dolu = unicodeDeseni(uR"([^\v]+)"_s);
    int kalan = 8;
    for (auto satirlar = dolu.globalMatch(metin); kalan > 0 && satirlar.hasNext();) {
        const QString satir = kenarBosluksuz(satirlar.next().captured()).toString();
        const QString buyuk = trBuyuk(satir).replace(u'Â', u'A');
        if (buyuk.contains(u"MAHKEMES") || buyuk.contains(u"HAKİMLİĞ"))
            return satir;
        kalan -= satir.isEmpty() ? 0 : 1;
    }
    return {};
}

QString mahkemeAdi(QString satir)
{
    static const auto ek = unicodeDeseni(uR"((?i)(['’]?\s*(NE|NA|YE|YA))?\s*$)"_s);
    // The engine doesn't pair "I" with "ı".
    static const auto giris = unicodeDeseni(uR"(^(?i)(SAY[Iı]N\s+)?T\.?\s*C\.?\s*)"_s);
    satir = kenarBosluksuz(satir.remove(ek).remove(giris)).toString();
    return trBuyuk(satir).startsWith(u"SAYIN ") ? satir.sliced(6) : satir;
}

QString ilkHarfleriBuyuk(const QString& metin)
{
    QString sonuc = trKucuk(metin);
    for (qsizetype i = 0; i < sonuc.size(); ++i)
        if (i == 0 || sonuc[i - 1].isSpace())
            sonuc.replace(i, 1, trBuyuk(sonuc.sliced(i, 1)));
    return sonuc;
}

QString esasNoBul(const QString& metin)
{
    // The register behind the number tells two cases of one number apart.
    static const QString kutuk = u"(D\\.?\\s*[İi]ş|Değ[İi]ş[İi]k\\s+[İi]ş|Talimat)"_s;
    static const auto etiketli = unicodeDeseni(
        uR"((?i)(?:esas|dosya)\s*+(?:no|numaras[ıI]|say[ıI]s[ıI])?\s*+[:.]?\s*+([0-9]{4}\s*/\s*[0-9]+))"_s +
        u"(?:\\s*+"_s + kutuk + u")?"_s);
    static const auto ekli =
        unicodeDeseni(uR"(\b([0-9]{4}\s*/\s*[0-9]+)\s*(?:E\.|Esas|(?i))"_s + kutuk + u')');
    const auto ilk = etiketli.match(metin);
    const auto no = ilk.hasMatch() ? ilk : ekli.match(metin);
    return QString(no.captured(1).remove(u' ') + u' ' + no.captured(2)).trimmed();
}

} // namespace

QString yargiTuruTahminEt(const QString& birim)
{
    const QString kucuk = trKucuk(birim);
    const auto biriVar = [&kucuk](std::initializer_list<QStringView> sozcukler) {
        return std::ranges::any_of(sozcukler, [&](QStringView sozcuk) { return kucuk.contains(sozcuk); });
    };
    if (biriVar({u"idare", u"vergi", u"danıştay"}))
        return u"idari"_s;
    return biriVar({u"ceza", u"çocuk", u"infaz"}) ? u"ceza"_s : u"hukuk"_s;
}

DilekceBasligi dilekceBasligiOku(const QString& metin)
{
    const QString mahkeme = mahkemeAdi(mahkemeSatiri(metin));
    return {ilkHarfleriBuyuk(mahkeme), esasNoBul(metin), yargiTuruTahminEt(mahkeme)};
}

} // namespace kovenar::arayuz
