/*
 * Exercises the local archive from end to end: lists and documents fetched from the fake portal
 * are stored, and later answered from the store with "onbellek" set to true. The fixture signs in,
 * starts and pairs the agent, and a test calls baglan() when it needs a portal session, again
 * after a restart. Tests compare a live answer with the stored one, or read the archive directly,
 * to tell where data came from and who may see it.
 */
#include "AjanTesti.h"

#include "Deneme/Kart/SahteAdaletEImza.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "Testler/Ciftler/ArsivOrtami.h"

#include <QDirIterator>

using namespace kovenar;
using Nesne = JSONDegeri::Nesne;

namespace {

class ArsivTesti : public AjanTesti
{
protected:
    ArsivTesti()
    {
        // Set before baslat(), so that the agent already finds the fake signing service's address
        // when it starts.
        qputenv("TZ_ESIGN_APP", adalet.adres().toUtf8());
        girisYapilmis();
        baslat();
        eslestir();
    }
    void baglan()
    {
        ASSERT_TRUE(tarifBekle());
        ASSERT_EQ(iste(u"/uyap/login-eimza"_s, Nesne{{u"pin"_s, adalet.pin}}).durum, 200);
    }
    JSONDegeri dosyalar() const { return iste(u"/uyap/dosya/ara"_s, Nesne{}).govde; }
    hizmet::TopluIndirici& indirici() { return ajan->arsiv().indirici; }

    // Must stay above adalet, whose initialiser uses it: members are built in the order of their
    // declaration.
    const deneme::Anahtar anahtari = deneme::anahtarUret();
    deneme::SahteAdaletEImza adalet{anahtari, deneme::sertifikaYap(anahtari)};
};

} // namespace

TEST_F(ArsivTesti, DownloadsAcrossARestartAndIsReadWithoutThePortalAndByNobodyElse)
{
    baglan();
    const AvukatDosyasi dosya = AvukatDosyaAyristirici::dosyalar(dosyalar()[u"data"]).value(0);
    deneme::bekle(indirici().baslat({dosya}));
    // Pausing waits until the plan has something in it, as an empty one would prove nothing after
    // the restart.
    ASSERT_TRUE(olana([&] { return indirici().ozet()->toplam > 0; }));
    indirici().duraklat();

    yenidenBaslat();
    baglan();
    ASSERT_TRUE(olana([&] { return indirici().ozet().has_value(); }));
    // A paused plan must come back paused; downloading goes on only after devamEt().
    EXPECT_EQ(indirici().ozet()->durum, hizmet::IndirmePlani::Durum::duraklatildi);
    indirici().devamEt();
    ASSERT_TRUE(olana([&] { return indirici().ozet()->indirilen > 0; }))
        << qPrintable(indirici().ozet()->metin());
    indirici().duraklat();

    // These lambdas ask anew at each call, so the same question can be put to the portal first and
    // to the archive after the restart.
    const auto evraklar = [&] {
        return iste(u"/uyap/dosya/evraklar"_s, Nesne{{u"dosyaId"_s, dosya.kimlik}}).govde;
    };
    const QString evrakId = AvukatDosyaAyristirici::ayristir(evraklar()[u"data"], 1).value(0).evrakId;
    const auto belge = [&] {
        return iste(u"/uyap/document"_s,
                    Nesne{{u"dosyaId"_s, dosya.id()}, {u"evrakId"_s, evrakId}, {u"format"_s, u"udf"_s}})
            .govde;
    };
    const JSONDegeri icerik = belge()[u"base64"];
    ASSERT_FALSE(icerik.nullMu());

    // No baglan() follows this restart, so the answers below have to come from the archive. The
    // log is cleared after the start, and the empty log further down shows that the portal was not
    // asked.
    yenidenBaslat();
    portal().gunlukSil();
    for (const JSONDegeri& yanit : {dosyalar(), evraklar(), belge()}) {
        EXPECT_EQ(yanit[u"onbellek"], JSONDegeri(true)) << yanit.veri().left(200).constData();
        EXPECT_EQ(yanit[u"kimlik"][u"ad"].metinHali(), u"Deniz Örnek"_s);
    }
    EXPECT_EQ(belge()[u"base64"], icerik);
    EXPECT_TRUE(portal().istekler().empty());

    deneme::bekle(ajan->cikisYap());
    EXPECT_FALSE(deneme::bekle(ajan->arsiv().dosyaListesiBilgisi(hizmet::ArsivTuru::avukat)));
    EXPECT_GT(deneme::bekle(ajan->arsiv().arsiv.kimlikler()).value(0).evrakSayisi, 0)
        << "hidden, not deleted";

    // The agent is stopped before its folder is searched, so that no file changes during the
    // search. "%PDF" and "content.xml" would betray a PDF or a zip package stored unencrypted, as
    // zip keeps entry names in the clear.
    durdur();
    EXPECT_EQ(
        deneme::aciktaKalanlar(klasor.path(), {u"10000000146"_s, dosya.dosyaNo, dosya.birimAdi, u"%PDF"_s,
                                               u"content.xml"_s, icerik.metinHali().left(40)}),
        QStringList());
}

