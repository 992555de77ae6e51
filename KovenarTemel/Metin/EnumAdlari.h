#pragma once

#include <QString>

#include <array>
#include <optional>
#include <string_view>

namespace kovenar {

// The raw texts of an enumeration's cases, in declaration order, for cases that count from 0:
//     template <> inline constexpr auto enumAdlari<Renk> = adlar(u"ak", u"kara");
template <class E>
inline constexpr auto enumAdlari = nullptr;

template <class... M>
constexpr auto adlar(const M&... metinler)
{
    return std::array<std::u16string_view, sizeof...(M)>{metinler...};
}

template <class E>
constexpr std::size_t enumSayisi()
{
    return enumAdlari<E>.size();
}

// The raw text of a case.
template <class E>
QString hamDeger(E deger)
{
    const auto ad = enumAdlari<E>[std::size_t(deger)];
    return QString::fromRawData(reinterpret_cast<const QChar*>(ad.data()), qsizetype(ad.size()));
}

// The case with exactly this raw text.
template <class E>
std::optional<E> hamdan(QStringView metin)
{
    for (std::size_t i = 0; i < enumSayisi<E>(); ++i) {
        const auto ad = enumAdlari<E>[i];
        if (metin == QStringView(ad.data(), qsizetype(ad.size())))
            return E(i);
    }
    return std::nullopt;
}

template <class E>
constexpr auto butunDegerler()
{
    std::array<E, enumSayisi<E>()> degerler{};
    for (std::size_t i = 0; i < degerler.size(); ++i)
        degerler[i] = E(i);
    return degerler;
}

} // namespace kovenar
