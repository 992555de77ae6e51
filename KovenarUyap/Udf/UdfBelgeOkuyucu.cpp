/*
 * Turns the XML of a UDF file into the document model. The file keeps its text in one place, and
 * layout elements point into it by offset and length; the reader walks the layout, cuts out the
 * pieces and builds paragraphs, runs and tables from them. After reading a piece it asks how our
 * own writer would put it, and keeps the original attributes only where the two differ. Whatever
 * finds no place in the model is collected by name for the user. Memory and letter budgets are
 * charged along the way, and overrunning either gives up the whole document.
 */
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/SayiOkuma.h"
#include "KovenarUyap/Udf/UdfBicemler.h"
#include "KovenarUyap/Udf/UdfListeleri.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"
#include "KovenarUyap/Udf/UdfTabloIzgarasi.h"
#include "KovenarUyap/Udf/UdfTabloOgesi.h"
#include "KovenarUyap/Udf/UdfVerileri.h"
#include "KovenarUyap/Udf/XmlAgaci.h"

#include <QHash>

#include <algorithm>
#include <set>

namespace kovenar::uyap {

namespace {

// A `columnCount` above this is treated as if the file had named none.
constexpr qint64 enCokSutun = 1000;

// A small file can name the same long text in thousands of places. The model may grow to this many bytes.
constexpr qint64 bellekSiniri = 256 * 1024 * 1024;
// And to this many letters, with some for each paragraph and run: more could not even be shown as plain text.
constexpr qint64 harfSiniri = 8'000'000;
// Charged for each run on top of its letters, so that empty runs aren't free: 8,000,000 / 20
// allows 400,000 of them.
constexpr qint64 parcaHarfi = 20;
constexpr qint64 satirYuku = 1'000; // a table's row without its cells, with what is compared for it
// Thrown when a budget is overrun and caught in `oku`, so the caller gets no document instead of a
// shortened one.
struct BellekAsildi
{};

std::optional<double> sayi(QStringView metin)
{
    return katiOndalik(kenarBosluksuz(metin));
}

// Entries that are negative or no number are dropped and the later ones move up: "100,-5,50" gives
// 100 and 50. Zero stays.
QList<double> genislikListesi(QStringView metin)
{
    QList<double> sonuc;
    for (const QStringView parca : metin.tokenize(u',', Qt::SkipEmptyParts))
        if (const auto deger = sayi(parca); deger && *deger >= 0)
            sonuc.append(*deger);
    return sonuc;
}

UdfSayfa sayfaOku(const XmlDugumu& kok)
{
    const auto oge = kok.ilk(XmlAdi::pageFormat);
    if (!oge)
        return {};
    const UdfOznitelikler oznitelikler = oge->siraliOznitelikler();
    UdfSayfa s = UdfBicemler::sayfa(oznitelikler);
    // The attributes are compared in order as well, so a file that merely orders them differently
    // keeps its own list.
    if (UdfBicemler::yazilan(s) != oznitelikler)
        s.asil = oznitelikler;
    return s;
}

// Everything below the root but the text and its layout. What is missing is as in a document of our own.
UdfCerceve cerceveOku(const XmlDugumu& kok)
{
    // Starts as the frame of a new document; each part is replaced only when the file has
    // something to put there.
    UdfCerceve c;
    if (!kok.ozniteliksiz())
        c.kok = kok.siraliOznitelikler();
    if (const auto ogeler = kok.ilk(XmlAdi::elements))
        c.ogeler = ogeler->siraliOznitelikler();
    QList<UdfOznitelikler> bicemler;
    for (const XmlDugumu d : kok.torunlar())
        if (d.ad() == XmlAdi::style)
            bicemler.append(d.siraliOznitelikler());
    if (!bicemler.isEmpty())
        c.bicemler = bicemler;
    for (const XmlDugumu bolum : kok.cocuklar()) {
        const QString ad = bolum.hamAd().toString().toLower();
        if (ad == u"properties") {
            for (const XmlDugumu d : bolum.cocuklar())
                if (d.ad() != XmlAdi::pageFormat)
                    c.ozellikler += d.xml();
        } else if (bolum.ad() == XmlAdi::content) {
            // The first content element with attributes wins; later ones don't overwrite it.
            c.metin = c.metin.isEmpty() ? bolum.siraliOznitelikler({u"startOffset"}) : c.metin;
        } else if (bolum.ad() != XmlAdi::elements && ad != u"styles") {
            c.bolumler += bolum.xml() + u'\n';
        }
    }
    return c;
}

// One reading. Lists are numbered on across header, body, cells and footer, in the order of the file.
class Okuma
{
public:
    explicit Okuma(const XmlDugumu& kok)
        : metin_(udfKosanMetni(kok).value_or(QString()))
        , alinan_(metin_.size())
        , veriler_(udfVerileri(kok))
        , cerceve_(cerceveOku(kok))
        , bicemler_(cerceve_)
    {}

