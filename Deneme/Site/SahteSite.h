#pragma once

#include "Deneme/Portal/KesikHat.h"
#include "Deneme/Site/SiteHuylari.h"
#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include <QSet>

namespace kovenar::deneme {

// A state service's web site on this computer: pages, a session in a cookie, and JSON under "/api". Its
// log-in form lies on another host, as e-Devlet's does. It remembers what it was asked, and has bad days
// on request.
class SahteSite
{
public:
    enum class Ariza {
        kopuk,       // carries the request out and closes the connection
        yarim,       // carries it out, and the answer ends early
        gecitSuresi, // carries it out, and its gateway gives up waiting
        giriseAt,    // forgets the session and sends to the log-in page
        htmlSayfa,   // a page with status 200
        bakim,       // {"message": "Bakım"} with status 200
        reddet,      // 500 with a message
        asili,       // never answers
    };
    // Whom the log-in form offers; it takes any other number of 11 digits too.
    inline static const QString ornekKimlik = u"10000000146"_s;

    virtual ~SahteSite() = default;

    QString koken() const { return u"http://127.0.0.1:%1"_s.arg(hat_->port()); }
    // Where the log-in form leads for this person.
    QString girisAdresi(const QString& tcKimlikNo) const;
    // A new session's cookie: its name and its value.
    std::pair<QString, QString> yeniOturum(const QString& tcKimlikNo) const;

    // The next `kez` requests to this path below "/api" go wrong.
    void arizala(const QString& yol, Ariza ariza, int kez = 1) { arizalar_[yol] = {ariza, kez}; }
    void durdur(bool durdu) { hat_->durdur(durdu); }
    void oturumlariBitir() { ++kusak_; }
    // Of requests below "/api": the path with its query.
    const QStringList& istekler() const { return istekler_; }
    qsizetype kacKez(const QString& yol) const { return istekler_.count(yol); }
    // Back to its first day.
    virtual void sifirla();

    SiteHuylari huylar;

protected:
    struct Cagri
    {
        QString yontem;
        QString yol; // below "/api"
        QMap<QString, QString> sorgu;
        JSONDegeri govde;
        QString oturum; // the cookie's value
        QString kimlik; // empty without a session
        QString yetki;  // the "authorization" header
    };

    SahteSite(QString baslik, QString cerezAdi);

    virtual HTTPYaniti yanitla(const Cagri& cagri) = 0;
    HTTPYaniti oturumAc(const QString& kimlik, HTTPYaniti yanit);
    HTTPYaniti oturumuBitir(const Cagri& cagri);

    static HTTPYaniti json(const JSONDegeri& deger, int durum = 200);
    static HTTPYaniti hata(int durum, const QString& ileti);
    static HTTPYaniti dosya(const QString& ad, const QString& tur, const QByteArray& veri);
    // The identifiers of a path that fits the pattern with its "%1" and "%2".
    static std::optional<QStringList> esle(const QString& kalip, const QString& yol);

private:
    Gorev<HTTPYaniti> isle(HTTPIstegi istek);
    Gorev<HTTPYaniti> apiYaniti(HTTPIstegi istek, QString oturum);
    Gorev<HTTPYaniti> arizaliYanit(Ariza ariza, Cagri cagri);
    HTTPYaniti sayfa(const HTTPIstegi& istek, const QString& kimlik);
    HTTPYaniti html(const QString& icerik) const;
    QString oturumunKimligi(const QString& oturum) const;

    const QString baslik_;
    const QString cerezAdi_;
    SistemSaati gercekSaat_;
    // A session of an earlier run stays good until it is ended here.
    int kusak_ = 0;
    QSet<QString> bitenler_;
    QStringList istekler_;
    QMap<QString, std::pair<Ariza, int>> arizalar_;
    HTTPSunucusu sunucu_;
    std::unique_ptr<KesikHat> hat_;
};

} // namespace kovenar::deneme
