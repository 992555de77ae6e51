/*
 * Tests the atomic writer, the folders taken from the environment and the file store, on a real
 * disk in temporary folders. The program defines fsync and fchmod itself, so the writer's calls
 * land here and go on to the kernel unless izinHatasi is set. A test sets the two globals around
 * the write it watches and resets them afterwards, since the hook refers to the test's locals.
 */
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <atomic>
#include <functional>
#include <system_error>
#include <thread>
#include <vector>

#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

using namespace kovenar;

namespace {

// Hears what the disk is told to keep, by inode.
std::function<void(ino_t)> esitlenirken;
// The error by which a share refuses every change of rights.
int izinHatasi = 0;

// Gives -1 for a path that can't be examined, which no expected mode equals.
int izinler(const QString& yol)
{
    struct stat bilgi
    {};
    return ::stat(QFile::encodeName(yol).constData(), &bilgi) == 0 ? int(bilgi.st_mode & 0777) : -1;
}

ino_t inode(const QString& yol)
{
    struct stat bilgi
    {};
    return ::stat(QFile::encodeName(yol).constData(), &bilgi) == 0 ? bilgi.st_ino : 0;
}

QByteArray icerik(const QString& yol)
{
    QFile dosya(yol);
    return dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray("yok");
}

QStringList dosyalar(const QString& klasor)
{
    // Hidden files are listed too, or a leftover temporary file with a leading dot would go
    // unseen.
    return QDir(klasor).entryList(QDir::Files | QDir::Hidden);
}

} // namespace

// In place of the C library's, for this whole program.
extern "C" int fsync(int fd)
{
    struct stat bilgi
    {};
    // The hook runs before the sync, so it sees what the name shows while the sync is still to
    // come.
    if (esitlenirken && ::fstat(fd, &bilgi) == 0)
        esitlenirken(bilgi.st_ino);
    // A call of fsync would land in this function again, so the kernel is called directly.
    return int(::syscall(SYS_fsync, fd));
}

extern "C" int fchmod(int fd, mode_t izinler)
{
    if (!izinHatasi)
        return int(::syscall(SYS_fchmod, fd, izinler));
    errno = izinHatasi;
    return -1;
}

TEST(AtomikYazici, theContentsReachTheDiskBeforeTheNameAndTheNameBeforeItReturns)
{
    const QTemporaryDir gecici;
    const QString dosya = gecici.filePath(u"a"_s);
    AtomikYazici::yaz("eski", dosya);
    QByteArrayList gorulen;
    std::vector<ino_t> esitlenenler;
    esitlenirken = [&](ino_t hangisi) {
        gorulen << icerik(dosya);
        esitlenenler.push_back(hangisi);
    };
    AtomikYazici::yaz("yeni", dosya);
    esitlenirken = nullptr;
    // At the first sync the name still shows the old contents, as the new ones are in a file of
    // their own; at the second, that of the folder, it shows the new ones. The first inode is
    // dosya's afterwards because the file was renamed, not copied.
    EXPECT_EQ(gorulen, (QByteArrayList{"eski", "yeni"}));
    EXPECT_EQ(esitlenenler, (std::vector{inode(dosya), inode(gecici.path())}));
}

TEST(AtomikYazici, KlasoruyleYazarVeYerineKoyar)
{
    const QTemporaryDir gecici;
    const QString klasor = gecici.filePath(u"a/b"_s);
    const QString dosya = klasor + "/ayarlar.json"_L1;
    AtomikYazici::yaz("ilk", dosya);
    EXPECT_EQ(izinler(klasor), 0700);
    EXPECT_EQ(izinler(gecici.filePath(u"a"_s)), 0700);
    // Widened by hand to show that yaz doesn't keep the old rights but makes the file private
    // again.
    ASSERT_EQ(::chmod(QFile::encodeName(dosya).constData(), 0644), 0);
    AtomikYazici::yaz("ikinci", dosya);
    EXPECT_EQ(icerik(dosya), "ikinci");
    EXPECT_EQ(izinler(dosya), 0600);
    EXPECT_EQ(dosyalar(klasor), QStringList(u"ayarlar.json"_s));
}

TEST(AtomikYazici, aDocumentGetsTheRightsOfItsFolderMatesAndKeepsThem)
{
    const QTemporaryDir gecici;
    const QString dosya = gecici.filePath(u"a.udf"_s), kopya = gecici.filePath(u"kopya.udf"_s);
    // This mask turns 0666 into 0664 for a new document. Under 0077 it would be 0600, so the later
    // 0664 comes from the replaced file or, for the copy, from the third argument.
    const mode_t eski = ::umask(0002);
    AtomikYazici::belgeYaz("a", dosya);
    EXPECT_EQ(izinler(dosya), 0664);
    ::umask(0077);
    AtomikYazici::belgeYaz("b", dosya);
    AtomikYazici::belgeYaz("a", kopya, dosya);
    ::umask(eski);
    EXPECT_EQ(izinler(dosya), 0664);
    EXPECT_EQ(izinler(kopya), 0664);
    EXPECT_EQ(icerik(dosya), "b");
}

