/*
 * Translates requests under "/takvim" into calls on `defter`, which does the calendar work. isle
 * writes changing requests to the log file, then chooses a handler by the second path part; the
 * handlers read the body or query, call the book and wrap its result as JSON. A KovenarHatasi
 * thrown on the way becomes an error answer in isle.
 */
#include "Deneme/Sunucu/Takvim/TakvimBolumu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"

#include <QFile>

namespace kovenar::deneme {

namespace {

// The raw body is set though empty, so it replaces the "{}" that would otherwise be sent.
const Cevap bosCevap{.durum = 200, .ham = QByteArray()};

// Missing names, times and texts don't fail here. Id and title become empty text, the other texts
// stay unset, and missing reminders become an empty list.
EtkinlikGirdisi girdiOku(const JSONDegeri& govde)
{
    const auto yazi = [&](QStringView ad) { return govde[ad].metinDegeri(); };
    return {.takvimId = metinYaDaBos(govde[u"takvimId"]),
            .baslik = metinYaDaBos(govde[u"baslik"]),
            .tumGun = bayrak(govde[u"tumGun"]),
            .baslangic = isoZamanCoz(metinYaDaBos(govde[u"baslangic"])),
            .bitis = isoZamanCoz(metinYaDaBos(govde[u"bitis"])),
            .baslangicTarih = yazi(u"baslangicTarih"),
            .bitisTarih = yazi(u"bitisTarih"),
            .tekrar = kesinOku<TakvimTekrari>(govde[u"tekrar"]),
            .hatirlatmalar = kesinOku<QList<qint64>>(govde[u"hatirlatmalar"]).value_or(QList<qint64>()),
            .konum = yazi(u"konum"),
            .dosya = yazi(u"dosya"),
            .url = yazi(u"url"),
            .notlar = yazi(u"notlar")};
}

} // namespace

std::optional<Cevap> TakvimBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    const QStringList yol = istek.yol().split(u'/', Qt::SkipEmptyParts);
    if (yol.value(0) != u"takvim")
        return std::nullopt;
    // Written before the request is handled, so refused changes are in the file too. Trimming
    // removes the space left by an empty body and keeps the entry's end to one line break. If the
    // file can't be opened, the request goes on without an entry.
    if (QFile gunluk(gunlukDosyasi_); istek.yontem != u"GET" && gunluk.open(QIODevice::Append))
        gunluk.write((istek.yontem + u' ' + istek.hedef + u' ').toUtf8().append(istek.govde.bayt).trimmed() +
                     '\n');
    try {
        // The fixed words are tested first, because takvimYolu takes whatever is left in this
        // place as a calendar's id.
        if (yol.value(1) == u"etkinlikler")
            return aralikYolu(istek);
        if (yol.value(1) == u"ara")
            return Cevap{200, jsonYap(TakvimAramaSonucu{defter.ara(istek.sorgu().value(u"q"_s))})};
        if (yol.value(1) == u"abonelik")
            return abonelikYolu(istek);
        if (yol.value(1) == u"etkinlik")
            return etkinlikYolu(istek, govde, yol.value(2));
        return takvimYolu(istek, govde, yol.value(1));
    } catch (const KovenarHatasi& hata) {
        return ret(hata.httpDurum, hata.kod, hata.ileti);
    }
}

Cevap TakvimBolumu::aralikYolu(const HTTPIstegi& istek) const
{
    const auto sorgu = istek.sorgu();
    const auto bas = isoZamanCoz(sorgu.value(u"bas"_s));
    const auto son = isoZamanCoz(sorgu.value(u"son"_s));
    // Both ends are needed; a missing or unreadable one answers 400 through the catch in isle.
    if (!bas || !son)
        throw KovenarHatasi(u"GECERSIZ"_s, u"Aralık okunamadı."_s, 400);
    return {200, jsonYap(TakvimOrnekleri{defter.ornekler(*bas, *son, sorgu.value(u"tatil"_s) == u"1")})};
}

// GET and POST ignore the id. A method other than GET, POST and PUT ends in the deletion below.
Cevap TakvimBolumu::takvimYolu(const HTTPIstegi& istek, const JSONDegeri& govde, const QString& id)
{
    if (istek.yontem == u"GET")
        return {200, jsonYap(defter.liste())};
    if (istek.yontem == u"POST")
        return {201, jsonYap(defter.takvimOlustur(metinYaDaBos(govde[u"ad"]), metinYaDaBos(govde[u"renk"])))};
    if (istek.yontem == u"PUT")
        return {200, jsonYap(defter.takvimGuncelle(id, hosgoruluOku<TakvimDegisikligi>(govde)))};
    defter.takvimSil(id);
    return bosCevap;
}

Cevap TakvimBolumu::etkinlikYolu(const HTTPIstegi& istek, const JSONDegeri& govde, const QString& id)
{
    if (istek.yontem == u"GET")
        return {200, jsonYap(defter.etkinlik(id))};
    if (istek.yontem == u"POST")
        return {201, jsonYap(defter.olustur(girdiOku(govde)))};
    // A change names its scope and occurrence in the body, a deletion in the query, since a DELETE
    // is read without its body here. A missing occurrence is passed on as unset and not as empty
    // text.
    const auto sorgu = istek.sorgu();
    if (istek.yontem == u"PUT")
        defter.guncelle(id, girdiOku(govde), kesinOku<EtkinlikKapsami>(govde[u"kapsam"]),
                        govde[u"ornek"].metinDegeri());
    else
        defter.sil(id, hamdan<EtkinlikKapsami>(sorgu.value(u"kapsam"_s)),
                   sorgu.contains(u"ornek"_s) ? std::optional(sorgu[u"ornek"_s]) : std::nullopt);
    return bosCevap;
}

// DELETE ends the subscription and POST creates one; other methods read the present one.
Cevap TakvimBolumu::abonelikYolu(const HTTPIstegi& istek)
{
    if (istek.yontem == u"DELETE") {
        defter.abonelikSil();
        return bosCevap;
    }
    return {200, jsonYap(istek.yontem == u"POST" ? defter.abonelikOlustur() : defter.abonelik())};
}

} // namespace kovenar::deneme
