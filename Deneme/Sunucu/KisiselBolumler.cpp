/*
 * Registers one legislation section shared by all accounts and three HesabaOzel wrappers, whose
 * factories build a section for each account on its first request. The server stores the addresses
 * of these members, so this object must stay in place while the server runs.
 */
#include "Deneme/Sunucu/KisiselBolumler.h"

#include "Deneme/Sunucu/BaglantilarBolumu.h"
#include "Deneme/Sunucu/DenemeSunucusu.h"
#include "Deneme/Sunucu/HesapAyarlariBolumu.h"
#include "Deneme/Sunucu/IctihatBolumu.h"

namespace kovenar::deneme {

KisiselBolumler::KisiselBolumler(DenemeSunucusu& sunucu, const SaatPortu& saat)
    : ictihat_(sunucu.hesaplar(), [](DenemeHesabi&) { return std::make_unique<IctihatBolumu>(); })
    , ayarlar_(sunucu.hesaplar(),
               [](DenemeHesabi& hesap) { return std::make_unique<HesapAyarlariBolumu>(hesap); })
    , baglantilar_(sunucu.hesaplar(), [&sunucu, &saat](DenemeHesabi& hesap) {
        auto bolum = std::make_unique<BaglantilarBolumu>(saat);
        // The callback keeps a reference to the account, so removing this computer signs out the
        // very account whose section was asked.
        bolum->buBilgisayarKaldirildi = [&sunucu, &hesap] {
            hesap.oturumAcik = false;
            sunucu.rele().kopar(hesap.id);
        };
        return bolum;
    })
{
    sunucu.bolumEkle(mevzuat_);
    for (HesabaOzel* bolum : {&ictihat_, &ayarlar_, &baglantilar_})
        sunucu.bolumEkle(*bolum);
}

} // namespace kovenar::deneme
