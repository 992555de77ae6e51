/*
 * Holds the state of one visit to the calendar page and derives what is shown from a memory that
 * outlives the visit. Answers of the server go into bellek_, and suz filters them by the ticks
 * into the lists the page reads, then sends degisti. Moving about goes through git, which shows
 * what the memory has at once and then reads the range anew. Ticks wait in istenenGorunurluk until
 * they are settled with the server. A task that wakes at each full minute moves today along and
 * reloads what has grown old.
 */
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Model/Mesgulken.h"
#include "Kovenar/Model/YakalananHata.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

const QString gorunumAnahtari = u"takvim.gorunum"_s;
const QString tatilAnahtari = u"takvim.tatil"_s;
constexpr qint64 dakikaMs = 60'000;
constexpr qint64 omurMs = 15 * dakikaMs;
constexpr qint64 bildirimMs = 3'500;
constexpr qint64 esitlemeOmruMs = 2 * gununDakikasi * dakikaMs;

} // namespace

// The members build on one another: simdi_ gives bugun_, that gives odak_, and that gives
// kucukAy_, so their order in the class must stay. A missing or unknown saved view becomes the
// month. With calendars in the memory the page has its content before anything is read.
TakvimModeli::TakvimModeli(PanelServisleri& servisler, KullaniciTercihleri& tercihler, TakvimBellegi& bellek,
                           SaatPortu& saat)
    : servisler_(servisler)
    , tercihler_(tercihler)
    , bellek_(bellek)
    , saat_(saat)
    , simdi_(saat.simdiMs())
    , bugun_(yerelGunAnahtari(simdi_))
    , gorunum_(hamdan<TakvimGorunumu>(tercihler.metin(gorunumAnahtari).value_or(QString()))
                   .value_or(TakvimGorunumu::ay))
    , odak_(bugun_)
    , tatilGoster_(tercihler.acikMi(tatilAnahtari, true))
    , kucukAy_(ayBasi(odak_))
{
    if (bellek.takvimler)
        takvimleriYayimla();
    else
        suz();
    kapsam_.baslat(saatiIslet());
}

// Points into the memory itself, so a write through it changes what is held as the server's state.
// It is good only until the list is replaced: look it up again after a co_await.
Takvim* TakvimModeli::kayitliTakvim(const QString& id) const
{
    if (!bellek_.takvimler)
        return nullptr;
    const auto takvim = std::ranges::find(*bellek_.takvimler, id, &Takvim::id);
    return takvim == bellek_.takvimler->end() ? nullptr : &*takvim;
}

QString TakvimModeli::renk(const QString& takvimId) const
{
    const Takvim* takvim = kayitliTakvim(takvimId);
    return takvimId == TatilTakvimi::kimlik || !takvim ? notrRenk : takvim->renk;
}

void TakvimModeli::baslat()
{
    // A list that is already shown stays while it is read again; only a page without one turns to
    // loading.
    if (!takvimler_.deger()) {
        takvimler_ = Yukleme<QList<Takvim>>::yukleniyor();
        Q_EMIT degisti();
    }
    // Set before any answer comes. When geriDonuldu has just reloaded through saatiTazele, its own
    // check then finds an age near 0 and doesn't load twice.
    yuklemeAni_ = saat_.simdiMs();
    kapsam_.baslat(hepsiniYukle());
    esitlemeOkuma_.degistir(esitlemeyiOku());
}

void TakvimModeli::yenidenDene()
{
    // takvimHatasi_ is set only while an older list is shown. Reading everything covers a failed
    // range too.
    if (takvimHatasi_)
        kapsam_.baslat(hepsiniYukle());
    else
        yukle();
}

Gorev<void> TakvimModeli::hepsiniYukle()
{
    // It catches its own errors, so the days are read even when the calendars could not be.
    co_await takvimleriYukle();
    yukle();
}

