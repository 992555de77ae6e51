/*
 * Shortens a text to 32 hexadecimal digits, the first 128 bits of its SHA-256.
 */
#include "KovenarAlan/Hesap/KisiOzeti.h"

#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Onaltilik.h"

namespace kovenar {

QString kisiOzeti(const QString& metin)
{
    return onaltilikYaz(sha256(metin.toUtf8())).first(32);
}

} // namespace kovenar
