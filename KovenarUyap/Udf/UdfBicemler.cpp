/*
 * Turns the attribute lists of a UDF document into paragraph, run and page values under the
 * document's styles, and turns such values back into attributes. Reading builds a chain of
 * attribute lists, the nearest first, and takes the first one that has the name asked for. Writing
 * starts from the attributes an element came with, or from fresh ones, reads them back through the
 * same reading path and corrects only what comes out different. That loop keeps attributes the
 * model doesn't know and makes up for values a style would otherwise supply. Both directions go
 * through caches keyed by their whole input, over a frame that stays constant.
 */
#include "KovenarUyap/Udf/UdfBicemler.h"

#include "KovenarTemel/Metin/DesenDegisimi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/SayiOkuma.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar::uyap {

namespace {

constexpr quint32 varsayilanYazi = 0x333333;
constexpr qsizetype enUzunZincir = 16; // styles may name one another in a circle

std::optional<double> sayi(QStringView metin)
{
    return katiOndalik(kenarBosluksuz(metin));
}

// Only the low 24 bits count: -65536 is 0xFFFF0000 and gives 0xFF0000. Black, 0x333333 and
// unreadable text all give no colour, so these compare equal later on.
std::optional<quint32> renk(QStringView metin)
{
    const auto deger = katiTamsayi(metin);
    const auto rgb = quint32(quint64(deger.value_or(0)) & 0xFFFFFF);
    return rgb == 0 || rgb == varsayilanYazi ? std::nullopt : std::optional(rgb);
}

// The inverse of renk, as a signed number with the top byte set. No colour becomes -16777216,
// which renk reads as no colour again.
QString renkMetni(std::optional<quint32> renk)
{
    return QString::number(qint32(0xFF000000 | (renk.value_or(0) & 0xFFFFFF)));
}

QString puntoMetni(std::optional<double> punto)
{
    return UdfXmlYazici::sayi(punto.value_or(0) > 0 ? *punto : UdfRun::varsayilanPunto);
}

// Any other code, a missing one included, means left. The writers put out the enum's own number,
// so the enum values must agree with these codes.
UdfHizalama hizalama(QStringView kod)
{
    if (kod == "1"_L1)
        return UdfHizalama::orta;
    if (kod == "2"_L1)
        return UdfHizalama::sag;
    return kod == "3"_L1 ? UdfHizalama::ikiYana : UdfHizalama::sol;
}

constexpr std::pair<QStringView, bool UdfRun::*> bayraklar[] = {
    {u"bold", &UdfRun::kalin},           {u"italic", &UdfRun::italik},
    {u"underline", &UdfRun::altiCizili}, {u"superscript", &UdfRun::ustSimge},
    {u"subscript", &UdfRun::altSimge},   {u"strikethrough", &UdfRun::ustuCizili}};

constexpr std::pair<QStringView, double UdfParagraf::*> uzunluklar[] = {
    {u"LineSpacing", &UdfParagraf::satirAraligi}, {u"SpaceAbove", &UdfParagraf::ustBosluk},
    {u"SpaceBelow", &UdfParagraf::altBosluk},     {u"LeftIndent", &UdfParagraf::solGirinti},
    {u"RightIndent", &UdfParagraf::sagGirinti},   {u"FirstLineIndent", &UdfParagraf::ilkSatirGirinti}};

// The order matters here: yazilan for a page puts the orientation at a fixed place among these
// entries.
constexpr std::pair<QStringView, double UdfSayfa::*> kenarlar[] = {
    {u"leftMargin", &UdfSayfa::solKenar},         {u"rightMargin", &UdfSayfa::sagKenar},
    {u"topMargin", &UdfSayfa::ustKenar},          {u"bottomMargin", &UdfSayfa::altKenar},
    {u"headerFOffset", &UdfSayfa::ustBilgiOfset}, {u"footerFOffset", &UdfSayfa::altBilgiOfset}};

bool paragrafindir(QStringView ad)
{
    return ad == u"Alignment" || ad == u"TabSet" || std::ranges::find(uzunluklar, ad, [](const auto& alan) {
                                                        return alan.first;
                                                    }) != std::end(uzunluklar);
}

// "TabSet" as the file has it, unless a stop was set here since.
QString sekmeMetni(const UdfParagraf& p)
{
    const bool ayni = !p.sekmeler.isEmpty() && ilkSekmeDuragi(p.sekmeler) == p.sekmeDurak;
    return ayni ? p.sekmeler : tekSekme(p.sekmeDurak);
}

// Leaves out lengths of 0, because a missing length reads as 0 unless a style sets it; paragrafYaz
// adds the 0 in that case.
UdfOznitelikler yenisi(const UdfParagraf& p)
{
    UdfOznitelikler sonuc{{u"Alignment"_s, QString::number(int(p.hizalama))}};
    for (const auto& [ad, alan] : uzunluklar)
        if (p.*alan != 0)
            sonuc.append({ad.toString(), UdfXmlYazici::sayi(p.*alan)});
    if (const QString sekmeler = sekmeMetni(p); !sekmeler.isEmpty())
        sonuc.append({u"TabSet"_s, sekmeler});
    return sonuc;
}

UdfOznitelikler yenisi(const UdfRun& run)
{
    UdfOznitelikler sonuc;
    if (run.gorsel) {
        // An image carries no text formatting, only its size, and without a size no attributes at
        // all.
        if (run.gorselBoyut)
            sonuc = {{u"width"_s, UdfXmlYazici::sayi(run.gorselBoyut->genislik)},
                     {u"height"_s, UdfXmlYazici::sayi(run.gorselBoyut->yukseklik)}};
        return sonuc;
    }
    for (const auto& [ad, alan] : bayraklar)
        if (run.*alan)
            sonuc.append({ad.toString(), u"true"_s});
    sonuc.append({u"family"_s, run.aile.value_or(UdfRun::varsayilanAile)});
    sonuc.append({u"size"_s, puntoMetni(run.punto)});
    if (run.renk.value_or(0) & 0xFFFFFF)
        sonuc.append({u"foreground"_s, renkMetni(run.renk)});
    return sonuc;
}

} // namespace

