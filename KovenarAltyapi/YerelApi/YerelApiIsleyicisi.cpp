/*
 * Leads each request through the same gates in a fixed order: host, origin, preflight, route and
 * key, body size, scope, and only then the operation itself. What comes out, thrown errors
 * included, ends in one place that adds the common headers and writes the JSON. A request takes
 * one snapshot of the connections when it starts and passes it along, so a later change of modules
 * does not reach work already running. Counters for running requests, for those of applications
 * and for recent approvals are plain members, and the checks on them hold because nothing is
 * awaited between reading and changing them.
 */
#include "KovenarAltyapi/YerelApi/YerelApiIsleyicisi.h"

#include "KovenarAlan/Hesap/McpOnayIstegi.h"
#include "KovenarAltyapi/Kurallar/KapsamKurallari.h"
#include "KovenarAltyapi/Rele/ReleSabitleri.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::altyapi {

namespace {

// Counts only callers whose key is of the kind `uygulama`. The text of the 429 answer spells the
// number out, so the two must change together.
constexpr int enCokUygulamaIstegi = 2;
// Shared by all callers: the times are kept in one list, not one per site.
constexpr std::size_t enCokMcpOnay = 5;
constexpr std::chrono::seconds mcpOnayPenceresi(60);

// Longer texts are read and written beside the event loop.
constexpr qsizetype uzunMetin = 64 * 1024;

// Takes roughly the length of its text from `kalan`; false as soon as nothing is left.
bool sigar(const JSONDegeri& deger, qsizetype& kalan)
{
    // Each value costs 8 plus the length of its text; the names of members are not counted. The
    // list ["abc", "de"] costs 8 + 11 + 10 = 29, so it fits a budget of 30 but not one of 29.
    // Stopping early keeps the check itself cheap on a huge answer.
    const auto metin = deger.metinDegeri();
    kalan -= 8 + (metin ? metin->size() : 0);
    for (const JSONDegeri& oge : deger.dizi()) {
        if (kalan <= 0 || !sigar(oge, kalan))
            return false;
    }
    for (const auto& uye : deger.nesne()) {
        if (kalan <= 0 || !sigar(uye.deger, kalan))
            return false;
    }
    return kalan > 0;
}

// The answer must have a body, because it is dereferenced unchecked; `yaz` calls this only then.
// The attached document is taken off the budget first, so one above the limit starts below zero
// and goes to the background whatever the rest holds.
Gorev<QByteArray> metneCevir(BelgeliYanit yanit)
{
    qsizetype kalan = uzunMetin - yanit.belge.value_or(QByteArray()).size();
    if (sigar(*yanit.yanit.govde, kalan))
        co_return yanit.govdeMetni();
    co_return co_await arkaPlanda([yanit] { return yanit.govdeMetni(); });
}

// A body of exactly 64 KiB is still parsed on the event loop; one byte more sends it to the
// background.
Gorev<GovdeCozucu::Sonuc> govdeOku(GovdeDurumu govde)
{
    if (govde.bayt.size() <= uzunMetin)
        co_return GovdeCozucu::durumuCoz(govde);
    co_return co_await arkaPlanda([govde = std::move(govde)] { return GovdeCozucu::durumuCoz(govde); });
}

// The body of a request. Giving back the memory of the largest ones takes a while, too.
struct Govde
{
    // `uzun` is judged by the raw bytes before parsing, since the parsed value has no cheap size
    // of its own.
    JSONDegeri deger;
    bool uzun;
    Govde(JSONDegeri d, bool u)
        : deger(std::move(d))
        , uzun(u)
    {}
    // The destructor gives the value away, so there must be one owner. Deleting the copy rules out
    // an implicit move as well.
    Govde(const Govde&) = delete;
    Govde& operator=(const Govde&) = delete;
    ~Govde()
    {
        // The task does nothing but own the value. The memory is given back when the task is
        // destroyed, away from the event loop.
        if (uzun)
            QThreadPool::globalInstance()->start([birakilan = std::move(deger)] {});
    }
};

YerelYanit yasak(const QString& ileti)
{
    return YerelYanit::hata(403, u"YASAK"_s, ileti);
}

// The routes that need no key.
std::optional<KendiUcu> acikUc(const Uc* uc)
{
    // An unknown route gives nothing here and therefore needs a key like a closed one: a stranger
    // gets 401 for it, and only a caller with a key learns that it does not exist.
    const auto* kendi = uc ? std::get_if<KendiUcu>(&uc->hedef) : nullptr;
    const bool acik = kendi && (*kendi == KendiUcu::saglik || *kendi == KendiUcu::eslesmeIste ||
                                *kendi == KendiUcu::eslesmeUygulama || *kendi == KendiUcu::mcpOnay);
    return acik ? std::optional(*kendi) : std::nullopt;
}

YerelYanit gecersiz()
{
    return YerelYanit::hata(400, u"GECERSIZ"_s, u"Geçersiz istek."_s);
}

YerelYanit hatadan(const KovenarHatasi& hata)
{
    // The details of the error become members of the answer. "ok" is set after them, so that a
    // detail of the same name cannot turn the failure into a success. As for the status, 404 stays
    // 404, while 200 or 0 becomes 502.
    JSONDegeri::Nesne ek;
    for (auto a = hata.ayrinti.begin(); a != hata.ayrinti.end(); ++a)
        ek.ayarla(a.key(), a.value());
    // 401 tells a caller to pair again; a status that is none would reach it as a success.
    const int durum = hata.kod == HataKodlari::hesapYok              ? 409
                      : hata.httpDurum < 400 || hata.httpDurum > 599 ? 502
                                                                     : hata.httpDurum;
    ek.ayarla(u"ok"_s, false);
    return YerelYanit::hata(durum, hata.kod, hata.ileti, ek);
}

YerelYanit iceOzet(const ReleDurumOzeti& ozet)
{
    auto govde = ozet.jsonDegeri();
    govde.ayarla(u"ok"_s, true);
    return YerelYanit::tamam(govde);
}

} // namespace

