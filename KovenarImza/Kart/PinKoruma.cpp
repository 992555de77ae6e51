#include "KovenarImza/Kart/PinKoruma.h"

#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QFile>
#include <QRegularExpression>
#include <QScopeGuard>

#include <algorithm>
#include <limits>

namespace kovenar::imza {

namespace {

constexpr qint64 enUzunTutus = 300'000;
constexpr qint64 bayrakBeklemesi = 3'000;
constexpr qsizetype enCokRed = 50;

const QString okunamadi = u"DURUM_OKUNAMADI"_s;
const QString pinHatasi = u"PIN_HATASI"_s;
const QString yanitsiz = u"IMZA_ZAMAN_ASIMI"_s;

std::optional<KovenarHatasi> bayrakHatasi(const PinBayraklari& bayraklar)
{
    if (!bayraklar.okundu)
        return std::nullopt;
    if (bayraklar.locked.value_or(false))
        return pinKorumaHatasi(
            u"Kartınız KİLİTLİ görünüyor (çok sayıda yanlış PIN). PUK kodu ile açın ya da kartı "
            u"veren kuruma başvurun. Otomatik deneme yapılmadı."_s,
            u"locked"_s);
    if (bayraklar.finalTry.value_or(false))
        return pinKorumaHatasi(
            u"Kartınızda YALNIZ BİR deneme hakkı kaldı — otomatik deneme yapılmadı. PIN'inizi "
            u"dikkatle elle girin; yanlış girilirse kart kilitlenir."_s,
            u"finalTry"_s);
    if (bayraklar.countLow.value_or(false))
        return pinKorumaHatasi(
            u"Kartta daha önce yanlış PIN girilmiş, kalan deneme hakkı azaldı — otomatik deneme "
            u"yapılmadı. PIN'inizi elle girin."_s,
            u"countLow"_s);
    return std::nullopt;
}

// There while a PIN may be on its way: a program that was killed meanwhile finds it at its next start.
class GidisIzi
{
public:
    explicit GidisIzi(const QString& dosya)
        : yol_(yolu(dosya))
    {
        try {
            AtomikYazici::yaz("1", yol_);
        } catch (const std::exception& hata) {
            qWarning("PIN gidiş izi yazılamadı: %s", hata.what());
        }
    }
    GidisIzi(const GidisIzi&) = delete;
    GidisIzi& operator=(const GidisIzi&) = delete;
    ~GidisIzi() { QFile::remove(yol_); }

    // Whether the last run has left one, which is gone then.
    static bool kaldiMi(const QString& dosya) { return QFile::remove(yolu(dosya)); }

private:
    static QString yolu(const QString& dosya) { return dosya + u".gidis"_s; }

    QString yol_;
};

// The card shows more of itself than was known when its PIN was remembered.
bool eksikMi(const KartHedefi& kayitli, const KartHedefi& kart)
{
    const bool numarasiz =
        kayitli.seriNo.isEmpty() &&
        (kart.yol == KartYolu::surucu ? !kart.seriNo.isEmpty() : kart.bitis && !kayitli.bitis);
    return kayitli.sahip ? numarasiz && kart.sahip : numarasiz || kart.sahip;
}

// An absent or null member is no text; any other kind spoils the file.
bool secmeliMetin(const JSONDegeri& deger, std::optional<QString>& hedef)
{
    hedef = deger.metinDegeri();
    return hedef || deger.nullMu();
}

} // namespace

// The whole state file.
struct PinKoruma::KaliciDurum
{
    qint64 ardisikHata = 0;
    std::optional<QString> sonHataKodu;
    std::optional<QString> sonHataZamani;
    std::optional<QString> sebep;