TEST(AtomikYazici, aShareThatRefusesRightsTakesTheDocumentAndAPrivateOneStaysPrivate)
{
    const QTemporaryDir gecici;
    const QString dosya = gecici.filePath(u"a.udf"_s);
    const mode_t eski = ::umask(0022);
    // With 0, fchmod works. Under the mask 0022 a file can be created with exactly 0600 or 0644,
    // so the right mode is within reach even when fchmod refuses.
    for (const int hata : {EOPNOTSUPP, EPERM, 0}) {
        for (const int izin : {0600, 0644}) {
            AtomikYazici::yaz("a", dosya);
            ASSERT_EQ(::chmod(QFile::encodeName(dosya).constData(), mode_t(izin)), 0);
            // Collects the rights of the files in the folder at every sync, the temporary one
            // included. Equal to izin at the end, it shows that none was open wider than the
            // document.
            int enGenis = 0;
            esitlenirken = [&](ino_t) {
                for (const QString& ad : dosyalar(gecici.path()))
                    enGenis |= izinler(gecici.filePath(ad));
            };
            izinHatasi = hata;
            EXPECT_NO_THROW(AtomikYazici::belgeYaz("b", dosya)) << hata;
            izinHatasi = 0;
            esitlenirken = nullptr;
            EXPECT_EQ(icerik(dosya), "b");
            EXPECT_EQ(izinler(dosya), izin);
            EXPECT_EQ(enGenis, izin);
        }
    }
    ::umask(eski);
}

TEST(AtomikYazici, AyniAndaYapilanKlasoreYazar)
{
    const QTemporaryDir gecici;
    std::atomic<int> hatalar = 0;
    for (int i = 0; i < 100; ++i) {
        // The vector joins its threads at the end of each round. The four writers of a round need
        // the same missing folders and may make them at the same time.
        std::vector<std::jthread> yazarlar;
        for (int j = 0; j < 4; ++j)
            yazarlar.emplace_back([&, dosya = gecici.filePath(u"%1/a/b/%2"_s.arg(i).arg(j))] {
                try {
                    AtomikYazici::yaz("x", dosya);
                } catch (const std::system_error&) {
                    ++hatalar;
                }
            });
    }
    EXPECT_EQ(hatalar, 0);
}

TEST(AtomikYazici, BasaramazsaIzBirakmaz)
{
    const QTemporaryDir gecici;
    // A file can't be renamed onto a folder that isn't empty; the failed write has to remove its
    // temporary file.
    ASSERT_TRUE(QDir(gecici.path()).mkpath(u"hedef/dolu"_s));
    EXPECT_THROW(AtomikYazici::yaz("x", gecici.filePath(u"hedef"_s)), std::system_error);
    EXPECT_TRUE(dosyalar(gecici.path()).isEmpty());
    AtomikYazici::yaz("x", gecici.filePath(u"dosya"_s));
    EXPECT_THROW(AtomikYazici::yaz("x", gecici.filePath(u"dosya/alt/ad"_s)), std::system_error);
}

TEST(Klasorler, OrtamdanGelir)
{
    const QByteArray eski = qgetenv("XDG_STATE_HOME");
    qputenv("XDG_STATE_HOME", "/var/ornek");
    EXPECT_EQ(durumKlasoru(), u"/var/ornek/Kovenar"_s);
    qputenv("XDG_STATE_HOME", "goreli");
    EXPECT_EQ(durumKlasoru(), QDir::homePath() + "/.local/state/Kovenar"_L1);
    // Null means that the variable wasn't set at all, so it is removed and not set to nothing.
    eski.isNull() ? (void)qunsetenv("XDG_STATE_HOME") : (void)qputenv("XDG_STATE_HOME", eski);
}

TEST(DosyaDeposu, YokIleOkunamayaniAyirir)
{
    const QTemporaryDir gecici;
    DosyaDeposu depo(gecici.filePath(u"depo"_s));
    EXPECT_EQ(izinler(depo.klasor()), 0700);
    EXPECT_EQ(depo.oku(u"a.enc"_s), DepoOkuma::Durum::yok);
    EXPECT_TRUE(depo.sil(u"a.enc"_s));
    EXPECT_TRUE(depo.yaz(u"a.enc"_s, QByteArray()));
    EXPECT_EQ(depo.oku(u"a.enc"_s), DepoOkuma(QByteArray()));
    EXPECT_EQ(izinler(depo.klasor() + "/a.enc"_L1), 0600);

    ASSERT_TRUE(QDir(depo.klasor()).mkdir(u"klasor"_s));
    // A folder under that name is there but can't be read as a file, which must not look like yok.
    EXPECT_EQ(depo.oku(u"klasor"_s), DepoOkuma::Durum::erisilemedi);
    EXPECT_FALSE(depo.sil(u"klasor"_s));
    EXPECT_TRUE(depo.yaz(u"klasor/b"_s, "b"));
    EXPECT_EQ(depo.oku(u"klasor/b"_s).varsa(), QByteArray("b"));

    EXPECT_TRUE(depo.sil(u"a.enc"_s));
    EXPECT_EQ(depo.oku(u"a.enc"_s), DepoOkuma::Durum::yok);
}

TEST(DosyaDeposu, KlasorundenCikmaz)
{
    const QTemporaryDir gecici;
    AtomikYazici::yaz("disarida", gecici.filePath(u"dis"_s));
    DosyaDeposu depo(gecici.filePath(u"depo"_s));
    // dis lies beside the store, so "../dis" exists, yet the store answers yok. The second name
    // climbs out only after entering a, so a look at its beginning wouldn't be enough.
    for (const QString& ad : {u"../dis"_s, u"a/../../dis"_s, u""_s}) {
        EXPECT_FALSE(depo.yaz(ad, "x")) << ad.toStdString();
        EXPECT_FALSE(depo.sil(ad)) << ad.toStdString();
        EXPECT_EQ(depo.oku(ad), DepoOkuma::Durum::yok) << ad.toStdString();
    }
    EXPECT_FALSE(depo.yaz(u"olmayan/a"_s, "x"));
    EXPECT_EQ(icerik(gecici.filePath(u"dis"_s)), "disarida");
}
