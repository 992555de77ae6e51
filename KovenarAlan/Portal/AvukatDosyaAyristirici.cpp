#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QSet>

#include <algorithm>

namespace kovenar::AvukatDosyaAyristirici {

std::optional<QString> doluMetin(const JSONDegeri& deger)
{
    const QString metin = kenarBosluksuz(deger.esnekMetin().value_or(QString())).toString();
    return metin.isEmpty() ? std::nullopt : std::optional(metin);
}

namespace {

using Adlar = std::initializer_list<QStringView>;
using Nesneler = QList<JSONDegeri>;

QString metin(const JSONDegeri& deger, Adlar adlar)
{
    return ilkOkunan(deger, adlar, doluMetin).value_or(QString());
}

// The list of rows, in one of the places where the portal puts it.
std::optional<JSONDegeri::Dizi> diziCikar(const JSONDegeri& yanit)
{
    if (const auto* dizi = yanit.diziDegeri()) {
        if (dizi->isEmpty() || !dizi->constFirst().diziDegeri())
            return *dizi;
        // [rows, total]
        const bool satirlarVeToplam = std::none_of(dizi->cbegin() + 1, dizi->cend(), [](const JSONDegeri& d) {
            return d.diziDegeri() || d.nesneDegeri();
        });
        return satirlarVeToplam ? dizi->constFirst().dizi() : *dizi;
    }
    for (const QStringView ad : Adlar{u"data", u"list", u"liste", u"rows", u"dosyalar", u"durusmalar",
                                      u"items", u"content", u"sonuc", u"result"}) {
        const JSONDegeri& uye = yanit[ad];
        if (const auto* dizi = uye.diziDegeri())
            return *dizi;
        if (uye.nesneDegeri()) {
            if (auto dizi = diziCikar(uye))
                return dizi;
        }
    }
    return std::nullopt;
}

QString durumMetni(const QString& durum)
{
    return durum == "0"_L1 ? u"Açık"_s : durum == "1"_L1 ? u"Kapalı"_s : durum;
}

std::optional<AvukatDosyasi> dosya(const JSONDegeri& satir)
{
    const JSONDegeri* kimlik = satir.uye(u"dosyaId");
    if (!kimlik)
        kimlik = satir.uye(u"dosyaID");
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
    if (sonuc.size() >= sinir || derinlik >= 15)
        return;
    if (deger.uye(u"evrakId") || deger.uye(u"evrakID"))
        sonuc.append(deger);
    for (const auto& [ad, uye] : deger.nesne())
        evrakNesneleri(uye, sinir, sonuc, derinlik + 1);
    for (const JSONDegeri& oge : deger.dizi())
        evrakNesneleri(oge, sinir, sonuc, derinlik + 1);
}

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

std::optional<AvukatEvraki> evrak(const JSONDegeri& nesne)
{
    const auto id = ilkOkunan(nesne, {u"evrakId", u"evrakID"}, doluMetin);
    if (!id)
        return std::nullopt;
    const auto onay = evrakTarihi(nesne[u"onaylandigiTarih"]);
    return AvukatEvraki{
        .evrakId = *id,
        .birimEvrakNo = metin(nesne, {u"birimEvrakNo"}),
        .tur = metin(nesne, {u"tur", u"tip"}),
        .tarih = onay ? onay : evrakTarihi(nesne[u"sistemeGonderildigiTarih"]),
        .gonderen = metin(nesne, {u"gonderenYerKisi"}),
        .ekler = ekAdlari(nesne[u"ekEvrakListesi"]),
    };
}

// One document may stand in two groups under two identifiers.
QString evrakAnahtari(const AvukatEvraki& evrak)
{
    if (evrak.birimEvrakNo.isEmpty() && !evrak.tarih)
        return u"id:"_s + evrak.evrakId;
    return QStringList{evrak.birimEvrakNo, evrak.tur, evrak.tarih.value_or(QString()), evrak.gonderen}.join(
        u'|');
}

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

qsizetype satirSayisi(const JSONDegeri& yanit)
{
    return diziCikar(yanit).value_or(JSONDegeri::Dizi()).size();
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
    dizidekiNesneler(tum, sonuc.gruplar.emplaceBack());
    for (const auto& [ad, grup] : tum.nesne())
        dizidekiNesneler(grup, sonuc.gruplar.emplaceBack());
    dizidekiNesneler(son, sonuc.gruplar.emplaceBack());
    return sonuc;
}

QList<AvukatEvraki> ayristir(const JSONDegeri& yanit, int sinir)
{
    const auto [gruplar, gruplu] = evrakSatirlari(yanit, sinir);
    Nesneler adaylar;
    for (const Nesneler& grup : gruplar)
        adaylar += grup;

    QList<AvukatEvraki> sonuc;
    QSet<QString> kimlikler;
    QSet<QString> anahtarlar;
    const auto yeni = [](QSet<QString>& gorulen, const QString& deger) {
        const qsizetype once = gorulen.size();
        gorulen.insert(deger);
        return gorulen.size() > once;
    };
    for (const JSONDegeri& aday : std::as_const(adaylar)) {
        if (sonuc.size() >= sinir)
            break;
        const auto okunan = evrak(aday);
        if (okunan && yeni(kimlikler, okunan->evrakId) &&
            (!gruplu || yeni(anahtarlar, evrakAnahtari(*okunan))))
            sonuc.append(*okunan);
    }
    return sonuc;
}

std::optional<QString> veriHatasi(const JSONDegeri& yanit)
{
    const JSONDegeri* kod = yanit.uye(u"errorCode");
    if (!kod)
        kod = yanit.uye(u"hataKodu");
    if (!kod || !kod->jsDogru())
        return std::nullopt;
    return ilkOkunan(yanit, {u"error", u"errorMessage", u"message", u"hataMesaji"}, doluMetin)
        .value_or(u"UYAP isteği kabul etmedi."_s);
}

} // namespace kovenar::AvukatDosyaAyristirici
