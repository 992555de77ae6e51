#pragma once

#include <QList>
#include <QString>

#include <optional>

namespace kovenar {

// An archive's data in place of the portal's: whose, of when, and why.
struct SaklananVeri
{
    QString tcMaske;
    qint64 zaman = 0;
    QString neden = {};
    bool operator==(const SaklananVeri&) const = default;
};

// A list that says where it comes from.
template <class K>
struct KaynakliListe : QList<K>
{
    using QList<K>::QList;
    KaynakliListe(QList<K> liste, std::optional<SaklananVeri> kaynak = {})
        : QList<K>(std::move(liste))
        , saklanan(std::move(kaynak))
    {}

    // None for the portal's.
    std::optional<SaklananVeri> saklanan;
};

} // namespace kovenar
