/*
 * Puts the cloud archive's button, badge, status line and section on one page, backed by a sample
 * archive that talks to a simulated cloud line. The account's stored content is set up first, then
 * the archive is connected to it, and only then is the environment started and the page built.
 */
#include "EkranOrnegi.h"

#include "Deneme/Onizleme/OnizlemeArsivi.h"
#include "Deneme/Sunucu/BulutHatti.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Bulut/BulutArsivBolumu.h"
#include "Kovenar/Sayfalar/Bulut/BulutGostergeleri.h"
#include "Kovenar/Sayfalar/Bulut/BulutaYukleDugmesi.h"

#include <QTest>

namespace kovenar::ornekler {

namespace {

// What the cloud archive adds to four pages, on one.
class BulutSayfasi : private OnizlemeOrtami, public QWidget
{
public:
    BulutSayfasi()
        : OnizlemeOrtami(Senaryo::olagan)
    {
        kaynakServisleri.arsivHizmeti = &arsiv_.servis;
        // An archive last synchronised one day ago (86'400'000 ms) on the sample clock, with a
        // single content of 46'000'000 bytes so that the used space is not nearly zero.
        hat_.hesap()[u"eski"_s] = {.tc = u"30000000328"_s,
                                   .tur = u"vatandas"_s,
                                   .sonSenkron = saat.simdiMs() - 86'400'000,
                                   .icerikler = {{u"1"_s, QByteArray(46'000'000, ' ')}}};
        arsiv_.bulutuAc(hat_);
        baslat();
        govde_.reset(ekranGovdesi(760, {sayfaBasligi({}, u"Bulut"_s, {}, true, new BulutaYukleDugmesi(ortam)),
                                        new BulutRozeti(ortam, hizmet::ArsivTuru::avukat),
                                        new BulutDurumSatiri(ortam), bulutArsivBolumu(ortam)}));
        setLayout(dikey(0, {pay(govde_.get())}));
    }

private:
    // Declared before arsiv_, which is connected to it by bulutuAc, so that it is destroyed after
    // it.
    deneme::BulutHatti hat_{saat};
    OnizlemeArsivi arsiv_{saat};
    std::unique_ptr<QWidget> govde_;
};

} // namespace

QList<Ornek> bulutOrnekleri()
{
    return {
        {u"bulut"_s,
         {1000, 860},
         [] { return new BulutSayfasi; },
         [](QWidget* pencere) {
             // Keeps the event loop running for 300 ms, so that pending work can reach the page
             // before the button opens its card.
             QTest::qWait(300);
             pencere->findChild<BulutaYukleDugmesi*>()->click();
         }},
    };
}

} // namespace kovenar::ornekler
