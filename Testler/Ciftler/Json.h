/*
 * Parses JSON text, typically a literal, into a JSONDegeri.
 */
#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

inline kovenar::JSONDegeri json(const char* metin)
{
    return kovenar::JSONDegeri::oku(metin);
}
