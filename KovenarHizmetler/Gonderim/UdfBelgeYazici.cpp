/*
 * Parses the draft notation line by line into UDF blocks. bloklar trims each line and hands it
 * either to tabloyaEkle, which extends the table at the end of the list, or to paragraf, which
 * tries blank or rule, heading, list item and quote in that order before plain text. Tables are
 * evened out only after the last line, when their longest row is known. icerikXml gives the same
 * blocks to the XML writer.
 */
#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"

#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarTemel/Metin/UnicodeDeseni.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar::hizmet::UdfBelgeYazici {

using namespace uyap;

namespace {

constexpr double baslikBoslugu = 6;
constexpr double maddeGirintisi = 18;
constexpr double alintiGirintisi = 28;

bool buyukHarfliMi(const QString& metin)
{
    // Text without letters passes too, since nothing in it changes.
    return trBuyuk(metin) == metin;
}

QList<UdfRun> runlar(const QString& metin, bool italik = false)
{
    // The two-star form stands first, or "**a**" would never be read as bold. An italic part can't
    // begin with a space, so "2 * 3 * 4" stays plain.
    static const QRegularExpression vurgu = unicodeDeseni(u"\\*\\*[^*]+\\*\\*|\\*[^*\\s][^*]*\\*"_s);
    QList<UdfRun> sonuc;
    qsizetype konum = 0;
    for (const QRegularExpressionMatch& e : vurgu.globalMatch(metin)) {
        if (e.capturedStart() > konum)
            sonuc.append({metin.sliced(konum, e.capturedStart() - konum), false, italik});
        const bool kalin = e.capturedView().startsWith("**"_L1);
        const int yildiz = kalin ? 2 : 1;
        // In "a **b** c" the match starts at 2 and is 5 long, so 1 character from position 4 is
        // kept: "b". Inside a quote, bold text is italic as well.
        sonuc.append({metin.sliced(e.capturedStart() + yildiz, e.capturedLength() - 2 * yildiz), kalin,
                      italik || !kalin});
        konum = e.capturedEnd();
    }
    // Empty text still gives one empty run.
    if (konum < metin.size() || sonuc.isEmpty())
        sonuc.append({metin.sliced(konum), false, italik});
    return sonuc;
}

std::optional<UdfParagraf> baslik(const QString& satir)
{
    static const QRegularExpression diyez = unicodeDeseni(u"^(#{1,6})\\s+(.*)$"_s);
    static const QRegularExpression etiket(u"^\\*\\*([^*]+)\\*\\*:?$"_s);
    static const QRegularExpression ucBuyuk(u"\\p{Lu}{3}"_s);
    if (const auto e = diyez.match(satir); e.hasMatch()) {
        const QString metin = e.captured(2).remove("**"_L1);
        // "## SONUÇ" is centred; "### SONUÇ" and "## Sonuç" stay on the left.
        const bool ortada = e.capturedLength(1) <= 2 && buyukHarfliMi(metin);
        return UdfParagraf{.runlar = {{metin, true}},
                           .hizalama = ortada ? UdfHizalama::orta : UdfHizalama::sol,
                           .ustBosluk = baslikBoslugu};
    }
    const auto e = etiket.match(satir);
    // "**KONU**:" becomes a centred "KONU" without the colon. "**TC**" lacks three capitals in a
    // row and stays an ordinary paragraph with a bold run.
    if (e.hasMatch() && buyukHarfliMi(e.captured(1)) && ucBuyuk.match(e.captured(1)).hasMatch())
        return UdfParagraf{.runlar = {{e.captured(1), true}}, .hizalama = UdfHizalama::orta};
    return {};
}

// A trimmed line that is not of a table.
UdfParagraf paragraf(const QString& satir)
{
    static const QRegularExpression cizgi(u"^(-{3,}|\\*{3,}|_{3,})$"_s);
    static const QRegularExpression madde = unicodeDeseni(u"^([-*•]|[0-9]+[.)])\\s+(.*)$"_s);
    static const QRegularExpression alinti = unicodeDeseni(u"^>\\s?"_s);
    // A rule such as "---" isn't drawn: it leaves an empty paragraph, just as a blank line does.
    if (satir.isEmpty() || cizgi.match(satir).hasMatch())
        return {.runlar = {UdfRun{}}};
    if (auto p = baslik(satir))
        return *std::move(p);
    UdfParagraf p{.hizalama = UdfHizalama::ikiYana};
    if (const auto e = madde.match(satir); e.hasMatch()) {
        const QString im = e.captured(1);
        const bool numarali = im.front() >= u'0' && im.front() <= u'9';
        // A number is kept as typed, "3)" included, and nothing is renumbered. The other marks all
        // become the same bullet.
        p.runlar = runlar((numarali ? im + u' ' : u"• "_s) + e.captured(2));
        p.solGirinti = maddeGirintisi;
    } else if (const auto im = alinti.match(satir); im.hasMatch()) {
        p.runlar = runlar(satir.sliced(im.capturedLength()), true);
        p.solGirinti = alintiGirintisi;
    } else {
        p.runlar = runlar(satir);
    }
    return p;
}

bool tabloSatiriMi(const QString& satir)
{
    // A lone "|" is no row: tabloyaEkle cuts off both end bars and needs two characters for that.
    return satir.size() > 1 && satir.startsWith(u'|') && satir.endsWith(u'|');
}

// The line between a table's head and its body is no row.
void tabloyaEkle(QList<UdfBlok>& bloklar, const QString& satir)
{
    static const QRegularExpression ayirici = unicodeDeseni(u"^\\|[\\s:|-]+\\|$"_s);
    if (ayirici.match(satir).hasMatch())
        return;
    // Any paragraph in between, even a blank line's, ends a table, and the next row then starts a
    // new one.
    if (bloklar.isEmpty() || !std::holds_alternative<UdfTablo>(bloklar.last()))
        bloklar.append(UdfTablo());
    QList<UdfHucre>& hucreler = std::get<UdfTablo>(bloklar.last()).satirlar.emplace_back();
    // "| a | b |" gives the cells "a" and "b"; "||" gives one empty cell.
    for (const QString& hucre : satir.sliced(1, satir.size() - 2).split(u'|'))
        hucreler.append({{UdfParagraf{.runlar = runlar(hucre.trimmed())}}});
}

// Every row gets as many cells as the longest has.
void tabloyuTamamla(UdfTablo& tablo)
{
    qsizetype en = 0;
    for (const auto& satir : tablo.satirlar)
        en = std::max(en, satir.size());
    tablo.sutunlar = QList<double>(en, 100);
    for (auto& satir : tablo.satirlar)
        satir.resize(en, {{UdfParagraf{.runlar = {UdfRun{}}}}});
}

bool bosMu(const UdfBlok& blok)
{
    const auto* p = std::get_if<UdfParagraf>(&blok);
    return p && std::ranges::all_of(p->runlar, [](const UdfRun& run) { return run.metin.isEmpty(); });
}

} // namespace

QList<UdfBlok> bloklar(const QString& metin)
{
    QList<UdfBlok> sonuc;
    // Starting as true drops blank lines at the top. Further down, several in a row shrink to one.
    bool oncekiBos = true;
    for (const QString& ham : QString(metin).replace("\r\n"_L1, "\n"_L1).split(u'\n')) {
        const QString satir = ham.trimmed();
        if (tabloSatiriMi(satir))
            tabloyaEkle(sonuc, satir);
        else if (!satir.isEmpty() || !oncekiBos)
            sonuc.append(paragraf(satir));
        oncekiBos = satir.isEmpty();
    }
    // Rules at the end go as well, since they too are empty paragraphs by now.
    while (!sonuc.isEmpty() && bosMu(sonuc.last()))
        sonuc.removeLast();
    if (sonuc.isEmpty())
        return UdfBelge::bos().bloklar;
    for (UdfBlok& blok : sonuc)
        if (auto* tablo = std::get_if<UdfTablo>(&blok))
            tabloyuTamamla(*tablo);
    return sonuc;
}

QString icerikXml(const QString& metin)
{
    return UdfXmlYazici::yaz({.bloklar = bloklar(metin)});
}

} // namespace kovenar::hizmet::UdfBelgeYazici
