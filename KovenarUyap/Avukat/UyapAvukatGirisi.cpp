#include "KovenarUyap/Avukat/UyapAvukatIstemcisi.h"

#include "KovenarAlan/Portal/UyapGirisMetni.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarUyap/Avukat/ImzaliGiris.h"
#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "KovenarUyap/Yanit/YanitSinifi.h"

// The log-in of the lawyer-portal client: with the card, in the portal's window, and by itself.
namespace kovenar::uyap {

namespace {

const QString girisIptal = u"GIRIS_IPTAL"_s;
const QString zamanAsimi = u"ZAMAN_ASIMI"_s;
// So long after her last request the user may still be at what the window shows.
constexpr qint64 pencereArasiMs = 300'000;

UyapHatasi pinGerekli()
{
    return UyapHatasi(u"NO_PIN"_s, u"PIN gerekli."_s);
}

UyapHatasi girisZamanAsimi()
{
    return UyapHatasi(zamanAsimi, u"UYAP girişi zamanında tamamlanamadı; lütfen yeniden deneyin."_s);
}

UyapAvukatIstemcisi::Engel beklemede()
{
    return {u"BEKLEME"_s, u"UYAP'a otomatik bağlantı bir süre bekletiliyor."_s};
}

Gorev<void> sinirliSurede(SaatPortu& saat, qint64 ms, Gorev<void> islem)
{
    const auto ilk = co_await ilkBiten(std::move(islem), saat.bekle(ms));
    if (ilk.index() == 1)
        throw girisZamanAsimi();
}

Gorev<void> yut(Gorev<void> gorev)
{
    try {
        co_await std::move(gorev);
    } catch (const IptalEdildi&) {
        throw;
    } catch (...) {
        co_return;
    }
}

} // namespace

// Closes the page of a log-in that comes to nothing, also when a newer one has overtaken it.
class UyapAvukatIstemcisi::GirisSayfasi
{
public:
    explicit GirisSayfasi(Sayfa sayfa)
        : sayfa_(std::move(sayfa))
    {}
    GirisSayfasi(const GirisSayfasi&) = delete;
    GirisSayfasi& operator=(const GirisSayfasi&) = delete;
    ~GirisSayfasi()
    {
        if (sayfa_)
            sayfa_->kapat();
    }

