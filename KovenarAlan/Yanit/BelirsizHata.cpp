#include "KovenarAlan/Yanit/BelirsizHata.h"

namespace kovenar {

KovenarHatasi belirsizSay(KovenarHatasi hata)
{
    hata.ayrinti.insert(u"belirsiz"_s, u"true"_s);
    return hata;
}

bool belirsizMi(const std::exception& hata)
{
    const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
    return bizim && (bizim->kod == "BELIRSIZ"_L1 || bizim->ayrinti.value(u"belirsiz"_s) == "true"_L1);
}

} // namespace kovenar
