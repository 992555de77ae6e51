#include "KovenarImza/Hizmet/AdaletEImzaIstemcisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kart/PinKoruma.h"
#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar::imza {

using namespace std::chrono_literals;

namespace {

constexpr auto sertifikaYolu = "signature/getCertificates"_L1;
constexpr auto girisImzaYolu = "signature/sign"_L1;
constexpr auto ozetImzaYolu = "docsignature/signdigest"_L1;
constexpr auto sertifikaSiniri = 8s;
constexpr auto imzaSiniri = 20s;

KovenarHatasi hata(const QString& kod, const QString& ileti)
{
    return {kod, ileti, 500};
}

KovenarHatasi ulasilamadi()
{
    return {HataKodlari::adaletEimzaKapali,
            u"Adalet E-İmza uygulamasına erişilemedi (:5975). Adalet E-İmza uygulamasını açın (kurulu "
            u"değilse UYAP "
            "Avukat Portalı giriş sayfasından kurun), kartınızı takıp tekrar deneyin."_s,
            500,
            {{u"eskiKod"_s, u"APP_DOWN"_s}}};
}

KovenarHatasi yanitVermiyor()
{
    return {u"IMZA_ZAMAN_ASIMI"_s,
            u"Adalet E-imza yanıt vermiyor (zaman aşımı). Uygulama açık ve kart takılı mı?"_s,
            500,
            {{u"eskiKod"_s, u"APP_DOWN"_s}}};
}

QString tabanSec(const std::optional<QString>& taban)
{
    const QString ortamdan = qEnvironmentVariable("TZ_ESIGN_APP");
    QString secilen =
        taban.value_or(HTTPAdresi::coz(ortamdan) ? ortamdan : u"http://127.0.0.1:5975/api/v1"_s);
    while (secilen.endsWith(u'/'))
        secilen.chop(1);
    return secilen;
}

std::optional<QString> doluMetin(const JSONDegeri& deger)
{
    const auto metin = deger.metinDegeri();
    return metin && !metin->isEmpty() ? metin : std::nullopt;
}

bool varsayilanMi(const JSONDegeri& sertifika)
{
    return sertifika[u"default"] == JSONDegeri(true);
}

// Of all devices, in their order.
JSONDegeri::Dizi hepsi(const JSONDegeri& yanit)
{
    JSONDegeri::Dizi liste;
    for (const JSONDegeri& cihaz : yanit[u"data"].dizi())
        liste.append(cihaz[u"certificates"].dizi());
    return liste;
}

// The application's own name for it, as it came.
JsonDeger kimligi(const JSONDegeri& sertifika)
{
    const JSONDegeri& kimlik = sertifika[u"certificateId"];
    if (const auto metin = doluMetin(kimlik))
        return JsonDeger(*metin);
    if (const qint64 sayi = kimlik.tamsayiDegeri().value_or(0))
        return JsonDeger(sayi);
    throw hata(u"NO_CERT"_s, u"Kart sertifikası bulunamadı."_s);
}

KartHedefi karti(const JSONDegeri& sertifika)
{
    return {KartYolu::uygulama, sertifika[u"certificateId"].esnekMetin().value_or(QString()),
            sahipOku(sertifika[u"subjectSerial"].metinDegeri()),
            doluMetin(sertifika[u"subject"]).value_or(QString()),
            isoZamanCoz(sertifika[u"notAfter"].metinDegeri().value_or(QString()))};
}

// One person's certificates on a device are one card.
QList<KartHedefi> cihazdakiler(const JSONDegeri& cihaz)
{
    QList<KartHedefi> kartlar;
    for (const JSONDegeri& sertifika : cihaz[u"certificates"].dizi()) {
        const KartHedefi kart = karti(sertifika);
        if (!kart.sahip || std::ranges::find(kartlar, kart.sahip, &KartHedefi::sahip) == kartlar.end())
            kartlar.append(kart);
    }
    return kartlar;
}

// The one that the PIN is for, else the first, which gets no PIN and says why. Null when there is none.
JSONDegeri pininki(const JSONDegeri::Dizi& sertifikalar, const KartPini& pin)
{
    QList<KartHedefi> kartlar;
    std::ranges::transform(sertifikalar, std::back_inserter(kartlar), karti);
    return sertifikalar.value(kartiBul(kartlar, pin.hedef().value_or(KartHedefi())).value_or(0));
}

// The signature stands under different names from one version of the application to the next.
std::optional<QByteArray> imzaBul(const JSONDegeri& yanit)
{
    const JSONDegeri& veri = yanit[u"data"];
    auto metin = doluMetin(veri);
    if (!metin)
        metin =
            ilkOkunan(veri, {u"signedData", u"cmssignature", u"signature", u"signedDigest", u"cmsSignature"},
                      doluMetin);
    return metin ? base64Coz(*metin) : std::nullopt;
}

std::optional<AdaletEImzaIstemcisi::GirisImzasi> girisImzasiBul(const JSONDegeri& yanit)
{
    const auto signedData = doluMetin(yanit[u"data"][u"signedData"]);
    const auto txId = yanit[u"data"][u"txId"].esnekMetin();
    if (!signedData || !txId || txId->isEmpty())
        return std::nullopt;
    return AdaletEImzaIstemcisi::GirisImzasi{*signedData, *txId};
}

bool olduMu(const HttpYanit& yanit)
{
    return yanit.durum >= 200 && yanit.durum < 300;
}

// The application's own words for its failure, else the beginning of its answer. An "error" beside them only
// names the status.
QString soylenen(const HttpYanit& yanit)
{
    const JSONDegeri govde = JSONDegeri::ayristir(yanit.govde).value_or(nullptr);
    const JSONDegeri* ustVeri = govde.uye(u"metadata");
    const JSONDegeri kaynak = ustVeri ? *ustVeri : govde.nesneDegeri() ? govde : JSONDegeri::Nesne{};
    const auto cumle = ilkOkunan(kaynak, {u"message", u"mesaj", u"error"}, doluMetin);
    if (olduMu(yanit))
        return cumle.value_or(QString::fromUtf8(kaynak.veri())).left(160);
    return u"HTTP %1"_s.arg(yanit.durum) + (cumle ? u": "_s + cumle->left(160) : QString());
}

KovenarHatasi imzaYok(const HttpYanit& yanit, const KartPini& pin)
{
    // What the card said about the PIN, in its driver's words.
    if (const auto kod = PinKoruma::pinHataKodu({{}, QString::fromUtf8(yanit.govde), 500}))
        return {u"SIGN_FAIL"_s, Pkcs11Hatalari::hata(*kod, {}).ileti, 500, {{u"sebep"_s, *kod}}};
    // Not as in "yapınız" or "mapping", but as in "InvalidPin".
    static const QRegularExpression pinSozu(u"(?-i:(?<!\\p{L})p|(?<!\\p{Lu})P)[iıİ]n|parola|şifre|password"_s,
                                            QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression yanlisSozu(u"hatal|yanl|geçersiz|doğru değil|incorrect|invalid|wrong"_s,
                                               QRegularExpression::CaseInsensitiveOption);
    const QString neden = soylenen(yanit), pinsiz = QString(neden).replace(pin.metin(), u"****"_s);
    // A log-in from the panel leaves no other trace of it.
    kapidaOlan(u"imza uygulaması"_s, adsiz(pinsiz));
    KovenarHatasi ret = hata(u"SIGN_FAIL"_s, u"İmza alınamadı (PIN yanlış olabilir): "_s + pinsiz);
    if (neden.contains(pinSozu) && neden.contains(yanlisSozu))
        ret.ayrinti.insert(u"sebep"_s, PinKoruma::pinYanlisDenildi);
    return ret;
}

} // namespace

std::optional<AdaletEImzaIstemcisi::GirisImzasi>
AdaletEImzaIstemcisi::GirisImzasi::coz(const JSONDegeri& deger)
{
    const auto signedData = deger[u"signedData"].metinDegeri();
    const auto txId = deger[u"txId"].metinDegeri();
    return signedData && txId ? std::optional(GirisImzasi{*signedData, *txId}) : std::nullopt;
}

JSONDegeri AdaletEImzaIstemcisi::GirisImzasi::jsonDegeri() const
{
    return JSONDegeri::Nesne{{u"signedData"_s, signedData}, {u"txId"_s, txId}};
}

std::optional<AdaletEImzaIstemcisi::OnUcus> AdaletEImzaIstemcisi::OnUcus::coz(const JSONDegeri& deger)
{
    const auto ok = deger[u"ok"].mantiksalDegeri();
    const auto hazir = deger[u"hazir"].mantiksalDegeri();
    const auto message = deger[u"message"].metinDegeri();
    if (!ok || !hazir || !message)
        return {};
    return OnUcus{*ok, *hazir, deger[u"reason"].metinDegeri(), *message};
}

JSONDegeri AdaletEImzaIstemcisi::OnUcus::jsonDegeri() const
{
    JSONDegeri deger = JSONDegeri::Nesne{{u"ok"_s, ok}, {u"hazir"_s, hazir}, {u"message"_s, message}};
    if (reason)
        deger.ayarla(u"reason"_s, *reason);
    return deger;
}

AdaletEImzaIstemcisi::AdaletEImzaIstemcisi(HttpTasiyici& tasiyici, const std::optional<QString>& taban)
    : taban_(tabanSec(taban))
    , tasiyici_(tasiyici)
{}

GidenIstek AdaletEImzaIstemcisi::istekYap(QLatin1StringView yol, const QString& portalKoku) const
{
    const QString koken = portalKoku.endsWith(u'/') ? portalKoku.chopped(1) : portalKoku;
    GidenIstek istek;
    istek.adres = taban_ + u'/' + yol;
    istek.basliklar = {{"content-type", "application/json"},
                       {"Origin", koken.toUtf8()},
                       {"Referer", koken.toUtf8() + "/giris"}};
    return istek;
}

Gorev<JSONDegeri> AdaletEImzaIstemcisi::sertifikalar(QString portalKoku) const
{
    HttpYanit yanit;
    try {
        yanit = co_await tasiyici_.gonder(istekYap(sertifikaYolu, portalKoku), sertifikaSiniri);
    } catch (const HttpHatasi&) {
        throw ulasilamadi();
    }
    if (!olduMu(yanit))
        throw hata(u"ADALET_EIMZA_HATA"_s,
                   u"Adalet E-İmza uygulaması isteği yerine getirmedi: "_s + soylenen(yanit));
    co_return JSONDegeri::ayristir(yanit.govde).value_or(nullptr);
}

template <class X>
Gorev<X> AdaletEImzaIstemcisi::imzaIste(QLatin1StringView yol, QString pinAlani, KartPini pin, QString icerik,
                                        QString portalKoku, std::optional<X> (*oku)(const JSONDegeri&)) const
{
    const JSONDegeri sertifika = pininki(hepsi(co_await sertifikalar(portalKoku)), pin);
    const JsonDeger kimlik = kimligi(sertifika);
    GidenIstek istek = istekYap(yol, portalKoku);
    istek.yontem = "POST";
    // Any log-in of this computer can wait at the application's port while that is closed.
    istek.sirTasir = true;
    istek.govde = JsonDeger(JsonDeger::Nesne{{u"certificateId"_s, kimlik},
                                             {pinAlani, pin.karta(karti(sertifika))},
                                             {u"content"_s, icerik}})
                      .veri();
    // Once the PIN is on its way, what the card says about it must arrive.
    co_await iptalNoktasi();
    HttpYanit yanit;
    try {
        yanit = co_await iptalsiz(tasiyici_.gonder(std::move(istek), imzaSiniri));
    } catch (const HttpHatasi& h) {
        // Without an answer nobody knows what the card has said to the PIN.
        throw h.tur == HttpHatasi::Tur::gonderilemedi ? ulasilamadi() : yanitVermiyor();
    }
    if (auto imza = oku(JSONDegeri::ayristir(yanit.govde).value_or(nullptr)))
        co_return *std::move(imza);
    throw imzaYok(yanit, pin);
}

Gorev<JsonDeger> AdaletEImzaIstemcisi::sertifikaKimligi(QString portalKoku) const
{
    co_return kimligi(hepsi(co_await sertifikalar(std::move(portalKoku))).value(0));
}

Gorev<QList<KartHedefi>> AdaletEImzaIstemcisi::kartlar(QString portalKoku) const
{
    const JSONDegeri yanit = co_await sertifikalar(std::move(portalKoku));
    QList<KartHedefi> kartlar;
    for (const JSONDegeri& cihaz : yanit[u"data"].dizi())
        kartlar.append(cihazdakiler(cihaz));
    co_return kartlar;
}

Gorev<std::optional<AdaletEImzaIstemcisi::SertifikaBilgisi>>
AdaletEImzaIstemcisi::sertifikaBilgisi(QString portalKoku) const
{
    const JSONDegeri yanit = co_await sertifikalar(std::move(portalKoku));
    const JSONDegeri::Dizi liste = hepsi(yanit);
    const auto varsayilan = std::ranges::find_if(liste, varsayilanMi);
    const JSONDegeri sertifika = varsayilan == liste.end() ? liste.value(0) : *varsayilan;
    const auto sahip = doluMetin(sertifika[u"subject"]);
    if (!sahip)
        co_return std::nullopt;
    co_return SertifikaBilgisi{*sahip, sertifika[u"issuer"].metinDegeri().value_or(QString()),
                               sertifika[u"notAfter"].metinDegeri()};
}

Gorev<AdaletEImzaIstemcisi::GirisImzasi> AdaletEImzaIstemcisi::imzala(QString icerik, KartPini pin,
                                                                      QString portalKoku) const
{
    return imzaIste(girisImzaYolu, u"password"_s, std::move(pin), std::move(icerik), std::move(portalKoku),
                    girisImzasiBul);
}

Gorev<QByteArray> AdaletEImzaIstemcisi::ozetImzala(QByteArray ozet, KartPini pin, QString portalKoku) const
{
    return imzaIste(ozetImzaYolu, u"pin"_s, std::move(pin), base64Yaz(ozet), std::move(portalKoku), imzaBul);
}

Gorev<QByteArray> AdaletEImzaIstemcisi::veriImzala(QByteArray veri, KartPini pin, QString portalKoku) const
{
    if (veri.isEmpty())
        throw hata(u"NO_DATA"_s, u"İmzalanacak veri yok."_s);
    co_return co_await ozetImzala(sha256(veri), std::move(pin), std::move(portalKoku));
}

Gorev<AdaletEImzaIstemcisi::OnUcus> AdaletEImzaIstemcisi::onKontrol(QString portalKoku) const
{
    try {
        co_await sertifikaKimligi(std::move(portalKoku));
        co_return OnUcus{.ok = true, .hazir = true, .message = u"E-imza hazır."_s};
    } catch (const KovenarHatasi& h) {
        if (h.kod == "NO_CERT"_L1)
            co_return OnUcus{.reason = u"NO_CARD"_s,
                             .message =
                                 u"Kartınız takılı görünmüyor. Kartı takıp Adalet E-imza'da \"Cihaz Seç\" "
                                 "yaptıktan sonra tekrar deneyin."_s};
        co_return OnUcus{.reason = u"APP_DOWN"_s,
                         .message = h.kod != HataKodlari::adaletEimzaKapali
                                        ? h.ileti
                                        : u"Adalet E-imza uygulaması açık değil ya da yanıt vermiyor. "
                                          u"Uygulamayı açıp kartı takın, sonra tekrar deneyin."_s};
    }
}

} // namespace kovenar::imza
