/*
 * Tests the document preview from raw bytes to the window: how a document is named, drawn, read
 * aloud, copied for another program and saved. Some tests only prepare a document and look at the
 * result, others put it into a preview window and use its buttons and keys. Drawing and file work
 * can end later than the click, so those tests wait for a condition with a time limit. Copies go
 * to a temporary state folder that the fixture sets.
 */
#include "Kovenar/Sayfalar/Belge/EvrakOnizlemesi.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "Deneme/Portal/SahteTarama.h"
#include "Kovenar/Kit/Tema/ErisimOlaylari.h"
#include "Kovenar/Sayfalar/Belge/HizliBakis.h"
#include "Kovenar/Sayfalar/Belge/SayfaKaynagi.h"
#include "Kovenar/Sayfalar/Belge/SayfaMetni.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"
#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "Testler/Ciftler/EkranTesti.h"
#include "Testler/Ciftler/ImzaliUdf.h"
#include "Testler/Ciftler/Masaustu.h"

#include <QAccessible>
#include <QFileDialog>
#include <QScrollBar>
#include <QTextBlock>
#include <QTextFrame>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::bekle;
using deneme::dondur;

namespace {

const QByteArray pdf = deneme::SahtePortalVerileri::belge(u"710001"_s, u"9007199254740993"_s, false)->veri;

QByteArray imzaliUdf(const QString& xml = hizmet::UdfBelgeYazici::icerikXml(u"Karar"_s))
{
    return deneme::imzaliUdf(xml.toUtf8());
}

// Prepares a document without a window and waits for the result, so naming and drawing can be
// checked by themselves.
std::shared_ptr<const OnizlenenEvrak> evrak(const QString& ad, const QByteArray& veri,
                                            const QString& tur = {})
{
    return bekle(OnizlenenEvrak::hazirla({ad, tur, veri}, {}, {}));
}

bool murekkepVar(const QImage& sayfa)
{
    // One counter walks the whole picture: the remainder by the width is the column, the quotient
    // the row. At a width of 800, 1605 is column 5 of row 2. A pixel counts as ink if it is dark
    // and not nearly transparent, so an empty transparent page has none.
    for (int i = 0; i < sayfa.width() * sayfa.height(); ++i) {
        const QRgb nokta = sayfa.pixel(i % sayfa.width(), i / sayfa.width());
        if (qAlpha(nokta) > 100 && qGray(nokta) < 150)
            return true;
    }
    return false;
}

class EvrakOnizlemesiTesti : public deneme::EkranTesti
{
protected:
    EvrakOnizlemesiTesti() { qputenv("XDG_STATE_HOME", QFile::encodeName(klasor.path())); }
    void goster(const QString& ad, const QByteArray& veri)
    {
        // Stands in for the editor and only notes the title of the document handed to it.
        const auto editor = [this](const OnizlenenEvrak& acilan) { duzenlenen = acilan.baslik; };
        pencere.reset(new EvrakOnizlemesi(nullptr, evrak(ad, veri), editor));
        pencere->show();
        dondur();
    }

    const QTemporaryDir klasor;
    deneme::Masaustu masaustu;
    QString duzenlenen;
};

} // namespace

