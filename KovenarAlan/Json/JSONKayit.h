#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Metin/EnumAdlari.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QList>

namespace kovenar {

// A record that travels as a JSON object lists its members once, for reading and for writing:
//     template <class X>
//     static void alanlar(X& x, auto alan)
//     {
//         alan(u"id", x.id);
//         alan(u"zaman", TarihAlani(x.zaman));
//     }
// `kesinOku` reads strictly: a member must be there unless it is optional, and what is there must have its
// kind. `hosgoruluOku` reads each member for itself: one that cannot be read keeps its default.
// A type with a `coz` of its own is read by that, also inside other records.

// The case for whatever a server sends that is none of the raw texts; without one that is an error.
template <class E>
inline constexpr std::optional<E> taninmayan{};

// Milliseconds since 1970 that travel as an ISO 8601 text.
template <class T>
struct TarihAlani
{
    explicit TarihAlani(T& alan)
        : ms(alan)
    {}
    T& ms;
};

template <class X>
concept JSONAlanli = requires(X& x) { X::alanlar(x, [](QStringView, auto&&) {}); };

template <class X>
bool kesinOku(const JSONDegeri& deger, X& hedef);

namespace json_ic {

template <class X>
inline constexpr bool tarihMi = false;
template <class T>
inline constexpr bool tarihMi<TarihAlani<T>> = true;
template <class X>
inline constexpr bool istegeBagli = false;
template <class X>
inline constexpr bool istegeBagli<std::optional<X>> = true;
template <class T>
inline constexpr bool istegeBagli<TarihAlani<T>> = istegeBagli<std::remove_const_t<T>>;
template <class X>
inline constexpr bool listeMi = false;
template <class X>
inline constexpr bool listeMi<QList<X>> = true;

template <class T>
bool aktar(std::optional<T> okunan, auto& hedef)
{
    if (!okunan)
        return false;
    hedef = *std::move(okunan);
    return true;
}

template <class X>
bool listeOku(const JSONDegeri& deger, QList<X>& hedef)
{
    if (!deger.diziDegeri())
        return false;
    QList<X> sonuc;
    for (const JSONDegeri& oge : deger.dizi()) {
        if (!kesinOku(oge, sonuc.emplaceBack()))
            return false;
    }
    hedef = std::move(sonuc);
    return true;
}

template <class X>
bool nesneOku(const JSONDegeri& deger, X& hedef)
{
    if (!deger.nesneDegeri())
        return false;
    bool tamam = true;
    X sonuc;
    X::alanlar(sonuc, [&](QStringView anahtar, auto&& alan) {
        if (const JSONDegeri* uye = deger.uye(anahtar))
            tamam = kesinOku(*uye, alan) && tamam;
        else if (!istegeBagli<std::remove_cvref_t<decltype(alan)>>)
            tamam = false;
    });
    if (tamam)
        hedef = std::move(sonuc);
    return tamam;
}

} // namespace json_ic

// Leaves the target as it was when it answers false.
template <class X>
bool kesinOku(const JSONDegeri& deger, X& hedef)
{
    using json_ic::aktar;
    if constexpr (json_ic::tarihMi<X>) {
        if (json_ic::istegeBagli<X> && deger.nullMu()) {
            hedef.ms = {};
            return true;
        }
        const auto metin = deger.metinDegeri();
        return metin && aktar(isoZamanCoz(*metin), hedef.ms);
    } else if constexpr (json_ic::istegeBagli<X>) {
        if (deger.nullMu()) {
            hedef.reset();
            return true;
        }
        typename X::value_type okunan{};
        if (!kesinOku(deger, okunan))
            return false;
        hedef = std::move(okunan);
        return true;
    } else if constexpr (json_ic::listeMi<X>) {
        return json_ic::listeOku(deger, hedef);
    } else if constexpr (std::is_same_v<X, QString>) {
        return aktar(deger.metinDegeri(), hedef);
    } else if constexpr (std::is_same_v<X, bool>) {
        return aktar(deger.mantiksalDegeri(), hedef);
    } else if constexpr (std::is_same_v<X, qint64>) {
        return aktar(deger.tamsayiDegeri(), hedef);
    } else if constexpr (std::is_enum_v<X>) {
        const auto metin = deger.metinDegeri();
        const auto okunan = metin ? hamdan<X>(*metin) : std::nullopt;
        return aktar(okunan ? okunan : taninmayan<X>, hedef);
    } else if constexpr (requires { X::coz(deger); }) {
        return aktar(std::optional<X>(X::coz(deger)), hedef);
    } else {
        return json_ic::nesneOku(deger, hedef);
    }
}

template <class X>
std::optional<X> kesinOku(const JSONDegeri& deger)
{
    X sonuc{};
    if (!kesinOku(deger, sonuc))
        return std::nullopt;
    return sonuc;
}

template <JSONAlanli X>
X hosgoruluOku(const JSONDegeri& deger)
{
    X sonuc;
    X::alanlar(sonuc, [&](QStringView anahtar, auto&& alan) { kesinOku(deger[anahtar], alan); });
    return sonuc;
}

// Absent members are left out.
template <class X>
JSONDegeri jsonYap(const X& deger)
{
    if constexpr (json_ic::tarihMi<X>) {
        const std::optional<qint64> ms = deger.ms;
        return ms ? JSONDegeri(isoZamanYaz(*ms)) : JSONDegeri();
    } else if constexpr (json_ic::istegeBagli<X>) {
        return deger ? jsonYap(*deger) : JSONDegeri();
    } else if constexpr (json_ic::listeMi<X>) {
        JSONDegeri::Dizi dizi;
        for (const auto& oge : deger)
            dizi.append(jsonYap(oge));
        return dizi;
    } else if constexpr (std::is_enum_v<X>) {
        return hamDeger(deger);
    } else if constexpr (JSONAlanli<const X>) {
        JSONDegeri::Nesne nesne;
        X::alanlar(deger, [&](QStringView anahtar, const auto& alan) {
            if (JSONDegeri uye = jsonYap(alan); !uye.nullMu())
                nesne.ayarla(anahtar.toString(), std::move(uye));
        });
        return nesne;
    } else {
        return deger;
    }
}

} // namespace kovenar