YerelApiIsleyicisi::YerelApiIsleyicisi(KokenKurallari kokenler, EslesmeDeposu& depo, Eslestirme& eslestirme,
                                       YerelApiBaglantilari baglantilar, UygulamaKimligi kimlik,
                                       SaatPortu& saat, GunlukPortu& gunluk)
    : kokenler_(std::move(kokenler))
    , depo_(depo)
    , eslestirme_(eslestirme)
    , kimlik_(std::move(kimlik))
    , saat_(saat)
    , gunluk_(gunluk)
{
    baglantilariAyarla(std::move(baglantilar));
}

void YerelApiIsleyicisi::baglantilariAyarla(YerelApiBaglantilari baglantilar)
{
    // The whole set is replaced, never edited: running requests still hold the old one. It
    // contains plain pointers, so the old modules must live until those requests are done.
    baglantilar_ = std::make_shared<const YerelApiBaglantilari>(std::move(baglantilar));
}

Gorev<HTTPYaniti> YerelApiIsleyicisi::isle(HTTPIstegi istek)
{
    return kapsam_.yurut(isleIcerde(std::move(istek)));
}

Gorev<HTTPYaniti> YerelApiIsleyicisi::isleIcerde(HTTPIstegi istek)
{
    // The guard lives in the coroutine's frame, so the count also covers the time spent waiting
    // and falls on every way out. `istekSuruyorMu` reads it.
    ++suren_;
    const auto bitince = qScopeGuard([this] { --suren_; });
    // A site that points its own name at this computer still sends that name as the host, so the
    // origin alone would not be enough. A missing host is compared as an empty text. The allowed
    // names must be in lower case, as only the request's side is lowered.
    if (!kokenler_.izinliHostlar.contains(istek.baslik(u"host"_s).value_or(QString()).toLower()))
        co_return co_await yaz(yasak(u"İzin verilmeyen çağrı."_s), istek);
    const auto origin = istek.baslik(u"origin"_s);
    // Programs other than browsers usually send no origin and go on to the key check; only an
    // origin that is present and not listed ends here.
    if (origin && !kokenler_.corsKokenleri.contains(*origin))
        co_return co_await yaz(yasak(u"İzin verilmeyen site."_s), istek);
    // Browsers send a preflight without the authorization header, so it has to be answered before
    // any key is asked for.
    if (istek.yontem == "OPTIONS"_L1)
        co_return onUcusYaniti(istek);

    // `istek` is moved away below, but the answer still needs its headers and the error log its
    // path. The copy drops the body so as not to keep it in memory for the whole run.
    HTTPIstegi bas = istek;
    bas.govde = {};
    std::exception_ptr hata;
    try {
        co_return co_await yaz(co_await yanitla(std::move(istek)), bas);
    } catch (...) {
        // A handler may not contain co_await, so the error is carried out of it and answered
        // below.
        hata = std::current_exception();
    }
    co_return co_await yaz(hataYaniti(hata, bas.yol()), bas);
}

