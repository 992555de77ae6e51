#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Belge/HizliBakis.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"

#include <QTest>

namespace kovenar::ornekler {

namespace {

OnizlemeOrtami* onizleme = nullptr;

QWidget* dosyalarim()
{
    AvukatDosyaOnbellegi::paylasilan().temizle();
    return sayfaPenceresi(Sayfa::dosyalarim, Senaryo::olagan, [](OnizlemeOrtami& o) {
        o.tercihler.yaz(u"dosyalarim.avukat.birim"_s, u"0920"_s);
        onizleme = &o;
    });
}

void baglantiyiKes(QWidget*)
{
    QTest::qWait(10);
    auto bilesenler = *onizleme->model.bilesenler;
    bilesenler[Bilesen::uyapAvukat] = {};
    onizleme->model.bilesenler.ata(bilesenler);
}

void dosyayiAc(QWidget* pencere)
{
    bas(pencere, u"İstanbul 1. Asliye"_s);
}

void evrakiAc(QWidget* pencere, const QString& evrak)
{
    dosyayiAc(pencere);
    bas(pencere, evrak);
    std::ignore = QTest::qWaitFor([pencere] {
        const auto* sayfalar = pencere->findChild<HizliBakis*>();
        return pencere->findChild<SayfaPenceresi*>() && (!sayfalar || sayfalar->hazir());
    });
}

} // namespace

QList<Ornek> dosyalarimOrnekleri()
{
    return {
        {u"dosyalarim-baglantisiz"_s, {1000, 720}, dosyalarim, baglantiyiKes},
        {u"dosyalarim"_s, {1440, 900}, dosyalarim, dosyayiAc},
        {u"evrak-onizleme-tarama"_s, {1000, 720}, dosyalarim, [](QWidget* p) { evrakiAc(p, u"Tebligat"_s); }},
        {u"evrak-onizleme-udf"_s, {1000, 720}, dosyalarim, [](QWidget* p) { evrakiAc(p, u"Dilekçe"_s); }},
        {u"dosyalarim-vatandas"_s,
         {1000, 720},
         dosyalarim,
         [](QWidget* pencere) {
             QTest::qWait(10);
             onizleme->kaynakServisleri.vatandasPortu.durum.status = u"CONNECTED"_s;
             onizleme->servisler.hesapTuruDegistir(HesapTuru::vatandas);
             bas(pencere, u"Muğla"_s);
         }},
    };
}

} // namespace kovenar::ornekler
