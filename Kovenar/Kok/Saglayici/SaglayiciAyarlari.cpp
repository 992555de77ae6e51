/*
 * Reads the providers' identifiers and addresses from a JSON file and decides which providers can
 * be offered. A missing or unreadable file gives the defaults, whose identifiers are empty, so
 * acikMi then refuses both.
 */
#include "Kovenar/Kok/Saglayici/SaglayiciAyarlari.h"

#include "KovenarTemel/Http/HTTPAdresi.h"

#include <QCoreApplication>
#include <QFile>
#include <QStandardPaths>

namespace kovenar::arayuz {

namespace {

// Nothing about a sign-in travels in the clear.
bool guvenliAdres(const QString& metin)
{
    const auto adres = HTTPAdresi::coz(metin);
    return adres && (adres->sema == "https"_L1 || adres->geriDongu());
}

} // namespace

SaglayiciAyarlari SaglayiciAyarlari::coz(const JSONDegeri& deger)
{
    auto ayarlar = hosgoruluOku<SaglayiciAyarlari>(deger);
    // acikMi looks at the start and end of these texts, where a stray space or line break would
    // mislead it.
    ayarlar.googleIstemciKimligi = ayarlar.googleIstemciKimligi.trimmed();
    ayarlar.appleHizmetKimligi = ayarlar.appleHizmetKimligi.trimmed();
    return ayarlar;
}

SaglayiciAyarlari SaglayiciAyarlari::oku()
{
    const QString ad = u"Kovenar/giris.json"_s;
    const QString yol = QStandardPaths::locate(QStandardPaths::GenericDataLocation, ad);
    // locate returns an empty path when no data folder has the file. A program in /opt/k/bin then
    // reads /opt/k/share/Kovenar/giris.json.
    QFile dosya(yol.isEmpty() ? QCoreApplication::applicationDirPath() + u"/../share/"_s + ad : yol);
    if (!dosya.open(QIODevice::ReadOnly))
        return {};
    try {
        return coz(JSONDegeri::oku(dosya.readAll()));
    } catch (const std::exception& hata) {
        qWarning("giris.json cannot be read: %s", hata.what());
        return {};
    }
}

bool SaglayiciAyarlari::acikMi(SosyalGirdi::Saglayici saglayici) const
{
    // The secret isn't required here, because googleJetonu leaves it out when it is empty.
    if (saglayici == SosyalGirdi::Saglayici::google)
        return googleIstemciKimligi.endsWith(".apps.googleusercontent.com"_L1) &&
               guvenliAdres(googleYetkiAdresi) && guvenliAdres(googleJetonAdresi);
    // A name in "$(…)" was left unfilled by whoever made the package.
    return !appleHizmetKimligi.isEmpty() && !appleHizmetKimligi.startsWith("$("_L1) &&
           guvenliAdres(appleDonusAdresi) && guvenliAdres(appleYetkiAdresi);
}

} // namespace kovenar::arayuz
