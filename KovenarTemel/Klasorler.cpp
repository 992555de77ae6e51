/*
 * Finds the user's data and state folders from the XDG variables, and makes folders along with
 * their missing parents.
 */
#include "KovenarTemel/Klasorler.h"

#include "KovenarTemel/Metin.h"

#include <QDir>
#include <QFile>

#include <cerrno>

#include <sys/stat.h>

namespace kovenar {

namespace {

// A relative path in these variables is invalid and must be ignored.
QString kullaniciKlasoru(const char* degisken, QLatin1StringView yedek)
{
    const QString yol = qEnvironmentVariable(degisken);
    return (QDir::isAbsolutePath(yol) ? yol : QDir::homePath() + yedek) + "/Kovenar"_L1;
}

} // namespace

QString veriKlasoru()
{
    return kullaniciKlasoru("XDG_DATA_HOME", "/.local/share"_L1);
}

QString durumKlasoru()
{
    return kullaniciKlasoru("XDG_STATE_HOME", "/.local/state"_L1);
}

// Tries the whole path first and climbs only on ENOENT: with just "/a" there, "/a/b/c" makes
// "/a/b" and then itself. New folders are open to their owner alone; one that exists keeps its
// mode.
bool klasorHazirla(const QString& yol)
{
    const QString temiz = QDir::cleanPath(yol);
    if (::mkdir(QFile::encodeName(temiz).constData(), 0700) == 0)
        return true;
    if (errno == ENOENT && temiz.contains(u'/')) {
        const QString ust = temiz.first(temiz.lastIndexOf(u'/'));
        return !ust.isEmpty() && klasorHazirla(ust) &&
               ::mkdir(QFile::encodeName(temiz).constData(), 0700) == 0;
    }
    if (errno != EEXIST)
        return false;
    if (QFileInfo(temiz).isDir())
        return true;
    // mkdir said EEXIST, which would hide from a caller reading errno that something other than a
    // folder is in the way.
    errno = ENOTDIR;
    return false;
}

} // namespace kovenar
