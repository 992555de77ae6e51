#pragma once

#include "KovenarTemel/Dosya/UyapDepoPortu.h"
#include "KovenarUyap/Koruma/OtoBaglanDurumu.h"
#include "KovenarUyap/Koruma/Soguma.h"

// "arac-durum.json": what must outlive a restart for the account's sake.
namespace kovenar::uyap::AracDurumDosyasi {

struct Icerik
{
    std::optional<OtoBaglanDurumu::Kayit> otoBaglan;
    std::optional<Soguma::Kayit> soguma;
    // Times of the last hour's background documents.
    std::optional<QList<qint64>> tempo;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"otoBaglan", x.otoBaglan);
        alan(u"soguma", x.soguma);
        alan(u"tempo", x.tempo);
    }
    bool operator==(const Icerik&) const = default;
};

// All are absent when there is no readable file.
Icerik oku(const UyapDepoPortu& depo);
bool kaydet(const Icerik& icerik, UyapDepoPortu& depo);

} // namespace kovenar::uyap::AracDurumDosyasi
