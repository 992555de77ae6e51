#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/Rele/ReleIstekIsleyicisi.h"
#include "KovenarAltyapi/Rele/ReleOrtakIsleyicisi.h"
#include "KovenarAltyapi/Rele/ReleYonetimi.h"
#include "KovenarAltyapi/UygulamaKimligi.h"
#include "KovenarTemel/Gorev/Akis.h"

#include <QObject>
#include <QPointer>

class QNetworkProxy;
class QWebSocket;

namespace kovenar::altyapi {

namespace rele_olayi {
struct Durum
{
    ReleDurumOzeti ozet;
    bool operator==(const Durum&) const = default;
};
enum class Ani {
    baglandi,
    // The server closed the relay: another computer took it over, this one was removed, or the user signed
    // out.
    baskaBilgisayardaAcildi,
    cihazKaldirildi,
    cikisYapildi,
    belirtecReddedildi
};
} // namespace rele_olayi
using ReleOlayi = std::variant<rele_olayi::Durum, rele_olayi::Ani>;

// Keeps one WebSocket open to the maker's server while the program runs and the relay is switched on.
// Every socket belongs to one generation; a late report about an older one changes nothing.
class ReleIstemcisi : public ReleYonetimi
{
public:
    using BelirtecKaynagi = std::function<std::optional<QString>()>;

    ReleIstemcisi(AyarlarPortu& ayarlar, UygulamaKimligi kimlik, ReleIstekIsleyicisi& isleyici,
                  ReleOrtakIsleyicisi& ortakIsleyici, BelirtecKaynagi belirtecKaynagi, SaatPortu& saat,
                  GunlukPortu& gunluk);
    ~ReleIstemcisi() override;

    // Call once; one reader.
    Akis<ReleOlayi> olaylar() { return olaylar_.akis(); }

    void baslat();
    void durdur();
    ReleDurumOzeti durum() override { return durumOzeti(qint64(isleyici_.aktifSayisi())); }
    ReleDurumOzeti acikAyarla(bool acik) override;
    void yenidenBaglan() override;
    // Takes the relay over from the account's other computer.
    void ac();
    // The server has just taken the token elsewhere: whoever refused it here stood in between, and it is
    // tried again, ever more seldom.
    void belirtecGecerli();

private:
    ReleDurumOzeti durumOzeti(qint64 aktifIstek) const;
    void durumaGec(ReleDurumu durum, std::optional<QString> neden);
    void yayinla();
    void ayarYaz(const std::function<void(Ayarlar&)>& degisiklik);

    void baglan();
    Gorev<void> soketiAc(QUrl adres, QString belirtec);
    quint64 soketKur(const QUrl& adres, const QString& belirtec, const QNetworkProxy& vekil);
    void baglandi(quint64 nesil);
    void metinGeldi(quint64 nesil, const QString& metin);
    void cerceveIsle(const GelenCerceve& cerceve);
    void yanitla(Gorev<std::optional<GidenCerceve>> is);
    void baglantiKoptu(quint64 nesil, std::optional<int> httpDurumu);
    void kapanisiIsle(const QString& neden);
    void sonrakiBekleme();
    void sonraBaglan(std::chrono::seconds sure);
    void kapat();
    void soketiBirak();

    Gorev<void> kalpAtisi(quint64 nesil);
    Gorev<void> bekleyipBaglan(qint64 ms);
    static Gorev<void> yanitiGonder(Gorev<std::optional<GidenCerceve>> is, QPointer<QWebSocket> soket);

    AyarlarPortu& ayarlar_;
    UygulamaKimligi kimlik_;
    ReleIstekIsleyicisi& isleyici_;
    ReleOrtakIsleyicisi& ortakIsleyici_;
    BelirtecKaynagi belirtecKaynagi_;
    SaatPortu& saat_;
    GunlukPortu& gunluk_;
    AkisYazari<ReleOlayi> olaylar_;

    bool calisiyor_ = false;
    ReleDurumu durum_ = ReleDurumu::kapali;
    std::optional<QString> neden_;
    int deneme_ = 0;
    int retler_ = 0;
    std::optional<SaatPortu::An> sonBaglanti_;
    std::optional<SaatPortu::An> sonrakiDeneme_;
    SaatPortu::An sonSes_;
    std::optional<cerceve::Kapat> sunucuKapatti_;
    QObject soketler_;
    QWebSocket* soket_ = nullptr;
    quint64 nesil_ = 0;

    GorevKutusu kalp_;
    GorevKutusu bekle_;
    GorevKapsami istekler_;
};

} // namespace kovenar::altyapi
