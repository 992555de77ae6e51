/*
 * Draws lines of text as dots into a one-bit image and packs one image per page into a TIFF in
 * memory. satirYaz sets the dots of one line, and sahteTarama compresses each finished page and
 * writes it in front of its directory. The offsets are taken from the bytes written so far, so the
 * order of the writes is part of the format.
 */
#include "Deneme/Portal/SahteTarama.h"

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QDataStream>

namespace kovenar::deneme {

namespace {

// The width is a multiple of 8, so a row fills exactly 216 bytes and the rows can follow one
// another without padding.
constexpr int en = 1728, boy = 1146;
constexpr int noktaEni = 3, noktaBoyu = 2;

// Seven rows of five dots, each row one digit of base 32.
const QString harfler = u"ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789.,/-:;'"_s;
// The patterns stand in the order of the characters in harfler. A new character needs its pattern
// at the same place here.
const QStringList bicimler = u"4ahhvhh uhhuhhu ehggghe uhhhhhu vgguggv vgguggg ehgnhhf hhhvhhh e44444e "
                             u"11111he hikokih ggggggv hrllhhh "
                             u"hpljhhh ehhhhhe uhhuggg ehhhlid uhhukih ehge1he v444444 hhhhhhe hhhhaa4 "
                             u"hhhllrh hha4ahh hha4444 v1248gv "
                             u"ehjlphe 4c4444e eh168gv eh161he 26aiv22 vgu11he 68guhhe v124888 ehhehhe "
                             u"ehhf12c 00000cc 0000c48 11248gg "
                             u"000e000 0cc0cc0 0cc0c48 4480000"_s.split(u' ');

void satirYaz(QByteArray& noktalar, int y, const QString& satir)
{
    const auto sira = [&noktalar](int x, int ust, int desen) {
        for (int i = 0; i < 5 * noktaEni * noktaBoyu; ++i) {
            const int dx = i / noktaBoyu, yer = (ust + i % noktaBoyu) * en + x + dx;
            // The leftmost pixel is the highest bit of its byte. Dots past the right or lower edge
            // are dropped.
            if (desen & (16 >> (dx / noktaEni)) && x + dx < en && yer < en * boy)
                noktalar[yer / 8] = char(noktalar[yer / 8] | 0x80 >> yer % 8);
        }
    };
    // One cell to the left of the margin, because each letter moves x before it is drawn; the
    // first one lands at 130.
    int x = 130 - 6 * noktaEni;
    // Decomposition turns Ş into S and a cedilla. The mark comes after its letter and is drawn in
    // the same cell without moving on.
    for (const QChar c : trBuyuk(satir).normalized(QString::NormalizationForm_D)) {
        if (c.isMark()) {
            const bool altta = c == u'\u0327';
            sira(x, y + (altta ? 7 : -2) * noktaBoyu, c == u'\u0308' ? 10 : c == u'\u0306' ? 14 : 4);
            continue;
        }
        x += 6 * noktaEni;
        // A character without a pattern, such as a blank, gives an empty text and leaves an empty
        // cell.
        const QString bicim = bicimler.value(harfler.indexOf(c));
        for (int i = 0; i < bicim.size(); ++i)
            sira(x, y + i * noktaBoyu, bicim.sliced(i, 1).toInt(nullptr, 32));
    }
}

} // namespace

QByteArray sahteTarama(const QList<QStringList>& sayfalar)
{
    enum Tur : quint16 { kisa = 3, uzun = 4, kesir = 5 };
    QByteArray tiff;
    QDataStream cikti(&tiff, QDataStream::WriteOnly);
    cikti.setByteOrder(QDataStream::LittleEndian);
    cikti << quint16(0x4949) << quint16(42);
    for (const QStringList& satirlar : sayfalar) {
        QByteArray noktalar(en * boy / 8, 0);
        for (int i = 0; i < satirlar.size(); ++i)
            satirYaz(noktalar, 90 + i * 14 * noktaBoyu, satirlar[i]);
        // Without Qt's own length in front it is a zlib stream.
        QByteArray serit = qCompress(noktalar).sliced(4);
        // The even length makes the directory behind the strip start at an even offset, as TIFF
        // requires.
        serit.append(serit.size() % 2, '\0');

        const auto bas = quint32(tiff.size() + 4), uzunluk = quint32(serit.size());
        // The first number fills the slot for the next directory, for page one the one in the
        // header. With bas = 8 the two resolutions take 16 bytes, the strip starts at 24 and the
        // directory at 24 + uzunluk.
        cikti << bas + 16 + uzunluk << 204 << 1 << 98 << 1;
        cikti.writeRawData(serit.constData(), int(uzunluk));
        const QList<std::tuple<quint16, Tur, quint32>> etiketler{
            {256, uzun, en},   {257, uzun, boy},      {258, kisa, 1},   {259, kisa, 8},
            {262, kisa, 0},    {273, uzun, bas + 16}, {278, uzun, boy}, {279, uzun, uzunluk},
            {282, kesir, bas}, {283, kesir, bas + 8}, {296, kisa, 2}};
        cikti << quint16(etiketler.size());
        // Little-endian order puts a short value into the first two bytes of its four-byte field,
        // so both types can be written alike.
        for (const auto& [etiket, tur, deger] : etiketler)
            cikti << etiket << quint16(tur) << 1 << deger;
    }
    // Ends the chain of directories.
    cikti << 0;
    return tiff;
}

} // namespace kovenar::deneme
