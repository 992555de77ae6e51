#include "KovenarHizmetler/Kasa/KasaPinKasasi.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/SirSilme.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Onaltilik.h"

#include <QStringDecoder>

namespace kovenar::hizmet {

namespace {

const QString sahipHesabi = u"eimza-pin-sahibi"_s;

// The holder's entry counts only for the PIN that it was written for: the two cannot be written at once.
QString imi(const QString& pin)
{
    return onaltilikYaz(sha256(pin.toUtf8()));
}

} // namespace

std::optional<QString> KasaPinKasasi::metinOku() const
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

std::optional<KartPini> KasaPinKasasi::pinOku() const
{
    const auto pin = metinOku();
    if (!pin)
        return std::nullopt;
    Sahip sahip;
    try {
        const QStringList kayit = kasa_.metinOku(sahipHesabi).value_or(QString()).split(u' ');
        if (kayit.value(1) == imi(*pin))
            sahip = kayit.first();
    } catch (const KovenarHatasi&) {
        // Nobody's, then.
    }
    return KartPini::otomatik(*pin, sahip);
}

void KasaPinKasasi::pinKaydet(KartPini pin)
{
    kasa_.metinYaz(pin.metin(), KasaHesabi::eimzaPin);
    if (pin.sahip())
        kasa_.metinYaz(*pin.sahip() + u' ' + imi(pin.metin()), sahipHesabi);
}

void KasaPinKasasi::pinSil()
{
    // The port has no way to tell; the guard's own file keeps a refused PIN from being tried again.
    for (const QString& hesap : {KasaHesabi::eimzaPin, sahipHesabi})
        [[maybe_unused]] const bool silindi = altyapi::sirriSil(kasa_, hesap);
}

} // namespace kovenar::hizmet
