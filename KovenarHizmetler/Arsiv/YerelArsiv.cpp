/*
 * Keeps in memory which folder is shown for each kind, the account and the settings, and hands
 * work on `disk_` to `parcacik_`. A write goes through `degistir`, which plans a delayed flush for
 * JSON documents and then publishes the change. Writes, registrations and deletions run under
 * `sonunaDek`, so that a caller who stops waiting does not break them off. After each wait the
 * state may have moved on, which is why several methods look at it again before they use it.
 */
#include "KovenarHizmetler/Arsiv/YerelArsiv.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QFile>

#include <algorithm>
#include <atomic>
#include <deque>

namespace kovenar::hizmet {

namespace {

// A new change puts the flush off by up to this long, but not beyond `enGecYazimMs` after the
// first change still waiting.
constexpr qint64 sessizlikMs = 5'000;
constexpr qint64 enGecYazimMs = 30'000;

QMap<ArsivTuru, QString> klasorleriOku(const JSONDegeri& kayit)
{
    QMap<ArsivTuru, QString> klasorler;
    for (const ArsivTuru tur : butunDegerler<ArsivTuru>()) {
        // A kind without a text value is left out, and so means that no folder is remembered for
        // it.
        if (const auto klasor = kayit[hamDeger(tur)].metinDegeri())
            klasorler.insert(tur, *klasor);
    }
    return klasorler;
}

JSONDegeri klasorleriYaz(const QMap<ArsivTuru, QString>& klasorler)
{
    JSONDegeri::Nesne kayit;
    for (const auto& [tur, klasor] : klasorler.asKeyValueRange())
        kayit.ayarla(hamDeger(tur), klasor);
    return kayit;
}

} // namespace

// `islem` runs on the archive's thread and is given only the disk. It has to carry its own copies
// and must not touch the members that live on the caller's side.
template <class F>
auto YerelArsiv::diskte(F islem)
{
    return parcacik_.calistir([disk = &disk_, islem = std::move(islem)] { return islem(*disk); });
}

template <class T>
Gorev<T> YerelArsiv::sonunaDek(Gorev<T> gorev)
{
    return kapsam_.yurut(iptalsiz(std::move(gorev)));
}

// Each of these starts from an earlier one, so `kok_`, `durum_` and `etkinler_` must be declared
// in this order. Until `hesapAyarla` is called, the folders that belong to no account are the
// active ones.
YerelArsiv::YerelArsiv(QString kok, SaatPortu& saat, ArsivDiski::AnahtarSaglayici anahtarSaglayici,
                       ArsivDiski::DepoFabrikasi depoFabrikasi)
    : kok_(std::move(kok))
    , saat_(saat)
    , durum_(durumuOku(kok_))
    , etkinler_(durum_.sonKimlikler.value(QString()))
    , disk_(kok_, std::move(anahtarSaglayici), std::move(depoFabrikasi))
{}

// All or nothing: a missing file, broken JSON, no `sonKimlik` or unreadable settings give the
// default state, not half of the stored one.
YerelArsiv::KokDurumu YerelArsiv::durumuOku(const QString& kok)
{
    QFile dosya(ArsivDiski::durumDosyasi(kok));
    if (!dosya.open(QIODevice::ReadOnly))
        return {};
    const JSONDegeri kayit = JSONDegeri::ayristir(dosya.readAll()).value_or(JSONDegeri());
    KokDurumu durum;
    if (!kayit[u"sonKimlik"].nesneDegeri() || !kesinOku(kayit[u"ayarlar"], durum.ayarlar))
        return {};
    for (const auto& [hesap, klasorler] : kayit[u"hesaplar"].nesne())
        durum.sonKimlikler.insert(hesap, klasorleriOku(klasorler));
    // The empty name stands for no account. It is set last, so an entry of that name among the
    // accounts cannot replace it.
    durum.sonKimlikler.insert(QString(), klasorleriOku(kayit[u"sonKimlik"]));
    return durum;
}

void YerelArsiv::durumuKaydet()
{
    JSONDegeri::Nesne hesaplar;
    for (const auto& [hesap, klasorler] : durum_.sonKimlikler.asKeyValueRange()) {
        if (!hesap.isEmpty() && !klasorler.isEmpty())
            hesaplar.ayarla(hesap, klasorleriYaz(klasorler));
    }
    // `sonKimlik` is written even when empty, because `durumuOku` rejects a record without it.
    JSONDegeri::Nesne kayit{{u"sonKimlik"_s, klasorleriYaz(durum_.sonKimlikler.value(QString()))},
                            {u"ayarlar"_s, jsonYap(durum_.ayarlar)}};
    if (!hesaplar.isEmpty())
        kayit.ayarla(u"hesaplar"_s, hesaplar);
    // Turned into bytes before it is handed over, so later changes to `durum_` cannot reach the
    // write. Nobody waits for it.
    parcacik_.gonder([disk = &disk_, veri = JSONDegeri(kayit).veri()] { disk->durumuKaydet(veri); });
}

void YerelArsiv::etkinleriKaydet()
{
    // Without an account the folders are active but not remembered, and an unchanged set costs no
    // write.
    if (hesap_ && durum_.sonKimlikler.value(*hesap_) != etkinler_) {
        durum_.sonKimlikler.insert(*hesap_, etkinler_);
        durumuKaydet();
    }
    gozlemcileriUyar();
}

void YerelArsiv::hesapAyarla(const std::optional<QString>& hesap)
{
    hesap_ = hesap;
    etkinler_ = hesap ? durum_.sonKimlikler.value(*hesap) : Klasorler();
    gozlemcileriUyar();
}

// Hands the folders of no account to this one. An account that already has an entry keeps its own,
// and the ownerless entry goes either way. The active folders are left alone, so `hesapAyarla` has
// to follow before they show.
void YerelArsiv::sahipsizleriVer(const QString& hesap)
{
    const Klasorler sahipsizler = durum_.sonKimlikler.take(QString());
    if (sahipsizler.isEmpty())
        return;
    if (!durum_.sonKimlikler.contains(hesap))
        durum_.sonKimlikler.insert(hesap, sahipsizler);
    durumuKaydet();
}

Gorev<bool> YerelArsiv::kullanilabilir()
{
    return diskte([](ArsivDiski& disk) { return disk.kullanilabilir(); });
}

void YerelArsiv::ayarlariDegistir(ArsivAyarlari ayarlar)
{
    durum_.ayarlar = ayarlar;
    durumuKaydet();
    gozlemcileriUyar();
}

bool YerelArsiv::saklaniyor(ArsivVerisi veri) const
{
    return veri == ArsivVerisi::tebligat ? durum_.ayarlar.tebligat : durum_.ayarlar.dosya;
}

Akis<ArsivDegisimi> YerelArsiv::degisimAkisi()
{
    degisimler_.bitir();
    return degisimler_.akis();
}

// There is one listener, and a new one replaces it. It gets the folder that is about to go, or
// nothing when the deletion is not limited to one folder.
void YerelArsiv::dosyalarSilinirken(std::function<void(const std::optional<QString>&)> dinleyici)
{
    silmeDinleyicisi_ = std::move(dinleyici);
}

Gorev<std::optional<QString>> YerelArsiv::kimlikKaydet(ArsivKimligi kimlik, std::function<bool()> isteniyor)
{
    return sonunaDek(kaydet(std::move(kimlik), std::move(isteniyor)));
}

Gorev<std::optional<QString>> YerelArsiv::kaydet(ArsivKimligi kimlik, std::function<bool()> isteniyor)
{
    const auto klasor = co_await diskte(
        [kimlik, simdi = saat_.simdiMs()](ArsivDiski& disk) { return disk.kimlikKaydet(kimlik, simdi); });
    // Asked only after the disk has answered, since the wish may have passed meanwhile. The folder
    // then stays registered but does not become active.
    if (!klasor || (isteniyor && !isteniyor()))
        co_return std::nullopt;
    etkinler_.insert(kimlik.tur, *klasor);
    etkinleriKaydet();
    degisimler_.yayinla({ArsivDegisimi::Tur::kimlik, *klasor, {}, kimlik});
    co_return klasor;
}

Gorev<std::optional<QString>> YerelArsiv::etkinKlasor(ArsivTuru tur)
{
    // Another identity may become active during the disk's check. The answer counts only if the
    // folder is still the active one; otherwise the new one is checked, and with none left the
    // loop ends.
    while (etkinler_.contains(tur)) {
        const QString klasor = etkinler_.value(tur);
        const bool var = co_await diskte(
            [klasor](ArsivDiski& disk) { return disk.klasorVar(klasor) && disk.kullanilabilir(); });
        if (etkinler_.value(tur) == klasor)
            co_return var ? std::optional(klasor) : std::nullopt;
    }
    co_return std::nullopt;
}

Gorev<std::optional<ArsivEtkinKimlik>> YerelArsiv::etkinKimlik(ArsivTuru tur)
{
    const auto klasor = co_await etkinKlasor(tur);
    if (!klasor)
        co_return std::nullopt;
    const JSONDegeri meta = (co_await oku(*klasor, ArsivAdi::meta)).value_or(JSONDegeri());
    co_return ArsivEtkinKimlik{*klasor, metinYaDaBos(meta[u"tcMaske"]), meta[u"ad"].metinDegeri()};
}

// Three answers: nothing when no archive is active, else whether the active folder is the one of
// `kimlik`.
Gorev<std::optional<bool>> YerelArsiv::sahibininMi(ArsivTuru tur, ArsivKimligi kimlik)
{
    const auto klasor = co_await etkinKlasor(tur);
    const auto kendisinin = co_await diskte([kimlik](ArsivDiski& disk) { return disk.klasoru(kimlik); });
    co_return klasor ? std::optional(klasor == kendisinin) : std::nullopt;
}

// Changes only what is shown now: `durum_` still has the folder, and `hesapAyarla` would bring it
// back. `etkinKimligiBirak` also saves the removal.
void YerelArsiv::etkinKimligiGizle(ArsivTuru tur)
{
    if (etkinler_.remove(tur))
        gozlemcileriUyar();
}

void YerelArsiv::etkinKimligiBirak(ArsivTuru tur)
{
    etkinler_.remove(tur);
    etkinleriKaydet();
}

void YerelArsiv::bagliIsaretle(ArsivTuru tur, bool bagli)
{
    // Only the step from unconnected to connected moves the stamp, so a repeated report does not
    // look like a new session.
    if (bagli && !bagli_.value(tur))
        ++oturumDamgasi_;
    bagli_.insert(tur, bagli);
    gozlemcileriUyar();
}

Gorev<std::optional<JSONDegeri>> YerelArsiv::oku(QString klasor, QString ad)
{
    return diskte(
        [klasor, ad, simdi = saat_.simdiMs()](ArsivDiski& disk) { return disk.oku(klasor, ad, simdi); });
}

Gorev<bool> YerelArsiv::yaz(QString klasor, QString ad, JSONDegeri deger)
{
    return sonunaDek(degistir({ArsivDegisimi::Tur::belge, klasor, ad},
                              [=](ArsivDiski& disk) { return disk.yaz(klasor, ad, deger); }));
}

// Reading and changing happen in one task on the archive's thread, so no other write falls between
// them. `degisiklik` therefore runs there, not on the caller's thread.
Gorev<bool> YerelArsiv::guncelle(QString klasor, QString ad, ArsivDiski::Degisiklik degisiklik)
{
    const qint64 simdi = saat_.simdiMs();
    return sonunaDek(degistir({ArsivDegisimi::Tur::belge, klasor, ad}, [=](ArsivDiski& disk) {
        return disk.guncelle(klasor, ad, degisiklik, simdi);
    }));
}

Gorev<bool> YerelArsiv::belgeYaz(QString klasor, QString ad, ArsivBelgesi belge)
{
    return sonunaDek(degistir({ArsivDegisimi::Tur::ikili, klasor, ad},
                              [=](ArsivDiski& disk) { return disk.belgeYaz(klasor, ad, belge); }));
}

Gorev<bool> YerelArsiv::degistir(ArsivDegisimi degisim, std::function<bool(ArsivDiski&)> islem)
{
    if (!co_await diskte(std::move(islem))) {
        // Only failed binary documents are counted; for the others the caller has just the false.
        yazilamayanBelge_ += degisim.tur == ArsivDegisimi::Tur::ikili;
        co_return false;
    }
    // The JSON path tells the observers at the end of `bosalt`, the other at once.
    if (degisim.tur == ArsivDegisimi::Tur::belge)
        yazimPlanla();
    else
        gozlemcileriUyar();
    degisimler_.yayinla(degisim);
    co_return true;
}

void YerelArsiv::yazimPlanla()
{
    const qint64 simdi = saat_.simdiMs();
    if (!ilkBekleyen_)
        ilkBekleyen_ = simdi;
    // With the first change at 0 s, one at 10 s has 20 s left and waits 5; one at 28 s waits only
    // the remaining 2. Past the limit the wait is 0. The new timer takes the place of the old one.
    yazimGorevi_.degistir(sonraYaz(std::clamp<qint64>(*ilkBekleyen_ + enGecYazimMs - simdi, 0, sessizlikMs)));
}

Gorev<void> YerelArsiv::sonraYaz(qint64 ms)
{
    co_await saat_.bekle(ms);
    // Started in `kapsam_` instead of awaited here, so replacing the timer later ends a wait but
    // not a flush already under way.
    kapsam_.baslat(bosalt());
}

Gorev<void> YerelArsiv::bekleyenleriYaz()
{
    yazimGorevi_.iptal();
    return sonunaDek(bosalt());
}

Gorev<void> YerelArsiv::bosalt()
{
    // Cleared before the flush: a change that arrives during it starts a period of its own.
    ilkBekleyen_.reset();
    const bool bitti = co_await diskte([](ArsivDiski& disk) { return disk.bekleyenleriYaz(); });
    // A failed flush is tried again after 30 s, unless a newer change has already set an earlier
    // timer.
    if (!bitti && !ilkBekleyen_)
        yazimGorevi_.degistir(sonraYaz(enGecYazimMs));
    gozlemcileriUyar();
}

Gorev<std::optional<ArsivBelgesi>> YerelArsiv::belgeOku(QString klasor, QString ad, JSONDegeri::Nesne kunye)
{
    return diskte([=](ArsivDiski& disk) { return disk.belgeOku(klasor, ad, kunye); });
}

Gorev<JSONDegeri> YerelArsiv::belgeMetasi(QString klasor, QString ad)
{
    return diskte([=](ArsivDiski& disk) { return disk.metaOku(klasor, ad).value_or(JSONDegeri()); });
}

Gorev<ArsivKopyasi> YerelArsiv::kopya(QString klasor, QString ad, JSONDegeri::Nesne kunye)
{
    return diskte([=](ArsivDiski& disk) { return disk.kopya(klasor, ad, kunye); });
}

Gorev<QList<ArsivKopyasi>> YerelArsiv::kopyalar(QString klasor, QList<Aranan> arananlar)
{
    // One task for the whole list, so the results stand in the order of `arananlar`, one for each.
    return diskte([=](ArsivDiski& disk) {
        QList<ArsivKopyasi> kopyalar;
        for (const Aranan& aranan : arananlar)
            kopyalar << disk.kopya(klasor, aranan.ad, aranan.kunye);
        return kopyalar;
    });
}

Gorev<QStringList> YerelArsiv::belgeAdlari(QString klasor, QString altKlasor)
{
    return diskte([=](ArsivDiski& disk) { return disk.belgeAdlari(klasor, altKlasor); });
}

// Reads many documents on several threads at once. `islem` is called from those threads, possibly
// at the same time and in no fixed order, so it must guard what it shares; the index tells which
// name it was. Missing or unreadable documents are skipped.
Gorev<void> YerelArsiv::topluOku(QString klasor, QStringList adlar,
                                 std::function<void(qsizetype, const JSONDegeri&)> islem)
{
    // The readers go to the store directly and would miss changes that still wait to be written.
    co_await bekleyenleriYaz();
    const auto depo = co_await diskte([](const ArsivDiski& disk) { return disk.okuyucu(); });
    const auto sira = std::make_shared<std::atomic<qsizetype>>(0);
    const auto oku = [=] {
        // The shared counter gives each index to one reader, so a slow document holds up only the
        // one that took it.
        for (qsizetype i = (*sira)++; i < adlar.size(); i = (*sira)++) {
            const auto metin = depo->oku(klasor + u'/' + adlar[i]).varsa();
            if (const auto deger = metin ? JSONDegeri::ayristir(*metin) : std::nullopt)
                islem(i, *deger);
        }
    };
    std::deque<YanGorev<void>> okuyanlar;
    for (int i = 0; i < QThread::idealThreadCount(); ++i)
        okuyanlar.emplace_back(arkaPlanda(oku));
    // Each reader is awaited, so after a normal return `islem` is not called again.
    for (const auto& okuyan : okuyanlar)
        co_await okuyan.yanit;
}

Gorev<QStringList> YerelArsiv::klasorler()
{
    return diskte([](ArsivDiski& disk) { return disk.klasorler(); });
}

Gorev<std::optional<ArsivKimlikBilgisi>> YerelArsiv::kimlikBilgisi(QString klasor)
{
    auto bilgi = co_await diskte(
        [klasor, simdi = saat_.simdiMs()](ArsivDiski& disk) { return disk.bilgi(klasor, simdi); });
    if (!bilgi)
        co_return std::nullopt;
    // Set here, as the disk does not know which folders are active.
    bilgi->etkin = etkinler_.values().contains(klasor);
    // Beside the archive's thread: no document waits for a walk.
    co_return co_await arkaPlanda([kok = kok_, olculen = *bilgi]() mutable {
        ArsivDiski::olc(kok, olculen);
        return olculen;
    });
}

Gorev<QList<ArsivKimlikBilgisi>> YerelArsiv::kimlikler()
{
    QList<ArsivKimlikBilgisi> satirlar;
    for (const QString& klasor : co_await klasorler()) {
        // A folder may vanish after the names were read; it is then left out.
        if (const auto bilgi = co_await kimlikBilgisi(klasor))
            satirlar << *bilgi;
    }
    // A hidden archive can be deleted by its masked number, and does not say whose it is.
    for (ArsivKimlikBilgisi& satir : satirlar) {
        if (!satir.etkin)
            satir.ad.reset();
    }
    co_return satirlar;
}

Gorev<void> YerelArsiv::kimlikSil(QString klasor)
{
    // Called before the deletion is queued, while the folder still stands. The active entry is not
    // removed, but `etkinKlasor` will no longer find the folder and gives nothing.
    silmeDinleyicisi_(klasor);
    return sonunaDek(sil([klasor](ArsivDiski& disk) { disk.kimlikSil(klasor); }));
}

Gorev<void> YerelArsiv::turuTemizle(ArsivVerisi veri)
{
    if (veri == ArsivVerisi::dosya)
        silmeDinleyicisi_(std::nullopt);
    return sonunaDek(sil([veri](ArsivDiski& disk) { disk.turuTemizle(veri); }));
}

Gorev<void> YerelArsiv::tumunuSil()
{
    silmeDinleyicisi_(std::nullopt);
    // Forgotten and saved ahead of the deletion, so no folder counts as active while it is being
    // removed.
    etkinler_.clear();
    durum_.sonKimlikler.clear();
    durumuKaydet();
    return sonunaDek(sil([](ArsivDiski& disk) {
        // The names are read inside the task, so a folder registered by an earlier task is deleted
        // as well.
        for (const QString& klasor : disk.klasorler())
            disk.kimlikSil(klasor);
    }));
}

Gorev<void> YerelArsiv::sil(std::function<void(ArsivDiski&)> islem)
{
    co_await diskte(std::move(islem));
    gozlemcileriUyar();
}

} // namespace kovenar::hizmet
