#include "KovenarImza/Kart/Pkcs11Kart.h"

#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarImza/Kart/Pkcs11Oturumu.h"
#include "KovenarTemel/KapiGunlugu.h"

#include <QFileInfo>
#include <QSet>

#include <algorithm>
#include <cmath>

namespace kovenar::imza {

namespace {

// How often a card that the driver does not know yet gets time to settle.
constexpr int enCokBekleme = 2;
constexpr double olaganBekleme = 700;
constexpr double enUzunBekleme = 60'000;
constexpr qint64 tanimaOmru = 60'000;
constexpr qint64 ilkYeniden = 5'000;

void gunlugeYaz(const QString& surucu, const QString& olan)
{
    kapidaOlan(u"kart sürücüsü "_s + surucu, olan);
}

PinBayraklari okunmadi(const KovenarHatasi& hata)
{
    auto bayraklar = PinBayraklari::okunmadi(hata.kod);
    if (Pkcs11Hatalari::surucuAcilmadiMi(hata.kod))
        bayraklar.surucuHatasi = hata.ileti;
    return bayraklar;
}

// What its slots hold.
QString yuvaDurumlari(const QList<CK_RV>& yanitlar)
{
    QStringList durumlar;
    for (const CK_RV rv : yanitlar)
        durumlar.append(rv == CKR_OK                  ? u"kart"_s
                        : rv == CKR_TOKEN_NOT_PRESENT ? u"boş"_s
                                                      : Pkcs11Hatalari::ckrAdi(rv));
    return durumlar.isEmpty() ? u"okuyucu yok"_s : durumlar.join(u", ");
}

} // namespace

// One pass over the drivers: the cards that can be read, and the error that tells the user most.
struct Pkcs11Kart::Gecis
{
    Kartlar kartlar;
    std::optional<KovenarHatasi> hata;
    // A card is there but was not recognised.
    bool taninmayanVar = false;
    // Another look may tell more.
    bool beklenir = false;
    // Why a driver doesn't start.
    std::optional<KovenarHatasi> acilmayan;

    void hataEkle(const KovenarHatasi& yeni, bool kesin = false)
    {
        const bool taninmadi = yeni.kod == u"CKR_TOKEN_NOT_RECOGNIZED" || yeni.kod == u"CKR_DEVICE_ERROR";
        taninmayanVar = taninmayanVar || taninmadi;
        beklenir = beklenir || (taninmadi && !kesin);
        Pkcs11Hatalari::dahaAnlamli(Pkcs11Hatalari::surucuAcilmadiMi(yeni.kod) ? acilmayan : hata, yeni);
    }
    // With a card in a reader, of which the others know nothing, it is that one that matters.
    void kartVar()
    {
        if (acilmayan && (!hata || Pkcs11Hatalari::kartTaninmadiMi(hata->kod)))
            hata = acilmayan;
    }
};

Pkcs11Kart::Pkcs11Kart(SurucuKesfi kesif, SaatPortu& saat)
    : Pkcs11Kart(std::move(kesif), saat, &Pkcs11Kutuphanesi::yukle, &AkilliKartOkuyucu::izler)
{}

Pkcs11Kart::Pkcs11Kart(SurucuKesfi kesif, SaatPortu& saat, Yukleyici yukleyici, OkuyucuIzleri okuyucuIzleri)
    : kesif_(std::move(kesif))
    , saat_(saat)
    , yukleyici_(std::move(yukleyici))
    , okuyucuIzleri_(std::move(okuyucuIzleri))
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
    // On the card thread, where it is another one than before.
    const auto imzalar = [this](const AcikKart& kart) {
        if (std::exchange(bakilan_, kart.kimlik.serial) != kart.kimlik.serial)
            bakilanSertifikasiz_ = kart.sertifikasiz();
        return !bakilanSertifikasiz_;
    };
    PinBayraklari bayraklar;
    {
        const Gecis gecis = co_await gecisYap(imzalar, true);
        if (gecis.kartlar.isEmpty())
            bayraklar = okunmadi(gecis.hata.value_or(Pkcs11Hatalari::kartYok()));
        else
            bayraklar = imzalar(*gecis.kartlar.last()) ? gecis.kartlar.last()->bayraklar()
                                                       : PinBayraklari::okunmadi(u"NO_CERT"_s);
    }
    co_await temizligiBekle();
    co_return bayraklar;
}

// Not behind the lock, where an operation may have its card for minutes: whoever asks means the card that is
// in now.
Gorev<QList<TakiliKart>> Pkcs11Kart::takililar()
{
    const Kartlar kartlar = co_await taniyincayaDek([](const AcikKart&) { return false; });
    auto takililar = co_await kartta(parcacik_, [this, kartlar] { return tanit(kartlar); });
    if (takililar.isEmpty())
        throw Pkcs11Hatalari::kartYok();
    co_return takililar;
}

