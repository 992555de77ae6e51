#pragma once

#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QDBusConnection>
#include <QObject>

#include <functional>
#include <optional>

namespace kovenar::arayuz {

// GNOME asks whether the session may end while the user can still call it off, and tells later that it ends.
// To programs of the older protocol, Qt's among them, both look alike.
class GnomeOturumu : public QObject
{
    Q_OBJECT
public:
    // Without a bus: the session's.
    explicit GnomeOturumu(std::optional<QDBusConnection> veriyolu = {})
        : veriyolu_(std::move(veriyolu))
    {}

    // Does nothing on other desktops.
    void kaydol() { kapsam_.baslat(kayit()); }
    bool kayitli() const { return !yol_.isEmpty(); }
    // At the question: why the session had better wait; empty for no reason.
    std::function<QString()> soruldu = [] { return QString(); };

Q_SIGNALS:
    void bitiyor();

private Q_SLOTS:
    void QueryEndSession(uint);

private:
    Gorev<void> kayit();

    std::optional<QDBusConnection> veriyolu_;
    QString yol_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