Gorev<void> TakvimModeli::takvimleriYukle()
{
    try {
        // The first pass always runs, as once is empty. If the count goes from 3 to 4 during the
        // wait, the answer may be too old and is asked for again; the loop ends when the count has
        // stood still.
        QList<Takvim> gelen;
        // A list that was asked for before a tick was saved may lack it.
        for (std::optional<int> once; once != kaydedilenIsaretler_;) {
            once = kaydedilenIsaretler_;
            gelen = (co_await servisler_.takvimleriGetir()).takvimler;
        }
        bellek_.takvimler = gelen;
        takvimHatasi_.reset();
        // The range follows at once: the page must not look empty in between.
        yukleniyor_ = true;
        takvimleriYayimla();
        // Ticked while there was no connection.
        for (const Takvim& takvim : QList(*bellek_.takvimler)) {
            if (bellek_.istenenGorunurluk.contains(takvim.id) && !gorunurluguYolda_.contains(takvim.id))
                kapsam_.baslat(gorunurlukKaydet(takvim.id));
        }
    } catch (const std::exception& hata) {
        // With a list on the screen the error only joins it; without one it takes the page's
        // place.
        if (takvimler_.deger())
            takvimHatasi_ = panelHataMetni(hata);
        else
            takvimler_ = Yukleme<QList<Takvim>>::hata(panelHataMetni(hata));
        Q_EMIT degisti();
    }
}

QString TakvimModeli::eksikler() const
{
    QStringList cumleler;
    if (const auto okunma = hata() ? gorunenlerinOkunmasi() : std::nullopt)
        cumleler << u"Takvim en son %1 tarihinde yenilendi; sonraki değişiklikler görünmüyor."_s.arg(
            istanbulTarihSaati(*okunma));
    // Exactly two days is not yet too old, and a sync that never succeeded gives no sentence here.
    if (const auto son = durusmaEsitleme_.sonBasari; son && simdi_ - *son > esitlemeOmruMs) {
        const QString sonuc = durusmaEsitleme_.sonuc.value_or(u"tamam"_s);
        cumleler << u"Duruşmalar en son %1 tarihinde eşitlendi%2; sonraki değişiklikler görünmüyor."_s.arg(
            istanbulTarihSaati(*son),
            sonuc == u"tamam" ? QString() : u" (%1)"_s.arg(EsitlemeParcasi::sonucMetni(sonuc)));
    }
    if (okunamayan_ > 0)
        cumleler << u"%1 etkinlik okunamadığı için görünmüyor; web panelinden bakın."_s.arg(okunamayan_);
    return cumleler.join(u' ');
}

Gorev<void> TakvimModeli::esitlemeyiOku()
{
    try {
        durusmaEsitleme_ = (co_await servisler_.esitlemeDurumu()).durusma;
    } catch (const std::exception&) {
        // What was known stays.
        co_return;
    }
    Q_EMIT degisti();
}

void TakvimModeli::yukle()
{
    aralikOkuma_.degistir(araligiOku());
    kucukAyOkuma_.degistir(kucukAyiOku());
}

// The small month beside the page shows the focused one by itself.
QStringList TakvimModeli::sayfaGunleri() const
{
    // The list must stay ascending and without gaps, because gunleriGetir asks only from its first
    // day to its last. If the month's grid ends on the 5th and the view runs to the 8th, the 6th,
    // 7th and 8th are added.
    QStringList gunler = gorunumGunleri(odak_, TakvimGorunumu::ay);
    for (const QString& gun : gorunurAralik()) {
        if (gunFarki(gunler.last(), gun) > 0)
            gunler.append(gun);
    }
    return gunler;
}

// All of them, also those that can't be shown.
Gorev<QList<TakvimOrnegi>> TakvimModeli::gunleriGetir(QStringList gunler)
{
    // Needs at least one day. The range is asked for up to the day after the last, so that the
    // last is covered whole.
    QList<TakvimOrnegi> gelenler = co_await servisler_.etkinlikleriGetir(
        yerelGunTarihi(gunler.first()), yerelGunTarihi(gunEkle(gunler.last(), 1)), true);
    // Entries without an id stay out of the memory but in the result, where araligiOku counts
    // them.
    QList<TakvimOrnegi> okunanlar = gelenler;
    okunanlar.removeIf([](const TakvimOrnegi& o) { return o.id.isEmpty(); });
    for (const auto& [gun, ornekler] : gunlereDagit(okunanlar, gunler))
        bellek_.gunler.insert(gun, {saat_.simdiMs(), ornekler});
    co_return gelenler;
}

