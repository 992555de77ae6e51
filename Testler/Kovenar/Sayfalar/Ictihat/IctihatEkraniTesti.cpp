/*
 * Drives the case-law search screen by clicks and keys, then reads back both the requests that
 * went out and the text on show. A test opens the screen with ac and searches with ara. It then
 * looks at hat.istekler for what was sent and at satirlar or yaziyor for what came of it. While
 * hat.beklet is set, answers wait until gelsin releases one by its index, which lets a test choose
 * the order of arrival; hat.kopuk makes requests fail. The last test needs no screen and checks
 * the arithmetic of the wrapping layout.
 */
#include "Kovenar/Sayfalar/Ictihat/IctihatEkrani.h"

#include "../Kaynak/KaynakEkraniTesti.h"
#include "Kovenar/Sayfalar/Ictihat/AkisDuzeni.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatModeli.h"
#include "Kovenar/Sayfalar/Kaynak/UzunMetin.h"

#include <QClipboard>
#include <QMimeData>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

const QString tahliye = u"kiracının temerrüdü nedeniyle tahliye"_s;

class IctihatEkraniTesti : public KaynakEkraniTesti
{
protected:
    void ara(const QString& sorgu) { doldurVeGonder(pencere.get(), u"İçtihat arama"_s, sorgu); }
    QList<SecilirSatir*> satirlar() const { return pencere->findChildren<SecilirSatir*>(); }

    // Taken from the preview's model store instead of being built here, so tests read and set the
    // same state that the screen works on.
    IctihatModeli& ictihat = onizleme.modeller.al<IctihatModeli>(hat.kaynak, saat);
};

} // namespace

TEST_F(IctihatEkraniTesti, SearchesWithFiltersThenPagesAndSorts)
{
    auto* ekran = ac<IctihatEkrani>();
    // Three clicks on Yargıtay leave it on (on, off, on) and one click turns the regional courts
    // on. Both must therefore be in the filter, and the request lists them as bam, yargitay
    // although Yargıtay was clicked first.
    for (const auto& merci : {u"Yargıtay"_s, u"Bölge adliye mahkemeleri"_s, u"Yargıtay"_s, u"Yargıtay"_s})
        tikla(ekran, merci);
    doldur(ekran, u"Daire / kurul"_s, u"3. Hukuk"_s);
    const auto onceki = hat.istekler.size();
    bas(tahliye);
    EXPECT_EQ(hat.istekler.size(), onceki) << "an example only fills the field";

    bas(u"Uygula"_s);
    EXPECT_EQ(sonGovde()[u"sorgu"], tahliye);
    EXPECT_EQ(sonGovde()[u"filtre"],
              JSONDegeri::oku(R"({"daire":"3. Hukuk","merciler":["bam","yargitay"]})"));
    // Looked up again instead of kept from before the search, because the filters have moved to
    // another place in the screen. What was typed must survive that move.
    EXPECT_EQ(parca<QLineEdit>(ekran, u"Daire / kurul"_s).text(), u"3. Hukuk") << "now in the column";
    EXPECT_EQ(satirlar().size(), 20);
    EXPECT_FALSE(dugme(u"Önceki"_s)->isEnabled());

    bas(u"Sonraki"_s);
    // 26 decisions at 20 a page make two pages, so the second is the last and has no next one.
    EXPECT_TRUE(yaziyor(u"Yaklaşık 26 karar · sayfa 2/2"_s));
    EXPECT_FALSE(dugme(u"Sonraki"_s)->isEnabled());
    // Key down takes the next sort order. The request must go back to page 1, since page 2 of the
    // old order says nothing about the new one.
    QTest::keyClick(&parca<Secici>(ekran, u"Sıralama"_s), Qt::Key_Down);
    dondur();
    EXPECT_EQ(sonGovde()[u"siralama"], u"yeni"_s);
    EXPECT_EQ(sonGovde()[u"sayfa"], 1);

    bas(u"Temizle"_s);
    EXPECT_FALSE(parca(ekran, u"Yargıtay"_s).isChecked());
    EXPECT_EQ(satirlar().size(), 20);
    // A query of blanks counts as empty and leads back to the entry view.
    ara(u"  "_s);
    EXPECT_TRUE(yaziyor(u"Ayrıntılı arama"_s));
}

