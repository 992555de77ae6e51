/*
 * Drives the page that lists local files and drafts through its rows, row menus and drops, and
 * checks which documents it shows, opens and forgets. goster signs an account in and builds the
 * page; satir and menudenSec then look rows up by their accessible name, so goster has to come
 * first. The files, the preferences, the draft store and the panel are changed behind the page's
 * back to see whether it follows. Documents that were opened are counted in the shared list of
 * open windows.
 */
#include "Kovenar/Sayfalar/Editor/UdfEditoruEkrani.h"

#include "EditorTesti.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"

#include <QMenu>
#include <QMimeData>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class UdfEditoruEkraniTesti : public EditorTesti
{
protected:
    // The account is set before the page is built, so the page starts out with its features. With
    // an empty set the drafts heading is expected to be missing.
    void goster(const QSet<QString>& ozellikler = {u"uyap"_s})
    {
        model.hesap.ata(HesapGorunumu{.ozellikler = ozellikler, .kullaniciId = u"ayse"_s});
        pencere = std::make_unique<UdfEditoruEkrani>(editorOrtami);
        pencere->resize(1000, 720);
        pencere->show();
        dondur();
    }
    // Lets pending work finish first, so that a row which has just come or gone is seen as it now
    // stands. Null means that no row bears the name, and the tests use that as proof of absence.
    SecilirSatir* satir(const QString& ad) const
    {
        dondur();
        for (auto* aday : pencere->findChildren<SecilirSatir*>())
            if (aday->accessibleName() == ad)
                return aday;
        return nullptr;
    }
    // False when the row's menu doesn't offer it.
    bool menudenSec(const QString& ad, const QString& komut) const
    {
        // The row must be listed, since its button is what opens the menu.
        satir(ad)->findChild<QToolButton*>()->click();
        auto* menu = pencere->findChild<QMenu*>();
        // This copy of the list keeps secilen and end() comparable after the menu has closed.
        const auto komutlar = menu->actions();
        const auto secilen = std::ranges::find(komutlar, komut, &QAction::text);
        menu->close();
        if (secilen != komutlar.end())
            (*secilen)->trigger();
        dondur();
        // Says whether the command was offered, not whether it succeeded.
        return secilen != komutlar.end();
    }
};

TEST_F(UdfEditoruEkraniTesti, remembersTwelveFilesThatStillExist)
{
    YerelUdfBelgeleri belgeler(ortam.tercihler);
    // Thirteen files go in, 0 to 12, and the oldest, 0, falls out, which leaves 12 down to 1.
    for (int i = 0; i < 13; ++i)
        belgeler.ekle(dosyaYaz(u"%1.udf"_s.arg(i), "x"));
    // The same file by another spelling moves to the front instead of being listed twice: 5, 12,
    // 11 and so on down to 1.
    belgeler.ekle(klasor.path() + u"/./5.udf"_s);
    QFile::remove(klasor.filePath(u"12.udf"_s));
    // A second object on the same preferences shows what was really stored. Without the deleted 12
    // there are eleven, from 5 to 1.
    const QStringList sonlar = YerelUdfBelgeleri(ortam.tercihler).sonlar();
    EXPECT_EQ(sonlar.size(), 11);
    EXPECT_EQ(sonlar.first(), klasor.filePath(u"5.udf"_s));
    EXPECT_EQ(sonlar.last(), klasor.filePath(u"1.udf"_s));
}

