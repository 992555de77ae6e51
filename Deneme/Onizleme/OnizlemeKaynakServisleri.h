#pragma once

#include "Deneme/Onizleme/OnizlemeDosyalari.h"
#include "Deneme/Onizleme/OnizlemeOrtakImza.h"
#include "Deneme/Onizleme/OnizlemeYetkileri.h"
#include "Kovenar/Servisler/KaynakServisleri.h"
#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/BellekAyarDeposu.h"

#include <stdexcept>

namespace kovenar::ornekler {

using namespace kovenar::arayuz;

class OnizlemeBaglantisi : public OnizlemeYetkileri
{
public:
    Gorev<BaglantiHesapDurumu> durum() override { return yok<BaglantiHesapDurumu>(); }
    Gorev<ApiAnahtarListesi> apiAnahtarlari() override { return yok<ApiAnahtarListesi>(); }
    Gorev<UretilenApiAnahtari> apiAnahtariUret(QString) override { return yok<UretilenApiAnahtari>(); }
    Gorev<void> apiAnahtariSil(QString) override { return yok<void>(); }
    Gorev<QList<BagliUygulama>> bagliUygulamalar() override { return yok<QList<BagliUygulama>>(); }
    Gorev<void> bagliUygulamaSil(QString) override { return yok<void>(); }
    Gorev<bool> tcknMaskesi() override { return yok<bool>(); }
    Gorev<bool> tcknMaskesiKaydet(bool) override { return yok<bool>(); }
    Gorev<QList<HesapCihazi>> cihazlar() override { return yok<QList<HesapCihazi>>(); }
    Gorev<void> cihazSil(QString) override { return yok<void>(); }

private:
    template <class T>
    static Gorev<T> yok()
    {
        co_await iptalNoktasi();
        throw KovenarHatasi(u"ONIZLEME"_s, u"Önizlemede bu işlem yok."_s, 404);
    }
};

// A port without samples so far throws: whoever writes the first screen on it adds them here.
class OnizlemeKaynakServisleri : public KaynakServisleri
{
public:
    mutable OnizlemeBaglantisi baglantiPortu;
    mutable OnizlemeOrtakImza ortakImzaPortu;
    mutable OnizlemeAvukatDosyalari avukatDosyaPortu;
    mutable OnizlemeVatandasDosyalari vatandasPortu;
    hizmet::YerelArsivHizmeti* arsivHizmeti = nullptr;
    mutable altyapi::BellekAyarDeposu ayarDeposu;

    BaglantiPortu& baglanti() const override { return baglantiPortu; }
    KaynakPortu& kaynak() const override { ornekYok(); }
    VatandasKaynakPortu& vatandas() const override { return vatandasPortu; }
    AvukatDosyaKaynakPortu& avukatDosya() const override { return avukatDosyaPortu; }
    OrtakImzaKaynakPortu& ortakImza() const override { return ortakImzaPortu; }
    hizmet::YerelArsivHizmeti* arsiv() const override { return arsivHizmeti; }
    IstasyonHazirligiPortu* istasyonHazirligi() const override { return &ortakImzaPortu; }
    AyarlarPortu& ayarlar() const override { return ayarDeposu; }
    QUrl mcpAdresi() const override { return QUrl(u"https://kovenar.example/mcp"_s); }
    QUrl webAdresi() const override { return QUrl(u"https://kovenar.example"_s); }
    QString cihazAdi() const override { return u"Büro bilgisayarı"_s; }

private:
    [[noreturn]] static void ornekYok() { throw std::logic_error("There are no samples for this yet"); }
};

} // namespace kovenar::ornekler
