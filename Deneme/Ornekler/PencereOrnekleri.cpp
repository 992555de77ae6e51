/*
 * Covers the tray panel, the tray icon and the status page in unusual conditions. The page samples
 * share one pattern: a small function changes the preview environment, and sayfada joins it with a
 * page and a scenario. The two tray samples build their widgets directly, and only the panel among
 * them needs an environment.
 */
#include "EkranOrnegi.h"

#include "Kovenar/Kabuk/MenuCubuguIcerigi.h"
#include "Kovenar/Kabuk/MenuCubuguSimgesi.h"
#include "Kovenar/Kit/Kit.h"

namespace kovenar::ornekler {

namespace {

// Empties the account type and sets a name and an address long enough to test the narrow window,
// where they have the least room.
void tursuzVeUzunAdli(OnizlemeOrtami& o)
{
    o.servisler.hesap->hesapTuru.reset();
    o.servisler.hesap->ad = u"Av. Dr. İkbal Gülşah Kırımlıoğlu Çağlayangil"_s;
    o.servisler.hesap->eposta = u"ikbal.kirimlioglu.caglayangil@hukukburosu.example"_s;
}

void hataIletisi(OnizlemeOrtami& o)
{
    o.model.hataIletisi.ata(u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin."_s);
}

void guncellemeGerekli(OnizlemeOrtami& o)
{
    o.servisler.ozel = OzelDurum{OzelDurum::Tur::guncellemeGerekli, u"2.4.0"_s};
}

} // namespace

QList<Ornek> pencereOrnekleri()
{
    return {
        {u"tepsi"_s,
         {300, 386},
         [] {
             // Held by reference, because the panel goes on using the model after this function
             // returns.
             auto& onizleme = ortamKur(Senaryo::kopuk);
             onizleme.baslat();
             return new KartYuzeyi(dikey(0, {new MenuCubuguIcerigi(onizleme.model)}), {}, {});
         }},
        {u"tepsi-simgesi"_s,
         {},
         [] {
             // Called once for each form of the icon, this gives a row of four sizes, so the
             // sample shows eight pictures in all.
             const auto simgeler = [](bool uyari) {
                 QList<Oge> ogeler;
                 for (const int boy : {16, 24, 48, 64}) {
                     auto* resim = new QLabel;
                     // A pixmap is asked for at each size instead of scaling one, so the label
                     // shows what the icon itself supplies for that size.
                     resim->setPixmap(MenuCubuguSimgesi::simge(uyari).pixmap(boy));
                     ogeler.append(resim);
                 }
                 return yatay(8, ogeler);
             };
             return zemin(kartRengi, kenarli({16, 16, 16, 16}, yatay(24, {simgeler(false), simgeler(true)})));
         }},
        {u"pencere-tursuz"_s, enDar, sayfada(Sayfa::durum, tursuzVeUzunAdli)},
        {u"pencere-uyari"_s, enDar, sayfada(Sayfa::durum, hataIletisi, Senaryo::kopuk)},
        {u"ozel-eski-arac"_s, enDar, sayfada(Sayfa::durum, {}, Senaryo::eskiArac)},
        {u"ozel-kaldirildi"_s, enDar, sayfada(Sayfa::durum, {}, Senaryo::kaldirildi)},
        {u"ozel-guncelleme"_s, enDar, sayfada(Sayfa::durum, guncellemeGerekli),
         sirayla({u"Şimdi güncelle"_s})},
    };
}

} // namespace kovenar::ornekler
