#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/SayiOkuma.h"
#include "KovenarUyap/Udf/UdfListeleri.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"
#include "KovenarUyap/Udf/UdfTabloIzgarasi.h"
#include "KovenarUyap/Udf/UdfVerileri.h"
#include "KovenarUyap/Udf/XmlAgaci.h"

#include <algorithm>
#include <map>

namespace kovenar::uyap {

namespace {

constexpr quint32 varsayilanYazi = 0x333333;
constexpr qint64 enCokSutun = 1000;

// A small file can name the same long text in thousands of places. The model may grow to this many bytes.
constexpr qint64 bellekSiniri = 256 * 1024 * 1024;
// And to this many letters, with some for each paragraph and run: more could not even be shown as plain text.
constexpr qint64 harfSiniri = 8'000'000;
constexpr qint64 parcaHarfi = 20;
struct BellekAsildi
{};

std::optional<double> sayi(QStringView metin)
{
    return katiOndalik(kenarBosluksuz(metin));
}

std::optional<quint32> renk(QStringView metin)
{
    const auto deger = katiTamsayi(metin);
    const auto rgb = quint32(quint64(deger.value_or(0)) & 0xFFFFFF);
    return rgb == 0 || rgb == varsayilanYazi ? std::nullopt : std::optional(rgb);
}

QList<double> genislikListesi(QStringView metin)
{
    QList<double> sonuc;
    for (const QStringView parca : metin.tokenize(u',', Qt::SkipEmptyParts))
        if (const auto deger = sayi(parca); deger && *deger >= 0)
            sonuc.append(*deger);
    return sonuc;
}

UdfHizalama hizalama(QStringView kod)
{
    if (kod == "1"_L1)
        return UdfHizalama::orta;
    if (kod == "2"_L1)
        return UdfHizalama::sag;
    return kod == "3"_L1 ? UdfHizalama::ikiYana : UdfHizalama::sol;
}

// An element's attributes, with those of the styles that it names behind them.
struct Bicem
{
    std::optional<XmlDugumu> oge;
    std::optional<XmlDugumu> adli;
    const Bicem* cevre = nullptr;

    QStringView oznitelik(QStringView ad) const
    {
        for (const auto& kaynak : {oge, adli}) {
            if (const QStringView deger = kaynak ? kaynak->oznitelik(ad) : QStringView(); !deger.isNull())
                return deger;
        }
        return cevre ? cevre->oznitelik(ad) : QStringView();
    }
};

UdfRun runYap(QString metin, const Bicem& d)
{
    UdfRun run{.metin = std::move(metin)};
    const auto acik = [&d](QStringView ad) { return d.oznitelik(ad) == "true"_L1; };
    run.kalin = acik(u"bold");
    run.italik = acik(u"italic");
    run.altiCizili = acik(u"underline");
    run.ustuCizili = acik(u"strikethrough");
    run.ustSimge = acik(u"superscript");
    run.altSimge = acik(u"subscript");
    if (const auto punto = sayi(d.oznitelik(u"size")); punto != UdfRun::varsayilanPunto)
        run.punto = punto;
    if (const QStringView aile = d.oznitelik(u"family"); !aile.isEmpty() && aile != UdfRun::varsayilanAile)
        run.aile = aile.toString();
    run.renk = renk(d.oznitelik(u"foreground"));
    return run;
}

UdfSayfa sayfaOku(const XmlDugumu& kok)
{
    UdfSayfa s;
    const auto oge = kok.ilk(XmlAdi::pageFormat);
    if (!oge)
        return s;
    s.yatay = oge->oznitelik(u"paperOrientation") == "2"_L1;
    s.solKenar = sayi(oge->oznitelik(u"leftMargin")).value_or(s.solKenar);
    s.sagKenar = sayi(oge->oznitelik(u"rightMargin")).value_or(s.sagKenar);
    s.ustKenar = sayi(oge->oznitelik(u"topMargin")).value_or(s.ustKenar);
    s.altKenar = sayi(oge->oznitelik(u"bottomMargin")).value_or(s.altKenar);
    if (const QStringView boyut = oge->oznitelik(u"mediaSizeName"); !boyut.isEmpty())
        s.boyut = boyut.toString();
    s.ustBilgiOfset = sayi(oge->oznitelik(u"headerFOffset")).value_or(s.ustBilgiOfset);
    s.altBilgiOfset = sayi(oge->oznitelik(u"footerFOffset")).value_or(s.altBilgiOfset);
    return s;
}

// One reading. Lists are numbered on across header, body, cells and footer, in the order of the file.
class Okuma
{
public:
    explicit Okuma(const XmlDugumu& kok)
        : metin_(udfKosanMetni(kok).value_or(QString()))
        , veriler_(udfVerileri(kok))
    {
        for (const XmlDugumu d : kok.torunlar()) {
            if (d.ad() == XmlAdi::style)
                bicemler_.try_emplace(d.oznitelik(u"name"), d);
        }
        if (const auto ogeler = kok.ilk(XmlAdi::elements))
            temel_ = adliBicem(*ogeler, nullptr);
    }