// Any web page and any program on this computer may send something; only who has a key fills the memory.
qint64 YerelApiIsleyicisi::govdeSiniri(const HTTPIstegi& istek) const
{
    // A request that announces no body skips the key check and gets the limit of its route. With a
    // body and no known key, the smaller of the route's limit and the pairing limit applies.
    const auto sinir = GovdeSiniri::sinir(istek.yol());
    const bool govdeli = istek.baslik(u"content-length"_s) || istek.baslik(u"transfer-encoding"_s);
    return govdeli && !kimlikSor(istek) ? std::min(sinir, GovdeSiniri::eslesme) : sinir;
}

Gorev<BelgeliYanit> YerelApiIsleyicisi::yanitla(HTTPIstegi istek)
{
    const auto b = baglantilar_;
    // Must come before the key is looked up, or a valid key shown too early would be refused with
    // 401. Requests without a key do not wait.
    if (b->anahtarlariBekle && istek.baslik(u"authorization"_s))
        co_await b->anahtarlariBekle();
    // The method has to match too: a known path with the wrong method counts as unknown.
    const auto* uc = UcTablosu::bul(istek.yontem, istek.yol());
    const auto acik = acikUc(uc);
    const auto kimlik = acik ? std::nullopt : kimlikSor(istek);
    if (!acik && !kimlik)
        co_return YerelYanit::hata(401, u"ESLESME_GEREKLI"_s,
                                   u"Bu bağlantı eşleştirilmemiş. Eşleştirmeyi yeniden başlatın."_s);
    // Asked after the key, so a stranger with too large a body hears about the missing key first.
    // The throw is turned into an answer by `isleIcerde`.
    if (istek.govde.tur == GovdeDurumu::Tur::buyuk)
        throw GovdeSiniri::buyukHatasi(GovdeSiniri::varsayilan);
    if (acik)
        co_return co_await herkeseYanitla(*acik, std::move(istek), b);
    co_return co_await yetkiliyiYanitla(std::move(istek), *kimlik, uc, b);
}

Gorev<YerelYanit> YerelApiIsleyicisi::herkeseYanitla(KendiUcu uc, HTTPIstegi istek, Baglantilar b)
{
    // Not a coroutine itself: it hands back the task of the chosen route. What is left after the
    // first two are the pairing routes, which differ only in the kind they ask for.
    if (uc == KendiUcu::saglik)
        return saglik(std::move(istek), b);
    if (uc == KendiUcu::mcpOnay)
        return mcpOnay(std::move(istek), b);
    return eslestirme_.iste(uc == KendiUcu::eslesmeIste ? EslesmeTuru::tarayici : EslesmeTuru::uygulama,
                            std::move(istek));
}

