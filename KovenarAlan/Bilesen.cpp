/*
 * Translates component states for the two places that need them: names for the user and JSON for
 * other readers. The detailed states of the portal session and of the relay are folded into the
 * one coarse `BaglantiDurumu` that all components share. Both foldings treat "was never started"
 * as `kapali` and "should work but does not" as `kopuk`.
 */
#include "KovenarAlan/Bilesen.h"

namespace kovenar {

QString bilesenAdi(Bilesen bilesen)
{
    switch (bilesen) {
    case Bilesen::hesap:
        return u"Kovenar hesabı"_s;
    case Bilesen::rele:
        return u"Uzaktan erişim"_s;
    case Bilesen::uyapAvukat:
        return u"UYAP Avukat Portalı"_s;
    case Bilesen::eimza:
        return u"e-İmza kartı"_s;
    case Bilesen::uets:
        return u"UETS"_s;
    case Bilesen::uyapVatandas:
        return u"UYAP Vatandaş"_s;
    case Bilesen::asistanlar:
        return u"Asistanlar"_s;
    case Bilesen::esitleme:
        return u"Eşitleme"_s;
    }
    // Reached only by a value outside the enum; the switch has a case for each component.
    return {};
}

JSONDegeri BilesenDurumu::jsonDegeri() const
{
    return JSONDegeri::Nesne{{u"durum"_s, hamDeger(durum)},
                             {u"ayrinti"_s, JSONDegeri::metinYaDaNull(ayrinti)},
                             {u"degisim"_s, JSONDegeri::msYaDaNull(degisim)}};
}

BaglantiDurumu baglantiDurumu(UyapOturumDurumu durum)
{
    switch (durum) {
    case UyapOturumDurumu::baglaniyor:
        return BaglantiDurumu::baglaniyor;
    case UyapOturumDurumu::bagli:
        return BaglantiDurumu::bagli;
    // An expired session counts as a loss, while `bagliDegil` falls through to `kapali`.
    case UyapOturumDurumu::suresiDoldu:
        return BaglantiDurumu::kopuk;
    case UyapOturumDurumu::bagliDegil:
        break;
    }
    return BaglantiDurumu::kapali;
}

BaglantiDurumu baglantiDurumu(ReleDurumu durum)
{
    switch (durum) {
    case ReleDurumu::baglaniyor:
        return BaglantiDurumu::baglaniyor;
    case ReleDurumu::bagli:
        return BaglantiDurumu::bagli;
    // Waiting, refused and closed all mean that the relay is not reachable, so they look alike
    // here. Whoever needs the difference must read `ReleDurumOzeti`, which keeps the exact state
    // and its reason.
    case ReleDurumu::bekliyor:
    case ReleDurumu::reddedildi:
    case ReleDurumu::kapatildi:
        return BaglantiDurumu::kopuk;
    case ReleDurumu::kapali:
    // Without a token there is nothing to connect with, so this counts as switched off and not as
    // a dropped connection.
    case ReleDurumu::belirtecYok:
        break;
    }
    return BaglantiDurumu::kapali;
}

JSONDegeri ReleDurumOzeti::jsonDegeri() const
{
    return JSONDegeri::Nesne{{u"acik"_s, acik},
                             {u"durum"_s, hamDeger(durum)},
                             {u"neden"_s, JSONDegeri::metinYaDaNull(neden)},
                             {u"sunucu"_s, JSONDegeri::metinYaDaNull(sunucu)},
                             {u"belirtecVar"_s, belirtecVar},
                             {u"aktifIstek"_s, aktifIstek},
                             {u"sonBaglanti"_s, JSONDegeri::msYaDaNull(sonBaglanti)},
                             {u"sonrakiDeneme"_s, JSONDegeri::msYaDaNull(sonrakiDeneme)}};
}

} // namespace kovenar
