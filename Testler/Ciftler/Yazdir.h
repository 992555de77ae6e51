#pragma once

#include <QString>

#include <ostream>

// Part of every test file, so that a failed expectation shows its texts readably.

inline void PrintTo(const QString& metin, std::ostream* cikis)
{
    *cikis << '"' << metin.toStdString() << '"';
}

inline void PrintTo(const QByteArray& baytlar, std::ostream* cikis)
{
    *cikis << '"' << baytlar.left(2000).toStdString() << '"';
}

namespace kovenar {

template <class T>
    requires requires(const T& deger) { deger.jsonMetni(); }
void PrintTo(const T& deger, std::ostream* cikis)
{
    *cikis << deger.jsonMetni().toStdString();
}

} // namespace kovenar
