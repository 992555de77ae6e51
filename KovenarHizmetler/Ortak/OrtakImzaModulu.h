#pragma once

#include "KovenarHizmetler/Ortak/OrtakIstasyonIslemleri.h"
#include "KovenarHizmetler/Ortak/OrtakIstemciIslemleri.h"
#include "KovenarHizmetler/Ortak/OrtakUyapSirasi.h"

namespace kovenar::hizmet {

// The shared signature of this computer: both roles, the settings that decide between them, and the
// "/ortak/…" routes.
class OrtakImzaModulu
{
public:
    OrtakImzaModulu(std::shared_ptr<imza::OrtakAyarDeposu> depo, OrtakIstasyonIslemleri::Ortam istasyon,
                    OrtakIstemciIslemleri::Ortam istemci);

    OrtakIstasyonIslemleri& istasyon() { return istasyon_; }
    OrtakIstemciIslemleri& istemci() { return istemci_; }
    OrtakUyapSirasi& uyapSirasi() { return uyapSirasi_; }

    bool istasyonMu() const { return kaynak_.ayar().istasyonMu(); }
    // Whose card and portal session the open station lends.
    Sahip istasyonSahibi() const;
    bool istemciMi() const { return kaynak_.ayar().istemciMi(); }
    // A call that came from a client computer is never handed on, or two could pass it round for ever.
    bool iletilirMi(const IstekBaglami& baglam) const { return !baglam.ortakIc && istemciMi(); }
    bool icCagriIzinli(const IstekBaglami& baglam) const { return baglam.ortakIc && istasyonMu(); }

    // Once the keyring has been asked to open.
    void baslat();
    Gorev<void> durdur();
    // Who is signed in now; absent: nobody.
    void hesapDegisti(const std::optional<QString>& kullaniciId);
    // Closes the station until its owner is signed in again, and ends what a client holds in its user's name.
    void kisiAyrildi();

    // Every failure is an answer.
    Gorev<YerelYanit> calistir(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam);
    JSONDegeri durum();

private:
    void ayarlarGeldiyse();
    void sahibiyseKaydiYenile();
    void sahibiyseAc();
    Gorev<YerelYanit> yonlendir(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam);
    Gorev<JSONDegeri> kayitlar(std::optional<qint64> adet);
    Gorev<YerelYanit> sira();
    Gorev<YerelYanit> siradanCikar(QString id);

    imza::OrtakAyarKaynagi kaynak_;
    OrtakUyapSirasi uyapSirasi_;
    OrtakIstemciIslemleri istemci_;
    OrtakIstasyonIslemleri istasyon_;
    std::optional<QString> kullanici_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
