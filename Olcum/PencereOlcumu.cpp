// From the start of a process to its first complete window: ours beside a bare one, on an X display.
#include "Deneme/DenemeDunyasi.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QEventLoop>
#include <QProcess>
#include <QTemporaryDir>
#include <QTimer>

#include <benchmark/benchmark.h>

using namespace kovenar;

namespace {

QString yol(const QString& program)
{
    return QCoreApplication::applicationDirPath() + u'/' + program;
}

// A display of its own, for as long as this lives.
class XEkrani
{
public:
    // Writes the display's address into the caller's environment, so programs started with it
    // afterwards open their windows there.
    explicit XEkrani(QProcessEnvironment& ortam)
    {
        // With -displayfd the server picks a free display number itself and writes it to the given
        // descriptor, here its standard output. -noreset keeps it from resetting when the last
        // client leaves, as happens between two rounds.
        sunucu_.start(u"Xvfb"_s,
                      {u"-displayfd"_s, u"1"_s, u"-screen"_s, u"0"_s, u"1920x1080x24"_s, u"-noreset"_s});
        // Waits for that number, which also tells that the server accepts clients; "99" becomes
        // ":99".
        sunucu_.waitForReadyRead();
        ortam.insert(u"DISPLAY"_s, u':' + QString::fromLatin1(sunucu_.readLine().trimmed()));
        ortam.insert(u"QT_QPA_PLATFORM"_s, u"xcb"_s);
    }
    ~XEkrani()
    {
        sunucu_.terminate();
        sunucu_.waitForFinished();
    }

private:
    QProcess sunucu_;
};

// Starts the program once a round and reads its "name value" lines. The environment is taken by
// value, as the display's address is written into this copy.
void pencereAc(benchmark::State& durum, const QString& program, QProcessEnvironment ortam,
               const QStringList& argumanlar = {})
{
    const XEkrani ekran(ortam);
    QMap<QByteArray, double> enCok;
    for (auto _ : durum) {
        QProcess surec;
        surec.setProcessEnvironment(ortam);
        surec.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        QElapsedTimer sure;
        double acilis = 0;
        // The trial world answers the program meanwhile.
        QEventLoop dongu;
        QObject::connect(&surec, &QProcess::readyRead, &dongu, [&] {
            while (surec.canReadLine()) {
                const auto parcalar = surec.readLine().trimmed().split(' ');
                // The first line of a round stops the clock, whatever it says. From later lines
                // the largest value of each name is kept over all rounds: "sayfa 12.5" and then
                // "sayfa 30.1" leave 30.1.
                if (acilis == 0)
                    acilis = double(sure.nsecsElapsed()) / 1e9;
                else
                    enCok[parcalar[0]] = std::max(enCok[parcalar[0]], parcalar.value(1).toDouble());
            }
        });
        QObject::connect(&surec, &QProcess::finished, &dongu, &QEventLoop::quit);
        // A program that hangs is killed after two minutes, which ends the loop through `finished`
        // and counts as a crash below. The timer is bound to `surec`, so it cannot fire on a
        // process object that is gone.
        QTimer::singleShot(120'000, &surec, &QProcess::kill);
        sure.start();
        surec.start(yol(program), argumanlar);
        dongu.exec();
        durum.SetIterationTime(acilis);
        // Zero means that no line ever came, so there is no opening time to report.
        if (acilis == 0 || surec.exitStatus() != QProcess::NormalExit) {
            durum.SkipWithError("there is no window");
            break;
        }
    }
    for (auto olculen = enCok.begin(); olculen != enCok.end(); ++olculen)
        durum.counters[olculen.key().toStdString()] = *olculen;
}

void pencereYalin(benchmark::State& durum)
{
    pencereAc(durum, u"OlcumYalinPencere"_s, QProcessEnvironment::systemEnvironment());
}
BENCHMARK(pencereYalin)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

// With an archive of so many documents.
void pencereKovenar(benchmark::State& durum, const QStringList& argumanlar)
{
    const QTemporaryDir klasor;
    const deneme::DenemeDunyasi dunya(klasor.path());
    auto ortam = QProcessEnvironment::systemEnvironment();
    ortam.insert(u"XDG_RUNTIME_DIR"_s, klasor.path());
    for (auto o = dunya.ortam().begin(); o != dunya.ortam().end(); ++o)
        ortam.insert(o.key(), o.value());
    QProcess hazirlik;
    // The preparation gets the same environment as the measured program, so that both look for the
    // archive in the same place. It runs as a process of its own before any clock starts, and
    // without a time limit, since filling may take long.
    hazirlik.setProcessEnvironment(ortam);
    hazirlik.start(yol(u"OlcumKovenarPenceresi"_s), {u"hazirla"_s, QString::number(durum.range())});
    hazirlik.waitForFinished(-1);
    pencereAc(durum, u"OlcumKovenarPenceresi"_s, ortam, argumanlar);
}
BENCHMARK_CAPTURE(pencereKovenar, acilis, {})
    ->Arg(0)
    ->Arg(100'000)
    ->UseManualTime()
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond);
// One round is enough here: after its pages the program settles for 5 s and then idles for 60 s,
// which still fits within the two minutes allowed to a process.
BENCHMARK_CAPTURE(pencereKovenar, bosta, {u"bosta"_s})
    ->Arg(100'000)
    ->UseManualTime()
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

} // namespace
