#include "KovenarHizmetler/Kasa/KasaPinKasasi.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/SirSilme.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QStringDecoder>

namespace kovenar::hizmet {

namespace {

const QString sahipHesabi = u"eimza-pin-sahibi"_s;
// Before the end of a certificate that only the signing application sees, in place of the card's number.
const QString uygulamaImi = u"uygulama:"_s;

// The card's entry counts only for the PIN that it was written for: the two cannot be written at once.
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
    KartHedefi kart;
    try {
        // Holder, mark, its certificate's end, number. The last three may be missing.
        const QStringList kayit = kasa_.metinOku(sahipHesabi).value_or(QString()).split(u' ');
        if (kayit.value(1) == imi(*pin)) {
            kart.sahip = sahipOku(kayit.first());
            kart.bitis = isoZamanCoz(kayit.value(2));
            kart.seriNo = kayit.sliced(kart.bitis ? 3 : 2).join(u' ');
            if (kart.seriNo.startsWith(uygulamaImi))
                kart = {.yol = KartYolu::uygulama,
                        .sahip = kart.sahip,
                        .bitis = isoZamanCoz(kart.seriNo.sliced(uygulamaImi.size()))};
            // She may have two: where its certificate's end wasn't written, the number alone tells hers.
            if (kart.bitis)
                kart.bitisler = {*kart.bitis};
            else if (!kart.seriNo.isEmpty())
                kart.sahip.reset();
        }
    } catch (const KovenarHatasi&) {
        // Nobody's, then.
    }
    return KartPini::otomatik(*pin, kart);
}

void KasaPinKasasi::pinKaydet(KartPini pin)
{
    kasa_.metinYaz(pin.metin(), KasaHesabi::eimzaPin);
    const KartHedefi kart = pin.hedef().value_or(KartHedefi());
    QString seriNo = kart.bitis ? isoZamanYaz(*kart.bitis) : QString();
    if (kart.yol == KartYolu::surucu)
        seriNo += (kart.bitis ? u" "_s : QString()) + kart.seriNo;
    else if (kart.bitis)
        seriNo.prepend(uygulamaImi);
    if (kart.sahip || !seriNo.isEmpty())
        kasa_.metinYaz(kart.sahip.value_or(u"-"_s) + u' ' + imi(pin.metin()) + u' ' + seriNo, sahipHesabi);
}

void KasaPinKasasi::pinSil()
{
    // The port has no way to tell; the guard's own file keeps a refused PIN from being tried again.
    for (const QString& hesap : {KasaHesabi::eimzaPin, sahipHesabi}) [[maybe_unused]]
        const bool silindi = altyapi::sirriSil(kasa_, hesap);
}

} // namespace kovenar::hizmet
