// Opens any screen with sample data, for trying it and for pictures:
//     KovenarOrnekler parcalar --koyu --boyut 1000x720 --kaydet parcalar.png
// or the whole program around the sample agent, with links and files as its arguments:
//     KovenarOrnekler program kovenar://ac?sayfa=takvim
// That one reads the preferences "onizlemeSenaryosu", "panelSenaryosu" and "onizlemeHesapTuru".
#include "Ornekler.h"

#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeKoku.h"
#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QDir>
#include <QPainter>
#include <QRegularExpression>
#include <QScrollArea>
#include <QTest>
#include <QTextStream>

using namespace kovenar;
using namespace kovenar::ornekler;

namespace {

const ProgramSurumu surum{u"1.0.0"_s, u"1"_s};
bool kusurVar = false;

void iletiDinle(QtMsgType tur, const QMessageLogContext&, const QString& ileti)
{
    if (tur == QtCriticalMsg || ileti.startsWith(u"No icon"))
        kusurVar = true;
    // The platform for pictures says this for every window.
    if (tur != QtDebugMsg && !ileti.startsWith(u"This plugin does not support"))
        QTextStream(stderr) << ileti << '\n';
}

int adlariYaz(FILE* nereye)
{
    QTextStream cikis(nereye);
    for (const Ornek& ornek : butunOrnekler())
        cikis << ornek.ad << '\n';
    return 0;
}

QSize boyutOku(const QString& metin, QSize yoksa)
{
    const auto parcalar = metin.split(u'x');
    const QSize boyut = parcalar.size() == 2 ? QSize(parcalar[0].toInt(), parcalar[1].toInt()) : QSize();
    return boyut.isEmpty() ? yoksa : boyut;
}

std::unique_ptr<QWidget> ac(const Ornek& ornek, QSize boyut)
{
    std::unique_ptr<QWidget> pencere(ornek.olustur());
    pencere->resize(boyut);
    pencere->setWindowTitle(ornek.ad);
    pencere->show();
    if (ornek.gosterilince)
        ornek.gosterilince(pencere.get());
    return pencere;
}

bool ustunde(const QWidget* parca, const QWidget* pencere)
{
    while (parca && parca != pencere)
        parca = parca->parentWidget();
    return parca;
}

// The window with the sheets that stand over it.
QImage pencereResmi(QWidget* pencere)
{
    QImage resim = pencere->grab().toImage();
    QPainter ressam(&resim);
    for (QWidget* ust : QApplication::topLevelWidgets()) {
        if (ust != pencere && ust->isVisible() && ustunde(ust, pencere))
            ressam.drawPixmap(ust->mapToGlobal(QPoint()) - pencere->mapToGlobal(QPoint()), ust->grab());
    }
    return resim;
}

// What needs no eye: words of another platform, and content that is wider than its pane.
void denetle(const QWidget* pencere)
{
    static const QRegularExpression yabanci(
        uR"(\bMac\b|macOS|Finder|⌘|Anahtar Zinciri|enü çubuğ|Çöp Sepeti)"_s);
    for (const QWidget* parca : pencere->findChildren<QWidget*>()) {
        for (const QString& yazi : {parca->property("text").toString(), parca->toolTip()}) {
            if (yazi.contains(yabanci))
                qCritical().noquote() << pencere->windowTitle() << "speaks of another platform:" << yazi;
        }
        const auto* alan = qobject_cast<const QScrollArea*>(parca);
        if (alan && alan->isVisible() && alan->horizontalScrollBarPolicy() == Qt::ScrollBarAlwaysOff &&
            alan->widget() && alan->widget()->width() > alan->viewport()->width())
            qCritical().noquote() << pencere->windowTitle() << "is cut at the right, at" << pencere->width();
    }
}

bool kaydet(QWidget* pencere, const QString& dosya)
{
    // Layouts and sheets settle within a few turns of the event loop.
    deneme::dondur();
    QTest::qWait(80);
    deneme::dondur();
    denetle(pencere);
    return pencereResmi(pencere).save(dosya);
}

// Every screen in its own width, and in the least that the window has.
int hepsiniKaydet(const QString& klasor, GorunumTercihi tercih)
{
    QDir().mkpath(klasor);
    bool tamam = true;
    for (const Ornek& ornek : butunOrnekler()) {
        const QString ad = klasor + u'/' + ornek.ad + u'-' + hamDeger(tercih);
        tamam &= kaydet(ac(ornek, ornek.boyut).get(), ad + u".png"_s);
        // A tall one is meant to show its whole page.
        const QSize dar(1000, ornek.boyut.height() > 900 ? ornek.boyut.height() : 720);
        if (ornek.boyut.width() > dar.width() && ornek.daralir)
            tamam &= kaydet(ac(ornek, dar).get(), ad + u"-1000.png"_s);
    }
    return tamam && !kusurVar ? 0 : 1;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc > 1 && argv[1] == std::string_view("program")) {
        SistemSaati saat;
        return kovenariCalistir(argc - 1, argv + 1, surum, [&saat](KullaniciTercihleri& tercihler) {
            return std::make_unique<OnizlemeKoku>(tercihler, saat);
        });
    }
    QApplication uygulama(argc, argv);
    qInstallMessageHandler(iletiDinle);
    surumuKur(surum);
    QCommandLineParser satir;
    satir.addHelpOption();
    satir.addPositionalArgument(u"ekran"_s, u"The screen to open; without it the names are listed."_s);
    satir.addOptions({{u"koyu"_s, u"Dark appearance."_s},
                      {u"acik"_s, u"Light appearance."_s},
                      {u"boyut"_s, u"Window size, for example 1000x720."_s, u"boyut"_s},
                      {u"kaydet"_s, u"Saves a picture and ends."_s, u"dosya"_s},
                      {u"hepsi"_s, u"Saves pictures of all screens and ends."_s, u"klasor"_s}});
    satir.process(uygulama);
    const auto tercih = satir.isSet(u"koyu"_s)   ? GorunumTercihi::koyu
                        : satir.isSet(u"acik"_s) ? GorunumTercihi::acik
                                                 : GorunumTercihi::sistem;
    Tema::kur(tercih);
    if (satir.isSet(u"hepsi"_s))
        return hepsiniKaydet(satir.value(u"hepsi"_s), tercih);
    if (satir.positionalArguments().isEmpty())
        return adlariYaz(stdout);

    const auto hepsi = butunOrnekler();
    const auto ornek = std::ranges::find(hepsi, satir.positionalArguments().constFirst(), &Ornek::ad);
    if (ornek == hepsi.end()) {
        QTextStream(stderr) << "There is no such screen. The names:\n";
        adlariYaz(stderr);
        return 1;
    }
    const auto pencere = ac(*ornek, boyutOku(satir.value(u"boyut"_s), ornek->boyut));
    if (satir.isSet(u"kaydet"_s))
        return kaydet(pencere.get(), satir.value(u"kaydet"_s)) && !kusurVar ? 0 : 1;
    return uygulama.exec();
}
