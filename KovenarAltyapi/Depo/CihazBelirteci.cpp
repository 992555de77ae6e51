/*
 * Reads the token in three degrees of strictness: cihazBelirteci swallows vault errors,
 * okunanBelirtec lets them through, and gerekliBelirtec also throws when there is no token.
 */
#include "KovenarAltyapi/Depo/CihazBelirteci.h"

namespace kovenar::altyapi {

std::optional<QString> cihazBelirteci(KasaPortu& kasa)
{
    try {
        return okunanBelirtec(kasa);
    } catch (const KovenarHatasi&) {
        return std::nullopt;
    }
}

std::optional<QString> okunanBelirtec(KasaPortu& kasa)
{
    const auto belirtec = kasa.metinOku(KasaHesabi::cihazBelirteci);
    // Empty counts as none, because sirriSil overwrites with no bytes what it cannot delete.
    return belirtec && !belirtec->isEmpty() ? belirtec : std::nullopt;
}

KovenarHatasi hesapYok()
{
    return {HataKodlari::hesapYok, u"Kovenar hesabınızla giriş yapılmamış."_s, 401};
}

QString gerekliBelirtec(KasaPortu& kasa)
{
    if (const auto belirtec = okunanBelirtec(kasa))
        return *belirtec;
    throw hesapYok();
}

} // namespace kovenar::altyapi