    // Good for one call: the budgets, list numbers, table numbers and losses gathered here are
    // never reset.
    UdfBelge belge(const XmlDugumu& kok)
    {
        UdfBelge b{.sayfa = sayfaOku(kok), .cerceve = cerceve_};
        ikincilereBak(kok);
        if (const auto ogeler = kok.ilk(XmlAdi::elements))
            govde(*ogeler, b);
        else
            for (const XmlDugumu d : kok.torunlar())
                if (d.ad() == XmlAdi::paragraph)
                    b.bloklar.append(paragraf(d));
        // This also holds for an empty list. A layout that yields nothing but placeholders is
        // given up for the plain text, one paragraph a line: "a\r\nb" becomes "a" and "b". All of
        // the text is then shown, so there is no need to look for leftovers.
        if (std::ranges::all_of(b.bloklar, araMi)) {
            b.bloklar.clear();
            for (const QStringView satir : QStringView(metin_).tokenize(u'\n'))
                b.bloklar.append(duzParagraf(satir.toString().remove(u'\r')));
        } else if (metinArtti()) {
            yitenler_.insert(u"metnin bir bölümü"_s);
        }
        // The set has already merged repeated losses, so ten lost fields are named once.
        b.yitenler = QStringList(yitenler_.begin(), yitenler_.end());
        return b;
    }

private:
    // An estimate, never paid back. It is also charged for nodes and letters merely passed over,
    // which bounds the work on elements that are visited repeatedly. Reaching exactly zero is
    // still allowed.
    void harca(qint64 bayt)
    {
        kalanBellek_ -= bayt;
        if (kalanBellek_ < 0)
            throw BellekAsildi();
    }

    // A run of 5 letters costs 25.
    void harfHarca(qint64 harf)
    {
        kalanHarf_ -= harf + parcaHarfi;
        if (kalanHarf_ < 0)
            throw BellekAsildi();
    }

    // There is one text, and one layout of it.
    void ikincilereBak(const XmlDugumu& kok)
    {
        std::set<XmlAdi> gorulen;
        for (const XmlDugumu bolum : kok.cocuklar())
            if (const XmlAdi ad = bolum.ad(); ad == XmlAdi::content || ad == XmlAdi::elements)
                if (!gorulen.insert(ad).second)
                    yitti(bolum);
    }

    // What no element points at isn't shown.
    bool metinArtti() const
    {
        // Blanks and punctuation that nothing points at are not counted as a loss.
        for (qsizetype i = 0; i < metin_.size(); ++i)
            if (!alinan_[size_t(i)] && metin_[i].isLetterOrNumber())
                return true;
        return false;
    }

