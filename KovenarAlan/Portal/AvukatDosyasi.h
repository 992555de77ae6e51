#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarAlan/Portal/SaklananVeri.h"

#include <QStringList>

namespace kovenar {

// A case file as the lawyer portal tells it; what the portal left out is empty.
struct AvukatDosyasi
{
    // The portal's identifier, a number or a text, exactly as it came: it goes back unchanged.
    JSONDegeri kimlik;
    QString dosyaNo;
    QString birimAdi;
    QString birimId;
    QString tur;
    QString turKod;
    QString durum;

    QString id() const { return kimlik.esnekMetin().value_or(QString()); }
    bool operator==(const AvukatDosyasi&) const = default;
};

// A page of a case list.
struct AvukatDosyaSayfasi
{
    QList<AvukatDosyasi> dosyalar;
    // As the portal counts: repeated and unreadable rows too.
    qsizetype satirSayisi = 0;
    // The rows of all pages, where the portal tells it.
    qint64 toplam = 0;
    std::optional<SaklananVeri> saklanan = {};
};

struct AvukatDosyaListesi : KaynakliListe<AvukatDosyasi>
{
    using KaynakliListe::KaynakliListe;
    // The portal has more of them.
    bool eksik = false;
    // Of which unit types an archive has a list, whatever was asked for.
    QStringList saklananBirimler = {};
};

// A document of a case file.
struct AvukatEvraki
{
    QString evrakId;
    QString birimEvrakNo;
    QString tur;
    std::optional<QString> tarih; // for display
    QString gonderen;
    QStringList ekler; // names, none of them empty

    // The names under which it is shown and saved.
    QString gorunenAd() const;
    QString dosyaAdi() const;
    bool operator==(const AvukatEvraki&) const = default;
};

using AvukatEvrakListesi = KaynakliListe<AvukatEvraki>;

struct AvukatEvrakIcerigi
{
    QString dosyaAdi;
    QString icerikTuru;
    QByteArray veri;
    bool operator==(const AvukatEvrakIcerigi&) const = default;
};

} // namespace kovenar
