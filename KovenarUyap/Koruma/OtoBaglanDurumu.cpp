#include "KovenarUyap/Koruma/OtoBaglanDurumu.h"

#include <algorithm>
#include <array>

namespace kovenar::uyap {

namespace {

constexpr qint64 dakika = 60'000;
constexpr qint64 gun = 24 * 60 * dakika;
// Ends the game in which two computers keep throwing each other out.
constexpr qsizetype gunlukDeneme = 10;
// Minutes after the first failure in a row, the second, and so on.
constexpr std::array<qint64, 4> beklemeler{5, 15, 60, 240};

UyapJSON zaman(qint64 ms)
{
    return ms ? UyapJSON(ms) : UyapJSON();
}

} // namespace

bool OtoBaglanDurumu::saateUy(qint64 simdi)
{
    const Kayit onceki = d;
    d.sonrakiDeneme = std::min(d.sonrakiDeneme, simdi + beklemeler.back() * dakika);
    for (qint64& an : d.denemeler)
        an = std::min(an, simdi);
    return d != onceki;
}

bool OtoBaglanDurumu::bekliyor(qint64 simdi) const
{
    const auto yeni = std::count_if(d.denemeler.begin(), d.denemeler.end(),
                                    [simdi](qint64 an) { return simdi - an < gun; });
    return simdi < d.sonrakiDeneme || yeni >= gunlukDeneme;
}

void OtoBaglanDurumu::denemeBasladi(qint64 simdi)
{
    d.denemeler.removeIf([simdi](qint64 an) { return simdi - an >= gun; });
    d.denemeler.append(simdi);
    d.sonDeneme = simdi;
}

void OtoBaglanDurumu::basarili(qint64 simdi)
{
    d.ardisikHata = 0;
    d.sonHataKodu.reset();
    d.sonrakiDeneme = simdi + 5 * dakika;
}

void OtoBaglanDurumu::basarisiz(const UyapHatasi& hata, qint64 simdi)
{
    // A colleague's card is in, and was left alone: hers may be back at any time.
    if (hata.ekler[u"sebep"] == UyapJSON(u"BASKA_KART"_s)) {
        d.denemeler.removeOne(d.sonDeneme);
        d.sonrakiDeneme = simdi + beklemeler[1] * dakika;
        return;
    }
    const auto sira = std::clamp<qint64>(d.ardisikHata, 0, beklemeler.size() - 1);
    ++d.ardisikHata;
    d.sonHataKodu = hata.kod;
    d.sonHataZamani = simdi;
    d.sonrakiDeneme = simdi + beklemeler[std::size_t(sira)] * dakika;
}

UyapJSON OtoBaglanDurumu::durumJSON(qint64 simdi) const
{
    UyapJSON engel = UyapJSON::metinYaDaNull(yerelEngel);
    if (d.elleKesildi)
        engel = u"ELLE_KESILDI"_s;
    else if (bekliyor(simdi))
        engel = u"BEKLEME"_s;
    return UyapJSON::Nesne{{u"elleKesildi"_s, d.elleKesildi},
                           {u"ardisikHata"_s, d.ardisikHata},
                           {u"sonDeneme"_s, zaman(d.sonDeneme)},
                           {u"sonrakiDeneme"_s, zaman(d.sonrakiDeneme)},
                           {u"sonHataZamani"_s, zaman(d.sonHataZamani)},
                           {u"sonHataKodu"_s, UyapJSON::metinYaDaNull(d.sonHataKodu)},
                           {u"engel"_s, engel}};
}

} // namespace kovenar::uyap
