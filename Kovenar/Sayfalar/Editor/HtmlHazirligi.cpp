#include "Kovenar/Sayfalar/Editor/HtmlHazirligi.h"

#include "Kovenar/Sayfalar/Udf/DizgiButcesi.h"
#include "KovenarTemel/Metin/DesenDegisimi.h"
#include "KovenarUyap/Udf/UdfListeleri.h"

#include <QHash>
#include <QMap>
#include <QRegularExpression>
#include <QSet>

#include <algorithm>

namespace kovenar::arayuz {

namespace {

using Desen = QRegularExpression;
constexpr auto harfsiz = Desen::CaseInsensitiveOption;
constexpr qint64 enCokOge = 60'000;

// The value of an attribute; null without it, empty without a value.
QString oznitelik(const QString& oznitelikler, QLatin1StringView ad)
{
    if (!oznitelikler.contains(ad, Qt::CaseInsensitive))
        return {};
    static const Desen desen(uR"-(([\w-]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]*)))?)-"_s);
    for (const auto& bulunan : desen.globalMatch(oznitelikler))
        if (bulunan.capturedView(1).compare(ad, Qt::CaseInsensitive) == 0)
            return u""_s + bulunan.captured(2) + bulunan.captured(3) + bulunan.captured(4);
    return {};
}

// Qt's reader takes indents and margins in pixels only; office programs write points and centimetres.
QString piksele(const QString& css)
{
    static const Desen uzunluk(
        uR"((?<![\w-])(?:margin|text-indent)[\w-]*\s*:|[;}"]|(?<![0-9.])(-?(?:[0-9]++(?:\.[0-9]++)?|\.[0-9]++))(pt|pc|in|cm|mm)\b)"_s,
        harfsiz);
    static const QHash<QString, double> birimler{
        {u"pt"_s, 96 / 72.0}, {u"pc"_s, 16}, {u"in"_s, 96}, {u"cm"_s, 96 / 2.54}, {u"mm"_s, 9.6 / 2.54}};
    return eslesmeleriDegistir(css, uzunluk, [icinde = false](const auto& bulunan) mutable {
        if (!bulunan.hasCaptured(1))
            icinde = bulunan.capturedView().endsWith(u':');
        if (!bulunan.hasCaptured(1) || !icinde)
            return bulunan.captured();
        const double piksel = bulunan.captured(1).toDouble() * birimler[bulunan.captured(2).toLower()];
        return QString::number(piksel, 'f', 2) + "px"_L1;
    });
}

// Office programs hide them in a comment. Qt's reader gives a paragraph's font to what stands deeper in it,
// too, over the font there.
QString kurallar(QString css)
{
    static const Desen yazi(uR"((?<![\w-])(?:font(?:-family|-size)?|color)\s*:[^;}]*)"_s, harfsiz);
    return piksele(css.remove("<!--"_L1).remove("-->"_L1).remove(yazi));
}

// The rows and columns that a table takes, with those that its cells reach over.
class Izgara
{
public:
    void satir()
    {
        ++satir_;
        sutun_ = 0;
        uzanan_ += std::exchange(yeniUzanan_, 0);
        while (!uzananlar_.isEmpty() && uzananlar_.firstKey() < satir_)
            uzanan_ -= uzananlar_.take(uzananlar_.firstKey());
    }
    void hucre(qint64 yatay, qint64 dikey)
    {
        sutun_ += yatay;
        enGenis_ = std::max(enGenis_, sutun_ + uzanan_);
        enAlt_ = std::max(enAlt_, satir_ + dikey - 1);
        if (dikey > 1) {
            uzananlar_[satir_ + dikey - 1] += yatay;
            yeniUzanan_ += yatay;
        }
    }
    qint64 hucreler() const { return std::max<qint64>(1, enGenis_) * std::max<qint64>({1, satir_, enAlt_}); }

private:
    qint64 satir_ = 0, sutun_ = 0, enGenis_ = 0, enAlt_ = 0;
    qint64 uzanan_ = 0, yeniUzanan_ = 0;
    QMap<qint64, qint64> uzananlar_; // last row to columns
};

