#pragma once

#include "KovenarHizmetler/Bulut/BulutIscisi.h"
#include "KovenarHizmetler/Bulut/BulutOzeti.h"
#include "KovenarTemel/Gorev/Akis.h"

namespace kovenar {
class GunlukPortu;
}

namespace kovenar::hizmet {

// One account's time at this computer: turns the archive's changes into uploads, runs four at a time, and
// decides what a failure means. All of it ends with this object.
class BulutOturumu
{
public:
    struct Ortam
    {
        YerelArsiv& arsiv;
        SaatPortu& saat;
        BulutDefteri& defter;
        Yayin<BulutOzeti>& gozlemciler;
        BulutIstemciPortu* istemci = nullptr;
        GunlukPortu* gunluk = nullptr;
    };
    struct Hesap
    {
        QString id;
        std::optional<BulutIzni> izin;
    };

    explicit BulutOturumu(const Ortam& ortam);
    void durdur();

    // The account's record as it has just been read; its identifier is a digest.
    void izinGuncelle(std::optional<Hesap> hesap) { kapsam_.baslat(hesabiUygula(std::move(hesap))); }
    void degisimIsle(const ArsivDegisimi& degisim);
    void acikAyarla(bool acik) { kapsam_.baslat(acKapa(acik)); }
    void duraklat();
    void devamEt();
    void durumYenile() { kapsam_.baslat(durumuOku()); }
    Gorev<void> kimlikSil(QString kimlikId);
    BulutOzeti ozet() const;

private:
    bool kullanilabilir() const { return o_.istemci && izin_ && izin_->kullanilabilir(); }
    bool esitlenebilir() const { return kullanilabilir() && defter_->acik; }
    bool calisabilir() const;
    bool bos() const { return kuyruk_.boyut() == 0 && calisanIsler_.isEmpty() && tarama_ == 0; }
    BulutOzeti::Durum durum() const;
    QList<BulutKimlikOzeti> kimlikOzetleri() const;
    void yayinla() { o_.gozlemciler.yayinla(ozet()); }

    Gorev<void> hesabiUygula(std::optional<Hesap> hesap);
    Gorev<void> acKapa(bool acik);
    void bastanTara();
    Gorev<void> tara(QList<BulutKimligi> kimlikler);
    Gorev<void> durumuOku();
    Gorev<void> silinenleriGetir();
    Gorev<void> durumuAl(BulutIstemciPortu* istemci);
    Gorev<void> kullanimiSor();
    Gorev<void> sil(QString kimlikId);
    // The present account's entry for it among the deleted ones; of the empty text, how they all begin.
    QString silinen(const QString& kimlik) const;
    void kimligiUnut(const BulutKimligi& kimlik);

    void calistir();
    Gorev<void> isCalistir(BulutIs is);
    Gorev<void> kimlikGonder(BulutKimligi kimlik);
    Gorev<BulutIstemciPortu*> istekSirasiBekle();
    void hataIsle(const BulutHatasi& hata, const BulutIs& is);

    Ortam o_;
    BulutDefteri& defter_;
    std::optional<BulutIzni> izin_;
    // The identities that have connected.
    QMap<QString, ArsivKimligi> kimlikler_;
    QMap<QString, QString> kimlikHatalari_;
    std::optional<BulutSunucuDurumu> sunucu_;
    bool duraklatildi_ = false;
    std::optional<QString> kotaIletisi_;
    bool hesapYok_ = false;
    qint64 yuklenen_ = 0;
    // What the server refused for good.
    QSet<BulutIs> atlananlar_;
    std::optional<QString> sonHata_;
    QList<BulutIs> calisanIsler_;
    int tarama_ = 0;
    int silme_ = 0;
    qint64 sonDurumYenileme_ = 0;
    BulutKuyrugu kuyruk_;
    BulutIscisi isci_;
    // Wakes the uploads that wait for their turn.
    Yayin<std::monostate> uyandirma_;
    GorevKapsami isler_;
    GorevKapsami kapsam_;
    GorevKutusu kullanimSorusu_;
};

} // namespace kovenar::hizmet
