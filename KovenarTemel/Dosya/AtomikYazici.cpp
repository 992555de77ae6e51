#include "KovenarTemel/Dosya/AtomikYazici.h"

#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QUuid>

#include <system_error>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace kovenar {

namespace {

[[noreturn]] void firlat(const char* adim)
{
    throw std::system_error(errno, std::generic_category(), adim);
}

class Tanitici
{
public:
    Tanitici(const QByteArray& yol, int bayraklar, mode_t izinler)
        : fd_(::open(yol.constData(), bayraklar | O_CLOEXEC, izinler))
    {
        if (fd_ < 0)
            firlat("open");
    }
    Tanitici(const Tanitici&) = delete;
    Tanitici& operator=(const Tanitici&) = delete;
    ~Tanitici()
    {
        if (fd_ >= 0)
            ::close(fd_);
    }

    void yaz(QByteArrayView veri)
    {
        while (!veri.isEmpty()) {
            const ssize_t adet = ::write(fd_, veri.data(), size_t(veri.size()));
            if (adet < 0 && errno != EINTR)
                firlat("write");
            veri = veri.sliced(std::max<qsizetype>(adet, 0));
        }
    }
    void izinleriAl(const struct stat& ornek)
    {
        // Only its owner and its group's members can give a file to a group.
        (void)!::fchown(fd_, uid_t(-1), ornek.st_gid);
        // What the umask took away. An office's share refuses this, whatever the rights are.
        (void)!::fchmod(fd_, ornek.st_mode & 0777);
    }
    void esitle()
    {
        if (::fsync(fd_) != 0)
            firlat("fsync");
    }
    void kapat()
    {
        if (::close(std::exchange(fd_, -1)) != 0)
            firlat("close");
    }

private:
    int fd_;
};

// Without the file's own, which may be as long as a name can be.
QString geciciAd(const QFileInfo& hedef)
{
    return u"%1/.%2.%3.tmp"_s.arg(hedef.path(), QString::number(QCoreApplication::applicationPid()),
                                  QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper());
}

// With the rights of `ornek`, or the usual ones where there is no such file; for the user alone without the
// name.
void yerineKoy(QByteArrayView veri, const QString& dosya, const QString& ornek)
{
    const QFileInfo hedef(dosya);
    const QByteArray gecici = QFile::encodeName(geciciAd(hedef));
    struct stat eski = {};
    const bool eskisiVar = !ornek.isEmpty() && ::stat(QFile::encodeName(ornek).constData(), &eski) == 0;
    const mode_t izinler = eskisiVar ? eski.st_mode & 0777 : ornek.isEmpty() ? 0600 : 0666;
    Tanitici yeni(gecici, O_WRONLY | O_CREAT | O_EXCL, izinler);
    try {
        // Before there is anything to read.
        if (eskisiVar)
            yeni.izinleriAl(eski);
        yeni.yaz(veri);
        yeni.esitle();
        yeni.kapat();
        if (::rename(gecici.constData(), QFile::encodeName(dosya).constData()) != 0)
            firlat("rename");
    } catch (...) {
        ::unlink(gecici.constData());
        throw;
    }
    AtomikYazici::adlariEsitle(hedef.path());
}

} // namespace

void AtomikYazici::yaz(QByteArrayView veri, const QString& dosya)
{
    if (!klasorHazirla(QFileInfo(dosya).path()))
        firlat("mkdir");
    klasorsuzYaz(veri, dosya);
}

void AtomikYazici::klasorsuzYaz(QByteArrayView veri, const QString& dosya)
{
    yerineKoy(veri, dosya, {});
}

void AtomikYazici::belgeYaz(QByteArrayView veri, const QString& dosya, const QString& ornek)
{
    yerineKoy(veri, dosya, ornek.isEmpty() ? dosya : ornek);
}

void AtomikYazici::adlariEsitle(const QString& klasor)
{
    const int fd = ::open(QFile::encodeName(klasor).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (fd >= 0) {
        ::fsync(fd);
        ::close(fd);
    }
}

} // namespace kovenar