    static std::optional<KaliciDurum> coz(const JSONDegeri& deger)
    {
        KaliciDurum durum;
        const auto ardisik = deger[u"ardisikHata"].tamsayiDegeri();
        if (!ardisik || !secmeliMetin(deger[u"sonHataKodu"], durum.sonHataKodu) ||
            !secmeliMetin(deger[u"sonHataZamani"], durum.sonHataZamani) ||
            !secmeliMetin(deger[u"sebep"], durum.sebep))
            return std::nullopt;
        durum.ardisikHata = qMax(*ardisik, qint64(0));
        return durum;
    }
    JSONDegeri jsonDegeri() const
    {
        return JSONDegeri::Nesne::olanlar({{u"ardisikHata"_s, ardisikHata},
                                           {u"sonHataKodu"_s, sonHataKodu},
                                           {u"sonHataZamani"_s, sonHataZamani},
                                           {u"sebep"_s, sebep}});
    }
};

const QString PinKoruma::durduMesaji =
    u"E-imza PIN'i kart tarafından reddedildi (PIN yanlış olabilir) — kartınızın kilitlenmemesi için "
    u"otomatik denemeler DURDURULDU; kayıtlı PIN varsa silindi. Lütfen PIN'inizi yeniden girin."_s;

PinKoruma::PinKoruma(QString dosya, std::shared_ptr<PinKasasiPortu> kasa, BayrakOku bayrakOku,
                     HedefSec hedefSec, SaatPortu& saat)
    : dosya_(qEnvironmentVariableIsEmpty("TZ_PIN_KORUMA_DOSYA") ? std::move(dosya)
                                                                : qEnvironmentVariable("TZ_PIN_KORUMA_DOSYA"))
    , kasa_(std::move(kasa))
    , bayrakOku_(std::move(bayrakOku))
    , hedefSec_(std::move(hedefSec))
    , saat_(saat)
    , kilit_(saat)
    , ozetAnahtari_(rastgeleBaytlar(32))
{
    if (GidisIzi::kaldiMi(dosya_))
        yanitsizKaydet();
}

Gorev<void> PinKoruma::kilitliCalistir(std::optional<KartPini> pin, Islem islem, HedefIstegi istek)
{
    co_await iptalNoktasi();
    if (pin && pin->metin().size() < 4)
        pin.reset();
    // Before the wait for the card.
    std::optional<BagliPin> bagli;
    if (pin && pin->elleMi()) {
        bagli = co_await kartaBagla(*pin, istek);
        pin = bagli->pin;
    }
    co_await kapsam_.yurut(
        kilit_.calistir(denetle(std::move(pin), std::move(islem), std::move(istek)), enUzunTutus));
}

Gorev<BagliPin> PinKoruma::kartaBagla(KartPini pin, HedefIstegi istek)
{
    if (pin.hedef())
        co_return BagliPin{std::move(pin), {}};
    istek.pininKarti = actigiKart(pin.metin());
    istek.pininOlmayanlar = acmadiklari(pin.metin());
    // Looked for at once, answered in the order of coming: some cards take longer to tell than others.
    GorevKapsami kapsam;
    auto secilen = kapsam.yurut(hedefSec_(std::move(istek)));
    const auto sira = co_await baglamaSirasi_.al();
    TakiliKart kart = co_await std::move(secilen);
    // Behind others its driver starts anew, and sees the card that is in then.
    if (kilit_.mesgul())
        kart.surucu.reset();
    co_return BagliPin{pin.hedefle(kart.hedef), std::move(kart)};
}

// The remembered PIN when none is given. Throws when it may not be sent.
Gorev<BagliPin> PinKoruma::otomatikPin(std::optional<KartPini> pin, HedefIstegi istek)
{
    if (!pin)
        pin = co_await kayitliPin();
    if (pin)
        istek.pininKarti = pin->hedef();
    TakiliKart kart;
    try {
        kart = co_await hedefSec_(std::move(istek));
    } catch (const KovenarHatasi& hata) {
        // Whose card it is matters to a PIN alone.
        if (pin || hata.kod != u"COK_KART")
            throw;
    }
    const Durum simdiki = durum();
    if (simdiki.otomatikDurdu)
        throw pinKorumaHatasi(durduMesaji, simdiki.sebep.value_or(pinHatasi));
    if (const auto kalici = oku(); kalici && kalici->sebep == yanitsiz && !kart.bayraklar.okundu)
        throw pinKorumaHatasi(u"PIN son gönderildiğinde yanıt gelmedi; yanlış olabileceği için "
                              u"kendiliğinden yeniden gönderilmedi. PIN'inizi girin."_s,
                              yanitsiz);
    if (pin && !pin->gidebilirMi(kart.hedef))
        throw baskaKartinPini(*pin);
    if (const auto uyari = bayrakHatasi(kart.bayraklar))
        throw *uyari;
    if (!pin)
        throw KovenarHatasi(u"NO_PIN"_s, u"PIN gerekli."_s, 500);
    if (!kart.hedef.sahip)
        kart.hedef.sahip = pin->sahip();
    co_return BagliPin{pin->hedefle(kart.hedef), std::move(kart)};
}

Gorev<void> PinKoruma::denetle(std::optional<KartPini> pin, Islem islem, HedefIstegi istek)
{
    std::optional<BagliPin> otomatik;
    if (!pin || !pin->elleMi()) {
        otomatik = co_await otomatikPin(std::move(pin), istek);
        pin = otomatik->pin;
    }
    if (baskasiMi(istek.imzaci, pin->sahip()))
        throw baskaKisininKarti();
    kartininOlmali(*pin);

    const GidisIzi iz(dosya_);
    // The program may end before the card has answered.
    auto yarida = qScopeGuard([this, &pin] {
        if (pin->alan())
            yanitsizKaydet();
    });
    std::optional<KovenarHatasi> hata;
    try {
        co_await islem(*pin);
    } catch (const KovenarHatasi& e) {
        hata = e;
    } catch (...) {
        yarida.dismiss();
        throw;
    }
    yarida.dismiss();
    if (hata)
        co_await hataIsle(*hata, *pin);
    else
        co_await basariyiKaydet(*pin);
}

// The one card that this PIN has opened. Two persons may have the same PIN.
std::optional<KartHedefi> PinKoruma::actigiKart(const QString& pin) const
{
    std::optional<KartHedefi> kart;
    for (const Iz& iz : acanlar_) {
        if (iz.pinOzeti != ozet(pin))
            continue;
        if (kart)
            return std::nullopt;
        kart = iz.kart;
    }
    return kart;
}

QList<KartHedefi> PinKoruma::acmadiklari(const QString& pin) const
{
    const QByteArray kendi = ozet(pin);
    QList<KartHedefi> kartlar;
    for (const Iz& iz : acanlar_) {
        if (iz.pinOzeti != kendi)
            kartlar.append(iz.kart);
    }
    for (const Iz& iz : reddedilenler_) {
        if (iz.pinOzeti == kendi)
            kartlar.append(iz.kart);
    }
    return kartlar;
}

// Throws for a PIN that its card has refused, or that is known to be another card's.
void PinKoruma::kartininOlmali(const KartPini& pin)
{
    const QByteArray kendi = ozet(pin.metin());
    const KartHedefi& kart = *pin.hedef();
    if (std::ranges::any_of(reddedilenler_, [&](const Iz& iz) {
            // One that tells no holder has refused it in its own name alone.
            const bool kendiAdina = !iz.kart.sahip && kart.sahip;
            return iz.pinOzeti == kendi &&
                   (kendiAdina ? ayniKartMi(iz.kart, kart) : !baskaKartMi(iz.kart, kart));
        }))
        throw pinKorumaHatasi(
            u"Bu PIN kart tarafından az önce reddedildi — kartınızın kilitlenmemesi için yeniden "
            u"gönderilmedi. Lütfen PIN'inizi kontrol edip doğru PIN'i girin."_s,
            u"AYNI_YANLIS_PIN"_s);

    const auto actigi = actigiKart(pin.metin());
    if (!pin.elleMi() || !actigi || !baskaKartMi(*actigi, kart))
        return;
    // Typed again it may be this one's too, unless that is known to have another.
    if (std::ranges::none_of(acanlar_, [&](const Iz& iz) { return ayniKartMi(iz.kart, kart); })) {
        // Many keep theirs when the card is renewed.
        if (actigi->sahip == kart.sahip && actigi->bitis && actigi->bitis < kart.bitis)
            return;
        acanlar_.removeIf([&](const Iz& iz) { return iz.pinOzeti == kendi; });
    }
    throw baskaKartinPini(pin);
}

Gorev<void> PinKoruma::hataIsle(KovenarHatasi hata, KartPini pin)
{
    const auto kod = pinHataKodu(hata);
    if (!kod) {
        if (hata.kod == yanitsiz)
            yanitsizKaydet();
        throw hata;
    }
    // Only this says that the PIN is wrong: after the other codes the same one may work again. The signing
    // application has a code of its own and quotes the card's.
    if (*kod == u"CKR_PIN_INCORRECT" ||
        (hata.ileti + hata.ayrinti.value(u"sebep"_s)).contains(u"CKR_PIN_INCORRECT")) {
        if (reddedilenler_.size() > enCokRed)
            reddedilenler_.clear();
        reddedilenler_.append({ozet(pin.metin()), pin.alan().value_or(*pin.hedef())});
    }
    co_await hatayiKaydet(*kod);
    if (!pin.elleMi()) {
        hata.ayrinti.insert(u"pinKoruma"_s, u"true"_s);
        hata = KovenarHatasi(hata.kod, durduMesaji, hata.httpDurum, hata.ayrinti);
    }
    throw hata;
}

QByteArray PinKoruma::ozet(const QString& pin) const
{
    return hmacSha256(ozetAnahtari_, pin.toUtf8());
}

Gorev<std::optional<KartPini>> PinKoruma::kayitliPin() const
{
    auto pin = co_await arkaPlanda([kasa = kasa_] { return kasa->pinOku(); });
    KartHedefi kart = pin ? *pin->hedef() : KartHedefi();
    if (!kart.bitis && kart.seriNo.isEmpty())
        co_return pin;
    // Where driver and application show one of her cards each, only this tells whose it is. A record without
    // it knows the driver's card alone.
    kart.bitisler = {kart.bitis.value_or(0)};
    co_return pin->hedefle(kart);
}

Gorev<std::optional<KovenarHatasi>> PinKoruma::otomatikKontrol(HedefIstegi istek)
{
    try {
        co_await otomatikPin(std::nullopt, std::move(istek));
    } catch (const KovenarHatasi& hata) {
        if (hata.kod == u"PIN_KORUMA")
            co_return hata;
        if (hata.kod != u"NO_PIN" && hata.kod != u"COK_KART")
            throw;
    }
    co_return std::nullopt;
}

Gorev<void> PinKoruma::hatirla(KartPini pin)
{
    const int no = unutmaNo_;
    auto kart = actigiKart(pin.metin());
    if (!kart)
        kart = pin.hedef();
    try {
        if (!kart) {
            const auto takili = (co_await kartaBagla(pin)).pin.hedef();
            // Not that of one that is known to have another.
            if (!kartiBul(acmadiklari(pin.metin()), *takili))
                kart = takili;
        }
    } catch (const KovenarHatasi&) {
        // Nobody's, until it has worked.
    }
    kayitEksik_ = true;
    co_await kasayaYaz(KartPini::otomatik(pin.metin(), kart.value_or(KartHedefi())), no);
}

// Unless it was forgotten after `no` was read.
Gorev<void> PinKoruma::kasayaYaz(KartPini kayit, int no)
{
    if (no != unutmaNo_)
        co_return;
    co_await arkaPlanda([kasa = kasa_, kayit] { kasa->pinKaydet(kayit); });
    // Meanwhile: a keyring that waits to be unlocked may take the two in either order.
    if (no != unutmaNo_)
        co_await unut();
}

Gorev<void> PinKoruma::unut()
{
    ++unutmaNo_;
    co_await iptalsiz(arkaPlanda([kasa = kasa_] { kasa->pinSil(); }));
}

PinKoruma::Durum PinKoruma::durum() const
{
    const auto kalici = oku();
    if (!kalici)
        return {};
    if (kalici->ardisikHata == 0)
        return {false, std::nullopt, std::nullopt, 0, kalici->sonHataZamani};
    return {true, kalici->sebep.value_or(pinHatasi), durduMesaji, kalici->ardisikHata, kalici->sonHataZamani};
}

Gorev<PinBayraklari> PinKoruma::bayraklar()
{
    const auto bayraklar = co_await kilit_.dene(bayrakOku_(), bayrakBeklemesi);
    if (bayraklar)
        sonKart_ = bayraklar->kart;
    co_return bayraklar.value_or(PinBayraklari::okunmadi(u"MESGUL"_s));
}

std::optional<QString> PinKoruma::pinHataKodu(const KovenarHatasi& hata)
{
    static const QSet<QString> kodlar{u"CKR_PIN_INCORRECT"_s, u"CKR_PIN_LOCKED"_s,    u"CKR_PIN_EXPIRED"_s,
                                      u"CKR_PIN_INVALID"_s,   u"CKR_PIN_LEN_RANGE"_s, u"SIGN_FAIL"_s};
    static const QRegularExpression desen(u"CKR_PIN_[A-Z_]+"_s);
    if (kodlar.contains(hata.kod))
        return hata.kod;
    const QString iletideki = desen.match(hata.ileti).captured();
    return kodlar.contains(iletideki) ? std::optional(iletideki) : std::nullopt;
}

Gorev<void> PinKoruma::hatayiKaydet(QString kod)
{
    const auto onceki = oku();
    const qint64 sayi = onceki ? onceki->ardisikHata : 0;
    yaz({sayi == std::numeric_limits<qint64>::max() ? sayi : sayi + 1, kod, isoZamanYaz(saat_.simdiMs()),
         pinHatasi});
    co_await unut();
}

Gorev<void> PinKoruma::basariyiKaydet(KartPini pin)
{
    KartHedefi kart = *pin.hedef();
    if (const auto& alan = pin.alan()) {
        // Some cards tell their holder to the signing application alone.
        if (!kart.sahip)
            kart.sahip = alan->sahip;
        acanlar_.removeIf([&](const Iz& iz) { return ayniKartMi(iz.kart, kart); });
        acanlar_.append({ozet(pin.metin()), kart});
    }
    const auto onceki = oku();
    const bool temiz = !onceki || (onceki->ardisikHata == 0 && !onceki->sebep);
    if (temiz && !kayitEksik_)
        co_return;
    kayitEksik_ = false;
    const int no = unutmaNo_;
    const auto kayitli = co_await kayitliPin();
    // Another card's success says nothing about the one that stayed without an answer.
    const bool baskasinin = kayitli && baskaKartMi(*kayitli->hedef(), kart);
    if (!temiz && !(onceki->sebep == yanitsiz && baskasinin))
        yaz({});
    // It was remembered before anybody knew whose it is, or which of her cards', or it opens this one of hers
    // too.
    const bool ikinciKarti = baskasinin && kart.sahip && kayitli->sahip() == kart.sahip;
    if (!kayitli || !(ikinciKarti || eksikMi(*kayitli->hedef(), kart)))
        co_return;
    kayitEksik_ = true;
    if ((baskasinin && !ikinciKarti) || kayitli->metin() != pin.metin())
        co_return;
    try {
        co_await kasayaYaz(KartPini::otomatik(pin.metin(), kart), no);
    } catch (const KovenarHatasi&) {
        // Next time, then.
    }
}

// It may have been wrong: the remembered PIN rests until the card can be asked or a typed one has worked.
void PinKoruma::yanitsizKaydet()
{
    KaliciDurum durum = oku().value_or(KaliciDurum());
    if (durum.ardisikHata == 0)
        durum.sebep = yanitsiz;
    yaz(durum);
}

// Nothing when no failure was ever recorded. What is there but cannot be read counts as a failure.
std::optional<PinKoruma::KaliciDurum> PinKoruma::oku() const
{
    if (yazilamayan_)
        return *yazilamayan_;
    QFile dosya(dosya_);
    if (!dosya.exists())
        return std::nullopt;
    std::optional<KaliciDurum> durum;
    if (dosya.open(QIODevice::ReadOnly)) {
        if (const auto json = JSONDegeri::ayristir(dosya.readAll()))
            durum = KaliciDurum::coz(*json);
    }
    return durum.value_or(KaliciDurum{1, std::nullopt, std::nullopt, okunamadi});
}

void PinKoruma::yaz(const KaliciDurum& durum)
{
    yazilamayan_.reset();
    try {
        AtomikYazici::yaz(durum.jsonDegeri().veri(), dosya_);
    } catch (const std::exception& hata) {
        // The card's answer matters more than our note of it.
        qWarning("PIN durum dosyası yazılamadı: %s", hata.what());
        yazilamayan_ = std::make_shared<const KaliciDurum>(durum);
    }
}

std::optional<PinKoruma::Durum> PinKoruma::Durum::coz(const JSONDegeri& deger)
{
    const auto durdu = deger[u"otomatikDurdu"].mantiksalDegeri();
    const auto ardisik = deger[u"ardisikHata"].tamsayiDegeri();
    if (!durdu || !ardisik)
        return std::nullopt;
    return Durum{*durdu, deger[u"sebep"].metinDegeri(), deger[u"mesaj"].metinDegeri(), *ardisik,
                 deger[u"sonHataZamani"].metinDegeri()};
}

JSONDegeri PinKoruma::Durum::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar({{u"otomatikDurdu"_s, otomatikDurdu},
                                       {u"sebep"_s, sebep},
                                       {u"mesaj"_s, mesaj},
                                       {u"ardisikHata"_s, ardisikHata},
                                       {u"sonHataZamani"_s, sonHataZamani}});
}

} // namespace kovenar::imza
