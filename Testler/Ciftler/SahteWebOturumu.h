/*
 * Stands in for browser page sessions and for the factory that opens them. Requests and page loads
 * are noted and then handed to hooks that a test replaces; cookies, visibility and the current
 * address are plain fields it can read or set. Closing goes through one private method, which ends
 * waiting requests and then the event stream, whether the program or the user closed the window.
 * The factory keeps every session it made, so a test can still reach it.
 */
#pragma once

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"

#include <functional>

namespace kovenar::deneme {

// A page session without a browser: the test says what the portal answers, and looks at what it was asked.
class SahteWebOturumu final : public uyap::WebOturumuPortu
{
public:
    using Yanitlayici = std::function<Gorev<uyap::SayfaYaniti>(uyap::SayfaIstegi)>;
    using Acici = std::function<Gorev<void>(QUrl)>;

    explicit SahteWebOturumu(uyap::WebOturumuTuru turu = uyap::WebOturumuTuru::uyapAvukat)
        : tur(turu)
    {}

    // Both may throw SayfaHatasi, and may wait.
    Yanitlayici yanitla = [](uyap::SayfaIstegi istek) -> Gorev<uyap::SayfaYaniti> {
        co_return uyap::SayfaYaniti{404, istek.url, {}, {}};
    };
    Acici ac = [](QUrl) -> Gorev<void> { co_return; };

    const uyap::WebOturumuTuru tur;
    std::vector<uyap::SayfaIstegi> istekler;
    std::vector<QUrl> acilanlar;
    std::vector<uyap::WebCerezi> cerezKutusu;
    std::optional<QUrl> adres;
    // Where every page that is opened leads to.
    std::optional<QUrl> yonlendirilen;
    bool gorunur = false;
    uyap::PencereIsi isi = uyap::PencereIsi::yok;
    bool gizleKapatinca = false;
    bool kapali = false;

    void olay(uyap::SayfaOlayi deger) { olaylar_.yaz(std::move(deger)); }
    // The user closes the window.
    void kullaniciKapatti()
    {
        // With gizleKapatinca set, closing only hides the window: the session stays usable and no
        // closing event is sent.
        if (!gizleKapatinca)
            kapan(true);
        gorunur = false;
    }

    Gorev<uyap::SayfaYaniti> istekYap(uyap::SayfaIstegi istek) override
    {
        if (kapali)
            throw uyap::SayfaHatasi::kapandi();
        // Noted before the hook runs, so a request that fails or never ends is still seen.
        istekler.push_back(istek);
        const Bekleyis<void> kapanis;
        // The list and this request share one wait, which kapan resolves. The answer races against
        // it, so a request whose hook never answers still ends with the closed error; index 1
        // means that closing won.
        surenler_.push_back(kapanis);
        auto ilk = co_await ilkBiten(yanitla(std::move(istek)), yanitiBekle(kapanis));
        if (ilk.index() == 1)
            throw uyap::SayfaHatasi::kapandi();
        co_return std::get<0>(std::move(ilk));
    }
    Gorev<void> adresAc(QUrl hedef, qint64) override
    {
        if (kapali)
            throw uyap::SayfaHatasi::kapandi();
        acilanlar.push_back(hedef);
        // If the hook throws, the old address stays and no loaded event is sent, though the
        // attempt is already in acilanlar.
        co_await ac(hedef);
        adres = yonlendirilen.value_or(hedef);
        olay(uyap::SayfaYuklendi{*adres});
    }
    std::optional<QUrl> gecerliAdres() const override { return kapali ? std::nullopt : adres; }
    Gorev<std::vector<uyap::WebCerezi>> cerezler() override { co_return cerezKutusu; }
    Gorev<void> cerezleriYaz(std::vector<uyap::WebCerezi> yeniler) override
    {
        // Added to what is there; cookies of the same name are not replaced.
        cerezKutusu.insert(cerezKutusu.end(), yeniler.begin(), yeniler.end());
        co_return;
    }
    // A closed window can't be brought back.
    void goster() override { gorunur = !kapali; }
    void gizle() override { gorunur = false; }
    bool gosteriliyor() const override { return gorunur; }
    uyap::PencereIsi pencereIsi() const override { return isi; }
    void gizleKapatincaAyarla(bool gizle) override { gizleKapatinca = gizle; }
    void kapat() override { kapan(false); }
    Akis<uyap::SayfaOlayi> olaylar() override { return olaylar_.akis(); }

private:
    void kapan(bool kendiliginden)
    {
        // Only the first close has an effect, so waits are resolved and the stream ended once.
        if (std::exchange(kapali, true))
            return;
        gorunur = false;
        for (const auto& suren : surenler_)
            suren.coz();
        // Must come before the stream ends, or listeners would miss it. A close by the program
        // sends no such event.
        if (kendiliginden)
            olay(uyap::SayfaKapandi());
        olaylar_.bitir();
    }

    AkisYazari<uyap::SayfaOlayi> olaylar_{1000};
    std::vector<Bekleyis<void>> surenler_;
};

class SahteWebOturumFabrikasi final : public uyap::WebOturumuFabrikasi
{
public:
    // Called with every new session before its first use.
    std::function<void(SahteWebOturumu&)> hazirla = [](auto&) {};
    // Opening fails with this.
    std::optional<uyap::SayfaHatasi> hata;
    std::vector<std::shared_ptr<SahteWebOturumu>> oturumlar;

    Gorev<std::shared_ptr<uyap::WebOturumuPortu>> oturumAc(uyap::WebOturumuTuru tur, bool goster) override
    {
        // The error stays set, so each opening fails until a test clears it; no session is made or
        // kept.
        if (hata)
            throw uyap::SayfaHatasi(*hata);
        auto oturum = std::make_shared<SahteWebOturumu>(tur);
        oturum->gorunur = goster;
        // Runs before the session joins the list, so oturumlar.back() is not yet this one inside
        // the hook.
        hazirla(*oturum);
        oturumlar.push_back(oturum);
        co_return oturum;
    }
};

} // namespace kovenar::deneme
