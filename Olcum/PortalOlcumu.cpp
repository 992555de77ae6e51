// What the lawyer wants of the portal while the background downloads, beside the same without it.
#include "Bekle.h"
#include "Penceresiz.h"
#include "YavasHat.h"

#include "Deneme/Portal/SahtePortal.h"
#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarUyap/UyapModulu.h"
#include "KovenarUyap/WebOturumu/WebKitOturumFabrikasi.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <benchmark/benchmark.h>

using namespace kovenar;
using namespace kovenar::olcum;
using uyap::UyapJSON;

namespace {

// At this rate the scan of 20,000,000 bytes needs about 20 s, so it is still on its way when the
// lawyer's requests are timed beside it.
constexpr qint64 saniyedeBayt = 1'000'000;
constexpr qsizetype taramaBoyu = 20'000'000;
constexpr double enCokFarkMs = 3'000;

// Reports success for whatever origin it is asked about and hands that origin back, so no real
// network is probed.
class Kesif final : public uyap::UyapKesifPortu
{
    Gorev<std::optional<uyap::KesifYaniti>> yokla(QUrl koken, qint64) override
    {
        co_return uyap::KesifYaniti{200, koken};
    }
};

// Stands in for the signing card at both ports: it is ready at once, signs in with fixed values
// and returns a document's content unchanged as its signature.
class Eimza final : public uyap::AdaletEimzaPortu, public uyap::BelgeImzaPortu
{
    Gorev<uyap::AdaletEimzaOnKontrol> onKontrol() override { co_return uyap::AdaletEimzaOnKontrol::hazir; }
    Gorev<uyap::AdaletGirisImzasi> girisImzala(KartPini, QString, QString) override
    {
        co_return uyap::AdaletGirisImzasi{u"imza"_s, u"1"_s, u"10000000146"_s};
    }
    Gorev<QByteArray> imzala(QByteArray icerik, std::optional<KartPini>, Sahip, bool) override
    {
        co_return icerik;
    }
};

QByteArray imzali(qsizetype boy)
{
    // Random bytes hardly compress, so the archive stays about `boy` bytes long and really
    // occupies the line for that size.
    return zipYaz({{u"content.xml"_s, "<x/>"}, {u"sign.sgn"_s, rastgeleBaytlar(boy)}});
}

// The portal module in a browser page, at the stand-in portal behind a line of 1 MB/s.
struct Buro
{
    // The portal gets its document before the sign-in, and the constructor returns after the
    // sign-in has ended, so the measurements start with an open session.
    Buro()
    {
        portal.kalem.denetimsiz = true;
        portal.kalem.alinanlar.append({u"DENEME-990001"_s,
                                       u"2025/77"_s,
                                       {{u"dosyaId"_s, u"820114"_s}, {u"turKodu"_s, u"101"_s}},
                                       {{u"tarama.udf"_s, imzali(taramaBoyu)}}});
        modul.avukat().tarifYukle(deneme::SahtePortalVerileri::tarif(), uyap::YerelIstek::Kapsam::tarayici);
        bekle(modul.avukat().eimzaIleGiris(KartPini::elle(u"123456"_s)));
    }
    ~Buro()
    {
        // The module is stopped while the line, the portal and the clock it uses still exist. The
        // lambda captures nothing and takes the module as a parameter, because a coroutine does
        // not keep its closure alive.
        bekle([](uyap::UyapModulu& m) -> Gorev<int> {
            co_await m.durdur();
            // The engine's objects go with the next turn of the event loop.
            co_await SistemSaati().bekle(1);
            co_return 0;
        }(modul));
    }