    WebOturumuPortu* operator->() const { return sayfa_.get(); }
    const Sayfa& paylas() const { return sayfa_; }
    void birak() { sayfa_ = nullptr; }

private:
    Sayfa sayfa_;
};

qint64 UyapAvukatIstemcisi::girisBaslat()
{
    durum_ = UyapOturumDurumu::baglaniyor;
    yayinla({baglantiDurumu(durum_), oturum().no + 1});
    yakalanan_.clear();
    secili_.reset();
    sonHata_.reset();
    sonHataKodu_.reset();
    return ++girisNo_;
}

void UyapAvukatIstemcisi::girisSuruyorMu(qint64 no) const
{
    if (no != girisNo_)
        throw UyapHatasi(girisIptal, u"Giriş iptal edildi."_s);
}

// --- With the card

Gorev<UyapJSON> UyapAvukatIstemcisi::eimzaIleGiris(KartPini pin)
{
    if (pin.metin().size() < 4)
        throw pinGerekli();
    co_return co_await kapsam_.yurut(eimzaGirisi(std::move(pin)));
}

Gorev<UyapJSON> UyapAvukatIstemcisi::eimzaGirisi(KartPini pin)
{
    const PortalOturumBilgisi onceki = oturum();
    const bool bitmisti = durum_ == UyapOturumDurumu::suresiDoldu;
    const qint64 kesmeNo = kesmeNo_;
    co_await eskiSayfayiKapat();
    const qint64 no = girisBaslat();
    const PinReddi pinReddi = std::make_shared<std::optional<UyapHatasi>>();
    try {
        co_await sinirliSurede(ortam_.saat, ortam_.girisSinirMs,
                               eimzaGirisiYap(std::move(pin), onceki.sahip, pinReddi));
    } catch (...) {
        const UyapHatasi sonuc = girisBasarisiz(std::current_exception(), no);
        // Nobody has given the session up: it is tried again.
        if (bitmisti && kesmeNo == kesmeNo_ && durum_ == UyapOturumDurumu::bagliDegil) {
            durum_ = UyapOturumDurumu::suresiDoldu;
            yayinla({baglantiDurumu(durum_), oturum().no, onceki.sahip, onceki.ad});
        }
        // The guard must hear what became of the PIN, also when the log-in was given up meanwhile.
        throw pinReddi->value_or(sonuc);
    }
    co_return UyapJSON::Nesne{{u"status"_s, hamDeger(UyapOturumDurumu::bagli)}};
}

Gorev<AdaletGirisImzasi> UyapAvukatIstemcisi::girisImzasi(KartPini pin, PinReddi pinReddi)
{
    try {
        // Whatever the card says about the PIN must arrive.
        co_return co_await iptalsiz(
            ortam_.adaletEimza->girisImzala(std::move(pin), uyapGirisMetni, adres_.guncel()));
    } catch (const KovenarHatasi& hata) {
        if (hata.kod == u"SIGN_FAIL" || hata.kod == u"IMZA_ZAMAN_ASIMI")
            *pinReddi = UyapHatasi::hatadan(std::current_exception());
        throw;
    }
}

Gorev<void> UyapAvukatIstemcisi::eimzaGirisiYap(KartPini pin, Sahip onceki, PinReddi pinReddi)
{
    const qint64 no = girisNo_;
    GirisSayfasi sayfa(co_await sayfaAc(false, no));
    co_await adresYokla();
    girisSuruyorMu(no);
    co_await adresiTekrarliAc(sayfa.paylas(), {}, no);
    if (const auto adres = sayfa->gecerliAdres()) {
        // Sent on to somebody else's page, from which the portal takes no signature.
        if (!adres_.uyapAdresiMi(*adres))
            throw UyapHatalari::girisSayfasiYok();
        adres_.guncelle(*adres);
    }

    const auto imza = co_await girisImzasi(pin, std::move(pinReddi));
    co_await iptalNoktasi();
    girisSuruyorMu(no);
    co_await imzaylaGir(sayfa.paylas(), imza);
    girisSuruyorMu(no);

    sayfa->gizleKapatincaAyarla(true);
    sayfa.birak();
    baglandi(imza.tcKimlikNo);
    // She may have another card in, with a PIN of its own.
    KartHedefi kart = pin.hedef().value_or(KartHedefi());
    kart.sahip = imza.tcKimlikNo;
    if (eimzaGirisiSonrasi_)
        kapsam_.baslat(
            yut(eimzaGirisiSonrasi_(KartPini::otomatik(pin.metin(), kart), onceki == imza.tcKimlikNo)));
}

Gorev<void> UyapAvukatIstemcisi::imzaylaGir(Sayfa sayfa, AdaletGirisImzasi imza)
{
    const auto sonuc =
        co_await ImzaliGiris::yap(std::move(sayfa), adres_.guncel(), u"/giris"_s, std::move(imza));
    if (sonuc.tur == ImzaliGiris::Sonuc::Tur::girildi)
        co_return;
    if (sonuc.tur == ImzaliGiris::Sonuc::Tur::oturumYok)
        throw UyapHatasi(u"NO_SESSION"_s, u"UYAP oturumu açılamadı."_s);
    const SayfaYaniti& yanit = sonuc.yanit;
    const auto json = UyapJSON::ayristir(QByteArrayView(yanit.govde));
    const auto sinif = YanitSinifi::sinifla(yanit.durum, json, yanit.metin());
    if (!sinif || sinif->kod == SinifKodu::oturum || sinif->kod == SinifKodu::diger) {
        const auto hata = json ? YanitBicimi::hata(*json) : std::nullopt;
        const QString olan = yanit.durum < 400 ? u"UYAP imza doğrulaması başarısız."_s
                                               : u"UYAP'ın giriş adresi HTTP %1 verdi."_s.arg(yanit.durum);
        throw UyapHatasi(u"WEB1_FAIL"_s, (olan + u' ' + (hata ? hata->ileti : QString())).trimmed());
    }
    hataKaydet(sinif, {}, yanit.durum);
    throw UyapHatasi(sinif->kod, sinif->mesaj, {{u"uyapHata"_s, sinif->json()}});
}

void UyapAvukatIstemcisi::baglandi(const Sahip& sahip)
{
    oturumTuru_ = u"eimza"_s;
    pencereden_ = std::exchange(izleniyor_, false);
    iceride_ = sayfa_ && !adres_.girisSayfasiMi(sayfa_->gecerliAdres().value_or(QUrl()));
    durum_ = UyapOturumDurumu::bagli;
    sahipAyarla(sahip);
    sonYoklama_ = {simdi(), true};
    if (soguma_.kod && soguma_.kod != SinifKodu::kota)
        soguma_ = {};
    durumuKaydet();
    sahibiSor();
}

UyapHatasi UyapAvukatIstemcisi::girisBasarisiz(const std::exception_ptr& hata, qint64 no)
{
    if (no != girisNo_)
        return UyapHatasi(girisIptal, u"Giriş iptal edildi."_s);
    const UyapHatasi sonuc = UyapHatasi::hatadan(hata);
    if (sonuc.kod == zamanAsimi)
        ++girisNo_;
    sayfayiKapat();
    if (sonuc.kod != girisIptal) {
        sonHata_ = sonuc.ileti;
        sonHataKodu_ = sonuc.kod;
    }
    return sonuc;
}

// --- Behind the PIN guard

struct UyapAvukatIstemcisi::KorumaliGiris
{
    bool otomatik;
    // As it was when the log-in was asked for.
    qint64 girisNo;
    qint64 kesmeNo;
    // The guard only passes on what a KovenarHatasi can carry.
    std::optional<UyapHatasi> ilkHata;
};

std::shared_ptr<UyapAvukatIstemcisi::KorumaliGiris> UyapAvukatIstemcisi::girisHazirla(bool otomatik) const
{
    return std::make_shared<KorumaliGiris>(KorumaliGiris{otomatik, girisNo_, kesmeNo_, {}});
}

PinKorumaPortu::Islem UyapAvukatIstemcisi::korunanGiris()
{
    // The log-in takes her window away, with what she has typed there and a bank's page that is open from it.
    if (iceride_ && sayfa_ && sayfa_->gosteriliyor() && sayfa_->pencereIsi() == PencereIsi::yarim)
        throw KovenarHatasi(u"PENCERE_ACIK"_s,
                            u"UYAP penceresinde süren bir işiniz var. Girişi o pencerede yapın ya da "
                            u"pencereyi kapatıp yeniden deneyin."_s,
                            409);
    return korunanGiris(girisHazirla(false));
}

// The guard may come to it late, even when this client is gone.
PinKorumaPortu::Islem UyapAvukatIstemcisi::korunanGiris(std::shared_ptr<KorumaliGiris> giris) const
{
    return [kendi = std::weak_ptr(kendi_), giris = std::move(giris)](KartPini pin) {
        const auto istemci = kendi.lock();
        if (!istemci)
            throw IptalEdildi();
        return (*istemci)->korumaliGirisYap(std::move(pin), giris);
    };
}

Gorev<void> UyapAvukatIstemcisi::korumaliGiris(std::optional<KartPini> pin, bool otomatik)
{
    const auto giris = girisHazirla(otomatik);
    std::exception_ptr hata;
    try {
        co_await ortam_.pinKoruma->korumaliCalistir(std::move(pin), korunanGiris(giris), KartYolu::uygulama);
        co_return;
    } catch (const IptalEdildi&) {
        throw;
    } catch (...) {
        hata = std::current_exception();
    }
    UyapHatasi sonuc = UyapHatasi::hatadan(hata);
    if (giris->ilkHata && giris->ilkHata->kod == sonuc.kod && giris->ilkHata->ekler.var(u"uyapHata"))
        sonuc.ekler.ayarla(u"uyapHata"_s, giris->ilkHata->ekler[u"uyapHata"]);
    throw sonuc;
}

Gorev<void> UyapAvukatIstemcisi::korumaliGirisYap(KartPini pin, std::shared_ptr<KorumaliGiris> giris)
{
    // The user may have connected or disconnected while the card was busy.
    if (giris->kesmeNo != kesmeNo_ || (giris->otomatik && giris->girisNo != girisNo_))
        throw UyapHatasi(girisIptal, u"Giriş iptal edildi."_s).kovenarHatasi();
    try {
        co_await eimzaIleGiris(std::move(pin));
    } catch (const UyapHatasi& h) {
        giris->ilkHata = h;
        throw h.kovenarHatasi();
    }
}

// --- In the portal's window

Gorev<UyapJSON> UyapAvukatIstemcisi::baglan()
{
    return kapsam_.yurut(pencereGirisi());
}

Gorev<UyapJSON> UyapAvukatIstemcisi::pencereGirisi()
{
    co_await eskiSayfayiKapat();
    const qint64 no = girisBaslat();
    try {
        co_await pencereyiAc(no);
    } catch (...) {
        throw girisBasarisiz(std::current_exception(), no);
    }
    pencereyiIzle(no);
    co_return UyapJSON::Nesne{{u"status"_s, hamDeger(durum_)}};
}

void UyapAvukatIstemcisi::pencereyiIzle(qint64 no)
{
    izleniyor_ = true;
    kapsam_.baslat(pencereGirisiniIzle(no, simdi()));
}

Gorev<void> UyapAvukatIstemcisi::pencereyiAc(qint64 no)
{
    GirisSayfasi sayfa(co_await sayfaAc(true, no));
    sayfa->gizleKapatincaAyarla(false);
    co_await adresYokla();
    girisSuruyorMu(no);
    co_await adresiTekrarliAc(sayfa.paylas(), u"/giris"_s, no);
    if (const auto adres = sayfa->gecerliAdres())
        adres_.guncelle(*adres);
    sayfa.birak();
}

Gorev<void> UyapAvukatIstemcisi::pencereGirisiniIzle(qint64 no, qint64 baslangic)
{
    const auto suruyor = [this, no] { return no == girisNo_ && durum_ == UyapOturumDurumu::baglaniyor; };
    while (suruyor()) {
        co_await ortam_.saat.bekle(2'000);
        if (!suruyor())
            co_return;
        const Sayfa sayfa = sayfa_;
        const bool sureDoldu = simdi() - baslangic > 900'000;
        if (!sayfa || sureDoldu) {
            sayfayiKapat();
            sonHata_ = sayfa ? u"Giriş süresi doldu (15 dakika)."_s : u"Giriş penceresi kapatıldı."_s;
            co_return;
        }
        const bool cerezVar = co_await ImzaliGiris::oturumCereziVarMi(sayfa);
        const QUrl adres = sayfa->gecerliAdres().value_or(QUrl());
        // The way in may lead over pages of others, and the portal gives its cookie before that.
        const bool iceride = adres_.uyapAdresiMi(adres) && !adres_.girisSayfasiMi(adres);
        if (!suruyor() || sayfa != sayfa_ || !cerezVar || !iceride)
            continue;
        adres_.guncelle(adres);
        sayfa->gizleKapatincaAyarla(true);
        baglandi({});
        co_return;
    }
}

// --- By itself

// The log-in takes the window away, with what she has begun there.
bool UyapAvukatIstemcisi::penceredeIsVar() const
{
    return sayfa_ && sayfa_->gosteriliyor() &&
           (sayfa_->pencereIsi() != PencereIsi::yok || std::abs(simdi() - sonElleIstek_) < pencereArasiMs);
}

Gorev<std::optional<UyapAvukatIstemcisi::Engel>> UyapAvukatIstemcisi::otoBaglanEngeli()
{
    otoBaglan_.yerelEngel.reset();
    if (otoBaglan_.saateUy(simdi()))
        durumuKaydet();
    if (otoBaglan_.d.elleKesildi)
        co_return Engel(u"ELLE_KESILDI"_s,
                        u"UYAP bağlantısını siz kestiniz; yeniden bağlanmak için Bağlan'a basın."_s);
    if (soguma_.aktifMi(simdi()))
        co_return Engel(u"SOGUMA"_s, YanitSinifi::sinifMesaji(*soguma_.kod));
    if (otoBaglan_.bekliyor(simdi()) || penceredeIsVar())
        co_return beklemede();
    const auto engel = co_await pinEngeli();
    if (engel && engel != beklemede())
        otoBaglan_.yerelEngel = engel->first;
    // The application may take its time, and she may have come to the window meanwhile.
    if (!engel && penceredeIsVar())
        co_return beklemede();
    co_return engel;
}

Gorev<std::optional<UyapAvukatIstemcisi::Engel>> UyapAvukatIstemcisi::pinEngeli()
{
    if (Tempo::geceMi(simdi(), sonOnPlanIstek_))
        co_return beklemede();
    if (!co_await ortam_.pinKoruma->sakliPinVar())
        co_return Engel(u"PIN_YOK"_s, u"Otomatik bağlantı için kayıtlı PIN yok."_s);
    const auto kontrol = co_await ortam_.adaletEimza->onKontrol();
    if (kontrol == AdaletEimzaOnKontrol::uygulamaKapali)
        co_return Engel(u"UYGULAMA_KAPALI"_s, u"Adalet E-İmza uygulaması kapalı."_s);
    if (kontrol == AdaletEimzaOnKontrol::kartYok)
        co_return Engel(u"KART_YOK"_s, u"E-imza kartı takılı değil."_s);
    co_return std::nullopt;
}

Gorev<void> UyapAvukatIstemcisi::otoBaglanDene()
{
    otoBaglan_.denemeBasladi(simdi());
    durumuKaydet();
    std::optional<UyapHatasi> hata;
    try {
        co_await sinirliSurede(ortam_.saat, 300'000, korumaliGiris({}, true));
    } catch (...) {
        hata = UyapHatasi::hatadan(std::current_exception());
    }
    if (!hata)
        otoBaglan_.basarili(simdi());
    else if (hata->kod != girisIptal)
        otoBaglan_.basarisiz(*hata, simdi());
    durumuKaydet();
}

Gorev<UyapJSON> UyapAvukatIstemcisi::otoBaglan()
{
    return kapsam_.yurut(iptalsiz(otoBaglanYap()));
}

Gorev<UyapJSON> UyapAvukatIstemcisi::otoBaglanYap()
{
    std::optional<Engel> engel;
    const bool gerekli = durum_ != UyapOturumDurumu::bagli && durum_ != UyapOturumDurumu::baglaniyor;
    if (gerekli && !otoBaglanSuruyor_) {
        otoBaglanSuruyor_ = true;
        const auto bitince = qScopeGuard([this] { otoBaglanSuruyor_ = false; });
        const qint64 no = girisNo_;
        engel = co_await otoBaglanEngeli();
        if (!engel && no == girisNo_)
            co_await otoBaglanDene();
    }
    UyapJSON::Nesne yanit{{u"ok"_s, durum_ == UyapOturumDurumu::bagli},
                          {u"status"_s, hamDeger(durum_)},
                          {u"otoBaglan"_s, otoBaglan_.durumJSON(simdi())}};
    if (engel) {
        yanit.ayarla(u"engel"_s, engel->first);
        yanit.ayarla(u"mesaj"_s, engel->second);
    }
    co_return yanit;
}

} // namespace kovenar::uyap
