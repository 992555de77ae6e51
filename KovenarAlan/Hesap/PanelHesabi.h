/*
 * Holds the records for the panel's account summary, the account's preferences and its linked
 * sign-ins. Each record names its JSON keys once, in `alanlar`, which hands every key with its
 * member to the `alan` it is given; nested records are handed over as members and have such a list
 * themselves. A new member needs a line there or it is passed over, while the defaulted comparison
 * takes it in by itself.
 */
#pragma once

#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar {

// The signed-in account as the panel describes it. Times are milliseconds since 1970.
struct PanelHesapOzeti
{
    struct Kullanici
    {
        QString id;
        std::optional<QString> ad;
        std::optional<QString> eposta;
        std::optional<QString> hesapTuru; // the raw value of a HesapTuru, or a word that is none

        // X is deduced from the argument, so the same list serves a constant record as well as one
        // being filled.
        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"id", x.id);
            alan(u"ad", x.ad);
            alan(u"eposta", x.eposta);
            alan(u"hesapTuru", x.hesapTuru);
        }
        static std::optional<Kullanici> coz(const JSONDegeri& deger);
        bool operator==(const Kullanici&) const = default;
    };

    // This computer as the account knows it.
    struct Cihaz
    {
        QString id;
        std::optional<QString> ad;
        // Nothing when no time is known, which is not the same as 0, the start of 1970.
        std::optional<qint64> olusturma;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"id", x.id);
            alan(u"ad", x.ad);
            // Wrapped in TarihAlani, unlike the other members: this number is a time, not a plain
            // integer.
            alan(u"olusturma", TarihAlani(x.olusturma));
        }
        static std::optional<Cihaz> coz(const JSONDegeri& deger);
        bool operator==(const Cihaz&) const = default;
    };

    struct McpIstemci
    {
        QString ad;
        std::optional<qint64> sonKullanim;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"ad", x.ad);
            alan(u"sonKullanim", TarihAlani(x.sonKullanim));
        }
        bool operator==(const McpIstemci&) const = default;
    };

    // Whether assistants may reach the account, and which ones are connected.
    struct Mcp
    {
        struct Erisim
        {
            // Three states: allowed, refused, or not said. Testing the optional alone tells only
            // whether there is an answer, not what it is.
            std::optional<bool> izin;
            std::optional<QString> durum;

            template <class X>
            static void alanlar(X& x, auto alan)
            {
                alan(u"izin", x.izin);
                alan(u"durum", x.durum);
            }
            bool operator==(const Erisim&) const = default;
        };

        // Optional inside an optional: `mcp`, `erisim` and `izin` can each be missing, so check
        // them in that order before reading the permission.
        std::optional<Erisim> erisim;
        // An empty list does not tell whether no assistant is connected or the list was not given.
        QList<McpIstemci> istemciler;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"erisim", x.erisim);
            alan(u"istemciler", x.istemciler);
        }
        static std::optional<Mcp> coz(const JSONDegeri& deger);
        bool operator==(const Mcp&) const = default;
    };

    // The one part that is not optional, since `coz` gives no summary without a user object; the
    // members below must be checked before use.
    Kullanici kullanici;
    std::optional<Cihaz> cihaz;
    std::optional<Mcp> mcp;
    std::optional<QString> webAdresi;
    std::optional<QString> mcpAdresi;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"kullanici", x.kullanici);
        alan(u"cihaz", x.cihaz);
        alan(u"mcp", x.mcp);
        alan(u"webAdresi", x.webAdresi);
        alan(u"mcpAdresi", x.mcpAdresi);
    }
    // Only a missing user makes it unreadable.
    static std::optional<PanelHesapOzeti> coz(const JSONDegeri& deger);
    bool operator==(const PanelHesapOzeti&) const = default;
};

struct HesapTercihleri
{
    bool epostaBildirim = false; // news and campaigns; security mails do not depend on it

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"epostaBildirim", x.epostaBildirim);
    }
    bool operator==(const HesapTercihleri&) const = default;
};

// An Apple or Google sign-in linked to the account.
struct SosyalBaglanti
{
    // The raw word, compared in lower case by `saglayiciAdi`, which gives the name to show.
    QString saglayici;
    std::optional<QString> eposta;
    // Stays false unless a value is read, so false may also mean that nothing was said.
    bool gizliEposta = false;
    std::optional<qint64> olusturma;

    QString saglayiciAdi() const;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"saglayici", x.saglayici);
        alan(u"eposta", x.eposta);
        alan(u"gizliEposta", x.gizliEposta);
        alan(u"olusturma", TarihAlani(x.olusturma));
    }
    bool operator==(const SosyalBaglanti&) const = default;
};

struct SosyalBaglantilar
{
    // The list sits under a key of its own, hence a record around it instead of a bare list.
    QList<SosyalBaglanti> baglantilar;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"baglantilar", x.baglantilar);
    }
    bool operator==(const SosyalBaglantilar&) const = default;
};

} // namespace kovenar
