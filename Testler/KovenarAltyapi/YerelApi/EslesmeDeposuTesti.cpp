/*
 * Tests a pairing store against doubles for the vault, clock and log: which keys it hands out,
 * whom it recognises from an authorization header, and how it copes when the vault's record is
 * damaged or the vault will not read, write or delete. Stores are opened through ac(), which loads
 * the vault straight away. Vault, clock and log belong to the fixture, so a second ac() within one
 * test acts as a restart over the same stored data. The switches on the vault must be set before
 * the call they are meant to upset.
 */
#include "KovenarAltyapi/YerelApi/EslesmeDeposu.h"

#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/GunlukDefteri.h"
#include "Testler/Ciftler/InatciKasa.h"

#include <gtest/gtest.h>

using namespace kovenar;
using altyapi::EslesmeDeposu;

namespace {

class EslesmeDeposuTesti : public ::testing::Test
{
protected:
    struct OkunmusDepo : EslesmeDeposu
    {
        // Loading is a separate step after construction; doing it here means a store from ac() has
        // already read the vault when the test first touches it.
        OkunmusDepo(KasaPortu& kasa, SaatPortu& saat, GunlukPortu& gunluk)
            : EslesmeDeposu(kasa, saat, gunluk)
        {
            oku();
        }
    };
    OkunmusDepo ac() { return {kasa, saat, gunluk}; }

    deneme::InatciKasa kasa;
    deneme::ElleSaat saat;
    deneme::GunlukDefteri gunluk;
};

// Returns an empty code when nothing is thrown, so comparing with an expected code also fails if
// the call wrongly succeeds. Other exception types pass through and fail the test.
template <class F>
QString hataKodu(F islem)
{
    try {
        islem();
        return {};
    } catch (const KovenarHatasi& hata) {
        return hata.kod;
    }
}

} // namespace

TEST_F(EslesmeDeposuTesti, AnahtarSahibiniTanir)
{
    auto depo = ac();
    const QString tarayici = depo.tarayiciAnahtari();
    const QString uygulama = depo.mcpUret(u"Asistan"_s);
    // The scheme is matched without regard to case, tabs and spaces may follow it, and a bare key
    // is accepted too. A missing separator or a trailing space makes the header nobody's.
    const std::pair<std::optional<QString>, std::optional<KimlikTuru>> ornekler[] = {
        {"Bearer "_L1 + tarayici, KimlikTuru::tarayici},
        {"bEARER\t  "_L1 + tarayici, KimlikTuru::tarayici},
        {tarayici, KimlikTuru::tarayici},
        {"Bearer "_L1 + uygulama, KimlikTuru::uygulama},
        {"Bearer "_L1 + depo.releIcAnahtari(), KimlikTuru::rele},
        {"Bearer"_L1 + tarayici, std::nullopt},
        {"Bearer "_L1 + tarayici + u' ', std::nullopt},
        {u"Bearer "_s, std::nullopt},
        {u""_s, std::nullopt},
        {std::nullopt, std::nullopt},
    };
    for (const auto& [baslik, sahip] : ornekler)
        EXPECT_EQ(depo.kimlik(baslik), sahip) << baslik.value_or(u"-"_s).toStdString();
    for (const QString& gizli : {tarayici, uygulama, depo.releIcAnahtari()})
        EXPECT_TRUE(gunluk.gizliler.contains(gizli));
}

TEST_F(EslesmeDeposuTesti, EslesmelerYenidenBaslatmayaDayanir)
{
    auto ilk = ac();
    EXPECT_FALSE(ilk.yapildi());
    ilk.yapildiIsaretle();
    const QString uygulama = ilk.mcpUret(QString(100, u'ş'));
    // A second request keeps the existing key and only replaces the name, which is why the
    // reopened store reports the later name.
    EXPECT_EQ(ilk.mcpUret(u"Öteki"_s), uygulama);

    auto ikinci = ac();
    EXPECT_TRUE(ikinci.yapildi());
    EXPECT_EQ(ikinci.tarayiciAnahtari(), ilk.tarayiciAnahtari());
    // Unlike the browser key, the relay key is not carried over a restart.
    EXPECT_NE(ikinci.releIcAnahtari(), ilk.releIcAnahtari());
    EXPECT_EQ(ikinci.mcpAdi(), u"Öteki"_s);
    EXPECT_EQ(ikinci.kimlik(uygulama), KimlikTuru::uygulama);
    // Of the 100 characters 80 remain. The letter takes two bytes in UTF-8, so this also shows
    // that characters are counted, not bytes.
    ikinci.mcpUret(QString(100, u'ş'));
    EXPECT_EQ(ikinci.mcpAdi(), QString(80, u'ş'));

    EXPECT_TRUE(ikinci.mcpKaldir());
    EXPECT_EQ(ikinci.kimlik(uygulama), std::nullopt);
    EXPECT_NE(ikinci.mcpUret(u"Öteki"_s), uygulama);

    ikinci.sifirla();
    EXPECT_EQ(ikinci.kimlik(ilk.tarayiciAnahtari()), std::nullopt);
    EXPECT_EQ(ac().tarayiciAnahtari(), ikinci.tarayiciAnahtari());
    EXPECT_TRUE(gunluk.satirlar.isEmpty());
}

