#include "KovenarUyap/Udf/UdfBelge.h"

#include "KovenarTemel/Metin/SayiOkuma.h"

namespace kovenar::uyap {

bool UdfTablo::operator==(const UdfTablo& diger) const
{
    return satirlar == diger.satirlar && sutunlar == diger.sutunlar && kenarlikli == diger.kenarlikli &&
           satirYukseklikleri == diger.satirYukseklikleri;
}

UdfBelge UdfBelge::bos()
{
    return {.bloklar = {UdfParagraf{.runlar = {UdfRun{}}}}};
}

std::optional<double> ilkSekmeDuragi(QStringView sekmeler)
{
    for (const QStringView parca : sekmeler.tokenize(u':', Qt::SkipEmptyParts)) {
        const auto deger = katiOndalik(parca);
        return deger && *deger > 0 ? deger : std::nullopt;
    }
    return {};
}

QString tekSekme(std::optional<double> durak)
{
    return durak.value_or(0) > 0 ? QString::number(*durak, 'f', 1) + ":0:0"_L1 : QString();
}

} // namespace kovenar::uyap