    // Called from the initialiser of `modul`, when the object is still being built. It may
    // therefore use just the members declared before that one: the folder, the clock, the line and
    // the windows.
    uyap::UyapAvukatOrtami ortam()
    {
        uyap::UyapAvukatOrtami o{saat,
                                 std::make_shared<uyap::WebKitOturumFabrikasi>(pencereler),
                                 std::make_shared<Eimza>(),
                                 nullptr,
                                 std::make_shared<Kesif>(),
                                 std::make_shared<DosyaDeposu>(klasor.path())};
        o.adres = uyap::UyapAdres(PortalAdresleri{u"http://127.0.0.1:%1"_s.arg(hat.port()), {}, {}, true});
        return o;
    }
    Gorev<std::optional<uyap::UyapYaniti>> iste(const QString& yol, UyapJSON govde, bool arkaPlan = false)
    {
        return modul.istek(uyap::YerelIstek({.yontem = u"POST"_s, .yol = yol, .arkaPlan = arkaPlan}, govde,
                                            [] { return false; }));
    }
    Gorev<std::optional<uyap::UyapYaniti>> belge(const QString& no, const QString& bicim = {})
    {
        // A format marks the request as the background's scan; without one it is the lawyer's own
        // request for a document.
        const bool tarama = !bicim.isEmpty();
        return iste(u"/uyap/document"_s,
                    UyapJSON::Nesne{{u"evrakId"_s, no}, {u"dosyaId"_s, u"820114"_s}, {u"format"_s, bicim}},
                    tarama);
    }
    // The clock starts when the waiting starts. For a task that is already running, such as the
    // scan, the result is therefore the time that was left and not its whole length.
    double sure(benchmark::State& durum, Gorev<std::optional<uyap::UyapYaniti>> istek)
    {
        QElapsedTimer sayac;
        sayac.start();
        const auto yanit = bekle(std::move(istek));
        if (!yanit || yanit->govde[u"ok"] != UyapJSON(true))
            durum.SkipWithError("the portal has refused");
        return double(sayac.nsecsElapsed()) / 1e6;
    }
    double belgeSuresi(benchmark::State& durum) { return sure(durum, belge(u"820201"_s)); }
    double gonderimSuresi(benchmark::State& durum)
    {
        // The archive is made and encoded before sure() is entered, so its making is not timed.
        // Base64 turns each 3 bytes into 4 characters, so 50,000 bytes travel as about 67,000.
        return sure(durum,
                    iste(u"/uyap/evrak/gonder"_s, UyapJSON::Nesne{{u"onay"_s, true},
                                                                  {u"dosyaId"_s, 820114},
                                                                  {u"turKodu"_s, u"101"_s},
                                                                  {u"udfB64"_s, base64Yaz(imzali(50'000))}}));
    }

    // The order matters at both ends: each member may use those above it, and destruction runs
    // from the bottom up, so the tasks and the module go before the line, the portal and the
    // folder.
    const QTemporaryDir klasor;
    SistemSaati saat;
    deneme::SahtePortal portal{saat};
    YavasHat hat{portal.port(), saniyedeBayt};
    const std::shared_ptr<Penceresiz> pencereler = std::make_shared<Penceresiz>();
    uyap::UyapModulu modul{ortam(), std::make_shared<Eimza>()};
    GorevKapsami kapsam;
};

void taramaInerken(benchmark::State& durum)
{
    Buro buro;
    // The result is dropped: what the first request alone costs should not raise the figure
    // measured without the scan.
    buro.belgeSuresi(durum);
    for (auto _ : durum) {
        const double belge = buro.belgeSuresi(durum), gonderim = buro.gonderimSuresi(durum);
        auto tarama = buro.kapsam.yurut(buro.belge(u"990001"_s, u"udf"_s));
        // Gives the scan a second's start. By then about 1 of its 20 MB can have passed, and the
        // rest still competes with what follows.
        bekle([](SaatPortu& s) -> Gorev<int> {
            co_await s.bekle(1'000);
            co_return 0;
        }(buro.saat));
        // The difference is what the scan costs the lawyer: 80 ms alone and 230 ms beside it give
        // 150.
        const double belgeFarki = buro.belgeSuresi(durum) - belge;
        const double gonderimFarki = buro.gonderimSuresi(durum) - gonderim;
        durum.counters["belge_ms"] = belge;
        durum.counters["belge_fark_ms"] = belgeFarki;
        durum.counters["gonderim_ms"] = gonderim;
        durum.counters["gonderim_fark_ms"] = gonderimFarki;
        // Waiting for the scan here also checks its answer, and leaves no download running when
        // the round ends.
        durum.counters["tarama_ms"] = buro.sure(durum, std::move(tarama));
        if (std::max(belgeFarki, gonderimFarki) > enCokFarkMs)
            durum.SkipWithError("the lawyer waits more than 3 s for the background's scan");
    }
}
BENCHMARK(taramaInerken)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

} // namespace
