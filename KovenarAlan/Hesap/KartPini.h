#pragma once

#include "KovenarAlan/Hesap/KartHedefi.h"
#include "KovenarAlan/KovenarHatasi.h"

#include <memory>

namespace kovenar {

// The card in the reader is not that of the session's or the station's holder: no PIN helps.
KovenarHatasi baskaKisininKarti();
// A refusal of the PIN guard: typing the PIN may help.
KovenarHatasi pinKorumaHatasi(const QString& ileti, const QString& sebep);

// A card's PIN with the card that it is for, and how it came. A card gets its text through `karta` alone.
class KartPini
{
public:
    // Typed by the user just now; the PIN guard settles its card.
    static KartPini elle(QString metin) { return {std::move(metin), true, {}}; }
    // Used by the program without asking: a remembered one, or one that has just served at another place.
    static KartPini otomatik(QString metin, KartHedefi kart)
    {
        return {std::move(metin), false, std::move(kart)};
    }

    bool elleMi() const { return elle_; }
    const std::optional<KartHedefi>& hedef() const { return hedef_; }
    Sahip sahip() const { return hedef_ ? hedef_->sahip : std::nullopt; }
    KartPini hedefle(KartHedefi kart) const { return {metin_, elle_, std::move(kart), sertifika_}; }

    // The one that the user has chosen of her card's certificates, as DER.
    const QByteArray& sertifika() const { return sertifika_; }
    KartPini sertifikayla(QByteArray der) const { return {metin_, elle_, hedef_, std::move(der)}; }

    // A typed one goes to every card that isn't certainly another, an automatic one to its own alone.
    bool gidebilirMi(const KartHedefi& kart) const;
    // The text for this card, read just before. Throws when it may not go there.
    QString karta(const KartHedefi& kart) const;
    // The card that has got it, from any copy, as it showed itself then.
    const std::optional<KartHedefi>& alan() const { return *alan_; }

    // For the PIN guard and the vault.
    const QString& metin() const { return metin_; }

private:
    KartPini(QString metin, bool elle, std::optional<KartHedefi> hedef, QByteArray sertifika = {})
        : metin_(std::move(metin))
        , elle_(elle)
        , hedef_(std::move(hedef))
        , sertifika_(std::move(sertifika))
    {}

    QString metin_;
    bool elle_;
    std::optional<KartHedefi> hedef_;
    QByteArray sertifika_;
    std::shared_ptr<std::optional<KartHedefi>> alan_ = std::make_shared<std::optional<KartHedefi>>();
};

// The PIN is kept from a card that is not its own, or for an automatic one not known to be.
KovenarHatasi baskaKartinPini(const KartPini& pin);
// Whether a question for the PIN follows that refusal; the text is all that it is given.
bool baskaKartMetniMi(const QString& ileti);

} // namespace kovenar
