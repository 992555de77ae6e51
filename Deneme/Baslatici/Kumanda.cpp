/*
 * Keeps terminal commands in the order they were added, prints them as a list, and runs the first
 * one whose name equals a typed line.
 */
#include "Deneme/Baslatici/Kumanda.h"

#include <cstdio>

namespace kovenar::deneme {

void Kumanda::ekle(QByteArray ad, QByteArray aciklama, std::function<QByteArray()> eylem)
{
    komutlar_.push_back({std::move(ad), std::move(aciklama), std::move(eylem)});
}

void Kumanda::tanit() const
{
    if (!komutlar_.empty())
        std::puts("Bu uçbirime yazıp Enter'a basabilirsiniz:");
    for (const Komut& komut : komutlar_)
        std::printf("  %s  %s\n", komut.ad.constData(), komut.aciklama.constData());
    std::fflush(stdout);
}

bool Kumanda::isle(const QByteArray& satir) const
{
    for (const Komut& komut : komutlar_) {
        // The line may carry its newline and capitals: "P\n" becomes "p". Names must therefore be
        // added in lower case.
        if (komut.ad == satir.trimmed().toLower()) {
            std::puts(komut.eylem().constData());
            std::fflush(stdout);
            return true;
        }
    }
    return false;
}

} // namespace kovenar::deneme
