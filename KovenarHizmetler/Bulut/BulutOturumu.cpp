/*
 * Decides when uploads may run and carries them out for the signed-in account. Archive changes and
 * full scans fill the queue, calistir() starts jobs from it, and each job reports back through
 * isCalistir(), which records the outcome and calls calistir() again. An account change, a pause,
 * a full quota or a deletion holds the jobs back; waiting ones check this again before each
 * request. The register says which identities the server has, and the server's status corrects it.
 * The summary at the end is computed from this state whenever it is asked for.
 */
#include "KovenarHizmetler/Bulut/BulutOturumu.h"

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Arsiv/YerelArsiv.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Gorev/SiraVer.h"
#include "KovenarTemel/KapiGunlugu.h"

namespace kovenar::hizmet {

namespace {

using Tur = BulutIs::Tur;

// Jobs may overlap, but their requests still share one pace.
constexpr qsizetype enCokIsci = 4;
constexpr qint64 durumAraligiMs = 60'000;

// Every key must have come from BulutKimligi::anahtar(), as the result of coz() is used unchecked.
QList<BulutKimligi> kimlikleri(const QStringList& anahtarlar)
{
    QList<BulutKimligi> kimlikler;
    for (const QString& anahtar : anahtarlar)
        kimlikler << *BulutKimligi::coz(anahtar);
    return kimlikler;
}

} // namespace

// The worker shares this session's queue and register, and gets its client from
// istekSirasiBekle(), so each of its requests passes the same checks and pace.
BulutOturumu::BulutOturumu(const Ortam& ortam)
    : o_(ortam)
    , defter_(ortam.defter)
    , isci_({o_.arsiv, defter_, kuyruk_, o_.saat, [this] { return istekSirasiBekle(); }})
{}

void BulutOturumu::durdur()
{
    // Goes before the jobs end, so that a deletion waiting for them finds no client and fails
    // instead of sending.
    o_.istemci = nullptr;
    isler_.iptalEt();
}

bool BulutOturumu::calisabilir() const
{
    // `silme_` counts the deletions under way; uploads resume when the last one is over.
    return esitlenebilir() && !duraklatildi_ && !kotaIletisi_ && !hesapYok_ && silme_ == 0;
}

// What starts uploads

void BulutOturumu::degisimIsle(const ArsivDegisimi& degisim)
{
    std::optional<BulutIs> is;
    if (degisim.tur == ArsivDegisimi::Tur::kimlik) {
        is = {Tur::kimlik, {degisim.klasor, degisim.kimlik.tur}};
        // Kept even while uploads are off: kimlikGonder() needs the person's details, and
        // bastanTara() later goes through these keys.
        kimlikler_[is->kimlik.anahtar()] = degisim.kimlik;
    } else {
        is = BulutYukleri::degisimIsi(degisim);
    }
    // Also done when nothing gets queued below, or the worker would go on using places from the
    // old list.
    if (is && is->tur == Tur::dosyalar)
        isci_.dosyalarDegisti(is->kimlik);
    // The registration of the others ends with a look at their folder.
    if (!is || !esitlenebilir() || (is->tur != Tur::kimlik && !defter_.bul(is->kimlik)))
        return;
    kuyruk_.ekle(*is);
    calistir();
}

// Takes over the account and its permission. Signing out leaves the register as it is, so the same
// account finds its records again; only a different one clears them.
Gorev<void> BulutOturumu::hesabiUygula(std::optional<Hesap> hesap)
{
    co_await defter_.hazirla();
    if (hesap && defter_->hesap != hesap->id) {
        const bool kayitli = !std::exchange(defter_->kimlikler, {}).isEmpty() || defter_->acik;
        // Each account agrees to the uploads for itself, and an identity connects under one.
        if (const auto onceki = std::exchange(defter_->hesap, hesap->id)) {
            kimlikler_.clear();
            if (defter_->acik)
                defter_->acikHesaplar << *onceki;
            // If A had uploads on and B signs in, A joins the list and B's switch is on only if B
            // was in it. When A returns it is taken off the list and its switch is on again.
            defter_->acik = defter_->acikHesaplar.removeAll(hesap->id) > 0;
        }
        if (kayitli || defter_->acik)
            defter_.kaydet();
    }
    const auto izin = hesap ? hesap->izin : std::nullopt;
    const bool degisti = std::exchange(izin_, izin) != izin;
    // The exchange stands first so that the flag is cleared in either case.
    if (std::exchange(hesapYok_, false) || degisti) {
        // Also with the uploads off: there may be a copy from another computer.
        durumYenile();
        bastanTara();
    }
    yayinla();
}

Gorev<void> BulutOturumu::acKapa(bool acik)
{
    co_await defter_.hazirla();
    if (std::exchange(defter_->acik, acik) != acik) {
        defter_.kaydet();
        if (acik)
            co_await silinenleriGetir();
    }
    // Read anew, because the switch may have been turned again during the wait.
    if (defter_->acik) {
        devamEt();
        co_return;
    }
    kuyruk_.bosalt();
    // Wakes the jobs that wait for a request slot; they check whether they may still run instead
    // of sitting out the wait.
    uyandirma_.yayinla({});
    yayinla();
}

// Also what was deleted elsewhere while the uploads were off.
Gorev<void> BulutOturumu::silinenleriGetir()
{
    ++tarama_;
    // Has to precede the removal: reading the status can add identities deleted elsewhere, and
    // they are to be released along with the others.
    co_await durumuOku();
    --tarama_;
    // The prefix is the account's digest and a bar, so other accounts' deletions stay.
    if (defter_->silinenler.removeIf([onek = silinen({})](const QString& s) { return s.startsWith(onek); }))
        defter_.kaydet();
}

void BulutOturumu::duraklat()
{
    duraklatildi_ = true;
    uyandirma_.yayinla({});
    yayinla();
}

void BulutOturumu::devamEt()
{
    duraklatildi_ = false;
    hesapYok_ = false;
    kotaIletisi_.reset();
    kuyruk_.geriCekilmeyiBitir();
    uyandirma_.yayinla({});
    // An empty queue may mean that changes were dropped while uploads were off, so everything is
    // looked through. Otherwise the kept jobs go on.
    if (kuyruk_.boyut() == 0)
        bastanTara();
    calistir();
}

// A registration ends with a look at its identity's folder; the others get one here.
void BulutOturumu::bastanTara()
{
    if (!esitlenebilir())
        return;
    for (const BulutKimligi& kimlik : kimlikleri(kimlikler_.keys()))
        kuyruk_.ekle({Tur::kimlik, kimlik});
    QStringList digerleri = defter_->kimlikler.keys();
    digerleri.removeIf([this](const QString& anahtar) { return kimlikler_.contains(anahtar); });
    kapsam_.baslat(tara(kimlikleri(digerleri)));
}

// Only lists: their answers tell which documents the server lacks.
Gorev<void> BulutOturumu::tara(QList<BulutKimligi> kimlikler)
{
    ++tarama_;
    for (const BulutKimligi& kimlik : kimlikler) {
        const QStringList listeler = co_await o_.arsiv.belgeAdlari(
            kimlik.klasor,
            kimlik.tur == ArsivTuru::avukat ? ArsivAdi::evraklar : ArsivAdi::vatandasEvraklari);
        // Checked after the wait, in which uploads may have been switched off or the identity
        // forgotten.
        if (!esitlenebilir() || !defter_.bul(kimlik))
            continue;
        kuyruk_.ekle({Tur::dosyalar, kimlik});
        for (const QString& ad : listeler)
            kuyruk_.ekle({Tur::evraklar, kimlik, ad});
        if (kimlik.tur == ArsivTuru::avukat)
            kuyruk_.ekle({Tur::tebligatlar, kimlik});
    }
    --tarama_;
    calistir();
}

// The server's side

Gorev<void> BulutOturumu::durumuOku()
{
    if (!kullanilabilir())
        co_return;
    // Set before the request, so a failed one also counts towards the interval.
    sonDurumYenileme_ = o_.saat.simdiMs();
    try {
        co_await durumuAl(o_.istemci);
    } catch (const BulutHatasi& hata) {
        // Other failures are passed over here, and the last known status remains.
        if (hata.sinif() == BulutHatasi::Sinif::yetki)
            hesapYok_ = true;
    }
    yayinla();
}

// An identity that the server no longer lists was deleted on another computer.
Gorev<void> BulutOturumu::durumuAl(BulutIstemciPortu* istemci)
{
    // The ids as they were before the request. An identity registered or given a new id while the
    // answer was on its way does not match them, so the answer cannot remove it.
    QMap<QString, QString> kayitlilar;
    for (const auto& [anahtar, kayit] : defter_->kimlikler.asKeyValueRange())
        kayitlilar.insert(anahtar, kayit.kimlikId);
    sunucu_ = co_await istemci->durum();
    for (const BulutKimligi& kimlik : kimlikleri(kayitlilar.keys())) {
        const auto* kayit = defter_.bul(kimlik);
        if (sunucu_->yapilandirildi && kayit && kayit->kimlikId == kayitlilar[kimlik.anahtar()] &&
            !std::ranges::count(sunucu_->kimlikler, kayit->kimlikId, &BulutSunucuDurumu::Kimlik::kimlikId))
            kimligiUnut(kimlik);
    }
}

// After uploads, and at most once a minute.
Gorev<void> BulutOturumu::kullanimiSor()
{
    // With the last status read at 10 s and the time now 25 s, it waits 45 s.
    co_await o_.saat.bekle(std::max<qint64>(sonDurumYenileme_ + durumAraligiMs - o_.saat.simdiMs(), 0));
    durumYenile();
}

Gorev<void> BulutOturumu::kimlikSil(QString kimlikId)
{
    // The deletion runs to its end even if the caller gives up, so the server and the register do
    // not part halfway.
    co_await kapsam_.yurut(iptalsiz(sil(std::move(kimlikId))));
}

// No upload runs meanwhile: one that found the identity gone would register it again.
Gorev<void> BulutOturumu::sil(QString kimlikId)
{
    // From here calisabilir() is false: no job starts, and one waiting for a slot gives up.
    ++silme_;
    std::exception_ptr hata;
    try {
        co_await defter_.hazirla();
        co_await isler_.bitir();
        if (!o_.istemci)
            throw BulutHatasi(503, u"BULUT_YAPILANDIRILMADI"_s, u"Bulut arşiv kullanılamıyor."_s);
        co_await o_.istemci->kimlikSil(kimlikId);
        // Taken out at once, so the summary does not show it until the new status arrives.
        if (sunucu_)
            sunucu_->kimlikler.removeIf([&](const auto& k) { return k.kimlikId == kimlikId; });
        for (const BulutKimligi& kimlik : kimlikleri(defter_->kimlikler.keys())) {
            if (defter_.bul(kimlik)->kimlikId == kimlikId)
                kimligiUnut(kimlik);
        }
        if (o_.gunluk)
            o_.gunluk->bilgi(u"Bulut arşiv: bir kimlik buluttan silindi."_s);
    } catch (...) {
        // Held back until the counter is down again and the uploads have resumed; both are needed
        // after a failure too.
        hata = std::current_exception();
    }
    --silme_;
    calistir();
    if (hata)
        std::rethrow_exception(hata);
    co_await durumuOku();
}

QString BulutOturumu::silinen(const QString& kimlik) const
{
    return defter_->hesap.value_or(QString()) + u'|' + kimlik;
}

// Removes all that refers to the identity, including its waiting and skipped jobs. The note in
// `silinenler` keeps kimlikGonder() from registering it again.
void BulutOturumu::kimligiUnut(const BulutKimligi& kimlik)
{
    defter_->kimlikler.remove(kimlik.anahtar());
    defter_->silinenler << silinen(kimlik.anahtar());
    kimlikHatalari_.remove(kimlik.anahtar());
    kuyruk_.kimligiCikar(kimlik);
    atlananlar_.removeIf([&](const BulutIs& is) { return is.kimlik == kimlik; });
    defter_.kaydet();
}

// The uploads

void BulutOturumu::calistir()
{
    while (calisabilir() && calisanIsler_.size() < enCokIsci) {
        const auto is = kuyruk_.al(calisanIsler_);
        if (!is)
            break;
        // Noted before the start, so the next al() does not hand out an equal job.
        calisanIsler_ << *is;
        isler_.baslat(isCalistir(*is));
    }
    yayinla();
}

Gorev<void> BulutOturumu::isCalistir(BulutIs is)
{
    std::optional<BulutHatasi> hata;
    bool yuklendi = false, bitti = false;
    QString kimlikId;
    try {
        // The job ends by calling calistir(), which started it; giving way first keeps the two
        // from nesting.
        co_await siraVer();
        const auto* kayit = defter_.bul(is.kimlik);
        kimlikId = kayit ? kayit->kimlikId : QString();
        // A job whose identity is no longer registered does neither and counts as done, so it
        // leaves the queue.
        if (kayit && is.tur != Tur::kimlik)
            yuklendi = co_await isci_.yap(is, kimlikId);
        else if (is.tur == Tur::kimlik)
            co_await kimlikGonder(is.kimlik);
        bitti = true;
    } catch (const BulutHatasi& h) {
        hata = h;
    } catch (const IptalEdildi&) {
        // It goes back into the queue.
    }
    // Comes before everything else, since al() would pass over the job if it were put back while
    // still listed as running.
    calisanIsler_.removeOne(is);
    yuklenen_ += yuklendi ? 1 : 0;
    if (bitti) {
        kuyruk_.agDuzeldi();
        atlananlar_.remove(is);
    }
    // What the server said of a registration that has been replaced since is stale.
    const auto* kayit = defter_.bul(is.kimlik);
    // A current error is left to hataIsle(), which decides whether the job returns. A cancelled
    // job, or one with a stale error, goes back to the front.
    if (hata && (is.tur == Tur::kimlik || (kayit && kayit->kimlikId == kimlikId)))
        hataIsle(*hata, is);
    else if (!bitti)
        kuyruk_.basaEkle(is);
    if (!defter_->acik)
        kuyruk_.bosalt();
    // What was held up has arrived.
    if (bos() && atlananlar_.isEmpty())
        sonHata_.reset();
    defter_.gerekirseKaydet(bos());
    if (bos() && calisabilir())
        kullanimSorusu_.degistir(kullanimiSor());
    calistir();
}

Gorev<void> BulutOturumu::kimlikGonder(BulutKimligi kimlik)
{
    const auto bagli = kimlikler_.constFind(kimlik.anahtar());
    if (bagli == kimlikler_.cend())
        co_return;
    // Copied, because the table may change during the waits below.
    const ArsivKimligi kisi = *bagli;
    // The server would register it anew.
    if (defter_.bul(kimlik))
        co_await durumuAl(co_await istekSirasiBekle());
    if (defter_->silinenler.contains(silinen(kimlik.anahtar())))
        co_return;
    BulutIstemciPortu* istemci = co_await istekSirasiBekle();
    // To its end, so that a deletion comes after it.
    const QString kimlikId =
        co_await iptalsiz(istemci->kimlikKaydet(kisi.girdi, kisi.ad, hamDeger(kimlik.tur)));
    auto& kayit = defter_->kimlikler[kimlik.anahtar()];
    // Under a new id nothing is up yet, so the old digests and keys must not carry over.
    if (kayit.kimlikId != kimlikId)
        kayit = {kimlikId, {}};
    kayit.tcMaske = kisi.tcMaske;
    // An empty name does not replace a known one.
    if (kisi.ad && !kisi.ad->isEmpty())
        kayit.ad = kisi.ad;
    kimlikHatalari_.remove(kimlik.anahtar());
    defter_.kaydet();
    kapsam_.baslat(tara({kimlik}));
}

// Gives out the client together with a counted slot. After each wait everything is checked from
// the start: uploads may have stopped, or another job may have taken the slot.
Gorev<BulutIstemciPortu*> BulutOturumu::istekSirasiBekle()
{
    for (;;) {
        co_await iptalNoktasi();
        if (!calisabilir())
            throw IptalEdildi();
        const qint64 beklemeMs = kuyruk_.istekSirasi(o_.saat.simdiMs());
        if (beklemeMs == 0)
            co_return o_.istemci;
        auto uyandirma = uyandirma_.akis(1);
        co_await ilkBiten(o_.saat.bekle(beklemeMs), uyandirma.sonraki());
        yayinla();
    }
}

// Sorts failures by what they hold up. Those that concern all uploads leave the switch, and the
// job returns to the front for later. Those of one identity or one item return early, and the job
// is dropped.
void BulutOturumu::hataIsle(const BulutHatasi& hata, const BulutIs& is)
{
    using enum BulutHatasi::Sinif;
    const auto uyar = [this](const QString& metin) {
        if (o_.gunluk)
            o_.gunluk->uyari(u"Bulut arşiv: "_s + metin);
    };
    switch (hata.sinif()) {
    case ag:
        kuyruk_.agHatasi(o_.saat.simdiMs());
        sonHata_ = hata.ileti;
        break;
    case kota:
        // The value is also the flag that stops uploads until devamEt(); the standard text keeps
        // the summary from being blank.
        kotaIletisi_ = hata.ileti.isEmpty()
                           ? u"Bulut arşiv kotası doldu. Mevcut veriler korunur; yeni belge yüklenmez."_s
                           : hata.ileti;
        uyar(u"kota doldu, yükleme durdu."_s);
        durumYenile();
        break;
    case yetki:
        hesapYok_ = true;
        break;
    case yapilandirilmadi:
        izin_ = BulutIzni{false};
        break;
    case kimlikYok:
        kimligiUnut(is.kimlik);
        return;
    case ortakYetki:
        // Stays with the identity until its next successful registration.
        kimlikHatalari_[is.kimlik.anahtar()] = hata.ileti;
        kuyruk_.kimligiCikar(is.kimlik);
        return;
    case gecersiz:
        // Counted as skipped until the same job succeeds or its identity is forgotten.
        atlananlar_.insert(is);
        sonHata_ = hata.ileti;
        uyar(u"bir öğe atlandı (%1)."_s.arg(adsiz(hata.description())));
        return;
    case kayitYok:
        return;
    }
    kuyruk_.basaEkle(is);
}

// The summary

BulutOzeti::Durum BulutOturumu::durum() const
{
    using enum BulutOzeti::Durum;
    // The first match wins: with a full quota and a pause, the quota is shown.
    if (!o_.istemci || !izin_)
        return hazirDegil;
    if (!izin_->kullanilabilir())
        return kilitli;
    if (hesapYok_)
        return hesapYok;
    if (!defter_->acik)
        return kapali;
    if (kotaIletisi_)
        return kotaDoldu;
    if (duraklatildi_)
        return duraklatildi;
    // Comes before the back-off, which matters only while something waits.
    if (bos())
        return bosta;
    return kuyruk_.geriCekilme(o_.saat.simdiMs()) ? agBekliyor : calisiyor;
}

QList<BulutKimlikOzeti> BulutOturumu::kimlikOzetleri() const
{
    QList<BulutKimlikOzeti> satirlar;
    // While nobody is signed in, the records are a former account's.
    if (!izin_)
        return satirlar;
    QMap<QString, QString> hatalar = kimlikHatalari_;
    for (const QString& s : std::as_const(defter_->silinenler)) {
        if (defter_->acik && s.startsWith(silinen({})))
            hatalar[s.mid(silinen({}).size())] =
                u"Buluttan silindi; yeniden yüklemek için Ayarlar'da “Buluta yükle”yi kapatıp açın."_s;
    }
    for (const auto& [anahtar, k] : defter_->kimlikler.asKeyValueRange())
        satirlar.append({*BulutKimligi::coz(anahtar), k.kimlikId, k.tcMaske, k.ad, k.sonSenkron,
                         k.bulutta.size(),
                         hatalar.contains(anahtar) ? std::optional(hatalar[anahtar]) : std::nullopt});
    // Identities with a message but no record get a row too, with whatever is known of the person.
    for (const auto& [anahtar, hata] : hatalar.asKeyValueRange()) {
        const ArsivKimligi kisi = kimlikler_.value(anahtar);
        if (!defter_->kimlikler.contains(anahtar))
            satirlar.append({*BulutKimligi::coz(anahtar), {}, kisi.tcMaske, kisi.ad, {}, 0, hata});
    }
    return satirlar;
}

BulutOzeti BulutOturumu::ozet() const
{
    BulutOzeti o{.durum = durum(),
                 .izin = izin_,
                 .acik = defter_->acik,
                 .kuyrukta = kuyruk_.boyut() + calisanIsler_.size(),
                 .yuklenen = yuklenen_,
                 .atlanan = atlananlar_.size(),
                 .sonHata = sonHata_,
                 .sunucu = sunucu_,
                 .kimlikler = kimlikOzetleri()};
    // durum() gives these two states only when `izin_` is set, so it can be read here.
    if (o.durum == BulutOzeti::Durum::kilitli || o.durum == BulutOzeti::Durum::kotaDoldu)
        o.ileti = izin_->kilitMetni().value_or(kotaIletisi_.value_or(QString()));
    o.sonrakiDeneme = kuyruk_.geriCekilme(o_.saat.simdiMs()).value_or(0);
    if (!calisanIsler_.isEmpty())
        o.etkinlik = calisanIsler_.front().etkinlik();
    for (const BulutKimlikOzeti& kimlik : std::as_const(o.kimlikler)) {
        o.toplamBulutta += kimlik.belgeSayisi;
        // An empty time is less than any other, so the result is empty only if no identity has
        // been synchronised.
        o.sonSenkron = std::max(o.sonSenkron, kimlik.sonSenkron);
    }
    return o;
}

} // namespace kovenar::hizmet
