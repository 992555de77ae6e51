#include "KovenarHizmetler/Kurulum/OrtakKurulumu.h"

#include "KovenarAlan/Bildirim.h"
#include "KovenarHizmetler/Kasa/KasaPinKasasi.h"
#include "KovenarHizmetler/Kurulum/ModulKurulumu.h"
#include "KovenarHizmetler/Ortak/IstasyonHazirligi.h"
#include "KovenarHizmetler/Ortak/KasaOrtakAyarDeposu.h"
#include "KovenarHizmetler/Ortak/MacGuvenlikDuvari.h"
#include "KovenarHizmetler/Ortak/OrtakIcCagri.h"
#include "KovenarHizmetler/Ortak/OrtakTasiyanImzaPortu.h"
#include "KovenarHizmetler/Ortak/OrtakTasiyanUyapPortu.h"
#include "KovenarHizmetler/Ortak/SiraliUyapPortu.h"
#include "KovenarImza/Istasyon/OrtakIstasyonKapisi.h"
#include "KovenarImza/Kanal/OrtakSiniflama.h"

#include <QCoreApplication>

namespace kovenar::hizmet {

using namespace imza;

namespace {

Gorev<OrtakGirisImzasi> girisImzala(ImzaHizmeti* hizmet, Sahip imzaci)
{
    const auto imza = co_await hizmet->uyapGirisImzasi({.sakliKullan = true, .imzaci = std::move(imzaci)});
    co_return OrtakGirisImzasi{imza.signedData, imza.txId, {}};
}

Gorev<KartPini> kartaBagla(ImzaHizmeti* hizmet, KartPini pin, std::optional<KartYolu> yol, Sahip imzaci)
{
    co_return (co_await hizmet->pinKoruma().kartaBagla(std::move(pin), {.yol = yol, .imzaci = imzaci})).pin;
}

Gorev<std::optional<QString>> takiliKart(ImzaHizmeti* hizmet)
{
    const auto hazir = co_await hizmet->kartHazirMi();
    if (!hazir)
        co_return std::nullopt;
    // A card that our driver does not know has no number.
    co_return *hazir ? u"kart "_s + hizmet->pinKoruma().sonKart() : QString();
}

std::unique_ptr<OrtakAgKapisi> kapiYap(OrtakIstasyon& istasyon, const OrtakAyarKaynagi& kaynak)
{
    return std::make_unique<OrtakIstasyonKapisi>(istasyon, kaynak);
}

} // namespace

struct OrtakKurulumu::Parcalar
{
    Parcalar(const ModulOrtami& o, ImzaHizmeti& hizmet, UyapIstemciPortu& uyapIc, ImzaPortu& kartIc,
             KartSahibi sahip)
        : okumaYolu(sahip.okumaYolu)
        , tasiyici(o.http)
        , kesif(o.saat)
        , modul(std::make_shared<KasaOrtakAyarDeposu>(o.veriKlasoru, o.kasa),
                {.icCagri = icCagri,
                 .kayit = std::make_shared<DosyaOrtakKayit>(o.veriKlasoru + u'/' + DosyaOrtakKayit::dosyaAdi,
                                                            o.saat),
                 .baglantilar = baglantilar(o, hizmet, sahip),
                 .kapiYap = kapiYap,
                 .uyku = o.ortak.uyku,
                 .uygulamaYolu = QCoreApplication::applicationFilePath(),
                 .duvarDenetle = MacGuvenlikDuvari::denetle},
                {o.saat, o.http, tasiyici, &kesif, o.web, PortalAdresleri::guncel().uyap, o.ortak.cihazAdi,
                 okumaYolu})
        , hazirlik(modul, hizmet)
        , sirali(
              uyapIc, modul.uyapSirasi(), [this] { return modul.istasyonMu(); },
              [this] { return modul.istasyonSahibi(); }, sahip.uyapOturumu,
              std::bind_front(kartaBagla, &hizmet))
        , uyap(sirali, modul, o.saat)
        , kart(kartIc, modul, o.saat,
               [this, &hizmet] { return girisImzala(&hizmet, modul.istasyonSahibi()); })
    {}

