#include "KovenarTemel/Metin/Base64.h"

namespace kovenar {

namespace {

QByteArray hamVeri(QByteArrayView veri)
{
    return QByteArray::fromRawData(veri.data(), veri.size());
}

std::optional<QByteArray> cozKati(const QByteArray& metin)
{
    // Qt accepts missing padding and a lone last character, also when told to be strict.
    if (metin.size() % 4 != 0)
        return std::nullopt;
    auto sonuc = QByteArray::fromBase64Encoding(metin, QByteArray::AbortOnBase64DecodingErrors);
    if (!sonuc)
        return std::nullopt;
    return std::move(*sonuc);
}

} // namespace

QString base64Yaz(QByteArrayView veri)
{
    return QString::fromLatin1(hamVeri(veri).toBase64());
}

std::optional<QByteArray> base64Coz(QStringView metin)
{
    return cozKati(metin.toLatin1());
}

QString base64UrlYaz(QByteArrayView veri)
{
    return QString::fromLatin1(
        hamVeri(veri).toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals));
}

std::optional<QByteArray> base64UrlCoz(QStringView metin)
{
    QByteArray duz = metin.toLatin1();
    duz.replace('-', '+').replace('_', '/');
    if (duz.size() % 4 == 1)
        return std::nullopt;
    while (duz.size() % 4 != 0)
        duz.append('=');
    return cozKati(duz);
}

} // namespace kovenar
