#pragma once

#include "Deneme/Sunucu/SunucuBolumu.h"

namespace kovenar::deneme {

// A few laws under their known names, with articles that are made up.
class MevzuatBolumu final : public SunucuBolumu
{
public:
    // The number of a law with 1,500 articles.
    inline static const QString uzunKanun = u"9999"_s;

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;
};

} // namespace kovenar::deneme
