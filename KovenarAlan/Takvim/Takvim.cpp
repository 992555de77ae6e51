/*
 * Gives stored events their source label and their form as an occurrence, and builds the key of an
 * occurrence.
 */
#include "KovenarAlan/Takvim/Takvim.h"

namespace kovenar {

std::optional<QString> TakvimEtkinligi::kaynakEtiketi() const
{
    if (kaynak == "uyap"_L1)
        return u"UYAP'tan aktarıldı"_s;
    if (kaynak == "asistan"_L1)
        return u"Asistan ekledi"_s;
    if (kaynak == "ice_aktarma"_L1)
        return u"İçe aktarıldı"_s;
    return std::nullopt;
}

// The instants are those of the stored event, for a series too. The occurrence's own mark stays
// unset, so anahtar() ends in a bare "|".
TakvimOrnegi TakvimOrnegi::etkinlikten(const TakvimEtkinligi& etkinlik)
{
    return {
        .id = etkinlik.id,
        .ornek = std::nullopt,
        .takvimId = etkinlik.takvimId,
        .baslik = etkinlik.baslik,
        .konum = etkinlik.konum,
        .dosya = etkinlik.dosya,
        .tumGun = etkinlik.tumGun,
        .baslangic = etkinlik.baslangic,
        .bitis = etkinlik.bitis,
        .baslangicTarih = etkinlik.baslangicTarih,
        .bitisTarih = etkinlik.bitisTarih,
        .tekrarli = etkinlik.tekrar.has_value(),
        .anaId = etkinlik.anaId,
        .kaynak = etkinlik.kaynak,
        .hatirlatmalar = etkinlik.hatirlatmalar,
        .salt = std::nullopt,
    };
}

QString TakvimOrnegi::anahtar() const
{
    // The id alone would be the same throughout a series.
    return id + u'|' + ornek.value_or(QString());
}

} // namespace kovenar
