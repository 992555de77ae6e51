#pragma once

#include "KovenarAlan/Bulut/BulutKayitlari.h"
#include "KovenarAlan/Hesap/HesapKayitlari.h"
#include "KovenarHizmetler/Bulut/BulutKuyrugu.h"

// The cloud synchronisation as the screens see it. Times are milliseconds since 1970.
namespace kovenar::hizmet {

struct BulutKimlikOzeti
{
    BulutKimligi kimlik;
    // None while it is not registered.
    std::optional<QString> kimlikId = {};
    QString tcMaske = {};
    std::optional<QString> ad = {};
    std::optional<qint64> sonSenkron = {};
    qint64 belgeSayisi = 0;
    std::optional<QString> hata = {};
    bool operator==(const BulutKimlikOzeti&) const = default;
};

struct BulutOzeti
{
    enum class Durum {
        kilitli,
        agBekliyor,
        kotaDoldu,
        hazirDegil,
        kapali,
        bosta,
        calisiyor,
        duraklatildi,
        hesapYok
    };

    Durum durum = Durum::hazirDegil;
    QString ileti;            // of `kilitli` and `kotaDoldu`
    qint64 sonrakiDeneme = 0; // of `agBekliyor`
    std::optional<BulutIzni> izin;
    bool acik = false;
    qint64 kuyrukta = 0; // waiting or running
    qint64 yuklenen = 0;
    qint64 atlanan = 0;
    qint64 toplamBulutta = 0;
    std::optional<qint64> sonSenkron;
    std::optional<QString> sonHata;
    std::optional<QString> etkinlik;
    std::optional<BulutSunucuDurumu> sunucu;
    QList<BulutKimlikOzeti> kimlikler;

    bool kullanilabilir() const { return izin && izin->kullanilabilir(); }
    // The status line; a time of another day than `simdi` has its date.
    QString metin(qint64 simdi) const;
    std::optional<BulutKimlikOzeti> kimlikOzeti(const BulutKimligi& kimlik) const;
    bool operator==(const BulutOzeti&) const = default;
};

} // namespace kovenar::hizmet
