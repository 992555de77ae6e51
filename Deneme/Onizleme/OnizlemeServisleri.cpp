/*
 * Plays the application's services from memory: component states, the account, the card and the
 * portal session are plain fields that the methods change after short waits on the clock port. Two
 * channels carry the news: `bilesenAyarla` publishes the whole component map through `durumlar_`,
 * while account and special-state changes travel as events through `kopru_`. `kur` fills the
 * fields for a scenario without announcing anything. Connecting to the portal passes through card
 * checks, up to three PIN questions on the bridge, a wait and then the new state.
 */
#include "Deneme/Onizleme/OnizlemeServisleri.h"

#include "Kovenar/Kit/Parca/Kutular.h"

#include <QDateTime>

namespace kovenar::ornekler {

void OnizlemeServisleri::bilesenAyarla(Bilesen bilesen, BaglantiDurumu durum, std::optional<QString> ayrinti)
{
    // The whole entry is replaced, so a call without a detail drops the earlier text, and the time
    // starts anew.
    bilesenler.insert(bilesen, {durum, std::move(ayrinti), saat_.simdi()});
    durumlar_.yayinla(bilesenler);
}

void OnizlemeServisleri::girisYap(const HesapGorunumu& yeni)
{
    // The account is stored before either announcement, so a listener that then asks for
    // `baslangicDurumu` gets the new one.
    hesap = yeni;
    bilesenAyarla(Bilesen::hesap, BaglantiDurumu::bagli, yeni.eposta);
    yayinla(HesapDegisti{hesap});
}

void OnizlemeServisleri::hesapTuruDegistir(HesapTuru tur)
{
    // Signed out, there is nothing to change and no event goes out.
    if (!hesap)
        return;
    hesap->hesapTuru = tur;
    // The features follow from the type, as in `ornekHesap`; changing one without the other would
    // leave an account that contradicts itself.
    hesap->ozellikler = HesapOzellikleri::turden(hamDeger(tur));
    yayinla(HesapDegisti{hesap});
}

Gorev<PinYaniti> OnizlemeServisleri::pinIste(QString gerekce, std::optional<QString> hata)
{
    // The bridge's error keeps its code but gets a message for the user and status 408. Any code
    // other than `pinIptal` is told as the two-minute timeout.
    try {
        co_return co_await kopru_.pinIste(std::move(gerekce), std::move(hata));
    } catch (const KovenarHatasi& neden) {
        throw KovenarHatasi(
            neden.kod,
            neden.kod == HataKodlari::pinIptal ? u"PIN girilmedi."_s : u"PIN 2 dakikada girilmedi."_s, 408);
    }
}

Akis<BilesenHaritasi> OnizlemeServisleri::durumlar()
{
    AkisYazari<BilesenHaritasi> yazar(1);
    // The present map is written before the writer joins the publisher, so a new subscriber starts
    // with the current states and needn't wait for a change.
    yazar.yaz(bilesenler);
    return durumlar_.ekle(std::move(yazar));
}

Akis<UygulamaOlayi> OnizlemeServisleri::olaylar()
{
    return kopru_.olayAkisi({});
}

Gorev<void> OnizlemeServisleri::baslatmayiYenidenDene()
{
    co_await saat_.bekle(1200);
    ozelAyarla(std::nullopt);
}

Gorev<void> OnizlemeServisleri::durdur()
{
    co_return;
}

Gorev<void> OnizlemeServisleri::cikisYap()
{
    co_await saat_.bekle(600);
    // Nothing changes until the wait is over; until then the account can still be read.
    hesap = std::nullopt;
    eimza.pinHatirlaniyor = false;
    bagliAsistanlar.clear();
    for (const Bilesen bilesen : butunDegerler<Bilesen>()) {
        // The card's entry keeps its state, because signing out forgets the remembered PIN but
        // leaves the card in its reader. Each other component is published in turn, so subscribers
        // see maps that are only partly closed.
        if (bilesen != Bilesen::eimza)
            bilesenAyarla(bilesen, BaglantiDurumu::kapali);
    }
    // An event without an account means signed out. It comes last, when the fields and the map
    // already agree with it.
    yayinla(HesapDegisti{});
}

Gorev<void> OnizlemeServisleri::buBilgisayariEtkinYap()
{
    bilesenAyarla(Bilesen::rele, BaglantiDurumu::baglaniyor);
    co_await saat_.bekle(1400);
    bilesenAyarla(Bilesen::rele, BaglantiDurumu::bagli, u"Web ve telefondan erişilebilir"_s);
    // Ends the special state, such as the one that `kur` sets for `baskaBilgisayar`.
    ozelAyarla(std::nullopt);
}

Gorev<void> OnizlemeServisleri::yenidenBaglan(Bilesen bilesen)
{
    // The portal needs the card and perhaps a PIN, so it takes its own path and can fail. The
    // other components connect after the wait.
    if (bilesen == Bilesen::uyapAvukat) {
        co_await uyapBaglan();
        co_return;
    }
    bilesenAyarla(bilesen, BaglantiDurumu::baglaniyor);
    co_await saat_.bekle(1600);
    bilesenAyarla(bilesen, BaglantiDurumu::bagli,
                  bilesen == Bilesen::esitleme ? u"Son tur az önce · başarılı"_s : u"Az önce bağlandı"_s);
}

Gorev<void> OnizlemeServisleri::uyapBaglan()
{
    // Both checks come before the first state change, so a refusal leaves the map as it was.
    if (!eimza.kartTakili)
        throw KovenarHatasi(HataKodlari::eimzaKartYok, u"e-İmza kartı takılı değil."_s, 400);
    if (!uyap.adaletEimzaCalisiyor)
        throw KovenarHatasi(HataKodlari::adaletEimzaKapali, u"Adalet E-İmza uygulamasına ulaşılamadı."_s,
                            503);
    const auto onceki = bilesenler.value(Bilesen::uyapAvukat).durum;
    bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::baglaniyor);
    try {
        // A remembered PIN skips the questions altogether.
        if (!eimza.pinHatirlaniyor)
            co_await pinDenemeleri();
        co_await saat_.bekle(1800);
    } catch (...) {
        // A cancelled, timed-out or thrice wrong PIN must not leave the component at `baglaniyor`.
        // Only the state is put back; the detail is empty and the time is new. The caller still
        // gets the error.
        bilesenAyarla(Bilesen::uyapAvukat, onceki);
        throw;
    }
    bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::bagli,
                  u"e-İmza ile · %1'den beri"_s.arg(
                      QDateTime::fromMSecsSinceEpoch(saat_.simdiMs()).toString(u"HH:mm")));
    islemEkle(u"Oturum açıldı · e-İmza ile"_s);
}

