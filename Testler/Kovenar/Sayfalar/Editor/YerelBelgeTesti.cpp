/*
 * Drives editor windows over real files in a temporary folder and compares the disk, the screen
 * and the recovery copies after typing, saving, signing, filing and closing. dosyaAc and yeniBelge
 * open a window, and the helpers act on it through editor, belge and sayfa; where a window comes
 * about in another way, editor has to be set by hand. secilenYol answers the question for a place
 * and must be set before it is asked, while onerilenYol holds what was proposed. gecsin lets time
 * pass: 1,500 ms are enough for a save without a key, 10,000 for noticing a change from outside.
 */
#include "EditorTesti.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "Kovenar/Sayfalar/Editor/EditorSorulari.h"
#include "Kovenar/Sayfalar/Editor/OncekiHaller.h"
#include "Kovenar/Sayfalar/Editor/YazimDenetimi.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "Testler/Ciftler/YabanciUdf.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDirIterator>
#include <QFileDialog>
#include <QLineEdit>

#include <csignal>

#include <sys/resource.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::uyap;

namespace {

// No file may grow while it lives.
class DoluDisk
{
public:
    // A write past 64 bytes would end the process with SIGXFSZ, so the signal is ignored and the
    // write fails with an error instead. Only the soft limit is lowered, as the destructor could
    // not raise a lowered hard one again. The limit holds for the whole process, which is why the
    // tests keep their findings in variables and check them after the scope.
    DoluDisk()
    {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &eski_);
        const rlimit yeni{64, eski_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &yeni);
    }
    ~DoluDisk() { setrlimit(RLIMIT_FSIZE, &eski_); }

private:
    rlimit eski_{};
};

class YerelBelgeTesti : public EditorTesti
{
protected:
    // Hidden files count too, so a temporary file that a save leaves behind shows up in the
    // comparisons.
    QStringList dosyalar() const { return QDir(klasor.path()).entryList(QDir::Files | QDir::Hidden); }
    void farkliKaydet(const QString& yol)
    {
        secilenYol = yol;
        tikla(u"Farklı kaydet…"_s);
    }
    // Another window really takes the focus and gives it back, since coming back is what makes the
    // editor look at its file. A failed ASSERT leaves only this helper, not the test that called
    // it.
    void geriDon()
    {
        QWidget baska;
        baska.show();
        baska.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&baska));
        editor->activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(editor));
        isleriBitir();
    }
    // Through the steps of undo or redo.
    void tuslaUlas(Qt::Key tusu, const QString& hedef) const
    {
        // Twenty steps at most, so that a text which can't be reached fails the test instead of
        // looping for ever.
        for (int kez = 0; kez < 20 && metin() != hedef; ++kez)
            tus(tusu, Qt::ControlModifier);
        EXPECT_EQ(metin(), hedef);
    }
    YerelUdfBelgeleri& sonlar() { return YerelUdfBelgeleri::paylasilan(ortam); }
    QList<KurtarmaKopyasi::Kalan> kalanlar() { return bekle(KurtarmaKopyasi::kalanlar(ortam, {}, okuyucu)); }

    // The newest of those that are kept of the file.
    QString sonHali(const QString& yol)
    {
        const OncekiHaller haller(ortam, ortam.model.kullaniciId());
        // value(0) gives an empty entry when nothing is kept, and bytes that are no UDF end as an
        // empty string, so a missing state shows up as a failed comparison.
        const auto belge = UdfBelgeOkuyucu::okuUdf(bekle(haller.oku(haller.halleri(yol).value(0))));
        return belge ? UdfMetinCozucu::duzMetin(belge->bloklar) : QString();
    }

    // And after them the files that were open.
    void kurtarilanlariAc()
    {
        // The copies are read in the pool and opened on the main thread, so the pool is waited for
        // before the remaining work is run.
        kapsam.baslat(Pencere::kurtarilanlariAc(ortam, okuyucu));
        okuyucu.waitForDone();
        isleriBitir();
        gecsin(1000);
    }

    QThreadPool okuyucu;
};

TEST_F(YerelBelgeTesti, aNewDocumentIsSavedOnRequestAndFromThenOnByItself)
{
    yeniBelge();
    yaz(u"x"_s);
    // Typed and taken back again, the document is as good as untouched, and closing doesn't ask.
    tus(Qt::Key_Z, Qt::ControlModifier);
    kapat();
    ASSERT_FALSE(editor) << "nothing to ask about";
    yeniBelge();
    editor->resize(1300, 700);
    EXPECT_TRUE(gorunur(u"Yeni belge"_s));
    EXPECT_TRUE(gorunur(u"Kaydedilmedi — Ctrl+S ile .udf olarak kaydedin"_s));
    yaz(u"bir"_s);
    // Without a place nothing is saved by itself, and no dialog may open on its own either.
    gecsin(5000);
    EXPECT_TRUE(onerilenYol.isEmpty());

    secilenYol = klasor.filePath(u"Beyan.udf"_s);
    tus(Qt::Key_S, Qt::ControlModifier);
    isleriBitir();
    EXPECT_EQ(onerilenYol, u"Adsız belge.udf"_s);
    EXPECT_EQ(editor->windowTitle(), u"Beyan.udf"_s);
    EXPECT_FALSE(dugme(u"Kaydet"_s, editor)->isEnabled());
    EXPECT_EQ(sonlar().sonlar(), QStringList{*secilenYol});
    // From here on the document has a file, so a pause in typing is enough to write it.
    yaz(u" iki"_s);
    gecsin(1500);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"bir iki"_s);
    EXPECT_EQ(std::get<UdfParagraf>(bloklar()[0]).hizalama, UdfHizalama::ikiYana);
    EXPECT_EQ(dosyalar(), QStringList{u"Beyan.udf"_s});

    // Another spelling of the same path must lead to the open window, not to a second one that
    // would write the same file.
    udfBelgesiniAc(editorOrtami, klasor.path() + u"/./Beyan.udf"_s, nullptr);
    EXPECT_EQ(Pencere::acikPencereler().size(), 1);
    // No time is given for the save by itself, so closing has to write the rest.
    yaz(u" son"_s);
    kapat();
    EXPECT_FALSE(editor);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"bir iki son"_s);
}

TEST_F(YerelBelgeTesti, anotherModelIsNotTakenForTheListOfFiles)
{
    // It has the same parent as the list would be sought under and is made before sonlar() is
    // called here. Comparing through the common base class makes the two addresses comparable.
    const DegisenModel baska(&model);
    EXPECT_NE(static_cast<const DegisenModel*>(&sonlar()), &baska);
}

TEST_F(YerelBelgeTesti, herOwnWordsComeBackWithHerAccountOnly)
{
    const auto sozcukler = [this] { return ortam.tercihler.liste(YazimDenetimi::sozcuklerAnahtari); };
    ortam.tercihler.yaz(YazimDenetimi::sozcuklerAnahtari, QStringList{u"özgökçeli"_s});
    sonlar().sahipAyarla(u"ayse"_s);
    // birak puts the words away for ayse. The first round brings mehmet's, of which there are
    // none, so the list is still empty when the second round begins; only ayse's own return fills
    // it.
    sonlar().birak(ortam, {});
    for (const QString& kim : {u"mehmet"_s, u"ayse"_s}) {
        EXPECT_TRUE(sozcukler().isEmpty());
        sonlar().sahipAyarla(kim);
        bekle(sonlar().geriGetir(ortam));
    }
    EXPECT_EQ(sozcukler(), QStringList{u"özgökçeli"_s});
}

TEST_F(YerelBelgeTesti, closingDuringTheFirstSaveAsksNeitherForAPlaceNorForTheText)
{
    yeniBelge();
    yaz(u"bir"_s);
    secilenYol = klasor.filePath(u"Beyan.udf"_s);
    tus(Qt::Key_S, Qt::ControlModifier);
    // A trap: if the second Ctrl+S or the closing asked again while the first save is still
    // running, a file of this name would appear. Nothing may be waited for between these steps.
    secilenYol = klasor.filePath(u"ikinci kez soruldu.udf"_s);
    tus(Qt::Key_S, Qt::ControlModifier);
    kapat();
    EXPECT_FALSE(editor);
    EXPECT_EQ(dosyalar(), QStringList{u"Beyan.udf"_s});
}

TEST_F(YerelBelgeTesti, theStepAsideFromAnotherWindowIsNotRememberedAsItsPlace)
{
    yeniBelge();
    // Newer versions of Qt put the whole of it on the screen, the title bar too.
    editor->move(30, 40);
    const QRect yer = editor->geometry();
    // yeniBelge puts the next window into editor, so the first one needs a pointer of its own.
    const QPointer ilk = editor;
    yeniBelge();
    EXPECT_EQ(editor->pos(), ilk->pos() + QPoint(24, 24));
    // The shifted window is closed last. If its place were remembered, the next one would open 24
    // pixels further right and down instead of at yer.
    ilk->close();
    isleriBitir();
    kapat();
    yeniBelge();
    EXPECT_EQ(editor->geometry(), yer);
}

