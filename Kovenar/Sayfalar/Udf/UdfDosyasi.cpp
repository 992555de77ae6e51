/*
 * Reads, judges, packs and saves ".udf" containers on disk. A save over an existing file writes
 * the new bytes beside it, lets the two change places, and only then compares what had been there
 * with what the caller knew, to drop it or keep it under a copy's name. Reading asks first why a
 * file might be missing, so that an absent share and an absent file give different errors.
 * Failures travel as std::system_error with errno values, which hataMetni turns into a sentence
 * for the user.
 */
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"

#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Kart/SertifikaBilgisi.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Dosya/DosyaAdi.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QThread>
#include <QUuid>

#include <algorithm>
#include <filesystem>

#include <fcntl.h>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

const QString icerikAdi = u"content.xml"_s;
const QString imzaAdi = u"sign.sgn"_s;
constexpr int paylasimKaydiMs = 200;

[[noreturn]] void firlat(std::errc hata)
{
    throw std::system_error(std::make_error_code(hata));
}

// A share or a stick that isn't there leaves no folder, or an empty one in its place.
bool yeriUzakta(const QString& yol)
{
    // In an existing folder only an empty one under "/mnt/" or "/media/" counts as a mount point
    // with nothing on it; an empty folder elsewhere is just empty.
    const QString klasor = QFileInfo(yol).absolutePath();
    const bool evde = klasor.startsWith(QDir::homePath() + u'/');
    const auto bosMu = [](const QString& yer) {
        return QDir(yer).isEmpty(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot);
    };
    if (QFileInfo::exists(klasor))
        return (klasor.startsWith(u"/mnt/"_s) || klasor.startsWith(u"/media/"_s)) && bosMu(klasor);
    QFileInfo ust(klasor);
    // Climbs to the nearest folder that exists, at the latest the root. Outside the home folder a
    // missing path is taken for a missing mount, as with "/media/usb/a"; inside it only when that
    // nearest folder is empty.
    while (!ust.exists())
        ust.setFile(ust.path());
    return !evde || bosMu(ust.filePath());
}

// Tries "ad (tur).udf", then "ad (tur 2).udf" and so on. exists() follows links and is false for a
// dangling one, hence the second question. The name is free only at this moment, so callers must
// move to it with adlandir.
QString kopyaYolu(const QFileInfo& dosya, const QString& tur)
{
    for (int sira = 1;; ++sira) {
        const QString ek = sira == 1 ? u" (%1)"_s.arg(tur) : u" (%1 %2)"_s.arg(tur).arg(sira);
        const QFileInfo aday(dosya.dir(), dosyaAdiSigdir(dosya.completeBaseName(), ek + u".udf"_s));
        if (!aday.exists() && !aday.isSymLink())
            return aday.filePath();
    }
}

// In the target's own folder, since a rename can't cross file systems.
QString geciciYol(const QFileInfo& hedef)
{
    return hedef.dir().filePath(u".%1.tmp"_s.arg(QUuid::createUuid().toString(QUuid::Id128)));
}

// Replaces nothing, where the file system can promise that.
std::error_code adlandir(const QString& eski, const QString& yeni)
{
    const QByteArray kaynak = QFile::encodeName(eski), hedef = QFile::encodeName(yeni);
    // EINVAL is how a file system answers a flag that it doesn't know; only then does the plain
    // rename follow. Any other failure is final, such as EEXIST for a name that is taken.
    const bool oldu =
        ::renameat2(AT_FDCWD, kaynak.constData(), AT_FDCWD, hedef.constData(), RENAME_NOREPLACE) == 0 ||
        (errno == EINVAL && ::rename(kaynak.constData(), hedef.constData()) == 0);
    return oldu ? std::error_code() : std::error_code(errno, std::generic_category());
}

