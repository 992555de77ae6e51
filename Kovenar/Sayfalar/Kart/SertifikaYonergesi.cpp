/*
 * Turns the days left on the e-signature certificate into a notice: none above 30, a warning from
 * 30 down to 0, an error below 0.
 */
#include "Kovenar/Sayfalar/Kart/SertifikaYonergesi.h"

#include "Kovenar/Kit/Parca/Kutular.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QLocale>

namespace kovenar::arayuz {

QString sertifikaBitisi(const SertifikaOzeti& sertifika)
{
    return QLocale(QLocale::Turkish).toString(istanbulda(sertifika.gecerlilikBitis).date(), u"d MMMM yyyy"_s);
}

QWidget* sertifikaYonergesi(const UygulamaModeli& model)
{
    const qint64 gun = model.sertifikaKalanGun();
    if (gun > 30)
        return nullptr;
    // From here on model.eimza and its certificate must be present, as both are dereferenced.
    const QString bitis = sertifikaBitisi(*model.eimza->sertifika);
    if (gun < 0)
        return yonergeKutusu(YonergeKutusu::Ton::hata, u"e-İmza sertifikanızın süresi doldu"_s,
                             u"Bu kartın sertifikası %1 tarihinde sona erdi; bu kartla artık belge "
                             u"imzalanamaz. Yenilenmiş kartınızı takın."_s.arg(bitis));
    // 0 gives "bugün", 1 gives "yarın" and 12 gives "12 gün sonra"; negative counts have returned
    // above.
    const QString ne = gun == 0 ? u"bugün"_s : gun == 1 ? u"yarın"_s : u"%1 gün sonra"_s.arg(gun);
    return yonergeKutusu(
        YonergeKutusu::Ton::uyari, u"e-İmza sertifikanızın süresi %1 doluyor"_s.arg(ne),
        u"Son geçerlilik günü %1. Yeni kartın gelmesi günler sürebilir; yenileme başvurunuzu "
        u"şimdiden yapın."_s.arg(bitis));
}

} // namespace kovenar::arayuz
