/*
 * Runs a resumable bulk download around one shared plan. The public calls build or change plan_,
 * planiKur swaps it in, and calistir starts calisma, which takes one job after another from the
 * plan and applies its outcome. degisti then writes the plan to its archive folder and publishes a
 * new summary to the watchers, and kayittanKur brings a written plan back when the active folder
 * changes. Work that must outlive its caller runs in kapsam_, while isci_ and yukleme_ hold the
 * current worker and the current load.
 */
#include "KovenarHizmetler/Indirme/TopluIndirici.h"

#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarHizmetler/Arsiv/ArsivKimlikCozucu.h"
#include "KovenarHizmetler/Arsiv/YerelArsiv.h"
#include "KovenarHizmetler/Indirme/IndirmeKuyrugu.h"

#include <QSet>

#include <algorithm>
#include <atomic>

namespace kovenar::hizmet {

namespace {

using Durum = IndirmePlani::Durum;
constexpr auto avukat = ArsivTuru::avukat;
// A download may have been paused for weeks.
constexpr qint64 listeOmruMs = 86'400'000;

KovenarHatasi oturumYok(const QString& amac)
{
    return {u"OTURUM_YOK"_s, amac + u" için önce UYAP'a bağlanın."_s, 409};
}

// Counts on several threads.
struct EksikSayaci
{
    EksikSayaci(QList<IndirmePlani::Dosya> dosyalari, const QStringList& adlar)
        : dosyalar(std::move(dosyalari))
        , saklananlar(adlar.begin(), adlar.end())
    {}
    void say(qsizetype yer, const JSONDegeri& satirlar)
    {
        // `yer` indexes dosyalar, so the lists must be read in the same order as the files. Of
        // five documents with three stored, two are missing; if one of the stored ones has
        // cakisiyor set, its name proves nothing and three are.
        const auto belgeler = ArsivKurallari::belgeAnahtarlari(dosyalar[yer].arsivde(),
                                                               ArsivKurallari::evrakKimlikleri(satirlar));
        eksik += std::ranges::count_if(belgeler, [this](const ArsivKurallari::Belge& belge) {
            return belge.cakisiyor || !saklananlar.contains(ArsivAdi::belge(avukat, belge.anahtar));
        });
        evrak += belgeler.size();
        ++listeli;
    }