// The new contents beside the file; once the two have changed places, the old ones.
class YandakiDosya
{
public:
    YandakiDosya(const QByteArray& veri, const QFileInfo& hedef)
        : yol_(geciciYol(hedef))
    {
        AtomikYazici::belgeYaz(veri, yol_, hedef.filePath());
    }
    // The destructor removes the file, so there must be one owner.
    YandakiDosya(const YandakiDosya&) = delete;
    YandakiDosya& operator=(const YandakiDosya&) = delete;
    ~YandakiDosya()
    {
        // A share's recycle bin keeps it under the name that it has then.
        const QString gizli = geciciYol(QFileInfo(yol_));
        // An error code is true on failure, so the file is removed under whichever name it still
        // has. Once yaz has moved it to a copy's name, both calls find nothing.
        QFile::remove(adlandir(yol_, gizli) ? yol_ : gizli);
    }

    const QString& yol() const { return yol_; }

    void yerDegistir(const QFileInfo& hedef)
    {
        // A second call undoes the first, which yaz relies on when something fails after the
        // exchange.
        if (::renameat2(AT_FDCWD, QFile::encodeName(yol_).constData(), AT_FDCWD,
                        QFile::encodeName(hedef.filePath()).constData(), RENAME_EXCHANGE) != 0)
            sirayla(hedef);
        AtomikYazici::adlariEsitle(hedef.path());
    }

private:
    // Shares and some sticks know no exchange. Should the program end before the second rename, she finds her
    // text under the first one's name, which no colleague's save takes in the same instant.
    void sirayla(const QFileInfo& hedef)
    {
        const QString iz = QUuid::createUuid().toString(QUuid::Id128).first(4);
        // The four random digits keep two programs that save at once from choosing the same name.
        const QString eskisi = kopyaYolu(hedef, u"önceki hâli "_s + iz);
        if (const auto hata = adlandir(hedef.filePath(), eskisi))
            throw std::system_error(hata);
        // If the new contents can't take the name, the old ones go back to it and the first error
        // is reported; yol_ still names the new ones, which the destructor then removes.
        if (const auto hata = adlandir(yol_, hedef.filePath())) {
            // Whoever has saved there in between has replaced the old one himself.
            if (adlandir(eskisi, hedef.filePath()) == std::errc::file_exists)
                QFile::remove(eskisi);
            throw std::system_error(hata);
        }
        // From here yol_ names the old contents, just as after a real exchange.
        yol_ = eskisi;
    }

    QString yol_;
};

// The first entry of that name in any letter case. A container that can't be listed gives nothing,
// like one without a signature; imza tells the two apart.
std::optional<QByteArray> imzaGirdisi(QByteArrayView udf)
{
    const auto girdiler = zipOku(udf).value_or(QList<ZipGirdisi>());
    const auto imza =
        std::ranges::find_if(girdiler, [](const ZipGirdisi& girdi) { return girdi.ad.toLower() == imzaAdi; });
    return imza == girdiler.end() ? std::nullopt : std::optional(imza->veri);
}

// Whoever signed it alone, as the certificate names her.
std::optional<QString> tekImzaci(QByteArrayView udf)
{
    const auto imza = imzaGirdisi(udf);
    // Checked without the content: only the number of signers matters here.
    if (!imza || imza::CmsDogrulama::dogrula(*imza).signerCount != 1)
        return {};
    const auto sertifika = imza::CmsDogrulama::imzaciSertifikasi(*imza);
    return sertifika ? imza::SertifikaBilgisi::oku(*sertifika, 0).subject : std::nullopt;
}

// Nothing of the old file is out of reach: whoever signed it alone has signed the new one, too.
bool yenidenYazilir(QByteArrayView eski, QByteArrayView yeni)
{
    const auto belge = UdfBelgeOkuyucu::okuUdf(eski);
    if (!belge || !belge->yitenler.isEmpty())
        return false;
    // Two certificates without a readable subject would compare equal as empty optionals, so the
    // old one's must be there before it is compared.
    const auto imzaci = tekImzaci(eski);
    return UdfDosyasi::imza(eski) == UdfImzasi::yok || (imzaci && imzaci == tekImzaci(yeni));
}

} // namespace

