#pragma once

#include "Deneme/Sunucu/DenemeHesaplari.h"
#include "Deneme/Sunucu/SunucuBolumu.h"
#include "Deneme/Sunucu/TaslakDefteri.h"

namespace kovenar::deneme {

// The server's paths under "/taslaklar", with drafts for the stand-in portal's cases. A POST of a draft's
// members to "/taslaklar" itself plays the assistant who writes a new one.
class TaslaklarBolumu final : public SunucuBolumu
{
public:
    explicit TaslaklarBolumu(const SaatPortu& saat);

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;

    // A statement that can be filed to the stand-in portal.
    static Taslak beyanDilekcesi();

    TaslakDefteri defter;
    // Whose password approves a draft; without one, the first password.
    const DenemeHesabi* sahip = nullptr;

private:
    JSONDegeri yanitla(const HTTPIstegi& istek, const JSONDegeri& govde);
    Taslak degistir(const QString& id, const QString& adim, const JSONDegeri& govde);
};

} // namespace kovenar::deneme
