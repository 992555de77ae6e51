/*
 * Turns a document into the text of "content.xml". Header, body and footer are walked in that
 * order; each stretch of text is appended to one running text, while its element records the
 * offset and length it got there. Offsets are therefore right only if texts are brought into their
 * final form before they are appended. The frame is put around both results at the end. The same
 * replacement of characters is also offered for a whole document, so that it can be shown as it
 * will be written.
 */
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/SayiMetni.h"
#include "KovenarUyap/Udf/Emoji.h"
#include "KovenarUyap/Udf/UdfBicemler.h"
#include "KovenarUyap/Udf/UdfListeleri.h"
#include "KovenarUyap/Udf/UdfTabloOgesi.h"
#include "KovenarUyap/Udf/UdfVerileri.h"

#include <algorithm>
#include <cmath>

namespace kovenar::uyap {

namespace {

// Takes an image's place in the running text, so that its element has an offset and a length of 1.
constexpr QChar gorselYeri = u'\u00B8';

// Turns the text around it where one reader shows it, and not in the next: an amount would be another.
bool yonCevirir(QChar c)
{
    return (c >= u'\u202A' && c <= u'\u202E') || (c >= u'\u2066' && c <= u'\u2069');
}

// The format's other readers know nothing above U+FFFF: emoji go, styled letters become plain ones.
QString genisKarakter(char32_t kod)
{
    if (emojiMi(kod))
        return {};
    // Compatibility normalization makes a mathematical bold A (U+1D400) a plain "A". What still
    // needs a surrogate pair afterwards becomes an empty square.
    const QString sade = QString::fromUcs4(&kod, 1).normalized(QString::NormalizationForm_KC);
    return std::any_of(sade.begin(), sade.end(), [](QChar c) { return c.isSurrogate(); }) ? u"\u25A1"_s
                                                                                          : sade;
}

// Only the values are escaped. The names go out as given and must already be valid in XML.
void oznitelikleriYaz(QString& xml, const UdfOznitelikler& oznitelikler)
{
    for (const auto& [ad, deger] : oznitelikler) {
        xml += u' ';
        xml += ad;
        xml += "=\""_L1;
        xml += xmlKacisli(deger);
        xml += u'"';
    }
}

// Works in place and calls itself for the blocks within table cells, so nested tables are reached
// too.
void yazilanlaDegistir(QList<UdfBlok>& bloklar)
{
    for (UdfBlok& blok : bloklar) {
        if (auto* paragraf = std::get_if<UdfParagraf>(&blok)) {
            for (UdfRun& run : paragraf->runlar)
                run.metin = UdfXmlYazici::yazilan(run.metin);
            continue;
        }
        for (QList<UdfHucre>& satir : std::get<UdfTablo>(blok).satirlar)
            for (UdfHucre& hucre : satir)
                yazilanlaDegistir(hucre.bloklar);
    }
}

qsizetype sondakiSatirSonlari(const QString& metin)
{
    qsizetype adet = 0;
    while (adet < metin.size() && metin[metin.size() - 1 - adet] == QChar::LineSeparator)
        ++adet;
    return adet;
}

// What was typed beside a field or a blank of the file stands in an element of its own.
QList<UdfRun> ogelereBol(const QList<UdfRun>& runlar)
{
    QList<UdfRun> sonuc;
    // With "Ali" as the element's text, "Sn. AliAli x" becomes "Sn. ", "Ali", "Ali" and " x"; only
    // the two in the middle stay tied to the element.
    for (UdfRun run : runlar) {
        const QString oge = run.asil ? run.asil->metin : QString();
        if (const qsizetype yer = oge.isEmpty() ? 0 : run.metin.indexOf(oge); yer > 0) {
            UdfRun once = run;
            once.metin.truncate(yer);
            once.asil.reset();
            sonuc.append(std::move(once));
            run.metin.remove(0, yer);
        }
        for (; !oge.isEmpty() && run.metin.size() > oge.size() && run.metin.startsWith(oge);
             run.metin.remove(0, oge.size())) {
            sonuc.append(run);
            sonuc.last().metin = oge;
        }
        // The rest after a split-off piece is plain text. A run that no longer holds the element's
        // text at all keeps its tie here, and ogeAdi decides later whether it still fits.
        if (!oge.isEmpty() && run.metin != oge && !sonuc.isEmpty() && sonuc.last().asil == run.asil)
            run.asil.reset();
        sonuc.append(std::move(run));
    }
    return sonuc;
}

// The runs to write, with their texts as the file holds them. Readers drop the line feeds at the end of a
// run, so a line break there goes to the start of the next run, and becomes a blank where no text follows.
QList<UdfRun> yazilacakRunlar(const QList<UdfRun>& runlar)
{
    QList<UdfRun> sonuc; // last run first
    // Goes from the back, because the breaks at the end of a run are handed to the following one,
    // which must be finished and in the list by then.
    for (auto r = runlar.rbegin(); r != runlar.rend(); ++r) {
        UdfRun run = *r;
        if (!run.gorsel) {
            run.metin = UdfXmlYazici::yazilan(run.metin);
            const qsizetype satirSonlari = sondakiSatirSonlari(run.metin);
            run.metin.chop(satirSonlari);
            // Only now, since yazilan would turn a line feed into a blank. One character replaces
            // one, so lengths stay the same.
            run.metin.replace(QChar::LineSeparator, u'\n');
            // "a" with a break at its end, followed by "b", is written as "a" and "\nb". Before an
            // image or at the end of the paragraph it is "a " instead.
            if (!sonuc.isEmpty() && !sonuc.last().gorsel)
                sonuc.last().metin.prepend(QString(satirSonlari, u'\n'));
            else
                run.metin += QString(satirSonlari, u' ');
            if (run.metin.isEmpty())
                continue;
        }
        sonuc.append(std::move(run));
    }
    std::reverse(sonuc.begin(), sonuc.end());
    return sonuc;
}

// What a list would show before these runs, taken off them; false when they begin otherwise.
bool onekiAyir(QList<UdfRun>& runlar, QStringView onek)
{
    // Works on a copy, so the caller's runs are unchanged when the prefix does not match. The
    // prefix may be spread over runs: "1. " is taken off "1" and ". Metin" and leaves "Metin".
    QList<UdfRun> kalan = runlar;
    while (!onek.isEmpty()) {
        if (kalan.isEmpty() || kalan.first().gorsel)
            return false;
        QString& metin = kalan.first().metin;
        const qsizetype boy = std::min(metin.size(), onek.size());
        if (metin.first(boy) != onek.first(boy))
            return false;
        metin.remove(0, boy);
        onek = onek.sliced(boy);
        if (metin.isEmpty())
            kalan.removeFirst();
    }
    runlar = std::move(kalan);
    return true;
}

// Writes the elements one after the other and gathers the running text that they point into.
class Yazma
{
public:
    explicit Yazma(const UdfCerceve& cerceve)
        : bicemler_(cerceve)
    {
        // The sections may be several elements side by side, and a parser wants a single root. If
        // they cannot be read, the values stay empty and each field counts as showing its own
        // text.
        if (const auto agac = XmlAgaci::kur("<x>" + cerceve.bolumler.toUtf8() + "</x>"))
            veriler_ = udfVerileri(agac->kok());
    }

