#pragma once

#include "Deneme/Dongu.h"
#include "Deneme/Portal/SahtePortal.h"
#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarUyap/UyapModulu.h"
#include "Testler/Ciftler/BellekDeposu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/PortalaBagliOturum.h"
#include "Testler/Ciftler/SahteImzaPortlari.h"

#include <QScopedValueRollback>
#include <QThreadPool>
#include <QTimer>

namespace kovenar::deneme {

// Signs a document without a card.
class SahteBelgeImza final : public uyap::BelgeImzaPortu
{
public:
    std::optional<KovenarHatasi> hata;
    std::optional<QString> sonPin;
    Sahip sonImzaci;
    // The user is asked for a certificate, and doesn't answer.
    bool sorar = false;
    bool soruyor = false;

    static QByteArray udf(const QByteArray& icerik, const QByteArray& imza)
    {
        return zipYaz({{u"content.xml"_s, icerik}, {u"sign.sgn"_s, imza}});
    }
    Gorev<QByteArray> imzala(QByteArray icerik, std::optional<KartPini> pin, Sahip imzaci, bool) override
    {
        // Recorded before any failure, so a test can see which PIN and signer came even when
        // signing is refused.
        sonPin = pin ? std::optional(pin->metin()) : std::nullopt;
        sonImzaci = imzaci;
        if (hata)
            throw KovenarHatasi(*hata);
        if (sorar) {
            // Nothing else holds this wait, so the signing stays open once it gets here; soruyor
            // tells a test that it has, and falls back to false when the coroutine's frame goes.
            const QScopedValueRollback soru(soruyor, true);
            co_await Bekleyis<void>();
        }
        co_return udf(icerik, "CMS");
    }
};

// The portal module with its page at the stand-in portal.
class PortalOrtami
{
public:
    PortalOrtami()
    {
        // Must be set before the module is made, since every session it opens is bound here before
        // its first use.
        web->hazirla = [this](SahteWebOturumu& o) { PortalaBagliOturum::bagla(o, http); };
        yenidenBaslat();
    }

    // Ends the module and makes another one over the same files.
    void yenidenBaslat()
    {
        // What it keeps is written beside the event loop.
        for (int i = 0; modul && i < 2; ++i) {
            // A finished job can have its follow-up in the event loop, and that can start another
            // job, so both are drained twice. There is nothing to drain on the first call, when no
            // module exists yet.
            QThreadPool::globalInstance()->waitForDone();
            dondur();
        }
        // Let go before the next one is made, so that the old and the new module don't work on the
        // same store side by side.
        modul.reset();
        uyap::UyapAvukatOrtami ortam{saat, web, eimza, pinKoruma, std::make_shared<Kesif>(), depo, depo};
        ortam.adres = uyap::UyapAdres(PortalAdresleri{portal.koken(), {}, {}, true});
        modul = std::make_shared<uyap::UyapModulu>(ortam, belgeImza, uetsImza,
                                                   PortalAdresleri{{}, uetsKoku, {}, true});
    }
    void baglan()
    {
        modul->avukat().tarifYukle(SahtePortalVerileri::tarif(), uyap::YerelIstek::Kapsam::tarayici);
        calistir(modul->avukat().eimzaIleGiris(elle(eimza->dogruPin)));
        // The portal has told whose session it is.
        dondur([this] { return modul->avukat().oturum().ad.has_value(); });
        // The login's own requests are dropped from the log, so a test finds only what it caused
        // itself.
        portal.gunlukSil();
    }
    SahteWebOturumu& sayfa() const { return *web->oturumlar.back(); }

    // Runs a task while the clock moves on, 100 times as fast as ours.
    template <class T>
    T calistir(Gorev<T> gorev)
    {
        // Each tick of 2 ms moves the module's clock by 200 ms: a wait of 30 s is over in about
        // 300 ms.
        QTimer akrep;
        QObject::connect(&akrep, &QTimer::timeout, [this] { saat.ilerlet(200); });
        akrep.start(2);
        return bekle(std::move(gorev), 20'000);
    }

    ElleSaat saat;
    SahtePortal portal{saat};
    HTTPIstemcisi http;
    const std::shared_ptr<SahteWebOturumFabrikasi> web = std::make_shared<SahteWebOturumFabrikasi>();
    const std::shared_ptr<SahteAdaletEimza> eimza = std::make_shared<SahteAdaletEimza>();
    const std::shared_ptr<SahtePinKoruma> pinKoruma = std::make_shared<SahtePinKoruma>();
    const std::shared_ptr<SahteBelgeImza> belgeImza = std::make_shared<SahteBelgeImza>();
    const std::shared_ptr<BellekDeposu> depo = std::make_shared<BellekDeposu>();
    inline static const QString uetsKoku = u"http://uets.ornek.invalid"_s;
    std::shared_ptr<uyap::UetsImzaPortu> uetsImza;
    // Declared after all that it is built from, so it is destroyed before them.
    std::shared_ptr<uyap::UyapModulu> modul;

private:
    struct Kesif final : uyap::UyapKesifPortu
    {
        Gorev<std::optional<uyap::KesifYaniti>> yokla(QUrl koken, qint64) override
        {
            // Every probe succeeds at the address it asked for, without touching the network.
            co_return uyap::KesifYaniti{200, koken};
        }
    };
};

} // namespace kovenar::deneme
