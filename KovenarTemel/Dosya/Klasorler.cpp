/*
 * Finds the program's data and state folders and makes folders that only the user can enter. The
 * places come from the XDG variables or, failing that, from the home folder. klasorHazirla() goes
 * up to the first parent that exists and makes the missing ones on its way back.
 */
#include "KovenarTemel/Dosya/Klasorler.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QDir>
#include <QFile>

#include <cerrno>

#include <sys/stat.h>

namespace kovenar {

namespace {

// A relative path in these variables is invalid and must be ignored.
QString kullaniciKlasoru(const char* degisken, QLatin1StringView yedek)
{
    // An unset variable gives an empty string, which is not absolute, so the fallback applies.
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

void kullaniciKlasorleriniKapat()
{
    for (const QString& klasor : {veriKlasoru(), durumKlasoru()})
        ::chmod(QFile::encodeName(klasor).constData(), 0700);
}

bool klasorHazirla(const QString& yol)
{
    // A trailing slash must go, or the part before the last slash would be the same folder and not
    // its parent.
    const QString temiz = QDir::cleanPath(yol);
    const auto yap = [ad = QFile::encodeName(temiz)] { return ::mkdir(ad.constData(), 0700) == 0; };
    bool yapildi = yap();
    // ENOENT means that a parent is missing; other errors would not go away by making one.
    if (!yapildi && errno == ENOENT && temiz.contains(u'/')) {
        const QString ust = temiz.first(temiz.lastIndexOf(u'/'));
        yapildi = !ust.isEmpty() && klasorHazirla(ust) && yap();
    }
    // Another thread may have made it at any moment.
    if (yapildi || errno != EEXIST)
        return yapildi;
    if (QFileInfo(temiz).isDir())
        return true;
    // Something other than a folder has the name. errno is set anew because EEXIST would sound
    // like success.
    errno = ENOTDIR;
    return false;
}

} // namespace kovenar
