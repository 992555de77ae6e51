#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Ortak/IstasyonHazirligiPortu.h"
#include "KovenarAlan/Ortak/OrtakImzaKaynakPortu.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

namespace kovenar::ornekler {

// The shared signature of the sample computer, in memory.
class OnizlemeOrtakImza : public OrtakImzaKaynakPortu, public IstasyonHazirligiPortu
{
public:
    OrtakDurum ortakDurum;
    OrtakUyapOturumlari oturumlar;
    IstasyonHazirlikDurumu hazirlik{.kartTakili = true, .pinKayitli = true};
    qint64 kodBitisi = 0; // 0: ten minutes from now

    // The changes that were asked for.
    QStringList istekler;
    // The next change fails with this.
    std::optional<KovenarHatasi> hata;
    // It ends without an answer.
    bool yarimKalir = false;
    // The next answer to `durum`, as it was when it was asked for, waits for this.
    std::optional<Bekleyis<void>> durumGelince;

    // Holds the office's card, with two computers and a queue.
    void istasyonYap();
    // Uses the card in another computer of the office.
    void istemciYap();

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
    Gorev<OrtakUyapOturumlari> uyapOturumlari() override { co_return oturumlar; }
    Gorev<OrtakUyapOturumlari> uyapKapat(QString pencereId) override;
    Gorev<OrtakDurum> bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay) override;

    Gorev<IstasyonHazirlikDurumu> denetle() override;
    void uyanikTutAyarla(bool acik) override { hazirlik.uykuEngeli = acik; }

private:
    void iste(const QStringList& sozler);
    void oturumlariSay();
};

} // namespace kovenar::ornekler
