#pragma once

#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"

#include <QSet>

namespace kovenar::hizmet {

// An identity of the archive as the cloud knows it: a lawyer and a citizen with one folder are two.
struct BulutKimligi
{
    QString klasor;
    ArsivTuru tur = ArsivTuru::avukat;

    // "k-…|avukat"
    QString anahtar() const { return klasor + u'|' + hamDeger(tur); }
    static std::optional<BulutKimligi> coz(const QString& anahtar);
    bool operator==(const BulutKimligi&) const = default;
};

// One upload.
struct BulutIs
{
    enum class Tur { kimlik, dosyalar, evraklar, belge, tebligatlar, parca };

    Tur tur = Tur::kimlik;
    BulutKimligi kimlik;
    // The document list's name in the archive, the document's key, or the notification's identifier.
    QString ad = {};
    qint64 parcaNo = 0;

    QString etkinlik() const;
    bool operator==(const BulutIs&) const = default;
};

inline size_t qHash(const BulutIs& is, size_t tohum = 0)
{
    return qHashMulti(tohum, int(is.tur), is.kimlik.klasor, is.ad, is.parcaNo);
}

// The waiting uploads, each once, and the pace of the requests. Times are milliseconds since 1970.
class BulutKuyrugu
{
public:
    qsizetype boyut() const { return isler_.size(); }
    void ekle(const BulutIs& is);
    void basaEkle(const BulutIs& is);
    // The first that is not among the running ones: it has to know what became of its twin.
    std::optional<BulutIs> al(const QList<BulutIs>& calisanlar);
    void kimligiCikar(const BulutKimligi& kimlik);
    void bosalt();

    // Each in a row doubles the wait, from 2 s to 5 minutes.
    void agHatasi(qint64 simdi);
    void agDuzeldi() { ardisikAgHatasi_ = 0; }
    void geriCekilmeyiBitir();
    // Its end, while one runs.
    std::optional<qint64> geriCekilme(qint64 simdi) const;

    // How long the next request has to wait; at 0 it is counted. At most 100 in any minute.
    qint64 istekSirasi(qint64 simdi);

private:
    QList<BulutIs> isler_;
    QSet<BulutIs> kume_;
    int ardisikAgHatasi_ = 0;
    qint64 geriCekilmeBitis_ = 0;
    QList<qint64> istekler_;
};

} // namespace kovenar::hizmet
