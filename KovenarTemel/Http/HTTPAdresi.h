#pragma once

#include <QString>

#include <optional>

class QUrl;

namespace kovenar {

// An absolute http or https address, taken apart. The text is kept as it stands ("%2E" and "+" too).
struct HTTPAdresi
{
    QString metin;
    QString sema;   // "http" or "https"
    QString sunucu; // lower case; an IPv6 address without brackets
    int port = 0;

    static std::optional<HTTPAdresi> coz(const QString& metin);

    bool ayniKoken(const HTTPAdresi& diger) const;
    // The address leads to this computer and nowhere else.
    bool geriDongu() const;
};

// The same scheme, host and port; no address without a host has an origin.
bool ayniKoken(const QUrl& a, const QUrl& b);

} // namespace kovenar
