#pragma once

#include "KovenarAlan/Hesap/GirisKayitlari.h"
#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar::arayuz {

// How Apple and Google know this program. They issue the identifiers to whoever packages it; a provider
// without one is not offered.
struct SaglayiciAyarlari
{
    QString googleIstemciKimligi;
    // Belongs to the identifier of a desktop program. Google counts it as public.
    QString googleIstemciSirri;
    QString googleYetkiAdresi = u"https://accounts.google.com/o/oauth2/v2/auth"_s;
    QString googleJetonAdresi = u"https://oauth2.googleapis.com/token"_s;

    QString appleHizmetKimligi;
    // The registered web page that brings Apple's answer back to this computer.
    QString appleDonusAdresi;
    QString appleYetkiAdresi = u"https://appleid.apple.com/auth/authorize"_s;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"googleIstemciKimligi", x.googleIstemciKimligi);
        alan(u"googleIstemciSirri", x.googleIstemciSirri);
        alan(u"googleYetkiAdresi", x.googleYetkiAdresi);
        alan(u"googleJetonAdresi", x.googleJetonAdresi);
        alan(u"appleHizmetKimligi", x.appleHizmetKimligi);
        alan(u"appleDonusAdresi", x.appleDonusAdresi);
        alan(u"appleYetkiAdresi", x.appleYetkiAdresi);
    }
    static SaglayiciAyarlari coz(const JSONDegeri& deger);
    // From "Kovenar/giris.json" in the user's data folder, else in the system's, else beside the program.
    static SaglayiciAyarlari oku();

    bool acikMi(SosyalGirdi::Saglayici saglayici) const;

    bool operator==(const SaglayiciAyarlari&) const = default;
};

} // namespace kovenar::arayuz
