#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"

#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarTemel/Metin/UnicodeDeseni.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QRegularExpression>
#include <QStringList>

#include <algorithm>

namespace kovenar::hizmet::UdfBelgeYazici {

namespace {

bool buyukHarfliMi(const QString& metin)
{
    return trBuyuk(metin) == metin;
}

QList<Kosu> kosular(const QString& metin, bool italik)
{
    static const QRegularExpression vurgu = unicodeDeseni(u"\\*\\*[^*]+\\*\\*|\\*[^*\\s][^*]*\\*"_s);
    QList<Kosu> sonuc;
    qsizetype konum = 0;
    for (const QRegularExpressionMatch& e : vurgu.globalMatch(metin)) {
        if (e.capturedStart() > konum)
            sonuc.append({metin.sliced(konum, e.capturedStart() - konum), false, italik});
        const bool kalin = e.capturedView().startsWith("**"_L1);
        const int yildiz = kalin ? 2 : 1;
        sonuc.append({metin.sliced(e.capturedStart() + yildiz, e.capturedLength() - 2 * yildiz), kalin,
                      kalin ? italik : true});
        konum = e.capturedEnd();
    }
    if (konum < metin.size() || sonuc.isEmpty())
        sonuc.append({metin.sliced(konum), false, italik});
    return sonuc;
}

Paragraf tabloSatiri(const QString& satir)
{
    QStringList hucreler = satir.sliced(1, satir.size() - 2).split(u'|');
    for (QString& h : hucreler)
        h = h.trimmed();
    return {kosular(hucreler.join("    "_L1), false), Hizalama::sol};
}

std::optional<Paragraf> baslik(const QString& satir)
{
    static const QRegularExpression diyez = unicodeDeseni(u"^(#{1,6})\\s+(.*)$"_s);
    static const QRegularExpression etiket(u"^\\*\\*([^*]+)\\*\\*:?$"_s);
    static const QRegularExpression ucBuyuk(u"\\p{Lu}{3}"_s);
    if (const auto e = diyez.match(satir); e.hasMatch()) {
        const QString metin = e.captured(2).remove("**"_L1);
        const bool ortada = e.capturedLength(1) <= 2 && buyukHarfliMi(metin);
        return Paragraf{{{metin, true}}, ortada ? Hizalama::orta : Hizalama::sol, 6};
    }
    const auto e = etiket.match(satir);
    if (e.hasMatch() && buyukHarfliMi(e.captured(1)) && ucBuyuk.match(e.captured(1)).hasMatch())
        return Paragraf{{{e.captured(1), true}}, Hizalama::orta};
    return {};
}

Paragraf govdeSatiri(const QString& satir)
{
    static const QRegularExpression madde = unicodeDeseni(u"^([-*•]|[0-9]+[.)])\\s+(.*)$"_s);
    static const QRegularExpression alinti = unicodeDeseni(u"^>\\s?"_s);
    if (const auto e = madde.match(satir); e.hasMatch()) {
        const QString im = e.captured(1);
        const bool numarali = im.front() >= u'0' && im.front() <= u'9';
        return {kosular((numarali ? im + u' ' : u"• "_s) + e.captured(2), false), Hizalama::ikiYana, {}, 18};
    }
    if (const auto e = alinti.match(satir); e.hasMatch())
        return {kosular(satir.sliced(e.capturedLength()), true), Hizalama::ikiYana, {}, 28};
    return {kosular(satir, false), Hizalama::ikiYana};
}

// A trimmed line that is not empty. The line between a table's head and body gives no paragraph.
std::optional<Paragraf> satirParagrafi(const QString& satir)
{
    static const QRegularExpression cizgi(u"^(-{3,}|\\*{3,}|_{3,})$"_s);
    static const QRegularExpression tabloAyirici = unicodeDeseni(u"^\\|[\\s:|-]+\\|$"_s);
    if (cizgi.match(satir).hasMatch())
        return Paragraf{};
    if (tabloAyirici.match(satir).hasMatch())
        return {};
    if (satir.size() > 1 && satir.startsWith(u'|') && satir.endsWith(u'|'))
        return tabloSatiri(satir);
    if (auto p = baslik(satir))
        return p;
    return govdeSatiri(satir);
}

bool bosMu(const Paragraf& p)
{
    return std::all_of(p.kosular.begin(), p.kosular.end(), [](const Kosu& k) { return k.metin.isEmpty(); });
}

QString temizle(QString metin)
{
    metin.replace("\r\n"_L1, " "_L1);
    return uyap::UdfXmlYazici::denetimleriBosalt(std::move(metin)).replace("]]>"_L1, "]] >"_L1);
}

} // namespace

QString icerikXml(const QString& metin)
{
    return xmlYaz(paragraflar(metin));
}

QList<Paragraf> paragraflar(const QString& metin)
{
    QList<Paragraf> sonuc;
    bool oncekiBos = true;
    for (const QString& ham : QString(metin).replace("\r\n"_L1, "\n"_L1).split(u'\n')) {
        const QString satir = ham.trimmed();
        if (!satir.isEmpty()) {
            if (auto p = satirParagrafi(satir))
                sonuc.append(*std::move(p));
        } else if (!oncekiBos) {
            sonuc.append(Paragraf{});
        }
        oncekiBos = satir.isEmpty();
    }
    while (!sonuc.isEmpty() && bosMu(sonuc.last()))
        sonuc.removeLast();
    return sonuc;
}

QString xmlYaz(const QList<Paragraf>& paragraflar)
{
    using uyap::UdfXmlYazici::sayi;
    QString kosan;
    QString ogeler;
    const auto oznitelik = [&ogeler](QLatin1StringView ad, const QString& deger) {
        ogeler += u' ' + ad + "=\""_L1 + deger + u'"';
    };
    for (const Paragraf& p : paragraflar.isEmpty() ? QList<Paragraf>{Paragraf{}} : paragraflar) {
        ogeler += "<paragraph"_L1;
        oznitelik("Alignment"_L1, QString::number(int(p.hizalama.value_or(Hizalama::sol))));
        if (p.solGirinti.value_or(0) != 0)
            oznitelik("LeftIndent"_L1, sayi(*p.solGirinti));
        if (p.ustBosluk)
            oznitelik("SpaceAbove"_L1, sayi(*p.ustBosluk));
        ogeler += u'>';
        const QList<Kosu> kosular = p.kosular.isEmpty() ? QList<Kosu>{Kosu{}} : p.kosular;
        for (qsizetype i = 0; i < kosular.size(); ++i) {
            const QString metin = temizle(kosular[i].metin) + (i + 1 == kosular.size() ? "\n"_L1 : ""_L1);
            if (metin.isEmpty())
                continue;
            ogeler += "<content"_L1;
            oznitelik("startOffset"_L1, QString::number(kosan.size()));
            oznitelik("length"_L1, QString::number(metin.size()));
            ogeler += " family=\"Times New Roman\" size=\"12\""_L1;
            if (kosular[i].kalin)
                oznitelik("bold"_L1, u"true"_s);
            if (kosular[i].italik)
                oznitelik("italic"_L1, u"true"_s);
            ogeler += " />"_L1;
            kosan += metin;
        }
        ogeler += "</paragraph>\n"_L1;
    }
    return uyap::UdfXmlYazici::cercevele(std::move(kosan), ogeler);
}

} // namespace kovenar::hizmet::UdfBelgeYazici