Gorev<void> OnizlemeServisleri::uyapOturumuKapat()
{
    co_await saat_.bekle(700);
    bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::kapali, u"Oturum kapatıldı"_s);
    islemEkle(u"Oturum kapatıldı"_s);
}

Gorev<void> OnizlemeServisleri::pinHatirlamaAyarla(bool hatirla)
{
    co_await saat_.bekle(300);
    eimza.pinHatirlaniyor = hatirla;
}

Gorev<McpOnayIstegi> OnizlemeServisleri::mcpOnayIstegiGetir(QString)
{
    // This await also makes the method a coroutine, so the error arrives through the task and
    // isn't thrown at the call itself.
    co_await iptalNoktasi();
    throw KovenarHatasi(u"ONIZLEME"_s, u"Önizlemede bağlantı isteği yok."_s, 404);
}

Gorev<QList<AsistanDurumu>> OnizlemeServisleri::asistanDurumlari()
{
    QList<AsistanDurumu> liste;
    for (const AsistanTuru tur : butunDegerler<AsistanTuru>()) {
        const bool bagli = bagliAsistanlar.contains(tur);
        // The value is the time of connecting in milliseconds, present only for a connected
        // assistant.
        liste.append({tur, bagli, bagli ? std::optional(bagliAsistanlar.value(tur)) : std::nullopt});
    }
    co_return liste;
}

Gorev<AsistanEylemSonucu> OnizlemeServisleri::asistanEylemiCalistir(AsistanTuru tur)
{
    co_await saat_.bekle(tur == AsistanTuru::claudeCode ? 1400 : 500);
    const auto eylem = hizmet::AsistanKurulumu::eylem(tur, mcpAdresi());
    if (const auto* sayfa = std::get_if<hizmet::asistan_eylemi::KopyalaVeAc>(&eylem)) {
        panoyaYaz(mcpAdresi().toString());
        co_return KopyalandiVeAcildi{sayfa->adimMetni};
    }
    if (const auto* komut = std::get_if<hizmet::asistan_eylemi::Komut>(&eylem)) {
        // Only Claude Code's command is played as a success. Another assistant with a command gets
        // its text back as not found and isn't marked as connected.
        if (tur != AsistanTuru::claudeCode)
            co_return KomutBulunamadi{komut->metin()};
        bagliAsistanlar.insert(tur, saat_.simdiMs());
        co_return KomutCalisti{komut->metin(),
                               u"Added HTTP MCP server kovenar with URL: "_s + mcpAdresi().toString() +
                                   u" to user config\nFile modified: ~/.claude.json"_s,
                               true};
    }
    co_return DerinBaglantiAcildi();
}

bool OnizlemeServisleri::uygulamaEslesmesiniKaldir()
{
    eslesen.reset();
    // True also when there was no pairing left to remove.
    return true;
}

Gorev<void> OnizlemeServisleri::ayarlariKaydet(UygulamaAyarlari yeni)
{
    co_await saat_.bekle(200);
    ayarlar_ = yeni;
}

