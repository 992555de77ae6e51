/*
 * Lays the given variables over this process's own environment and passes the child's output
 * through.
 */
#include "Deneme/Bilgisayar.h"

#include <csignal>

#include <sys/prctl.h>

namespace kovenar::deneme {

Bilgisayar::Bilgisayar(const QMap<QString, QString>& ortam, const QString& program,
                       const QStringList& argumanlar)
{
    auto degiskenler = QProcessEnvironment::systemEnvironment();
    for (const auto& [ad, deger] : ortam.asKeyValueRange())
        degiskenler.insert(ad, deger);
    setProcessEnvironment(degiskenler);
    setProcessChannelMode(ForwardedChannels);
    // Runs in the child before the program: the kernel ends it even if this process dies without
    // reaching the destructor.
    setChildProcessModifier([] { ::prctl(PR_SET_PDEATHSIG, SIGTERM); });
    setProgram(program);
    setArguments(argumanlar);
}

Bilgisayar::~Bilgisayar()
{
    // Otherwise the finished signal could still reach a handler that restarts it.
    disconnect();
    terminate();
    if (!waitForFinished(10'000))
        kill();
}

} // namespace kovenar::deneme
