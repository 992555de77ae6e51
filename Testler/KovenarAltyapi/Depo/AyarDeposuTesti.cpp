/*
 * Checks that DosyaAyarDeposu keeps settings in a JSON file without losing changes or the user's
 * text. Each test works in its own temporary folder and compares a store's memory with the file,
 * mostly through a second store opened on the same folder. Changes go through guncelle, which has
 * to write the file before the new values count. An unreadable file gives the defaults and is set
 * aside at the first change.
 */
#include "KovenarAltyapi/Depo/DosyaAyarDeposu.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <system_error>
#include <thread>

using namespace kovenar;
using altyapi::DosyaAyarDeposu;

namespace {

class AyarDeposuTesti : public ::testing::Test
{
protected:
    // Returns "yok" for a file that cannot be opened, which keeps it apart from an empty one.
    static QByteArray icerik(const QString& yol)
    {
        QFile okunan(yol);
        return okunan.open(QIODevice::ReadOnly) ? okunan.readAll() : QByteArray("yok");
    }

    // Members are built in this order, and each path uses the one before it. The folder in klasor
    // does not exist yet.
    const QTemporaryDir gecici;
    const QString klasor = gecici.filePath(u"Kovenar"_s);
    const QString dosya = klasor + "/ayarlar.json"_L1;
};

} // namespace

TEST_F(AyarDeposuTesti, IlkDegisiklikteDosyayiYazar)
{
    DosyaAyarDeposu depo(klasor);
    EXPECT_EQ(depo.oku(), Ayarlar());
    EXPECT_FALSE(depo.okunamadi());
    // Constructing and reading leave no trace on disk; the folder first appears with a change.
    EXPECT_FALSE(QFile::exists(klasor));
    depo.guncelle([](Ayarlar& a) {
        a.apiKoku = u"https://a.example/"_s;
        a.webKoku = u"https://b.example"_s;
        a.releAcik = false;
        a.ekKokenler = {u"https://c.example"_s};
    });
    // The file holds the unchanged defaults too, with sorted names and four spaces of indent.
    EXPECT_EQ(icerik(dosya), R"({
    "apiKoku": "https://a.example/",
    "ekKokenler": [
        "https://c.example"
    ],
    "mcpIndirmeYolu": "indir/kovenar-mcp.mcpb",
    "oturumAcilisindaBaslat": true,
    "releAcik": false,
    "releBaskaCihazdaKapatildi": false,
    "webKoku": "https://b.example"
}
)");
    EXPECT_EQ(DosyaAyarDeposu(klasor).oku(), depo.oku());
}

TEST_F(AyarDeposuTesti, BozukDosyayiSoylerVeSaklar)
{
    // Valid JSON of the wrong kind, a comma too many and an empty file must all count as
    // unreadable.
    for (const QByteArray& bozuk :
         {QByteArray("[]"), QByteArray(R"({"apiKoku": "https://api.buro.test",})"), QByteArray("")}) {
        AtomikYazici::yaz(bozuk, dosya);
        DosyaAyarDeposu depo(klasor);
        EXPECT_EQ(depo.oku(), Ayarlar());
        EXPECT_TRUE(depo.okunamadi());
        EXPECT_EQ(icerik(dosya), bozuk);
        // The second change must not replace the saved copy with the good file that the first one
        // wrote.
        for (const bool acik : {false, true}) {
            depo.guncelle([acik](Ayarlar& a) { a.releAcik = acik; });
            EXPECT_EQ(icerik(klasor + "/ayarlar-bozuk.json"_L1), bozuk);
        }
        EXPECT_FALSE(DosyaAyarDeposu(klasor).okunamadi());
    }
    AtomikYazici::yaz("[]", dosya);
    DosyaAyarDeposu silinen(klasor);
    // The broken file vanishes before the change, so there is nothing to set aside, and the change
    // must still be written.
    QFile::remove(dosya);
    silinen.guncelle([](Ayarlar& a) { a.releAcik = false; });
    EXPECT_FALSE(DosyaAyarDeposu(klasor).oku().releAcik);
    // One value of the wrong type falls back to its default without costing the others: releAcik
    // stays true and the second value is kept.
    AtomikYazici::yaz(R"({"releAcik": "hayır", "oturumAcilisindaBaslat": false})", dosya);
    Ayarlar beklenen;
    beklenen.oturumAcilisindaBaslat = false;
    EXPECT_EQ(DosyaAyarDeposu(klasor).oku(), beklenen);
}

TEST_F(AyarDeposuTesti, YazilamayanDegisiklikGecmez)
{
    // A regular file sits where the folder should be, so nothing can be written below it.
    AtomikYazici::yaz("{}", klasor);
    DosyaAyarDeposu depo(klasor);
    EXPECT_THROW(depo.guncelle([](Ayarlar& a) { a.releAcik = false; }), std::system_error);
    // The failed change must not stay in memory, or the program would run on settings that are
    // gone after a restart.
    EXPECT_TRUE(depo.oku().releAcik);
}

TEST_F(AyarDeposuTesti, AyniAndakiDegisikliklerinHepsiKalir)
{
    DosyaAyarDeposu depo(klasor);
    // Both threads read, extend and write the same list. If guncelle did not hold the whole step
    // together, one would overwrite the other's entry and fewer than 2 × 10 would remain.
    const auto ekle = [&depo](const QString& koken) {
        for (int i = 0; i < 10; ++i)
            depo.guncelle([&koken](Ayarlar& a) { a.ekKokenler << koken; });
    };
    std::thread oteki(ekle, u"a"_s);
    ekle(u"b"_s);
    oteki.join();
    EXPECT_EQ(depo.oku().ekKokenler.size(), 20);
    EXPECT_EQ(DosyaAyarDeposu(klasor).oku(), depo.oku());
}
