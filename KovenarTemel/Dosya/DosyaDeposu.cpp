/*
 * Stores byte arrays as files under one folder. Reading, writing and removing first turn the name
 * into a path with yol(), which refuses names that could lead out. After a failure orada() tells a
 * missing file from one that cannot be reached, so that a passing fault is not taken for an empty
 * store.
 */
#include "KovenarTemel/Dosya/DosyaDeposu.h"

#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QFile>
#include <QStringList>

#include <cerrno>
#include <system_error>

#include <sys/stat.h>

namespace kovenar {

namespace {

// A folder that cannot be searched says nothing about the file: it counts as there.
bool orada(const QString& yol)
{
    // lstat() does not follow links, so a link whose target is gone still counts as there.
    struct stat bilgi;
    return ::lstat(QFile::encodeName(yol).constData(), &bilgi) == 0 || errno != ENOENT;
}

} // namespace

DosyaDeposu::DosyaDeposu(QString klasor)
    : klasor_(std::move(klasor))
{
    klasorHazirla(klasor_);
}

std::optional<QString> DosyaDeposu::yol(const QString& ad) const
{
    // Whole path parts are compared: "a/../b" is refused, "a..b" is allowed. A NUL would end the
    // path early in the system calls.
    if (ad.isEmpty() || ad.split(u'/').contains(".."_L1) || ad.contains(QChar(u'\0')))
        return std::nullopt;
    return klasor_ + u'/' + ad;
}

DepoOkuma DosyaDeposu::oku(const QString& ad) const
{
    const auto dosyaYolu = yol(ad);
    if (!dosyaYolu)
        return DepoOkuma::Durum::yok;
    QFile dosya(*dosyaYolu);
    if (!dosya.open(QIODevice::ReadOnly))
        return orada(*dosyaYolu) ? DepoOkuma::Durum::erisilemedi : DepoOkuma::Durum::yok;
    QByteArray veri = dosya.readAll();
    // readAll() returns what it got before a fault, so only the error state tells a short result
    // from a whole one.
    if (dosya.error() != QFileDevice::NoError)
        return DepoOkuma::Durum::erisilemedi;
    return veri;
}

bool DosyaDeposu::yaz(const QString& ad, const QByteArray& veri)
{
    const auto dosyaYolu = yol(ad);
    if (!dosyaYolu)
        return false;
    try {
        AtomikYazici::klasorsuzYaz(veri, *dosyaYolu);
        return true;
    } catch (const std::system_error&) {
        return false;
    }
}

bool DosyaDeposu::sil(const QString& ad)
{
    const auto dosyaYolu = yol(ad);
    // A failed removal still succeeds when the file is not there.
    return dosyaYolu && (QFile::remove(*dosyaYolu) || !orada(*dosyaYolu));
}

} // namespace kovenar
