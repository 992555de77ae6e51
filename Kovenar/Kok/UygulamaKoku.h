/*
 * Joins the core services, the provider entry, the panel and the source clients into one object
 * that the interface reaches through ArayuzKoku. Nearly everything is a member here or is fetched
 * from servisler_ on demand. The class is its own KaynakServisleri, so a page that asks for
 * sources gets a narrow view of this same object. The references that it hands out point into it,
 * so it has to outlive whoever holds them.
 */
#pragma once

#include "Kovenar/Kok/CekirdekPanelServisleri.h"
#include "Kovenar/Kok/CekirdekServisleri.h"
#include "Kovenar/Kok/Saglayici/SaglayiciGirisi.h"
#include "Kovenar/Servisler/ArayuzKoku.h"
#include "KovenarAltyapi/Istemciler/BaglantiIstemcisi.h"
#include "KovenarAltyapi/Istemciler/KaynakIstemcisi.h"
#include "KovenarHizmetler/Baglayicilar/AvukatDosyaKaynakBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/OrtakImzaKaynakBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/VatandasKaynakBaglayicisi.h"

namespace kovenar::arayuz {

// Everything that the interface stands on, live.
class UygulamaKoku final : public ArayuzKoku, private KaynakServisleri
{
public:
    explicit UygulamaKoku(KullaniciTercihleri& tercihler, KokAyari ayar = {});

    UygulamaServisleri& uygulama() override { return servisler_; }
    PanelServisleri& panel() override { return panel_; }
    // The base is private, so only code inside the class can make this conversion; callers reach
    // the source services through here and nowhere else.
    KaynakServisleri& kaynaklar() override { return *this; }
    SaatPortu& saat() override { return servisler_.saat(); }
    GunlukPortu& gunluk() override { return servisler_.portlar().gunluk; }

private:
    KaynakPortu& kaynak() const override { return kaynak_; }
    BaglantiPortu& baglanti() const override { return baglanti_; }
    VatandasKaynakPortu& vatandas() const override { return vatandas_; }
    AvukatDosyaKaynakPortu& avukatDosya() const override { return avukatDosya_; }
    OrtakImzaKaynakPortu& ortakImza() const override { return ortakImza_; }
    // Points at an object within servisler_, so it is never null here, although the interface
    // would allow that.
    IstasyonHazirligiPortu* istasyonHazirligi() const override { return &servisler_.ortak().hazirlik(); }
    AyarlarPortu& ayarlar() const override { return servisler_.portlar().ayarlar; }
    hizmet::YerelArsivHizmeti* arsiv() const override { return &servisler_.arsiv(); }
    QUrl mcpAdresi() const override { return servisler_.mcpAdresi(); }
    QUrl webAdresi() const override { return servisler_.webAdresi(); }
    QString cihazAdi() const override { return servisler_.yapilandirma().cihazAd; }
    std::unique_ptr<UyapDepoPortu> sifreliDepo(const QString& klasor) const override;

    CekirdekPanelServisleri::Cekirdek panelIcin();

    // For the research pages.
    class SoranKasa final : public KasaPortu
    {
    public:
        explicit SoranKasa(CekirdekServisleri& servisler)
            : servisler_(servisler)
        {}
        std::optional<QByteArray> oku(const QString& hesap) override;
        void yaz(const QByteArray& veri, const QString& hesap) override
        {
            servisler_.kasa().yaz(veri, hesap);
        }
        void sil(const QString& hesap) override { servisler_.kasa().sil(hesap); }

    private:
        CekirdekServisleri& servisler_;
    };

    // Has to stay the first member: soranKasa_ takes a reference to it while being built, and
    // since members are destroyed in reverse order it also goes last. It is mutable because the
    // const getters above hand out non-const references into it.
    mutable CekirdekServisleri servisler_;
    SoranKasa soranKasa_{servisler_};
    SaglayiciGirisi saglayicilar_;
    CekirdekPanelServisleri panel_;
    mutable altyapi::KaynakIstemcisi kaynak_;
    mutable altyapi::BaglantiIstemcisi baglanti_;
    mutable hizmet::VatandasKaynakBaglayicisi vatandas_;
    mutable hizmet::AvukatDosyaKaynakBaglayicisi avukatDosya_;
    mutable hizmet::OrtakImzaKaynakBaglayicisi ortakImza_;
};

} // namespace kovenar::arayuz
