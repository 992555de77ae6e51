/*
 * Turns calls of the services into events of one shared broadcast and waits for what the interface
 * answers. Each call publishes its event and races the answer against the clock. bekleyen_ holds
 * the open PIN request, and bitir alone empties it, so an answer, a cancel, a newer request or the
 * time limit can settle a request only once.
 */
#include "Kovenar/Kok/ArayuzKoprusu.h"

#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::arayuz {

namespace {

constexpr qint64 pinSuresi = 120'000;
constexpr qint64 bildirimSuresi = 30'000;

KovenarHatasi pinIptal()
{
    return {HataKodlari::pinIptal, u"PIN girilmedi; işlem yapılmadı."_s, 400};
}

KovenarHatasi pinZamanAsimi()
{
    return {HataKodlari::pinZamanAsimi, u"PIN 2 dakika içinde girilmedi; işlem yapılmadı."_s, 408};
}

} // namespace

Akis<UygulamaOlayi> ArayuzKoprusu::olayAkisi(const QList<UygulamaOlayi>& ilkOlaylar)
{
    // The first events are written before the writer joins the broadcast, so they come ahead of
    // whatever is published later.
    const AkisYazari<UygulamaOlayi> yazar;
    for (const auto& olay : ilkOlaylar)
        yazar.yaz(olay);
    return yayin_.ekle(yazar);
}

Gorev<void> ArayuzKoprusu::bildir(Bildirim b)
{
    // Shared with the event, so that a listener can still hold it after the 30 seconds are over
    // and this task has ended.
    const auto yanit = std::make_shared<const Bekleyis<void>>();
    yayinla(YerelBildirim{.baslik = b.baslik,
                          .govde = b.govde,
                          .bilesen = b.bilesen,
                          .yenidenBaglanEylemi = b.eylem == BildirimEylemi::yenidenBaglan,
                          .kimlik = b.kimlik,
                          .kopus = b.kopus,
                          .yanit = yanit});
    // There may be nobody who listens. That is no error for the log.
    if ((co_await ilkBiten(yanitiBekle(*yanit), saat_.bekle(bildirimSuresi))).index() == 1)
        throw IptalEdildi();
}

Gorev<PinYaniti> ArayuzKoprusu::pinIste(QString gerekce, std::optional<QString> hata)
{
    // Must come before bekleyen_ is overwritten, or the older caller would wait until its time
    // limit. It gets pinIptal.
    if (bekleyen_)
        pinIstegiKapat(bekleyen_->id, false);
    const auto id = QUuid::createUuid();
    const Bekleyis<PinYaniti> yanit;
    bekleyen_ = {id, yanit};
    // Closes the question on every way out, also when the caller has gone.
    struct Kapatan
    {
        ArayuzKoprusu& kopru;
        QUuid id;
        // After an answer the request is no longer open, so this finds no match and does nothing.
        // A newer request has another id and stays untouched too.
        ~Kapatan() { kopru.pinIstegiKapat(id, true); }
    } const kapatan{*this, id};
    yayinla(PinIstegi{id, gerekce, saat_.simdiMs() + pinSuresi, hata});

    auto ilk = co_await ilkBiten(yanitiBekle(yanit), saat_.uykudaDaBekle(pinSuresi));
    if (ilk.index() == 1)
        throw pinZamanAsimi();
    co_return std::get<0>(std::move(ilk));
}

void ArayuzKoprusu::bitir(const QUuid& id, const std::function<void(const Bekleyis<PinYaniti>&)>& yanitla)
{
    // Late and repeated answers end here.
    if (!bekleyen_ || bekleyen_->id != id)
        return;
    // Emptied before anybody is told, so that code which reacts to the event or the answer can
    // already begin a new request.
    const auto yanit = std::exchange(bekleyen_, std::nullopt)->yanit;
    yayinla(PinKapandi{});
    yanitla(yanit);
}

void ArayuzKoprusu::pinGir(const QUuid& id, const QString& pin, bool hatirla)
{
    bitir(id, [&](const auto& yanit) { yanit.coz(PinYaniti{pin, hatirla}); });
}

void ArayuzKoprusu::pinIstegiKapat(const QUuid& id, bool zamanAsimi)
{
    bitir(id, [&](const auto& yanit) { yanit.hataVer(zamanAsimi ? pinZamanAsimi() : pinIptal()); });
}

} // namespace kovenar::arayuz