class Hazirlama
{
public:
    explicit Hazirlama(const QString& html)
        : html_(html)
    {}

    std::optional<HazirHtml> yap()
    {
        sonuc_.html.reserve(html_.size());
        qsizetype yer = 0;
        for (;;) {
            const qsizetype ac = html_.indexOf(u'<', yer);
            metinYaz(QStringView(html_).mid(yer, ac < 0 ? -1 : ac - yer));
            if (ac < 0)
                break;
            yer = etiket(ac);
        }
        while (!tablolar_.isEmpty())
            tabloyuKapat();
        // Qt looks at every rule for every element.
        return sigar_ && ogeler_ * (1 + kurallar_ / 20) <= enCokOge ? std::optional(sonuc_) : std::nullopt;
    }

private:
    void yaz(QStringView parca)
    {
        if (gizli_.isEmpty())
            sonuc_.html += parca;
    }

    // Qt's reader takes a tab for a blank. Office programs write the text's own tabs as such, and indent the
    // source with others: those stand at the start of a line, in a paragraph that began on an indented one.
    void metinYaz(QStringView metin)
    {
        qsizetype yer = 0;
        for (qsizetype bas = 0; bas < metin.size(); ++bas) {
            const bool satirBasi = bas > 0 && metin[bas - 1] == u'\n';
            if (satirBasi)
                girintili_ = metin[bas] == u'\t';
            if (metin[bas] != u'\t')
                continue;
            qsizetype son = bas;
            while (son < metin.size() && metin[son] == u'\t')
                ++son;
            if (sonuc_.ofisten && paragrafta_ && !(satirBasi && girintiliParagraf_)) {
                yaz(metin.sliced(yer, bas - yer));
                yaz(u"<span style=\"white-space:pre-wrap\">");
                yaz(metin.sliced(bas, son - bas));
                yaz(u"</span>");
                ++ogeler_;
                yer = son;
            }
            bas = son - 1;
        }
        if (metin.endsWith(u'\n'))
            girintili_ = false;
        yaz(metin.sliced(yer));
    }

    // Behind what begins here.
    qsizetype sonu(QStringView isaret, qsizetype yer) const
    {
        const qsizetype son = html_.indexOf(isaret, yer, Qt::CaseInsensitive);
        return son < 0 ? html_.size() : son + isaret.size();
    }
    qsizetype etiketSonu(qsizetype yer) const
    {
        for (QChar tirnak; yer < html_.size(); ++yer) {
            const QChar c = html_[yer];
            if (!tirnak.isNull())
                tirnak = c == tirnak ? QChar() : tirnak;
            else if (c == u'>')
                return yer + 1;
            else if ((c == u'"' || c == u'\'') && html_[yer - 1] == u'=')
                tirnak = c;
        }
        return yer;
    }