Gorev<void> Pkcs11Kart::oturumdaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem)
{
    co_await kilit_.calistir(kartlaCalistir(std::move(pin), yazilabilir, std::move(islem)));
}

Gorev<void> Pkcs11Kart::kartlaCalistir(std::optional<KartPini> pin, bool yazilabilir, Islem islem)
{
    std::exception_ptr hata;
    try {
        const auto uyar = [pin](const AcikKart& k) { return !pin || pin->gidebilirMi(k.hedef()); };
        // The last one is the PIN's, or another, which gets no PIN and says why.
        auto kart = (co_await taniyincayaDek(uyar)).last();
        const auto oturum = co_await Pkcs11Oturumu::ac(std::move(kart), yazilabilir, pin, saat_);
        co_await islem(*oturum);
    } catch (...) {
        hata = std::current_exception();
    }
    co_await temizligiBekle();
    if (hata)
        std::rethrow_exception(hata);
}

Gorev<Pkcs11Kart::Kartlar> Pkcs11Kart::taniyincayaDek(Secim secim)
{
    for (int bekleme = 0;; ++bekleme) {
        const Gecis gecis = co_await gecisYap(secim);
        if (!gecis.kartlar.isEmpty())
            co_return gecis.kartlar;
        if (!gecis.beklenir || bekleme == enCokBekleme)
            throw gecis.hata.value_or(Pkcs11Hatalari::kartYok());
        co_await saat_.bekle(tanimaBeklemesi());
    }
}