namespace UdfDosyasi {

bool udfMi(const QString& yol)
{
    return yol.endsWith(u".udf", Qt::CaseInsensitive);
}

QString gercekYol(const QString& yol)
{
    // canonicalFilePath is empty for a file that doesn't exist yet. Then its folder is resolved
    // instead: "bag/yeni.udf", where "bag" links to "/mnt/x", becomes "/mnt/x/yeni.udf".
    const QFileInfo dosya(yol);
    const QString asil = dosya.canonicalFilePath();
    if (!asil.isEmpty())
        return asil;
    const QString klasor = QFileInfo(dosya.absolutePath()).canonicalFilePath();
    return QDir(klasor.isEmpty() ? dosya.absolutePath() : klasor).filePath(dosya.fileName());
}

std::error_code yoklugu(const QString& yol)
{
    std::error_code hata;
    // True also when the question itself failed, and then `hata` holds the reason. For a file that
    // is there, or plainly isn't, it is cleared.
    const auto var = [&] {
        return std::filesystem::exists(QFileInfo(yol).filesystemFilePath(), hata) || hata;
    };
    if (var())
        return hata;
    if (yeriUzakta(yol))
        return std::make_error_code(std::errc::no_such_device);
    // While somebody else saves on a share, the name is gone for a moment.
    QThread::msleep(paylasimKaydiMs);
    return var() ? hata : std::make_error_code(std::errc::no_such_file_or_directory);
}

bool uzaktaMi(const std::error_code& hata)
{
    // ENODEV is what yoklugu itself reports for an absent place; the others come up from the
    // system.
    constexpr int hatalar[] = {ENODEV,       ENXIO,       ENOTCONN,  EHOSTDOWN,
                               EHOSTUNREACH, ENETUNREACH, ETIMEDOUT, ESTALE};
    return std::ranges::find(hatalar, hata.value()) != std::end(hatalar);
}

QByteArray oku(const QString& yol)
{
    if (const auto hata = yoklugu(yol))
        throw std::system_error(hata);
    const QFileInfo bilgi(yol);
    // A folder exists, too, and so passes yoklugu.
    if (!bilgi.isFile())
        firlat(std::errc::is_a_directory);
    // Asked before reading, so that a huge file never fills the memory.
    if (bilgi.size() > zipEnBuyukGirdi)
        firlat(std::errc::file_too_large);
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadOnly))
        firlat(std::errc::permission_denied);
    QByteArray veri = dosya.readAll();
    // readAll returns what it got before an error. Without this a torn read would pass for the
    // whole file.
    if (dosya.error() != QFile::NoError)
        firlat(std::errc::io_error);
    return veri;
}

UdfImzasi imza(QByteArrayView udf)
{
    const auto imza = imzaGirdisi(udf);
    // The name stands in the headers also of a container that can't be listed.
    if (!imza)
        return udf.contains("sign.sgn") ? UdfImzasi::dogrulanamadi : UdfImzasi::yok;
    const auto icerik = udfIcerikXml(udf);
    return icerik && imza::CmsDogrulama::dogrula(*imza, *icerik).valid ? UdfImzasi::gecerli
                                                                       : UdfImzasi::dogrulanamadi;
}

QString imzalayan(QByteArrayView udf)
{
    const auto imza = imzaGirdisi(udf);
    const auto sertifika = imza ? imza::CmsDogrulama::imzaciSertifikasi(*imza) : std::nullopt;
    return sertifika ? imza::SertifikaBilgisi::oku(*sertifika, 0).cn.value_or(QString()) : QString();
}

QByteArray paketle(const UdfBelge& belge, QByteArrayView asil)
{
    QList<ZipGirdisi> girdiler{{icerikAdi, UdfXmlYazici::yaz(belge).toUtf8()}};
    // The old signature covers the old content and can't go along. Names are compared in lower
    // case, or a "Content.xml" would stand beside the new entry.
    for (const ZipGirdisi& girdi : zipOku(asil).value_or(QList<ZipGirdisi>()))
        if (const QString ad = girdi.ad.toLower(); ad != icerikAdi && ad != imzaAdi)
            girdiler.append(girdi);
    return zipYaz(girdiler);
}

