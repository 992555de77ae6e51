#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/SayiMetni.h"
#include "KovenarUyap/Udf/Emoji.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace kovenar::uyap {

namespace {

constexpr QChar gorselYeri = u'\u00B8';

bool xmleSigmaz(QChar c)
{
    return (c < u' ' && c != u'\t') || c == u'\uFFFE' || c == u'\uFFFF' || c == QChar::ParagraphSeparator;
}

// Turns the text around it where one reader shows it, and not in the next: an amount would be another.
bool yonCevirir(QChar c)
{
    return (c >= u'\u202A' && c <= u'\u202E') || (c >= u'\u2066' && c <= u'\u2069');
}

QString kacir(const QString& deger)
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

// The format's other readers know nothing above U+FFFF: emoji go, styled letters become plain ones.
QString genisKarakter(char32_t kod)
{
    if (emojiMi(kod))
        return {};
    const QString sade = QString::fromUcs4(&kod, 1).normalized(QString::NormalizationForm_KC);
    return std::any_of(sade.begin(), sade.end(), [](QChar c) { return c.isSurrogate(); }) ? u"\u25A1"_s
                                                                                          : sade;
}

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

// The runs to write, with their texts as the file holds them. Readers drop the line feeds at the end of a
// run, so a line break there goes to the start of the next run, and becomes a blank where no text follows.
QList<UdfRun> yazilacakRunlar(const QList<UdfRun>& runlar)
{
    QList<UdfRun> sonuc; // last run first
    for (auto r = runlar.rbegin(); r != runlar.rend(); ++r) {
        UdfRun run = *r;
        if (!run.gorsel) {
            run.metin = UdfXmlYazici::yazilan(run.metin);
            const qsizetype satirSonlari = sondakiSatirSonlari(run.metin);
            run.metin.chop(satirSonlari);
            run.metin.replace(QChar::LineSeparator, u'\n');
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

// Whole widths stay as they are; others become thousandths of the table.
QList<qint64> izgaraGenislikleri(QList<double> ham)
{
    const auto gecerli = [](double d) { return std::isfinite(d) && d > 0; };
    const auto adet = std::count_if(ham.begin(), ham.end(), gecerli);
    double ortalama = adet == 0 ? 1 : 0;
    for (const double d : std::as_const(ham))
        ortalama += gecerli(d) ? d / double(adet) : 0;
    std::replace_if(
        ham.begin(), ham.end(), [&](double d) { return !gecerli(d); }, ortalama);

    constexpr double enBuyukTam = 1e15;
    const bool tam =
        std::all_of(ham.begin(), ham.end(), [](double d) { return d < enBuyukTam && std::trunc(d) == d; });
    const double enBuyuk = *std::max_element(ham.begin(), ham.end());
    double toplam = 0; // in units of the widest column, which cannot overflow
    for (const double d : std::as_const(ham))
        toplam += d / enBuyuk;
    QList<qint64> sonuc;
    for (const double d : std::as_const(ham))
        sonuc.append(tam ? qint64(d) : std::max<qint64>(1, std::llround(d / enBuyuk / toplam * 1000)));
    return sonuc;
}

QString virgullu(const QList<qint64>& sayilar)
{
    QString sonuc;
    for (const qint64 s : sayilar)
        sonuc += (sonuc.isEmpty() ? ""_L1 : ","_L1) + QString::number(s);
    return sonuc;
}

qint64 kapsam(const UdfHucre& hucre)
{
    return std::max<qint64>(1, hucre.yatay);
}

qint64 satirKapsami(const QList<UdfHucre>& satir)
{
    return std::accumulate(satir.begin(), satir.end(), qint64(0),
                           [](qint64 toplam, const UdfHucre& h) { return toplam + kapsam(h); });
}

// Writes the elements one after the other and gathers the running text that they point into.
class Yazma
{
public:
    QString ogeler(const UdfBelge& belge)
    {
        bilgi("header"_L1, belge.ustBilgi, belge.ustBilgiOznitelik);
        const QList<UdfBlok> govde = belge.bloklar.isEmpty() ? UdfBelge::bos().bloklar : belge.bloklar;
        for (const UdfBlok& b : govde) {
            blok(b);
            xml_ += u'\n';
        }
        bilgi("footer"_L1, belge.altBilgi, belge.altBilgiOznitelik);
        return std::move(xml_);
    }
    QString kosanMetin() { return std::move(kosan_); }

private:
    void oznitelik(QLatin1StringView ad, QStringView deger)
    {
        xml_ += u' ';
        xml_ += ad;
        xml_ += "=\""_L1;
        xml_ += deger;
        xml_ += u'"';
    }
    void oznitelik(QLatin1StringView ad, double deger) { oznitelik(ad, UdfXmlYazici::sayi(deger)); }
    void sifirDegilse(QLatin1StringView ad, double deger)
    {
        if (deger != 0)
            oznitelik(ad, deger);
    }

    void bilgi(QLatin1StringView ad, const QList<UdfBlok>& icerik,
               const std::optional<QMap<QString, QString>>& oznitelikler)
    {
        if (!oznitelikler && icerik.isEmpty())
            return;
        xml_ += u'<' + ad;
        if (oznitelikler)
            for (const auto& [anahtar, deger] : oznitelikler->asKeyValueRange())
                if (oznitelikAdiMi(anahtar))
                    xml_ += u' ' + anahtar + "=\""_L1 + kacir(deger) + u'"';
        xml_ += u'>';
        bloklar(icerik);
        xml_ += "</"_L1 + ad + ">\n"_L1;
    }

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
        xml_ += "<paragraph"_L1;
        oznitelik("Alignment"_L1, QString::number(int(p.hizalama)));
        sifirDegilse("LineSpacing"_L1, p.satirAraligi);
        sifirDegilse("SpaceAbove"_L1, p.ustBosluk);
        sifirDegilse("SpaceBelow"_L1, p.altBosluk);
        sifirDegilse("LeftIndent"_L1, p.solGirinti);
        sifirDegilse("RightIndent"_L1, p.sagGirinti);
        sifirDegilse("FirstLineIndent"_L1, p.ilkSatirGirinti);
        sifirDegilse("Hanging"_L1, p.asiliGirinti);
        const bool ayni = !p.sekmeler.isEmpty() && ilkSekmeDuragi(p.sekmeler) == p.sekmeDurak;
        if (const QString sekmeler = ayni ? p.sekmeler : tekSekme(p.sekmeDurak); !sekmeler.isEmpty())
            oznitelik("TabSet"_L1, kacir(sekmeler));
        xml_ += u'>';
        const QList<UdfRun> runlar = yazilacakRunlar(p.runlar);
        for (qsizetype i = 0; i < runlar.size(); ++i)
            if (runlar[i].gorsel)
                gorsel(runlar[i]);
            else
                metin(runlar[i], i + 1 == runlar.size());
        if (runlar.isEmpty() || runlar.last().gorsel) {
            xml_ += "<content"_L1;
            yer(u"\n");
        }
        xml_ += "</paragraph>"_L1;
    }

    // Adds to the running text, says where, and ends the element.
    void yer(QStringView parca)
    {
        oznitelik("startOffset"_L1, QString::number(kosan_.size()));
        oznitelik("length"_L1, QString::number(parca.size()));
        xml_ += " />"_L1;
        kosan_ += parca;
    }

    void gorsel(const UdfRun& run)
    {
        xml_ += "<image"_L1;
        oznitelik("imageData"_L1, base64Yaz(*run.gorsel));
        if (run.gorselBoyut) {
            oznitelik("width"_L1, run.gorselBoyut->genislik);
            oznitelik("height"_L1, run.gorselBoyut->yukseklik);
        }
        yer(QStringView(&gorselYeri, 1));
    }

    void metin(const UdfRun& run, bool sonuncu)
    {
        xml_ += "<content"_L1;
        const auto acik = [this](QLatin1StringView ad, bool deger) {
            if (deger)
                oznitelik(ad, u"true");
        };
        acik("bold"_L1, run.kalin);
        acik("italic"_L1, run.italik);
        acik("underline"_L1, run.altiCizili);
        acik("superscript"_L1, run.ustSimge);
        acik("subscript"_L1, run.altSimge);
        acik("strikethrough"_L1, run.ustuCizili);
        oznitelik("family"_L1, kacir(run.aile.value_or(UdfRun::varsayilanAile)));
        oznitelik("size"_L1, run.punto.value_or(0) > 0 ? *run.punto : UdfRun::varsayilanPunto);
        if (const quint32 rgb = run.renk.value_or(0) & 0xFFFFFF)
            oznitelik("foreground"_L1, QString::number(qint32(0xFF000000 | rgb)));
        yer(sonuncu ? run.metin + u'\n' : run.metin);
    }

    void tablo(const UdfTablo& t)
    {
        const QList<QList<UdfHucre>> satirlar =
            t.satirlar.isEmpty() ? QList<QList<UdfHucre>>{{UdfHucre{}}} : t.satirlar;
        qint64 sutunSayisi = std::max<qint64>(1, t.sutunlar.size());
        for (const auto& satir : satirlar)
            sutunSayisi = std::max(sutunSayisi, satirKapsami(satir));
        QList<double> ham = t.sutunlar;
        while (ham.size() < sutunSayisi)
            ham.append(0);
        const QList<qint64> genislikler = izgaraGenislikleri(std::move(ham));

        xml_ += "<table"_L1;
        oznitelik("tableName"_L1, "Tablo"_L1 + QString::number(++tabloNo_));
        oznitelik("columnCount"_L1, QString::number(sutunSayisi));
        oznitelik("columnSpans"_L1, virgullu(genislikler));
        oznitelik("border"_L1, t.kenarlikli ? u"borderCell" : u"borderNone");
        xml_ += u'>';
        for (qsizetype i = 0; i < satirlar.size(); ++i)
            this->satir(satirlar[i], i, t.satirYukseklikleri.value(i), genislikler);
        xml_ += "</table>"_L1;
    }

    void satir(QList<UdfHucre> hucreler, qsizetype sira, double yukseklik, const QList<qint64>& genislikler)
    {
        if (const qint64 bos = genislikler.size() - satirKapsami(hucreler); bos > 0)
            hucreler.append({{}, bos});
        QList<qint64> hucreGenislikleri;
        bool genisHucreVar = false;
        auto sutun = genislikler.begin();
        for (const UdfHucre& h : std::as_const(hucreler)) {
            hucreGenislikleri.append(std::accumulate(sutun, sutun + kapsam(h), qint64(0)));
            sutun += kapsam(h);
            genisHucreVar = genisHucreVar || kapsam(h) > 1;
        }
        xml_ += "<row"_L1;
        oznitelik("rowName"_L1, "row"_L1 + QString::number(sira + 1));
        oznitelik("rowType"_L1, u"dataRow");
        if (yukseklik > 0)
            oznitelik("height"_L1, yukseklik);
        if (genisHucreVar)
            oznitelik("columnSpans"_L1, virgullu(hucreGenislikleri));
        xml_ += u'>';
        for (const UdfHucre& h : std::as_const(hucreler)) {
            xml_ += "<cell>"_L1;
            bloklar(h.bloklar);
            xml_ += "</cell>"_L1;
        }
        xml_ += "</row>"_L1;
    }

    QString xml_;
    QString kosan_;
    int tabloNo_ = 0;
};

constexpr QStringView bicemler =
    u"<styles><style name=\"default\" description=\"Geçerli\" family=\"Dialog\" size=\"12\" bold=\"false\" "
    "italic=\"false\" foreground=\"-13421773\" FONT_ATTRIBUTE_KEY=\"javax.swing.plaf.FontUIResource[family="
    "Dialog,name=Dialog,style=plain,size=12]\" /><style name=\"hvl-default\" family=\"Times New Roman\" "
    "size=\"12\" description=\"Gövde\" /></styles>\n";

QString sayfaOgesi(const UdfSayfa& s)
{
    using UdfXmlYazici::sayi;
    return u"<pageFormat mediaSizeName=\"%1\" leftMargin=\"%2\" rightMargin=\"%3\" topMargin=\"%4\" "
           "bottomMargin=\"%5\" paperOrientation=\"%6\" headerFOffset=\"%7\" footerFOffset=\"%8\" />"_s.arg(
               kacir(s.boyut), sayi(s.solKenar), sayi(s.sagKenar), sayi(s.ustKenar), sayi(s.altKenar),
               s.yatay ? u"2"_s : u"1"_s, sayi(s.ustBilgiOfset), sayi(s.altBilgiOfset));
}

} // namespace

namespace UdfXmlYazici {

QString yaz(const UdfBelge& belge)
{
    Yazma yazma;
    const QString ogeler = yazma.ogeler(belge);
    return cercevele(yazma.kosanMetin(), belge.sayfa, ogeler);
}

UdfBelge yazilan(UdfBelge belge)
{
    for (QList<UdfBlok>* bloklar : {&belge.ustBilgi, &belge.bloklar, &belge.altBilgi})
        yazilanlaDegistir(*bloklar);
    return belge;
}

QString yazilan(const QString& metin)
{
    const auto olagan = [](QChar c) { return !c.isSurrogate() && !xmleSigmaz(c) && !yonCevirir(c); };
    if (std::all_of(metin.begin(), metin.end(), olagan))
        return metin;
    QString sonuc;
    sonuc.reserve(metin.size());
    for (qsizetype i = 0; i < metin.size(); ++i) {
        const QChar c = metin[i];
        if (c.isHighSurrogate() && i + 1 < metin.size() && metin[i + 1].isLowSurrogate())
            sonuc += genisKarakter(QChar::surrogateToUcs4(c, metin[++i]));
        else if (c.isSurrogate())
            sonuc += QChar(QChar::ReplacementCharacter);
        else if (!yonCevirir(c))
            sonuc += xmleSigmaz(c) ? QChar(u' ') : c;
    }
    return sonuc;
}

QString cercevele(QString kosanMetin, const UdfSayfa& sayfa, const QString& ogeler)
{
    kosanMetin.replace("]]>"_L1, "]]]]><![CDATA[>"_L1);
    QString xml;
    xml.reserve(kosanMetin.size() + ogeler.size() + 2000);
    xml += "<?xml version=\"1.0\" encoding=\"UTF-8\" ?>\n<template format_id=\"1.8\">\n<content><![CDATA["_L1;
    xml += kosanMetin;
    xml += "]]></content>\n<properties>"_L1;
    xml += sayfaOgesi(sayfa);
    xml += "</properties>\n<elements resolver=\"hvl-default\">\n"_L1;
    xml += ogeler;
    xml += "</elements>\n"_L1;
    xml += bicemler;
    xml += "</template>\n"_L1;
    return xml;
}

QString denetimleriBosalt(QString metin)
{
    std::replace_if(
        metin.begin(), metin.end(), [](QChar c) { return xmleSigmaz(c) || c == QChar::LineSeparator; }, u' ');
    return metin;
}

QString sayi(double deger)
{
    return enKisaMetin(std::round(deger * 100) / 100 + 0.0);
}

} // namespace UdfXmlYazici

} // namespace kovenar::uyap
