/*
 * Shows the status page for the connections in their good and bad states. A scenario supplies the
 * starting state and a preparation step adjusts the model, the preferences or the services before
 * the window appears. The last sample differs: it reports its error after the window is shown,
 * through the open environment.
 */
#include "EkranOrnegi.h"

namespace kovenar::ornekler {

namespace {

// By default hazirla is an empty function, handed on as it is; calling an empty std::function
// would throw.
QWidget* durum(Senaryo senaryo, const std::function<void(OnizlemeOrtami&)>& hazirla = {})
{
    return sayfaPenceresi(Sayfa::durum, senaryo, hazirla);
}

} // namespace

QList<Ornek> durumOrnekleri()
{
    return {
        // Dropped, connecting, busy and never set up, side by side.
        {u"durum"_s,
         {1440, 900},
         [] {
             // The scenario supplies the dropped connections; the skipped step and the busy
             // component are added by hand, so that one picture holds all of them.
             return durum(Senaryo::kopuk, [](OnizlemeOrtami& o) {
                 o.model.atlananAdimlar.ata({SihirbazAdimi::yapayZeka});
                 o.model.mesgulBilesenler.ata({Bilesen::uets});
             });
         }},
        {u"durum-baska-bilgisayar"_s, {1440, 900}, [] { return durum(Senaryo::baskaBilgisayar); }},
        {u"durum-girissiz"_s,
         {1440, 900},
         [] {
             return durum(Senaryo::ilkAcilis, [](OnizlemeOrtami& o) {
                 // Without this mark a first launch would still have its wizard ahead; the card is
                 // also taken out, so the page has neither an account nor a card to show.
                 o.tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
                 o.servisler.eimza.kartTakili = false;
             });
         }},
        {u"durum-uzun"_s,
         {1000, 720},
         [] {
             return durum(Senaryo::sorunlu, [](OnizlemeOrtami& o) {
                 using enum SihirbazAdimi;
                 o.model.atlananAdimlar.ata({SihirbazAdimi::uyap, yapayZeka});
                 // The message is several sentences long on purpose: in a window only 1000 wide it
                 // has to wrap without pushing the rest of the page aside.
                 o.servisler.bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::kopuk,
                                           u"Portal oturumu kapattı: aynı e-imza ile başka bir bilgisayarda "
                                           u"oturum açıldığı için bu bilgisayardaki oturum sonlandırıldı. "
                                           u"Yeniden bağlanırsanız diğer oturum kapanır."_s);
             });
         }},
        {u"durum-sertifika"_s,
         {1000, 720},
         [] {
             return durum(Senaryo::olagan, [](OnizlemeOrtami& o) {
                 // The time is reckoned from the sample clock, 86'400'000 ms or one day back, so
                 // it lies in the past whatever that clock says.
                 o.servisler.eimza.sertifika =
                     SertifikaOzeti{u"ELİF ŞAHİNOĞLU"_s, {}, o.saat.simdiMs() - 86'400'000};
             });
         }},
        {u"durum-olagan"_s,
         {1000, 900},
         sayfada(Sayfa::durum,
                 [](OnizlemeOrtami& o) {
                     o.servisler.bilesenAyarla(Bilesen::asistanlar, BaglantiDurumu::bagli);
                 })},
        {u"durum-yerel-api"_s, enDar, sayfada(Sayfa::durum),
         [](QWidget*) {
             // The error is written straight into the model, so the picture needs no port that is
             // really taken.
             acikOrtam().model.sunucuHatasi.ata(KovenarHatasi(
                 u"PORT"_s, u"7373 numaralı port başka bir program tarafından kullanılıyor."_s, 500));
         }},
    };
}

} // namespace kovenar::ornekler
