#include "KovenarUyap/WebOturumu/AgHatasi.h"

#include "KovenarUyap/Desen.h"

namespace kovenar::uyap {

bool AgHatasi::zamanAsimiMi(const QString& metin)
{
    static const Desen desen(u"timeout|zamanAsimi"_s);
    return desen.bulur(metin);
}

bool AgHatasi::agHatasiMi(const QString& metin)
{
    static const Desen desen(
        uR"(timeout|Timeout\s*\d+ms|ETIMEDOUT|ECONNRESET|ECONNREFUSED|ECONNABORTED|socket hang up|network|EAI_AGAIN|Load failed|Failed to fetch)"_s);
    return desen.bulur(metin);
}

} // namespace kovenar::uyap
