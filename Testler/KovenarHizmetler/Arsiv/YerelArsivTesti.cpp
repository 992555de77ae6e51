/*
 * The local archive is tried here through everything that may happen to its files: restarts, a
 * full disk, a locked or emptied keyring, damage, deletion and a killed process. Each test starts
 * with one lawyer registered, whose folder name is in k, and the helpers read and write inside
 * that folder. Lists written with yaz() wait in memory for a while, whereas documents written with
 * belgeYaz() report at once whether they were stored. That is why many tests open the archive
 * again before reading: only then does the answer come from disk. The last test starts its own
 * program as a second process and kills it in the middle of writing.
 */
#include "Testler/Ciftler/ArsivOrtami.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

#include <QProcess>
#include <QRandomGenerator>

using namespace kovenar;
using namespace kovenar::deneme;
using namespace kovenar::hizmet;

namespace {

const QString liste = u"evraklar/a"_s;
const QString belge = u"belgeler/b"_s;

class YerelArsivTesti : public testing::Test
{
protected:
    YerelArsiv& arsiv() { return o.hizmet->arsiv; }
    // Gives the folder's name, or an empty string when the identity could not be registered.
    QString kaydet(const QString& tc = KurguPortal::ayse, ArsivTuru tur = ArsivTuru::avukat,
                   std::optional<QString> ad = {})
    {
        return bekle(arsiv().kimlikKaydet(ArsivKimligi::tc(tc, ad, tur))).value_or(QString());
    }
    std::optional<JSONDegeri> oku(const QString& ad) { return bekle(arsiv().oku(k, ad)); }
    bool yaz(const QString& ad, const JSONDegeri& deger) { return bekle(arsiv().yaz(k, ad, deger)); }
    QString yol(const QString& ad = {}) { return arsiv().kok() + u'/' + k + u'/' + ad; }
    QStringList ayrilanlar() { return QDir(yol()).entryList({u"*.bozuk-*"_s}); }

    ElleSaat saat;
    ArsivOrtami o{saat};
    // Declared after o because its initializer already registers Ayşe through it. Tests that count
    // writes or identities have to reckon with her.
    QString k = kaydet();
};

} // namespace

TEST_F(YerelArsivTesti, OneNumberHasOneFolderAndTheActiveOneSurvivesARestart)
{
    // One second between the first and the second registration makes "ilk" and "son" differ below.
    // The folder follows the number alone, so another kind or an added name leads back to k, and
    // the later call without a name does not erase "Ayşe".
    saat.ilerlet(1000);
    EXPECT_EQ(kaydet(KurguPortal::ayse, ArsivTuru::vatandas, u"Ayşe"_s), k);
    EXPECT_EQ(kaydet(), k);
    const QString digeri = kaydet(KurguPortal::mehmet);
    arsiv().ayarlariDegistir({.tebligat = false});
    o.ac();

    EXPECT_EQ(oku(ArsivAdi::meta), json(R"({"ad":"Ayşe","ilk":1760000000000,"son":1760000001000,
                                            "tcMaske":"*******0146","tur":"avukat"})"));
    EXPECT_EQ(bekle(arsiv().etkinKlasor(ArsivTuru::avukat)), digeri);
    EXPECT_EQ(bekle(arsiv().etkinKimlik(ArsivTuru::vatandas)),
              (ArsivEtkinKimlik{k, u"*******0146"_s, u"Ayşe"_s}));
    EXPECT_EQ(arsiv().ayarlar(), (ArsivAyarlari{false, true}));
    for (const QString& ad : {QString(), ArsivAdi::belgeler, ArsivAdi::meta})
        EXPECT_FALSE(QFile::permissions(yol(ad)) & (QFile::ReadGroup | QFile::ReadOther)) << qPrintable(ad);
}

