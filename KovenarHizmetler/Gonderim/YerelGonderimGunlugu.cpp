/*
 * Keeps the filings in memory, with a JSON file as their copy on disk. The public coroutines hold
 * the lock while they work: sil takes it directly, the others through ac, which also loads the
 * file when that is still to be done. Records enter the list through basaEkle, which removes the
 * names, and yaz stores the whole list. A file that could not be read is moved aside before a new
 * one is written. Log-in identifiers are held in memory only.
 */
#include "KovenarHizmetler/Gonderim/YerelGonderimGunlugu.h"

#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarAlan/Taslak/TaslakIcerikOzeti.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QFile>

#include <cerrno>
#include <cstdio>

namespace kovenar::hizmet {

namespace {

using Kayitlar = QList<YerelGonderimKaydi>;

const QString dosyaAdi = u"yerel-gonderimler.json"_s;
constexpr qsizetype enCokKayit = 500;
constexpr qint64 mukerrerSuresiMs = 86'400'000;

// The log outlives the account that filed, so it names no court, case or document: a digest finds the case.
const QString ozetOneki = u"sha256:"_s;

// Salted with the record's id, so that two filings to one case don't look alike.
QString dosyaOzeti(const QString& kimlik, const QString& birim, const QString& dosyaNo)
{
    // Both names pass through normalBicim first, so spellings that it makes equal give the same
    // digest.
    const QString metin = kimlik + u'\n' + normalBicim(birim) + u'\n' + normalBicim(dosyaNo);
    return ozetOneki + TaslakIcerikOzeti::sha256Hex(metin.toUtf8());
}

YerelGonderimKaydi adsiz(YerelGonderimKaydi kayit)
{
    // The prefix shows that a number is a digest already, so a record read back from the disk
    // isn't hashed again. This must come before the court's name is cleared, because the digest
    // includes it.
    if (!kayit.dosyaNo.isEmpty() && !kayit.dosyaNo.startsWith(ozetOneki))
        kayit.dosyaNo = dosyaOzeti(kayit.kimlik, kayit.birimAdi, kayit.dosyaNo);
    kayit.birimAdi = kayit.dosyaAdi = QString();
    return kayit;
}

bool ulasmisOlabilir(const YerelGonderimKaydi& kayit)
{
    // An uncertain outcome counts as sent: repeating a filing that did arrive is what the log is
    // there to prevent.
    return kayit.sonuc == YazmaHukmu::yapildi || kayit.sonuc == YazmaHukmu::belirsiz;
}

bool ayniDosyaninMi(const YerelGonderimKaydi& eski, const YerelGonderimKaydi& yeni, bool ayniOturum)
{
    // An identifier means the same case only until the next log-in, which gives new ones. In one it tells two
    // cases of the same court and number apart.
    if (ayniOturum || eski.dosyaNo.isEmpty() || yeni.dosyaNo.isEmpty())
        return eski.istek == yeni.istek;
    // The new filing is hashed with the old record's id, as the salt would make digests under two
    // different ids differ even for one case.
    return eski.dosyaNo == dosyaOzeti(eski.kimlik, yeni.birimAdi, yeni.dosyaNo);
}

std::optional<Kayitlar> dosyadanOku(const QString& klasor)
{
    const DepoOkuma okunan = DosyaDeposu(klasor).oku(dosyaAdi);
    // A missing file is an empty log, not a damaged one, so nothing has to be moved aside for it.
    if (okunan.durum == DepoOkuma::Durum::yok)
        return Kayitlar();
    return kesinOku<Kayitlar>(JSONDegeri::ayristir(okunan.veri).value_or(JSONDegeri()));
}

bool kenaraAl(const QString& klasor)
{
    const QByteArray yol = QFile::encodeName(klasor + u'/' + dosyaAdi);
    const QByteArray yeni = yol + ".bozuk";
    // With no file there, nothing stands in the way of writing. An earlier ".bozuk" file is
    // replaced.
    return std::rename(yol.constData(), yeni.constData()) == 0 || errno == ENOENT;
}

} // namespace

// Callers must keep the returned handle for as long as they use the records. After a failed read
// the list is empty and okundu_ stays false, so the next call reads again, unless yaz has run in
// the meantime.
Gorev<KilitTutamaci> YerelGonderimGunlugu::ac()
{
    KilitTutamaci tutamac = co_await kilit_.al();
    if (!okundu_) {
        const auto okunan = co_await arkaPlanda([klasor = klasor_] { return dosyadanOku(klasor); });
        kayitlar_ = okunan.value_or(Kayitlar());
        std::ranges::transform(kayitlar_, kayitlar_.begin(), adsiz);
        okundu_ = okunan.has_value();
        bozuk_ = !okundu_;
        // Records that still held names are written back at once without them.
        if (okunan && kayitlar_ != *okunan)
            co_await yaz();
    }
    co_return tutamac;
}

Gorev<bool> YerelGonderimGunlugu::yaz()
{
    // From here on the list in memory counts, even if writing fails. Otherwise the next ac would
    // read the file again and lose the record just added.
    okundu_ = true;
    if (bozuk_)
        bozuk_ = !co_await arkaPlanda([klasor = klasor_] { return kenaraAl(klasor); });
    // The damaged file could not be moved, so it isn't written over. bozuk_ stays set and the next
    // write tries the move again.
    if (bozuk_)
        co_return false;
    co_return co_await arkaPlanda([klasor = klasor_, kayitlar = kayitlar_] {
        return DosyaDeposu(klasor).yaz(dosyaAdi, jsonYap(kayitlar).veri());
    });
}

// The newest match alone decides, since the list runs from new to old. With a match 25 hours old,
// a completed filing gives nothing, while an uncertain one is returned with eski set. Exactly 24
// hours counts as old. The caller must hold the lock.
std::optional<YerelGonderimKaydi> YerelGonderimGunlugu::benzeri(const QString& birim, const QString& dosyaNo,
                                                                const QString& turKodu, qint64 simdi) const
{
    using Sonuc = YerelGonderimKaydi::Sonuc;
    for (const YerelGonderimKaydi& k : kayitlar_) {
        if (!ulasmisOlabilir(k) || k.turKodu != turKodu || k.dosyaNo != dosyaOzeti(k.kimlik, birim, dosyaNo))
            continue;
        YerelGonderimKaydi bulunan = k;
        bulunan.eski = k.zaman <= simdi - mukerrerSuresiMs;
        return bulunan.eski && k.sonuc == Sonuc::yapildi ? std::nullopt : std::optional(bulunan);
    }
    return std::nullopt;
}

Gorev<std::optional<YerelGonderimKaydi>> YerelGonderimGunlugu::mukerrerBul(QString birim, QString dosyaNo,
                                                                           QString turKodu, qint64 simdi)
{
    const KilitTutamaci tutamac = co_await ac();
    co_return benzeri(birim, dosyaNo, turKodu, simdi);
}

Gorev<std::optional<bool>> YerelGonderimGunlugu::ekle(YerelGonderimKaydi kayit,
                                                      std::optional<QString> bilinen)
{
    const KilitTutamaci tutamac = co_await ac();
    const auto onceki = benzeri(kayit.birimAdi, kayit.dosyaNo, kayit.turKodu, kayit.zaman);
    // Without a bilinen, any such filing stops this one, as an empty optional equals no id.
    if (onceki && onceki->kimlik != bilinen)
        co_return std::nullopt;
    co_return co_await basaEkle(std::move(kayit));
}

Gorev<std::optional<YerelGonderimKaydi>> YerelGonderimGunlugu::ilkiYaDaEkle(YerelGonderimKaydi kayit,
                                                                            std::optional<QString> oturum)
{
    const KilitTutamaci tutamac = co_await ac();
    const auto ayniMi = [&](const YerelGonderimKaydi& k) {
        // oturumlar_ is empty after a restart, so records from earlier runs are compared by
        // digest, provided that both have a case number.
        return k.belge == kayit.belge && ayniDosyaninMi(k, kayit, oturum && oturumu(k.kimlik) == oturum);
    };
    // A later try that never left may stand before it.
    const auto ilki = std::ranges::find_if(kayitlar_, [&](const YerelGonderimKaydi& k) {
        // A filing exactly one day old no longer counts, as in benzeri.
        return ulasmisOlabilir(k) && k.zaman > kayit.zaman - mukerrerSuresiMs && ayniMi(k);
    });
    if (ilki != kayitlar_.end())
        co_return *ilki;
    // A panel that tries all day must not push out the others.
    kayitlar_.removeIf(ayniMi);
    // ayniMi refers to kayit, so the search and the removal have to be done before it is moved
    // away.
    co_await basaEkle(std::move(kayit));
    co_return std::nullopt;
}

Gorev<bool> YerelGonderimGunlugu::basaEkle(YerelGonderimKaydi kayit)
{
    kayitlar_.prepend(adsiz(std::move(kayit)));
    // The newest stands first, so the 501st record, the oldest, is the one cut off.
    kayitlar_.resize(std::min(kayitlar_.size(), enCokKayit));
    return yaz();
}

Gorev<bool> YerelGonderimGunlugu::guncelle(QString kimlik, YerelGonderimKaydi::Sonuc sonuc,
                                           std::optional<QString> isEmriNo, std::optional<QString> oturum)
{
    const KilitTutamaci tutamac = co_await ac();
    const auto kayit = std::ranges::find(kayitlar_, kimlik, &YerelGonderimKaydi::kimlik);
    if (kayit == kayitlar_.end())
        co_return false;
    kayit->sonuc = sonuc;
    kayit->isEmriNo = std::move(isEmriNo);
    if (oturum)
        oturumlar_.insert(kimlik, *oturum);
    co_return co_await yaz();
}

Gorev<void> YerelGonderimGunlugu::kararYaz(QString taslakId, BelirsizKarar karar)
{
    using Sonuc = YerelGonderimKaydi::Sonuc;
    const KilitTutamaci tutamac = co_await ac();
    const Kayitlar onceki = kayitlar_;
    for (YerelGonderimKaydi& k : kayitlar_) {
        // Only uncertain records of the draft change; an outcome already settled stays as it is.
        if (k.taslakId == taslakId && k.sonuc == Sonuc::belirsiz)
            k.sonuc = karar == BelirsizKarar::gitti ? Sonuc::yapildi : Sonuc::gonderilmedi;
    }
    if (kayitlar_ != onceki)
        co_await yaz();
}

Gorev<void> YerelGonderimGunlugu::sil()
{
    const KilitTutamaci tutamac = co_await kilit_.al();
    kayitlar_.clear();
    oturumlar_.clear();
    // The next ac reads again, finds no file and starts with an empty log, which also resets
    // bozuk_.
    okundu_ = false;
    co_await arkaPlanda([klasor = klasor_] {
        for (const QString& ad : {dosyaAdi, QString(dosyaAdi + u".bozuk"_s)})
            DosyaDeposu(klasor).sil(ad);
    });
}

} // namespace kovenar::hizmet
