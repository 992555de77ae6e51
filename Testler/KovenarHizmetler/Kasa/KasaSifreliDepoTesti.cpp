/*
 * Exercises a store that seals files in a folder with a key kept in a vault, and a keeper that
 * puts a PIN and the card it belongs to in the same kind of vault. The fixture joins a temporary
 * folder, a vault double whose reads can be made to fail, and the store. Tests write through the
 * store, then read back through it or look at the raw bytes on disk. The results they tell apart
 * are a missing file, a vault that can't be read, and a file that doesn't open with the key at
 * hand.
 */
#include "KovenarHizmetler/Kasa/KasaPinKasasi.h"
#include "KovenarHizmetler/Kasa/KasaSifreliDepo.h"

#include "Testler/Ciftler/InatciKasa.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

using namespace kovenar;
using namespace kovenar::hizmet;

namespace {

class KasaSifreliDepoTesti : public ::testing::Test
{
protected:
    // Reads the sealed bytes straight from disk, past the store. A file that can't be opened gives
    // an empty array, the same as an empty file.
    QByteArray dosya(const QString& ad) const
    {
        QFile okunan(depo.klasor() + u'/' + ad);
        return okunan.open(QIODevice::ReadOnly) ? okunan.readAll() : QByteArray();
    }

    // The folder and the vault stand before the store, whose initialiser uses both, and they are
    // destroyed after it.
    const QTemporaryDir gecici;
    deneme::InatciKasa kasa;
    KasaSifreliDepo depo{gecici.filePath(u"depo"_s), kasa};
};

} // namespace

TEST_F(KasaSifreliDepoTesti, MuhurlerVeAcar)
{
    EXPECT_EQ(depo.oku(u"a.enc"_s), DepoOkuma::Durum::yok);
    // Looking for a missing file must not make a key: the vault is still empty until the first
    // write.
    EXPECT_EQ(kasa.oku(KasaHesabi::uyapDepoAnahtari), std::nullopt);
    ASSERT_TRUE(depo.yaz(u"a.enc"_s, "dosya"));
    const QByteArray ilk = dosya(u"a.enc"_s);
    // Sealing adds a fixed 28 bytes, so the 5 bytes of content become 33. The same content is then
    // written again, and the first 12 bytes have to differ.
    EXPECT_EQ(ilk.size(), 5 + 28);
    ASSERT_TRUE(depo.yaz(u"a.enc"_s, "dosya"));
    EXPECT_NE(dosya(u"a.enc"_s).first(12), ilk.first(12));
    ASSERT_TRUE(depo.yaz(u"bos.enc"_s, ""));
    // Empty content is a file in its own right and must not read as a missing one.
    EXPECT_EQ(depo.oku(u"bos.enc"_s), DepoOkuma(QByteArray()));

    // A second store in another folder shares the vault, so the key and not the place decides
    // whether a file opens. QFile::copy makes no folders, so this store's folder must exist before
    // anything is written to it.
    KasaSifreliDepo oteki(gecici.filePath(u"oteki"_s), kasa);
    ASSERT_TRUE(QFile::copy(depo.klasor() + "/a.enc"_L1, oteki.klasor() + "/a.enc"_L1));
    EXPECT_EQ(oteki.oku(u"a.enc"_s).varsa(), QByteArray("dosya"));
}

TEST_F(KasaSifreliDepoTesti, KilitliKasaAnahtariDegistirmez)
{
    ASSERT_TRUE(depo.yaz(u"a.enc"_s, "dosya"));
    const auto anahtar = kasa.oku(KasaHesabi::uyapDepoAnahtari);
    // An unreadable vault is not an empty one. If the store took it for empty and made a new key,
    // a.enc could not be opened again, so the write is refused and key and file stay as they were.
    kasa.okumaz = true;
    EXPECT_EQ(depo.oku(u"a.enc"_s), DepoOkuma::Durum::erisilemedi);
    EXPECT_FALSE(depo.yaz(u"a.enc"_s, "yeni"));
    kasa.okumaz = false;
    EXPECT_EQ(kasa.oku(KasaHesabi::uyapDepoAnahtari), anahtar);
    EXPECT_EQ(depo.oku(u"a.enc"_s).varsa(), QByteArray("dosya"));
}

