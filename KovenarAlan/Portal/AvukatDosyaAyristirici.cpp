/*
 * Reads case files and documents out of portal answers whose shape is not fixed. For case files,
 * diziCikar() finds the list, dosya() reads each row, and dosyalar() drops unreadable and repeated
 * ones. For documents, evrakSatirlari() collects raw rows in groups, TekilEvraklar merges the
 * repeats between groups, and ayristir() turns what remains into typed values. The yes-or-no
 * functions use the same steps, so that they agree with the readers on what counts as a row. No
 * state outlasts a call.
 */
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QHash>
#include <QSet>

#include <algorithm>
#include <array>

namespace kovenar::AvukatDosyaAyristirici {

std::optional<QString> doluMetin(const JSONDegeri& deger)
{
    const QString metin = kenarBosluksuz(deger.esnekMetin().value_or(QString())).toString();
    return metin.isEmpty() ? std::nullopt : std::optional(metin);
}

namespace {

using Adlar = std::initializer_list<QStringView>;
using Nesneler = QList<JSONDegeri>;

// Names are tried in the given order, and a blank value counts as absent. With a blank "dosyaNo"
// and "esasNo" at "2024/5", the result is "2024/5"; with neither, it is empty text.
QString metin(const JSONDegeri& deger, Adlar adlar)
{
    return ilkOkunan(deger, adlar, doluMetin).value_or(QString());
}

// Whether it is an array of the rows and their count.
bool satirlarVeToplamMi(const JSONDegeri& yanit)
{
    const auto sayiMi = [](const JSONDegeri& d) { return !d.diziDegeri() && !d.nesneDegeri(); };
    const JSONDegeri::Dizi& dizi = yanit.dizi();
    // [[...], 37] fits, and so does [[...]] without a count, but [[...], [...]] does not. The
    // emptiness test must come first, as the rest reads the first element.
    return !dizi.isEmpty() && dizi.constFirst().diziDegeri() &&
           std::all_of(dizi.cbegin() + 1, dizi.cend(), sayiMi);
}

// The list of rows, in one of the places where the portal puts it.
std::optional<JSONDegeri::Dizi> diziCikar(const JSONDegeri& yanit)
{
    static constexpr std::array<QStringView, 10> adlar{u"data",     u"list",       u"liste", u"rows",
                                                       u"dosyalar", u"durusmalar", u"items", u"content",
                                                       u"sonuc",    u"result"};
    return YanitBicimi::liste(satirlarVeToplamMi(yanit) ? yanit.dizi().constFirst() : yanit, adlar);
}

QString durumMetni(const QString& durum)
{
    // Only these two codes are translated; a status that already comes in words passes through.
    return durum == "0"_L1 ? u"Açık"_s : durum == "1"_L1 ? u"Kapalı"_s : durum;
}

std::optional<AvukatDosyasi> dosya(const JSONDegeri& satir)
{
    const JSONDegeri* kimlik = satir.uye(u"dosyaId");
    if (!kimlik)
        kimlik = satir.uye(u"dosyaID");
    // A row without an identifier is no case file. This is what keeps notices out of the list.
    if (!kimlik || kimlik->esnekMetin().value_or(QString()).isEmpty())
        return std::nullopt;
    return AvukatDosyasi{
        .kimlik = *kimlik,
        .dosyaNo = metin(satir, {u"dosyaNo", u"esasNo"}),
        .birimAdi = metin(satir, {u"birimAdi", u"birim"}),
        .birimId = metin(satir, {u"birimId"}),
        .tur = metin(satir, {u"dosyaTur", u"dosyaTurAdi"}),
        .turKod = metin(satir, {u"dosyaTurKod"}),
        .durum = durumMetni(metin(satir, {u"dosyaDurum", u"durum"})),
    };
}

// The objects of a list and of the lists in it, two levels down.
void dizidekiNesneler(const JSONDegeri& deger, Nesneler& sonuc, int derinlik = 0)
{
    // Lists are entered down to depth 2, so the object in [[[{}]]] is found and one a level deeper
    // is ignored. A found object is taken whole and not searched further.
    for (const JSONDegeri& oge : deger.dizi()) {
        if (oge.nesneDegeri())
            sonuc.append(oge);
        else if (derinlik < 2)
            dizidekiNesneler(oge, sonuc, derinlik + 1);
    }
}

// Every object with a document's identifier, wherever it stands.
void evrakNesneleri(const JSONDegeri& deger, int sinir, Nesneler& sonuc, int derinlik = 0)
{
    // Tested on every entry, so the result never exceeds the limit, and deep nesting cannot
    // exhaust the stack.
    if (sonuc.size() >= sinir || derinlik >= 15)
        return;
    // The search goes on inside a match, so a document nested in another is found as well, after
    // its parent.
    if (deger.uye(u"evrakId") || deger.uye(u"evrakID"))
        sonuc.append(deger);
    for (const auto& [ad, uye] : deger.nesne())
        evrakNesneleri(uye, sinir, sonuc, derinlik + 1);
    for (const JSONDegeri& oge : deger.dizi())
        evrakNesneleri(oge, sinir, sonuc, derinlik + 1);
}

// 1700000000000 becomes a date and time in Istanbul, while 20240105 lies below the threshold and
// is kept as text. The upper bound keeps the conversion to qint64 within range.
std::optional<QString> evrakTarihi(const JSONDegeri& deger)
{
    // Smaller numbers are no time stamps in milliseconds.
    if (const auto ms = deger.sayiDegeri(); ms && *ms > 1e11)
        return istanbulTarihSaati(qint64(std::min(*ms, 1e15)));
    const auto metin = deger.esnekMetin();
    return metin && !metin->isEmpty() ? metin : std::nullopt;
}

QStringList ekAdlari(const JSONDegeri& deger)
{
    // A copy, as sorting must not touch the answer. An attachment without "sira" counts as 0: the
    // values 2, none, 1 come out as none, 1, 2.
    Nesneler ekler = deger.dizi();
    std::stable_sort(ekler.begin(), ekler.end(), [](const JSONDegeri& a, const JSONDegeri& b) {
        return a[u"sira"].sayiDegeri().value_or(0) < b[u"sira"].sayiDegeri().value_or(0);
    });
    QStringList adlar;
    for (const JSONDegeri& ek : std::as_const(ekler)) {
        if (const auto ad = ilkOkunan(ek, {u"ekTuru", u"tur"}, doluMetin))
            adlar.append(*ad);
    }
    return adlar;
}

QString evrakId(const JSONDegeri& satir)
{
    return metin(satir, {u"evrakId", u"evrakID"});
}

AvukatEvraki evrak(const JSONDegeri& nesne)
{
    // The approval date wins over the date of sending, the same preference as in evrakAnahtari().
    const auto onay = evrakTarihi(nesne[u"onaylandigiTarih"]);
    return {
        .evrakId = evrakId(nesne),
        .birimEvrakNo = metin(nesne, {u"birimEvrakNo"}),
        .tur = metin(nesne, {u"tur", u"tip"}),
        .tarih = onay ? onay : evrakTarihi(nesne[u"sistemeGonderildigiTarih"]),
        .gonderen = metin(nesne, {u"gonderenYerKisi"}),
        .ekler = ekAdlari(nesne[u"ekEvrakListesi"]),
    };
}

// What a document keeps in every group, where its identifier may be another.
QString evrakAnahtari(const JSONDegeri& satir)
{
    const QString no = metin(satir, {u"birimEvrakNo"});
    const QString tarih = metin(satir, {u"onaylandigiTarih", u"sistemeGonderildigiTarih"});
    // Type and sender alone would make different documents look alike. The empty key tells
    // grupEkle() to go by the identifier instead.
    if (no.isEmpty() && tarih.isEmpty())
        return {};
    return QStringList{no, metin(satir, {u"tur", u"tip"}), tarih, metin(satir, {u"gonderenYerKisi"})}.join(
        u'|');
}

// Groups repeat one another's documents; within a group every identifier is a document of its own.
class TekilEvraklar
{
public:
    void grupEkle(const Nesneler& grup)
    {
        // The places already taken by a row of this group. Known identifiers are entered before
        // the main loop, so that a row with a new identifier cannot claim a place that belongs to
        // a later row. The -1 for unknown ones matches no place.
        QSet<qsizetype> tekrarlananlar;
        for (const JSONDegeri& satir : grup)
            tekrarlananlar.insert(yerler_.value(evrakId(satir), -1));
        const qsizetype oncekiler = satirlar_.size();
        for (const JSONDegeri& satir : grup) {
            const QString id = evrakId(satir), anahtar = evrakAnahtari(satir);
            if (id.isEmpty() || yerler_.contains(id))
                continue;
            // Suppose A and B share a key and stand at 0 and 1, and the next group brings B and C
            // with that key. B is known and holds 1, so C becomes another identifier of 0. A
            // further row D with that key finds no free place and is added at 2.
            QList<qsizetype>& esleri = esler_[anahtar.isEmpty() ? u"id:"_s + id : anahtar];
            // Only places from earlier groups qualify, so equal-looking rows within one group stay
            // separate.
            const auto oncekiMi = [&](qsizetype yer) {
                return yer < oncekiler && !tekrarlananlar.contains(yer);
            };
            const auto onceki = std::ranges::find_if(esleri, oncekiMi);
            const bool yeni = onceki == esleri.end();
            // On a match the row that came first stays, and the new identifier merely points to
            // it.
            const qsizetype yer = yeni ? satirlar_.size() : *onceki;
            yerler_.insert(id, yer);
            tekrarlananlar.insert(yer);
            if (yeni) {
                esleri.append(yer);
                satirlar_.append(satir);
            }
        }
    }
    // Moves the rows out while the indexes still point to them, so nothing may be added
    // afterwards.
    Nesneler al() { return std::move(satirlar_); }

private:
    Nesneler satirlar_;
    // Where the documents stand, by each of their identifiers and by what they keep.
    QHash<QString, qsizetype> yerler_;
    QHash<QString, QList<qsizetype>> esler_;
};

} // namespace

JSONDegeri::Dizi satirlar(const JSONDegeri& yanit)
{
    return diziCikar(yanit).value_or(JSONDegeri::Dizi());
}

QList<AvukatDosyasi> dosyalar(const JSONDegeri& yanit)
{
    QList<AvukatDosyasi> sonuc;
    QSet<QString> gorulen;
    for (const JSONDegeri& satir : satirlar(yanit)) {
        const auto okunan = dosya(satir);
        if (!okunan || gorulen.contains(okunan->id()))
            continue;
        gorulen.insert(okunan->id());
        sonuc.append(*okunan);
    }
    return sonuc;
}

bool listeMi(const JSONDegeri& yanit)
{
    return diziCikar(yanit).has_value();
}

bool dosyaListesiMi(const JSONDegeri& yanit)
{
    const auto satirlar = diziCikar(yanit);
    // One readable case file among the rows is enough.
    return satirlar && (satirlar->isEmpty() || !dosyalar(*satirlar).isEmpty());
}

bool evrakListesiMi(const JSONDegeri& yanit)
{
    if (YanitBicimi::hata(yanit))
        return false;
    Nesneler evraklar;
    // A limit of 1 ends the search at the first hit, which already settles the question.
    evrakNesneleri(yanit, 1, evraklar);
    if (!evraklar.isEmpty())
        return true;
    const auto satirlar = diziCikar(yanit);
    if (satirlar && satirlar->isEmpty())
        return true;
    // Groups may be empty. A notice in their place, or as their row, is no document.
    const auto grup = [&](QStringView ad) { return yanit.uye(ad) && !yanit[ad].metinDegeri(); };
    // Here no object with a document identifier was found, so any object left in a group is
    // something else. {"tumEvraklar": {"x": []}} is an empty document list; {"tumEvraklar":
    // [{"mesaj": "..."}]} is not.
    return (grup(u"tumEvraklar") || grup(u"son20Evrak")) &&
           std::ranges::all_of(evrakSatirlari(yanit, 1).gruplar, &Nesneler::isEmpty);
}

AvukatDosyaSayfasi sayfa(const JSONDegeri& yanit)
{
    const JSONDegeri toplam = satirlarVeToplamMi(yanit) ? yanit.dizi().value(1) : JSONDegeri();
    // The row count includes rows that dosyalar() dropped, because paging must count what the
    // portal sent. In [[...], 137] the total is 137; without a count it is 0, which SayfaTakibi
    // takes as unknown.
    return {dosyalar(yanit), satirlar(yanit).size(), toplam.tamsayiDegeri().value_or(0)};
}

// The answer comes in groups, of which the newest documents repeat those of the others.
EvrakSatirlari evrakSatirlari(const JSONDegeri& yanit, int sinir)
{
    const JSONDegeri& tum = yanit[u"tumEvraklar"];
    const JSONDegeri& son = yanit[u"son20Evrak"];
    EvrakSatirlari sonuc{.gruplar = {}, .gruplu = !tum.nullMu() || !son.nullMu()};
    if (!sonuc.gruplu) {
        evrakNesneleri(yanit, sinir, sonuc.gruplar.emplaceBack());
        return sonuc;
    }
    // This value may be a list or an object of named lists, and both forms are collected.
    dizidekiNesneler(tum, sonuc.gruplar.emplaceBack());
    for (const auto& [ad, grup] : tum.nesne())
        dizidekiNesneler(grup, sonuc.gruplar.emplaceBack());
    // Added last, so that merging keeps the rows of the other groups and treats these as the
    // repeats.
    dizidekiNesneler(son, sonuc.gruplar.emplaceBack());
    return sonuc;
}

QList<JSONDegeri> tekilEvrakSatirlari(const JSONDegeri& yanit, int sinir)
{
    TekilEvraklar evraklar;
    for (const Nesneler& grup : evrakSatirlari(yanit, sinir).gruplar)
        evraklar.grupEkle(grup);
    return evraklar.al();
}

QList<AvukatEvraki> ayristir(const JSONDegeri& yanit, int sinir)
{
    QList<AvukatEvraki> sonuc;
    for (const JSONDegeri& satir : tekilEvrakSatirlari(yanit, sinir)) {
        // The limit applies after merging, so repeats use up none of it. Grouped rows are not
        // limited earlier.
        if (sonuc.size() >= sinir)
            break;
        sonuc.append(evrak(satir));
    }
    return sonuc;
}

std::optional<QString> veriHatasi(const JSONDegeri& yanit)
{
    const JSONDegeri* kod = yanit.uye(u"errorCode");
    if (!kod)
        kod = yanit.uye(u"hataKodu");
    // A code field alone is no error: its value must also pass jsDogru(). An error without a
    // readable message gets the general sentence.
    if (!kod || !kod->jsDogru())
        return std::nullopt;
    return ilkOkunan(yanit, {u"error", u"errorMessage", u"message", u"hataMesaji"}, doluMetin)
        .value_or(u"UYAP isteği kabul etmedi."_s);
}

} // namespace kovenar::AvukatDosyaAyristirici
