/*
 * Hands each request to a section belonging to the calling account, looked up by the account's id;
 * the factory builds it the first time and the map keeps it for later requests.
 */
#pragma once

#include "Deneme/Sunucu/DenemeHesaplari.h"
#include "Deneme/Sunucu/SunucuBolumu.h"

#include <functional>
#include <map>
#include <memory>

namespace kovenar::deneme {

// Gives each account a section of its own, made with its first request.
class HesabaOzel final : public SunucuBolumu
{
public:
    using Fabrika = std::function<std::unique_ptr<SunucuBolumu>(DenemeHesabi&)>;

    HesabaOzel(DenemeHesaplari& hesaplar, Fabrika fabrika)
        : hesaplar_(hesaplar)
        , fabrika_(std::move(fabrika))
    {}

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override
    {
        // The result is dereferenced unchecked, so arayan must find an account for every request
        // that gets here.
        DenemeHesabi& arayan = *hesaplar_.arayan(istek);
        auto& bolum = bolumler_[arayan.id];
        if (!bolum)
            bolum = fabrika_(arayan);
        return bolum->isle(istek, govde);
    }

private:
    DenemeHesaplari& hesaplar_;
    Fabrika fabrika_;
    std::map<QString, std::unique_ptr<SunucuBolumu>> bolumler_;
};

} // namespace kovenar::deneme
