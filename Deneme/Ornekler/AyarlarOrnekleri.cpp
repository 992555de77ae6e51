#include "EkranOrnegi.h"

namespace kovenar::ornekler {

namespace {

const OrnekKaydi girisli{
    u"ayarlar"_s, {1440, 900}, [] { return sayfaPenceresi(Sayfa::ayarlar, Senaryo::olagan); }};
const OrnekKaydi girissiz{u"ayarlar-girissiz"_s, {1440, 900}, [] {
                              return sayfaPenceresi(
                                  Sayfa::ayarlar, Senaryo::ilkAcilis, [](OnizlemeOrtami& o) {
                                      o.tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
                                      o.guncelleyici.baslat();
                                  });
                          }};

} // namespace

} // namespace kovenar::ornekler
