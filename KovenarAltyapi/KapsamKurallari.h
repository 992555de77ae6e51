#pragma once

#include "KovenarAlan/IstekBaglami.h"

namespace kovenar::altyapi {

// What an assistant connection (a paired application, or anything down the relay) may use.
namespace KapsamKurallari {
// None when the bare path is open to assistants, else the reason why not.
std::optional<QString> mcpEngeli(const QString& yol);
// The refusal of a request target.
YerelYanit mcpYazmaYasak(const QString& hedef);
} // namespace KapsamKurallari

// The names and pages under which the local API may be called.
struct KokenKurallari
{
    KokenKurallari(int port, const QStringList& ekKokenler);

    QString anaHost;
    QStringList izinliHostlar;
    QStringList corsKokenleri;
};

} // namespace kovenar::altyapi