TEST_F(IctihatEkraniTesti, TheKeyboardMovesThroughResultsAndThePageIsFoundAgain)
{
    ac<IctihatEkrani>();
    ara(tahliye);
    // auto makes a copy here, so the expected citations stay put while the keys below change the
    // model.
    const auto sonuclar = ictihat.durum().yanit.value().sonuclar;
    QTest::keyClick(satirlar().first(), Qt::Key_Down);
    dondur();
    EXPECT_EQ(ictihat.ayrinti.durum().baslik(), sonuclar[1].kunye);
    QTest::keyClick(satirlar()[1], Qt::Key_End);
    dondur();
    EXPECT_FALSE(satirlar().last()->visibleRegion().isEmpty());
    // The action belongs to its own row: it copies the citation of the third row while the last
    // one is selected.
    satirlar()[2]->actions().first()->trigger();
    EXPECT_EQ(pano(), sonuclar[2].kunye);

    // Opening the screen again must restore query, selection and open decision from the model,
    // which outlives the first screen.
    auto* ekran = ac<IctihatEkrani>();
    EXPECT_EQ(parca<QLineEdit>(ekran, u"İçtihat arama"_s).text(), tahliye);
    EXPECT_TRUE(satirlar().last()->secili());
    EXPECT_TRUE(yaziyor(u"Benzer kararlar"_s));
}

TEST_F(IctihatEkraniTesti, ALateAnswerNeverStandsUnderANewerQuestion)
{
    ac<IctihatEkrani>();
    ara(u"olmayan"_s);
    EXPECT_TRUE(yaziyor(u"Sonuç bulunamadı."_s));
    // From here answers are held. Index 0 is the tahliye search and index 1 the traffic one, so
    // releasing 0 first brings an answer to a question already replaced: the screen must go on
    // waiting.
    hat.beklet = true;
    ara(tahliye);
    ara(u"trafik kazası"_s);
    gelsin(0);
    EXPECT_TRUE(yaziyor(u"Aranıyor…"_s) && !yaziyor(u"Sonuç bulunamadı."_s));
    gelsin(1);
    EXPECT_EQ(satirlar().size(), 7);

    // Emptying the field gives up the search in flight. Released answers keep their index, so this
    // one is 2, and its arrival must not push the entry view away.
    ara(tahliye);
    ara({});
    gelsin(2);
    EXPECT_TRUE(ictihat.durum().girisGorunur());
}

TEST_F(IctihatEkraniTesti, ReversedDatesAndFailuresKeepTheResults)
{
    ac<IctihatEkrani>();
    // 37 characters and 600 blanks make 637, which the model cuts to 500. The trailing blanks
    // count, or the size would be 37.
    ara(tahliye + QString(600, u' '));
    EXPECT_EQ(ictihat.durum().sorgu.size(), 500);
    const auto onceki = hat.istekler.size();
    // Sets the range straight in the model, with the start one day after the end. Uygula must
    // refuse it before anything is sent.
    ictihat.ata(&IctihatDurumu::filtre, {{}, {}, u"2024-02-02"_s, u"2024-02-01"_s, {}, {}});
    bas(u"Uygula"_s);
    EXPECT_TRUE(yaziyor(u"Başlangıç tarihi bitiş tarihinden sonra olamaz."_s));
    EXPECT_EQ(hat.istekler.size(), onceki);

    hat.kopuk = true;
    bas(u"Temizle"_s);
    bas(u"Uygula"_s);
    EXPECT_TRUE(yaziyor(u"ulaşılamadı"_s));
    EXPECT_EQ(satirlar().size(), 20);
    // Paging fails as well, but the question is unchanged, so the rows need no note that they
    // belong to an earlier search.
    bas(u"Sonraki"_s);
    EXPECT_FALSE(yaziyor(u"önceki aramanıza"_s)) << "they still answer the question";

    // Now the question is new and its search fails. The old rows may stay only with that note, and
    // without a button that would page through them.
    ara(u"trafik kazası"_s);
    EXPECT_TRUE(yaziyor(u"önceki aramanıza"_s));
    EXPECT_FALSE(dugme(u"Sonraki"_s));
    hat.kopuk = false;
    bas(u"Uygula"_s);
    EXPECT_FALSE(yaziyor(u"ulaşılamadı"_s));
    EXPECT_FALSE(yaziyor(u"önceki aramanıza"_s));
}

