/*
 * Keeps earlier texts of files as separate copies in one folder per user. Each is named by a
 * digest of the cleaned path, a dash and the time in milliseconds. That name is the only index:
 * the constructor reads the age from it and removes expired copies, halleri() lists by it, and
 * oku() takes a name that halleri() returned.
 */
#include "Kovenar/Sayfalar/Editor/OncekiHaller.h"

#include "Kovenar/Sayfalar/Editor/KurtarmaKopyasi.h"
#include "KovenarAlan/Hesap/KisiOzeti.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QDir>

namespace kovenar::arayuz {

namespace {

constexpr qint64 omurMs = 30LL * 24 * 60 * 60 * 1000;

QString kok(const ArayuzOrtami& ortam)
{
    return ortam.tercihler.klasor() + u"/Kurtarma/Onceki"_s;
}

} // namespace

OncekiHaller::OncekiHaller(const ArayuzOrtami& ortam, const QString& kullaniciId)
    : ortam_(ortam)
    , klasor_(kok(ortam) + u'/' + kisiOzeti(kullaniciId))
{
    // A name without a readable number gives 0 and so counts as expired.
    for (const QString& dosya : QDir(klasor_).entryList(QDir::Files)) {
        if (dosya.section(u'.', 0, 0).section(u'-', 1).toLongLong() < ortam.saat.simdiMs() - omurMs)
            QFile::remove(klasor_ + u'/' + dosya);
    }
}

void OncekiHaller::sakla(const QString& yol, const QByteArray& udf) const
{
    const auto depo = ortam_.kaynakDeposu.servisler().sifreliDepo(klasor_);
    // Two may come at once.
    const auto haller = halleri(yol);
    // If the newest copy has the time 5000 and the clock still says 5000, this one gets 5001, so
    // it has a name of its own and sorts first.
    const qint64 an = std::max(ortam_.saat.simdiMs(), haller.isEmpty() ? 0 : haller.first().zamanMs + 1);
    const QString ad = u"%1-%2"_s.arg(kisiOzeti(QDir::cleanPath(yol))).arg(an);
    if (KurtarmaKopyasi::kopyaYaz(*depo, klasor_, ad, udf) == KurtarmaKopyasi::Kopya::eksik)
        qWarning("A file's earlier text could not be kept");
}

QList<OncekiHaller::Hal> OncekiHaller::halleri(const QString& yol) const
{
    QList<Hal> sonuc;
    const QDir klasor(klasor_);
    // Reversed name order is newest first because the times have equally many digits.
    for (const QString& dosya : klasor.entryList({kisiOzeti(QDir::cleanPath(yol)) + u"-*"_s}, QDir::Files,
                                                 QDir::Name | QDir::Reversed))
        sonuc.append({dosya, dosya.section(u'.', 0, 0).section(u'-', 1).toLongLong()});
    return sonuc;
}

Gorev<void> OncekiHaller::hepsiniSil(const ArayuzOrtami& ortam)
{
    return arkaPlanda([klasor = kok(ortam)] { QDir(klasor).removeRecursively(); });
}

Gorev<QByteArray> OncekiHaller::oku(Hal hal) const
{
    const std::shared_ptr depo = ortam_.kaynakDeposu.servisler().sifreliDepo(klasor_);
    // The work holds its own copies of the folder, the name and the store, so it does not need
    // this object to live on.
    return arkaPlanda([depo, yer = klasor_, ad = hal.dosyaAdi] {
        return (ad.endsWith(u".acik"_s) ? DosyaDeposu(yer).oku(ad) : depo->oku(ad)).veri;
    });
}

} // namespace kovenar::arayuz
