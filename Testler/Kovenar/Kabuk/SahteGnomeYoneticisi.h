#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QDBusObjectPath>
#include <QObject>

namespace kovenar {

// The part of GNOME's session that tells its programs of a log-out.
class SahteGnomeYoneticisi : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.gnome.SessionManager")
public:
    static inline const QString yol = u"/istemci/1"_s;

public Q_SLOTS:
    QDBusObjectPath RegisterClient(const QString&, const QString&) { return QDBusObjectPath(yol); }
};

// What the program answers.
class SahteGnomeIstemcisi : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.gnome.SessionManager.ClientPrivate")
public:
    QStringList yanitlar;

public Q_SLOTS:
    void EndSessionResponse(bool olur, const QString& neden) { yanitlar << (olur ? u"olur"_s : neden); }
};

} // namespace kovenar
