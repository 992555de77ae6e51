#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

namespace kovenar::uyap {

bool SayfaYaniti::yarim() const
{
    // With these the engine notices a cut itself.
    if (basliklar.contains(u"content-length"_s) || basliklar.contains(u"transfer-encoding"_s))
        return false;
    if (govde.startsWith("%PDF"))
        return !govde.right(2048).contains("%%EOF");
    if (!govde.startsWith("PK\x03\x04"))
        return false;
    constexpr qsizetype sonKayit = 22, enUzunAciklama = 65'535;
    return !govde.right(sonKayit + enUzunAciklama)
                .chopped(std::min(govde.size(), sonKayit - 4))
                .contains("PK\x05\x06");
}

} // namespace kovenar::uyap
