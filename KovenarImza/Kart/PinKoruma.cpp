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
// A card may have been given the PIN since that it refused: renewed, or unlocked with its PUK.
constexpr qint64 azOnce = 15 * 60'000;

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
    istek.yanit = std::bind_front(&PinKoruma::yanit, this, ozet(pin));
    // Looked for at once, answered in the order of coming: some cards take longer to tell than others.
    GorevKapsami kapsam;
    auto secilen = kapsam.yurut(hedefSec_(std::move(istek)));
    const auto sira = co_await baglamaSirasi_.al();
    if (!hatirlanan_)
        co_await kayitliPin();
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
        istek.yanit = [pin](const KartHedefi& kart) {
            return pin->gidebilirMi(kart) ? KartYaniti::acti : KartYaniti::yok;
        };
    TakiliKart kart;
    try {
        kart = co_await hedefSec_(std::move(istek));
    } catch (const KovenarHatasi& hata) {
        // Whose card it is matters to a PIN alone.
        if (pin || hata.kod != u"COK_KART")
            throw;
    }
    const auto uyari = bayrakHatasi(kart.bayraklar);
    const Durum simdiki = durum();
    if (simdiki.otomatikDurdu) {
        // Her next PIN may cost her the card, or is in vain.
        const bool sonDeneme = uyari && uyari->ayrinti.value(u"sebep"_s) != u"countLow";
        throw pinKorumaHatasi(sonDeneme ? uyari->ileti : durduMesaji, simdiki.sebep.value_or(pinHatasi));
    }
    if (const auto kalici = oku(); kalici && kalici->sebep == yanitsiz && !kart.bayraklar.okundu)
        throw pinKorumaHatasi(u"PIN son gönderildiğinde yanıt gelmedi; yanlış olabileceği için "
                              u"kendiliğinden yeniden gönderilmedi. PIN'inizi girin."_s,
                              yanitsiz);
    if (pin && !pin->gidebilirMi(kart.hedef))
        throw baskaKartinPini(*pin);
    if (uyari)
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
    if (const auto ret = engel(*pin)) {
        // Typed again it may be this one's too, unless that is known to have another.
        if (yanit(ozet(*pin), *pin->hedef()) == KartYaniti::yok)
            yanitiYaz(*pin, *pin->hedef(), KartYaniti::tutuldu);
        throw *ret;
    }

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

KartYaniti PinKoruma::yanit(const QByteArray& pinOzeti, const KartHedefi& kart) const
{
    KartYaniti yanit = KartYaniti::yok;
    for (const Iz& iz : izler_) {
        const bool buPin = iz.pinOzeti == pinOzeti;
        const bool buKart = ayniKartMi(iz.kart, kart);
        // One that tells no holder has refused it in its own name alone.
        const bool buOlabilir = buKart || (!baskaKartMi(iz.kart, kart) && (iz.kart.sahip || !kart.sahip));
        const bool gecerli =
            iz.yanit == KartYaniti::reddetti ? buOlabilir && saat_.simdiMs() < iz.son : buKart;
        if (buPin && gecerli)
            return iz.yanit;
        if (buKart && iz.yanit == KartYaniti::acti)
            yanit = KartYaniti::baskasiylaActi;
    }
    return yanit;
}

// `sure`: how long a refusal counts. One that is repeated counts until another PIN has opened the card.
void PinKoruma::yanitiYaz(const KartPini& pin, const KartHedefi& kart, KartYaniti yanit, qint64 sure)
{
    const QByteArray kendi = ozet(pin);
    qint64 son = saat_.simdiMs() + sure;
    for (Iz& iz : izler_) {
        if (!ayniKartMi(iz.kart, kart))
            continue;
        if (yanit == KartYaniti::acti)
            iz.son = qMin(iz.son, saat_.simdiMs() + azOnce);
        else if (yanit == KartYaniti::reddetti && iz.yanit == yanit && iz.pinOzeti == kendi)
            son = std::numeric_limits<qint64>::max();
    }
    izler_.removeIf([&](const Iz& iz) {
        const bool eskidi = iz.pinOzeti == kendi || (yanit == KartYaniti::acti && iz.yanit == yanit);
        return iz.yanit == KartYaniti::tutuldu || (eskidi && ayniKartMi(iz.kart, kart));
    });
    izler_.prepend({kendi, kart, yanit, son});
}

// For a PIN that its card has refused, or a typed one that is known to be another card's.
std::optional<KovenarHatasi> PinKoruma::engel(const KartPini& pin) const
{
    const QByteArray kendi = ozet(pin);
    const KartHedefi& kart = *pin.hedef();
    const KartYaniti onceki = yanit(kendi, kart);
    if (onceki == KartYaniti::reddetti)
        return pinKorumaHatasi(
            u"Bu PIN reddedildi — kartınızın kilitlenmemesi için yeniden gönderilmedi. Lütfen PIN'inizi "
            u"kontrol edin. Kartın PIN'i sonradan bu olduysa ya da imza uygulamasının iletisinde başka bir "
            u"neden yazıyorsa başka PIN denemeyin: Kovenar'dan çıkıp yeniden açın."_s,
            u"AYNI_YANLIS_PIN"_s);
    if (!pin.elleMi() || onceki == KartYaniti::acti || onceki == KartYaniti::tutuldu)
        return std::nullopt;
    const bool baskasinin = std::ranges::any_of(izler_, [&](const Iz& iz) {
        // Many keep theirs when the card is renewed.
        const bool yenilendi = iz.kart.sahip == kart.sahip && iz.kart.bitis && iz.kart.bitis < kart.bitis;
        return iz.pinOzeti == kendi && iz.yanit == KartYaniti::acti && !yenilendi &&
               baskaKartMi(iz.kart, kart);
    });
    return baskasinin ? std::optional(baskaKartinPini(pin)) : std::nullopt;
}

