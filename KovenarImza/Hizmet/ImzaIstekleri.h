#pragma once

#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar::imza {

// The bodies of the signing operations.

struct PinGovdesi
{
    std::optional<QString> pin;

    template <class X>
    static void alanlar(X&, auto)
    {}
    bool operator==(const PinGovdesi&) const = default;
};

struct SerbestImzaIstegi
{
    std::optional<QString> pin;
    std::optional<QString> dataBase64;
    // Absent: the service chooses.
    std::optional<QString> certId;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"dataBase64", x.dataBase64);
        alan(u"certId", x.certId);
    }
    bool operator==(const SerbestImzaIstegi&) const = default;
};

struct CadesIstegi
{
    std::optional<QString> pin;
    std::optional<QString> dataBase64;
    // The SHA-256 of content that the caller keeps to itself.
    std::optional<QString> digestBase64;
    std::optional<QString> certId;
    std::optional<bool> detached;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"dataBase64", x.dataBase64);
        alan(u"digestBase64", x.digestBase64);
        alan(u"certId", x.certId);
        alan(u"detached", x.detached);
    }
    bool operator==(const CadesIstegi&) const = default;
};

// A body that does not read as the record counts as an empty one. Callers write the PIN as a text or as a
// whole number; anything else there is no PIN.
template <class X>
X istekOku(const JSONDegeri& govde)
{
    X istek;
    if (!kesinOku(govde, istek))
        return {};
    const JSONDegeri& pin = govde[u"pin"];
    istek.pin = pin.metinDegeri();
    if (const auto sayi = pin.tamsayiDegeri())
        istek.pin = QString::number(*sayi);
    return istek;
}

} // namespace kovenar::imza
