/*
 * Keeps the fixed facts of the pages in one table and answers lookups on it: by page, by the
 * component behind a page, and by the name in a link. It also turns a stored number back into a
 * wizard step.
 */
#include "Kovenar/Model/Sayfa.h"

#include "KovenarAlan/Hesap/HesapKayitlari.h"

namespace kovenar::arayuz {

const SayfaBilgisi& sayfaBilgisi(Sayfa sayfa)
{
    using enum SayfaGrubu;
    using namespace HesapOzellikleri;
    using B = Bilesen;
    // The position is the key: rows must stand in the order of Sayfa, so Sayfa::takvim, value 1,
    // takes the second row. Swapped rows still compile, and a missing one leaves an empty entry at
    // the end. SayfaGrubu and HesapOzellikleri both have a `uyap`, hence the full names.
    static const std::array<SayfaBilgisi, enumSayisi<Sayfa>()> bilgiler{{
        {u"Durum"_s, u"square.grid.2x2"_s, ust, u"durum"_s, {}, {}, false},
        {u"Takvim"_s, u"calendar"_s, calisma, u"takvim"_s, B::esitleme, {}, true},
        {u"Onay kutusu"_s, u"tray"_s, calisma, u"onay"_s, {}, {}, true},
        {u"UDF Editörü"_s, u"doc.richtext"_s, calisma, u"editor"_s, {}, {}, false},
        {u"İçtihat"_s, u"scale.3d"_s, kaynaklar, u"ictihat"_s, {}, {}, true},
        {u"Mevzuat"_s, u"book.closed"_s, kaynaklar, u"mevzuat"_s, {}, {}, true},
        {u"UYAP"_s,
         u"building.columns"_s,
         SayfaGrubu::uyap,
         u"uyap"_s,
         B::uyapAvukat,
         {HesapOzellikleri::uyap},
         false},
        {u"e-İmza"_s,
         u"signature"_s,
         SayfaGrubu::uyap,
         u"eimza"_s,
         B::eimza,
         {HesapOzellikleri::uyap},
         false},
        {u"e-Tebligat"_s, u"envelope.open"_s, SayfaGrubu::uyap, u"tebligat"_s, B::uets, {arac}, true},
        {u"Dosyalarım"_s,
         u"folder"_s,
         SayfaGrubu::uyap,
         u"dosyalarim"_s,
         B::uyapAvukat,
         {vatandas, HesapOzellikleri::uyap},
         true},
        {u"Ortak e-İmza"_s,
         u"person.2.badge.key"_s,
         SayfaGrubu::uyap,
         u"ortak-imza"_s,
         {},
         {HesapOzellikleri::uyap},
         true},
        {u"Asistanlar"_s,
         u"bubble.left.and.text.bubble.right"_s,
         alt,
         u"asistanlar"_s,
         B::asistanlar,
         {},
         false},
        {u"Hesabım"_s, u"person.crop.circle"_s, alt, u"hesabim"_s, B::hesap, {}, true},
        {u"Ayarlar"_s, u"gearshape"_s, alt, u"ayarlar"_s, {}, {}, false},
    }};
    return bilgiler[size_t(sayfa)];
}

std::optional<Bilesen> sayfaBileseni(Sayfa sayfa, bool vatandas)
{
    // The table holds the lawyer's component for this page; an account with the citizen's portal
    // gets that portal's state instead.
    if (sayfa == Sayfa::dosyalarim && vatandas)
        return Bilesen::uyapVatandas;
    return sayfaBilgisi(sayfa).bilesen;
}

std::optional<Sayfa> baglantidanSayfa(QStringView baglantiAdi)
{
    // Link names are their own column, not the enum's names: "onay" opens onayKutusu, while
    // "onayKutusu" finds nothing.
    for (const Sayfa sayfa : butunDegerler<Sayfa>()) {
        if (baglantiAdi == sayfaBilgisi(sayfa).baglantiAdi)
            return sayfa;
    }
    return std::nullopt;
}

std::optional<SihirbazAdimi> sihirbazAdimi(qint64 sayi)
{
    // Checked before the cast, as a stored number can be anything: 3 gives vatandas, 0 and 6 give
    // nothing. This relies on the steps being numbered without gaps.
    if (sayi < qint64(SihirbazAdimi::giris) || sayi > qint64(SihirbazAdimi::hazir))
        return std::nullopt;
    return SihirbazAdimi(sayi);
}

} // namespace kovenar::arayuz
