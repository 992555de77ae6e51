/*
 * Holds one card task of the signature service open and feeds it signing requests from outside, so
 * that a UETS log-in can treat the card as a session. `ac` comes first: it starts the task and
 * waits for the card. After that `cadesImzala` queues content together with a promise, `imzala`
 * serves the queue inside the card task, and `kapat` ends the queue and waits for the task to
 * finish.
 */
#include "KovenarHizmetler/Baglayicilar/UetsImzaBaglayicisi.h"

namespace kovenar::hizmet {

namespace {

// The signature service lends its card to one task; this is the way into that task.
class UetsKartOturumuKoprusu final : public uyap::UetsKartOturumu
{
public:
    Gorev<void> ac(imza::ImzaHizmeti& hizmet, KartPini pin)
    {
        kapsam_.baslat(kartiTut(hizmet, std::move(pin)));
        // Goes on once the card is open; if it could not be opened, the error is thrown here.
        tc_ = co_await acildi_;
    }

    QString tcKimlikNo() const override { return tc_; }

    Gorev<QByteArray> cadesImzala(QByteArray icerik) override
    {
        if (kapali_)
            throw KovenarHatasi(u"KART_OTURUMU_KAPALI"_s, u"Kart oturumu kapandı."_s, 500);
        const Bekleyis<QByteArray> yanit;
        istekler_.yaz({std::move(icerik), yanit});
        co_return co_await yanit;
    }

    Gorev<void> kapat() override
    {
        // The ended queue lets the loop in `imzala` finish, and with it the card task. Only the
        // first call waits for that, and none does if the task has already ended.
        istekler_.bitir();
        if (!std::exchange(kapali_, true))
            co_await bitti_;
    }

private:
    using Istek = std::pair<QByteArray, Bekleyis<QByteArray>>;

    Gorev<void> kartiTut(imza::ImzaHizmeti& hizmet, KartPini pin)
    {
        try {
            co_await hizmet.uetsGirisImzasi(std::move(pin), [this](imza::UetsKartBaglami kart) {
                return imzala(std::move(kart), acildi_, istekler_.akis());
            });
        } catch (...) {
            acildi_.hataVer(std::current_exception());
        }
        // From here on a signature fails at once and does not wait for a task that is gone.
        kapali_ = true;
        bitti_.coz();
    }

    // Static, with its parts passed by value, so the loop itself does not touch the session
    // object.
    static Gorev<void> imzala(imza::UetsKartBaglami kart, Bekleyis<QString> acildi, Akis<Istek> istekler)
    {
        acildi.coz(kart.tc);
        while (const auto istek = co_await istekler.sonraki()) {
            try {
                istek->second.coz(co_await kart.imzala(istek->first));
            } catch (...) {
                // A failed signature answers its own request only, and the loop goes on to the
                // next.
                istek->second.hataVer(std::current_exception());
            }
        }
    }

    QString tc_;
    bool kapali_ = false;
    const AkisYazari<Istek> istekler_;
    const Bekleyis<QString> acildi_;
    const Bekleyis<void> bitti_;
    // Declared last and so destroyed first, while the members that its task uses still exist.
    GorevKapsami kapsam_;
};

} // namespace

Gorev<std::shared_ptr<uyap::UetsKartOturumu>> UetsImzaBaglayicisi::kartOturumuAc(KartPini pin)
{
    const auto kopru = std::make_shared<UetsKartOturumuKoprusu>();
    co_await kopru->ac(hizmet_, std::move(pin));
    co_return kopru;
}

} // namespace kovenar::hizmet
