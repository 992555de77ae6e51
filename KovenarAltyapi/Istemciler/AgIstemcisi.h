#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarAltyapi/UygulamaKimligi.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"

namespace kovenar::altyapi {

// An answer of the maker's server, whatever its status.
struct AgYaniti
{
    int durum = 0;
    std::optional<JSONDegeri> govde; // absent when the body is empty or no JSON
    QMap<QString, QString> basliklar;
    bool bos = false;   // no body at all
    bool bozuk = false; // no JSON, though it begins like it or like a page: cut, or not the server's

    bool basarili() const { return durum >= 200 && durum < 300; }
    // The body of a successful answer, the empty object when there is none. Nothing for what the server
    // itself never says: a proxy's or a network's page, a bare value, an error with a good status.
    std::optional<JSONDegeri> icerik() const;
    // For an operation without a result: the status alone says that it is done, unless the body speaks
    // against it.
    bool yapildi() const;
    // Its body tells of an error, whatever the status.
    bool hataBildirir() const;
    // The status of its error: with a good one it would pass for a success.
    int hataDurumu() const { return basarili() ? 502 : durum; }
    // A member of the body, or null.
    const JSONDegeri& operator[](QStringView anahtar) const;
    // What the server itself says of a refusal; an empty text counts.
    std::optional<QString> hataKodu() const;
    std::optional<QString> hataIletisi() const;
    // The server's code, else one made of the status.
    QString kod() const;
    // What to say of the status alone; nothing where that depends on the operation.
    std::optional<QString> durumIletisi() const;

    bool operator==(const AgYaniti&) const = default;
};

// A successful answer without what it had to hold; each client has a code of its own for it.
KovenarHatasi sunucuYanitiOkunamadi(const QString& kod);
// The error of a write, whose answer was `yanit`: where that leaves open what was done, it says so.
KovenarHatasi yazmaHatasi(const KovenarHatasi& hata, const AgYaniti& yanit);

KovenarHatasi sunucuyaUlasilamadi();
// A request that changes nothing, whatever its method: a lost answer leaves nothing open.
template <class T>
Gorev<T> yalnizSor(Gorev<T> istek)
{
    try {
        co_return co_await std::move(istek);
    } catch (const KovenarHatasi& hata) {
        if (hata.kod != "AG"_L1 || !belirsizMi(hata))
            throw;
    }
    throw sunucuyaUlasilamadi();
}

// The one way to the maker's server. It interprets no status and tries nothing twice.
class AgIstemcisi
{
public:
    static constexpr qint64 varsayilanZamanAsimi = 15'000;

    // All must outlive this.
    AgIstemcisi(HTTPIstemciPortu& http, AyarlarPortu& ayarlar, UygulamaKimligi kimlik);

    // The server's current root followed by the path. Throws AG_ADRES.
    QString adres(const QString& yol) const;

    // These end with KovenarHatasi "AG" when there is no answer, also for a cancelled task.
    Gorev<AgYaniti> istek(QString yontem, QString yol, std::optional<JSONDegeri> govde = std::nullopt,
                          std::optional<QString> belirtec = std::nullopt,
                          qint64 zamanAsimiMs = varsayilanZamanAsimi) const;
    // Sends bytes that are no JSON; `basliklar` replace the usual ones of the same name.
    Gorev<AgYaniti> hamIstek(QString yontem, QString yol, QByteArray veri, QMap<QString, QString> basliklar,
                             std::optional<QString> belirtec,
                             qint64 zamanAsimiMs = varsayilanZamanAsimi) const;

    // The server has answered 401 to a request with a token. A wrong password gets that too.
    std::function<void(const QString& yol)> belirtecReddedilince;

private:
    AgYaniti bak(AgYaniti yanit, const QString& yol, const std::optional<QString>& belirtec) const;
    GidenIstek hazirla(const QString& yontem, const QString& yol, const std::optional<QString>& belirtec,
                       qint64 zamanAsimiMs) const;
    static Gorev<AgYaniti> gonder(HTTPIstemciPortu& http, GidenIstek istek, bool sunucuAyarli);
    // A program without settings has only a placeholder for its server's address.
    bool sunucuAyarli() const;

    HTTPIstemciPortu& http_;
    AyarlarPortu& ayarlar_;
    UygulamaKimligi kimlik_;
};

} // namespace kovenar::altyapi
