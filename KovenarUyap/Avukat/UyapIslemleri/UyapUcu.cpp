#include "KovenarUyap/Avukat/UyapIslemleri/UyapUcu.h"

#include <QHash>

namespace kovenar::uyap {

const UyapUcu* UyapUclari::bul(const QString& yontem, const QString& yol)
{
    static const auto tumu = [] {
        QHash<QString, UyapUcu> uclar;
        for (const Tablo& tablo : {oturum(), dosya(), malvarligi(), dosyaAcilisi(), icra(), evrak()}) {
            for (const UyapUcu& uc : tablo)
                uclar.insert(hamDeger(uc.islem), uc);
        }
        return uclar;
    }();
    const auto uc = tumu.constFind(yol);
    return uc != tumu.cend() && yontem == uc->yontem ? &*uc : nullptr;
}

} // namespace kovenar::uyap