TEST_F(EslesmeDeposuTesti, BozukKaydiYeniler)
{
    const QString anahtar(64, u'a');
    for (const QString& kayit : {
             uR"({"v":2,"anahtar":"%1","yapildi":true})"_s.arg(anahtar),
             uR"({"v":1,"anahtar":"%1","yapildi":true})"_s.arg(anahtar.first(63)),
             uR"({"v":1,"anahtar":"%1","yapildi":true})"_s.arg(anahtar.toUpper()),
             uR"({"v":1,"anahtar":"%1"})"_s.arg(anahtar),
             u"[]x"_s,
         }) {
        gunluk.satirlar.clear();
        kasa.metinYaz(kayit, KasaHesabi::eslesme);
        auto depo = ac();
        EXPECT_NE(depo.tarayiciAnahtari(), anahtar);
        EXPECT_FALSE(depo.yapildi());
        EXPECT_EQ(gunluk.satirlar, QStringList(u"WARN eşleştirme kaydı bozuk; yeni anahtar üretildi"_s));
        // The replacement key must have been written back, otherwise this reopening would produce
        // yet another one.
        EXPECT_EQ(ac().tarayiciAnahtari(), depo.tarayiciAnahtari());
    }
}

TEST_F(EslesmeDeposuTesti, OkunamayanKasaAnahtarlariDegistirmez)
{
    auto once = ac();
    once.yapildiIsaretle();
    const QString tarayici = once.tarayiciAnahtari();
    const QString uygulama = once.mcpUret(u"Asistan"_s);

    kasa.okumaz = true;
    auto depo = ac();
    // An unreadable vault may still hold good keys, so the store works with a temporary key and
    // refuses to write; a write here would replace the stored ones.
    EXPECT_EQ(gunluk.satirlar,
              QStringList(u"WARN eşleştirme kaydı okunamadı; geçici anahtar kullanılıyor"_s));
    EXPECT_TRUE(depo.yapildi());
    EXPECT_EQ(depo.kimlik(tarayici), std::nullopt);
    EXPECT_EQ(hataKodu([&] { depo.yapildiIsaretle(); }), u"NO_DPAPI"_s);
    EXPECT_EQ(hataKodu([&] { depo.mcpUret(u"Öteki"_s); }), u"NO_DPAPI"_s);

    kasa.okumaz = false;
    // After 5000 ms on the clock the same store picks up the vault's keys again, without being
    // reopened.
    saat.ilerlet(5000);
    EXPECT_EQ(depo.kimlik(uygulama), KimlikTuru::uygulama);
    EXPECT_EQ(depo.tarayiciAnahtari(), tarayici);
}

TEST_F(EslesmeDeposuTesti, KasaYazmazsaEskiDurumKalir)
{
    auto depo = ac();
    const QString tarayici = depo.tarayiciAnahtari();
    const QString uygulama = depo.mcpUret(u"Asistan"_s);
    kasa.yazmaz = true;
    // Each lambda has its own type, and a braced list in a range-for needs one common type, hence
    // the explicit wrapping.
    for (const std::function<void()>& islem : {std::function<void()>([&] { depo.yapildiIsaretle(); }),
                                               std::function<void()>([&] { depo.sifirla(); }),
                                               std::function<void()>([&] { depo.mcpUret(u"Öteki"_s); })})
        EXPECT_EQ(hataKodu(islem), u"NO_DPAPI"_s);
    // A failed write must leave the state in memory as it was: not paired, old key, old name.
    EXPECT_FALSE(depo.yapildi());
    EXPECT_EQ(depo.tarayiciAnahtari(), tarayici);
    EXPECT_EQ(depo.mcpAdi(), u"Asistan"_s);

    kasa.silmez = true;
    // With neither writing nor deleting possible the removal reports failure, yet the running
    // store stops accepting the key.
    EXPECT_FALSE(depo.mcpKaldir());
    EXPECT_EQ(depo.kimlik(uygulama), std::nullopt);
    EXPECT_EQ(gunluk.satirlar.size(), 1);
}

TEST_F(EslesmeDeposuTesti, SilinemeyenAnahtarYenidenBaslatinceGecmez)
{
    auto depo = ac();
    const QString uygulama = depo.mcpUret(u"Asistan"_s);
    kasa.silmez = true;
    // Here only deletion fails and writing still works, so the removal succeeds and holds after a
    // restart.
    EXPECT_TRUE(depo.mcpKaldir());
    EXPECT_EQ(ac().kimlik(uygulama), std::nullopt);
}
