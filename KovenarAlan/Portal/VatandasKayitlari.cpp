/*
 * Turns the citizen portal's JSON answers into records and filters lists of them for display.
 * Cases and documents need an identifier, and a download needs readable Base64; without these
 * `coz` gives nothing. Other missing fields become empty, take a default or stay unset. The
 * functions of `VatandasKurallari` work on lists already read and leave the caller's list
 * unchanged.
 */
#include "KovenarAlan/Portal/VatandasKayitlari.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Kaynak/AramaMetni.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar {

VatandasOturumu VatandasOturumu::coz(const JSONDegeri& yanit)
{
    // An answer without a readable `status` counts as disconnected.
    return {
        .status = duzMetin(yanit[u"status"]).value_or(u"DISCONNECTED"_s),
        .asama = duzMetin(yanit[u"asama"]),
        .dosyaSayisi = yanit[u"dosyaSayisi"].tamsayiDegeri(),
        .sonGuncelleme = nullDegilse(yanit[u"sonGuncelleme"]),
        .hata = duzMetin(yanit[u"hata"]),
    };
}

QString VatandasOturumu::durumMetni(qsizetype eldekiDosyalar) const
{
    // The number shown is the caller's count of cases at hand, not `dosyaSayisi` from the answer.
    if (bagli())
        return u"Bağlı · "_s + QString::number(eldekiDosyalar) + u" dosya"_s;
    if (!baglaniyor())
        return u"Bağlı değil"_s;
    if (asama == u"DOSYALAR"_s)
        return u"Dosyalar getiriliyor…"_s;
    // An unknown or missing stage also reads as waiting for the log-in.
    return asama == u"OTURUM"_s ? u"Önceki e-Devlet oturumu kontrol ediliyor…"_s
                                : u"e-Devlet girişi bekleniyor…"_s;
}

std::optional<VatandasDosyasi> VatandasDosyasi::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"dosyaId"]);
    if (!id)
        return std::nullopt;
    return VatandasDosyasi{
        .tur = metinYaDaBos(deger[u"tur"]),
        .dosyaId = *id,
        .esasNo = duzMetin(deger[u"esasNo"]).value_or(QString()),
        .birimAdi = metinYaDaBos(deger[u"birimAdi"]),
        .rol = metinYaDaBos(deger[u"rol"]),
        .durum = metinYaDaBos(deger[u"durum"]),
        .dosyaTuru = duzMetin(deger[u"dosyaTuru"]),
    };
}

VatandasDosyaListesi VatandasDosyaListesi::coz(const JSONDegeri& yanit)
{
    return {nesneDizisi<VatandasDosyasi>(yanit[u"dosyalar"]), nullDegilse(yanit[u"sonGuncelleme"])};
}

std::optional<VatandasEvraki> VatandasEvraki::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"evrakId"]);
    if (!id)
        return std::nullopt;
    return VatandasEvraki{*id, metinYaDaBos(deger[u"ad"]), metinYaDaBos(deger[u"tur"]),
                          duzMetin(deger[u"tarih"])};
}

std::optional<VatandasBelgesi> VatandasBelgesi::coz(const JSONDegeri& yanit, const QString& yedekAd)
{
    const auto metin = yanit[u"base64"].metinDegeri();
    const auto veri = metin ? base64Coz(*metin) : std::nullopt;
    if (!veri)
        return std::nullopt;
    // The name comes from the answer, else from `yedekAd`, else it is "evrak", so a missing name
    // does not cost the document.
    return VatandasBelgesi{
        .ad = duzMetin(yanit[u"ad"]).value_or(yedekAd.isEmpty() ? u"evrak"_s : yedekAd),
        .mime = duzMetin(yanit[u"mime"]).value_or(u"application/octet-stream"_s),
        .veri = *veri,
    };
}

QStringList VatandasKurallari::turler(const QList<VatandasDosyasi>& dosyalar)
{
    QStringList sonuc;
    // Keeps the order of first appearance: "Hukuk", "", "Ceza", "Hukuk" gives "Hukuk", "Ceza".
    for (const VatandasDosyasi& dosya : dosyalar) {
        if (!dosya.tur.isEmpty() && !sonuc.contains(dosya.tur))
            sonuc.append(dosya.tur);
    }
    return sonuc;
}

QList<VatandasDosyasi> VatandasKurallari::dosyaAra(const QList<VatandasDosyasi>& dosyalar,
                                                   const QString& sorgu, const QString& tur)
{
    QList<VatandasDosyasi> turdekiler = dosyalar;
    // An empty `tur` keeps every case. Otherwise the type must match exactly, capitals included,
    // so pass a value as `turler` gave it. The search then sees only the cases that are left.
    turdekiler.removeIf([&](const VatandasDosyasi& dosya) { return !tur.isEmpty() && dosya.tur != tur; });
    return ara(turdekiler, sorgu, [](const VatandasDosyasi& dosya) {
        return QStringList{dosya.birimAdi, dosya.esasNo, dosya.rol, dosya.durum};
    });
}

QList<VatandasEvraki> VatandasKurallari::evrakAra(const QList<VatandasEvraki>& evraklar, const QString& sorgu)
{
    return ara(evraklar, sorgu, [](const VatandasEvraki& evrak) {
        // The date is searched as the text the portal sent; a document without one adds an empty
        // text.
        return QStringList{evrak.tur, evrak.ad, evrak.tarih.value_or(QString())};
    });
}

} // namespace kovenar
