#include "KovenarHizmetler/Kasa/KasaPinKasasi.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/SirSilme.h"

#include <QStringDecoder>

namespace kovenar::hizmet {

std::optional<QString> KasaPinKasasi::pinOku() const
{
    std::optional<QByteArray> veri;
    try {
        veri = kasa_.oku(KasaHesabi::eimzaPin);
    } catch (const KovenarHatasi&) {
        return std::nullopt;
    }
    QStringDecoder cozucu(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);
    QString pin = veri ? cozucu(*veri) : QString();
    if (pin.isEmpty() || cozucu.hasError())
        return std::nullopt;
    return pin;
}

void KasaPinKasasi::pinKaydet(QString pin)
{
    kasa_.metinYaz(pin, KasaHesabi::eimzaPin);
}

void KasaPinKasasi::pinSil()
{
    // The port has no way to tell; the guard's own file keeps a refused PIN from being tried again.
    [[maybe_unused]] const bool silindi = altyapi::sirriSil(kasa_, KasaHesabi::eimzaPin);
}

} // namespace kovenar::hizmet
