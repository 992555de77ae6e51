/*
 * Seals and opens the messages between a station and its clients, and derives the keys and proofs
 * for pairing them. The pairing code becomes a key through scrypt, with which each side makes a
 * proof over both public keys. The X25519 secret becomes the channel key, for use in muhurluGovde
 * and ac. Both ends must use the same labels, orders and salts, or their results differ.
 */
#include "KovenarImza/Kanal/OrtakKripto.h"

#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/Scrypt.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Kripto/Egri25519.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"

#include <QtEndian>

namespace kovenar::imza::OrtakKripto {

namespace {

const QByteArray x25519Oneki = QByteArray::fromHex("302a300506032b656e032100");
const QByteArray ed25519Oneki = QByteArray::fromHex("302a300506032b6570032100");

QByteArray hamAnahtar(QByteArrayView spki, QByteArrayView onek)
{
    // Twelve bytes of prefix and 32 of key make the 44. The two prefixes differ, so an Ed25519 key
    // is refused where an X25519 key is expected, and the reverse.
    if (spki.size() != onek.size() + 32 || !spki.startsWith(onek))
        throw OrtakHatalari::zarf();
    return spki.sliced(onek.size()).toByteArray();
}

QByteArray hmac(QByteArrayView anahtar, QByteArray etiket, QByteArrayView ilk, QByteArrayView ikinci)
{
    return hmacSha256(anahtar, etiket.append(ilk).append(ikinci));
}

bool alanEkle(QByteArray& hedef, QByteArrayView alan)
{
    // The direct decoder needs no text copy of a large field; a field that it refuses is read
    // again by the forgiving base64Coz.
    if (base64CozEkle(hedef, alan))
        return true;
    const auto veri = base64Coz(QString::fromUtf8(alan));
    hedef += veri.value_or(QByteArray());
    return veri.has_value();
}

} // namespace

QString Ek::istek(const QString& cihazId)
{
    return u"istek|"_s + cihazId;
}

QString Ek::yanit(const QString& cihazId, const QString& istekId)
{
    // Bound to the request as well, so the answer to one request does not open as the answer to
    // another.
    return u"yanit|"_s + cihazId + u'|' + istekId;
}

QString Ek::eslesme(const QString& cihazId)
{
    return u"eslesme|"_s + cihazId;
}

QByteArray spkiOlustur(QByteArrayView acik)
{
    return QByteArray(x25519Oneki).append(acik);
}

QByteArray acikAnahtarCoz(QByteArrayView spki)
{
    return hamAnahtar(spki, x25519Oneki);
}

QByteArray imzaAnahtariCoz(QByteArrayView spki)
{
    return hamAnahtar(spki, ed25519Oneki);
}

QByteArray ortakSir(QByteArrayView ozel, QByteArrayView karsiAcik)
{
    return x25519OrtakSir(ozel, karsiAcik);
}

QByteArray kanalAnahtari(QByteArrayView sir, QByteArrayView tuz)
{
    return hkdfSha256(sir, tuz, "kovenar-ortak-kanal-v1", aesGcmAnahtar);
}

QString dogrulamaKodu(QByteArrayView kanalAnahtari)
{
    const QByteArray ozet = sha256(QByteArray("kovenar-dogrula").append(kanalAnahtari));
    // The first four bytes of the digest, modulo a million: 00 0F 42 47 is 1,000,007 and shows as
    // 000007.
    return QString::number(qFromBigEndian<quint32>(ozet.constData()) % 1'000'000).rightJustified(6, u'0');
}

QByteArray istemciKaniti(QByteArrayView kodAnahtari, QByteArrayView istemciSpki, QByteArrayView istasyonSpki)
{
    return hmac(kodAnahtari, "istemci", istemciSpki, istasyonSpki);
}

// Another label and the opposite order of keys than in istemciKaniti, so one side's proof does not
// pass for the other's.
QByteArray istasyonKaniti(QByteArrayView kodAnahtari, QByteArrayView istemciSpki, QByteArrayView istasyonSpki)
{
    return hmac(kodAnahtari, "istasyon", istasyonSpki, istemciSpki);
}

QByteArray muhurluGovde(const JsonDeger::Nesne& uyeler, QByteArrayView anahtar, const QString& ek,
                        QByteArrayView duz, const QByteArray& nonce)
{
    const QByteArray kutu = aesGcmMuhurle(anahtar, duz, ek.toUtf8(), nonce);
    // Without its closing brace the text can take more members; an empty uyeler would leave a
    // comma right after the opening brace. "t" goes last, the form that OrtakIleti::zarfiAyir
    // looks for.
    QByteArray govde = JsonDeger(uyeler).veri().chopped(1);
    govde.reserve(govde.size() + kutu.size() / 3 * 4 + 32);
    base64Ekle(govde.append(R"(,"n":")"), nonce);
    base64Ekle(govde.append(R"(","t":")"), QByteArrayView(kutu).sliced(aesGcmNonce));
    govde.append(R"("})");
    return govde;
}

QByteArray ac(QByteArrayView anahtar, const QString& ek, QByteArrayView n, QByteArrayView t)
{
    QByteArray kutu;
    // The nonce must have its exact length, because t is decoded right behind it to form the one
    // box that aesGcmAc takes. The last test asks for at least one byte of ciphertext besides the
    // tag.
    if (!alanEkle(kutu, n) || kutu.size() != aesGcmNonce || !alanEkle(kutu, t) ||
        kutu.size() <= aesGcmNonce + aesGcmEtiket)
        throw OrtakHatalari::zarf();
    auto duz =
        anahtar.size() == aesGcmAnahtar ? aesGcmAc(anahtar, std::move(kutu), ek.toUtf8()) : std::nullopt;
    if (!duz)
        throw KovenarHatasi(
            OrtakHatalari::eslesmemis().kod,
            u"İstek doğrulanamadı. Bu bilgisayarın eşleştirmesi geçersiz olabilir; yeniden eşleştirin."_s,
            403);
    return *std::move(duz);
}

std::optional<QByteArray> base64Coz(const std::optional<QString>& metin)
{
    if (!metin)
        return std::nullopt;
    // Without a padding sign indexOf gives -1, for which left returns the whole text.
    QString duz = metin->left(metin->indexOf(u'='));
    duz.removeIf([](QChar c) { return c.isSpace(); });
    return base64UrlCoz(duz);
}

QString kodUret(QByteArrayView rastgele)
{
    constexpr QLatin1StringView abece("ABCDEFGHJKLMNPQRSTUVWXYZ23456789");
    QString kod;
    // The alphabet has 32 signs, without I, O, 0 and 1, so the 256 byte values fall on them
    // evenly; 33 gives B. rastgele must hold at least eight bytes.
    for (const char bayt : rastgele.first(kodUzunlugu))
        kod += abece[quint8(bayt) % abece.size()];
    return kod;
}

QString kodBicimle(const QString& kod)
{
    return kod.left(4) + u'-' + kod.mid(4);
}

QString kodNormallestir(const QString& yazilan)
{
    return yazilan.toUpper().removeIf(
        [](QChar c) { return !((c >= u'A' && c <= u'Z') || (c >= u'0' && c <= u'9')); });
}

QByteArray kodAnahtari(const QString& kod, QByteArrayView tuz)
{
    // Normalised first, so that abcd-efgh and ABCDEFGH give the same key.
    return Scrypt::turet(kodNormallestir(kod).toUtf8(), tuz, 32'768, 8, 1, 32);
}

} // namespace kovenar::imza::OrtakKripto
