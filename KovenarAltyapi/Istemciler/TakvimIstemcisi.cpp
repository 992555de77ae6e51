/*
 * Maps calendar calls to requests under `/takvim` and decodes the answers into domain types.
 * Creating and editing an event share one body builder, while the scope of a change inside a
 * series is added by the edit and delete methods themselves. Times come in as milliseconds and
 * leave as ISO text. The list of occurrences has a lenient reader of its own, so one bad entry
 * doesn't cost the whole answer.
 */
#include "KovenarAltyapi/Istemciler/TakvimIstemcisi.h"

#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::altyapi {

namespace {

// The identifier is encoded as a path part, so that a `/` inside it doesn't start a new segment.
QString takvimYolu(const QString& id)
{
    return u"/takvim/"_s + yolParcasiKodla(id);
}

QString etkinlikYolu(const QString& id)
{
    return u"/takvim/etkinlik/"_s + yolParcasiKodla(id);
}

// Only a missing value becomes null. Zero is a value: it is written as the first instant of 1970.
JSONDegeri anYaDaNull(std::optional<qint64> ms)
{
    return ms ? JSONDegeri(isoZamanYaz(*ms)) : JSONDegeri();
}

// Absent values travel as null, so that an edit can empty a field.
JSONDegeri::Nesne etkinlikGovdesi(const EtkinlikGirdisi& girdi)
{
    const auto metin = JSONDegeri::metinYaDaNull;
    JSONDegeri::Nesne govde{
        {u"takvimId"_s, girdi.takvimId},
        {u"baslik"_s, girdi.baslik},
        {u"tumGun"_s, girdi.tumGun},
        {u"tekrar"_s, jsonYap(girdi.tekrar)},
        {u"hatirlatmalar"_s, jsonYap(girdi.hatirlatmalar)},
        {u"konum"_s, metin(girdi.konum)},
        {u"dosya"_s, metin(girdi.dosya)},
        {u"url"_s, metin(girdi.url)},
        {u"notlar"_s, metin(girdi.notlar)},
    };
    // An all-day event carries dates and any other event carries instants. The pair that doesn't
    // apply is left out even when `girdi` holds it: with `tumGun` true and `baslangic` set, only
    // `baslangicTarih` and `bitisTarih` are written.
    if (girdi.tumGun) {
        govde.ayarla(u"baslangicTarih"_s, metin(girdi.baslangicTarih));
        govde.ayarla(u"bitisTarih"_s, metin(girdi.bitisTarih));
    } else {
        govde.ayarla(u"baslangic"_s, anYaDaNull(girdi.baslangic));
        govde.ayarla(u"bitis"_s, anYaDaNull(girdi.bitis));
    }
    return govde;
}

// An occurrence that can't be read comes without its identity: it must not take the others along.
struct OkunanOrnekler
{
    QList<TakvimOrnegi> ornekler;

    static std::optional<OkunanOrnekler> coz(const JSONDegeri& deger)
    {
        // Without an array under `ornekler` the whole answer counts as unreadable, which is
        // different from a single bad entry below.
        if (!deger[u"ornekler"].diziDegeri())
            return std::nullopt;
        OkunanOrnekler sonuc;
        // A bad entry becomes a default occurrence instead of being skipped, so the count and
        // positions stay: three entries with a broken second one still give three occurrences.
        for (const JSONDegeri& ornek : deger[u"ornekler"].dizi())
            sonuc.ornekler.append(kesinOku<TakvimOrnegi>(ornek).value_or(TakvimOrnegi()));
        return sonuc;
    }
};

} // namespace

Gorev<TakvimListesi> TakvimIstemcisi::takvimleriListele() const
{
    return b_.al<TakvimListesi>(u"GET"_s, u"/takvim"_s);
}

Gorev<Takvim> TakvimIstemcisi::takvimOlustur(QString ad, QString renk) const
{
    return b_.al<Takvim>(u"POST"_s, u"/takvim"_s, JSONDegeri::Nesne{{u"ad"_s, ad}, {u"renk"_s, renk}});
}

