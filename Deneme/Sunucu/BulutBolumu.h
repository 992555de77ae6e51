#pragma once

#include "Deneme/Sunucu/SunucuBolumu.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QHash>
#include <QSet>

namespace kovenar::deneme {

// The server's cloud archive, in memory: each account has its identities and a quota.
class BulutBolumu final : public SunucuBolumu
{
public:
    struct Kimlik
    {
        QString tc;
        QString tur;
        std::optional<QString> ad = {};
        std::optional<qint64> sonSenkron = {};
        QSet<QString> dosyalar = {};
        // What the lists have announced and what has come of it, by a document's key or "id/part".
        QSet<QString> bilinenler = {};
        QHash<QString, QByteArray> icerikler = {};
        // The documents' rows, by their keys.
        QHash<QString, JSONDegeri> satirlar = {};
    };
    using Hesap = QMap<QString, Kimlik>;

    explicit BulutBolumu(SaatPortu& saat)
        : saat_(saat)
    {}

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;
    Hesap& hesap(const QString& belirtec) { return hesaplar_[u"Bearer "_s + belirtec]; }

    qint64 kota = 200'000'000;

private:
    Cevap durum(const Hesap& hesap) const;
    Cevap yukle(Hesap& hesap, Kimlik& kimlik, const QString& anahtar, const HTTPIstegi& istek) const;

    SaatPortu& saat_;
    QMap<QString, Hesap> hesaplar_;
};

} // namespace kovenar::deneme