TEST_F(YerelArsivTesti, EachAccountFindsItsOwnArchiveAgainAndNoOther)
{
    const auto etkin = [this] { return bekle(arsiv().etkinKlasor(ArsivTuru::avukat)); };
    arsiv().hesapAyarla(u"a"_s);
    EXPECT_EQ(kaydet(), k);
    // Lets the tie between account and folder reach the disk before the disk is full.
    o.durul();
    // Nothing can be written while she signs out.
    o.diskDolu = true;
    // The second round opens the archive again with the disk still full, so what it knows about
    // the accounts can only come from before the sign-out.
    for (const bool yenidenBasladi : {false, true}) {
        if (yenidenBasladi)
            o.ac();
        for (const std::optional<QString>& baskasi : {std::optional<QString>(), std::optional(u"b"_s)}) {
            arsiv().hesapAyarla(baskasi);
            EXPECT_FALSE(etkin());
        }
        arsiv().hesapAyarla(u"a"_s);
        EXPECT_EQ(etkin(), k);
    }
}

TEST_F(YerelArsivTesti, SigningOutAndInWhileItIsRegisteredHidesNothing)
{
    constexpr auto tur = ArsivTuru::avukat;
    auto& cozucu = o.hizmet->cozucu;
    cozucu.kaynakKaydet(tur, []() -> Gorev<std::optional<ArsivKimligi>> {
        co_return ArsivKimligi::tc(KurguPortal::ayse, {}, tur);
    });
    cozucu.hesapAyarla(u"a"_s);
    EXPECT_EQ(kaydet(), k);
    // Signing out and in again follows without a pause, so the account changes twice while the
    // registration started here is still under way.
    cozucu.bagliIsaretle(tur, true);
    cozucu.hesapAyarla(std::nullopt);
    cozucu.hesapAyarla(u"a"_s);
    o.durul();
    EXPECT_EQ(bekle(arsiv().etkinKlasor(tur)), k);
}

TEST_F(YerelArsivTesti, WhoeverSignsOutWhileSheIsLookedUpLeavesNothingToTheNextAccount)
{
    constexpr auto tur = ArsivTuru::avukat;
    auto& cozucu = o.hizmet->cozucu;
    cozucu.hesapAyarla(u"a"_s);
    GorevKapsami kapsam;
    // Started for account "a" but not awaited. By the time it finishes "b" is signed in, and must
    // not find Ayşe's folder active.
    kapsam.baslat(cozucu.avukatKimligiAyarla(ArsivKimligi::tc(KurguPortal::ayse, {}, tur)));
    cozucu.hesapAyarla(std::nullopt);
    cozucu.hesapAyarla(u"b"_s);
    o.durul();
    EXPECT_FALSE(bekle(arsiv().etkinKlasor(tur)));
}

TEST_F(YerelArsivTesti, AnArchiveFromBeforeTheAccountsGoesToOneOfThemOnce)
{
    const auto etkin = [this](const QString& hesap) {
        arsiv().hesapAyarla(hesap);
        return bekle(arsiv().etkinKlasor(ArsivTuru::avukat));
    };
    // The fixture registered the folder before any account was set. Signing in is not enough to
    // get it; it has to be handed over, and after that nothing is left to hand to "b", even after
    // a restart.
    EXPECT_FALSE(etkin(u"a"_s));
    arsiv().hesapAyarla(std::nullopt);
    arsiv().sahipsizleriVer(u"a"_s);
    for (const bool yenidenBasladi : {false, true}) {
        if (yenidenBasladi)
            o.ac();
        arsiv().sahipsizleriVer(u"b"_s);
        EXPECT_FALSE(etkin(u"b"_s));
        EXPECT_EQ(etkin(u"a"_s), k);
    }
}

