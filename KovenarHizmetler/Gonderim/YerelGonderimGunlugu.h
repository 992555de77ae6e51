#pragma once

#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

#include <QHash>

namespace kovenar::hizmet {

// This computer's own filings, newest first, so that none is repeated unawares. What cannot be written
// still counts while the program runs.
class YerelGonderimGunlugu
{
public:
    explicit YerelGonderimGunlugu(QString klasor)
        : klasor_(std::move(klasor))
    {}

    // A filing of this type and to this case that reached the court within the last day, or may have at any
    // time: that one counts until she has settled it, or filed the like again.
    Gorev<std::optional<YerelGonderimKaydi>> mukerrerBul(QString birim, QString dosyaNo, QString turKodu,
                                                         qint64 simdi);
    // Nothing, and no record, when there is such a filing beside the one that the lawyer knows of. Otherwise,
    // like the next, whether it is on the disk.
    Gorev<std::optional<bool>> ekle(YerelGonderimKaydi kayit, std::optional<QString> bilinen);
    // What a panel sends now was sent to the same case within the last day, and reached the court or may
    // have: that filing, and no record of this one. `oturum`: the log-in whose identifier it has, if known.
    Gorev<std::optional<YerelGonderimKaydi>> ilkiYaDaEkle(YerelGonderimKaydi kayit,
                                                          std::optional<QString> oturum = {});
    // The same of a panel's filing of this run.
    std::optional<QString> oturumu(const QString& kimlik) const
    {
        const auto oturum = oturumlar_.constFind(kimlik);
        return oturum == oturumlar_.cend() ? std::nullopt : std::optional(*oturum);
    }
    Gorev<bool> guncelle(QString kimlik, YerelGonderimKaydi::Sonuc sonuc, std::optional<QString> isEmriNo,
                         std::optional<QString> oturum = {});
    Gorev<void> kararYaz(QString taslakId, BelirsizKarar karar);
    Gorev<void> sil();

private:
    // The lock, with the records read.
    Gorev<KilitTutamaci> ac();
    Gorev<bool> yaz();
    Gorev<bool> basaEkle(YerelGonderimKaydi kayit);
    std::optional<YerelGonderimKaydi> benzeri(const QString& birim, const QString& dosyaNo,
                                              const QString& turKodu, qint64 simdi) const;

    const QString klasor_;
    QList<YerelGonderimKaydi> kayitlar_;
    QHash<QString, QString> oturumlar_;
    bool okundu_ = false;
    bool bozuk_ = false;
    SeriKilit kilit_;
};

} // namespace kovenar::hizmet
