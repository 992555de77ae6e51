/*
 * Builds a CMS SignedData by hand in two phases around an outside signer. imzalanacakVeri gives
 * the signed attributes as the bytes to sign, and paketle builds the same attributes again and
 * puts them next to the finished signature. Nothing is kept between the two, so any difference in
 * the input, even in the signing time, leaves a signature over other bytes. imzala runs both on
 * one input.
 */
#include "KovenarImza/Cades/CadesBes.h"

#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarTemel/Kripto/DerOge.h"

#include <QDateTime>

#include <algorithm>

namespace kovenar::imza {

namespace {

constexpr QStringView veriOid = u"1.2.840.113549.1.7.1";
constexpr QStringView imzaliVeriOid = u"1.2.840.113549.1.7.2";

QByteArray mesajOzeti(const CadesBes::Girdi& girdi)
{
    // A given digest wins and is not compared with the content, even when both are there.
    if (girdi.mesajOzeti)
        return *girdi.mesajOzeti;
    if (!girdi.icerik)
        throw CadesHatasi();
    return ozetle(girdi.ozet, *girdi.icerik);
}

DerOge imzaZamani(qint64 ms)
{
    const QDateTime an = QDateTime::fromMSecsSinceEpoch(ms, Qt::UTC);
    // UTCTime has a two-digit year that stands for 1950 to 2049. A time in 2024 is written from
    // "24" on; one in 2050 keeps all four digits and becomes a GeneralizedTime, tag 0x18.
    const bool ikiHane = an.date().year() >= 1950 && an.date().year() < 2050;
    const QByteArray metin = an.toString(u"yyyyMMddHHmmss"_s).toLatin1() + 'Z';
    return ikiHane ? der::utcZamani(metin.sliced(2)) : DerOge(0x18, metin);
}

DerOge imzaSertifikasi(const X509Ayrintisi& sertifika)
{
    const auto yayinci = der::dizi(der::baglam(4, DerOge(sertifika.yayinciDer)));
    // The certificate's hash is SHA-256 whatever girdi.ozet says. That is the default of this
    // attribute, so no algorithm is named.
    return der::dizi(der::dizi(der::dizi(der::sekizli(sha256(sertifika.der)),
                                         der::dizi(yayinci, der::tamsayi(sertifika.seriIcerik)))));
}

DerOge politikaKimligi(const CadesBes::ImzaPolitikasi& politika)
{
    return der::dizi(der::oid(politika.oid),
                     der::dizi(der::dizi(der::oid(politika.ozetOid)), der::sekizli(politika.ozet)));
}

QByteArray oznitelik(QStringView oid, DerOge deger)
{
    return der::dizi(der::oid(oid), der::kume(std::move(deger))).kodla();
}

// The contents of a SET OF: the encodings in ascending order, one after another.
QByteArray imzaliOznitelikler(const CadesBes::Girdi& girdi, const QByteArray& ozet,
                              const X509Ayrintisi& sertifika)
{
    QList<QByteArray> liste{
        oznitelik(u"1.2.840.113549.1.9.3", der::oid(veriOid)),
        oznitelik(u"1.2.840.113549.1.9.4", der::sekizli(ozet)),
        oznitelik(u"1.2.840.113549.1.9.5", imzaZamani(girdi.imzaZamani)),
        oznitelik(u"1.2.840.113549.1.9.16.2.47", imzaSertifikasi(sertifika)),
    };
    if (girdi.politika)
        liste.append(oznitelik(u"1.2.840.113549.1.9.16.2.15", politikaKimligi(*girdi.politika)));
    std::sort(liste.begin(), liste.end());
    return liste.join();
}

DerOge kapsananIcerik(const CadesBes::Girdi& girdi)
{
    // With only a digest at hand there is nothing to carry, so the result is detached even if
    // ayrik is false.
    if (girdi.ayrik || !girdi.icerik)
        return der::dizi(der::oid(veriOid));
    DerOge icerik = der::sekizli(*girdi.icerik);
    // Tag 0x24 is a constructed OCTET STRING; the content becomes its single primitive piece.
    if (girdi.profil == CadesBes::Profil::uets)
        icerik = der::kap(0x24, std::move(icerik));
    return der::dizi(der::oid(veriOid), der::baglam(0, std::move(icerik)));
}

DerOge imzaAlgoritmasi(const CadesBes::Girdi& girdi)
{
    const DerOge oid = der::oid(imzaOid(girdi.ozet));
    return girdi.profil == CadesBes::Profil::genel ? der::dizi(oid, der::bos()) : der::dizi(oid);
}

} // namespace

QByteArray CadesBes::imzalanacakVeri(const Girdi& girdi)
{
    const QByteArray ozet = mesajOzeti(girdi);
    const auto sertifika = X509Ayrintisi::oku(girdi.sertifikaDer);
    // CMS signs the attributes under the SET tag 0x31, while paketle stores the same contents
    // under 0xa0. Signing the stored form would give a signature that does not verify.
    return DerOge(0x31, imzaliOznitelikler(girdi, ozet, sertifika)).kodla();
}

QByteArray CadesBes::paketle(const Girdi& girdi, const QByteArray& imza)
{
    const auto sertifika = X509Ayrintisi::oku(girdi.sertifikaDer);
    const DerOge ozetAlgoritmasi = der::dizi(der::oid(ozetOid(girdi.ozet)));
    const DerOge imzaci = der::dizi(
        der::tamsayi(1), der::dizi(DerOge(sertifika.yayinciDer), der::tamsayi(sertifika.seriIcerik)),
        ozetAlgoritmasi, DerOge(0xa0, imzaliOznitelikler(girdi, mesajOzeti(girdi), sertifika)),
        imzaAlgoritmasi(girdi), der::sekizli(imza));

    // The signer's certificate comes first, then the extra ones in the given order, each as the
    // DER it came in.
    QByteArray sertifikalar = girdi.sertifikaDer;
    for (const QByteArray& ek : girdi.ekSertifikalar)
        sertifikalar += ek;

    return der::dizi(
               der::oid(imzaliVeriOid),
               der::baglam(0, der::dizi(der::tamsayi(1), der::kume(ozetAlgoritmasi), kapsananIcerik(girdi),
                                        DerOge(0xa0, sertifikalar), der::kume(imzaci))))
        .kodla();
}

Gorev<QByteArray> CadesBes::imzala(Girdi girdi, std::function<Gorev<QByteArray>(QByteArray)> imzala)
{
    // Large content is digested once, not in each phase.
    girdi.mesajOzeti = mesajOzeti(girdi);
    const QByteArray imza = co_await imzala(imzalanacakVeri(girdi));
    co_return paketle(girdi, imza);
}

} // namespace kovenar::imza