Gorev<BelgeliYanit> YerelApiIsleyicisi::yetkiliyiYanitla(HTTPIstegi istek, KimlikTuru kimlik, const Uc* uc,
                                                         Baglantilar b)
{
    const auto yol = istek.yol();
    // Comes before the check for an unknown route and before the body is parsed, so a blocked path
    // gets the same refusal whatever was sent with it.
    if (mcpKapsami(kimlik) && KapsamKurallari::mcpEngeli(yol))
        co_return KapsamKurallari::mcpYazmaYasak(istek.hedef);
    if (!uc)
        co_return YerelYanit{404, JSONDegeri::Nesne{{u"error"_s, u"Bilinmeyen uç."_s}}};
    // The size is taken here because the bytes are moved out below. A GET keeps the empty object
    // as its body.
    Govde govde{JSONDegeri::Nesne{}, istek.govde.bayt.size() > uzunMetin};
    if (istek.yontem != "GET"_L1) {
        auto cozulen = co_await govdeOku(std::exchange(istek.govde, {}));
        if (auto* hata = std::get_if<KovenarHatasi>(&cozulen)) {
            // It has no page to reload.
            if (mcpKapsami(kimlik) && hata->kod == "GOVDE_BOZUK"_L1)
                hata->ileti = u"İstek gövdesi geçerli bir JSON nesnesi ya da dizisi değil."_s;
            co_return hatadan(*hata);
        }
        govde.deger = std::get<JSONDegeri>(std::move(cozulen));
    }
    // Placed before the update check, so that the web sign-in and the relay can still be used from
    // a version that may no longer run operations.
    if (const auto* kendi = std::get_if<KendiUcu>(&uc->hedef))
        co_return co_await kendiUcu(*kendi, istek, govde.deger, b);
    // The member "gonderilmedi" goes with the refusals made before any module was called: the
    // operation has certainly not begun.
    if (b->guncellemeGerekli && b->guncellemeGerekli())
        co_return YerelYanit::hata(
            426, u"GUNCELLEME_GEREKLI"_s,
            u"Kovenar'ın bu sürümü artık desteklenmiyor. UYAP ve e-imza işlemleri için "
            u"uygulamayı güncelleyin."_s,
            {{u"gonderilmedi"_s, true}});

    IstekBaglami baglam{istek.yontem, yol, istek.sorgu(), kimlik, {}, {}, {}, false};
    baglam.arkaPlan = istek.baslik(u"x-tz-arka-plan"_s) == u"1"_s;
    baglam.ortakBelirtec = istek.baslik(u"x-tz-ortak-belirtec"_s);
    // An empty header counts as none, so the modules have only one form of "no token" to handle.
    if (baglam.ortakBelirtec && baglam.ortakBelirtec->isEmpty())
        baglam.ortakBelirtec.reset();
    baglam.origin = istek.baslik(u"origin"_s);
    if (kimlik != KimlikTuru::uygulama)
        co_return co_await modulCagir(uc->hedef, govde.deger, baglam, b);
    // With two running, a third is refused at once instead of waiting. Nothing is awaited between
    // this check and the increment, so two requests cannot both take the last place.
    if (surenUygulama_ >= enCokUygulamaIstegi)
        co_return YerelYanit::hata(
            429, u"COK_ISTEK"_s,
            u"Bilgisayardaki Kovenar aynı anda en çok 2 istek işler. Biraz sonra tekrar deneyin."_s,
            {{u"gonderilmedi"_s, true}});
    ++surenUygulama_;
    const auto bitince = qScopeGuard([this] { --surenUygulama_; });
    co_return co_await modulCagir(uc->hedef, govde.deger, baglam, b);
}

Gorev<BelgeliYanit> YerelApiIsleyicisi::modulCagir(UcHedefi hedef, JSONDegeri govde, IstekBaglami baglam,
                                                   Baglantilar b)
{
    // These two operations have methods of their own, `belgeIste`, and must be picked out before
    // the general branches below, which would otherwise pass them to `isle`.
    if (hedef == UcHedefi(UyapIslemi::belge) && b->uyap)
        co_return co_await b->uyap->belgeIste(govde, baglam);
    if (hedef == UcHedefi(VatandasIslemi::evrak) && b->vatandas)
        co_return co_await b->vatandas->belgeIste(govde, baglam);
    // Each branch also asks for its module. When that is absent, no other branch matches and the
    // request falls through to the "not ready" answer at the end.
    if (const auto* islem = std::get_if<UyapIslemi>(&hedef); islem && b->uyap) {
        const bool gonderir =
            *islem == UyapIslemi::evrakGonder || *islem == UyapIslemi::yazmaTalepEvrakiGonder;
        // Only the two sending operations are diverted, and only if a function for them is set;
        // otherwise the portal's own port handles them too.
        co_return co_await (gonderir && b->evrakGonder ? b->evrakGonder(*islem, govde, baglam)
                                                       : b->uyap->isle(*islem, govde, baglam));
    }
    if (const auto* islem = std::get_if<ImzaIslemi>(&hedef); islem && b->imza)
        co_return co_await b->imza->isle(*islem, govde, baglam);
    if (const auto* islem = std::get_if<UetsIslemi>(&hedef); islem && b->uets)
        co_return co_await b->uets->isle(*islem, govde, baglam);
    if (const auto* islem = std::get_if<VatandasIslemi>(&hedef); islem && b->vatandas)
        co_return co_await b->vatandas->isle(*islem, govde, baglam);
    co_return hatadan(hazirDegil());
}