TEST_F(UdfEditoruEkraniTesti, opensDroppedDocumentsAndTellsOfThoseThatAreNone)
{
    goster({});
    EXPECT_TRUE(yazilar().contains(u"Henüz açılmış belge yok."));
    EXPECT_FALSE(yazilar().contains(u"Asistanın yazdığı taslaklar"));
    QMimeData veri;
    QList<QUrl> adresler;
    // All three hold a proper UDF, so only the name decides: the suffix counts in capitals too,
    // and the pdf is left out, which makes two windows.
    for (const QString& ad : {u"Bir.udf"_s, u"İki.UDF"_s, u"ek.pdf"_s})
        adresler.append(QUrl::fromLocalFile(dosyaYaz(ad, udf(ad))));
    veri.setUrls(adresler);
    QDragEnterEvent gir({5, 5}, Qt::CopyAction, &veri, Qt::LeftButton, {});
    QDropEvent birak({5, 5}, Qt::CopyAction, &veri, Qt::LeftButton, {});
    QApplication::sendEvent(pencere.get(), &gir);
    QApplication::sendEvent(pencere.get(), &birak);
    EXPECT_EQ(Pencere::acikPencereler().size(), 2);
    // The third window comes from the row, the fourth from Ctrl+N inside the last document.
    satir(u"Yeni belge"_s)->click();
    QTest::keyClick(Pencere::acikPencereler().last(), Qt::Key_N, Qt::ControlModifier);
    EXPECT_EQ(Pencere::acikPencereler().size(), 4) << "also from a document that lies over the page";

    // A listed file that exists but can't be read is reported once and then leaves the list.
    dosyaYaz(u"Bir.udf"_s, "bozuk");
    satir(u"Bir"_s)->click();
    dondur();
    EXPECT_TRUE(yazilar().contains(u"Bir.udf açılamadı\nDosya okunabilir bir UDF belgesi değil."));
    EXPECT_FALSE(satir(u"Bir"_s));
    tikla(u"Tamam"_s, pencere.get());

    // With the file gone, the trash must fail. The row outlives that failure and goes only with
    // the command that takes it off the list.
    QFile::remove(klasor.filePath(u"İki.UDF"_s));
    menudenSec(u"İki"_s, u"Çöp kutusuna taşı…"_s);
    tikla(u"Çöp kutusuna taşı"_s, pencere.get());
    EXPECT_TRUE(yazilar().contains(u"İki.UDF çöp kutusuna taşınamadı: "));
    menudenSec(u"İki"_s, u"Listeden çıkar"_s);
    EXPECT_FALSE(satir(u"İki"_s));
}

TEST_F(UdfEditoruEkraniTesti, anOldPetitionThatWasTypedOverCanBeOpenedAgain)
{
    goster();
    // Nobody presses save here: closing writes the text, and it is for such a save that the row
    // offers the earlier state.
    dosyaAc(dosyaYaz(u"Eski.udf"_s, udf(u"eski"_s)));
    yaz(u" ve yeni"_s);
    kapat();
    ASSERT_EQ(dosyaMetni(klasor.filePath(u"Eski.udf"_s)), u"eski ve yeni"_s);
    ASSERT_TRUE(menudenSec(u"Eski"_s, u"Önceki hâlini aç"_s));
    isleriBitir();
    kullan(Pencere::acikPencereler().value(0));
    EXPECT_EQ(metin(), u"eski"_s);
    kapat();
    EXPECT_FALSE(editor) << "it was only read";

    dosyaAc(dosyaYaz(u"Elden.udf"_s, udf(u"eski"_s)));
    yaz(u" ve yeni"_s);
    // The same edit, but saved with Ctrl+S before closing; then no earlier state is offered.
    tus(Qt::Key_S, Qt::ControlModifier);
    isleriBitir();
    kapat();
    EXPECT_FALSE(menudenSec(u"Elden"_s, u"Önceki hâlini aç"_s));
    // 31 days are 2,678,400,000 ms, more than a 32-bit int holds, hence the LL. By then the
    // earlier state is no longer offered.
    saat.ilerlet(31LL * 24 * 60 * 60 * 1000);
    EXPECT_FALSE(menudenSec(u"Eski"_s, u"Önceki hâlini aç"_s));
}

TEST_F(UdfEditoruEkraniTesti, whatLiesOnAShareThatIsNotThereYetStaysListed)
{
    // Nothing needs to be mounted there. The missing file under /media keeps its row after the
    // failed opening, while the one deleted from the local folder loses its row below.
    const QString uzakta = u"/media/ayse/BELLEK/Uzak.udf"_s;
    const QString silinen = dosyaYaz(u"Silinen.udf"_s, udf(u"a"_s));
    YerelUdfBelgeleri(ortam.tercihler).ekle(silinen);
    YerelUdfBelgeleri(ortam.tercihler).ekle(uzakta);
    goster();
    satir(u"Uzak"_s)->click();
    isleriBitir();
    EXPECT_TRUE(yazilar().contains(u"Uzak.udf açılamadı\nDosya bulunamadı; paylaşım ya da bellek"));
    tikla(u"Tamam"_s, pencere.get());
    EXPECT_TRUE(satir(u"Uzak"_s));
    QFile::remove(silinen);
    satir(u"Silinen"_s)->click();
    isleriBitir();
    EXPECT_FALSE(satir(u"Silinen"_s));
}