    UdfBelge belge(const XmlDugumu& kok)
    {
        UdfBelge b;
        b.sayfa = sayfaOku(kok);
        if (const auto ogeler = kok.ilk(XmlAdi::elements))
            govde(*ogeler, b);
        else
            for (const XmlDugumu d : kok.torunlar())
                if (d.ad() == XmlAdi::paragraph)
                    b.bloklar.append(paragraf(d));
        if (b.bloklar.isEmpty())
            for (const QStringView satir : QStringView(metin_).tokenize(u'\n'))
                b.bloklar.append(duzParagraf(satir.toString().remove(u'\r')));
        return b;
    }

private:
    void harca(qint64 bayt)
    {
        kalanBellek_ -= bayt;
        if (kalanBellek_ < 0)
            throw BellekAsildi();
    }

    void harfHarca(qint64 harf)
    {
        kalanHarf_ -= harf + parcaHarfi;
        if (kalanHarf_ < 0)
            throw BellekAsildi();
    }

    // The style that the element names, in front of those that hold around it.
    Bicem adliBicem(const XmlDugumu& d, const Bicem* cevre) const
    {
        const QStringView ad = d.oznitelik(u"resolver");
        const auto bicem = ad.isEmpty() ? bicemler_.end() : bicemler_.find(ad);
        return {{}, bicem == bicemler_.end() ? std::nullopt : std::optional(bicem->second), cevre};
    }

    Bicem bicem(const XmlDugumu& d, const Bicem& cevre) const
    {
        return {d, adliBicem(d, nullptr).adli, &cevre};
    }

    void govde(const XmlDugumu& ogeler, UdfBelge& b)
    {
        for (const XmlDugumu d : ogeler.cocuklar()) {
            if (d.ad() == XmlAdi::header) {
                b.ustBilgi = bloklar(d);
                b.ustBilgiOznitelik = d.oznitelikler();
            } else if (d.ad() == XmlAdi::footer) {
                b.altBilgi = bloklar(d);
                b.altBilgiOznitelik = d.oznitelikler();
            } else {
                blokEkle(d, b.bloklar);
            }
        }
    }

    QList<UdfBlok> bloklar(const XmlDugumu& kap)
    {
        QList<UdfBlok> sonuc;
        for (const XmlDugumu d : kap.cocuklar())
            blokEkle(d, sonuc);
        return sonuc;
    }

    // Elements that are neither paragraph nor table are looked through.
    void blokEkle(const XmlDugumu& d, QList<UdfBlok>& hedef)
    {
        if (d.ad() == XmlAdi::paragraph)
            hedef.append(paragraf(d));
        else if (d.ad() == XmlAdi::table)
            hedef.append(tablo(d));
        else
            for (const XmlDugumu cocuk : d.cocuklar())
                blokEkle(cocuk, hedef);
    }

