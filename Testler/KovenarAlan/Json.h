/*
 * Lets tests write JSON as a literal; malformed text throws JSONOkumaHatasi.
 */
#pragma once

#include "KovenarAlan/JSONDegeri.h"

inline kovenar::JSONDegeri json(const char* metin)
{
    return kovenar::JSONDegeri::oku(metin);
}