    QString ogeler(const UdfBelge& belge)
    {
        // The order fixes the offsets, the table numbers and the state of the lists, all of which
        // run on through the three parts.
        bilgi("header"_L1, belge.ustBilgi, belge.ustBilgiOznitelik);
        const QList<UdfBlok> govde = belge.bloklar.isEmpty() ? UdfBelge::bos().bloklar : belge.bloklar;
        for (const UdfBlok& b : govde) {
            blok(b);
            xml_ += u'\n';
        }
        bilgi("footer"_L1, belge.altBilgi, belge.altBilgiOznitelik);
        // Moves the result out, so an instance serves for one document. The running text is
        // complete only after this call.
        return std::move(xml_);
    }
    QString kosanMetin() { return std::move(kosan_); }

private:
    void ac(QStringView ad, const UdfOznitelikler& oznitelikler)
    {
        xml_ += u'<';
        xml_ += ad;
        oznitelikleriYaz(xml_, oznitelikler);
    }

    void bilgi(QLatin1StringView ad, const QList<UdfBlok>& icerik,
               const std::optional<QMap<QString, QString>>& oznitelikler)
    {
        // A header or footer with attributes but no blocks is still written, with one empty
        // paragraph.
        if (!oznitelikler && icerik.isEmpty())
            return;
        xml_ += u'<' + ad;
        if (oznitelikler)
            for (const auto& [anahtar, deger] : oznitelikler->asKeyValueRange())
                if (oznitelikAdiMi(anahtar))
                    xml_ += u' ' + anahtar + "=\""_L1 + xmlKacisli(deger) + u'"';
        xml_ += u'>';
        bloklar(icerik);
        xml_ += "</"_L1 + ad + ">\n"_L1;
    }

    // A name that fails this test would break the element, so bilgi leaves out the attribute. The
    // first character must be an ASCII letter; colons are not accepted.
    static bool oznitelikAdiMi(const QString& ad)
    {
        const auto ascii = [](QChar c) { return (c >= u'a' && c <= u'z') || (c >= u'A' && c <= u'Z'); };
        return !ad.isEmpty() && ascii(ad.front()) && std::all_of(ad.begin(), ad.end(), [](QChar c) {
            return c.isLetterOrNumber() || c.isMark() || c == u'_' || c == u'.' || c == u'-';
        });
    }