void OnizlemeServisleri::kur(Senaryo senaryo)
{
    using enum BaglantiDurumu;
    // Sets an entry that began some minutes ago: 120 gives two hours, 10080 a week. It writes to
    // the map directly, as nobody can have subscribed while the constructor runs.
    const auto koy = [this](Bilesen bilesen, BaglantiDurumu durum, const QString& ayrinti, qint64 dakika) {
        bilesenler.insert(bilesen, {durum, ayrinti, saat_.simdi() - std::chrono::minutes(dakika)});
    };
    // Every component gets an entry first, so the scenarios that return early still leave a full
    // map.
    for (const Bilesen bilesen : butunDegerler<Bilesen>())
        bilesenler.insert(bilesen, {kapali, {}, saat_.simdi()});
    eimza.kartTakili = true;
    eimza.adaletEimzaAcik = true;
    if (senaryo == Senaryo::ilkAcilis)
        return;
    if (senaryo == Senaryo::kaldirildi) {
        koy(Bilesen::hesap, kopuk, u"Yeniden giriş yapın."_s, 3);
        ozel = OzelDurum{OzelDurum::Tur::baglantiKaldirildi, {}};
        return;
    }
    hesap = ornekHesap();
    // `sorunlu` builds on `kopuk`: it takes the same dropped session and adds its own faults
    // further down.
    const bool kopukMu = senaryo == Senaryo::kopuk || senaryo == Senaryo::sorunlu;
    koy(Bilesen::hesap, bagli, u"Bu bilgisayarın hesabınıza bağı"_s, 1500);
    koy(Bilesen::rele, bagli, u"Web ve telefondan erişilebilir"_s, 120);
    koy(Bilesen::uyapAvukat, kopukMu ? kopuk : bagli,
        kopukMu ? u"Oturum düştü; yeniden bağlanın."_s : u"e-İmza ile 09:14'ten beri"_s, 4);
    koy(Bilesen::eimza, bagli, u"Kart ve sürücü"_s, 120);
    koy(Bilesen::uets, kopukMu ? baglaniyor : bagli, u"Elektronik tebligat"_s, 0);
    koy(Bilesen::asistanlar, kapali, u"Yapay zekâ bağlantıları"_s, 10080);
    koy(Bilesen::esitleme, bagli, u"Son tur az önce · başarılı"_s, 1);
    islemEkle(u"Oturum açıldı · e-İmza ile"_s);
    if (kopukMu)
        islemEkle(u"Oturum düştü · portal oturumu kapattı"_s, false);
    if (senaryo == Senaryo::sorunlu) {
        uyap.adaletEimzaCalisiyor = false;
        eimza.adaletEimzaAcik = false;
        koy(Bilesen::esitleme, kopuk, u"Son tur başarısız"_s, 30);
    }
    if (senaryo == Senaryo::eskiArac)
        ozel = OzelDurum{OzelDurum::Tur::eskiAracCalisiyor, u"Kovenar Aracı 3.2"_s};
    if (senaryo == Senaryo::baskaBilgisayar) {
        ozel = OzelDurum{OzelDurum::Tur::baskaBilgisayardaEtkin, u"Ev dizüstü"_s};
        // Must follow the general entries above, since the later insert replaces the connected
        // one.
        koy(Bilesen::rele, kapali, u"Başka bir bilgisayarda etkin"_s, 12);
    }
}

void OnizlemeServisleri::ozelAyarla(std::optional<OzelDurum> yeni)
{
    ozel = std::move(yeni);
    yayinla(OzelDurumDegisti{ozel});
}

void OnizlemeServisleri::islemEkle(const QString& aciklama, bool basarili)
{
    // Newest first: after `kur` with a dropped session, the drop stands before the sign-in.
    uyap.sonIslemler.prepend({QUuid::createUuid(), saat_.simdiMs(), aciklama, basarili});
}

Gorev<void> OnizlemeServisleri::pinDenemeleri()
{
    std::optional<QString> hata;
    // Three tries. The first wrong PIN makes the next question say 2 left, the second says 1;
    // after the third the loop ends and the 401 is thrown.
    for (int kalan = 2; kalan >= 0; --kalan) {
        const PinYaniti yanit = co_await pinIste(u"UYAP'a bağlanmak için"_s, hata);
        const bool dogru = yanit.pin != yanlisPin;
        // Only a right PIN can be remembered, and an answer without the wish doesn't clear a flag
        // that is already set.
        eimza.pinHatirlaniyor |= dogru && yanit.hatirla;
        co_await saat_.bekle(900);
        if (dogru)
            co_return;
        hata = u"PIN hatalı. Kalan deneme: "_s + QString::number(kalan);
    }
    throw KovenarHatasi(u"PIN_HATALI"_s, u"PIN hatalı."_s, 401);
}

} // namespace kovenar::ornekler
