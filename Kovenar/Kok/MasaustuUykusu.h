#pragma once

#include "KovenarHizmetler/Ortak/UykuEngeli.h"

#include <QDBusConnection>

#include <optional>

namespace kovenar::arayuz {

class KullaniciTercihleri;

// Keeps the computer awake with the inhibitors of the log-in service and of the desktop's power manager.
class MasaustuUykusu final : public hizmet::UykuPortu
{
public:
    // Without a bus: the system's and the session's, opened when they are needed.
    explicit MasaustuUykusu(KullaniciTercihleri& tercihler, std::optional<QDBusConnection> veriyolu = {})
        : tercihler_(tercihler)
        , veriyolu_(std::move(veriyolu))
    {}

    bool uyanikTut() const override;
    void uyanikTutYaz(bool acik) override;
    Gorev<Kilit> kilitAl(QString neden) override;

private:
    Gorev<Kilit> sistemKilidi(QString neden);
    // Nothing where no desktop manages power; null when it refuses.
    Gorev<std::optional<Kilit>> masaustuKilidi(QString neden);

    KullaniciTercihleri& tercihler_;
    std::optional<QDBusConnection> veriyolu_;
};

} // namespace kovenar::arayuz