TEST_F(ArsivTesti, IsReadBeforeARecipeHasCome)
{
    baglan();
    const JSONDegeri canli = dosyalar();
    durdur();
    // Both sources of a recipe are cut off while the agent is stopped: the server answers 503 and
    // the saved copies are deleted. With either one left, the agent could load a recipe and the
    // test would show nothing.
    uretici.http.degistir(u"GET /agent/tarif"_s, 503, {});
    for (QDirIterator tarif(klasor.path(), {u"uyap-tarif.enc"_s}, QDir::Files, QDirIterator::Subdirectories);
         tarif.hasNext();)
        QFile::remove(tarif.next());
    baslat();
    const JSONDegeri saklanan = dosyalar();
    // Asked after the list, so it proves that there was still no recipe when the list was
    // answered.
    ASSERT_EQ(iste(u"/uyap/tarif/durum"_s).govde[u"yuklu"], JSONDegeri(false));
    EXPECT_EQ(saklanan[u"onbellek"], JSONDegeri(true)) << saklanan.veri().left(200).constData();
    EXPECT_EQ(saklanan[u"data"], canli[u"data"]);
}

TEST_F(ArsivTesti, IsHiddenWhenTheComputerWasRemovedWhileItWasOff)
{
    baglan();
    // Makes sure that a live list has been fetched, as the final check would also pass on an
    // archive that was never filled.
    ASSERT_EQ(dosyalar()[u"onbellek"], JSONDegeri(false));
    durdur();
    uretici.http.degistir(u"GET /uygulama/ben"_s, 401, {});
    baslat();
    // The server's 401 becomes known only some time after the start, so the archive is looked at
    // once ozelDurum() has a value.
    ASSERT_TRUE(olana([&] { return ozelDurum().has_value(); }));
    EXPECT_FALSE(deneme::bekle(ajan->arsiv().dosyaListesiBilgisi(hizmet::ArsivTuru::avukat)));
}

TEST_F(ArsivTesti, NoBadAnswerIsStoredAsADocument)
{
    using enum deneme::SahtePortal::Ariza;
    baglan();
    const QString dosyaId = AvukatDosyaAyristirici::dosyalar(dosyalar()[u"data"]).value(0).id();
    const JSONDegeri liste = iste(u"/uyap/dosya/evraklar"_s, Nesne{{u"dosyaId"_s, dosyaId}}).govde[u"data"];
    const Nesne govde{{u"dosyaId"_s, dosyaId},
                      {u"evrakId"_s, AvukatDosyaAyristirici::ayristir(liste, 1).value(0).evrakId},
                      {u"format"_s, u"udf"_s}};
    const auto belge = [&] { return iste(u"/uyap/document"_s, govde).govde; };
    for (const auto ariza : {htmlSayfa, bosYanit, icHata, gecitHatasi, gecitSuresi, yarim}) {
        portal().arizala(u"/download_document_brd.uyap"_s, ariza);
        EXPECT_FALSE(belge().uye(u"base64")) << int(ariza);
    }
    // Declarators are initialised from left to right, so canli is fetched first. Its "onbellek" is
    // false only if none of the six bad answers was stored; the second call then finds the good
    // one.
    const JSONDegeri canli = belge(), saklanan = belge();
    EXPECT_EQ(canli[u"onbellek"], JSONDegeri(false));
    EXPECT_EQ(saklanan[u"onbellek"], JSONDegeri(true));
    EXPECT_EQ(saklanan[u"base64"], canli[u"base64"]);
}

TEST_F(ArsivTesti, ThePortalsBadAnswersReplaceNoStoredList)
{
    using enum deneme::SahtePortal::Ariza;
    baglan();
    const auto saklananlar = [&] {
        return deneme::bekle(ajan->arsiv().arsivDosyalari(YargiTuru::hukuk, true)).size();
    };
    dosyalar();
    const qsizetype adet = saklananlar();
    ASSERT_GT(adet, 0);
    for (const auto ariza : {htmlSayfa, bosYanit, icHata, gecitHatasi, gecitSuresi}) {
        portal().arizala(u"/dosya_listesi_sorgula_brd.ajx"_s, ariza);
        const JSONDegeri yanit = dosyalar();
        // Only the number of stored cases counts here; what the agent answers during the fault is
        // printed just to explain a failure.
        EXPECT_EQ(saklananlar(), adet) << yanit.veri().left(200).constData();
    }
}
