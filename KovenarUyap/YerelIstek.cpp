/*
 * Turns a local API request into the portal module's record; two flags become headers, which
 * arkaPlanda and meslektasin read back.
 */
#include "KovenarUyap/YerelIstek.h"

namespace kovenar::uyap {

YerelIstek::YerelIstek(const IstekBaglami& baglam, const JSONDegeri& istekGovdesi,
                       std::function<bool()> ayrildi)
    : yontem(baglam.yontem.toUpper())
    , yol(baglam.yol)
    , sorgu(baglam.sorgu)
    , kapsam(baglam.mcpKapsami() ? Kapsam::mcp : Kapsam::tarayici)
    , pin(baglam.pin)
    , istemciAyrildi(std::move(ayrildi))
{
    // A GET leaves `govde` absent, whatever body came with it.
    if (yontem != "GET"_L1)
        govde = istekGovdesi;
    if (baglam.arkaPlan)
        basliklar[u"x-tz-arka-plan"_s] = u"1"_s;
    if (baglam.ortakIc)
        basliklar[u"x-tz-ortak-ic"_s] = u"1"_s;
}

} // namespace kovenar::uyap
