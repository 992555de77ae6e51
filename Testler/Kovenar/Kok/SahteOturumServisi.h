#pragma once

#include <QDBusUnixFileDescriptor>
#include <QObject>

#include <fcntl.h>
#include <unistd.h>

// Like the real one it hands out one end of a pipe, and holds while that is open.
class SahteOturumServisi : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.login1.Manager")
public:
    QString istenen;

    ~SahteOturumServisi() override { ::close(boru_[0]); }
    bool tutuluyor() const
    {
        char bayt = 0;
        return ::read(boru_[0], &bayt, 1) != 0;
    }

public Q_SLOTS:
    QDBusUnixFileDescriptor Inhibit(const QString& ne, const QString&, const QString&, const QString& kip)
    {
        istenen = ne + u' ' + kip;
        QDBusUnixFileDescriptor uc;
        if (::pipe2(boru_, O_NONBLOCK | O_CLOEXEC) == 0)
            uc.giveFileDescriptor(boru_[1]);
        return uc;
    }

private:
    int boru_[2]{-1, -1};
};

// GNOME's list of what keeps the computer awake.
class SahteGnomeOturumu : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.gnome.SessionManager")
public:
    QList<uint> tutulanlar;
    uint istenen = 0;

public Q_SLOTS:
    uint Inhibit(const QString&, uint, const QString&, uint ne)
    {
        istenen = ne;
        tutulanlar << 41;
        return 41;
    }
    void Uninhibit(uint no) { tutulanlar.removeOne(no); }
};
