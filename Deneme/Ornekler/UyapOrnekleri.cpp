/*
 * Lists four example windows of the Sayfa::uyap page, which differ in their Senaryo and in what a
 * hazirla function changes in the OnizlemeOrtami. All go through one helper, so they share the
 * page and vary only in state.
 */
#include "EkranOrnegi.h"

namespace kovenar::ornekler {

namespace {

// An example that needs nothing beyond its scenario leaves hazirla out; an empty function is then
// passed on.
QWidget* uyap(Senaryo senaryo, const std::function<void(OnizlemeOrtami&)>& hazirla = {})
{
    return sayfaPenceresi(Sayfa::uyap, senaryo, hazirla);
}

} // namespace

QList<Ornek> uyapOrnekleri()
{
    return {
        {u"uyap"_s,
         {1440, 900},
         [] {
             return uyap(Senaryo::kopuk,
                         [](OnizlemeOrtami& o) { o.servisler.uyap.adaletEimzaCalisiyor = false; });
         }},
        {u"uyap-hata"_s,
         {1440, 900},
         [] {
             return uyap(Senaryo::kopuk, [](OnizlemeOrtami& o) {
                 o.servisler.bilesenAyarla(Bilesen::eimza, BaglantiDurumu::kapali);
                 o.model.uyapHatasi.ata(
                     KovenarHatasi(u"UYAP_GIRIS"_s,
                                   u"Portal oturumu açmadı. Birkaç dakika sonra yeniden deneyin; sorun "
                                   u"sürerse UYAP duyurularına bakın."_s,
                                   502));
             });
         }},
        {u"uyap-bagli"_s, {1440, 900}, [] { return uyap(Senaryo::olagan); }},
        {u"uyap-baglaniyor"_s,
         {1440, 900},
         [] {
             // The scenario is a first start, so the wizard is marked as finished first. The card
             // part is connected while the UYAP part is still connecting, and that same part is
             // listed as busy, so that state and busy list agree.
             return uyap(Senaryo::ilkAcilis, [](OnizlemeOrtami& o) {
                 o.tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
                 o.servisler.bilesenAyarla(Bilesen::eimza, BaglantiDurumu::bagli);
                 o.servisler.bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::baglaniyor);
                 o.model.mesgulBilesenler.ata({Bilesen::uyapAvukat});
             });
         }},
    };
}

} // namespace kovenar::ornekler
