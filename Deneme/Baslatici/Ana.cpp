// Starts the application in the trial world: with its window where there is a display, else without one,
// asking on this terminal.
#include "Deneme/Baslatici/UcbirimOnayi.h"
#include "Deneme/DenemeDunyasi.h"
#include "Kovenar/Kit/Tema.h"
#include "Kovenar/Kok/CekirdekServisleri.h"
#include "Kovenar/Model/KullaniciTercihleri.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QDir>
#include <QProcess>

#include <csignal>
#include <cstdio>

using namespace kovenar;

namespace {

void tanit(const deneme::DenemeDunyasi& dunya)
{
    std::printf("Deneme dünyası hazır. Gerçek sunuculara ve portallara hiçbir şey gitmez.\n"
                "  Giriş:      %s / %s\n"
                "  Kart PIN'i: %s\n",
                qPrintable(deneme::DenemeSunucusu::eposta), qPrintable(deneme::DenemeSunucusu::sifre),
                qPrintable(dunya.kart().pin()));
    std::fflush(stdout);
}

int pencereliCalistir(const deneme::DenemeDunyasi& dunya, const QString& program)
{
    QProcess uygulama;
    auto ortam = QProcessEnvironment::systemEnvironment();
    for (auto o = dunya.ortam().begin(); o != dunya.ortam().end(); ++o)
        ortam.insert(o.key(), o.value());
    uygulama.setProcessEnvironment(ortam);
    uygulama.setProcessChannelMode(QProcess::ForwardedChannels);
    QObject::connect(&uygulama, &QProcess::finished, qApp, [](int kod) { QCoreApplication::exit(kod); });
    QObject::connect(&uygulama, &QProcess::errorOccurred, qApp, [&uygulama](QProcess::ProcessError hata) {
        if (hata != QProcess::FailedToStart)
            return;
        std::fprintf(stderr, "Uygulama başlatılamadı: %s\n", qPrintable(uygulama.errorString()));
        QCoreApplication::exit(1);
    });
    uygulama.start(program, {});
    return QCoreApplication::exec();
}

int penceresizCalistir(const deneme::DenemeDunyasi& dunya, int port)
{
    dunya.ortamiKur();
    arayuz::Tema::kur(GorunumTercihi::acik);
    arayuz::KullaniciTercihleri tercihler;
    deneme::UcbirimOnayi onay;
    arayuz::CekirdekServisleri kok(tercihler, {port, &onay});
    kok.baslat();
    std::printf("Ekran yok: uygulama penceresiz çalışıyor.\n  Yerel API:  http://127.0.0.1:%d\n"
                "Durdurmak için Ctrl+C.\n",
                port);
    std::fflush(stdout);
    return QCoreApplication::exec();
}

} // namespace

int main(int argc, char** argv)
{
    const bool ekran =
        !qEnvironmentVariableIsEmpty("DISPLAY") || !qEnvironmentVariableIsEmpty("WAYLAND_DISPLAY");
    if (!ekran)
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication uygulama(argc, argv);
    QApplication::setQuitOnLastWindowClosed(false);

    QCommandLineParser secenekler;
    const QCommandLineOption klasor(u"klasor"_s, u"Where the trial world keeps its files."_s, u"klasor"_s,
                                    u"deneme-dunyasi"_s);
    const QCommandLineOption program(u"program"_s, u"The application to start when there is a display."_s,
                                     u"program"_s);
    const QCommandLineOption port(u"port"_s, u"The local API's port without a display."_s, u"port"_s,
                                  QString::number(altyapi::YerelSunucu::varsayilanPort));
    secenekler.addOptions({klasor, program, port});
    secenekler.addHelpOption();
    secenekler.process(uygulama);

    const deneme::DenemeDunyasi dunya(QDir(secenekler.value(klasor)).absolutePath());
    tanit(dunya);
    if (ekran && secenekler.isSet(program))
        return pencereliCalistir(dunya, secenekler.value(program));
    return penceresizCalistir(dunya, secenekler.value(port).toInt());
}
