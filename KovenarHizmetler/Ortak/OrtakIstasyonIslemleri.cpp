/*
 * Runs the station role and keeps what depends on it in step: the sleep block, the firewall
 * reading and the entry at the server. The settings source says whether the station is open, and
 * roleUy carries that over after a start, an opening or a closing. Server writes pass one at a
 * time through a lock, and a counter lets a later switch overrule one that is still waiting.
 * Status answers come from the station and are widened with the firewall and sleep state.
 */
#include "KovenarHizmetler/Ortak/OrtakIstasyonIslemleri.h"

#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::hizmet {

using namespace imza;

namespace {

constexpr qint64 sonYanitSuresiMs = 3'000;

} // namespace

OrtakIstasyonIslemleri::OrtakIstasyonIslemleri(OrtakAyarKaynagi& kaynak, Ortam o)
    : kaynak_(kaynak)
    , saat_(o.baglantilar.saat)
    , uygulamaYolu_(o.uygulamaYolu)
    , duvarDenetle_(o.duvarDenetle)
    , istasyon_(kaynak, o.icCagri, o.kayit, o.baglantilar)
    , kapi_(o.kapiYap ? o.kapiYap(istasyon_, kaynak) : nullptr)
    , uyku_(o.uyku)
{
    // Set here because the gate is made from the finished station. Without a maker the pointer is
    // null and dinliyor() is false.
    istasyon_.kapiAyarla(kapi_.get());
}

void OrtakIstasyonIslemleri::baslat()
{
    try {
        istasyon_.istasyonuSurdur();
    } catch (const KovenarHatasi&) {
        // Its status says that it does not listen.
    }
    roleUy();
}

void OrtakIstasyonIslemleri::durdur()
{
    istasyon_.istasyonuDurdur();
    // Told directly and not through roleUy, since the settings still say that the station is open.
    uyku_.istasyonAcikAyarla(false);
}

Gorev<void> OrtakIstasyonIslemleri::sonYanitlariBekle()
{
    // Cut off after 3 seconds, so a slow answer cannot hold up the shutdown.
    co_await sinirla(kapsam_, saat_, istasyon_.yanitlariBekle(), sonYanitSuresiMs);
}

void OrtakIstasyonIslemleri::roleUy()
{
    uyku_.istasyonAcikAyarla(kaynak_.ayar().istasyonMu());
    guvenlikDuvariniYenile(true);
}

Gorev<JSONDegeri> OrtakIstasyonIslemleri::ac(JSONDegeri govde)
{
    if (!kaynak_.kullanilabilir())
        throw OrtakAyarKaynagi::saklamaHatasi();
    const auto acildi = [this] {
        roleUy();
        bulutKaydiniYenile();
    };
    try {
        JSONDegeri yanit = co_await istasyon_.istasyonAc(std::move(govde));
        acildi();
        co_return durumZenginlestir(std::move(yanit));
    } catch (const KovenarHatasi&) {
        // A station whose port is taken is open all the same.
        acildi();
        throw;
    }
}

JSONDegeri OrtakIstasyonIslemleri::kapat(bool cihazlariSil)
{
    // A bulutAyarla that is still waiting for the server sees the changed number and drops its
    // switch-on, so it cannot bring the cloud back after the closing.
    ++bulutIstegiNo_;
    // An entry that is still being made must go too.
    if (const auto istasyon = kaynak_.ayar().istasyon; istasyon && (buluttaMi() || bulutSirasi_.mesgul()))
        kapsam_.baslat(sessizceYaz(*istasyon, false));
    // Runs after istasyonKapat, also when that throws, so the role follows the settings as they
    // are then.
    const auto sonunda = qScopeGuard([this] { roleUy(); });
    return istasyon_.istasyonKapat(cihazlariSil);
}

// --- Through the maker's server

qint64 OrtakIstasyonIslemleri::port() const
{
    // A closed station still gives its stored port; the default serves only where no station is
    // stored.
    const auto istasyon = kaynak_.ayar().istasyon;
    return istasyon ? istasyon->port : ortakVarsayilanPort;
}

bool OrtakIstasyonIslemleri::buluttaMi() const
{
    const OrtakAyar ayar = kaynak_.ayar();
    return ayar.istasyonMu() && ayar.istasyon->bulut == true;
}

