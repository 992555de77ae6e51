#include "KovenarAltyapi/Depo/CihazBelirteci.h"

namespace kovenar::altyapi {

std::optional<QString> cihazBelirteci(KasaPortu& kasa)
{
    try {
        const auto belirtec = kasa.metinOku(KasaHesabi::cihazBelirteci);
        return belirtec && !belirtec->isEmpty() ? belirtec : std::nullopt;
    } catch (const KovenarHatasi&) {
        return std::nullopt;
    }
}

KovenarHatasi hesapYok()
{
    return {HataKodlari::hesapYok, u"Kovenar hesabınızla giriş yapılmamış."_s, 401};
}

QString gerekliBelirtec(KasaPortu& kasa)
{
    const auto belirtec = kasa.metinOku(KasaHesabi::cihazBelirteci);
    if (!belirtec || belirtec->isEmpty())
        throw hesapYok();
    return *belirtec;
}

} // namespace kovenar::altyapi
