/*
 * Gives the screens typed shared-signature calls on top of a single signature port. The overrides
 * return tasks whose values are already parsed; the private methods beneath them deal in JSON,
 * with `sor` as the common way out to the port.
 */
#pragma once

#include "KovenarAlan/Ortak/OrtakImzaKaynakPortu.h"
#include "KovenarAlan/Portlar.h"

namespace kovenar::hizmet {

// The shared signature for the screens, by the same road as the web panel's requests.
class OrtakImzaKaynakBaglayicisi final : public OrtakImzaKaynakPortu
{
public:
    // The port must outlive it.
    explicit OrtakImzaKaynakBaglayicisi(ImzaPortu& port)
        : port_(port)
    {}

    Gorev<OrtakDurum> durum() override;
    Gorev<OrtakDurum> istasyonAc(QString belirtec, QString api, std::optional<QString> ad) override;
    Gorev<OrtakDurum> istasyonKapat(bool cihazlariSil) override;
    Gorev<OrtakEslesmeKodu> eslesmeKoduUret() override;
    Gorev<void> cihazKaldir(QString id) override;
    Gorev<QList<OrtakKayit>> kayitlar(int adet) override;
    Gorev<OrtakSira> sira() override;
    Gorev<void> siradanCikar(QString id) override;
    Gorev<OrtakDurum> istasyonaBaglan(QString adres, QString kod, QString cihazAd) override;
    Gorev<OrtakDurum> istasyondanAyril() override;
    Gorev<OrtakUyapAcYaniti> uyapAc(std::optional<QString> belirtec) override;
    Gorev<OrtakUyapOturumlari> uyapOturumlari() override;
    Gorev<OrtakUyapOturumlari> uyapKapat(QString pencereId) override;
    Gorev<OrtakDurum> bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay) override;

private:
    Gorev<JSONDegeri> oku(ImzaIslemi islem);
    // The empty default serves operations that need nothing beyond their route.
    Gorev<JSONDegeri> gonder(ImzaIslemi islem, JSONDegeri::Nesne govde = {});
    Gorev<JSONDegeri> sor(ImzaIslemi islem, JSONDegeri::Nesne govde, IstekBaglami baglam);

    // The coroutines reach this through `this`, so the adapter as well as the port must live until
    // the last task has ended.
    ImzaPortu& port_;
};

} // namespace kovenar::hizmet
