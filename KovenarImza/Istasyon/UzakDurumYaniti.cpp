#include "KovenarImza/Istasyon/UzakDurumYaniti.h"

#include "KovenarAlan/Json/JSONOkuma.h"

namespace kovenar::imza {

namespace {

constexpr qint64 kartSahibiOmruMs = 600'000;

} // namespace

Gorev<JsonDeger> UzakDurumYaniti::al()
{
    const JsonDeger oturum = co_await uyap();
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

Gorev<JsonDeger> UzakDurumYaniti::uyap() const
{
    const JSONDegeri oturum = co_await ortam_.uyapOturumu();
    const QString durum = metinYaDaBos(oturum[u"status"]);
    std::optional<QString> tc;
    if (durum == "CONNECTED"_L1 && ortam_.b.uyapTc)
        tc = co_await ortam_.b.uyapTc();
    co_return JsonDeger::Nesne{{u"status"_s, durum.isEmpty() ? u"DISCONNECTED"_s : durum},
                               {u"tc"_s, JsonDeger::metinYaDaNull(tc)},
                               {u"hata"_s, JsonDeger::coz(oturum[u"hata"])},
                               {u"adres"_s, JsonDeger::coz(oturum[u"adres"])},
                               {u"oturumTuru"_s, JsonDeger::coz(oturum[u"oturumTuru"])}};
}

Gorev<JsonDeger> UzakDurumYaniti::kart()
{
    const JSONDegeri bulunan = co_await ortam_.icOku(u"/esign/detect"_s);
    const bool hazir = bulunan[u"ok"].jsDogru();
    std::optional<QString> sahip;
    if (hazir)
        sahip = co_await kartSahibiAdi();
    else
        kartSahibiZamani_.reset(); // the next card may be someone else's
    co_return JsonDeger::Nesne{{u"ready"_s, hazir},
                               {u"driver"_s, JsonDeger::coz(bulunan[u"driver"])},
                               {u"sahip"_s, JsonDeger::metinYaDaNull(sahip)}};
}

Gorev<std::optional<QString>> UzakDurumYaniti::kartSahibiAdi()
{
    if (ortam_.b.kartSahibi &&
        (!kartSahibiZamani_ || ortam_.simdi() - *kartSahibiZamani_ >= kartSahibiOmruMs)) {
        kartSahibi_ = co_await ortam_.b.kartSahibi();
        kartSahibiZamani_ = ortam_.simdi();
    }
    co_return kartSahibi_;
}

} // namespace kovenar::imza