TEST_F(EvrakOnizlemesiTesti, namesADocumentByWhatItIs)
{
    // A zip that says nothing about its kind. The same bytes become .docx, .zip or .udf's opposite
    // depending on the given name and type, so only those can decide.
    const QByteArray zip = zipYaz({{u"a"_s, "b"}});
    const QByteArray odt =
        zipYaz({{u"content.xml"_s, "<office:document-content><office:body/></office:document-content>"}});
    const QString word = u"application/vnd.openxmlformats-officedocument.wordprocessingml.document"_s;
    // The content decides first: a PDF gets .pdf unless the name already ends so in any case of
    // letters. Slash and colon become dashes, and ".." leaves no usable name, so "evrak" stands
    // in. Text that a desktop could start, such as kur.sh, gets .dat behind its name. Unknown
    // bytes keep a harmless ending like .mp4. A stated type helps only where it fits the bytes: a
    // zip called application/pdf stays .zip.
    for (const auto& [ad, veri, beklenen, tur] :
         std::initializer_list<std::tuple<QString, QByteArray, QString, QString>>{
             {u"Karar 2024/15: ek"_s, pdf, u"Karar 2024-15- ek.pdf"_s, {}},
             {u"tutanak.PDF"_s, pdf, u"tutanak.PDF"_s, {}},
             {u".."_s, "\x89PNG", u"evrak.png"_s, {}},
             {u"mazbata.tif"_s, "II*.", u"mazbata.tif"_s, {}},
             {u"karar.Desktop"_s, "[Desktop Entry]", u"karar.Desktop.dat"_s, {}},
             {u"kur.sh"_s, "#!/bin/sh", u"kur.sh.dat"_s, {}},
             {u"kayit.mp4"_s, "....", u"kayit.mp4"_s, {}},
             {u"foto.jpeg"_s, "\xff\xd8..", u"foto.jpeg.jpg"_s, {}},
             {u"dilekce.zip"_s, imzaliUdf(), u"dilekce.zip.udf"_s, {}},
             {u"ekler.zip"_s, zip, u"ekler.zip"_s, {}},
             {u"Rapor.docx"_s, zip, u"Rapor.docx"_s, {}},
             {u"Rapor"_s, zip, u"Rapor.docx"_s, word},
             {u"Rapor"_s, zip, u"Rapor.zip"_s, u"application/pdf"_s},
             {u"Sunum.odp"_s, odt, u"Sunum.odp"_s, {}},
             {u"Fatura"_s, "<?xml version=\"1.0\"?><Invoice/>", u"Fatura.xml"_s, u"text/plain"_s}})
        EXPECT_EQ(evrak(ad, veri, tur)->dosyaAdi(), beklenen) << ad.toStdString();
}

