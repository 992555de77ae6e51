/*
 * Fills the PIN state from a token's flag word or from JSON, and writes it back as JSON. The
 * card's number and the driver's error are not part of that JSON, so they are empty after a round
 * trip.
 */
#include "KovenarImza/Kart/KartPortu.h"

namespace kovenar::imza {

PinBayraklari PinBayraklari::okunan(quint64 tokenBayraklari)
{
    const auto bit = [tokenBayraklari](quint64 maske) { return (tokenBayraklari & maske) != 0; };
    // 0x50000 gives countLow and locked as true, finalTry and toBeChanged as false. A bit that is
    // not set is a definite no.
    return {true, bit(0x10000), bit(0x20000), bit(0x40000), bit(0x80000), std::nullopt};
}

PinBayraklari PinBayraklari::okunmadi(QString neden)
{
    // The four flags stay empty, not false: nobody knows whether the card is locked.
    PinBayraklari bayraklar;
    bayraklar.neden = std::move(neden);
    return bayraklar;
}

std::optional<PinBayraklari> PinBayraklari::coz(const JSONDegeri& deger)
{
    // Only "okundu" is required; without it there is no result at all, while the other members may
    // be missing.
    const auto okundu = deger[u"okundu"].mantiksalDegeri();
    if (!okundu)
        return std::nullopt;
    return PinBayraklari{*okundu,
                         deger[u"countLow"].mantiksalDegeri(),
                         deger[u"finalTry"].mantiksalDegeri(),
                         deger[u"locked"].mantiksalDegeri(),
                         deger[u"toBeChanged"].mantiksalDegeri(),
                         deger[u"neden"].metinDegeri()};
}

JSONDegeri PinBayraklari::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar({{u"okundu"_s, okundu},
                                       {u"countLow"_s, countLow},
                                       {u"finalTry"_s, finalTry},
                                       {u"locked"_s, locked},
                                       {u"toBeChanged"_s, toBeChanged},
                                       {u"neden"_s, neden}});
}

} // namespace kovenar::imza
