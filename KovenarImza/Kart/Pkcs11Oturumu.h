#pragma once

#include "KovenarImza/Kart/KartPortu.h"
#include "KovenarImza/Kart/Pkcs11Kutuphanesi.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"

namespace kovenar::imza {

// A card with its started driver, which may be finalised when this goes.
struct AcikKart
{
    IsParcacigi& parcacik;
    std::weak_ptr<char> parcacikYasiyor;
    std::shared_ptr<const Pkcs11Kutuphanesi> kutuphane;
    Surucu surucu;
    CK_SLOT_ID yuva;
    KartKimligi kimlik;
    CK_FLAGS bayrak;

    AcikKart(IsParcacigi& kartParcacigi, std::weak_ptr<char> yasiyor,
             std::shared_ptr<const Pkcs11Kutuphanesi> kitaplik, Surucu surucusu, CK_SLOT_ID yuvasi,
             const CK_TOKEN_INFO& bilgi);
    AcikKart(const AcikKart&) = delete;
    AcikKart& operator=(const AcikKart&) = delete;
    ~AcikKart();

    // As it shows itself, without its holder.
    KartHedefi hedef() const { return {KartYolu::surucu, kimlik.serial}; }
    // With the holder, unless it shows no certificate without a PIN. On the card thread.
    KartHedefi sahibiyle(qint64 simdi) const;
    // A security key or a blank card: it shows what it has, and no certificate. On the card thread.
    bool sertifikasiz() const;
    PinBayraklari bayraklar() const;

    // On the card thread; at once when this has outlived it, in an answer that nobody took.
    void temizle(std::function<void()> islem) const;
};

// Every call runs on the card thread, to its end: a cancelled task still hears the card's answer. The
// session is closed, and the card with it, when this goes.
class Pkcs11Oturumu : public KartOturumu
{
public:
    static Gorev<std::unique_ptr<Pkcs11Oturumu>> ac(std::shared_ptr<const AcikKart> kart, bool yazilabilir,
                                                    std::optional<KartPini> pin, SaatPortu& saat);
    ~Pkcs11Oturumu() override;

    const KartKimligi& kart() const override { return kart_->kimlik; }
    const Surucu& surucu() const override { return kart_->surucu; }
    Gorev<QList<KartSertifikasi>> sertifikalar() override;
    Gorev<QByteArray> imzala(QByteArray veri, KartSertifikasi sertifika) override;

private:
    Pkcs11Oturumu(std::shared_ptr<const AcikKart> kart, CK_SESSION_HANDLE tutamac, SaatPortu& saat);

    void girisYap(const KartPini& pin);

    std::shared_ptr<const AcikKart> kart_;
    CK_SESSION_HANDLE tutamac_;
    bool girisYapildi_ = false;
    // The certificates that the card showed before the log-in: reading them is slow.
    QList<KartSertifikasi> girissizOkunan_;
    SaatPortu& saat_;
};

// Runs a function on the card thread unless the task is cancelled already.
template <class F>
Gorev<std::invoke_result_t<F>> kartta(IsParcacigi& parcacik, F islem)
{
    co_await iptalNoktasi();
    co_return co_await iptalsiz(parcacik.calistir(std::move(islem)));
}

} // namespace kovenar::imza
