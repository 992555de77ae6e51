#pragma once

#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

#include <QtPlugin>

#include <memory>

class QWidget;

namespace kovenar::uyap {

// What the browser engine tells a page session. Everything on the main thread.
class SayfaMotoruDinleyicisi
{
public:
    // A load of the main frame began.
    virtual void yuklemeBasladi() = 0;
    // It ended; an HTTP error status is no failure, the page is there.
    virtual void yuklemeBitti(const QUrl& adres, const std::optional<QString>& hata) = 0;
    virtual void gezindi(const QUrl& adres) = 0;
    // The request script of a new document is listening: of a site's page, or of the engine's own in its
    // place.
    virtual void betikHazir(const QUrl& adres) = 0;
    virtual void yanitGeldi(int no, const QString& parca, bool son) = 0;
    virtual void yakalandi(const QString& metin) = 0;
    virtual void cerezEklendi(const WebCerezi& cerez) = 0;
    virtual void cerezSilindi(const WebCerezi& cerez) = 0;
    virtual void surecBitti() = 0;

protected:
    ~SayfaMotoruDinleyicisi() = default;
};

// One page of the browser engine with a profile that is never written to disk. Destroying it from inside one
// of its own reports is safe.
class SayfaMotoru
{
public:
    virtual ~SayfaMotoru() = default;

    // A further page with the same log-in.
    virtual std::unique_ptr<SayfaMotoru> yanSayfa(SayfaMotoruDinleyicisi& dinleyici) = 0;
    virtual void ac(const QUrl& adres) = 0;
    // An empty document that counts as the page at this address; no request goes out.
    virtual void bosSayfaAc(const QUrl& adres) = 0;
    virtual void durdur() = 0;
    // Stops loading and cuts the channel: the listener hears nothing more.
    virtual void kes() = 0;
    virtual QUrl adres() const = 0;
    // Hands a piece of a request to the page's script.
    virtual void istekGonder(int no, const QString& parca, bool son) = 0;
    virtual void cerezYaz(const WebCerezi& cerez) = 0;
    // Made when first asked for; belongs to the engine.
    virtual QWidget* gorunum() = 0;
    virtual bool gosteriliyor() const = 0;
};

// The root object of the library that holds the engine.
class SayfaMotoruEklentisi
{
public:
    virtual ~SayfaMotoruEklentisi() = default;
    virtual std::unique_ptr<SayfaMotoru> olustur(WebOturumuTuru tur, SayfaMotoruDinleyicisi& dinleyici) = 0;
};

// What every page session and the origin probe call themselves.
inline const QString sayfaKullaniciAraci =
    u"Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/102.0.0.0 Safari/537.36"_s;

// The application's property with the name and the password for its proxy: from the proxy itself the engine
// would take them unasked, and send refused ones dozens of times.
inline constexpr char vekilKimligi[] = "vekilKimligi";

} // namespace kovenar::uyap

// Raise the number when a class above changes: a package update puts the new library beside the old program,
// which may still be running and load it.
#define KOVENAR_SAYFA_MOTORU "kovenar.SayfaMotoru/1"
Q_DECLARE_INTERFACE(kovenar::uyap::SayfaMotoruEklentisi, KOVENAR_SAYFA_MOTORU)
