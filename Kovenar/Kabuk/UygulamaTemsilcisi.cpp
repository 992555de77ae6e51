#include "Kovenar/Kabuk/UygulamaTemsilcisi.h"

#include "Kovenar/Model/OturumAcilisi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QEventLoop>
#include <QGuiApplication>
#include <QSessionManager>
#include <QSocketNotifier>

#include <csignal>

#include <sys/socket.h>
#include <unistd.h>

namespace kovenar::arayuz {

namespace {

constexpr qint64 durdurmaSuresiMs = 30'000;
constexpr unsigned kapanisSuresiSn = 10;

std::array<int, 2> sinyalUclari{-1, -1};

void sinyalGeldi(int)
{
    const int hata = errno;
    const char bayt = 0;
    [[maybe_unused]] const auto yazilan = ::write(sinyalUclari[0], &bayt, 1);
    errno = hata;
}

void enGecBitir(unsigned saniye)
{
    std::signal(SIGALRM, [](int) { ::_exit(0); });
    ::alarm(saniye);
}

} // namespace

UygulamaTemsilcisi::UygulamaTemsilcisi(Adimlar adimlar, SaatPortu& saat)
    : adimlar_(std::move(adimlar))
    , saat_(saat)
{}

void UygulamaTemsilcisi::cikisIste(bool sor, bool yenidenBaslat)
{
    if (!cikis_.dolu() || (soruyor_ && !sor))
        cikis_.degistir(cik(sor, yenidenBaslat));
}

Gorev<void> UygulamaTemsilcisi::cik(bool sor, bool yenidenBaslat)
{
    soruyor_ = sor;
    if (!co_await adimlar_.belgeleriKapat(sor))
        co_return;
    soruyor_ = false;
    adimlar_.gizle();
    // A portal or card that hangs must not leave a process that nobody sees.
    bool durdu = false;
    try {
        durdu = (co_await sinirla(durdurma_, saat_, adimlar_.durdur(), durdurmaSuresiMs)).has_value();
    } catch (const std::exception&) {
        durdu = false;
    }
    adimlar_.guncelle(yenidenBaslat);
    adimlar_.bitir(durdu);
}

void UygulamaTemsilcisi::bekciyiKur()
{
    enGecBitir(durdurmaSuresiMs / 1'000 + kapanisSuresiSn);
}

void UygulamaTemsilcisi::surecBitir(bool temiz)
{
    if (!temiz)
        ::_exit(0);
    // Qt waits for threads at its end, and a card driver may never return.
    enGecBitir(kapanisSuresiSn);
    QCoreApplication::exit(0);
}

void UygulamaTemsilcisi::sistemiDinle()
{
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0, sinyalUclari.data()) == 0) {
        auto* bekci = new QSocketNotifier(sinyalUclari[1], QSocketNotifier::Read, this);
        connect(bekci, &QSocketNotifier::activated, this, [this] {
            char bayt;
            while (::read(sinyalUclari[1], &bayt, 1) > 0) {
            }
            cikisIste(false);
        });
        for (const int sinyal : {SIGTERM, SIGINT, SIGHUP})
            std::signal(sinyal, sinyalGeldi);
    }
    gnome_.soruldu = adimlar_.oturumSoruldu;
    connect(&gnome_, &GnomeOturumu::bitiyor, this, [this] { cikisIste(false); });
    gnome_.kaydol();
    const auto oturumBitiyor = [this] {
        // Perhaps only a question.
        if (gnome_.kayitli())
            return;
        cikisIste(false);
        // The session kills the process as soon as this returns.
        QEventLoop dongu;
        while (cikis_.dolu())
            dongu.processEvents(QEventLoop::WaitForMoreEvents);
    };
    connect(qGuiApp, &QGuiApplication::commitDataRequest, this, oturumBitiyor, Qt::DirectConnection);
    // A desktop that starts again what was open would start a second one beside its own entry's.
    const auto birKez = [](QSessionManager& oturum) {
        oturum.setRestartHint(oturumAcilisindaBasliyorMu() ? QSessionManager::RestartNever
                                                           : QSessionManager::RestartIfRunning);
    };
    connect(qGuiApp, &QGuiApplication::saveStateRequest, this, birKez, Qt::DirectConnection);
    qApp->installEventFilter(this);
}

// A session may also end without a word before. Qt would only try to close the windows, which refuse.
bool UygulamaTemsilcisi::eventFilter(QObject* nesne, QEvent* olay)
{
    if (olay->type() != QEvent::Quit || nesne != qApp)
        return false;
    cikisIste(false);
    return true;
}

} // namespace kovenar::arayuz