    OrtakIstasyonBaglantilari baglantilar(const ModulOrtami& o, ImzaHizmeti& hizmet, KartSahibi sahip)
    {
        const auto bildir = [this, port = o.bildirim](const QString& baslik, const QString& metin) {
            const QString kimlik = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
            if (port)
                bildirimler.baslat(
                    port->bildir({.kimlik = u"ortak-uzak-"_s + kimlik, .baslik = baslik, .govde = metin}));
        };
        return {.anahtarCek = std::bind_front(sunucuAnahtarlariniCek, std::ref(o.http)),
                .saat = o.saat,
                .sunucu = {.urunKoku = o.ortak.sunucuKoku},
                .pinVar = [&kasa = o.kasa] { return KasaPinKasasi(kasa).pinVar(); },
                .uyapOturumu = std::move(sahip.uyapOturumu),
                .arsivOnunMu = std::move(sahip.arsivOnunMu),
                .kartSahibi = std::move(sahip.ad),
                .takiliKart = std::bind_front(takiliKart, &hizmet),
                .kartTc = std::bind_front(&ImzaHizmeti::kartSahibi, &hizmet),
                .uyapOkumaYolu = okumaYolu,
                .surum = o.ortak.surum,
                .makineAdi = o.ortak.cihazAdi,
                .uzakBildirim = bildir,
                .uzakOnaySor = o.ortak.uzakOnaySor};
    }

    const UyapSiniflama::OkumaYolu okumaYolu;
    GorevKapsami bildirimler;
    DogrudanTasiyici tasiyici;
    UdpIstasyonKesfi kesif;
    OrtakIcCagri icCagri;
    OrtakImzaModulu modul;
    IstasyonHazirligi hazirlik;
    SiraliUyapPortu sirali;
    OrtakTasiyanUyapPortu uyap;
    OrtakTasiyanImzaPortu kart;
};

OrtakKurulumu::OrtakKurulumu(const ModulOrtami& ortam, ImzaHizmeti& imza, UyapIstemciPortu& uyap,
                             ImzaPortu& kart, KartSahibi sahip)
    : p_(std::make_unique<Parcalar>(ortam, imza, uyap, kart, std::move(sahip)))
{}

OrtakKurulumu::~OrtakKurulumu() = default;

void OrtakKurulumu::baslat()
{
    p_->modul.baslat();
}

Gorev<void> OrtakKurulumu::durdur()
{
    return p_->modul.durdur();
}

OrtakImzaModulu& OrtakKurulumu::modul()
{
    return p_->modul;
}

bool OrtakKurulumu::istemciMi() const
{
    return p_->modul.istemciMi();
}

bool OrtakKurulumu::cagriSuruyor() const
{
    return p_->icCagri.suruyor();
}

void OrtakKurulumu::istemciOlmamali() const
{
    if (istemciMi())
        throw KovenarHatasi(u"ORTAK_ISTEMCI"_s, OrtakSiniflama::istemciMesaji(), 409);
}

ArsivKurulumu::Istasyon OrtakKurulumu::arsivIcin()
{
    return {[this] { return istemciMi(); },
            std::bind_front(&OrtakIstemciIslemleri::istasyonKimligi, &p_->modul.istemci())};
}

IstasyonHazirligiPortu& OrtakKurulumu::hazirlik()
{
    return p_->hazirlik;
}

UyapIstemciPortu& OrtakKurulumu::uyapPortu()
{
    return p_->uyap;
}

ImzaPortu& OrtakKurulumu::imzaPortu()
{
    return p_->kart;
}

void OrtakKurulumu::disPortuAyarla(UyapIstemciPortu* uyap)
{
    p_->icCagri.portlariAyarla(uyap, uyap ? &p_->kart : nullptr);
}

} // namespace kovenar::hizmet
