/*
 * Encodes and decodes Base64 in groups of three bytes and four letters. The two functions that
 * append grow the target once, run the group helpers over the input and treat the last group
 * apart, since only that one may hold padding. The QString functions are built on them, and the
 * URL forms merely swap two letters and remove or restore the padding.
 */
#include "KovenarTemel/Metin/Base64.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace kovenar {

namespace {

constexpr std::string_view abece = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Negative for what is outside the alphabet.
constexpr auto degerler = [] {
    std::array<qint8, 256> tablo{};
    tablo.fill(-1);
    for (std::size_t i = 0; i < abece.size(); ++i)
        tablo[quint8(abece[i])] = qint8(i);
    return tablo;
}();

void ucluYaz(const char* uclu, char* hedef)
{
    // Plain char may be signed; without the casts to quint8 a byte from 0x80 up would spread ones
    // over its neighbours.
    const quint32 bitler = quint32(quint8(uclu[0])) << 16 | quint32(quint8(uclu[1])) << 8 | quint8(uclu[2]);
    hedef[0] = abece[bitler >> 18];
    hedef[1] = abece[bitler >> 12 & 63];
    hedef[2] = abece[bitler >> 6 & 63];
    hedef[3] = abece[bitler & 63];
}

// A letter outside the alphabet becomes all ones after sign extension and sets bits above the 24
// that four valid letters can fill. One test at the end thus covers all four; the three bytes are
// written even when it fails.
bool dortluOku(const char* dortlu, char* hedef)
{
    const auto deger = [dortlu](int i) { return quint32(qint32(degerler[quint8(dortlu[i])])); };
    const quint32 bitler = deger(0) << 18 | deger(1) << 12 | deger(2) << 6 | deger(3);
    hedef[0] = char(bitler >> 16);
    hedef[1] = char(bitler >> 8);
    hedef[2] = char(bitler);
    return bitler >> 24 == 0;
}

// The pointer holds until the next change of size. Growing may move the buffer, so the input of
// the callers must not be a view into hedef.
char* buyut(QByteArray& hedef, qsizetype adet)
{
    const qsizetype eski = hedef.size();
    hedef.resize(eski + adet);
    return hedef.data() + eski;
}

} // namespace

void base64Ekle(QByteArray& hedef, QByteArrayView veri)
{
    char* yer = buyut(hedef, (veri.size() + 2) / 3 * 4);
    const qsizetype artan = veri.size() % 3;
    const char* const son = veri.data() + (veri.size() - artan);
    for (const char* uclu = veri.data(); uclu != son; uclu += 3, yer += 4)
        ucluYaz(uclu, yer);
    if (artan == 0)
        return;
    const char uclu[] = {son[0], artan == 2 ? son[1] : '\0', '\0'};
    ucluYaz(uclu, yer);
    // One byte left over gives two letters and "==", two bytes give three letters and "=".
    std::fill(yer + artan + 1, yer + 4, '=');
}

bool base64CozEkle(QByteArray& hedef, QByteArrayView metin)
{
    if (metin.size() % 4 != 0)
        return false;
    if (metin.isEmpty())
        return true;
    // Kept so that a failure can cut off everything written since.
    const qsizetype eski = hedef.size();
    char* yer = buyut(hedef, metin.size() / 4 * 3);
    const char* const son = metin.data() + (metin.size() - 4);
    bool gecerli = true;
    for (const char* dortlu = metin.data(); dortlu != son; dortlu += 4, yer += 3)
        gecerli &= dortluOku(dortlu, yer);
    // An '=' counts as padding only at the very end. It is read as 'A', which is zero bits, and
    // the surplus bytes are cut off below: "TQ==" is read as "TQAA", and one of three bytes stays.
    // Any other '=' fails as a foreign letter.
    const int dolgu = son[3] != '=' ? 0 : son[2] != '=' ? 1 : 2;
    const char dortlu[] = {son[0], son[1], dolgu > 1 ? 'A' : son[2], dolgu > 0 ? 'A' : son[3]};
    gecerli &= dortluOku(dortlu, yer);
    hedef.resize(gecerli ? hedef.size() - dolgu : eski);
    return gecerli;
}

QString base64Yaz(QByteArrayView veri)
{
    // Piece by piece: fresh memory for a second whole copy costs more than the encoding.
    constexpr qsizetype parcaBoyu = 3 * 16'384;
    QString metin = QStringLiteral("");
    metin.reserve((veri.size() + 2) / 3 * 4);
    QByteArray parca;
    // The piece size is a multiple of 3, so only the last piece can end in padding and the pieces
    // join into one valid text.
    for (qsizetype yer = 0; yer < veri.size(); yer += parcaBoyu) {
        parca.resize(0);
        base64Ekle(parca, veri.sliced(yer, std::min(parcaBoyu, veri.size() - yer)));
        metin += QLatin1StringView(parca);
    }
    return metin;
}

std::optional<QByteArray> base64Coz(QStringView metin)
{
    QByteArray veri("");
    if (!base64CozEkle(veri, metin.toLatin1()))
        return std::nullopt;
    return veri;
}

QString base64UrlYaz(QByteArrayView veri)
{
    QString metin = base64Yaz(veri).replace(u'+', u'-').replace(u'/', u'_');
    // Drops exactly the padding: two characters for a remainder of 1, one for 2, none for 0.
    metin.chop((3 - veri.size() % 3) % 3);
    return metin;
}

std::optional<QByteArray> base64UrlCoz(QStringView metin)
{
    QString duz = metin.toString().replace(u'-', u'+').replace(u'_', u'/');
    // A single letter left over carries six bits, too few for a byte, so no padding could complete
    // it.
    if (duz.size() % 4 == 1)
        return std::nullopt;
    while (duz.size() % 4 != 0)
        duz.append(u'=');
    return base64Coz(duz);
}

} // namespace kovenar
