#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

#include <QStringList>

#include <functional>

namespace kovenar {

// The text of a number or of a text that is not empty.
std::optional<QString> duzMetin(const JSONDegeri& deger);
// A text, else the empty text.
QString metinYaDaBos(const JSONDegeri& deger);
// A boolean, else false: no truthiness.
bool bayrak(const JSONDegeri& deger);

// The member as it came, also a null; absent when there is none.
std::optional<JSONDegeri> uyeVarsa(const JSONDegeri& deger, QStringView anahtar);
// A null counts as absent.
std::optional<JSONDegeri> nullDegilse(const JSONDegeri& deger);
// The texts of an array; elements of other kinds are left out.
QStringList metinDizisi(const JSONDegeri& deger);

// What `oku` reads from the first of these members that it can read.
template <class F>
std::invoke_result_t<F, const JSONDegeri&> ilkOkunan(const JSONDegeri& deger,
                                                     std::initializer_list<QStringView> anahtarlar, F oku)
{
    for (const QStringView anahtar : anahtarlar) {
        if (auto okunan = std::invoke(oku, deger[anahtar]))
            return okunan;
    }
    return std::nullopt;
}

// Milliseconds since 1970, from such a number (0 is no date) or from a date text.
std::optional<qint64> tarih(const JSONDegeri& deger);
// "dd.MM.yyyy" and "dd.MM.yyyy HH:mm" in the computer's time zone, or a dash.
QString kisaTarihMetni(const JSONDegeri& deger);
QString tarihMetni(const JSONDegeri& deger);

// The record, when the value is an object.
template <class X>
std::optional<X> nesneVarsa(const JSONDegeri& deger)
{
    return deger.nesneDegeri() ? std::optional(X::coz(deger)) : std::nullopt;
}

// The records that can be read, in order; none when the value is no array.
template <class X>
QList<X> nesneDizisi(const JSONDegeri& deger)
{
    QList<X> sonuc;
    for (const JSONDegeri& oge : deger.dizi()) {
        if (std::optional<X> kayit = X::coz(oge))
            sonuc.append(*std::move(kayit));
    }
    return sonuc;
}

} // namespace kovenar
