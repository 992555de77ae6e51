/*
 * Builds the errors of the station and its client, each from a code, a Turkish message and a
 * number in the manner of HTTP statuses. The functions return the error and leave the throwing to
 * the caller. A few add a detail, as the text "true" and not a boolean, that tells what became of
 * the work.
 */
#include "KovenarImza/Kanal/OrtakHatalari.h"

namespace kovenar::imza::OrtakHatalari {

KovenarHatasi zarf()
{
    return {u"ORTAK_ZARF"_s, u"Geçersiz istek."_s, 400};
}

KovenarHatasi buyuk()
{
    return {u"ORTAK_BUYUK"_s, u"İstek çok büyük."_s, 413};
}

KovenarHatasi beklenmedik()
{
    return {u"ORTAK_HATA"_s, u"İstasyonda beklenmedik bir hata oluştu."_s, 500};
}

KovenarHatasi eslesmemis()
{
    return {u"ORTAK_ESLESME_GECERSIZ"_s,
            u"Bu bilgisayar istasyonla eşleşmemiş ya da eşleştirmesi kaldırılmış."_s, 403};
}

KovenarHatasi kapali()
{
    return {u"ORTAK_KAPALI"_s, u"Ortak e-imza istasyonu kapalı."_s, 503};
}

// Shares its code with kapali and kapatildi but gives 409 where they give 503, so a test on the
// code alone catches all three.
KovenarHatasi acilmamis()
{
    return {u"ORTAK_KAPALI"_s, u"Önce ortak e-imza istasyonunu açın."_s, 409};
}

KovenarHatasi kapatildi()
{
    return {u"ORTAK_KAPALI"_s, u"İstasyon kapatıldı; işlem yapılmadı."_s, 503};
}

KovenarHatasi bulutYok()
{
    return {u"ORTAK_BULUT_YOK"_s, u"İstasyon bulut üzerinden erişime kapalı."_s, 404};
}

KovenarHatasi siraDolu()
{
    return {u"ORTAK_SIRA_DOLU"_s, u"İmza sırası dolu. Biraz sonra tekrar deneyin."_s, 503};
}

// The message promises that the work did not begin, so this fits only a job that has not been
// started.
KovenarHatasi siraSuresi()
{
    return {u"ORTAK_SIRA_SURE"_s, u"İmza sırası çok uzun sürdü; işlem BAŞLAMADI. Tekrar deneyebilirsiniz."_s,
            503};
}

KovenarHatasi siradanCikarildi()
{
    return {u"ORTAK_IPTAL"_s, u"İmza isteği sıradan çıkarıldı; işlem yapılmadı."_s, 409};
}

// The gonderilmedi detail, which oturumYok carries too, sets this apart from belirsiz, where the
// work may have been done.
KovenarHatasi baskaKisi()
{
    return {u"ORTAK_BASKA_KISI"_s,
            u"İstasyondaki kart ya da UYAP oturumu şu an kart sahibinin değil; işlem yapılmadı. Kart sahibi "
            u"avukat istasyonda kendi kartını takıp UYAP'a bağlanmalı."_s,
            403,
            {{u"gonderilmedi"_s, u"true"_s}}};
}

KovenarHatasi oturumYok()
{
    return {u"OTURUM_YOK"_s,
            u"İstasyonda kart sahibinin UYAP oturumu yok. Kart sahibi avukat istasyonda UYAP'a bağlanmalı."_s,
            409,
            {{u"gonderilmedi"_s, u"true"_s}}};
}

KovenarHatasi kartYok()
{
    return {u"ORTAK_KART_YOK"_s,
            u"E-imza kartınız okunamadı. İstasyonu açmak için bu bilgisayara yalnız kendi kartınızı takın."_s,
            409};
}

KovenarHatasi saatUyusmuyor()
{
    return {u"ORTAK_SAAT"_s, u"İstek zamanı uyuşmuyor; yeniden deneyin."_s, 409};
}

KovenarHatasi tekrar()
{
    return {u"ORTAK_TEKRAR"_s, u"İstek daha önce alındı."_s, 409};
}

// The caller supplies the wording; the code and the detail stay the same, so a receiver can test
// for them.
KovenarHatasi belirsiz(const QString& ileti)
{
    return {u"BELIRSIZ"_s, ileti, 500, {{u"belirsiz"_s, u"true"_s}}};
}

} // namespace kovenar::imza::OrtakHatalari
