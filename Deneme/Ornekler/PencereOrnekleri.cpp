#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Ornekler.h"

#include "Kovenar/Kabuk/AnaPencere.h"
#include "Kovenar/Kabuk/MenuCubuguIcerigi.h"
#include "Kovenar/Kabuk/MenuCubuguSimgesi.h"
#include "Kovenar/Kit/Kit.h"

namespace kovenar::ornekler {

namespace {

using Senaryo = OnizlemeServisleri::Senaryo;

QWidget* pencere(Senaryo senaryo, std::function<void(OnizlemeOrtami&)> hazirla = {})
{
    // Lives as long as the program.
    static std::unique_ptr<OnizlemeOrtami> onizleme;
    onizleme = std::make_unique<OnizlemeOrtami>(senaryo);
    if (hazirla)
        hazirla(*onizleme);
    onizleme->baslat();
    auto* ana = new AnaPencere(onizleme->ortam);
    onizleme->model.pencereyiOneGetir = [ana] { ana->oneGetir(); };
    return ana;
}

} // namespace

QList<Ornek> pencereOrnekleri()
{
    return {
        {u"pencere"_s, {1440, 900}, [] { return pencere(Senaryo::kopuk); }},
        {u"pencere-dar"_s,
         {1000, 760},
         [] {
             return pencere(Senaryo::kopuk,
                            [](OnizlemeOrtami& o) { o.model.secilenSayfa.ata(Sayfa::ictihat); });
         }},
        {u"pencere-girissiz"_s,
         {1440, 900},
         [] {
             return pencere(Senaryo::ilkAcilis, [](OnizlemeOrtami& o) {
                 o.tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
             });
         }},
        {u"pencere-eski-arac"_s, {1000, 720}, [] { return pencere(Senaryo::eskiArac); }},
        {u"pencere-tursuz"_s,
         {1000, 720},
         [] {
             return pencere(Senaryo::olagan, [](OnizlemeOrtami& o) {
                 o.servisler.hesap->hesapTuru.reset();
                 o.servisler.hesap->ad = u"Av. Dr. İkbal Gülşah Kırımlıoğlu Çağlayangil"_s;
                 o.servisler.hesap->eposta = u"ikbal.kirimlioglu.caglayangil@hukukburosu.example"_s;
             });
         }},
        {u"pencere-uyari"_s,
         {1000, 720},
         [] {
             return pencere(Senaryo::kopuk, [](OnizlemeOrtami& o) {
                 o.model.hataIletisi.ata(
                     u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin."_s);
             });
         }},
        {u"tepsi"_s,
         {300, 386},
         [] {
             static OnizlemeOrtami onizleme(Senaryo::kopuk);
             onizleme.baslat();
             return new KartYuzeyi(dikey(0, {new MenuCubuguIcerigi(onizleme.model)}), {}, {});
         }},
        {u"tepsi-simgesi"_s,
         {420, 120},
         [] {
             const auto simgeler = [](bool uyari) {
                 QList<Oge> ogeler;
                 for (const int boy : {16, 24, 48, 64}) {
                     auto* resim = new QLabel;
                     resim->setPixmap(MenuCubuguSimgesi::simge(uyari).pixmap(boy));
                     ogeler.append(resim);
                 }
                 return yatay(8, ogeler);
             };
             return zemin(kartRengi, yatay(24, {simgeler(false), simgeler(true)}));
         }},
    };
}

} // namespace kovenar::ornekler
