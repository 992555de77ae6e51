#include "KovenarImza/Kart/Pkcs11Kart.h"

#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarImza/Kart/Pkcs11Oturumu.h"

#include <algorithm>
#include <cmath>

namespace kovenar::imza {

namespace {

// How often a card that the driver does not know yet gets time to settle.
constexpr int enCokBekleme = 2;
constexpr double olaganBekleme = 700;
constexpr double enUzunBekleme = 60'000;

struct Gorulen
{
    Surucu surucu;
    CK_SLOT_ID yuva;
    Sahip sahip;
};

QList<Sahip> sahipleri(const QList<Gorulen>& gorulenler)
{
    QList<Sahip> liste;
    std::ranges::transform(gorulenler, std::back_inserter(liste), &Gorulen::sahip);
    return liste;
}

bool herhangiBiri(const Surucu&, CK_SLOT_ID, const Pkcs11Kutuphanesi&)
{
    return true;
}

} // namespace

// One pass over the drivers: a card, or the error that tells the user most.
struct Pkcs11Kart::Gecis
{
    std::unique_ptr<AcikKart> kart;
    // The cards that were passed over for their holder.
    QList<Gorulen> gorulenler;
    // Of all cards that could be read.
    QList<QByteArray> seriNolari;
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

Gorev<PinBayraklari> Pkcs11Kart::pinBayraklari(Sahip sahip)
{
    try {
        co_return co_await kilit_.calistir(bayraklariOku(std::move(sahip)));
    } catch (const KovenarHatasi&) {
        co_return PinBayraklari::okunmadi(u"HATA"_s);
    }
}

Gorev<PinBayraklari> Pkcs11Kart::bayraklariOku(Sahip sahip)
{
    const auto sira = kesif_.denemeSirasi(aktif_);
    if (sira.isEmpty())
        co_return PinBayraklari::okunmadi(u"NO_DRIVER"_s);
    Gecis gecis = co_await gecisYap(sira, [this, sahip](const QList<Surucu>& s) {
        return sahip ? sahibinKartiniBul(s, sahip) : dolas(s, herhangiBiri);
    });
    PinBayraklari bayraklar;
    if (gecis.kart) {
        bayraklar = PinBayraklari::okunan(gecis.kart->bayrak);
        bayraklar.kart = gecis.kart->kimlik.serial;
        bayraklar.sahip = sahip;
    } else if (!gecis.gorulenler.isEmpty()) {
        bayraklar = PinBayraklari::okunmadi(u"BASKA_KART"_s);
        bayraklar.sahip = gecis.gorulenler.first().sahip;
    } else {
        bayraklar = PinBayraklari::okunmadi(gecis.hata ? gecis.hata->kod : u"HATA"_s);
    }
    gecis.kart.reset();
    co_await temizligiBekle();
    co_return bayraklar;
}

Gorev<std::optional<QList<Sahip>>> Pkcs11Kart::sahipler()
{
    return kilit_.calistir(sahipleriOku(kilit_.mesgul() ? gorulenler_ : QList<QByteArray>()));
}

Gorev<std::optional<QList<Sahip>>> Pkcs11Kart::sahipleriOku(QList<QByteArray> oncekiler)
{
    const Gecis gecis = co_await gecisYap(kesif_.denemeSirasi(aktif_), [this](const QList<Surucu>& sira) {
        return sahibinKartiniBul(sira, std::nullopt);
    });
    const auto duruyor = [&](const QByteArray& seriNo) { return gecis.seriNolari.contains(seriNo); };
    if (!oncekiler.isEmpty() && std::ranges::none_of(oncekiler, duruyor))
        co_return std::nullopt;
    co_return sahipleri(gecis.gorulenler);
}

Gorev<void> Pkcs11Kart::oturumdaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem)
{
    co_await kilit_.calistir(kartlaCalistir(std::move(pin), yazilabilir, std::move(islem)));
}

Gorev<void> Pkcs11Kart::kartlaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem)
{
    std::exception_ptr hata;
    try {
        const auto oturum = co_await Pkcs11Oturumu::ac(co_await kartAc(pin), yazilabilir, pin, saat_);
        co_await islem(*oturum);
    } catch (...) {
        hata = std::current_exception();
    }
    co_await temizligiBekle();
    if (hata)
        std::rethrow_exception(hata);
}

Gorev<std::unique_ptr<AcikKart>> Pkcs11Kart::kartAc(std::optional<KartPini> pin)
{
    const auto sira = kesif_.denemeSirasi(aktif_);
    if (sira.isEmpty())
        throw Pkcs11Hatalari::hata(u"NO_DRIVER"_s, u"PKCS#11 surucusu bulunamadi."_s);
    for (int bekleme = 0;; ++bekleme) {
        Gecis gecis = co_await gecisYap(sira, [this, pin](const QList<Surucu>& s) {
            return pin ? pininKartiniBul(s, *pin) : dolas(s, herhangiBiri);
        });
        if (gecis.kart)
            co_return std::move(gecis.kart);
        if (!gecis.taniniyor || bekleme == enCokBekleme)
            throw gecis.hata.value_or(Pkcs11Hatalari::kartYok());
        co_await saat_.bekle(tanimaBeklemesi());
    }
}