TEST_F(YerelArsivTesti, WritesAfterFiveQuietSecondsAndAtLeastEveryThirty)
{
    // Registering Ayşe may have written already, so counting starts here.
    o.diskeYazilan = 0;
    yaz(liste, 1);
    o.gecir(2000);
    yaz(liste, 2);
    // The second write starts the five seconds anew, so at 6999 ms in all there is still nothing
    // on disk. Reading and listing must include the waiting value meanwhile.
    o.gecir(4999);
    EXPECT_EQ(o.diskeYazilan, 0);
    EXPECT_EQ(oku(liste), JSONDegeri(2));
    EXPECT_EQ(bekle(arsiv().belgeAdlari(k, ArsivAdi::evraklar)), QStringList{liste});
    o.gecir(1);
    EXPECT_EQ(o.diskeYazilan, 1);

    // A write every two seconds never leaves five quiet ones. The first is made at 0 s and the
    // last, with the value 30, at 28 s. At 30 s the limit forces the file out, and opening the
    // archive again finds 30.
    for (int saniye = 2; saniye <= 30; saniye += 2) {
        EXPECT_EQ(o.diskeYazilan, 1) << saniye;
        yaz(liste, saniye);
        o.gecir(2000);
    }
    o.ac();
    EXPECT_EQ(oku(liste), JSONDegeri(30));
}

