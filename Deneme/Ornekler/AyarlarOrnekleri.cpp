#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Ayarlar/GuncellemeSayfasi.h"

namespace kovenar::ornekler {

QList<Ornek> ayarlarOrnekleri()
{
    return {
        {u"ayarlar"_s, {1440, 1220}, [] { return sayfaPenceresi(Sayfa::ayarlar, Senaryo::olagan); }},
        {u"ayarlar-girissiz"_s,
         {1440, 900},
         [] {
             return sayfaPenceresi(Sayfa::ayarlar, Senaryo::ilkAcilis, [](OnizlemeOrtami& o) {
                 o.tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
                 o.guncelleyici.baslat();
             });
         }},
        {u"ayarlar-cikis"_s, enDar, sayfada(Sayfa::ayarlar), sirayla({u"Hesaptan çık"_s})},
        {u"ayarlar-guncelleme"_s, enDar, sayfada(Sayfa::ayarlar),
         [](QWidget* pencere) {
             acikOrtam().guncelleyici.baslat();
             (new GuncellemeSayfasi(acikOrtam().guncelleyici, pencere))->open();
         }},
    };
}

} // namespace kovenar::ornekler
