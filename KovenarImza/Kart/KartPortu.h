#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarImza/Kart/KartOturumu.h"
#include "KovenarImza/SonucAktarma.h"

namespace kovenar::imza {

// What the card says about its PIN.
struct PinBayraklari
{
    bool okundu = false;
    // A wrong PIN was entered since the last good one.
    std::optional<bool> countLow;
    // One more wrong PIN locks the card.
    std::optional<bool> finalTry;
    std::optional<bool> locked;
    std::optional<bool> toBeChanged;
    // Why nothing was read: "NO_DRIVER", "MESGUL", "HATA" or a card error's code.
    std::optional<QString> neden;
    // Callers of the API are not told these two: the card's serial number, and why its driver doesn't start.
    QString kart = {};
    QString surucuHatasi = {};

    static PinBayraklari okunan(quint64 tokenBayraklari);
    static PinBayraklari okunmadi(QString neden);

    static std::optional<PinBayraklari> coz(const JSONDegeri& deger);
    JSONDegeri jsonDegeri() const;
    bool operator==(const PinBayraklari&) const = default;
};

// A card that is in, as far as it shows itself without a PIN.
struct TakiliKart
{
    KartHedefi hedef;
    PinBayraklari bayraklar;
    // Keeps the driver started for the operation that follows.
    std::shared_ptr<const void> surucu = {};
    // Two drivers may show one card, each in its own way.
    QString surucuYolu = {};
};

// The signature card. One operation at a time, in the order in which they came.
class KartPortu
{
public:
    using Islem = std::function<Gorev<void>(KartOturumu&)>;

    virtual ~KartPortu() = default;

    virtual QList<Surucu> suruculer() const = 0;
    // The driver that last found a card, else the best one.
    virtual std::optional<Surucu> aktifSurucu() const = 0;
    // Of the first card. Never throws a card error.
    virtual Gorev<PinBayraklari> pinBayraklari() = 0;
    // The signature cards that are in now, also while an operation has one. Throws when none can be read.
    virtual Gorev<QList<TakiliKart>> takililar() = 0;

    // Opens the card, runs `islem(KartOturumu&)`, a task, and gives its result. Without a PIN nobody is
    // logged in, which is enough to read certificates. Card errors are KovenarHatasi. A PIN goes through
    // PinKoruma first, always, and then to its card alone.
    template <class F>
    Gorev<ic::IslemSonucu<F, KartOturumu&>> oturumAc(std::optional<KartPini> pin, bool yazilabilir, F islem)
    {
        return ic::sonucluCalistir<KartOturumu&>(
            std::move(islem), [this, pin = std::move(pin), yazilabilir](Islem sonucsuz) {
                return oturumdaCalistir(pin, yazilabilir, std::move(sonucsuz));
            });
    }

protected:
    virtual Gorev<void> oturumdaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem) = 0;
};

} // namespace kovenar::imza