// The server learns of the station before it takes relayed calls, and of the end after it has stopped.
Gorev<JSONDegeri> OrtakIstasyonIslemleri::bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay)
{
    const OrtakAyar ayar = kaynak_.ayar();
    if (!ayar.istasyonMu())
        throw OrtakHatalari::acilmamis();
    // Only a switch takes a new number; a call that changes just uzakOnay leaves a waiting switch
    // valid. Example: an "on" takes 1 and waits, an "off" makes it 2. When the "on" resumes, 1 is
    // not 2, so its acik is dropped while its uzakOnay still goes through.
    const qint64 no = acik ? ++bulutIstegiNo_ : bulutIstegiNo_;
    if (acik == true) {
        if (!bulutKaydedici_)
            throw KovenarHatasi(u"ORTAK_BULUT_YOK"_s,
                                u"Bulut erişimi için Kovenar hesabınızla giriş yapın."_s, 409);
        co_await kapsam_.yurut(iptalsiz(sunucuyaYaz(*ayar.istasyon, true)));
        // A later switch holds.
        if (no != bulutIstegiNo_)
            acik.reset();
    }
    const auto sonunda = qScopeGuard([&] {
        if (acik == false)
            kapsam_.baslat(sessizceYaz(*ayar.istasyon, false));
    });
    co_return durumZenginlestir(istasyon_.bulutAyarla(acik, uzakOnay));
}

void OrtakIstasyonIslemleri::bulutKaydiniYenile()
{
    if (buluttaMi())
        kapsam_.baslat(sessizceYaz(*kaynak_.ayar().istasyon, true));
}

Gorev<void> OrtakIstasyonIslemleri::sunucuyaYaz(OrtakIstasyonAyari istasyon, bool acik)
{
    // The lock is held until the server call has ended. The recorder is looked up after the wait,
    // so the one set by then is used, or none.
    const auto sira = co_await bulutSirasi_.al();
    if (bulutKaydedici_)
        co_await bulutKaydedici_(istasyon.id, istasyon.ad, acik);
}

// Takes the settings by value: it runs on after its starter has returned, when the stored ones may
// have changed.
Gorev<void> OrtakIstasyonIslemleri::sessizceYaz(OrtakIstasyonAyari istasyon, bool acik)
{
    try {
        co_await sunucuyaYaz(std::move(istasyon), acik);
    } catch (const KovenarHatasi&) {
        // The station's own setting decides what it takes.
    }
}

Gorev<YerelYanit> OrtakIstasyonIslemleri::bulutIstegiIsle(QString yol, std::optional<JSONDegeri> govde)
{
    if (!buluttaMi()) {
        const auto hata = OrtakHatalari::bulutYok();
        co_return YerelYanit::hata(hata.httpDurum, hata.kod, hata.ileti);
    }
    // Either way it may be a document of many megabytes.
    QByteArray veri = co_await arkaPlanda([govde] { return govde ? govde->veri() : QByteArray(); });
    const auto yanit = co_await istasyon_.bulutIstegi(std::move(yol), std::move(veri));
    co_return co_await arkaPlanda([yanit] { return YerelYanit{yanit.durum, yanit.govde.jsonDegeri()}; });
}

// --- The status

JSONDegeri OrtakIstasyonIslemleri::durumZenginlestir(JSONDegeri durum)
{
    if (!durum[u"istasyon"].nesneDegeri())
        return durum;
    // Only starts a check; this answer carries the last reading, and a new one shows in a later
    // status.
    guvenlikDuvariniYenile(false);
    const JSONDegeri::Nesne uyku{{u"etkin"_s, uyku_.uyanikTut()}, {u"tutuluyor"_s, uyku_.tutuluyor()}};
    durum.ayarla(u"istasyon"_s, durum[u"istasyon"].birlestir(
                                    {{u"guvenlikDuvari"_s, duvar_.json(uygulamaYolu_)}, {u"uyku"_s, uyku}}));
    return durum;
}

void OrtakIstasyonIslemleri::guvenlikDuvariniYenile(bool zorla)
{
    // A reading made at 10'000 is fresh up to 69'999 and stale from 70'000. zorla overrides the
    // age, but a check that is already running is left to finish.
    const bool taze = duvarZamani_ && saat_.simdiMs() - *duvarZamani_ < 60'000;
    if (kaynak_.ayar().istasyonMu() && !duvarDenetimi_.dolu() && (zorla || !taze))
        duvarDenetimi_.degistir(duvariOku());
}

Gorev<void> OrtakIstasyonIslemleri::duvariOku()
{
    duvar_ = co_await duvarDenetle_(uygulamaYolu_);
    duvarZamani_ = saat_.simdiMs();
}

Gorev<MacGuvenlikDuvariDurumu> OrtakIstasyonIslemleri::guvenlikDuvariDenetle()
{
    // Unlike the refresh behind the status, this waits for a new reading, which also restarts the
    // 60 seconds.
    co_await duvariOku();
    co_return duvar_;
}

} // namespace kovenar::hizmet
