#include "KovenarImza/Hizmet/ImzaHizmeti.h"

#include "KovenarImza/Kart/MachOMimarisi.h"
#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Zaman/IsoZaman.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <algorithm>

namespace kovenar::imza {

namespace {

constexpr qint64 pinSuresi = 120'000;
constexpr qint64 hizmetsizAralik = 3'000;
// The card service notices later than the driver that a card is gone.
constexpr qint64 kartGitmeBeklemesi = 700;
constexpr qsizetype enKisaPin = 4;

KovenarHatasi pinGerekli()
{
    return {u"NO_PIN"_s, u"PIN gerekli."_s, 500};
}

KovenarHatasi veriGerekli(const QString& ileti)
{
    return {u"NO_DATA"_s, ileti, 500};
}

KovenarHatasi sertifikaSecilmedi()
{
    return {u"SERTIFIKA_SECILMEDI"_s, u"İmza sertifikası seçilmedi; işlem yapılmadı."_s, 500};
}

// Ends an operation whose card holds several certificates, until the user has chosen.
struct SertifikaSorusu : KovenarHatasi
{
    SertifikaSorusu(KartPini kartinPini, QList<KartSertifikasi> sertifikalar, KartKimligi kimlik)
        : KovenarHatasi(sertifikaSecilmedi())
        , pin(std::move(kartinPini))
        , adaylar(std::move(sertifikalar))
        , kart(std::move(kimlik))
    {}

