#include "EkranOrnegi.h"

#include "Deneme/Dongu.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatModeli.h"
#include "Kovenar/Sayfalar/Mevzuat/MevzuatModeli.h"

namespace kovenar::ornekler {

namespace {

// The page, after `hazirla` has used its model.
template <class M>
std::function<QWidget*()> sayfa(Sayfa hangisi, void (*hazirla)(M&))
{
    return [=] {
        return sayfaPenceresi(hangisi, Senaryo::olagan, [=](OnizlemeOrtami& o) {
            hazirla(o.modeller.al<M>(o.kaynakServisleri.kaynak(), o.saat));
        });
    };
}

void kararAra(IctihatModeli& model)
{
    model.degistir([](IctihatDurumu& d) {
        d.sorgu = IctihatMetinleri::ornekSorgular().first();
        d.filtre = {{u"yargitay"_s, u"bam"_s}, u"3. Hukuk"_s, {}, {}, {}, {}};
    });
    model.ara();
    deneme::dondur([&] { return model.durum().yanit.has_value(); });
    model.sonucSec(u"k0"_s);
}

void bulamadan(IctihatModeli& model)
{
    model.ata(&IctihatDurumu::sorgu, u"uzay hukuku"_s);
    model.ara();
}

void sunucuGidince(IctihatModeli& model)
{
    kararAra(model);
    acikOrtam().kaynakServisleri.baglantiPortu.hat.kopuk = true;
    model.sonucSec(u"k1"_s);
    bulamadan(model);
}

void kanunOku(MevzuatModeli& model)
{
    model.kanunSec(u"2004"_s);
    model.ata(&MevzuatDurumu::sorgu, u"İİK 68/a"_s);
    model.ara();
}

void maddeAra(MevzuatModeli& model)
{
    model.ata(&MevzuatDurumu::sorgu, u"haksız fiil zamanaşımı"_s);
    model.ara();
}

} // namespace

QList<Ornek> kaynakOrnekleri()
{
    return {
        {u"ictihat-giris"_s, {1440, 900}, [] { return sayfaPenceresi(Sayfa::ictihat, Senaryo::olagan); }},
        {u"ictihat"_s, {1440, 900}, sayfa(Sayfa::ictihat, kararAra)},
        {u"mevzuat"_s, {1440, 900}, sayfa(Sayfa::mevzuat, kanunOku)},
        {u"mevzuat-arama"_s, {1000, 720}, sayfa(Sayfa::mevzuat, maddeAra)},
        {u"ictihat-bos"_s, enDar, sayfa(Sayfa::ictihat, bulamadan)},
        {u"ictihat-hata"_s, enDar, sayfa(Sayfa::ictihat, sunucuGidince)},
        {u"mevzuat-giris-hata"_s, enDar,
         sayfada(Sayfa::mevzuat,
                 [](OnizlemeOrtami& o) { o.kaynakServisleri.baglantiPortu.hat.kopuk = true; })},
    };
}

} // namespace kovenar::ornekler
