/*
 * Compares hashes, HMAC, HKDF and AES-256-GCM with known values, and checks that altered input
 * does not open or compare as equal. A sealed box is a single byte array of nonce, ciphertext and
 * tag. aesGcmAc needs the key and the additional data used for sealing, and gives an empty
 * optional when either differs or the box was changed.
 */
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/Onaltilik.h"

#include <gtest/gtest.h>

using namespace kovenar;

namespace {

QByteArray on(const char16_t* metin)
{
    // The result is dereferenced unchecked, so the literals passed in must be valid hex with an
    // even number of digits.
    return *onaltilikCoz(metin);
}

} // namespace

TEST(Ozet, BilinenDegerler)
{
    EXPECT_EQ(ozetle(OzetTuru::sha1, "abc"), on(u"a9993e364706816aba3e25717850c26c9cd0d89d"));
    EXPECT_EQ(sha256(""), on(u"e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855"));
    EXPECT_EQ(ozetle(OzetTuru::sha384, "abc").first(8), on(u"cb00753f45a35e8b"));
    EXPECT_EQ(ozetle(OzetTuru::sha512, "abc").first(8), on(u"ddaf35a193617aba"));
    // RFC 4231, case 2; RFC 5869, cases 1 and 3
    EXPECT_EQ(hmacSha256("Jefe", "what do ya want for nothing?"),
              on(u"5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843"));
    EXPECT_EQ(hmacSha256({}, {}), on(u"b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad"));
    const QByteArray sir(22, '\x0b');
    // 42 octets take two HMAC rounds, 32 from the first and 10 from the second, so the expected
    // value also covers how the rounds are chained.
    EXPECT_EQ(hkdfSha256(sir, on(u"000102030405060708090a0b0c"), on(u"f0f1f2f3f4f5f6f7f8f9"), 42),
              on(u"3cb25f25faacd57a90434f64d0362f2a2d2d0a90cf1a5a4c5db02d56ecc4c5bf34007208d5b887185865"));
    EXPECT_EQ(hkdfSha256(sir, {}, {}, 42),
              on(u"8da4e775a563c18f715f802a063c5a31b8a11f5c5ee1879ec3454e5f3c738d2d9d201395faa4b61a96c8"));
}

TEST(Ozet, SabitSureliKarsilastirma)
{
    EXPECT_TRUE(sabitSureliEsit("abc", "abc"));
    EXPECT_TRUE(sabitSureliEsit({}, {}));
    EXPECT_FALSE(sabitSureliEsit("abc", "abd"));
    // Different lengths compare as unequal, even when one text begins with the other.
    EXPECT_FALSE(sabitSureliEsit("abc", "ab"));
}

TEST(AesGcm, BilinenKutu)
{
    const QByteArray sifir(32, '\0');
    const QByteArray nonce(12, '\0');
    // Passing the nonce makes the result repeatable. It returns at the front of the box, followed
    // by 16 octets of ciphertext and 16 of tag.
    EXPECT_EQ(aesGcmMuhurle(sifir, QByteArray(16, '\0'), {}, nonce),
              nonce + on(u"cea7403d4d606b6e074ec5d3baf39d18d0d1c8a799996bf0265b98b5d48ab919"));
}

TEST(AesGcm, YalnizAyniAnahtarVeEkleAcilir)
{
    const QByteArray anahtar = rastgeleBaytlar(32);
    for (const QByteArray& veri : {QByteArray(), QByteArray("dosya"), QByteArray(100'000, 'x')}) {
        const QByteArray kutu = aesGcmMuhurle(anahtar, veri, "ek");
        // The extra 28 octets are 12 of nonce and 16 of tag, so even empty data gives a box of 28.
        EXPECT_EQ(kutu.size(), veri.size() + 28);
        EXPECT_EQ(aesGcmAc(anahtar, kutu, "ek"), veri);
        EXPECT_EQ(aesGcmAc(anahtar, kutu), std::nullopt);
        EXPECT_EQ(aesGcmAc(rastgeleBaytlar(32), kutu, "ek"), std::nullopt);
        EXPECT_EQ(aesGcmAc(anahtar, kutu.chopped(1), "ek"), std::nullopt);
        // One bit is flipped in the nonce, at the first octet after it, and in the tag. For empty
        // data, offset 12 is already the start of the tag.
        for (const qsizetype yer : {qsizetype(0), qsizetype(12), kutu.size() - 1}) {
            QByteArray bozuk = kutu;
            bozuk[yer] = char(bozuk[yer] ^ 1);
            EXPECT_EQ(aesGcmAc(anahtar, bozuk, "ek"), std::nullopt);
        }
    }
    // Without a given nonce each call picks a new one, so equal input gives different boxes.
    EXPECT_NE(aesGcmMuhurle(anahtar, "a"), aesGcmMuhurle(anahtar, "a"));
    // AES itself knows 16-octet keys, but this function takes only 32.
    EXPECT_THROW(aesGcmMuhurle(anahtar.first(16), "a"), KriptoHatasi);
}
