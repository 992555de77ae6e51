#include "EkranOrnegi.h"

namespace kovenar::ornekler {

QList<Ornek> ayarlarOrnekleri()
{
    return {
        {u"ayarlar"_s, {1440, 900}, [] { return sayfaPenceresi(Sayfa::ayarlar, Senaryo::olagan); }},
        {u"ayarlar-girissiz"_s,
         {1440, 900},
         [] {
             return sayfaPenceresi(Sayfa::ayarlar, Senaryo::ilkAcilis, [](OnizlemeOrtami& o) {
                 o.tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
                 o.guncelleyici.baslat();
             });
         }},
    };
}

} // namespace kovenar::ornekler
