#pragma once

#include <QHostAddress>

namespace kovenar {

struct AgUcu
{
    QHostAddress adres;
    quint16 port = 0;
};

// Every user of this computer can call a loopback port, or wait on one. True when the program at the other
// end of an open connection belongs to this user or to root; an end that its program has closed belongs to
// nobody. Where the system tells of no connection at all, nobody is suspected.
bool yerelKarsiUcGuvenilir(const AgUcu& yerel, const AgUcu& karsi);
bool yerelKarsiUcGuvenilir(int soket);
// Whether this IPv4 loopback port is free of other users' programs.
bool yerelPortGuvenilir(quint16 port);

} // namespace kovenar