Gorev<YerelYanit> YerelApiIsleyicisi::kendiUcu(KendiUcu uc, HTTPIstegi istek, JSONDegeri govde, Baglantilar b)
{
    // Needs no relay, so it is answered before the check for one.
    if (uc == KendiUcu::webGiris) {
        const auto kod = co_await b->webGirisKodu();
        co_return YerelYanit::tamam(
            JSONDegeri::Nesne{{u"ok"_s, true}, {u"kod"_s, kod.kod}, {u"sureSn"_s, kod.sureSn}});
    }
    if (!b->rele)
        co_return hatadan(hazirDegil());
    if (uc == KendiUcu::releBelirtec)
        co_return co_await releBelirtec(govde, b);
    // The same target serves both directions: GET reads the state, the other method sets it.
    // Setting requires a real boolean in "acik"; a missing one is refused instead of being read as
    // "off".
    if (istek.yontem == "GET"_L1)
        co_return iceOzet(b->rele->durum());
    const auto acik = govde[u"acik"].mantiksalDegeri();
    if (!acik)
        co_return gecersiz();
    co_return iceOzet(b->rele->acikAyarla(*acik));
}

Gorev<YerelYanit> YerelApiIsleyicisi::releBelirtec(JSONDegeri govde, Baglantilar b)
{
    // Only an explicit null signs the computer out.
    const auto* belirtec = govde.uye(u"belirtec");
    // A missing member, an empty text and a number are all refused with 400. With null, `metin`
    // stays empty and is passed on as "no token".
    const auto metin = belirtec ? belirtec->metinDegeri() : std::nullopt;
    if (!belirtec || (!belirtec->nullMu() && (!metin || metin->isEmpty())))
        co_return gecersiz();
    // Awaited before the relay reconnects, so that the new connection starts after the token has
    // been stored or removed.
    co_await b->belirtecKaydet(metin);
    b->rele->yenidenBaglan();
    co_return YerelYanit::tamam(
        JSONDegeri::Nesne{{u"ok"_s, true}, {u"rele"_s, b->rele->durum().jsonDegeri()}});
}

Gorev<YerelYanit> YerelApiIsleyicisi::saglik(HTTPIstegi istek, Baglantilar b)
{
    JSONDegeri::Nesne govde{{u"ok"_s, true},
                            {u"name"_s, UygulamaKimligi::urunAilesi},
                            {u"uygulama"_s, kimlik_.uygulama},
                            {u"version"_s, kimlik_.surum},
                            {u"guncellemeGerekli"_s, b->guncellemeGerekli && b->guncellemeGerekli()}};
    // A stranger learns who answers, not whose computer it is.
    if (!kimlikSor(istek))
        co_return YerelYanit::tamam(govde);

    // From here on the caller has shown a known key.
    const auto hesap = b->hesapOzeti();
    govde.ayarla(u"hesap"_s, JSONDegeri::Nesne{{u"bagli"_s, hesap.bagli},
                                               {u"eposta"_s, JSONDegeri::metinYaDaNull(hesap.eposta)}});
    JSONDegeri::Nesne bilesenler;
    for (const auto& [bilesen, durum] : b->bilesenDurumlari().asKeyValueRange())
        bilesenler.ayarla(hamDeger(bilesen), durum.jsonDegeri());
    govde.ayarla(u"bilesenler"_s, bilesenler);

    // Only the exact text "0" turns probing off; a missing or different value leaves it on.
    const bool yoklama = istek.sorgu().value(u"probe"_s) != "0"_L1;
    // Stands in for an absent module, so both results can be awaited in the same way.
    const auto bos = []() -> Gorev<SaglikAlanlari> { co_return SaglikAlanlari{}; };
    YanGorev<SaglikAlanlari> uyap(b->uyap ? b->uyap->saglikAlanlari(yoklama) : bos());
    // Both tasks are set up before either is awaited. The fields of the signature module are
    // written last and win if a name occurs twice.
    YanGorev<SaglikAlanlari> imza(b->imza ? b->imza->saglikAlanlari() : bos());
    for (const auto& [anahtar, deger] : co_await uyap.yanit)
        govde.ayarla(anahtar, deger);
    for (const auto& [anahtar, deger] : co_await imza.yanit)
        govde.ayarla(anahtar, deger);
    co_return YerelYanit::tamam(govde);
}