Gorev<Takvim> TakvimIstemcisi::takvimGuncelle(QString id, TakvimDegisikligi degisiklik) const
{
    return b_.al<Takvim>(u"PUT"_s, takvimYolu(id), jsonYap(degisiklik));
}

Gorev<void> TakvimIstemcisi::takvimSil(QString id) const
{
    co_await b_.yap(u"DELETE"_s, takvimYolu(id));
}

Gorev<TakvimOrnekleri> TakvimIstemcisi::etkinlikleriListele(qint64 bas, qint64 son, bool tatil) const
{
    const QString sorgu = sorguYaz(
        {{u"bas"_s, isoZamanYaz(bas)}, {u"son"_s, isoZamanYaz(son)}, {u"tatil"_s, tatil ? u"1"_s : u"0"_s}});
    // The lenient wrapper is used just for decoding; its list is moved into the public type once
    // the answer is there.
    co_return {(co_await b_.al<OkunanOrnekler>(u"GET"_s, u"/takvim/etkinlikler?"_s + sorgu)).ornekler};
}

Gorev<TakvimAramaSonucu> TakvimIstemcisi::ara(QString metin) const
{
    return b_.al<TakvimAramaSonucu>(u"GET"_s, u"/takvim/ara?"_s + sorguYaz({{u"q"_s, metin}}));
}

Gorev<TakvimEtkinligi> TakvimIstemcisi::etkinlikAl(QString id) const
{
    return b_.al<TakvimEtkinligi>(u"GET"_s, etkinlikYolu(id));
}

Gorev<TakvimEtkinligi> TakvimIstemcisi::etkinlikOlustur(EtkinlikGirdisi girdi) const
{
    return b_.al<TakvimEtkinligi>(u"POST"_s, u"/takvim/etkinlik"_s, etkinlikGovdesi(girdi));
}

Gorev<void> TakvimIstemcisi::etkinlikGuncelle(QString id, EtkinlikGirdisi girdi,
                                              std::optional<EtkinlikKapsami> kapsam,
                                              std::optional<QString> ornek) const
{
    JSONDegeri::Nesne govde = etkinlikGovdesi(girdi);
    // Unlike the empty fields of the body, an absent scope or occurrence leaves its key out
    // instead of sending null.
    if (kapsam)
        govde.ayarla(u"kapsam"_s, hamDeger(*kapsam));
    if (ornek)
        govde.ayarla(u"ornek"_s, *ornek);
    co_await b_.yap(u"PUT"_s, etkinlikYolu(id), govde);
}

Gorev<void> TakvimIstemcisi::etkinlikSil(QString id, std::optional<EtkinlikKapsami> kapsam,
                                         std::optional<QString> ornek) const
{
    // A delete sends its scope in the query, not in a body as the edit does.
    QList<std::pair<QString, QString>> sorgu;
    if (kapsam)
        sorgu.append({u"kapsam"_s, hamDeger(*kapsam)});
    if (ornek)
        sorgu.append({u"ornek"_s, *ornek});
    // The `?` is added only when a parameter follows; with neither value set, the path ends at the
    // identifier.
    co_await b_.yap(u"DELETE"_s, etkinlikYolu(id) + (sorgu.isEmpty() ? QString() : u"?"_s + sorguYaz(sorgu)));
}

Gorev<TakvimAboneligi> TakvimIstemcisi::abonelikAl() const
{
    return b_.al<TakvimAboneligi>(u"GET"_s, u"/takvim/abonelik"_s);
}

Gorev<TakvimAboneligi> TakvimIstemcisi::abonelikOlustur() const
{
    return b_.al<TakvimAboneligi>(u"POST"_s, u"/takvim/abonelik"_s, JSONDegeri::Nesne());
}

Gorev<void> TakvimIstemcisi::abonelikSil() const
{
    co_await b_.yap(u"DELETE"_s, u"/takvim/abonelik"_s);
}

} // namespace kovenar::altyapi