    UdfParagraf duzParagraf(const QString& metin)
    {
        harca(sizeof(UdfParagraf));
        UdfParagraf p;
        runEkle({.metin = metin}, p);
        return p;
    }

    UdfParagraf paragraf(const XmlDugumu& oge)
    {
        harca(sizeof(UdfParagraf));
        UdfParagraf p;
        const Bicem cevre = adliBicem(oge, &temel_);
        if (const auto onek = listeler_.onek(oge))
            runEkle(runYap(*onek, cevre), p);
        for (const XmlDugumu ic : oge.torunlar()) {
            harca(sizeof ic);
            const QStringView baslangic = ic.oznitelik(u"startOffset");
            if (baslangic.isNull())
                continue;
            if (auto run = ic.ad() == XmlAdi::image ? gorselRunu(ic) : metinRunu(ic, baslangic, cevre))
                runEkle(*std::move(run), p);
        }
        if (p.runlar.isEmpty())
            runEkle(runYap({}, cevre), p);
        const Bicem d = bicem(oge, temel_);
        p.hizalama = hizalama(d.oznitelik(u"Alignment"));
        p.solGirinti = sayi(d.oznitelik(u"LeftIndent")).value_or(0);
        p.sagGirinti = sayi(d.oznitelik(u"RightIndent")).value_or(0);
        p.ilkSatirGirinti = sayi(d.oznitelik(u"FirstLineIndent")).value_or(0);
        p.satirAraligi = sayi(d.oznitelik(u"LineSpacing")).value_or(0);
        p.ustBosluk = sayi(d.oznitelik(u"SpaceAbove")).value_or(0);
        p.altBosluk = sayi(d.oznitelik(u"SpaceBelow")).value_or(0);
        p.asiliGirinti = sayi(d.oznitelik(u"Hanging")).value_or(0);
        const QStringView sekmeler = d.oznitelik(u"TabSet");
        harca(sekmeler.size() * 2);
        p.sekmeDurak = ilkSekmeDuragi(sekmeler);
        const bool tekSolDurak = sekmeler.count(u':') == 2 && sekmeler.endsWith(u":0:0");
        if (!tekSolDurak)
            p.sekmeler = sekmeler.toString();
        return p;
    }

    void runEkle(UdfRun run, UdfParagraf& p)
    {
        harfHarca(run.metin.size());
        harca(qint64(sizeof(UdfRun)) + run.metin.size() * 2 + (run.aile ? run.aile->size() * 2 : 0) +
              (run.gorsel ? run.gorsel->size() : 0));
        p.runlar.append(std::move(run));
    }

    std::optional<UdfRun> gorselRunu(const XmlDugumu& d) const
    {
        QString kod = d.oznitelik(u"imageData").toString();
        kod.removeIf([](QChar c) { return c.isSpace(); });
        auto veri = base64Coz(kod);
        if (!veri)
            return {};
        UdfRun run{.gorsel = *std::move(veri)};
        const auto genislik = sayi(d.oznitelik(u"width"));
        const auto yukseklik = sayi(d.oznitelik(u"height"));
        if (genislik && yukseklik)
            run.gorselBoyut = UdfBoyut{*genislik, *yukseklik};
        return run;
    }

    std::optional<UdfRun> metinRunu(const XmlDugumu& d, QStringView baslangic, const Bicem& cevre)
    {
        QString metin = runMetni(d, katiTamsayi(baslangic).value_or(-1));
        if (metin.isEmpty())
            return {};
        return runYap(std::move(metin), bicem(d, cevre));
    }

