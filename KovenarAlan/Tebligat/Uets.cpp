#include "KovenarAlan/Tebligat/Uets.h"

namespace kovenar {

UetsOturumu UetsOturumu::coz(const JSONDegeri& yanit)
{
    return {
        .durum = hamdan<Durum>(yanit[u"status"].metinDegeri().value_or(QString()).toUpper())
                     .value_or(Durum::bagliDegil),
        .sonHata = yanit[u"lastError"].metinDegeri(),
        .hata = yanit[u"error"].metinDegeri(),
        .kod = yanit[u"code"].metinDegeri(),
        .pinKoruma = yanit[u"pinKoruma"].jsDogru(),
    };
}

} // namespace kovenar