    qsizetype etiket(qsizetype ac)
    {
        const QStringView kalan = QStringView(html_).sliced(ac);
        if (kalan.startsWith(u"<!--"))
            return sonu(u"-->", ac);
        const bool kapar = kalan.startsWith(u"</");
        qsizetype adSonu = ac + (kapar ? 2 : 1);
        while (adSonu < html_.size() && (html_[adSonu].isLetterOrNumber() || html_[adSonu] == u':'))
            ++adSonu;
        const QString ad = html_.sliced(ac, adSonu - ac).remove(u'<').remove(u'/').toLower();
        if (ad.isEmpty() && !kapar && !kalan.startsWith(u"<!") && !kalan.startsWith(u"<?")) {
            yaz(u"&lt;");
            return ac + 1;
        }
        const qsizetype son = etiketSonu(adSonu);
        if (ad.isEmpty())
            return son;
        if (!kapar && (ad == u"style" || ad == u"script" || ad == u"title")) {
            const qsizetype bitis = sonu(u"</"_s + ad, son);
            if (ad == u"style") {
                kurallar_ += html_.mid(ac, bitis - ac).count(u'{');
                yaz(kurallar(html_.mid(ac, bitis - ac)));
                static const Desen gizleyen(uR"(\.([\w-]+)\s*\{[^{}]*display\s*:\s*none)"_s, harfsiz);
                for (const auto& sinif : gizleyen.globalMatch(html_.mid(ac, bitis - ac)))
                    gizliSiniflar_.insert(sinif.captured(1));
            }
            return ad == u"style" ? bitis : etiketSonu(bitis);
        }
        // Deep nesting takes it longer for each element.
        derinlik_ = std::max<qint64>(0, derinlik_ + (kapar ? -1 : ad == u"br" || ad == u"img" ? 0 : 1));
        ogeler_ += 1 + derinlik_ / 100;
        QString oznitelikler = html_.mid(adSonu, son - adSonu);
        if (oznitelikler.endsWith(u'>'))
            oznitelikler.chop(1);
        if (!gizle(ad, oznitelikler, kapar))
            etiketYaz(ad, oznitelikler, kapar);
        return son;
    }

    bool gizliSinifta(const QString& siniflar) const
    {
        return std::ranges::any_of(siniflar.simplified().split(u' '),
                                   [this](const QString& sinif) { return gizliSiniflar_.contains(sinif); });
    }
    // Whether this element is not to be seen.
    bool gizle(const QString& ad, const QString& oznitelikler, bool kapar)
    {
        static const Desen gizler(uR"(display\s*:\s*none)"_s, harfsiz);
        static const QStringList bosOgeler{u"br"_s,   u"img"_s, u"hr"_s,  u"input"_s, u"meta"_s,
                                           u"link"_s, u"col"_s, u"wbr"_s, u"base"_s};
        if (gizli_.isEmpty()) {
            if (kapar || (!gizler.match(oznitelik(oznitelikler, "style"_L1)).hasMatch() &&
                          oznitelik(oznitelikler, "hidden"_L1).isNull() &&
                          !gizliSinifta(oznitelik(oznitelikler, "class"_L1))))
                return false;
            if (!bosOgeler.contains(ad))
                gizli_ = {ad};
            return true;
        }
        if (ad == gizli_.last()) {
            // A paragraph ends also where the next one begins.
            if (!kapar && ad == u"p") {
                gizli_.clear();
                return gizle(ad, oznitelikler, kapar);
            }
            kapar ? gizli_.removeLast() : gizli_.append(ad);
        }
        return true;
    }

    void etiketYaz(const QString& ad, QString oznitelikler, bool kapar)
    {
        // Browsers write struck text by the one name, Qt knows the other.
        oznitelikler.replace("text-decoration-line"_L1, "text-decoration"_L1, Qt::CaseInsensitive);
        if (oznitelikler.contains("style"_L1, Qt::CaseInsensitive))
            oznitelikler = piksele(oznitelikler);
        QString yeniAd = ad;
        if (ad == u"del" || ad == u"strike")
            yeniAd = u"s"_s;
        else if (ad == u"a") // Qt would give it this program's own colour for links.
            yeniAd = u"span"_s;
        else if (ad == u"ol" || ad == u"ul")
            yeniAd = liste(ad, oznitelikler, kapar);
        else if (ad == u"li")
            return madde(oznitelikler, kapar);
        else if (ad == u"img")
            sonuc_.gorselKaldi |= !oznitelik(oznitelikler, "src"_L1).startsWith("data:"_L1);
        else if (ad == u"meta" && oznitelik(oznitelikler, "name"_L1).toLower() == "generator"_L1)
            return ofisYazmis();
        else if (ad == u"br") // A browser names all of its styles; under some Qt would take it for a blank.
            return yaz(u"<br>");
        else if (ad == u"div" && kapar)
            yaz(u"<span></span>"); // Without it Qt would go on in the same paragraph behind a plain text.
        else if (ad == u"table" || ad == u"tr" || ad == u"td" || ad == u"th")
            yeniAd = tablo(ad, oznitelikler, kapar);
        if (ad == u"p" || (ad.size() == 2 && ad[0] == u'h' && ad[1].isDigit())) {
            paragrafta_ = !kapar;
            girintiliParagraf_ = girintili_;
        }
        yaz((kapar ? u"</"_s : u"<"_s) + yeniAd + oznitelikler + u'>');
    }