TEST_F(EvrakOnizlemesiTesti, drawsEveryPageOfAScanInItsTrueShape)
{
    // The middle page is left empty on purpose: it must come out without ink, which also shows
    // that the pages keep their order.
    const QByteArray tarama = deneme::sahteTarama({{u"BİR"_s}, {}, {u"ÜÇ"_s}});
    const auto sayfalar = evrak({}, tarama)->sayfalar;
    ASSERT_TRUE(sayfalar && sayfalar->boyutlar().size() == 3);
    for (const int sayfa : {0, 1, 2}) {
        // The size is a box to fit into, not the size of the result. Here the width of 800 sets
        // the scale and the height follows from the page's shape, about 800 × 1.38 = 1104.
        const QImage resim = sayfalar->ciz(sayfa, {800, 4000});
        EXPECT_NEAR(resim.height(), 800 * 1.38, 5);
        EXPECT_EQ(murekkepVar(resim), sayfa != 1);
    }
    EXPECT_TRUE(murekkepVar(evrak({}, pdf)->sayfalar->ciz(0, {800, 4000})));
    // Both texts have seven characters, so the offsets inside the PDF stay true. The page is now 4
    // × 14400 and the height sets the scale: 4000 / 14400 × 4 gives about 1.1, so one pixel of
    // width is left.
    const QByteArray serit = QByteArray(pdf).replace("595 842", "4 14400");
    EXPECT_EQ(evrak({}, serit)->sayfalar->ciz(0, {800, 4000}).size(), QSize(1, 4000));

    goster({}, tarama);
    auto* gorunum = pencere->findChild<HizliBakis*>();
    for (const auto tus : {Qt::Key_Home, Qt::Key_End}) {
        QTest::keyClick(gorunum, tus);
        EXPECT_TRUE(dondur([&] { return gorunum->hazir(); }, 60'000));
    }
    EXPECT_GT(gorunum->verticalScrollBar()->value(), 1000);

    const int boy = gorunum->verticalScrollBar()->maximum();
    EXPECT_EQ(gorunum->horizontalScrollBar()->maximum(), 0);
    // Plus arrives with other modifiers depending on the keyboard: alone, with Shift or from the
    // keypad. Each of them is sent once, and together they must enlarge the page well beyond the
    // window's width.
    for (const auto ek : {Qt::NoModifier, Qt::ShiftModifier, Qt::KeypadModifier})
        QTest::keyClick(gorunum, Qt::Key_Plus, Qt::ControlModifier | ek);
    EXPECT_GT(gorunum->verticalScrollBar()->maximum(), 1.8 * boy);
    EXPECT_GT(gorunum->horizontalScrollBar()->maximum(), 300);
    EXPECT_TRUE(dondur([&] { return gorunum->hazir(); }, 60'000));
}

TEST_F(EvrakOnizlemesiTesti, drawsTurkishLettersOfFontsThatAPdfDoesNotHoldOrSaysThatTheyMayBeMissing)
{
    // Builds a PDF of one small page with a single character. Its byte, 0xF0, is 240, which the
    // Differences entry maps to gbreve, so the letter appears only if the font used has it. The
    // three parameters set the font's kind, its name and further entries of its dictionary. There
    // is no xref table; the reader has to find the objects by itself.
    const auto harf = [](const QByteArray& tur, const QByteArray& yazi, const QByteArray& ek = {}) {
        return "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n"
               "2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj\n"
               "3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 40 40]/Contents 4 0 R"
               "/Resources<</Font<</F 5 0 R>>>>>>endobj\n"
               "4 0 obj<</Length 30>>stream\nBT /F 30 Tf 9 9 Td (\xf0) Tj ET \nendstream endobj\n"
               "5 0 obj<</Type/Font/Subtype/" +
               tur + "/BaseFont/" + yazi + "/Encoding 6 0 R" + ek +
               ">>endobj\n6 0 obj<</Differences[240/gbreve]>>endobj\ntrailer<</Root 1 0 R>>";
    };
    // Another font may be used for drawing only: the document's bytes must stay as they came, and
    // no warning may appear.
    const auto ciz = [](const QByteArray& veri) {
        const auto acilan = evrak({}, veri);
        EXPECT_EQ(acilan->belge.veri, veri);
        EXPECT_TRUE(acilan->uyari.isEmpty());
        return acilan->sayfalar->ciz(0, {200, 200});
    };
    // The picture to compare with names the substitute font directly. Helvetica and Arial must
    // give exactly the same one, while the bold face must differ.
    const QImage beklenen = evrak({}, harf("Type1", "LiberationSans"))->sayfalar->ciz(0, {200, 200});
    EXPECT_TRUE(murekkepVar(beklenen));
    EXPECT_EQ(ciz(harf("Type1", "Helvetica")), beklenen);
    EXPECT_EQ(ciz(harf("TrueType", "Arial")), beklenen);
    EXPECT_NE(ciz(harf("TrueType", "Arial,Bold")), beklenen);
    // One that it holds stays as it is.
    ciz(harf("TrueType", "Wingdings", "/FontDescriptor 7 0 R") + "\n7 0 obj<</FontFile2 8 0 R>>endobj");

    // The same font name as above, but this time the file does not hold the font. The page is
    // still shown, now with the warning.
    goster(u"a"_s, harf("TrueType", "Wingdings"));
    EXPECT_TRUE(yazilar().contains(u"harfler burada eksik olabilir"_s) && pencere->findChild<HizliBakis*>());
}

TEST_F(EvrakOnizlemesiTesti, aScreenReaderReadsAPdfPageByPage)
{
    const QByteArray ikiSayfa =
        "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n"
        "2 0 obj<</Type/Pages/Kids[3 0 R 4 0 R]/Count 2/MediaBox[0 0 300 400]"
        "/Resources<</Font<</F<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>>>>>>>endobj\n"
        "3 0 obj<</Type/Page/Parent 2 0 R/Contents 5 0 R>>endobj\n"
        "4 0 obj<</Type/Page/Parent 2 0 R>>endobj\n"
        "5 0 obj<</Length 67>>stream\nBT /F 20 Tf 9 99 Td (Gerek-) Tj 0 -30 Td (ce) Tj 0 -30 Td (2) Tj "
        "ET\nendstream endobj\n"
        "trailer<</Root 1 0 R>>";
    // Without a listener for accessibility events there is no text view at all, so this has to run
    // before the handler is installed.
    goster({}, ikiSayfa);
    EXPECT_FALSE(pencere->findChild<SayfaMetni*>());

    // Static because the handler is a plain function pointer and its lambda can capture nothing.
    static int sayfaHaberi;
    sayfaHaberi = 0;
    QAccessible::installUpdateHandler([](QAccessibleEvent* olay) {
        const auto* soz = olay->type() == QAccessible::ObjectShow ? olay->accessibleInterface() : nullptr;
        sayfaHaberi += soz && soz->text(QAccessible::Name).startsWith(u"Sayfa "_s);
    });
    // Called after the handler is installed, and once more after it is removed at the end, so that
    // the other tests do not run with this one's state.
    erisimOlaylariniDuzelt();
    goster({}, ikiSayfa);
    auto* resim = pencere->findChild<HizliBakis*>();
    auto* yazi = pencere->findChild<SayfaMetni*>();
    ASSERT_TRUE(yazi);
    EXPECT_TRUE(resim->hasFocus() && yazi->toPlainText().isEmpty());
    const auto okunur = [&](const QString& beklenen) {
        EXPECT_TRUE(dondur([&] { return yazi->toPlainText() == beklenen; }, 60'000))
            << yazi->toPlainText().toStdString();
    };
    // Nothing is said of a page that she has passed by.
    QTest::keyClick(resim, Qt::Key_Tab);
    // Leaves the text view right after entering it. Half a second without a page event shows that
    // the announcement was dropped.
    QTest::keyClick(yazi, Qt::Key_Tab);
    EXPECT_FALSE(dondur([] { return sayfaHaberi > 0; }, 500));
    resim->setFocus();
    QTest::keyClick(resim, Qt::Key_Tab);
    // "Gerek-" at the end of a line and "ce" on the next are joined into one word, while the page
    // number keeps its own line.
    okunur(u"Gerekce\n2"_s);
    QTest::keyClick(yazi, Qt::Key_PageDown);
    // There are only two pages, so the second press must stay on the last one, whose index is 1.
    // That page has no content and is described as a picture.
    QTest::keyClick(yazi, Qt::Key_PageDown);
    okunur(u"Bu sayfa resimdir, okunabilir metni yok."_s);
    EXPECT_EQ(resim->sayfa(), 1);
    // The text view covers the picture only while it has the focus. When the focus leaves, it
    // shrinks to a pixel at most, so that the page can be seen again.
    EXPECT_EQ(yazi->geometry(), resim->geometry());
    QTest::keyClick(yazi, Qt::Key_Tab);
    EXPECT_FALSE(yazi->hasFocus() || yazi->height() > 1);
    QAccessible::installUpdateHandler(nullptr);
    erisimOlaylariniDuzelt();
}

TEST_F(EvrakOnizlemesiTesti, showsATextAsItStands)
{
    // Markup is shown as typed, and only the line ending changes. The second case is not valid
    // UTF-8 and is read as Turkish single-byte text. In the third, FF FE marks little-endian
    // UTF-16, so 5E 01 is U+015E.
    for (const auto& [veri, yazi] : {std::pair("<html><b>Ş</b>\r\n2"_ba, u"<html><b>Ş</b>\n2"_s),
                                     {"\xDE\xFD\xF0"_ba, u"Şığ"_s},
                                     {"\xFF\xFE\x5E\x01"_ba, u"Ş"_s}}) {
        goster(u"a"_s, veri);
        EXPECT_EQ(pencere->findChild<QPlainTextEdit*>()->toPlainText(), yazi);
    }
}

TEST_F(EvrakOnizlemesiTesti, showsWhatItCanOfADamagedDocument)
{
    const QByteArray odt =
        zipYaz({{u"content.xml"_s, "<office:document-content><office:body/></office:document-content>"}});
    // The length is given for the second entry because a zero byte in it would otherwise end the
    // text early. Whatever fails to open, the download button must remain.
    for (const QByteArray& veri : {pdf.left(20), QByteArray("II*\0bozuk", 9), "{\\rtf1}"_ba, odt}) {
        goster(u"a"_s, veri);
        EXPECT_TRUE(yazilar().contains(u"Önizleme yok"_s) && dugme(u"İndir"_s));
    }
    // The XML breaks off after the text. The text is still shown, but such a document must not be
    // offered for editing.
    goster(u"a"_s, imzaliUdf(u"<template><content><![CDATA[Yarım metin]]></content><"_s));
    EXPECT_EQ(pencere->findChild<QPlainTextEdit*>()->toPlainText(), u"Yarım metin"_s);
    EXPECT_TRUE(yazilar().contains(u"e-İmzalı"_s) && !dugme(u"Editörde düzenle"_s));

    goster(u"a"_s, imzaliUdf());
    bas(u"Editörde düzenle"_s);
    EXPECT_EQ(duzenlenen, u"Evrak"_s);
    EXPECT_FALSE(pencere->isVisible());
}

TEST_F(EvrakOnizlemesiTesti, warnsOfADocumentWithoutAPreviewButNamesNobody)
{
    // Static for the same reason as any plain handler: its lambda cannot capture. The former
    // handler is put back right after the two documents.
    static QStringList uyarilar;
    const auto onceki =
        qInstallMessageHandler([](QtMsgType duzey, const QMessageLogContext&, const QString& ileti) {
            if (duzey == QtWarningMsg)
                uyarilar << ileti;
        });
    evrak(u"Ekler.zip"_s, "PK\3\4");
    evrak(u"Vekaletname v.Yilmaz"_s, "AYSE\1", u"ayse/yilmaz"_s);
    qInstallMessageHandler(onceki);
    // Only a type and the size in bytes are logged. The second document's stated type contains a
    // name, so the generic type takes its place.
    EXPECT_EQ(uyarilar, (QStringList{u"önizlenemeyen evrak: tur=application/zip boyut=4"_s,
                                     u"önizlenemeyen evrak: tur=application/octet-stream boyut=5"_s}));
}

TEST_F(EvrakOnizlemesiTesti, laysOutNoDocumentThatWouldHoldTheWindow)
{
    const auto belge = [](qsizetype harf, const QString& ogeler) {
        return imzaliUdf(
            u"<template><content><![CDATA[%1]]></content><elements>%2</elements></template>"_s.arg(
                QString(harf, u'x'), ogeler));
    };
    // Each paragraph points at the same text from offset 0, so a small file can ask for a huge
    // layout. The measure has to be what is laid out, not the size of the file.
    const auto paragraf = [](int harf) {
        return uR"(<paragraph><content startOffset="0" length="%1"/></paragraph>)"_s.arg(harf);
    };
    const QString satir = u"<row>%1</row>"_s.arg(u"<cell>%1</cell>"_s.arg(paragraf(1)).repeated(10));
    // 1,000 × 1,000 characters are still laid out. The cases below are not: 500 × 9,000 makes 4.5
    // million, the second is a single paragraph of 900,000, and the third a table of 2,000 × 10 =
    // 20,000 cells.
    EXPECT_TRUE(evrak({}, belge(1'000, paragraf(1'000).repeated(1'000)))->udfBelge);
    for (const QByteArray& veri :
         {belge(9'000, paragraf(9'000).repeated(500)), belge(900'000, paragraf(900'000)),
          belge(1, u"<table columnCount=\"10\">%1</table>"_s.arg(satir.repeated(2'000)))}) {
        goster(u"a"_s, veri);
        const auto* sayfa = pencere->findChild<UdfSayfaKabi*>();
        ASSERT_TRUE(sayfa && yazilar().contains(u"düz metin olarak gösteriliyor"_s));
        // The plain view also has to cut long text into blocks, or the one huge paragraph would
        // hold the window just the same.
        EXPECT_LT(sayfa->alan()->document()->firstBlock().length(), 11'000);
        EXPECT_TRUE(sayfa->alan()->document()->rootFrame()->childFrames().isEmpty());
    }
}

TEST_F(EvrakOnizlemesiTesti, aCopyForAnotherProgramIsPrivateAndStaysUntilTheNextStart)
{
    // The name tries to leave the folder and is far too long: 300 letters of two bytes each in
    // UTF-8, where file systems commonly allow 255 bytes. Merely showing the document must write
    // nothing.
    goster(u"../"_s + QString(300, u'ğ'), pdf);
    EXPECT_TRUE(QDir(klasor.path()).isEmpty());
    bas(u"Varsayılan uygulamada aç"_s);
    ASSERT_TRUE(dondur([&] { return !masaustu.acilanlar().isEmpty(); }, 60'000));
    // The window goes before the copy is checked, since the other program still needs the file
    // after the preview is closed.
    pencere.reset();
    const QFileInfo kopya(masaustu.acilanlar().first());
    EXPECT_EQ(kopya.size(), pdf.size());
    EXPECT_TRUE(kopya.canonicalPath().startsWith(klasor.filePath(u"Kovenar/Kovenar-Evrak/"_s)));
    EXPECT_FALSE(QFileInfo(kopya.path()).permissions() & (QFile::ExeGroup | QFile::ExeOther));
    EXPECT_FALSE(kopya.permissions() & QFile::WriteOwner) << "another program would save into it";
    EXPECT_FALSE(QFileInfo(kopya.path()).permissions() & QFile::WriteOwner) << "nor beside it";
    // The clean-up has to succeed although both the file and its folder were made read-only.
    bekle(OnizlenenEvrak::eskiKopyalariSil());
    EXPECT_FALSE(QFile::exists(kopya.filePath()));
}

TEST_F(EvrakOnizlemesiTesti, savesWhereTheUserSaysOrTellsThatItCouldNot)
{
    goster(u"Karar"_s, pdf);
    const auto indir = [this](const QString& ad) {
        bas(u"İndir"_s);
        auto* secici = pencere->findChild<QFileDialog*>();
        EXPECT_TRUE(secici->selectedFiles().value(0).endsWith(u"/Karar.pdf"_s));
        // Types into the dialog's own name field, found by the object name that Qt's widget dialog
        // gives it.
        secici->findChild<QLineEdit*>(u"fileNameEdit"_s)->setText(klasor.filePath(ad));
        // accept() is protected in QFileDialog but public in QDialog. The call is virtual, so the
        // file dialog's own version still runs.
        static_cast<QDialog*>(secici)->accept();
    };
    const auto yaziyor = [this](const QString& yazi) {
        return dondur([&] { return yazilar().contains(yazi); }, 60'000);
    };
    indir(u"yok/a.pdf"_s);
    EXPECT_TRUE(yaziyor(u"Evrak kaydedilemedi."_s));
    // The first name points into a folder that does not exist and fails. Here the slash belongs to
    // a number like 2025/412 and becomes a dash, so the file lands in the folder itself.
    indir(u"2025/412.pdf"_s);
    EXPECT_TRUE(yaziyor(u"Evrak kaydedildi."_s));
    const QString yol = klasor.filePath(u"2025-412.pdf"_s);
    EXPECT_EQ(QFileInfo(yol).size(), pdf.size());
    // Empties the saved file, so that its size shows whether the second download really replaced
    // it.
    ASSERT_TRUE(QFile::resize(yol, 0));
    indir(u"2025/412.pdf"_s);
    EXPECT_TRUE(yaziyor(u"2025-412.pdf değiştirilsin mi?"_s));
    bas(u"Değiştir"_s);
    EXPECT_TRUE(dondur([&] { return QFileInfo(yol).size() == pdf.size(); }, 60'000));
}
