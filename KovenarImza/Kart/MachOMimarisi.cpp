/*
 * Reads the first bytes of a driver file to tell which processors it was built for, and words the
 * error for a mismatch. dosyaMimarileri hands the start of the file to baslikMimarileri, which
 * picks the layout by the magic number and yields architecture names. surucuUyumluMu looks for
 * surecMimarisi among those names, while mimariHatasi takes its list from the caller.
 */
#include "KovenarImza/Kart/MachOMimarisi.h"

#include <QFile>
#include <QFileInfo>
#include <QtEndian>

namespace kovenar::imza {

namespace {

QString cpuAdi(quint32 tur)
{
    switch (tur) {
    case 7:
        return u"i386"_s;
    case 12:
        return u"arm"_s;
    case 0x01000007:
        return u"x86_64"_s;
    case 0x0100000c:
        return u"arm64"_s;
    default:
        return u"cpu_0x%1"_s.arg(tur, 8, 16, QChar(u'0'));
    }
}

QString elfAdi(quint16 makine)
{
    switch (makine) {
    case 3:
        return u"i386"_s;
    case 40:
        return u"arm"_s;
    case 62:
        return u"x86_64"_s;
    case 183:
        return u"arm64"_s;
    default:
        return u"elf_%1"_s.arg(makine);
    }
}

std::optional<QStringList> cokluBaslik(QByteArrayView baslik, qsizetype girisBoyu)
{
    const quint32 sayi = qFromBigEndian<quint32>(baslik.data() + 4);
    // Only the CPU type of the last entry must fit: two entries of 20 bytes need 8 + 20 + 4 = 32.
    // Java class files share 0xcafebabe but hold their version, 45 or more, here, so the upper
    // limit keeps them out.
    if (sayi < 1 || sayi >= 32 || baslik.size() < 8 + qsizetype(sayi - 1) * girisBoyu + 4)
        return std::nullopt;
    QStringList adlar;
    for (quint32 i = 0; i < sayi; ++i)
        adlar.append(cpuAdi(qFromBigEndian<quint32>(baslik.data() + 8 + qsizetype(i) * girisBoyu)));
    return adlar;
}

} // namespace

#if defined(Q_PROCESSOR_ARM)
// Compared as text, so it must be spelled as cpuAdi and elfAdi spell it.
const QString MachOMimarisi::surecMimarisi = u"arm64"_s;
#else
const QString MachOMimarisi::surecMimarisi = u"x86_64"_s;
#endif

std::optional<QStringList> MachOMimarisi::dosyaMimarileri(const QString& yol)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadOnly))
        return std::nullopt;
    // Enough for the longest table accepted: 31 entries of 32 bytes need 972 bytes.
    return baslikMimarileri(dosya.read(4096));
}

std::optional<QStringList> MachOMimarisi::baslikMimarileri(QByteArrayView baslik)
{
    if (baslik.size() < 8)
        return std::nullopt;
    const quint32 imza = qFromBigEndian<quint32>(baslik.data());
    if (imza == 0xcafebabe)
        return cokluBaslik(baslik, 20);
    if (imza == 0xcafebabf)
        return cokluBaslik(baslik, 32);
    // Little-endian files show their magic reversed in this big-endian read, 0xfeedfacf as
    // 0xcffaedfe, so the CPU type is read as little-endian.
    if (imza == 0xcefaedfe || imza == 0xcffaedfe)
        return QStringList{cpuAdi(qFromLittleEndian<quint32>(baslik.data() + 4))};
    // The 20 bytes cover the two-byte machine field at offset 18.
    if (imza == 0x7f454c46 && baslik.size() >= 20 && baslik[5] == 1) // little-endian ELF
        return QStringList{elfAdi(qFromLittleEndian<quint16>(baslik.data() + 18))};
    return std::nullopt;
}

bool MachOMimarisi::surucuUyumluMu(const QString& yol)
{
    const auto mimariler = dosyaMimarileri(yol);
    return !mimariler || mimariler->contains(surecMimarisi);
}

KovenarHatasi MachOMimarisi::mimariHatasi(const QString& yol, const QStringList& mimariler)
{
#ifdef Q_OS_MACOS
    const QString cozum = u"Finder'da Kovenar'ı seçip Bilgi Al > \"Rosetta kullanarak aç\" kutusunu "
                          u"işaretleyin ve Kovenar'ı yeniden başlatın."_s;
#else
    const QString cozum = u"Kart sürücüsünün bu bilgisayara uygun sürümünü kurun ve Kovenar'ı yeniden "
                          u"başlatın."_s;
#endif
    return {
        HataKodlari::eimzaSurucuMimari,
        u"e-İmza kart sürücüsü (%1) yalnız %2 için derlenmiş; Kovenar şu an %3 olarak çalışıyor. "_s.arg(
            QFileInfo(yol).fileName(), mimariler.join(u", "_s), surecMimarisi) +
            cozum,
        500,
        {{u"surucu"_s, yol}, {u"surucuMimari"_s, mimariler.join(u',')}, {u"surecMimari"_s, surecMimarisi}}};
}

} // namespace kovenar::imza
