#pragma once

#include "KovenarAlan/Hesap/Sahip.h"

namespace kovenar {

// Which program works with the card: its driver in this one, or the judiciary's signing application.
enum class KartYolu { surucu, uygulama };

// The card that an operation is for. Settled before a PIN is asked for: the PIN goes to this card and to
// nothing else.
struct KartHedefi
{
    KartYolu yol = KartYolu::surucu;
    // The card's own, or the application's name for its certificate.
    QString seriNo = {};
    // Nothing while the card shows no certificate.
    Sahip sahip = {};
    // Of the holder, for the question; where two of her cards are in, with what tells this one.
    QString ad = {};
    // Of its certificate, in milliseconds since 1970: a renewed card has a later one.
    std::optional<qint64> bitis = {};
    // Of all that are on the card; empty where the driver may hide some until a log-in.
    QList<qint64> bitisler = {};

    // What the question for this card's PIN says after the reason.
    QString pinGerekcesi(const QString& gerekce) const;

    bool operator==(const KartHedefi&) const = default;
};

// Certainly one card, and certainly two. Often neither: a card may hide its holder.
bool ayniKartMi(const KartHedefi& biri, const KartHedefi& oteki);
bool baskaKartMi(const KartHedefi& biri, const KartHedefi& oteki);
// Its place among them. Of one person's cards that can't be told apart otherwise, the one whose certificate
// ends when its does.
std::optional<qsizetype> kartiBul(const QList<KartHedefi>& kartlar, const KartHedefi& aranan);

} // namespace kovenar
