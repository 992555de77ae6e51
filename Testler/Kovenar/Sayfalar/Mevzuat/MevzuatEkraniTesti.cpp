/*
 * Drives the legislation screen: choosing a law, opening articles by reference, searching and
 * reading on. kanunSec chooses a law through the filter, and ara submits a query that either opens
 * an article or starts a search. Law, search and opened article load separately, and several tests
 * release their answers out of order to see which one wins. The lazy list of articles is checked
 * too, for its heights and for how few rows it builds.
 */
#include "Kovenar/Sayfalar/Mevzuat/MevzuatEkrani.h"

#include "../Kaynak/KaynakEkraniTesti.h"
#include "Kovenar/Sayfalar/Mevzuat/MaddeGorunumu.h"
#include "Kovenar/Sayfalar/Mevzuat/MevzuatIcerigi.h"
#include "Kovenar/Sayfalar/Mevzuat/MevzuatModeli.h"
#include "Kovenar/Sayfalar/Mevzuat/TembelListe.h"

#include <QListWidget>
#include <QScrollBar>
#include <QToolButton>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class MevzuatEkraniTesti : public KaynakEkraniTesti
{
protected:
    void ara(const QString& sorgu) { doldurVeGonder(pencere.get(), u"Mevzuat arama"_s, sorgu); }
    // The filter text must leave exactly one law. The click goes to the middle of its row in the
    // viewport, because list items are no widgets of their own.
    void kanunSec(const QString& suzgec)
    {
        doldur(pencere.get(), u"Kanun süz"_s, suzgec);
        auto& liste = parca<QListWidget>(pencere.get());
        ASSERT_EQ(liste.count(), 1);
        QTest::mouseClick(liste.viewport(), Qt::LeftButton, {}, liste.visualItemRect(liste.item(0)).center());
        dondur();
    }

    MevzuatModeli& mevzuat = onizleme.modeller.al<MevzuatModeli>(hat.kaynak, saat);
};

} // namespace

TEST_F(MevzuatEkraniTesti, AReferenceOpensItsArticleAndAnythingElseIsSearched)
{
    auto* ekran = ac<MevzuatEkrani>();
    kanunSec(u"tbk"_s);
    tikla(ekran, u"Madde 49 atfını kopyala"_s);
    EXPECT_EQ(pano(), u"Türk Borçlar Kanunu (6098) m.49");

    // Law and article together make a reference, so the article opens at once. It is from another
    // law than the chosen one, which stays open.
    ara(u"İİK 68/a"_s);
    bas(u"Atfı kopyala"_s);
    EXPECT_EQ(pano(), u"İcra ve İflas Kanunu (2004) m.68/a");
    EXPECT_TRUE(dugme(u"Madde 49 — Sorumluluk"_s)) << "the law stays beside it";

    // An article number without a law is no full reference and is searched like other words,
    // within the open law.
    ara(u"madde 49"_s);
    EXPECT_TRUE(yaziyor(u"Sonuç bulunamadı. · Türk Borçlar Kanunu içinde"_s));
    hat.beklet = true;
    ara(u"İİK 68/a"_s);
    EXPECT_FALSE(yaziyor(u"Sonuç bulunamadı."_s)) << "it answered an older question";
    // New requests are answered at once again, but the one already held still has to be released
    // by hand.
    hat.beklet = false;
    gelsin(0);
    ara(u"haksız fiil"_s);
    // With a law open, the search carries its number and stays within it.
    EXPECT_EQ(sonGovde(), JSONDegeri::oku(R"({"kanunNo":"6098","limit":30,"sorgu":"haksız fiil"})"));
    auto& satir = parca<SecilirSatir>(ekran);
    satir.click();
    dondur();
    EXPECT_TRUE(satir.secili());
    EXPECT_EQ(mevzuat.ayrinti.durum().baslik(), u"TBK m.49 — Sorumluluk");
    hat.kopuk = true;
    ara(u"kıdem"_s);
    EXPECT_TRUE(yaziyor(u"önceki aramanıza"_s));
    hat.kopuk = false;
    // Closing the search uncovers the articles of the law, which stayed loaded under the results.
    bas(u"Aramayı kapat"_s);
    EXPECT_TRUE(dugme(u"Madde 49 — Sorumluluk"_s));

    // The keyboard stays in the work area, whose part it was in has gone.
    parca<QToolButton>(ekran, u"Kanunu kapat"_s).setFocus();
    tikla(ekran, u"Kanunu kapat"_s);
    EXPECT_TRUE(qobject_cast<MevzuatIcerigi*>(ekran->window()->focusWidget()));
    ara(u"kıdem"_s);
    // Once the law is closed, the next search covers all laws and sends a null number.
    EXPECT_TRUE(sonGovde()[u"kanunNo"].nullMu());
    EXPECT_FALSE(yaziyor(u"önceki aramanıza"_s));
}

