/*
 * Keeps what the archive knows in one folder per identity under the root. JSON lists pass through
 * memory: `yaz` changes only the cache and marks the path, and `bekleyenleriYaz` brings marked
 * paths to disk and keeps those that failed for the next call. Documents go straight to disk, each
 * with a ".meta" sidecar that vouches for it. Every path marked in `kirli_` must have its value in
 * `onbellek_`, and deletion clears both before it touches the disk.
 */
#include "KovenarHizmetler/Arsiv/ArsivDiski.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Dosya/Klasorler.h"

#include <QDir>
#include <QFileInfo>
#include <QSet>

#include <algorithm>
#include <system_error>

#include <dirent.h>
#include <sys/stat.h>

namespace kovenar::hizmet {

namespace {

constexpr qsizetype enKisaAnahtar = 16;
const QString metaEki = u".meta"_s;
const QString bozukEki = u".bozuk-"_s;
// In a sidecar: the size of the document's sealed file.
const QString diskBoyu = u"diskBoyu"_s;

// An empty copy only says that the document came, and could not be kept.
bool bosMu(const JSONDegeri& meta)
{
    return meta[u"boyut"] == JSONDegeri(0);
}

QStringList altKlasorler()
{
    // `kimlikKaydet` creates these, because the store itself makes no folders. A new subfolder
    // belongs in this list and in `turunAdlari`.
    return {ArsivAdi::evraklar, ArsivAdi::belgeler, ArsivAdi::tebligatBelgeleri, ArsivAdi::vatandasEvraklari,
            ArsivAdi::vatandasBelgeleri};
}

QStringList turunAdlari(ArsivVerisi veri)
{
    // All that is deleted with one kind of data. "meta" is in neither list, so clearing a kind
    // leaves the identities themselves in place.
    if (veri == ArsivVerisi::tebligat)
        return {ArsivAdi::tebligatlar, ArsivAdi::tebligatBelgeleri};
    return {ArsivAdi::indirme,          ArsivAdi::dosyalar,          ArsivAdi::evraklar,
            ArsivAdi::belgeler,         ArsivAdi::vatandasDosyalari, ArsivAdi::vatandasEvraklari,
            ArsivAdi::vatandasBelgeleri};
}

bool kimlikKlasoruMu(const QString& ad)
{
    // Without a slash the name cannot lead below an identity's folder or out of the root.
    return ad.startsWith("k-"_L1) && !ad.contains(u'/');
}

QString yolu(const QString& klasor, const QString& ad)
{
    return klasor + u'/' + ad;
}

// Thousands of document lists would fill the memory; one is quickly read again.
bool bellekteKalir(const QString& yol)
{
    // "k-x/meta" has one slash and stays; "k-x/evraklar/y" has two and is dropped once it is on
    // disk.
    return yol.count(u'/') == 1;
}

// Several times as fast as QDir in a folder of a hundred thousand files.
template <class F>
void gez(const QString& klasor, F herAd)
{
    const std::unique_ptr<DIR, int (*)(DIR*)> dizin(::opendir(QFile::encodeName(klasor).constData()),
                                                    ::closedir);
    if (!dizin)
        return;
    while (const dirent* girdi = ::readdir(dizin.get())) {
        // Leaves out "." and ".." along with hidden files. The callback also gets the open
        // folder's descriptor, so it can query an entry without building its full path. A folder
        // that cannot be opened simply yields nothing.
        if (girdi->d_name[0] != '.')
            herAd(::dirfd(dizin.get()), girdi->d_name);
    }
}

} // namespace

ArsivDiski::ArsivDiski(QString kok, AnahtarSaglayici anahtarSaglayici, DepoFabrikasi depoFabrikasi)
    : kok_(std::move(kok))
    , anahtarSaglayici_(std::move(anahtarSaglayici))
    , depoFabrikasi_(std::move(depoFabrikasi))
{}

QString ArsivDiski::durumDosyasi(const QString& kok)
{
    return kok + u"/durum.json"_s;
}

// One store over the root: it makes no folders, so a late write cannot bring a deleted identity back.
UyapDepoPortu& ArsivDiski::depo()
{
    if (!depo_)
        depo_ = depoFabrikasi_(kok_);
    return *depo_;
}

bool ArsivDiski::kullanilabilir()
{
    if (!anahtar_) {
        // A key that is too short counts as none and is asked for again on the next call; an
        // accepted one is kept.
        if (auto gelen = anahtarSaglayici_(); gelen && gelen->size() >= enKisaAnahtar)
            anahtar_ = std::move(gelen);
    }
    return anahtar_.has_value();
}

bool ArsivDiski::klasorVar(const QString& klasor) const
{
    return kimlikKlasoruMu(klasor) && QFileInfo(tamYol(klasor)).isDir();
}

std::optional<QString> ArsivDiski::klasoru(const ArsivKimligi& kimlik)
{
    // The folder's name is derived from the key, so without a key there is not even a name to look
    // for.
    return kullanilabilir() ? std::optional(ArsivKurallari::klasorAdi(*anahtar_, kimlik.girdi))
                            : std::nullopt;
}

std::optional<QString> ArsivDiski::kimlikKaydet(const ArsivKimligi& kimlik, qint64 simdi)
{
    const auto adi = klasoru(kimlik);
    if (!adi)
        return std::nullopt;
    const QString& klasor = *adi;
    const QString yol = yolu(klasor, ArsivAdi::meta);
    const Okuma eski = getir(yol, simdi);
    const auto hazirla = [&](const QString& alt) { return klasorHazirla(tamYol(yolu(klasor, alt))); };
    // If the old "meta" exists but cannot be reached, going on would replace it and lose the date
    // of the first visit.
    if (eski.erisilemedi || !std::ranges::all_of(altKlasorler(), hazirla))
        return std::nullopt;

    // The old members are laid over the defaults, so "ilk" survives: with 100 stored and a visit
    // at 200, "ilk" stays 100 and "son" becomes 200.
    JSONDegeri meta = JSONDegeri(JSONDegeri::Nesne{{u"ilk"_s, simdi}, {u"tur"_s, hamDeger(kimlik.tur)}})
                          .birlestir(eski.deger.value_or(JSONDegeri()).nesne());
    meta.ayarla(u"son"_s, simdi);
    meta.ayarla(u"tcMaske"_s, kimlik.tcMaske);
    // A visit without a name keeps the one already known.
    if (kimlik.ad && !kimlik.ad->isEmpty())
        meta.ayarla(u"ad"_s, *kimlik.ad);
    if (!diskeYaz(yol, meta)) {
        // Without a "meta" nobody could see or delete what the folder holds.
        if (!eski.deger)
            return std::nullopt;
        // The older "meta" is still on disk, so the folder stays visible and the new one can wait
        // for `bekleyenleriYaz`.
        kirli_.insert(yol);
    }
    onbellek_[yol] = meta;
    return klasor;
}

void ArsivDiski::durumuKaydet(const QByteArray& durum)
{
    try {
        AtomikYazici::yaz(durum, durumDosyasi(kok_));
        bekleyenDurum_.reset();
    } catch (const std::system_error&) {
        // Only the newest state is kept for another try; an older one still waiting is replaced.
        bekleyenDurum_ = durum;
    }
}

ArsivDiski::Okuma ArsivDiski::getir(const QString& yol, qint64 simdi)
{
    // Memory wins over the disk, since it may hold changes not yet written. An absent file and an
    // unreadable one both give no value; only an unreachable one sets the flag that stops callers
    // from replacing it.
    if (const auto bilinen = onbellek_.find(yol); bilinen != onbellek_.end())
        return {bilinen->second};
    const DepoOkuma okunan = depo().oku(yol);
    if (okunan.durum == DepoOkuma::Durum::yok || okunan.durum == DepoOkuma::Durum::erisilemedi)
        return {std::nullopt, okunan.durum == DepoOkuma::Durum::erisilemedi};
    const auto deger =
        okunan.durum == DepoOkuma::Durum::veri ? JSONDegeri::ayristir(okunan.veri) : std::nullopt;
    // Remembered with the time of the first failure, so that `diskeYaz` can set the file aside
    // before writing over it.
    if (!deger)
        okunamayanlar_.emplace(yol, simdi);
    else if (bellekteKalir(yol))
        onbellek_[yol] = *deger;
    return {deger};
}

bool ArsivDiski::diskeYaz(const QString& yol, const JSONDegeri& deger)
{
    // The unreadable file is kept under a new name, for example "meta.bozuk-1700" for the time
    // 1700. The entry is erased at once, so a repeated write does not rename again.
    if (const auto okunamayan = okunamayanlar_.find(yol); okunamayan != okunamayanlar_.end()) {
        QFile::rename(tamYol(yol), tamYol(yol) + bozukEki + QString::number(okunamayan->second));
        okunamayanlar_.erase(okunamayan);
    }
    return depo().yaz(yol, deger.veri());
}

std::optional<JSONDegeri> ArsivDiski::oku(const QString& klasor, const QString& ad, qint64 simdi)
{
    return getir(yolu(klasor, ad), simdi).deger;
}

bool ArsivDiski::yaz(const QString& klasor, const QString& ad, JSONDegeri deger)
{
    // True means accepted into memory, not written. The folder must still exist, so a late change
    // cannot revive a deleted identity.
    if (!kullanilabilir() || !klasorVar(klasor))
        return false;
    const QString yol = yolu(klasor, ad);
    onbellek_[yol] = std::move(deger);
    kirli_.insert(yol);
    return true;
}

bool ArsivDiski::guncelle(const QString& klasor, const QString& ad, const Degisiklik& degisiklik,
                          qint64 simdi)
{
    // What cannot be read now must not be replaced by a part of it.
    const Okuma eski = getir(yolu(klasor, ad), simdi);
    // If nothing was stored yet, the change starts from a null value.
    return !eski.erisilemedi && yaz(klasor, ad, degisiklik(eski.deger.value_or(JSONDegeri())));
}

bool ArsivDiski::bekleyenleriYaz()
{
    // Passed as a copy, because `durumuKaydet` takes a reference and resets the very member it
    // would point to.
    if (bekleyenDurum_)
        durumuKaydet(QByteArray(*bekleyenDurum_));
    // An entry leaves the set when it is written or when its identity's folder is gone; a failed
    // write stays, together with its value in memory. The first section of "k-x/evraklar/y" is the
    // folder "k-x".
    std::erase_if(kirli_, [this](const QString& yol) {
        const bool sahipsiz = !klasorVar(yol.section(u'/', 0, 0));
        if (!sahipsiz && !diskeYaz(yol, onbellek_.at(yol)))
            return false;
        if (sahipsiz || !bellekteKalir(yol))
            onbellek_.erase(yol);
        return true;
    });
    return kirli_.empty() && !bekleyenDurum_;
}

bool ArsivDiski::belgeYaz(const QString& klasor, const QString& ad, ArsivBelgesi belge)
{
    if (!kullanilabilir() || !klasorVar(klasor))
        return false;
    // The sidecar says that the document is there: it goes first and comes last, so that it never stands
    // beside other bytes.
    const QString yol = yolu(klasor, ad);
    if (!depo().sil(yol + metaEki))
        return false;
    if (depo().yaz(yol, belge.veri)) {
        // Measured after the write, on the stored file itself; `kopya` later compares it with what
        // is on disk.
        belge.meta.ayarla(diskBoyu, QFileInfo(tamYol(yol)).size());
        if (depo().yaz(yol + metaEki, belge.meta.veri()))
            return true;
    }
    depo().sil(yol);
    return false;
}

std::optional<JSONDegeri> ArsivDiski::metaOku(const QString& klasor, const QString& ad)
{
    const auto metin = depo().oku(yolu(klasor, ad) + metaEki).varsa();
    return metin ? JSONDegeri::ayristir(*metin) : std::nullopt;
}

std::optional<ArsivBelgesi> ArsivDiski::belgeOku(const QString& klasor, const QString& ad,
                                                 const JSONDegeri::Nesne& kunye)
{
    const auto meta = metaOku(klasor, ad);
    if (!meta || bosMu(*meta) || !ArsivKurallari::kopyasiMi(*meta, kunye))
        return std::nullopt;
    const auto veri = depo().oku(yolu(klasor, ad)).varsa();
    // In the days before this member every answer was kept.
    const bool belge = veri && (!(*meta)[diskBoyu].nullMu() || BelgeBicimi::taninir(*veri));
    return belge ? std::optional(ArsivBelgesi{*veri, *meta}) : std::nullopt;
}

ArsivKopyasi ArsivDiski::kopya(const QString& klasor, const QString& ad, const JSONDegeri::Nesne& kunye)
{
    const QString yol = yolu(klasor, ad);
    // A sidecar that cannot be reached for the moment is not taken for a missing copy.
    const DepoOkuma okunan = depo().oku(yol + metaEki);
    if (okunan.durum == DepoOkuma::Durum::erisilemedi)
        return ArsivKopyasi::kendisinin;
    const JSONDegeri meta = JSONDegeri::ayristir(okunan.veri).value_or(JSONDegeri());
    if (meta.nullMu())
        return ArsivKopyasi::yok;
    if (bosMu(meta))
        return ArsivKurallari::kopyasiMi(meta, kunye) ? ArsivKopyasi::saklanamayan : ArsivKopyasi::yok;
    const qint64 boy = QFileInfo(tamYol(yol)).size();
    const auto yazilan = meta[diskBoyu].tamsayiDegeri();
    // One of the days when every answer was kept is looked into once, and belongs to who asks for it first.
    if (yazilan ? *yazilan != boy : !belgeOku(klasor, ad, {}))
        return ArsivKopyasi::yok;
    if (!ArsivKurallari::kopyasiMi(meta, kunye))
        return ArsivKopyasi::baskasinin;
    // Completes an older sidecar with the caller's details and the size, so that the next check
    // gets by without reading the document. It is written only if something changed.
    if (const JSONDegeri tam = meta.birlestir(kunye).birlestir({{diskBoyu, boy}}); tam != meta)
        depo().yaz(yol + metaEki, tam.veri());
    return ArsivKopyasi::kendisinin;
}

QStringList ArsivDiski::belgeAdlari(const QString& klasor, const QString& altKlasor) const
{
    // The closing slash keeps a folder whose name merely begins the same out of the search below.
    const QString onek = yolu(klasor, altKlasor) + u'/';
    QStringList adlar;
    gez(tamYol(onek), [&](int, const char* ham) {
        const QString ad = QFile::decodeName(ham);
        if (!ad.endsWith(metaEki) && !ad.contains(bozukEki))
            adlar << yolu(altKlasor, ad);
    });
    // Adds lists that so far exist only in memory. The set is sorted, so all paths with this
    // beginning stand together. Cutting off the identity's folder gives names of the same form as
    // those from disk.
    for (auto yol = kirli_.lower_bound(onek); yol != kirli_.end() && yol->startsWith(onek); ++yol)
        adlar << yol->sliced(klasor.size() + 1);
    // `unique` drops only neighbours, so the names that are both on disk and waiting must first be
    // sorted together.
    adlar.sort();
    adlar.erase(std::unique(adlar.begin(), adlar.end()), adlar.end());
    return adlar;
}

QStringList ArsivDiski::klasorler() const
{
    QStringList adlar;
    gez(kok_, [&](int, const char* ad) { adlar << QFile::decodeName(ad); });
    adlar.removeIf([](const QString& ad) { return !kimlikKlasoruMu(ad); });
    adlar.sort();
    return adlar;
}

std::optional<ArsivKimlikBilgisi> ArsivDiski::bilgi(const QString& klasor, qint64 simdi)
{
    const auto belge = [&](const QString& ad) { return oku(klasor, ad, simdi).value_or(JSONDegeri()); };
    const JSONDegeri meta = belge(ArsivAdi::meta);
    if (meta.nullMu())
        return std::nullopt;
    // The same file can stand in several lists; the set counts it once.
    QSet<QString> dosyalar;
    for (const ArsivTuru tur : butunDegerler<ArsivTuru>()) {
        const JSONDegeri listeler = belge(ArsivAdi::dosyaListesi(tur));
        for (const auto& [anahtar, liste] : listeler.nesne()) {
            for (const AvukatDosyasi& dosya : AvukatDosyaAyristirici::dosyalar(liste[u"satirlar"]))
                dosyalar.insert(ArsivKurallari::Dosya::dan(dosya).ayirtEdici());
        }
    }
    // Size and number of documents are not filled in here: `olc` adds them by walking the folders.
    return ArsivKimlikBilgisi{.klasor = klasor,
                              .tcMaske = metinYaDaBos(meta[u"tcMaske"]),
                              .ad = meta[u"ad"].metinDegeri(),
                              .son = meta[u"son"].tamsayiDegeri(),
                              .dosyaSayisi = dosyalar.size(),
                              .tebligatSayisi = belge(ArsivAdi::tebligatlar)[u"liste"].dizi().size()};
}

void ArsivDiski::olc(const QString& kok, ArsivKimlikBilgisi& bilgi)
{
    // The empty name stands for the identity's folder itself. `gez` does not descend, so each
    // subfolder is named separately.
    for (const QString& alt : altKlasorler() + QStringList{QString()}) {
        const bool evraklar = alt == ArsivAdi::belgeler || alt == ArsivAdi::vatandasBelgeleri;
        gez(yolu(kok, yolu(bilgi.klasor, alt)), [&](int dizin, const char* ad) {
            struct stat dosya;
            if (::fstatat(dizin, ad, &dosya, 0) != 0 || !S_ISREG(dosya.st_mode))
                return;
            bilgi.boyut += dosya.st_size;
            // Sidecars are counted, not documents, so one whose document could not be kept counts
            // as well. The sums are added to what `bilgi` already holds.
            if (evraklar && QLatin1StringView(ad).endsWith(metaEki))
                ++bilgi.evrakSayisi;
        });
    }
}

void ArsivDiski::kaldir(const QString& yol)
{
    // The slash keeps "k-ab" from being taken for a part of "k-a".
    const auto altinda = [&](const QString& aday) { return aday == yol || aday.startsWith(yol + u'/'); };
    // Memory is cleared first, or the next `bekleyenleriYaz` could write the deleted data back.
    std::erase_if(kirli_, altinda);
    std::erase_if(onbellek_, [&](const auto& kayit) { return altinda(kayit.first); });
    std::erase_if(okunamayanlar_, [&](const auto& kayit) { return altinda(kayit.first); });
    const QFileInfo hedef(tamYol(yol));
    // What was set aside of it goes too.
    gez(hedef.path(), [&](int, const char* ad) {
        if (const QString kardes = QFile::decodeName(ad); kardes.startsWith(hedef.fileName() + bozukEki))
            QFile::remove(yolu(hedef.path(), kardes));
    });
    // Of a symbolic link only the link is removed, not what it points to.
    if (!hedef.isDir() || hedef.isSymLink()) {
        QFile::remove(hedef.filePath());
        return;
    }
    // Cut short, this must leave no sidecar that promises a document.
    gez(hedef.filePath(), [&](int, const char* ad) {
        if (QLatin1StringView(ad).endsWith(metaEki))
            QFile::remove(yolu(hedef.filePath(), QFile::decodeName(ad)));
    });
    QDir(hedef.filePath()).removeRecursively();
}

void ArsivDiski::kimlikSil(const QString& klasor)
{
    // An empty or foreign name must not get as far as the recursive removal.
    if (!kimlikKlasoruMu(klasor))
        return;
    // "meta" goes last: until then the folder is listed and can be deleted again.
    for (const QString& ad : turunAdlari(ArsivVerisi::dosya) + turunAdlari(ArsivVerisi::tebligat))
        kaldir(yolu(klasor, ad));
    kaldir(klasor);
}

void ArsivDiski::turuTemizle(ArsivVerisi veri)
{
    for (const QString& klasor : klasorler()) {
        for (const QString& ad : turunAdlari(veri)) {
            kaldir(yolu(klasor, ad));
            // The subfolder is made again at once, because the store would not create it for the
            // next document.
            if (altKlasorler().contains(ad))
                klasorHazirla(tamYol(yolu(klasor, ad)));
        }
    }
}

} // namespace kovenar::hizmet