    KartPini pin;
    QList<KartSertifikasi> adaylar;
    KartKimligi kart;
};
using SoruKutusu = std::shared_ptr<std::optional<SertifikaSorusu>>;

// For the PIN guard the card's answer is what it was: the PIN has worked.
Gorev<void> soruyuTut(std::function<Gorev<void>(KartPini)> islem, KartPini pin, SoruKutusu soru)
{
    try {
        co_await islem(std::move(pin));
    } catch (const SertifikaSorusu& s) {
        soru->emplace(s);
    }
}

bool pinMi(const std::optional<QString>& pin)
{
    return pin && pin->size() >= enKisaPin;
}

// The routes of the signature card itself know no other way.
const HedefIstegi surucuyle{.yol = KartYolu::surucu};

// The PIN was kept from a card that is not its own.
bool baskaKartinPiniMi(const KovenarHatasi& hata)
{
    return hata.ayrinti[u"sebep"_s] == u"BASKA_KART";
}

// Why no card can be read, by the driver's error and what the system sees.
KartDurumu okunamayan(const std::optional<QString>& hata,
                      const std::optional<AkilliKartOkuyucu::Durum>& okuyucu,
                      const QString& surucuHatasi = {})
{
    using Hal = KartDurumu::Hal;
    if (!okuyucu)
        return {Hal::sorunlu, u"Akıllı kart hizmeti çalışmıyor"_s};
    if (!okuyucu->okuyucu)
        return {Hal::sorunlu, u"Kart okuyucu bağlı değil"_s};
    if (!okuyucu->kartVar)
        return {};
    if (hata == u"NO_CERT")
        return {Hal::sorunlu, u"Takılı kartta e-imza sertifikası yok"_s};
    if (hata == u"CKR_DEVICE_ERROR")
        return {Hal::sorunlu, u"Kart yanıt vermiyor; başka bir program kullanıyor olabilir"_s};
    if (!surucuHatasi.isEmpty())
        return {Hal::sorunlu, surucuHatasi};
    return {Hal::surucuEksik, u"Kart görünüyor, sürücüsü eksik"_s};
}

// For a handler: the error being handled as callers see it. A cancellation is none, and goes on.
KovenarHatasi hataCevir(const QString& kod)
{
    try {
        throw;
    } catch (const KovenarHatasi& hata) {
        return hata;
    } catch (const IptalEdildi&) {
        throw;
    } catch (const CadesHatasi&) {
        return {u"CADES_FAIL"_s, u"CAdES oluşturulamadı."_s, 500};
    } catch (const std::exception& hata) {
        return {kod, QString::fromUtf8(hata.what()), 500};
    }
}

std::optional<SurucuKisa> kisa(const std::optional<Surucu>& surucu)
{
    return surucu ? std::optional(SurucuKisa(*surucu)) : std::nullopt;
}

std::optional<QByteArray> baytlar(const std::optional<QString>& base64)
{
    return base64 ? base64Coz(*base64) : std::nullopt;
}

// Two certificates of one issuer read alike.
void ayirt(QList<SertifikaOgesi>& ogeler)
{
    const auto ekle = [&ogeler](const QString& neyi, auto deger) {
        const auto oncekiler = ogeler;
        for (SertifikaOgesi& oge : ogeler) {
            if (std::ranges::count_if(oncekiler, [&](const SertifikaOgesi& o) {
                    return o.cn == oge.cn && o.issuer == oge.issuer;
                }) > 1)
                oge.cn = oge.cn.value_or(QString()) + neyi.arg(deger(oge));
        }
    };
    ekle(u", bitişi %1"_s, [](const SertifikaOgesi& o) {
        const auto bitis = isoZamanCoz(o.notAfter.value_or(QString()));
        return bitis ? istanbulTarihi(*bitis) : u"?"_s;
    });
    ekle(u", seri no %1"_s, [](const SertifikaOgesi& o) { return o.serialNumber.value_or(u"?"_s); });
}

std::optional<KartSertifikasi> idyleBul(const QList<KartSertifikasi>& sertifikalar, const QString& id)
{
    const auto bulunan = std::ranges::find(sertifikalar, id, &KartSertifikasi::id);
    return bulunan == sertifikalar.end() ? std::nullopt : std::optional(*bulunan);
}

} // namespace

ImzaHizmeti::ImzaHizmeti(ImzaOrtami ortam)
    : ortam_(std::move(ortam))
    , hedefSecimi_(ortam_.kart, ortam_.adalet, ortam_.uyapKoku, ortam_.saat, ortam_.secimPortu)
    , koruma_(
          ortam_.korumaDosyasi, ortam_.kasa, [this] { return ortam_.kart.pinBayraklari(); },
          std::bind_front(&ImzaHizmeti::hedefSec, this), ortam_.saat)
{}

Gorev<TakiliKart> ImzaHizmeti::hedefSec(HedefIstegi istek)
{
    return eksigiSoyle(hedefSecimi_.sec(std::move(istek)));
}

// Without a card the user reads what the card's state says too, and that it was drawn where a driver can only
// tell that there was no answer.
template <class T>
Gorev<T> ImzaHizmeti::eksigiSoyle(Gorev<T> gorev, qint64 bekleme)
{
    std::optional<KovenarHatasi> hata;
    try {
        co_return co_await std::move(gorev);
    } catch (const KovenarHatasi& h) {
        hata = h;
    }
    static const QStringList kartsiz{u"NO_TOKEN"_s, u"NO_DRIVER"_s, u"CKR_DEVICE_ERROR"_s};
    if (kartsiz.contains(hata->kod)) {
        co_await ortam_.saat.bekle(hata->kod == u"CKR_DEVICE_ERROR" ? bekleme : 0);
        const KartDurumu durum = okunamayan(hata->kod, co_await ortam_.okuyucu());
        if (durum.hal == KartDurumu::Hal::sorunlu || hata->kod == u"NO_DRIVER")
            hata->ileti = durum.metin + u'.';
        else if (durum.hal == KartDurumu::Hal::takiliDegil && hata->kod == u"CKR_DEVICE_ERROR")
            hata->ileti = Pkcs11Hatalari::hata(u"CKR_DEVICE_REMOVED"_s, {}).ileti;
    }
    throw *hata;
}

// --- The PIN

Gorev<void> ImzaHizmeti::sectirerekCalistir(std::optional<KartPini> pin, PinIslemi islem, HedefIstegi istek,
                                            std::shared_ptr<const void> surucu)
{
    for (;;) {
        const auto soru = std::make_shared<SoruKutusu::element_type>();
        const auto tut = [this, islem, soru](KartPini secilen) {
            return eksigiSoyle(soruyuTut(islem, std::move(secilen), soru), kartGitmeBeklemesi);
        };
        co_await koruma_.kilitli(pin, tut, istek);
        if (!*soru)
            co_return;
        surucu.reset();
        const KartSertifikasi secilen = co_await kullaniciyaSectir((*soru)->adaylar, (*soru)->kart);
        pin = (*soru)->pin.sertifikayla(secilen.der);
    }
}

Gorev<void> ImzaHizmeti::secilenPinle(PinSecimi secim, PinIslemi islem)
{
    if (secim.acik && !pinMi(secim.acik->metin()))
        secim.acik.reset();
    if (!secim.acik && secim.sor && ortam_.pinPortu)
        return sorarakCalistir(std::move(secim), std::move(islem));
    if (!secim.acik && !secim.sakliKullan)
        throw pinGerekli();
    return kilitli(std::move(secim.acik), std::move(islem),
                   {.yol = secim.yol, .imzaci = std::move(secim.imzaci)});
}

// The remembered PIN where it may be used; else the card is settled, and its PIN asked for.
Gorev<void> ImzaHizmeti::sorarakCalistir(PinSecimi secim, PinIslemi islem)
{
    HedefIstegi istek{.yol = secim.yol, .imzaci = secim.imzaci};
    std::optional<KovenarHatasi> ret;
    if (!secim.sakliKullan || !co_await pinVarMi()) {
        ret = co_await koruma_.otomatikKontrol(istek);
    } else {
        try {
            co_return co_await kilitli(std::nullopt, islem, istek);
        } catch (const KovenarHatasi& hata) {
            if (hata.kod == u"PIN_KORUMA")
                ret = hata;
            else if (hata.kod != u"COK_KART")
                throw;
        }
    }
    for (;;) {
        istek.sorulur = true;
        const KartHedefi kart = (co_await hedefSec(istek)).hedef;
        const PinYaniti yanit = co_await pinSor(kart.pinGerekcesi(*secim.sor), ret);
        const KartPini pin = KartPini::elle(yanit.pin).hedefle(kart);
        try {
            co_await kilitli(pin, islem, istek);
        } catch (const KovenarHatasi& hata) {
            if (!baskaKartinPiniMi(hata))
                throw;
            ret = hata;
            continue;
        }
        if (yanit.hatirla)
            co_await sakla(pin);
        co_return;
    }
}

Gorev<void> ImzaHizmeti::sakla(KartPini pin)
{
    try {
        co_await koruma_.hatirla(std::move(pin));
    } catch (const std::exception& hata) {
        // The signature is made; the user only types the PIN again next time.
        qWarning("PIN saklanamadı: %s", hata.what());
    }
}

Gorev<PinYaniti> ImzaHizmeti::pinSor(QString gerekce, std::optional<KovenarHatasi> ret)
{
    const auto ilk = co_await ilkBiten(
        ortam_.pinPortu->pinIste(std::move(gerekce), ret ? std::optional(ret->ileti) : std::nullopt),
        ortam_.saat.bekle(pinSuresi));
    if (ilk.index() == 1)
        throw KovenarHatasi(HataKodlari::pinZamanAsimi, u"PIN 2 dakika içinde girilmedi; işlem yapılmadı."_s,
                            408);
    const PinYaniti& yanit = std::get<0>(ilk);
    if (!pinMi(yanit.pin))
        throw pinGerekli();
    co_return yanit;
}

Gorev<KartHedefi> ImzaHizmeti::kartSec()
{
    co_return (co_await hedefSec({.sorulur = true})).hedef;
}

Gorev<bool> ImzaHizmeti::pinVarMi(std::optional<QString> pin)
{
    if (pinMi(pin))
        co_return true;
    co_return co_await koruma_.kasadan(&PinKasasiPortu::pinVar);
}

Gorev<PinDurumuYaniti> ImzaHizmeti::pinDurum()
{
    const bool varMi = co_await pinVarMi();
    co_return PinDurumuYaniti{varMi, ortam_.kasa->kullanilabilir(), koruma_.durum()};
}

Gorev<KartDurumuYaniti> ImzaHizmeti::pinKartDurum()
{
    const auto bayraklar = co_await koruma_.bayraklar();
    co_return KartDurumuYaniti{bayraklar, koruma_.durum()};
}

Gorev<BasitYanit> ImzaHizmeti::pinKaydet(std::optional<QString> pin)
{
    if (!pinMi(pin))
        co_return BasitYanit{false, u"PIN en az 4 hane olmalı."_s, u"BAD_PIN"_s};
    if (!ortam_.kasa->kullanilabilir())
        co_return BasitYanit{false, u"Şifreli saklama kullanılamıyor (anahtarlık yok)."_s, u"NO_DPAPI"_s};
    try {
        co_await koruma_.hatirla(KartPini::elle(*pin));
    } catch (...) {
        co_return BasitYanit::hata(hataCevir(u"NO_DPAPI"_s));
    }
    co_return BasitYanit{};
}

Gorev<BasitYanit> ImzaHizmeti::pinSil()
{
    co_await koruma_.unut();
    co_return BasitYanit{};
}

// --- Driver and certificates

DetectYaniti ImzaHizmeti::surucuAlgila() const
{
    const auto surucu = ortam_.kart.aktifSurucu();
    return {surucu.has_value(), kisa(surucu)};
}

DiscoverYaniti ImzaHizmeti::surucuKesfet() const
{
    return {true, ortam_.kart.suruculer(), kisa(ortam_.kart.aktifSurucu())};
}

EsignSaglik ImzaHizmeti::saglik() const
{
    const auto surucu = ortam_.kart.aktifSurucu();
    return {surucu.has_value(), kisa(surucu)};
}

// The driver found here cannot be loaded into this program.
bool ImzaHizmeti::kartUygunsuz() const
{
    const auto surucu = ortam_.kart.aktifSurucu();
    return surucu && !MachOMimarisi::surucuUyumluMu(surucu->path);
}

Gorev<std::optional<KartDurumu>> ImzaHizmeti::kartDurumu()
{
    const bool uygunsuz = kartUygunsuz();
    const auto bayraklar = uygunsuz ? PinBayraklari() : co_await koruma_.bayraklar();
    if (bayraklar.neden == u"MESGUL")
        co_return std::nullopt;
    const KartDurumu takili{KartDurumu::Hal::hazir, u"Kart takılı"_s};
    if (bayraklar.okundu)
        co_return takili;
    const auto okuyucu = co_await ortam_.okuyucu();
    KartDurumu durum = okunamayan(bayraklar.neden, okuyucu, bayraklar.surucuHatasi);
    // The signing application may go on showing a card that was drawn.
    const bool bos = okuyucu && !okuyucu->kartVar;
    const bool uygulamadan = !uygunsuz && !bos;
    if (uygulamadan ? (co_await ortam_.adalet.onKontrol(ortam_.uyapKoku)).hazir
                    : uygunsuz && durum.hal == KartDurumu::Hal::surucuEksik)
        durum = takili;
    durum.uygulamadan = uygulamadan;
    co_return durum;
}

Gorev<std::optional<bool>> ImzaHizmeti::kartHazirMi()
{
    const auto durum = co_await kartDurumu();
    co_return durum ? std::optional(durum->hazir()) : std::nullopt;
}

Gorev<bool> ImzaHizmeti::kartDegisimiBekle(qint64 ms)
{
    // A lid may have been closed meanwhile.
    const auto ilk = co_await ilkBiten(degisimler_.sonraki(), ortam_.saat.uykudaDaBekle(ms));
    if (ilk.index() == 1)
        co_return false;
    if (!std::get<0>(ilk)) {
        co_await ortam_.saat.bekle(hizmetsizAralik);
        degisimler_ = ortam_.okuyucuDegisimleri();
    }
    co_return true;
}

Gorev<Sahip> ImzaHizmeti::kartSahibi()
{
    QList<Sahip> sahipler;
    try {
        // The application signs the log-ins: its cards count too.
        for (const TakiliKart& kart : co_await hedefSecimi_.takililar({.yol = KartYolu::uygulama}))
            sahipler.append(kart.hedef.sahip);
    } catch (const KovenarHatasi&) {
        co_return std::nullopt;
    }
    if (birKisininMi(sahipler))
        co_return tekSahip(sahipler);
    // Of several persons' cards the remembered PIN's is the one that signs unattended.
    const auto pin = co_await koruma_.kasadan(&PinKasasiPortu::pinOku);
    co_return pin ? pin->sahip() : std::nullopt;
}

Gorev<AdaletEImzaIstemcisi::OnUcus> ImzaHizmeti::onKontrol() const
{
    auto durum = co_await ortam_.adalet.onKontrol(ortam_.uyapKoku);
    if (!durum.hazir)
        co_return durum;
    try {
        const auto bilgi = co_await ortam_.adalet.sertifikaBilgisi(ortam_.uyapKoku);
        const auto bitis = isoZamanCoz(bilgi ? bilgi->bitis.value_or(QString()) : QString());
        // UYAP decides for itself whether it lets her in.
        if (bitis && *bitis < ortam_.saat.simdiMs())
            durum.message = u"İmza sertifikanızın süresi %1 tarihinde doldu."_s.arg(istanbulTarihi(*bitis));
    } catch (const KovenarHatasi&) {
        // It was ready a moment ago.
    }
    co_return durum;
}

Gorev<SertifikaListesiYaniti> ImzaHizmeti::sertifikalar(std::optional<QString> pin)
{
    std::optional<KovenarHatasi> hata;
    try {
        co_return co_await koruma_.kilitli(
            pin ? std::optional(KartPini::elle(*pin)) : std::nullopt,
            [this](KartPini secilen) { return sertifikaListesiOku(std::move(secilen)); }, surucuyle);
    } catch (...) {
        hata = hataCevir(u"ERR"_s);
    }
    const bool durduruldu = hata->kod == u"PIN_KORUMA";
    if (!durduruldu && hata->kod != u"NO_PIN")
        co_return SertifikaListesiYaniti{.driver = kisa(ortam_.kart.aktifSurucu()),
                                         .error = hata->ileti,
                                         .code = hata->kod,
                                         .pinKoruma = pinKorumaMi(*hata)};
    SertifikaListesiYaniti yanit = co_await kartSertifikalari();
    if (durduruldu) {
        yanit.pinKoruma = true;
        yanit.uyari = hata->ileti;
    }
    co_return yanit;
}

Gorev<SertifikaListesiYaniti> ImzaHizmeti::kartSertifikalari()
{
    try {
        co_return co_await sertifikaListesiOku(std::nullopt);
    } catch (...) {
        const auto hata = hataCevir(u"ERR"_s);
        co_return SertifikaListesiYaniti{
            .driver = kisa(ortam_.kart.aktifSurucu()), .error = hata.ileti, .code = hata.kod};
    }
}

Gorev<SertifikaListesiYaniti> ImzaHizmeti::sertifikaListesiOku(std::optional<KartPini> pin)
{
    const bool pinsiz = !pin;
    auto liste = co_await ortam_.kart.oturumAc(
        std::move(pin), false, [](KartOturumu& oturum) -> Gorev<QList<SertifikaOgesi>> {
            QList<SertifikaOgesi> ogeler;
            for (const KartSertifikasi& sertifika : co_await oturum.sertifikalar())
                ogeler.append(SertifikaOgesi::yap(sertifika, oturum.kart()));
            co_return ogeler;
        });
    co_return SertifikaListesiYaniti{.ok = true,
                                     .driver = kisa(ortam_.kart.aktifSurucu()),
                                     .certs = std::move(liste),
                                     .needLogin = pinsiz};
}

Gorev<KartSertifikasi> ImzaHizmeti::sertifikaSec(KartOturumu& oturum, KartPini pin,
                                                 std::optional<QString> istenen, bool sorulur)
{
    const auto hepsi = co_await oturum.sertifikalar();
    if (!pin.sertifika().isEmpty()) {
        const auto secilen = std::ranges::find(hepsi, pin.sertifika(), &KartSertifikasi::der);
        if (secilen != hepsi.end())
            co_return *secilen;
        throw sertifikaSecilmedi();
    }
    const auto adaylar = SertifikaSecimi::imzaSertifikalari(hepsi);
    if (!istenen && adaylar.size() > 1 && sorulur && ortam_.secimPortu)
        throw SertifikaSorusu(std::move(pin), adaylar, oturum.kart());
    if (const auto secilen = istenen ? idyleBul(hepsi, *istenen) : SertifikaSecimi::sec(hepsi))
        co_return *secilen;
    throw Pkcs11Hatalari::hata(u"NO_CERT"_s, u"Sertifika bulunamadi."_s);
}

Gorev<KartSertifikasi> ImzaHizmeti::kullaniciyaSectir(QList<KartSertifikasi> adaylar, KartKimligi kart)
{
    QList<SertifikaOgesi> ogeler;
    for (const KartSertifikasi& aday : adaylar) {
        SertifikaOgesi oge = SertifikaOgesi::yap(aday, kart);
        // Some cards give several certificates one id, or none.
        if (std::ranges::find(ogeler, oge.id, &SertifikaOgesi::id) != ogeler.end())
            oge.id += u'#' + QString::number(ogeler.size());
        ogeler.append(std::move(oge));
    }
    ayirt(ogeler);
    const auto sira = co_await soruSirasi_.al();
    const auto ilk =
        co_await ilkBiten(ortam_.secimPortu->sec(ogeler), ortam_.saat.bekle(SertifikaSecimPortu::sureMs));
    const auto id = ilk.index() == 0 ? std::get<0>(ilk) : std::nullopt;
    const auto secilen = std::ranges::find(ogeler, id, &SertifikaOgesi::id);
    if (secilen == ogeler.end())
        throw sertifikaSecilmedi();
    co_return adaylar[secilen - ogeler.begin()];
}

// --- Signatures over callers' data

// Callers may send hundreds of megabytes; the program goes on meanwhile. In the order of their coming, so
// that a large request keeps its place in the card's queue. Its card is the one that is in when it comes.
Gorev<ImzaHizmeti::Istenen> ImzaHizmeti::istegiOku(QString pin, std::optional<QString> base64)
{
    GorevKapsami kapsam;
    auto bagli = kapsam.yurut(koruma_.kartaBagla(KartPini::elle(std::move(pin)), surucuyle));
    const auto sira = co_await okumaSirasi_.al();
    auto icerik = co_await arkaPlanda([base64 = std::move(base64)] {
        auto veri = baytlar(base64);
        const QByteArray ozet = veri ? sha256(*veri) : QByteArray();
        return std::pair(std::move(veri), ozet);
    });
    co_return Istenen{co_await std::move(bagli), std::move(icerik.first), icerik.second};
}

Gorev<SerbestImzaYaniti> ImzaHizmeti::imzala(SerbestImzaIstegi istek)
{
    if (!pinMi(istek.pin))
        co_return SerbestImzaYaniti::hata(pinGerekli());
    try {
        Istenen istenen = co_await istegiOku(*istek.pin, std::move(istek.dataBase64));
        if (!istenen.veri)
            co_return SerbestImzaYaniti::hata(veriGerekli(u"dataBase64 gerekli."_s));
        co_return co_await kilitli(
            istenen.pin.pin,
            [this, ozet = istenen.ozet, id = istek.certId](KartPini pin) {
                return ortam_.kart.oturumAc(pin, true, [this, pin, ozet, id](KartOturumu& oturum) {
                    return hamImzala(oturum, pin, ozet, id);
                });
            },
            {}, std::move(istenen.pin.kart.surucu));
    } catch (...) {
        co_return SerbestImzaYaniti::hata(hataCevir(u"IMZA_HATA"_s));
    }
}

Gorev<SerbestImzaYaniti> ImzaHizmeti::hamImzala(KartOturumu& oturum, KartPini pin, QByteArray ozet,
                                                std::optional<QString> istenen)
{
    const KartSertifikasi sertifika = co_await sertifikaSec(oturum, std::move(pin), std::move(istenen), true);
    const QByteArray imza =
        co_await oturum.imzala(ozettenDigestInfo(OzetAlgoritmasi::sha256, ozet), sertifika);
    co_return SerbestImzaYaniti{.ok = true,
                                .signatureBase64 = base64Yaz(imza),
                                .certBase64 = base64Yaz(sertifika.der),
                                .certInfo = sertifika.bilgi};
}

Gorev<CadesYaniti> ImzaHizmeti::cades(CadesIstegi istek)
{
    if (!pinMi(istek.pin))
        co_return CadesYaniti::hata(pinGerekli());
    CadesBes::Girdi girdi{.mesajOzeti = baytlar(istek.digestBase64),
                          .ayrik = istek.detached.value_or(true),
                          .profil = CadesBes::Profil::genel};
    // A signature over anything but a whole SHA-256 would verify nowhere.
    const bool ozetli = girdi.mesajOzeti && girdi.mesajOzeti->size() == 32;
    try {
        Istenen istenen = co_await istegiOku(*istek.pin, ozetli ? std::nullopt : std::move(istek.dataBase64));
        if (!ozetli) {
            if (!istenen.veri)
                co_return CadesYaniti::hata(veriGerekli(u"dataBase64 veya digestBase64 gerekli."_s));
            girdi.mesajOzeti = istenen.ozet;
            girdi.icerik = istenen.veri;
        }
        const QByteArray cms = co_await kilitli(
            istenen.pin.pin,
            [this, girdi, id = istek.certId](KartPini pin) {
                return ortam_.kart.oturumAc(pin, true, [this, pin, girdi, id](KartOturumu& oturum) {
                    return cadesImzala(oturum, pin, girdi, id, true);
                });
            },
            {}, std::move(istenen.pin.kart.surucu));
        imzaciyiDenetle(cms, {}, ortam_.saat.simdiMs());
        co_return CadesYaniti{.ok = true, .cmsBase64 = base64Yaz(cms), .size = cms.size()};
    } catch (...) {
        co_return CadesYaniti::hata(hataCevir(u"CADES_FAIL"_s));
    }
}

Gorev<QByteArray> ImzaHizmeti::cadesImzala(KartOturumu& oturum, KartPini pin, CadesBes::Girdi girdi,
                                           std::optional<QString> istenen, bool sorulur)
{
    KartSertifikasi sertifika = co_await sertifikaSec(oturum, std::move(pin), std::move(istenen), sorulur);
    co_return co_await sertifikaylaImzala(oturum, std::move(girdi), std::move(sertifika));
}

Gorev<QByteArray> ImzaHizmeti::sertifikaylaImzala(KartOturumu& oturum, CadesBes::Girdi girdi,
                                                  KartSertifikasi sertifika)
{
    girdi.sertifikaDer = sertifika.der;
    girdi.imzaZamani = ortam_.saat.simdiMs();
    return CadesBes::imzala(std::move(girdi), [&oturum, sertifika = std::move(sertifika)](QByteArray veri) {
        return oturum.ozetleyipImzala(veri, sertifika);
    });
}

} // namespace kovenar::imza
