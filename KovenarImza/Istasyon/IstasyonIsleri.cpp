/*
 * Runs the requests that paired computers send to the station and keeps a record of them. yurut()
 * splits them: signatures wait for the owner's consent where it is needed and then for their turn,
 * writing calls run at once but can be taken back, and the rest goes straight to the application.
 * A request can lose its right to run while it waits, so halaGecerli() asks again after waits and
 * gecerliyken() watches during the call. isCalistir() frames a job with a "basladi" and a "bitti"
 * line, from which kayitlariOku() later tells what was done.
 */
#include "KovenarImza/Istasyon/IstasyonIsleri.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarImza/Istasyon/SahipDenetimi.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"
#include "KovenarImza/Kanal/OrtakYanitlari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

namespace kovenar::imza {

using namespace std::chrono_literals;

namespace {

QString isAdi(const QString& yol)
{
    static const QHash<QString, QString> adlar{{u"/uyap/takip-talebi/olustur"_s, u"Takip talebi imzası"_s},
                                               {u"/uyap/mts/takip-talebi"_s, u"MTS takip talebi imzası"_s},
                                               {u"/uyap/talep-evraki/olustur"_s, u"Talep evrakı imzası"_s},
                                               {u"/uyap/evrak/imzala"_s, u"Evrak imzası"_s},
                                               {u"/uyap/oto-baglan"_s, u"UYAP girişi"_s}};
    return adlar.value(yol, u"İmza"_s);
}

JsonDeger::Nesne olayAlanlari(const IstasyonIstegi& istek, UcSinifi sinif, const JsonDeger::Nesne& ek = {})
{
    JsonDeger::Nesne alanlar = JsonDeger::Nesne{{u"id"_s, istek.id}} + istek.kimlikAlanlari();
    alanlar.append({u"yol"_s, istek.kayitYolu()});
    alanlar.append({u"sinif"_s, hamDeger(sinif)});
    if (istek.yol == "/uyap/fetch"_L1)
        alanlar.append(
            {u"uyapYol"_s, OrtakMetin::temizle(yalinYol(metinYaDaBos(istek.govde[u"path"])), 120)});
    if (istek.buluttan())
        alanlar.append({u"kaynak"_s, hamDeger(istek.kaynak)});
    if (const auto no = duzMetin(istek.govde[u"dosyaNo"]))
        alanlar.append(
            {u"dosya"_s, OrtakMetin::temizle(*no + u' ' + metinYaDaBos(istek.govde[u"birimAdi"]), 160)});
    return alanlar + ek;
}

YerelYanit hataYaniti(const KovenarHatasi& hata)
{
    return {hata.httpDurum, JsonDeger(ortakHataUyeleri(hata)).jsonDegeri()};
}

JSONDegeri uye(const YerelYanit& yanit, QStringView anahtar)
{
    return yanit.govde ? (*yanit.govde)[anahtar] : JSONDegeri();
}

bool basarili(const YerelYanit& yanit)
{
    // Needs a 2xx status and no explicit ok of false: a 204 without a body succeeds, a 200 with ok
    // false doesn't.
    return yanit.durum / 100 == 2 && uye(yanit, u"ok") != JSONDegeri(false);
}

// The number that the portal gave a filing.
JsonDeger isEmriNo(const YerelYanit& yanit)
{
    // One number and a list of them are treated alike. Empty entries fall out and at most five are
    // joined; with none left the field is null.
    const JSONDegeri no = uye(yanit, u"data")[u"isEmriNo"];
    QStringList nolar;
    for (const JSONDegeri& tek : no.diziDegeri() ? no.dizi() : JSONDegeri::Dizi(1, no))
        nolar.append(OrtakMetin::temizle(duzMetin(tek), 40));
    nolar.removeAll(QString());
    return nolar.isEmpty() ? JsonDeger() : JsonDeger(nolar.mid(0, 5).join(u", "_s));
}

// What the portal has not confirmed is no success to the colleague either.
YerelYanit dogrulanmadi(const YerelYanit& yanit)
{
    YerelYanit belirsiz = hataYaniti(OrtakHatalari::belirsiz(
        u"UYAP işlemin yapıldığını doğrulamadı. Tekrarlamadan önce UYAP'tan kontrol edin."_s));
    belirsiz.govde = yanit.govde.value_or(nullptr).birlestir(belirsiz.govde->nesne());
    return belirsiz;
}

Gorev<void> sureDolunca(SaatPortu& saat, std::chrono::milliseconds sure, std::function<void()> islem)
{
    co_await saat.bekle(sure.count());
    islem();
}

// Without a former owner's. Whose a line is tells the opening before it, and only where that is lost the
// clock, which may have been wrong on that day.
QList<JSONDegeri> sahibinKayitlari(QList<JSONDegeri> kayitlar, const OrtakIstasyonAyari& istasyon)
{
    // The predicate carries acan from line to line, so the lines must come in the order they were
    // written. Given an opening by A, a job, an opening by B and a job, with B as the present
    // owner, the first two go and the last two stay. Lines ahead of the first opening are judged
    // by their time, and one without a time stays.
    const QString acildi = istasyon.acildi.value_or(QString());
    std::optional<QString> acan;
    kayitlar.removeIf([&](const JSONDegeri& kayit) {
        if (kayit[u"olay"].metinDegeri() == "istasyon-acildi"_L1)
            acan = kayit[u"kullaniciId"].metinDegeri();
        return acan ? acan != istasyon.sahipId : kayit[u"z"].metinDegeri().value_or(acildi) < acildi;
    });
    return kayitlar;
}

// How the record tells of a job's end. What doesn't write, a signature too, leaves nothing behind.
QString sonAdi(bool yazar, const YerelYanit& yanit)
{
    const YazmaHukmu hukum = yazmaHukmu(yanit);
    // The verdict "belirsiz" is left to jobs that may change something. A failed signature is
    // "hata", unless it was not sent at all, which is named as such for both.
    if (yazar || hukum == YazmaHukmu::gonderilmedi)
        return hukum == YazmaHukmu::yapildi ? u"tamam"_s : hamDeger(hukum);
    return basarili(yanit) ? u"tamam"_s : u"hata"_s;
}

JSONDegeri::Dizi gorunenKayitlar(const QList<JSONDegeri>& kayitlar, const QStringList& surenler, qint64 adet)
{
    BitenIsler bitenler(surenler);
    QList<std::pair<const JSONDegeri*, bool>> adaylar;
    qint64 etkili = 0;
    for (auto kayit = kayitlar.rbegin(); kayit != kayitlar.rend() && etkili < adet; ++kayit) {
        if (bitenler.basiMi(*kayit))
            continue;
        adaylar.emplaceBack(&*kayit, OrtakKayitPortu::etkisizMi(*kayit));
        etkili += !adaylar.last().second;
    }
    // However many calls are refused, most of the rows are left to what was done.
    qint64 etkisizYeri = std::max((adet + 3) / 4, adet - etkili);
    JSONDegeri::Dizi gorunen;
    for (const auto& [kayit, etkisiz] : adaylar) {
        if (gorunen.size() == adet)
            break;
        // The share of lines without effect is spent from the newest back. For adet 200 and 190
        // lines with effect it is max(50, 10) = 50; with 40 it is max(50, 160) = 160, so the list
        // still fills up.
        if (etkisiz && --etkisizYeri < 0)
            continue;
        // A start line that got past bitenler has no known end, so it is shown as uncertain.
        const bool belirsiz = (*kayit)[u"olay"].metinDegeri() == "basladi"_L1 ||
                              (*kayit)[u"sonuc"].metinDegeri() == hamDeger(YazmaHukmu::belirsiz);
        gorunen.prepend(belirsiz ? kayit->birlestir({{u"olay"_s, u"belirsiz"_s}}) : *kayit);
    }
    return gorunen;
}

} // namespace

Gorev<YerelYanit> IstasyonIsleri::yurut(IstasyonIstegi istek, UcSinifi sinif)
{
    co_await iptalNoktasi();
    if (sinif == UcSinifi::imza) {
        // Consent is asked before queuing, so the owner's hesitation doesn't hold up the
        // signatures of others.
        if (istek.buluttan())
            co_await uzakOnayAl(istek);
        co_return co_await siraylaCalistir(istek, isAdi(istek.yol), imzala(istek));
    }
    if (sinif == UcSinifi::yazma)
        co_return co_await yazdir(std::move(istek));
    halaGecerli(istek, sinif);
    co_return co_await iceIlet(istek, sinif);
}

Gorev<YerelYanit> IstasyonIsleri::yazdir(IstasyonIstegi istek)
{
    constexpr auto yazma = UcSinifi::yazma;
    // The withdrawal may overtake the request. geriAl() then left the identifier here, one per
    // device, and the call is turned away before it starts.
    if (geriAlinanlar_[istek.cihaz.id] == istek.id)
        co_return baslamadiYaniti(OrtakHatalari::siradanCikarildi());
    // A task of its own, so that geriAl() can cancel it from another request while this one still
    // waits for the answer.
    YanGorev<YerelYanit> is(isCalistir(istek, yazma, gecerliyken(istek, iceIlet(istek, yazma))));
    const auto geriAl = [&is] { is.iptalEt(); };
    yazmalar_.insert_or_assign(istek.anahtar(), geriAl);
    // The map holds a function that refers to locals of this frame, so the entry must go before
    // they do.
    const auto bitince = qScopeGuard([&] { yazmalar_.erase(istek.anahtar()); });
    co_return co_await is.yanit.iptalde(geriAl);
}

Gorev<YerelYanit> IstasyonIsleri::iceIlet(IstasyonIstegi istek, UcSinifi sinif) const
{
    if (const auto hata = co_await SahipDenetimi::engel(ortam_, sinif))
        co_return baslamadiYaniti(*hata);
    // Taken back from here on, it hears of it from the application, which knows whether it had begun.
    co_return co_await ortam_.icCagri.cagir(
        istek.hedef, istek.yontem, istek.yontem == "GET"_L1 ? JSONDegeri() : istek.govde, istek.arkaPlan);
}

Gorev<YerelYanit> IstasyonIsleri::gecerliyken(IstasyonIstegi istek, Gorev<YerelYanit> is)
{
    YanGorev<YerelYanit> cagri(std::move(is));
    std::optional<KovenarHatasi> neden;
    // The first reason wins; later ones neither replace it nor cancel again. The answer is still
    // awaited after cancelling, since it tells what became of the call.
    const auto geriAl = [&](const std::optional<KovenarHatasi>& hata) {
        if (neden || !hata)
            return;
        neden = hata;
        cagri.iptalEt();
    };
    const Abonelik izleme = degisiklik_.dinle([&] { geriAl(engel(istek)); });
    // Declared after the call and the reason, so the timer and the subscription end before what
    // their callbacks refer to. Local requests get no timer.
    GorevKapsami sayac;
    if (const auto kalan = kalanSure(istek))
        sayac.baslat(sureDolunca(ortam_.b.saat, *kalan, [&] { geriAl(OrtakHatalari::siraSuresi()); }));

    YerelYanit yanit;
    try {
        yanit = co_await cagri.yanit.iptalde([&] { geriAl(OrtakHatalari::siradanCikarildi()); });
    } catch (const KovenarHatasi& hata) {
        // As an answer it travels sealed, and only so is its "gonderilmedi" believed.
        yanit = hataYaniti(hata);
    }
    // The reason replaces the answer where that says nothing was sent. If the call went through in
    // spite of the cancelling, its real answer stands.
    if (neden && bayrak(uye(yanit, u"gonderilmedi")))
        yanit = baslamadiYaniti(*neden);
    co_return yanit;
}

// The notice belongs to the job: the owner hears of it also when the caller has gone.
Gorev<YerelYanit> IstasyonIsleri::imzala(IstasyonIstegi istek)
{
    YerelYanit yanit =
        co_await isCalistir(istek, UcSinifi::imza, gecerliyken(istek, iceIlet(istek, UcSinifi::imza)));
    if (istek.buluttan() && ortam_.b.uzakBildirim && basarili(yanit) && uye(yanit, u"ok").sayiDegeri() != 0.0)
        ortam_.b.uzakBildirim(u"Ortak e-İmza"_s,
                              OrtakUzakKurallari::uzakImzaMetni(istek.kullanici, isAdi(istek.yol)));
    co_return yanit;
}

Gorev<void> IstasyonIsleri::uzakOnayAl(IstasyonIstegi istek) const
{
    if (halaGecerli(istek, UcSinifi::imza).uzakOnay != true)
        co_return;
    if (ortam_.b.uzakOnaySor) {
        // The wait ends with the approval time or with what is left for starting, whichever is
        // shorter. yurut() comes here for cloud requests alone, so kalanSure() has a value.
        const bool onaylandi = co_await OrtakUzakKurallari::onayIste(
            ortam_.b.saat, ortam_.b.uzakOnaySor(istek.kullanici, isAdi(istek.yol)),
            std::min(ortam_.b.onaySuresi, *kalanSure(istek)));
        // Checked before the consent is looked at, so a caller who left or a request that ran out
        // isn't recorded as refused by the owner.
        co_await iptalNoktasi();
        halaGecerli(istek, UcSinifi::imza);
        if (onaylandi)
            co_return;
    }
    // Also reached when there is no way to ask: consent that is required but can't be had counts
    // as refused.
    ortam_.olayYaz(u"uzak-red"_s, olayAlanlari(istek, UcSinifi::imza));
    throw OrtakUzakKurallari::uzakRedHatasi();
}

Gorev<YerelYanit> IstasyonIsleri::siraylaCalistir(IstasyonIstegi istek, QString isAdi, Gorev<YerelYanit> is)
{
    halaGecerli(istek, UcSinifi::imza);
    bool basladi = false;
    // Takes everything as parameters, because a coroutine's frame keeps those but not a lambda's
    // captures.
    const auto isaretle = [](Gorev<YerelYanit> asil, bool& isaret) -> Gorev<YerelYanit> {
        isaret = true;
        co_return co_await std::move(asil);
    };
    try {
        co_return co_await sira_.ekle({istek.id, istek.cihaz.id, istek.cihaz.ad, istek.kullanici, isAdi},
                                      isaretle(std::move(is), basladi), kalanSure(istek));
    } catch (const KovenarHatasi& hata) {
        // This covers what left the queue before its turn; a job that started has its lines from
        // isCalistir(). A shutdown isn't recorded.
        if (!basladi && hata != OrtakHatalari::kapatildi())
            dustu(istek, UcSinifi::imza, hata);
        throw;
    }
}

Gorev<YerelYanit> IstasyonIsleri::isCalistir(IstasyonIstegi istek, UcSinifi sinif, Gorev<YerelYanit> is)
{
    halaGecerli(istek, sinif);
    const qint64 baslangic = ortam_.simdi();
    // Listed as running before it is announced and before its start line is written, so a reader
    // of the log doesn't take the open start for a lost job.
    const auto suren = surenler_.insert(istek.anahtar());
    sonBaslayan_.ata(istek.anahtar());
    const auto bitince = qScopeGuard([&] { surenler_.erase(suren); });
    const auto bitti = [&](const QString& sonuc, const QString& kod, const JsonDeger& no = {}) {
        ortam_.olayYaz(u"bitti"_s,
                       olayAlanlari(istek, sinif,
                                    {{u"sonuc"_s, sonuc},
                                     {u"kod"_s, kod.isEmpty() ? JsonDeger() : JsonDeger(kod.left(64))},
                                     {u"isEmriNo"_s, no},
                                     {u"sureMs"_s, ortam_.simdi() - baslangic}}));
    };
    // The class alone doesn't settle it: a call classed as writing may, by its path and body,
    // change nothing.
    const bool yazar = sinif == UcSinifi::yazma &&
                       UyapSiniflama::degistirebilir(istek.yol, istek.govde, ortam_.b.uyapOkumaYolu);
    const QString belirsiz = hamDeger(YazmaHukmu::belirsiz);
    const auto yanitlandi = [&](const YerelYanit& yanit) {
        const QString sonuc = sonAdi(yazar, yanit);
        bitti(sonuc, metinYaDaBos(uye(yanit, u"code")), isEmriNo(yanit));
        return sonuc;
    };
    ortam_.olayYaz(u"basladi"_s, olayAlanlari(istek, sinif));
    try {
        YerelYanit yanit = co_await std::move(is);
        // The record is made from the application's own answer. The caller gets the uncertain one,
        // since a plain 2xx would read as done.
        if (yanitlandi(yanit) == belirsiz && basarili(yanit))
            yanit = dogrulanmadi(yanit);
        co_return yanit;
    } catch (const KovenarHatasi& hata) {
        yanitlandi(hataYaniti(hata));
        throw;
    } catch (const std::exception&) {
        bitti(belirsiz, u"HATA"_s);
        throw OrtakHatalari::belirsiz(u"İstasyonda beklenmedik bir hata oluştu; işlemin sonucu bilinmiyor. "
                                      u"Tekrarlamadan önce UYAP'tan kontrol edin."_s);
    }
}

JsonDeger IstasyonIsleri::geriAl(const QString& id, const QString& cihazId)
{
    const auto yazma = yazmalar_.find(IstasyonIstegi::anahtar(cihazId, id));
    // No writing call runs under this key. It may be a signature in the queue, or a request that
    // hasn't arrived yet, for which the mark is left that yazdir() looks for.
    if (yazma == yazmalar_.end()) {
        geriAlinanlar_[cihazId] = id;
        return sira_.iptal(id, cihazId);
    }
    // The ok confirms that the cancelling was passed on; whether the call had begun is told by its
    // own answer.
    yazma->second();
    return JsonDeger::Nesne{{u"ok"_s, true}};
}

void IstasyonIsleri::durdur()
{
    // Set first, so that engel() already answers with the shutdown when requests are checked
    // again.
    durdu_ = true;
    sira_.tumunuIptal(OrtakHatalari::kapatildi());
    yenidenDenetle();
}

std::optional<KovenarHatasi> IstasyonIsleri::engel(const IstasyonIstegi& istek) const
{
    const auto istasyon = ortam_.acikIstasyon();
    if (!istasyon || durdu_)
        return OrtakHatalari::kapatildi();
    if (!istasyon->cihaz(istek.cihaz.id))
        return OrtakHatalari::eslesmemis();
    // An unset bulut lets cloud requests through; it takes an explicit false to shut them out.
    if (istek.buluttan() && istasyon->bulut == false)
        return OrtakHatalari::bulutYok();
    return std::nullopt;
}

// A request may have waited for keys, for the owner or for its turn since it was let in.
OrtakIstasyonAyari IstasyonIsleri::halaGecerli(const IstasyonIstegi& istek, UcSinifi sinif) const
{
    if (const auto hata = engel(istek))
        throw KovenarHatasi(*hata);
    // Local requests have no limit and skip this. Running out is recorded here, so callers needn't
    // do it.
    if (const auto kalan = kalanSure(istek); kalan && *kalan <= 0ms) {
        dustu(istek, sinif, OrtakHatalari::siraSuresi());
        throw OrtakHatalari::siraSuresi();
    }
    return *ortam_.acikIstasyon();
}

std::optional<std::chrono::milliseconds> IstasyonIsleri::kalanSure(const IstasyonIstegi& istek) const
{
    if (!istek.buluttan())
        return std::nullopt;
    // Five seconds after gelis the limit less 5000 ms is left. Zero or less means that the request
    // may no longer start.
    return OrtakUzakKurallari::baslamaSiniri - std::chrono::milliseconds(ortam_.simdi() - istek.gelis);
}

void IstasyonIsleri::dustu(const IstasyonIstegi& istek, UcSinifi sinif, const KovenarHatasi& neden) const
{
    ortam_.olayYaz(u"siradan-dustu"_s, olayAlanlari(istek, sinif, {{u"kod"_s, neden.kod}}));
}

Gorev<JSONDegeri> IstasyonIsleri::kayitlariOku(std::optional<qint64> sinir)
{
    // Nothing, 0 and -5 give 200 lines, 50 gives 50, and 5000 is cut to 1000.
    const qint64 adet = sinir.value_or(0) > 0 ? std::min<qint64>(*sinir, 1000) : 200;
    // A job may begin, or begin and end, while the log is read.
    QStringList canlilar(surenler_.begin(), surenler_.end());
    const Abonelik izleme = sonBaslayan_.dinle([&] { canlilar.append(*sonBaslayan_); });
    auto kayitlar = co_await arkaPlanda(
        [kayit = ortam_.kayit, istasyon = ortam_.kaynak.ayar().istasyon.value_or(OrtakIstasyonAyari())] {
            return sahibinKayitlari(kayit->oku(), istasyon);
        });
    // canlilar is copied after the log was read, so it includes the jobs that began during the
    // reading.
    const JSONDegeri::Dizi gorunen = co_await arkaPlanda(
        [okunan = std::move(kayitlar), canlilar, adet] { return gorunenKayitlar(okunan, canlilar, adet); });
    co_return JSONDegeri::Nesne{{u"ok"_s, true}, {u"kayitlar"_s, gorunen}};
}

} // namespace kovenar::imza