    const QList<IndirmePlani::Dosya> dosyalar;
    const QSet<QString> saklananlar;
    // Added to one by one, so the three totals fit together only when the whole read has ended.
    std::atomic<qint64> eksik = 0;
    std::atomic<qint64> evrak = 0;
    std::atomic<qint64> listeli = 0;
};

// Drops the bool, so that a write can run in kapsam_ like the tasks without a result.
Gorev<void> sonucuAt(Gorev<bool> gorev)
{
    co_await std::move(gorev);
}

} // namespace

TopluIndirici::TopluIndirici(IndirmeIscisi::Ortam ortam, ArsivKimlikCozucu& cozucu, BildirimPortu* bildirim)
    : ortam_(std::move(ortam))
    , arsiv_(ortam_.arsiv)
    , cozucu_(cozucu)
    , bildirim_(bildirim)
{}

std::optional<IndirmeOzeti> TopluIndirici::ozet() const
{
    return plan_ ? std::optional(IndirmeOzeti::plandan(*plan_)) : std::nullopt;
}

Akis<std::optional<IndirmeOzeti>> TopluIndirici::ozetAkisi()
{
    const AkisYazari<std::optional<IndirmeOzeti>> yazar(1);
    yazar.yaz(ozet());
    return gozlemciler_.ekle(yazar);
}

Gorev<void> TopluIndirici::baslat(QList<AvukatDosyasi> dosyalar)
{
    return kapsam_.yurut(iptalsiz(dosyalarlaKur(std::move(dosyalar))));
}

Gorev<void> TopluIndirici::kapsamlaBaslat(IndirmeKapsami kapsam)
{
    return kapsam_.yurut(iptalsiz(kapsamlaKur(kapsam, {})));
}

Gorev<void> TopluIndirici::kapsamDegistir(IndirmeKapsami kapsam)
{
    // Asked before anything is discarded: without a connection the old plan stays as it is.
    if (!cozucu_.bagliMi(avukat))
        throw oturumYok(u"Kapsamı değiştirmek"_s);
    // Read before durdur clears plan_. An unfinished plan hands on its start, so that lists
    // fetched since then need not be fetched again.
    const auto baslangic = plan_ && !plan_->bittiMi() ? plan_->baslangic : std::nullopt;
    // Without this, surenVarsaReddet would refuse the new scope because of the plan that it
    // replaces.
    durdur();
    co_await kapsam_.yurut(iptalsiz(kapsamlaKur(kapsam, baslangic)));
}

// Gives the folder for a new plan, or throws. surenVarsaReddet looks only at plan_, so a plan that
// was written earlier has to be loaded before it is asked.
Gorev<QString> TopluIndirici::baslanacakKlasor()
{
    co_await cozucu_.klasoruGeriGetir(avukat);
    // A plan that waits on the disk counts too.
    co_await kayittanKur();
    const auto oturum = co_await cozucu_.oturum(avukat);
    if (!oturum.bagli || !oturum.klasor)
        throw oturumYok(u"Evrak indirmek"_s);
    surenVarsaReddet(*oturum.klasor);
    co_return *oturum.klasor;
}

void TopluIndirici::surenVarsaReddet(const QString& klasor) const
{
    if (plan_ && plan_->klasor == klasor && !plan_->bittiMi())
        throw KovenarHatasi(u"SURUYOR"_s, u"Evrak indirme zaten sürüyor."_s, 409);
}

Gorev<void> TopluIndirici::dosyalarlaKur(QList<AvukatDosyasi> dosyalar)
{
    // Taken before the waits below: if the session changes meanwhile, the plan keeps the older
    // stamp and does not pass the given files off as the new session's.
    const qint64 damga = arsiv_.oturumDamgasi();
    IndirmePlani plan{
        .klasor = co_await baslanacakKlasor(), .dosyaDamgasi = damga, .baslangic = ortam_.saat.simdiMs()};
    QList<IndirmePlani::Dosya> secilenler;
    for (const AvukatDosyasi& dosya : dosyalar)
        secilenler << IndirmePlani::Dosya::dan(dosya);
    plan.dosyaEkle(secilenler);
    planiKur(std::move(plan));
    planiYaz();
}

Gorev<void> TopluIndirici::kapsamlaKur(IndirmeKapsami kapsam, std::optional<qint64> baslangic)
{
    const QString klasor = co_await baslanacakKlasor();
    // Written before the checks below, so the chosen scope is kept even if they throw.
    yaz(klasor, ArsivAdi::indirmeKapsami, jsonYap(kapsam));
    const JSONDegeri kayit = (co_await arsiv_.oku(klasor, ArsivAdi::dosyalar)).value_or(JSONDegeri());
    const auto dosyalar = co_await arkaPlanda([kapsam, kayit] {
        return IndirmeKuyrugu::kapsamDosyalari(kapsam, IndirmeKuyrugu::listeleriOku(kayit));
    });
    // Reading and sorting took time. The session may have gone and another call may have set up a
    // plan, so both are checked again, with no wait between the last check and planiKur.
    if (!co_await oturumHazir(klasor))
        throw oturumYok(u"Evrak indirmek"_s);
    surenVarsaReddet(klasor);
    // The start is at most a day back. At 200,000,000 a handed-on start of 50,000,000 becomes
    // 113,600,000, while 150,000,000 stays; without one it is the present moment.
    const qint64 simdi = ortam_.saat.simdiMs();
    // The archive knows of no new case and no new document.
    planiKur(IndirmePlani{.klasor = klasor,
                          .dosyalar = dosyalar,
                          .taranacak = IndirmeKuyrugu::listeAnahtarlari(kapsam),
                          .kapsam = kapsam,
                          .baslangic = std::max(baslangic.value_or(simdi), simdi - listeOmruMs)});
    planiYaz();
}

Gorev<IndirmeKapsami> TopluIndirici::kayitliKapsam()
{
    IndirmeKapsami kapsam = IndirmeKapsami::acik;
    if (const auto kimlik = co_await cozucu_.etkinKimlik(avukat))
        kesinOku((co_await arsiv_.oku(kimlik->klasor, ArsivAdi::indirmeKapsami)).value_or(JSONDegeri()),
                 kapsam);
    co_return kapsam;
}

void TopluIndirici::kapsamKaydet(IndirmeKapsami kapsam)
{
    kapsam_.baslat(kapsamiYaz(kapsam));
}

Gorev<void> TopluIndirici::kapsamiYaz(IndirmeKapsami kapsam)
{
    if (const auto klasor = co_await arsiv_.etkinKlasor(avukat))
        yaz(*klasor, ArsivAdi::indirmeKapsami, jsonYap(kapsam));
}

Gorev<std::optional<IndirmeTahmini>> TopluIndirici::tahmin(IndirmeKapsami kapsam)
{
    const auto kimlik = co_await cozucu_.etkinKimlik(avukat);
    if (!kimlik)
        co_return std::nullopt;
    const JSONDegeri kayit = (co_await arsiv_.oku(kimlik->klasor, ArsivAdi::dosyalar)).value_or(JSONDegeri());
    auto [tahmin, dosyalar] = co_await arkaPlanda([kayit, kapsam] {
        const auto listeler = IndirmeKuyrugu::listeleriOku(kayit);
        const auto sec = [&](IndirmeKapsami k) { return IndirmeKuyrugu::kapsamDosyalari(k, listeler); };
        const auto secilenler = sec(kapsam);
        return std::pair(IndirmeTahmini{sec(IndirmeKapsami::acik).size(), sec(IndirmeKapsami::kapali).size(),
                                        secilenler.size()},
                         secilenler);
    });
    // In the order of `dosyalar`, because topluOku's callback gives only a position, which the
    // counter looks up there.
    QStringList listeler;
    for (const IndirmePlani::Dosya& dosya : std::as_const(dosyalar))
        listeler << ArsivAdi::evrakListesi(avukat, dosya.arsivde().anahtar());
    auto saklananlar = co_await arsiv_.belgeAdlari(kimlik->klasor, ArsivAdi::belgeler);
    // By name alone: to look into each of a hundred thousand copies takes a minute.
    const auto sayac = co_await arkaPlanda([dosyalar, saklananlar = std::move(saklananlar)] {
        return std::make_shared<EksikSayaci>(dosyalar, saklananlar);
    });
    co_await arsiv_.topluOku(kimlik->klasor, listeler, [sayac](qsizetype yer, const JSONDegeri& kayit) {
        sayac->say(yer, kayit[u"satirlar"]);
    });
    tahmin.eksikEvrak = sayac->eksik;
    tahmin.bilinenEvrak = sayac->evrak;
    // Files whose list was not handed over: 100 files with 80 lists leave 20. Their documents are
    // in neither of the two sums above.
    tahmin.listesizDosya = dosyalar.size() - sayac->listeli;
    co_return tahmin;
}

void TopluIndirici::duraklat()
{
    isci_.iptal();
    if (plan_)
        plan_->duraklat();
    degisti();
}

void TopluIndirici::devamEt()
{
    if (plan_)
        plan_->devamEt();
    degisti();
    // duraklat cancelled the worker and degisti only writes and publishes, so a new one has to be
    // started here.
    calistir();
}

void TopluIndirici::durdur()
{
    // Needs the plan's folder, so it comes before planiKur lets go of the plan.
    if (plan_)
        yaz(plan_->klasor, ArsivAdi::indirme, {});
    planiKur(std::nullopt);
}

void TopluIndirici::kimlikDegisti()
{
    // At once: its next request would carry the ids of the session before.
    isci_.iptal();
    ortam_.tazelenen.clear();
    if (plan_)
        plan_->oturumuUnut();
    // In the same folder the plan goes on from memory, without the old session's ids; in another
    // one kayittanKur exchanges it.
    yukleme_.degistir(planiYukle());
}

Gorev<void> TopluIndirici::planiYukle()
{
    co_await kayittanKur();
    // kayittanKur returns early when the folder is unchanged, and the worker was cancelled in
    // kimlikDegisti.
    calistir();
}

// Makes the active folder's plan the current one.
Gorev<void> TopluIndirici::kayittanKur()
{
    const auto klasor = co_await cozucu_.cozumle(avukat);
    if (plan_ && plan_->klasor == klasor)
        co_return;
    // The plan still in memory goes to its own folder before it is let go.
    planiYaz();
    planiKur(std::nullopt);
    if (!klasor)
        co_return;
    const auto kayit = co_await arsiv_.oku(*klasor, ArsivAdi::indirme);
    auto plan = co_await arkaPlanda([kayit] { return IndirmePlani::kayittan(kayit.value_or(JSONDegeri())); });
    // Both may have changed during the reads: the active folder, and plan_, which another call may
    // have set. `!plan_` stands last so that it is checked after the final wait; a newer plan is
    // not replaced by the record.
    if (plan && plan->klasor == co_await cozucu_.cozumle(avukat) && !plan_)
        planiKur(std::move(plan));
}

void TopluIndirici::dosyalarSiliniyor(const std::optional<QString>& klasor)
{
    // A load still under way could otherwise bring back the plan of a folder that is being
    // deleted. Nothing is written here either, unlike in durdur, as that would put a record back
    // into the folder.
    yukleme_.iptal();
    if (plan_ && (!klasor || plan_->klasor == *klasor))
        planiKur(std::nullopt);
}

void TopluIndirici::bitir()
{
    // Set first, so that no later calistir starts a worker again.
    kapandi_ = true;
    isci_.iptal();
    planiYaz();
}

void TopluIndirici::planiKur(std::optional<IndirmePlani> plan)
{
    isci_.iptal();
    plan_ = plan ? std::make_shared<IndirmePlani>(*std::move(plan)) : nullptr;
    // planiYaz compares only the number of files. If the old and the new plan both had 500, the
    // old plan's files would be written into the new record.
    dosyalarKaydi_ = JSONDegeri::Dizi();
    gozlemciler_.yayinla(ozet());
    calistir();
}

// Converts only the files added since the last write: with 1,000 in dosyalarKaydi_ and 1,003 in
// the plan, the last three. Without a plan it does nothing.
void TopluIndirici::planiYaz()
{
    if (!plan_)
        return;
    // Files are only ever appended.
    if (const qsizetype yazilan = dosyalarKaydi_.dizi().size(); yazilan != plan_->dosyalar.size())
        dosyalarKaydi_ = dosyalarKaydi_.dizi() + jsonYap(plan_->dosyalar.sliced(yazilan)).dizi();
    // Emptied in a copy, so that jsonYap does not convert the whole list again; the kept JSON
    // takes its place.
    IndirmePlani dosyasiz = *plan_;
    dosyasiz.dosyalar = {};
    yaz(plan_->klasor, ArsivAdi::indirme, jsonYap(dosyasiz).birlestir({{u"dosyalar"_s, dosyalarKaydi_}}));
}

void TopluIndirici::yaz(const QString& klasor, const QString& ad, JSONDegeri deger)
{
    // Returns before the write has ended, so callers cannot count on the record being there yet.
    kapsam_.baslat(sonucuAt(arsiv_.yaz(klasor, ad, std::move(deger))));
}

void TopluIndirici::degisti()
{
    planiYaz();
    gozlemciler_.yayinla(ozet());
}

// May be called after any change: it does nothing without a plan that should run, while a worker
// is busy, or after bitir.
void TopluIndirici::calistir()
{
    if (plan_ && plan_->calismali() && !isci_.dolu() && !kapandi_)
        isci_.degistir(calisma(plan_));
}

// Being connected is not enough: the session may belong to another folder than the plan's.
Gorev<bool> TopluIndirici::oturumHazir(QString klasor)
{
    const auto oturum = co_await cozucu_.oturum(avukat);
    co_return (oturum.bagli && oturum.klasor == klasor);
}

// Holds its own share of the plan, which therefore lives on here after planiKur has replaced
// plan_. Each round checks the session, sits out a pause, does one job and applies its outcome.
Gorev<void> TopluIndirici::calisma(std::shared_ptr<IndirmePlani> plan)
{
    IndirmeIscisi isci(ortam_, *plan);
    SaatPortu& saat = ortam_.saat;
    while (plan->calismali()) {
        if (!co_await oturumHazir(plan->klasor)) {
            // The worker ends instead of waiting; kimlikDegisti leads to calistir again.
            plan->durum = Durum::oturumBekliyor;
            co_return degisti();
        }
        if (const auto bitis = plan->bekleBitisi(saat.simdiMs())) {
            // The session may be lost during a long pause, so the round starts over with its
            // check.
            co_await saat.uykudaDaBekle(*bitis - saat.simdiMs());
            continue;
        }
        // One stamp for choosing, doing and applying the job, even if the session changes in
        // between.
        const qint64 damga = arsiv_.oturumDamgasi();
        const auto is = plan->siradakiIs(damga);
        if (!is) {
            degisti();
            co_return bildir(u"Evraklar indirildi"_s, IndirmeOzeti::plandan(*plan).metin());
        }
        gozlemciler_.yayinla(ozet());
        const auto sonuc = co_await isci.yap(*is, damga);
        // The station may have logged in anew: this computer hears of it within seconds, and begins the work
        // again with its ids.
        if (sonuc.tur == IndirmePlani::Sonuc::Tur::hata)
            co_await saat.bekle(IndirmeKuyrugu::yeniGirisDuyulurMs);
        // Comes after the wait above, so that a new login can cancel this worker before the
        // failure counts against the plan.
        plan->uygula(sonuc, *is, saat.simdiMs(), damga);
        degisti();
        if (plan->durum == Durum::durdu)
            bildir(u"Evrak indirme durduruldu"_s,
                   ozet()->durmaNedeni() + u". Dosyalarım'da “Devam” ile sürdürebilirsiniz."_s);
        // A portal that only cannot be reached stays connected, and no new connection will wake the plan.
        if (plan->durum == Durum::oturumBekliyor && cozucu_.bagliMi(avukat)) {
            // The first request without an answer brings the kisaBeklemeMs wait, the second in the
            // count and later ones belirsizBeklemeMs.
            co_await saat.bekle(isci.yanitsiz() > 1 ? IndirmeKuyrugu::belirsizBeklemeMs
                                                    : IndirmeKuyrugu::kisaBeklemeMs);
        }
    }
}

void TopluIndirici::bildir(const QString& baslik, const QString& govde)
{
    // Sent in the background, so the worker does not wait for it; without a port there is no
    // message.
    if (bildirim_)
        kapsam_.baslat(bildirim_->bildir({u"toplu-indirme"_s, baslik, govde, Bilesen::uyapAvukat, {}, {}}));
}

} // namespace kovenar::hizmet
