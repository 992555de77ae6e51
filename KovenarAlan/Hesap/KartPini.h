#pragma once

#include "KovenarAlan/KovenarHatasi.h"

#include <QList>

#include <memory>
#include <optional>

namespace kovenar {

// Whose a card, its PIN, a portal session, an open station or an archive is: the identity number in the
// certificate, or nothing while that is not known. What belongs to one holder is never used for another.
using Sahip = std::optional<QString>;

// Certainly two persons.
inline bool baskasiMi(const Sahip& biri, const Sahip& oteki)
{
    return biri && oteki && *biri != *oteki;
}

// An identity number as a certificate or a portal gives it: eleven digits. A masked one is nobody's.
Sahip sahipOku(const std::optional<QString>& no);
// Nobody in this list is certainly another than the rest.
bool birKisininMi(const QList<Sahip>& sahipler);
// Whose they all are; nothing when that is not known, or with several persons.
Sahip tekSahip(const QList<Sahip>& sahipler);

// The card in the reader is not that of the session's or the station's holder: no PIN helps.
KovenarHatasi baskaKisininKarti();
// A refusal of the PIN guard: typing the PIN may help.
KovenarHatasi pinKorumaHatasi(const QString& ileti, const QString& sebep);

// Whose cards were there when a PIN was typed.
struct TakiliKartlar
{
    QList<Sahip> hepsi;
    // The one that the user chose in the judiciary's signing application.
    Sahip uygulamada;
    // Nobody can say whose card was there: none, or it may have been exchanged while the program looked.
    bool belirsiz = false;
};

// Which program hands a PIN to the card.
enum class KartYolu { surucu, uygulama };

// A card's PIN with whose it is and how it came. A card gets its text through `karta` alone.
class KartPini
{
public:
    // Typed by the user just now.
    static KartPini elle(QString metin) { return {std::move(metin), true, {}}; }
    // Used by the program without asking: a remembered one, or one that has just served at another place.
    static KartPini otomatik(QString metin, Sahip sahip)
    {
        return {std::move(metin), false, std::move(sahip)};
    }

    bool elleMi() const { return elle_; }
    const Sahip& sahip() const { return sahip_; }
    // Whose card is looked for, when that is known.
    const Sahip& aranan() const { return imzaci_ ? imzaci_ : sahip_; }

    // The text for a card of this holder, read from that card just before. Throws when the card may not get
    // it: an automatic PIN goes to its holder's card only, a typed one to the card that was there, and not
    // again to one that refused it.
    QString karta(const Sahip& kart, KartYolu yol) const;

    // For the PIN guard and the vault.
    const QString& metin() const { return metin_; }
    // A typed one, bound to the card that was there; `actigi` is whose card it is known to have opened.
    KartPini yazilirken(TakiliKartlar takililar, const Sahip& actigi) const;
    bool kartaBagliMi() const { return takililar_.has_value(); }
    // The PIN on its way: `imzaci` is whose signature is wanted, `reddedenler` whose cards refused it,
    // `baskaPinliler` whose cards another one has opened.
    KartPini yolaCikar(Sahip imzaci, QList<Sahip> reddedenler, QList<Sahip> baskaPinliler) const;
    // Whether a card has got it; whose card it came to last.
    bool gittiMi() const { return gidis_ && gidis_->gitti; }
    Sahip kart() const { return gidis_ ? gidis_->kart : std::nullopt; }

private:
    struct Gidis
    {
        QList<Sahip> reddedenler;
        QList<Sahip> baskaPinliler;
        bool gitti = false;
        Sahip kart = {};
    };

    KartPini(QString metin, bool elle, Sahip sahip)
        : metin_(std::move(metin))
        , elle_(elle)
        , sahip_(std::move(sahip))
    {}
    void yazilaninKartiOlmali(const Sahip& kart, KartYolu yol) const;

    QString metin_;
    bool elle_;
    Sahip sahip_;
    std::optional<TakiliKartlar> takililar_ = {};
    // Whose card a typed PIN is known to have opened.
    Sahip actigi_ = {};
    Sahip imzaci_ = {};
    // Shared by the copies that the operation hands on.
    std::shared_ptr<Gidis> gidis_ = {};
};

// An automatic PIN is kept from a card that is not its holder's, or not known to be.
KovenarHatasi baskaKartinPini(const Sahip& pininSahibi);
// Whether a question for the PIN follows that refusal; the text is all that it is given.
bool baskaKartMetniMi(const QString& ileti);

} // namespace kovenar
