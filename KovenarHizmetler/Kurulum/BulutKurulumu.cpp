#include "KovenarHizmetler/Kurulum/BulutKurulumu.h"

#include "KovenarHizmetler/Bulut/BulutSenkron.h"
#include "KovenarHizmetler/Cekirdek/UygulamaCekirdegi.h"

namespace kovenar::hizmet {

BulutKurulumu::BulutKurulumu(UygulamaCekirdegi& cekirdek, BulutSenkron& bulut, GunlukPortu& gunluk)
    : cekirdek_(cekirdek)
    , bulut_(bulut)
    , istemci_(cekirdek.ag(), [this] { return belirtec(); })
{
    bulut_.baslat(istemci_, &gunluk);
    cekirdek_.hesapOkununca = [this](const HesapBilgisi& bilgi, const QString& belirtec) {
        hesabinBelirteci_ = belirtec;
        bulut_.izinGuncelle(BulutSenkron::Hesap{**cekirdek_.kisi, bilgi.kullanici.bulut});
    };
    hesapAboneligi_ = cekirdek_.hesap.dinle([this] {
        if (!*cekirdek_.hesap)
            bulut_.izinGuncelle(std::nullopt);
    });
}

BulutKurulumu::~BulutKurulumu()
{
    cekirdek_.hesapOkununca = {};
}

// A new token may be another account's: none until the account has been read with it.
std::optional<QString> BulutKurulumu::belirtec() const
{
    return cekirdek_.hesapIstemcisi().belirtec() == hesabinBelirteci_ ? hesabinBelirteci_ : std::nullopt;
}

} // namespace kovenar::hizmet