// The first entry of the name wins. The view points into the list, which must outlive it.
QStringView oznitelikDegeri(const UdfOznitelikler& oznitelikler, QStringView ad)
{
    for (const auto& [anahtar, deger] : oznitelikler)
        if (anahtar == ad)
            return deger.isNull() ? QStringView(u"") : QStringView(deger);
    return {};
}

// With a fark of 5, startOffset="12" becomes startOffset="17". The blank in the pattern keeps
// longer attribute names that merely end in startOffset from matching.
QString ofsetleriKaydir(const QString& xml, qint64 fark)
{
    static const QRegularExpression ofset(u"(?<= startOffset=\")[0-9]+"_s);
    return eslesmeleriDegistir(xml, ofset, [fark](const auto& sayi) {
        return QString::number(sayi.captured().toLongLong() + fark);
    });
}

// Replaces a value in its place, so the order of the attributes stays; a new name goes to the end.
void oznitelikAta(UdfOznitelikler& oznitelikler, QStringView ad, const QString& deger)
{
    const auto yer = std::ranges::find(oznitelikler, ad, &UdfOznitelikler::value_type::first);
    if (yer == oznitelikler.end())
        oznitelikler.append({ad.toString(), deger});
    else
        yer->second = deger;
}

UdfBicemler::UdfBicemler(const UdfCerceve& cerceve)
    : cerceve_(cerceve)
{
    // The first of several styles with one name wins. The pointers lead into cerceve_, the
    // object's own constant copy, and not into the caller's argument. A style without a name lands
    // under the empty key, which adliyiEkle never looks up.
    for (const UdfOznitelikler& bicem : cerceve_.bicemler)
        if (const QString ad = oznitelikDegeri(bicem, u"name").toString(); !adlilar_.contains(ad))
            adlilar_.insert(ad, &bicem);
}

