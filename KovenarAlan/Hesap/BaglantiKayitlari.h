#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

// What the account is connected to on the maker's server. Times stay as the server sent them: milliseconds
// since 1970 or a date text.
namespace kovenar {

// How assistants may use the account.
struct BaglantiHesapDurumu
{
    qint64 buAy = 0;
    qint64 aylikKota = 0;
    qint64 dakikaSiniri = 0;
    // A computer runs this program: assistants on the web and on the phone can reach it.
    bool aracBagli = false;
    std::optional<QString> aracSurum;
    std::optional<JSONDegeri> aracBaglanma;
    // The privacy notice that the user approves when an assistant is connected.
    QString kvkkGuncelSurum;
    std::optional<QString> kvkkOnaylananSurum;
    std::optional<JSONDegeri> kvkkOnayZamani;
    std::optional<QString> mcpAdresi;

    static BaglantiHesapDurumu coz(const JSONDegeri& yanit);
    QString kullanimMetni() const;
    QString uzaktanErisimMetni() const;
    QString kvkkMetni() const;
    bool operator==(const BaglantiHesapDurumu&) const = default;
};

// A personal API key as the list shows it: only its beginning.
struct ApiAnahtari
{
    QString id;
    QString ad;
    QString onek;
    std::optional<JSONDegeri> sonKullanim;

    static std::optional<ApiAnahtari> coz(const JSONDegeri& deger);
    bool operator==(const ApiAnahtari&) const = default;
};

struct ApiAnahtarListesi
{
    QList<ApiAnahtari> anahtarlar;
    std::optional<qint64> sinir;

    static ApiAnahtarListesi coz(const JSONDegeri& yanit);
    bool operator==(const ApiAnahtarListesi&) const = default;
};

// The only time that the whole key is known.
struct UretilenApiAnahtari
{
    QString ad;
    QString anahtar;
    bool operator==(const UretilenApiAnahtari&) const = default;
};

// An assistant application that the user connected to the account.
struct BagliUygulama
{
    QString istemciId;
    QString ad;
    std::optional<JSONDegeri> baglanma;
    std::optional<JSONDegeri> sonKullanim;

    static std::optional<BagliUygulama> coz(const JSONDegeri& deger);
    bool operator==(const BagliUygulama&) const = default;
};

// A computer of the account.
struct HesapCihazi
{
    QString id;
    std::optional<QString> ad;
    std::optional<JSONDegeri> olusturma;
    std::optional<JSONDegeri> sonBaglanti;
    std::optional<QString> surum;
    bool bagli = false;

    static std::optional<HesapCihazi> coz(const JSONDegeri& deger);
    QString gorunenAd() const { return ad.value_or(u"Adsız bilgisayar"_s); }
    bool operator==(const HesapCihazi&) const = default;
};

} // namespace kovenar
