#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QDBusConnection>
#include <QProcess>
#include <QStandardPaths>

namespace kovenar {

// A message bus of the test's own, with the program at one end and the desktop at the other.
class VeriyoluTesti : public testing::Test
{
protected:
    ~VeriyoluTesti() override
    {
        for (const auto& uc : {program, masaustu})
            QDBusConnection::disconnectFromBus(uc.name());
        surec_.kill();
        surec_.waitForFinished();
    }
    void SetUp() override
    {
        if (QStandardPaths::findExecutable(u"dbus-daemon"_s).isEmpty())
            GTEST_SKIP() << "dbus-daemon is not installed";
        surec_.start(u"dbus-daemon"_s, {u"--session"_s, u"--nofork"_s, u"--print-address"_s});
        ASSERT_TRUE(surec_.waitForReadyRead());
        const QString adres = QString::fromUtf8(surec_.readLine()).trimmed();
        program = QDBusConnection::connectToBus(adres, u"program"_s);
        masaustu = QDBusConnection::connectToBus(adres, u"masaustu"_s);
    }

    QDBusConnection program{u"program"_s}, masaustu{u"masaustu"_s};

private:
    QProcess surec_;
};

} // namespace kovenar
