/*
 * Value types that carry the outcome of card and signing operations to the caller. Each is a plain
 * aggregate: an operation fills in the fields it knows, jsonDegeri() gives the answer as JSON, and
 * the defaulted comparison goes field by field. The optional fields separate what isn't there from
 * what is false, zero or empty. Three of the types also build themselves from a KovenarHatasi
 * through hata(), and pinKorumaMi() picks out the errors that came from the guard.
 */
#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kart/PinKoruma.h"

namespace kovenar::imza {

// The answers of the signing operations. A failure is an answer too, with its message and code.

struct DetectYaniti
{
    bool ok = false;
    std::optional<SurucuKisa> driver;

    JSONDegeri jsonDegeri() const;
    bool operator==(const DetectYaniti&) const = default;
};

struct DiscoverYaniti
{
    bool ok = false;
    QList<Surucu> drivers;
    std::optional<SurucuKisa> active;

    JSONDegeri jsonDegeri() const;
    bool operator==(const DiscoverYaniti&) const = default;
};

struct SertifikaListesiYaniti
{
    bool ok = false;
    std::optional<SurucuKisa> driver = {};
    // No list and an empty list are two different values, for the comparison too.
    std::optional<QList<SertifikaOgesi>> certs = {};
    // The list was read without a PIN.
    std::optional<bool> needLogin = {};
    std::optional<QString> error = {};
    std::optional<QString> code = {};
    // The guard stopped the PIN.
    std::optional<bool> pinKoruma = {};
    std::optional<QString> uyari = {};

    JSONDegeri jsonDegeri() const;
    bool operator==(const SertifikaListesiYaniti&) const = default;
};

struct SerbestImzaYaniti
{
    // Starts false, so an answer returned half filled doesn't read as a success.
    bool ok = false;
    std::optional<QString> signatureBase64 = {};
    std::optional<QString> certBase64 = {};
    std::optional<SertifikaBilgisi> certInfo = {};
    std::optional<QString> error = {};
    std::optional<QString> code = {};

    static SerbestImzaYaniti hata(const KovenarHatasi& hata);
    JSONDegeri jsonDegeri() const;
    bool operator==(const SerbestImzaYaniti&) const = default;
};

struct CadesYaniti
{
    bool ok = false;
    std::optional<QString> cmsBase64 = {};
    std::optional<qint64> size = {};
    std::optional<QString> error = {};
    std::optional<QString> code = {};

    static CadesYaniti hata(const KovenarHatasi& hata);
    JSONDegeri jsonDegeri() const;
    bool operator==(const CadesYaniti&) const = default;
};

struct PinDurumuYaniti
{
    bool varMi = false;
    bool dpapi = false;
    PinKoruma::Durum koruma;

    JSONDegeri jsonDegeri() const;
    bool operator==(const PinDurumuYaniti&) const = default;
};

struct KartDurumuYaniti
{
    PinBayraklari bayraklar;
    PinKoruma::Durum koruma;

    // The flags stand in the answer itself.
    JSONDegeri jsonDegeri() const;
    bool operator==(const KartDurumuYaniti&) const = default;
};

struct BasitYanit
{
    // Unlike the ok of the other answers this one starts true: a default-made BasitYanit reports
    // success, and a failure has to be set or built with hata().
    bool ok = true;
    std::optional<QString> error = {};
    std::optional<QString> code = {};
    std::optional<bool> pinKoruma = {};

    static BasitYanit hata(const KovenarHatasi& hata);
    JSONDegeri jsonDegeri() const;
    bool operator==(const BasitYanit&) const = default;
};

struct EsignSaglik
{
    bool ready = false;
    std::optional<SurucuKisa> driver;

    JSONDegeri jsonDegeri() const;
    bool operator==(const EsignSaglik&) const = default;
};

// True when the error says that the guard stopped a PIN, else nothing.
std::optional<bool> pinKorumaMi(const KovenarHatasi& hata);

} // namespace kovenar::imza
