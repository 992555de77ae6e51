#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Taslak/OnayKutusuEkrani.h"
#include "Kovenar/Sayfalar/Taslak/UdfGonderPenceresi.h"

#include <QCheckBox>
#include <QComboBox>

namespace kovenar::ornekler {

namespace {

void hemenYanitlasin(OnizlemeOrtami& o)
{
    o.panelServisleri.taslaklar.gecikmeMs = 0;
}

// The sidebar does not offer this page.
QWidget* onayKutusu(const std::function<void(deneme::TaslakDefteri&)>& hazirla)
{
    static std::unique_ptr<OnizlemeOrtami> o;
    o = std::make_unique<OnizlemeOrtami>(Senaryo::olagan);
    hemenYanitlasin(*o);
    hazirla(o->panelServisleri.taslaklar.defter);
    o->baslat();
    return new OnayKutusuEkrani(o->ortam, [](const Taslak&, const TaslakBildirimi&) {});
}

const ArayuzOrtami* ortam = nullptr;

QWidget* gonderimIcin()
{
    return sayfaPenceresi(Sayfa::durum, Senaryo::olagan, [](OnizlemeOrtami& o) {
        hemenYanitlasin(o);
        ortam = &o.ortam;
    });
}

void sayfacigiDoldur(QWidget* pencere, bool gonder)
{
    auto* sayfacik = new UdfGonderPenceresi(*ortam, pencere,
                                            {u"Cevap dilekçesi"_s,
                                             u"Esas No: 2026/4180"_s,
                                             {u"Ankara 3. Asliye Hukuk Mahkemesi"_s, u"2026/418"_s, {}, {}},
                                             [] { return QByteArray(); }});
    sayfacik->open();
    bas(sayfacik, u"Dosyayı UYAP'ta doğrula"_s);
    Q_EMIT sayfacik->findChild<QComboBox*>()->activated(1);
    bas(sayfacik, u"Mahkemeyi"_s);
    if (gonder)
        bas(sayfacik, u"UYAP'a gönder"_s);
}

} // namespace

QList<Ornek> taslakOrnekleri()
{
    return {
        {u"onay-kutusu"_s, {1208, 1400}, [] { return onayKutusu([](auto&) {}); }},
        {u"onay-kutusu-belirsiz"_s,
         {1000, 1400},
         [] {
             return onayKutusu([](deneme::TaslakDefteri& defter) {
                 defter.sil(u"t1"_s);
                 GonderimSonucuGovdesi sonuc;
                 sonuc.icerikSha256 = *defter.ayrinti(u"t2"_s).taslak.icerikSha256;
                 defter.onayla(u"t2"_s, OnizlemeTaslaklari::sifre, defter.beyan.surum, sonuc.icerikSha256);
                 defter.baslat(u"t2"_s, sonuc.icerikSha256);
                 defter.sonucYaz(u"t2"_s, sonuc);
             });
         }},
        {u"uyapa-gonder"_s, {1000, 720}, gonderimIcin, [](QWidget* p) { sayfacigiDoldur(p, false); }},
        {u"uyapa-gonder-sonuc"_s, {1000, 720}, gonderimIcin, [](QWidget* p) { sayfacigiDoldur(p, true); }},
    };
}

} // namespace kovenar::ornekler
