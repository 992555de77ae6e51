/*
 * Ties one engine page to its cookies, requests, loads and window. The engine's reports feed the
 * cookie mirror, the request table and the event stream, while requests leave through helper
 * sessions: reads through a shared one with the same log-in, writes through a new one each.
 * Cookies are copied to a write's helper before it sends, and changes are copied back afterwards.
 * A null motor_ marks the session as closed, so code that goes on after a wait has to look at it
 * again.
 */
#include "KovenarUyap/WebOturumu/WebKitOturumu.h"

#include "KovenarAlan/Yanit/YanitSekli.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarUyap/WebOturumu/YakalananIstek.h"

namespace kovenar::uyap {

namespace {

constexpr qint64 ulakSiniriMs = 20'000;

} // namespace

std::shared_ptr<WebKitOturumu> WebKitOturumu::olustur(WebOturumuTuru tur, SayfaMotoruEklentisi& eklenti,
                                                      std::weak_ptr<WebPenceresiDenetcisi> denetci,
                                                      std::shared_ptr<SaatPortu> saat)
{
    // The constructor is private, which rules out std::make_shared.
    return Kendi(new WebKitOturumu(tur, eklenti, std::move(denetci), std::move(saat)));
}

// The order of the members matters: the cookie mirror exists before the engine that reports to it,
// and istekler_ needs the finished motor_.
WebKitOturumu::WebKitOturumu(WebOturumuTuru tur, SayfaMotoruEklentisi& eklenti,
                             std::weak_ptr<WebPenceresiDenetcisi> denetci, std::shared_ptr<SaatPortu> saat,
                             SayfaMotoru* ana)
    : tur_(tur)
    , eklenti_(eklenti)
    , denetci_(std::move(denetci))
    , saat_(std::move(saat))
    , cerezAynasi_(saat_)
    , motor_(ana ? ana->yanSayfa(*this) : eklenti.olustur(tur, *this))
    , istekler_(*motor_, saat_)
{}

WebKitOturumu::~WebKitOturumu()
{
    kapan(false);
}

void WebKitOturumu::kapan(bool kendiliginden)
{
    // Closing again does nothing, so the destructor may follow an explicit close.
    if (!motor_)
        return;
    // The controller may hold the last reference.
    const auto kendi = weak_from_this().lock();
    // The channel is cut first, so that no report arrives while the parts below are taken down.
    motor_->kes();
    istekler_.kapat();
    for (const auto& zayif : std::exchange(ulaklar_, {})) {
        if (const auto ulak = zayif.lock())
            ulak->kapat();
    }
    if (yukleme_)
        yukleme_->hataVer(SayfaHatasi::kapandi());
    // The event is for an end that the program did not ask for: the user closed the window or the
    // engine's process ended.
    if (kendiliginden)
        olaylar_.yaz(SayfaKapandi());
    olaylar_.bitir();
    const auto denetci = denetci_.lock();
    // In the destructor the weak pointer no longer locks, so the controller is not called with a
    // dying session.
    if (denetci && kendi)
        denetci->kapat(*this);
    // Released last, because gorunum() still has to give the controller the view while it closes
    // the window.
    motor_.reset();
}

bool WebKitOturumu::kapatmaIstegi()
{
    if (!gizleKapatinca_) {
        kapan(true);
        return false;
    }
    gizle();
    return true;
}

void WebKitOturumu::goster()
{
    if (const auto denetci = denetci_.lock(); denetci && motor_)
        denetci->goster(*this);
}

void WebKitOturumu::gizle()
{
    if (const auto denetci = denetci_.lock(); denetci && motor_)
        denetci->gizle(*this);
}

PencereIsi WebKitOturumu::pencereIsi() const
{
    const auto denetci = denetci_.lock();
    return denetci && motor_ ? denetci->pencereIsi(*this) : PencereIsi::yok;
}

std::optional<QUrl> WebKitOturumu::gecerliAdres() const
{
    const QUrl adres = motor_ ? motor_->adres() : QUrl();
    return adres.isEmpty() ? std::nullopt : std::optional(adres);
}

// The tasks hold the session, so that it outlives them.

Gorev<SayfaYaniti> WebKitOturumu::istekYap(SayfaIstegi istek)
{
    return istekYap(shared_from_this(), std::move(istek));
}

Gorev<void> WebKitOturumu::adresAc(QUrl adres, qint64 zamanAsimiMs)
{
    return adresAc(shared_from_this(), std::move(adres), zamanAsimiMs);
}

Gorev<std::vector<WebCerezi>> WebKitOturumu::cerezler()
{
    return cerezler(shared_from_this());
}

Gorev<void> WebKitOturumu::cerezleriYaz(std::vector<WebCerezi> cerezler)
{
    return cerezleriYaz(shared_from_this(), std::move(cerezler));
}

Gorev<SayfaYaniti> WebKitOturumu::istekYap(Kendi kendi, SayfaIstegi istek)
{
    // Taken now, because the request is moved away below and the log needs both.
    const QString yontem = istek.yontem, adres = istek.url.toString();
    try {
        auto gonderim =
            istek.yazma ? kendi->birKezGonder(std::move(istek)) : kendi->yandanGonder(std::move(istek));
        SayfaYaniti yanit = co_await std::move(gonderim);
        yanitiKaydet(yontem, adres, yanit.durum, yanit.basliklar.value(u"content-type"_s), yanit.govde,
                     yanit.sonUrl.toString());
        co_return yanit;
    } catch (const SayfaHatasi& hata) {
        kapidaOlan(yontem + u' ' + kapiAdresi(adres), hata.metin);
        throw;
    }
}

WebKitOturumu::Kendi WebKitOturumu::ulakAc(SayfaMotoru* ana)
{
    // Without a controller the helper has no window: goster and gizle do nothing on it.
    const Kendi ulak(new WebKitOturumu(tur_, eklenti_, {}, saat_, ana));
    // Helpers of finished writes are cleared out here, so the list does not grow with each write.
    std::erase_if(ulaklar_, [](const auto& zayif) { return zayif.expired(); });
    ulaklar_.push_back(ulak);
    return ulak;
}

// The session's own page is the user's: it may show another site by now, or a question that she hasn't seen.
Gorev<SayfaYaniti> WebKitOturumu::yandanGonder(SayfaIstegi istek)
{
    if (!motor_)
        throw SayfaHatasi::kapandi();
    try {
        // The local pointer keeps this helper alive if another read replaces okuyan_ during a
        // wait.
        Kendi okuyan = okuyan_;
        if (!okuyan || !ayniKoken(okuyan->gecerliAdres().value_or(QUrl()), istek.url)) {
            okuyan = okuyan_ = ulakAc(motor_.get());
            // An empty document at the site's root gives the request the right origin without
            // loading anything: a path such as /a/b becomes /.
            co_await adresAc(okuyan, istek.url.resolved(QUrl(u"/"_s)), ulakSiniriMs, true);
        }
        co_return co_await okuyan->istekler_.yap(std::move(istek));
    } catch (const SayfaHatasi& hata) {
        // Only the helper has closed. Passing its error on unchanged would tell the caller that
        // the whole session is gone.
        if (hata.tur == SayfaHatasi::Tur::kapandi && motor_)
            throw SayfaHatasi::ag(hata.metin);
        throw;
    }
}

// The engine sends a POST again when a connection that had lain idle breaks, and no header prevents idle
// ones. So a write runs in a page and profile of its own, which have never had a connection.
// Only a 421 is still answered by sending once more: by it the server says that it has done nothing.
Gorev<SayfaYaniti> WebKitOturumu::birKezGonder(SayfaIstegi istek)
{
    Kendi ulak;
    std::vector<WebCerezi> verilenler;
    // What fails in this block fails before the request is handed over, so it is marked as not
    // sent. Failures in the second block lack the mark, since the server may already have acted.
    try {
        verilenler = co_await cerezler();
        // The session may have been closed during the wait for the cookies.
        if (!motor_)
            throw SayfaHatasi::kapandi();
        ulak = ulakAc(nullptr);
        co_await ulak->yazmayaHazirlan(istek.url.resolved(QUrl(u"/"_s)), verilenler);
        // The computer may have slept.
        if (istek.sonGecerlilik > 0 && istek.sonGecerlilik < saat_->simdiMs())
            throw SayfaHatasi::zamanAsimi();
    } catch (SayfaHatasi& hata) {
        // The end of the write's own page is not the session's.
        if (hata.tur == SayfaHatasi::Tur::kapandi && motor_)
            hata = SayfaHatasi::betik(hata.metin);
        hata.gonderilmedi = true;
        throw;
    }
    SayfaYaniti yanit;
    try {
        yanit = co_await ulak->istekler_.yap(std::move(istek));
    } catch (const SayfaHatasi& hata) {
        if (hata.tur == SayfaHatasi::Tur::kapandi && motor_)
            throw SayfaHatasi::ag(hata.metin);
        throw;
    }
    // The answer may have renewed the log-in, so the session takes over the cookies before the
    // caller goes on. The local ulak keeps the helper alive meanwhile.
    co_await iptalsiz(degisenCerezleriAl(*ulak, std::move(verilenler)));
    co_return yanit;
}

Gorev<void> WebKitOturumu::yazmayaHazirlan(QUrl adres, std::vector<WebCerezi> cerezler)
{
    // The order counts: first the document, then the cookies, then the marker that proves they
    // have arrived, and last the script.
    co_await adresAc(shared_from_this(), adres, ulakSiniriMs, true);
    if (!motor_)
        throw SayfaHatasi::kapandi();
    for (const auto& cerez : cerezler)
        motor_->cerezYaz(cerez);
    // Unlike in cerezler(), a late marker is an error here, because a write must not leave without
    // its cookies.
    if (!co_await cerezAynasi_.isaretle(*motor_, ulakSiniriMs))
        throw SayfaHatasi::zamanAsimi();
    co_await istekler_.hazirBekle(ulakSiniriMs);
}

Gorev<void> WebKitOturumu::degisenCerezleriAl(WebKitOturumu& ulak, std::vector<WebCerezi> verilenler)
{
    auto degisenler = co_await ulak.cerezler();
    // A full copy is needed for the search for deleted cookies; in the filtered list the unchanged
    // ones would look deleted.
    const auto sonrakiler = degisenler;
    // What is left is new or changed: given A=1 and B=2, a helper that now holds A=1 and B=3
    // yields only B=3.
    std::erase_if(degisenler, [&](const auto& c) { return std::ranges::count(verilenler, c) > 0; });
    for (WebCerezi& eski : verilenler) {
        const auto ayni = [&](const auto& c) {
            return c.ad == eski.ad && c.alan == eski.alan && c.yol == eski.yol;
        };
        if (std::ranges::none_of(sonrakiler, ayni)) {
            // A cookie that the helper no longer has was removed there. Written with an expiry
            // long past, it is removed from this session too.
            eski.bitis = 1000;
            degisenler.push_back(eski);
        }
    }
    if (motor_ && !degisenler.empty())
        co_await cerezleriYaz(std::move(degisenler));
}

Gorev<void> WebKitOturumu::adresAc(Kendi kendi, QUrl adres, qint64 zamanAsimiMs, bool bos)
{
    if (!kendi->motor_)
        throw SayfaHatasi::kapandi();
    // The earlier caller must not wait for a load that is being replaced. geciciMi does not take
    // this text for a passing failure, so tekrarliAc does not start the old address again.
    if (kendi->yukleme_)
        kendi->yukleme_->hataVer(SayfaHatasi::yuklenemedi(u"net::ERR_ABORTED"_s));
    const Bekleyis<void> bitti;
    const int no = ++kendi->yuklemeNo_;
    // The state is set before the engine is called, so that a report made during the call already
    // meets the new load.
    kendi->yukleme_ = bitti;
    kendi->belgeGeldi_ = false;
    kendi->istekler_.yuklemeBasladi();
    if (bos)
        kendi->motor_->bosSayfaAc(adres);
    else
        kendi->motor_->ac(adres);
    const auto ilk = co_await ilkBiten(kendi->yuklenmesiniBekle(bitti),
                                       kendi->saat_->bekle(std::max(zamanAsimiMs, qint64(1))));
    // A page on view counts as opened even when the time is over; it is not stopped under the
    // user's eyes.
    if (ilk.index() == 0 || kendi->gosteriliyor())
        co_return;
    // A newer call raises yuklemeNo_, and its load must not be stopped by this one's timeout.
    if (kendi->yuklemeNo_ == no && kendi->motor_) {
        kendi->durduruldu_ = true;
        kendi->motor_->durdur();
    }
    throw SayfaHatasi::zamanAsimi();
}

Gorev<void> WebKitOturumu::yuklenmesiniBekle(Bekleyis<void> bitti)
{
    // Whichever comes first: the reported end of the load, or a document that has settled.
    co_await ilkBiten(yanitiBekle(bitti), belgesiniBekle());
}

// For pages that never end loading.
Gorev<void> WebKitOturumu::belgesiniBekle()
{
    // One hour, in effect no limit; adresAc ends the wait much sooner with its own.
    constexpr qint64 sinirsiz = 3'600'000;
    // The script must still be listening two seconds after it was ready. If a redirect has begun
    // by then, hazir_ is false and the wait starts over.
    do {
        co_await istekler_.hazirBekle(sinirsiz);
        // It may only lead on to the next.
        co_await saat_->bekle(2'000);
    } while (!belgeGeldi_ || !istekler_.hazir());
}

Gorev<std::vector<WebCerezi>> WebKitOturumu::cerezler(Kendi kendi)
{
    if (kendi->motor_)
        co_await kendi->cerezAynasi_.isaretle(*kendi->motor_);
    // The result is ignored: if the marker is late, the caller gets the cookies reported so far.
    co_return kendi->cerezAynasi_.hepsi();
}

Gorev<void> WebKitOturumu::cerezleriYaz(Kendi kendi, std::vector<WebCerezi> cerezler)
{
    if (!kendi->motor_)
        throw SayfaHatasi::kapandi();
    for (const auto& cerez : cerezler)
        kendi->motor_->cerezYaz(cerez);
    // Waits for the marker so that a following cerezler() already contains what was written,
    // unless the time runs out first.
    co_await kendi->cerezAynasi_.isaretle(*kendi->motor_);
}

void WebKitOturumu::yuklemeBasladi()
{
    durduruldu_ = false;
    istekler_.yuklemeBasladi();
}

void WebKitOturumu::yuklemeBitti(const QUrl& adres, const std::optional<QString>& hata)
{
    // The flag is cleared by whichever end comes first, but only an error is swallowed; otherwise
    // the stopped load's failure would hit the next caller.
    if (std::exchange(durduruldu_, false) && hata)
        return;
    if (!hata)
        olaylar_.yaz(SayfaYuklendi{adres});
    else if (belgeGeldi_)
        return;
    // Emptied before the waiter is woken, so that it can begin a new load at once. An error after
    // the document has come does not get this far; belgesiniBekle then decides.
    const auto bekleyen = std::exchange(yukleme_, std::nullopt);
    if (!bekleyen)
        return;
    if (hata)
        bekleyen->hataVer(SayfaHatasi::yuklenemedi(*hata));
    else
        bekleyen->coz();
}

void WebKitOturumu::gezindi(const QUrl& adres)
{
    olaylar_.yaz(SayfaGezindi{adres});
}

void WebKitOturumu::betikHazir(const QUrl& adres)
{
    // A page of the engine's own, with another scheme, does not count as the wanted document,
    // though its script can take requests.
    belgeGeldi_ = adres.scheme().startsWith(u"http");
    istekler_.betikHazir();
}

void WebKitOturumu::yanitGeldi(int no, const QString& parca, bool son)
{
    istekler_.yanitGeldi(no, parca, son);
}

void WebKitOturumu::yakalandi(const QString& metin)
{
    auto istek = yakalananIstegiOku(metin, motor_->adres());
    if (!istek)
        return;
    // The controller hears only of messages with this member, and before the event goes out; the
    // event itself is written for each request that could be read.
    if (const auto denetci = denetci_.lock(); denetci && istek->uye(u"basladi"))
        denetci->sayfaIstiyor(*this, QUrl((*istek)[u"url"].metinHali()));
    olaylar_.yaz(SayfaIletisi{u"uyapYakala"_s, std::move(*istek)});
}

} // namespace kovenar::uyap
