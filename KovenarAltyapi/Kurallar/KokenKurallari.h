#pragma once

#include <QStringList>

namespace kovenar::altyapi {

// The names and pages under which the local API may be called.
struct KokenKurallari
{
    KokenKurallari(int port, const QStringList& ekKokenler);

    QString anaHost;
    QStringList izinliHostlar;
    QStringList corsKokenleri;
};

} // namespace kovenar::altyapi
