/*
 * Loads the settings once in the constructor and answers reads from onbellek_. An update edits a
 * copy, sets a broken file aside, writes the new text and only then replaces the cache, so an
 * exception on the way leaves the cached settings as they were.
 */
#include "KovenarAltyapi/Depo/DosyaAyarDeposu.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Dosya/Klasorler.h"

#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>

#include <system_error>

namespace kovenar::altyapi {

namespace {

// Nothing when it cannot be read.
std::optional<Ayarlar> yukle(const QString& yol)
{
    QFile dosya(yol);
    // A missing file yields the defaults, but one that cannot be opened or parsed yields nothing,
    // which the constructor takes as broken.
    if (!dosya.exists())
        return Ayarlar();
    const auto deger = dosya.open(QIODevice::ReadOnly) ? JSONDegeri::ayristir(dosya.readAll()) : std::nullopt;
    return deger ? Ayarlar::coz(*deger) : std::nullopt;
}

void bozuguSakla(const QString& yol)
{
    const QString bozuk = QFileInfo(yol).path() + "/ayarlar-bozuk.json"_L1;
    // QFile::copy does not overwrite, so an earlier copy has to go first.
    QFile::remove(bozuk);
    // Throwing here stops guncelle before it writes over the only copy of the broken file.
    if (QFile dosya(yol); !dosya.copy(bozuk))
        throw std::system_error(EIO, std::generic_category(), dosya.errorString().toStdString());
}

// People read and edit this file.
QByteArray duzenliMetin(const Ayarlar& ayarlar)
{
    return QJsonDocument::fromJson(jsonYap(ayarlar).veri()).toJson(QJsonDocument::Indented);
}

} // namespace

QString DosyaAyarDeposu::varsayilanKlasor()
{
    return veriKlasoru();
}

DosyaAyarDeposu::DosyaAyarDeposu(const QString& klasor)
    : dosya_(klasor + "/ayarlar.json"_L1)
{
    const auto okunan = yukle(dosya_);
    // Both flags start alike, but okunamadi_ keeps telling of the start, while saklanacak_ ends
    // with the first update that gets past the copying.
    okunamadi_ = saklanacak_ = !okunan;
    onbellek_ = okunan.value_or(Ayarlar());
}

Ayarlar DosyaAyarDeposu::oku() const
{
    const std::scoped_lock tut(kilit_);
    return onbellek_;
}

void DosyaAyarDeposu::guncelle(const std::function<void(Ayarlar&)>& duzenle)
{
    const std::scoped_lock tut(kilit_);
    Ayarlar yeni = onbellek_;
    duzenle(yeni);
    if (saklanacak_ && QFile::exists(dosya_))
        bozuguSakla(dosya_);
    saklanacak_ = false;
    AtomikYazici::yaz(duzenliMetin(yeni), dosya_);
    onbellek_ = yeni;
}

} // namespace kovenar::altyapi
