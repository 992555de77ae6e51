/*
 * Gives calendar tests a fixture that decides how each server request ends. Operations of the
 * preview's calendar service run through one coroutine, which logs the name and then fails the
 * request, holds it or lets the event loop answer it. A test fills the lists of names before it
 * triggers a request, and later ends a held one by its place in the queue.
 */
#pragma once

#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikPenceresi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimEkrani.h"
#include "Testler/Ciftler/BaskaDilim.h"
#include "Testler/Ciftler/EkranTesti.h"
#include "Testler/Ciftler/TakvimElleri.h"

namespace kovenar::deneme {

// The calendar page on Thursday, 9 October 2025 at 11:53 in Turkey, on a computer west of UTC.
class TakvimTesti : public EkranTesti
{
protected:
    inline static const QString agYok =
        u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin."_s;

    TakvimTesti()
    {
        onizleme.panelServisleri.takvim.yol = [this](QString islem) { return yol(islem); };
    }

    void sayfayiAc()
    {
        ekran = ac<arayuz::TakvimEkrani>();
        ASSERT_TRUE(QTest::qWaitForWindowActive(ekran));
    }
    arayuz::TakvimModeli& takvim() const { return ekran->model(); }
    arayuz::EtkinlikPenceresi* duzenleyici() const { return gorunen<arayuz::EtkinlikPenceresi>(ekran); }
    void tikla(const QString& ad)
    {
        // While the editor is open it gets the click, so a button of the same name on the page
        // behind isn't hit.
        auto* aday =
            gorunen<QAbstractButton>(duzenleyici() ? static_cast<QWidget*>(duzenleyici()) : ekran, ad);
        ASSERT_TRUE(aday) << qPrintable(ad);
        aday->click();
        dondur();
    }
    // Ends a request that is held.
    void yanitla(qsizetype sira, bool basarili)
    {
        basarili ? tutulanlar[sira].coz() : tutulanlar[sira].hataVer(KovenarHatasi(u"AG"_s, {}, 503));
        dondur();
    }

    BaskaDilim dilim;
    TakvimDefteri& defter = onizleme.panelServisleri.takvim.defter;
    arayuz::TakvimEkrani* ekran = nullptr;
    // By the names of the operations.
    QStringList istekler, bozuklar, tutulacaklar;
    // Ended requests stay in the list, so an index counts from the first one held.
    QList<Bekleyis<void>> tutulanlar;

private:
    Gorev<void> yol(QString islem)
    {
        istekler << islem;
        const Bekleyis<void> yanit;
        // A name in both lists fails, as bozuklar is asked first.
        if (bozuklar.contains(islem))
            yanit.hataVer(KovenarHatasi(u"AG"_s, {}, 503));
        else if (tutulacaklar.contains(islem))
            tutulanlar << yanit;
        else
            QMetaObject::invokeMethod(
                qApp, [yanit] { yanit.coz(); }, Qt::QueuedConnection);
        co_await yanit;
    }
};

} // namespace kovenar::deneme
