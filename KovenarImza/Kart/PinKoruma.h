#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kart/HedefIstegi.h"
#include "KovenarImza/Kart/PinKasasiPortu.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"
#include "KovenarTemel/Gorev/SiraliKilit.h"

#include <QList>

namespace kovenar::imza {

// A PIN with the card that it is for, whose driver stays started as long as this lives.
struct BagliPin
{
    KartPini pin;
    TakiliKart kart;
};

// Stands between every PIN and the card, so that the program never spends the card's tries by itself: a
// PIN that the card rejected is not sent to it again, one that opens a card is not sent to another, and the
// remembered PIN rests after any failure until a typed one has worked.
class PinKoruma
{
public:
    struct Durum
    {
        bool otomatikDurdu = false;
        std::optional<QString> sebep;
        std::optional<QString> mesaj;
        qint64 ardisikHata = 0;
        std::optional<QString> sonHataZamani;

        static std::optional<Durum> coz(const JSONDegeri& deger);
        JSONDegeri jsonDegeri() const;
        bool operator==(const Durum&) const = default;
    };
    using BayrakOku = std::function<Gorev<PinBayraklari>()>;
    using HedefSec = std::function<Gorev<TakiliKart>(HedefIstegi)>;

    static const QString durduMesaji;
    // The "sebep" of an error in which the signing application calls the PIN wrong in words of its own.
    static inline const QString pinYanlisDenildi = u"PIN_YANLIS_DENILDI"_s;

    // TZ_PIN_KORUMA_DOSYA in the environment stands in for `dosya`.
    PinKoruma(QString dosya, std::shared_ptr<PinKasasiPortu> kasa, BayrakOku bayrakOku, HedefSec hedefSec,
              SaatPortu& saat);

    // Runs `islem(KartPini pin)`, a task, with the given PIN, or with the remembered one when none of at
    // least 4 characters is given. Once begun it runs to its end, cancelled but not destroyed, even when its
    // caller has gone, so that no answer of the card is lost: the operation must own what it uses, or use
    // only what outlives this object. Not to be nested.
    template <class F>
    Gorev<ic::IslemSonucu<F, KartPini>> kilitli(std::optional<KartPini> pin, F islem, HedefIstegi istek = {})
    {
        return ic::sonucluCalistir<KartPini>(
            std::move(islem), [this, pin = std::move(pin), istek = std::move(istek)](Islem sonucsuz) {
                return kilitliCalistir(pin, std::move(sonucsuz), istek);
            });
    }

    // Nothing when the remembered PIN may be tried now, else the refusal.
    Gorev<std::optional<KovenarHatasi>> otomatikKontrol(HedefIstegi istek = {});
    Durum durum() const;
    // The card's flags; "MESGUL" after 3 s behind a running operation.
    Gorev<PinBayraklari> bayraklar();

    // A typed PIN for the card that is in now. For work that comes before `kilitli`, which does the same: in
    // the meantime another card may take its place.
    Gorev<BagliPin> kartaBagla(KartPini pin, HedefIstegi istek = {});

    // The serial number of the card whose flags were read last; empty when there was none to read.
    const QString& sonKart() const { return sonKart_; }
    // Remembers the PIN for its card, or for the one that is in; while none is, for the last that it has
    // opened. No other gets it. Throws when it could not be stored.
    Gorev<void> hatirla(KartPini pin);
    // Also one that is about to be remembered.
    Gorev<void> unut();
    // Asks the vault, which may be slow, in the order of coming. It is not asked any more once this has gone.
    template <class X>
    Gorev<X> kasadan(X (PinKasasiPortu::*soru)() const)
    {
        return kasaIsleri_.calistir(std::bind_front(soru, kasa_));
    }

    // The code by which an error counts as a PIN failure.
    static std::optional<QString> pinHataKodu(const KovenarHatasi& hata);

private:
    using Islem = std::function<Gorev<void>(KartPini)>;
    struct KaliciDurum;
    struct Iz
    {
        QByteArray pinOzeti;
        KartHedefi kart;
        KartYaniti yanit = KartYaniti::yok;
        // Until then a refusal counts.
        qint64 son = 0;
    };

    Gorev<void> kilitliCalistir(std::optional<KartPini> pin, Islem islem, HedefIstegi istek);
    Gorev<void> denetle(std::optional<KartPini> pin, Islem islem, HedefIstegi istek);
    Gorev<std::optional<KartPini>> kayitliPin();
    Gorev<void> kasayaYaz(KartPini kayit, int no);
    Gorev<BagliPin> otomatikPin(std::optional<KartPini> pin, HedefIstegi istek);
    QByteArray ozet(const KartPini& pin) const;
    KartYaniti yanit(const QByteArray& pinOzeti, const KartHedefi& kart) const;
    void yanitiYaz(const KartPini& pin, const KartHedefi& kart, KartYaniti yanit, qint64 sure = 0);
    std::optional<KovenarHatasi> engel(const KartPini& pin) const;
    Gorev<void> hataIsle(KovenarHatasi hata, KartPini pin);
    Gorev<void> hatayiKaydet(QString kod);
    Gorev<void> basariyiKaydet(KartPini pin);
    void yanitsizKaydet();
    std::optional<KaliciDurum> oku() const;
    void yaz(const KaliciDurum& durum);

    QString dosya_;
    std::shared_ptr<PinKasasiPortu> kasa_;
    BayrakOku bayrakOku_;
    HedefSec hedefSec_;
    SaatPortu& saat_;
    SeriKilit baglamaSirasi_;
    SiraliKilit kilit_;
    QByteArray ozetAnahtari_;
    // What each card has said to which PIN, the newest first.
    QList<Iz> izler_;
    // The remembered PIN and its card, without a digest when there is none. Nothing until the keyring was
    // read, which is slow.
    std::optional<Iz> hatirlanan_;
    // The state while the file cannot be written.
    std::shared_ptr<const KaliciDurum> yazilamayan_;
    QString sonKart_;
    int unutmaNo_ = 0;
    IsParcacigi kasaIsleri_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::imza