Gorev<Pkcs11Kart::Gecis> Pkcs11Kart::gecisYap(Secim secim, bool yeniden)
{
    const auto sira = kesif_.denemeSirasi(aktif_);
    if (sira.isEmpty() && !kesif_.olmayan())
        co_return Gecis{.hata = Pkcs11Hatalari::hata(u"NO_DRIVER"_s, u"PKCS#11 surucusu bulunamadi."_s)};
    Gecis gecis = co_await kartta(parcacik_, [=, this] { return dolas(sira, secim, yeniden); });
    // The chosen card's; after a look at all of them the first, since a later one may show the same card.
    if (const Kartlar& kartlar = gecis.kartlar; !kartlar.isEmpty())
        aktif_ = (secim(*kartlar.last()) ? kartlar.last() : kartlar.first())->surucu;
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

// Up to the chosen card, or to the driver that knows every card that is in.
Pkcs11Kart::Gecis Pkcs11Kart::dolas(const QList<Surucu>& sira, const Secim& secim, bool yeniden)
{
    okuyuculariOku(yeniden);
    Gecis gecis;
    const auto acilmadi = [&gecis](const QString& yol, const KovenarHatasi& hata) {
        gunlugeYaz(yol, hata.kod + u": "_s + hata.ileti);
        gecis.hataEkle(hata);
    };
    for (const auto& bulunan : bulunanlar_) {
        // The choice of the card has just found it.
        if (const auto kart = bulunan.lock(); !yeniden && kart && secim(*kart)) {
            gecis.kartlar.append(kart);
            return gecis;
        }
    }
    if (const auto olmayan = kesif_.olmayan())
        acilmadi(*olmayan, {u"SURUCU_YUKLENEMEDI"_s,
                            u"Kart sürücüsü yüklenemedi: %1 değişkenindeki dosya yok (%2)"_s.arg(
                                QLatin1StringView(SurucuKesfi::ortamDegiskeni), *olmayan),
                            500});
    for (const Surucu& surucu : sira) {
        try {
            const auto sorulan = sorulanlar_.constFind(surucu.path);
            if ((sorulan != sorulanlar_.cend() && sorulan->yuvalar.empty()) || hazirTanimiyorMu(surucu))
                gecis.hataEkle(Pkcs11Hatalari::hata(CKR_TOKEN_NOT_RECOGNIZED, {}), true);
            else if (surucuyuDene(surucu, secim, gecis))
                break;
        } catch (const KovenarHatasi& hata) {
            acilmadi(surucu.path, hata);
        }
    }
    if (gecis.taninmayanVar ||
        std::ranges::any_of(okuyucular_, [](const auto& iz) { return iz.startsWith('+'); }))
        gecis.kartVar();
    bulunanlar_ = {gecis.kartlar.cbegin(), gecis.kartlar.cend()};
    return gecis;
}

void Pkcs11Kart::okuyuculariOku(bool yeniden)
{
    const auto okuyucular = okuyucuIzleri_ ? okuyucuIzleri_() : AkilliKartOkuyucu::Izler();
    const qint64 simdi = saat_.simdiMs();
    // A started driver doesn't see new readers.
    if (okuyucular.isEmpty() || okuyucular.keys() != okuyucular_.keys())
        hazir_ = {};
    const auto oncekiler = std::exchange(okuyucular_, okuyucular);
    if (okuyucular.isEmpty() || oncekiler != okuyucular) {
        // Where only hers was exchanged, the others are still unknown.
        sorulanlar_.removeIf([&](const auto& sorulan) {
            const QStringList& yabancilar = sorulan.value().yabancilar;
            return yabancilar.isEmpty() || oncekiler.keys() != okuyucular.keys() ||
                   std::ranges::any_of(yabancilar,
                                       [&](const auto& ad) { return oncekiler[ad] != okuyucular[ad]; });
        });
        bulunanlar_.clear();
        bilinenler_.clear();
        okuyucularAni_ = simdi;
        yenidenAni_ = simdi + ilkYeniden;
    } else if (yeniden && simdi >= yenidenAni_) {
        sorulanlar_.clear();
        yenidenAni_ = simdi + (simdi - okuyucularAni_);
    }
}

// With one look at the cards that are in.
bool Pkcs11Kart::hazirTanimiyorMu(const Surucu& surucu)
{
    if (!hazir_.kutuphane || hazir_.kutuphane != kutuphane(surucu.path))
        return false;
    QSet<CK_RV> yanitlar;
    for (const CK_SLOT_ID yuva : hazir_.yuvalar) {
        CK_TOKEN_INFO bilgi{};
        yanitlar.insert(hazir_.kutuphane->tokenBilgisi(yuva, bilgi));
    }
    yanitlar.remove(CKR_TOKEN_NOT_PRESENT);
    const bool tanimiyor = yanitlar == QSet<CK_RV>{CKR_TOKEN_NOT_RECOGNIZED};
    if (tanimiyor)
        sorulanlar_.insert(surucu.path, {});
    // The card service may have started anew meanwhile, which only a new start of the driver notices.
    else if (!yanitlar.contains(CKR_OK))
        hazir_ = {};
    return tanimiyor;
}

std::vector<CK_SLOT_ID> Pkcs11Kart::sorulacaklar(const Surucu& surucu,
                                                 const Pkcs11Kutuphanesi& kitaplik) const
{
    const auto bilinen = sorulanlar_.constFind(surucu.path);
    if (bilinen == sorulanlar_.cend())
        return kitaplik.yuvalar();
    // It puts its questions to an unknown card for the list, too.
    if (surucu.brand == u"OPENSC")
        return bilinen->yuvalar;
    auto yuvalar = kitaplik.yuvalar();
    std::erase_if(yuvalar, [&](CK_SLOT_ID yuva) {
        return std::ranges::find(bilinen->yuvalar, yuva) == bilinen->yuvalar.end();
    });
    return yuvalar;
}

// As long as the answer lives.
std::shared_ptr<const Pkcs11Kutuphanesi> Pkcs11Kart::baslat(const Surucu& surucu)
{
    const auto kitaplik = kutuphane(surucu.path);
    const auto tutulanlar = AkilliKartOkuyucu::tut(sorulanlar_.value(surucu.path).yabancilar);
    if (const CK_RV rv = kitaplik->baslat(); rv != CKR_OK)
        throw KovenarHatasi(u"SURUCU_BASLAMADI"_s, u"C_Initialize -> "_s + Pkcs11Hatalari::ckrAdi(rv), 500,
                            {{u"rv"_s, QString::number(rv)}});
    return {kitaplik.get(), [kitaplik](const auto*) { kitaplik->bitir(); }};
}

// Whether the search ends here.
bool Pkcs11Kart::surucuyuDene(const Surucu& surucu, const Secim& secim, Gecis& gecis)
{
    const auto acik = baslat(surucu);
    const auto kitaplik = kutuphane(surucu.path);
    const auto yuvalar = sorulacaklar(surucu, *kitaplik);
    const bool eksik = sorulanlar_.contains(surucu.path);
    if (eksik)
        gecis.hataEkle(Pkcs11Hatalari::hata(CKR_TOKEN_NOT_RECOGNIZED, {}), true);
    std::vector<CK_SLOT_ID> taninanlar;
    Kartlar bulunanlar;
    QSet<CK_RV> hatalar;
    QList<CK_RV> yanitlar;
    for (const CK_SLOT_ID yuva : yuvalar) {
        CK_TOKEN_INFO bilgi{};
        const CK_RV rv = kitaplik->tokenBilgisi(yuva, bilgi);
        yanitlar.append(rv);
        if (rv == CKR_OK)
            bulunanlar.append(
                std::make_shared<AcikKart>(parcacik_, parcacikYasiyor_, kitaplik, surucu, yuva, bilgi));
        else if (rv != CKR_TOKEN_NOT_PRESENT)
            hatalar.insert(rv);
        if (rv != CKR_TOKEN_NOT_RECOGNIZED)
            taninanlar.push_back(yuva);
    }
    if (!eksik)
        gunlugeYaz(surucu.path, yuvaDurumlari(yanitlar));
    const QSet<CK_RV> taninmadi{CKR_TOKEN_NOT_RECOGNIZED};
    const bool opensc = surucu.brand == u"OPENSC";
    if (opensc)
        hazir_ =
            !eksik && bulunanlar.isEmpty() && taninmadi.contains(hatalar) ? Hazir{acik, yuvalar} : Hazir();
    const bool beklenirdi = gecis.beklenir;
    for (const CK_RV rv : hatalar)
        gecis.hataEkle(Pkcs11Hatalari::hata(rv, u"C_GetTokenInfo"_s));
    // Many drivers show other makers' cards as empty readers.
    const bool hepsi = !eksik && !yuvalar.empty() && bulunanlar.size() == qsizetype(yuvalar.size());
    const qsizetype adet = bulunanlar.size();
    qsizetype& bilinen = bilinenler_[surucu.path];
    bilinen = qMax(bilinen, adet);
    // Beside another card, also one that no driver knows.
    if (bulunanlar.size() > 1 || gecis.taninmayanVar)
        bulunanlar.removeIf([](const auto& kart) { return kart->sertifikasiz(); });
    // OpenSC has put all its questions to the cards by then, three times; others may need a moment.
    const bool kesin = hatalar == taninmadi && ((opensc && !eksik) || saat_.simdiMs() - okuyucularAni_ >=
                                                                          enCokBekleme * tanimaBeklemesi());
    if (kesin && std::exchange(bilinen, adet) > adet) {
        // One that it knew may be back in a moment: as if it had just been put in.
        okuyucularAni_ = saat_.simdiMs();
        yenidenAni_ = okuyucularAni_ + ilkYeniden;
    } else if (kesin) {
        Sorulan sorulan;
        if (!bulunanlar.isEmpty()) {
            sorulan.yuvalar = taninanlar;
            // While OpenSC is started, it uses those that it knows.
            if (opensc)
                sorulan.yabancilar = *AkilliKartOkuyucu::tut(okuyucular_.keys());
        }
        sorulanlar_.insert(surucu.path, sorulan);
        gecis.beklenir = beklenirdi;
    }
    for (const auto& kart : bulunanlar) {
        gecis.kartlar.append(kart);
        if (secim(*kart))
            return true;
    }
    gecis.hataEkle(Pkcs11Hatalari::kartYok());
    return hepsi;
}

QList<TakiliKart> Pkcs11Kart::tanit(const Kartlar& kartlar)
{
    const qint64 simdi = saat_.simdiMs();
    taninanlar_.removeIf([&](const auto& t) { return qAbs(simdi - t.value().okundu) >= tanimaOmru; });
    QList<TakiliKart> takililar;
    for (const auto& kart : kartlar) {
        const QString& seriNo = kart->kimlik.serial;
        // Not every card tells its number.
        const bool numarali = !seriNo.isEmpty() && std::ranges::count_if(kartlar, [&](const auto& k) {
                                                       return k->kimlik.serial == seriNo;
                                                   }) == 1;
        const auto taninan = taninanlar_.constFind(seriNo);
        const bool biliniyor = numarali && taninan != taninanlar_.cend();
        const KartHedefi hedef = biliniyor ? taninan->kart : kart->sahibiyle(simdi);
        if (numarali && !biliniyor && hedef.sahip)
            taninanlar_.insert(seriNo, {hedef, simdi});
        if (hedef.sahip || !kart->sertifikasiz())
            takililar.append({hedef, kart->bayraklar(), kart, kart->surucu.path});
    }
    return takililar;
}

std::shared_ptr<const Pkcs11Kutuphanesi> Pkcs11Kart::kutuphane(const QString& yol)
{
    // Two paths of one driver would each finalise it for the other.
    const QString asil = QFileInfo(yol).canonicalFilePath();
    auto& kitaplik = kutuphaneler_[kesif_.tablo.anahtar(asil.isEmpty() ? yol : asil)];
    if (!kitaplik)
        kitaplik = yukleyici_(yol);
    return kitaplik;
}

} // namespace kovenar::imza
