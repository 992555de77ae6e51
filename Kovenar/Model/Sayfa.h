#pragma once

#include "KovenarAlan/Bilesen.h"

#include <QSet>

namespace kovenar::arayuz {

// The pages of the main window, in the order of every list of them.
enum class Sayfa {
    durum,
    takvim,
    onayKutusu,
    udfEditoru,
    ictihat,
    mevzuat,
    uyap,
    eimza,
    tebligatlar,
    dosyalarim,
    ortakImza,
    asistanlar,
    hesabim,
    ayarlar,
};

// The sidebar's groups, from top to bottom.
enum class SayfaGrubu { ust, calisma, kaynaklar, uyap, alt };

struct SayfaBilgisi
{
    QString baslik;
    QString sembol;
    SayfaGrubu grup = SayfaGrubu::ust;
    QString baglantiAdi;            // in the program's own links
    std::optional<Bilesen> bilesen; // its state stands on the sidebar
    QSet<QString> ozellikler;       // the account needs one of them; empty: for everyone
    bool girisGerekli = false;      // the sign-in screen takes its place until somebody has signed in
};
const SayfaBilgisi& sayfaBilgisi(Sayfa sayfa);
// `vatandas`: the account has the citizen's portal.
std::optional<Bilesen> sayfaBileseni(Sayfa sayfa, bool vatandas);
// Exactly the name of a link, letter case included.
std::optional<Sayfa> baglantidanSayfa(QStringView baglantiAdi);

// The steps of the set-up wizard; the numbers are stored.
enum class SihirbazAdimi { giris = 1, uyap, vatandas, yapayZeka, hazir };
std::optional<SihirbazAdimi> sihirbazAdimi(qint64 sayi);

} // namespace kovenar::arayuz

namespace kovenar {

template <>
inline constexpr auto enumAdlari<arayuz::Sayfa> =
    adlar(u"durum", u"takvim", u"onayKutusu", u"udfEditoru", u"ictihat", u"mevzuat", u"uyap", u"eimza",
          u"tebligatlar", u"dosyalarim", u"ortakImza", u"asistanlar", u"hesabim", u"ayarlar");
template <>
inline constexpr auto enumAdlari<arayuz::SayfaGrubu> =
    adlar(u"ust", u"calisma", u"kaynaklar", u"uyap", u"alt");

} // namespace kovenar
