#pragma once

#include "KovenarAlan/Ortak/OrtakYetki.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QHash>

#include <functional>

namespace kovenar::hizmet {

// The signed-in user's permission tokens, one for each card owner. They name the user at the station, so
// none outlives the session that fetched it.
class OrtakBelirtecleri
{
public:
    struct Saglayici
    {
        std::function<Gorev<OrtakBelirteci>(std::optional<QString> sahipId)> getir;
        // Any text that is another one for every sign-in. It changes before the new account is known.
        std::function<QString()> oturum;
    };

    explicit OrtakBelirtecleri(SaatPortu& saat)
        : saat_(saat)
    {}

    void saglayiciAyarla(Saglayici saglayici);
    // Nothing without a provider. Throws what the provider throws.
    Gorev<std::optional<QString>> al(std::optional<QString> sahipId);
    // A token that lacked a right: the next one may have it.
    void birak(const std::optional<QString>& belirtec);
    // Also those that are being fetched: the calls that wait for them fail.
    void unut();

private:
    void oturumuDenetle();

    SaatPortu& saat_;
    Saglayici saglayici_;
    QString oturum_;
    QHash<QString, OrtakBelirteci> belirtecler_;
    qint64 donem_ = 0;
};

} // namespace kovenar::hizmet
