#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kart/AkilliKartOkuyucu.h"
#include "KovenarImza/Kart/KartPortu.h"
#include "KovenarImza/Kart/Pkcs11Kutuphanesi.h"
#include "KovenarImza/Kart/SurucuKesfi.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"
#include "KovenarTemel/Gorev/SiraliKilit.h"

#include <QHash>

namespace kovenar::imza {

struct AcikKart;

// The card behind the makers' PKCS#11 drivers. Each operation starts a driver and finalises it again, but
// for OpenSC without a card. Must outlive the tasks that use it.
class Pkcs11Kart : public KartPortu
{
public:
    using Yukleyici = std::function<std::shared_ptr<const Pkcs11Kutuphanesi>(const QString& yol)>;
    using OkuyucuIzleri = std::function<AkilliKartOkuyucu::Izler()>;

    Pkcs11Kart(SurucuKesfi kesif, SaatPortu& saat);
    Pkcs11Kart(SurucuKesfi kesif, SaatPortu& saat, Yukleyici yukleyici, OkuyucuIzleri okuyucuIzleri = {});
    ~Pkcs11Kart() override;

    QList<Surucu> suruculer() const override { return kesif_.suruculer(); }
    std::optional<Surucu> aktifSurucu() const override;
    Gorev<PinBayraklari> pinBayraklari() override;
    Gorev<QList<TakiliKart>> takililar() override;

protected:
    Gorev<void> oturumdaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem) override;

private:
    using Kartlar = QList<std::shared_ptr<const AcikKart>>;
    // Whether the search may end with this card.
    using Secim = std::function<bool(const AcikKart&)>;
    struct Gecis;

    Gorev<void> kartlaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem);
    Gorev<PinBayraklari> bayraklariOku();
    Gorev<Kartlar> taniyincayaDek(Secim secim);
    Gorev<Gecis> gecisYap(Secim secim, bool yeniden = false);
    Gorev<void> temizligiBekle();
    qint64 tanimaBeklemesi() const;

    // On the card thread:
    Gecis dolas(const QList<Surucu>& sira, const Secim& secim, bool yeniden);
    void okuyuculariOku(bool yeniden);
    bool hazirTanimiyorMu(const Surucu& surucu);
    std::vector<CK_SLOT_ID> sorulacaklar(const Surucu& surucu, const Pkcs11Kutuphanesi& kitaplik) const;
    std::shared_ptr<const Pkcs11Kutuphanesi> baslat(const Surucu& surucu);
    bool surucuyuDene(const Surucu& surucu, const Secim& secim, Gecis& gecis);
    QList<TakiliKart> tanit(const Kartlar& kartlar);
    std::shared_ptr<const Pkcs11Kutuphanesi> kutuphane(const QString& yol);

    SurucuKesfi kesif_;
    SaatPortu& saat_;
    Yukleyici yukleyici_;
    OkuyucuIzleri okuyucuIzleri_;
    SiraliKilit kilit_;
    // The driver that last found a card.
    std::optional<Surucu> aktif_;
    QHash<QString, std::shared_ptr<const Pkcs11Kutuphanesi>> kutuphaneler_;
    struct Sorulan
    {
        std::vector<CK_SLOT_ID> yuvalar;
        // The readers of the other cards, to which OpenSC would put all its questions at each start.
        QStringList yabancilar;
    };
    // By the paths of the drivers that don't know every card that is in: the slots that are asked again, for
    // some take seconds over an unknown card. Without one the driver isn't started. Holds until the readers
    // report a change, or the card's state is read at `yenidenAni_` or later: ever more rarely.
    QHash<QString, Sorulan> sorulanlar_;
    qint64 yenidenAni_ = 0;
    AkilliKartOkuyucu::Izler okuyucular_;
    qint64 okuyucularAni_ = 0;
    // What was found since the readers' last change.
    QList<std::weak_ptr<const AcikKart>> bulunanlar_;
    // How many cards each driver has known since then.
    QHash<QString, qsizetype> bilinenler_;
    // OpenSC, which stays started while it knows no card: at its start it would put all its questions to a
    // new one, and again at each of the next two calls. One that it knows it would keep from others.
    struct Hazir
    {
        std::shared_ptr<const Pkcs11Kutuphanesi> kutuphane;
        std::vector<CK_SLOT_ID> yuvalar;
    };
    Hazir hazir_;
    struct Taninan
    {
        KartHedefi kart;
        qint64 okundu;
    };
    // Whose each card is, by its number: reading certificates is slow. Not for long, since some makers give
    // several cards one number.
    QHash<QString, Taninan> taninanlar_;
    // The card whose flags were read last, by its number: looked into once, since that takes its time.
    QString bakilan_;
    bool bakilanSertifikasiz_ = false;
    // Goes once the thread has ended.
    std::shared_ptr<char> parcacikYasiyor_ = std::make_shared<char>();
    IsParcacigi parcacik_;
};

} // namespace kovenar::imza
