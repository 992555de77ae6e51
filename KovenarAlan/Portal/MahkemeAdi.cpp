#include "KovenarAlan/Portal/MahkemeAdi.h"

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/UnicodeDeseni.h"

#include <QRegularExpression>
#include <QStringList>

namespace kovenar::MahkemeAdi {

namespace {

// Capitals without marks: a keyboard may have neither "İ" nor "Ğ".
QString sadeHarfler(const QString& metin)
{
    QString sonuc = QString(metin).replace(u'ı', u'i').normalized(QString::NormalizationForm_KD);
    sonuc.removeIf([](QChar c) { return c.isMark(); });
    return sonuc.toUpper();
}

// "7.ASLİYE", "07. Asliye", "7'nci Asliye" and "7 No'lu Asliye" begin alike.
QString sozcukler(const QString& metin)
{
    static const QRegularExpression basParantez(uR"(^\s*(\([^)]*\)\s*)+)"_s);
    static const QRegularExpression sondaYer(uR"(^([0-9].*)\((?!.*SIFAT)([^()0-9]+)\)\s*$)"_s);
    static const QRegularExpression sozcuk(uR"(0*([0-9]+)(?:\W*(?:[IU]?NC[IU]|NO\W?LU)\b)?|[A-Z]+)"_s);
    QStringList sonuc;
    // "7. Asliye Hukuk Mahkemesi (Ankara)" begins with its town elsewhere.
    const QString ad = sadeHarfler(metin).remove(basParantez).replace(sondaYer, u"\\2 \\1"_s);
    for (const auto& bulunan : sozcuk.globalMatch(ad))
        sonuc.append(bulunan.captured(bulunan.hasCaptured(1) ? 1 : 0));
    return sonuc.join(u' ');
}

// From what lawyers write to the court's name, in this order.
QString yalin(const QString& metin)
{
    static const std::pair<QRegularExpression, QString> kurallar[] = {
        {QRegularExpression(u"\\bMA?HK?\\b"_s), u"MAHKEMESI"_s},
        {QRegularExpression(u"\\bBAM\\b"_s), u"BOLGE ADLIYE MAHKEMESI"_s},
        {QRegularExpression(u"\\bAHM\\b"_s), u"ASLIYE HUKUK MAHKEMESI"_s},
        {QRegularExpression(u"\\bATM\\b"_s), u"ASLIYE TICARET MAHKEMESI"_s},
        {QRegularExpression(u"\\bASL\\b"_s), u"ASLIYE"_s},
        {QRegularExpression(u"\\bHUK\\b"_s), u"HUKUK"_s},
        {QRegularExpression(u"\\bIST\\b"_s), u"ISTANBUL"_s},
        {QRegularExpression(u"\\bADLIYESI "_s), {}},
        // The capacity in which the court sits.
        {QRegularExpression(u"MAHKEMESI .*SIFATIYLA$"_s), u"MAHKEMESI"_s},
        // Who is addressed there.
        {QRegularExpression(u"(MAHKEMESI|DAIRESI|HAKIMLIGI) "
                            "(HAKIMLIGI|BASKANLIGI|YARGICLIGI|KALEMI|YAZI ISLERI MUDURLUGU)$"_s),
         u"\\1"_s},
        {QRegularExpression(u"\\bSULH CEZA$"_s), u"SULH CEZA HAKIMLIGI"_s},
        {QRegularExpression(u"\\b(HUKUK|CEZA|TICARET|AILE|IS|TUKETICI|IDARE|VERGI)$"_s), u"\\1 MAHKEMESI"_s},
        {QRegularExpression(u"\\bICRA( DAIRESI)?( MUDURLUGU)?$"_s), u"ICRA DAIRESI"_s},
        // "Asliye Hukuk Hakimliği" is the court, too; only here there were both.
        {QRegularExpression(u"(?<!SULH CEZA) HAKIMLIGI$"_s), u" MAHKEMESI"_s},
    };
    QString ad = sozcukler(hitapsiz(metin));
    for (const auto& [desen, yerine] : kurallar)
        ad.replace(desen, yerine);
    return ad;
}

// Letters that were typed apart are one word.
QString bitisik(const QString& metin)
{
    return yalin(metin).remove(u' ');
}

// The portal names the province where two towns share a name: "Gölbaşı(Ankara)".
QString ilsiz(QString ad)
{
    static const QRegularExpression parantez(u"\\([^()0-9]*\\)"_s);
    return ad.replace(parantez, u" "_s);
}

} // namespace

QString hitapsiz(const QString& ad)
{
    // The engine pairs neither "I" with "ı" nor "İ" with "i".
    static const auto giris = unicodeDeseni(uR"((?i)^\s*(?:say[ıi]n\s+)?t\.?\s*c\.?\s*|\bsay[ıi]n\s+)"_s);
    static const auto yonelme = unicodeDeseni(
        uR"((?is)(?:mahkemes[iıİ]|da[iİ]res[iıİ]|l[iıİ][gğ][iıİ]|kalem[iıİ]|l[uü][gğ][uü]|\bmahk?\.?|s[ıI]fat[ıI]yla\))\K['’"]?\s?n[ea]\b.*$)"_s);
    return ad.normalized(QString::NormalizationForm_C).remove(giris).remove(yonelme).trimmed();
}

bool ayniMi(const QString& a, const QString& b)
{
    return bitisik(a) == bitisik(b) || bitisik(ilsiz(a)) == bitisik(b) || bitisik(a) == bitisik(ilsiz(b));
}

bool turundenMi(const QString& mahkeme, const QString& birimTuru)
{
    static const QRegularExpression sayi(u"\\b[0-9]+ "_s);
    const QString ad = u' ' + yalin(mahkeme), aranan = u' ' + yalin(birimTuru);
    return ad.contains(aranan) || QString(ad).remove(sayi).contains(aranan);
}

bool icraDairesiMi(const QString& ad)
{
    static const QRegularExpression daire(u"^(?!.*(MAHKEMESI|HAKIMLIGI)).*\\bICRA\\b"_s);
    return daire.match(yalin(ad)).hasMatch();
}

} // namespace kovenar::MahkemeAdi
