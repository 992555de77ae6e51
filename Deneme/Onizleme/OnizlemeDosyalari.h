#pragma once

#include "Deneme/Portal/SahteBuro.h"
#include "KovenarAlan/Portal/AvukatDosyaKaynakPortu.h"
#include "KovenarAlan/Portal/VatandasKaynakPortu.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

namespace kovenar::ornekler {

// What the sample portals have in common: the stand-in office's cases, and trouble on request.
class OnizlemePortali
{
public:
    QList<deneme::SahtePortalVerileri::Dosya> dosyaDeposu = deneme::SahtePortalVerileri::buroDosyalari();
    int istekSayisi = 0;
    // The next request waits for it, and does not heed a cancellation.
    std::optional<Bekleyis<void>> bekletme;
    // The next request ends with it.
    std::exception_ptr hata;

protected:
    Gorev<void> istek();
    const deneme::SahtePortalVerileri::Dosya& bul(const QString& dosyaId) const;
    VatandasBelgesi belge(const QString& dosyaId, const QString& evrakId) const;
};

class OnizlemeAvukatDosyalari : public AvukatDosyaKaynakPortu, public OnizlemePortali
{
public:
    // Every case has its documents so many times.
    int evrakKati = 1;

    Gorev<QList<YargiBirimi>> birimler(YargiTuru tur) override { co_return YargiBirimTablosu::birimler(tur); }
    Gorev<AvukatDosyaSayfasi> dosyaAra(YargiTuru tur, QString birimKodu, bool acik, int sayfa,
                                       int sayfaBoyutu) override;
    Gorev<AvukatEvrakListesi> evraklar(AvukatDosyasi dosya) override;
    Gorev<AvukatEvrakIcerigi> evrakIndir(AvukatEvraki evrak, AvukatDosyasi dosya) override;
};

// A log-in ends with the second look at it.
class OnizlemeVatandasDosyalari : public VatandasKaynakPortu, public OnizlemePortali
{
public:
    VatandasOturumu durum;
    // Answers for the portal while there is no session.
    std::optional<SaklananVeri> arsiv;

    Gorev<VatandasOturumu> oturum() override;
    Gorev<VatandasOturumu> baglan() override;
    Gorev<VatandasOturumu> cikis() override;
    Gorev<VatandasDosyaListesi> dosyalar() override;
    Gorev<VatandasDosyaListesi> yenile() override { return dosyalar(); }
    Gorev<VatandasEvrakListesi> evraklar(QString dosyaId) override;
    Gorev<VatandasBelgesi> evrak(QString dosyaId, QString evrakId, QString ad) override;
};

} // namespace kovenar::ornekler
