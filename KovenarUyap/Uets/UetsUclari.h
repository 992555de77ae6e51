#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <array>

// Every path and member name that is assumed of UETS. Paths lie under the origin's "/api"; "%1" and "%2"
// stand for identifiers.
namespace kovenar::uyap::UetsUclari {

inline const QString belirtecCerezi = u"uets-token"_s;

inline const QString ben = u"/me"_s;                        // GET → {tcKimlikNo}, or 401
inline const QString sinama = u"/login/challenge"_s;        // POST {tcKimlikNo} → {sinama}
inline const QString imzaliGiris = u"/login/esign"_s;       // POST {tcKimlikNo, imza}; sets the cookie
inline const QString cikis = u"/logout"_s;                  // POST
inline const QString klasorler = u"/folders"_s;             // GET
inline const QString mesajlar = u"/messages"_s;             // GET ?filter → {ogeler, toplam, okunmamis}
inline const QString okunmamis = u"/messages/unread"_s;     // GET → {okunmamis}
inline const QString ac = u"/messages/%1/open"_s;           // POST → the item with {parcalar}
inline const QString deliller = u"/messages/%1/evidence"_s; // GET → {ogeler}
inline const QString parca = u"/messages/%1/parts/%2"_s;    // GET → the bytes

namespace Uye {
inline const QString tcKimlikNo = u"tcKimlikNo"_s;
inline const QString sinama = u"challenge"_s; // Base64
inline const QString imza = u"signature"_s;   // Base64 of the CMS with its content inside
inline const QString ogeler = u"items"_s;
inline const QString toplam = u"total"_s;
inline const QString okunmamis = u"unread"_s;
inline const QString parcalar = u"parts"_s;
inline const QString ileti = u"message"_s;
} // namespace Uye

namespace Parca {
inline const QString id = u"id"_s;
inline const QString ad = u"name"_s;
inline const QString boyut = u"size"_s;
inline const QString icerikTuru = u"type"_s;
} // namespace Parca

// Where a list that is an object may keep its items.
inline constexpr std::array<QStringView, 9> listeAdlari{
    u"data", u"items", u"content", u"list", u"liste", u"records", u"result", u"results", u"messages"};

// Of an inbox item and of an evidence event: the first that is present counts.
using Adlar = std::array<QStringView, 2>;
namespace Oge {
inline constexpr Adlar id{u"id", u"messageId"};
inline constexpr Adlar konu{u"subject", u"konu"};
inline constexpr Adlar gonderen{u"sender", u"gonderen"};
inline constexpr Adlar barkod{u"barcode", u"barkod"};
inline constexpr Adlar gonderim{u"inserttime", u"gonderim"};
inline constexpr Adlar okunma{u"readtime", u"okunma"};
inline constexpr Adlar durum{u"status", u"durum"};
} // namespace Oge
namespace Delil {
inline constexpr Adlar olay{u"event", u"olay"};
inline constexpr Adlar zaman{u"time", u"zaman"};
} // namespace Delil

// The list's filter: which folder, how many, and the order.
namespace Suzgec {
inline const QString klasor = u"folderId"_s;
inline constexpr qint64 gelenKutusu = 1;
inline const QString adet = u"count"_s;
inline const std::pair siraUyesi{u"sort"_s, u"inserttime"_s};
inline const std::pair enYeniOnce{u"order"_s, u"desc"_s};
} // namespace Suzgec

} // namespace kovenar::uyap::UetsUclari
