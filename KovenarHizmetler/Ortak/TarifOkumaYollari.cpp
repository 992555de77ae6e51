#include "KovenarHizmetler/Ortak/TarifOkumaYollari.h"

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

#include <algorithm>

namespace kovenar::hizmet {

bool tarifOkuyorMu(const uyap::UcTarifi& tarif, const QString& portalYolu)
{
    static const QStringList okumalar{
        u"dosyaAyrinti"_s,     u"taraflar"_s,         u"borcluList"_s,      u"tahsilatReddiyat"_s,
        u"islemTurleri"_s,     u"harcMasrafHesabi"_s, u"yargiBirimleri"_s,  u"dosyaAra"_s,
        u"durusmaSorgula"_s,   u"evrakListeSayfa"_s,  u"evrakIndir"_s,      u"safahat"_s,
        u"kisiSorgula"_s,      u"kurumSorgula"_s,     u"iller"_s,           u"adliyeler"_s,
        u"barokartBakiyesi"_s, u"odemeTipleri"_s,     u"bankaHacziParams"_s};
    const QString aranan = yalinYol(portalYolu);
    const auto ayni = [&](const std::optional<QString>& yol) { return yol && yalinYol(*yol) == aranan; };
    return !aranan.isEmpty() &&
           (std::ranges::any_of(okumalar, [&](const QString& ad) { return ayni(tarif.ep.value(ad)); }) ||
            std::ranges::any_of(tarif.mal.keys(), [&](const QString& tip) {
                return !UyapSiniflama::ucretliMi(tip) && ayni(tarif.malYolu(tip));
            }));
}

} // namespace kovenar::hizmet
