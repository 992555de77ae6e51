/*
 * Keeps the client's status, its saved state and the one page that holds the portal session.
 * sayfaAc puts a page into sayfa_ and starts sayfaOlaylariniIzle, which turns the page's events
 * into status changes, learned requests and a watch on a renewed log-in. A status change goes
 * through durumAyarla, which publishes it to both streams. Disconnect, replacement and program end
 * meet in cikipKapat, after waiting for a write that is under way. Work that suspends compares
 * girisNo_ or the page afterwards, since either may have been replaced meanwhile.
 */
#include "KovenarUyap/Avukat/UyapAvukatIstemcisi.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"
#include "KovenarTemel/Http/HTTPIletisi.h"
#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"
#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "KovenarUyap/Desen.h"
#include "KovenarUyap/WebOturumu/TekrarliAc.h"

#include <QScopedValueRollback>

// The client's state and its page. The log-in and the requests have files of their own.
namespace kovenar::uyap {

namespace {

const QString tarifDosyasi = u"uyap-tarif.enc"_s;
const QString json = u"application/json"_s;
constexpr qint64 sonYazmaSuresiMs = 15'000;
// Limits a single log-out request as well as the whole log-out in cikipKapat. Two paths that both
// hang therefore cost 4 s together, not 8.
constexpr qint64 cikisSiniriMs = 4'000;

// A time of 0 means that it has not happened yet, so it is reported as null and not as the year
// 1970.
UyapJSON msYaDaNull(qint64 ms)
{
    return ms ? UyapJSON(ms) : UyapJSON();
}

} // namespace

// Reads the saved state before the client can be used, so a cooldown or a used-up hour from the
// last run still counts. A part that the record lacks starts empty. The initialisers use ortam_,
// not the moved-from parameter, so ortam_ must stay declared before onbellek_ and adres_.
UyapAvukatIstemcisi::UyapAvukatIstemcisi(UyapAvukatOrtami ortam)
    : ortam_(std::move(ortam))
    , onbellek_(ortam_.saat, ortam_.sifreliDepo)
    , adres_(ortam_.adres)
{
    const auto kayit = AracDurumDosyasi::oku(*ortam_.duzDepo);
    soguma_ = Soguma(kayit.soguma);
    otoBaglan_.d = kayit.otoBaglan.value_or(OtoBaglanDurumu::Kayit());
    tempo_.kayit = kayit.tempo.value_or(QList<qint64>());
}

void UyapAvukatIstemcisi::yayinla(const PortalOturumBilgisi& oturum)
{
    // The session goes first: a listener woken by the status then finds oturum() already up to
    // date.
    oturumlar_.yayinla(oturum);
    durumlar_.yayinla(oturum.durum);
}

// Publishes a changed copy of the current session, so its number stays the same. The holder and
// the name go only when the new status maps to kapali.
void UyapAvukatIstemcisi::durumAyarla(UyapOturumDurumu durum)
{
    durum_ = durum;
    PortalOturumBilgisi yeni = oturum();
    yeni.durum = baglantiDurumu(durum);
    // One that has only expired is still hers.
    if (yeni.durum == BaglantiDurumu::kapali)
        yeni.sahip = yeni.ad = std::nullopt;
    yayinla(yeni);
}

void UyapAvukatIstemcisi::sahipAyarla(const Sahip& sahip, const std::optional<QString>& ad)
{
    // The cache learns the holder before the listeners do, so one that reads it at once gets this
    // holder's entries. The session keeps its number: learning who it belongs to does not begin
    // another.
    onbellek_.sahipAyarla(sahip);
    yayinla({baglantiDurumu(durum_), oturum().no, sahip, ad});
}

// Takes a snapshot and leaves the writing to a single background task. While that runs, a newer
// snapshot just replaces the waiting one: three calls during one write lead to one more write,
// with the last contents.
void UyapAvukatIstemcisi::durumuKaydet()
{
    yazilacak_ = {otoBaglan_.d, soguma_.kayit(), tempo_.kayit};
    if (durumYazimi_.bos())
        durumYazimi_.baslat(durumuYaz());
}

Gorev<void> UyapAvukatIstemcisi::durumuYaz()
{
    // The slot is emptied before the write begins, so a snapshot that arrives during the await is
    // found in the next round. The lambda holds its own copy of the pointer to the store, as it
    // runs on another thread.
    while (const auto icerik = std::exchange(yazilacak_, std::nullopt))
        co_await arkaPlanda([icerik, depo = ortam_.duzDepo] { AracDurumDosyasi::kaydet(*icerik, *depo); });
}

// Logs just the kinds of error that bring a cooldown, with the path cut to 80 visible characters.
// The state is saved only if uygula reports a change, so an ordinary error causes no disk write.
void UyapAvukatIstemcisi::hataKaydet(const std::optional<UyapHataSinifi>& sinif, const QString& yol,
                                     int durum)
{
    if (!sinif)
        return;
    if (gunluk_ && Soguma::sogutur(sinif->kod)) {
        gunluk_->uyari(
            u"UYAP %1 [%2] HTTP %3 kod=%4"_s.arg(sinif->kod, ilkGorunur(yalinYol(yol), 80).toString(),
                                                 QString::number(durum), sinif->uyapKodu.value_or(u"-"_s)));
    }
    if (soguma_.uygula(sinif->kod, simdi()))
        durumuKaydet();
}

// --- The page

Gorev<UyapAvukatIstemcisi::Sayfa> UyapAvukatIstemcisi::sayfaAc(bool goster, qint64 no)
{
    // Who logs in is not known yet.
    onbellek_.sahipAyarla(std::nullopt);
    // A log-out path learned from an earlier page must not be used for this one.
    cikisYolu_.reset();
    Sayfa sayfa;
    try {
        sayfa = co_await ortam_.web->oturumAc(WebOturumuTuru::uyapAvukat, goster);
    } catch (const IptalEdildi&) {
        throw;
    } catch (...) {
        throw UyapHatasi(u"NO_BROWSER"_s, u"Web görünümü oluşturulamadı."_s);
    }
    // Opening takes time, and a disconnect or another log-in may have raised girisNo_ meanwhile.
    // The page is not in sayfa_ yet, so it has to be closed here or nobody would do it.
    if (no != girisNo_) {
        sayfa->kapat();
        girisSuruyorMu(no);
    }
    sayfa_ = sayfa;
    // Replaces the watch on the previous page. The watcher gets a weak pointer and so does not
    // keep the page alive itself.
    olayGorevi_.degistir(sayfaOlaylariniIzle(sayfa, sayfa->olaylar()));
    co_return sayfa;
}

Gorev<void> UyapAvukatIstemcisi::sayfaOlaylariniIzle(std::weak_ptr<WebOturumuPortu> sayfa,
                                                     Akis<SayfaOlayi> olaylar)
{
    while (const auto olay = co_await olaylar.sonraki()) {
        // An old page's late events must not touch a newer session.
        if (!sayfa_ || sayfa.lock() != sayfa_)
            continue;
        if (const auto* ileti = std::get_if<SayfaIletisi>(&*olay); ileti && ileti->ad == "uyapYakala"_L1)
            istekYakala(ileti->govde);
        if (const auto* gezinti = std::get_if<SayfaGezindi>(&*olay))
            sayfaGezindi(gezinti->adres);
        if (!std::holds_alternative<SayfaKapandi>(*olay))
            continue;
        // Cleared before the status is published, so listeners no longer find a page. A log-in
        // that is watched in a window keeps its status here; a connected session, or a log-in
        // without that watch, becomes expired.
        sayfa_ = nullptr;
        if (durum_ == UyapOturumDurumu::bagli || (durum_ == UyapOturumDurumu::baglaniyor && !izleniyor_)) {
            durumAyarla(UyapOturumDurumu::suresiDoldu);
            sonYoklama_ = {};
        }
    }
}

// Acts on the step between the log-in page and the inside of the portal. From inside to the log-in
// page while connected, the session is given up. Arriving inside in a shown window without a
// session starts a new watch. An address outside the portal leaves iceride_ as it was, so a detour
// over a foreign page counts as neither.
void UyapAvukatIstemcisi::sayfaGezindi(const QUrl& adres)
{
    // The way in may lead over pages of others.
    const bool uyapta = adres_.uyapAdresiMi(adres);
    // Both the old and the new value are needed. After an expiry, a page that was inside already
    // and merely moves on has not logged in again, so !icerideydi is asked for below.
    const bool icerideydi = std::exchange(iceride_, uyapta ? !adres_.girisSayfasiMi(adres) : iceride_);
    if (icerideydi && !iceride_ && durum_ == UyapOturumDurumu::bagli)
        baskasiGirebilir(sayfa_->gosteriliyor());
    else if (iceride_ && uyapta && sayfa_->gosteriliyor() &&
             (durum_ == UyapOturumDurumu::bagliDegil ||
              (durum_ == UyapOturumDurumu::suresiDoldu && !icerideydi)))
        yenidenGirisiIzle();
}

// The user logs in again in the window that she has kept.
void UyapAvukatIstemcisi::yenidenGirisiIzle()
{
    sayfa_->gizleKapatincaAyarla(false);
    pencereyiIzle(girisBaslat());
}

void UyapAvukatIstemcisi::baskasiGirebilir(bool pencerede)
{
    // In a window the status goes on to bagliDegil. From there sayfaGezindi takes up the next
    // log-in whether or not the page was inside before.
    oturumDustu();
    if (pencerede)
        durumAyarla(UyapOturumDurumu::bagliDegil);
}

// Gets a request of the page up to twice: with "basladi" when it leaves, and without it when the
// answer is there. Both count as the user's activity and as a choice of case, but only the
// answered one is recorded. A message without a valid address changes nothing.
void UyapAvukatIstemcisi::istekYakala(const UyapJSON& govde)
{
    static const Desen cikisDeseni(uR"(/kill_session|log\s*out|logout|cikis|çıkış|oturumkapat|signout)"_s);
    const auto metin = govde[u"url"].metinDegeri();
    const QUrl url(metin.value_or(QString()));
    if (!metin || !url.isValid())
        return;
    // Host and scheme are dropped, the query stays: path /a with query id=7 becomes "/a?id=7".
    QString yol = url.path(QUrl::FullyEncoded);
    if (url.hasQuery())
        yol += u'?' + url.query(QUrl::FullyEncoded);
    const QString yontem = govde[u"method"].metinDegeri().value_or(u"GET"_s);
    const bool basladi = govde.uye(u"basladi") != nullptr;
    // A page that nobody sees may ask for something every few seconds, and one that is open goes on after the
    // session's end.
    if (sayfa_->gosteriliyor() && durum_ != UyapOturumDurumu::suresiDoldu)
        sonElleIstek_ = simdi();
    // The user opens a case in the window.
    if (dosyaSecerMi(yol)) {
        // Set but empty, which differs from unset: baskaDosyaSecili now answers true for a real
        // case id, so the case gets selected anew before a list is read.
        secili_ = QString();
        // Holds the start time while the choice is unanswered and goes back to 0 with the answer.
        // The counter below rises both times, so one answered choice raises it by two.
        elleSecim_ = basladi ? simdi() : 0;
        ++elleSecimNo_;
    }
    if (basladi)
        return;

    // Method and path with query make the key. The same path with another query is a new entry; a
    // repeated request keeps the status that was recorded first.
    const bool biliniyor = std::any_of(yakalanan_.cbegin(), yakalanan_.cend(), [&](const UyapJSON& kayit) {
        return kayit[u"method"] == UyapJSON(yontem) && kayit[u"path"] == UyapJSON(yol);
    });
    const UyapJSON* durum = govde.uye(u"status");
    const UyapJSON* tur = govde.uye(u"ctype");
    if (!biliniyor) {
        yakalanan_.append(UyapJSON::Nesne{{u"method"_s, yontem},
                                          {u"path"_s, yol},
                                          {u"status"_s, durum ? *durum : UyapJSON(0)},
                                          {u"ctype"_s, tur ? *tur : UyapJSON(QString())}});
    }
    // The path is still percent-encoded, so "%C3%A7%C4%B1k%C4%B1%C5%9F" must be decoded before it
    // can match "çıkış". The latest match replaces an earlier one.
    if (cikisDeseni.bulur(yuzdeTamCoz(yol)))
        cikisYolu_ = yol;
}

Gorev<void> UyapAvukatIstemcisi::penceredenCekil()
{
    // A page that never rests holds it up no longer than that.
    const qint64 bitis = simdi() + 30'000;
    // Read again in each round, so a new request by the user prolongs the wait. If her last one
    // was 2 s ago and no other follows, this takes about 3 s.
    while (simdi() < std::min(sonElleIstek_ + 5'000, bitis))
        co_await ortam_.saat.bekle(1'000);
}

// Tries the current address first and adopts the first one that answers below 500 and ends at the
// lawyer portal. A 403 thus counts as reachable, a 502 does not. If none fits, the address stays
// as it is.
Gorev<void> UyapAvukatIstemcisi::adresYokla()
{
    const QStringList adaylar = QStringList(adres_.guncel()) + adres_.digerleri();
    for (const QString& aday : adaylar) {
        const auto yanit = co_await ortam_.kesif->yokla(QUrl(aday), 10'000);
        if (!yanit || yanit->durum > 499 || !adres_.avukatKokeni(yanit->sonUrl))
            continue;
        adres_.guncelle(yanit->sonUrl);
        co_return;
    }
}

Gorev<void> UyapAvukatIstemcisi::adresiTekrarliAc(Sayfa sayfa, QString yol, qint64 no)
{
    const bool acildi = co_await tekrarliAc(sayfa, portalAdresi(yol), ortam_.saat, [this, no](int deneme) {
        girisSuruyorMu(no);
        sonHata_ = u"UYAP bağlantısı geçici koptu — yeniden deneniyor (%1/4)…"_s.arg(deneme);
    });
    // Asked once more, because the log-in may have been overtaken during the last attempt; its
    // failure would then no longer matter.
    girisSuruyorMu(no);
    if (!acildi)
        throw UyapHatalari::girisSayfasiYok();
}

Gorev<void> UyapAvukatIstemcisi::eskiSayfayiKapat()
{
    if (!sayfa_)
        co_return;
    // Held until the page is closed. The log-out after it runs shielded from cancellation, so a
    // caller that leaves can't stop it halfway.
    const auto tutamac = co_await yazmayiBekle();
    co_await iptalsiz(cikipKapat());
}

// A session ends at once, for its reads too; only a write has to learn its outcome.
Gorev<KilitTutamaci> UyapAvukatIstemcisi::yazmayiBekle()
{
    if (yazmaSuruyor_)
        co_return co_await kilit_.al();
    // An empty handle holds nothing, so callers can treat both cases alike.
    co_return KilitTutamaci();
}

// The order matters. The status is read before sayfayiKapat resets it, and the page is taken out
// of sayfa_ first, since sayfayiKapat would otherwise close it before the log-out request is sent.
// Everyone else already sees a closed session while the log-out runs.
Gorev<void> UyapAvukatIstemcisi::cikipKapat()
{
    const bool acik = durum_ == UyapOturumDurumu::bagli || durum_ == UyapOturumDurumu::suresiDoldu;
    const Sayfa sayfa = std::exchange(sayfa_, nullptr);
    sayfayiKapat();
    if (!sayfa)
        co_return;
    // An expired session is logged out too, but a log-in that never got through is not. When the
    // time is up, the page is closed without an answer.
    if (acik)
        co_await ilkBiten(portaldanCik(sayfa), ortam_.saat.bekle(cikisSiniriMs));
    sayfa->kapat();
}

// Takes the page as a parameter because sayfa_ is already empty by now.
Gorev<void> UyapAvukatIstemcisi::portaldanCik(Sayfa sayfa)
{
    SayfaIstegi istek;
    istek.yontem = u"POST"_s;
    istek.basliklar = {{u"content-type"_s, json}};
    istek.govde = u"{}"_s;
    istek.referer = adres_.guncel() + u'/';
    istek.zamanAsimiMs = cikisSiniriMs;
    // The learned path is only a guess from its words.
    const QString bilinen = u"/kill_session.uyap"_s;
    QStringList yollar{cikisYolu_.value_or(bilinen), bilinen};
    // Without a learned path both entries are the same, and one request is enough. Otherwise both
    // are sent, the learned one first, even if that one succeeds.
    yollar.removeDuplicates();
    for (const QString& yol : yollar) {
        istek.url = portalAdresi(yol);
        try {
            co_await sayfa->istekYap(istek);
        } catch (const SayfaHatasi&) {
            // The session is given up either way.
        }
    }
}

// Resets what belongs to the session and stops its background tasks, without logging out at the
// portal. From cikipKapat it finds sayfa_ empty and closes nothing.
void UyapAvukatIstemcisi::sayfayiKapat()
{
    durumAyarla(UyapOturumDurumu::bagliDegil);
    izleniyor_ = false;
    oturumTuru_.reset();
    sonYoklama_ = {};
    olayGorevi_.iptal();
    sahipSorusu_.iptal();
    if (const Sayfa sayfa = std::exchange(sayfa_, nullptr))
        sayfa->kapat();
}

// The page closed under a request.
void UyapAvukatIstemcisi::sayfaKapandi(const Sayfa& sayfa)
{
    // A request may fail on a page that has been replaced since. That must not expire the newer
    // session.
    if (sayfa_ != sayfa)
        return;
    durumAyarla(UyapOturumDurumu::suresiDoldu);
    sonYoklama_ = {};
    olayGorevi_.iptal();
    sayfa_ = nullptr;
    sayfa->kapat();
}

// --- Ending it

Gorev<UyapJSON> UyapAvukatIstemcisi::kes()
{
    // Set before kesYap, whose durumuKaydet writes it to disk, so the disconnect still holds after
    // a restart.
    otoBaglan_.d.elleKesildi = true;
    return kapsam_.yurut(iptalsiz(kesYap()));
}

Gorev<UyapJSON> UyapAvukatIstemcisi::kesYap()
{
    // The counters rise before the first wait, so a log-in under way can notice the disconnect at
    // once and not only after a write has finished.
    ++kesmeNo_;
    // What has not left by now doesn't.
    istekler_.iptalEt();
    durumuKaydet();
    ++girisNo_;
    {
        const auto tutamac = co_await yazmayiBekle();
        // Also a log-in that began while this waited: the disconnect was asked for after it.
        ++girisNo_;
        co_await cikipKapat();
    }
    // Cleared last, so that a message left by the log-in just called off does not outlive the
    // disconnect.
    sonHata_.reset();
    sonHataKodu_.reset();
    co_return UyapJSON::Nesne{{u"status"_s, hamDeger(UyapOturumDurumu::bagliDegil)},
                              {u"otoBaglan"_s, otoBaglan_.durumJSON(simdi())}};
}

Gorev<void> UyapAvukatIstemcisi::kesVeUnut()
{
    // Hidden first, because waiting for a write and logging out can take seconds.
    if (sayfa_)
        sayfa_->gizle();
    // Nobody has pressed "disconnect": whoever comes next, or comes back, is connected as ever.
    auto kesme = kapsam_.yurut(iptalsiz(kesYap()));
    // Does not wait for the disconnect, which may be held up by a write; what was learned should
    // be gone before that.
    co_await ogrenileniUnut();
    co_await std::move(kesme);
    // Again, for the answers that were still on their way.
    if (!oturumVar())
        co_await ogrenileniUnut();
}

// The recorded requests and the cache's holder go at the call itself; the caller awaits just the
// cache's own forgetting.
Gorev<void> UyapAvukatIstemcisi::ogrenileniUnut()
{
    yakalanan_.clear();
    onbellek_.sahipAyarla(std::nullopt);
    return onbellek_.unut();
}

Gorev<void> UyapAvukatIstemcisi::durdur()
{
    return kapsam_.yurut(iptalsiz(durdurYap()));
}

// Saves first and waits afterwards, so a program killed during the waits has already kept its
// cache and begun to write its state. The wait for a write and the log-out take up to 15 s and 4
// s, about 19 s together.
Gorev<void> UyapAvukatIstemcisi::durdurYap()
{
    // Goes back to its former value when this ends, also by an exception.
    const QScopedValueRollback dururken(duruyor_, true);
    ++kesmeNo_;
    istekler_.iptalEt();
    durumuKaydet();
    co_await onbellek_.kaydet();
    ++girisNo_;
    // Whoever asked for it, a write that has left gets a moment to learn its outcome.
    co_await ilkBiten(yazmayiBekle(), ortam_.saat.bekle(sonYazmaSuresiMs));
    co_await cikipKapat();
    // Last, because ending the session may have put another snapshot in line.
    co_await durumYazimi_.bosalinca();
}

void UyapAvukatIstemcisi::otoBaglanSifirla()
{
    // Replaces the whole state, elleKesildi included, and saves it so that a restart does not
    // bring the old one back.
    otoBaglan_ = {};
    durumuKaydet();
}

// --- Status, recipe, pacing

Gorev<UyapJSON> UyapAvukatIstemcisi::oturumDurumu(bool yoklansin)
{
    if (yoklansin)
        co_await sinirliYokla();
    const bool pinVar = co_await ortam_.pinKoruma->sakliPinVar();
    // One reading of the clock serves the cooldown and the auto-connect state, so the two can't
    // contradict each other. It comes after the awaits, as does the reading of the status.
    const qint64 an = simdi();
    UyapJSON soguma;
    // The code is read only while a cooldown is active; otherwise the field stays null.
    if (soguma_.aktifMi(an))
        soguma = UyapJSON::Nesne{{u"kod"_s, *soguma_.kod}, {u"bitis"_s, soguma_.bitis}};
    co_return UyapJSON::Nesne{{u"ok"_s, true},
                              {u"status"_s, hamDeger(durum_)},
                              {u"adres"_s, adres_.guncel()},
                              {u"oturumTuru"_s, UyapJSON::metinYaDaNull(oturumTuru_)},
                              {u"hata"_s, UyapJSON::metinYaDaNull(sonHata_)},
                              {u"hataKodu"_s, UyapJSON::metinYaDaNull(sonHataKodu_)},
                              {u"playwright"_s, true},
                              {u"tarayici"_s, nullptr},
                              {u"probedAt"_s, msYaDaNull(sonYoklama_.an)},
                              {u"pinVar"_s, pinVar},
                              {u"soguma"_s, soguma},
                              {u"otoBaglan"_s, otoBaglan_.durumJSON(an)},
                              {u"iletilemeyenYazma"_s, iletilemeyenYazma_}};
}

UyapYaniti UyapAvukatIstemcisi::tarifYukle(const UyapJSON& govde, YerelIstek::Kapsam kapsam)
{
    // Whoever sets the recipe decides what the reading routes call.
    if (kapsam == YerelIstek::Kapsam::mcp)
        throw UyapHatalari::mcpYazmaYasak();
    // A body that can't be parsed is answered with 400 and leaves the recipe in use untouched.
    const auto yeni = UcTarifi::coz(govde);
    if (!yeni) {
        return {400, UyapJSON::Nesne{{u"ok"_s, false},
                                     {u"error"_s, u"Geçersiz uç tarifi."_s},
                                     {u"code"_s, u"TARIF_GECERSIZ"_s}}};
    }
    tarif_ = *yeni;
    // A recipe with missing entries is still accepted; the gaps are just logged.
    const QString eksikler = tarif_.eksikler().join(u", "_s);
    kapidaOlan(u"UYAP tarifi"_s, u"sürüm "_s + tarif_.surum.metinHali() +
                                     (eksikler.isEmpty() ? QString() : u"; eksik: "_s + eksikler));
    // Without an encrypted store the recipe lasts until the program ends.
    if (ortam_.sifreliDepo)
        ortam_.sifreliDepo->yaz(tarifDosyasi, tarif_.jsonDegeri().veri());
    // The portal can be asked for the holder only with a recipe, so a session that is already open
    // may have been waiting for this one.
    sahibiSor();
    return {200, tarifDurumu()};
}

// Concerns the stored copies; the recipe in tarif_ stays in use until the program ends or another
// is loaded.
Gorev<void> UyapAvukatIstemcisi::saklananlariSil()
{
    if (ortam_.sifreliDepo)
        ortam_.sifreliDepo->sil(tarifDosyasi);
    return onbellek_.unut();
}

Gorev<void> UyapAvukatIstemcisi::tarifiGeriYukle()
{
    if (!ortam_.sifreliDepo)
        co_return;
    // Its key comes from the vault, which may take a while.
    IsParcacigi parcacik;
    const auto veri =
        co_await parcacik.calistir([depo = ortam_.sifreliDepo] { return depo->oku(tarifDosyasi).varsa(); });
    const auto kayit = veri ? UyapJSON::ayristir(QByteArrayView(*veri)) : std::nullopt;
    // Checked after the read: a recipe that arrived through tarifYukle meanwhile is newer than the
    // stored one and must not be overwritten.
    if (!kayit || tarif_.yuklu)
        co_return;
    if (auto tarif = UcTarifi::coz(*kayit))
        tarif_ = *std::move(tarif);
    sahibiSor();
}

UyapJSON UyapAvukatIstemcisi::tarifDurumu() const
{
    return UyapJSON::Nesne{{u"ok"_s, true},
                           {u"yuklu"_s, tarif_.yuklu},
                           {u"surum"_s, tarif_.surum},
                           {u"uc"_s, qint64(tarif_.ep.size())},
                           {u"kaynak"_s, UyapJSON::metinYaDaNull(tarif_.kaynak)}};
}

// denetle changes the record itself when it counts a request, so comparing it with a copy tells
// whether there is something to save. A request that is held back and leaves the record unchanged
// costs no write.
std::optional<Tempo::Engel> UyapAvukatIstemcisi::arkaPlanDenetle(const QString& yol)
{
    const auto onceki = tempo_.kayit;
    const auto engel = tempo_.denetle(yol, simdi(), sonOnPlanIstek_, soguma_);
    // A program that is killed would begin with a full hour again.
    if (tempo_.kayit != onceki)
        durumuKaydet();
    return engel;
}

UyapJSON UyapAvukatIstemcisi::tempoDurumu()
{
    return tempo_.durumJSON(simdi(), sonOnPlanIstek_, soguma_);
}

} // namespace kovenar::uyap
