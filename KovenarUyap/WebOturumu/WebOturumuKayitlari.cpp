#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

#include "KovenarAlan/Yanit/BelgeBicimi.h"

namespace kovenar::uyap {

bool SayfaYaniti::yarim() const
{
    // With these the engine notices a cut itself.
    return !basliklar.contains(u"content-length"_s) && !basliklar.contains(u"transfer-encoding"_s) &&
           !BelgeBicimi::butun(govde);
}

} // namespace kovenar::uyap
