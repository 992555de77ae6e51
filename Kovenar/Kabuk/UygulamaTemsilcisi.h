#pragma once

#include "Kovenar/Kabuk/GnomeOturumu.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QObject>

#include <functional>

namespace kovenar::arayuz {

// Ends the program in order: documents first, then what is on the screen, then the agent.
class UygulamaTemsilcisi : public QObject
{
public:
    struct Adimlar
    {
        // False: the user goes on working.
        std::function<Gorev<bool>(bool sor)> belgeleriKapat;
        std::function<void()> gizle;
        std::function<Gorev<void>()> durdur;
        // The process ends. `temiz`: the agent has stopped, so that everything may be destroyed.
        std::function<void(bool temiz)> bitir;
        // Just before that, when quitting can't be called off any more.
        std::function<void(bool yenidenBaslat)> guncelle;
        // The desktop asks whether its session may end, and may go on after all. Why it had better wait.
        std::function<QString()> oturumSoruldu = [] { return QString(); };
    };

    UygulamaTemsilcisi(Adimlar adimlar, SaatPortu& saat);

    // `sor`: may the user be asked? Does nothing while it already runs, except that a call which may not
    // ask ends the questions of one that may.
    void cikisIste(bool sor, bool yenidenBaslat = false);

    // Also ends the program on SIGTERM, SIGINT and SIGHUP, and when the desktop's session ends.
    void sistemiDinle();

    // Ends the process if the stop blocks the event loop, and with it the stop's own limit.
    static void bekciyiKur();
    static void surecBitir(bool temiz);

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    Gorev<void> cik(bool sor, bool yenidenBaslat);

    Adimlar adimlar_;
    SaatPortu& saat_;
    bool soruyor_ = false;
    GnomeOturumu gnome_;
    GorevKapsami durdurma_;
    GorevKutusu cikis_;
};

} // namespace kovenar::arayuz
