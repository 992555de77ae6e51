#pragma once

#include "KovenarHizmetler/Baglayicilar/PinYardimcisi.h"
#include "KovenarHizmetler/Gonderim/GonderimPortali.h"
#include "KovenarHizmetler/Gonderim/YerelGonderimGunlugu.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::hizmet {

// Signs a document and files it with the court, once. An error that leaves it means that the court has
// nothing; where that is not certain, the answer is an uncertain outcome.
//
// A filing goes on when its caller is gone. Cancelling the caller stops it only before it has left.
class OnayGonderimi
{
public:
    // Receives the name of the step that begins, for as long as the caller waits.
    using AdimBildirimi = std::function<void(QString)>;

    // All of it outlives the service.
    struct Ortam
    {
        const TaslakGonderimSunucusu& sunucu;
        UyapIstemciPortu& uyap;
        PinYardimcisi pin;
        SaatPortu& saat;
        QString veriKlasoru;
        QString surum;
    };
    explicit OnayGonderimi(Ortam ortam);

    // An approved draft; the server keeps the record.
    Gorev<GonderimSonucu> gonder(Taslak taslak, AdimBildirimi adim);
    // A "content.xml" of this computer, which keeps the record itself.
    Gorev<GonderimSonucu> yerelBelgeGonder(QByteArray icerik, QString baslik, TaslakDosyasi dosya,
                                           QString turKodu, AdimBildirimi adim);
    Gorev<GonderimHedefi> gonderimHedefiBul(TaslakDosyasi dosya);
    // The signed container of a "content.xml".
    Gorev<QByteArray> belgeImzala(QByteArray icerik);
    Gorev<std::optional<YerelGonderimKaydi>> mukerrerBul(QString birim, QString dosyaNo, QString turKodu);
    Gorev<void> yerelKayitlariSil() { return gunluk_.sil(); }

    // Cancels what has not left. What has goes on, but its outcome is not told to the next account.
    void kisiAyrildi();

    bool suruyor() const { return !kapsam_.bos(); }
    // Cancels what has not left, and gives the rest a moment to learn and record its outcome.
    Gorev<void> durdur();

private:
    using Evrak = GonderimPortali::Evrak;
    using Is = std::function<Gorev<GonderimSonucu>(AdimBildirimi)>;

    Gorev<GonderimSonucu> yurut(Is is, AdimBildirimi adim);
    Gorev<GonderimSonucu> taslagiGonder(Taslak taslak, AdimBildirimi adim);
    Gorev<GonderimSonucu> belgeyiGonder(QByteArray icerik, QString baslik, TaslakDosyasi dosya,
                                        QString turKodu, AdimBildirimi adim);

    Gorev<Evrak> hedefiDogrula(TaslakDosyasi dosya, QString tur, bool koduyla, AdimBildirimi adim);
    Gorev<JSONDegeri> ekiIndir(QString id, TaslakEki ek);
    Gorev<QByteArray> imzala(QByteArray icerik, QString gerekce);
    Gorev<QByteArray> gondermekIcinImzala(QByteArray icerik, AdimBildirimi adim);

    Gorev<GonderimSonucu> sunucuKaydiyla(QString id, QString ozet, Evrak evrak, AdimBildirimi adim,
                                         IptalBayragi iptal);
    Gorev<GonderimSonucu> yerelKayitla(Evrak evrak, AdimBildirimi adim);
    Gorev<bool> bildir(QString id, QString ozet, QByteArray udf, GonderimHukmu hukum);
    GonderimSonucu sonuc(const Evrak& evrak, const GonderimHukmu& hukum, bool kayitYazildi) const;

    Ortam ortam_;
    GonderimPortali portal_;
    YerelGonderimGunlugu gunluk_;
    bool durdu_ = false;
    int kisiNo_ = 0;
    GorevKapsami kapsam_;
    GorevKapsami durdurma_;
};

} // namespace kovenar::hizmet