TEST_F(YerelBelgeTesti, generatedDocumentsGoThroughTheEditorTwiceUnchanged)
{
    for (unsigned tohum = 1000; tohum < 1006; ++tohum) {
        const UdfBelge asil = UdfUretici(tohum).belge();
        const QString yol = dosyaYaz(u"belge.udf"_s, UdfDosyasi::paketle(asil));
        // The second round reads what the editor itself wrote, so a loss that shows only on the
        // way back in is found too.
        for (int tur = 0; tur < 2; ++tur) {
            dosyaAc(yol);
            // A letter typed and deleted marks the document as changed while its content stays
            // equal, which forces a real save. The comparison is between the parsed documents, not
            // between the bytes of the archives.
            yaz(u"x"_s);
            tus(Qt::Key_Backspace);
            ASSERT_EQ(belge->kayit(), Kayit::degisti);
            kapat();
            ASSERT_TRUE(UdfBelgeOkuyucu::okuUdf(UdfDosyasi::oku(yol)) == asil) << tohum;
        }
    }
    EXPECT_EQ(dosyalar().size(), 1);
}

TEST_F(YerelBelgeTesti, otherEditorsFilesAreChangedByALetterWithoutACopyOrAQuestion)
{
    secilenYol = klasor.filePath(u"imzalı.udf"_s);
    for (unsigned tohum = 0; tohum < 6; ++tohum) {
        const QByteArray asil = YabanciUdf(tohum).xml(tohum % 2 == 0);
        const QString yol = dosyaYaz(
            u"Beyan.udf"_s, zipYaz({{u"content.xml"_s, asil}, {u"documentproperties.xml"_s, "<a/>"}}));
        dosyaAc(yol);
        editor->resize(1300, 700);
        yaz(u"Q"_s);
        tikla(u"İmzala"_s);
        EXPECT_FALSE(editor->findChild<SayfaPenceresi*>());
        kapat();
        EXPECT_EQ(zipGirdisi(UdfDosyasi::oku(yol), u"documentproperties.xml"), "<a/>");
        // Both the file saved on closing and the signed one must hold the letter.
        for (const QString& yazilan : {yol, *secilenYol}) {
            // A second reader, independent of the editor's, compares the two. One line may hold
            // the Q, and with it taken out the text must be that of the original.
            QStringList sonra = baskaOkuyucu(*zipGirdisi(UdfDosyasi::oku(yazilan), u"content.xml"));
            EXPECT_EQ(sonra.filter(u"Q"_s).size(), 1);
            sonra.replaceInStrings(u"Q"_s, QString());
            EXPECT_EQ(sonra.join(u'\n').toStdString(), baskaOkuyucu(asil).join(u'\n').toStdString());
        }
        // Otherwise the signed file of this round would count in the listing and stand in the way
        // of the next.
        QFile::remove(*secilenYol);
        EXPECT_EQ(dosyalar(), QStringList{u"Beyan.udf"_s});
    }
}

TEST_F(YerelBelgeTesti, aFileThatWeCannotReproduceIsKeptBesideOnce)
{
    const QByteArray icerik = *zipGirdisi(udf(u"tensip"_s), u"content.xml");
    const QByteArray yabanci =
        zipYaz({{u"content.xml"_s, QByteArray(icerik).replace("<content ", "<not/><content ")}});
    // Each round puts the foreign file back and opens it anew, so the first copy is already there
    // in the second round and the next number is taken.
    for (const QString& kopya : {u"Zapt (özgün).udf"_s, u"Zapt (özgün 2).udf"_s}) {
        const QString yol = dosyaYaz(u"Zapt.udf"_s, yabanci);
        const qsizetype once = dosyalar().size();
        dosyaAc(yol);
        // Two saves in one sitting make only one copy, because after the first the file is our
        // own.
        for (int kayit = 0; kayit < 2; ++kayit) {
            yaz(u"!"_s);
            gecsin(1500);
        }
        // The message names what can't be kept, here the element "not", and the copy that holds
        // it.
        EXPECT_TRUE(gorunur(u"saklayamıyor: “not” ögesi. Önceki hâli aynı klasöre kaydedildi: "_s + kopya));
        EXPECT_EQ(UdfDosyasi::oku(klasor.filePath(kopya)), yabanci);
        EXPECT_EQ(dosyaMetni(yol), u"tensip!!"_s);
        EXPECT_EQ(dosyalar().size(), once + 1);
        kapat();
    }
}

TEST_F(YerelBelgeTesti, whatSomebodyElsePutInTheFilesPlaceIsKeptBeside)
{
    const QString yol = dosyaYaz(u"Ortak.udf"_s, udf(u"ilk"_s));
    dosyaAc(yol);
    QString beklenen = u"ilk"_s;
    for (const QString& kopya : {u"Ortak (diğer sürüm).udf"_s, u"Ortak (diğer sürüm 2).udf"_s}) {
        // The foreign version holds the name of the copy it should end up in, so the two can't be
        // mixed up. It is written just before she types, when the editor has not yet seen it.
        dosyaYaz(u"Ortak.udf"_s, udf(kopya));
        // The first save finds the foreign version and keeps it beside; the second finds our own
        // and must make no further copy.
        for (int kayit = 0; kayit < 2; ++kayit) {
            yaz(u"!"_s);
            beklenen += u'!';
            gecsin(1500);
        }
        EXPECT_TRUE(gorunur(kopya));
        EXPECT_EQ(dosyaMetni(klasor.filePath(kopya)), kopya);
        EXPECT_EQ(dosyaMetni(yol), beklenen);
    }
    EXPECT_EQ(dosyalar().size(), 3);
}

TEST_F(YerelBelgeTesti, anOldPetitionThatANewOneIsMadeFromStaysAsItWas)
{
    const QByteArray asil = udf(u"eski"_s);
    const auto yol = [this](const QString& ad) { return klasor.filePath(ad + u".udf"_s); };
    dosyaAc(dosyaYaz(u"Eski.udf"_s, asil));
    editor->resize(1300, 700);
    yaz(u" 1"_s);
    gecsin(1500);
    ASSERT_EQ(dosyaMetni(yol(u"Eski"_s)), u"eski 1"_s);
    // The old file was only ever written without her asking, so it goes back to its first bytes,
    // and the typed text lives on in the new one.
    farkliKaydet(yol(u"Yeni"_s));
    EXPECT_EQ(UdfDosyasi::oku(yol(u"Eski"_s)), asil);
    EXPECT_EQ(dosyaMetni(yol(u"Yeni"_s)), u"eski 1"_s);
    EXPECT_TRUE(gorunur(u"Eski.udf önceki hâline döndürüldü."_s));
    // The new file may have gone onto a stick that gets lost.
    EXPECT_EQ(sonHali(yol(u"Eski"_s)), u"eski 1"_s);

    yaz(u" 2"_s);
    gecsin(1500);
    // This save by hand moves the state to go back to. Yeni returns to "eski 1 2" later and loses
    // only the " 3" that was saved by itself.
    tus(Qt::Key_S, Qt::ControlModifier);
    isleriBitir();
    yaz(u" 3"_s);
    gecsin(1500);
    farkliKaydet(yol(u"Son"_s));
    EXPECT_EQ(dosyaMetni(yol(u"Yeni"_s)), u"eski 1 2"_s) << "saved by her own hand";
    yaz(u" 4"_s);
    gecsin(1500);
    // Somebody has written into Son since our last save, so it must not be turned back: that would
    // destroy a text that isn't ours.
    dosyaYaz(u"Son.udf"_s, udf(u"başkasının"_s));
    farkliKaydet(yol(u"En son"_s));
    EXPECT_EQ(dosyaMetni(yol(u"Son"_s)), u"başkasının"_s);
    EXPECT_EQ(dosyaMetni(yol(u"En son"_s)), u"eski 1 2 3 4"_s);
    EXPECT_EQ(dosyalar().size(), 4);
}