    void govde(const XmlDugumu& ogeler, UdfBelge& b)
    {
        kendiMetnineBak(ogeler);
        for (const XmlDugumu d : ogeler.cocuklar()) {
            if (d.ad() == XmlAdi::header) {
                // The optional attributes double as the mark that a header was seen, so they are
                // set even when the element has none. A second header replaces the first in the
                // model, and the loss is reported.
                if (b.ustBilgiOznitelik)
                    yitti(d);
                b.ustBilgi = bloklar(d);
                b.ustBilgiOznitelik = d.oznitelikler();
            } else if (d.ad() == XmlAdi::footer) {
                if (b.altBilgiOznitelik)
                    yitti(d);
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
        kendiMetnineBak(kap);
        for (const XmlDugumu d : kap.cocuklar())
            blokEkle(d, sonuc);
        return sonuc;
    }

    // Elements that are neither paragraph nor table are looked through, unless they hold no text.
    void blokEkle(const XmlDugumu& d, QList<UdfBlok>& hedef)
    {
        if (d.ad() == XmlAdi::paragraph)
            hedef.append(paragraf(d));
        else if (d.ad() == XmlAdi::table)
            hedef.append(tablo(d));
        else if (auto ara = metinsizOge(d))
            hedef.append(UdfParagraf{.runlar = {UdfRun{}}, .ara = std::move(ara)});
        else
            icineBak(d, hedef);
    }

    // Gives the element as a placeholder when neither it nor anything below it is a table, image
    // or field and the text it spans has no letter or digit; otherwise nothing, and the caller
    // looks inside. The span needn't be marked in `alinan_`, since `metinArtti` asks for letters
    // and digits alone.
    std::optional<UdfAra> metinsizOge(const XmlDugumu& d)
    {
        const auto gorunur = [](XmlAdi ad) {
            return ad == XmlAdi::table || ad == XmlAdi::image || ad == XmlAdi::field;
        };
        const qint64 boy = metin_.size();
        // An empty span to begin with: if no offset is valid, the slice below starts at the end of
        // the text and has length 0.
        qint64 bas = boy, son = 0;
        const auto kapsa = [&](const XmlDugumu& oge) {
            harca(sizeof oge);
            const qint64 ilk = katiTamsayi(oge.oznitelik(u"startOffset")).value_or(-1);
            if (ilk < 0 || ilk >= boy)
                return;
            const qint64 uzunluk = katiTamsayi(oge.oznitelik(u"length")).value_or(0);
            bas = std::min(bas, ilk);
            // The length is clamped before it is added, so a huge one can neither overflow nor
            // reach past the text.
            son = std::max(son, ilk + std::clamp<qint64>(uzunluk, 0, boy - ilk));
        };
        if (gorunur(d.ad()))
            return {};
        kapsa(d);
        for (const XmlDugumu oge : d.torunlar()) {
            if (gorunur(oge.ad()))
                return {};
            kapsa(oge);
        }
        // The span includes gaps between the elements. Pieces at 10 with length 1 and at 14 with
        // length 2 give the six characters from 10 to 16.
        const QStringView metin = QStringView(metin_).sliced(bas, std::max<qint64>(0, son - bas));
        harca(metin.size());
        if (std::ranges::any_of(metin, [](QChar c) { return c.isLetterOrNumber(); }))
            return {};
        // Offsets are moved to count from the start of the slice: with `bas` 10, the offsets 10
        // and 14 become 0 and 4.
        UdfAra ara{ofsetleriKaydir(d.xml(), -bas), metin.toString()};
        harca(qint64(sizeof(UdfParagraf)) + (ara.xml.size() + ara.metin.size()) * 2);
        return ara;
    }

    void icineBak(const XmlDugumu& d, QList<UdfBlok>& hedef)
    {
        // The wrapper itself is reported as lost although its paragraphs and tables are kept.
        yitti(d);
        for (const XmlDugumu cocuk : d.cocuklar())
            blokEkle(cocuk, hedef);
    }

    void yitti(const XmlDugumu& d)
    {
        static const QHash<QString, QString> adlar{{u"page-break"_s, u"sayfa sonu"_s},
                                                   {u"header"_s, u"ikinci üst bilgi"_s},
                                                   {u"footer"_s, u"ikinci alt bilgi"_s},
                                                   {u"image"_s, u"okunamayan görsel"_s},
                                                   {u"field"_s, u"boş alan"_s}};
        const QString ad = d.hamAd().toString();
        yitenler_.insert(adlar.value(ad.toLower(), u"“%1” ögesi"_s.arg(ad)));
    }

    // The text stands in one place, and elements only point into it.
    void kendiMetnineBak(const XmlDugumu& d)
    {
        if (std::ranges::any_of(d.metin(), [](QChar c) { return c.isLetterOrNumber(); }))
            yitti(d);
    }

    UdfParagraf duzParagraf(const QString& metin)
    {
        harca(sizeof(UdfParagraf));
        UdfParagraf p;
        runEkle({.metin = metin}, p);
        return p;
    }

    // Builds the paragraph from its own attributes, then a list prefix, then one run for each
    // descendant that yields text or an image. There is at least one run in the result, which
    // later code may count on.
    UdfParagraf paragraf(const XmlDugumu& oge)
    {
        const UdfOznitelikler oznitelikler = oge.siraliOznitelikler();
        harca(qint64(sizeof(UdfParagraf)) + boy(oznitelikler));
        kendiMetnineBak(oge);
        UdfParagraf p = bicemler_.paragraf(oznitelikler);
        if (bicemler_.yazilan(p) != oznitelikler)
            p.asil = oznitelikler;
        // The prefix is asked for once per paragraph and in file order, because the numbering
        // moves on with it. It becomes ordinary text in a run of its own.
        if (const auto onek = listeler_.onek(oznitelikler)) {
            UdfRun run = bicemler_.run({}, oznitelikler);
            run.metin = *onek;
            runEkle(run, p);
        }
        for (const XmlDugumu ic : oge.torunlar()) {
            harca(sizeof ic);
            kendiMetnineBak(ic);
            // Without an offset the element points at no text, so there is nothing to make a run
            // of.
            if (ic.oznitelik(u"startOffset").isNull())
                yitti(ic);
            else if (auto run = ic.ad() == XmlAdi::image ? gorselRunu(ic) : metinRunu(ic, oznitelikler, p))
                runEkle(*std::move(run), p);
        }
        // An empty paragraph takes the formatting of its line end, if `metinRunu` has left one, so
        // that what is typed there looks as the file meant it.
        if (p.runlar.isEmpty()) {
            UdfRun bos = bicemler_.run(p.satirSonu.value_or(UdfOznitelikler()), oznitelikler);
            if (p.satirSonu)
                bos.asil = UdfOge{u"content"_s, *p.satirSonu};
            runEkle(std::move(bos), p);
        }
        return p;
    }

    // Characters count two bytes each, as QString stores UTF-16: the pair "size" and "12" adds 12
    // to the size of the pair itself.
    static qint64 boy(const UdfOznitelikler& oznitelikler)
    {
        qint64 toplam = 0;
        for (const auto& [ad, deger] : oznitelikler)
            toplam += qint64(sizeof(UdfOznitelikler::value_type)) + 2 * (ad.size() + deger.size());
        return toplam;
    }

    // Both budgets are charged before the append, so an overrun throws before the paragraph grows.
    void runEkle(UdfRun run, UdfParagraf& p)
    {
        harfHarca(run.metin.size());
        harca(qint64(sizeof(UdfRun)) + run.metin.size() * 2 + (run.aile ? run.aile->size() * 2 : 0) +
              (run.gorsel ? run.gorsel->size() : 0));
        p.runlar.append(std::move(run));
    }

    std::optional<UdfRun> gorselRunu(const XmlDugumu& d)
    {
        QString kod = d.oznitelik(u"imageData").toString();
        // Base64 text in XML may be wrapped over several lines, so blanks are taken out before
        // decoding.
        kod.removeIf([](QChar c) { return c.isSpace(); });
        auto veri = base64Coz(kod);
        if (!veri) {
            yitti(d);
            return {};
        }
        // Called for its side effects: it charges the budget and marks the image's place in the
        // text as used.
        kosanParca(d);
        UdfRun run{.gorsel = *std::move(veri)};
        const auto genislik = sayi(d.oznitelik(u"width"));
        const auto yukseklik = sayi(d.oznitelik(u"height"));
        // One measure alone is ignored, and the run then has no size of its own.
        if (genislik && yukseklik)
            run.gorselBoyut = UdfBoyut{*genislik, *yukseklik};
        asliniSakla(run, {u"image"_s, d.siraliOznitelikler({u"startOffset", u"length", u"imageData"})}, {});
        return run;
    }

    std::optional<UdfRun> metinRunu(const XmlDugumu& d, const UdfOznitelikler& paragraf, UdfParagraf& p)
    {
        UdfOge oge{d.ad() == XmlAdi::content ? u"content"_s : d.hamAd().toString(),
                   d.siraliOznitelikler({u"startOffset", u"length"})};
        QString metin = runMetni(d);
        // What remains empty was often just the line end: a content element over "\n" gives no
        // run, but its attributes are kept for the paragraph. Other elements are reported as lost.
        if (metin.isEmpty()) {
            if (d.ad() != XmlAdi::content)
                yitti(d);
            else if (!oge.oznitelikler.isEmpty())
                p.satirSonu = oge.oznitelikler;
            return {};
        }
        UdfRun run = bicemler_.run(oge.oznitelikler, paragraf);
        // Must precede the move below, which takes the text out of `metin`.
        if (d.ad() != XmlAdi::content)
            oge.metin = metin;
        run.metin = std::move(metin);
        asliniSakla(run, std::move(oge), paragraf);
        return run;
    }

    // Call this once the run is complete, since the comparison writes the run out again. The
    // original is kept when the element has another name than the usual one or other attributes
    // than we would write.
    void asliniSakla(UdfRun& run, UdfOge oge, const UdfOznitelikler& paragraf)
    {
        harca(boy(oge.oznitelikler));
        const QString olagan = run.gorsel ? u"image"_s : u"content"_s;
        if (oge.ad != olagan || bicemler_.yazilan(run, paragraf) != oge.oznitelikler)
            run.asil = std::move(oge);
    }

    // The piece of text an element points at, cut off at the end: in a text of 10, offset 8 with
    // length 5 gives 2 characters. A missing or bad offset or length gives an empty view. The view
    // points into `metin_` and is valid only as long as this object.
    QStringView kosanParca(const XmlDugumu& d)
    {
        const qint64 bas = katiTamsayi(d.oznitelik(u"startOffset")).value_or(-1);
        const qint64 boy = katiTamsayi(d.oznitelik(u"length")).value_or(0);
        if (boy <= 0 || bas < 0 || bas >= metin_.size())
            return {};
        const QStringView parca = QStringView(metin_).sliced(bas, std::min<qint64>(boy, metin_.size() - bas));
        // Also what is left out of it later has been gone through.
        harca(parca.size());
        std::fill_n(alinan_.begin() + bas, parca.size(), true);
        return parca;
    }

    QString runMetni(const XmlDugumu& d)
    {
        QString metin = kosanParca(d).toString();
        if (metin.isEmpty())
            return {};
        // An offset may stand inside a surrogate pair.
        if (metin.front().isLowSurrogate())
            metin.front() = QChar::ReplacementCharacter;
        if (metin.back().isHighSurrogate())
            metin.back() = QChar::ReplacementCharacter;
        if (d.ad() == XmlAdi::field) {
            // The field's value is put in before line ends are treated, so breaks within it are
            // handled like those of the text.
            metin = udfAlanDegeri(d.oznitelik(u"fieldName").toString(), metin, veriler_);
            if (metin.isEmpty())
                yitti(d);
        }
        if (std::ranges::any_of(metin, [](QChar c) { return c.isSurrogate(); }))
            yitenler_.insert(u"emoji"_s);
        if (metin.contains(u'\r'))
            metin.replace("\r\n"_L1, "\n"_L1).replace(u'\r', u'\n');
        // Line ends at the back belong to the paragraph, not the run; inner ones become line
        // separators. "a\nb\n" ends up as "a", U+2028, "b".
        while (metin.endsWith(u'\n')) {
            harca(sizeof(UdfRun));
            metin.chop(1);
        }
        return metin.replace(u'\n', QChar::LineSeparator);
    }

    UdfTablo tablo(const XmlDugumu& d)
    {
        // Taken before the cells are read, so an outer table has a lower number than the tables
        // nested in it.
        const int sira = ++tabloNo_;
        const qint64 sutunSayisi = katiTamsayi(d.oznitelik(u"columnCount")).value_or(0);
        UdfTabloIzgarasi izgara(genislikListesi(d.oznitelik(u"columnSpans")),
                                sutunSayisi > 0 && sutunSayisi <= enCokSutun ? sutunSayisi : 0);
        UdfTablo t;
        kendiMetnineBak(d);
        for (const XmlDugumu satir : d.cocuklar()) {
            if (satir.ad() != XmlAdi::row) {
                yitti(satir);
                continue;
            }
            // The row isn't appended yet, so the current size is the index it is about to get.
            if (const auto yukseklik = sayi(satir.oznitelik(u"height")); yukseklik && *yukseklik > 0)
                t.satirYukseklikleri.insert(t.satirlar.size(), *yukseklik);
            harca(satirYuku);
            t.satirlar.append(hucreler(satir));
            const auto kapsamlar =
                izgara.kapsamlar(t.satirlar.last().size(), genislikListesi(satir.oznitelik(u"columnSpans")));
            for (qsizetype i = 0; i < kapsamlar.size(); ++i)
                t.satirlar.last()[i].yatay = kapsamlar[i];
        }
        t.sutunlar = izgara.sutunlar();
        harca(qint64(sizeof(UdfTablo)) + t.sutunlar.size() * qint64(sizeof(double)));
        // Any other value, or none at all, means borders.
        t.kenarlikli = d.oznitelik(u"border") != "borderNone"_L1;
        UdfTabloOgesi oge = tabloOgesi(d);
        harca(boy(oge));
        // Computed from the finished table, so it has to wait until the rows have their cell
        // widths.
        oge.kapsamlar = hucreKapsamlari(t);
        // Qualified because the member function of the same name would hide the free one.
        if (uyap::tabloOgesi(t, sira) != oge)
            t.asil = std::move(oge);
        return t;
    }

    // Skips the same foreign elements as `tablo` and `hucreler` do, so row and cell indexes here
    // match those of the model.
    static UdfTabloOgesi tabloOgesi(const XmlDugumu& tablo)
    {
        UdfTabloOgesi oge{.tablo = tablo.siraliOznitelikler()};
        for (const XmlDugumu satir : tablo.cocuklar()) {
            if (satir.ad() != XmlAdi::row)
                continue;
            oge.satirlar.append(satir.siraliOznitelikler());
            oge.hucreler.emplace_back();
            for (const XmlDugumu hucre : satir.cocuklar())
                if (hucre.ad() == XmlAdi::cell)
                    oge.hucreler.last().append(hucre.siraliOznitelikler());
        }
        return oge;
    }

    static qint64 boy(const UdfTabloOgesi& oge)
    {
        qint64 toplam = boy(oge.tablo);
        for (const auto& satir : oge.satirlar)
            toplam += boy(satir);
        for (const auto& satir : oge.hucreler)
            for (const auto& hucre : satir)
                toplam += boy(hucre);
        return toplam;
    }

    QList<UdfHucre> hucreler(const XmlDugumu& satir)
    {
        QList<UdfHucre> sonuc;
        kendiMetnineBak(satir);
        for (const XmlDugumu d : satir.cocuklar()) {
            if (d.ad() != XmlAdi::cell) {
                yitti(d);
                continue;
            }
            UdfHucre hucre{.bloklar = bloklar(d)};
            // A cell has at least one block, even when the file's cell is empty.
            if (hucre.bloklar.isEmpty())
                hucre.bloklar.append(duzParagraf({}));
            sonuc.append(std::move(hucre));
        }
        return sonuc;
    }

    // The order of these members matters: `alinan_` takes its size from `metin_`, and `bicemler_`
    // is built from `cerceve_`.
    const QString metin_;
    // One flag for each UTF-16 unit of `metin_`, set by `kosanParca` and read at the end by
    // `metinArtti`.
    std::vector<bool> alinan_;
    const UdfVerileri veriler_;
    const UdfCerceve cerceve_;
    const UdfBicemler bicemler_;
    UdfListeleri listeler_;
    int tabloNo_ = 0;
    std::set<QString> yitenler_;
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
    // No document comes back when the tree can't be built, just as when a budget is overrun.
    const auto agac = XmlAgaci::kur(utf8);
    if (!agac)
        return {};
    try {
        UdfBelge belge = Okuma(agac->kok()).belge(agac->kok());
        if (agac->eksikMi())
            belge.yitenler.append(u"okunamayan harfler"_s);
        return belge;
    } catch (const BellekAsildi&) {
        return {};
    }
}

std::optional<UdfBelge> okuUdf(QByteArrayView udf)
{
    // Only images make a large document, and they don't shrink this much.
    constexpr qsizetype buyuk = 64 * 1024 * 1024, enCokOran = 20;
    const auto xml = udfIcerikXml(udf);
    // Both conditions must hold: 100 MiB of XML from a 4 MiB file is refused, as 100 / 20 = 5
    // exceeds 4, while from a 6 MiB file it is read. Up to 64 MiB the ratio doesn't matter.
    const bool siser = xml && xml->size() > buyuk && xml->size() / enCokOran > udf.size();
    return xml && !siser ? oku(*xml) : std::nullopt;
}

} // namespace UdfBelgeOkuyucu

} // namespace kovenar::uyap
