#pragma once

#include "KovenarUyap/UyapHatasi.h"

// The errors of the lawyer-portal client that more than one of its operations throws or tests.
namespace kovenar::uyap::UyapHatalari {

inline const QString zamanAsimiMesaji =
    u"UYAP yanıt vermedi (zaman aşımı). UYAP yoğun olabilir — birazdan tekrar deneyin."_s;
inline const QString ulasilamadiMesaji =
    u"UYAP sunucusuna ulaşılamadı. Bağlantınızı kontrol edip tekrar deneyin."_s;

inline UyapHatasi girisSayfasiYok()
{
    return UyapHatasi(u"UYAP_ULASILAMADI"_s, u"UYAP giriş sayfasına ulaşılamadı."_s);
}

// Nothing was sent.
inline UyapHatasi oturumYok()
{
    return UyapHatasi(u"OTURUM_YOK"_s, u"UYAP oturumu yok. Önce /uyap/connect."_s);
}
inline UyapHatasi oturumDegisti()
{
    return UyapHatasi(u"OTURUM_DEGISTI"_s,
                      u"UYAP'a bu arada yeniden giriş yapıldı. Dosyayı yeniden bulup tekrar deneyin."_s);
}
inline UyapHatasi istemciAyrildi()
{
    return UyapHatasi(
        HataKodlari::istemciAyrildi,
        u"İstek UYAP'a gönderilmedi: panel bu isteği beklemeyi bıraktı (zaman aşımı ya da sayfa kapandı). İşlem yapılmadı."_s);
}
inline UyapHatasi mcpYazmaYasak()
{
    return UyapHatasi(HataKodlari::mcpYazmaYasak,
                      u"Bu işlem yapay zekâ bağlantısından yapılamaz (yalnız okuma)."_s);
}

inline UyapHatasi oturumBitti()
{
    return UyapHatasi(u"EXPIRED"_s, u"UYAP oturumu sona erdi."_s);
}

} // namespace kovenar::uyap::UyapHatalari
