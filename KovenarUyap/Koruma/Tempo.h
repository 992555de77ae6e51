#pragma once

#include "KovenarUyap/Koruma/Soguma.h"
#include "KovenarUyap/YerelIstek.h"

namespace kovenar::uyap {

// Holds background requests back, so that the portal keeps seeing a lawyer and not a machine.
struct Tempo
{
    struct Engel
    {
        QString sebep;
        qint64 bitis = 0;
        QString hata;

        UyapYaniti yanit() const;
        bool operator==(const Engel&) const = default;
    };

    qint64 tavan = 300;
    // Times of the last hour's background documents.
    QList<qint64> kayit;

    // Night at the portal, with nobody at this computer.
    static bool geceMi(qint64 simdi, qint64 sonOnPlanIstek);

    // Why a background request to this route has to wait.
    std::optional<Engel> engel(const QString& yol, qint64 simdi, qint64 sonOnPlanIstek, Soguma& soguma) const;
    // The same, and a document that may pass is counted.
    std::optional<Engel> denetle(const QString& yol, qint64 simdi, qint64 sonOnPlanIstek, Soguma& soguma);
    UyapJSON durumJSON(qint64 simdi, qint64 sonOnPlanIstek, Soguma& soguma) const;
};

} // namespace kovenar::uyap
