// Starts the application in the trial world: with its window where there is a display, else without one,
// asking on this terminal.
#include "Deneme/Baslatici/Kumanda.h"
#include "Deneme/Baslatici/UcbirimOnayi.h"
#include "Deneme/Bilgisayar.h"
#include "Deneme/DenemeDunyasi.h"
#include "Deneme/Portal/SahtePortalVerileri.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kok/CekirdekServisleri.h"
#include "Kovenar/Model/KullaniciTercihleri.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QDir>
#include <QLockFile>
#include <QProcess>

#include <csignal>
#include <cstdio>

using namespace kovenar;

namespace {

void tanit(const deneme::DenemeDunyasi& dunya, const QDir& yer)
{
    std::printf(
        "Deneme dünyası hazır. Gerçek sunuculara ve portallara hiçbir şey gitmez.\n"
        "  Giriş:      %s / %s\n"
        "  Kart PIN'i: %s\n"
        "  Yeni üyelikte e-postaya gelen kod: %s\n"
        "  Bir gün:    e-Tebligat'ta Ankara 7. Asliye Hukuk Mahkemesi'nin tebligatını açın, süresini "
        "Takvim'e yazın,\n"
        "              UDF Editörü'nden 2025/412 sayılı dosyaya dilekçe gönderin; Dosyalarım'ı yenileyin.\n"
        "  Vatandaş portalı: Hesabım'da hesap türünü Vatandaş yapıp Dosyalarım'ı açın.\n"
        "Sunucu ve portallar her açılışta baştan başlar (takvim, taslaklar, üyelik, yetkiler). Uygulamanın\n"
        "kendi verileri kalır; sıfırlamak için şu klasörü silin: %s\n",
        qPrintable(deneme::DenemeSunucusu::eposta), qPrintable(deneme::DenemeSunucusu::sifre),
        qPrintable(dunya.kart().pin()), qPrintable(deneme::DenemeSunucusu::kod),
        qPrintable(yer.absolutePath()));
    // Into a pipe or a file stdout is fully buffered, so without the flush this text could stay
    // unseen while the event loop runs.
    std::fflush(stdout);
}

void meslektasiTanit(int port)
{
    std::printf(
        "Meslektaşın kartsız bilgisayarı (koyu pencere, yerel API portu %d): %s / %s\n"
        "  1. Avukat UYAP'a bağlanırken PIN'ini hatırlatır; Ortak e-İmza'da istasyonu açar, Yetkiler'den\n"
        "     meslektaşa yetki verir ve eşleştirme kodu üretir.\n"
        "  2. Meslektaş Ortak e-İmza'da yetkiyi kabul eder; 127.0.0.1:7711 adresine o kodla bağlanır.\n",
        port, qPrintable(deneme::DenemeHesaplari::meslektasEpostasi),
        qPrintable(deneme::DenemeSunucusu::sifre));
    std::fflush(stdout);
}

// Two windows that look the same and lie on one another could not be told apart.
QStringList meslektasinPenceresi(const QMap<QString, QString>& ortam)
{
    // This writes into the colleague's own data folder and must happen before that process starts
    // and reads it. The dark look is stored only where no choice exists yet, so one made later in
    // the application survives the next start.
    arayuz::KullaniciTercihleri tercihler(ortam[u"XDG_DATA_HOME"_s] + u"/Kovenar"_s);
    if (!tercihler.metin(arayuz::TercihAnahtari::gorunum))
        tercihler.yaz(arayuz::TercihAnahtari::gorunum, hamDeger(GorunumTercihi::koyu));
    // Qt itself takes this option from the command line; it puts the first window into the top
    // left corner.
    return {u"-qwindowgeometry"_s, u"+0+0"_s};
}

void portalKomutunuEkle(deneme::Kumanda& kumanda, deneme::DenemeDunyasi& dunya)
{
    // The lambda is mutable because it keeps the state between calls: the first "p" makes durdu
    // true and stops the portals, the second makes it false and opens them. The world is held by
    // reference, so the command may run only while that object lives.
    kumanda.ekle("p", "portalları durdurur; bir daha yazınca açar", [&dunya, durdu = false]() mutable {
        durdu = !durdu;
        dunya.portallariDurdur(durdu);
        return durdu ? "Portallar durdu: yanıt vermiyorlar." : "Portallar yeniden açık.";
    });
}

void kartKomutunuEkle(deneme::Kumanda& kumanda, deneme::DenemeDunyasi& dunya)
{
    kumanda.ekle("k",
                 "takılı kartları değiştirir: meslektaşınki, ikisi birden, Adalet E-İmza'da ötekinden başka "
                 "kart, yine avukatınki (meslektaşın PIN'i " +
                     dunya.meslektasinKarti().pin().toUtf8() + ")",
                 [&dunya] { return "Takılı kart: " + dunya.kartiDegistir().toUtf8(); });
}

// Runs the application as a child process and stays in the event loop as long as the child lives.
// When the child ends by itself, its exit code becomes this program's own.
int pencereliCalistir(const QMap<QString, QString>& ortam, const QString& program, deneme::Kumanda& kumanda)
{
    bool yeniden = false;
    deneme::Bilgisayar uygulama(ortam, program);
    QObject::connect(&uygulama, &QProcess::finished, &uygulama, [&](int kod) {
        // The exchange clears the flag while reading it, so one "y" gives one restart. After "y"
        // the flag is true, the child ends, the flag turns false and the child starts again; when
        // the user then closes it, the else branch ends the program.
        if (std::exchange(yeniden, false))
            uygulama.start();
        else
            QCoreApplication::exit(kod);
    });
    kumanda.ekle("y", "uygulamayı kapatıp yeniden açar; sunucu ve portallar olduğu gibi kalır", [&] {
        yeniden = true;
        // This only asks the child to end. The new start waits for the finished signal, because a
        // QProcess cannot be started while it is still running.
        uygulama.terminate();
        return "Uygulama yeniden başlatılıyor.";
    });
    kumanda.tanit();
    // No question is ever asked through this object; it serves as the reader of the terminal. With
    // nothing pending, every line it reads goes on to the commands, even one that begins with "e".
    deneme::UcbirimOnayi ucbirim;
    ucbirim.artan = [&kumanda](const QByteArray& satir) { kumanda.isle(satir); };
    uygulama.start();
    // A program that cannot be started gives no finished signal, so without this check the event
    // loop would have nothing to end it.
    if (uygulama.waitForStarted())
        return QCoreApplication::exec();
    std::fprintf(stderr, "Uygulama başlatılamadı: %s\n", qPrintable(uygulama.errorString()));
    return 1;
}

// Runs the services inside this process, with questions on the terminal. The settings come from
// the process's environment, so that must already lead to the right world.
int penceresizCalistir(int port, QProcess* meslektas, deneme::Kumanda& kumanda)
{
    kumanda.tanit();
    arayuz::Tema::kur(GorunumTercihi::acik);
    arayuz::KullaniciTercihleri tercihler;
    deneme::UcbirimOnayi onay;
    // One terminal serves both.
    onay.artan = [meslektas, &kumanda](const QByteArray& satir) {
        if (!kumanda.isle(satir) && meslektas)
            meslektas->write(satir);
    };
    // The services get the address of onay, so onay is declared before them and destroyed after
    // them.
    arayuz::CekirdekServisleri kok(tercihler,
                                   {port, &onay, std::bind_front(&deneme::UcbirimOnayi::uzaktanImza, &onay)});
    kok.baslat();
    std::printf("Ekran yok: uygulama penceresiz çalışıyor.\n  Yerel API:  http://127.0.0.1:%d\n"
                "Durdurmak için Ctrl+C.\n",
                port);
    std::fflush(stdout);
    return QCoreApplication::exec();
}

// Takes the map by value, so the world's own map stays unchanged and two programs can get the same
// world with different ports.
QMap<QString, QString> portlu(QMap<QString, QString> ortam, int port)
{
    ortam.insert(u"TZ_AGENT_PORT"_s, QString::number(port));
    return ortam;
}

} // namespace

