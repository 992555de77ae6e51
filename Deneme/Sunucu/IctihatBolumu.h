#pragma once

#include "Deneme/Sunucu/SunucuBolumu.h"

#include <QDate>

namespace kovenar::deneme {

// The search for decisions, in some dozens that are made up.
class IctihatBolumu final : public SunucuBolumu
{
public:
    // A decision of two hundred pages.
    inline static const QString uzunKarar = u"uzun"_s;

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;

private:
    Cevap ara(const JSONDegeri& govde);

    QStringList gecmis_{u"kira bedelinin uyarlanması"_s, u"fazla çalışma ücreti ispat"_s};
};

} // namespace kovenar::deneme
