/*
 * Gives the interface its sources of data from in-memory parts. OnizlemeKaynakServisleri owns the
 * parts and hands out references to them, while OnizlemeBaglantisi forwards account calls to the
 * real client inside hat. Research uses the same hat, so both kinds of request end up in one list
 * and are cut off or held back together.
 */
#pragma once

#include "Deneme/Onizleme/OnizlemeDosyalari.h"
#include "Deneme/Onizleme/OnizlemeHatti.h"
#include "Deneme/Onizleme/OnizlemeOrtakImza.h"
#include "Deneme/Onizleme/OnizlemeYetkileri.h"
#include "Kovenar/Servisler/KaynakServisleri.h"
#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/BellekAyarDeposu.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"

namespace kovenar::ornekler {

using namespace kovenar::arayuz;

// The calls below run through the real connection client; whatever is not overridden here is left
// to OnizlemeYetkileri.
class OnizlemeBaglantisi : public OnizlemeYetkileri
{
public:
    // Public, so that its answers can be held back or cut off and its requests read from outside.
    OnizlemeHatti hat;

    Gorev<BaglantiHesapDurumu> durum() override { return hat.baglanti.durum(); }
    Gorev<ApiAnahtarListesi> apiAnahtarlari() override { return hat.baglanti.apiAnahtarlari(); }
    Gorev<UretilenApiAnahtari> apiAnahtariUret(QString ad) override
    {
        return hat.baglanti.apiAnahtariUret(ad);
    }
    Gorev<void> apiAnahtariSil(QString id) override { return hat.baglanti.apiAnahtariSil(id); }
    Gorev<QList<BagliUygulama>> bagliUygulamalar() override { return hat.baglanti.bagliUygulamalar(); }
    Gorev<void> bagliUygulamaSil(QString id) override { return hat.baglanti.bagliUygulamaSil(id); }
    Gorev<bool> tcknMaskesi() override { return hat.baglanti.tcknMaskesi(); }
    Gorev<bool> tcknMaskesiKaydet(bool acik) override { return hat.baglanti.tcknMaskesiKaydet(acik); }
    Gorev<QList<HesapCihazi>> cihazlar() override { return hat.baglanti.cihazlar(); }
    Gorev<void> cihazSil(QString id) override { return hat.baglanti.cihazSil(id); }
};

class OnizlemeKaynakServisleri : public KaynakServisleri
{
public:
    // The accessors are const but return non-const references, so the parts must be mutable. Those
    // references are valid only as long as this object lives.
    mutable OnizlemeBaglantisi baglantiPortu;
    mutable OnizlemeOrtakImza ortakImzaPortu;
    mutable OnizlemeAvukatDosyalari avukatDosyaPortu;
    mutable OnizlemeVatandasDosyalari vatandasPortu;
    // Not owned. It stays null until it is set from outside, and arsiv passes that null on.
    hizmet::YerelArsivHizmeti* arsivHizmeti = nullptr;
    mutable altyapi::BellekAyarDeposu ayarDeposu;

    BaglantiPortu& baglanti() const override { return baglantiPortu; }
    VatandasKaynakPortu& vatandas() const override { return vatandasPortu; }
    AvukatDosyaKaynakPortu& avukatDosya() const override { return avukatDosyaPortu; }
    KaynakPortu& kaynak() const override { return baglantiPortu.hat.kaynak; }
    OrtakImzaKaynakPortu& ortakImza() const override { return ortakImzaPortu; }
    hizmet::YerelArsivHizmeti* arsiv() const override { return arsivHizmeti; }
    // The same object as ortakImza returns, so the readiness check sees the mode that opening or
    // closing the station has set.
    IstasyonHazirligiPortu* istasyonHazirligi() const override { return &ortakImzaPortu; }
    AyarlarPortu& ayarlar() const override { return ayarDeposu; }
    QUrl mcpAdresi() const override { return QUrl(u"https://kovenar.example/mcp"_s); }
    QUrl webAdresi() const override { return QUrl(u"https://kovenar.example"_s); }
    QString cihazAdi() const override { return u"Büro bilgisayarı"_s; }
    std::unique_ptr<UyapDepoPortu> sifreliDepo(const QString& klasor) const override
    {
        // Each call makes a new store over the given folder, and the caller owns it.
        return std::make_unique<DosyaDeposu>(klasor);
    }
};

} // namespace kovenar::ornekler
