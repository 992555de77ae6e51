#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kart/KartPortu.h"
#include "KovenarImza/Kart/PinKasasiPortu.h"
#include "KovenarTemel/Gorev/SiraliKilit.h"

#include <QSet>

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
    using BayrakOku = std::function<Gorev<PinBayraklari>()>;

    static const QString durduMesaji;

    // TZ_PIN_KORUMA_DOSYA in the environment stands in for `dosya`.
    PinKoruma(QString dosya, std::shared_ptr<PinKasasiPortu> kasa, BayrakOku bayrakOku, SaatPortu& saat);

    // Runs `islem(QString pin)`, a task, with the given PIN, or with the remembered one when none of at
    // least 4 characters is given. Once begun it runs to its end, cancelled but not destroyed, even when
    // its caller has gone, so that no answer of the card is lost: the operation must own what it uses, or
    // use only what outlives this object. Not to be nested.
    template <class F>
    Gorev<ic::IslemSonucu<F, QString>> kilitli(std::optional<QString> pin, F islem)
    {
        return ic::sonucluCalistir<QString>(std::move(islem), [this, pin = std::move(pin)](Islem sonucsuz) {
            return kilitliCalistir(pin, std::move(sonucsuz));
        });
    }

    // Nothing when the remembered PIN may be tried now, else the refusal.
    Gorev<std::optional<KovenarHatasi>> otomatikKontrol();
    Durum durum() const;
    // The card's flags; "MESGUL" after 3 s behind a running operation.
    Gorev<PinBayraklari> bayraklar();

    // The serial number of the card whose flags were read last.
    const QString& sonKart() const { return sonKart_; }
    // Remembers the PIN for the card in the reader: no other gets it. Throws when it could not be stored.
    Gorev<void> hatirla(QString pin);
    // Also one that is about to be remembered.
    Gorev<void> unut();

    // The code by which an error counts as a PIN failure.
    static std::optional<QString> pinHataKodu(const KovenarHatasi& hata);

private:
    using Islem = std::function<Gorev<void>(QString)>;
    struct KaliciDurum;

    Gorev<void> kilitliCalistir(std::optional<QString> pin, Islem islem);
    Gorev<void> denetle(std::optional<QString> pin, Islem islem);
    Gorev<QString> kayitliPin();
    Gorev<void> hatayiKaydet(QString kod);
    QString kartDosyasi() const { return dosya_ + u".kart"_s; }
    Gorev<bool> baskaKartinPiniMi(QString kart) const;
    void basariyiKaydet() const;
    std::optional<KaliciDurum> oku() const;
    void yaz(const KaliciDurum& durum) const;

    QString dosya_;
    std::shared_ptr<PinKasasiPortu> kasa_;
    BayrakOku bayrakOku_;
    SaatPortu& saat_;
    SiraliKilit kilit_;
    QByteArray ozetAnahtari_;
    // Keyed digests of the PINs that the card called wrong in this run.
    QSet<QByteArray> reddedilenler_;
    // The last PIN went out and no answer came. It may have been wrong: the remembered one rests until the
    // card can be asked or a typed one has worked.
    std::optional<KovenarHatasi> yanitsiz_;
    QString sonKart_;
    int unutmaNo_ = 0;
    GorevKapsami kapsam_;
};

} // namespace kovenar::imza
