/*
 * Reads XML into a flat tree: nodes and attributes lie in lists in document order, and their texts
 * are slices of one common string. Input passes through fixed steps: a count of attributes,
 * removal of the declaration, conversion to clean UTF-8, treatment of carriage returns, and then
 * the parsing itself. Replacements made on the way keep the number of characters, because offsets
 * elsewhere in the document count them. Nodes are views by index into the finished tree, and input
 * that breaks a limit gives no tree at all.
 */
#include "KovenarUyap/Udf/XmlAgaci.h"

#include <QBuffer>
#include <QRegularExpression>
#include <QStringDecoder>
#include <QXmlStreamReader>

#include <algorithm>
#include <array>
#include <utility>

namespace kovenar::uyap {

namespace {

// This also bounds the recursion in XmlDugumu::xml.
constexpr size_t enDerin = 256;
constexpr size_t enCokOge = 2'000'000; // some ten thousand pages

// Ignores case, so the table holds "pageformat" in small letters. Names not listed share one value
// and can be told apart by hamAd.
XmlAdi adiTani(QStringView ad)
{
    using Cift = std::pair<QLatin1StringView, XmlAdi>;
    static constexpr std::array<Cift, 13> adlar = {{{"content"_L1, XmlAdi::content},
                                                    {"cell"_L1, XmlAdi::cell},
                                                    {"data"_L1, XmlAdi::data},
                                                    {"style"_L1, XmlAdi::style},
                                                    {"elements"_L1, XmlAdi::elements},
                                                    {"field"_L1, XmlAdi::field},
                                                    {"footer"_L1, XmlAdi::footer},
                                                    {"header"_L1, XmlAdi::header},
                                                    {"image"_L1, XmlAdi::image},
                                                    {"pageformat"_L1, XmlAdi::pageFormat},
                                                    {"paragraph"_L1, XmlAdi::paragraph},
                                                    {"row"_L1, XmlAdi::row},
                                                    {"table"_L1, XmlAdi::table}}};
    for (const auto& [metin, deger] : adlar)
        if (ad.size() == metin.size() && ad.compare(metin, Qt::CaseInsensitive) == 0)
            return deger;
    return XmlAdi::diger;
}

// QXmlStreamReader compares every attribute of an element with all the others: 40,000 of them take seconds.
// A tag holds no "<", and nothing is passed over here, so no comment or section can hide one.
bool oznitelikSeliVar(QByteArrayView xml)
{
    constexpr qsizetype enCokOznitelik = 1000;
    constexpr qsizetype enKisaOznitelik = 5; // " a=''"
    for (qsizetype bas = xml.indexOf('<'), son = 0; bas >= 0; bas = son) {
        son = xml.indexOf('<', bas + 1);
        const QByteArrayView parca = xml.sliced(bas, (son < 0 ? xml.size() : son) - bas);
        // At five bytes each, more than 1000 attributes need more than 5000 bytes, so shorter
        // pieces are skipped uncounted. The length test comes first and also ensures that there is
        // a second byte to look at.
        if (parca.size() <= enCokOznitelik * enKisaOznitelik || parca[1] == '!' || parca[1] == '?')
            continue;
        qsizetype adet = 0;
        char onceki = 0;
        for (const char c : parca) {
            // Counts the quotation marks that follow an equals sign, with white space between them
            // passed over: a = "x" counts once.
            adet += onceki == '=' && (c == '"' || c == '\'');
            onceki = uchar(c) > ' ' ? c : onceki;
        }
        if (adet > enCokOznitelik)
            return true;
    }
    return false;
}

// The text behind its XML declaration.
QByteArrayView bildirimsiz(QByteArrayView xml)
{
    if (xml.startsWith("\xEF\xBB\xBF"))
        xml = xml.sliced(3);
    const QByteArrayView govde = xml.trimmed();
    // The declaration is cut off because the parser is given UTF-8 whatever the encoding was, and
    // a declared name would contradict that.
    const qsizetype son = govde.startsWith("<?xml ") ? govde.indexOf("?>") : -1;
    return son < 0 ? govde : govde.sliced(son + 2);
}

// Nearly all texts are UTF-8, whatever they declare. Only what isn't may be what it says.
QByteArray kodlamasi(QByteArrayView xml, QByteArrayView bildirim)
{
    static const QRegularExpression desen(uR"(\sencoding\s*=\s*["']([\w.:-]+))"_s);
    const QByteArray bildirilen = desen.match(QString::fromLatin1(bildirim)).captured(1).toLower().toLatin1();
    // Valid UTF-8 wins over the declaration. A name for which Qt has no decoder gives UTF-8 as
    // well.
    if (xml.isValidUtf8() || !QStringDecoder(bildirilen.constData()).isValid())
        return "utf-8";
    // Turkish Windows programs write their own under these names. It adds quotation marks, and has Turkish
    // letters in place of the second one's Icelandic ones.
    return bildirilen == "iso-8859-9" || bildirilen == "iso-8859-1" ? "windows-1254" : bildirilen;
}

// What no XML may hold ends the reading. One character takes its place, so that the document's offsets fit.
// `eksik`: there were bytes that are no letters.
QByteArray okunurYap(QByteArrayView xml, QByteArrayView bildirim, bool& eksik)
{
    const auto denetimMi = [](auto c) { return c < ' ' && c != '\t' && c != '\n' && c != '\r'; };
    // One byte is found much faster than three, and few texts have it.
    const bool sonlarVar =
        xml.contains('\xEF') && (xml.contains("\xEF\xBF\xBE") || xml.contains("\xEF\xBF\xBF"));
    // The cast matters: where char is signed, bytes above 0x7F would be negative and pass for
    // control characters.
    const bool temiz = !sonlarVar && xml.isValidUtf8() &&
                       std::ranges::none_of(xml, [&](char c) { return denetimMi(uchar(c)); });
    // Shares the caller's bytes instead of copying them, so they must live as long as the result
    // does.
    if (temiz)
        return QByteArray::fromRawData(xml.data(), xml.size());
    QStringDecoder cozucu(kodlamasi(xml, bildirim).constData());
    QString metin = cozucu(xml);
    eksik = cozucu.hasError();
    for (QChar& c : metin) {
        if (denetimMi(c.unicode()))
            c = u' ';
        else if (c.unicode() >= 0xFFFE)
            c = QChar::ReplacementCharacter;
    }
    return metin.toUtf8();
}

} // namespace

// Stricter than XML itself: line feed, carriage return and U+2029 count too. Whoever wants to keep
// a line break must deal with it before asking, as xmlKacisli does.
bool xmleSigmaz(QChar c)
{
    return (c < u' ' && c != u'\t') || c == u'\uFFFE' || c == u'\uFFFF' || c == QChar::ParagraphSeparator;
}

QString xmlKacisli(QStringView deger)
{
    QString sonuc;
    sonuc.reserve(deger.size());
    for (const QChar c : deger) {
        if (c == u'&')
            sonuc += "&amp;"_L1;
        else if (c == u'<')
            sonuc += "&lt;"_L1;
        else if (c == u'>')
            sonuc += "&gt;"_L1;
        else if (c == u'"')
            sonuc += "&quot;"_L1;
        else if (c == u'\t' || c == u'\n' || c == u'\r') // as they stand they would be read as blanks
            sonuc += "&#"_L1 + QString::number(c.unicode()) + u';';
        else
            sonuc += xmleSigmaz(c) ? QChar(u' ') : c;
    }
    return sonuc;
}

XmlAdi XmlDugumu::ad() const
{
    return agac_->dugumler_[sira_].ad;
}

QStringView XmlDugumu::hamAd() const
{
    return agac_->metin(agac_->dugumler_[sira_].hamAd);
}

QStringView XmlDugumu::metin() const
{
    return agac_->metin(agac_->dugumler_[sira_].metin);
}

// A node's attributes are the half-open range from oznitelikBasi to oznitelikSonu in the list that
// the whole tree shares.
bool XmlDugumu::ozniteliksiz() const
{
    const auto& d = agac_->dugumler_[sira_];
    return d.oznitelikBasi == d.oznitelikSonu;
}

// Compares names exactly, case included. A missing attribute gives a null view, which callers can
// test for.
QStringView XmlDugumu::oznitelik(QStringView ad) const
{
    const auto& d = agac_->dugumler_[sira_];
    for (quint32 i = d.oznitelikBasi; i < d.oznitelikSonu; ++i)
        if (const auto& o = agac_->oznitelikler_[i]; agac_->metin(o.ad) == ad)
            return agac_->metin(o.deger);
    return {};
}

// Sorted by name, since it is a map; siraliOznitelikler keeps the order of the document.
QMap<QString, QString> XmlDugumu::oznitelikler() const
{
    QMap<QString, QString> hepsi;
    const auto& d = agac_->dugumler_[sira_];
    for (quint32 i = d.oznitelikBasi; i < d.oznitelikSonu; ++i) {
        const auto& o = agac_->oznitelikler_[i];
        hepsi.insert(agac_->metin(o.ad).toString(), agac_->metin(o.deger).toString());
    }
    return hepsi;
}

QList<std::pair<QString, QString>>
XmlDugumu::siraliOznitelikler(std::initializer_list<QStringView> haric) const
{
    QList<std::pair<QString, QString>> hepsi;
    const auto& d = agac_->dugumler_[sira_];
    hepsi.reserve(d.oznitelikSonu - d.oznitelikBasi);
    for (quint32 i = d.oznitelikBasi; i < d.oznitelikSonu; ++i) {
        const auto& o = agac_->oznitelikler_[i];
        if (const QStringView ad = agac_->metin(o.ad); std::ranges::find(haric, ad) == haric.end())
            hepsi.append({ad.toString(), agac_->metin(o.deger).toString()});
    }
    return hepsi;
}

// The node's own text is written in one piece before its children, wherever it stood between them.
// Text of white space alone is left out.
QString XmlDugumu::xml() const
{
    const QString ad = hamAd().toString();
    QString sonuc = u'<' + ad;
    for (const auto& [anahtar, deger] : siraliOznitelikler())
        sonuc += u' ' + anahtar + "=\""_L1 + xmlKacisli(deger) + u'"';
    sonuc += u'>';
    if (!metin().trimmed().isEmpty())
        sonuc += xmlKacisli(metin());
    for (const XmlDugumu cocuk : cocuklar())
        sonuc += cocuk.xml();
    return sonuc + "</"_L1 + ad + u'>';
}

// Descendants follow their node directly, and son is the index behind the last of them. In a(b(c),
// d) the indices are 0 to 3: a covers 1 up to 4, b covers 2 up to 3. The flag tells this range
// from that of torunlar, which has the same bounds.
XmlDugumu::Aralik XmlDugumu::cocuklar() const
{
    return {{agac_, sira_ + 1, false}, {agac_, agac_->dugumler_[sira_].son, false}};
}

XmlDugumu::Aralik XmlDugumu::torunlar() const
{
    return {{agac_, sira_ + 1, true}, {agac_, agac_->dugumler_[sira_].son, true}};
}

// The first in document order at any depth; the node itself is not considered.
std::optional<XmlDugumu> XmlDugumu::ilk(XmlAdi ad) const
{
    for (const XmlDugumu d : torunlar())
        if (d.ad() == ad)
            return d;
    return {};
}

// Keeps position and length instead of a pointer, so slices stay valid while the common string
// grows.
XmlAgaci::Dilim XmlAgaci::sakla(QStringView metin)
{
    const Dilim d{quint32(metinler_.size()), quint32(metin.size())};
    metinler_ += metin;
    return d;
}

// Gathers an element's text until it is closed. Both versions are kept because a CDATA section may
// come late: if there is one, the plain white space around it is only layout and is dropped.
struct XmlAgaci::AcikOge
{
    quint32 sira;
    QString hepsi = {};
    QString bosluksuz = {}; // without the stretches of plain white space
    bool cdataVar = false;

