/*
 * Turns the state of the signing application and the error code of a failed connection into
 * guidance boxes for the session screen.
 */
#include "Kovenar/Sayfalar/Uyap/UyapYonergeleri.h"

#include "Kovenar/Kit/Parca/Kutular.h"

namespace kovenar::arayuz {

QWidget* adaletEimzaYonergesi()
{
    return yonergeKutusu(YonergeKutusu::Ton::uyari, u"Adalet E-İmza uygulaması kapalı"_s,
                         u"UYAP'a e-imzayla giriş bu uygulama üzerinden yapılır."_s,
                         {u"Adalet E-İmza uygulamasını açın."_s,
                          u"Kurulu değilse UYAP'ın e-imza sayfasından indirip kurun."_s,
                          u"Ardından yeniden bağlanın."_s});
}

QWidget* uyapHataYonergesi(const KovenarHatasi& hata)
{
    // The error gets the same box as the application's known absence, so the user reads the same
    // steps either way.
    if (hata.kod == HataKodlari::adaletEimzaKapali)
        return adaletEimzaYonergesi();
    if (hata.kod == HataKodlari::pinIptal)
        return nullptr;
    if (hata.kod == HataKodlari::pinZamanAsimi)
        return yonergeKutusu(YonergeKutusu::Ton::uyari, u"PIN zamanında girilmedi"_s,
                             u"Bağlanmayı yeniden deneyin."_s);
    // Any other code falls through to here and shows the error's own message.
    return yonergeKutusu(YonergeKutusu::Ton::hata, u"UYAP'a bağlanılamadı"_s, hata.ileti);
}

} // namespace kovenar::arayuz
