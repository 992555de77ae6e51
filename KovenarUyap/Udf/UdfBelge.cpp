#include "KovenarUyap/Udf/UdfBelge.h"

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

} // namespace kovenar::uyap
