#pragma once

#include "KovenarHizmetler/Bulut/BulutKuyrugu.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

#include <QHash>
#include <QMap>

namespace kovenar::hizmet {

// What is known to be in one account's cloud archive.
struct BulutKaliciDurum
{
    struct Kimlik
    {
        QString kimlikId;
        QString tcMaske;
        std::optional<QString> ad = {};
        std::optional<qint64> sonSenkron = {};
        // By its name in the archive, the digest of each list as it was last sent whole, of the sidecar of
        // each uploaded copy that is bound to a live id, and of the `kunye` of each other row whose key may
        // become another document's.
        QHash<QString, QString> gonderilen = {};
        // The keys of documents and of notifications' parts.
        QSet<QString> bulutta = {};
        bool operator==(const Kimlik&) const = default;
    };

    bool acik = false;
    // A digest of the account's identifier.
    std::optional<QString> hesap;
    // The others that have agreed to the uploads here.
    QStringList acikHesaplar;
    QMap<QString, Kimlik> kimlikler;
    // What was deleted from the cloud, here or elsewhere: an account's digest and an identity each. It stays
    // away until that account switches the uploads on anew.
    QStringList silinenler;

    // Nothing when anything in it is missing or of another kind.
    static std::optional<BulutKaliciDurum> coz(const JSONDegeri& deger);
    JSONDegeri jsonDegeri() const;
    bool operator==(const BulutKaliciDurum&) const = default;
};

// That state with its file, which is read and written off the main thread. An upload whose record is lost
// only costs a question to the server, so the file is rewritten once a hundredth of it has changed: one
// more document costs the same in an archive of any size.
class BulutDefteri
{
public:
    BulutDefteri(QString dosya, SaatPortu& saat)
        : dosya_(std::move(dosya))
        , saat_(saat)
    {}

    // Reads the file the first time; a damaged one gives a fresh state. Await it before all else.
    Gorev<void> hazirla();
    BulutKaliciDurum* operator->() { return &durum_; }
    const BulutKaliciDurum* operator->() const { return &durum_; }
    // Null while it is not registered. Good until the next wait.
    BulutKaliciDurum::Kimlik* bul(const BulutKimligi& kimlik);

    // Something has gone up.
    void degisti() { ++degisen_; }
    // When enough has changed, and while work goes on at most every 5 s.
    void gerekirseKaydet(bool isBitti);
    void kaydet() { kapsam_.baslat(yaz()); }
    // Until everything is in the file.
    Gorev<void> bosalt();
    // A fresh state, and no file.
    Gorev<void> sil();

private:
    Gorev<void> yaz();

    const QString dosya_;
    SaatPortu& saat_;
    BulutKaliciDurum durum_;
    bool okundu_ = false;
    qint64 degisen_ = 0;
    qint64 sonKayit_ = 0;
    SeriKilit kilit_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
