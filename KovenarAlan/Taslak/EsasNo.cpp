/*
 * Compares case numbers and courts as people type them with those of a known case. Numbers are
 * reduced to "yyyy/n" by esasNolari, and the words left beside a number name its register.
 * dosyaNoUyar uses both to say whether a typed number may mean a case. baskaEsasMi and
 * baskaDosyaMi answer the opposite question, and need something comparable on both sides before
 * they report a difference.
 */
#include "KovenarAlan/Taslak/EsasNo.h"

#include "KovenarAlan/Portal/AvukatDosyasi.h"
#include "KovenarAlan/Portal/MahkemeAdi.h"
#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarTemel/Metin/UnicodeDeseni.h"

#include <algorithm>

namespace kovenar {

namespace {

QString bosluksuz(const QString& metin)
{
    return metin.simplified().remove(u' ');
}

// The first number in its short form, or the whole text in capitals where there is none: "2025 /
// 0412" and "2025/412 D.İş" both give "2025/412".
QString kimlik(const QString& dosyaNo)
{
    return esasNolari(bosluksuz(dosyaNo)).value(0, normalBicim(dosyaNo));
}

QStringList sozcukler(const QString& metin)
{
    static const QRegularExpression harfDegil = unicodeDeseni(u"[^\\p{L}]+"_s);
    return trBuyuk(metin).split(harfDegil, Qt::SkipEmptyParts);
}

// What stands beside the number, without words that name no kind: {"D", "İŞ"} for "2025/412 D.İş".
QStringList turSozcukleri(const QString& dosyaNo)
{
    static const QRegularExpression no(uR"([0-9]{4}\s*/\s*[0-9]+)"_s);
    static const QStringList genel{u"NO"_s, u"NUMARASI"_s, u"SAYILI"_s, u"DOSYA"_s, u"DOSYASI"_s};
    const auto bulunan = no.match(dosyaNo);
    if (!bulunan.hasMatch())
        return {};
    // The blank keeps the last word before the number and the first one behind it apart.
    QStringList kalan =
        sozcukler(dosyaNo.first(bulunan.capturedStart()) + u' ' + dosyaNo.sliced(bulunan.capturedEnd()));
    kalan.removeIf([](const QString& sozcuk) { return genel.contains(sozcuk); });
    return kalan;
}

// "D İŞ" stands for "DEĞİŞİK İŞ DOSYASI", and the other way round.
bool ayniTur(const QStringList& a, const QStringList& b)
{
    // The shorter list is sought as an unbroken run in the longer one, and two words agree when
    // either begins with the other. {"D", "İŞ"} is thus found at the start of {"DEĞİŞİK", "İŞ",
    // "DOSYASI"}.
    const auto& [kisa, uzun] = a.size() < b.size() ? std::tie(a, b) : std::tie(b, a);
    const auto kisaltir = [](const QString& x, const QString& y) {
        return x.startsWith(y) || y.startsWith(x);
    };
    return !kisa.isEmpty() && !std::ranges::search(uzun, kisa, kisaltir).empty();
}

// The cases' main register, whose numbers are those of lawsuits.
bool esasMi(const QStringList& tur)
{
    // A number without a word beside it counts as a lawsuit's, and so does "E.", since "ESAS"
    // begins with "E".
    return tur.isEmpty() || ayniTur(tur, {u"ESAS"_s});
}

bool yanKayitMi(const QStringList& tur)
{
    return ayniTur(tur, {u"DEĞİŞİK"_s, u"İŞ"_s}) || ayniTur(tur, {u"TALİMAT"_s});
}

} // namespace

QString normalBicim(const QString& metin)
{
    return trBuyuk(metin).simplified();
}

QStringList esasNolari(const QString& metin)
{
    // The lookbehind keeps a match from starting inside a longer run of digits, so "12025/4" gives
    // nothing. The last group needs a digit, so "2025/000" still gives "2025/0".
    static const QRegularExpression desen(uR"((?<![0-9])([0-9]{4})\h*/\h*0*([0-9]+))"_s);
    QStringList nolar;
    for (const auto& bulunan : desen.globalMatch(metin))
        nolar.append(bulunan.captured(1) + u'/' + bulunan.captured(2));
    return nolar;
}

bool dosyaNoUyar(const QString& yazilan, const QString& dosyaNo, const QString& dosyaTur)
{
    if (kimlik(yazilan) != kimlik(dosyaNo))
        return false;
    const QStringList istenen = turSozcukleri(yazilan), noTuru = turSozcukleri(dosyaNo);
    if (istenen.isEmpty())
        return true;
    // Words beside the case's own number outrank dosyaTur, which is asked only when they are
    // missing or say "Esas".
    const QStringList tur = esasMi(noTuru) ? sozcukler(dosyaTur) : noTuru;
    // For a typed "2025/412 D.İş" and a bare "2025/412", dosyaTur decides: "Değişik İş Dosyası"
    // fits, "Hukuk Dava Dosyası" does not. A typed "Esas" fits unless either source points to a
    // side register.
    return esasMi(istenen) ? esasMi(noTuru) && !yanKayitMi(tur) : ayniTur(istenen, tur);
}

QString esassiz(QString arama)
{
    // The word boundary spares longer words: "2025/412 E." becomes "2025/412", while "2025/412
    // esasen" stays.
    static const auto esas = unicodeDeseni(uR"((?i)(\b[0-9]{4}/[0-9]+)\s*(?:esas|e)\b\.?)"_s);
    return arama.replace(esas, u"\\1"_s);
}

bool esasNoGeciyor(const QString& metin, const QString& dosyaNo)
{
    const QStringList aranan = esasNolari(bosluksuz(dosyaNo));
    // The text keeps its blanks when numbers are sought in it, because "1 2025/412" would
    // otherwise run together into "12025/412" and be missed.
    return aranan.isEmpty() ? bosluksuz(metin).contains(bosluksuz(dosyaNo))
                            : esasNolari(metin).contains(aranan.first());
}

bool baskaEsasMi(const QString& yazilan, const QString& dosyaNo)
{
    const QStringList yazilanlar = esasNolari(yazilan), nolar = esasNolari(dosyaNo);
    // The typed text may name several numbers; one that is the case's is enough to rule out a
    // difference.
    return !yazilanlar.isEmpty() && !nolar.isEmpty() && !yazilanlar.contains(nolar.first());
}

bool baskaDosyaMi(const JSONDegeri& istenen, const AvukatDosyasi& dosya)
{
    const auto metin = [&](QStringView ad) { return istenen[ad].esnekMetin().value_or(QString()); };
    bool baskaMahkeme = false;
    for (const QStringView ad : {u"birimId", u"birimAdi", u"birim"}) {
        const QString birim = metin(ad);
        if (birim.isEmpty())
            continue;
        // One field that names this court settles the court, even after another field that did not
        // fit; only the number can differ then.
        if (birim == dosya.birimId || MahkemeAdi::ayniMi(birim, dosya.birimAdi))
            return baskaEsasMi(metin(u"dosyaNo"), dosya.dosyaNo);
        // It may name the court's type only: a bare number in "birim", or a name without the town.
        const bool adi = std::ranges::any_of(birim, [](QChar c) { return c.isLetter(); });
        baskaMahkeme |= adi ? !dosya.birimAdi.isEmpty() && !MahkemeAdi::turundenMi(dosya.birimAdi, birim)
                            : ad == u"birimId" && !dosya.birimId.isEmpty();
    }
    return baskaMahkeme || baskaEsasMi(metin(u"dosyaNo"), dosya.dosyaNo);
}

} // namespace kovenar