    QString runMetni(const XmlDugumu& d, qint64 bas)
    {
        const qint64 boy = katiTamsayi(d.oznitelik(u"length")).value_or(0);
        if (boy <= 0 || bas < 0 || bas >= metin_.size())
            return {};
        QString metin = metin_.sliced(bas, std::min<qint64>(boy, metin_.size() - bas));
        // Also what is left out below has been copied.
        harca(metin.size());
        // An offset may stand inside a surrogate pair.
        if (metin.front().isLowSurrogate())
            metin.front() = QChar::ReplacementCharacter;
        if (metin.back().isHighSurrogate())
            metin.back() = QChar::ReplacementCharacter;
        if (d.ad() == XmlAdi::field)
            metin = udfAlanDegeri(d.oznitelik(u"fieldName").toString(), metin, veriler_);
        metin.replace("\r\n"_L1, "\n"_L1).replace(u'\r', u'\n');
        while (metin.endsWith(u'\n')) {
            harca(sizeof(UdfRun));
            metin.chop(1);
        }
        return metin.replace(u'\n', QChar::LineSeparator);
    }

    UdfTablo tablo(const XmlDugumu& d)
    {
        const qint64 sutunSayisi = katiTamsayi(d.oznitelik(u"columnCount")).value_or(0);
        UdfTabloIzgarasi izgara(genislikListesi(d.oznitelik(u"columnSpans")),
                                sutunSayisi > 0 && sutunSayisi <= enCokSutun ? sutunSayisi : 0);
        UdfTablo t;
        for (const XmlDugumu satir : d.cocuklar()) {
            if (satir.ad() != XmlAdi::row)
                continue;
            if (const auto yukseklik = sayi(satir.oznitelik(u"height")); yukseklik && *yukseklik > 0)
                t.satirYukseklikleri.insert(t.satirlar.size(), *yukseklik);
            t.satirlar.append(hucreler(satir));
            const auto kapsamlar =
                izgara.kapsamlar(t.satirlar.last().size(), genislikListesi(satir.oznitelik(u"columnSpans")));
            for (qsizetype i = 0; i < kapsamlar.size(); ++i)
                t.satirlar.last()[i].yatay = kapsamlar[i];
        }
        t.sutunlar = izgara.sutunlar();
        harca(qint64(sizeof(UdfTablo)) + t.sutunlar.size() * qint64(sizeof(double)));
        t.kenarlikli = d.oznitelik(u"border") != "borderNone"_L1;
        return t;
    }

    QList<UdfHucre> hucreler(const XmlDugumu& satir)
    {
        QList<UdfHucre> sonuc;
        for (const XmlDugumu d : satir.cocuklar()) {
            if (d.ad() != XmlAdi::cell)
                continue;
            UdfHucre hucre{.bloklar = bloklar(d)};
            if (hucre.bloklar.isEmpty())
                hucre.bloklar.append(duzParagraf({}));
            sonuc.append(std::move(hucre));
        }
        return sonuc;
    }

    const QString metin_;
    const UdfVerileri veriler_;
    std::map<QStringView, XmlDugumu> bicemler_;
    Bicem temel_;
    UdfListeleri listeler_;
    qint64 kalanBellek_ = bellekSiniri;
    qint64 kalanHarf_ = harfSiniri;
};

} // namespace

namespace UdfBelgeOkuyucu {

std::optional<UdfBelge> oku(const QString& xml)
{
    return oku(xml.toUtf8());
}

std::optional<UdfBelge> oku(const QByteArray& utf8)
{
    const auto agac = XmlAgaci::kur(utf8);
    if (!agac)
        return {};
    try {
        return Okuma(agac->kok()).belge(agac->kok());
    } catch (const BellekAsildi&) {
        return {};
    }
}

std::optional<UdfBelge> okuUdf(QByteArrayView udf)
{
    // Only images make a large document, and they don't shrink this much.
    constexpr qsizetype buyuk = 64 * 1024 * 1024, enCokOran = 20;
    const auto xml = udfIcerikXml(udf);
    const bool siser = xml && xml->size() > buyuk && xml->size() / enCokOran > udf.size();
    return xml && !siser ? oku(*xml) : std::nullopt;
}

} // namespace UdfBelgeOkuyucu

} // namespace kovenar::uyap
