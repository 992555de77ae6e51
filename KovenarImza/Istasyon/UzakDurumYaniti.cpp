#include "KovenarImza/Istasyon/UzakDurumYaniti.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Istasyon/SahipDenetimi.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"

namespace kovenar::imza {

namespace {

constexpr qint64 kartBilgisiOmruMs = 600'000;

} // namespace

Gorev<JsonDeger> UzakDurumYaniti::al(bool kimlikle)
{
    const JsonDeger oturum = co_await uyap(kimlikle);
    const JSONDegeri pin = co_await ortam_.icOku(u"/esign/pin/status"_s);
    const JsonDeger esign = co_await kart();
    const auto istasyon = ortam_.kaynak.ayar().istasyon;
    co_return JsonDeger::Nesne{
        {u"ok"_s, true},
        {u"istasyonId"_s, istasyon ? JsonDeger(istasyon->id) : JsonDeger()},
        {u"istasyonAd"_s, istasyon ? JsonDeger(istasyon->ad) : JsonDeger()},
        {u"sahipAd"_s, istasyon ? JsonDeger::metinYaDaNull(istasyon->sahipAd) : JsonDeger()},
        {u"surum"_s, ortam_.b.surum},
        {u"zaman"_s, ortam_.simdi()},
        {u"uyap"_s, oturum},
        {u"esign"_s, esign},
        {u"pin"_s,
         JsonDeger::Nesne{{u"var"_s, pin[u"var"].jsDogru()}, {u"koruma"_s, JsonDeger::coz(pin[u"koruma"])}}},
        {u"sira"_s, sira_.uzunluk()}};
}

Gorev<JsonDeger> UzakDurumYaniti::uyap(bool kimlikle)
{
    const JSONDegeri oturum = co_await ortam_.uyapOturumu();
    QString durum = metinYaDaBos(oturum[u"status"]);
    JsonDeger hata = JsonDeger::coz(oturum[u"hata"]);
    Sahip tc;
    if (durum == "CONNECTED"_L1 &&
        co_await SahipDenetimi::portalSahibinin(ortam_, UcSinifi::yazma) == false) {
        durum.clear();
        hata = OrtakHatalari::baskaKisi().ileti;
    } else if (durum == "CONNECTED"_L1) {
        const PortalOturumBilgisi bilgi = ortam_.b.uyapOturumu();
        tc = bilgi.sahip;
        if (std::exchange(sonGiris_, bilgi.no) != bilgi.no)
            girisZamani_ = ortam_.simdi();
    }
    co_return JsonDeger::Nesne{{u"status"_s, durum.isEmpty() ? u"DISCONNECTED"_s : durum},
                               {u"tc"_s, JsonDeger::metinYaDaNull(kimlikle ? tc : std::nullopt)},
                               {u"kisi"_s, tc ? JsonDeger(girisZamani_) : JsonDeger()},
                               {u"hata"_s, hata},
                               {u"adres"_s, JsonDeger::coz(oturum[u"adres"])},
                               {u"oturumTuru"_s, JsonDeger::coz(oturum[u"oturumTuru"])}};
}

Gorev<JsonDeger> UzakDurumYaniti::kart()
{
    const JSONDegeri surucu = co_await ortam_.icOku(u"/esign/detect"_s);
    co_await kartaBak();
    const bool hazir = !kart_.no.isEmpty() && !kart_.baskasinin;
    co_return JsonDeger::Nesne{{u"ready"_s, hazir},
                               {u"driver"_s, JsonDeger::coz(surucu[u"driver"])},
                               {u"sahip"_s, hazir ? JsonDeger::metinYaDaNull(kart_.sahip) : JsonDeger()}};
}

// Reading a certificate takes the card's time, so that is done seldom.
Gorev<void> UzakDurumYaniti::kartaBak()
{
    // While it signs, it is still the card that it was.
    Kart yeni{(co_await ortam_.b.takiliKart()).value_or(kart_.no),
              ortam_.acikIstasyon().value_or(OrtakIstasyonAyari()).kartTc, ortam_.simdi()};
    if (yeni.no == kart_.no && yeni.istasyonun == kart_.istasyonun &&
        yeni.okundu - kart_.okundu < kartBilgisiOmruMs)
        co_return;
    if (!yeni.no.isEmpty()) {
        yeni.baskasinin = co_await SahipDenetimi::kartBaskasinin(ortam_);
        yeni.sahip = co_await ortam_.b.kartSahibi();
    }
    kart_ = yeni;
}

} // namespace kovenar::imza