// Appends the styles that oge leads to through "resolver", but not oge itself. It stops at an
// empty or unknown name. In a circle the same styles come up again until the limit; the repeats
// change no answer, because the nearest value counts.
void UdfBicemler::adliyiEkle(Zincir& zincir, const UdfOznitelikler& oge) const
{
    const UdfOznitelikler* adli = &oge;
    for (qsizetype i = 0; i < enUzunZincir; ++i) {
        const QStringView ad = oznitelikDegeri(*adli, u"resolver");
        adli = ad.isEmpty() ? nullptr : adlilar_.value(ad.toString());
        if (!adli)
            return;
        zincir.append(adli);
    }
}

namespace {

// The nearest value of an attribute.
template <class Zincir>
auto arayan(const Zincir& zincir)
{
    // Holds the chain by reference, so the chain must outlive the lambda. An attribute that is
    // present but empty ends the search and hides a style's value.
    return [&zincir](QStringView ad) {
        for (const UdfOznitelikler* halka : zincir)
            if (const QStringView deger = oznitelikDegeri(*halka, ad); !deger.isNull())
                return deger;
        return QStringView();
    };
}

} // namespace

UdfParagraf UdfBicemler::paragraf(const UdfOznitelikler& oge) const
{
    return paragraflar_.al(oge, [this](const auto& soru) { return paragrafOku(soru); });
}

UdfRun UdfBicemler::run(const UdfOznitelikler& oge, const UdfOznitelikler& paragraf) const
{
    return runlar_.al({oge, paragraf}, [this](const auto& soru) { return runOku(soru.first, soru.second); });
}

UdfOznitelikler UdfBicemler::yazilan(const UdfParagraf& p) const
{
    // The runs play no part in paragraph attributes; without them, paragraphs that differ only in
    // their text ask the cache the same question.
    UdfParagraf kalip = p;
    kalip.runlar = {};
    return yazilanParagraflar_.al(kalip, [this](const auto& soru) { return paragrafYaz(soru); });
}

UdfOznitelikler UdfBicemler::yazilan(const UdfRun& run, const UdfOznitelikler& paragraf) const
{
    UdfRun kalip = run;
    kalip.metin = {};
    return yazilanRunlar_.al({kalip, paragraf},
                             [this](const auto& soru) { return runYaz(soru.first, soru.second); });
}

UdfParagraf UdfBicemler::paragrafOku(const UdfOznitelikler& oge) const
{
    Zincir zincir{&oge};
    adliyiEkle(zincir, oge);
    // Last, and thus weakest, come the styles named by the document's element list. Its other
    // attributes don't take part.
    adliyiEkle(zincir, cerceve_.ogeler);
    const auto deger = arayan(zincir);

    UdfParagraf p{.hizalama = hizalama(deger(u"Alignment"))};
    for (const auto& [ad, alan] : uzunluklar)
        p.*alan = sayi(deger(ad)).value_or(0);
    const QStringView sekmeler = deger(u"TabSet");
    p.sekmeDurak = ilkSekmeDuragi(sekmeler);
    // A single stop ending in ":0:0", such as "36:0:0", is fully told by sekmeDurak, and
    // sekmeMetni builds it again from there. Anything else is kept as text.
    const bool tekSolDurak = sekmeler.count(u':') == 2 && sekmeler.endsWith(u":0:0");
    if (!tekSolDurak)
        p.sekmeler = sekmeler.toString();
    return p;
}

UdfRun UdfBicemler::runOku(const UdfOznitelikler& oge, const UdfOznitelikler& paragraf) const
{
    Zincir zincir{&oge};
    adliyiEkle(zincir, oge);
    // The run's own styles go before those of the paragraph. Attributes set directly on the
    // paragraph aren't looked at, only the styles it names.
    adliyiEkle(zincir, paragraf);
    adliyiEkle(zincir, cerceve_.ogeler);
    const auto deger = arayan(zincir);

    UdfRun run;
    // A near "false" hides a style's "true", so runYaz can switch a flag off.
    for (const auto& [ad, alan] : bayraklar)
        run.*alan = deger(ad) == "true"_L1;
    // A size equal to the default stays unset, as does the default family below, so that a
    // spelled-out default and a missing value give equal runs.
    if (const auto punto = sayi(deger(u"size")); punto != UdfRun::varsayilanPunto)
        run.punto = punto;
    if (const QStringView aile = deger(u"family"); !aile.isEmpty() && aile != UdfRun::varsayilanAile)
        run.aile = aile.toString();
    run.renk = renk(deger(u"foreground"));
    return run;
}

