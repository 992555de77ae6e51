#pragma once

#include "KovenarAlan/Tebligat/Uets.h"

namespace kovenar {

// One notification as UETS lists it and as the maker's server has saved it. Texts and state come from the
// first, dates from the second. Times are milliseconds since 1970.
struct TebligatSatiri
{
    std::optional<UetsTebligati> canli;
    std::optional<Tebligat> kayitli;

    QString id() const;
    std::optional<QString> konu() const;
    std::optional<QString> gonderen() const;
    std::optional<QString> merci() const;
    std::optional<QString> dosyaNo() const;
    std::optional<QString> barkod() const;
    TebligatDurumu durum() const;
    UetsTebligati::Tur tur() const;
    std::optional<qint64> dusme() const;
    // When it counts as served: at the end of the fifth day, whether or not it was opened.
    std::optional<qint64> tebligSayilma() const;
    // Some time limits run from the day of learning.
    std::optional<qint64> acilma() const;
    QString altBaslik() const;

    bool operator==(const TebligatSatiri&) const = default;
};

namespace TebligatKutusu {

inline const QString yasalKural = u"7201 s. Tebligat K. m.7/a: ulaştığı günü izleyen 5. günün sonu"_s;
inline const QString acmaUyarisi =
    u"Dikkat: Bir tebligatı açmak onu \"okundu\" yapar ve tebliğ tarihini bugüne çeker (süreler o tarihten "
    u"işler). Bu ekran yalnızca listeler; açma kararı sizindir. Açılmazsa 5. gün sonunda okunmuş sayılır "
    u"(Teb.K. m.7/a)."_s;

// The last second of the fifth day after the day of arrival.
qint64 tebligSayilmaTarihi(qint64 dusme);
// Opening may be the service, unless it is known to have happened.
constexpr bool onayGerekirMi(TebligatDurumu durum)
{
    return durum != TebligatDurumu::okundu && durum != TebligatDurumu::sayildi;
}
// Nobody is known to have opened it. One that counts as served runs its time limit all the more.
constexpr bool acilmamisMi(TebligatDurumu durum)
{
    return durum != TebligatDurumu::okundu;
}

} // namespace TebligatKutusu

} // namespace kovenar
