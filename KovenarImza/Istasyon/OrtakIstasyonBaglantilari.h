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

// What the station needs from outside. All of it is called on the main thread.
struct OrtakIstasyonBaglantilari
{
    std::function<Gorev<QList<YetkiBelirteci::AcikAnahtar>>(QString kok)> anahtarCek;
    std::function<QByteArray(qsizetype)> rastgele = rastgeleBaytlar;
    std::function<QString()> uuid = [] { return QUuid::createUuid().toString(QUuid::WithoutBraces); };
    SaatPortu& saat;
    OrtakSunucu sunucu;
    std::function<QStringList()> yerelAdresler = OrtakAg::yerelAdresler;

    // All these may be empty: whether a PIN is stored, the portal session here, whether the archive that
    // answers without one is this person's, and the name on the card.
    std::function<bool()> pinVar;
    std::function<PortalOturumBilgisi()> uyapOturumu;
    std::function<Gorev<std::optional<bool>>(QString tc)> arsivOnunMu;
    std::function<Gorev<std::optional<QString>>()> kartSahibi;
    // Which card is in the reader: empty when there is none, nothing while it cannot be told. And whose it
    // is.
    std::function<Gorev<std::optional<QString>>()> takiliKart = []() -> Gorev<std::optional<QString>> {
        co_return std::nullopt;
    };
    std::function<Gorev<Sahip>()> kartTc;
    // What the portal's recipe only reads. Without it nothing does.
    UyapSiniflama::OkumaYolu uyapOkumaYolu = [](const QString&) { return false; };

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
