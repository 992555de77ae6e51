/*
 * Keeps the user's preferences in an INI file through QSettings. Since such a file gives back
 * text, switches, numbers and the last account are all read through metin() and parsed from there;
 * only lists go their own way. What is missing or unreadable comes back as empty or as the
 * caller's default, not as an error.
 */
#include "Kovenar/Model/KullaniciTercihleri.h"

#include "KovenarTemel/Metin/SayiOkuma.h"

#include <QFileInfo>

namespace kovenar::arayuz {

namespace {

const QString sonHesapAnahtari = u"sonHesap"_s;
const QString atlananAdimlarAnahtari = u"atlananAdimlar"_s;

QString dosyaYolu(const QString& klasor)
{
    // Runs within the constructor's initializer, so the folder is prepared before QSettings gets
    // its path.
    klasorHazirla(klasor);
    return klasor + u"/tercihler.ini"_s;
}

} // namespace

KullaniciTercihleri::KullaniciTercihleri(const QString& klasor)
    : ayarlar_(dosyaYolu(klasor), QSettings::IniFormat)
{}

QString KullaniciTercihleri::klasor() const
{
    return QFileInfo(ayarlar_.fileName()).path();
}

std::optional<QString> KullaniciTercihleri::metin(const QString& anahtar) const
{
    const QVariant deger = ayarlar_.value(anahtar);
    // An INI value with unquoted commas is read as a list, which is refused here even where Qt
    // could convert it. A missing key gives an invalid value, which can't be converted either.
    return deger.typeId() == QMetaType::QStringList || !deger.canConvert<QString>()
               ? std::nullopt
               : std::optional(deger.toString());
}

bool KullaniciTercihleri::acikMi(const QString& anahtar, bool yoksa) const
{
    const auto yazi = metin(anahtar);
    // The default decides whenever the text is neither of the two words: "1" counts as `yoksa`,
    // not as true.
    return yazi == u"true" || (yazi != u"false" && yoksa);
}

std::optional<qint64> KullaniciTercihleri::tamsayi(const QString& anahtar) const
{
    const auto yazi = metin(anahtar);
    return yazi ? katiTamsayi(*yazi) : std::nullopt;
}

QStringList KullaniciTercihleri::liste(const QString& anahtar) const
{
    // A list with one entry comes back from the file as plain text; toStringList() makes a list of
    // it again.
    return ayarlar_.value(anahtar).toStringList();
}

void KullaniciTercihleri::yaz(const QString& anahtar, const QVariant& deger)
{
    ayarlar_.setValue(anahtar, deger);
    // Written out at once, because cikarkenKur() saves entries just before the process ends and
    // its successor reads them.
    ayarlar_.sync();
}

void KullaniciTercihleri::sil(const QString& anahtar)
{
    ayarlar_.remove(anahtar);
    ayarlar_.sync();
}

std::optional<HesapGorunumu> KullaniciTercihleri::sonHesap() const
{
    const auto yazi = metin(sonHesapAnahtari);
    const auto deger = yazi ? JSONDegeri::ayristir(*yazi) : std::nullopt;
    return deger ? HesapGorunumu::coz(*deger) : std::nullopt;
}

void KullaniciTercihleri::sonHesapYaz(const std::optional<HesapGorunumu>& hesap)
{
    if (hesap)
        yaz(sonHesapAnahtari, hesap->jsonDegeri().jsonMetni());
    else
        sil(sonHesapAnahtari);
}

QSet<SihirbazAdimi> KullaniciTercihleri::atlananAdimlar() const
{
    QSet<SihirbazAdimi> adimlar;
    for (const QString& oge : liste(atlananAdimlarAnahtari)) {
        // An entry that is no number or names no known step is skipped, and the others still
        // count.
        const auto sayi = katiTamsayi(oge);
        if (const auto adim = sayi ? sihirbazAdimi(*sayi) : std::nullopt)
            adimlar.insert(*adim);
    }
    return adimlar;
}

void KullaniciTercihleri::atlananAdimlariYaz(const QSet<SihirbazAdimi>& adimlar)
{
    QStringList sayilar;
    for (const SihirbazAdimi adim : adimlar)
        sayilar.append(QString::number(int(adim)));
    yaz(atlananAdimlarAnahtari, sayilar);
}

} // namespace kovenar::arayuz
