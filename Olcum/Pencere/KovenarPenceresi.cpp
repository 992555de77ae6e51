// The whole program in the trial world: its first complete window, and then every page once.
//   hazirla N   prepares the computer instead, with an archive of N documents
//   bosta       afterwards leaves the program alone and tells what that costs
#include "../DoluArsiv.h"
#include "PencereIzi.h"

#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kabuk/SayfaIcerigi.h"
#include "Kovenar/Kok/UygulamaKoku.h"
#include "KovenarTemel/Dosya/Klasorler.h"

#include <QElapsedTimer>
#include <QMenu>
#include <QMenuBar>
#include <QTcpServer>
#include <QTimer>

#include <ctime>

using namespace kovenar;
using namespace kovenar::arayuz;
using olcum::PencereIzi;

namespace {

constexpr int durulmaMs = 5'000;
constexpr int bosDakikaMs = 60'000;
bool bostaKal = false;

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

void bosDakikayiOlc()
{
    QTimer::singleShot(bosDakikaMs, [bas = std::clock()] {
        PencereIzi::soyle("dakikadaIslemciMs", double(std::clock() - bas) * 1000 / CLOCKS_PER_SEC);
        PencereIzi::soyle("bostaBellek", PencereIzi::bellekMB());
        std::_Exit(0);
    });
}

// Goes through the pages by the window's own menu.
void sayfalariGez(PencereIzi& iz, QList<QAction*> kalanlar)
{
    if (kalanlar.isEmpty()) {
        PencereIzi::soyle("sonBellek", PencereIzi::bellekMB());
        if (!bostaKal)
            std::_Exit(0);
        QTimer::singleShot(durulmaMs, bosDakikayiOlc);
        return;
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
        if (menu->title() == u"&Git"_s)
            sayfalariGez(iz, menu->actions().sliced(1));
    }
}

// Somebody has signed in on this computer before.
int hazirla(int argc, char** argv)
{
    const QCoreApplication uygulama(argc, argv);
    KullaniciTercihleri().yaz(TercihAnahtari::sihirbazTamamlandi, true);
    altyapi::AnahtarZinciriKasasi kasa;
    kasa.metinYaz(u"deneme-belirteci-0"_s, KasaHesabi::cihazBelirteci);
    const QByteArray anahtar(32, 'a');
    kasa.yaz(anahtar, KasaHesabi::uyapDepoAnahtari);
    SistemSaati saat;
    hizmet::YerelArsivHizmeti arsiv({veriKlasoru(), kasa, saat});
    olcum::arsiviDoldur(arsiv, anahtar, QByteArray(argv[2]).toLongLong());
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
    if (argc == 3)
        return hazirla(argc, argv);
    bostaKal = argc == 2;
    return kovenariCalistir(argc, argv, {u"1.0.0"_s}, [](KullaniciTercihleri& tercihler) {
        static PencereIzi iz;
        iz.cizilince(&sayfa, [] { pencereHazir(iz); });
        return std::make_unique<UygulamaKoku>(tercihler, KokAyari{bosPort(), nullptr});
    });
}
