/*
 * Runs the preview's sample services against a clock moved by hand, so that delays and dates can
 * be checked exactly. The first test writes preferences, builds the root from them and watches one
 * request through taslaklariSay(); the second looks into the sample calendar relative to the
 * clock's today.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeKoku.h"
#include "KovenarAlan/Takvim/EtkinlikFormu.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

using namespace kovenar;
using namespace kovenar::deneme;
using namespace kovenar::ornekler;

namespace {

// Turns either outcome into text: the number of drafts, or the code of the error thrown. It works
// on references, so panel and sonuc must outlive the coroutine.
Gorev<void> taslaklariSay(PanelServisleri& panel, QString& sonuc)
{
    try {
        sonuc = QString::number((co_await panel.taslaklariListele()).taslaklar.size());
    } catch (const KovenarHatasi& hata) {
        sonuc = hata.kod;
    }
}

} // namespace

TEST(Onizleme, ThePreferencesChooseHowTheSampleServerAnswers)
{
    const std::tuple<QString, qint64, QString> durumlar[] = {{u"baska"_s, 350, u"5"_s},
                                                             {u"bos"_s, 350, u"0"_s},
                                                             {u"hata"_s, 350, u"HTTP_503"_s},
                                                             {u"yavas"_s, 2800, u"5"_s}};
    for (const auto& [senaryo, sure, beklenen] : durumlar) {
        const QTemporaryDir klasor;
        KullaniciTercihleri tercihler(klasor.path());
        // The preferences are written before the root is built from them. A scenario name nobody
        // knows, such as "baska", answers like the usual one, with five drafts after 350 ms.
        tercihler.yaz(u"panelSenaryosu"_s, senaryo);
        tercihler.yaz(u"onizlemeHesapTuru"_s, u"hakim"_s);
        ElleSaat saat;
        OnizlemeKoku kok(tercihler, saat);
        EXPECT_EQ(kok.servisler.hesap.value().hesapTuru, HesapTuru::hakim);

        QString sonuc;
        // Declared last, the scope is destroyed before sonuc and kok, which the coroutine refers
        // to.
        GorevKapsami kapsam;
        kapsam.baslat(taslaklariSay(kok.panel(), sonuc));
        // One millisecond short of the delay nothing may have arrived, so "yavas" is still silent
        // at 2799 and answers at 2800. An empty list gives "0", which differs from the empty text
        // of no answer.
        saat.ilerlet(sure - 1);
        dondur();
        EXPECT_EQ(sonuc, u"");
        saat.ilerlet(1);
        dondur();
        EXPECT_EQ(sonuc, beklenen);
    }
}

TEST(Onizleme, TheComingDaysHoldAMeetingAndAHoliday)
{
    ElleSaat saat;
    OnizlemeServisleri uygulama(OnizlemeServisleri::Senaryo::olagan, saat);
    OnizlemePanelServisleri panel(uygulama, saat);
    panel.senaryoAyarla(PanelSenaryosu::olagan);
    const auto gun = [&](int fark) { return gunEkle(yerelGunAnahtari(saat.simdiMs()), fark); };

    const TakvimEtkinligi toplanti = panel.takvim.defter.etkinlik(u"e3"_s);
    EXPECT_EQ(toplanti.baslangic, EtkinlikFormu::zaman(gun(2), u"09:00"_s));
    EXPECT_EQ(toplanti.bitis, EtkinlikFormu::zaman(gun(2), u"09:45"_s));
    for (const bool tatil : {true, false}) {
        // The window is the single day nine days ahead; the last argument decides whether holidays
        // are included.
        const auto ornekler =
            panel.takvim.defter.ornekler(yerelGunTarihi(gun(9)), yerelGunTarihi(gun(10)), tatil);
        EXPECT_EQ(std::ranges::count(ornekler, u"tatil-1"_s, &TakvimOrnegi::id), tatil ? 1 : 0);
    }
}
