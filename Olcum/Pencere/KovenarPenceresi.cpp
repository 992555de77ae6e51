// The whole program in the trial world: its first complete window, and then every page once.
#include "PencereIzi.h"

#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kabuk/SayfaIcerigi.h"
#include "Kovenar/Kok/UygulamaKoku.h"

#include <QElapsedTimer>
#include <QMenu>
#include <QMenuBar>
#include <QTcpServer>

using namespace kovenar;
using namespace kovenar::arayuz;
using olcum::PencereIzi;

namespace {

AnaPencere* anaPencere()
{
    for (QWidget* pencere : QApplication::topLevelWidgets()) {
        if (auto* ana = qobject_cast<AnaPencere*>(pencere))
            return ana;
    }
    return nullptr;
}

// The page that the window shows; the one before it may still wait for its deletion.
QWidget* sayfa()
{
    const auto* ana = anaPencere();
    for (auto* icerik : ana ? ana->findChildren<SayfaIcerigi*>() : QList<SayfaIcerigi*>()) {
        if (icerik->isVisible())
            return icerik;
    }
    return nullptr;
}

// Goes through the pages by the window's own menu.
void sayfalariGez(PencereIzi& iz, QList<QAction*> kalanlar)
{
    if (kalanlar.isEmpty()) {
        PencereIzi::soyle("sonBellek", PencereIzi::bellekMB());
        std::_Exit(0);
    }
    QElapsedTimer sure;
    sure.start();
    iz.cizilince([onceki = sayfa()] { return sayfa() == onceki ? nullptr : sayfa(); },
                 [&iz, sure, kalanlar] {
                     PencereIzi::soyle("sayfa", double(sure.nsecsElapsed()) / 1e6);
                     sayfalariGez(iz, kalanlar.sliced(1));
                 });
    kalanlar.constFirst()->trigger();
}

void pencereHazir(PencereIzi& iz)
{
    PencereIzi::soyle("hazir");
    PencereIzi::soyle("bellek", PencereIzi::bellekMB());
    for (const QMenu* menu : anaPencere()->menuBar()->findChildren<QMenu*>()) {
        // The first page is there already.
        if (menu->title() == u"Git"_s)
            sayfalariGez(iz, menu->actions().sliced(1));
    }
}

// Somebody has signed in on this computer before.
int hazirla()
{
    KullaniciTercihleri().yaz(TercihAnahtari::sihirbazTamamlandi, true);
    altyapi::AnahtarZinciriKasasi().metinYaz(u"deneme-belirteci-0"_s, KasaHesabi::cihazBelirteci);
    return 0;
}

int bosPort()
{
    QTcpServer yoklayan;
    yoklayan.listen(QHostAddress::LocalHost);
    return yoklayan.serverPort();
}

} // namespace

int main(int argc, char** argv)
{
    if (argc > 1)
        return hazirla();
    return kovenariCalistir(argc, argv, {u"1.0.0"_s}, [](KullaniciTercihleri& tercihler) {
        static PencereIzi iz;
        iz.cizilince(&sayfa, [] { pencereHazir(iz); });
        return std::make_unique<UygulamaKoku>(tercihler, KokAyari{bosPort(), nullptr});
    });
}
