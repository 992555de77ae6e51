#include "KovenarHizmetler/Kurulum/OrtakHesapBaglantisi.h"

#include "KovenarAltyapi/Depo/CihazBelirteci.h"
#include "KovenarHizmetler/Cekirdek/UygulamaCekirdegi.h"
#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"

namespace kovenar::hizmet {

namespace {

Gorev<imza::HttpYanit> sunucudanTasi(BaglantiPortu* baglanti, QString istasyonId, QString yol,
                                     std::optional<QByteArray> govde, std::chrono::milliseconds sinir)
{
    auto yanit = co_await baglanti->ortakUzak(istasyonId, yol, std::move(govde),
                                              std::chrono::duration<double>(sinir).count());
    co_return imza::HttpYanit{yanit.durum, std::move(yanit.govde)};
}

} // namespace

OrtakHesapBaglantisi::OrtakHesapBaglantisi(OrtakImzaModulu& ortak, UygulamaCekirdegi& cekirdek,
                                           KasaPortu& kasa, SaatPortu& saat)
    : baglanti_(cekirdek.ag(), kasa, saat)
{
    ortak.istemci().belirtecler.saglayiciAyarla(
        {std::bind_front(&BaglantiPortu::ortakBelirtec, &baglanti_),
         [&kasa] { return altyapi::cihazBelirteci(kasa).value_or(QString()); }});
    ortak.istemci().bulutTasiyiciAyarla(std::bind_front(sunucudanTasi, &baglanti_));
    ortak.istasyon().bulutKaydediciAyarla(std::bind_front(&BaglantiPortu::ortakIstasyonBulut, &baglanti_));
    cekirdek.ortakIsleyici().isleyiciAyarla(
        std::bind_front(&OrtakIstasyonIslemleri::bulutIstegiIsle, &ortak.istasyon()));
    cekirdek.istasyonBulutta = std::bind_front(&OrtakIstasyonIslemleri::buluttaMi, &ortak.istasyon());
    // Only a lawyer's account has a station.
    hesapAboneligi_ = cekirdek.hesap.dinle([&ortak, &hesap = cekirdek.hesap] {
        const bool avukat = *hesap && (*hesap)->kullanici.ozellikler.contains(HesapOzellikleri::uyap);
        ortak.hesapDegisti(avukat ? std::optional((*hesap)->kullanici.id) : std::nullopt);
    });
}

} // namespace kovenar::hizmet