TEST_F(KasaSifreliDepoTesti, BozukDosyaYaDaKayipAnahtar)
{
    // Writes unsealed bytes into the same folder. 27 bytes is one less than the 28 that sealing
    // adds, too short even for empty content.
    DosyaDeposu duz(depo.klasor());
    ASSERT_TRUE(depo.yaz(u"a.enc"_s, "dosya"));
    ASSERT_TRUE(duz.yaz(u"kisa.enc"_s, QByteArray(27, 'x')));
    EXPECT_EQ(depo.oku(u"kisa.enc"_s), DepoOkuma::Durum::bozuk);
    // A 16-byte value can be read but does not open a.enc, so the file counts as corrupt and not
    // as out of reach. The next write puts a 32-byte key in its place: b.enc opens with it, while
    // a.enc, sealed with the lost key, stays corrupt.
    kasa.yaz(QByteArray(16, 'x'), KasaHesabi::uyapDepoAnahtari);
    EXPECT_EQ(depo.oku(u"a.enc"_s), DepoOkuma::Durum::bozuk);
    ASSERT_TRUE(depo.yaz(u"b.enc"_s, "yeni"));
    EXPECT_EQ(kasa.oku(KasaHesabi::uyapDepoAnahtari)->size(), 32);
    EXPECT_EQ(depo.oku(u"a.enc"_s), DepoOkuma::Durum::bozuk);
    EXPECT_EQ(depo.oku(u"b.enc"_s).varsa(), QByteArray("yeni"));
}

TEST(KasaPinKasasi, PiniHatirlarVeUnutur)
{
    deneme::InatciKasa kasa;
    KasaPinKasasi pinler(kasa);
    EXPECT_FALSE(pinler.pinVar());
    const qint64 bitis = 1'800'000'000'000;
    const KartHedefi kart{
        .seriNo = u"00 42"_s, .sahip = u"10000000146"_s, .bitis = bitis, .bitisler = {bitis}};
    // The letter outside ASCII takes two bytes in UTF-8 and must come back as one character from a
    // vault that keeps bytes.
    pinler.pinKaydet(KartPini::otomatik(u"12ğ4"_s, kart));
    EXPECT_EQ(pinler.pinOku()->metin(), u"12ğ4"_s);
    EXPECT_EQ(pinler.pinOku()->hedef(), kart);
    kasa.okumaz = true;
    // A vault that can't be read gives no PIN and throws nothing.
    EXPECT_FALSE(pinler.pinOku());
    kasa.okumaz = false;
    // The next PIN is not the former holder's, whatever has become of that entry.
    pinler.pinKaydet(KartPini::otomatik(u"5678"_s, {}));
    EXPECT_EQ(pinler.pinOku()->hedef(), KartHedefi());
    // A card that hides its holder.
    const KartHedefi gizli{KartYolu::surucu, u"7"_s};
    pinler.pinKaydet(KartPini::otomatik(u"5678"_s, gizli));
    EXPECT_EQ(pinler.pinOku()->hedef(), gizli);
    // One that only the signing application sees.
    const KartHedefi uygulamadaki{
        .yol = KartYolu::uygulama, .sahip = kart.sahip, .bitis = bitis, .bitisler = {bitis}};
    pinler.pinKaydet(KartPini::otomatik(u"5678"_s, uygulamadaki));
    EXPECT_EQ(pinler.pinOku()->hedef(), uygulamadaki);
    // Written before the certificate's end was: which of her cards the application shows it can't tell.
    pinler.pinKaydet(KartPini::otomatik(u"5678"_s, {KartYolu::surucu, u"7"_s, kart.sahip}));
    // Serial number and holder match a card reached through the driver, but without an end date
    // the entry is not accepted for the application's card of the same holder.
    EXPECT_FALSE(pinler.pinOku()->gidebilirMi(uygulamadaki));
    EXPECT_TRUE(pinler.pinOku()->gidebilirMi({KartYolu::surucu, u"7"_s, kart.sahip}));
    pinler.pinSil();
    EXPECT_FALSE(pinler.pinVar());
    // An empty entry and one with the byte 0xff, which UTF-8 does not use, both count as no PIN.
    for (const QByteArray& veri : {QByteArray(""), QByteArray("12\xff")}) {
        kasa.yaz(veri, KasaHesabi::eimzaPin);
        EXPECT_FALSE(pinler.pinVar());
    }
}