    void bloklar(const QList<UdfBlok>& icerik)
    {
        if (icerik.isEmpty())
            paragraf({});
        for (const UdfBlok& b : icerik)
            blok(b);
    }

    void blok(const UdfBlok& b)
    {
        if (const auto* p = std::get_if<UdfParagraf>(&b))
            paragraf(*p);
        else
            tablo(std::get<UdfTablo>(b));
    }

    void paragraf(const UdfParagraf& p)
    {
        if (p.ara) {
            // Takes the length of the running text before the kept stretch is added to it; the
            // other way round the offsets would be too large by that stretch.
            xml_ += ofsetleriKaydir(p.ara->xml, kosan_.size());
            kosan_ += p.ara->metin;
            if (araMi(p))
                return;
        }
        UdfOznitelikler oznitelikler = bicemler_.yazilan(p);
        QList<UdfRun> runlar = p.runlar;
        // Must come before the element is opened and the runs are prepared, as it may change both
        // the attributes and the text.
        listeyeUydur(oznitelikler, runlar);
        ac(u"paragraph", oznitelikler);
        xml_ += u'>';
        runlar = yazilacakRunlar(ogelereBol(runlar));
        // Each paragraph ends with one line feed in the running text. A last run of plain content
        // takes it in, so "Ali" gets length 4; a field, an image, or a line end with attributes of
        // its own needs a separate element for it.
        const bool sonuAyri = runlar.isEmpty() || p.satirSonu || ogeAdi(runlar.last()) != u"content";
        for (qsizetype i = 0; i < runlar.size(); ++i)
            run(runlar[i], oznitelikler, !sonuAyri && i + 1 == runlar.size());
        if (sonuAyri) {
            ac(u"content", p.satirSonu.value_or(UdfOznitelikler()));
            yer(u"\n");
        }
        xml_ += "</paragraph>"_L1;
    }

    // A list's number is text here. It becomes a number again where the list counts to the same.
    void listeyeUydur(UdfOznitelikler& paragraf, QList<UdfRun>& runlar)
    {
        // Counts on a copy. The shared state moves on only if the paragraph's text really begins
        // with what the list would show; else the paragraph is marked as no list item and keeps
        // its text whole.
        UdfListeleri sonraki = listeler_;
        const auto onek = sonraki.onek(paragraf);
        if (!onek)
            return;
        if (onekiAyir(runlar, *onek))
            listeler_ = sonraki;
        else
            for (const QStringView ad : {u"Numbered", u"Bulleted"})
                oznitelikAta(paragraf, ad, u"false"_s);
    }

    // Adds to the running text, says where, and ends the element.
    void yer(QStringView parca)
    {
        // Must write the offset before the text is added. With 12 characters gathered so far,
        // "abc" gets startOffset 12 and length 3.
        xml_ += " startOffset=\""_L1;
        xml_ += QString::number(kosan_.size());
        xml_ += "\" length=\""_L1;
        xml_ += QString::number(parca.size());
        xml_ += "\" />"_L1;
        kosan_ += parca;
    }

    void run(const UdfRun& run, const UdfOznitelikler& paragraf, bool sonuncu)
    {
        UdfOznitelikler oznitelikler = bicemler_.yazilan(run, paragraf);
        if (run.gorsel)
            oznitelikler.prepend({u"imageData"_s, base64Yaz(*run.gorsel)});
        ac(ogeAdi(run), oznitelikler);
        yer(run.gorsel ? QString(gorselYeri) : sonuncu ? run.metin + u'\n' : run.metin);
    }

    // Its own element only while the text is what a reader would show for that.
    QString ogeAdi(const UdfRun& run) const
    {
        if (run.gorsel)
            return u"image"_s;
        const QString ad = run.asil ? run.asil->ad : QString();
        const auto hepsi = [&](auto olur) { return std::all_of(run.metin.begin(), run.metin.end(), olur); };
        // A blank element may hold white space other than tabs, a tab element only tabs, and a
        // field only the value that a reader would look up for it. Other kept names pass
        // unchecked; a run without a kept element is content.
        const bool uyar = ad == u"space"   ? hepsi([](QChar c) { return c.isSpace() && c != u'\t'; })
                          : ad == u"tab"   ? hepsi([](QChar c) { return c == u'\t'; })
                          : ad == u"field" ? udfAlanDegeri(alanAdi(run), run.metin, veriler_) == run.metin
                                           : !ad.isEmpty();
        return uyar ? ad : u"content"_s;
    }

    static QString alanAdi(const UdfRun& run)
    {
        // To be called only for a run that has a kept element.
        return oznitelikDegeri(run.asil->oznitelikler, u"fieldName").toString();
    }