Gorev<YerelYanit> YerelApiIsleyicisi::mcpOnay(HTTPIstegi istek, Baglantilar b)
{
    // The general check lets a request without an origin pass; this route does not. Since unknown
    // origins were refused earlier, whoever gets past this line named a listed site.
    if (!istek.baslik(u"origin"_s))
        co_return yasak(u"İzin verilmeyen site."_s);
    const auto cozulen = co_await govdeOku(istek.govde);
    const auto* govde = std::get_if<JSONDegeri>(&cozulen);
    const auto kimlik = govde ? (*govde)[u"istek"].metinDegeri() : std::nullopt;
    if (!kimlik || !McpOnayIstegi::kimlikGecerli(*kimlik))
        co_return YerelYanit::hata(400, u"GECERSIZ"_s, u"Bağlantı isteği geçersiz."_s);
    const auto simdi = saat_.simdi();
    // A sliding window. After approvals at seconds 0, 10, 20, 30 and 40, a request at second 59 is
    // refused; at second 60 the first entry is dropped and it passes. Refused requests are not
    // recorded and so do not prolong the wait.
    std::erase_if(mcpOnaySayaci_, [simdi](SaatPortu::An an) { return simdi - an >= mcpOnayPenceresi; });
    if (mcpOnaySayaci_.size() >= enCokMcpOnay)
        co_return YerelYanit::hata(429, u"COK_ISTEK"_s, u"Çok fazla istek. Biraz sonra tekrar deneyin."_s);
    // Recorded before the wait below, so that requests arriving meanwhile already count this one.
    mcpOnaySayaci_.push_back(simdi);
    co_await b->mcpOnayIste(*kimlik);
    co_return YerelYanit::tamam(JSONDegeri::Nesne{{u"ok"_s, true}});
}

std::optional<KimlikTuru> YerelApiIsleyicisi::kimlikSor(const HTTPIstegi& istek) const
{
    return depo_.kimlik(istek.baslik(u"authorization"_s));
}

YerelYanit YerelApiIsleyicisi::hataYaniti(const std::exception_ptr& hata, const QString& yol)
{
    try {
        // Known errors and a caller that left are answered without a log entry. Other standard
        // exceptions are logged with path and text, while the caller gets only a general message.
        std::rethrow_exception(hata);
    } catch (const KovenarHatasi& h) {
        return hatadan(h);
    } catch (const IptalEdildi&) {
        return YerelYanit::hata(499, HataKodlari::istemciAyrildi, u"İstemci ayrıldı."_s);
    } catch (const std::exception& h) {
        gunluk_.hata(u"yerel API: %1: %2"_s.arg(yol, QString::fromUtf8(h.what())));
    }
    return YerelYanit::hata(500, u"INTERNAL"_s, u"Beklenmeyen bir hata oluştu."_s);
}

QMap<QString, QString> YerelApiIsleyicisi::ortakBasliklar(const HTTPIstegi& istek) const
{
    // The answer depends on the origin, so caches are told to tell origins apart. A refused site
    // gets no allow header, and its browser therefore keeps even the 403 from the page's script.
    QMap<QString, QString> basliklar{{u"cache-control"_s, u"no-store"_s}, {u"vary"_s, u"origin"_s}};
    const auto origin = istek.baslik(u"origin"_s);
    if (origin && kokenler_.corsKokenleri.contains(*origin))
        basliklar.insert(u"access-control-allow-origin"_s, *origin);
    return basliklar;
}