    // Its own styles follow, and name no more than what differs from no room at all.
    void ofisYazmis()
    {
        sonuc_.ofisten = true;
        yaz(u"<style>p { margin-top: 0 }</style>");
    }

    // Qt's reader numbers every list from one and goes through it again for each item, but it keeps a
    // number with any paragraph.
    QString liste(const QString& ad, const QString& oznitelikler, bool kapar)
    {
        if (!kapar) {
            bool sayi = false;
            const int ilk = oznitelik(oznitelikler, "start"_L1).toInt(&sayi);
            listeler_.append(
                {tur(ad == u"ul" ? MaddeImi::Tur::im : MaddeImi::Tur::sayi, oznitelikler), sayi ? ilk : 1});
        } else if (!listeler_.isEmpty()) {
            maddeyiKapat();
            listeler_.removeLast();
        }
        return u"div"_s;
    }
    void maddeyiKapat()
    {
        if (std::exchange(listeler_.last().maddede, false))
            yaz(u"</div>");
    }
    void madde(QString oznitelikler, bool kapar)
    {
        if (listeler_.isEmpty())
            listeler_.emplaceBack();
        maddeyiKapat();
        if (kapar)
            return;
        Liste& liste = listeler_.last();
        liste.maddede = true;
        bool sayi = false;
        if (const int deger = oznitelik(oznitelikler, "value"_L1).toInt(&sayi); sayi)
            liste.sira = deger;
        const MaddeImi im{tur(liste.tur, oznitelikler), int(listeler_.size()), liste.sira++};
        const QString bicem = oznitelik(oznitelikler, "style"_L1).replace(u'"', u'\'');
        static const Desen eski(uR"-(\bstyle\s*=\s*("[^"]*"|'[^']*'|[^\s>]*))-"_s, harfsiz);
        yaz(u"<div style=\"-qt-user-state:%1;"_s.arg(im.paketle()) + bicem + u'"' +
            oznitelikler.remove(eski) + u'>');
    }
    static MaddeImi::Tur tur(MaddeImi::Tur cevre, const QString& oznitelikler)
    {
        using Tur = MaddeImi::Tur;
        static const std::tuple<QLatin1StringView, QLatin1StringView, Tur> turler[] = {
            {"1"_L1, "decimal"_L1, Tur::sayi},
            {"a"_L1, "lower-alpha"_L1, Tur::kucukHarf},
            {"a"_L1, "lower-latin"_L1, Tur::kucukHarf},
            {"A"_L1, "upper-alpha"_L1, Tur::buyukHarf},
            {"A"_L1, "upper-latin"_L1, Tur::buyukHarf},
            {"i"_L1, "lower-roman"_L1, Tur::kucukRoma},
            {"I"_L1, "upper-roman"_L1, Tur::buyukRoma},
            {"disc"_L1, "disc"_L1, Tur::im},
            {"none"_L1, "list-style-type:none"_L1, Tur::yok},
        };
        const QString ad = oznitelik(oznitelikler, "type"_L1);
        const QString bicem = oznitelik(oznitelikler, "style"_L1).remove(u' ');
        for (const auto& [kisa, uzun, deger] : turler)
            if (ad == kisa || bicem.contains(uzun, Qt::CaseInsensitive))
                return deger;
        return cevre;
    }

    // What the reader gets is what has been counted.
    QString tablo(const QString& ad, QString& oznitelikler, bool kapar)
    {
        if (ad == u"table") {
            kapar ? tabloyuKapat() : tablolar_.append(Izgara());
            return ad;
        }
        if (tablolar_.isEmpty() || kapar)
            return ad;
        if (ad == u"tr") {
            tablolar_.last().satir();
            return ad;
        }
        static const Desen kapsamlar(uR"-(\b(?:col|row)span\b(\s*=\s*("[^"]*"|'[^']*'|[^\s>]*))?)-"_s,
                                     harfsiz);
        constexpr int enCok = 10'000;
        const int yatay = std::clamp(oznitelik(oznitelikler, "colspan"_L1).toInt(), 1, enCok);
        const int dikey = std::clamp(oznitelik(oznitelikler, "rowspan"_L1).toInt(), 1, enCok);
        oznitelikler.remove(kapsamlar);
        if (yatay > 1 || dikey > 1)
            oznitelikler += u" colspan=%1 rowspan=%2"_s.arg(yatay).arg(dikey);
        tablolar_.last().hucre(yatay, dikey);
        return ad;
    }
    void tabloyuKapat()
    {
        if (tablolar_.isEmpty())
            return;
        sigar_ = sigar_ && butce_.izgara(tablolar_.last().hucreler(), int(tablolar_.size()));
        tablolar_.removeLast();
    }

    const QString& html_;
    HazirHtml sonuc_;
    QSet<QString> gizliSiniflar_;
    QStringList gizli_; // the hidden element and those of its kind in it
    struct Liste
    {
        MaddeImi::Tur tur = MaddeImi::Tur::sayi;
        int sira = 1; // of the next item
        bool maddede = false;
    };
    QList<Liste> listeler_;
    QList<Izgara> tablolar_;
    DizgiButcesi butce_;
    qint64 ogeler_ = 0, derinlik_ = 0, kurallar_ = 0;
    bool sigar_ = true;
    bool paragrafta_ = false, girintiliParagraf_ = false;
    bool girintili_ = false; // the source's line
};

} // namespace

