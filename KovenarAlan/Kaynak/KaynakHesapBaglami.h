#pragma once

#include "KovenarTemel/Metin/EnumAdlari.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QStringList>

namespace kovenar {

// Tabs of the advanced connection settings.
enum class GelismisSekme { hesap, yerel, web, uygulamalar, gizlilik };

template <>
inline constexpr auto enumAdlari<GelismisSekme> =
    adlar(u"hesap", u"yerel", u"web", u"uygulamalar", u"gizlilik");

QString baslik(GelismisSekme sekme);

// What the kind of account and its features open on the screens. Without a feature list, as before the
// account is known, all that a lawyer has is open.
struct KaynakHesapBaglami
{
    // hafiza and atif are named by the server only.
    enum class Ozellik { uyap, vatandas, arac, hafiza, atif };

    QString kullaniciId;
    std::optional<QString> hesapTuru;
    std::optional<QStringList> ozellikler;

    bool ozellikVar(Ozellik ozellik) const;
    bool uyapVar() const;
    bool avukatUyapVar() const; // lawyer-portal files; a citizen account comes first
    bool portalVar() const;
    QString uyapEtiketi() const;
    QList<GelismisSekme> gelismisSekmeler() const;
    QString gelismisAciklama() const;

    // Shown in place of a section that the account does not include.
    static QString kapaliBaslik(const QString& bolum);
    static QString kapaliNotu();

    bool operator==(const KaynakHesapBaglami&) const = default;
};

template <>
inline constexpr auto enumAdlari<KaynakHesapBaglami::Ozellik> =
    adlar(u"uyap", u"vatandas", u"arac", u"hafiza", u"atif");

} // namespace kovenar
