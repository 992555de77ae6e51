#pragma once

#include "KovenarTemel/Gorev/Akis.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QList>
#include <QMap>

#include <atomic>
#include <optional>

namespace kovenar::imza {

// Card readers as the operating system sees them, without any driver of the card's maker.
class AkilliKartOkuyucu
{
public:
    struct Durum
    {
        // Nothing: no reader answered.
        std::optional<QString> okuyucu;
        bool kartVar = false;
        bool operator==(const Durum&) const = default;
    };
    struct Yuva
    {
        QString ad;
        // The reader answered.
        bool acik = true;
        bool kartVar = false;
        // What the card called itself as it came, and how many have come and gone.
        QByteArray iz = {};
    };

    // Nothing when the system's smart-card service is not there: the state cannot be told.
    static Gorev<std::optional<Durum>> durum();
    // By the readers' names what changes with every card that comes or goes. Empty when it can't be told.
    // Doesn't ask the card.
    using Izler = QMap<QString, QByteArray>;
    static Izler izler();
    // Those of these readers whose card no program uses: none can as long as the answer lives. Doesn't ask
    // the card.
    static std::shared_ptr<const QStringList> tut(const QStringList& okuyucular);
    // The first reader with a card, else the first that answered.
    static Durum sec(const QList<Yuva>& yuvalar);
};

// Hears of readers and cards from the smart-card service, which wakes nobody until one comes or goes.
class OkuyucuNobeti
{
public:
    OkuyucuNobeti() = default;
    OkuyucuNobeti(const OkuyucuNobeti&) = delete;
    OkuyucuNobeti& operator=(const OkuyucuNobeti&) = delete;
    ~OkuyucuNobeti();

    // One value each time. Ends when no service answers.
    Akis<std::monostate> degisimler();

private:
    Gorev<void> izle(AkisYazari<std::monostate> yazar);
    // On the thread. False when no service answers, or at the end.
    bool degisimBekle();
    bool durumOku(unsigned long sure);

    // What was told last, by the readers' names.
    QMap<QByteArray, unsigned long> durumlar_;
    std::atomic<long> baglam_ = 0;
    std::atomic<bool> bekliyor_ = false;
    std::atomic<bool> bitiyor_ = false;
    IsParcacigi parcacik_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::imza
