/*
 * Passes requests to the portal's module and reshapes its answers and its connection states for
 * the local API.
 */
#include "KovenarHizmetler/Baglayicilar/ModulKoprusu.h"

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::hizmet {

namespace {

Gorev<void> olaylaraCevir(Bilesen bilesen, Akis<BaglantiDurumu> durumlar, AkisYazari<BilesenOlayi> olaylar)
{
    // A reader that has gone is noticed only when the next state arrives.
    while (const auto durum = co_await durumlar.sonraki()) {
        if (olaylar.okuyucuGitti())
            co_return;
        olaylar.yaz({bilesen, *durum, {}, false});
    }
    olaylar.bitir();
}

} // namespace

Gorev<YerelYanit> ModulKoprusu::ilet(JSONDegeri govde, IstekBaglami baglam) const
{
    const auto modul = modul_;
    // A caller may be cancelled, or destroyed without a sign.
    const auto bekleyen = std::make_shared<char>();
    // Only this coroutine holds bekleyen, so its destruction makes the weak pointer expire.
    // Capturing the shared pointer itself would keep it alive and hide that.
    const auto ayrildi = [iptal = co_await iptalBayragi(), bekleyen = std::weak_ptr(bekleyen)] {
        return iptal.kurulu() || bekleyen.expired();
    };
    auto istek = modul->istek(uyap::YerelIstek(baglam, govde, ayrildi));
    // No signature leaves for a portal, and what it asks the user ends with its caller.
    const bool imza = UyapSiniflama::sinifla(baglam.yol) == UcSinifi::imza;
    // A signature request is awaited directly, so cancelling the caller reaches it; others are
    // shielded by iptalsiz.
    const auto yanit = co_await (imza ? std::move(istek) : iptalsiz(std::move(istek)));
    // No answer means that the module doesn't know the path, which becomes a 404.
    if (!yanit)
        co_return YerelYanit{404, JSONDegeri::Nesne{{u"error"_s, u"Bilinmeyen uç."_s}}};
    co_return YerelYanit{yanit->durum, yanit->govde};
}

Akis<BilesenOlayi> ModulKoprusu::olaylar(Bilesen bilesen, Akis<BaglantiDurumu> durumlar)
{
    const AkisYazari<BilesenOlayi> yazar;
    kapsam_.baslat(olaylaraCevir(bilesen, std::move(durumlar), yazar));
    return yazar.akis();
}

} // namespace kovenar::hizmet
