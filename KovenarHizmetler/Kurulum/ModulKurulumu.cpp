#include "KovenarHizmetler/Kurulum/ModulKurulumu.h"

#include "KovenarAlan/Portal/PortalAdresleri.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarHizmetler/Baglayicilar/AdaletEimzaBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/BelgeImzaBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/PinKorumaBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/UetsImzaBaglayicisi.h"
#include "KovenarHizmetler/Kasa/KasaPinKasasi.h"
#include "KovenarHizmetler/Kurulum/KartSahibi.h"
#include "KovenarHizmetler/Kurulum/UyapKurulumu.h"
#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"

namespace kovenar::hizmet {

namespace {

const QString& uyapKoku()
{
    return PortalAdresleri::guncel().uyap;
}

} // namespace

ModulKurulumu::ModulKurulumu(ModulOrtami o)
    : saat_(o.saat)
    , gunluk_(o.gunluk)
    , tasiyici_(o.http)
    , adalet_(tasiyici_)
    , kart_(imza::SurucuKesfi::sistem(), o.saat)
    , imza_({.kart = kart_,
             .adalet = adalet_,
             .kasa = std::make_shared<KasaPinKasasi>(o.kasa),
             .korumaDosyasi = o.veriKlasoru + u"/pin-koruma.json"_s,
             .saat = o.saat,
             .pinPortu = o.pin,
             .secimPortu = o.sertifikaSecimi,
             .okuyucu = &imza::AkilliKartOkuyucu::durum,
             .okuyucuDegisimleri = std::bind_front(&imza::OkuyucuNobeti::degisimler, &okuyucuNobeti_)})
    , uyap_(UyapKurulumu::kur(
          o.veriKlasoru, o.kasa, o.saat, o.http, o.web,
          {std::make_shared<AdaletEimzaBaglayicisi>(adalet_, uyapKoku(),
                                                    std::bind_front(&imza::ImzaHizmeti::kartDurumu, &imza_)),
           std::make_shared<PinKorumaBaglayicisi>(
               imza_, [this] { return ortak_.istemciMi(); }, [this] { return istasyonSahibi(); }),
           std::make_shared<BelgeImzaBaglayicisi>(imza_, [this] { return istasyonSahibi(); }),
           std::make_shared<UetsImzaBaglayicisi>(imza_)}))
    , uyapPortu_(uyap_)
    , tebligatIzleyici_(o.bildirim
                            ? std::make_unique<YeniTebligatIzleyici>(
                                  std::make_unique<DosyaGorulenTebligatDeposu>(o.veriKlasoru), *o.bildirim)
                            : nullptr)
    , uetsPortu_(uyap_, tebligatIzleyici_.get())
    , vatandasPortu_(uyap_)
    , imzaPortu_(imza_)
    , ortak_(o, imza_, uyapPortu_, imzaPortu_,
             {.uyapOturumu = [this] { return uyapOturumu(); },
              .arsivOnunMu = std::bind_front(&ModulKurulumu::arsivOnunMu, this),
              .ad = [this] { return kartSahibiAdi(imza_, adalet_); },
              .okumaYolu = [this](const QString& yol) { return uyap_->avukat().tarif().yalnizOkur(yol); }})
    , arsiv_(o.veriKlasoru, o.kasa, o.saat, o.bildirim)
{
    uyap_->avukat().gunlukAyarla(&gunluk_);
}

void ModulKurulumu::portlariBagla(CekirdekPortlari& portlar)
{
    portlar.uyap = &arsiv_.uyapiSar(
        ortak_.uyapPortu(), [this] { return uyapOturumu(); }, ortak_.arsivIcin());
    portlar.uets = &arsiv_.uetsiSar(uetsPortu_, [&uets = uyap_->uets()] { return uets.oturum(); });
    portlar.vatandas =
        &arsiv_.vatandasiSar(vatandasPortu_, [this] { return uyap_->vatandas().kayitliKimlik(); });
    portlar.imza = &ortak_.imzaPortu();
    ortak_.disPortuAyarla(portlar.uyap);
    ortak_.modul().istemci().yetkiGelince = [this] { arsiv_.avukatiYenidenSor(); };
    ortak_.modul().istemci().yetkiGidince = [this] { arsiv_.avukatiGizle(); };
}

void ModulKurulumu::baslat()
{
    ortak_.baslat();
    uyap_->baslat();
    sahipIzleme_.degistir(sahibiIzle());
    if (tebligatIzleyici_)
        tebligatDongusu_.degistir(tebligatIzleyici_->izle(arsiv_.uets(), saat_));
}

Gorev<void> ModulKurulumu::durdur()
{
    tebligatDongusu_.iptal();
    // First of all too: logging out of the portals may use up the time that quitting has.
    co_await arsiv_.durdur();
    co_await ortak_.durdur();
    co_await uyap_->durdur();
    co_await arsiv_.durdur();
    co_await ortak_.modul().istasyon().sonYanitlariBekle();
}

PortalOturumBilgisi ModulKurulumu::uyapOturumu() const
{
    return ortak_.istemciMi() ? PortalOturumBilgisi() : uyap_->avukat().oturum();
}

Gorev<void> ModulKurulumu::uyapBaglan()
{
    if (ortak_.istemciMi()) {
        const IstekBaglami baglam = kaynakBaglami(u"POST"_s, hamDeger(UyapIslemi::otoBaglan));
        yanitiOku(co_await ortak_.uyapPortu().isle(UyapIslemi::otoBaglan, JSONDegeri::Nesne(), baglam));
        co_return;
    }
    co_await UyapKurulumu::baglan(uyap_, [this](uyap::PinKorumaPortu::Islem islem) {
        return imza_.pinIleCalistir(
            {.sakliKullan = true, .sor = u"UYAP'a bağlanmak için"_s, .yol = KartYolu::uygulama},
            std::move(islem));
    });
}

Gorev<void> ModulKurulumu::portalVerileriniSil()
{
    co_await arsiv().arsiv.tumunuSil();
    co_await arsiv().bulut.unut();
    co_await uyap_->avukat().saklananlariSil();
    if (tebligatIzleyici_)
        co_await tebligatIzleyici_->unut();
}

Gorev<void> ModulKurulumu::uyapKes()
{
    ortak_.istemciOlmamali();
    co_await uyap_->avukat().kes();
}

Sahip ModulKurulumu::istasyonSahibi()
{
    return ortak_.modul().istasyonSahibi();
}

// The session's state reaches the archive through the port, before anybody else; its holder may be told
// later.
Gorev<void> ModulKurulumu::sahibiIzle()
{
    auto oturumlar = uyap_->avukat().oturumAkisi();
    while (const auto oturum = co_await oturumlar.sonraki()) {
        if (oturum->sahip && oturum->durum == BaglantiDurumu::bagli)
            arsiv().cozucu.sahipOgrenildi(ArsivTuru::avukat);
    }
}

Gorev<std::optional<bool>> ModulKurulumu::arsivOnunMu(QString tc)
{
    return arsiv().arsiv.sahibininMi(ArsivTuru::avukat, ArsivKimligi::tc(tc, {}, ArsivTuru::avukat));
}

Gorev<std::optional<imza::AdaletEImzaIstemcisi::SertifikaBilgisi>> ModulKurulumu::adaletSertifikasi()
{
    try {
        co_return co_await adalet_.sertifikaBilgisi(uyapKoku());
    } catch (const KovenarHatasi&) {
        co_return std::nullopt;
    }
}

Gorev<bool> ModulKurulumu::adaletEimzaCalisiyorMu()
{
    AdaletEimzaBaglayicisi baglayici(adalet_, uyapKoku());
    co_return co_await baglayici.onKontrol() != uyap::AdaletEimzaOnKontrol::uygulamaKapali;
}

} // namespace kovenar::hizmet