// The oldest of what is in sight.
std::optional<qint64> TakvimModeli::gorunenlerinOkunmasi() const
{
    std::optional<qint64> ilk;
    for (const QString& gun : gorunurAralik()) {
        if (const auto okunan = bellek_.gunler.constFind(gun); okunan != bellek_.gunler.cend())
            ilk = std::min(ilk.value_or(okunan->okunma), okunan->okunma);
    }
    return ilk;
}

Gorev<void> TakvimModeli::kucukAyiOku()
{
    const QStringList gunler = gorunumGunleri(kucukAy_, TakvimGorunumu::ay);
    const QStringList sayfadakiler = sayfaGunleri();
    // The page's days have no gaps, so holding both ends means holding the whole small month,
    // which araligiOku already reads.
    if (sayfadakiler.contains(gunler.first()) && sayfadakiler.contains(gunler.last()))
        co_return;
    try {
        co_await gunleriGetir(gunler);
    } catch (const std::exception&) {
        // Its days stay as they were known.
        co_return;
    }
    suz();
}

Gorev<void> TakvimModeli::araligiOku()
{
    // Taken before the wait, since the focus may move meanwhile. The outcome is kept in locals, so
    // an earlier error stays in sight until this reading is over.
    const QStringList gunler = sayfaGunleri();
    yuklemeAni_ = saat_.simdiMs();
    yukleniyor_ = true;
    Q_EMIT degisti();
    QList<TakvimOrnegi> gelenler;
    std::optional<QString> ileti;
    try {
        gelenler = co_await gunleriGetir(gunler);
    } catch (const std::exception& hata) {
        ileti = panelHataMetni(hata);
    }
    // A calendar newer than the list: its hearings would stay out of sight.
    if (takvimler_.deger() && std::ranges::any_of(gelenler, [&](const TakvimOrnegi& o) {
            return !o.tatilMi() && !kayitliTakvim(o.takvimId);
        }))
        co_await takvimleriYukle();
    // Stands after takvimleriYukle, which raises yukleniyor_ again.
    yukleniyor_ = false;
    aralikHatasi_ = ileti;
    // After a failure the count of the last good reading stays.
    if (!ileti)
        okunamayan_ = std::ranges::count(gelenler, QString(), &TakvimOrnegi::id);
    suz();
}

void TakvimModeli::takvimleriYayimla()
{
    // The wishes are laid over a copy, so the memory keeps the server's own values to fall back
    // on. There must be a list in the memory.
    QList<Takvim> liste = *bellek_.takvimler;
    for (Takvim& takvim : liste)
        takvim.gorunur = bellek_.istenenGorunurluk.value(takvim.id, takvim.gorunur);
    takvimler_ = Yukleme<QList<Takvim>>::hazir(std::move(liste));
    suz();
}

void TakvimModeli::suz()
{
    QSet<QString> gorunenler;
    if (const auto* liste = takvimler_.deger()) {
        for (const Takvim& takvim : *liste) {
            if (takvim.gorunur)
                gorunenler.insert(takvim.id);
        }
    }
    const auto gorunur = [&](const TakvimOrnegi& o) {
        return o.tatilMi() ? tatilGoster_ : gorunenler.contains(o.takvimId);
    };
    okunanGunler_ = sayfaGunleri();
    // Also keeps the lookup with [] below from adding empty days to the memory.
    okunanGunler_.removeIf([this](const QString& gun) { return !bellek_.gunler.contains(gun); });
    gorunurOrnekler_.clear();
    QSet<QString> eklenenler;
    for (const QString& gun : std::as_const(okunanGunler_)) {
        for (const TakvimOrnegi& o : bellek_.gunler[gun].ornekler) {
            // A longer one stands on each of its days.
            if (gorunur(o) && !eklenenler.contains(o.anahtar())) {
                eklenenler.insert(o.anahtar());
                gorunurOrnekler_ << o;
            }
        }
    }
    ornekleriSirala(gorunurOrnekler_);
    kucukAyGunleri_.clear();
    for (const QString& gun : gorunumGunleri(kucukAy_, TakvimGorunumu::ay)) {
        // A day that was not read gets no entry, while false means read and without a beginning.
        // An event from the 3rd to the 5th marks only the 3rd.
        if (const auto okunan = bellek_.gunler.constFind(gun); okunan != bellek_.gunler.cend())
            kucukAyGunleri_.insert(gun, std::ranges::any_of(okunan->ornekler, [&](const TakvimOrnegi& o) {
                                       return !o.tatilMi() && gorunur(o) && ilkGunAnahtari(o) == gun;
                                   }));
    }
    gunler_ = gunlereDagit(gorunurOrnekler_, gorunurAralik());
    Q_EMIT degisti();
}

