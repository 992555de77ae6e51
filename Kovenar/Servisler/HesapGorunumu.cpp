/*
 * Converts the signed-in account between its in-memory form, its stored JSON and the context given
 * to the source services. The set of features becomes a sorted list on the way out and a set again
 * when read.
 */
#include "Kovenar/Servisler/HesapGorunumu.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

namespace kovenar::arayuz {

namespace {

// The stored form; a list has no order that matters.
struct Kayit
{
    QString ad;
    QString eposta;
    QString cihazAd;
    std::optional<HesapTuru> hesapTuru;
    QStringList ozellikler;
    QString kullaniciId;

    // One field list that names the JSON keys. Renaming a key here changes the stored form, so
    // accounts saved earlier would no longer match it.
    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"ad", x.ad);
        alan(u"eposta", x.eposta);
        alan(u"cihazAd", x.cihazAd);
        alan(u"hesapTuru", x.hesapTuru);
        alan(u"ozellikler", x.ozellikler);
        alan(u"kullaniciId", x.kullaniciId);
    }
};

// A QSet has no dependable order. Sorting makes equal sets give equal lists, so comparing two
// contexts doesn't report a change that isn't there.
QStringList sirali(const QSet<QString>& kume)
{
    QStringList liste = kume.values();
    liste.sort();
    return liste;
}

} // namespace

QString HesapGorunumu::basHarfler() const
{
    QStringList adlar = ad.split(u' ', Qt::SkipEmptyParts);
    // Drops abbreviated titles by their full stop: "Av. Ada Deniz Kaya" leaves three names, of
    // which the first two give "AD". A name with nothing else in it gives an empty text.
    adlar.removeIf([](const QString& parca) { return parca.endsWith(u'.'); });
    QString harfler;
    for (const QString& parca : adlar.mid(0, 2))
        harfler += ilkGorunur(parca, 1);
    return trBuyuk(harfler);
}

KaynakHesapBaglami HesapGorunumu::kaynakBaglami() const
{
    return {
        .kullaniciId = kullaniciId,
        .hesapTuru = hesapTuru ? std::optional(hamDeger(*hesapTuru)) : std::nullopt,
        .ozellikler = sirali(ozellikler),
    };
}

std::optional<HesapGorunumu> HesapGorunumu::coz(const JSONDegeri& deger)
{
    const auto kayit = kesinOku<Kayit>(deger);
    if (!kayit)
        return std::nullopt;
    return HesapGorunumu{
        .ad = kayit->ad,
        .eposta = kayit->eposta,
        .cihazAd = kayit->cihazAd,
        .hesapTuru = kayit->hesapTuru,
        .ozellikler = QSet(kayit->ozellikler.begin(), kayit->ozellikler.end()),
        .kullaniciId = kayit->kullaniciId,
    };
}

JSONDegeri HesapGorunumu::jsonDegeri() const
{
    // Filled by position, so the order must follow the fields of Kayit; two swapped strings would
    // still compile.
    return jsonYap(Kayit{ad, eposta, cihazAd, hesapTuru, sirali(ozellikler), kullaniciId});
}

} // namespace kovenar::arayuz
