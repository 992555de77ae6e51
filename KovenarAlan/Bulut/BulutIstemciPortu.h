#pragma once

#include "KovenarAlan/Bulut/BulutKayitlari.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar {

// The cloud archive. Rows go out as they are; every task may throw a BulutHatasi.
class BulutIstemciPortu
{
public:
    using Satirlar = QList<JSONDegeri>;

    virtual ~BulutIstemciPortu() = default;

    virtual Gorev<BulutSunucuDurumu> durum() = 0;
    // `girdi`: "tc:" and an identity number, or "ortak:" and a station owner's id. Answers the kimlikId.
    virtual Gorev<QString> kimlikKaydet(QString girdi, std::optional<QString> ad, QString tur) = 0;
    virtual Gorev<void> dosyalar(QString kimlikId, Satirlar satirlar) = 0;
    // Answers the keys of the documents whose content the server lacks, or nothing when it doesn't say.
    virtual Gorev<std::optional<QStringList>> evraklar(QString kimlikId, QString dosyaAnahtari,
                                                       JSONDegeri dosya, Satirlar satirlar) = 0;
    // Whether the server already had the document.
    virtual Gorev<bool> belgeYukle(QString kimlikId, QString belgeAnahtari, QByteArray veri,
                                   QString icerikTuru) = 0;
    // The same for the parts.
    virtual Gorev<std::optional<QList<BulutParcaAnahtari>>> tebligatlar(QString kimlikId,
                                                                        Satirlar satirlar) = 0;
    virtual Gorev<void> parcaYukle(QString kimlikId, BulutParcaAnahtari parca, QByteArray veri,
                                   QString icerikTuru) = 0;
    virtual Gorev<void> kimlikSil(QString kimlikId) = 0;
};

} // namespace kovenar
