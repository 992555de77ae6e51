/*
 * Appends one masked line with time and level per call, and shifts the files along before the
 * newest grows too large. One lock covers masking, rotation and writing, and guards the list of
 * secrets too, so lines do not interleave and a secret once added is masked in later lines.
 */
#include "KovenarAltyapi/Gunluk/DosyaGunlugu.h"

#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QFile>
#include <QFileInfo>

#include <tuple>

#include <fcntl.h>
#include <unistd.h>

namespace kovenar::altyapi {

QString DosyaGunlugu::varsayilanKlasor()
{
    return durumKlasoru();
}

DosyaGunlugu::DosyaGunlugu(QString klasor, const SaatPortu& saat)
    : klasor_(std::move(klasor))
    , saat_(saat)
{
    klasorHazirla(klasor_);
}

void DosyaGunlugu::yaz(GunlukDuzeyi duzey, const QString& metin)
{
    const std::scoped_lock tut(kilit_);
    // Masking precedes the cut, since half a secret at the end would no longer match. Line breaks
    // become spaces to keep an entry on one line.
    const QString maskeli = maskeleyici_.maskele(metin, gizliler_).replace(u'\n', u' ');
    QString satir = isoZamanYaz(saat_.simdiMs()) + u' ' + hamDeger(duzey).leftJustified(5) + u' ';
    const QStringView kesik = ilkGorunur(maskeli, enUzunMetin);
    satir += kesik;
    if (kesik.size() < maskeli.size())
        satir += u'…';
    satir += u'\n';

    const QByteArray baytlar = satir.toUtf8();
    dondur(baytlar.size());
    // Opened anew for each line and after dondur, so that it goes to the current file; a newly
    // created one is open to its owner only.
    const int dosya =
        ::open(QFile::encodeName(anaDosya()).constData(), O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600);
    if (dosya < 0)
        return;
    // If only 40 of 100 bytes fit, the file is shortened by those 40; if that fails, a line break
    // is tried to separate the next entry.
    const auto yazilan = ::write(dosya, baytlar.constData(), size_t(baytlar.size()));
    // Of what a full disk cut off, nothing stays: the next line would continue it.
    if (yazilan > 0 && yazilan < baytlar.size() &&
        ::ftruncate(dosya, ::lseek(dosya, 0, SEEK_CUR) - yazilan) != 0)
        std::ignore = ::write(dosya, "\n", 1);
    ::close(dosya);
}

void DosyaGunlugu::gizliEkle(const QString& gizli)
{
    // maskele skips secrets this short, so there is no use in keeping them.
    if (gorunurUzunluk(gizli) < Maskeleyici::enKisaGizli)
        return;
    const std::scoped_lock tut(kilit_);
    if (!gizliler_.contains(gizli))
        gizliler_ << gizli;
}

void DosyaGunlugu::dondur(qint64 eklenecek) const
{
    // A missing file counts as size 0. With 5,242,800 bytes in the file, a line of 80 still fits
    // exactly, and one of 81 rotates.
    if (QFileInfo(anaDosya()).size() + eklenecek <= enBuyukDosya)
        return;
    const QString onceki = klasor_ + "/ajan.1.log"_L1;
    const QString enEski = klasor_ + "/ajan.2.log"_L1;
    // Shifted from the oldest on, because QFile::rename does not replace an existing file.
    QFile::remove(enEski);
    QFile::rename(onceki, enEski);
    QFile::rename(anaDosya(), onceki);
}

} // namespace kovenar::altyapi
