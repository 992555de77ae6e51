#include "KovenarImza/Kart/Pkcs11Kart.h"

#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarImza/Kart/Pkcs11Oturumu.h"

#include <cmath>

namespace kovenar::imza {

namespace {

// How often a card that the driver does not know yet gets time to settle.
constexpr int enCokBekleme = 2;
constexpr double olaganBekleme = 700;
constexpr double enUzunBekleme = 60'000;

} // namespace

// One pass over the drivers: a card, or the error that tells the user most.
struct Pkcs11Kart::Gecis
{
    std::unique_ptr<AcikKart> kart;
    std::optional<KovenarHatasi> hata;
    // A card is there but was not recognised (yet).
    bool taniniyor = false;
};

Pkcs11Kart::Pkcs11Kart(SurucuKesfi kesif, SaatPortu& saat)
    : Pkcs11Kart(std::move(kesif), saat, &Pkcs11Kutuphanesi::yukle)
{}

Pkcs11Kart::Pkcs11Kart(SurucuKesfi kesif, SaatPortu& saat, Yukleyici yukleyici)
    : kesif_(std::move(kesif))
    , saat_(saat)
    , yukleyici_(std::move(yukleyici))
    , kilit_(saat)
{}

Pkcs11Kart::~Pkcs11Kart() = default;

std::optional<Surucu> Pkcs11Kart::aktifSurucu() const
{
    return aktif_ ? aktif_ : SurucuKesfi::sirala(kesif_.suruculer());
}

Gorev<PinBayraklari> Pkcs11Kart::pinBayraklari()
{
    try {
        co_return co_await kilit_.calistir(bayraklariOku());
    } catch (const KovenarHatasi&) {
        co_return PinBayraklari::okunmadi(u"HATA"_s);
    }
}

Gorev<PinBayraklari> Pkcs11Kart::bayraklariOku()
{
    const auto sira = kesif_.denemeSirasi(aktif_);
    if (sira.isEmpty())
        co_return PinBayraklari::okunmadi(u"NO_DRIVER"_s);
    Gecis gecis = co_await gecisYap(sira);
    auto bayraklar = gecis.kart ? PinBayraklari::okunan(gecis.kart->bayrak)
                                : PinBayraklari::okunmadi(gecis.hata ? gecis.hata->kod : u"HATA"_s);
    if (gecis.kart)
        bayraklar.kart = gecis.kart->kimlik.serial;
    gecis.kart.reset();
    co_await temizligiBekle();
    co_return bayraklar;
}

Gorev<void> Pkcs11Kart::oturumdaCalistir(std::optional<QString> pin, bool yazilabilir, Islem islem)
{
    co_await kilit_.calistir(kartlaCalistir(std::move(pin), yazilabilir, std::move(islem)));
}

Gorev<void> Pkcs11Kart::kartlaCalistir(std::optional<QString> pin, bool yazilabilir, Islem islem)
{
    std::exception_ptr hata;
    try {
        const auto oturum = co_await Pkcs11Oturumu::ac(co_await kartAc(), yazilabilir, std::move(pin), saat_);
        co_await islem(*oturum);
    } catch (...) {
        hata = std::current_exception();
    }
    co_await temizligiBekle();
    if (hata)
        std::rethrow_exception(hata);
}

Gorev<std::unique_ptr<AcikKart>> Pkcs11Kart::kartAc()
{
    const auto sira = kesif_.denemeSirasi(aktif_);
    if (sira.isEmpty())
        throw Pkcs11Hatalari::hata(u"NO_DRIVER"_s, u"PKCS#11 surucusu bulunamadi."_s);
    for (int bekleme = 0;; ++bekleme) {
        Gecis gecis = co_await gecisYap(sira);
        if (gecis.kart)
            co_return std::move(gecis.kart);
        if (!gecis.taniniyor || bekleme == enCokBekleme)
            throw gecis.hata.value_or(Pkcs11Hatalari::kartYok());
        co_await saat_.bekle(tanimaBeklemesi());
    }
}

Gorev<Pkcs11Kart::Gecis> Pkcs11Kart::gecisYap(QList<Surucu> sira)
{
    Gecis gecis = co_await kartta(parcacik_, [this, sira] { return acikKartBul(sira); });
    if (gecis.kart)
        aktif_ = gecis.kart->surucu;
    co_return gecis;
}

// Closing a session and finalising a driver are queued on the card thread; the answer comes after them.
Gorev<void> Pkcs11Kart::temizligiBekle()
{
    co_await iptalsiz(parcacik_.calistir([] {}));
}

qint64 Pkcs11Kart::tanimaBeklemesi() const
{
    bool sayi = false;
    const double ms = kesif_.ortam().value(u"TZ_KART_TANIMA_BEKLE_MS"_s).toDouble(&sayi);
    return qint64(sayi && std::isfinite(ms) && ms >= 0 ? qMin(ms, enUzunBekleme) : olaganBekleme);
}

Pkcs11Kart::Gecis Pkcs11Kart::acikKartBul(const QList<Surucu>& sira)
{
    Gecis gecis;
    for (const Surucu& surucu : sira) {
        try {
            gecis.kart = surucuyuDene(surucu);
            return gecis;
        } catch (const KovenarHatasi& hata) {
            if (hata.kod == u"CKR_TOKEN_NOT_RECOGNIZED" || hata.kod == u"CKR_DEVICE_ERROR")
                gecis.taniniyor = true;
            Pkcs11Hatalari::dahaAnlamli(gecis.hata, hata);
        }
    }
    return gecis;
}

// Answers the first slot whose card can be read.
std::unique_ptr<AcikKart> Pkcs11Kart::surucuyuDene(const Surucu& surucu)
{
    const auto kitaplik = kutuphane(surucu.path);
    if (const CK_RV rv = kitaplik->baslat(); rv != CKR_OK)
        throw KovenarHatasi(u"SURUCU_BASLAMADI"_s, u"C_Initialize -> "_s + Pkcs11Hatalari::ckrAdi(rv), 500,
                            {{u"rv"_s, QString::number(rv)}});
    try {
        std::optional<KovenarHatasi> hata;
        for (const CK_SLOT_ID yuva : kitaplik->yuvalar()) {
            CK_TOKEN_INFO bilgi{};
            const CK_RV rv = kitaplik->tokenBilgisi(yuva, bilgi);
            if (rv == CKR_OK)
                return std::make_unique<AcikKart>(parcacik_, parcacikYasiyor_, kitaplik, surucu, yuva, bilgi);
            Pkcs11Hatalari::dahaAnlamli(hata, Pkcs11Hatalari::hata(rv, u"C_GetTokenInfo"_s));
        }
        throw hata.value_or(Pkcs11Hatalari::kartYok());
    } catch (const KovenarHatasi&) {
        kitaplik->bitir();
        throw;
    }
}

std::shared_ptr<const Pkcs11Kutuphanesi> Pkcs11Kart::kutuphane(const QString& yol)
{
    auto& kitaplik = kutuphaneler_[kesif_.tablo.anahtar(yol)];
    if (!kitaplik)
        kitaplik = yukleyici_(yol);
    return kitaplik;
}

} // namespace kovenar::imza
