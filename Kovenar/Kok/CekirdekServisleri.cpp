/*
 * Wires stores, modules and the agent core of this computer together and turns what they report
 * into events for the interface. The constructor connects the callbacks and begins to relay the
 * core's events, baslat() then launches the background tasks, and durdur() takes everything down
 * in steps. Logins and filings end in islemKaydet(), which logs them, keeps a short list and
 * publishes it. A flag in the user's preferences follows an account deletion whose outcome is
 * open, so that the question about the remaining data survives a restart.
 */
#include "Kovenar/Kok/CekirdekServisleri.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Kok/AsistanBaglama.h"
#include "Kovenar/Kok/KartOzeti.h"
#include "Kovenar/Kok/MotorVekili.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Sayfalar/Onay/SilinenHesapSorusu.h"
#include "Kovenar/Sayfalar/Taslak/GonderimSorunu.h"
#include "KovenarAlan/Ortak/OrtakDurum.h"
#include "KovenarAlan/Portal/PortalAdresleri.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarHizmetler/Kurulum/HesapSilme.h"
#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"
#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarUyap/WebOturumu/WebKitOturumFabrikasi.h"

#include <QProcessEnvironment>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QSysInfo>

namespace kovenar::arayuz {

namespace {

// The length of islemler_, the list of operations the interface shows.
constexpr qsizetype enCokIslem = 20;
constexpr qint64 sirSilmeAraligi = 3'000;
constexpr qint64 ayrilmaSuresi = 3'000;

// How far the deletion of an account has come that the server has not confirmed.
const QString silmeHali = u"hesapSilme"_s;
// The stored value has three states. Absent: no deletion is open. belirsiz: the server was asked,
// and its answer is not known. silinmis: the account seems gone, and the question or the clean-up
// is still due. Only the last makes baslat() ask at once.
const QString silmeBelirsiz = u"belirsiz"_s, silinmisGorunuyor = u"silinmis"_s;

// The name goes into the core's configuration and to the modules, so a computer without a host
// name gets a general word in place of an empty string.
QString cihazAdi()
{
    const auto ad = QSysInfo::machineHostName();
    return ad.isEmpty() ? u"Bilgisayar"_s : ad;
}

QString hataMetni(const std::exception& hata)
{
    // A cast of the pointer gives null for a foreign exception where a cast of the reference would
    // throw. The program's own errors carry their text as a QString, the others only as bytes,
    // which are read as UTF-8.
    const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
    return bizim ? bizim->ileti : QString::fromUtf8(hata.what());
}

// The interface has kinds of its own, in another order.
std::optional<OzelDurum> ozelDurumCevir(const std::optional<hizmet::OzelDurum>& durum)
{
    if (!durum)
        return std::nullopt;
    using Tur = hizmet::OzelDurum::Tur;
    // No default label, so that a compiler that warns about switches can point out a new kind. A
    // kind without a case of its own would leave the switch and come out as baglantiKaldirildi.
    switch (durum->tur) {
    case Tur::eskiAracCalisiyor:
        return OzelDurum{OzelDurum::Tur::eskiAracCalisiyor, durum->metin};
    case Tur::guncellemeGerekli:
        return OzelDurum{OzelDurum::Tur::guncellemeGerekli, durum->metin};
    case Tur::baskaBilgisayardaEtkin:
        // This kind and the last one go on without their text; only the first two carry it over.
        return OzelDurum{OzelDurum::Tur::baskaBilgisayardaEtkin, {}};
    case Tur::baglantiKaldirildi:
        break;
    }
    return OzelDurum{OzelDurum::Tur::baglantiKaldirildi, {}};
}

HesapGorunumu gorunumYap(const HesapBilgisi& hesap)
{
    const auto& k = hesap.kullanici;
    const auto eposta = k.eposta.value_or(QString());
    // Filled by position, so the order has to follow the fields of HesapGorunumu. An account
    // without a name shows its e-mail address, and one without either shows an empty string.
    return {k.ad.value_or(eposta),
            eposta,
            hesap.cihazAd.value_or(QSysInfo::machineHostName()),
            k.hesapTuru ? hamdan<HesapTuru>(*k.hesapTuru) : std::nullopt,
            k.ozellikler,
            k.id};
}

QString gonderimMetni(const YerelGonderimKaydi& kayit)
{
    // Each YazmaHukmu needs an entry: on a const QHash the operator gives an empty string for a
    // missing key, and the line would begin with nothing.
    static const QHash<YazmaHukmu, QString> sonuclar{
        {YazmaHukmu::yapildi, u"Evrak gönderildi"_s},
        {YazmaHukmu::reddedildi, u"UYAP evrakı kabul etmedi"_s},
        {YazmaHukmu::gonderilmedi, u"Evrak gönderilmedi"_s},
        {YazmaHukmu::belirsiz, u"Evrakın gidip gitmediği belirsiz"_s}};
    // The outcome has to stay in front, since islemKaydet() logs only what stands before the first
    // separator. Unit A, case 5 and work order 7 give "Evrak gönderildi · A · 5 · iş emri 7", of
    // which the log gets "Evrak gönderildi".
    QStringList parcalar{sonuclar[kayit.sonuc], kayit.birimAdi, kayit.dosyaNo};
    if (kayit.isEmriNo)
        parcalar.append(u"iş emri "_s + *kayit.isEmriNo);
    return parcalar.join(u" · "_s);
}

} // namespace

int KokAyari::ortamdakiPort()
{
    // An unset variable and one that is no number both read as 0 and so lead to the default port.
    // 65535 is still taken; 70000 and -1 are not.
    const int port = qEnvironmentVariableIntValue("TZ_AGENT_PORT");
    return port > 0 && port <= 65'535 ? port : altyapi::YerelSunucu::varsayilanPort;
}

// Members are built in the order of the header, not of this list. portlar_ comes after moduller_,
// whose portlariBagla() completes it, and taslaklar_ after cekirdek_, whose ag() it takes. The
// lambdas only store this here; they read members when they are called.
CekirdekServisleri::CekirdekServisleri(KullaniciTercihleri& tercihler, KokAyari ayar)
    : tercihler_(tercihler)
    , yapilandirma_{altyapi::UygulamaKimligi::paket(), cihazAdi(), ayar.port,
                    altyapi::DosyaGunlugu::varsayilanKlasor()}
    , kasa_(anahtarlik_, altyapi::DosyaAyarDeposu::varsayilanKlasor() + u"/silinecek-sirlar"_s)
    , ayarlar_(altyapi::DosyaAyarDeposu::varsayilanKlasor())
    , gunluk_(yapilandirma_.gunlukKlasoru, saat_)
    , kopru_(saat_)
    , webPencereleri_(std::make_shared<WebOturumPencereleri>())
    , moduller_({altyapi::DosyaAyarDeposu::varsayilanKlasor(),
                 kasa_,
                 saat_,
                 http_,
                 gunluk_,
                 &kopru_,
                 &sertifikaPenceresi_,
                 std::make_shared<uyap::WebKitOturumFabrikasi>(webPencereleri_),
                 &kopru_,
                 {yapilandirma_.cihazAd, yapilandirma_.kimlik.surum, &uyku_, ayar.uzaktanImzaOnayi,
                  [this] { return ayarlar_.oku().apiKokuDuzgun(); }}})
    , portlar_(portlariKur(ayar.onay ? ayar.onay : &onayPenceresi_))
    , cekirdek_(portlar_, yapilandirma_)
    , taslaklar_({cekirdek_.ag(), kasa_})
    , gonderim_({taslaklar_,
                 *portlar_.uyap,
                 {&kopru_, portlar_.imza, moduller_.kartSecici()},
                 saat_,
                 altyapi::DosyaAyarDeposu::varsayilanKlasor(),
                 yapilandirma_.kimlik.surum,
                 [this](const std::exception& hata) {
                     // A filing's error reaches the user as an event, with the text that
                     // GonderimSorunu makes of it.
                     kopru_.yayinla(IslemYarimKaldi{GonderimSorunu::hatadan(hata).ileti});
                 },
                 [this]() -> std::optional<QString> {
                     // Without a state of the shared module's client there is no card holder to
                     // name, and the answer is empty.
                     const JSONDegeri istasyon = moduller_.ortak().modul().istemci().durum();
                     if (istasyon.nullMu())
                         return std::nullopt;
                     return OrtakIstemciBilgisi::coz(istasyon).kartSahibiMetni();
                 },
                 [this](const YerelGonderimKaydi& kayit) {
                     // Three outcomes for the list: yapildi is true, reddedildi and gonderilmedi
                     // are false, and belirsiz stays empty, because it is neither a success nor a
                     // failure.
                     const bool belirsiz = kayit.sonuc == YazmaHukmu::belirsiz;
                     islemKaydet(gonderimMetni(kayit),
                                 belirsiz ? std::nullopt : std::optional(kayit.sonuc == YazmaHukmu::yapildi));
                 }})
{
    // This listener, the one for the gates and the one for retries are set through free functions
    // and hold this, so the destructor has to replace all three. An exception_ptr shows its text
    // only when it is thrown again.
    gorevHatasiDinle([this](const std::exception_ptr& hata) {
        try {
            std::rethrow_exception(hata);
        } catch (const std::exception& h) {
            gunluk_.hata(u"beklenmeyen hata: "_s + adsiz(QString::fromUtf8(h.what())));
        }
    });
    kapilariDinle([this](const QString& satir) { gunluk_.bilgi(satir); });
    gunluk_.bilgi(u"Kovenar %1 başladı"_s.arg(yapilandirma_.kimlik.surum));
    adresleriYaz();
    // Asked after adresleriYaz(), which reads the settings; ayarlariOku() keeps the same order.
    if (ayarlar_.okunamadi())
        gunluk_.hata(u"ayarlar.json okunamadı; varsayılan ayarlar geçerli"_s);
    // Subscribed before baslat() starts the core, so that its first events find a listener. The
    // task runs in kapsam_ and not in baslatma_, which durdur() cancels first; events that arise
    // while stopping are still relayed.
    kapsam_.baslat(olaylariAktar(cekirdek_.olaylar()));
    auto& cozucu = moduller_.arsiv().cozucu;
    cozucu.hesapAyarla({});
    // Passes on only a person who is there. An empty value is skipped, since clearing the resolver
    // is left to kisiAyrilinca below.
    kisiAboneligi_ = cekirdek_.kisi.dinle([this, &cozucu] {
        if (*cekirdek_.kisi)
            cozucu.hesapAyarla(*cekirdek_.kisi);
    });
    cekirdek_.sahipsizlerinSahibi = [this](const QString& kisi) {
        moduller_.arsiv().arsiv.sahipsizleriVer(kisi);
    };
    // What belongs to the person who leaves goes with them. The list of operations names units and
    // case numbers, which the next person must not see.
    cekirdek_.kisiAyrilinca = [this, &cozucu] {
        cozucu.hesapAyarla({});
        islemler_.clear();
        gonderim_.kisiAyrildi();
        moduller_.ortak().modul().kisiAyrildi();
    };
    cekirdek_.panelGonderimiAyarla(std::bind_front(&hizmet::PanelGonderimi::gonder, &panelGonderimi_));
    cekirdek_.isleriBitsin = [this] { return gonderim_.bitsin(); };
    // The person stays and only the work as a lawyer ends. The resolver and the list of operations
    // are therefore kept, unlike in kisiAyrilinca.
    cekirdek_.avukatlikBitince = [this] {
        gonderim_.kisiAyrildi();
        moduller_.ortak().modul().kisiAyrildi();
    };
    // The question for the keyring's password may have been sent away.
    yenidenDenenince([this] { anahtarligiYenidenSor(); });
    // Reads the current value when the change comes. A stream opened later starts with that value,
    // as olaylar() puts it among its first events.
    sunucuAboneligi_ = cekirdek_.sunucuHatasi.dinle(
        [this] { kopru_.yayinla(SunucuHatasiDegisti{*cekirdek_.sunucuHatasi}); });
}

void CekirdekServisleri::adresleriYaz()
{
    const Ayarlar ayarlar = ayarlar_.oku();
    const PortalAdresleri& portallar = PortalAdresleri::guncel();
    gunluk_.bilgi(
        u"adresler: sunucu %1, panel %2, UYAP %3, UETS %4, vatandaş portalı %5, imza uygulaması %6"_s.arg(
            ayarlar.apiKoku, ayarlar.webKoku, portallar.uyap, portallar.uets, portallar.vatandas,
            moduller_.imzaUygulamasi()));
    // Without regard to case: TZ_AGENT_PORT and HTTPS_PROXY are listed, PATH is not. The end
    // anchor belongs to the proxy branch alone, so the other two match by their beginning.
    static const QRegularExpression bizimkiler(u"^(TZ_|SECRET_BACKEND|.*_proxy$)"_s,
                                               QRegularExpression::CaseInsensitiveOption);
    // Takes a user name and password out of a proxy's address before it reaches the log:
    // u:p@host:80 becomes host:80. A scheme in front is captured and put back by the replacement.
    // The match is greedy and runs to the last @, so a password that contains one goes entirely.
    static const QRegularExpression parola(u"^([a-z0-9]+://)?.*@"_s);
    const auto ortam = QProcessEnvironment::systemEnvironment();
    for (const QString& ad : ortam.keys().filter(bizimkiler))
        gunluk_.bilgi(u"ortam değişkeni: %1=%2"_s.arg(ad, ortam.value(ad).replace(parola, u"\\1"_s)));
}

CekirdekServisleri::~CekirdekServisleri()
{
    // Members are destroyed after this body. A task that fails or a gate that reports during that
    // time must no longer reach gunluk_ through the old lambdas.
    gorevHatasiDinle([](const std::exception_ptr&) {});
    kapilariDinle({});
    yenidenDenenince({});
}

// Runs inside the constructor's initialiser list and may use only members declared before
// portlar_.
hizmet::CekirdekPortlari CekirdekServisleri::portlariKur(OnayPortu* onay)
{
    hizmet::CekirdekPortlari portlar{.onay = onay,
                                     .bildirim = kopru_,
                                     .kasa = kasa_,
                                     .ayarlar = ayarlar_,
                                     .gunluk = gunluk_,
                                     .saat = saat_,
                                     .http = http_};
    // Fills in the ports that the modules provide. uyap, uets and imza are not set above, yet
    // members declared later dereference or pass them on.
    moduller_.portlariBagla(portlar);
    return portlar;
}

// To be called once, as a second call would start each task again. They all run in baslatma_, so
// durdur() can cancel them together.
void CekirdekServisleri::baslat()
{
    baslatma_.baslat(motorunVekiliniIzle(saat_));
    baslatma_.baslat(cekirdek_.baslat());
    baslatma_.baslat(modulleriBaslat());
    baslatma_.baslat(sirlariSil());
    baslatma_.baslat(birimler_.ogren(durumlar()));
    // With the value belirsiz nothing is asked yet: silinmisseSor() waits until the core reports
    // that the account refuses this computer.
    if (tercihler_.metin(silmeHali) == silinmisGorunuyor)
        silmeSorusu_.degistir(silinenHesabiSor());
}

// What the closed keyring kept at a sign-out goes as soon as it is open.
Gorev<void> CekirdekServisleri::sirlariSil()
{
    for (;;) {
        // The wait stands before the check, so that continue cannot turn the loop into a busy one.
        // Only the cancelling of baslatma_ ends it.
        co_await saat_.bekle(sirSilmeAraligi);
        if (!kasa_.silinecekVar())
            continue;
        // The deletion runs on a thread of its own and does not hold up the caller's. That thread
        // is made only when there is something to delete.
        IsParcacigi parcacik;
        co_await parcacik.calistir([this] { kasa_.sozleriTut(); });
    }
}

// Their stored state is sealed with a key from the keyring.
Gorev<void> CekirdekServisleri::modulleriBaslat()
{
    co_await cekirdek_.kasayiBekle();
    // A stop may have come during the wait for the keyring. Without this point the modules could
    // still be started while durdur() is taking them down.
    co_await iptalNoktasi();
    moduller_.baslat();
}

Gorev<void> CekirdekServisleri::durdur()
{
    // First, so that no background task starts a module or opens a question once the stopping has
    // begun.
    baslatma_.iptalEt();
    // Side by side: a filing learns its outcome from the portal, at the latest when that stops.
    Gorev<void> gonderimler = kapsam_.yurut(gonderim_.durdur());
    co_await moduller_.durdur();
    // The core stops last: filings that are still ending can use it until here.
    co_await std::move(gonderimler);
    co_await cekirdek_.durdur();
}

Gorev<void> CekirdekServisleri::olaylariAktar(Akis<hizmet::CekirdekOlayi> akis)
{
    // The loop ends when the stream has no further event.
    while (const auto olay = co_await akis.sonraki()) {
        if (const auto* ozel = std::get_if<hizmet::cekirdek_olayi::OzelDurumDegisti>(&*olay)) {
            // Published before the question is considered, so the interface knows the new state by
            // the time it is asked.
            kopru_.yayinla(OzelDurumDegisti{ozelDurumCevir(ozel->durum)});
            silinmisseSor();
        } else if (const auto* hesap = std::get_if<hizmet::cekirdek_olayi::HesapDegisti>(&*olay)) {
            if (hesap->hesap) {
                // There it is; or another one.
                tercihler_.sil(silmeHali);
                silmeSorusu_.iptal();
            }
            kopru_.yayinla(
                HesapDegisti{hesap->hesap ? std::optional(gorunumYap(*hesap->hesap)) : std::nullopt});
        } else {
            // std::get throws for any other alternative, so a new kind of event needs a branch of
            // its own above this one.
            kopru_.yayinla(std::get<hizmet::cekirdek_olayi::McpOnayIstendi>(*olay).istek);
        }
    }
}

std::optional<HesapGorunumu> CekirdekServisleri::hesapGorunumu() const
{
    const auto& hesap = *cekirdek_.hesap;
    return hesap ? std::optional(gorunumYap(*hesap)) : std::nullopt;
}

Gorev<BaslangicDurumu> CekirdekServisleri::baslangicDurumu()
{
    // A snapshot of the account, the special state and the components; later changes come through
    // olaylar() and durumlar().
    co_return BaslangicDurumu{hesapGorunumu(), ozelDurumCevir(*cekirdek_.ozelDurum),
                              cekirdek_.durumMerkezi().bilesenler()};
}

Akis<BilesenHaritasi> CekirdekServisleri::durumlar()
{
    return cekirdek_.durumMerkezi().durumlar();
}

Akis<UygulamaOlayi> CekirdekServisleri::olaylar()
{
    // A new stream begins with the current state of these three, so a late listener misses
    // nothing. The list of operations is not among them and is fetched with uyapBilgisi().
    return kopru_.olayAkisi({OzelDurumDegisti{ozelDurumCevir(*cekirdek_.ozelDurum)},
                             HesapDegisti{hesapGorunumu()}, SunucuHatasiDegisti{*cekirdek_.sunucuHatasi}});
}

bool CekirdekServisleri::mesgulMu() const
{
    // One of the five is enough. uiIslemleri_ covers only the logins that run through
    // kayitliGiris(); a PIN question counts for as long as it is open.
    return kopru_.pinBekliyorMu() || uiIslemleri_ > 0 || gonderim_.suruyor() ||
           cekirdek_.yerelIstekSuruyor() || moduller_.ortak().cagriSuruyor();
}

Gorev<void> CekirdekServisleri::cikisYap()
{
    return cekirdek_.cikisYap();
}

Gorev<void> CekirdekServisleri::hesapSilindi()
{
    // The question may be the very caller of this method. silinenHesabiSor() therefore runs it
    // under iptalsiz(), so that this cancelling does not stop the clean-up it belongs to.
    silmeSorusu_.iptal();
    // What the program's end cuts short is asked about at the next start.
    tercihler_.yaz(silmeHali, silinmisGorunuyor);
    const QString klasor = altyapi::DosyaAyarDeposu::varsayilanKlasor();
    const bool bitti = co_await hizmet::silinenHesabiUnut(cekirdek_, portlar_, moduller_, gonderim_, klasor);
    // Removed even when something was left behind, because the message below then hands the rest
    // to the user. If the clean-up throws, this line is not reached, and the next start asks
    // again.
    tercihler_.sil(silmeHali);
    if (bitti)
        co_return;
    kopru_.yayinla(
        IslemYarimKaldi{u"Hesabınız silindi, ancak bu bilgisayarda saklanan UYAP verilerinin bir kısmı "
                        u"silinemedi. Kovenar'dan çıkıp şu klasörü kendiniz silin: "_s +
                        klasor});
}

void CekirdekServisleri::hesapSilmeBelirsiz(bool belirsiz)
{
    // false means that the server's answer is known and no question is open any more.
    if (!belirsiz) {
        tercihler_.sil(silmeHali);
        return;
    }
    tercihler_.yaz(silmeHali, silmeBelirsiz);
    // The core may have reported the refusal before the flag was written, and that event would not
    // come again. So the present state is checked at once.
    silinmisseSor();
}

void CekirdekServisleri::silinmisseSor()
{
    const auto& ozel = *cekirdek_.ozelDurum;
    if (ozel && ozel->tur == hizmet::OzelDurum::Tur::baglantiKaldirildi &&
        tercihler_.metin(silmeHali) == silmeBelirsiz) {
        // The flag moves on before the question is put. A repeated event then no longer finds
        // belirsiz and cannot ask twice, and after a restart baslat() takes it from here.
        tercihler_.yaz(silmeHali, silinmisGorunuyor);
        silmeSorusu_.degistir(silinenHesabiSor());
    }
}

// Runs in silmeSorusu_, where the arrival of an account cancels it. A refusal, or a token that is
// there by now, removes the flag, and the question does not return.
Gorev<void> CekirdekServisleri::silinenHesabiSor()
{
    // The interface first closes all questions of the one who has gone.
    co_await saat_.bekle(ayrilmaSuresi);
    // Somebody may have signed in meanwhile.
    if (co_await silinenHesabinVerileriniSor() && !cekirdek_.belirtecVar())
        co_await kapsam_.yurut(iptalsiz(hesapSilindi()));
    else
        tercihler_.sil(silmeHali);
}

Gorev<void> CekirdekServisleri::buBilgisayariEtkinYap()
{
    cekirdek_.buBilgisayariEtkinYap();
    co_return;
}

Gorev<void> CekirdekServisleri::yenidenBaglan(Bilesen bilesen)
{
    switch (bilesen) {
    case Bilesen::hesap:
        // Only for the account is the keyring asked again as well. The two cases below share the
        // refresh, not this step.
        anahtarlik_.yenidenSor();
        [[fallthrough]];
    case Bilesen::asistanlar:
    case Bilesen::esitleme:
        co_await cekirdek_.hesabiYenile();
        break;
    case Bilesen::rele:
        // Only switches the relay on and awaits nothing; the result shows in the states of the
        // components.
        cekirdek_.releAcikAyarla(true);
        break;
    case Bilesen::uyapAvukat:
        co_await uyapBaglan();
        break;
    case Bilesen::uets:
        co_await kapsam_.yurut(kayitliGiris(moduller_.uetsBaglan(), u"UETS bağlantısı"_s));
        break;
    case Bilesen::uyapVatandas:
        // Neither recorded in the list of operations nor counted by mesgulMu(), unlike the two
        // logins through kayitliGiris().
        co_await moduller_.vatandasBaglan();
        break;
    case Bilesen::eimza:
        break;
    }
}

Gorev<void> CekirdekServisleri::uyapBaglan()
{
    return kapsam_.yurut(kayitliGiris(moduller_.uyapBaglan(), u"Oturum açıldı · e-İmza ile"_s));
}

Gorev<void> CekirdekServisleri::kayitliGiris(Gorev<void> giris, QString basariMetni)
{
    ++uiIslemleri_;
    // Lowers the counter on every way out, also when the login is cancelled or throws. Otherwise
    // mesgulMu() would report work for ever.
    const auto bitince = qScopeGuard([this] { --uiIslemleri_; });
    try {
        co_await std::move(giris);
        islemKaydet(basariMetni, true);
    } catch (const IptalEdildi&) {
        // A cancelled login is no failure and leaves no entry. Handlers are tried in order, so
        // this one has to stand before the general one.
        throw;
    } catch (const std::exception& hata) {
        // Recorded and thrown again, so that the caller still learns of the failure.
        islemKaydet(hataMetni(hata), false);
        throw;
    }
}

Gorev<void> CekirdekServisleri::uyapOturumuKapat()
{
    co_await moduller_.uyapKes();
    // Reached only when the closing has not thrown, so just a real end of the session is listed.
    islemKaydet(u"Oturum kapatıldı"_s, true);
}

Gorev<UyapBilgisi> CekirdekServisleri::uyapBilgisi()
{
    // At a station's client nobody logs in through this computer's application.
    const bool calisiyor = moduller_.ortak().istemciMi() || co_await moduller_.adaletEimzaCalisiyorMu();
    co_return UyapBilgisi{calisiyor, islemler_};
}

// Puts one operation into the log, the list and an event. An empty basarili stands for an outcome
// that is not known.
void CekirdekServisleri::islemKaydet(const QString& aciklama, std::optional<bool> basarili)
{
    // Behind the first " · " stands which court's case it was.
    gunluk_.bilgi(u"işlem: "_s + adsiz(aciklama.section(u" · "_s, 0, 0)));
    // Newest first. Each call adds one entry, so removing one is enough to keep the limit: the
    // 21st pushes out the oldest.
    islemler_.prepend({QUuid::createUuid(), saat_.simdiMs(), aciklama, basarili});
    if (islemler_.size() > enCokIslem)
        islemler_.removeLast();
    // Sends the whole list and not the new entry alone, so a receiver can simply replace what it
    // has.
    kopru_.yayinla(UyapIslemleriDegisti{islemler_});
}

Gorev<EimzaBilgisi> CekirdekServisleri::eimzaBilgisi()
{
    return kartOzeti(moduller_);
}

Gorev<void> CekirdekServisleri::pinHatirlamaAyarla(bool hatirla)
{
    // Only switching it off has an effect here, and it deletes the stored PIN at once. Whether a
    // new PIN is kept is said with the PIN itself, in pinGir().
    if (!hatirla)
        co_await moduller_.imza().pinSil();
}

Gorev<void> CekirdekServisleri::mcpOnayYanitla(McpOnayIstegi istek, bool onay)
{
    return cekirdek_.mcpOnayYanitla(std::move(istek), onay);
}

Gorev<QList<AsistanDurumu>> CekirdekServisleri::asistanDurumlari()
{
    const auto& hesap = *cekirdek_.hesap;
    // Without an account each kind is checked against an empty list and still gets its entry.
    const auto istemciler = hesap ? hesap->mcpIstemcileri : QList<McpIstemcisi>();
    QList<AsistanDurumu> durumlar;
    for (const auto tur : butunDegerler<AsistanTuru>())
        durumlar.append({tur, hizmet::AsistanKurulumu::bagliMi(tur, istemciler), std::nullopt});
    co_return durumlar;
}

Gorev<AsistanEylemSonucu> CekirdekServisleri::asistanEylemiCalistir(AsistanTuru tur)
{
    return asistaniBagla(komutlar_, saat_, tur, mcpAdresi());
}

Gorev<UygulamaAyarlari> CekirdekServisleri::ayarlariOku()
{
    const QUrl kok(ayarlar_.oku().apiKokuDuzgun());
    // The interface gets the default server when the stored address is empty or invalid.
    // Notifications count as on until the user has chosen.
    co_return UygulamaAyarlari{tercihler_.acikMi(TercihAnahtari::bildirimler, true),
                               kok.isValid() && !kok.isEmpty() ? kok : QUrl(Ayarlar::varsayilanApiKoku),
                               ayarlar_.okunamadi()};
}

Gorev<void> CekirdekServisleri::ayarlariKaydet(UygulamaAyarlari yeni)
{
    tercihler_.yaz(TercihAnahtari::bildirimler, yeni.bildirimler);
    // Read first and changed in one field, so the other settings, such as webKoku, keep their
    // values. The notifications go to a different store, the user's preferences.
    auto ayarlar = ayarlar_.oku();
    ayarlar.apiKoku = yeni.apiKoku.toString(QUrl::FullyEncoded);
    cekirdek_.ayarlariKaydet(ayarlar);
    co_return;
}

} // namespace kovenar::arayuz
