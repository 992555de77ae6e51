// Opens any screen with sample data, for trying it and for pictures:
//     KovenarOrnekler parcalar --koyu --boyut 1000x720 --kaydet parcalar.png
#include "OrnekKaydi.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QTextStream>
#include <QTimer>

using namespace kovenar;
using namespace kovenar::ornekler;

namespace {

// The pointer leads into the registry's own list and is valid as long as that is. An unknown name
// gives null.
const Ornek* ornekBul(const QString& ad)
{
    const auto& hepsi = OrnekKaydi::hepsi();
    const auto bulunan = std::ranges::find(hepsi, ad, &Ornek::ad);
    return bulunan == hepsi.end() ? nullptr : &*bulunan;
}

int adlariYaz()
{
    QTextStream cikis(stdout);
    for (const Ornek& ornek : OrnekKaydi::hepsi())
        cikis << ornek.ad << '\n';
    return 0;
}

// Reads "1000x720" as 1000 by 720. Anything without exactly two parts falls back to the given
// size, and so does "ax720", because toInt makes 0 of the letter and a size with a side of 0 or
// less is empty.
QSize boyutOku(const QString& metin, QSize yoksa)
{
    const auto parcalar = metin.split(u'x');
    const QSize boyut = parcalar.size() == 2 ? QSize(parcalar[0].toInt(), parcalar[1].toInt()) : QSize();
    return boyut.isEmpty() ? yoksa : boyut;
}

} // namespace

int main(int argc, char** argv)
{
    QApplication uygulama(argc, argv);
    QCommandLineParser satir;
    satir.addHelpOption();
    satir.addPositionalArgument(u"ekran"_s, u"The screen to open; without it the names are listed."_s);
    satir.addOptions({{u"koyu"_s, u"Dark appearance."_s},
                      {u"acik"_s, u"Light appearance."_s},
                      {u"boyut"_s, u"Window size, for example 1000x720."_s, u"boyut"_s},
                      {u"kaydet"_s, u"Saves a picture and ends."_s, u"dosya"_s}});
    // Handles --help and unknown options by ending the program itself, so what follows has a valid
    // command line.
    satir.process(uygulama);
    if (satir.positionalArguments().isEmpty())
        return adlariYaz();

    const Ornek* ornek = ornekBul(satir.positionalArguments().constFirst());
    // The complaint goes to stderr, the names to stdout as in a plain listing, and the exit code
    // tells the two cases apart.
    if (!ornek) {
        QTextStream(stderr) << "There is no such screen. The names:\n";
        adlariYaz();
        return 1;
    }
    // Dark wins if both are given. The appearance is set before the screen is built, so that its
    // widgets are created with it.
    Tema::kur(satir.isSet(u"koyu"_s)   ? GorunumTercihi::koyu
              : satir.isSet(u"acik"_s) ? GorunumTercihi::acik
                                       : GorunumTercihi::sistem);
    // Declared after the application, so it is destroyed before it, as Qt asks of widgets.
    const std::unique_ptr<QWidget> pencere(ornek->olustur());
    pencere->resize(boyutOku(satir.value(u"boyut"_s), ornek->boyut));
    pencere->setWindowTitle(ornek->ad);
    pencere->show();
    if (ornek->gosterilince)
        ornek->gosterilince(pencere.get());
    if (const QString dosya = satir.value(u"kaydet"_s); !dosya.isEmpty()) {
        // Layouts and fonts have settled by then.
        QTimer::singleShot(300, &uygulama,
                           [&] { uygulama.exit(pencereResmi(pencere.get()).save(dosya) ? 0 : 1); });
    }
    return uygulama.exec();
}
