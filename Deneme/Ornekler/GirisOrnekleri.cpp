#include "EkranOrnegi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Giris/GirisEkrani.h"
#include "Kovenar/Sayfalar/Sihirbaz/SihirbazEkrani.h"

namespace kovenar::ornekler {

namespace {

using Mod = GirisModeli::Mod;
using Saglayici = SosyalGirdi::Saglayici;

const QString uzunEposta = u"ikbal.gulsah.kirimlioglu.caglayangil@hukukburosu.example"_s;

// The sample server answers at once; countdowns run as usual.
class AceleciSaat : public SistemSaati
{
public:
    Gorev<void> bekle(qint64 ms) override { return SistemSaati::bekle(ms < 1000 ? 0 : ms); }
};

GirisEkrani* giris(OnizlemeOrtami& onizleme, Mod mod, const std::function<void(GirisModeli&)>& hazirla = {})
{
    auto* ekran = new GirisEkrani(onizleme.ortam, {}, mod);
    if (hazirla)
        hazirla(ekran->model());
    return ekran;
}

// Cards side by side, as high as each needs.
QWidget* yanYana(const QList<QWidget*>& kartlar)
{
    QList<Oge> ogeler;
    for (QWidget* kart : kartlar)
        ogeler << pay(ustte(kart));
    return new KaydirmaAlani(
        zemin(zeminRengi, kenarli({24, 24, 24, 24}, dikey(0, {yatay(24, ogeler), esnek()}))));
}

QWidget* sihirbaz(SihirbazAdimi adim, const std::function<void(OnizlemeOrtami&)>& hazirla = {})
{
    auto& o = ortamKur(Senaryo::ilkAcilis);
    o.servisler.bilesenAyarla(Bilesen::eimza, BaglantiDurumu::bagli);
    if (adim != SihirbazAdimi::giris)
        o.servisler.girisYap();
    if (hazirla)
        hazirla(o);
    o.model.sihirbazAdimi.ata(adim);
    o.baslat();
    return new SihirbazEkrani(o.ortam);
}

} // namespace

QList<Ornek> girisOrnekleri()
{
    return {
        {u"giris"_s,
         {1208, 860},
         [] {
             auto& ortam = ortamKur(Senaryo::ilkAcilis).ortam;
             return new OturumKapisi(
                 u"Takvim"_s, {}, [&ortam](const QString& a) { return new GirisEkrani(ortam, a); }, false);
         }},
        {u"giris-kayit"_s,
         {1440, 1000},
         [] {
             auto& o = ortamKur(Senaryo::ilkAcilis);
             return yanYana({giris(o, Mod::kayit),
                             giris(o, Mod::kayit,
                                   [](GirisModeli& m) {
                                       m.form.eposta = uzunEposta;
                                       m.form.tur = HesapTuru::bilirkisi;
                                       m.form.sifre = u"kisa1"_s;
                                       m.gonder();
                                   }),
                             giris(o, Mod::sosyalOnay)});
         }},
        {u"giris-durumlar"_s,
         {1440, 900},
         [] {
             auto& o = ortamKur(Senaryo::ilkAcilis);
             return yanYana(
                 {giris(o, Mod::giris,
                        [](GirisModeli& m) {
                            m.form.eposta = u"elif@"_s;
                            m.gonder();
                        }),
                  giris(o, Mod::giris,
                        [](GirisModeli& m) {
                            m.form.eposta = uzunEposta;
                            m.form.sifre = u"gizli123"_s;
                            m.gonder();
                        }),
                  giris(o, Mod::giris, [](GirisModeli& m) { m.saglayiciylaGir(Saglayici::google); })});
         }},
        {u"giris-posta"_s,
         {1440, 900},
         [] {
             static AceleciSaat saat;
             auto& o = ortamKur(Senaryo::ilkAcilis, &saat);
             const auto hazirla = [](GirisModeli& m) {
                 m.form.eposta = uzunEposta;
                 m.form.sifre = u"gizli123"_s;
                 m.form.tur = HesapTuru::avukat;
                 m.form.onay = true;
                 m.gonder();
             };
             return yanYana(
                 {giris(o, Mod::kayit, hazirla), giris(o, Mod::unuttum), giris(o, Mod::unuttum, hazirla)});
         }},
        {u"sihirbaz-1-giris"_s, {1440, 900}, [] { return sihirbaz(SihirbazAdimi::giris); }},
        {u"sihirbaz-1-tur"_s,
         {1000, 720},
         [] {
             return sihirbaz(SihirbazAdimi::giris, [](OnizlemeOrtami& o) {
                 o.servisler.girisYap(OnizlemeServisleri::ornekHesap({}));
             });
         }},
        {u"sihirbaz-2-uyap"_s,
         {1440, 900},
         [] {
             return sihirbaz(SihirbazAdimi::uyap,
                             [](OnizlemeOrtami& o) { o.servisler.eimza.surucuAd = u"AKİS"_s; });
         }},
        {u"sihirbaz-2-kartsiz"_s,
         {1000, 720},
         [] {
             return sihirbaz(SihirbazAdimi::uyap, [](OnizlemeOrtami& o) {
                 o.servisler.bilesenAyarla(Bilesen::eimza, BaglantiDurumu::kapali);
             });
         }},
        {u"sihirbaz-2-hata"_s,
         {1000, 720},
         [] {
             return sihirbaz(SihirbazAdimi::uyap, [](OnizlemeOrtami& o) {
                 o.model.uyapHatasi.ata(KovenarHatasi(HataKodlari::adaletEimzaKapali, {}, 503));
             });
         }},
        {u"sihirbaz-2-baglaniyor"_s,
         {1000, 720},
         [] {
             return sihirbaz(SihirbazAdimi::uyap,
                             [](OnizlemeOrtami& o) { o.model.mesgulBilesenler.ata({Bilesen::uyapAvukat}); });
         }},
        {u"sihirbaz-3-asistan"_s, {1000, 720}, [] { return sihirbaz(SihirbazAdimi::yapayZeka); }},
        {u"sihirbaz-2-vatandas"_s,
         {1000, 720},
         [] {
             return sihirbaz(SihirbazAdimi::vatandas, [](OnizlemeOrtami& o) {
                 o.servisler.girisYap(OnizlemeServisleri::ornekHesap(HesapTuru::vatandas));
                 o.model.mesgulBilesenler.ata({Bilesen::uyapVatandas});
             });
         }},
        {u"sihirbaz-4-hazir"_s,
         {1440, 900},
         [] {
             return sihirbaz(SihirbazAdimi::hazir,
                             [](OnizlemeOrtami& o) { o.model.atlananAdimlar.ata({SihirbazAdimi::uyap}); });
         }},
    };
}

} // namespace kovenar::ornekler
