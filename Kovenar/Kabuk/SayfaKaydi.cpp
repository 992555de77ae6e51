/*
 * Maps each registered page to the function that builds its widget; a page without an entry gets a
 * message instead of a screen.
 */
#include "Kovenar/Kabuk/SayfaKaydi.h"

#include "Kovenar/Kit/Kutular.h"

#include <map>

namespace kovenar::arayuz {

namespace {

std::map<Sayfa, SayfaKaydi::Fabrika>& kayitlar()
{
    // Entries register during static initialisation, in no fixed order across source files; a
    // local static exists from the first call on.
    static std::map<Sayfa, SayfaKaydi::Fabrika> hepsi;
    return hepsi;
}

} // namespace

SayfaKaydi::SayfaKaydi(Sayfa sayfa, Fabrika fabrika)
{
    kayitlar().try_emplace(sayfa, std::move(fabrika));
}

bool SayfaKaydi::varMi(Sayfa sayfa)
{
    return kayitlar().contains(sayfa);
}

QWidget* SayfaKaydi::olustur(Sayfa sayfa, const ArayuzOrtami& ortam)
{
    if (const auto kayit = kayitlar().find(sayfa); kayit != kayitlar().end())
        return kayit->second(ortam);
    // Reached through a link only.
    const auto& bilgi = sayfaBilgisi(sayfa);
    return ortaMesaj(bilgi.sembol, bilgi.baslik, u"Bu sayfa Kovenar'ın bu sürümünde yok."_s);
}

} // namespace kovenar::arayuz
