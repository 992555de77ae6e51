#include "AjanTesti.h"

#include "Deneme/Kart/SahteAdaletEImza.h"
#include "Deneme/Kart/SahteKart.h"

#include <QTimer>

#include <random>

using namespace kovenar;
using Nesne = JSONDegeri::Nesne;

namespace {

// Two lawyers' cards, each with a PIN of its own, in one reader.
class KartTakasiTesti : public AjanTesti
{
protected:
    KartTakasiTesti()
    {
        qputenv("TZ_ESIGN_APP", uygulama.adres().toUtf8());
        for (const auto& [ad, deger] : okuyucu.ortam().asKeyValueRange())
            qputenv(ad.toLatin1().constData(), QFile::encodeName(deger));
        tak(ayse, true);
        girisYapilmis();
        baslat();
        eslestir();
        EXPECT_TRUE(tarifBekle());
    }

    // The signing application shows no card while it is closed.
    void tak(const deneme::SahteKart& kart, bool uygulamaAcik)
    {
        const auto kimin = &kart == &ayse ? deneme::SertifikaBilgileri() : deneme::meslektasinSertifikasi;
        okuyucu.tak({&kart});
        uygulama.tak({});
        if (uygulamaAcik)
            uygulama.tak(
                {{anahtari, deneme::sertifikaYap(anahtari, kimin), kimin, kart.pin(), kart.sayac()}});
    }
    int yanlislar() const { return ayse.sayac().yanlislar() + ece.sayac().yanlislar(); }

    const deneme::SahteKart ayse{{}, {}, u"111111"_s};
    const deneme::SahteKart ece{deneme::meslektasinSertifikasi, {}, u"222222"_s};
    const deneme::SahteOkuyucu okuyucu;
    const deneme::Anahtar anahtari = deneme::anahtarUret();
    deneme::SahteAdaletEImza uygulama{anahtari, deneme::sertifikaYap(anahtari)};
};

} // namespace

// Each types her own PIN for her own card, which is exchanged while the program logs in or signs.
TEST_F(KartTakasiTesti, NoCardLosesATryToAnothersPin)
{
    const QStringList yollar{u"/uyap/login-eimza"_s, u"/uets/login-eimza"_s, u"/esign/cades"_s};
    std::mt19937 zar(std::random_device{}());
    // Each card has been opened before: from then on the program knows a PIN's card without looking.
    for (const auto* kart : {&ece, &ayse}) {
        tak(*kart, true);
        ASSERT_TRUE(iste(u"/esign/certs"_s, Nesne{{u"pin"_s, kart->pin()}}).govde[u"error"].nullMu());
    }
    int olanlar = 0;
    for (int tur = 0; tur < 24; ++tur) {
        const bool acik = zar() % 2;
        const auto& yazan = zar() % 2 ? ayse : ece;
        const auto& sonraki = &yazan == &ayse ? ece : ayse;
        // Now and then the card stays, and signs.
        const bool kalir = tur % 8 == 0;
        const QString yol = yollar[kalir ? 2 : qsizetype(zar() % 3)];
        const int ms = int(zar() % (tur % 2 ? 150 : 2'000));
        tak(yazan, acik);
        QTimer takas;
        takas.setSingleShot(true);
        QObject::connect(&takas, &QTimer::timeout, [&] { tak(sonraki, acik); });
        if (!kalir)
            takas.start(ms);
        const auto yanit = iste(yol, Nesne{{u"pin"_s, yazan.pin()}, {u"dataBase64"_s, u"YQ=="_s}});
        olanlar += yanit.govde[u"error"].nullMu();
        ASSERT_EQ(yanlislar(), 0) << "round " << tur << ", exchanged after " << ms
                                  << " ms: " << qPrintable(yol)
                                  << (acik ? " " : " with the application closed ")
                                  << yanit.govde.veri().constData();
    }
    EXPECT_GE(olanlar, 3);
}
