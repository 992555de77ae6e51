#pragma once

#include "Deneme/Portal/KesikHat.h"
#include "Deneme/Portal/SahteKalem.h"
#include "Deneme/Site/SiteHuylari.h"
#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include <QHash>

#include <map>

namespace kovenar::deneme {

// The lawyer portal's stand-in: a web site on this computer with a log-in, case files and documents. It
// remembers what it was asked, and has bad days on request.
class SahtePortal
{
public:
    struct Istek
    {
        QString yontem;
        QString yol;
        QString sorgu;
        // The path of the page that asked.
        QString referer;
        bool oturumlu = false;
        QByteArray govde;
    };
    enum class Ariza {
        yavas,     // answers after a while
        giriseAt,  // sends to the log-in page and forgets the session
        htmlSayfa, // a page with status 200 in place of the answer
        oturumYok, // the logged-out answer, in JSON
        yetkisiz,  // 401
        kopuk,     // takes the request and closes the connection
        yarim,     // the answer ends early
        kota,
        robot,
        bakim,
        gecitSuresi, // its gateway gives up waiting
        gecitHatasi, // the same, told in JSON
        icHata,      // 500 with an error in JSON
        bosYanit,
    };

    explicit SahtePortal(SaatPortu& saat);

    QString koken() const;
    quint16 port() const { return hat_->port(); }
    // Where the log-in form leads.
    inline static const QString girisYolu = u"/pencere-girisi"_s;

    // The next `kez` requests to this path go wrong.
    void arizala(const QString& yol, Ariza ariza, int kez = 1);
    // The next request to this path is answered once `serbest` is resolved.
    void beklet(const QString& yol, Bekleyis<void> serbest) { bekletilenler_.insert_or_assign(yol, serbest); }
    void govdesiniKes(const QString& yol) { hat_->istegiKes(yol); }
    void durdur(bool durdu) { hat_->durdur(durdu); }
    void oturumlariBitir() { oturumlar_.clear(); }
    bool oturumVar() const { return !oturumlar_.isEmpty(); }

    const std::vector<Istek>& istekler() const { return istekler_; }
    // The log's paths, in order, of requests that were not for a page.
    QStringList yollar() const;
    int kacKez(const QString& yol) const;
    void gunlukSil() { istekler_.clear(); }

    SahteKalem kalem;
    SiteHuylari huylar;

private:
    struct Bozukluk
    {
        Ariza ariza;
        int kalan;
    };

    Gorev<HTTPYaniti> isle(HTTPIstegi istek);
    Gorev<HTTPYaniti> yanitla(HTTPIstegi istek);
    std::optional<HTTPYaniti> arizaYaniti(Ariza ariza);
    std::optional<HTTPYaniti> girisYaniti(const HTTPIstegi& istek);
    HTTPYaniti oturumluYanit(const HTTPIstegi& istek);
    HTTPYaniti numaraliYanit(HTTPIstegi istek, qint64 kayma);
    HTTPYaniti oturumAc(int durum, const QString& git, const QString& ek = {});
    QString cerez(const HTTPIstegi& istek, const QString& ad) const;

    SaatPortu& saat_;
    // With what the session adds to the numbers of cases and documents.
    QHash<QString, qint64> oturumlar_;
    qint64 sonOturum_ = 0;
    // The case that each session looks at.
    QHash<QString, JSONDegeri> secililer_;
    std::vector<Istek> istekler_;
    std::map<QString, Bozukluk> arizalar_;
    std::map<QString, Bekleyis<void>> bekletilenler_;
    HTTPSunucusu sunucu_;
    std::unique_ptr<KesikHat> hat_;
};

} // namespace kovenar::deneme