TEST_F(UdfEditoruEkraniTesti, listsOpensAndDeletesDrafts)
{
    // The totals below count from an empty store.
    defter.temizle();
    // Twenty old drafts, the sent one and Cevap make 22. The newest 20 are Cevap, Giden and Eski
    // 19 down to Eski 2, so Eski 1 is the first to be left out.
    for (int i = 0; i < 20; ++i)
        defter.ekle({.baslik = u"Eski %1"_s.arg(i)});
    defter.ekle({.durum = TaslakDurumu::gonderildi, .baslik = u"Giden"_s});
    const QString id = defter
                           .ekle({.baslik = u"Cevap"_s,
                                  .evrakTuru = u"Beyan"_s,
                                  .dosya = {.dosyaNo = u"2026/4"_s},
                                  .metin = u"metin"_s})
                           .id;
    goster();
    EXPECT_TRUE(yazilar().contains(u"Cevap\nBeyan · 2026/4\nşimdi"));
    EXPECT_TRUE(satir(u"Eski 2"_s));
    EXPECT_FALSE(satir(u"Eski 1"_s));
    EXPECT_TRUE(yazilar().contains(u"En yeni 20 taslak gösteriliyor (toplam 22)."));
    defter.ekle({.baslik = u"Asistanın yenisi"_s});
    gecsin(4'000);
    EXPECT_TRUE(satir(u"Asistanın yenisi"_s)) << "the open list follows";

    satir(u"Cevap"_s)->click();
    dondur();
    kullan(Pencere::acikPencereler().value(0));
    EXPECT_EQ(metin(), u"metin"_s) << "the list's rows have no text";
    // The row is looked for under the new title from here on, so the change must reach both the
    // store and the list.
    belge->baslikAyarla(u"Düzeltilen"_s);
    gecsin(1500);

    EXPECT_FALSE(menudenSec(u"Giden"_s, u"Sil…"_s));
    ASSERT_TRUE(menudenSec(u"Düzeltilen"_s, u"Sil…"_s));
    panel.taslaklar.hata = std::make_exception_ptr(KovenarHatasi(u"RED"_s, u"Silinemez."_s, 409));
    tikla(u"Sil"_s, pencere.get());
    EXPECT_TRUE(yazilar().contains(u"İşlem yapılamadı\nSilinemez."));
    tikla(u"Tamam"_s, pencere.get());
    panel.taslaklar.hata = nullptr;
    const Taslak silinen = defter.ayrinti(id).taslak;
    // Only the refresh is slowed down, so that the deletion overtakes it. The draft is then put
    // back into the store for the late answer to find, and its row must stay away all the same.
    panel.taslaklar.gecikmeMs = 10;
    bas(u"Yenile"_s);
    panel.taslaklar.gecikmeMs = 0;
    ASSERT_TRUE(menudenSec(u"Düzeltilen"_s, u"Sil…"_s));
    tikla(u"Sil"_s, pencere.get());
    EXPECT_FALSE(satir(u"Düzeltilen"_s));
    // 22 and the one added later, less the deleted one.
    EXPECT_TRUE(yazilar().contains(u"(toplam 22)"));
    defter.ekle(silinen);
    gecsin(10);
    EXPECT_FALSE(satir(u"Düzeltilen"_s)) << "the list that was on its way has it";
    defter.sil(id);

    panel.yanitKaybolur = true;
    satir(u"Giden"_s)->click();
    EXPECT_FALSE(satir(u"Giden"_s));
    // After four seconds the message stands there, and it takes Yenile to bring the row back.
    gecsin(4'000);
    EXPECT_TRUE(yazilar().contains(u"ulaşılamadı"));
    bas(u"Yenile"_s);
    EXPECT_TRUE(satir(u"Giden"_s));
}

TEST_F(UdfEditoruEkraniTesti, opensTheDraftOfALinkOnceAndNoneForTheNextAccount)
{
    // Answers are held back until yanitlarGelsin, which shows that the request is cleared when it
    // is taken up and not when the draft arrives. Otherwise the link could open it twice.
    panel.yanitlarBekler = true;
    model.istenenTaslak.ata(defter.ekle({.baslik = u"Cevap"_s}).id);
    goster();
    EXPECT_FALSE(*model.istenenTaslak);
    yanitlarGelsin();
    EXPECT_EQ(Pencere::acikPencereler().size(), 1);

    panel.yanitlarBekler = true;
    model.istenenTaslak.ata(defter.ekle({.baslik = u"İkinci"_s}).id);
    dondur();
    defter.temizle();
    // The account changes while the second draft is still on its way. Its late answer must open
    // nothing, and the window of the account before is closed as well.
    model.hesap.ata(HesapGorunumu{.ozellikler = {u"taslak"_s}, .kullaniciId = u"mehmet"_s});
    dondur();
    yanitlarGelsin();
    EXPECT_TRUE(Pencere::acikPencereler().isEmpty());
    EXPECT_TRUE(yazilar().contains(u"Henüz taslak yok."));
}

} // namespace
