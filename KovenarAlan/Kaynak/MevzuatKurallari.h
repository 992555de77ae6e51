#pragma once

#include "KovenarAlan/Kaynak/Mevzuat.h"

namespace kovenar {

namespace MevzuatKurallari {

inline constexpr int maddeGosterimSiniri = 400;
inline constexpr int aramaSiniri = 30;

// In Turkish order of their names; the query is looked for in name, abbreviation and number.
QList<Kanun> kanunlariSuz(QList<Kanun> kanunlar, const QString& sorgu);
// Those with exactly this number, or with the query in their title or text.
QList<KanunMaddesi> maddeleriSuz(QList<KanunMaddesi> maddeler, const QString& sorgu);

QString baslangicMetni();
QString aramaIpucu(const std::optional<Kanun>& kanun);
QString sonucOzeti(qsizetype adet, const std::optional<Kanun>& kanun);

} // namespace MevzuatKurallari

namespace KaynakMetinleri {

QString bilgiNotu();
QString girisNotu();

} // namespace KaynakMetinleri

} // namespace kovenar