TEST_F(YerelBelgeTesti, aCopyUnderItsOwnNameLeavesTheTextInBoth)
{
    const QString asil = dosyaYaz(u"Eski.udf"_s, udf(u"eski"_s));
    ASSERT_TRUE(QDir(klasor.path()).mkdir(u"bellek"_s));
    const QString kopya = klasor.filePath(u"bellek/Eski.udf"_s);
    dosyaAc(asil);
    editor->resize(1300, 700);
    yaz(u" 1"_s);
    gecsin(1500);
    // Under the same name in another folder the old file is not turned back unasked; she is told
    // and may do it with a button.
    farkliKaydet(kopya);
    EXPECT_EQ(dosyaMetni(asil), u"eski 1"_s);
    // It may have been another client's petition.
    EXPECT_TRUE(gorunur(u"Yazdıklarınız önceki yerinde de duruyor: "_s));
    tikla(u"Orada önceki hâline döndür"_s);
    EXPECT_EQ(dosyaMetni(asil), u"eski"_s);
    EXPECT_EQ(dosyaMetni(kopya), u"eski 1"_s);
    yaz(u" 2"_s);
    gecsin(1500);
    // From here the name differs, so the file is turned back at once to the state of her last
    // chosen save, "eski 1", and the button offers the way back to "eski 1 2".
    farkliKaydet(klasor.filePath(u"Yeni.udf"_s));
    EXPECT_EQ(dosyaMetni(kopya), u"eski 1"_s);
    EXPECT_TRUE(gorunur(u"Eski.udf önceki hâline döndürüldü."_s));
    tikla(u"Yazdıklarım orada da kalsın"_s);
    EXPECT_EQ(dosyaMetni(kopya), u"eski 1 2"_s);
    EXPECT_TRUE(gorunur(u"Eski.udf yazdıklarınızla kaydedildi."_s));
}

TEST_F(YerelBelgeTesti, aColleaguesCorrectionStopsTheSignatureOnceHoweverItWasMet)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"10.000 TL"_s));
    dosyaAc(yol);
    editor->resize(1300, 700);
    dosyaYaz(u"Beyan.udf"_s, udf(u"90.000 TL"_s));
    gecsin(10'000);
    EXPECT_EQ(metin(), u"90.000 TL"_s) << "her window stays in front";
    // Written and typed over before the editor could notice, so this version goes into a copy and
    // her text into the file.
    dosyaYaz(u"Beyan.udf"_s, udf(u"95.000 TL"_s));
    yaz(u"."_s);
    gecsin(1500);
    EXPECT_EQ(dosyaMetni(klasor.filePath(u"Beyan (diğer sürüm).udf"_s)), u"95.000 TL"_s);
    // A text loaded from outside is a step of its own in the undo history, so her first text can
    // still be reached through it.
    tuslaUlas(Qt::Key_Z, u"10.000 TL"_s);
    tuslaUlas(Qt::Key_Y, u"90.000 TL."_s);
    // Putting the notice away is not enough: the first signature still stops and names the copy,
    // and only the second goes through.
    tikla(u"Tamam"_s);
    secilenYol = klasor.filePath(u"imzalı.udf"_s);
    tikla(u"İmzala"_s);
    EXPECT_TRUE(gorunur(u"Metni okuyup yeniden deneyin."_s));
    EXPECT_TRUE(gorunur(u"Beyan (diğer sürüm).udf"_s));
    EXPECT_FALSE(QFile::exists(*secilenYol));
    tikla(u"İmzala"_s);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"90.000 TL."_s);
}

TEST_F(YerelBelgeTesti, aCorrectionThatSheTookBackStopsTheSignatureAlsoWhenSheHasTypedOn)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"10.000 TL"_s));
    const QString geriAlindi = u"Başkasının değişikliği geri alındı"_s;
    secilenYol = klasor.filePath(u"imzalı.udf"_s);
    dosyaAc(yol);
    editor->resize(1300, 700);
    // The deletion leaves "10.000 TL." and makes the last step before his text a deletion, which a
    // later Backspace can join.
    yaz(u".."_s);
    tus(Qt::Key_Backspace);
    gecsin(1500);
    // The bytes after the archive make the file differ from anything the editor would write
    // itself, while it can still be read.
    dosyaYaz(u"Beyan.udf"_s, udf(u"90.000 TL"_s) + "another program's");
    gecsin(10'000);
    // Undoing past his text must show the notice, redoing up to it must take the notice away, and
    // neither may leave a copy behind. It is run once with his text alone and once with her "!"
    // after it.
    const auto geriAlVeGetir = [&](const QString& onun) {
        tuslaUlas(Qt::Key_Z, u"10.000 TL."_s);
        EXPECT_TRUE(gorunur(geriAlindi));
        tuslaUlas(Qt::Key_Y, onun);
        EXPECT_FALSE(gorunur(geriAlindi));
        gecsin(1500);
        EXPECT_EQ(dosyalar(), QStringList(u"Beyan.udf"_s));
    };
    geriAlVeGetir(u"90.000 TL"_s);
    yaz(u"!"_s);
    gecsin(1500);
    geriAlVeGetir(u"90.000 TL!"_s);
    tikla(u"İmzala"_s);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"90.000 TL!"_s) << "his text is there";

    tuslaUlas(Qt::Key_Z, u"10.000 TL."_s);
    // Joins the step before his text.
    tus(Qt::Key_Backspace);
    EXPECT_TRUE(gorunur(geriAlindi));
    // Typing drops the steps that redo would need, so his text can't be brought back by that key.
    // The notice therefore stays over the save, and the first signature stops.
    yaz(u" ve"_s);
    gecsin(1500);
    EXPECT_TRUE(gorunur(geriAlindi));
    tikla(u"İmzala"_s);
    EXPECT_TRUE(gorunur(u"Metni okuyup yeniden deneyin."_s));
    // Still the file signed earlier; the stopped attempt wrote nothing.
    EXPECT_EQ(dosyaMetni(*secilenYol), u"90.000 TL!"_s);
    tikla(u"İmzala"_s);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"10.000 TL ve"_s);
}

TEST_F(YerelBelgeTesti, sheGoesOnWhereSheWasAndLosesNothingWhenAColleagueSavesHisText)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"bir iki"_s));
    dosyaAc(yol);
    yaz(u" uc"_s);
    gecsin(1500);
    dosyaYaz(u"Beyan.udf"_s, udf(u"SAYIN HÂKİMLİĞE bir iki uc dört"_s));
    gecsin(10'000);
    // Typed without moving the caret. It stood after "uc" and has to be there still, although
    // words were put in before and after it.
    QTest::keyClicks(sayfa, u"!"_s);
    gecsin(1500);
    EXPECT_EQ(dosyaMetni(yol), u"SAYIN HÂKİMLİĞE bir iki uc! dört"_s);

    // Open in another program since the morning.
    dosyaYaz(u"Beyan.udf"_s, udf(u"bir iki"_s));
    gecsin(10'000);
    EXPECT_EQ(metin(), u"bir iki"_s);
    // The other program has put its old text over ours. The screen follows the file, and the lost
    // text is found among the earlier states.
    EXPECT_EQ(sonHali(yol), u"SAYIN HÂKİMLİĞE bir iki uc! dört"_s);
}

TEST_F(YerelBelgeTesti, undoingHerOwnWorkAndAColleaguesTextBeforeItIsNoConflict)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"10.000 TL"_s));
    dosyaAc(yol);
    // Each round loads a foreign text, adds "!" and undoes both, which leads back to "10.000 TL".
    // The undone text is kept as an earlier state and not as a copy beside the file.
    for (const QString& yeni : {u"90.000 TL"_s, u"95.000 TL"_s}) {
        const QString once = metin();
        dosyaYaz(u"Beyan.udf"_s, udf(yeni));
        gecsin(10'000);
        yaz(u"!"_s);
        gecsin(1500);
        tuslaUlas(Qt::Key_Z, once);
        gecsin(1500);
        EXPECT_EQ(dosyaMetni(yol), once);
        EXPECT_EQ(dosyalar().size(), 1);
        EXPECT_EQ(sonHali(yol), yeni + u'!');
    }
}