void TakvimModeli::git(QString odak, std::optional<TakvimGorunumu> gorunum)
{
    // Compares the old day with the new one. Going to the same day leaves the small month where it
    // was leafed to.
    if (std::exchange(odak_, std::move(odak)) != odak_)
        kucukAy_ = ayBasi(odak_);
    if (gorunum) {
        gorunum_ = *gorunum;
        tercihler_.yaz(gorunumAnahtari, hamDeger(gorunum_));
    }
    // First what is known, then the reading; gidildi comes after suz, so its receivers find the
    // lists of the new range.
    suz();
    yukle();
    Q_EMIT gidildi();
}

void TakvimModeli::gorunumSec(TakvimGorunumu gorunum)
{
    // A month that was leafed to has no day of its own.
    const bool aydan = gorunum_ == TakvimGorunumu::ay && gorunum == TakvimGorunumu::liste;
    // With today in May, a month view on March opens the list on 1 March, and one on May opens it
    // on today. Any other change keeps the focused day.
    git(!aydan ? odak_ : ayBasi(odak_) == ayBasi(bugun_) ? bugun_ : ayBasi(odak_), gorunum);
}

void TakvimModeli::kaydir(int adim)
{
    git(odagiKaydir(odak_, gorunum_, adim));
}

void TakvimModeli::kucukAyiKaydir(int adim)
{
    kucukAy_ = ayEkle(kucukAy_, adim);
    suz();
    kucukAyOkuma_.degistir(kucukAyiOku());
}

void TakvimModeli::buguneGit()
{
    // Just after midnight bugun_ could still be yesterday.
    saatiTazele();
    // Set by hand, because git moves the small month only when the focused day changes.
    kucukAy_ = ayBasi(bugun_);
    git(bugun_);
}

void TakvimModeli::gunSec(const QString& gun)
{
    if (gorunum_ == TakvimGorunumu::ay || gorunum_ == TakvimGorunumu::liste)
        guneGir(gun);
    else
        git(gun);
}

void TakvimModeli::guneGir(const QString& gun)
{
    git(gun, TakvimGorunumu::gun);
}

void TakvimModeli::pencereAc(std::optional<EtkinlikAcilisi> acilis)
{
    if (acilis == pencere_)
        return;
    pencere_ = std::move(acilis);
    Q_EMIT degisti();
}

void TakvimModeli::yeniEtkinlikAc()
{
    saatiTazele();
    // With today on 12 June, a month view on August offers its focused day. In June, or in another
    // view, today is offered.
    const bool baskaAy = gorunum_ == TakvimGorunumu::ay && ayBasi(odak_) != ayBasi(bugun_);
    pencereAc(YeniEtkinlik{baskaAy ? odak_ : bugun_});
}

void TakvimModeli::ornekAc(const TakvimEtkinligi& etkinlik)
{
    const auto o = TakvimOrnegi::etkinlikten(etkinlik);
    git(gunAnahtari(gunTarihi(ilkGunAnahtari(o))));
    pencereAc(o);
}

void TakvimModeli::pencereyiKapat(const QString& ileti)
{
    // Sends no signal itself: the one from bildir tells of both the closed window and the message.
    pencere_.reset();
    bildir(ileti);
    yukle();
}

void TakvimModeli::bildir(const QString& metin)
{
    bildirim_ = metin;
    bildirimSuresi_.degistir(bildirimiTemizle());
    Q_EMIT degisti();
}

Gorev<void> TakvimModeli::bildirimiTemizle()
{
    co_await saat_.bekle(bildirimMs);
    bildirim_.reset();
    Q_EMIT degisti();
}

void TakvimModeli::tatilGosterAyarla(bool goster)
{
    tercihler_.yaz(tatilAnahtari, goster);
    // Nothing is read, as the memory holds the holidays whether they are shown or not.
    if (std::exchange(tatilGoster_, goster) != goster)
        suz();
}

