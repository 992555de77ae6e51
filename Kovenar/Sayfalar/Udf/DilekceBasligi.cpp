/*
 * Guesses a petition's court, case number and branch of justice from its plain text. For the
 * court, the first lines are freed of an appeal's upper court by `araciyaIndir`; then the first
 * line that names a court is completed from its neighbours by `tamAd`. The case number is sought
 * on its own, by three patterns from the surest to the loosest. The branch follows from the
 * court's name alone, so a text without a court comes out as "hukuk".
 */
#include "Kovenar/Sayfalar/Udf/DilekceBasligi.h"

#include "KovenarAlan/Portal/MahkemeAdi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarTemel/Metin/UnicodeDeseni.h"

#include <QRegularExpression>
#include <QStringList>

#include <algorithm>

namespace kovenar::arayuz {

namespace {

using MahkemeAdi::hitapsiz;

// Gives at most eight trimmed lines. Lines of mere blanks are skipped without counting towards the
// eight, and the search stops there, so a long petition isn't split as a whole.
QStringList ilkSatirlar(const QString& metin)
{
    constexpr qsizetype enCok = 8;
    static const auto dolu = unicodeDeseni(uR"([^\v]+)"_s);
    QStringList sonuc;
    for (auto satirlar = dolu.globalMatch(metin); sonuc.size() < enCok && satirlar.hasNext();) {
        const QString ham = satirlar.next().captured();
        if (const auto satir = kenarBosluksuz(ham); !satir.isEmpty())
            sonuc.append(satir.toString());
    }
    return sonuc;
}

// An appeal names the court above first: "… gönderilmek üzere Ankara 7. …", "Ankara 7. … aracılığıyla …".
void araciyaIndir(QStringList& satirlar)
{
    static const auto uzere = unicodeDeseni(uR"((?i)^.*(?:mek|mak)\s+üzere\b[\s,;:]*)"_s);
    static const auto araciligiyla =
        unicodeDeseni(uR"((?i)\s+(?:arac[ıI]l[ıI]ğ[ıI]|vas[ıI]tas[ıI])(?:yla| [İi]le)\b.*$)"_s);
    // Goes from the bottom up, so the last "… üzere" that counts decides. What stands before its
    // end is dropped, in that line and above it. The lines below have lost their "aracılığıyla"
    // tail by then.
    for (qsizetype i = satirlar.size() - 1; i >= 0; --i) {
        satirlar[i].remove(araciligiyla);
        const auto ust = uzere.match(satirlar[i]);
        // A duty court only takes the paper in.
        if (!ust.hasMatch() || trBuyuk(satirlar.mid(i).join(u' ')).contains(u"NÖBETÇİ"))
            continue;
        // The line is cut before those above it are removed, as `i` no longer points to it
        // afterwards.
        satirlar[i].remove(0, ust.capturedEnd());
        satirlar.remove(0, i);
        return;
    }
}

QString mahkemeAdi(QString satir)
{
    // The colon is required, so "MAHKEMESİ: ANKARA 7. …" loses its label while a line that merely
    // begins with the word stays whole.
    static const auto etiket = unicodeDeseni(uR"(^(?i)mahkeme(?:s[İi])?\s*:\s*)"_s);
    return hitapsiz(satir.remove(etiket));
}

// What the name lacks of the lines around it: "KONYA / 7. ASLİYE HUKUK / MAHKEMESİ'NE".
QString tamAd(const QStringList& satirlar, qsizetype sira)
{
    static const auto yalnizMahkeme = unicodeDeseni(uR"(^(?i)(?:mahkemes|h[aâ]k[İi]ml[İi]ğ)\S*$)"_s);
    // A number or the court's type comes first where the city stands on the line above.
    static const auto sehirsiz = unicodeDeseni(
        uR"(^(?i)(?:[0-9]|(?:asl[İi]ye|sulh|ağ[ıI]r|[İi]ş|a[İi]le|t[üu]ket[İi]c[İi]|[İi]dare|verg[İi]|çocuk|[İi]cra|[İi]nfaz|f[İi]kr[İi]|kadastro)\s))"_s);
    // One to three words of letters, perhaps with a number after them, as in "ANKARA 7." above
    // "ASLİYE HUKUK MAHKEMESİ". A line with other punctuation isn't taken for a city.
    static const auto sehir = unicodeDeseni(uR"(^[\p{L}()]+(?:[ /-]+[\p{L}()]+){0,2}(?:\s+[0-9]+\.?)?$)"_s);
    QString ad = mahkemeAdi(satirlar[sira]);
    // `value` gives an empty string after the last line, so no bounds check is needed.
    const QString sonraki = satirlar.value(sira + 1);
    if (trBuyuk(ad).endsWith(u"BÖLGE ADLİYE MAHKEMESİ") && trBuyuk(sonraki).contains(u"DAİRESİ"))
        ad += u' ' + mahkemeAdi(sonraki);
    if (sira > 0 && yalnizMahkeme.match(ad).hasMatch())
        ad = hitapsiz(satirlar[--sira]) + u' ' + ad;
    const QString ust = sira > 0 && sehirsiz.match(ad).hasMatch() ? hitapsiz(satirlar[sira - 1]) : QString();
    return sehir.match(ust).hasMatch() ? ust + u' ' + ad : ad;
}

QString mahkemeBul(const QString& metin)
{
    static const auto mahkeme = unicodeDeseni(uR"(MAHKEMES|HAKİMLİĞ|\bMAH\.['’]?N[EA]\b)"_s);
    QStringList satirlar = ilkSatirlar(metin);
    araciyaIndir(satirlar);
    // The pattern is in capitals without a circumflex, so the line is brought to the same form:
    // "Hâkimliği" is compared as "HAKİMLİĞİ".
    for (qsizetype i = 0; i < satirlar.size(); ++i)
        if (mahkeme.match(trBuyuk(satirlar[i]).replace(u'Â', u'A')).hasMatch())
            return tamAd(satirlar, i);
    return {};
}

QString ilkHarfleriBuyuk(const QString& metin)
{
    // Turkish casing is needed both ways, as i and ı have different capitals: "İŞ" becomes "iş",
    // then "İş". A word begins after whitespace, so a letter after a bracket or dash stays small.
    QString sonuc = trKucuk(metin);
    for (qsizetype i = 0; i < sonuc.size(); ++i)
        if (i == 0 || sonuc[i - 1].isSpace())
            sonuc.replace(i, 1, trBuyuk(sonuc.sliced(i, 1)));
    return sonuc;
}

QString esasNoBul(const QString& metin)
{
    // The register beside the number tells two cases of one number apart.
    static const QString kutuk = u"(D\\.?\\s*[İi]ş|Değ[İi]ş[İi]k\\s+[İi]ş|Tal[İi]mat)"_s;
    static const QString no = uR"(([0-9]{4}\s*/\s*[0-9]+))"_s;
    // The patterns share their group numbers: 1 is the register before the number, 2 the number, 3
    // the register after it. The empty brackets in the other two keep that count, so the code
    // below can read any of them.
    static const auto etiketli = unicodeDeseni(u"(?i)(?:esas|dosya|"_s + kutuk +
                                               uR"()\s*+(?:no|numaras[ıI]|say[ıI]s[ıI])?[\s:.–-]*+)"_s + no +
                                               u"(?:\\s*+"_s + kutuk + u")?"_s);
    static const auto ekli = unicodeDeseni(u"(?i)()\\b"_s + no + u"\\s*+\\(?(?:E\\b|Esas|"_s + kutuk + u')');
    // Further down it would be a precedent's.
    static const auto basta = unicodeDeseni(u"()\\bE\\s*[.:]+\\s*"_s + no + u"()"_s);
    auto bulunan = etiketli.match(metin);
    if (!bulunan.hasMatch())
        bulunan = ekli.match(metin);
    if (!bulunan.hasMatch())
        bulunan = basta.match(ilkSatirlar(metin).join(u'\n'));
    // Some write it on both sides.
    const QString tur = bulunan.captured(bulunan.captured(1).isEmpty() ? 3 : 1);
    // "2024 / 15" with "D.İş" on either side gives "2024/15 D.İş". Without a match the captures
    // are empty and so is the result.
    return QString(bulunan.captured(2).remove(u' ') + u' ' + tur).trimmed();
}

} // namespace

QString yargiTuruTahminEt(const QString& birim)
{
    const QString kucuk = trKucuk(birim);
    const auto biriVar = [&kucuk](std::initializer_list<QStringView> sozcukler) {
        return std::ranges::any_of(sozcukler, [&](QStringView sozcuk) { return kucuk.contains(sozcuk); });
    };
    // Tested first, so a name with words of both lists counts as "idari".
    if (biriVar({u"idare", u"vergi", u"danıştay"}))
        return u"idari"_s;
    return biriVar({u"ceza", u"çocuk", u"infaz"}) ? u"ceza"_s : u"hukuk"_s;
}

DilekceBasligi dilekceBasligiOku(const QString& metin)
{
    const QString mahkeme = mahkemeBul(metin);
    return {ilkHarfleriBuyuk(mahkeme), esasNoBul(metin), yargiTuruTahminEt(mahkeme)};
}

} // namespace kovenar::arayuz
