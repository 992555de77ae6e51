/*
 * Collects the named values of the data section, finds the running text, and decides what a field
 * shows. Values are taken from elements without children, cleaned of markup and surplus white
 * space, and stored under the full name and under the part from the last dot on. A field's lookup
 * relies on exactly these two kinds of key.
 */
#include "KovenarUyap/Udf/UdfVerileri.h"

#include "KovenarTemel/Metin/GorunurMetin.h"

#include <algorithm>

// These texts can be very long, and lazy patterns give up on such without a word: hence the plain searches.

namespace kovenar::uyap {

namespace {

// The character that "&…;" stands for (the text between the two); empty when it is none.
QString varlik(QStringView ad)
{
    if (ad == "amp"_L1)
        return u"&"_s;
    if (ad == "lt"_L1)
        return u"<"_s;
    if (ad == "gt"_L1)
        return u">"_s;
    if (ad == "quot"_L1)
        return u"\""_s;
    if (ad == "apos"_L1)
        return u"'"_s;
    if (!ad.startsWith(u'#'))
        return {};
    bool okundu = false;
    // "#x41" and "#65" both give "A". A lone "#" or "#x" leaves no digits, so the conversion fails
    // and the result is empty.
    const bool onaltili = ad.size() > 1 && ad[1].toLower() == u'x';
    const char32_t kod = onaltili ? ad.sliced(2).toUInt(&okundu, 16) : ad.sliced(1).toUInt(&okundu, 10);
    const bool gecerli = okundu && kod != 0 && kod <= QChar::LastValidCodePoint && !QChar::isSurrogate(kod);
    return gecerli ? QString::fromUcs4(&kod, 1) : QString();
}

// Goes through the text once and never reads its own output again, so "&amp;lt;" becomes "&lt;"
// and not "<".
QString varliklariCoz(const QString& metin)
{
    // Counts the "&" and the ";" too. A reference that is longer, or unknown, stays in the text as
    // it stands.
    constexpr qsizetype enUzunVarlik = 10;
    QString sonuc;
    qsizetype konum = 0;
    for (qsizetype ve = metin.indexOf(u'&'); ve >= 0; ve = metin.indexOf(u'&', ve + 1)) {
        const qsizetype noktali =
            QStringView(metin).sliced(ve).first(std::min(enUzunVarlik, metin.size() - ve)).indexOf(u';');
        const QString karakter =
            noktali < 0 ? QString() : varlik(QStringView(metin).sliced(ve + 1, noktali - 1));
        if (karakter.isEmpty())
            continue;
        sonuc += QStringView(metin).sliced(konum, ve - konum);
        sonuc += karakter;
        konum = ve + noktali + 1;
    }
    return konum == 0 ? metin : sonuc.append(QStringView(metin).sliced(konum));
}

// Asks for "<" directly before a slash or an ASCII letter, with a ">" further on, so that "5 < 6"
// does not count as markup.
bool etiketVar(const QString& metin)
{
    const qsizetype sonKapanis = metin.lastIndexOf(u'>');
    for (qsizetype i = metin.indexOf(u'<'); i >= 0 && i + 1 < sonKapanis; i = metin.indexOf(u'<', i + 1))
        if (const QChar c = metin[i + 1]; c == u'/' || (c.unicode() < 128 && c.isLetter()))
            return true;
    return false;
}

// Every tag becomes one blank.
QString etiketleriBosalt(const QString& metin)
{
    QString sonuc;
    qsizetype konum = 0;
    for (;;) {
        const qsizetype bas = metin.indexOf(u'<', konum);
        // "<>" is no tag, so the closing bracket is looked for one further on.
        const qsizetype son = bas < 0 ? -1 : metin.indexOf(u'>', bas + 1);
        if (son < 0)
            return sonuc.append(QStringView(metin).sliced(konum));
        sonuc += QStringView(metin).sliced(konum, bas - konum);
        sonuc += son == bas + 1 ? u"<>"_s : u" "_s;
        konum = son + 1;
    }
}

// A value may be markup itself.
QString degeriTemizle(QString deger)
{
    // The tags go first: decoded earlier, an escaped "&lt;b&gt;" would look like a tag and be
    // lost. A value without tags keeps its entities as they are.
    if (etiketVar(deger))
        deger = varliklariCoz(etiketleriBosalt(deger));
    QString sonuc;
    sonuc.reserve(deger.size());
    for (const QChar c : std::as_const(deger)) {
        const bool bosluk = c == u' ' || c == u'\t' || c == u'\r' || c == u'\n';
        if (!bosluk)
            sonuc += c;
        else if (!sonuc.endsWith(u' '))
            sonuc += u' ';
    }
    // Separators left over at the end go together with the blanks between them: "Ankara ; ,"
    // becomes "Ankara".
    while (!sonuc.isEmpty() && (sonuc.back().isSpace() || sonuc.back() == u',' || sonuc.back() == u';'))
        sonuc.chop(1);
    return kenarBosluksuz(sonuc).toString();
}

} // namespace

UdfVerileri udfVerileri(const XmlDugumu& kok)
{
    UdfVerileri veriler;
    const auto bolum = kok.ilk(XmlAdi::data);
    if (!bolum)
        return veriler;
    for (const XmlDugumu d : bolum->torunlar()) {
        // The values stand in the innermost elements.
        const bool yaprak = d.cocuklar().begin() == d.cocuklar().end();
        const QString deger = yaprak ? degeriTemizle(d.metin().toString()) : QString();
        if (deger.isEmpty())
            continue;
        const QString ad = d.hamAd().toString();
        veriler[ad].append(deger);
        if (const qsizetype nokta = ad.lastIndexOf(u'.'); nokta >= 0)
            veriler[ad.sliced(nokta)].append(deger);
    }
    return veriler;
}

std::optional<QString> udfKosanMetni(const XmlDugumu& kok)
{
    // Elements of the same name also mark single stretches of text; those carry an offset and are
    // passed over here.
    const auto odur = [](const XmlDugumu& d) {
        return d.ad() == XmlAdi::content && d.oznitelik(u"startOffset").isNull();
    };
    if (odur(kok))
        return kok.metin().toString();
    // Its place is right below the root: one that hides deeper must not be shown in its stead.
    for (const auto& adaylar : {kok.cocuklar(), kok.torunlar()}) {
        for (const XmlDugumu d : adaylar) {
            if (odur(d))
                return d.metin().toString();
        }
    }
    return {};
}

QString udfAlanDegeri(const QString& alan, const QString& kendiMetni, const UdfVerileri& veriler)
{
    if (veriler.isEmpty())
        return kendiMetni;
    const QStringList parcalar = alan.split(u'.', Qt::SkipEmptyParts);
    const QString son = parcalar.isEmpty() ? alan : parcalar.last();
    // From the most exact key to the loosest: "davaci.adi" tries "davaci.adi", then ".adi", then
    // "adi". Several values under one key are shown together, as "A ; B".
    for (const QString& anahtar : {alan, u'.' + son, son})
        if (const auto degerler = veriler.constFind(anahtar); degerler != veriler.constEnd())
            return degerler->join(" ; "_L1);
    // A text that merely repeats the field's name is a placeholder, so without a value the field
    // shows nothing.
    const QString kirpik = kendiMetni.trimmed();
    return !kirpik.isEmpty() && (kirpik == alan || kirpik == son) ? QString() : kendiMetni;
}

} // namespace kovenar::uyap
