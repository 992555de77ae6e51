#include "KovenarImza/Kart/PinKoruma.h"

#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QFile>
#include <QRegularExpression>

#include <limits>

namespace kovenar::imza {

namespace {

constexpr qint64 enUzunTutus = 300'000;
constexpr qint64 bayrakBeklemesi = 3'000;
constexpr qsizetype enCokRed = 50;

const QString okunamadi = u"DURUM_OKUNAMADI"_s;
const QString pinHatasi = u"PIN_HATASI"_s;

KovenarHatasi korumaHatasi(const QString& ileti, const QString& sebep)
{
    return {u"PIN_KORUMA"_s, ileti, 500, {{u"sebep"_s, sebep}, {u"pinKoruma"_s, u"true"_s}}};
}

std::optional<KovenarHatasi> bayrakHatasi(const PinBayraklari& bayraklar)
{
    if (!bayraklar.okundu)
        return std::nullopt;
    if (bayraklar.locked.value_or(false))
        return korumaHatasi(
            u"Kartınız KİLİTLİ görünüyor (çok sayıda yanlış PIN). PUK kodu ile açın ya da kartı "
            u"veren kuruma başvurun. Otomatik deneme yapılmadı."_s,
            u"locked"_s);
    if (bayraklar.finalTry.value_or(false))
        return korumaHatasi(
            u"Kartınızda YALNIZ BİR deneme hakkı kaldı — otomatik deneme yapılmadı. PIN'inizi "
            u"dikkatle elle girin; yanlış girilirse kart kilitlenir."_s,
            u"finalTry"_s);
    if (bayraklar.countLow.value_or(false))
        return korumaHatasi(
            u"Kartta daha önce yanlış PIN girilmiş, kalan deneme hakkı azaldı — otomatik deneme "
            u"yapılmadı. PIN'inizi elle girin."_s,
            u"countLow"_s);
    return std::nullopt;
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
    u"otomatik "
    u"denemeler DURDURULDU ve kayıtlı PIN silindi. Lütfen PIN'inizi yeniden girin."_s;

PinKoruma::PinKoruma(QString dosya, std::shared_ptr<PinKasasiPortu> kasa, BayrakOku bayrakOku,
                     SaatPortu& saat)
    : dosya_(qEnvironmentVariableIsEmpty("TZ_PIN_KORUMA_DOSYA") ? std::move(dosya)
                                                                : qEnvironmentVariable("TZ_PIN_KORUMA_DOSYA"))
    , kasa_(std::move(kasa))
    , bayrakOku_(std::move(bayrakOku))
    , saat_(saat)
    , kilit_(saat)
    , ozetAnahtari_(rastgeleBaytlar(32))
{}

Gorev<void> PinKoruma::kilitliCalistir(std::optional<QString> pin, Islem islem)
{
    co_await iptalNoktasi();
    co_await kapsam_.yurut(kilit_.calistir(denetle(std::move(pin), std::move(islem)), enUzunTutus));
}

Gorev<void> PinKoruma::denetle(std::optional<QString> verilen, Islem islem)
{
    const bool elle = verilen && verilen->size() >= 4;
    const QString pin = elle ? *verilen : co_await kayitliPin();
    const QByteArray ozet = hmacSha256(ozetAnahtari_, pin.toUtf8());
    if (reddedilenler_.contains(ozet))
        throw korumaHatasi(
            u"Bu PIN kart tarafından az önce reddedildi — kartınızın kilitlenmemesi için yeniden "
            u"gönderilmedi. Lütfen PIN'inizi kontrol edip doğru PIN'i girin."_s,
            u"AYNI_YANLIS_PIN"_s);

    std::optional<KovenarHatasi> hata;
    try {
        co_await islem(pin);
    } catch (const KovenarHatasi& e) {
        hata = e;
    }
    if (!hata) {
        yanitsiz_.reset();
        basariyiKaydet();
        co_return;
    }
    const auto kod = pinHataKodu(*hata);
    if (!kod) {
        if (hata->kod == u"IMZA_ZAMAN_ASIMI")
            yanitsiz_ = hata;
        throw *hata;
    }
    // Only this says that the PIN is wrong: after the other codes the same one may work again. The signing
    // application has a code of its own and quotes the card's.
    if (*kod == u"CKR_PIN_INCORRECT" || hata->ileti.contains(u"CKR_PIN_INCORRECT")) {
        if (reddedilenler_.size() > enCokRed)
            reddedilenler_.clear();
        reddedilenler_.insert(ozet);
    }
    co_await hatayiKaydet(*kod);
    if (elle)
        throw *hata;
    auto ayrinti = hata->ayrinti;
    ayrinti.insert(u"pinKoruma"_s, u"true"_s);
    throw KovenarHatasi(hata->kod, durduMesaji, hata->httpDurum, ayrinti);
}

Gorev<QString> PinKoruma::kayitliPin()
{
    if (const auto ret = co_await otomatikKontrol())
        throw *ret;
    const auto pin = co_await arkaPlanda([kasa = kasa_] { return kasa->pinOku(); });
    if (!pin)
        throw KovenarHatasi(u"NO_PIN"_s, u"PIN gerekli."_s, 500);
    co_return *pin;
}

Gorev<std::optional<KovenarHatasi>> PinKoruma::otomatikKontrol()
{
    const Durum simdiki = durum();
    if (simdiki.otomatikDurdu)
        co_return korumaHatasi(durduMesaji, simdiki.sebep.value_or(pinHatasi));
    const PinBayraklari bayraklar = co_await bayrakOku_();
    if (yanitsiz_ && !bayraklar.okundu)
        co_return korumaHatasi(yanitsiz_->ileti, yanitsiz_->kod);
    if (co_await baskaKartinPiniMi(bayraklar.kart))
        co_return korumaHatasi(u"Kayıtlı PIN başka bir karta ait — takılı kartın deneme hakkı azalmasın diye "
                               u"gönderilmedi. Bu kartın PIN'ini girin."_s,
                               u"BASKA_KART"_s);
    co_return bayrakHatasi(bayraklar);
}

Gorev<void> PinKoruma::hatirla(QString pin)
{
    const int no = unutmaNo_;
    co_await bayraklar();
    if (no != unutmaNo_)
        co_return;
    co_await arkaPlanda([kasa = kasa_, pin, dosya = kartDosyasi(), kart = sonKart_] {
        kasa->pinKaydet(pin);
        QFile::remove(dosya);
        if (!kart.isEmpty())
            AtomikYazici::yaz(sha256(kart.toUtf8()), dosya);
    });
}

Gorev<void> PinKoruma::unut()
{
    ++unutmaNo_;
    co_await iptalsiz(arkaPlanda([kasa = kasa_] { kasa->pinSil(); }));
}

// Without a driver of our own no card is known, and the PIN is anybody's.
Gorev<bool> PinKoruma::baskaKartinPiniMi(QString kart) const
{
    QFile dosya(kartDosyasi());
    if (kart.isEmpty() || !dosya.open(QIODevice::ReadOnly) || dosya.readAll() == sha256(kart.toUtf8()))
        co_return false;
    co_return co_await arkaPlanda([kasa = kasa_] { return kasa->pinVar(); });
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
    if (bayraklar && bayraklar->okundu)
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

void PinKoruma::basariyiKaydet() const
{
    const auto onceki = oku();
    if (onceki && (onceki->ardisikHata > 0 || onceki->sebep))
        yaz({});
}

// Nothing when no failure was ever recorded. What is there but cannot be read counts as a failure.
std::optional<PinKoruma::KaliciDurum> PinKoruma::oku() const
{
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

void PinKoruma::yaz(const KaliciDurum& durum) const
{
    try {
        AtomikYazici::yaz(durum.jsonDegeri().veri(), dosya_);
    } catch (const std::exception& hata) {
        // The card's answer matters more than our note of it, and the remembered PIN goes in any case.
        qWarning("PIN durum dosyası yazılamadı: %s", hata.what());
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
