/*
 * Collects the highlighted words of search excerpts in lower case and finds them again in a full
 * text, where a word also counts if cutting letters off its end leads to a collected one.
 */
#include "Kovenar/Sayfalar/Kaynak/Isabetler.h"

#include "KovenarAlan/Kaynak/VurguluMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QRegularExpression>

namespace kovenar::arayuz {

namespace {

// A shorter word is the beginning of too many others.
constexpr qsizetype enKisaKok = 5;

QRegularExpressionMatchIterator kelimeleri(const QString& metin)
{
    static const QRegularExpression kelime(uR"([\p{L}\p{M}\p{N}]{3,})"_s);
    return kelime.globalMatch(metin);
}

} // namespace

void Isabetler::ekle(const QString& ozet)
{
    for (const auto& parca : VurguluMetin::coz(ozet).parcalar) {
        if (!parca.vurgulu)
            continue;
        for (const auto& kelime : kelimeleri(parca.metin))
            kelimeler_.insert(trKucuk(kelime.captured()));
    }
}

bool Isabetler::tutar(QString kelime) const
{
    // With "karar" collected, "kararlar" loses three letters and matches. The cutting stops at
    // five letters, so a word of that length or less matches only as it stands.
    while (!kelimeler_.contains(kelime)) {
        if (kelime.size() <= enKisaKok)
            return false;
        kelime.chop(1);
    }
    return true;
}

QList<std::pair<int, int>> Isabetler::bul(const QString& metin) const
{
    QList<std::pair<int, int>> yerler;
    if (kelimeler_.isEmpty())
        return yerler;
    for (const auto& kelime : kelimeleri(metin)) {
        if (tutar(trKucuk(kelime.captured())))
            yerler.emplaceBack(kelime.capturedStart(), kelime.capturedLength());
    }
    return yerler;
}

} // namespace kovenar::arayuz
