#pragma once

#include "Deneme/Sunucu/SunucuBolumu.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <functional>

namespace kovenar::deneme {

// What reaches the account from outside: API keys, assistants and computers, and the privacy setting.
class BaglantilarBolumu final : public SunucuBolumu
{
public:
    static constexpr int anahtarSiniri = 3;

    explicit BaglantilarBolumu(const SaatPortu& saat);

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;

    JSONDegeri::Dizi anahtarlar, uygulamalar, cihazlar;
    bool tcknMaske = true;
    bool epostaDogrulandi = true;
    // The caller is the first of the computers.
    std::function<void()> buBilgisayarKaldirildi;

private:
    JSONDegeri durum() const;
    Cevap anahtarUret(const QString& ad);

    const SaatPortu& saat_;
};

} // namespace kovenar::deneme