TEST_F(YerelArsivTesti, WhatAFullDiskRefusedIsWrittenLater)
{
    o.diskDolu = true;
    yaz(liste, 1);
    o.gecir(5000);
    // A document is not put off like a list: the refusal is told at once, and no half copy may
    // remain.
    EXPECT_FALSE(bekle(arsiv().belgeYaz(k, belge, {"x", json("{}")})));
    EXPECT_EQ(bekle(arsiv().kopya(k, belge)), ArsivKopyasi::yok);
    o.diskDolu = false;
    o.gecir(30'000);
    o.ac();
    EXPECT_EQ(oku(liste), JSONDegeri(1));
}

TEST_F(YerelArsivTesti, ALockedKeyringMakesNoKeyAndHarmsNoFile)
{
    yaz(ArsivAdi::dosyalar, json(R"({"a":1})"));
    o.yenidenBaslat();
    // Were an unreadable file taken for an empty one, this would replace {"a":1} with {"b":2}. The
    // update has to fail instead.
    const auto ekle = [](const JSONDegeri& eski) { return eski.birlestir({{u"b"_s, 2}}); };
    // Locked from the start, and locked once the folders' key is known.
    for (const bool kullanilabilir : {false, true}) {
        // In the first round no key has been read yet, so the archive is unusable. In the second
        // the earlier key is still known and the archive counts as usable, yet registering,
        // reading and updating must fail all the same.
        o.kasa.okumaz = true;
        EXPECT_EQ(bekle(arsiv().kullanilabilir()), kullanilabilir);
        EXPECT_EQ(kaydet(), QString());
        EXPECT_FALSE(oku(ArsivAdi::dosyalar));
        EXPECT_FALSE(bekle(arsiv().guncelle(k, ArsivAdi::dosyalar, ekle)));
        o.kasa.okumaz = false;
        EXPECT_TRUE(bekle(arsiv().kullanilabilir()));
    }
    EXPECT_EQ(kaydet(), k);
    EXPECT_EQ(oku(ArsivAdi::dosyalar), json(R"({"a":1})"));
    EXPECT_EQ(ayrilanlar(), QStringList());
}

TEST_F(YerelArsivTesti, IsWholeAgainWhenTheKeysOfAnEmptiedKeyringAreBack)
{
    yaz(ArsivAdi::dosyalar, json(R"({"a":1})"));
    bekle(arsiv().belgeYaz(k, belge, {"%PDF", json("{}")}));
    const QStringList hesaplar{KasaHesabi::yerelArsivAnahtari, KasaHesabi::uyapDepoAnahtari};
    QList<QByteArray> anahtarlar;
    for (const QString& hesap : hesaplar)
        anahtarlar << o.kasa.oku(hesap).value();
    o.yenidenBaslat();
    for (const QString& hesap : hesaplar)
        o.kasa.sil(hesap);
    o.ac();
    EXPECT_FALSE(oku(ArsivAdi::dosyalar));
    // With new keys the same number leads to another folder. The old one is not listed, but it
    // must stay on disk until its keys return.
    EXPECT_NE(kaydet(), k);
    EXPECT_EQ(bekle(arsiv().kimlikler()).size(), 1);

    o.yenidenBaslat();
    for (int i = 0; i < 2; ++i)
        o.kasa.yaz(anahtarlar[i], hesaplar[i]);
    o.ac();
    EXPECT_EQ(kaydet(), k);
    EXPECT_EQ(oku(ArsivAdi::dosyalar), json(R"({"a":1})"));
    EXPECT_TRUE(bekle(arsiv().belgeOku(k, belge)));
}

TEST_F(YerelArsivTesti, SetsADamagedDocumentAsideAndIgnoresADamagedState)
{
    // Both files are overwritten with readable JSON that would switch a setting off and name
    // another identity if it were believed.
    for (const QString& dosya : {yol(ArsivAdi::dosyalar), arsiv().kok() + u"/durum.json"_s}) {
        o.durul(1);
        QFile bozuk(dosya);
        ASSERT_TRUE(bozuk.open(QIODevice::WriteOnly));
        bozuk.write(R"({"sonKimlik":{"avukat":"k-0"},"ayarlar":{"tebligat":false}})");
    }
    o.ac();
    EXPECT_EQ(arsiv().ayarlar(), ArsivAyarlari{});
    EXPECT_FALSE(oku(ArsivAdi::dosyalar));
    // Reading alone moves nothing. Only the next write to that name sets the damaged file aside,
    // with the time of the test clock in its new name.
    EXPECT_EQ(ayrilanlar(), QStringList());
    yaz(ArsivAdi::dosyalar, 1);
    bekle(arsiv().bekleyenleriYaz());
    EXPECT_EQ(ayrilanlar(), QStringList{u"dosyalar.bozuk-1760000000000"_s});
    // The copy set aside goes when its kind is deleted, so no remains of the cases stay behind.
    bekle(arsiv().turuTemizle(ArsivVerisi::dosya));
    EXPECT_EQ(ayrilanlar(), QStringList());
}

TEST_F(YerelArsivTesti, TellsEveryChangeToTheNewestConsumerEvenWhenTheWriterHasLeft)
{
    auto eski = arsiv().degisimAkisi();
    // A second consumer takes the place of the first, whose stream then ends without a value. The
    // stream of degisiklikAkisi() is separate and folds the three changes below into one signal.
    auto akis = arsiv().degisimAkisi();
    auto gozlemci = arsiv().degisiklikAkisi();
    (void)arsiv().yaz(k, liste, 1);
    (void)arsiv().belgeYaz(k, belge, {"x", json("{}")});
    kaydet();
    EXPECT_FALSE(bekle(eski.sonraki()));
    EXPECT_EQ(deneme::hazirOlan(akis), (ArsivDegisimi{ArsivDegisimi::Tur::belge, k, liste}));
    EXPECT_EQ(deneme::hazirOlan(akis), (ArsivDegisimi{ArsivDegisimi::Tur::ikili, k, belge}));
    EXPECT_EQ(deneme::hazirOlan(akis)->kimlik.tcNumarasi(), KurguPortal::ayse);
    EXPECT_TRUE(deneme::hazirOlan(gozlemci));
    EXPECT_FALSE(deneme::hazirOlan(gozlemci));
}

TEST_F(YerelArsivTesti, CountsAndDeletesByKindByIdentityAndAltogether)
{
    const QString digeri = kaydet(KurguPortal::mehmet);
    // The lawyer's two rows share court and number and count as one case, while the citizen's two
    // lie in different courts, which makes three. Documents are the two outside the notifications,
    // and three files of 1000 bytes give a size of 3 after the division. The final 0 says that
    // Mehmet, registered later, is the active one.
    const auto doldur = [&] {
        yaz(ArsivAdi::dosyalar, json(R"({"a":{"satirlar":[{"dosyaId":1,"birimId":1,"dosyaNo":"1"}]},
                                         "b":{"satirlar":[{"dosyaId":2,"birimId":1,"dosyaNo":"1"}]}})"));
        yaz(ArsivAdi::vatandasDosyalari,
            json(R"({"tum":{"satirlar":[{"dosyaId":"1","birimAdi":"A","esasNo":"1"},
                                                                     {"dosyaId":"2","birimAdi":"B","esasNo":"1"}]}})"));
        yaz(ArsivAdi::tebligatlar, json(R"({"liste":[1,2]})"));
        for (const QString& ad : {belge, u"v-belgeler/c"_s, u"tebligat-belgeleri/d"_s})
            EXPECT_TRUE(bekle(arsiv().belgeYaz(k, ad, {QByteArray(1000, 'x'), json("{}")})));
    };
    const auto sayilar = [&] {
        const auto b = bekle(arsiv().kimlikBilgisi(k)).value();
        return QList{b.dosyaSayisi, b.evrakSayisi, b.tebligatSayisi, b.boyut / 1000, qint64(b.etkin)};
    };
    doldur();
    EXPECT_EQ(sayilar(), (QList<qint64>{3, 2, 2, 3, 0}));
    bekle(arsiv().turuTemizle(ArsivVerisi::tebligat));
    EXPECT_EQ(sayilar(), (QList<qint64>{3, 2, 0, 2, 0}));
    doldur();
    bekle(arsiv().turuTemizle(ArsivVerisi::dosya));
    EXPECT_EQ(sayilar(), (QList<qint64>{0, 0, 2, 1, 0}));

    doldur();
    // A file of the archive itself, a path that climbs out into another folder, and an empty name:
    // none of them may delete anything.
    for (const QString& yanlis : {u"durum.json"_s, k + u"/../"_s + digeri, QString()})
        bekle(arsiv().kimlikSil(yanlis));
    EXPECT_EQ(bekle(arsiv().kimlikler()).size(), 2);
    bekle(arsiv().kimlikSil(k));
    // A write to a deleted folder is refused, not answered by creating the folder again.
    EXPECT_FALSE(yaz(ArsivAdi::dosyalar, 1));
    o.yenidenBaslat();
    EXPECT_FALSE(QFile::exists(yol())) << "neither a late nor a waiting write brings it back";
    EXPECT_EQ(bekle(arsiv().etkinKlasor(ArsivTuru::avukat)), digeri);

    bekle(arsiv().tumunuSil());
    EXPECT_EQ(QDir(arsiv().kok()).entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
              QStringList{u"durum.json"_s});
}

