/*
 * Carries events to the interface and holds at most one open PIN request. pinIste() stores a
 * pending answer, publishes the prompt and waits; an answer, a refusal, the timer or a cancelled
 * caller ends it through bekleyeniAl(), which empties the slot before anyone is told.
 */
#include "Kovenar/Servisler/ArayuzKoprusu.h"

#include <QScopeGuard>

namespace kovenar::arayuz {

namespace {

// 120,000 ms is the two minutes that the timeout message names; change both together.
constexpr qint64 pinSuresiMs = 120'000;

} // namespace

ArayuzKoprusu::ArayuzKoprusu(SaatPortu& saat)
    : saat_(saat)
{}

Akis<UygulamaOlayi> ArayuzKoprusu::olayAkisi(const QList<UygulamaOlayi>& ilkOlaylar)
{
    AkisYazari<UygulamaOlayi> yazar;
    // Written before the stream joins the broadcast, so these come ahead of anything published
    // later.
    for (const auto& olay : ilkOlaylar)
        yazar.yaz(olay);
    return olaylar_.ekle(std::move(yazar));
}

Gorev<void> ArayuzKoprusu::bildir(Bildirim bildirim)
{
    yayinla(YerelBildirim{
        .baslik = bildirim.baslik,
        .govde = bildirim.govde,
        .bilesen = bildirim.bilesen,
        .yenidenBaglanEylemi = bildirim.eylem == BildirimEylemi::yenidenBaglan,
        .kimlik = bildirim.kimlik,
    });
    co_return;
}

Gorev<PinYaniti> ArayuzKoprusu::pinIste(QString gerekce, std::optional<QString> hata)
{
    // Must come before the slot is overwritten, or the earlier caller would be left waiting
    // without an answer.
    bekleyenPiniBitir({HataKodlari::pinIptal, u"PIN girilmedi; işlem yapılmadı."_s, 400});
    const PinIstegi istek{QUuid::createUuid(), gerekce, saat_.simdiMs() + pinSuresiMs, hata};
    const Bekleyis<PinYaniti> yanit;
    bekleyenPin_ = BekleyenPin{istek.id, yanit};
    sure_.degistir(sureDolunca(istek.id));
    yayinla(istek);
    // The prompt also goes when the caller has gone.
    const auto kapat = [this, id = istek.id] { pinIstegiKapat(id, true); };
    // Covers every way out of the coroutine. After a normal answer the id no longer matches, so
    // the call does nothing.
    const auto sonunda = qScopeGuard(kapat);
    co_return co_await yanit.iptalde(kapat);
}

Gorev<void> ArayuzKoprusu::sureDolunca(QUuid id)
{
    co_await saat_.uykudaDaBekle(pinSuresiMs);
    pinIstegiKapat(id, true);
}

std::optional<Bekleyis<PinYaniti>> ArayuzKoprusu::bekleyeniAl()
{
    // Emptying the slot first makes a second call return nothing, so an answer is settled once
    // even if the published event leads back here.
    const auto bekleyen = std::exchange(bekleyenPin_, std::nullopt);
    if (!bekleyen)
        return std::nullopt;
    sure_.iptal();
    yayinla(PinKapandi());
    return bekleyen->yanit;
}

void ArayuzKoprusu::pinYanitla(QUuid id, const QString& pin, bool hatirla)
{
    if (bekleyenPin_ && bekleyenPin_->id == id)
        bekleyeniAl()->coz(PinYaniti{pin, hatirla});
}

void ArayuzKoprusu::pinIstegiKapat(QUuid id, bool zamanAsimi)
{
    if (!bekleyenPin_ || bekleyenPin_->id != id)
        return;
    if (zamanAsimi)
        bekleyenPiniBitir(
            {HataKodlari::pinZamanAsimi, u"PIN 2 dakika içinde girilmedi; işlem yapılmadı."_s, 408});
    else
        bekleyenPiniBitir({HataKodlari::pinIptal, u"PIN girilmedi; işlem yapılmadı."_s, 400});
}

void ArayuzKoprusu::bekleyenPiniBitir(const KovenarHatasi& hata)
{
    if (const auto yanit = bekleyeniAl())
        yanit->hataVer(hata);
}

} // namespace kovenar::arayuz
