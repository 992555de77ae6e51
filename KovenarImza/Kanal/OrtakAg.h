#pragma once

#include <QStringList>

namespace kovenar::imza {

namespace OzelAg {
// This computer, or a private or link-local address.
bool ozelMi(const QString& adres);
} // namespace OzelAg

namespace OrtakAg {
// This computer's IPv4 addresses, without loopback.
QStringList yerelAdresler();
bool pencereKimligiGecerli(const QString& kimlik);
} // namespace OrtakAg

} // namespace kovenar::imza
