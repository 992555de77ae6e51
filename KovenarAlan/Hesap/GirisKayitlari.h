#pragma once

#include "KovenarAlan/Hesap/HesapTuru.h"
#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar {

// The sign-up form.
struct KayitGirdisi
{
    QString ad; // may be empty
    QString eposta;
    QString sifre;
    HesapTuru hesapTuru = HesapTuru::avukat;
    bool onay = false;     // terms of use and privacy notice
    bool acikRiza = false; // optional consent to the transfer of data abroad
    bool operator==(const KayitGirdisi&) const = default;
};

// One sign-in with Apple or Google.
struct SosyalGirdi
{
    enum class Saglayici { apple, google };

    Saglayici saglayici = Saglayici::apple;
    QString jeton;
    QString nonce;
    std::optional<QString> ad;
    std::optional<QString> yetkiKodu;
    // Set for the one retry after "SOZLESME_GEREKLI": a new account needs them.
    bool onay = false;
    bool acikRiza = false;
    std::optional<HesapTuru> hesapTuru;
    bool operator==(const SosyalGirdi&) const = default;
};

template <>
inline constexpr auto enumAdlari<SosyalGirdi::Saglayici> = adlar(u"apple", u"google");

// Signed in; the server's whole answer carries the session.
struct GirisTamam
{
    JSONDegeri yanit;
    bool operator==(const GirisTamam&) const = default;
};

// No session yet: a code went to this address.
struct DogrulamaGerekli
{
    QString eposta;
    bool operator==(const DogrulamaGerekli&) const = default;
};

using GirisSonucu = std::variant<GirisTamam, DogrulamaGerekli>;

} // namespace kovenar
