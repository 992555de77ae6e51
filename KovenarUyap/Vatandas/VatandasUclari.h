#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <array>

// Every path and member name that is assumed of the citizen portal. Paths lie under the origin's "/api";
// "%1" and "%2" stand for identifiers.
namespace kovenar::uyap::VatandasUclari {

inline const QString ben = u"/kullanici"_s;                 // GET → {tcKimlikNo}, or 401
inline const QString cikis = u"/cikis"_s;                   // POST
inline const QString dosyalar = u"/dosyalar"_s;             // GET → {dosyaListesi}
inline const QString evraklar = u"/dosyalar/%1/evraklar"_s; // GET → {evrakListesi}
inline const QString evrak = u"/dosyalar/%1/evraklar/%2"_s; // GET → the bytes

inline const QString tcKimlikNo = u"tcKimlikNo"_s;
inline const QString dosyaListesi = u"dosyalar"_s;
inline const QString evrakListesi = u"evraklar"_s;

// A row's members: our name, and the portal's. A row without the first is dropped.
using Uye = std::pair<QStringView, QStringView>;
inline constexpr std::array<Uye, 7> dosyaUyeleri{{{u"dosyaId", u"dosyaId"},
                                                  {u"tur", u"tur"},
                                                  {u"esasNo", u"esasNo"},
                                                  {u"birimAdi", u"birimAdi"},
                                                  {u"rol", u"rol"},
                                                  {u"durum", u"durum"},
                                                  {u"dosyaTuru", u"dosyaTuru"}}};
inline constexpr std::array<Uye, 4> evrakUyeleri{
    {{u"evrakId", u"evrakId"}, {u"ad", u"ad"}, {u"tur", u"tur"}, {u"tarih", u"tarih"}}};

} // namespace kovenar::uyap::VatandasUclari
