#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

#include "KovenarAlan/Yanit/BelgeBicimi.h"

namespace kovenar::uyap {

bool SayfaYaniti::yarim() const
{
    // With these the engine notices a cut itself.
    return !basliklar.contains(u"content-length"_s) && !basliklar.contains(u"transfer-encoding"_s) &&
           !BelgeBicimi::butun(govde);
}

QString SayfaYaniti::icerikTuru() const
{
    const QString kendi = BelgeBicimi::icerikTuru(govde), soylenen = basliklar.value(u"content-type"_s);
    if (!kendi.isEmpty())
        return kendi;
    return soylenen.isEmpty() ? u"application/octet-stream"_s : soylenen;
}

} // namespace kovenar::uyap