TEST_F(YerelBelgeTesti, twoWhoTypeInOneFileAreAskedAfterTheFirstCopy)
{
    const QString yol = dosyaYaz(u"Ortak.udf"_s, udf(u"ilk"_s));
    dosyaAc(yol);
    editor->resize(1300, 700);
    const auto ikisiYazsin = [&](int kez) {
        for (int i = 0; i < kez; ++i) {
            dosyaYaz(u"Ortak.udf"_s, udf(u"onun %1"_s.arg(i)));
            yaz(u"!"_s);
            gecsin(1500);
        }
    };
    // Each round lets both of them write. One copy is made, and from then on the editor leaves the
    // file alone, so it still holds the last foreign text, "onun 4".
    ikisiYazsin(5);
    EXPECT_EQ(dosyalar().size(), 2);
    EXPECT_EQ(dosyaMetni(yol), u"onun 4"_s);
    EXPECT_TRUE(gorunur(u"Hangisinin kalacağını seçene kadar"_s));
    // While the question is open, signing doesn't even bring up its sheet.
    tikla(u"İmzala"_s);
    EXPECT_FALSE(editor->findChild<SayfaPenceresi*>());
    // The button has the focus when it is pressed, so the focus must be handed back to the page.
    dugme(u"Benimkini kaydet"_s, editor)->setFocus();
    tikla(u"Benimkini kaydet"_s);
    EXPECT_EQ(editor->focusWidget(), sayfa) << "she goes on typing";
    // One "!" for each of the five rounds; none was lost while saving was held up. The version
    // that is replaced goes into a second copy.
    EXPECT_EQ(dosyaMetni(yol), u"ilk!!!!!"_s);
    EXPECT_EQ(dosyaMetni(klasor.filePath(u"Ortak (diğer sürüm 2).udf"_s)), u"onun 4"_s);

    ikisiYazsin(2);
    tikla(u"Onların sürümünü yükle"_s);
    EXPECT_EQ(metin(), u"onun 1"_s);
    // Seven marks by now. Taking the other version keeps her text as an earlier state, so the
    // folder stays at the file and two copies.
    EXPECT_EQ(sonHali(yol), u"ilk!!!!!!!"_s);
    yaz(u"!"_s);
    gecsin(1500);
    EXPECT_EQ(dosyaMetni(yol), u"onun 1!"_s);
    EXPECT_EQ(dosyalar().size(), 3);
}

TEST_F(YerelBelgeTesti, whatSomebodyElseWroteIsOnTheScreenBeforeItIsSignedOrFiled)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"10.000 TL"_s));
    dosyaAc(yol);
    editor->resize(1300, 700);
    yaz(u"!"_s);
    gecsin(1500);
    // Coming back after our own save must not take that save for somebody else's.
    geriDon();
    EXPECT_FALSE(gorunur(u"başka bir yerden"_s)) << "our own save";
    dosyaYaz(u"Beyan.udf"_s, udf(u"90.000 TL"_s));
    geriDon();
    EXPECT_EQ(metin(), u"90.000 TL"_s);
    EXPECT_TRUE(gorunur(u"en son hâli yüklendi"_s));
    dosyaYaz(u"Beyan.udf"_s, udf(u"95.000 TL"_s));
    // Opening a file that is already open makes its window look at the file again.
    udfBelgesiniAc(editorOrtami, yol, nullptr);
    isleriBitir();
    EXPECT_EQ(metin(), u"95.000 TL"_s);

    secilenYol = klasor.filePath(u"imzalı.udf"_s);
    // Each button finds a file that changed a moment ago and must load it instead of going on. The
    // button's name serves as the new text, which tells the two loads apart.
    for (const QString& dugmeAdi : {u"UYAP'a gönder"_s, u"İmzala"_s}) {
        dosyaYaz(u"Beyan.udf"_s, udf(dugmeAdi));
        tikla(dugmeAdi);
        EXPECT_EQ(metin(), dugmeAdi);
        EXPECT_FALSE(editor->findChild<SayfaPenceresi*>());
    }
    EXPECT_FALSE(QFile::exists(*secilenYol));
    // The text has been on the screen since the last press, so now it may be signed.
    tikla(u"İmzala"_s);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"İmzala"_s);

    const QString geriAlindi = u"Başkasının değişikliği geri alındı"_s;
    for (int kez = 0; kez < 2; ++kez) {
        tus(Qt::Key_Z, Qt::ControlModifier);
        EXPECT_EQ(metin(), u"UYAP'a gönder"_s);
        EXPECT_TRUE(gorunur(geriAlindi));
        tus(Qt::Key_Y, Qt::ControlModifier);
        EXPECT_EQ(metin(), u"İmzala"_s);
        EXPECT_FALSE(gorunur(geriAlindi));
    }
    // This time the undone state is saved, so the version it replaces goes into a copy.
    tus(Qt::Key_Z, Qt::ControlModifier);
    gecsin(1500);
    EXPECT_EQ(dosyaMetni(yol), u"UYAP'a gönder"_s);
    EXPECT_EQ(dosyaMetni(klasor.filePath(u"Beyan (diğer sürüm).udf"_s)), u"İmzala"_s);
    // Redo brings the other's text back to the screen, but the copy still lies beside the file, so
    // the signature stops once more.
    tuslaUlas(Qt::Key_Y, u"İmzala"_s);
    tikla(u"İmzala"_s);
    EXPECT_TRUE(gorunur(u"Metni okuyup yeniden deneyin. Dosya siz düzenlerken"_s)) << "it still lies there";
}

TEST_F(YerelBelgeTesti, filingIsOfferedToWhoHasTheLawyersPortal)
{
    yeniBelge();
    editor->resize(1300, 700);
    dondur();
    // The account changes under the open window, and its buttons have to follow.
    for (const auto& [tur, gonderir] : {std::pair(HesapTuru::vatandas, false), {HesapTuru::avukat, true}}) {
        kaynakDeposu.hesapAyarla(ornekler::OnizlemeServisleri::ornekHesap(tur).kaynakBaglami());
        EXPECT_EQ(dugme(u"UYAP'a gönder"_s, editor) != nullptr, gonderir);
        EXPECT_TRUE(dugme(u"İmzala"_s, editor));
    }
}

TEST_F(YerelBelgeTesti, aFileThatIsChangedUnderTheFilingSheetIsNotFiledInItsOldState)
{
    const QString metni = u"Ankara 1. İş Mahkemesi'ne\nEsas No: 2025/123\n"_s;
    dosyaAc(dosyaYaz(u"Beyan.udf"_s, udf(metni + u"10.000 TL"_s)));
    editor->resize(1300, 700);
    auto bilesenler = *model.bilesenler;
    bilesenler[Bilesen::uyapAvukat].durum = BaglantiDurumu::bagli;
    model.bilesenler.ata(bilesenler);
    // Fills in the filing sheet up to the tick that releases it but does not send, so that the
    // file can be changed at this very point. The ASSERTs leave only the lambda.
    const auto gonder = [this] {
        tikla(u"UYAP'a gönder"_s);
        auto* sayfacik = editor->findChild<SayfaPenceresi*>();
        ASSERT_TRUE(sayfacik);
        tikla(u"Dosyayı UYAP'ta doğrula"_s);
        auto* turler = sayfacik->findChild<QComboBox*>();
        ASSERT_TRUE(turler);
        turler->setCurrentIndex(1);
        // Qt emits activated only for a choice by the user, not for setCurrentIndex, so it is sent
        // by hand.
        Q_EMIT turler->activated(1);
        isleriBitir();
        sayfacik->findChild<QCheckBox*>()->click();
    };
    gonder();
    dosyaYaz(u"Beyan.udf"_s, udf(metni + u"90.000 TL"_s));
    // Pressing again in the same sheet must not help: it was filled in for the old text. Only a
    // new sheet can send.
    for (int i = 0; i < 2; ++i) {
        tikla(u"UYAP'a gönder"_s);
        EXPECT_TRUE(gorunur(u"hiçbir şey gönderilmedi"_s));
        EXPECT_TRUE(metin().endsWith(u"90.000 TL"_s));
    }
    tikla(u"Vazgeç"_s);
    gonder();
    tikla(u"UYAP'a gönder"_s);
    EXPECT_TRUE(gorunur(u"Evrak UYAP'a gönderildi."_s));
}

TEST_F(YerelBelgeTesti, aFileThatWasRenamedDoesNotComeBackUnderItsOldName)
{
    const QString yol = dosyaYaz(u"Taslak.udf"_s, udf(u"dava"_s));
    const QString yeniAd = klasor.filePath(u"Dava.udf"_s);
    dosyaAc(yol);
    // Saving at the old path would bring a second Taslak.udf to life beside the renamed one, so
    // typing must leave the folder as it is.
    ASSERT_TRUE(QFile::rename(yol, yeniAd));
    geriDon();
    EXPECT_TRUE(gorunur(u"Dosya bulunamadı"_s));
    yaz(u"!"_s);
    gecsin(1500);
    EXPECT_EQ(dosyalar(), QStringList{u"Dava.udf"_s});
    ASSERT_TRUE(onerilenYol.isEmpty()) << "no dialog while she types";

    // Once the file is back at its path, the waiting text is saved without a question.
    ASSERT_TRUE(QFile::rename(yeniAd, yol));
    geriDon();
    EXPECT_TRUE(gorunur(u"Kaydedildi"_s)) << "the share is back";
    ASSERT_TRUE(QFile::remove(yol));
    yaz(u"!"_s);
    gecsin(1500);
    secilenYol = yol;
    tikla(u"Kayıt yeri seç…"_s);
    // The lost place is proposed, so that she can put the file back where it was.
    EXPECT_EQ(onerilenYol, yol);
    EXPECT_EQ(dosyaMetni(yol), u"dava!!"_s);
}

