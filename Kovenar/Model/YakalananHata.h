#pragma once

#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar::arayuz {

// Inside a catch block: the server's error, or one with this message.
inline KovenarHatasi yakalananHata(const QString& yedekIleti)
{
    try {
        throw;
    } catch (const KovenarHatasi& hata) {
        return hata;
    } catch (...) {
        return {u"AG"_s, yedekIleti, 500};
    }
}

} // namespace kovenar::arayuz
