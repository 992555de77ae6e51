#pragma once

#include "Deneme/Uets/SahteUets.h"
#include "Deneme/Vatandas/SahteVatandasPortali.h"
#include "Testler/Ciftler/PortalOrtami.h"

namespace kovenar::deneme {

// The portal module with its pages at the stand-ins of UETS and of the citizen portal, without a browser.
class SiteOrtami
{
public:
    explicit SiteOrtami(std::shared_ptr<uyap::UetsImzaPortu> imza = nullptr)
        : imza_(std::move(imza))
    {
        web->hazirla = [this](SahteWebOturumu& o) {
            PortalaBagliOturum::bagla(o, http);
            o.yanitla = [this, &o, gonder = o.yanitla](uyap::SayfaIstegi istek) {
                return alanli(o, gonder(istek));
            };
            o.ac = [this, ac = o.ac](QUrl adres) { return yukle(ac(adres)); };
        };
        yenidenBaslat();
    }

    // Ends the module and makes another one over the same store.
    void yenidenBaslat()
    {
        modul.reset();
        modul = std::make_shared<uyap::UyapModulu>(
            uyap::UyapAvukatOrtami{saat, web, nullptr, pinKoruma, nullptr, depo, depo}, nullptr, imza_,
            PortalAdresleri{{}, uets.koken(), vatandas.koken()});
    }
    SahteWebOturumu& sayfa() const { return *web->oturumlar.back(); }

    // GET without a body, else POST.
    Gorev<uyap::UyapYaniti> iste(QString yol, std::optional<JSONDegeri> govde = {})
    {
        uyap::YerelIstek istek;
        istek.yontem = govde ? u"POST"_s : u"GET"_s;
        istek.yol = yol;
        istek.govde = govde;
        co_return (co_await modul->istek(istek)).value();
    }
    // The user logs in, in the window that is open, and the clock moves until that has had its effect.
    template <class Istemci>
    void penceredeGir(const SahteSite& site, const Istemci& istemci, const QString& kimlik)
    {
        const auto [ad, deger] = site.yeniOturum(kimlik);
        sayfa().cerezKutusu = {{ad, deger, sunucu, u"/"_s}, {u"kapi"_s, u"1"_s, u".kapi.example"_s, u"/"_s}};
        ilerlet([&] { return istemci.durum() != UyapOturumDurumu::baglaniyor; });
    }
    // Time passes only while no request or page is on its way.
    template <class F>
    bool ilerlet(F kosul, qint64 adimMs = 500)
    {
        return dondur(
            [&] {
                if (!kosul() && suren_ == 0)
                    saat.ilerlet(adimMs);
                anaDongude([] {});
                return kosul();
            },
            30'000);
    }

    ElleSaat saat;
    SahteUets uets{saat};
    SahteVatandasPortali vatandas;
    HTTPIstemcisi http;
    const std::shared_ptr<SahteWebOturumFabrikasi> web = std::make_shared<SahteWebOturumFabrikasi>();
    const std::shared_ptr<SahtePinKoruma> pinKoruma = std::make_shared<SahtePinKoruma>();
    const std::shared_ptr<BellekDeposu> depo = std::make_shared<BellekDeposu>();
    std::shared_ptr<uyap::UyapModulu> modul;

private:
    inline static const QString sunucu = u"127.0.0.1"_s;

    Gorev<void> yukle(Gorev<void> yukleme)
    {
        ++suren_;
        const auto bitince = qScopeGuard([this] { --suren_; });
        co_await std::move(yukleme);
    }

    Gorev<uyap::SayfaYaniti> alanli(SahteWebOturumu& oturum, Gorev<uyap::SayfaYaniti> istek)
    {
        ++suren_;
        const auto bitince = qScopeGuard([this] { --suren_; });
        const auto yanit = co_await std::move(istek);
        for (auto& cerez : oturum.cerezKutusu)
            cerez.alan = cerez.alan.isEmpty() ? sunucu : cerez.alan;
        co_return yanit;
    }

    const std::shared_ptr<uyap::UetsImzaPortu> imza_;
    int suren_ = 0;
};

} // namespace kovenar::deneme
