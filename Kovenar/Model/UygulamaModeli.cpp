/*
 * Holds the interface's state in observed fields and keeps it current from two streams of the
 * services, component states and events, and from the jobs run for components. baslat reads the
 * first state and starts both loops in kapsam_; durumlariIsle and the isle overloads then write
 * the fields. A write reaches the field's own listeners directly, while a timer gathers writes
 * into one degisti. A change of person passes through hesap's listener, which clears what belonged
 * to the former one.
 */
#include "Kovenar/Model/UygulamaModeli.h"

#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/Hesap/HesapKayitlari.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

const QString pinBildirimi = u"pin"_s;
const QString onayBildirimi = u"mcp-onay"_s;

} // namespace

UygulamaModeli::UygulamaModeli(UygulamaServisleri& uygulamaServisleri, KullaniciTercihleri& tercihler,
                               BildirimGosterici& gosterici, SaatPortu& saat)
    : servisler(uygulamaServisleri)
    , bildirimGosterici(gosterici)
    , tercihler_(tercihler)
    , saat_(saat)
{
    // Loaded before the subscriptions below, so this first value does not count as a change.
    atlananAdimlar.ata(tercihler.atlananAdimlar());
    gosterici.tiklandi = [this](std::optional<Bilesen> bilesen) { bilesenSayfasiniAc(bilesen); };
    gosterici.yenidenBaglanIstendi = [this](Bilesen bilesen) {
        if (!sayfacikAcik())
            bilesenYenidenBaglan(bilesen);
    };
    abonelikler_.push_back(hesap.dinle([this] { kisiyiIzle(); }));
    abonelikler_.push_back(bilesenler.dinle([this] { tamamlananAdimlariUnut(); }));
    // A timer waits for what is under way: one change often brings the next.
    haber_.setSingleShot(true);
    // The interval stays at QTimer's default of 0, so it fires as soon as the event loop is
    // reached again.
    connect(&haber_, &QTimer::timeout, this, &UygulamaModeli::degisti);
    // Ten writes in a row start the timer once. A write made while degisti is handled starts it
    // anew, as a single-shot timer is no longer active by then.
    const auto haberVer = [this] {
        if (!haber_.isActive())
            haber_.start();
    };
    const auto izle = [this, haberVer](auto&... alanlar) {
        (abonelikler_.push_back(alanlar.dinle(haberVer)), ...);
    };
    // Listening to the field covers whichever way the question ends, also its removal when the
    // person changes.
    abonelikler_.push_back(mcpOnayi.dinle([this] {
        if (!*mcpOnayi)
            bildirimGosterici.geriCek(onayBildirimi);
    }));
    // A new field has to be added here, or its changes do not lead to degisti.
    izle(secilenSayfa, istenenTaslak, bilesenler, hesap, ozelDurum, sunucuHatasi, hataIletisi,
         sihirbazGorunur, sihirbazAdimi, atlananAdimlar, pinIstegi, mcpOnayi, pinHatirlaOnerisi,
         pinDogrulaniyor, uyap, uyapHatasi, eimza, asistanlar, asistanSonuclari, calisanAsistan,
         mesgulBilesenler, ayarlar);
}

Gorev<void> UygulamaModeli::baslat()
{
    // Set before the first wait, so a second call returns even while the first is still reading.
    if (std::exchange(basladi_, true))
        co_return;
    bildirimGosterici.kur();
    const BaslangicDurumu ilk = co_await servisler.baslangicDurumu();
    // Comes before the account, because bilesenDurumu below reads this map.
    bilesenler.ata(ilk.bilesenler);
    if (ilk.hesap) {
        hesabiAyarla(ilk.hesap);
    } else if (bilesenDurumu(Bilesen::hesap).durum == BaglantiDurumu::baglaniyor) {
        // Not through hesabiAyarla, which would mark the remembered account as confirmed.
        hesap.ata(tercihler_.sonHesap());
        hesapDogrulanmadi_ = true;
    }
    ozelDurum.ata(ilk.ozelDurum);
    sihirbazGorunur.ata(!tercihler_.acikMi(TercihAnahtari::sihirbazTamamlandi));
    // Both loops start before the reads below, which may wait, so that changes are handled
    // meanwhile. Until the last read is done, ayarlar is empty.
    kapsam_.baslat(durumlariIzle());
    kapsam_.baslat(olaylariIzle());
    co_await uyapiOku();
    co_await kartiOku();
    co_await asistanlariOku();
    ayarlar.ata(co_await servisler.ayarlariOku());
}

