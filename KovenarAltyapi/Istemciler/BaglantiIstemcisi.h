#pragma once

#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAltyapi/Istemciler/KaynakCagrisi.h"

namespace kovenar::altyapi {

// What connects the account to others, on the maker's server: assistants, API keys, computers, and the
// grants of the shared signature.
class BaglantiIstemcisi final : public BaglantiPortu
{
public:
    BaglantiIstemcisi(const AgIstemcisi& ag, KasaPortu& kasa, SaatPortu& saat);

    Gorev<BaglantiHesapDurumu> durum() override;
    Gorev<ApiAnahtarListesi> apiAnahtarlari() override;
    Gorev<UretilenApiAnahtari> apiAnahtariUret(QString ad) override;
    Gorev<void> apiAnahtariSil(QString id) override;
    Gorev<QList<BagliUygulama>> bagliUygulamalar() override;
    Gorev<void> bagliUygulamaSil(QString istemciId) override;
    Gorev<bool> tcknMaskesi() override;
    Gorev<bool> tcknMaskesiKaydet(bool acik) override;
    Gorev<QList<HesapCihazi>> cihazlar() override;
    Gorev<void> cihazSil(QString id) override;

    Gorev<OrtakBelirteci> ortakBelirtec(std::optional<QString> sahipId) override;
    Gorev<QList<OrtakYetkiSatiri>> ortakYetkiler() override;
    Gorev<void> ortakYetkiEkle(QString eposta, bool sorgu, bool imza) override;
    Gorev<OrtakYetkiSatiri::Yetkiler> ortakYetkiVer(QString kullaniciId, bool sorgu, bool imza) override;
    Gorev<OrtakBanaVerilen> ortakBanaVerilen() override;
    Gorev<int> ortakBekleyenYetkiSayisi() override;
    Gorev<void> ortakYetkiKabul(QString sahipId) override;
    Gorev<void> ortakYetkiBirak(QString sahipId) override;
    Gorev<bool> ortakYetkiUzak(QString kullaniciId, bool sorgu, bool imza, bool uzak) override;
    Gorev<void> ortakIstasyonBulut(QString istasyonId, QString ad, bool acik) override;
    Gorev<UzakYanit> ortakUzak(QString istasyonId, QString yol, std::optional<QByteArray> govde,
                               double zamanAsimiSn) override;

private:
    Gorev<OrtakBelirteci> belirtecAl(std::optional<QString> sahipId);

    KaynakCagrisi cagri_;
    SaatPortu& saat_;
};

} // namespace kovenar::altyapi