namespace {

// Each process has a keyring of its own, so fixed keys are what lets one open what the other
// wrote. They must be in place before ac().
void sabitAnahtarlarlaAc(ArsivOrtami& o, const QString& klasor)
{
    o.kasa.yaz(QByteArray(32, 'a'), KasaHesabi::yerelArsivAnahtari);
    o.kasa.yaz(QByteArray(32, 'b'), KasaHesabi::uyapDepoAnahtari);
    o.veriKlasoru = klasor;
    o.ac();
}

// The whole content follows from the number, so a reader can work out what it must be. A six-digit
// number gives about 120,000 bytes, which makes it likelier that the kill falls into a write.
QByteArray surum(qint64 no)
{
    return "%PDF Müvekkil sırrı " + QByteArray::number(no).repeated(20'000);
}

// Every kind of write, over the same few names, without end.
Gorev<void> durmadanYaz(YerelArsiv& arsiv)
{
    // Consecutive numbers alternate between the two lawyers and go round three names, so six
    // rounds write every pair once. The random start makes the versions of one process differ from
    // those of the last.
    for (qint64 no = QRandomGenerator::global()->bounded(1'000'000);; ++no) {
        const QString k = *co_await arsiv.kimlikKaydet(
            ArsivKimligi::tc(no % 2 ? KurguPortal::ayse : KurguPortal::mehmet, {}, ArsivTuru::avukat));
        const ArsivBelgesi yeni{surum(no), JSONDegeri::Nesne{{u"no"_s, no}}};
        co_await arsiv.belgeYaz(k, u"belgeler/%1"_s.arg(no % 3), yeni);
        co_await arsiv.yaz(k, ArsivAdi::dosyalar, QString::fromUtf8(surum(no)));
        // Without this the list would wait for its quiet seconds and hardly ever be caught while
        // being written.
        co_await arsiv.bekleyenleriYaz();
        std::puts("yazdı");
        // The output goes into a pipe and would otherwise stay in the buffer, leaving the parent
        // to wait for it.
        std::fflush(stdout);
    }
}

} // namespace

TEST_F(YerelArsivTesti, OpensAfterItsProcessWasKilledAtAnyMoment)
{
    // The test is its own victim.
    if (const QString klasor = qEnvironmentVariable("OLDURULECEK_ARSIV"); !klasor.isEmpty()) {
        // A killed process runs no destructors, so the child removes its own temporary folder
        // before it starts on the shared one.
        QDir(o.gecici.path()).removeRecursively();
        sabitAnahtarlarlaAc(o, klasor);
        return bekle(durmadanYaz(arsiv()), 120'000);
    }
    // All twelve rounds use the same folder, so the archive has to survive one kill on top of
    // another.
    const QTemporaryDir klasor;
    for (int tur = 0; tur < 12; ++tur) {
        QProcess surec;
        auto ortam = QProcessEnvironment::systemEnvironment();
        ortam.insert(u"OLDURULECEK_ARSIV"_s, klasor.path());
        surec.setProcessEnvironment(ortam);
        surec.start(QCoreApplication::applicationFilePath(),
                    {u"--gtest_filter=YerelArsivTesti.OpensAfter*"_s});
        QByteArray cikti;
        // Two finished rounds mean that both lawyers are registered, on which the count of two
        // identities below relies.
        while (cikti.count("yazdı") < 2 && surec.waitForReadyRead(60'000))
            cikti += surec.readAll();
        // Up to 20 ms more, so that the kill strikes at a different point of the writing each
        // time.
        QThread::usleep(QRandomGenerator::global()->bounded(20'000));
        surec.kill();
        surec.waitForFinished();

        sabitAnahtarlarlaAc(o, klasor.path());
        EXPECT_TRUE(bekle(arsiv().etkinKlasor(ArsivTuru::avukat)));
        const auto kimlikler = bekle(arsiv().kimlikler());
        ASSERT_EQ(kimlikler.size(), 2) << cikti.constData();
        for (const auto& kimlik : kimlikler) {
            // The helpers read from the folder in k, so it has to follow the identity being
            // checked.
            k = kimlik.klasor;
            EXPECT_TRUE(oku(ArsivAdi::dosyalar));
            for (const QString& ad : {u"belgeler/0"_s, u"belgeler/1"_s, u"belgeler/2"_s}) {
                const auto kopya = bekle(arsiv().belgeOku(k, ad));
                // A document may be absent after the kill, but reading it and asking for its state
                // must agree. If it is there, its bytes must belong to the number in its own
                // metadata, which exposes a mixture of two writes.
                EXPECT_EQ(kopya.has_value(), bekle(arsiv().kopya(k, ad)) == ArsivKopyasi::kendisinin);
                EXPECT_TRUE(!kopya || kopya->veri == surum(*kopya->meta[u"no"].tamsayiDegeri()));
            }
        }
        EXPECT_EQ(aciktaKalanlar(klasor.path(), {u"Müvekkil"_s, KurguPortal::ayse, u".bozuk-"_s}),
                  QStringList());
    }
}
