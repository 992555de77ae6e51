#pragma once

#include "Deneme/Sunucu/SunucuBolumu.h"
#include "Deneme/Uets/SahteUets.h"
#include "KovenarAlan/Tebligat/Esitleme.h"
#include "KovenarAlan/Tebligat/Tebligat.h"

namespace kovenar::deneme {

// The server's copy of the notifications and its synchronisation, which takes them straight from the
// stand-in of UETS.
class TebligatBolumu final : public SunucuBolumu
{
public:
    TebligatBolumu(const SahteUets& uets, SaatPortu& saat);

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;

private:
    void esitle();

    const SahteUets& uets_;
    SaatPortu& saat_;
    TebligatListesi kayitli_;
    EsitlemeDurumu durum_{.acik = true, .aracBagli = true};
};

} // namespace kovenar::deneme
