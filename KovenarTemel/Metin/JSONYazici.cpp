/*
 * Appends JSON tokens as UTF-8 to one growing buffer. Each writer asks yer() for the most its
 * token can need, writes through the raw pointer and then advances son_ by what it used. The
 * buffer is therefore usually larger than the text, and only son_ tells where the text ends. al()
 * cuts it there, hands it over and leaves the writer ready for another text.
 */
#include "KovenarTemel/Metin/JSONYazici.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstring>

namespace kovenar {

namespace {

// 0: stands as it is; 'u': \u00xx; any other: backslash and that letter.
constexpr std::array<char, 128> kacislar = [] {
    std::array<char, 128> tablo{};
    for (int i = 0; i < 0x20; ++i)
        tablo[i] = 'u';
    tablo['\b'] = 'b', tablo['\t'] = 't', tablo['\n'] = 'n', tablo['\f'] = 'f', tablo['\r'] = 'r';
    tablo['"'] = '"', tablo['\\'] = '\\';
    return tablo;
}();

// Only for a c below 128 with an entry in kacislar. The 'u' entries lie below 0x20, so two fixed
// zeros and two digits are enough.
char* kacisYaz(char* hedef, char16_t c)
{
    constexpr char onaltilik[] = "0123456789abcdef";
    *hedef++ = '\\';
    *hedef++ = kacislar[c];
    if (kacislar[c] == 'u') {
        *hedef++ = '0';
        *hedef++ = '0';
        *hedef++ = onaltilik[c >> 4];
        *hedef++ = onaltilik[c & 15];
    }
    return hedef;
}

// One character above U+007F; a lone surrogate becomes U+FFFD.
char* utf8Yaz(char* hedef, const char16_t*& kaynak, const char16_t* son)
{
    // Moves the caller's kaynak past what it reads: two units for a surrogate pair, else one.
    // U+20AC becomes E2 82 AC. Even the four bytes of a pair stay within the six per unit that
    // metin() reserves.
    char32_t kod = *kaynak++;
    if (kod < 0x800) {
        *hedef++ = char(0xC0 | (kod >> 6));
        *hedef++ = char(0x80 | (kod & 0x3F));
        return hedef;
    }
    if (QChar::isHighSurrogate(kod) && kaynak != son && QChar::isLowSurrogate(*kaynak)) {
        kod = QChar::surrogateToUcs4(char16_t(kod), *kaynak++);
        *hedef++ = char(0xF0 | (kod >> 18));
        *hedef++ = char(0x80 | ((kod >> 12) & 0x3F));
    } else {
        if (QChar::isSurrogate(kod))
            kod = QChar::ReplacementCharacter;
        *hedef++ = char(0xE0 | (kod >> 12));
    }
    *hedef++ = char(0x80 | ((kod >> 6) & 0x3F));
    *hedef++ = char(0x80 | (kod & 0x3F));
    return hedef;
}

constexpr qsizetype obek = 64;

// Without a branch, so that the compiler looks at many units at once.
bool obekDuz(const char16_t* kaynak)
{
    char16_t ozel = 0;
    for (qsizetype i = 0; i < obek; ++i)
        ozel |=
            char16_t((kaynak[i] < 0x20) | (kaynak[i] >= 0x80) | (kaynak[i] == u'"') | (kaynak[i] == u'\\'));
    return ozel == 0;
}

} // namespace

// The pointer is valid until the next call, which may move the buffer. son_ stays put; the caller
// must advance it.
char* JSONYazici::yer(qsizetype adet)
{
    if (tampon_.size() - son_ < adet) {
        // At least doubling keeps the total cost of copying in proportion to the text.
        tampon_.resize(qMax(son_ + adet, qMax<qsizetype>(256, tampon_.size() * 2)));
        bas_ = tampon_.data();
    }
    return bas_ + son_;
}

void JSONYazici::ham(QByteArrayView metin)
{
    // An empty view may have a null address, which memcpy does not allow even for zero bytes.
    if (metin.isEmpty())
        return;
    std::memcpy(yer(metin.size()), metin.data(), size_t(metin.size()));
    son_ += metin.size();
}

void JSONYazici::tamsayi(qint64 sayi)
{
    // The longest value, -9223372036854775808, has exactly 20 characters.
    char* hedef = yer(20);
    son_ += std::to_chars(hedef, hedef + 20, sayi).ptr - hedef;
}

bool JSONYazici::ondalik(double sayi)
{
    if (!std::isfinite(sayi))
        return false;
    // Enough for both forms: a sign and 21 digits below 1e21, or at most 24 characters in the
    // shortest form.
    char* hedef = yer(32);
    const bool tam = std::trunc(sayi) == sayi && std::abs(sayi) < 1e21;
    // Adding 0.0 makes -0.0 a plain 0.
    const auto yazilan = tam ? std::to_chars(hedef, hedef + 32, sayi + 0.0, std::chars_format::fixed, 0)
                             : std::to_chars(hedef, hedef + 32, sayi);
    son_ += yazilan.ptr - hedef;
    return true;
}

void JSONYazici::metin(QStringView metin)
{
    // The longest form of one code unit is \u00xx.
    char* const bas = yer(metin.size() * 6 + 2);
    char* hedef = bas;
    *hedef++ = '"';
    const char16_t* kaynak = metin.utf16();
    const char16_t* const son = kaynak + metin.size();
    // The longest texts are Base64.
    for (; son - kaynak >= obek && obekDuz(kaynak); kaynak += obek)
        hedef = std::transform(kaynak, kaynak + obek, hedef, [](char16_t c) { return char(c); });
    // From the first block with a special character on, and for a tail shorter than a block, the
    // text goes unit by unit to its end.
    while (kaynak != son) {
        const char16_t c = *kaynak;
        if (c >= 0x80)
            hedef = utf8Yaz(hedef, kaynak, son);
        else if (kacislar[c] == 0)
            *hedef++ = char(c), ++kaynak;
        else
            hedef = kacisYaz(hedef, c), ++kaynak;
    }
    *hedef++ = '"';
    son_ += hedef - bas;
}

QByteArray JSONYazici::al()
{
    // The size must shrink to the written length before the buffer is given away. bas_ is cleared
    // since it points into that buffer; the next yer() finds an empty one and allocates anew.
    tampon_.resize(std::exchange(son_, 0));
    bas_ = nullptr;
    return std::exchange(tampon_, {});
}

} // namespace kovenar
