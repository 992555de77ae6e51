/*
 * Keeps state, data and message of a load together in one value. The factories are the way to set
 * them, so data comes only with hazir and a message only with hata; a default one is bekliyor.
 * Assigning yukleniyor() therefore drops data that was there before.
 */
#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <optional>

namespace kovenar::arayuz {

// The loading state of one piece of a screen's data.
template <class T>
class Yukleme
{
public:
    enum class Durum { hazir, hata, bekliyor, yukleniyor };

    Yukleme() = default;
    static Yukleme hazir(T deger) { return Yukleme(Durum::hazir, std::move(deger), {}); }
    static Yukleme hata(QString ileti) { return Yukleme(Durum::hata, {}, std::move(ileti)); }
    static Yukleme yukleniyor() { return Yukleme(Durum::yukleniyor, {}, {}); }

    Durum durum() const { return durum_; }
    // Nothing unless the data is there.
    const T* deger() const { return deger_ ? &*deger_ : nullptr; }
    T* deger() { return deger_ ? &*deger_ : nullptr; }
    const QString& ileti() const { return ileti_; }

    // Compares the data too, so using it needs a T that has ==.
    bool operator==(const Yukleme&) const = default;

private:
    Yukleme(Durum durum, std::optional<T> deger, QString ileti)
        : durum_(durum)
        , deger_(std::move(deger))
        , ileti_(std::move(ileti))
    {}

    Durum durum_ = Durum::bekliyor;
    std::optional<T> deger_;
    QString ileti_;
};

} // namespace kovenar::arayuz
