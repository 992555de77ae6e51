/*
 * Reads a version text into numbers and an optional pre-release label, and puts versions in order.
 * The numbers decide first, then whether there is a label, then the labels themselves. eskiMi
 * joins the two steps: it reads both texts and compares them only when both could be read.
 */
#include "KovenarAlan/SurumNumarasi.h"

#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/SayiOkuma.h"

#include <algorithm>
#include <compare>

namespace kovenar {

namespace {

// Runs of digits compare by their value, everything else by its characters.
std::weak_ordering etiketKarsilastir(QStringView a, QStringView b)
{
    const auto rakamMi = [](QChar c) { return c >= u'0' && c <= u'9'; };
    while (!a.isEmpty() && !b.isEmpty()) {
        // Unless both sides stand at a digit, one character is compared at a time, by its UTF-16
        // value.
        if (!rakamMi(a[0]) || !rakamMi(b[0])) {
            if (a[0] != b[0])
                return a[0].unicode() <=> b[0].unicode();
            a = a.sliced(1);
            b = b.sliced(1);
            continue;
        }
        // Cuts the digits off the front of the view and drops leading zeros but for the last
        // digit: "007" gives "7", "000" gives "0".
        const auto sayiAl = [&](QStringView& metin) {
            const auto son = std::find_if_not(metin.begin(), metin.end(), rakamMi) - metin.begin();
            auto sayi = metin.first(son);
            metin = metin.sliced(son);
            while (sayi.size() > 1 && sayi[0] == u'0')
                sayi = sayi.sliced(1);
            return sayi;
        };
        const auto x = sayiAl(a);
        const auto y = sayiAl(b);
        // Without leading zeros the longer number is the larger, so beta2 comes before beta10.
        // Nothing is converted, so a long run of digits cannot overflow.
        if (x != y)
            return x.size() == y.size() ? x.compare(y) <=> 0 : x.size() <=> y.size();
    }
    // Here at least one side is used up, and the one with text left comes later: beta before
    // beta2. "beta02" and "beta2" both end empty and count as equal.
    return a.size() <=> b.size();
}

} // namespace

std::optional<SurumNumarasi> SurumNumarasi::oku(const QString& metin)
{
    QStringView kalan = kenarBosluksuz(metin);
    if (kalan.startsWith(u'v', Qt::CaseInsensitive))
        kalan = kalan.sliced(1);
    // Whatever follows a plus sign has no part in the order, so it is dropped before the label is
    // looked for.
    if (const auto arti = kalan.indexOf(u'+'); arti >= 0)
        kalan = kalan.first(arti);
    // A hyphen in front would otherwise be taken for the start of the label and leave no numbers.
    while (kalan.startsWith(u'-'))
        kalan = kalan.sliced(1);
    if (kalan.isEmpty())
        return std::nullopt;

    SurumNumarasi surum;
    // Only the first hyphen splits: "1.4.0-beta-2" has the label "beta-2". A hyphen with nothing
    // behind it gives no label.
    if (const auto tire = kalan.indexOf(u'-'); tire >= 0) {
        if (const auto etiket = kalan.sliced(tire + 1); !etiket.isEmpty())
            surum.onSurum = etiket.toString();
        kalan = kalan.first(tire);
    }
    for (const auto parca : kalan.split(u'.')) {
        const auto sayi = katiTamsayi(parca);
        if (!sayi)
            return std::nullopt;
        surum.bolutler << *sayi;
    }
    // "1.4" is filled up to 1.4.0, which is also how metin writes it. Longer versions keep all
    // their parts.
    while (surum.bolutler.size() < 3)
        surum.bolutler << 0;
    return surum;
}

QString SurumNumarasi::metin() const
{
    QStringList parcalar;
    for (const auto bolut : bolutler)
        parcalar << QString::number(bolut);
    return parcalar.join(u'.') + (onSurum ? u'-' + *onSurum : QString());
}

std::weak_ordering operator<=>(const SurumNumarasi& a, const SurumNumarasi& b)
{
    for (qsizetype i = 0; i < std::max(a.bolutler.size(), b.bolutler.size()); ++i) {
        if (const auto sira = a.bolutler.value(i) <=> b.bolutler.value(i); sira != 0)
            return sira;
    }
    // The sides are swapped on purpose: the version that has a label must come out as the smaller
    // one. With no label on either side they are equal.
    if (!a.onSurum || !b.onSurum)
        return b.onSurum.has_value() <=> a.onSurum.has_value();
    return etiketKarsilastir(*a.onSurum, *b.onSurum);
}

bool SurumNumarasi::eskiMi(const QString& surum, const std::optional<QString>& enDusuk)
{
    const auto bu = oku(surum);
    const auto sinir = enDusuk ? oku(*enDusuk) : std::nullopt;
    return bu && sinir && *bu < *sinir;
}

} // namespace kovenar
