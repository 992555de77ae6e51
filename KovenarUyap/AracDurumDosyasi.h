#pragma once

#include "KovenarTemel/UyapDepoPortu.h"
#include "KovenarUyap/OtoBaglanDurumu.h"
#include "KovenarUyap/Soguma.h"

// "arac-durum.json": what must outlive a restart for the account's sake.
namespace kovenar::uyap::AracDurumDosyasi {

struct Icerik
{
    std::optional<OtoBaglanDurumu::Kayit> otoBaglan;
    std::optional<Soguma::Kayit> soguma;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"otoBaglan", x.otoBaglan);
        alan(u"soguma", x.soguma);
    }
    bool operator==(const Icerik&) const = default;
};

// Both are absent when there is no readable file.
Icerik oku(const UyapDepoPortu& depo);
bool kaydet(const OtoBaglanDurumu::Kayit& otoBaglan, const Soguma::Kayit& soguma, UyapDepoPortu& depo);

} // namespace kovenar::uyap::AracDurumDosyasi
