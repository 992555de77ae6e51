/*
 * Passes UETS requests to the portal module and shows inbox lists to the new-notice watcher on
 * their way back. The periodic loop sends its request through the same `isle`, so its lists reach
 * the watcher like those that others asked for. The remaining calls go straight to the UETS client
 * and have its errors turned into the program's own kind.
 */
#include "KovenarHizmetler/Baglayicilar/UetsBaglayicisi.h"

#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "KovenarHizmetler/Tebligat/YeniTebligatIzleyici.h"

namespace kovenar::hizmet {

namespace {

// A coroutine, because the task's error comes out where it is awaited; a `try` around the mere
// call would miss it. Other exceptions pass unchanged.
template <class T>
Gorev<T> hatasiniCevir(Gorev<T> gorev)
{
    try {
        co_return co_await std::move(gorev);
    } catch (const uyap::UyapHatasi& hata) {
        throw hata.kovenarHatasi();
    }
}

} // namespace

Gorev<YerelYanit> UetsBaglayicisi::isle(UetsIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    // `govde` is copied and not moved, since the inbox test below still reads it.
    const YerelYanit yanit = co_await kopru_.ilet(govde, std::move(baglam));
    if (izleyici_ && islem == UetsIslemi::mesajlar && yanit.durum == 200 &&
        UetsKutusu::gelenKutusuMu(govde)) {
        // A list that cannot be read skips the watcher, and the caller gets the answer all the
        // same.
        if (const auto tebligatlar = UetsKutusu::listeCoz(yanit.govde))
            co_await izleyici_->kontrolEt(*tebligatlar);
    }
    co_return yanit;
}

Gorev<JSONDegeri> UetsBaglayicisi::tebligatDetayi(QString id, bool onay)
{
    return hatasiniCevir(uets().tebligatAc(std::move(id), onay));
}

Gorev<JSONDegeri> UetsBaglayicisi::tebligatDelilleri(QString id)
{
    return hatasiniCevir(uets().deliller(std::move(id)));
}

Gorev<UetsParcaIcerigi> UetsBaglayicisi::tebligatParcasi(QString id, QString parcaNo)
{
    return hatasiniCevir(uets().belgeIndir(std::move(id), std::move(parcaNo)));
}

Gorev<void> UetsBaglayicisi::baglan()
{
    co_await hatasiniCevir(uets().baglan());
}

Gorev<void> UetsBaglayicisi::yeniTebligatDongusu(SaatPortu& saat, qint64 aralikMs)
{
    constexpr auto islem = UetsIslemi::mesajlar;
    // Without a watcher it ends at once. It waits before it asks, and a round without an open
    // session sends nothing.
    while (izleyici_) {
        co_await saat.bekle(aralikMs);
        if (uets().durum() == UyapOturumDurumu::bagli)
            co_await isle(islem, UetsKutusu::gelenKutusuSuzgeci(20),
                          kaynakBaglami(u"POST"_s, hamDeger(islem)));
    }
}

} // namespace kovenar::hizmet
