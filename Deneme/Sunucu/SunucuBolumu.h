#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

namespace kovenar::deneme {

struct Cevap
{
    int durum = 200;
    JSONDegeri govde = JSONDegeri::Nesne{};
    // Sent in place of the JSON body.
    std::optional<QByteArray> ham;
};

inline Cevap ret(int durum, const QString& kod, const QString& ileti)
{
    return {durum, JSONDegeri::Nesne{{u"kod"_s, kod}, {u"hata"_s, ileti}}};
}

// One subject of the maker's server, with its own state: the calendar, the drafts, the cloud archive.
class SunucuBolumu
{
public:
    virtual ~SunucuBolumu() = default;
    // Asked for signed-in callers only. Nothing: the path is another section's.
    virtual std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) = 0;
};

} // namespace kovenar::deneme
