/*
 * Checks the theme by measuring it: the placeholders in the style sheet must all resolve, and text
 * must keep its contrast on the surfaces it is drawn on, in both appearances. Tema is one shared
 * object, so the fixture puts it back to the light appearance before each of its tests. The last
 * test stands apart and only unwraps D-Bus values.
 */
#include "Kovenar/Kit/Denetim/DurumGostergeleri.h"
#include "Kovenar/Kit/Tema/SistemGorunumu.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <gtest/gtest.h>

#include <QDBusVariant>
#include <QImage>
#include <QSignalSpy>

#include <cmath>

using namespace kovenar;
using namespace kovenar::arayuz;

namespace {

// WCAG 2: 4.5 is the least for text.
double karsitlik(QColor a, QColor b)
{
    const auto parlaklik = [](QColor renk) {
        const auto kanal = [](double v) {
            // Undoes the sRGB curve, because the weighted sum below holds only for linear light.
            return v <= 0.04045 ? v / 12.92 : std::pow((v + 0.055) / 1.055, 2.4);
        };
        return 0.2126 * kanal(renk.redF()) + 0.7152 * kanal(renk.greenF()) + 0.0722 * kanal(renk.blueF());
    };
    const double x = parlaklik(a), y = parlaklik(b);
    // Putting the lighter colour on top makes the order of the arguments irrelevant. White on
    // black gives (1 + 0.05) / (0 + 0.05) = 21, and equal colours give 1.
    return (std::max(x, y) + 0.05) / (std::min(x, y) + 0.05);
}

class TemaTesti : public testing::Test
{
protected:
    void SetUp() override { Tema::kur(GorunumTercihi::acik); }
};

} // namespace

TEST_F(TemaTesti, styleSheetUsesOnlyColoursOfThePalette)
{
    for (const bool koyu : {false, true})
        EXPECT_FALSE(Tema::stilDoldur(Tema::stilSablonu(), koyu).contains(u'@'));
    EXPECT_EQ(Tema::stilDoldur(u"a { color: @markaRengi; }"_s, true), u"a { color: #ffd9bf8c; }");
    // A name the palette lacks throws instead of staying in the sheet unfilled.
    EXPECT_THROW(Tema::stilDoldur(u"a { color: @markaRenk; }"_s, false), std::invalid_argument);
}

TEST_F(TemaTesti, everyTextColourIsLegibleOnEverySurface)
{
    for (const auto tercih : {GorunumTercihi::acik, GorunumTercihi::koyu}) {
        Tema::tek().tercihAyarla(tercih);
        for (const Renk yazi : {metinRengi, ikincilMetinRengi, solukYazisi, markaRengi, hataRengi,
                                basariYazisi, uyariYazisi, altinYazisi}) {
            for (const Renk zemin : {kartRengi, zeminRengi}) {
                EXPECT_GE(karsitlik(Tema::renk(yazi), Tema::renk(zemin)), 4.5)
                    << Tema::palet()[size_t(yazi)].ad.data() << " on "
                    << Tema::palet()[size_t(zemin)].ad.data();
            }
        }
        // Pills carry words on a wash of their own tone.
        for (const Renk ton : {basariRengi, uyariRengi, hataRengi, markaRengi, altinRengi, ikincilMetinRengi})
            EXPECT_GE(karsitlik(Tema::renk(yaziTonu(ton)), Tema::karistir(ton, 0.12, kartRengi)), 4.5)
                << Tema::palet()[size_t(ton)].ad.data();
    }
}

TEST_F(TemaTesti, aShownWidgetFollowsTheAppearance)
{
    QSignalSpy degisim(&Tema::tek(), &Tema::tercihDegisti);
    HapEtiket hap(u"Etkin"_s, basariRengi);
    const QImage acik = hap.grab().toImage();
    Tema::tek().tercihAyarla(GorunumTercihi::koyu);
    // Built after the switch, this label has known the dark palette alone, so it is the reference
    // the older one must match.
    HapEtiket yeni(u"Etkin"_s, basariRengi);
    const QImage koyu = hap.grab().toImage();
    EXPECT_NE(koyu, acik);
    EXPECT_EQ(koyu, yeni.grab().toImage());
    EXPECT_EQ(degisim.size(), 1);
}

TEST(SistemGorunumuTesti, readsThePortalsDoublyWrappedValue)
{
    const auto sar = [](uint deger) {
        // Two variants lie around the number, and both must come off before it can be compared.
        return QVariant::fromValue(QDBusVariant(QVariant::fromValue(QDBusVariant(deger))));
    };
    EXPECT_TRUE(SistemGorunumu::koyuDegeri(sar(1)));
    EXPECT_FALSE(SistemGorunumu::koyuDegeri(sar(2)));
    EXPECT_FALSE(SistemGorunumu::koyuDegeri({}));
}