    void tablo(const UdfTablo& t)
    {
        // Numbered before the cells are written, so a table within a cell gets a higher number
        // than the one around it.
        const UdfTabloOgesi oge = tabloOgesi(t, ++tabloNo_);
        ac(u"table", oge.tablo);
        xml_ += u'>';
        for (qsizetype i = 0; i < oge.satirlar.size(); ++i) {
            ac(u"row", oge.satirlar[i]);
            xml_ += u'>';
            // There may be more rows and cells in the attribute lists than in the table, where a
            // row was filled up. The missing ones read as empty and get an empty paragraph.
            const QList<UdfHucre> hucreler = t.satirlar.value(i);
            for (qsizetype j = 0; j < oge.hucreler[i].size(); ++j) {
                ac(u"cell", oge.hucreler[i][j]);
                xml_ += u'>';
                bloklar(hucreler.value(j).bloklar);
                xml_ += "</cell>"_L1;
            }
            xml_ += "</row>"_L1;
        }
        xml_ += "</table>"_L1;
    }

    const UdfBicemler bicemler_;
    UdfVerileri veriler_;
    UdfListeleri listeler_;
    QString xml_;
    QString kosan_;
    int tabloNo_ = 0;
};

// Around a running text and the finished elements, each on a line of its own.
QString cercevele(QString kosanMetin, const QString& ogeler, const UdfBelge& belge)
{
    const UdfCerceve& cerceve = belge.cerceve;
    // This sequence would end the CDATA section. It is split over two sections, which a parser
    // joins again, so the offsets counted earlier still fit.
    kosanMetin.replace("]]>"_L1, "]]]]><![CDATA[>"_L1);
    QString xml;
    xml.reserve(kosanMetin.size() + ogeler.size() + 2000);
    xml += "<?xml version=\"1.0\" encoding=\"UTF-8\" ?>\n<template"_L1;
    oznitelikleriYaz(xml, cerceve.kok);
    xml += ">\n<content"_L1;
    oznitelikleriYaz(xml, cerceve.metin);
    xml += "><![CDATA["_L1;
    xml += kosanMetin;
    xml += "]]></content>\n<properties><pageFormat"_L1;
    oznitelikleriYaz(xml, UdfBicemler::yazilan(belge.sayfa));
    // These stored parts go in unescaped and must be finished XML.
    xml += " />"_L1 + cerceve.ozellikler + "</properties>\n<elements"_L1;
    oznitelikleriYaz(xml, cerceve.ogeler);
    xml += ">\n"_L1;
    xml += ogeler;
    xml += "</elements>\n<styles>"_L1;
    for (const UdfOznitelikler& bicem : cerceve.bicemler) {
        xml += "<style"_L1;
        oznitelikleriYaz(xml, bicem);
        xml += " />"_L1;
    }
    xml += "</styles>\n"_L1 + cerceve.bolumler + "</template>\n"_L1;
    return xml;
}

} // namespace

namespace UdfXmlYazici {

QString yaz(const UdfBelge& belge)
{
    Yazma yazma(belge.cerceve);
    // A statement of its own, because the running text is gathered during this call and the order
    // in which arguments are evaluated is not fixed.
    const QString ogeler = yazma.ogeler(belge);
    return cercevele(yazma.kosanMetin(), ogeler, belge);
}

UdfBelge yazilan(UdfBelge belge)
{
    for (QList<UdfBlok>* bloklar : {&belge.ustBilgi, &belge.bloklar, &belge.altBilgi})
        yazilanlaDegistir(*bloklar);
    return belge;
}

QString yazilan(const QString& metin)
{
    // Ordinary text is returned as it is; only the rest is rebuilt character by character.
    const auto olagan = [](QChar c) { return !c.isSurrogate() && !xmleSigmaz(c) && !yonCevirir(c); };
    if (std::all_of(metin.begin(), metin.end(), olagan))
        return metin;
    QString sonuc;
    sonuc.reserve(metin.size());
    for (qsizetype i = 0; i < metin.size(); ++i) {
        const QChar c = metin[i];
        // A pair is judged as one character and may become none, one or several. Half a pair
        // becomes U+FFFD, direction marks vanish, and what xmleSigmaz names becomes a blank.
        if (c.isHighSurrogate() && i + 1 < metin.size() && metin[i + 1].isLowSurrogate())
            sonuc += genisKarakter(QChar::surrogateToUcs4(c, metin[++i]));
        else if (c.isSurrogate())
            sonuc += QChar(QChar::ReplacementCharacter);
        else if (!yonCevirir(c))
            sonuc += xmleSigmaz(c) ? QChar(u' ') : c;
    }
    return sonuc;
}

QString sayi(double deger)
{
    // 12.3456 becomes 12.35. Adding 0.0 turns the negative zero that -0.001 rounds to into a plain
    // zero.
    return enKisaMetin(std::round(deger * 100) / 100 + 0.0);
}

} // namespace UdfXmlYazici

} // namespace kovenar::uyap
