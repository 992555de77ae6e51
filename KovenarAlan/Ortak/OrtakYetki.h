#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar {

// A right that a switch concerns. Signing includes querying.
enum class OrtakYetkiAlani { sorgu, imza };

// A grant that the signed-in card owner gave to a colleague.
struct OrtakYetkiSatiri
{
    struct Yetkiler
    {
        bool sorgu = false;
        bool imza = false;
        bool operator==(const Yetkiler&) const = default;
    };

    QString id;
    std::optional<QString> ad;
    QString eposta;
    QString rol;
    bool sorgu = false; // read files, proceedings and documents
    bool imza = false;  // sign and file in the owner's name
    QString durum;      // "beklemede" until the colleague accepts, then "kabul"
    bool uzak = false;  // also through the maker's server

    static std::optional<OrtakYetkiSatiri> coz(const JSONDegeri& deger);
    bool bekliyorMu() const;
    bool herhangiYetki() const { return sorgu || imza; }
    QString gorunenAd() const { return ad.value_or(eposta); }
    QString rolMetni() const;
    // The rights after a switch, and whether none is left.
    Yetkiler yeniYetkiler(OrtakYetkiAlani alan, bool acik) const;
    bool yetkisizKalirMi(OrtakYetkiAlani alan, bool acik) const;
    bool operator==(const OrtakYetkiSatiri&) const = default;
};

// A grant that a card owner gave to the signed-in user.
struct OrtakVerilenYetki
{
    QString sahipId;
    std::optional<QString> sahipAd;
    std::optional<QString> sahipEposta;
    bool sorgu = false;
    bool imza = false;
    bool uzak = false;
    QString durum;

    static std::optional<OrtakVerilenYetki> coz(const JSONDegeri& deger);
    static int bekleyenSayisi(const QList<OrtakVerilenYetki>& yetkiler);
    bool bekliyorMu() const;
    QString gorunenAd() const;
    QString yetkiMetni() const;
    bool operator==(const OrtakVerilenYetki&) const = default;
};

struct OrtakBanaVerilen
{
    bool kartSahibiOlabilir = false;   // needs a verified e-mail address
    QList<OrtakVerilenYetki> yetkiler; // those that wait for the user first

    static OrtakBanaVerilen coz(const JSONDegeri& deger);
    bool operator==(const OrtakBanaVerilen&) const = default;
};

// Permission to use a card owner's station, signed by the maker's server.
struct OrtakBelirteci
{
    QString belirtec;
    double bitis = 0; // milliseconds since 1970
    bool operator==(const OrtakBelirteci&) const = default;
};

// For grants; sign-in has a looser rule (SifreKurali::epostaGecerli).
bool epostaGecerliMi(const QString& eposta);

} // namespace kovenar
