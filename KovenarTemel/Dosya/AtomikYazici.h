#pragma once

#include <QByteArray>
#include <QString>

namespace kovenar {

// Replaces a file so that readers see the old contents or the whole new ones, also after a power cut.
// Throws std::system_error; nothing is left behind then.
struct AtomikYazici
{
    // The program's own data: for the user alone from its first moment on. Makes missing folders.
    static void yaz(QByteArrayView veri, const QString& dosya);
    static void klasorsuzYaz(QByteArrayView veri, const QString& dosya);
    // A document where the user wants it: colleagues may open it like any other of her files there. It gets
    // the rights of `ornek`, which is the file that it replaces unless another is named.
    static void belgeYaz(QByteArrayView veri, const QString& dosya, const QString& ornek = {});
    // Has the folder's names survive a power cut, too; some file systems cannot promise that.
    static void adlariEsitle(const QString& klasor);
};

} // namespace kovenar
