/*
 * Adds, activates and removes versions of the program in its own folder. bul recognises that
 * folder by the running program's path. ac unpacks an archive into a temporary folder, tries the
 * program and renames the result into place; only then can etkinlestir point the link at it. These
 * two and temizle take a sole lock on the versions folder, so they run one at a time even across
 * processes. Each object also holds a shared lock on the running version's folder, which temizle
 * respects.
 */
#include "KovenarHizmetler/Guncelleme/KurulumKlasoru.h"

#include "KovenarHizmetler/Guncelleme/SurumAkisi.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>

#include <cstdio>

#include <fcntl.h>
#include <unistd.h>

namespace kovenar::hizmet {

namespace {

const QString surumler = u"/surumler/"_s;
const QString guncel = u"/guncel"_s;
const QString ikili = u"/bin/kovenar"_s;
const QString yarimOnEki = u".yarim-"_s;

// What it wrote, when it succeeded.
std::optional<QByteArray> calistir(const QString& program, const QStringList& argumanlar,
                                   const QByteArray& girdi = {})
{
    QProcess surec;
    surec.start(program, argumanlar);
    surec.write(girdi);
    // tar reads the archive from its standard input and needs to see the end of it.
    surec.closeWriteChannel();
    // After two minutes the call counts as failed, and QProcess kills the program when it is
    // destroyed.
    if (!surec.waitForFinished(120'000) || surec.exitStatus() != QProcess::NormalExit ||
        surec.exitCode() != 0)
        return std::nullopt;
    return surec.readAllStandardOutput().trimmed();
}

void denetle(bool oldu)
{
    // The message takes its reason from errno, so the check has to follow the failed call
    // directly.
    if (!oldu)
        throw guncellemeHatasi(u"Güncelleme kurulum klasörüne yazılamadı: "_s + qt_error_string());
}

// After a power cut no name may stand for files that are not on the disk.
void tasi(const QString& eski, const QString& yeni)
{
    const int klasor = ::open(QFile::encodeName(QFileInfo(yeni).path()).constData(), O_RDONLY | O_CLOEXEC);
    denetle(klasor >= 0);
    const auto kapat = qScopeGuard([klasor] { ::close(klasor); });
    // Contents go to the disk before the rename gives them their final name. A link skips this
    // sync.
    denetle(QFileInfo(eski).isSymLink() || ::syncfs(klasor) == 0);
    denetle(std::rename(QFile::encodeName(eski).constData(), QFile::encodeName(yeni).constData()) == 0);
    ::fsync(klasor);
}

} // namespace

// kullanim_ is built from kok_ and calisan_ and must stay declared after them.
KurulumKlasoru::KurulumKlasoru(QString kok, QVersionNumber calisan)
    : kok_(std::move(kok))
    , calisan_(std::move(calisan))
    , kullanim_(
          std::make_shared<KlasorKilidi>(kok_ + surumler + calisan_.toString(), KlasorKilidi::Tur::ortak))
{}

std::optional<KurulumKlasoru> KurulumKlasoru::bul(const QString& programYolu)
{
    const QString yol = QFileInfo(programYolu).canonicalFilePath();
    // "/opt/kovenar/surumler/1.2.0/bin/kovenar" gives the root "/opt/kovenar" and the version
    // 1.2.0. The path is then put together again from both and has to match exactly.
    const QString kok = yol.section(u'/', 0, -5);
    const QVersionNumber surum = surumOku(yol.section(u'/', -3, -3));
    if (surum.isNull() || yol != kok + surumler + surum.toString() + ikili ||
        !QFileInfo(kok + guncel).isSymLink())
        return std::nullopt;
    return KurulumKlasoru(kok, surum);
}

bool KurulumKlasoru::yazilabilir() const
{
    return QFileInfo(kok_).isWritable() && QFileInfo(kok_ + surumler).isWritable();
}

QString KurulumKlasoru::program() const
{
    return kok_ + guncel + ikili;
}

QStringList KurulumKlasoru::girdiler() const
{
    // QDir::Hidden is needed for the ".yarim-" folders, which temizle has to find.
    return QDir(kok_ + surumler)
        .entryList(QDir::Dirs | QDir::Hidden | QDir::NoDotAndDotDot | QDir::NoSymLinks);
}

std::optional<QVersionNumber> KurulumKlasoru::bekleyen() const
{
    QVersionNumber enYeni = calisan_;
    for (const QString& ad : girdiler())
        enYeni = std::max(enYeni, surumOku(ad));
    return enYeni == calisan_ ? std::nullopt : std::optional(enYeni);
}

void KurulumKlasoru::ac(const QByteArray& arsiv, const QVersionNumber& surum) const
{
    const KlasorKilidi sira(kok_ + surumler, KlasorKilidi::Tur::tek);
    // Checked under the lock, as another program may have unpacked this version during the wait.
    if (girdiler().contains(surum.toString()))
        return;
    // It lies beside the versions so that the rename stays on one file system. It removes itself
    // when a later step throws.
    const QTemporaryDir yarim(kok_ + surumler + yarimOnEki + u"XXXXXX"_s);
    denetle(yarim.isValid());
    const QString icYol = u"kovenar"_s + surumler + surum.toString();
    if (!calistir(u"tar"_s, {u"-xzf"_s, u"-"_s, u"--no-same-owner"_s, u"-C"_s, yarim.path(), icYol}, arsiv))
        throw guncellemeHatasi(u"Güncelleme açılamadı. Diskte yer olduğunu denetleyin."_s);
    // A program that doesn't start or fails gives nothing, which differs from every version text.
    if (calistir(yarim.filePath(icYol) + ikili, {u"--surum"_s}) != surum.toString().toLatin1())
        throw guncellemeHatasi(u"Yeni sürüm bu bilgisayarda çalışmıyor; kurulmadı."_s);
    tasi(yarim.filePath(icYol), kok_ + surumler + surum.toString());
}

void KurulumKlasoru::etkinlestir(const QVersionNumber& surum) const
{
    // Without its leading slash the target is relative to the root, where the link ends up. The
    // rename then replaces the old link in one step, so guncel is never absent.
    const QString hedef = surumler.sliced(1) + surum.toString();
    if (!QFileInfo(kok_ + u'/' + hedef + ikili).isExecutable())
        throw guncellemeHatasi(u"İndirilen güncelleme kurulum klasöründe bulunamadı."_s);
    const KlasorKilidi sira(kok_ + surumler, KlasorKilidi::Tur::tek);
    const QTemporaryDir yarim(kok_ + surumler + yarimOnEki + u"XXXXXX"_s);
    denetle(yarim.isValid() && QFile::link(hedef, yarim.path() + guncel));
    tasi(yarim.path() + guncel, kok_ + guncel);
}

void KurulumKlasoru::temizle() const
{
    // ac holds this lock while unpacking, so a ".yarim-" folder found here belongs to no update
    // still under way.
    const KlasorKilidi sira(kok_ + surumler, KlasorKilidi::Tur::tek);
    const QString etkin = QFileInfo(QFileInfo(kok_ + guncel).symLinkTarget()).fileName();
    for (const QString& ad : girdiler()) {
        const QVersionNumber surum = surumOku(ad);
        // With 1.3.0 running and the link on 1.2.0, 1.1.0 goes, while 1.2.0 and a newer 1.4.0
        // stay. Folders with other names are left alone.
        const bool artik = ad.startsWith(yarimOnEki) || (!surum.isNull() && surum < calisan_ && ad != etkin);
        if (artik && !KlasorKilidi(kok_ + surumler + ad, KlasorKilidi::Tur::bossaTek).baskasinda())
            QDir(kok_ + surumler + ad).removeRecursively();
    }
}

} // namespace kovenar::hizmet