TEST_F(YerelBelgeTesti, savingInTheRenamedFileTellsOfWhatAColleagueWroteThere)
{
    const QString yol = dosyaYaz(u"Taslak.udf"_s, udf(u"dava"_s));
    dosyaAc(yol);
    editor->resize(1300, 700);
    yaz(u"!"_s);
    gecsin(1500);
    ASSERT_TRUE(QFile::remove(yol));
    // The new name already holds a colleague's text that this window has never shown. Saving over
    // it therefore keeps his version in a copy.
    const QString yeniAd = dosyaYaz(u"Dava.udf"_s, udf(u"onun"_s));
    gecsin(10'000);
    farkliKaydet(yeniAd);
    EXPECT_EQ(dosyaMetni(yeniAd), u"dava!"_s);
    EXPECT_TRUE(gorunur(u"değişmiş hâli aynı klasöre kaydedildi: Dava (diğer sürüm).udf"_s));
}

TEST_F(YerelBelgeTesti, aShareThatComesBackWithANewerTextKeepsIt)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"10.000 TL"_s));
    dosyaAc(yol);
    tus(Qt::Key_End, Qt::ControlModifier);
    // The file goes, the window notices, and it comes back with another text. As nothing was typed
    // here, that text is to be taken over and never written over.
    const auto baskasiYazsin = [&](const QString& yeni) {
        ASSERT_TRUE(QFile::remove(yol));
        geriDon();
        EXPECT_TRUE(gorunur(u"Dosya bulunamadı"_s));
        dosyaYaz(u"Beyan.udf"_s, udf(yeni));
    };
    baskasiYazsin(u"90 TL"_s);
    geriDon();
    EXPECT_TRUE(gorunur(u"Kaydedildi"_s));
    EXPECT_EQ(dosyaMetni(yol), u"90 TL"_s);
    QTest::keyClicks(sayfa, u"!"_s);
    EXPECT_EQ(metin(), u"90 TL!"_s) << "the caret was at the end";
    gecsin(1500);

    baskasiYazsin(u"95 TL"_s);
    // Closed before the window has looked at the file again; the newer text must survive that too.
    kapat();
    EXPECT_FALSE(editor);
    EXPECT_EQ(dosyaMetni(yol), u"95 TL"_s);
    EXPECT_EQ(dosyalar(), QStringList{u"Beyan.udf"_s});
}

