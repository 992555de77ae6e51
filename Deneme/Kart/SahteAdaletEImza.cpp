/*
 * Answers the signing application's HTTP interface on this computer. tak numbers the cards and
 * prepares the certificate list; each request is recorded, delayed if asked, and then answered
 * from the fixed answers or by isle. isle finds the card by its number, checks lock and PIN, and
 * lets cmsImzala make the signature. The public fields steer this from outside and take effect
 * with the next request.
 */
#include "Deneme/Kart/SahteAdaletEImza.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QDateTime>

#include <openssl/cms.h>

#include <algorithm>
#include <stdexcept>

namespace kovenar::deneme {

namespace {

// A refusal differs from a success by its body: it has "metadata" and no "data", while the HTTP
// status stays 200.
JSONDegeri ret(const QString& neden)
{
    return JSONDegeri::Nesne{{u"metadata"_s, JSONDegeri::Nesne{{u"message"_s, neden}}}};
}

QString bitisi(const SertifikaBilgileri& sertifika)
{
    // Counted from now, so a negative number of days gives a certificate that has already expired.
    return isoZamanYaz(QDateTime::currentDateTime().addDays(sertifika.bitisGunu).toMSecsSinceEpoch());
}

} // namespace

SahteAdaletEImza::SahteAdaletEImza(Anahtar anahtar, QByteArray sertifika, const SertifikaBilgileri& kart,
                                   quint16 port)
    : sunucu_([this](HTTPIstegi istek) { return yanitla(*this, std::move(istek)); }, {.port = port})
{
    // The card goes in before the server starts, so no request can meet an empty list.
    kartTak(std::move(anahtar), std::move(sertifika), kart);
    sunucu_.baslat();
}

void SahteAdaletEImza::tak(const QList<Kart>& kartlar)
{
    kartlar_ = kartlar;
    JSONDegeri::Dizi cihazlar;
    for (Kart& kart : kartlar_) {
        kart.kimlik = ++sonKimlik_;
        // The list is still empty when the first card is described, so that one alone is marked as
        // the default.
        cihazlar.append(JSONDegeri::Nesne{
            {u"certificates"_s,
             JSONDegeri::Dizi{JSONDegeri::Nesne{{u"certificateId"_s, kart.kimlik},
                                                {u"subject"_s, kart.bilgiler.ad},
                                                {u"subjectSerial"_s, kart.bilgiler.tcKimlikNo},
                                                {u"issuer"_s, kart.bilgiler.yayinci},
                                                {u"notAfter"_s, bitisi(kart.bilgiler)},
                                                {u"default"_s, cihazlar.isEmpty()}}}}});
    }
    sertifikalar = JSONDegeri::Nesne{{u"data"_s, cihazlar}};
}

QString SahteAdaletEImza::adres() const
{
    return u"http://127.0.0.1:%1/api/v1"_s.arg(sunucu_.port());
}

Gorev<HTTPYaniti> SahteAdaletEImza::yanitla(SahteAdaletEImza& uygulama, HTTPIstegi istek)
{
    uygulama.istekler.push_back(istek);
    // Nobody holds the other end of this wait, so the coroutine stays here and the client sees a
    // server that does not answer.
    if (uygulama.beklemeMs < 0)
        co_await Bekleyis<void>();
    co_await SistemSaati().bekle(uygulama.beklemeMs);
    // Looked up before isle, so a fixed answer needs no card and leaves the PIN counter alone.
    const auto sabit = uygulama.yanitlar.constFind(istek.hedef);
    if (sabit != uygulama.yanitlar.constEnd())
        co_return *sabit;
    co_return HTTPYaniti{200, {{u"content-type"_s, u"application/json"_s}}, uygulama.isle(istek).veri()};
}

JSONDegeri SahteAdaletEImza::isle(const HTTPIstegi& istek) const
{
    if (istek.hedef == "/api/v1/signature/getCertificates"_L1)
        return sertifikalar;
    const JSONDegeri govde = JSONDegeri::ayristir(istek.govde.bayt).value_or(nullptr);
    const QString icerik = govde[u"content"].metinDegeri().value_or(QString());
    const bool giris = istek.hedef == "/api/v1/signature/sign"_L1;
    const auto kart = std::ranges::find_if(
        kartlar_, [&](const Kart& k) { return govde[u"certificateId"] == JSONDegeri(k.kimlik); });
    if (kart == kartlar_.end())
        return ret(u"Sertifika yok"_s);
    // Must come before the PIN check, because a right PIN sets the counter to 0. With three tries,
    // the right PIN after three wrong ones is still refused and the card stays locked.
    if (kart->sayac.kilitli())
        return ret(u"Kart kilitli"_s);
    const QString beklenen = kart->kendiPini.isEmpty() ? pin : kart->kendiPini;
    // The two kinds of request name the PIN differently: "password" when signing in, "pin"
    // otherwise.
    const bool dogru = govde[giris ? u"password" : u"pin"] == JSONDegeri(beklenen);
    kart->sayac.isle(dogru);
    if (!dogru)
        return ret(u"PIN hatalı"_s);
    // Signing in sends the text itself, which is hashed here. Other requests send a finished
    // digest in Base64; hashing that again would sign something else.
    const QByteArray ozet = giris ? sha256(icerik.toUtf8()) : base64Coz(icerik).value_or(QByteArray());
    const QString imza = base64Yaz(cmsImzala(kart->anahtar, kart->sertifika, ozet));
    return JSONDegeri::Nesne{
        {u"data"_s, JSONDegeri::Nesne{{u"signedData"_s, imza}, {u"txId"_s, qint64(istekler.size())}}}};
}

QByteArray cmsImzala(const Anahtar& anahtar, const QByteArray& sertifika, const QByteArray& ozet)
{
    const auto* der = baytlar(sertifika);
    // d2i_X509 moves the pointer it is given, so it gets a separate one.
    const std::unique_ptr<X509, decltype(&X509_free)> x509(d2i_X509(nullptr, &der, sertifika.size()),
                                                           X509_free);
    // CMS_PARTIAL keeps the structure open, so that the attributes can be added before anything is
    // signed; CMS_DETACHED leaves the content out of the result.
    constexpr unsigned secenekler = CMS_PARTIAL | CMS_DETACHED | CMS_BINARY | CMS_NOSMIMECAP;
    const std::unique_ptr<CMS_ContentInfo, decltype(&CMS_ContentInfo_free)> cms(
        CMS_sign(nullptr, nullptr, nullptr, nullptr, secenekler), CMS_ContentInfo_free);
    CMS_SignerInfo* imzaci = CMS_add1_signer(cms.get(), x509.get(), anahtar.get(), EVP_sha256(), secenekler);
    // The content itself is not here, so its attributes are set by hand.
    const bool imzalandi = imzaci &&
                           CMS_signed_add1_attr_by_NID(imzaci, NID_pkcs9_contentType, V_ASN1_OBJECT,
                                                       OBJ_nid2obj(NID_pkcs7_data), -1) &&
                           CMS_signed_add1_attr_by_NID(imzaci, NID_pkcs9_messageDigest, V_ASN1_OCTET_STRING,
                                                       ozet.constData(), int(ozet.size())) &&
                           CMS_SignerInfo_sign(imzaci);
    if (!imzalandi)
        throw std::runtime_error("The content could not be signed");
    // The first call, without a target, only gives the length. The second one writes and moves its
    // pointer, which is why it gets hedef.
    QByteArray sonuc(i2d_CMS_ContentInfo(cms.get(), nullptr), Qt::Uninitialized);
    auto* hedef = yazilirBaytlar(sonuc);
    i2d_CMS_ContentInfo(cms.get(), &hedef);
    return sonuc;
}

} // namespace kovenar::deneme