Gorev<void> UygulamaModeli::durumlariIzle()
{
    auto akis = servisler.durumlar();
    while (const auto yeni = co_await akis.sonraki())
        durumlariIsle(*yeni);
}

void UygulamaModeli::durumlariIsle(const BilesenHaritasi& yeni)
{
    // Kept before the overwrite, as degistiMi compares the two maps.
    const BilesenHaritasi eski = *bilesenler;
    bilesenler.ata(yeni);
    dogrulanmamisHesabiDenetle();
    // value() gives a default state for an absent key, so presence is compared as well: a
    // component that appears with just that state still counts as changed.
    const auto degistiMi = [&](Bilesen b) {
        return eski.contains(b) != yeni.contains(b) || eski.value(b) != yeni.value(b);
    };
    for (auto b = yeni.cbegin(); b != yeni.cend(); ++b) {
        const auto koptu = BildirimMetinleri::baglantiKoptu(b.key());
        if (koptu && b->durum == BaglantiDurumu::bagli && degistiMi(b.key()))
            bildirimGosterici.geriCek(koptu->kimlik);
    }
    // She may have logged in in the portal's own window.
    if (degistiMi(Bilesen::uyapAvukat) && yeni.value(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli)
        uyapHatasi.ata(std::nullopt);
    // Beside the next state: the card may be busy for minutes, and by then a page would show a former
    // session.
    if (degistiMi(Bilesen::eimza))
        kartOkumasi_.degistir(kartiOku());
    if (degistiMi(Bilesen::uyapAvukat))
        uyapOkumasi_.degistir(uyapiOku());
    if (degistiMi(Bilesen::asistanlar))
        asistanOkumasi_.degistir(asistanlariOku());
}

Gorev<void> UygulamaModeli::olaylariIzle()
{
    auto akis = servisler.olaylar();
    // The event's type picks the overload, so a new kind of event needs an isle of its own.
    while (const auto olay = co_await akis.sonraki())
        std::visit([this](const auto& o) { isle(o); }, *olay);
}

void UygulamaModeli::isle(const OzelDurumDegisti& olay)
{
    ozelDurum.ata(olay.ozelDurum);
    if (olay.ozelDurum && olay.ozelDurum->tur == OzelDurum::Tur::baskaBilgisayardaEtkin)
        secilenSayfa.ata(Sayfa::durum);
}

void UygulamaModeli::isle(const PinIstegi& istek)
{
    pinIstegi.ata(istek);
    pinDogrulaniyor.ata(false);
    // The notification is then the only sure sign.
    if (!soruyuGetir())
        bildirimGosterici.goster({.baslik = u"e-İmza PIN'iniz gerekiyor"_s,
                                  .govde = istek.gerekce,
                                  .bilesen = Bilesen::eimza,
                                  .kimlik = pinBildirimi,
                                  .soru = true});
}

void UygulamaModeli::isle(const YerelBildirim& bildirim)
{
    // Only notices of a lost connection obey the setting, and they are shown while the settings
    // are not yet read. When one is dropped, its yanit is resolved here, so that nobody goes on
    // waiting for an answer to something not shown.
    if (!bildirim.kopus || !*ayarlar || (*ayarlar)->bildirimler)
        bildirimGosterici.goster(bildirim);
    else if (bildirim.yanit)
        bildirim.yanit->coz();
}

void UygulamaModeli::isle(const HesapDegisti& olay)
{
    // The account stays on the screen while it reconnects.
    if (!olay.hesap && *hesap && bilesenDurumu(Bilesen::hesap).durum == BaglantiDurumu::baglaniyor)
        hesapDogrulanmadi_ = true;
    else
        hesabiAyarla(olay.hesap);
}

void UygulamaModeli::isle(const McpOnayIstegi& istek)
{
    mcpOnayi.ata(istek);
    if (!soruyuGetir())
        bildirimGosterici.goster({.baslik = istek.soru(),
                                  .govde = u"Yanıtlamak için tıklayın."_s,
                                  .bilesen = Bilesen::asistanlar,
                                  .kimlik = onayBildirimi,
                                  .soru = true});
}

void UygulamaModeli::isle(const PinKapandi&)
{
    bildirimGosterici.geriCek(pinBildirimi);
    pinIstegi.ata(std::nullopt);
    pinDogrulaniyor.ata(false);
}

void UygulamaModeli::isle(const SunucuHatasiDegisti& olay)
{
    sunucuHatasi.ata(olay.hata);
}

void UygulamaModeli::isle(const IslemYarimKaldi& olay)
{
    // Remembered so that kisiyiIzle can tell this message from the others and leave it standing.
    yarimKalan_ = olay.ileti;
    hataIletisi.ata(olay.ileti);
}

void UygulamaModeli::isle(const UyapIslemleriDegisti& olay)
{
    // The event carries just the operations; the other value is taken over from the present state.
    uyap.ata({uyap->adaletEimzaCalisiyor, olay.islemler});
}

void UygulamaModeli::hesabiAyarla(const std::optional<HesapGorunumu>& yeni)
{
    hesapDogrulanmadi_ = false;
    // kisiyiIzle runs within this call, so a former person's prompts are gone before the new
    // account is stored and the page is checked.
    hesap.ata(yeni);
    tercihler_.sonHesapYaz(yeni);
    if (!sayfaIzinliMi(*secilenSayfa))
        secilenSayfa.ata(Sayfa::durum);
}

// What one person was asked or told is not for the next to answer or to read.
void UygulamaModeli::kisiyiIzle()
{
    // From nobody to A, or from A to A with other details, nothing is cleared. From A to B, or
    // from A to nobody, everything below is.
    const QString onceki = std::exchange(sonKullanici_, kullaniciId());
    if (onceki.isEmpty() || onceki == sonKullanici_)
        return;
    pinIsteginiKapat(false);
    onayGorevi_.iptal();
    mcpOnayi.ata(std::nullopt);
    istenenTaslak.ata(std::nullopt);
    uyapHatasi.ata(std::nullopt);
    if (*hataIletisi != yarimKalan_)
        hataIletisi.ata(std::nullopt);
    asistanSonuclari.ata({});
    // Just the operations belong to the person. In the same way the card's data stays below, apart
    // from the remembered PIN's mark.
    uyap.ata({uyap->adaletEimzaCalisiyor, {}});
    EimzaBilgisi kart = *eimza;
    kart.pinHatirlaniyor = false;
    eimza.ata(kart);
    bildirimGosterici.geriCek();
    // Sent last, so that listeners find the fields already cleared.
    Q_EMIT kisiAyrildi();
}

Gorev<void> UygulamaModeli::uyapiOku()
{
    uyap.ata(co_await servisler.uyapBilgisi());
}

Gorev<void> UygulamaModeli::kartiOku()
{
    // A look at the card cleans up after itself.
    eimza.ata(co_await kapsam_.yurut(servisler.eimzaBilgisi()));
}

Gorev<void> UygulamaModeli::asistanlariOku()
{
    asistanlar.ata(co_await servisler.asistanDurumlari());
}

void UygulamaModeli::dogrulanmamisHesabiDenetle()
{
    const auto durum = bilesenDurumu(Bilesen::hesap).durum;
    // While it connects, nothing is decided, and once connected the account stays until an event
    // sets it. In any other state the unconfirmed account is dropped, from the preferences too.
    if (hesapDogrulanmadi_ && durum != BaglantiDurumu::baglaniyor && durum != BaglantiDurumu::bagli)
        hesabiAyarla(std::nullopt);
}

BilesenDurumu UygulamaModeli::bilesenDurumu(Bilesen bilesen) const
{
    const auto bulunan = bilesenler->constFind(bilesen);
    if (bulunan == bilesenler->cend())
        return {BaglantiDurumu::kapali, {}, saat_.simdi()};
    // A connected card with an expired certificate is reported as broken, which also reaches
    // genelDurum and sorunVar. The time of the last change stays that of the real state.
    if (bilesen == Bilesen::eimza && kartTakili() && sertifikaKalanGun() < 0)
        return {BaglantiDurumu::kopuk, u"Kartın sertifikasının süresi doldu"_s, bulunan->degisim};
    return *bulunan;
}

bool UygulamaModeli::kartTakili() const
{
    // Reads the map itself: bilesenDurumu calls this method, so asking it here would recurse
    // without end. An expired card therefore still counts as inserted.
    return bilesenler->value(Bilesen::eimza).durum == BaglantiDurumu::bagli;
}

qint64 UygulamaModeli::sertifikaKalanGun() const
{
    // A station's client signs with the station's card.
    if (!eimza->sertifika || eimza->ortakIstemci)
        return std::numeric_limits<qint64>::max();
    const qint64 simdi = saat_.simdiMs();
    const qint64 bitis = eimza->sertifika->gecerlilikBitis;
    // The milliseconds decide on expiry, the calendar days in Istanbul on the rest. At 15:00, an
    // end at 14:00 today gives -1, where the dates alone would give 0; an end at 18:00 today gives
    // 0, and one at 09:00 tomorrow gives 1.
    return bitis < simdi ? -1 : istanbulda(simdi).date().daysTo(istanbulda(bitis).date());
}

QList<Bilesen> UygulamaModeli::gorunurBilesenler() const
{
    QList<Bilesen> gorunur;
    // With nobody signed in there is no filter, and all components are listed.
    const auto ilgili =
        *hesap ? std::optional(HesapOzellikleri::gorunurBilesenler((*hesap)->ozellikler)) : std::nullopt;
    for (const Bilesen bilesen : butunDegerler<Bilesen>()) {
        if (!ilgili || ilgili->contains(bilesen))
            gorunur.append(bilesen);
    }
    return gorunur;
}

bool UygulamaModeli::sorunVar() const
{
    return genelDurum() == BaglantiDurumu::kopuk;
}

BaglantiDurumu UygulamaModeli::genelDurum() const
{
    using enum BaglantiDurumu;
    const auto gorunur = gorunurBilesenler();
    // The order is the ranking: the first state that some visible component has wins. One kopuk
    // among several bagli gives kopuk; bagli beside desteklenmiyor gives bagli. With no visible
    // component the result is kapali.
    for (const auto durum : {kopuk, baglaniyor, kapali, bagli, desteklenmiyor}) {
        if (std::ranges::any_of(gorunur, [&](Bilesen b) { return bilesenDurumu(b).durum == durum; }))
            return durum;
    }
    return kapali;
}

bool UygulamaModeli::bilesenIsiCalistir(Bilesen bilesen, Gorev<void> is)
{
    if (mesgulBilesenler->contains(bilesen))
        return false;
    // Marked before the job starts, so a second call for the same component is refused from here
    // on.
    mesgulBilesenler.ata(*mesgulBilesenler | QSet{bilesen});
    kapsam_.baslat(bilesenIsi(bilesen, std::move(is)));
    return true;
}

Gorev<void> UygulamaModeli::bilesenIsi(Bilesen bilesen, Gorev<void> is)
{
    // Failures are caught here rather than passed on, so that the busy mark below is removed after
    // them as well.
    try {
        co_await std::move(is);
    } catch (const KovenarHatasi& hata) {
        // Noted even when the message is held back below, since the portal's page reads this
        // field.
        if (bilesen == Bilesen::uyapAvukat)
            uyapHatasi.ata(hata);
        // The portal's page and the wizard show it themselves; what the user gave up is no news.
        const bool gorunuyor =
            bilesen == Bilesen::uyapAvukat && (*secilenSayfa == Sayfa::uyap || *sihirbazGorunur);
        const bool vazgecti = hata.kod == "PIN_IPTAL"_L1 || hata.kod == "GIRIS_IPTAL"_L1;
        if (!gorunuyor && !vazgecti)
            hatayiGoster();
    } catch (...) {
        hatayiGoster();
    }
    // Taken from the present set, not from one saved earlier: other components may have become
    // busy or free during the wait. It comes before the reads below, so the component is free for
    // a new job while they run.
    mesgulBilesenler.ata(*mesgulBilesenler - QSet{bilesen});
    if (bilesen != Bilesen::uyapAvukat)
        co_return;
    // The outcome is noted, and a PIN kept, after the component's last change.
    co_await uyapiOku();
    co_await kartiOku();
}

void UygulamaModeli::hatayiGoster()
{
    // Rethrows the exception being handled to sort it by type. Called outside a catch block, this
    // would end the program.
    try {
        throw;
    } catch (const IptalEdildi&) {
        // Somebody gave the operation up: that is no news to the user.
        return;
    } catch (const KovenarHatasi& hata) {
        hataIletisi.ata(hata.ileti);
    } catch (const std::exception& hata) {
        hataIletisi.ata(QString::fromUtf8(hata.what()));
    }
}

} // namespace kovenar::arayuz