void TakvimModeli::gorunurlukDegistir(const QString& takvimId)
{
    const Takvim* takvim = kayitliTakvim(takvimId);
    if (!takvim)
        return;
    auto& istenenler = bellek_.istenenGorunurluk;
    // Flips what is shown, that is the wish, or the server's value without one. If that is true, a
    // first tick wishes false and a second one true.
    istenenler.insert(takvimId, !istenenler.value(takvimId, takvim->gorunur));
    takvimleriYayimla();
    // A request under way sends the newer wish itself when it sees the change.
    if (!gorunurluguYolda_.contains(takvimId))
        kapsam_.baslat(gorunurlukKaydet(takvimId));
}

Gorev<void> TakvimModeli::gorunurlukKaydet(QString takvimId)
{
    bool internetsiz = false;
    // When it is called with false it reads internetsiz, so hata must have run by then. A wish
    // that met no connection is kept for takvimleriYukle to send; otherwise it is dropped and the
    // server's value shows again.
    const auto mesgul = [&](bool simdi) {
        if (simdi)
            return static_cast<void>(gorunurluguYolda_.insert(takvimId));
        gorunurluguYolda_.remove(takvimId);
        if (!internetsiz)
            bellek_.istenenGorunurluk.remove(takvimId);
        takvimleriYayimla();
    };
    const auto hata = [&] {
        const KovenarHatasi neden = yakalananHata({});
        internetsiz = neden.kod == u"AG" && !belirsizMi(neden);
        bildir(yakalananHataMetni());
    };
    co_await mesgulken(gorunurluguGonder(takvimId), mesgul, hata, [this] { baslat(); });
}

// One request at a time for a calendar, so that the server ends with the last tick.
Gorev<void> TakvimModeli::gorunurluguGonder(QString takvimId)
{
    // If false is sent and the user ticks back during the wait, false differs from the new wish,
    // so true is sent next. It ends when the last value sent is still the one wished for.
    for (std::optional<bool> giden; giden != bellek_.istenenGorunurluk.value(takvimId);) {
        giden = bellek_.istenenGorunurluk.value(takvimId);
        co_await servisler_.takvimGuncelle(takvimId, {.gorunur = giden});
        // Tells a list being read in takvimleriYukle that it may be out of date.
        ++kaydedilenIsaretler_;
        if (Takvim* takvim = kayitliTakvim(takvimId))
            takvim->gorunur = *giden;
    }
}

Gorev<void> TakvimModeli::takvimKaydet(std::optional<QString> id, QString ad, QString renk)
{
    if (id)
        co_await servisler_.takvimGuncelle(*id, {.ad = ad, .renk = renk});
    else
        co_await servisler_.takvimOlustur(ad, renk);
    // An error above leaves before this. A failed reload isn't thrown but ends up in the model's
    // own error state.
    co_await hepsiniYukle();
}

Gorev<void> TakvimModeli::takvimSil(QString id)
{
    co_await servisler_.takvimSil(id);
    bildir(u"Takvim ve etkinlikleri silindi."_s);
    co_await hepsiniYukle();
}

void TakvimModeli::saatiTazele()
{
    const qint64 an = saat_.simdiMs();
    // Compares whole minutes: 59,999 and 60,000 ms differ, 60,000 and 119,999 don't. simdi_ is
    // renewed either way.
    if (std::exchange(simdi_, an) / dakikaMs == an / dakikaMs)
        return;
    const QString dun = std::exchange(bugun_, yerelGunAnahtari(an));
    Q_EMIT degisti();
    if (dun != bugun_ && odak_ == dun)
        git(bugun_);
    // Hearings are moved while the page stands beside other work, and a lost connection comes back.
    if (dun != bugun_ || basarisiz() || std::abs(an - yuklemeAni_) >= omurMs)
        baslat();
}

void TakvimModeli::geriDonuldu()
{
    saatiTazele();
    // A clock that was set back must not keep an old page.
    if (std::abs(saat_.simdiMs() - yuklemeAni_) > dakikaMs)
        baslat();
}

Gorev<void> TakvimModeli::saatiIslet()
{
    for (;;) {
        // At 42,500 ms into a minute it waits 17,500. The rest is worked out anew each time, so
        // delays don't add up.
        co_await saat_.uykudaDaBekle(dakikaMs - saat_.simdiMs() % dakikaMs);
        saatiTazele();
    }
}

} // namespace kovenar::arayuz
