#include "KovenarAltyapi/Depo/DosyaAyarDeposu.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Dosya/Klasorler.h"

#include <QFile>
#include <QJsonDocument>

namespace kovenar::altyapi {

namespace {

Ayarlar yukle(const QString& yol)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadOnly))
        return {};
    try {
        return hosgoruluOku<Ayarlar>(JSONDegeri::oku(dosya.readAll()));
    } catch (const JSONOkumaHatasi&) {
        return {};
    }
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
    , onbellek_(yukle(dosya_))
{}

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
    AtomikYazici::yaz(duzenliMetin(yeni), dosya_);
    onbellek_ = yeni;
}

} // namespace kovenar::altyapi
