/*
 * Wires the agent's services together and runs them: the local server, the relay, the component
 * states, the keyring and the account. baslat first tries to open the server and reads the keyring
 * under kasaKilidi_, then starts the watchers, which durdur ends. The watchers pass component
 * events to durumMerkezi_ and relay events to releOlayiIsle, which starts account work without
 * waiting for it. hesap and ozelDurum are observed values, and the listeners set up in the
 * constructor publish their changes through olaylar_.
 */
#include "KovenarHizmetler/Cekirdek/UygulamaCekirdegi.h"

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"
#include "KovenarAltyapi/Rele/ReleSabitleri.h"
#include "KovenarHizmetler/Cekirdek/EskiArac.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"

namespace kovenar::hizmet {

namespace {

constexpr qint64 hesapYenilemeAraligi = 300'000;
constexpr qint64 durumDenetimAraligi = 15'000;
constexpr qint64 kasaDenemeAraligi = 3'000;
constexpr qint64 geriAlmaAraligi = 60'000;
constexpr qint64 onayZamanAsimi = 120'000;

} // namespace

// The initializers read portlar_ and yapilandirma_, not the parameters, because yapilandirma has
// been moved from. Both members must therefore be declared ahead of those that use them.
UygulamaCekirdegi::UygulamaCekirdegi(CekirdekPortlari portlar, CekirdekYapilandirmasi yapilandirma)
    : portlar_(portlar)
    , yapilandirma_(std::move(yapilandirma))
    , ag_(portlar_.http, portlar_.ayarlar, yapilandirma_.kimlik)
    , hesapIstemcisi_(ag_, portlar_.kasa, yapilandirma_.kimlik)
    , tarifYukleyici_(ag_, portlar_.gunluk)
    , durumMerkezi_(portlar_.bildirim, portlar_.saat, portlar_.gunluk)
    , depo_(portlar_.kasa, portlar_.saat, portlar_.gunluk)
    , kokenler_(yapilandirma_.port, portlar_.ayarlar.oku())
    , eslestirme_(depo_, portlar_.onay, kokenler_, yapilandirma_.kimlik, portlar_.saat, onayZamanAsimi)
    , yerelApi_(kokenler_, depo_, eslestirme_, {}, yapilandirma_.kimlik, portlar_.saat, portlar_.gunluk)
    , releIsleyici_(portlar_.saat, altyapi::ReleSabitleri::istekZamanAsimi, yerelApi_.releCagrisi())
    , rele_(
          portlar_.ayarlar, yapilandirma_.kimlik, releIsleyici_, ortakIsleyici_,
          [this] { return hesapIstemcisi_.belirtec(); }, portlar_.saat, portlar_.gunluk)
    , sunucu_(yerelApi_, yapilandirma_.port)
{
    // Not the relay's own word: it would ask the keyring.
    releDurumu.ata(ReleDurumOzeti{.acik = ayarlar().releAcik});
    // A null port becomes false here. Its component is marked desteklenmiyor, and bilesenleriIzle
    // later starts no watcher for it.
    const std::pair<Bilesen, bool> moduller[] = {{Bilesen::uyapAvukat, portlar_.uyap},
                                                 {Bilesen::eimza, portlar_.imza},
                                                 {Bilesen::uets, portlar_.uets},
                                                 {Bilesen::uyapVatandas, portlar_.vatandas}};
    for (const auto& [bilesen, var] : moduller) {
        if (!var)
            durumMerkezi_.guncelle(bilesen, BaglantiDurumu::desteklenmiyor, std::nullopt, true);
    }
    // Every page would offer to try again until the account is read the next time.
    ag_.belirtecReddedilince = [this](const QString& yol) {
        // While redSorusu_ is occupied, further refusals start nothing, so several pages refused
        // together lead to one account read.
        if (yol != altyapi::HesapIstemcisi::benYolu && !redSorusu_.dolu())
            redSorusu_.degistir(hesabiYenile());
    };
    yerelApi_.baglantilariAyarla(yerelApiBaglantilari());
    // Visibility is set before the event goes out, so whoever receives it finds the filter already
    // matching the account. Without an account the filter is absent and hides nothing.
    hesapAboneligi_ = hesap.dinle([this] {
        durumMerkezi_.gorunurAyarla(
            *hesap ? std::optional(HesapOzellikleri::gorunurBilesenler((*hesap)->kullanici.ozellikler))
                   : std::nullopt);
        olaylar_.yayinla(cekirdek_olayi::HesapDegisti{*hesap});
    });
    ozelDurumAboneligi_ =
        ozelDurum.dinle([this] { olaylar_.yayinla(cekirdek_olayi::OzelDurumDegisti{*ozelDurum}); });
}

Gorev<void> UygulamaCekirdegi::baslat()
{
    return kapsam_.yurut(baslatIc());
}

Gorev<void> UygulamaCekirdegi::baslatIc()
{
    // Unknown until the keyring has been read: meanwhile the interface shows whoever was signed in last.
    durumMerkezi_.guncelle(Bilesen::hesap, BaglantiDurumu::baglaniyor, std::nullopt, false);
    {
        // Held in a block of its own, so that those waiting in kasayiBekle go on once the keyring
        // has been read, not only after the account read at the end.
        const auto tutamac = co_await kasaKilidi_.al();
        co_await sunucuyuBaslat();
        co_await kasayiOku();
    }
    releDurumu.ata(rele_.durum());
    if (ayarlar().releBaskaCihazdaKapatildi)
        ozelDurum.ata(OzelDurum{OzelDurum::Tur::baskaBilgisayardaEtkin, {}});
    bilesenleriIzle();
    // The watcher is started ahead of the relay, so that the relay's first events find a reader.
    izleyiciler_.baslat(releyiIzle());
    rele_.baslat();
    izleyiciler_.baslat(kopuslariIzle());
    izleyiciler_.baslat(hesabiIzle());
    if (kasaKapali_)
        izleyiciler_.baslat(kasaninAcilmasiniBekle());
    co_await hesabiYenileIc();
}

// A keyring may take its time to answer, and the window must not wait for it. What was read once is at hand
// for everybody.
Gorev<void> UygulamaCekirdegi::kasayiOku()
{
    // The lambda receives only kasa and hands its findings back as values; the members are written
    // after the await.
    IsParcacigi parcacik;
    const auto [kisiBelirsiz, neden] =
        co_await parcacik.calistir([&kasa = portlar_.kasa]() -> std::pair<bool, std::optional<QString>> {
            // Stays true only if the very first read fails. If cihazBelirteci can be read but
            // eslesme throws, the result is false with a message: the person can be recalled, yet
            // the keyring still counts as closed and is tried again.
            bool belirsiz = true;
            try {
                for (const QString& ad :
                     {KasaHesabi::cihazBelirteci, KasaHesabi::eslesme, KasaHesabi::uygulamaAnahtari,
                      KasaHesabi::uyapDepoAnahtari, sonHesapKaydi}) {
                    kasa.oku(ad);
                    belirsiz = false;
                }
            } catch (const KovenarHatasi& hata) {
                return {belirsiz, hata.ileti};
            }
            return {false, std::nullopt};
        });
    // Must be worked out before kasaKapali_ is overwritten. The store is read on the first attempt
    // and again once the keyring opens, but not on each vain retry between.
    const bool yineKapali = kasaKapali_ && neden;
    kasaKapali_ = neden.has_value();
    kisiBelirsiz_ = kisiBelirsiz;
    if (kisiBelirsiz_ && !*hesap)
        durumMerkezi_.guncelle(Bilesen::hesap, BaglantiDurumu::baglaniyor, neden, false);
    if (!yineKapali)
        depo_.oku();
    if (!kisiBelirsiz_)
        kisiyiHatirla();
}

Gorev<void> UygulamaCekirdegi::kasaninAcilmasiniBekle()
{
    while (kasaKapali_) {
        co_await portlar_.saat.bekle(kasaDenemeAraligi);
        co_await kasayiOku();
    }
    // A relay started while the keyring was closed may have stopped for want of a token, which may
    // be readable now. Other relay states are left alone.
    if (rele_.durum().durum == ReleDurumu::belirtecYok)
        rele_.yenidenBaglan();
    co_await hesabiYenileIc();
}

Gorev<void> UygulamaCekirdegi::kasayiBekle()
{
    // The lock serves only as a signal here: the handle is not kept, so nothing stays locked after
    // the wait.
    if (kasaKilidi_.mesgul())
        co_await kasaKilidi_.al();
}

Gorev<void> UygulamaCekirdegi::durdur()
{
    // The watchers end first, so that kopuslariIzle cannot reconnect a relay that is being
    // stopped.
    co_await izleyiciler_.bitir();
    rele_.durdur();
    sunucu_.durdur();
}

// A server that cannot be opened does not end the start: the error is kept in sunucuHatasi for the
// interface and for a later retry, and the search for an older agent runs in either case.
Gorev<void> UygulamaCekirdegi::sunucuyuBaslat()
{
    try {
        sunucu_.baslat();
        sunucuHatasi.ata(std::nullopt);
    } catch (const KovenarHatasi& hata) {
        sunucuHatasi.ata(hata);
        portlar_.gunluk.hata(u"yerel sunucu açılamadı: "_s + hata.kod);
    } catch (const std::exception& hata) {
        sunucuHatasi.ata(KovenarHatasi(u"PORT_ACILAMADI"_s, QString::fromUtf8(hata.what()), 503));
    }
    co_await eskiAracYokla();
}

Gorev<void> UygulamaCekirdegi::eskiAracYokla()
{
    const auto ad = co_await EskiArac::ara(portlar_.http, yapilandirma_.eskiAracPortu);
    eskiAracCalisiyor.ata(ad.has_value());
    if (ad)
        ozelDurum.ata(OzelDurum{OzelDurum::Tur::eskiAracCalisiyor, *ad});
    else
        ozelDurumBiterse(OzelDurum::Tur::eskiAracCalisiyor);
}

Gorev<void> UygulamaCekirdegi::baslatmayiYenidenDeneIc()
{
    // A server that is already open is not started a second time; only the search is repeated.
    if (*sunucuHatasi)
        co_await sunucuyuBaslat();
    else
        co_await eskiAracYokla();
}

void UygulamaCekirdegi::ozelDurumBiterse(OzelDurum::Tur tur)
{
    // Clears only its own kind. When no older agent is found, for example, a standing
    // guncellemeGerekli remains.
    if (*ozelDurum && (*ozelDurum)->tur == tur)
        ozelDurum.ata(std::nullopt);
}

void UygulamaCekirdegi::buBilgisayariEtkinYap()
{
    ozelDurumBiterse(OzelDurum::Tur::baskaBilgisayardaEtkin);
    rele_.ac();
}

void UygulamaCekirdegi::bilesenleriIzle()
{
    if (portlar_.uyap)
        izleyiciler_.baslat(bileseniIzle(portlar_.uyap->durumAkisi()));
    if (portlar_.imza)
        izleyiciler_.baslat(bileseniIzle(portlar_.imza->durumAkisi()));
    if (portlar_.uets)
        izleyiciler_.baslat(bileseniIzle(portlar_.uets->durumAkisi()));
    if (portlar_.vatandas)
        izleyiciler_.baslat(bileseniIzle(portlar_.vatandas->durumAkisi()));
}

Gorev<void> UygulamaCekirdegi::bileseniIzle(Akis<BilesenOlayi> akis)
{
    while (const auto olay = co_await akis.sonraki()) {
        // The next session may be another lawyer's.
        if (olay->bilesen == Bilesen::uyapAvukat && olay->durum != BaglantiDurumu::bagli)
            AvukatDosyaOnbellegi::paylasilan().temizle();
        // The state is passed on after the cache has been cleared, so whoever reacts to it does
        // not find the previous session's files.
        durumMerkezi_.guncelle(*olay);
    }
}

Gorev<void> UygulamaCekirdegi::releyiIzle()
{
    auto akis = rele_.olaylar();
    while (const auto olay = co_await akis.sonraki())
        releOlayiIsle(*olay);
}

// Waits for nothing: a sign-out that stood behind a slow account read would reach the next session.
void UygulamaCekirdegi::releOlayiIsle(const altyapi::ReleOlayi& olay)
{
    using Ani = altyapi::rele_olayi::Ani;
    if (const auto* durum = std::get_if<altyapi::rele_olayi::Durum>(&olay)) {
        releDurumu.ata(durum->ozet);
        releBileseniGuncelle(durum->ozet);
        return;
    }
    switch (std::get<Ani>(olay)) {
    case Ani::baglandi:
        // By whichever road it came back, the relay is this computer's again.
        ozelDurumBiterse(OzelDurum::Tur::baskaBilgisayardaEtkin);
        [[fallthrough]];
    case Ani::belirtecReddedildi:
        kapsam_.baslat(hesabiYenileIc());
        break;
    case Ani::baskaBilgisayardaAcildi:
        // When the relay can be taken back at once, the blocking state is not shown at all.
        if (!releyiGeriAl())
            ozelDurum.ata(OzelDurum{OzelDurum::Tur::baskaBilgisayardaEtkin, {}});
        break;
    case Ani::cihazKaldirildi:
        kapsam_.baslat(cihazKaldirildiIsle());
        break;
    case Ani::cikisYapildi:
        kapsam_.baslat(cikisYapildiIsle());
        break;
    }
}

void UygulamaCekirdegi::releBileseniGuncelle(const ReleDurumOzeti& ozet)
{
    const bool kapatildi = ozet.durum == ReleDurumu::kapatildi;
    // The last argument marks a closed or refused relay as intended, so guncelle does not treat it
    // as an unexpected drop.
    durumMerkezi_.guncelle(Bilesen::rele, baglantiDurumu(ozet.durum),
                           kapatildi ? u"Bu hesap başka bir bilgisayarda etkin"_s : ozet.neden,
                           kapatildi || ozet.durum == ReleDurumu::reddedildi);
}

// The account's other computers take its one relay when they sign in, but colleagues reach the station here
// through it. One that is switched off stays off.
bool UygulamaCekirdegi::releyiGeriAl()
{
    // istasyonBulutta may be unset, so it is tested before it is called.
    const bool gerekli = istasyonBulutta && istasyonBulutta() &&
                         durumMerkezi_.durum(Bilesen::eimza).durum == BaglantiDurumu::bagli;
    if (!gerekli || geriAlmaArasi_.dolu() || !ayarlar().releBaskaCihazdaKapatildi ||
        rele_.durum().durum != ReleDurumu::kapatildi)
        return false;
    // Occupies geriAlmaArasi_ for 60 seconds. kopuslariIzle asks every 15 seconds, so about three
    // of its passes are turned away before the next attempt, which keeps two computers from
    // snatching the relay from each other without pause.
    geriAlmaArasi_.degistir(portlar_.saat.bekle(geriAlmaAraligi));
    rele_.yenidenBaglan();
    return true;
}

Gorev<void> UygulamaCekirdegi::kopuslariIzle()
{
    // With a pass every 15 seconds and a threshold of 120, a delayed notification comes roughly
    // 120 to 135 seconds after the drop if the component is kopuk at that pass.
    while (true) {
        co_await portlar_.saat.bekle(durumDenetimAraligi);
        durumMerkezi_.kopuslariDenetle();
        releyiGeriAl();
    }
}

Gorev<void> UygulamaCekirdegi::hesabiIzle()
{
    while (true) {
        // The wait comes first because baslatIc reads the account itself.
        co_await portlar_.saat.bekle(hesapYenilemeAraligi);
        co_await hesabiYenile();
    }
}

void UygulamaCekirdegi::ayarlariKaydet(const Ayarlar& yeni)
{
    // The old root must be taken before the update, or the comparison would find no change. The
    // whole record is replaced, so the caller has to pass complete settings and not just the
    // changed fields.
    const auto eskiKok = ayarlar().apiKokuDuzgun();
    portlar_.ayarlar.guncelle([&yeni](Ayarlar& a) { a = yeni; });
    if (yeni.apiKokuDuzgun() != eskiKok)
        rele_.yenidenBaglan();
}

} // namespace kovenar::hizmet
