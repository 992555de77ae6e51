#pragma once

#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar {

// One synchronisation job. Times are milliseconds since 1970.
struct EsitlemeParcasi
{
    std::optional<qint64> sonBasari;
    std::optional<qint64> sonDeneme;
    std::optional<QString> sonuc; // result code of the last run
    std::optional<qint64> adet;

    // For the user; an unknown code is its own text.
    static QString sonucMetni(const QString& kod);

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"sonBasari", TarihAlani(x.sonBasari));
        alan(u"sonDeneme", TarihAlani(x.sonDeneme));
        alan(u"sonuc", x.sonuc);
        alan(u"adet", x.adet);
    }
    bool operator==(const EsitlemeParcasi&) const = default;
};

struct EsitlemeDurumu
{
    bool acik = false;
    bool aracBagli = false; // the account's desktop application is connected to the server
    std::optional<QString> aracSurum;
    EsitlemeParcasi durusma;
    EsitlemeParcasi uets;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"acik", x.acik);
        alan(u"aracBagli", x.aracBagli);
        alan(u"aracSurum", x.aracSurum);
        alan(u"durusma", x.durusma);
        alan(u"uets", x.uets);
    }
    bool operator==(const EsitlemeDurumu&) const = default;
};

// Result codes of a run started by hand.
struct EsitlemeSonucu
{
    std::optional<QString> durusma;
    std::optional<QString> uets;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"durusma", x.durusma);
        alan(u"uets", x.uets);
    }
    bool operator==(const EsitlemeSonucu&) const = default;
};

} // namespace kovenar
