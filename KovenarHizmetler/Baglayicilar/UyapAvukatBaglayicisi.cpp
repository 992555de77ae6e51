#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::hizmet {

namespace {

Gorev<void> olaylaraCevir(Akis<BaglantiDurumu> durumlar, AkisYazari<BilesenOlayi> olaylar)
{
    while (const auto durum = co_await durumlar.sonraki()) {
        if (olaylar.okuyucuGitti())
            co_return;
        olaylar.yaz({Bilesen::uyapAvukat, *durum, {}, false});
    }
    olaylar.bitir();
}

} // namespace

Gorev<YerelYanit> UyapAvukatBaglayicisi::isle(UyapIslemi, JSONDegeri govde, IstekBaglami baglam)
{
    const auto modul = modul_;
    // A caller may be cancelled, or destroyed without a sign.
    const auto bekleyen = std::make_shared<char>();
    const auto ayrildi = [iptal = co_await iptalBayragi(), bekleyen = std::weak_ptr(bekleyen)] {
        return iptal.kurulu() || bekleyen.expired();
    };
    const auto yanit = co_await iptalsiz(modul->istek(uyap::YerelIstek(baglam, govde, ayrildi)));
    if (!yanit)
        co_return YerelYanit{404, JSONDegeri::Nesne{{u"error"_s, u"Bilinmeyen uç."_s}}};
    co_return YerelYanit{yanit->durum, yanit->govde};
}

Akis<BilesenOlayi> UyapAvukatBaglayicisi::durumAkisi()
{
    const AkisYazari<BilesenOlayi> olaylar;
    kapsam_.baslat(olaylaraCevir(modul_->avukat().durumAkisi(), olaylar));
    return olaylar.akis();
}

Gorev<void> UyapAvukatBaglayicisi::oturumuKapat()
{
    co_await modul_->avukat().kes();
}

} // namespace kovenar::hizmet
