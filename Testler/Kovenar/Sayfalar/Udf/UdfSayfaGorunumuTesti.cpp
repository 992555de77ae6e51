/*
 * Shows the real view for a UDF document and measures what comes out. goster() builds the view,
 * and the tests then read the sheet, body, text and scroll bars through kap. Measures taken from
 * the text document are halved before they are compared with the sheet.
 */
#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"

#include "Deneme/Dongu.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"
#include "Testler/Ciftler/UdfUretici.h"

#include <gtest/gtest.h>

#include <QAccessible>
#include <QScrollBar>
#include <QTest>
#include <QTextBlock>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::uyap;

namespace {

class UdfSayfaGorunumuTesti : public testing::Test
{
protected:
    void goster(const UdfBelge& belge, int en = 1000)
    {
        Tema::kur(GorunumTercihi::acik);
        // Assigning here destroys the previous view together with the kap inside it, so kap has to
        // be looked up again right after.
        gorunum = std::make_unique<UdfSayfaGorunumu>(belge);
        kap = gorunum->findChild<UdfSayfaKabi*>();
        gorunum->resize(en, 1000);
        gorunum->show();
        dondur();
    }

    std::unique_ptr<UdfSayfaGorunumu> gorunum;
    UdfSayfaKabi* kap = nullptr;
};

TEST_F(UdfSayfaGorunumuTesti, aShortTextStandsOnAWholeCentredSheet)
{
    goster({.bloklar = {udfParagraf(u"kısa"_s)}, .sayfa = {.solKenar = 70.87, .sagKenar = 70.87}});
    // (1000 - 595.28) / 2 is 202.36, and the sheet starts at 202. Two margins of 70.87 leave
    // 453.54 of its width for the lines.
    EXPECT_EQ(kap->kagit(), QRectF(202, 24, 595.28, 841.89));
    EXPECT_NEAR(kap->alan()->metin().textWidth() / 2, 453.54, 0.25);
    EXPECT_FALSE(kap->horizontalScrollBar()->isVisible());
    EXPECT_TRUE(kap->alan()->isReadOnly());
    EXPECT_EQ(QAccessible::queryAccessibleInterface(kap)->child(0)->text(QAccessible::Value), u"kısa"_s);

    goster({.bloklar = {udfParagraf(u"yatay"_s)}, .sayfa = {.yatay = true}}, 600);
    // 841.89 does not fit into 600, so the sheet keeps a left gap of 24 and is scrolled.
    EXPECT_EQ(kap->kagit(), QRectF(24, 24, 841.89, 595.28));
    EXPECT_TRUE(kap->horizontalScrollBar()->isVisible());
    EXPECT_EQ(kap->alan()->toPlainText(), u"yatay"_s);
}

TEST_F(UdfSayfaGorunumuTesti, aLongTextGrowsTheSheetAndAHeaderMovesTheBody)
{
    goster({.bloklar = QList<UdfBlok>(200, udfParagraf(u"satır"_s)), .ustBilgi = {udfParagraf(u"üst"_s)}});
    const double satir = kap->alan()->metin().size().height() / 200 / 2;
    dondur();
    EXPECT_NEAR(satir, 13.8, 0.5);
    // A gap of 24, the margin of 42.52, one header line and 12 more come before the body.
    EXPECT_NEAR(kap->govde().top(), 24 + 42.52 + satir + 12, 1);
    EXPECT_NEAR(kap->kagit().bottom(), kap->govde().top() + 200 * satir + 42.52, 1);

    QTest::keyClick(kap, Qt::Key_PageDown);
    EXPECT_EQ(kap->verticalScrollBar()->value(), 900);
}

TEST_F(UdfSayfaGorunumuTesti, linesBreakAlikeAtEveryMagnification)
{
    goster({.bloklar = {udfParagraf(u"Müvekkilin alacağı ödenmemiştir. "_s.repeated(40))}});
    const auto kirilmalar = [this] {
        // The text is one paragraph, so the first block's layout holds all the lines; grab()
        // renders them before they are read.
        gorunum->grab();
        const QTextLayout* duzen = kap->alan()->metin().begin().layout();
        QList<int> yerler;
        for (int i = 0; i < duzen->lineCount(); ++i)
            yerler.append(duzen->lineAt(i).textStart());
        return yerler;
    };
    const QList<int> ilk = kirilmalar();
    EXPECT_GT(ilk.size(), 10);
    // Requests beyond the range stop at its ends: 0.1 becomes 0.5 and 9.0 becomes 3.0.
    for (const auto& [istenen, olan] : {std::pair(0.1, 0.5), std::pair(9.0, 3.0)}) {
        kap->buyut(istenen);
        EXPECT_EQ(kap->buyutme(), olan);
        EXPECT_EQ(kirilmalar(), ilk);
    }
}

} // namespace
