/*
 * Holds the palette as one macro list, so that a colour's name and its two values are written in a
 * single place. The list is expanded here into the enum Renk and in Tema.cpp into a table of rows,
 * both in the same order. Tema::renk uses the enumerator as the index of the row and picks the
 * light or dark value. The style sheet reaches the same rows by name, as "@kartRengi", so renaming
 * an entry means renaming it there too: Tema::stilDoldur throws on a name it can't find.
 */
#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QtGlobal>

namespace kovenar::arayuz {

// The palette: name, light, dark. 0xAARRGGBB where a colour is a wash, else 0xRRGGBB.
// Screens pass the names on and never hold a QColor: what is painted then follows the appearance.
#define KOVENAR_RENKLERI(R)                                                                                  \
    R(markaRengi, 0x8E1B36, 0xD9BF8C)                                                                        \
    R(basariRengi, 0x1F7A4D, 0x5BC28C)                                                                       \
    R(hataRengi, 0xB42318, 0xF26D5B)                                                                         \
    R(uyariRengi, 0xB26B00, 0xE8A33D)                                                                        \
    R(metinRengi, 0x111827, 0xF3F1EE)                                                                        \
    R(ikincilMetinRengi, 0x4B5563, 0xA7A3A0)                                                                 \
    R(solukRenk, 0x9AA1AD, 0x8A8682)                                                                         \
    R(altinRengi, 0x9A7B4F, 0xD9BF8C)                                                                        \
    R(zeminRengi, 0xF9F8F6, 0x181817)                                                                        \
    R(ikincilZeminRengi, 0xF0EFEC, 0x201F1E)                                                                 \
    R(kartRengi, 0xFFFFFF, 0x222120)                                                                         \
    R(secimRengi, 0xF3ECEC, 0x302F2C)                                                                        \
    R(notrDolguRengi, 0xF1EFEB, 0x2D2C2A)                                                                    \
    R(kenarRengi, 0xE6E3DF, 0x353431)                                                                        \
    R(komutZeminRengi, 0x17171A, 0x121211)                                                                   \
    R(komutMetniRengi, 0xF3F1EE, 0xF3F1EE)                                                                   \
    R(komutIkincilRengi, 0xA7A3A0, 0xA7A3A0)                                                                 \
    R(komutBasariRengi, 0x5FC48E, 0x5FC48E)                                                                  \
    R(komutHataRengi, 0xF07A6E, 0xF07A6E)                                                                    \
    R(pasifMarkaRengi, 0x8E1B36, 0x6B6966)                                                                   \
    R(sabitMarkaRengi, 0x8E1B36, 0x8E1B36)                                                                   \
    R(sabitAltinRengi, 0xD9BF8C, 0xD9BF8C)                                                                   \
    R(sabitBronzRengi, 0x9A7B4F, 0x9A7B4F)                                                                   \
    R(logoRengi, 0x8E1B36, 0xF3F1EE)                                                                         \
    /* Tones for words and edges, where the ones above have too little contrast. */                          \
    R(basariYazisi, 0x19623E, 0x5BC28C)                                                                      \
    R(uyariYazisi, 0x8E5600, 0xE8A33D)                                                                       \
    R(altinYazisi, 0x7B623F, 0xD9BF8C)                                                                       \
    R(solukYazisi, 0x6B7280, 0x98948F)                                                                       \
    R(girdiKenari, 0x8A919A, 0x726F6D)                                                                       \
    R(dugmeKenari, 0xC9CCD0, 0x4F4D4C)                                                                       \
    R(kapaliAnahtarRengi, 0x818892, 0x726F6D)                                                                \
    /* What controls need beside them. */                                                                    \
    R(beyazRenk, 0xFFFFFF, 0xFFFFFF)                                                                         \
    R(dolguUzerinde, 0xA0223F, 0xA0223F)                                                                     \
    R(dolguBasili, 0x77142B, 0x77142B)                                                                       \
    R(dolguKenari, 0x8E1B36, 0xA8465C)                                                                       \
    R(dolguKapali, 0xEEDDE1, 0x3A3937)                                                                       \
    R(dolguKapaliYazisi, 0xBD7082, 0x98948F)                                                                 \
    R(dugmeZemini, 0xFFFFFF, 0x2A2927)                                                                       \
    R(dugmeUzerinde, 0xF6F4F1, 0x32312E)                                                                     \
    R(dugmeBasili, 0xECE9E4, 0x272624)                                                                       \
    R(yalinUzerinde, 0x0D111827, 0x13F3F1EE)                                                                 \
    R(secenekKenari, 0x818892, 0x7F7C7A)                                                                     \
    R(seciliSecenekKenari, 0x8E1B36, 0xB46D61)                                                               \
    R(seritZemini, 0xF0EFEC, 0x181817)                                                                       \
    R(seritSecimi, 0xFFFFFF, 0x302F2C)                                                                       \
    R(seciliSuzgecKenari, 0xC78D9B, 0x7E7056)                                                                \
    R(kaydirmaRengi, 0xC4C7CB, 0x4F4D4C)

// Enumerators count from zero in list order: markaRengi is 0, basariRengi 1, hataRengi 2.
// Inserting an entry shifts those after it, so the number is good as an index within one build but
// not as a stored value. The quint8 base leaves room for 256 entries. Because of the using enum
// below, the names also stand directly in kovenar::arayuz, where screens write kartRengi without
// Renk::, so a new entry must not clash with another name in that namespace.
enum class Renk : quint8 {
// Takes all three arguments of an entry but keeps the name alone: R(hataRengi, 0xB42318, 0xF26D5B)
// becomes "hataRengi,". The comma after the last enumerator is allowed. The helper is undefined
// right after use, because Tema.cpp defines the same name with another body to build its rows.
#define KOVENAR_RENK(ad, acik, koyu) ad,
    // The list receives the helper as its parameter R and calls it once per entry. Within the list
    // each line but the last needs its closing backslash, and notes must be block comments: a line
    // comment would swallow the joined lines that follow. An entry whose top byte is zero is read
    // as opaque, so 0x00RRGGBB can't stand for a fully transparent colour.
    KOVENAR_RENKLERI(KOVENAR_RENK)
#undef KOVENAR_RENK
};
using enum Renk;

} // namespace kovenar::arayuz
