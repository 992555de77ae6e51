/*
 * Wraps another vault and notes the deletions it refuses in a file, one name to a line. A refused
 * deletion adds a name, and a successful write or a later deletion removes it; reads first retry
 * what is pending, then hide any name still listed. Where both locks are held, tutuluyor_ is taken
 * before kilit_, which guards the list and its file.
 */
#include "KovenarAltyapi/Depo/SozluKasa.h"

#include "KovenarTemel/Dosya/AtomikYazici.h"

#include <QCoreApplication>
#include <QFile>
#include <QThread>

namespace kovenar::altyapi {

SozluKasa::SozluKasa(KasaPortu& asil, QString dosya)
    : asil_(asil)
    , dosya_(std::move(dosya))
{
    QFile kayit(dosya_);
    if (kayit.open(QIODevice::ReadOnly))
        silinecekler_ = QString::fromUtf8(kayit.readAll()).split(u'\n', Qt::SkipEmptyParts);
}

std::optional<QByteArray> SozluKasa::oku(const QString& hesap)
{
    sozleriTut();
    return silinecekler().contains(hesap) ? std::nullopt : asil_.oku(hesap);
}

void SozluKasa::yaz(const QByteArray& veri, const QString& hesap)
{
    // Covers both steps: otherwise sozleriTut could delete the new secret before its name has left
    // the list.
    const std::scoped_lock tut(tutuluyor_);
    asil_.yaz(veri, hesap);
    sozYaz(hesap, false);
}

void SozluKasa::sormadanYaz(const QByteArray& veri, const QString& hesap)
{
    const std::scoped_lock tut(tutuluyor_);
    asil_.sormadanYaz(veri, hesap);
    sozYaz(hesap, false);
}

void SozluKasa::sil(const QString& hesap)
{
    try {
        asil_.sil(hesap);
    } catch (const KovenarHatasi& hata) {
        try {
            sozYaz(hesap, true);
        } catch (const std::exception&) {
            // If the name cannot be noted either, the deletion has failed for good, and the caller
            // gets the vault's error, not the file's.
            throw KovenarHatasi(hata);
        }
    }
}

// The main thread does not wait for it.
void SozluKasa::sozleriTut()
{
    const auto* uygulama = QCoreApplication::instance();
    if (silinecekler().isEmpty() || (uygulama && QThread::currentThread() == uygulama->thread()))
        return;
    const std::scoped_lock tut(tutuluyor_);
    try {
        // The list is fetched under the lock, so a name that a writer has just cleared is not
        // deleted. It is a copy, which lets sozYaz change the original during the loop. The first
        // failure ends the round.
        for (const QString& hesap : silinecekler()) {
            asil_.sil(hesap);
            sozYaz(hesap, false);
        }
    } catch (const std::exception&) {
        // Later, then.
    }
}

QStringList SozluKasa::silinecekler() const
{
    const std::scoped_lock tut(kilit_);
    return silinecekler_;
}

void SozluKasa::sozYaz(const QString& hesap, bool silinecek)
{
    const std::scoped_lock tut(kilit_);
    // Nothing changes, so the file is left alone; this also keeps a name from being listed twice.
    if (silinecekler_.contains(hesap) == silinecek)
        return;
    QStringList yeni = silinecekler_;
    if (silinecek)
        yeni.append(hesap);
    else
        yeni.removeAll(hesap);
    // The file comes first: if writing throws, the list in memory still matches what is on disk.
    AtomikYazici::yaz(yeni.join(u'\n').toUtf8(), dosya_);
    silinecekler_ = yeni;
}

} // namespace kovenar::altyapi
