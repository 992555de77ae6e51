#pragma once

#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarImza/Kanal/OrtakAg.h"
#include "KovenarImza/Kanal/OrtakSunucu.h"
#include "KovenarImza/Kanal/YetkiBelirteci.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Kripto/Rastgele.h"

#include <QUuid>

namespace kovenar {

class HTTPIstemciPortu;
} // namespace kovenar

namespace kovenar::imza {

// The station's road into its own application, where the card and the portal session are.
class OrtakIcCagriPortu
{
public:
    virtual ~OrtakIcCagriPortu() = default;
    // `hedef` is a path of the local API with its query; the body is an object, or null for a GET. A
    // cancelled signing or writing call still answers: "gonderilmedi" when it had not begun, else how it
    // ended.
    virtual Gorev<YerelYanit> cagir(QString hedef, QString yontem, JSONDegeri govde, bool arkaPlan) = 0;
};

// The station's door to the office network.
class OrtakAgKapisi
{
public:
    virtual ~OrtakAgKapisi() = default;
    bool dinliyor() const { return port().has_value(); }
    virtual std::optional<quint16> port() const = 0;
    // Does nothing while it listens; 0 is any free port. Throws ORTAK_PORT.
    virtual void ac(quint16 port) = 0;
    // Callers that are already in still get their answers.
    virtual void kapat() = 0;
    virtual Gorev<void> bosalmasiniBekle() = 0;
};

// The server's keys for permission tokens. Throws TasimaHatasi.
Gorev<QList<YetkiBelirteci::AcikAnahtar>> sunucuAnahtarlariniCek(HTTPIstemciPortu& istemci, QString kok);

// A function that cannot be left out: without it the record doesn't compile.
template <class F>
struct Gerekli : std::function<F>
{
    template <class G>
    Gerekli(G islem)
        : std::function<F>(std::move(islem))
    {}
};

// What the station needs from outside. All of it is called on the main thread.
struct OrtakIstasyonBaglantilari
{
    std::function<Gorev<QList<YetkiBelirteci::AcikAnahtar>>(QString kok)> anahtarCek;
    std::function<QByteArray(qsizetype)> rastgele = rastgeleBaytlar;
    std::function<QString()> uuid = [] { return QUuid::createUuid().toString(QUuid::WithoutBraces); };
    SaatPortu& saat;
    OrtakSunucu sunucu;
    std::function<QStringList()> yerelAdresler = OrtakAg::yerelAdresler;

    // Whether a PIN is stored, the portal session here, whether the archive that answers without one is this
    // person's, and the name on the card.
    Gerekli<bool()> pinVar;
    Gerekli<PortalOturumBilgisi()> uyapOturumu;
    Gerekli<Gorev<std::optional<bool>>(QString tc)> arsivOnunMu;
    Gerekli<Gorev<std::optional<QString>>()> kartSahibi;
    // Which card is in the reader: empty when there is none, nothing while it cannot be told. And whose it
    // is.
    Gerekli<Gorev<std::optional<QString>>()> takiliKart;
    Gerekli<Gorev<Sahip>()> kartTc;
    // What the portal's recipe only reads.
    Gerekli<bool(const QString& yol)> uyapOkumaYolu;

    QString surum;
    QString makineAdi;
    std::chrono::milliseconds siraBekleme = std::chrono::seconds(240);
    std::chrono::milliseconds isTavani = std::chrono::seconds(360);

    // These two may be empty; without the question a signature that needs approval is refused. The question
    // must end when its task is cancelled.
    std::function<void(const QString& baslik, const QString& metin)> uzakBildirim;
    std::function<Gorev<bool>(QString kullanici, QString is)> uzakOnaySor;
    std::chrono::milliseconds onaySuresi = std::chrono::seconds(60);
};

} // namespace kovenar::imza