int main(int argc, char** argv)
{
    const bool ekran =
        !qEnvironmentVariableIsEmpty("DISPLAY") || !qEnvironmentVariableIsEmpty("WAYLAND_DISPLAY");
    // The platform plugin is chosen while QApplication is constructed, and without a display the
    // usual one would end the program there.
    if (!ekran)
        qputenv("QT_QPA_PLATFORM", "offscreen");
    // Qt wants this attribute set before the application object exists.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication uygulama(argc, argv);
    // The event loop has to go on without a window; it is ended by an explicit exit or by a
    // signal.
    QApplication::setQuitOnLastWindowClosed(false);

    QCommandLineParser secenekler;
    const QCommandLineOption klasor(u"klasor"_s, u"Where the trial world keeps its files."_s, u"klasor"_s,
                                    u"deneme-dunyasi"_s);
    const QCommandLineOption program(u"program"_s, u"The application to start when there is a display."_s,
                                     u"program"_s);
    const QCommandLineOption port(u"port"_s, u"The local API's port; a colleague gets the next one."_s,
                                  u"port"_s, QString::number(altyapi::YerelSunucu::varsayilanPort));
    const QCommandLineOption meslektas(u"meslektas"_s,
                                       u"Also start a colleague's computer, without a card."_s);
    const QCommandLineOption dunyasiz(u"dunyasiz"_s,
                                      u"Run without a window, in the world that the environment names."_s);
    secenekler.addOptions({klasor, program, port, meslektas, dunyasiz});
    secenekler.addHelpOption();
    // For --help and for unknown options this call ends the process, so nothing below has been
    // touched by then.
    secenekler.process(uygulama);

    const int portNo = secenekler.value(port).toInt();
    deneme::Kumanda kumanda;
    // Must come before the lock and the world: a process started this way lives in a world that
    // its parent already holds, and its environment already names it. It has no commands, as these
    // act on a world object.
    if (secenekler.isSet(dunyasiz))
        return penceresizCalistir(portNo, nullptr, kumanda);

    deneme::SahtePortalVerileri::buroyuBuyut();
    // A second world would point the running program's settings at its own servers.
    const QDir yer(secenekler.value(klasor));
    QLockFile kilit(yer.filePath(u"kilit"_s));
    // The lock is held as long as the program runs, so its age must not make it count as stale,
    // which Qt's default would do after 30 seconds.
    kilit.setStaleLockTime(0);
    // The folder is made first, because the lock file lies in it.
    if (!yer.mkpath(u"."_s) || !kilit.tryLock()) {
        std::fprintf(stderr, "Deneme dünyası bu klasörde zaten çalışıyor ya da klasöre yazılamıyor.\n");
        return 1;
    }
    deneme::DenemeDunyasi dunya(yer.absolutePath());
    tanit(dunya, yer);
    portalKomutunuEkle(kumanda, dunya);
    kartKomutunuEkle(kumanda, dunya);
    // A display alone is not enough: without --program the application runs windowless in this
    // process.
    const bool pencereli = ekran && secenekler.isSet(program);
    // Declared after the world, so the colleague's process is ended before the servers it uses are
    // gone.
    std::optional<deneme::Bilgisayar> ikinci;
    if (secenekler.isSet(meslektas)) {
        // Without a window the colleague's computer is this same executable, told to use the world
        // in its environment. With --port 5000 it gets 5001.
        const QStringList penceresiz{u"--dunyasiz"_s, u"--port"_s, QString::number(portNo + 1)};
        const auto ortam = portlu(dunya.meslektasOrtami(), portNo + 1);
        ikinci.emplace(ortam, pencereli ? secenekler.value(program) : QCoreApplication::applicationFilePath(),
                       pencereli ? meslektasinPenceresi(ortam) : penceresiz);
        // Told before the start, since the child's output goes to the same terminal.
        meslektasiTanit(portNo + 1);
        ikinci->start();
    }
    if (pencereli)
        return pencereliCalistir(portlu(dunya.ortam(), portNo), secenekler.value(program), kumanda);
    // Here the application is this process itself, so the variables must be set in it before the
    // services are built; the windowed path hands them to a child instead.
    dunya.ortamiKur();
    return penceresizCalistir(portNo, ikinci ? &*ikinci : nullptr, kumanda);
}
