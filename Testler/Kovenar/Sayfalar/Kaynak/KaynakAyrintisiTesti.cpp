/*
 * Checks the pane that shows the text of one source, without a search screen around it. kararAc
 * asks the ayrinti model for a decision; once its text has come, a second request fetches similar
 * decisions. Tests hold and release these answers to see that late or failed ones do no harm. The
 * last two tests try the long text view and the search for marked words by themselves.
 */
#include "KaynakEkraniTesti.h"

#include "Kovenar/Sayfalar/Kaynak/KaynakAyrintiBolmesi.h"
#include "Kovenar/Sayfalar/Kaynak/MetinDugmesi.h"
#include "Kovenar/Sayfalar/Kaynak/UzunMetin.h"

#include <QScrollBar>
#include <QTextBlock>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class KaynakAyrintisiTesti : public KaynakEkraniTesti
{
protected:
    void SetUp() override
    {
        KaynakEkraniTesti::SetUp();
        // The pane itself becomes the window, so the inherited helpers that press buttons and read
        // texts look inside it.
        pencere = std::make_unique<KaynakAyrintiBolmesi>(ayrinti);
        pencere->resize(500, 700);
        pencere->show();
    }
    void kararAc(const QString& id)
    {
        ayrinti.ac({KaynakRef::Tur::karar, id});
        dondur();
    }

    KaynakAyrintiModeli ayrinti{hat.kaynak, saat};
};

} // namespace

TEST_F(KaynakAyrintisiTesti, OnlyTheLatestSourceIsShown)
{
    hat.beklet = true;
    kararAc(u"k1"_s);
    kararAc(u"yok"_s);
    kararAc(u"k2"_s);
    // The first two answers, a text and a failure, belong to sources no longer wanted. Neither may
    // replace the loading title.
    gelsin(0);
    gelsin(1);
    EXPECT_EQ(ayrinti.durum().baslik(), u"Yükleniyor…");
    gelsin(2);
    EXPECT_EQ(ayrinti.durum().karar.value().id, u"k2");

    tikla(pencere.get(), u"Kapat"_s);
    // Index 3 is the follow-up request for decisions similar to k2. Arriving after the pane was
    // closed, it must not fill it again.
    gelsin(3);
    EXPECT_EQ(ayrinti.durum(), KaynakAyrintisi());
    EXPECT_TRUE(yaziyor(u"Metin burada açılır"_s));
}

TEST_F(KaynakAyrintisiTesti, AFailedSourceSaysSoAndFailedSimilarOnesDoNot)
{
    kararAc(u"yok"_s);
    EXPECT_TRUE(yaziyor(u"Kaynak bulunamadı."_s));
    EXPECT_FALSE(dugme(u"Metni kopyala"_s));

    hat.beklet = true;
    kararAc(u"k1"_s);
    // Cut after the decision was asked for but before its follow-up: answer 0 still brings the
    // text, and answer 1 fails. That failure is kept quiet and the section left out.
    hat.kopuk = true;
    gelsin(0);
    gelsin(1);
    EXPECT_FALSE(ayrinti.durum().hata);
    EXPECT_FALSE(yaziyor(u"Benzer kararlar"_s));
    bas(u"Künyeyi kopyala"_s);
    EXPECT_EQ(pano(), ayrinti.durum().karar.value().kunye);
    EXPECT_TRUE(dugme(u"Kopyalandı"_s));
    // The button's confirmation lasts for a while, then its own label returns.
    saat.ilerlet(1200);
    dondur();
    EXPECT_TRUE(dugme(u"Künyeyi kopyala"_s));
}

TEST_F(KaynakAyrintisiTesti, ALongDecisionIsWholeAndEndsWithItsSimilarOnes)
{
    kararAc(IctihatBolumu::uzunKarar);
    auto& metin = parca<UzunMetin>(pencere.get());
    // The text is laid out in pieces, so the test waits up to a minute for the last one. Adding
    // them must not move the reader from the top.
    ASSERT_TRUE(dondur([&] { return metin.hepsiDizildi(); }, 60'000));
    dondur();
    EXPECT_EQ(metin.verticalScrollBar()->value(), 0);
    EXPECT_TRUE(metin.toPlainText().trimmed() == ayrinti.durum().karar->metin);

    metin.verticalScrollBar()->setValue(metin.verticalScrollBar()->maximum());
    auto& benzer = parca<MetinDugmesi>(&metin);
    // From the start of the last block, one character back is the end of the block before it. The
    // similar decisions must start below that line and still be in view.
    QTextCursor son(metin.document()->lastBlock());
    son.movePosition(QTextCursor::PreviousCharacter);
    const int yer = benzer.mapTo(metin.viewport(), QPoint()).y();
    EXPECT_GT(yer, metin.cursorRect(son).bottom());
    EXPECT_LT(yer, metin.viewport()->height());

    // Kept before the click, since opening another source may take the button away.
    const QString kunye = benzer.text();
    tikla(&metin, kunye);
    EXPECT_EQ(ayrinti.durum().baslik(), kunye);
}

TEST_F(KaynakAyrintisiTesti, TextWithoutParagraphsOrWithMarkupLosesNothing)
{
    // The tags must appear as typed. The 7000 emoji take two UTF-16 units each and offer no blank
    // to break at, so a cut at any odd place would split a pair and lose a character.
    const QString yazi =
        u"<b>Kalın</b> değil. "_s + u"😀"_s.repeated(7000) + u" uzun bir cümle."_s.repeated(1000);
    UzunMetin metin(yazi);
    ASSERT_TRUE(dondur([&] { return metin.hepsiDizildi(); }, 60'000));
    // The view must have divided the text, and removing the line breaks it added must give back
    // the input exactly.
    EXPECT_GT(metin.document()->blockCount(), 1);
    EXPECT_TRUE(metin.toPlainText().remove(u'\n') == yazi);
}

TEST(Isabetler, FindsMarkedWordsInAnyCaseAndWithEndings)
{
    Isabetler isabetler;
    // Just the words between the marks count, so bedeli is not found. İHTARIN matches by its
    // ending and Kira by ignoring case, while kiraz is another word and ıhtar begins with another
    // letter. After a hyphen a word starts anew, so ön-ihtar gives ihtar.
    isabetler.ekle(u"…<m>İhtar ve kira</m> bedeli…"_s);
    const QString metin = u"İHTARIN kiraz ve Kira bedeli; ıhtar, ön-ihtar."_s;
    QStringList bulunan;
    for (const auto& [bas, uzunluk] : isabetler.bul(metin))
        bulunan << metin.sliced(bas, uzunluk);
    EXPECT_EQ(bulunan.join(u' '), u"İHTARIN Kira ihtar");
}