// 3 bits of kind, 6 of depth, 20 of number, and never 0 or less.
int MaddeImi::paketle() const
{
    return int(tur) << 26 | std::clamp(derinlik, 1, 63) << 20 | std::clamp(sira, 0, (1 << 20) - 1);
}

std::optional<MaddeImi> MaddeImi::ac(int paket)
{
    if (paket <= 0)
        return {};
    return MaddeImi{Tur(paket >> 26 & 7), paket >> 20 & 63, paket & ((1 << 20) - 1)};
}

QString MaddeImi::metin() const
{
    QString sonuc;
    switch (tur) {
    case Tur::yok:
        return {};
    case Tur::im:
        return u"• "_s;
    case Tur::kucukHarf:
    case Tur::buyukHarf:
        for (int kalan = sira; kalan > 0; kalan = (kalan - 1) / 26)
            sonuc.prepend(QChar(u'a' + (kalan - 1) % 26));
        break;
    case Tur::kucukRoma:
    case Tur::buyukRoma:
        sonuc = uyap::romaRakami(sira);
        break;
    case Tur::sayi:
        sonuc = QString::number(sira);
    }
    return (tur == Tur::buyukHarf || tur == Tur::buyukRoma ? sonuc.toUpper() : sonuc) + u". "_s;
}

std::optional<HazirHtml> htmlHazirla(const QString& html)
{
    // This line break ends none at the very end: there it says that the selection ended with a paragraph.
    static const Desen paragrafSonu(
        uR"(<br\b(?=[^<>]*interchange-newline)[^<>]*+>(?=(?:\s|<[/!][^<>]*+>)*+\z))"_s, harfsiz);
    return Hazirlama(QString(html).remove(paragrafSonu)).yap();
}

} // namespace kovenar::arayuz
