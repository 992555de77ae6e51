// What the screens call when the user acts.
#include "Kovenar/Model/UygulamaModeli.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::arayuz {

// Picks the one action to offer for a component, or nothing. The relay is looked at first, because
// another computer being the active one is offered whatever state the relay's connection is in.
// After that only a broken or closed connection gets an action.
std::optional<BilesenEylemi> UygulamaModeli::bilesenEylemi(Bilesen bilesen) const
{
    using enum BilesenEylemi;
    if (bilesen == Bilesen::rele && *ozelDurum && (*ozelDurum)->tur == OzelDurum::Tur::baskaBilgisayardaEtkin)
        return etkinYap;
    const auto durum = bilesenDurumu(bilesen).durum;
    if (durum != BaglantiDurumu::kopuk && durum != BaglantiDurumu::kapali)
        return std::nullopt;
    // Without a card neither the signature nor the lawyer's connection can be helped by connecting
    // again, so both lead to the card, or to the shared signature when a shared client is set.
    // This has to come before the plain reconnect below.
    if (!kartTakili() && (bilesen == Bilesen::eimza || bilesen == Bilesen::uyapAvukat))
        return eimza->ortakIstemci ? ortakImza : kartTak;
    // The card is in, and its certificate has ended.
    if (bilesen == Bilesen::eimza)
        return std::nullopt;
    // The signature never gets this far: with the card out it returned above, and with the card in
    // it offers nothing.
    return durum == BaglantiDurumu::kopuk ? yenidenBaglan : baglan;
}

// Carries out what bilesenEylemi offered. Two of the actions only change the page, the others
// start a job.
void UygulamaModeli::bilesenEyleminiUygula(Bilesen bilesen, BilesenEylemi eylem)
{
    switch (eylem) {
    case BilesenEylemi::baglan:
    case BilesenEylemi::yenidenBaglan:
        bilesenYenidenBaglan(bilesen);
        break;
    case BilesenEylemi::kartTak:
        secilenSayfa.ata(Sayfa::eimza);
        break;
    case BilesenEylemi::ortakImza:
        secilenSayfa.ata(Sayfa::ortakImza);
        break;
    case BilesenEylemi::etkinYap:
        bilesenIsiCalistir(Bilesen::rele, servisler.buBilgisayariEtkinYap());
        break;
    }
}

// The order of the branches decides. Assistants only get their page, the lawyer's connection has
// its own service call, and the account, or a component waiting for one, opens the wizard at the
// sign-in. What is left goes to the general reconnect.
void UygulamaModeli::bilesenYenidenBaglan(Bilesen bilesen)
{
    // These stand on the account: without one there is nothing to connect.
    const bool girisBekler = !*hesap && (bilesen == Bilesen::rele || bilesen == Bilesen::esitleme);
    if (bilesen == Bilesen::asistanlar) {
        secilenSayfa.ata(Sayfa::asistanlar);
    } else if (bilesen == Bilesen::uyapAvukat) {
        uyapHatasi.ata(std::nullopt);
        bilesenIsiCalistir(bilesen, servisler.uyapBaglan());
    } else if (bilesen == Bilesen::hesap || girisBekler) {
        // Signing in answers the notice that the connection was removed. Other special states say
        // something else and must stay.
        if (*ozelDurum && (*ozelDurum)->tur == OzelDurum::Tur::baglantiKaldirildi)
            ozelDurum.ata(std::nullopt);
        sihirbaziGoster(SihirbazAdimi::giris);
    } else {
        bilesenIsiCalistir(bilesen, servisler.yenidenBaglan(bilesen));
    }
}

bool UygulamaModeli::uyapaBaglanilabilir() const
{
    return bilesenDurumu(Bilesen::uyapAvukat).durum != BaglantiDurumu::bagli &&
           !mesgulBilesenler->contains(Bilesen::uyapAvukat);
}

// Passes the PIN on for the open request, whose id tells the service which question is answered.
// The request stays open here, and with no request or an empty PIN nothing is sent or marked as
// being checked.
void UygulamaModeli::pinGonder(const QString& pin, bool hatirla)
{
    if (!*pinIstegi || pin.isEmpty())
        return;
    pinDogrulaniyor.ata(true);
    servisler.pinGir((*pinIstegi)->id, pin, hatirla);
}

void UygulamaModeli::pinIsteginiKapat(bool zamanAsimi)
{
    if (!*pinIstegi)
        return;
    // Copied first: the next line empties the optional that holds the id.
    const QUuid id = (*pinIstegi)->id;
    pinIstegi.ata(std::nullopt);
    servisler.pinIstegiKapat(id, zamanAsimi);
}

