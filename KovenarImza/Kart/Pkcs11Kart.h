#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kart/KartPortu.h"
#include "KovenarImza/Kart/SurucuKesfi.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"
#include "KovenarTemel/Gorev/SiraliKilit.h"

#include <QHash>

namespace kovenar::imza {

class Pkcs11Kutuphanesi;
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
    Gorev<PinBayraklari> pinBayraklari() override;

protected:
    Gorev<void> oturumdaCalistir(std::optional<QString> pin, bool yazilabilir, Islem islem) override;

private:
    struct Gecis;

    Gorev<void> kartlaCalistir(std::optional<QString> pin, bool yazilabilir, Islem islem);
    Gorev<PinBayraklari> bayraklariOku();
    Gorev<std::unique_ptr<AcikKart>> kartAc();
    Gorev<Gecis> gecisYap(QList<Surucu> sira);
    Gorev<void> temizligiBekle();
    qint64 tanimaBeklemesi() const;

    // On the card thread:
    Gecis acikKartBul(const QList<Surucu>& sira);
    std::unique_ptr<AcikKart> surucuyuDene(const Surucu& surucu);
    std::shared_ptr<const Pkcs11Kutuphanesi> kutuphane(const QString& yol);

    SurucuKesfi kesif_;
    SaatPortu& saat_;
    Yukleyici yukleyici_;
    SiraliKilit kilit_;
    // The driver that last found a card.
    std::optional<Surucu> aktif_;
    QHash<QString, std::shared_ptr<const Pkcs11Kutuphanesi>> kutuphaneler_;
    // Goes once the thread has ended.
    std::shared_ptr<char> parcacikYasiyor_ = std::make_shared<char>();
    IsParcacigi parcacik_;
};

} // namespace kovenar::imza
