#pragma once

#include "KovenarAlan/Bilesen.h"

#include <QStringList>

// The shared signature as the screens see it. The readers never fail as a whole: what is missing or of
// another kind takes its default, list elements without an identifier are left out.
namespace kovenar {

// One job of the station's signing queue.
struct OrtakSiraIsi
{
    QString id;
    QString kullanici;
    QString bilgisayar;
    QString isAdi;
    QString durum;
    qint64 sira = 0;    // 0 is being signed
    double bekleme = 0; // milliseconds since it entered the queue

    static std::optional<OrtakSiraIsi> coz(const JSONDegeri& deger);
    QString baslik() const;
    QString beklemeMetni() const;
    bool operator==(const OrtakSiraIsi&) const = default;
};

struct OrtakSira
{
    std::optional<OrtakSiraIsi> aktif;
    QList<OrtakSiraIsi> bekleyen;
    qint64 uzunluk = 0;

    static OrtakSira coz(const JSONDegeri& deger);
    QList<OrtakSiraIsi> tumIsler() const;
    bool operator==(const OrtakSira&) const = default;
};

// A computer paired with the station.
struct OrtakCihaz
{
    QString id;
    QString ad;
    std::optional<JSONDegeri> eklendi; // times as the answer carries them
    std::optional<JSONDegeri> sonGorulme;
    std::optional<QString> kaynak;         // "lan" or "bulut"
    std::optional<QString> dogrulama = {}; // the six digits that its own screen shows

    static std::optional<OrtakCihaz> coz(const JSONDegeri& deger);
    std::optional<QString> kaynakEtiketi() const;
    bool operator==(const OrtakCihaz&) const = default;
};

// The station on its own computer.
struct OrtakIstasyonBilgisi
{
    QString id;
    QString ad;
    QString sahipId;
    QString sahipAd;
    bool dinliyor = false;
    QStringList adresler;
    QList<OrtakCihaz> cihazlar;
    bool pinVar = false;
    std::optional<OrtakSira> sira;
    bool bulut = false; // also reached through the maker's server
    QString bulutAdres;
    bool uzakOnay = false; // requests from there wait for the card owner
    // Of the pairing code that a computer can still use.
    std::optional<double> kodBitisi = {};

    static OrtakIstasyonBilgisi coz(const JSONDegeri& deger);
    bool operator==(const OrtakIstasyonBilgisi&) const = default;
};

// The station's own status, as a client computer was told it.
struct OrtakUzakDurum
{
    bool uyapBagli = false;
    bool kartHazir = false;
    bool pinVar = false;
    std::optional<QString> uyapHata;
    std::optional<QString> kartSahibi;

    static OrtakUzakDurum coz(const JSONDegeri& deger);
    bool operator==(const OrtakUzakDurum&) const = default;
};

struct OrtakBilgiSatiri
{
    QString ad;
    QString deger;
    std::optional<bool> iyi; // absent: neutral
    bool operator==(const OrtakBilgiSatiri&) const = default;
};

// A client computer's view of its station.
struct OrtakIstemciBilgisi
{
    QString istasyonAd;
    QString adres;
    QString sahipId;
    QString sahipAd;
    QString dogrulama;
    bool bagli = false;
    std::optional<QString> hata;
    std::optional<OrtakUzakDurum> uzak;
    bool bulut = false;

    static OrtakIstemciBilgisi coz(const JSONDegeri& deger);
    QString durumMetni() const;
    QString kartSahibiMetni() const;
    QList<OrtakBilgiSatiri> satirlar() const;
    bool operator==(const OrtakIstemciBilgisi&) const = default;
};

struct OrtakDurum
{
    // This computer's role: none, it holds the card, it uses another computer's card.
    enum class Mod { kapali, istasyon, istemci };

    Mod mod = Mod::kapali;
    std::optional<bool> kullanilabilir; // false: the station's store cannot be used here
    std::optional<OrtakIstasyonBilgisi> istasyon;
    std::optional<OrtakIstemciBilgisi> istemci;
    std::optional<QString> dogrulama;

    static OrtakDurum coz(const JSONDegeri& deger);
    bool operator==(const OrtakDurum&) const = default;
};

template <>
inline constexpr auto enumAdlari<OrtakDurum::Mod> = adlar(u"kapali", u"istasyon", u"istemci");

// A one-time code that pairs another computer.
struct OrtakEslesmeKodu
{
    QString kod;
    double bitis = 0; // milliseconds since 1970
    QStringList adresler;

    static OrtakEslesmeKodu coz(const JSONDegeri& deger);
    bool gecerliMi(qint64 simdiMs) const { return bitis > double(simdiMs); }
    int kalanDakika(qint64 simdiMs) const;
    bool operator==(const OrtakEslesmeKodu&) const = default;
};

// Has the user typed a whole pairing code? Blanks and dashes don't count.
bool eslesmeKoduTamMi(const QString& metin);

} // namespace kovenar
