#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/Gorev.h"

#include <QVersionNumber>

#include <atomic>
#include <memory>

namespace kovenar {
class HTTPIstemcisi;
}

namespace kovenar::hizmet {

// What fails in updating is thrown as this.
KovenarHatasi guncellemeHatasi(QString ileti);

// Numbers and dots alone, so that a version can name a folder. Null for any other text.
QVersionNumber surumOku(const QString& metin);

// What the maker's feed says of the newest version. Its signature lies beside it, at its address with
// ".imza".
struct SurumAkisi
{
    QVersionNumber surum;
    QString adres;
    qint64 boyut = 0;
    QString sha256;

    // Nothing of the feed is read before its signature holds. The key is Ed25519, its 32 raw bytes.
    static Gorev<SurumAkisi> oku(HTTPIstemcisi& http, QString akisAdresi, QByteArray anahtar);
    // The archive, when it has the promised size and digest. `inen` counts the bytes meanwhile.
    Gorev<QByteArray> indir(HTTPIstemcisi& http, std::shared_ptr<std::atomic<qint64>> inen) const;
};

} // namespace kovenar::hizmet
