#include "KovenarImza/Cades/OzetAlgoritmasi.h"

#include <algorithm>
#include <iterator>

namespace kovenar::imza {

namespace {

struct Satir
{
    OzetAlgoritmasi algoritma;
    QStringView ad;
    QStringView oid;
    QStringView imzaOid;
    const char* digestInfoOneki;
};

const Satir& satir(OzetAlgoritmasi algoritma)
{
    static const Satir satirlar[] = {
        {OzetAlgoritmasi::sha256, u"sha256", u"2.16.840.1.101.3.4.2.1", u"1.2.840.113549.1.1.11",
         "3031300d060960864801650304020105000420"},
        {OzetAlgoritmasi::sha1, u"sha1", u"1.3.14.3.2.26", u"1.2.840.113549.1.1.5",
         "3021300906052b0e03021a05000414"},
        {OzetAlgoritmasi::sha384, u"sha384", u"2.16.840.1.101.3.4.2.2", u"1.2.840.113549.1.1.12",
         "3041300d060960864801650304020205000430"},
        {OzetAlgoritmasi::sha512, u"sha512", u"2.16.840.1.101.3.4.2.3", u"1.2.840.113549.1.1.13",
         "3051300d060960864801650304020305000440"},
    };
    return *std::find_if(std::begin(satirlar), std::end(satirlar),
                         [algoritma](const Satir& s) { return s.algoritma == algoritma; });
}

} // namespace

std::optional<OzetAlgoritmasi> ozetAlgoritmasi(QStringView ad)
{
    for (const OzetAlgoritmasi algoritma : ozetAlgoritmalari) {
        if (satir(algoritma).ad == ad)
            return algoritma;
    }
    return std::nullopt;
}

QStringView ozetOid(OzetAlgoritmasi algoritma)
{
    return satir(algoritma).oid;
}

QStringView imzaOid(OzetAlgoritmasi algoritma)
{
    return satir(algoritma).imzaOid;
}

QByteArray digestInfo(OzetAlgoritmasi algoritma, QByteArrayView veri)
{
    return ozettenDigestInfo(algoritma, ozetle(algoritma, veri));
}

QByteArray ozettenDigestInfo(OzetAlgoritmasi algoritma, QByteArrayView ozet)
{
    return QByteArray::fromHex(satir(algoritma).digestInfoOneki).append(ozet);
}

} // namespace kovenar::imza
