#pragma once

#include "KovenarAlan/Bilesen.h"

#include <QSet>
#include <QUrl>

#include <set>

// The maker's account as this computer knows it.
namespace kovenar {

// What an account may use; the interface offers its pages by these.
namespace HesapOzellikleri {
inline const QString uyap = u"uyap"_s;
inline const QString vatandas = u"vatandas"_s;
inline const QString arac = u"arac"_s;
inline const QString taslak = u"taslak"_s;

// What a kind of account has when the server does not say.
QSet<QString> turden(const std::optional<QString>& hesapTuru);
std::set<Bilesen> gorunurBilesenler(const QSet<QString>& ozellikler);
} // namespace HesapOzellikleri

struct BulutIzni
{
    bool yapilandirildi = false;

    static std::optional<BulutIzni> coz(const JSONDegeri& deger);
    bool kullanilabilir() const { return yapilandirildi; }
    // Why the cloud archive is off.
    std::optional<QString> kilitMetni() const;
    bool operator==(const BulutIzni&) const = default;
};

struct HesapKullanicisi
{
    QString id;
    std::optional<QString> ad;
    std::optional<QString> eposta;
    std::optional<QString> hesapTuru;
    QSet<QString> ozellikler;
    std::optional<BulutIzni> bulut;

    static HesapKullanicisi coz(const JSONDegeri& deger);
    bool operator==(const HesapKullanicisi&) const = default;
};

// An AI assistant connected to the account.
struct McpIstemcisi
{
    QString ad;
    std::optional<QString> sonKullanim;

    static std::optional<McpIstemcisi> coz(const JSONDegeri& deger);
    bool operator==(const McpIstemcisi&) const = default;
};

// The last run of one synchronisation of the panel.
struct EsitlemeTuru
{
    std::optional<QString> son;
    std::optional<QString> sonuc;

    static std::optional<EsitlemeTuru> coz(const JSONDegeri& deger);
    bool operator==(const EsitlemeTuru&) const = default;
};

struct HesapBilgisi
{
    HesapKullanicisi kullanici;
    std::optional<QString> cihazId;
    std::optional<QString> cihazAd;
    QList<McpIstemcisi> mcpIstemcileri;
    std::optional<EsitlemeTuru> durusmaEsitleme;
    std::optional<EsitlemeTuru> uetsEsitleme;
    std::optional<QString> webAdresi;
    std::optional<QString> mcpAdresi;
    std::optional<QString> enDusukSurum;
    std::optional<QString> sonSurum;
    // The whole answer: any change in it is a change of the account.
    JSONDegeri ham;

    static HesapBilgisi coz(const JSONDegeri& yanit);
    bool operator==(const HesapBilgisi&) const = default;
};

// This computer asks to be linked; the user confirms the code in the browser.
struct CihazBaglanmaIstegi
{
    QString istek;
    QString kullaniciKodu;
    QUrl dogrulamaUrl;
    qint64 aralikSn = 2;
    qint64 sureSn = 600;
    // Known to this computer alone.
    QString dogrulayici;
    bool operator==(const CihazBaglanmaIstegi&) const = default;
};

struct BaglanmisCihaz
{
    QString cihazId;
    QString belirtec;
    std::optional<QString> releAdresi;
    HesapKullanicisi kullanici;
    bool operator==(const BaglanmisCihaz&) const = default;
};

struct BaglanmaSonucu
{
    enum class Tur { tamam, bekliyor, reddedildi, sureDoldu, kullanildi, dogrulayiciHatali };
    Tur tur = Tur::bekliyor;
    std::optional<BaglanmisCihaz> cihaz; // of `tamam`
    bool operator==(const BaglanmaSonucu&) const = default;
};

// Opens the web panel already signed in, once.
struct WebGirisKodu
{
    QString kod;
    qint64 sureSn = 0;
    bool operator==(const WebGirisKodu&) const = default;
};

} // namespace kovenar
