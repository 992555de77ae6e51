/*
 * Parses the assistants' notation in two stages. bloklar() splits a text into lines and joins or
 * sorts them into blocks; satirIci() then splits one block's text into runs of equal format. The
 * inner work is done by coz(), which calls itself for nested marks and adds its output through
 * yaz().
 */
#include "Kovenar/Sayfalar/Taslak/TaslakYazimi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QRegularExpression>

namespace kovenar::arayuz::TaslakYazimi {

namespace {

QRegularExpression desen(const QString& metin)
{
    // Unicode properties make \w cover letters such as “ş”, and the dot matches newlines, so
    // emphasis may span the lines of a paragraph.
    return QRegularExpression(metin, QRegularExpression::UseUnicodePropertiesOption |
                                         QRegularExpression::DotMatchesEverythingOption);
}

std::optional<Blok> satirBloku(const QString& satir)
{
    // Numbers have up to three digits, so “12. ” starts an item while a line beginning “2024. ”
    // stays text.
    static const auto bas =
        desen(uR"(^(?:(-{3,}|\*{3,}|_{3,})$|(#{1,6})\s+|([-*+])\s+|([0-9]{1,3}[.)])\s+|>\s*))"_s);
    const auto bulunan = bas.match(satir);
    if (!bulunan.hasMatch())
        return std::nullopt;
    const QString kalan = satir.sliced(bulunan.capturedEnd());
    // The last group that matched names the alternative. A quote has no group of its own and falls
    // to the default.
    switch (bulunan.lastCapturedIndex()) {
    case 1:
        return Blok{Blok::Tur::ayrac};
    case 2:
        return Blok{Blok::Tur::baslik, kalan, int(bulunan.capturedLength(2))};
    case 3:
        return Blok{Blok::Tur::madde, kalan, 0, u"•"_s};
    case 4:
        return Blok{Blok::Tur::madde, kalan, 0, bulunan.captured(4)};
    default:
        return Blok{Blok::Tur::alinti, kalan};
    }
}

QUrl baglanti(const QString& metin)
{
    const QUrl adres(metin, QUrl::StrictMode);
    const bool izinli = QStringList{u"https"_s, u"http"_s, u"mailto"_s}.contains(adres.scheme());
    // An empty address tells coz() to leave the link as written.
    return adres.isValid() && izinli ? adres : QUrl();
}

void yaz(QList<Parca>& parcalar, Parca bicim, const QString& metin)
{
    if (metin.isEmpty())
        return;
    // Borrows the last run's text, so that the comparison below depends on the format alone and
    // equal neighbours merge.
    bicim.metin = parcalar.isEmpty() ? QString() : parcalar.last().metin;
    if (parcalar.isEmpty() || parcalar.last() != bicim)
        parcalar.emplaceBack(bicim).metin.clear();
    bicim.metin.clear();
    parcalar.last().metin += metin;
}

void coz(QList<Parca>& parcalar, const QString& metin, const Parca& bicim, int derinlik)
{
    // Bounded, so that a text of nothing but opening marks is not searched to its end for each of them.
    static const auto isaretli = desen(
        uR"(\\(?<kacis>[!-/:-@\[-`{-~])|`(?<kod>[^`]{1,2000})`|\[(?<yazi>[^\[\]]{1,500})\]\((?<adres>[^\s()]{1,2000})\))"
        uR"(|<(?<yalin>[a-zA-Z]+:[^\s<>]{1,2000})>)"
        uR"(|(?<ac>(?<!\*)\*{1,3}+|(?<!\w)_{1,3}+|~~)(?=\S)(?<ic>.{1,2000}?)(?<=[^\s\\])(?<![\w\s][*_]))"
        uR"(\k<ac>(?![*_])(?!(?<=_)\w))"_s);
    qsizetype yer = 0;
    // From depth 6 on an empty string is searched, so the loop is skipped and the remaining text
    // is written with its marks.
    for (const auto& b : isaretli.globalMatch(derinlik < 6 ? metin : QString())) {
        yaz(parcalar, bicim, metin.sliced(yer, b.capturedStart() - yer));
        yer = b.capturedEnd();
        Parca ic = bicim;
        if (const QString ac = b.captured(u"ac"); !ac.isEmpty()) {
            const bool cizili = ac == "~~"_L1;
            ic.cizili |= cizili;
            // One mark gives italic, two bold, three both. “~~” also has size 2, so it is kept out
            // of bold here and out of italic by its length.
            ic.kalin |= !cizili && ac.size() > 1;
            ic.italik |= ac.size() != 2;
            coz(parcalar, b.captured(u"ic"), ic, derinlik + 1);
        } else if (b.hasCaptured(u"kacis") || b.hasCaptured(u"kod")) {
            ic.kod = b.hasCaptured(u"kod");
            // One of the two captures is empty, so joining them yields the one that matched.
            yaz(parcalar, ic, b.captured(u"kacis") + b.captured(u"kod"));
        } else if (ic.adres = baglanti(b.captured(u"adres") + b.captured(u"yalin")); ic.adres.isEmpty()) {
            // The whole match goes out, brackets and address included.
            yaz(parcalar, bicim, b.captured());
        } else {
            coz(parcalar, b.captured(u"yazi") + b.captured(u"yalin"), ic, derinlik + 1);
        }
    }
    yaz(parcalar, bicim, metin.sliced(yer));
}

} // namespace

QList<Blok> bloklar(const QString& metin)
{
    static const auto satirSonu = desen(uR"([\x{0A}-\x{0D}\x{85}\x{2028}\x{2029}])"_s);
    QList<Blok> sonuc;
    bool paragrafta = false;
    for (const QString& ham : metin.split(satirSonu)) {
        const QString satir = ham.trimmed();
        const auto blok = satirBloku(satir);
        const bool yazi = !blok && !satir.isEmpty();
        // “a” and “b” on neighbouring lines become one paragraph “a\nb”.
        if (yazi && paragrafta)
            sonuc.last().metin += u'\n' + satir;
        else if (yazi || blok)
            sonuc.append(blok.value_or(Blok{Blok::Tur::paragraf, satir}));
        // False after a blank line or a marked block, so text below a list item opens a paragraph
        // instead of joining the item.
        paragrafta = yazi;
    }
    return sonuc;
}

QList<Parca> satirIci(const QString& metin)
{
    QList<Parca> parcalar;
    coz(parcalar, metin, {}, 0);
    return parcalar;
}

} // namespace kovenar::arayuz::TaslakYazimi
