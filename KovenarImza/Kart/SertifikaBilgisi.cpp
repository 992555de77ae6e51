#include "KovenarImza/Kart/SertifikaBilgisi.h"

#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <array>

namespace kovenar::imza {

namespace {

// Every member must be a text.
template <std::size_t N>
std::optional<std::array<QString, N>> metinler(const JSONDegeri& deger, const QStringView (&anahtarlar)[N])
{
    std::array<QString, N> sonuc;
    for (std::size_t i = 0; i < N; ++i) {
        const auto metin = deger[anahtarlar[i]].metinDegeri();
        if (!metin)
            return std::nullopt;
        sonuc[i] = *metin;
    }
    return sonuc;
}

} // namespace

std::optional<KartKimligi> KartKimligi::coz(const JSONDegeri& deger)
{
    const auto m = metinler(deger, {u"label", u"manufacturer", u"model", u"serial"});
    return m ? std::optional(KartKimligi{(*m)[0], (*m)[1], (*m)[2], (*m)[3]}) : std::nullopt;
}

JSONDegeri KartKimligi::jsonDegeri() const
{
    return JSONDegeri::Nesne{
        {u"label"_s, label}, {u"manufacturer"_s, manufacturer}, {u"model"_s, model}, {u"serial"_s, serial}};
}

SertifikaBilgisi SertifikaBilgisi::oku(const QByteArray& der, qint64 simdi)
{
    SertifikaBilgisi bilgi;
    try {
        const auto ayrinti = X509Ayrintisi::oku(der);
        bilgi.cn = X509Ayrintisi::oidDegeri(ayrinti.konu, u"2.5.4.3");
        bilgi.subject = ayrinti.konuMetni();
        bilgi.issuer = X509Ayrintisi::oidDegeri(ayrinti.yayinci, u"2.5.4.3");
        bilgi.notBefore = isoZamanYaz(ayrinti.baslangic);
        bilgi.notAfter = isoZamanYaz(ayrinti.bitis);
        bilgi.serialNumber = onaltilikYaz(ayrinti.seriIcerik);
        bilgi.nonRepudiation = ayrinti.inkarEdilemezlik;
        bilgi.digitalSignature = ayrinti.sayisalImza;
        bilgi.isCa = ayrinti.yetkiliMi;
        bilgi.valid = ayrinti.baslangic <= simdi && simdi <= ayrinti.bitis;
    } catch (const std::exception&) { // an unreadable certificate is still listed
    }
    return bilgi;
}

std::optional<SertifikaBilgisi> SertifikaBilgisi::coz(const JSONDegeri& deger)
{
    const auto inkar = deger[u"nonRepudiation"].mantiksalDegeri();
    const auto imza = deger[u"digitalSignature"].mantiksalDegeri();
    const auto yetkili = deger[u"isCa"].mantiksalDegeri();
    if (!inkar || !imza || !yetkili)
        return std::nullopt;
    return SertifikaBilgisi{deger[u"cn"].metinDegeri(),
                            deger[u"subject"].metinDegeri(),
                            deger[u"issuer"].metinDegeri(),
                            deger[u"notBefore"].metinDegeri(),
                            deger[u"notAfter"].metinDegeri(),
                            deger[u"serialNumber"].metinDegeri(),
                            *inkar,
                            *imza,
                            *yetkili,
                            deger[u"valid"].mantiksalDegeri()};
}

JSONDegeri SertifikaBilgisi::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar({{u"cn"_s, cn},
                                       {u"subject"_s, subject},
                                       {u"issuer"_s, issuer},
                                       {u"notBefore"_s, notBefore},
                                       {u"notAfter"_s, notAfter},
                                       {u"serialNumber"_s, serialNumber},
                                       {u"nonRepudiation"_s, nonRepudiation},
                                       {u"digitalSignature"_s, digitalSignature},
                                       {u"isCa"_s, isCa},
                                       {u"valid"_s, valid}});
}

KartSertifikasi KartSertifikasi::oku(QByteArray der, QString id, QString label, qint64 simdi)
{
    auto bilgi = SertifikaBilgisi::oku(der, simdi);
    return {std::move(der), std::move(id), std::move(label), std::move(bilgi)};
}

SertifikaOgesi SertifikaOgesi::yap(const KartSertifikasi& sertifika, const KartKimligi& kart)
{
    return {sertifika.bilgi, sertifika.id, sertifika.label,  base64Yaz(sertifika.der),
            kart.label,      kart.serial,  kart.manufacturer};
}

std::optional<SertifikaOgesi> SertifikaOgesi::coz(const JSONDegeri& deger)
{
    const auto bilgi = SertifikaBilgisi::coz(deger);
    const auto m =
        metinler(deger, {u"id", u"label", u"derBase64", u"tokenLabel", u"tokenSerial", u"tokenManufacturer"});
    if (!bilgi || !m)
        return std::nullopt;
    return SertifikaOgesi{*bilgi, (*m)[0], (*m)[1], (*m)[2], (*m)[3], (*m)[4], (*m)[5]};
}

JSONDegeri SertifikaOgesi::jsonDegeri() const
{
    return SertifikaBilgisi::jsonDegeri().birlestir(
        JSONDegeri::Nesne{{u"id"_s, id},
                          {u"label"_s, label},
                          {u"derBase64"_s, derBase64},
                          {u"tokenLabel"_s, tokenLabel},
                          {u"tokenSerial"_s, tokenSerial},
                          {u"tokenManufacturer"_s, tokenManufacturer}});
}

} // namespace kovenar::imza
