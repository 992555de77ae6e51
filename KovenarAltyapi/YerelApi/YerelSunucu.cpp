/*
 * Ties the HTTP server to the handler and turns a failed start into a message for the user. The
 * server keeps references to the handler in its callbacks, so the handler must live longer.
 */
#include "KovenarAltyapi/YerelApi/YerelSunucu.h"

#include "KovenarTemel/Http/YerelKarsiUc.h"

namespace kovenar::altyapi {

namespace {

HTTPSunucuAyari ayar(const YerelApiIsleyicisi& isleyici, int port)
{
    HTTPSunucuAyari a;
    a.port = quint16(port);
    // Other users of the computer reach the port, too.
    a.kabul = [](int soket) { return yerelKarsiUcGuvenilir(soket); };
    // Asked with the head of a request alone, so an oversized body can be judged before it is
    // read.
    a.govdeSiniri = [&isleyici](const HTTPIstegi& istek) { return isleyici.govdeSiniri(istek); };
    return a;
}

} // namespace

YerelSunucu::YerelSunucu(YerelApiIsleyicisi& isleyici, int port)
    : port_(port)
    , sunucu_([&isleyici](HTTPIstegi istek) { return isleyici.isle(std::move(istek)); }, ayar(isleyici, port))
{}

void YerelSunucu::baslat()
{
    try {
        sunucu_.baslat();
    } catch (const DinlemeHatasi& hata) {
        // This case must be asked first: the message below tells the user to close their own
        // second copy, which would not help against another user's program.
        if (hata.portDolu && !yerelPortGuvenilir(quint16(port_)))
            throw KovenarHatasi(
                HataKodlari::portDolu,
                u"Bu bilgisayarın başka bir kullanıcısı %1 numaralı portta program çalıştırıyor; "
                u"web paneli ve asistanlar Kovenar yerine ona bağlanır. O program kapanana "
                u"kadar panele PIN yazmayın, sonra tekrar deneyin."_s.arg(port_),
                503);
        if (hata.portDolu)
            throw KovenarHatasi(
                HataKodlari::portDolu,
                u"Kovenar ya da eski Kovenar Aracı / Tarsimvel Aracı zaten çalışıyor olabilir (port "
                u"%1 kullanımda). İki uygulama aynı anda çalışamaz: açık olanı kapatın ve tekrar "
                u"deneyin."_s.arg(port_),
                503);
        // What remains are failures other than an occupied port.
        throw KovenarHatasi(
            u"PORT_ACILAMADI"_s,
            u"Port %1 açılamadı (erişim engellendi). Güvenlik yazılımı engelliyor olabilir."_s.arg(port_),
            503);
    }
}

} // namespace kovenar::altyapi
