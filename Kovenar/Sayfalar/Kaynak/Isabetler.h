#pragma once

#include <QSet>
#include <QStringList>

namespace kovenar::arayuz {

// The words that a search has hit, to be found again in the whole text. The server knows stems and meanings,
// and shows what it found in the excerpts.
class Isabetler
{
public:
    // Takes the words between <m> and </m>.
    void ekle(const QString& ozet);
    // Beginning and length of each such word in the text, also with further endings.
    QList<std::pair<int, int>> bul(const QString& metin) const;

    bool operator==(const Isabetler&) const = default;

private:
    bool tutar(QString kelime) const;

    QSet<QString> kelimeler_;
};

} // namespace kovenar::arayuz
