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
        // Told of a filing that failed or ended uncertain when nobody waited for it any more.
        std::function<void(const std::exception&)> duyulmayan = [](const std::exception&) {};
        // The owner of the office station's card, on a computer that uses one.
        std::function<std::optional<QString>()> istasyonKarti = [] { return std::nullopt; };
        // Told what became of every filing of the person who is still there.
        std::function<void(const YerelGonderimKaydi&)> gonderilen = [](const YerelGonderimKaydi&) {};
    };
    explicit OnayGonderimi(Ortam ortam);

    // An approved draft; the server keeps a record too.
    Gorev<GonderimSonucu> gonder(Taslak taslak, GonderimOnayi onay, AdimBildirimi adim);
    // A "content.xml" of this computer.
    Gorev<GonderimSonucu> yerelBelgeGonder(QByteArray icerik, QString baslik, TaslakDosyasi dosya,
                                           QString turKodu, GonderimOnayi onay, AdimBildirimi adim);
    Gorev<GonderimHedefi> gonderimHedefiBul(TaslakDosyasi dosya);
    // Its only type is the one that the draft names. Where an approved draft is refused for what it says, the
    // server hears of it, and so whoever wrote it.
    Gorev<GonderimHedefi> taslakHedefiBul(Taslak taslak);
    // The one type of this name and of this code, where they are given. Throws for one that is never filed.
    static SecilebilirTur turSec(const QList<GonderimPortali::Tur>& turler, const std::optional<QString>& ad,
                                 const std::optional<QString>& kod);
    // The signed container of a "content.xml".
    Gorev<QByteArray> belgeImzala(QByteArray icerik);
    Gorev<std::optional<YerelGonderimKaydi>> mukerrerBul(QString birim, QString dosyaNo, QString turKodu);
    // She has looked up at the portal what became of the draft.
    Gorev<void> belirsizKararVerildi(QString taslakId, BelirsizKarar karar);
    Gorev<void> yerelKayitlariSil() { return gunluk_.sil(); }
    YerelGonderimGunlugu& gunluk() { return gunluk_; }

    // Cancels what has not left. Every outcome is still reported as that person's.
    void kisiAyrildi()
    {
        ++kisiNo_;
        kapsam_.iptalEt();
    }
    // Gives these reports a moment, before the server forgets the person.
    Gorev<void> bitsin();

    bool suruyor() const { return !kapsam_.bos(); }
    // Cancels what has not left, and gives the rest a moment to learn and record its outcome.
    Gorev<void> durdur();

private:
    using Evrak = GonderimPortali::Evrak;
    using Is = std::function<Gorev<GonderimSonucu>(AdimBildirimi)>;

    // The server's record of a draft.
    struct SunucuKaydi
    {
        std::shared_ptr<const TaslakGonderimSunucusu> sunucu;
        QString id;
        QString ozet;
        // When its start was told.
        qint64 baslangic = 0;
    };

    Gorev<GonderimHedefi> hedefVeTuruBul(Taslak taslak);
    template <class T>
    Gorev<T> reddiBildirerek(SunucuKaydi kayit, Gorev<T> is);
    Gorev<void> reddiBildir(SunucuKaydi kayit, GonderimHatasi red);

    Gorev<GonderimSonucu> yurut(Is is, AdimBildirimi adim);
    Gorev<void> sonuclandir(Gorev<GonderimSonucu> gonderim, Bekleyis<GonderimSonucu> yanit,
                            std::weak_ptr<AdimBildirimi> bekleyen);
    Gorev<GonderimSonucu> taslagiGonder(Taslak taslak, GonderimOnayi onay, AdimBildirimi adim);
    Gorev<Evrak> taslakEvraki(std::shared_ptr<const TaslakGonderimSunucusu> sunucu, Taslak taslak,
                              GonderimOnayi onay, AdimBildirimi adim);
    Gorev<GonderimSonucu> belgeyiGonder(QByteArray icerik, QString baslik, TaslakDosyasi dosya,
                                        QString turKodu, GonderimOnayi onay, AdimBildirimi adim);

    // The document for this case and type, by its name or its code, as the portal has them now.
    Gorev<Evrak> hedefiDogrula(TaslakDosyasi dosya, std::optional<QString> turAdi, GonderimOnayi onay,
                               AdimBildirimi adim);
    Gorev<QByteArray> imzala(QByteArray icerik, QString gerekce);
    Gorev<QByteArray> gondermekIcinImzala(QByteArray icerik, AdimBildirimi adim);

    Gorev<GonderimSonucu> kaydederekGonder(Evrak evrak, std::optional<SunucuKaydi> taslak,
                                           std::optional<QString> bilinenMukerrer, AdimBildirimi adim,
                                           IptalBayragi iptal);
    Gorev<void> sunucuKaydiAc(SunucuKaydi kayit, QByteArray udf);
    Gorev<bool> bildir(SunucuKaydi kayit, QByteArray udf, GonderimHukmu hukum);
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
