#pragma once

#include "Deneme/Dongu.h"
#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar::deneme {

// The error with which a task ends.
template <class H = KovenarHatasi, class T>
H hatasi(Gorev<T> gorev)
{
    try {
        bekle(std::move(gorev));
    } catch (const H& hata) {
        return hata;
    }
    throw std::logic_error("The task did not fail");
}

} // namespace kovenar::deneme
