#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kart/KartPortu.h"
#include "KovenarImza/Kart/Pkcs11Kutuphanesi.h"
#include "KovenarImza/Kart/SurucuKesfi.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"
#include "KovenarTemel/Gorev/SiraliKilit.h"

#include <QHash>

namespace kovenar::imza {

struct AcikKart;

// The card behind the makers' PKCS#11 drivers. Each operation starts a driver and finalises it again.
// Must outlive the tasks that use it.
class Pkcs11Kart : public KartPortu
{
public:
    using Yukleyici = std::function<std::shared_ptr<const Pkcs11Kutuphanesi>(const QString& yol)>;

    Pkcs11Kart(SurucuKesfi kesif, SaatPortu& saat);
    Pkcs11Kart(SurucuKesfi kesif, SaatPortu& saat, Yukleyici yukleyici);
    ~Pkcs11Kart() override;

    QList<Surucu> suruculer() const override { return kesif_.suruculer(); }
    std::optional<Surucu> aktifSurucu() const override;
    Gorev<PinBayraklari> pinBayraklari(Sahip sahip) override;
    Gorev<std::optional<QList<Sahip>>> sahipler() override;

protected:
    Gorev<void> oturumdaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem) override;

private:
    struct Gecis;
    // Runs on the card thread.
    using Arama = std::function<Gecis(const QList<Surucu>&)>;
    // Whether a card is the one that is looked for.
    using Secim = std::function<bool(const Surucu&, CK_SLOT_ID, const Pkcs11Kutuphanesi&)>;

    Gorev<void> kartlaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem);
    Gorev<PinBayraklari> bayraklariOku(Sahip sahip);
    Gorev<std::optional<QList<Sahip>>> sahipleriOku(QList<QByteArray> oncekiler);
    Gorev<std::unique_ptr<AcikKart>> kartAc(std::optional<KartPini> pin);
    Gorev<Gecis> gecisYap(QList<Surucu> sira, Arama arama);
    Gorev<void> temizligiBekle();
    qint64 tanimaBeklemesi() const;

    // On the card thread:
    Gecis dolas(const QList<Surucu>& sira, const Secim& secim);
    std::unique_ptr<AcikKart> surucuyuDene(const Surucu& surucu, const Secim& secim,
                                           QList<QByteArray>& seriNolari);
    Gecis pininKartiniBul(const QList<Surucu>& sira, const KartPini& pin);
    Gecis sahibinKartiniBul(const QList<Surucu>& sira, const Sahip& sahip);
    std::shared_ptr<const Pkcs11Kutuphanesi> kutuphane(const QString& yol);

    SurucuKesfi kesif_;
    SaatPortu& saat_;
    Yukleyici yukleyici_;
    SiraliKilit kilit_;
    // The driver that last found a card.
    std::optional<Surucu> aktif_;
    // The serial numbers of the cards that were seen last.
    QList<QByteArray> gorulenler_;
    QHash<QString, std::shared_ptr<const Pkcs11Kutuphanesi>> kutuphaneler_;
    // Goes once the thread has ended.
    std::shared_ptr<char> parcacikYasiyor_ = std::make_shared<char>();
    IsParcacigi parcacik_;
};

} // namespace kovenar::imza