TEST_F(YerelBelgeTesti, aStickThatSheTakesAlongAsksForNothingThatItHolds)
{
    QDir bellek(klasor.path());
    ASSERT_TRUE(bellek.mkdir(u"bellek"_s));
    const QString yol = dosyaYaz(u"bellek/Beyan.udf"_s, udf(u"dava"_s));
    // Renaming the folder stands for pulling out the stick. Everything is saved by then, so
    // neither the notice nor the closing may complain, and the second round goes on from the same
    // path.
    for (const QString& yazilan : {u"!"_s, u"?"_s}) {
        dosyaAc(yol);
        yaz(yazilan);
        gecsin(1500);
        ASSERT_TRUE(bellek.rename(u"bellek"_s, u"cekildi"_s));
        gecsin(10'000);
        EXPECT_TRUE(gorunur(u"Kaydedildi"_s));
        kapat();
        EXPECT_FALSE(editor);
        ASSERT_TRUE(bellek.rename(u"cekildi"_s, u"bellek"_s));
    }
    EXPECT_EQ(dosyaMetni(yol), u"dava!?"_s);

    dosyaAc(yol);
    editor->resize(1300, 700);
    yaz(u"."_s);
    gecsin(1500);
    ASSERT_TRUE(bellek.rename(u"bellek"_s, u"cekildi"_s));
    // Typed after the stick has gone, so there is something to lose and closing asks.
    yaz(u" yeni"_s);
    gecsin(1500);
    EXPECT_TRUE(gorunur(u"paylaşım ya da bellek bağlı olmayabilir"_s));
    kapat();
    EXPECT_TRUE(gorunur(u"Beyan kaydedilsin mi?"_s));
    tikla(u"Vazgeç"_s);
    farkliKaydet(klasor.filePath(u"Yeni.udf"_s));
    // The text is saved at the new place, but the old file can't be reached to be turned back, and
    // she has to be told.
    EXPECT_TRUE(gorunur(u"Beyan.udf önceki hâline döndürülemedi: Dosya bulunamadı; paylaşım"_s));
}

TEST_F(YerelBelgeTesti, whatSomebodysFailedSaveHasEmptiedIsNotToldAsSaved)
{
    dosyaAc(dosyaYaz(u"Beyan.udf"_s, udf(u"dava"_s)));
    yaz(u"!"_s);
    gecsin(1500);
    // An empty file and one cut off after 100 bytes. Neither can be read, so the text in the
    // window is the only one left and counts as unsaved, although nothing was typed since the last
    // save.
    for (const QByteArray& kalan : {QByteArray(), udf(u"onun"_s).first(100)}) {
        dosyaYaz(u"Beyan.udf"_s, kalan);
        gecsin(10'000);
        EXPECT_TRUE(gorunur(u"metni yeniden kaydedin"_s));
        kapat();
        ASSERT_TRUE(gorunur(u"Beyan kaydedilsin mi?"_s));
        tikla(u"Vazgeç"_s);
        yaz(u"!"_s);
        gecsin(1500);
        EXPECT_TRUE(gorunur(u"Kaydedildi"_s));
    }
    dosyaYaz(u"Beyan.udf"_s, {});
    gecsin(10'000);
    // What was empty ten seconds ago is whole now. With nothing typed since, the window takes it
    // over.
    dosyaYaz(u"Beyan.udf"_s, udf(u"onun"_s));
    gecsin(10'000);
    EXPECT_EQ(metin(), u"onun"_s) << "he was still writing it";
}

TEST_F(YerelBelgeTesti, aCopyThatFailsLeavesAnUntouchedFileUntouched)
{
    const QByteArray icerik = *zipGirdisi(udf(u"metin"_s), u"content.xml");
    const QByteArray yabanci =
        zipYaz({{u"content.xml"_s, QByteArray(icerik).replace("<content ", "<not/><content ")}});
    const QString yol = dosyaYaz(u"Zapt.udf"_s, yabanci);
    dosyaAc(yol);
    editor->resize(1300, 700);
    // The folder doesn't exist, so the copy fails. The failure must not mark the document as
    // changed, since a save by itself would then rewrite a file that can't be reproduced and put a
    // copy beside it.
    farkliKaydet(klasor.filePath(u"yok/Zapt.udf"_s));
    EXPECT_TRUE(gorunur(u"Klasör bulunamadı."_s));
    EXPECT_TRUE(gorunur(u"Kaydedildi"_s));
    gecsin(10'000);
    EXPECT_EQ(dosyalar(), QStringList{u"Zapt.udf"_s});
    EXPECT_EQ(UdfDosyasi::oku(yol), yabanci);
}

TEST_F(YerelBelgeTesti, savingKeepsALinkAndTheFilesPermissions)
{
    const QString asil = dosyaYaz(u"asıl.udf"_s, udf(u"a"_s));
    QFile::setPermissions(asil, QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup | QFile::WriteGroup);
    // A symbolic link here. Saving must write through to the file it points to; replacing the link
    // would leave the original at "a".
    QFile::link(asil, klasor.filePath(u"bağ.udf"_s));
    dosyaAc(klasor.filePath(u"bağ.udf"_s));
    yaz(u"b"_s);
    gecsin(1500);
    EXPECT_EQ(dosyaMetni(asil), u"ab"_s);
    // A new file put in the old one's place would have default rights, so the group's right to
    // write has to be carried over.
    EXPECT_TRUE(QFile::permissions(asil) & QFile::WriteGroup);
}

TEST_F(YerelBelgeTesti, withAFullDiskTheTextStaysAndClosingAsks)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"eski"_s));
    dosyaAc(yol);
    bool bildirildi = false, soruldu = false;
    {
        const DoluDisk dolu;
        yaz(u" yeni"_s);
        gecsin(1500);
        bildirildi = gorunur(u"Kaydedilemedi: "_s);
        kapat();
        soruldu = gorunur(u"Beyan kaydedilsin mi?"_s);
    }
    EXPECT_TRUE(bildirildi);
    ASSERT_TRUE(soruldu);
    EXPECT_EQ(dosyaMetni(yol), u"eski"_s);
    EXPECT_EQ(dosyalar().size(), 1);
    // Cancelling keeps the window and its text, so the save can be repeated once there is room.
    tikla(u"Vazgeç"_s);
    tikla(u"Yeniden dene"_s);
    EXPECT_EQ(dosyaMetni(yol), u"eski yeni"_s);
}

TEST_F(YerelBelgeTesti, aFailedSaveIsTriedAgainWhenItsCauseHasGone)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"eski"_s));
    dosyaAc(yol);
    bool bildirildi = false;
    {
        const DoluDisk dolu;
        yaz(u" yeni"_s);
        gecsin(1500);
        // Retries run while the limit holds and fail as well; the message has to stay.
        gecsin(10'000);
        bildirildi = gorunur(u"Kaydedilemedi: "_s);
    }
    EXPECT_TRUE(bildirildi);
    // Nothing is typed or pressed: the next retry alone writes the text.
    gecsin(10'000);
    EXPECT_EQ(dosyaMetni(yol), u"eski yeni"_s);
    EXPECT_TRUE(gorunur(u"Kaydedildi"_s));

    editor->resize(1300, 700);
    {
        const DoluDisk dolu;
        // Here the copy fails and not the document, so both messages stand side by side. Retrying
        // the document does not settle the copy; only saving the copy does.
        farkliKaydet(klasor.filePath(u"Kopya.udf"_s));
    }
    gecsin(10'000);
    EXPECT_TRUE(gorunur(u"Kaydedildi"_s));
    EXPECT_TRUE(gorunur(u"Kaydedilemedi: "_s)) << "the copy";
    farkliKaydet(klasor.filePath(u"Kopya.udf"_s));
    EXPECT_FALSE(gorunur(u"Kaydedilemedi: "_s));
}

TEST_F(YerelBelgeTesti, neitherTheSignedOriginalNorAnotherWindowsFileIsOverwritten)
{
    const QByteArray imzali = imzaliUdf(*zipGirdisi(udf(u"imzalı"_s), u"content.xml"));
    const QString asil = dosyaYaz(u"Karar.udf"_s, imzali);
    const QString baska = dosyaYaz(u"Başka.udf"_s, udf(u"başka"_s));
    QFile::link(asil, klasor.filePath(u"bağ.udf"_s));
    dosyaAc(baska);
    const QPointer diger = editor;
    dosyaAc(asil);
    editor->resize(1300, 700);
    EXPECT_TRUE(gorunur(u"Karar (düzenlenmiş)"_s));
    EXPECT_TRUE(gorunur(u"\ne-İmzalı"_s));
    // With nothing changed there is nothing to save, so Ctrl+S doesn't ask. The typing that
    // follows may not touch the signed file either.
    tus(Qt::Key_S, Qt::ControlModifier);
    isleriBitir();
    EXPECT_TRUE(onerilenYol.isEmpty());
    yaz(u"!"_s);
    gecsin(5000);

    // The link leads to the signed file, so the paths have to be compared by what they point to.
    farkliKaydet(klasor.filePath(u"bağ.udf"_s));
    EXPECT_EQ(onerilenYol, klasor.filePath(u"Karar (düzenlenmiş).udf"_s));
    EXPECT_TRUE(gorunur(u"e-İmzalı asıl dosyanın üstüne yazılmaz; başka bir ad seçin."_s));
    farkliKaydet(baska);
    EXPECT_TRUE(gorunur(u"başka bir pencerede açık"_s));
    // A refusal brings forward the window that holds the file.
    EXPECT_EQ(QApplication::activeWindow(), diger);
    EXPECT_EQ(UdfDosyasi::oku(asil), imzali);
    EXPECT_EQ(dosyaMetni(baska), u"başka"_s);
}

TEST_F(YerelBelgeTesti, theSealShowsOnlyForASignatureOverThisText)
{
    const QByteArray icerik = *zipGirdisi(udf(u"100 TL"_s), u"content.xml");
    const QByteArray imza = *zipGirdisi(imzaliUdf(icerik), u"sign.sgn");
    // The changed amount has the same length, so only a check of the signature against the content
    // can tell the two apart. The third case has bytes that are no signature at all.
    const QByteArray baskaIcerik = QByteArray(icerik).replace("100 TL", "900 TL");
    const std::tuple<QByteArray, QByteArray, bool> belgeler[] = {
        {icerik, imza, true}, {baskaIcerik, imza, false}, {baskaIcerik, "x", false}};
    for (const auto& [metin, imzasi, gecerli] : belgeler) {
        // The entry is named in capitals here and must still be found.
        dosyaAc(dosyaYaz(u"Karar.udf"_s, zipYaz({{u"content.xml"_s, metin}, {u"SIGN.SGN"_s, imzasi}})));
        editor->resize(1300, 700);
        EXPECT_EQ(gorunur(u"\ne-İmzalı"_s), gecerli);
        EXPECT_EQ(gorunur(u"İmza doğrulanamadı"_s), !gecerli);
        kapat();
    }
}

TEST_F(YerelBelgeTesti, saysWhatIsLeftOutBeforeAForeignFileIsSigned)
{
    const QByteArray icerik = *zipGirdisi(udf(u"metin"_s), u"content.xml");
    dosyaAc(dosyaYaz(u"Beyan.udf"_s, zipYaz({{u"content.xml"_s,
                                              QByteArray(icerik).replace("<content ", "<not/><content ")}})));
    editor->resize(1300, 700);
    secilenYol = klasor.filePath(u"Beyan (imzalı).udf"_s);
    // Both ways out warn first, and cancelling leaves no file behind and doesn't count as consent.
    for (const QString& dugmeAdi : {u"İmzala"_s, u"UYAP'a gönder"_s}) {
        tikla(dugmeAdi);
        EXPECT_TRUE(gorunur(u"“not” ögesi"_s));
        tikla(u"Vazgeç"_s);
        EXPECT_FALSE(QFile::exists(*secilenYol));
    }
    tikla(u"İmzala"_s);
    tikla(u"Devam et"_s);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"metin"_s);
    secilenYol = klasor.filePath(u"ikinci.udf"_s);
    tikla(u"İmzala"_s);
    EXPECT_TRUE(QFile::exists(*secilenYol)) << "asked once";
}

TEST_F(YerelBelgeTesti, thePinIsAskedForTheDocumentThatSheSignsNow)
{
    // The answers are held back so that both signatures are under way together. The window that
    // asked last is the one that the card belongs to.
    panel.yanitlarBekler = true;
    for (const QString& ad : {u"ilk.udf"_s, u"ikinci.udf"_s}) {
        dosyaAc(dosyaYaz(ad, udf(ad)));
        editor->resize(1300, 700);
        tikla(u"İmzala"_s);
        EXPECT_EQ(Pencere::kartiIsteyen(), editor);
    }
    // A question over a signed document would lie under the one for its place.
    bool soruldu = false;
    belge->yerSor = [&](const QString&, const QString&) -> Gorev<std::optional<QString>> {
        soruldu = true;
        EXPECT_FALSE(Pencere::kartiIsteyen());
        // No place is chosen; it matters only that the question came when no window was asking for
        // the card any more.
        co_return std::nullopt;
    };
    yanitlarGelsin();
    EXPECT_TRUE(soruldu);
}

TEST_F(YerelBelgeTesti, aPlaceFromALargerScreenIsFittedIntoThisOne)
{
    QWidget buyuk;
    // 1,500 pixels high, stored in the form that saveGeometry gives, so the new window reads it as
    // its own last place.
    buyuk.setGeometry(40, 40, 600, 1500);
    ortam.tercihler.yaz(u"KovenarBelgeEditoru"_s, QString::fromLatin1(buyuk.saveGeometry().toBase64()));
    yeniBelge();
    EXPECT_LE(editor->geometry().bottom(), editor->screen()->availableGeometry().bottom());
}

TEST_F(YerelBelgeTesti, aPinThatIsTypedAgainAfterARefusalStaysOutOfTheText)
{
    dosyaAc(dosyaYaz(u"Beyan.udf"_s, udf(u"metin"_s)));
    editor->resize(1000, 700);
    panel.pinYanlis = true;
    tikla(u"İmzala"_s);
    EXPECT_TRUE(gorunur(u"PIN yanlış."_s));
    for (int i = 0; i < 2; ++i) {
        // The focus is asked for anew each time because Tab moves it. Wherever it goes, the digits
        // may not end up in the document.
        QTest::keyClicks(editor->focusWidget(), u"4821"_s);
        QTest::keyClick(editor->focusWidget(), Qt::Key_Tab);
    }
    EXPECT_EQ(metin(), u"metin"_s);
    // Held back so that the window can be seen while the new signature is running.
    panel.yanitlarBekler = true;
    tikla(u"İmzala"_s);
    EXPECT_FALSE(gorunur(u"PIN yanlış."_s)) << "that was the signature before";
}

TEST_F(YerelBelgeTesti, signsTheTextOfThatMomentIntoAFileOfItsOwn)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"metin"_s));
    dosyaAc(yol);
    editor->resize(1300, 700);
    // Choosing the document's own file must fail, as the signed text belongs into another one.
    secilenYol = yol;
    tikla(u"İmzala"_s);
    EXPECT_TRUE(gorunur(u"İmzalı belge kaydedilemedi: "_s));
    // emplace sets the answer for the next question and returns it, so the same line checks what
    // was proposed.
    EXPECT_EQ(onerilenYol, secilenYol.emplace(klasor.filePath(u"Beyan (imzalı).udf"_s)));

    panel.yanitlarBekler = true;
    tikla(u"İmzala"_s);
    EXPECT_TRUE(gorunur(u"İmzalanıyor…"_s));
    EXPECT_FALSE(dugme(u"UYAP'a gönder"_s, editor)->isEnabled());
    QTest::keyClicks(editor->focusWidget(), u"4821"_s);
    EXPECT_EQ(metin(), u"metin"_s) << "the PIN, typed before its question has come";
    // Typed after the signature has begun, so it may appear in the window but not in the signed
    // file.
    yaz(u" sonra"_s);
    EXPECT_EQ(BelgeEditoruPenceresi::kartiIsteyen(), editor);
    // The PIN question comes and goes. Afterwards the focus must leave the window itself for
    // something inside it, or her next keys would be lost.
    model.pinIstegi.ata(PinIstegi{});
    dondur();
    model.pinIstegi.ata(std::nullopt);
    EXPECT_TRUE(dondur([this] { return editor->focusWidget() != editor; }));
    yanitlarGelsin();
    EXPECT_TRUE(gorunur(u"e-İmzalı belge kaydedildi: Beyan (imzalı).udf"_s));
    EXPECT_NE(UdfDosyasi::imza(UdfDosyasi::oku(*secilenYol)), UdfImzasi::yok);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"metin"_s);
    EXPECT_EQ(sonlar().sonlar().first(), *secilenYol);
    // The window stays with the unsigned file, so further typing doesn't go into the signed one.
    EXPECT_EQ(belge->yol(), yol);

    model.eimza.ata(EimzaBilgisi{.ortakIstemci = true});
    tikla(u"İmzala"_s);
    EXPECT_TRUE(gorunur(u"(imzalı).udf · İmzalayan: DENİZ ÖRNEK"_s)) << "the station's card, not hers";
    EXPECT_EQ(dosyalar(), (QStringList{u"Beyan (imzalı).udf"_s, u"Beyan.udf"_s})) << "signed anew, no copy";

    // An answer that never comes must end the signing state too, or the window could not sign
    // again.
    panel.yanitKaybolur = true;
    tikla(u"İmzala"_s);
    EXPECT_TRUE(gorunur(u"ulaşılamadı"_s));
    EXPECT_FALSE(belge->imzalaniyor());
}

