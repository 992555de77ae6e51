#include "KovenarHizmetler/Ortak/TarifOkumaYollari.h"

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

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
    bool okuyan = false, baska = false;
    const auto bak = [&](const QString& yol, bool okur) {
        if (yalinYol(yol) == aranan)
            (okur ? okuyan : baska) = true;
    };
    for (const auto& [ad, yol] : tarif.ep.asKeyValueRange())
        bak(yol, okumalar.contains(ad));
    for (const QString& tip : tarif.mal.keys())
        bak(tarif.malYolu(tip).value_or(QString()), !UyapSiniflama::ucretliMi(tip));
    return !aranan.isEmpty() && okuyan && !baska;
}

} // namespace kovenar::hizmet
