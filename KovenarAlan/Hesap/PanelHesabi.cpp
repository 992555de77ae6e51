/*
 * Reads the panel's account records from JSON and names the sign-in providers. The `coz` functions
 * first demand an object, then leave the members to `hosgoruluOku`, which works from the records'
 * own field lists; user and device pass through `kimlikli` on the way.
 */
#include "KovenarAlan/Hesap/PanelHesabi.h"

namespace kovenar {

// Reads member by member once the value is an object.
template <class X>
static std::optional<X> nesneyse(const JSONDegeri& deger)
{
    if (!deger.nesneDegeri())
        return std::nullopt;
    return hosgoruluOku<X>(deger);
}

// An identifier may arrive as a whole number.
template <class X>
static std::optional<X> kimlikli(const JSONDegeri& deger)
{
    std::optional<X> sonuc = nesneyse<X>(deger);
    // Runs after the ordinary reading and overrides it: an id of 42 becomes the text "42". A value
    // that was no object stays nothing.
    if (const auto sayi = deger[u"id"].tamsayiDegeri(); sonuc && sayi)
        sonuc->id = QString::number(*sayi);
    return sonuc;
}

std::optional<PanelHesapOzeti::Kullanici> PanelHesapOzeti::Kullanici::coz(const JSONDegeri& deger)
{
    return kimlikli<Kullanici>(deger);
}

std::optional<PanelHesapOzeti::Cihaz> PanelHesapOzeti::Cihaz::coz(const JSONDegeri& deger)
{
    return kimlikli<Cihaz>(deger);
}

std::optional<PanelHesapOzeti::Mcp> PanelHesapOzeti::Mcp::coz(const JSONDegeri& deger)
{
    return nesneyse<Mcp>(deger);
}

std::optional<PanelHesapOzeti> PanelHesapOzeti::coz(const JSONDegeri& deger)
{
    if (!deger[u"kullanici"].nesneDegeri())
        return std::nullopt;
    return hosgoruluOku<PanelHesapOzeti>(deger);
}

QString SosyalBaglanti::saglayiciAdi() const
{
    if (saglayici == "apple"_L1)
        return u"Apple"_s;
    if (saglayici == "google"_L1)
        return u"Google"_s;
    // An unknown provider is shown by its raw word, not hidden.
    return saglayici;
}

} // namespace kovenar
