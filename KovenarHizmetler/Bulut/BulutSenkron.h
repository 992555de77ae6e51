#pragma once

#include "KovenarHizmetler/Bulut/BulutOturumu.h"

namespace kovenar::hizmet {

// Keeps a copy of the archive in the signed-in account's cloud archive. An identity is registered only while
// it has connected under that account. What it is asked to do goes on when its caller has gone.
class BulutSenkron
{
public:
    using Hesap = BulutOturumu::Hesap;

    BulutSenkron(YerelArsiv& arsiv, SaatPortu& saat);

    // Until then nothing is uploaded. Both outlive every task that runs here.
    void baslat(BulutIstemciPortu& istemci, GunlukPortu* gunluk = nullptr);
    Gorev<void> durdur();
    // Whenever the account has been read, and with none when it has gone. Another account begins with
    // nothing; the former one's uploads end before this returns.
    void izinGuncelle(std::optional<Hesap> hesap);

    void acikAyarla(bool acik) { oturum_->acikAyarla(acik); }
    void duraklat() { oturum_->duraklat(); }
    // Also ends a wait after a network error, and a stop for the quota.
    void devamEt() { oturum_->devamEt(); }
    void durumYenile() { oturum_->durumYenile(); }
    // From the server. Throws BulutHatasi, and then nothing has changed here.
    Gorev<void> kimlikSil(QString kimlikId) { return oturum_->kimlikSil(std::move(kimlikId)); }
    // For an account that has been deleted: the switch, the records and their file go.
    Gorev<void> unut();

    BulutOzeti ozet() const { return oturum_->ozet(); }
    // The present one first; only the newest is kept.
    Akis<BulutOzeti> ozetAkisi();

private:
    Gorev<void> dinle(Akis<ArsivDegisimi> degisimler);
    void yeniOturum() { oturum_ = std::make_unique<BulutOturumu>(ortam_); }

    BulutDefteri defter_;
    Yayin<BulutOzeti> gozlemciler_;
    BulutOturumu::Ortam ortam_;
    std::optional<QString> hesap_;
    std::unique_ptr<BulutOturumu> oturum_;
    GorevKutusu dinleyici_;
};

} // namespace kovenar::hizmet
