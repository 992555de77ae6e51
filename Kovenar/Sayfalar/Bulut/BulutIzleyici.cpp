/*
 * Keeps a view's copy of the cloud summary and calls the view back only when a new summary differs
 * from it.
 */
#include "Kovenar/Sayfalar/Bulut/BulutIzleyici.h"

#include "Kovenar/Model/ArayuzOrtami.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Gorev/SiraVer.h"

namespace kovenar::arayuz {

BulutIzleyici::BulutIzleyici(const ArayuzOrtami& ortam, std::function<void()> degisti)
    : arsiv(ortam.kaynakDeposu.servisler().arsiv())
    , saat(ortam.saat)
{
    if (!arsiv)
        return;
    ozet_ = arsiv->bulut.ozet();
    kapsam_.baslat(izle(std::move(degisti)));
}

Gorev<void> BulutIzleyici::izle(std::function<void()> degisti)
{
    co_await siraVer();
    auto akis = arsiv->bulut.ozetAkisi();
    while (const auto gelen = co_await akis.sonraki()) {
        if (std::exchange(ozet_, *gelen) == *gelen)
            continue;
        degisti();
        // 1000 / 200 ms makes the five calls a second. A summary that ends the uploads is followed
        // by no wait.
        if (yukleniyor())
            co_await saat.bekle(200);
    }
}

} // namespace kovenar::arayuz
