/*
 * Compares court names by the plain words that yalin makes of them. It splits the text into
 * capitals and numbers, writes abbreviations out, then drops forms of address and case endings.
 * That order matters, because the last step looks for full words such as "MAHKEMESI".
 */
#include "KovenarAlan/Taslak/MahkemeAdi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QRegularExpression>
#include <QStringList>

namespace kovenar::MahkemeAdi {

namespace {

// Capitals without marks: a keyboard may have neither "İ" nor "Ğ".
QString sadeHarfler(const QString& metin)
{
    // "ı" has no decomposition and must be replaced by hand; "İ" falls apart into "I" and a dot,
    // which is then removed as a mark.
    QString sonuc = QString(metin).replace(u'ı', u'i').normalized(QString::NormalizationForm_KD);
    sonuc.removeIf([](QChar c) { return c.isMark(); });
    return sonuc.toUpper();
}

// "7.ASLİYE", "07. Asliye" and "7'nci Asliye" begin alike.
QStringList sozcukler(const QString& metin)
{
    static const QRegularExpression basParantez(uR"(^\s*(\([^)]*\)\s*)+)"_s);
    // Group 1 holds a number without its zeros and ordinal ending, so "07'nci" gives "7"; words
    // leave the group unset.
    static const QRegularExpression sozcuk(u"0*([0-9]+)(?:\\W*[IU]?NC[IU]\\b)?|[A-Z]+"_s);
    QStringList sonuc;
    for (const auto& bulunan : sozcuk.globalMatch(sadeHarfler(QString(metin).remove(basParantez))))
        sonuc.append(bulunan.captured(bulunan.hasCaptured(1) ? 1 : 0));
    return sonuc;
}

void kisaltmalariAc(QStringList& ad)
{
    // Covers "MH", "MAH", "MHK" and "MAHK".
    ad.replaceInStrings(QRegularExpression(u"^MA?HK?$"_s), u"MAHKEMESI"_s);
    if (const qsizetype bam = ad.indexOf(u"BAM"_s); bam >= 0) {
        ad[bam] = u"MAHKEMESI"_s;
        // Both insertions use the same index, so the later one comes first: "BOLGE", "ADLIYE",
        // "MAHKEMESI".
        ad.insert(bam, u"ADLIYE"_s);
        ad.insert(bam, u"BOLGE"_s);
    }
}

// Who is addressed, and in which capacity the court sits, are no part of its name.
void hitabiAt(QStringList& ad)
{
    if (ad.mid(0, 2) == QStringList{u"T"_s, u"C"_s})
        ad.remove(0, 2);
    ad.removeAll(u"TC"_s);
    ad.removeAll(u"SAYIN"_s);
    // Cuts behind the first "MAHKEMESI", so that "Asliye Hukuk Mahkemesi (İş Mahkemesi Sıfatıyla)"
    // keeps only the court that sits.
    if (ad.endsWith(u"SIFATIYLA"_s))
        ad.resize(ad.indexOf(QRegularExpression(u"^MAHKEMESI(NE)?$"_s)) + 1);
    static const QRegularExpression yonelme(u"^(?:N[EA]|(MAHKEMESI|DAIRESI|HAKIMLIGI|BASKANLIGI)N[EA])$"_s);
    // "Mahkemesi'ne" was split and loses its "NE"; "Mahkemesine" is one word and is put back
    // without the ending.
    if (const auto son = yonelme.match(ad.value(ad.size() - 1)); son.hasMatch()) {
        ad.removeLast();
        if (son.hasCaptured(1))
            ad.append(son.captured(1));
    }
    const QString makam = ad.value(ad.size() - 1), onceki = ad.value(ad.size() - 2);
    if ((makam == u"HAKIMLIGI" || makam == u"BASKANLIGI") && (onceki == u"MAHKEMESI" || onceki == u"DAIRESI"))
        ad.removeLast();
    // "Asliye Hukuk Hakimliği" is the court, too; only here there were both.
    else if (makam == u"HAKIMLIGI" && ad.mid(ad.size() - 3, 2) != QStringList{u"SULH"_s, u"CEZA"_s})
        ad.last() = u"MAHKEMESI"_s;
}

QStringList yalin(const QString& metin)
{
    QStringList ad = sozcukler(metin);
    kisaltmalariAc(ad);
    hitabiAt(ad);
    return ad;
}

} // namespace

bool ayniMi(const QString& a, const QString& b)
{
    // Joined without blanks, so "Büyük Çekmece" and "Büyükçekmece" are the same.
    return yalin(a).join(QString()) == yalin(b).join(QString());
}

bool turundenMi(const QString& mahkeme, const QString& birimTuru)
{
    QStringList ad = yalin(mahkeme);
    ad.removeIf([](const QString& sozcuk) { return sozcuk.front().isDigit(); });
    // The blank in front ties the match to the start of a word, while its end stays open: "Asliye
    // Huk." fits "Bakırköy 7. Asliye Hukuk Mahkemesi".
    return (u' ' + ad.join(u' ')).contains(u' ' + yalin(birimTuru).join(u' '));
}

bool icraDairesiMi(const QString& ad)
{
    const QStringList sozcukler = yalin(ad);
    // "İcra Hukuk Mahkemesi" has the word, too, but is a court and not an enforcement office.
    return sozcukler.contains(u"ICRA"_s) && !sozcukler.contains(u"MAHKEMESI"_s) &&
           !sozcukler.contains(u"HAKIMLIGI"_s);
}

} // namespace kovenar::MahkemeAdi
