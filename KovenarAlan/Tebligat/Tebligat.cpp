/*
 * Gives each reading state of a notification its Turkish label; an unfamiliar state has one too,
 * so the switch covers the whole enum.
 */
#include "KovenarAlan/Tebligat/Tebligat.h"

namespace kovenar {

QString etiket(TebligatDurumu durum)
{
    switch (durum) {
    case TebligatDurumu::okundu:
        return u"Açıldı"_s;
    case TebligatDurumu::sayildi:
        return u"Okunmuş sayıldı"_s;
    case TebligatDurumu::okunmadi:
        return u"Açılmamış"_s;
    case TebligatDurumu::bilinmiyor:
        return u"Bilinmiyor"_s;
    }
    Q_UNREACHABLE();
}

} // namespace kovenar
