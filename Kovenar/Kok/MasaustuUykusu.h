#pragma once

#include "KovenarHizmetler/Ortak/UykuEngeli.h"

#include <QDBusConnection>

#include <optional>

namespace kovenar::arayuz {

class KullaniciTercihleri;

// Keeps the computer awake with an inhibitor of the log-in service.
class MasaustuUykusu final : public hizmet::UykuPortu
{
public:
    // Without a bus: the system's, which is only opened when it is needed.
    explicit MasaustuUykusu(KullaniciTercihleri& tercihler, std::optional<QDBusConnection> veriyolu = {})
        : tercihler_(tercihler)
        , veriyolu_(std::move(veriyolu))
    {}

    bool uyanikTut() const override;
    void uyanikTutYaz(bool acik) override;
    Gorev<Kilit> kilitAl(QString neden) override;

private:
    KullaniciTercihleri& tercihler_;
    std::optional<QDBusConnection> veriyolu_;
};

} // namespace kovenar::arayuz
