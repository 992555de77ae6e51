#include "KovenarHizmetler/Bulut/BulutSenkron.h"

#include "KovenarHizmetler/Arsiv/YerelArsiv.h"

namespace kovenar::hizmet {

BulutSenkron::BulutSenkron(YerelArsiv& arsiv, SaatPortu& saat)
    : defter_(arsiv.kok() + u"/bulut.json"_s, saat)
    , ortam_{arsiv, saat, defter_, gozlemciler_}
{
    yeniOturum();
}

void BulutSenkron::baslat(BulutIstemciPortu& istemci, GunlukPortu* gunluk)
{
    if (dinleyici_.dolu())
        return;
    ortam_.istemci = &istemci;
    ortam_.gunluk = gunluk;
    yeniOturum();
    dinleyici_.degistir(dinle(ortam_.arsiv.degisimAkisi()));
}

Gorev<void> BulutSenkron::durdur()
{
    dinleyici_.iptal();
    oturum_->durdur();
    co_await defter_.bosalt();
}

Gorev<void> BulutSenkron::dinle(Akis<ArsivDegisimi> degisimler)
{
    co_await defter_.hazirla();
    gozlemciler_.yayinla(ozet());
    while (const auto degisim = co_await degisimler.sonraki())
        oturum_->degisimIsle(*degisim);
}

void BulutSenkron::izinGuncelle(std::optional<Hesap> hesap)
{
    if (hesap_ && (!hesap || hesap->id != hesap_))
        yeniOturum();
    hesap_ = hesap ? std::optional(hesap->id) : std::nullopt;
    oturum_->izinGuncelle(std::move(hesap));
}

Gorev<void> BulutSenkron::unut()
{
    yeniOturum();
    co_await defter_.sil();
    gozlemciler_.yayinla(ozet());
}

Akis<BulutOzeti> BulutSenkron::ozetAkisi()
{
    const AkisYazari<BulutOzeti> yazar(1);
    yazar.yaz(ozet());
    return gozlemciler_.ekle(yazar);
}

} // namespace kovenar::hizmet