Gorev<void> PinKoruma::hataIsle(KovenarHatasi hata, KartPini pin)
{
    const auto kod = pinHataKodu(hata);
    if (!kod) {
        if (hata.kod == yanitsiz)
            yanitsizKaydet();
        throw hata;
    }
    // Only these say that the PIN is wrong: after the other codes the same one may work again. The signing
    // application has a code of its own and quotes the card's; its words alone may mean a card that was
    // drawn.
    const QString sebep = hata.ayrinti.value(u"sebep"_s);
    const bool kartDedi = (*kod + hata.ileti + sebep).contains(u"CKR_PIN_INCORRECT");
    if (kartDedi || sebep == pinYanlisDenildi)
        yanitiYaz(pin, pin.alan().value_or(*pin.hedef()), KartYaniti::reddetti, kartDedi ? azOnce : 0);
    co_await hatayiKaydet(*kod);
    if (!pin.elleMi()) {
        hata.ayrinti.insert(u"pinKoruma"_s, u"true"_s);
        // It may have refused for another reason, which it names.
        const QString nedeni = hata.kod == u"SIGN_FAIL" ? u' ' + hata.ileti : QString();
        hata = KovenarHatasi(hata.kod, durduMesaji + nedeni, hata.httpDurum, hata.ayrinti);
    }
    throw hata;
}

QByteArray PinKoruma::ozet(const KartPini& pin) const
{
    return hmacSha256(ozetAnahtari_, pin.metin().toUtf8());
}

Gorev<std::optional<KartPini>> PinKoruma::kayitliPin()
{
    const int no = unutmaNo_;
    const auto pin = co_await kasadan(&PinKasasiPortu::pinOku);
    if (no != unutmaNo_)
        co_return std::nullopt;
    const Iz iz = pin ? Iz{ozet(*pin), *pin->hedef(), KartYaniti::acti} : Iz();
    // It has opened its card in an earlier run.
    if (!hatirlanan_)
        izler_.append(iz);
    hatirlanan_ = iz;
    co_return pin;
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
    std::optional<KartHedefi> kart;
    try {
        kart = (co_await kartaBagla(pin)).pin.hedef();
    } catch (const KovenarHatasi& hata) {
        if (hata.kod != u"NO_TOKEN")
            kart = KartHedefi();
    }
    const QByteArray kendi = ozet(pin);
    const auto acilan = std::ranges::find_if(izler_, [&](const Iz& iz) {
        return iz.pinOzeti == kendi && iz.yanit == KartYaniti::acti && (!kart || ayniKartMi(iz.kart, *kart));
    });
    if (acilan != izler_.end())
        kart = acilan->kart;
    // Nobody's, until it has worked.
    else if (!kart || yanit(kendi, *kart) > KartYaniti::acti)
        kart = KartHedefi();
    co_await kasayaYaz(KartPini::otomatik(pin.metin(), *kart), no);
}

// Unless it was forgotten after `no` was read.
Gorev<void> PinKoruma::kasayaYaz(KartPini kayit, int no)
{
    if (no != unutmaNo_)
        co_return;
    co_await kasaIsleri_.calistir([kasa = kasa_, kayit] { kasa->pinKaydet(kayit); });
    if (no == unutmaNo_)
        hatirlanan_ = Iz{ozet(kayit), *kayit.hedef()};
}

Gorev<void> PinKoruma::unut()
{
    ++unutmaNo_;
    hatirlanan_ = Iz();
    co_await iptalsiz(kasaIsleri_.calistir([kasa = kasa_] { kasa->pinSil(); }));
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
        if (!kart.sahip) {
            kart.sahip = alan->sahip;
            kart.bitis = alan->bitis;
        }
        yanitiYaz(pin, kart, KartYaniti::acti);
    }
    const Iz kayitli = hatirlanan_.value_or(Iz());
    const bool baskasinin = baskaKartMi(kayitli.kart, kart);
    const auto onceki = oku();
    const bool temiz = !onceki || (onceki->ardisikHata == 0 && !onceki->sebep);
    // Another card's success says nothing about the one that stayed without an answer.
    if (!temiz && !(onceki->sebep == yanitsiz && baskasinin))
        yaz({});
    // The card shows more of itself than when its PIN was remembered, or the PIN opens her second one too.
    const bool yeni = baskasinin           ? kart.sahip && kart.sahip == kayitli.kart.sahip
                      : kayitli.kart.sahip ? kart.sahip && kart.bitis && !kayitli.kart.bitis
                                           : kart.sahip || kart.seriNo != kayitli.kart.seriNo;
    if (!yeni || kayitli.pinOzeti != ozet(pin))
        co_return;
    try {
        co_await kasayaYaz(KartPini::otomatik(pin.metin(), kart), unutmaNo_);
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