TEST_F(YerelBelgeTesti, quittingStopsAtTheFirstWindowThatStaysOrAsksNothing)
{
    const QString yol = dosyaYaz(u"Beyan.udf"_s, udf(u"a"_s));
    dosyaAc(yol);
    yaz(u"b"_s);
    yeniBelge();
    yaz(u"yeni"_s);
    std::optional<bool> sonuc;
    const auto cik = [&](bool sor) {
        kapsam.baslat([](bool s, std::optional<bool>& yanit) -> Gorev<void> {
            // The lambda captures nothing, because the temporary closure is gone while the
            // coroutine still waits. Its values travel as parameters, and the reference points to
            // sonuc, which outlives it. The assignment clears the result of the call before.
            yanit = co_await Pencere::tumunuKapat(s);
        }(sor, sonuc = std::nullopt));
        isleriBitir();
    };
    // Cancelling stops the quitting, and so does Kaydet, as no place is chosen for the new
    // document. Both windows stay.
    for (const QString& yanit : {u"Vazgeç"_s, u"Kaydet"_s}) {
        cik(true);
        ASSERT_TRUE(gorunur(u"Belge kaydedilsin mi?"_s));
        tikla(yanit);
        EXPECT_EQ(sonuc, false);
        EXPECT_EQ(Pencere::acikPencereler().size(), 2);
    }
    kapat();
    // Without questions everything closes: Beyan is written to its file, and the document without
    // a place is kept as a recovery copy.
    cik(false);
    EXPECT_EQ(sonuc, true);
    EXPECT_TRUE(Pencere::acikPencereler().isEmpty());
    EXPECT_EQ(dosyaMetni(yol), u"ab"_s);

    kurtarilanlariAc();
    ASSERT_EQ(Pencere::acikPencereler().size(), 1);
    editor = Pencere::acikPencereler().first();
    EXPECT_EQ(editor->model().depo().toPlainText(), u"yeni"_s);
    cik(true);
    // Turning the text down on purpose removes its recovery copy as well.
    tikla(u"Kaydetme"_s);
    EXPECT_EQ(sonuc, true);
    EXPECT_TRUE(kalanlar().isEmpty());
}

