#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Metin/EnumAdlari.h"

namespace kovenar {

enum class YerelAgIzni { izinli, reddedildi, bilinmiyor };
template <>
inline constexpr auto enumAdlari<YerelAgIzni> = adlar(u"izinli", u"reddedildi", u"bilinmiyor");

// What an application firewall says of this program; absent values are unknown.
struct MacGuvenlikDuvariDurumu
{
    enum class Uygulama { izinli, engelli, listedeYok, bilinmiyor };

    inline static const QString arac = u"/usr/libexec/ApplicationFirewall/socketfilterfw"_s;

    std::optional<bool> etkin;
    std::optional<bool> tumunuEngelle;
    Uygulama uygulama = Uygulama::bilinmiyor;
    std::optional<bool> imzaliOtomatik; // signed programs are let in without an entry

    std::optional<bool> engelliOlabilir() const;
    // Two shell lines that let the program through, for the user to run.
    static QString komutlar(const QString& uygulamaYolu);
    JSONDegeri json(const QString& uygulamaYolu) const;
    bool operator==(const MacGuvenlikDuvariDurumu&) const = default;
};

template <>
inline constexpr auto enumAdlari<MacGuvenlikDuvariDurumu::Uygulama> =
    adlar(u"izinli", u"engelli", u"listedeYok", u"bilinmiyor");

// Can the office reach this computer and sign with its card?
struct IstasyonHazirlikDurumu
{
    bool uykuEngeli = true;     // the user's setting
    bool uykuTutuluyor = false; // and whether it is in force now
    YerelAgIzni yerelAg = YerelAgIzni::bilinmiyor;
    MacGuvenlikDuvariDurumu guvenlikDuvari;
    std::optional<bool> kartTakili; // absent: it could not be read
    bool pinKayitli = false;
    bool istasyonAcik = false;
    bool dinliyor = false;
    qint64 port = 7711; // over TCP and UDP

    bool operator==(const IstasyonHazirlikDurumu&) const = default;
};

} // namespace kovenar
