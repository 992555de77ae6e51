/*
 * Turns this computer into the signature station of the lawyer who asks for it. The request passes
 * the checks of mode, server address, port and token brand, then those of the token itself and of
 * the card, which are awaited. After the last wait nothing suspends, so the settings that were
 * checked are the ones that get changed.
 */
#include "KovenarImza/Istasyon/IstasyonAcilisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Istasyon/SahipDenetimi.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarTemel/Metin/SayiOkuma.h"

namespace kovenar::imza {

namespace {

void istemciOlmamali(const OrtakAyar& ayar)
{
    if (ayar.istemciMi())
        throw KovenarHatasi(u"ORTAK_MOD"_s,
                            u"Bu bilgisayar başka bir istasyona bağlı. Önce istasyondan ayrılın."_s, 409);
}

qint64 portSec(const JSONDegeri& istenen, const OrtakAyar& ayar)
{
    // A number, or a number written as text, is taken; what is missing, unreadable or below 1
    // falls back to the present station's port, then to the default. So 7400 stays 7400, -5
    // becomes the fallback and 80 is refused.
    qint64 port = istenen.tamsayiDegeri().value_or(katiTamsayi(metinYaDaBos(istenen)).value_or(0));
    if (port < 1)
        port = ayar.istasyon ? ayar.istasyon->port : ortakVarsayilanPort;
    // 7373 and 7700 are the local APIs' ports.
    if (port < 1024 || port > 65'535 || port == 7373 || port == 7700)
        throw KovenarHatasi(u"ORTAK_PORT"_s, u"Port 1024–65535 arasında olmalı."_s, 400);
    return port;
}

void markayiDenetle(const OrtakSunucu& sunucu, const QString& belirtec, const QString& api)
{
    // The token is still unverified here, so its tid can lead to a refusal but to nothing else.
    // Where it names no brand, belirteciDogrula decides.
    const auto marka =
        OrtakSunucu::buroMarkasi(metinYaDaBos(YetkiBelirteci::yukuOku(belirtec).value_or(nullptr)[u"tid"]));
    if (marka && *marka != sunucu.marka(api))
        throw KovenarHatasi(u"ORTAK_API"_s,
                            u"Belirteç bu sunucuya ait değil. İstasyonu belirteci veren panelden açın."_s,
                            400);
}

OrtakIstasyonAyari sahibinIstasyonu(const IstasyonOrtami& ortam, const YetkiBelirteci::Yuk& yuk,
                                    const QString& ad)
{
    const auto eski = ortam.kaynak.ayar().istasyon;
    // Office and user must both match. Otherwise a blank record is taken, without the identifier,
    // paired computers and card holder of the former station.
    const bool ayniSahip =
        eski && OrtakSunucu::ayniBuroMu(eski->tenantId, yuk.tid) && eski->sahipId == yuk.uid;
    OrtakIstasyonAyari istasyon = ayniSahip ? *eski : OrtakIstasyonAyari();
    if (istasyon.id.isEmpty())
        istasyon.id = ortam.b.uuid();
    if (!ad.isEmpty() || istasyon.ad.isEmpty())
        istasyon.ad = ad.isEmpty() ? ortam.b.makineAdi : ad;
    istasyon.tenantId = yuk.tid;
    istasyon.sahipId = yuk.uid;
    istasyon.sahipAd = OrtakMetin::temizle(yuk.ad, 80);
    istasyon.sahibiniBekler.reset();
    // Reopening by the same owner keeps the first date; the log reader judges lines of unknown
    // owner by it.
    if (!istasyon.acildi)
        istasyon.acildi = isoZamanYaz(ortam.simdi());
    return istasyon;
}

} // namespace

Gorev<OrtakIstasyonAyari> istasyonuKur(const IstasyonOrtami& ortam, YetkiDenetimi& yetki, JSONDegeri govde)
{
    istemciOlmamali(ortam.kaynak.ayar());
    const QString api = sonEgikCizgileriSil(metinYaDaBos(govde[u"api"]));
    if (!ortam.b.sunucu.izinli(api))
        throw KovenarHatasi(u"ORTAK_API"_s, u"Sunucu adresi tanınmıyor."_s, 400);
    const qint64 port = portSec(govde[u"port"], ortam.kaynak.ayar());
    const QString belirtec = metinYaDaBos(govde[u"belirtec"]);
    markayiDenetle(ortam.b.sunucu, belirtec, api);
    const YetkiBelirteci::Yuk yuk = co_await yetki.belirteciDogrula(belirtec, api);
    if (!yuk.yetki.contains(u"sahip") || yuk.uid != yuk.sahip)
        throw KovenarHatasi(u"ORTAK_YETKI"_s,
                            u"İstasyonu yalnız kart sahibi avukat kendi hesabıyla açabilir."_s, 403);
    // This first record just supplies the card holder already known for this owner. It is built
    // anew below, because the settings may change during the wait.
    const Sahip sahip = co_await SahipDenetimi::acilista(ortam, sahibinIstasyonu(ortam, yuk, {}).kartTc);
    // Asked again, as this computer may have joined another station during the waits.
    istemciOlmamali(ortam.kaynak.ayar());

    OrtakIstasyonAyari istasyon =
        sahibinIstasyonu(ortam, yuk, OrtakMetin::temizle(govde[u"ad"].metinDegeri(), 60));
    istasyon.kartTc = sahip;
    istasyon.port = port;
    istasyon.api = api;
    ortam.kaynak.degistir([&](OrtakAyar& ayar) {
        // Must come before ayar.istasyon is replaced, as it compares with the old address. On a
        // change the keys kept for the new address move in and the other spare ones are dropped.
        if (!ayar.istasyon || ayar.istasyon->api != api)
            ayar.anahtarlar = std::exchange(ayar.ekAnahtarlar, {}).value(api);
        ayar.mod = OrtakMod::istasyon;
        ayar.istasyon = istasyon;
        ayar.istemci.reset();
    });
    co_return istasyon;
}

} // namespace kovenar::imza