TEST_F(MevzuatEkraniTesti, AnArticleIsAsHighAsItsTextWhateverWasEstimated)
{
    const KanunMaddesi madde{.maddeNo = u"1"_s, .icerik = u"Uzun bir fıkra.\n"_s.repeated(20)};
    QSet<int> boylar;
    // Tries 80 estimates, one pixel apart, on the same article. The set keeps different heights
    // apart, so a size of 1 means that no estimate leaked into the real height.
    for (int tahmin = 560; tahmin < 640; ++tahmin) {
        TembelListe liste(720, 0);
        liste.resize(400, 300);
        liste.show();
        // The list is given the number of rows, a function that makes a row and one that guesses
        // its height before it exists.
        liste.goster(
            {1, [&](int) { return new MaddeGorunumu(madde, {}, {}); }, [&](int, int) { return tahmin; }});
        boylar << parca<MaddeGorunumu>(&liste).height();
    }
    EXPECT_EQ(boylar.size(), 1);
}

TEST_F(MevzuatEkraniTesti, ChoosingALawOrOpeningASourceEndsWhatWasAskedBefore)
{
    ac<MevzuatEkrani>();
    hat.beklet = true;
    ara(u"haksız fiil"_s);
    kanunSec(u"hmk"_s);
    kanunSec(u"iik"_s);
    // Index 0 is the search, 1 and 2 are the two laws. The last choice is answered first, and the
    // older answers that follow must neither replace the law nor bring results.
    for (const int sira : {2, 1, 0})
        gelsin(sira);
    EXPECT_FALSE(mevzuat.durum().sonuclar);
    EXPECT_FALSE(mevzuat.durum().yukleniyor());
    EXPECT_EQ(mevzuat.durum().kanun.value().kanun.no, u"2004");

    ara(u"TBK 49"_s);
    bas(u"Madde 72 — Menfi tespit"_s);
    // The article clicked last (4) arrives before the one asked for by reference (3). The late one
    // must not take its place.
    gelsin(4);
    gelsin(3);
    EXPECT_EQ(mevzuat.ayrinti.durum().baslik(), u"İİK m.72 — Menfi tespit");

    ara(u"haksız fiil"_s);
    bas(u"Madde 72 — Menfi tespit"_s);
    // Index 5 is the search. Opening an article of the law meanwhile must leave it running, unlike
    // choosing another law.
    gelsin(5);
    EXPECT_TRUE(mevzuat.durum().sonuclar) << "reading on doesn't end a search";
}

TEST_F(MevzuatEkraniTesti, WhatCouldNotBeLoadedShowsNothingElseAndComesLater)
{
    hat.kopuk = true;
    ac<MevzuatEkrani>();
    EXPECT_TRUE(yaziyor(u"ulaşılamadı"_s));
    hat.kopuk = false;
    bas(u"Yeniden dene"_s);
    kanunSec(u"tbk"_s);

    hat.kopuk = true;
    // A law that fails to load must not leave the articles of the previous one standing under its
    // name.
    kanunSec(u"hmk"_s);
    EXPECT_TRUE(yaziyor(u"ulaşılamadı"_s));
    EXPECT_FALSE(parcaBul<MaddeGorunumu>(pencere.get()));
    hat.kopuk = false;
    // Choosing the same law again is a new try, not a repeated choice to be ignored.
    kanunSec(u"hmk"_s);
    EXPECT_FALSE(yaziyor(u"ulaşılamadı"_s));
    EXPECT_TRUE(dugme(u"Madde 107 — Belirsiz alacak davası"_s));
}

TEST_F(MevzuatEkraniTesti, ALongLawMakesOnlyTheRowsInViewAndTheFilterReachesTheRest)
{
    auto* ekran = ac<MevzuatEkrani>();
    kanunSec(MevzuatBolumu::uzunKanun);
    auto& liste = parca<TembelListe>(ekran);
    // End reaches row 400, the most that is listed without a filter. Fewer than 12 row widgets may
    // exist then, since rows are built for the view alone.
    QTest::keyClick(&liste, Qt::Key_End);
    dondur();
    EXPECT_TRUE(dugme(u"Madde 400 — Örnek hüküm"_s));
    EXPECT_TRUE(yaziyor(u"İlk 400 madde gösteriliyor"_s));
    EXPECT_LT(liste.findChildren<MaddeGorunumu*>().size(), 12);

    // Upwards, through rows whose height was only guessed.
    for (int i = 0; i < 8; ++i) {
        const auto* satir = liste.viewport()->childAt(30, 100);
        ASSERT_TRUE(satir) << "a gap";
        // Scrolling up by 150 must move the row by exactly 150. When a guessed height above gives
        // way to the real one, the list has to make up for the difference, or the text would jump.
        const int yer = satir->mapTo(&liste, QPoint()).y();
        liste.verticalScrollBar()->setValue(liste.verticalScrollBar()->value() - 150);
        dondur();
        EXPECT_EQ(satir->mapTo(&liste, QPoint()).y(), yer + 150);
    }

    // The filter searches the whole law, past the 400 rows listed before. Article 1499 is found,
    // and the note about the first 400 goes; 1501 matches nothing and gets its own message.
    doldur(ekran, u"Maddelerde süz"_s, u"1499"_s);
    EXPECT_TRUE(dugme(u"Madde 1499 — Örnek hüküm"_s));
    EXPECT_FALSE(yaziyor(u"İlk 400"_s));
    doldur(ekran, u"Maddelerde süz"_s, u"1501"_s);
    EXPECT_TRUE(yaziyor(u"Süzgece uyan madde yok."_s));
}
