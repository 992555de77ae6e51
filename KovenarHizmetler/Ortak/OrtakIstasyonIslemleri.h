#pragma once

#include "KovenarAlan/Ortak/IstasyonHazirlikDurumu.h"
#include "KovenarHizmetler/Ortak/UykuEngeli.h"
#include "KovenarImza/Istasyon/OrtakIstasyon.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

namespace kovenar::hizmet {

// The shared signature on the computer with the card: its station, and what follows the station's opening
// and closing: staying awake, the firewall's state, the entry at the maker's server.
class OrtakIstasyonIslemleri
{
public:
    using KapiYapici = std::function<std::unique_ptr<imza::OrtakAgKapisi>(imza::OrtakIstasyon&,
                                                                          const imza::OrtakAyarKaynagi&)>;
    using BulutKaydedici = std::function<Gorev<void>(QString istasyonId, QString ad, bool acik)>;

    struct Ortam
    {
        imza::OrtakIcCagriPortu& icCagri;
        std::shared_ptr<imza::OrtakKayitPortu> kayit;
        imza::OrtakIstasyonBaglantilari baglantilar;
        KapiYapici kapiYap; // empty: no office network
        UykuPortu* uyku = nullptr;
        QString uygulamaYolu;
        std::function<Gorev<MacGuvenlikDuvariDurumu>(QString uygulamaYolu)> duvarDenetle;
    };

    OrtakIstasyonIslemleri(imza::OrtakAyarKaynagi& kaynak, Ortam ortam);

    imza::OrtakIstasyon& istasyon() { return istasyon_; }
    UykuEngeli& uyku() { return uyku_; }
    bool dinliyor() const { return kapi_ && kapi_->dinliyor(); }
    qint64 port() const;
    bool buluttaMi() const;

    // A station that was open listens again; `durdur` leaves it open for the next start.
    void baslat();
    void durdur();
    // After `durdur`: a moment for the callers that were in to get their answers.
    Gorev<void> sonYanitlariBekle();

    // These answer the status, and throw KovenarHatasi.
    Gorev<JSONDegeri> ac(JSONDegeri govde);
    JSONDegeri kapat(bool cihazlariSil);
    Gorev<JSONDegeri> bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay);
    JSONDegeri durum() { return durumZenginlestir(istasyon_.durumVeSira()); }

    void bulutKaydediciAyarla(BulutKaydedici kaydedici) { bulutKaydedici_ = std::move(kaydedici); }
    void bulutKaydiniYenile();
    Gorev<YerelYanit> bulutIstegiIsle(QString yol, std::optional<JSONDegeri> govde);

    Gorev<MacGuvenlikDuvariDurumu> guvenlikDuvariDenetle();

private:
    void roleUy();
    JSONDegeri durumZenginlestir(JSONDegeri durum);
    void guvenlikDuvariniYenile(bool zorla);
    Gorev<void> duvariOku();
    Gorev<void> sunucuyaYaz(imza::OrtakIstasyonAyari istasyon, bool acik);
    Gorev<void> sessizceYaz(imza::OrtakIstasyonAyari istasyon, bool acik);

    imza::OrtakAyarKaynagi& kaynak_;
    SaatPortu& saat_;
    const QString uygulamaYolu_;
    const std::function<Gorev<MacGuvenlikDuvariDurumu>(QString)> duvarDenetle_;
    imza::OrtakIstasyon istasyon_;
    std::unique_ptr<imza::OrtakAgKapisi> kapi_;
    UykuEngeli uyku_;

    MacGuvenlikDuvariDurumu duvar_;
    std::optional<qint64> duvarZamani_;
    GorevKutusu duvarDenetimi_;

    BulutKaydedici bulutKaydedici_;
    // The server hears of the switches in the order in which they were made.
    SeriKilit bulutSirasi_;
    qint64 bulutIstegiNo_ = 0;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