// Switching off shows in the model at once, then the service is told and the card read again.
// Switching on takes a new connection, during which remembering is proposed.
void UygulamaModeli::pinHatirlamaAyarla(bool hatirla)
{
    if (!hatirla) {
        EimzaBilgisi yeni = *eimza;
        yeni.pinHatirlaniyor = false;
        eimza.ata(yeni);
        kapsam_.baslat(pinHatirlamayiKapat());
        return;
    }
    uyapHatasi.ata(std::nullopt);
    // Kept for a job that is refused. If one is already running with the proposal on, a second
    // call puts back true and leaves that job's proposal alone; if it was off, it goes off again.
    const bool oneriyordu = *pinHatirlaOnerisi;
    pinHatirlaOnerisi.ata(true);
    // A dropped job proposes nothing; the one that runs keeps its own proposal.
    if (!bilesenIsiCalistir(Bilesen::uyapAvukat, pinHatirlayarakBaglan()))
        pinHatirlaOnerisi.ata(oneriyordu);
}

Gorev<void> UygulamaModeli::pinHatirlayarakBaglan()
{
    // Takes the proposal back however the job ends, also when connecting throws.
    const auto geriAl = qScopeGuard([this] { pinHatirlaOnerisi.ata(false); });
    co_await servisler.uyapBaglan();
    co_await kartiOku();
}

Gorev<void> UygulamaModeli::pinHatirlamayiKapat()
{
    co_await servisler.pinHatirlamaAyarla(false);
    co_await kartiOku();
}

// The result is the failure's text for the user, and nullopt means that the answer got through.
Gorev<std::optional<QString>> UygulamaModeli::mcpOnayiniYanitla(McpOnayIstegi istek, bool onay)
{
    return kapsam_.yurut(iptalsiz(onayiIlet(std::move(istek), onay)));
}

// The request is taken by value, so it lives in the coroutine while the service is awaited. A
// KovenarHatasi brings its own text, other standard exceptions get a general one.
Gorev<std::optional<QString>> UygulamaModeli::onayiIlet(McpOnayIstegi istek, bool onay)
{
    try {
        co_await servisler.mcpOnayYanitla(istek, onay);
    } catch (const KovenarHatasi& hata) {
        co_return hata.ileti;
    } catch (const std::exception&) {
        co_return u"Bağlantı kararı iletilemedi. İnternet bağlantınızı kontrol edin."_s;
    }
    co_return std::nullopt;
}

// A kind missing from the list gets a default entry, so callers need no check of their own.
AsistanDurumu UygulamaModeli::asistanDurumu(AsistanTuru tur) const
{
    const auto bulunan = std::ranges::find(*asistanlar, tur, &AsistanDurumu::tur);
    return bulunan == asistanlar->cend() ? AsistanDurumu{tur, false, std::nullopt} : *bulunan;
}

// One assistant's action runs at a time, and a call during it is ignored. calisanAsistan is the
// lock: set here, cleared in asistanEylemi. The old result goes first, so that it isn't taken for
// the new one.
void UygulamaModeli::asistanEylemiBaslat(AsistanTuru tur)
{
    if (*calisanAsistan)
        return;
    calisanAsistan.ata(tur);
    auto sonuclar = *asistanSonuclari;
    sonuclar.remove(tur);
    asistanSonuclari.ata(sonuclar);
    kapsam_.baslat(asistanEylemi(tur));
}

Gorev<void> UygulamaModeli::asistanEylemi(AsistanTuru tur)
{
    const AsistanEylemSonucu sonuc = co_await servisler.asistanEylemiCalistir(tur);
    // Read after the wait, not before it, so that changes made to the results meanwhile aren't
    // overwritten. The result is stored before the lock is cleared: whoever sees the action end
    // finds its result.
    auto sonuclar = *asistanSonuclari;
    sonuclar.insert(tur, sonuc);
    asistanSonuclari.ata(sonuclar);
    calisanAsistan.ata(std::nullopt);
    co_await asistanlariOku();
}

// The new settings hold in the model at once and are sent in the background. A failed save is
// reported, but nothing here puts the old settings back.
void UygulamaModeli::ayarlariKaydet(const UygulamaAyarlari& yeni)
{
    ayarlar.ata(yeni);
    kapsam_.baslat(ayarlariIlet(yeni));
}

// By value, since the caller's reference may be gone when the coroutine goes on after the wait.
Gorev<void> UygulamaModeli::ayarlariIlet(UygulamaAyarlari yeni)
{
    try {
        co_await servisler.ayarlariKaydet(yeni);
    } catch (...) {
        hatayiGoster();
    }
}

Gorev<void> UygulamaModeli::cikisYap()
{
    return kapsam_.yurut(iptalsiz(cikisYapIc()));
}

Gorev<void> UygulamaModeli::cikisYapIc()
{
    // Not afterwards: the next person may have signed in before the portals have answered.
    hesabiAyarla(std::nullopt);
    try {
        co_await servisler.cikisYap();
    } catch (...) {
        hatayiGoster();
    }
}

Gorev<void> UygulamaModeli::baslatmayiYenidenDene()
{
    return kapsam_.yurut(iptalsiz(servisler.baslatmayiYenidenDene()));
}

} // namespace kovenar::arayuz
