#pragma once

#include "KovenarImza/Istasyon/IstasyonOrtami.h"
#include "KovenarImza/Istasyon/OrtakImzaSirasi.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

#include <map>
#include <set>

namespace kovenar::imza {

// Carries out permitted calls: a signature after the owner's approval and in its turn, and every signature
// and write between two records of the audit log.
class IstasyonIsleri
{
public:
    explicit IstasyonIsleri(const IstasyonOrtami& ortam)
        : ortam_(ortam)
        , sira_(ortam.b.saat, ortam.b.siraBekleme, ortam.b.isTavani)
    {}

    OrtakImzaSirasi& sira() { return sira_; }
    const OrtakImzaSirasi& sira() const { return sira_; }

    Gorev<YerelYanit> yurut(IstasyonIstegi istek, UcSinifi sinif);

    // The steps of a signature, for one that is no forwarded call.
    Gorev<YerelYanit> siraylaCalistir(IstasyonIstegi istek, QString isAdi, Gorev<YerelYanit> is);
    Gorev<YerelYanit> isCalistir(IstasyonIstegi istek, UcSinifi sinif, Gorev<YerelYanit> is);
    // Inside the application the job may wait once more, for the card or the portal's line.
    Gorev<YerelYanit> gecerliyken(IstasyonIstegi istek, Gorev<YerelYanit> is);

    // After a change of the settings: takes back the jobs that it forbids and that have not begun.
    void yenidenDenetle() { degisiklik_.ata(*degisiklik_ + 1); }
    // A computer's own job, if it has not begun. A write's own answer tells whether that was in time.
    JsonDeger geriAl(const QString& id, const QString& cihazId);
    // Takes back all that have not begun, and refuses new ones.
    void durdur();

    // The last records; a job that began and never ended shows as "belirsiz".
    Gorev<JSONDegeri> kayitlariOku(std::optional<qint64> sinir);

private:
    Gorev<YerelYanit> yazdir(IstasyonIstegi istek);
    Gorev<YerelYanit> iceIlet(IstasyonIstegi istek, UcSinifi sinif) const;
    Gorev<YerelYanit> imzala(IstasyonIstegi istek);
    Gorev<void> uzakOnayAl(IstasyonIstegi istek) const;
    std::optional<KovenarHatasi> engel(const IstasyonIstegi& istek) const;
    OrtakIstasyonAyari halaGecerli(const IstasyonIstegi& istek, UcSinifi sinif) const;
    std::optional<std::chrono::milliseconds> kalanSure(const IstasyonIstegi& istek) const;
    void dustu(const IstasyonIstegi& istek, UcSinifi sinif, const KovenarHatasi& neden) const;

    const IstasyonOrtami& ortam_;
    std::multiset<QString> surenler_; // by their requests' keys
    std::map<QString, std::function<void()>> yazmalar_; // how each is taken back
    // By computer, what it took back last that wasn't here: a large document may still be on its way.
    std::map<QString, QString> geriAlinanlar_;
    Gozlenen<QString> sonBaslayan_;
    Gozlenen<qint64> degisiklik_;
    bool durdu_ = false;
    OrtakImzaSirasi sira_;
};

} // namespace kovenar::imza
