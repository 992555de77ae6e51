/*
 * Names a document by its type, or by "Evrak" and its number where the type is empty.
 */
#include "KovenarAlan/Portal/AvukatDosyasi.h"

namespace kovenar {

QString AvukatEvraki::gorunenAd() const
{
    if (!tur.isEmpty())
        return tur;
    return birimEvrakNo.isEmpty() ? u"Evrak"_s : u"Evrak "_s + birimEvrakNo;
}

QString AvukatEvraki::dosyaAdi() const
{
    return birimEvrakNo.isEmpty() ? gorunenAd() : gorunenAd() + u' ' + birimEvrakNo;
}

} // namespace kovenar