TEST_F(YerelBelgeTesti, typedTextOutlivesACrashUntilItIsSavedAndUntouchedTextNeverReachesTheDisk)
{
    yeniBelge({udfParagraf(u"evrak"_s)});
    gecsin(3'000);
    bekle(Pencere::tumunuKapat(false));
    EXPECT_TRUE(kalanlar().isEmpty());

    yeniBelge();
    yaz(u"ilk"_s);
    gecsin(3'000);
    QWidget anaPencere;
    anaPencere.show();
    for (const QString& ek : {u" ikinci"_s, QString()}) {
        // Deleting the window stands for the crash, since nothing that closing would do is run.
        // The second round shows that a recovered document goes on writing its copy, with "
        // ikinci" in it.
        delete editor;
        anaPencere.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&anaPencere));
        kurtarilanlariAc();
        ASSERT_EQ(Pencere::acikPencereler().size(), 1);
        editor = Pencere::acikPencereler().first();
        EXPECT_TRUE(dondur([this] { return editor->isActiveWindow(); })) << "not hidden by the main window";
        QTextCursor imlec(&editor->model().depo());
        imlec.movePosition(QTextCursor::End);
        imlec.insertText(ek);
        gecsin(3'000);
    }
    const QString yol = klasor.filePath(u"Beyan.udf"_s);
    // This window was not opened through the helpers, so the question for a place is answered
    // here. The path goes in as a parameter, which the coroutine keeps for itself.
    editor->model().yerSor = [&](QString, QString) {
        return [](QString yer) -> Gorev<std::optional<QString>> { co_return yer; }(yol);
    };
    bekle(editor->model().farkliKaydet());
    EXPECT_EQ(dosyaMetni(yol), u"ilk ikinci"_s);
    // With the text in a file the recovery copy has done its work and must be gone.
    EXPECT_TRUE(kalanlar().isEmpty());
}

TEST_F(YerelBelgeTesti, onlyARecoveredDocumentWhoseFilingHadBegunWarnsOfIt)
{
    for (const bool denendi : {false, true}) {
        yeniBelge();
        yaz(u"dava"_s);
        gecsin(3'000);
        if (denendi)
            Q_EMIT belge->gonderilecek();
        // No time passes after the signal, so the mark that a filing has begun can't wait for the
        // pause that typing is given.
        delete editor;
        kurtarilanlariAc();
        editor = Pencere::acikPencereler().value(0);
        EXPECT_TRUE(gorunur(u"kurtarıldı."_s));
        EXPECT_EQ(gorunur(u"Göndermiş olabilirsiniz"_s), denendi);
        kapat();
        tikla(u"Kaydetme"_s);
    }
}

// The document has bytes and a title but no path. Saving proposes a name made from the title, and
// closing asks nothing because nothing was typed.
TEST_F(YerelBelgeTesti, aCourtDocumentThatWasOnlyReadClosesUnasked)
{
    kullan(Pencere::dosyaAc(editorOrtami, {.bloklar = {udfParagraf(u"karar"_s)}}, std::nullopt, u"Karar"_s,
                            udf(u"karar"_s)));
    tikla(u"Kaydet"_s);
    EXPECT_EQ(QFileInfo(onerilenYol).fileName(), u"Karar.udf"_s)
        << "it has no place yet, as its heading says";
    kapat();
    EXPECT_FALSE(editor);
}

TEST_F(YerelBelgeTesti, whatIsWrittenIntoAPreviewsCopyGetsAPlaceThatLasts)
{
    const auto evrak = bekle(OnizlenenEvrak::hazirla({u"Karar"_s, {}, udf(u"karar"_s)}, u"Karar"_s, {}));
    const QString kopya = evrak->kopyaYaz();
    dosyaAc(kopya);
    secilenYol = klasor.filePath(u"Karar.udf"_s);
    yaz(u" ve not"_s);
    // The copy of a preview doesn't count as a place, so it is neither written by itself nor
    // listed among the recent files, and Ctrl+S asks as for a new document.
    gecsin(5'000);
    EXPECT_EQ(dosyaMetni(kopya), u"karar"_s);
    EXPECT_TRUE(sonlar().sonlar().isEmpty());
    tus(Qt::Key_S, Qt::ControlModifier);
    isleriBitir();
    EXPECT_EQ(onerilenYol, u"Karar.udf"_s);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"karar ve not"_s);
}

TEST_F(YerelBelgeTesti, aRecoveryCopyOpensOnceAndOnlyForItsWriter)
{
    // With one thread the readings run strictly one after the other, which the last part needs.
    okuyucu.setMaxThreadCount(1);
    const auto gir = [this](const QString& kim) {
        model.hesap.ata(kim.isEmpty() ? std::nullopt : std::optional(HesapGorunumu{.kullaniciId = kim}));
        dondur();
    };
    GorevKutusu acilis;
    const auto ac = [&] { acilis.degistir(Pencere::kurtarilanlariAc(ortam, okuyucu)); };
    const auto okundu = [this] {
        okuyucu.waitForDone();
        dondur();
        return Pencere::acikPencereler().size();
    };
    gir(u"ayse"_s);
    // The copy is written while the keyring is locked and so lies there unsealed until it is read.
    kasa.kilitli = true;
    yeniBelge();
    yaz(u"dava"_s);
    gecsin(3'000);
    delete editor;
    kasa.kilitli = false;

    // She goes while it is read, and another comes.
    ac();
    gir({});
    EXPECT_EQ(okundu(), 0);
    gir(u"mehmet"_s);
    // The copy is ayse's. It must not open for mehmet and must still be there when she returns.
    ac();
    EXPECT_EQ(okundu(), 0);
    // The first reading seals it under the second.
    gir(u"ayse"_s);
    // The second call replaces the first task, but the first reading still runs in the pool and
    // seals the file. The second has to find it under its new name, and only one window may open.
    ac();
    ac();
    EXPECT_EQ(okundu(), 1);
    // What is already open in a window is not opened a second time.
    ac();
    EXPECT_EQ(okundu(), 1);
}

TEST_F(YerelBelgeTesti, steadyTypingAndALockedKeyringLoseNoText)
{
    const auto metni = [this] {
        const auto hepsi = kalanlar();
        return hepsi.size() == 1 ? UdfMetinCozucu::duzMetin(hepsi[0].belge.bloklar) : QString();
    };
    const auto dosya = [this](const QString& uzanti) {
        const QDir kurtarma(ortam.tercihler.klasor() + u"/Kurtarma"_s);
        QDirIterator aranan(kurtarma.path(), {u'*' + uzanti}, QDir::Files, QDirIterator::Subdirectories);
        return aranan.hasNext() ? aranan.next() : QString();
    };
    kasa.kilitli = true;
    yeniBelge();
    // A key each second leaves no long pause, so a copy that waited for one would never be
    // written.
    for (int i = 0; i < 4; ++i) {
        yaz(u"x"_s);
        gecsin(1'000);
    }
    ASSERT_TRUE(deneme::dondur([&] { return !dosya(u".acik"_s).isEmpty(); }, 60'000));
    // In Qt's flags 0x70 are the rights of the group and 0x07 those of others. The unsealed text
    // may be open to neither.
    EXPECT_EQ(QFile::permissions(dosya(u".acik"_s)) & 0x77, 0);

    kasa.kilitli = false;
    // Without any typing, the sealed file has to replace the open one, and the text must be the
    // same afterwards.
    gecsin(30'000);
    EXPECT_TRUE(deneme::dondur([&] { return dosya(u".acik"_s).isEmpty(); }, 60'000));
    EXPECT_FALSE(dosya(u".enc"_s).isEmpty());
    EXPECT_EQ(metni(), u"xxxx"_s);
}

TEST_F(YerelBelgeTesti, anEarlierTextIsSealedOnceTheKeyringIsOpen)
{
    const OncekiHaller haller(editorOrtami, ortam.model.kullaniciId());
    const QString yol = klasor.filePath(u"Dava.udf"_s);
    // Asked anew each time, because sealing changes the file's name.
    const auto dosya = [&] { return haller.halleri(yol).value(0).dosyaAdi; };
    kasa.kilitli = true;
    haller.sakla(yol, udf(u"eski"_s));
    EXPECT_TRUE(dosya().endsWith(u".acik"));
    kasa.kilitli = false;
    // Looking for recovery copies is the only step between the open keyring and the sealed name,
    // so it is this that seals earlier states too. There is no recovery copy to be found.
    EXPECT_TRUE(kalanlar().isEmpty());
    EXPECT_TRUE(dosya().endsWith(u".enc")) << dosya().toStdString();
    EXPECT_EQ(sonHali(yol), u"eski"_s);
}

TEST_F(YerelBelgeTesti, aRecoveryCopyThatCouldNotBeWrittenIsTriedAgainAtTheEnd)
{
    yeniBelge();
    yaz(u"ilk"_s);
    // A plain file stands where the folder should be, so the copy can't be written until it is
    // removed.
    QFile engel(ortam.tercihler.klasor() + u"/Kurtarma"_s);
    ASSERT_TRUE(QDir().mkpath(ortam.tercihler.klasor()) && engel.open(QIODevice::WriteOnly));
    // The handler can't capture anything, and the warning may come from another thread, hence a
    // static atomic. It is reset in case the test runs again in the same process.
    static std::atomic<bool> uyarildi;
    uyarildi = false;
    const auto onceki =
        qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& ileti) {
            if (ileti.contains(u"recovery copy"_s))
                uyarildi = true;
        });
    gecsin(3'000);
    // Waits until the first attempt has certainly failed. Without that the copy might be written
    // only after the obstacle is gone, and the retry would go unproved.
    EXPECT_TRUE(deneme::dondur([] { return uyarildi.load(); }, 60'000));
    qInstallMessageHandler(onceki);

    engel.remove();
    bekle(Pencere::tumunuKapat(false));
    EXPECT_EQ(kalanlar().size(), 1);
}

TEST_F(YerelBelgeTesti, aNameMayHoldADotOrACaseNumberAndReplacesNothingUnasked)
{
    yeniBelge();
    const std::pair<QString, QString> adlar[] = {
        {u"Ankara 3. Asliye"_s, u"Ankara 3. Asliye.udf"_s},
        {u"Cevap 12/05/2025 2025/412 E."_s, u"Cevap 12-05-2025 2025-412 E..udf"_s}};
    for (const auto& [yazilan, ad] : adlar) {
        // The file is there already under the finished name, so the question shows that the
        // completed name is checked and not the typed one.
        const QString varolan = dosyaYaz(ad, udf(u"a"_s));
        std::optional<QString> sonuc;
        kapsam.baslat([](QWidget* ust, QString oneri, std::optional<QString>& yanit) -> Gorev<void> {
            yanit = co_await udfKayitYeriSor(ust, u"Kaydet"_s, oneri);
        }(editor, klasor.filePath(u"Adsız belge.udf"_s), sonuc));
        auto* secici = editor->findChild<QFileDialog*>();
        secici->findChild<QLineEdit*>(u"fileNameEdit"_s)->setText(yazilan);
        // accept is protected in QFileDialog but public in QDialog, and as it is virtual the
        // dialog's own version still runs.
        static_cast<QDialog*>(secici)->accept();
        EXPECT_TRUE(gorunur(ad + u" değiştirilsin mi?"_s));
        tikla(u"Değiştir"_s);
        EXPECT_EQ(sonuc, varolan);
        isleriBitir();
    }
}

TEST_F(YerelBelgeTesti, tablesTooDeepToEditAreShownAndLeftAlone)
{
    const UdfBelge derin{.bloklar = icIceTablolar(20)};
    dosyaAc(dosyaYaz(u"Derin.udf"_s, UdfDosyasi::paketle(derin)));
    // Twenty tables inside each other are too deep, so the key must change nothing, while the
    // innermost text is still shown and the blocks stay equal to those of the file.
    yaz(u"x"_s);
    EXPECT_TRUE(gorunur(u"Düzenlenemiyor"_s));
    EXPECT_EQ(sayfa->alan()->toPlainText(), u"en içte"_s);
    EXPECT_TRUE(bloklar() == derin.bloklar);
}

} // namespace
