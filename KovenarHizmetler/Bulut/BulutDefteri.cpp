/*
 * Keeps the cloud record in memory and saves it to a JSON file without writing at every change.
 * `hazirla` has to finish before `bul` can find what was stored. `degisen_` counts unsaved
 * changes, and `gerekirseKaydet` and `bosalt` decide by it whether to save. The first read, `yaz`
 * and `sil` hold `kilit_` while they are at the file, so they do not overlap.
 */
#include "KovenarHizmetler/Bulut/BulutDefteri.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QFile>

namespace kovenar::hizmet {

namespace {

using Nesne = JSONDegeri::Nesne;

constexpr qint64 kayitAraligiMs = 5'000;

// One field that `kesinOku` refuses fails the whole record, so no half-filled identity gets in.
// `gonderilen` must be an object, though it may be empty.
std::optional<BulutKaliciDurum::Kimlik> kimlikCoz(const JSONDegeri& deger)
{
    BulutKaliciDurum::Kimlik kimlik;
    QStringList bulutta;
    if (!kesinOku(deger[u"kimlikId"], kimlik.kimlikId) || !kesinOku(deger[u"tcMaske"], kimlik.tcMaske) ||
        !kesinOku(deger[u"ad"], kimlik.ad) || !kesinOku(deger[u"sonSenkron"], kimlik.sonSenkron) ||
        !kesinOku(deger[u"bulutta"], bulutta) || !deger[u"gonderilen"].nesneDegeri())
        return std::nullopt;
    kimlik.bulutta = {bulutta.cbegin(), bulutta.cend()};
    for (const auto& [ad, ozet] : deger[u"gonderilen"].nesne()) {
        if (!kesinOku(ozet, kimlik.gonderilen[ad]))
            return std::nullopt;
    }
    return kimlik;
}

JSONDegeri kimlikYaz(const BulutKaliciDurum::Kimlik& kimlik)
{
    // In order, so that each is appended.
    QStringList adlar = kimlik.gonderilen.keys();
    adlar.sort();
    Nesne gonderilen;
    for (const QString& ad : adlar)
        gonderilen.ayarla(ad, kimlik.gonderilen[ad]);
    // The file is not sealed, so the person's name stays out of it.
    return Nesne::olanlar({{u"kimlikId"_s, kimlik.kimlikId},
                           {u"tcMaske"_s, kimlik.tcMaske},
                           {u"sonSenkron"_s, kimlik.sonSenkron},
                           {u"gonderilen"_s, gonderilen},
                           {u"bulutta"_s, jsonYap(kimlik.bulutta.values())}});
}

} // namespace

std::optional<BulutKaliciDurum> BulutKaliciDurum::coz(const JSONDegeri& deger)
{
    BulutKaliciDurum durum;
    std::optional<QStringList> acikHesaplar, silinenler;
    if (!kesinOku(deger[u"acik"], durum.acik) || !kesinOku(deger[u"hesap"], durum.hesap) ||
        !kesinOku(deger[u"acikHesaplar"], acikHesaplar) || !kesinOku(deger[u"silinenler"], silinenler) ||
        !deger[u"kimlikler"].nesneDegeri())
        return std::nullopt;
    // A list that was read as an empty optional counts as an empty list.
    durum.acikHesaplar = acikHesaplar.value_or(QStringList());
    durum.silinenler = silinenler.value_or(QStringList());
    for (const auto& [anahtar, kayit] : deger[u"kimlikler"].nesne()) {
        auto kimlik = kimlikCoz(kayit);
        // One unreadable record fails the whole state, and `hazirla` then starts from an empty
        // one. A readable record under a key that `BulutKimligi` cannot parse is merely left out.
        if (!kimlik)
            return std::nullopt;
        if (BulutKimligi::coz(anahtar))
            durum.kimlikler.insert(anahtar, *std::move(kimlik));
    }
    return durum;
}

JSONDegeri BulutKaliciDurum::jsonDegeri() const
{
    Nesne kayitlar;
    for (const auto& [anahtar, kimlik] : kimlikler.asKeyValueRange())
        kayitlar.ayarla(anahtar, kimlikYaz(kimlik));
    return Nesne::olanlar({{u"acik"_s, acik},
                           {u"hesap"_s, hesap},
                           {u"acikHesaplar"_s, jsonYap(acikHesaplar)},
                           {u"silinenler"_s, jsonYap(silinenler)},
                           {u"kimlikler"_s, kayitlar}});
}

Gorev<void> BulutDefteri::hazirla()
{
    if (okundu_)
        co_return;
    const auto tutamac = co_await kilit_.al();
    // Asked again under the lock: another caller may have read the file during the wait, and a
    // second read would overwrite what has changed in memory since.
    if (okundu_)
        co_return;
    durum_ = co_await arkaPlanda([yol = dosya_] {
        QFile dosya(yol);
        const auto deger =
            JSONDegeri::ayristir(dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray());
        // A missing, unreadable or malformed file gives the default state and no error.
        return BulutKaliciDurum::coz(deger.value_or(JSONDegeri())).value_or(BulutKaliciDurum());
    });
    okundu_ = true;
}

// Points into the map itself, so a change through it changes the state. Do not keep it across a
// `co_await`: `sil` replaces the map, and a save makes a copy that shares its data.
BulutKaliciDurum::Kimlik* BulutDefteri::bul(const BulutKimligi& kimlik)
{
    const auto kayit = durum_.kimlikler.find(kimlik.anahtar());
    return kayit == durum_.kimlikler.end() ? nullptr : &*kayit;
}

void BulutDefteri::gerekirseKaydet(bool isBitti)
{
    qint64 toplam = 0;
    // `as_const` keeps the loop from detaching the map while a save still shares its data.
    for (const auto& kimlik : std::as_const(durum_.kimlikler))
        toplam += kimlik.bulutta.size() + kimlik.gonderilen.size();
    // Saves once the changes exceed one percent of the entries: of 1000, 10 changes give 1000 >
    // 1000 and wait, while 11 save. With no changes nothing is written. While work goes on, five
    // seconds must also have passed since the last save began; the end of the work lifts only that
    // second condition.
    if (degisen_ * 100 > toplam && (isBitti || saat_.simdiMs() - sonKayit_ >= kayitAraligiMs))
        kaydet();
}

Gorev<void> BulutDefteri::bosalt()
{
    // Any unsaved change is enough here, even one below the one percent.
    if (degisen_ > 0)
        kaydet();
    // Taken only to wait for whoever holds the lock; the handle is not kept, so the lock is free
    // again at once.
    co_await kilit_.al();
}

Gorev<void> BulutDefteri::sil()
{
    const auto tutamac = co_await kilit_.al();
    durum_ = {};
    // The emptied state counts as read, or `hazirla` would go back to the file.
    okundu_ = true;
    degisen_ = 0;
    co_await arkaPlanda([yol = dosya_] { QFile::remove(yol); });
}

Gorev<void> BulutDefteri::yaz()
{
    // Reset before the write and not after it: changes made while the file is written are missing
    // from the copy and must stay counted for the next save.
    degisen_ = 0;
    sonKayit_ = saat_.simdiMs();
    const auto tutamac = co_await kilit_.al();
    try {
        // The state is copied after the lock is held, so a save that waited for `sil` does not
        // bring back the old data. The background work sees only its copy.
        co_await arkaPlanda(
            [yol = dosya_, durum = durum_] { AtomikYazici::yaz(durum.jsonDegeri().veri(), yol); });
    } catch (const std::system_error&) {
        // The memory holds; the next save tries again.
        ++degisen_;
    }
}

} // namespace kovenar::hizmet