std::optional<Kopya> yaz(const QByteArray& udf, const QString& yol, const BilinenDosya& bilinen)
{
    if (!QFileInfo::exists(yol)) {
        if (!QFileInfo::exists(QFileInfo(yol).absolutePath()))
            firlat(std::errc::not_a_directory);
        AtomikYazici::belgeYaz(udf, yol);
        return {};
    }
    // The exchange works on names: given a link, it would replace the link and not the file behind
    // it.
    const QFileInfo hedef(QFileInfo(yol).canonicalFilePath());
    // Renaming asks only for rights on the folder, so a write-protected file has to be refused
    // here.
    if (!hedef.isWritable())
        firlat(std::errc::permission_denied);
    YandakiDosya dosya(udf, hedef);
    // What a colleague has saved until this instant is beside it now.
    dosya.yerDegistir(hedef);
    try {
        const QByteArray eski = oku(dosya.yol());
        // Without known bytes nobody can be said to have changed them, so it is no colleague's
        // version.
        const bool baskasinin = !bilinen.veri.isEmpty() && eski != bilinen.veri;
        // His may still be empty: he is writing it.
        if (eski == udf || (!baskasinin && (eski.isEmpty() || bilinen.bizden || yenidenYazilir(eski, udf))))
            return {};
        // Reached for a colleague's version, or for an original that we neither wrote nor could
        // write again in full.
        const Kopya kopya{kopyaYolu(hedef, baskasinin ? u"diğer sürüm"_s : u"özgün"_s), baskasinin};
        if (const auto hata = adlandir(dosya.yol(), kopya.yol))
            throw std::system_error(hata);
        return kopya;
    } catch (const std::system_error&) {
        // Puts the old file back under its name; the new contents are then beside it and go with
        // `dosya`.
        dosya.yerDegistir(hedef);
        throw;
    }
}

QString hataMetni(const std::exception& hata)
{
    const auto* sistem = dynamic_cast<const std::system_error*>(&hata);
    if (!sistem)
        return QString::fromUtf8(hata.what());
    if (uzaktaMi(sistem->code()))
        return u"Dosya bulunamadı; paylaşım ya da bellek bağlı olmayabilir."_s;
    // Some of these are chosen above: ENOTDIR when yaz finds no folder, EISDIR when oku meets
    // something that is no plain file, EFBIG for one over the limit.
    switch (sistem->code().value()) {
    case ENOSPC:
    case EDQUOT:
        return u"Diskte yer kalmadı."_s;
    case EACCES:
    case EPERM:
    case EROFS:
        return u"Dosyaya ya da klasörüne erişim izni yok."_s;
    // So says a share where another program holds the file.
    case EEXIST:
    case EBUSY:
    case ETXTBSY:
        return u"Dosya başka bir programda açık."_s;
    case ENOENT:
        return u"Dosya bulunamadı; adı değişmiş ya da taşınmış olabilir."_s;
    case ENOTDIR:
        return u"Klasör bulunamadı."_s;
    case EISDIR:
        return u"Bu bir dosya değil."_s;
    case EFBIG:
        return u"Dosya çok büyük."_s;
    case EBADMSG:
        return u"Dosyanın içi boşalmış ya da bozulmuş; metni yeniden kaydedin."_s;
    default:
        return qt_error_string(sistem->code().value());
    }
}

QString kisaYol(const QString& yol)
{
    const QString ev = QDir::homePath();
    // The slash keeps "/home/ab" from matching the home folder "/home/a"; "/home/a/x.udf" becomes
    // "~/x.udf".
    return yol == ev || yol.startsWith(ev + u'/') ? u'~' + yol.sliced(ev.size()) : yol;
}

} // namespace UdfDosyasi

} // namespace kovenar::arayuz
