/*
 * Makes the random and hashed texts of a sign-in, in alphabets that need no escaping in an
 * address.
 */
#include "Kovenar/Kok/Saglayici/YetkiDegerleri.h"

#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Kripto/Rastgele.h"

namespace kovenar::arayuz {

namespace {

QString base64Url(const QByteArray& baytlar)
{
    return QString::fromLatin1(
        baytlar.toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals));
}

} // namespace

QString rastgeleDizgi(int bayt)
{
    return base64Url(rastgeleBaytlar(bayt));
}

QString nonceOzeti(const QString& nonce)
{
    return QString::fromLatin1(sha256(nonce.toUtf8()).toHex());
}

QString kodSinamasi(const QString& dogrulayici)
{
    // PKCE hashes the verifier's text, not the bytes behind it; the 32-byte hash becomes 43
    // characters.
    return base64Url(sha256(dogrulayici.toUtf8()));
}

} // namespace kovenar::arayuz