Gorev<HTTPYaniti> YerelApiIsleyicisi::yaz(BelgeliYanit yanit, HTTPIstegi istek) const
{
    HTTPYaniti sonuc{yanit.yanit.durum, ortakBasliklar(istek), std::nullopt};
    // An answer without a body gets no content type either.
    if (yanit.yanit.govde) {
        sonuc.govde = co_await metneCevir(yanit);
        sonuc.basliklar.insert(u"content-type"_s, u"application/json; charset=utf-8"_s);
    }
    co_return sonuc;
}

HTTPYaniti YerelApiIsleyicisi::onUcusYaniti(const HTTPIstegi& istek) const
{
    HTTPYaniti sonuc{204, ortakBasliklar(istek), std::nullopt};
    // Unknown origins were refused earlier, so this is the case of a request that names none: it
    // gets a bare 204 without permissions.
    if (!sonuc.basliklar.contains(u"access-control-allow-origin"_s))
        return sonuc;
    sonuc.basliklar.insert(u"access-control-allow-methods"_s, u"GET, POST, OPTIONS"_s);
    // A header of our own that a page sends must be listed here, or browsers will not send the
    // actual request. They may remember the permissions for 600 seconds, that is ten minutes.
    sonuc.basliklar.insert(u"access-control-allow-headers"_s,
                           u"authorization, content-type, x-tz-arka-plan, x-tz-ortak-belirtec"_s);
    sonuc.basliklar.insert(u"access-control-max-age"_s, u"600"_s);
    // Browsers may ask this before they let a page from the internet reach an address on the
    // computer.
    if (istek.baslik(u"access-control-request-private-network"_s) == u"true"_s)
        sonuc.basliklar.insert(u"access-control-allow-private-network"_s, u"true"_s);
    return sonuc;
}

ReleIstekIsleyicisi::YerelCagri YerelApiIsleyicisi::releCagrisi()
{
    // The handler must outlive the returned function, which holds a bare pointer to it. The
    // coroutine is a static function with parameters by value, so that it does not depend on the
    // lambda's captures after it is suspended.
    return [this](QString yol, std::optional<JSONDegeri> govde, bool arkaPlan) {
        return releIstegi(this, std::move(yol), std::move(govde), arkaPlan);
    };
}

Gorev<YerelYanit> YerelApiIsleyicisi::releIstegi(YerelApiIsleyicisi* isleyici, QString yol,
                                                 std::optional<JSONDegeri> govde, bool arkaPlan)
{
    // The relay gets no shortcut: its requests carry a valid host and a key of their own and pass
    // the same gates as any other. They name no origin.
    QMap<QString, QString> basliklar{{u"host"_s, isleyici->kokenler_.anaHost},
                                     {u"authorization"_s, u"Bearer "_s + isleyici->depo_.releIcAnahtari()}};
    if (govde)
        basliklar.insert(u"content-type"_s, u"application/json"_s);
    if (arkaPlan)
        basliklar.insert(u"x-tz-arka-plan"_s, u"1"_s);
    // Whether there is a body decides the method: POST with one, GET without.
    const auto yanit = co_await isleyici->isle({govde ? u"POST"_s : u"GET"_s, yol, basliklar,
                                                govde ? GovdeDurumu::veri(govde->veri()) : GovdeDurumu{}});
    if (!yanit.govde || yanit.govde->isEmpty())
        co_return YerelYanit{yanit.durum, std::nullopt};
    // Measured on the finished bytes, before they are parsed again.
    if (yanit.govde->size() > ReleSabitleri::yanitSiniri)
        co_return ReleIstekIsleyicisi::yanitBuyuk();
    if (auto json = JSONDegeri::ayristir(*yanit.govde))
        co_return YerelYanit{yanit.durum, std::move(json)};
    co_return YerelYanit::hata(yanit.durum, u"RELE_YANIT_BOZUK"_s, u"Kovenar yanıtı okunamadı."_s);
}

} // namespace kovenar::altyapi
