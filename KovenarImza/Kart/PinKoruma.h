#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kart/KartPortu.h"
#include "KovenarImza/Kart/PinKasasiPortu.h"
#include "KovenarTemel/Gorev/SiraliKilit.h"

#include <QHash>
#include <QList>

namespace kovenar::imza {

// Stands between every PIN and the card, so that the program never spends the card's tries by itself: a
// PIN that the card rejected is not sent again, and the remembered PIN rests after any failure until a
// typed one has worked.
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
    // The flags of this holder's card, else of the first one, and whose card is there.
    using BayrakOku = std::function<Gorev<PinBayraklari>(Sahip)>;
    using TakiliOku = std::function<Gorev<TakiliKartlar>()>;

    static const QString durduMesaji;

    // TZ_PIN_KORUMA_DOSYA in the environment stands in for `dosya`.
    PinKoruma(QString dosya, std::shared_ptr<PinKasasiPortu> kasa, BayrakOku bayrakOku, TakiliOku takiliOku,
              SaatPortu& saat);

    // Runs `islem(KartPini pin)`, a task, with the given PIN, or with the remembered one when none of at
    // least 4 characters is given. With `imzaci` only that person's card gets it. Once begun it runs to its
    // end, cancelled but not destroyed, even when its caller has gone, so that no answer of the card is lost:
    // the operation must own what it uses, or use only what outlives this object. Not to be nested.
    template <class F>
    Gorev<ic::IslemSonucu<F, KartPini>> kilitli(std::optional<KartPini> pin, F islem, Sahip imzaci = {})
    {
        return ic::sonucluCalistir<KartPini>(
            std::move(islem), [this, pin = std::move(pin), imzaci = std::move(imzaci)](Islem sonucsuz) {
                return kilitliCalistir(pin, std::move(sonucsuz), imzaci);
            });
    }

    // Nothing when the remembered PIN may be tried now, else the refusal. Throws when only another person's
    // card is there than `imzaci`: no PIN would help.
    Gorev<std::optional<KovenarHatasi>> otomatikKontrol(Sahip imzaci = {});
    Durum durum() const;
    // The card's flags; "MESGUL" after 3 s behind a running operation.
    Gorev<PinBayraklari> bayraklar();

    // A typed PIN, bound to the card that is there now. For work that comes before `kilitli`, which does the
    // same: in the meantime another card may take its place.
    Gorev<KartPini> kartaBagla(KartPini pin);

    // The serial number of the card whose flags were read last.
    const QString& sonKart() const { return sonKart_; }
    // Remembers the PIN for the card on which it has just worked, else for the one that is there: no other
    // gets it. Throws when it could not be stored.
    Gorev<void> hatirla(QString pin);
    // Also one that is about to be remembered.
    Gorev<void> unut();

    // The code by which an error counts as a PIN failure.
    static std::optional<QString> pinHataKodu(const KovenarHatasi& hata);

private:
    using Islem = std::function<Gorev<void>(KartPini)>;
    struct KaliciDurum;
    struct Iz
    {
        QByteArray pinOzeti;
        Sahip kart;
    };

    Gorev<void> kilitliCalistir(std::optional<KartPini> pin, Islem islem, Sahip imzaci);
    Gorev<void> denetle(std::optional<KartPini> pin, Islem islem, Sahip imzaci);
    Gorev<std::optional<KartPini>> kayitliPin() const;
    Gorev<std::optional<KovenarHatasi>> otomatikEngeli(std::optional<KartPini> pin, Sahip imzaci,
                                                       bool hatirlanan);
    QByteArray ozet(const QString& pin) const;
    Sahip actigiKart(const QString& pin) const;
    void kartinOlabilir(const KartPini& pin);
    Gorev<void> hataIsle(KovenarHatasi hata, KartPini pin);
    Gorev<void> hatayiKaydet(QString kod);
    Gorev<void> basariyiKaydet(KartPini pin);
    void yanitsizKaydet();
    QString kartDosyasi() const { return dosya_ + u".kart"_s; }
    bool baskaKartMi(const QString& seriNo) const;
    std::optional<KaliciDurum> oku() const;
    void yaz(const KaliciDurum& durum);

    QString dosya_;
    std::shared_ptr<PinKasasiPortu> kasa_;
    BayrakOku bayrakOku_;
    TakiliOku takiliOku_;
    SaatPortu& saat_;
    SiraliKilit kilit_;
    QByteArray ozetAnahtari_;
    // Keyed digests of the PINs that cards called wrong in this run, and of those that opened them, by holder.
    QList<Iz> reddedilenler_;
    QHash<QString, QByteArray> acanlar_;
    // The state while the file cannot be written.
    std::shared_ptr<const KaliciDurum> yazilamayan_;
    QString sonKart_;
    int unutmaNo_ = 0;
    GorevKapsami kapsam_;
};

} // namespace kovenar::imza
