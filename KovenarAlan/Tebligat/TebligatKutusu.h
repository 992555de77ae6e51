#pragma once

#include "KovenarAlan/Tebligat/TebligatSatiri.h"

namespace kovenar {

enum class TebligatFiltresi { tumu, okunmamis, icra, dava };
template <>
inline constexpr auto enumAdlari<TebligatFiltresi> = adlar(u"tumu", u"okunmamis", u"icra", u"dava");

QString baslik(TebligatFiltresi filtre);

// One page of a list; what does not fit is brought into range.
struct ListeSayfasi
{
    ListeSayfasi(qint64 toplami, qint64 istenenSayfa, qint64 boyutu);

    qint64 sayfa;
    qint64 sayfaSayisi;
    qint64 toplam;
    qint64 boyut;

    // The first row's place, and the one behind the last.
    std::pair<qint64, qint64> aralik() const;
    bool oncekiVar() const { return sayfa > 1; }
    bool sonrakiVar() const { return sayfa < sayfaSayisi; }
    QString aralikMetni() const;
    QString sayfaMetni() const;

    bool operator==(const ListeSayfasi&) const = default;
};

// The one list that the UETS inbox and the saved notifications make.
namespace TebligatKutusu {

inline constexpr qint64 sayfaBoyutu = 25;
inline const QString gelenKutusundaYok =
    u"Bu tebligat UETS gelen kutunuzda bulunamadı (arşivlenmiş ya da başka bir klasörde olabilir). UETS'in "
    u"kendi sayfasından açabilirsiniz."_s;

// Every notification that either knows. Both lists are one person's.
QList<TebligatSatiri> birlestir(const QList<UetsTebligati>& uets, const QList<Tebligat>& kayitli);
// Newest first. One without a date comes last, but first of all while it may be unread.
QList<TebligatSatiri> sirala(const QList<TebligatSatiri>& satirlar);
QList<TebligatSatiri> suz(const QList<TebligatSatiri>& satirlar, const QString& arama,
                          TebligatFiltresi filtre);

// Its digits; barcodes match by these alone.
QString barkodAnahtari(const std::optional<QString>& barkod);
// Whether it lists all that the inbox holds.
bool tamMi(const UetsGelenKutusu& kutu);
// Whether what arrived then would be in this list of the newest: it is whole back to its oldest one.
bool kapsarMi(const UetsGelenKutusu& kutu, std::optional<qint64> dusme);
std::optional<UetsTebligati> canliBul(const TebligatSatiri& satir, const UetsGelenKutusu& kutu);
// Of what has left the inbox nobody knows whether it was opened.
void gidenleriIsaretle(QList<TebligatSatiri>& satirlar, const UetsGelenKutusu& kutu);
// For a copy of the inbox: another computer may have opened some since, which the server then knows.
void acilanlariIsaretle(QList<TebligatSatiri>& satirlar);
// For a list that is older than an opening.
void acilmayiIsle(UetsTebligati& listedeki, const UetsTebligati& acilan);

std::optional<QString> toplamNotu(std::optional<qint64> toplam, qint64 gosterilen);
QString bosListeMetni(bool filtreli, bool canli);

} // namespace TebligatKutusu

} // namespace kovenar
