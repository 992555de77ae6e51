/*
 * Reads and writes ZIP containers in memory, with zlib doing the raw deflate work. The readers
 * turn the headers into a Dizin, either from the central directory or by walking the local
 * headers; bul() then picks an entry and ac() unpacks it. Positions and lengths in a container are
 * only claims, so they are compared with its size before the bytes are used. zipYaz() collects the
 * packed entries and the directory side by side and joins them at the end.
 */
#include "KovenarTemel/Dosya/Zip.h"

#include <QtEndian>

#include <zlib.h>

#include <algorithm>
#include <limits>
#include <memory>
#include <new>

namespace kovenar {

namespace {

constexpr quint32 yerelImza = 0x04034B50;
constexpr quint32 dizinImza = 0x02014B50;
constexpr quint32 sonImza = 0x06054B50;
constexpr qsizetype yerelBoyu = 30;
constexpr qsizetype dizinBoyu = 46;
constexpr qsizetype sonBoyu = 22;
constexpr quint16 saklanmis = 0;
constexpr quint16 deflate = 8;

struct Kayit
{
    QString ad;
    quint16 yontem = 0;
    quint32 saglama = 0;
    quint32 sikisikBoyut = 0;
    quint32 boyut = 0;
    // Counted from the start of the container.
    qint64 yerelBaslik = 0;
};

struct Dizin
{
    QList<Kayit> kayitlar;
    // False when the walk broke off. The entries found until then stay in the list, and bul()
    // still searches them.
    bool tam = false;
};

quint16 u16(QByteArrayView v, qsizetype konum)
{
    return qFromLittleEndian<quint16>(v.data() + konum);
}

quint32 u32(QByteArrayView v, qsizetype konum)
{
    return qFromLittleEndian<quint32>(v.data() + konum);
}

bool basliyor(QByteArrayView v, qsizetype konum, quint32 imza, qsizetype boy)
{
    // The length is checked before the signature is read, so callers may read the header's `boy`
    // bytes once this holds.
    return konum >= 0 && v.size() - konum >= boy && u32(v, konum) == imza;
}

Dizin merkezDizini(QByteArrayView zip)
{
    Dizin d;
    // The end record has 22 bytes, and a comment of up to 65,535 may follow, so the search runs
    // backwards. In a container of 1,000 bytes it begins at 978 and, with a comment of 10 bytes,
    // ends at 968. Under 22 bytes the start is negative and nothing is read.
    qsizetype son = zip.size() - sonBoyu;
    const qsizetype enGeri = std::max<qsizetype>(0, son - 65535);
    while (son >= enGeri && u32(zip, son) != sonImza)
        --son;
    if (son < enGeri)
        return d;
    const int adet = u16(zip, son + 10);
    qsizetype konum = u32(zip, son + 16);
    for (int i = 0; i < adet; ++i) {
        if (!basliyor(zip, konum, dizinImza, dizinBoyu))
            return d;
        const int adBoyu = u16(zip, konum + 28);
        if (zip.size() - konum - dizinBoyu < adBoyu)
            return d;
        d.kayitlar.append({QString::fromUtf8(zip.sliced(konum + dizinBoyu, adBoyu)), u16(zip, konum + 10),
                           u32(zip, konum + 16), u32(zip, konum + 20), u32(zip, konum + 24),
                           u32(zip, konum + 42)});
        // Name, extra field and comment follow the fixed 46 bytes, each with its own length.
        konum += dizinBoyu + adBoyu + u16(zip, konum + 30) + u16(zip, konum + 32);
    }
    // An empty directory does not count as complete, so zipOku() looks at the local headers too.
    d.tam = adet > 0;
    return d;
}

Dizin yerelBasliklar(QByteArrayView zip)
{
    Dizin d;
    qsizetype konum = 0;
    while (basliyor(zip, konum, yerelImza, yerelBoyu)) {
        const int adBoyu = u16(zip, konum + 26);
        const qsizetype veri = konum + yerelBoyu + adBoyu + u16(zip, konum + 28);
        const quint32 sikisik = u32(zip, konum + 18);
        // Flag bit 3 means that the sizes come after the data. With a zero here the next header
        // cannot be found, so the walk ends.
        const bool boyutSonradan = (u16(zip, konum + 6) & 8) != 0 && sikisik == 0;
        if (boyutSonradan || veri + qint64(sikisik) > zip.size())
            return d;
        d.kayitlar.append({QString::fromUtf8(zip.sliced(konum + yerelBoyu, adBoyu)), u16(zip, konum + 8),
                           u32(zip, konum + 14), sikisik, u32(zip, konum + 22), konum});
        konum = veri + sikisik;
    }
    d.tam = true;
    return d;
}

std::optional<QByteArray> ac(QByteArrayView zip, const Kayit& k, qsizetype enCok)
{
    if (!basliyor(zip, k.yerelBaslik, yerelImza, yerelBoyu))
        return {};
    // The local header's own lengths count, because its extra field may differ from the one in the
    // central directory.
    const qint64 veri =
        k.yerelBaslik + yerelBoyu + u16(zip, k.yerelBaslik + 26) + u16(zip, k.yerelBaslik + 28);
    // Added in 64 bits, so that a size near 4 GiB cannot wrap round and pass.
    if (veri + qint64(k.sikisikBoyut) > zip.size())
        return {};
    const QByteArrayView sikisik = zip.sliced(veri, k.sikisikBoyut);
    if (k.yontem == deflate)
        return deflateAc(sikisik, k.boyut, enCok);
    if (k.yontem == saklanmis && sikisik.size() <= enCok)
        return sikisik.toByteArray();
    return {};
}

const Kayit* bul(const Dizin& d, QStringView ad)
{
    // With duplicate names the first one in the list wins.
    const auto k =
        std::find_if(d.kayitlar.begin(), d.kayitlar.end(), [ad](const Kayit& x) { return x.ad == ad; });
    return k == d.kayitlar.end() ? nullptr : &*k;
}

quint32 saglamaHesapla(QByteArrayView veri)
{
    return quint32(crc32_z(0, reinterpret_cast<const Bytef*>(veri.data()), size_t(veri.size())));
}

template <typename T>
void ekle(QByteArray& hedef, T deger)
{
    const T kucukSonlu = qToLittleEndian(deger);
    hedef.append(reinterpret_cast<const char*>(&kucukSonlu), sizeof kucukSonlu);
}

template <typename T>
T sigdir(qsizetype deger, const char* ileti)
{
    // A plain cast would wrap: 65,536 as quint16 would be written as 0.
    if (deger > qsizetype(std::numeric_limits<T>::max()))
        throw ZipHatasi(ileti);
    return T(deger);
}

// The fields that both headers of an entry share, from "version needed" to the extra field's length.
QByteArray ortakAlanlar(QByteArrayView ad, QByteArrayView veri, QByteArrayView sikisik)
{
    QByteArray alanlar;
    ekle<quint16>(alanlar, 20);
    ekle<quint16>(alanlar, 0);
    ekle<quint16>(alanlar, deflate);
    // Time and date are fixed, so the output does not depend on the clock. The date holds day 1
    // plus month 1 shifted by 5 bits, 1 + 32 = 0x21, with the year counted from 1980.
    ekle<quint16>(alanlar, 0);
    ekle<quint16>(alanlar, 0x0021); // 1 January 1980
    ekle<quint32>(alanlar, saglamaHesapla(veri));
    ekle(alanlar, sigdir<quint32>(sikisik.size(), "ZIP entry is too large"));
    ekle(alanlar, sigdir<quint32>(veri.size(), "ZIP entry is too large"));
    ekle(alanlar, sigdir<quint16>(ad.size(), "ZIP entry name is too long"));
    ekle<quint16>(alanlar, 0);
    return alanlar;
}

} // namespace

QByteArray zipYaz(const QList<ZipGirdisi>& girdiler)
{
    const auto adet = sigdir<quint16>(girdiler.size(), "Too many ZIP entries");
    QByteArray govde;
    QByteArray dizin;
    for (const ZipGirdisi& g : girdiler) {
        const QByteArray ad = g.ad.toUtf8();
        const QByteArray sikisik = deflateSikistir(g.veri);
        const QByteArray ortak = ortakAlanlar(ad, g.veri, sikisik);

        ekle(dizin, dizinImza);
        // The "version made by", which only the directory's header has; the shared fields follow
        // it.
        ekle<quint16>(dizin, 20);
        dizin += ortak;
        dizin.append(10, '\0'); // comment length, disk, attributes
        // Must come before the entry is added to govde, whose size is now the position of its
        // local header. The first gets 0; after a name of 5 bytes and 20 packed bytes the second
        // gets 30 + 5 + 20 = 55.
        ekle(dizin, sigdir<quint32>(govde.size(), "ZIP archive is too large"));
        dizin += ad;

        ekle(govde, yerelImza);
        govde += ortak;
        govde += ad;
        govde += sikisik;
    }
    const auto dizinBasi = sigdir<quint32>(govde.size(), "ZIP archive is too large");
    govde += dizin;
    ekle(govde, sonImza);
    ekle<quint32>(govde, 0);
    // The count stands twice, for this disk and for the whole archive, which are the same here.
    ekle(govde, adet);
    ekle(govde, adet);
    ekle(govde, sigdir<quint32>(dizin.size(), "ZIP archive is too large"));
    ekle(govde, dizinBasi);
    ekle<quint16>(govde, 0);
    return govde;
}

std::optional<QList<ZipGirdisi>> zipOku(QByteArrayView zip)
{
    Dizin d = merkezDizini(zip);
    if (!d.tam)
        d = yerelBasliklar(zip);
    if (!d.tam)
        return {};
    QList<ZipGirdisi> girdiler;
    qsizetype kalan = zipEnBuyukGirdi; // for all of them: many entries may share the same packed bytes
    for (const Kayit& k : std::as_const(d.kayitlar)) {
        auto veri = ac(zip, k, kalan);
        // One bad entry voids the whole result, so callers do not get a partial list.
        if (!veri || saglamaHesapla(*veri) != k.saglama)
            return {};
        // After an entry of 200 MiB the others have 56 MiB left together.
        kalan -= veri->size();
        girdiler.append({k.ad, *std::move(veri)});
    }
    return girdiler;
}

std::optional<QByteArray> zipGirdisi(QByteArrayView zip, QStringView ad)
{
    const Dizin d = merkezDizini(zip);
    // A directory that broke off is searched all the same, so an entry before the damage can still
    // be found.
    const Kayit* k = bul(d, ad);
    return k ? ac(zip, *k, zipEnBuyukGirdi) : std::nullopt;
}

std::optional<QByteArray> zipGirdisiAra(QByteArrayView zip, QStringView ad)
{
    if (auto veri = zipGirdisi(zip, ad))
        return veri;
    // Reached also when the directory has the entry but ac() could not unpack it.
    const Dizin d = yerelBasliklar(zip);
    const Kayit* k = bul(d, ad);
    return k ? ac(zip, *k, zipEnBuyukGirdi) : std::nullopt;
}

std::optional<qint64> zipGirdiBoyutu(QByteArrayView zip, QStringView ad)
{
    for (const Dizin& d : {merkezDizini(zip), yerelBasliklar(zip)})
        if (const Kayit* k = bul(d, ad))
            return k->boyut;
    return {};
}

QByteArray deflateSikistir(QByteArrayView veri)
{
    // zlib counts its input in uInt; a larger size would be cut without notice.
    if (veri.size() > qsizetype(std::numeric_limits<uInt>::max()))
        throw ZipHatasi("ZIP entry is too large");
    z_stream akis{};
    // Negative window bits give a raw stream, without zlib's header and trailer, as ZIP wants it.
    if (deflateInit2(&akis, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    const std::unique_ptr<z_stream, decltype(&deflateEnd)> kapatici(&akis, deflateEnd);
    // deflateBound() gives the worst case, so a single call with Z_FINISH has room for everything.
    QByteArray sonuc(qsizetype(deflateBound(&akis, uLong(veri.size()))), Qt::Uninitialized);
    akis.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(veri.data()));
    akis.avail_in = uInt(veri.size());
    akis.next_out = reinterpret_cast<Bytef*>(sonuc.data());
    akis.avail_out = sigdir<uInt>(sonuc.size(), "ZIP entry is too large");
    if (::deflate(&akis, Z_FINISH) != Z_STREAM_END)
        throw ZipHatasi("ZIP entry could not be packed");
    sonuc.truncate(qsizetype(akis.total_out));
    return sonuc;
}

std::optional<QByteArray> deflateAc(QByteArrayView sikisik, qsizetype tahmin, qsizetype enCok)
{
    constexpr qsizetype enBuyukOran = 1032; // deflate cannot pack tighter
    if (sikisik.size() > qsizetype(std::numeric_limits<uInt>::max()))
        return {};
    z_stream akis{};
    if (inflateInit2(&akis, -MAX_WBITS) != Z_OK)
        throw std::bad_alloc();
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> kapatici(&akis, inflateEnd);
    akis.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(sikisik.data()));
    akis.avail_in = uInt(sikisik.size());

    // One byte more than expected, so that the end of the stream shows without another round.
    const qsizetype ust = std::min(enCok, sikisik.size() * enBuyukOran) + 1;
    // The guess comes from the container and may be far off, so the limits hold it: 1,000 packed
    // bytes reserve at most 1,032,001, whatever size is promised.
    QByteArray sonuc(std::clamp<qsizetype>(tahmin + 1, 1, ust), Qt::Uninitialized);
    qsizetype dolu = 0;
    for (;;) {
        // Set anew in each round, because resize() may move the buffer.
        akis.next_out = reinterpret_cast<Bytef*>(sonuc.data() + dolu);
        akis.avail_out = uInt(sonuc.size() - dolu);
        const int durum = inflate(&akis, Z_NO_FLUSH);
        dolu = sonuc.size() - qsizetype(akis.avail_out);
        if (durum == Z_STREAM_END)
            break;
        // Room left without the stream's end means that the input ran out. A full buffer at the
        // upper limit means that the content is too large.
        if (durum != Z_OK || akis.avail_out != 0 || sonuc.size() >= ust)
            return {};
        // Doubling keeps the rounds few when the guess was too small.
        sonuc.resize(std::min(ust, std::max<qsizetype>(sonuc.size() * 2, 4096)));
    }
    // The buffer may be one byte larger than enCok, so a stream can end just past the limit.
    if (dolu > enCok)
        return {};
    sonuc.truncate(dolu);
    return sonuc;
}

} // namespace kovenar