    void ekle(const QXmlStreamReader& okuyucu)
    {
        cdataVar = cdataVar || okuyucu.isCDATA();
        if (!cdataVar)
            hepsi += okuyucu.text();
        if (okuyucu.isCDATA() || !okuyucu.isWhitespace())
            bosluksuz += okuyucu.text();
    }
};

// Every node added since this one was opened lies within it, so the present number of nodes is the
// end of its range.
void XmlAgaci::kapat(const AcikOge& oge)
{
    dugumler_[oge.sira].son = quint32(dugumler_.size());
    dugumler_[oge.sira].metin = sakla(oge.cdataVar ? oge.bosluksuz : oge.hepsi);
}

std::optional<XmlAgaci> XmlAgaci::kur(const QByteArray& utf8, bool hatayaKadar)
{
    if (oznitelikSeliVar(utf8))
        return {};
    const QByteArrayView govde = bildirimsiz(utf8);
    // All that stands before the body, as a view into the same bytes.
    const QByteArrayView bildirim(utf8.constData(), govde.data() - utf8.constData());
    bool eksik = false;
    const QByteArray xml = okunurYap(govde, bildirim, eksik);
    auto agac = satirSonlariyla(xml, hatayaKadar);
    if (agac)
        agac->eksik_ = eksik;
    return agac;
}

std::optional<XmlAgaci> XmlAgaci::satirSonlariyla(const QByteArray& xml, bool hatayaKadar)
{
    if (!xml.contains('\r'))
        return oku(xml, hatayaKadar);
    // A parser drops the CR of a line end, but the document's offsets count it. Read once as a blank and once
    // as a tab, it stood where the two readings differ.
    auto agac = oku(QByteArray(xml).replace('\r', ' '), hatayaKadar);
    const auto ikinci = oku(QByteArray(xml).replace('\r', '\t'), hatayaKadar);
    // Both readings must succeed with texts of equal length, or positions could not be compared.
    if (!agac || !ikinci || agac->metinler_.size() != ikinci->metinler_.size())
        return {};
    // "a\r\nb" was read with a blank and with a tab at index 1, so the carriage return goes back
    // there. Real blanks and tabs are alike in both readings and stay.
    for (qsizetype i = 0; i < agac->metinler_.size(); ++i) {
        if (agac->metinler_.at(i) != ikinci->metinler_.at(i))
            agac->metinler_[i] = u'\r';
    }
    return agac;
}

std::optional<XmlAgaci> XmlAgaci::oku(QByteArray xml, bool hatayaKadar)
{
    XmlAgaci agac;
    std::vector<AcikOge> acik;
    agac.metinler_.reserve(xml.size());
    QBuffer akis(&xml); // from a device the reader decodes piece by piece, which is faster
    akis.open(QIODevice::ReadOnly);
    QXmlStreamReader okuyucu(&akis);
    // Names keep their prefixes, and a prefix that was never declared is no error.
    okuyucu.setNamespaceProcessing(false);
    while (!okuyucu.atEnd()) {
        const auto tur = okuyucu.readNext();
        // The part in brackets can declare entities of its own, so a document that has one is
        // refused.
        if (tur == QXmlStreamReader::DTD && okuyucu.text().contains(u'['))
            return {};
        if (tur == QXmlStreamReader::StartElement) {
            if (acik.size() == enDerin || agac.dugumler_.size() == enCokOge)
                return {};
            // A child between two stretches of text leaves a blank: "a<b/>c" is read as "a c".
            if (!acik.empty() && !acik.back().hepsi.isEmpty())
                acik.back().hepsi += u' ';
            const auto ilkOznitelik = quint32(agac.oznitelikler_.size());
            const QXmlStreamAttributes oznitelikler = okuyucu.attributes();
            for (const QXmlStreamAttribute& o : oznitelikler)
                agac.oznitelikler_.push_back({agac.sakla(o.qualifiedName()), agac.sakla(o.value())});
            // The index is taken before the node is added and so is the one it will get. Its end
            // and text are filled in by kapat.
            acik.push_back({quint32(agac.dugumler_.size())});
            agac.dugumler_.push_back({adiTani(okuyucu.qualifiedName()), 0, ilkOznitelik,
                                      quint32(agac.oznitelikler_.size()),
                                      agac.sakla(okuyucu.qualifiedName())});
        } else if (tur == QXmlStreamReader::Characters && !acik.empty()) {
            acik.back().ekle(okuyucu);
        } else if (tur == QXmlStreamReader::EndElement) {
            agac.kapat(acik.back());
            acik.pop_back();
        }
    }
    // With hatayaKadar an error merely ends the reading, provided that at least one element was
    // opened before it.
    if ((okuyucu.hasError() && !hatayaKadar) || agac.dugumler_.empty())
        return {};
    // After such an error elements are still open; they end here, with the text gathered so far.
    for (const AcikOge& oge : acik)
        agac.kapat(oge);
    return agac;
}

} // namespace kovenar::uyap