UdfSayfa UdfBicemler::sayfa(const UdfOznitelikler& oge)
{
    UdfSayfa s{.yatay = oznitelikDegeri(oge, u"paperOrientation") == "2"_L1};
    // Unreadable or missing margins keep the defaults of UdfSayfa, unlike paragraph lengths, which
    // fall back to 0.
    for (const auto& [ad, alan] : kenarlar)
        s.*alan = sayi(oznitelikDegeri(oge, ad)).value_or(s.*alan);
    if (const QStringView boyut = oznitelikDegeri(oge, u"mediaSizeName"); !boyut.isEmpty())
        s.boyut = boyut.toString();
    return s;
}

UdfOznitelikler UdfBicemler::paragrafYaz(const UdfParagraf& p) const
{
    UdfOznitelikler sonuc = p.asil ? *p.asil : yenisi(p);
    // Shows what a reader would make of these attributes. If a style sets LeftIndent to 36 and p
    // has 0, the fresh list lacks it, 36 comes back, and the 0 is written below.
    const UdfParagraf okunan = paragraf(sonuc);
    if (okunan.hizalama != p.hizalama)
        oznitelikAta(sonuc, u"Alignment", QString::number(int(p.hizalama)));
    for (const auto& [ad, alan] : uzunluklar)
        if (okunan.*alan != p.*alan)
            oznitelikAta(sonuc, ad, UdfXmlYazici::sayi(p.*alan));
    // Compares the text that would be written, not the fields, so a stop changed in p replaces the
    // old text.
    if (const QString sekmeler = sekmeMetni(p); sekmeMetni(okunan) != sekmeler)
        oznitelikAta(sonuc, u"TabSet", sekmeler);
    return sonuc;
}

UdfOznitelikler UdfBicemler::runYaz(const UdfRun& run, const UdfOznitelikler& paragraf) const
{
    UdfOznitelikler sonuc = run.asil ? run.asil->oznitelikler : yenisi(run);
    if (run.gorsel)
        return sonuc;
    // Some files repeat what holds for the paragraph.
    for (auto& [ad, deger] : sonuc)
        if (const QStringView gecerli = paragrafindir(ad) ? oznitelikDegeri(paragraf, ad) : QStringView();
            !gecerli.isNull())
            deger = gecerli.toString();
    // Must come after the paragraph's values were copied in, since it judges the final list. Unset
    // values are then written as explicit defaults where a style would give something else.
    const UdfRun okunan = this->run(sonuc, paragraf);
    for (const auto& [ad, alan] : bayraklar)
        if (okunan.*alan != run.*alan)
            oznitelikAta(sonuc, ad, run.*alan ? u"true"_s : u"false"_s);
    if (okunan.aile != run.aile)
        oznitelikAta(sonuc, u"family", run.aile.value_or(UdfRun::varsayilanAile));
    if (okunan.punto != run.punto)
        oznitelikAta(sonuc, u"size", puntoMetni(run.punto));
    if (okunan.renk != run.renk)
        oznitelikAta(sonuc, u"foreground", renkMetni(run.renk));
    return sonuc;
}

UdfOznitelikler UdfBicemler::yazilan(const UdfSayfa& s)
{
    if (s.asil) {
        // sayfa doesn't fill asil, so it is copied over before the comparison. A page that still
        // reads the same gets its attributes back untouched.
        UdfSayfa okunan = sayfa(*s.asil);
        okunan.asil = s.asil;
        if (okunan == s)
            return *s.asil;
    }
    UdfOznitelikler sonuc{{u"mediaSizeName"_s, s.boyut}};
    for (const auto& [ad, alan] : kenarlar)
        sonuc.append({ad.toString(), UdfXmlYazici::sayi(s.*alan)});
    // Place 5 follows the size name and the four margins, ahead of the two offsets.
    sonuc.insert(5, {u"paperOrientation"_s, s.yatay ? u"2"_s : u"1"_s});
    return sonuc;
}

} // namespace kovenar::uyap
