/*
 * Opens a folder and holds a flock on its descriptor until the destructor closes it.
 */
#include "KovenarHizmetler/Guncelleme/KlasorKilidi.h"

#include <QFile>

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace kovenar::hizmet {

KlasorKilidi::KlasorKilidi(const QString& klasor, Tur tur)
    : fd_(::open(QFile::encodeName(klasor).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC))
{
    const int islem = tur == Tur::ortak ? LOCK_SH : tur == Tur::tek ? LOCK_EX : LOCK_EX | LOCK_NB;
    // Only EWOULDBLOCK, the answer to LOCK_NB, means another holder; other failures leave
    // baskasinda_ false.
    baskasinda_ = ::flock(fd_, islem) != 0 && errno == EWOULDBLOCK;
}

KlasorKilidi::~KlasorKilidi()
{
    if (fd_ >= 0)
        ::close(fd_);
}

} // namespace kovenar::hizmet