Gorev<Pkcs11Kart::Gecis> Pkcs11Kart::gecisYap(QList<Surucu> sira, Arama arama)
{
    Gecis gecis = co_await kartta(parcacik_, [arama = std::move(arama), sira] { return arama(sira); });
    if (gecis.kart)
        aktif_ = gecis.kart->surucu;
    gorulenler_ = gecis.seriNolari;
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

// The holder's card, else the first one, which tells by its own holder why it gets no PIN.
Pkcs11Kart::Gecis Pkcs11Kart::pininKartiniBul(const QList<Surucu>& sira, const KartPini& pin)
{
    if (!pin.aranan())
        return dolas(sira, herhangiBiri);
    Gecis gecis = sahibinKartiniBul(sira, pin.aranan());
    if (gecis.kart || gecis.gorulenler.isEmpty())
        return gecis;
    // One that hides its holder may yet be the right one.
    const auto susan = std::ranges::find(gecis.gorulenler, Sahip(), &Gorulen::sahip);
    const Gorulen secilen = susan == gecis.gorulenler.end() ? gecis.gorulenler.first() : *susan;
    return dolas({secilen.surucu}, [&](const Surucu&, CK_SLOT_ID yuva, const Pkcs11Kutuphanesi&) {
        return yuva == secilen.yuva;
    });
}

// Without a holder: all cards as passed over.
Pkcs11Kart::Gecis Pkcs11Kart::sahibinKartiniBul(const QList<Surucu>& sira, const Sahip& sahip)
{
    QList<Gorulen> gorulenler;
    Gecis gecis = dolas(sira, [&](const Surucu& surucu, CK_SLOT_ID yuva, const Pkcs11Kutuphanesi& k) {
        gorulenler.append({surucu, yuva, yuvadakininSahibi(k, yuva, saat_.simdiMs())});
        return sahip && gorulenler.last().sahip == sahip;
    });
    gecis.gorulenler = std::move(gorulenler);
    return gecis;
}

Pkcs11Kart::Gecis Pkcs11Kart::dolas(const QList<Surucu>& sira, const Secim& secim)
{
    Gecis gecis;
    for (const Surucu& surucu : sira) {
        try {
            gecis.kart = surucuyuDene(surucu, secim, gecis.seriNolari);
            if (gecis.kart)
                return gecis;
        } catch (const KovenarHatasi& hata) {
            if (hata.kod == u"CKR_TOKEN_NOT_RECOGNIZED" || hata.kod == u"CKR_DEVICE_ERROR")
                gecis.taniniyor = true;
            Pkcs11Hatalari::dahaAnlamli(gecis.hata, hata);
        }
    }
    return gecis;
}

// The first card that can be read and is chosen; null when none of those that can be read is.
std::unique_ptr<AcikKart> Pkcs11Kart::surucuyuDene(const Surucu& surucu, const Secim& secim,
                                                   QList<QByteArray>& seriNolari)
{
    const auto kitaplik = kutuphane(surucu.path);
    if (const CK_RV rv = kitaplik->baslat(); rv != CKR_OK)
        throw KovenarHatasi(u"SURUCU_BASLAMADI"_s, u"C_Initialize -> "_s + Pkcs11Hatalari::ckrAdi(rv), 500,
                            {{u"rv"_s, QString::number(rv)}});
    try {
        std::optional<KovenarHatasi> hata;
        bool okundu = false;
        for (const CK_SLOT_ID yuva : kitaplik->yuvalar()) {
            CK_TOKEN_INFO bilgi{};
            const CK_RV rv = kitaplik->tokenBilgisi(yuva, bilgi);
            if (rv == CKR_OK)
                seriNolari.append(QByteArray(reinterpret_cast<const char*>(bilgi.serialNumber),
                                             sizeof bilgi.serialNumber));
            if (rv != CKR_OK)
                Pkcs11Hatalari::dahaAnlamli(hata, Pkcs11Hatalari::hata(rv, u"C_GetTokenInfo"_s));
            else if (secim(surucu, yuva, *kitaplik))
                return std::make_unique<AcikKart>(parcacik_, parcacikYasiyor_, kitaplik, surucu, yuva, bilgi);
            okundu = okundu || rv == CKR_OK;
        }
        if (!okundu)
            throw hata.value_or(Pkcs11Hatalari::kartYok());
        kitaplik->bitir();
        return nullptr;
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
