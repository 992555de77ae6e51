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

// The card in the reader is not that of the session's or the station's holder: no PIN helps.
KovenarHatasi baskaKisininKarti();
// The PIN guard keeps a PIN back; typing one may help.
KovenarHatasi pinKorumaHatasi(const QString& ileti, const QString& sebep);

// A card's PIN with whose it is and how it came. A card gets its text through `karta` alone.
class KartPini
{
public:
    // Typed by the user just now, for the card that is there.
    static KartPini elle(QString metin) { return {std::move(metin), true, {}}; }
    // Used by the program without asking: a remembered one, or one that has just served at another place.
    static KartPini otomatik(QString metin, Sahip sahip) { return {std::move(metin), false, std::move(sahip)}; }

    bool elleMi() const { return elle_; }
    // Of a typed one known when a card has got it.
    Sahip sahip() const { return elle_ && gidis_ ? gidis_->kart : sahip_; }
    // Whose card is looked for, when it matters.
    const Sahip& aranan() const { return imzaci_ ? imzaci_ : sahip_; }

    // The text for a card of this holder, read from that card just before. Throws when the card may not get
    // it: automatic PINs go to their holder's card only, typed ones not again to a card that refused them.
    QString karta(const Sahip& kart) const;

    // For the PIN guard and the vault.
    const QString& metin() const { return metin_; }
    // The PIN on its way: `imzaci` is whose signature is wanted, `reddedenler` whose cards refused it.
    KartPini yolaCikar(Sahip imzaci, QList<Sahip> reddedenler) const;
    bool gittiMi() const { return gidis_ && gidis_->gitti; }

private:
    struct Gidis
    {
        QList<Sahip> reddedenler;
        bool gitti = false;
        Sahip kart = {};
    };

    KartPini(QString metin, bool elle, Sahip sahip)
        : metin_(std::move(metin))
        , elle_(elle)
        , sahip_(std::move(sahip))
    {}

    QString metin_;
    bool elle_;
    Sahip sahip_;
    Sahip imzaci_ = {};
    // Shared by the copies that the operation hands on.
    std::shared_ptr<Gidis> gidis_ = {};
};

} // namespace kovenar
