/*
 * Cuts each query word to a short stem and looks for it at the beginning of words, in small
 * letters. uyum gives the share of stems found and ozet marks the hits.
 */
#include "Deneme/Sunucu/MetinArama.h"

#include "KovenarTemel/Metin/TurkceMetin.h"

#include <algorithm>

namespace kovenar::deneme {

namespace {

constexpr int kokBoyu = 5;
// Scoring and summary read just this many characters, so a very long text costs no more than a
// short one.
constexpr int okunanBoy = 3000;

} // namespace

MetinArama::MetinArama(const QString& sorgu)
{
    for (const QString& kelime : trKucuk(sorgu).simplified().split(u' ', Qt::SkipEmptyParts))
        kokler_ << kelime.left(kokBoyu);
}

double MetinArama::uyum(const QString& metin) const
{
    if (kokler_.isEmpty())
        return 1;
    // The added space lets the first word match too, and the space before the stem keeps hits to
    // word beginnings: "kiracının" becomes "kirac" and finds "kiracı".
    const QString kucuk = u' ' + trKucuk(metin.left(okunanBoy)).simplified();
    const auto bulunan =
        std::ranges::count_if(kokler_, [&](const QString& kok) { return kucuk.contains(u' ' + kok); });
    return double(bulunan) / double(kokler_.size());
}

bool MetinArama::tutar(const QString& kelime) const
{
    const QString kucuk = trKucuk(kelime);
    return std::ranges::any_of(kokler_, [&](const QString& kok) { return kucuk.startsWith(kok); });
}

QString MetinArama::ozet(const QString& metin) const
{
    const QStringList kelimeler = metin.left(okunanBoy).simplified().split(u' ');
    const auto ilk = std::ranges::find_if(kelimeler, [this](const QString& kelime) { return tutar(kelime); });
    // Starts three words before the first hit, but not before the text: a hit at index 10 starts
    // at 7, one at index 2 at 0. Without a hit it starts at 0.
    const qsizetype bas = ilk == kelimeler.end() ? 0 : std::max<qsizetype>(0, ilk - kelimeler.begin() - 3);
    QStringList secilen = kelimeler.mid(bas, 26);
    for (QString& kelime : secilen) {
        if (tutar(kelime))
            kelime = u"<m>"_s + kelime + u"</m>"_s;
    }
    return (bas ? u"…"_s : QString()) + secilen.join(u' ') + u'…';
}

} // namespace kovenar::deneme