TEST_F(IctihatEkraniTesti, ADateTypedByHalfIsNotSearchedAsTheDayBeforeIt)
{
    ac<IctihatEkrani>();
    ara(tahliye);
    ictihat.ata(&IctihatDurumu::filtre, {.tarihBas = u"2023-01-01"_s});
    const auto onceki = hat.istekler.size();
    // Types as a user would: empties the field, enters the keys, commits with Return and then
    // applies. The field is looked up on each call.
    const auto tarihleAra = [&](const QString& yazilan) {
        auto& alan = parca<QLineEdit>(pencere.get(), u"Tarihten"_s);
        alan.setText({});
        QTest::keyClicks(&alan, yazilan);
        QTest::keyClick(&alan, Qt::Key_Return);
        bas(u"Uygula"_s);
    };
    // A year alone is no date. It must block the search instead of letting the earlier 2023-01-01
    // go out unnoticed.
    tarihleAra(u"2020"_s);
    EXPECT_TRUE(yaziyor(u"Tarihleri kontrol edin."_s));
    EXPECT_FALSE(dugme(u"Sonraki"_s)) << "it would be refused out of her sight";
    EXPECT_EQ(hat.istekler.size(), onceki);
    tarihleAra(u"1.2.2020"_s);
    EXPECT_EQ(hat.istekler.size(), onceki + 1);
    // Leaves half a date in the field again. Temizle must drop that text too and sends nothing
    // itself, so the total rises by just one.
    tarihleAra(u"2021"_s);
    bas(u"Temizle"_s);
    bas(u"Uygula"_s);
    EXPECT_EQ(hat.istekler.size(), onceki + 2) << "the date has gone, and with it what was typed";
}

TEST_F(IctihatEkraniTesti, TheOpenedDecisionHasItsHitsMarked)
{
    auto* ekran = ac<IctihatEkrani>();
    EXPECT_EQ(pencere->focusWidget(), &parca<QLineEdit>(ekran, u"İçtihat arama"_s));
    ara(tahliye);
    satirlar().first()->click();
    dondur();
    auto& metin = parca<UzunMetin>(ekran);
    // Tells whether the first occurrence of a word has a background. The check for a null cursor
    // matters: a word that isn't in the text would otherwise pass as unmarked.
    const auto vurgulu = [&](const QString& kelime) {
        const QTextCursor yer = metin.document()->find(kelime);
        EXPECT_FALSE(yer.isNull());
        return yer.charFormat().hasProperty(QTextFormat::BackgroundBrush);
    };
    // The query says temerrüdü, yet the inflected form in the decision is marked too.
    EXPECT_TRUE(vurgulu(u"temerrüde"_s));
    EXPECT_FALSE(vurgulu(u"bilirkişi"_s));
    metin.selectAll();
    metin.copy();
    // Plain text alone may reach the clipboard, so the marking isn't pasted along with the words.
    EXPECT_EQ(QGuiApplication::clipboard()->mimeData()->formats(), QStringList{u"text/plain"_s});
}

TEST_F(IctihatEkraniTesti, CourtsAndHistoryAreAskedForUntilTheyHaveCome)
{
    hat.kopuk = true;
    ac<IctihatEkrani>();
    EXPECT_TRUE(yaziyor(u"ulaşılamadı"_s));
    hat.kopuk = false;
    bas(u"Yeniden dene"_s);
    EXPECT_TRUE(yaziyor(u"Yüksek mahkemeler"_s));
    EXPECT_TRUE(dugme(u"kira bedelinin uyarlanması"_s));
    ac<IctihatEkrani>();
    // Courts and history, asked for once in vain and once with success, make four requests.
    // Opening the screen again adds none.
    EXPECT_EQ(hat.istekler.size(), 4);
}

TEST(AkisDuzeni, WrapsOnlyWhatPassesTheWidth)
{
    // With a gap of 6 and the left edge at 5, the second item starts at 5 + 100 + 6 = 111 and ends
    // at 245, exactly the right edge, so it stays in the row. The 300 wide item passes the width
    // even alone and gets its own row at 30 + 6 = 36. The last one follows at 36 + 10 + 6 = 52,
    // which gives a height of 62.
    AkisDuzeni duzen(6);
    for (const QSize boyut : {QSize(100, 20), QSize(134, 30), QSize(300, 10), QSize(10, 10)})
        duzen.addItem(new QSpacerItem(boyut.width(), boyut.height()));
    duzen.setGeometry({5, 0, 240, 100});
    QList<QPoint> yerler;
    for (int i = 0; i < duzen.count(); ++i)
        yerler << duzen.itemAt(i)->geometry().topLeft();
    EXPECT_EQ(yerler, (QList<QPoint>{{5, 0}, {111, 0}, {5, 36}, {5, 52}}));
    EXPECT_EQ(duzen.heightForWidth(240), 62);
}
