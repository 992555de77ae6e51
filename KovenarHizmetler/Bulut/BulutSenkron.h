#pragma once

#include "KovenarHizmetler/Bulut/BulutIscisi.h"
#include "KovenarHizmetler/Bulut/BulutOzeti.h"
#include "KovenarTemel/Gorev/Akis.h"

namespace kovenar {
class GunlukPortu;
}

namespace kovenar::hizmet {

// Keeps a copy of the archive in the signed-in account's cloud archive: turns the archive's changes into
// uploads, runs four at a time, and decides what a failure means. An identity is registered only while it
// has connected under that account. What it is asked to do goes on when its caller has gone.
class BulutSenkron
{
public:
    struct Hesap
    {
        QString id;
        std::optional<BulutIzni> izin;
    };

    BulutSenkron(YerelArsiv& arsiv, SaatPortu& saat);

    // Until then nothing is uploaded. Both outlive every task that runs here.
    void baslat(BulutIstemciPortu& istemci, GunlukPortu* gunluk = nullptr);
    Gorev<void> durdur();
    // Whenever the account has been read, and with none when it has gone. Another account begins with
    // nothing; the former one's uploads end before this returns.
    void izinGuncelle(std::optional<Hesap> hesap);

    void acikAyarla(bool acik) { kapsam_.baslat(acKapa(acik)); }
    void duraklat();
    // Also ends a wait after a network error, and a stop for the quota.
    void devamEt();
    void durumYenile() { kapsam_.baslat(durumuOku()); }
    // From the server. Throws BulutHatasi, and then nothing has changed here.
    Gorev<void> kimlikSil(QString kimlikId);
    // For an account that has been deleted: the switch, the records and their file go.
    Gorev<void> unut();

    BulutOzeti ozet() const;
    // The present one first; only the newest is kept.
    Akis<BulutOzeti> ozetAkisi();

private:
    // What lasts as long as one account's sign-in.
    struct Oturum
    {
        // The identities that have connected.
        QMap<QString, ArsivKimligi> kimlikler;
        QMap<QString, QString> kimlikHatalari;
        std::optional<BulutSunucuDurumu> sunucu;
        bool duraklatildi = false;
        std::optional<QString> kotaIletisi;
        bool hesapYok = false;
        qint64 yuklenen = 0;
        // What the server refused for good.
        QSet<BulutIs> atlananlar;
        std::optional<QString> sonHata;
    };

    bool kullanilabilir() const { return istemci_ && izin_ && izin_->kullanilabilir(); }
    bool esitlenebilir() const { return kullanilabilir() && defter_->acik; }
    bool calisabilir() const;
    bool bos() const { return kuyruk_.boyut() == 0 && calisanIsler_.isEmpty() && tarama_ == 0; }
    BulutOzeti::Durum durum() const;
    QList<BulutKimlikOzeti> kimlikOzetleri() const;
    void yayinla() { gozlemciler_.yayinla(ozet()); }

    Gorev<void> dinle(Akis<ArsivDegisimi> degisimler);
    void degisimIsle(const ArsivDegisimi& degisim);
    Gorev<void> hesabiUygula(std::optional<Hesap> hesap);
    void oturumuBitir();
    Gorev<void> acKapa(bool acik);
    void bastanTara();
    Gorev<void> tara(QList<BulutKimligi> kimlikler);
    Gorev<void> durumuOku();
    Gorev<void> sil(QString kimlikId);
    void kimligiUnut(const BulutKimligi& kimlik);

    void calistir();
    Gorev<void> isCalistir(BulutIs is);
    Gorev<void> kimlikGonder(BulutKimligi kimlik);
    Gorev<BulutIstemciPortu*> istekSirasiBekle();
    void hataIsle(const BulutHatasi& hata, const BulutIs& is);

    YerelArsiv& arsiv_;
    SaatPortu& saat_;
    BulutIstemciPortu* istemci_ = nullptr;
    GunlukPortu* gunluk_ = nullptr;
    BulutDefteri defter_;
    BulutKuyrugu kuyruk_;
    BulutIscisi isci_;
    std::optional<QString> hesap_;
    std::optional<BulutIzni> izin_;
    Oturum oturum_;
    QList<BulutIs> calisanIsler_;
    int tarama_ = 0;
    int silme_ = 0;
    // Only grows: what an earlier account began is dropped when it comes back.
    qint64 oturumNo_ = 0;
    qint64 sonDurumYenileme_ = 0;
    Yayin<BulutOzeti> gozlemciler_;
    // Wakes the uploads that wait for their turn.
    Yayin<std::monostate> uyandirma_;
    GorevKutusu dinleyici_;
    GorevKapsami isler_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
