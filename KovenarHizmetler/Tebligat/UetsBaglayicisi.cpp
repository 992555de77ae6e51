#include "KovenarHizmetler/Tebligat/UetsBaglayicisi.h"

#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "KovenarHizmetler/Tebligat/YeniTebligatIzleyici.h"

namespace kovenar::hizmet {

namespace {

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
    const YerelYanit yanit = co_await kopru_.ilet(govde, std::move(baglam));
    if (izleyici_ && islem == UetsIslemi::mesajlar && yanit.durum == 200 &&
        UetsKutusu::gelenKutusuMu(govde) && UetsKutusu::listeCoz(yanit.govde))
        izleyici_->listeGeldi(UetsKutusu::satirlar(*yanit.govde), UetsKutusu::enUzunMu(govde));
    co_return yanit;
}

Akis<BilesenOlayi> UetsBaglayicisi::durumAkisi()
{
    auto oturum = kopru_.olaylar(Bilesen::uets, uets().durumAkisi());
    return izleyici_ ? izleyici_->durumAkisi(std::move(oturum)) : std::move(oturum);
}

Gorev<JSONDegeri> UetsBaglayicisi::tebligatDetayi(QString id, bool onay)
{
    return hatasiniCevir(uets().tebligatAc(std::move(id), onay));
}

Gorev<JSONDegeri> UetsBaglayicisi::tebligatDelilleri(QString id)
{
    return hatasiniCevir(uets().deliller(std::move(id)));
}

Gorev<UetsParcaIcerigi> UetsBaglayicisi::tebligatParcasi(QString id, UetsParcasi parca)
{
    return hatasiniCevir(uets().belgeIndir(std::move(id), std::move(parca)));
}

Gorev<void> UetsBaglayicisi::baglan()
{
    // An open session would stay as it is, and this one no longer gives the inbox.
    if (izleyici_ && !izleyici_->izleniyor())
        co_await uets().kes();
    try {
        co_await uets().eimzaIleGiris(std::nullopt);
        co_return;
    } catch (const uyap::UyapHatasi& hata) {
        // The window would fare no better.
        if (hata.kod == u"PORTAL_ULASILAMADI"_s || hata.kod == u"ZAMAN_ASIMI"_s ||
            hata.kod == u"GIRIS_IPTAL"_s)
            throw hata.kovenarHatasi();
    }
    co_await hatasiniCevir(uets().baglan());
}

} // namespace kovenar::hizmet
