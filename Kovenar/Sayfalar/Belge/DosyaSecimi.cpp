/*
 * Asks for files with a dialog that does not block, and turns its answer into a task's result.
 * kayitYeriSor builds on secilenDosyalar, then corrects the path and asks again if the corrected
 * one exists. Disk queries go through diskte, because a network share may hang.
 */
#include "Kovenar/Sayfalar/Belge/DosyaSecimi.h"

#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Sayfalar/Belge/DiskIsi.h"

#include <QDir>
#include <QFileDialog>
#include <QWindow>

namespace kovenar::arayuz {

namespace {

// "/ev/Cevap 2025/412" becomes "/ev/Cevap 2025-412" unless the folder "/ev/Cevap 2025" exists.
// Works from the last slash backwards and stops at one that has no digit on both sides, or whose
// folder is there.
QString numarasiAdinda(QString yol)
{
    const auto numarada = [&yol](qsizetype yer) {
        return yer > 0 && yol[yer - 1].isDigit() && yer + 1 < yol.size() && yol[yer + 1].isDigit();
    };
    for (qsizetype yer = yol.lastIndexOf(u'/'); numarada(yer) && !QFileInfo(yol).dir().exists();
         yer = yol.lastIndexOf(u'/'))
        yol[yer] = u'-';
    return yol;
}

} // namespace

Gorev<QStringList> secilenDosyalar(QFileDialog* yeni)
{
    const SayfaTutucu<QFileDialog> secici(yeni);
    const Bekleyis<QStringList> yanit;
    QObject::connect(yeni, &QDialog::finished, yeni, [yanit, yeni](int sonuc) {
        yanit.coz(sonuc == QDialog::Accepted ? yeni->selectedFiles() : QStringList());
    });
    // A dialog destroyed along with its window may never report an end; without this the task
    // would wait forever.
    QObject::connect(yeni, &QObject::destroyed, [yanit] { yanit.coz(); });
    secici->open();
    // Must follow open(): before that the dialog may have no native window to connect to.
    QObject::connect(yeni->windowHandle(), &QWindow::visibleChanged,
                     [yeni] { klavyeyiAltaVer(yeni, yeni->parentWidget()); });
    co_return co_await yanit;
}

Gorev<std::optional<QString>> kayitYeriSor(QFileDialog* secici, QString oneri, QString uzanti)
{
    // Taken now, because the dialog is gone once secilenDosyalar is done, and the question below
    // still needs a parent.
    QWidget* ust = secici->parentWidget();
    secici->setAcceptMode(QFileDialog::AcceptSave);
    secici->selectFile(oneri);
    const QString secilen = (co_await secilenDosyalar(secici)).value(0);
    if (secilen.isEmpty())
        co_return std::nullopt;
    QString yol = co_await diskte([secilen] { return numarasiAdinda(secilen); }, diskYanitiMs);
    // The dialog takes the end of "Ankara 3. Asliye" for an extension.
    if (!yol.endsWith(uzanti, Qt::CaseInsensitive))
        yol += uzanti;
    // It has asked about another file then.
    const QString soru = QFileInfo(yol).fileName() + u" değiştirilsin mi? Bu adla bir dosya zaten var."_s;
    if (yol != secilen && co_await diskte([yol] { return QFileInfo::exists(yol); }, diskYanitiMs) &&
        !co_await onayAl(ust, soru, u"Değiştir"_s))
        co_return std::nullopt;
    co_return yol;
}

} // namespace kovenar::arayuz
