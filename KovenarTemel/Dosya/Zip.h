#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

#include <optional>
#include <stdexcept>

namespace kovenar {

struct ZipGirdisi
{
    QString ad;
    QByteArray veri;
    bool operator==(const ZipGirdisi&) const = default;
};

// What the format cannot hold: a name over 65,535 bytes, more than 65,535 entries, 4 GiB.
struct ZipHatasi : std::length_error
{
    using std::length_error::length_error;
};

// No entry is unpacked beyond this size, whatever its container promises.
inline constexpr qsizetype zipEnBuyukGirdi = 256 * 1024 * 1024;

QByteArray zipYaz(const QList<ZipGirdisi>& girdiler);

// The readers take names, sizes and check sums from the central directory, because a container that was
// written as a stream has none in its local headers.

// Every entry, or nothing when one of them is damaged. Without a central directory the local headers serve.
std::optional<QList<ZipGirdisi>> zipOku(QByteArrayView zip);
// One entry through the central directory alone; its check sum is not looked at.
std::optional<QByteArray> zipGirdisi(QByteArrayView zip, QStringView ad);
// The same, from the local headers when the central directory does not give it.
std::optional<QByteArray> zipGirdisiAra(QByteArrayView zip, QStringView ad);
// Uncompressed size as recorded; nothing when there is no such entry.
std::optional<qint64> zipGirdiBoyutu(QByteArrayView zip, QStringView ad);

// Raw deflate streams, without zlib's header.
QByteArray deflateSikistir(QByteArrayView veri);
// Nothing when the stream is damaged, unfinished or unpacks to more than enCok bytes. A good guess of the
// size saves memory; a wrong one does no harm.
std::optional<QByteArray> deflateAc(QByteArrayView sikisik, qsizetype tahmin,
                                    qsizetype enCok = zipEnBuyukGirdi);

} // namespace kovenar
