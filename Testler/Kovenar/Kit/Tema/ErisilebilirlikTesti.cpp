#include "Kovenar/Kit/Tema/Erisilebilirlik.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/ErisimOlaylari.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <gtest/gtest.h>

#include <QAccessible>
#include <QDialog>
#include <QTest>

using namespace kovenar;
using namespace kovenar::arayuz;

namespace {

QStringList haberler, alanOlaylari;

void kaydet(QAccessibleEvent* olay)
{
    const auto tur = olay->type();
    const auto* erisim = tur == QAccessible::ObjectShow ? olay->accessibleInterface() : nullptr;
    if (erisim && erisim->role() == QAccessible::Notification)
        haberler << erisim->text(QAccessible::Name);
    if (tur == QAccessible::Focus)
        alanOlaylari << u"odak"_s;
    if (tur == QAccessible::TextCaretMoved)
        alanOlaylari << u"imleç"_s;
    if (tur == QAccessible::NameChanged)
        alanOlaylari << u"ad"_s;
    if (tur == QAccessible::TextInserted)
        alanOlaylari << static_cast<QAccessibleTextInsertEvent*>(olay)->textInserted();
    if (tur == QAccessible::TextRemoved)
        alanOlaylari << static_cast<QAccessibleTextRemoveEvent*>(olay)->textRemoved();
}

// What a screen reader is told. Without a desktop Qt sends no events by itself: the tests do.
class ErisilebilirlikTesti : public testing::Test
{
protected:
    void SetUp() override
    {
        Tema::kur(GorunumTercihi::acik);
        duzelten_ = QAccessible::installUpdateHandler(kaydet);
        erisimOlaylariniDuzelt();
        haberler.clear();
        alanOlaylari.clear();
    }
    void TearDown() override
    {
        pencere_.reset();
        QAccessible::installUpdateHandler(nullptr);
        erisimOlaylariniDuzelt();
    }
    void goster(QLayout* duzen)
    {
        pencere_.reset(kutu(duzen));
        pencere_->resize(400, 300);
        pencere_->show();
        pencere_->activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(pencere_.get()));
    }
    template <class Olay, class... Arg>
    void yolla(Arg&&... arg)
    {
        Olay olay(std::forward<Arg>(arg)...);
        duzelten_(&olay);
    }

    QAccessible::UpdateHandler duzelten_ = nullptr;
    std::unique_ptr<QWidget> pencere_;
};

} // namespace

TEST_F(ErisilebilirlikTesti, HeadingsAreHeadingsAndNewsIsSaidOnce)
{
    auto* basligi = baslik(u"Belgeler"_s);
    auto* satir = satirHatasi({});
    goster(dikey(8, {basligi, notKutusu(NotKutusu::Tur::tamam, u"Gönderildi"_s),
                     notKutusu(NotKutusu::Tur::bilgi, u"Bilgi"_s),
                     yonergeKutusu(YonergeKutusu::Ton::uyari, u"Açılırsa"_s, u"süre başlar"_s), satir}));
    satir->ayarla(u"PIN hatalı"_s);
    satir->ayarla(u"Kart yok"_s);
    EXPECT_EQ(QAccessible::queryAccessibleInterface(basligi)->role(), QAccessible::Heading);
    EXPECT_EQ(haberler,
              (QStringList{u"Gönderildi"_s, u"Açılırsa\nsüre başlar"_s, u"PIN hatalı"_s, u"Kart yok"_s}));
}

TEST_F(ErisilebilirlikTesti, ARegionShownAnewTellsOnlyWhatIsNew)
{
    auto* bolge = new Bolge;
    goster(dikey(0, {bolge}));
    for (const QString& yazi : {u"Dosya kapalı"_s, u"Dosya kapalı"_s, u"Tür harçlı"_s})
        bolge->goster(dikey(0, {notKutusu(NotKutusu::Tur::uyari, yazi)}));
    EXPECT_EQ(haberler, (QStringList{u"Dosya kapalı"_s, u"Tür harçlı"_s}));
}

TEST_F(ErisilebilirlikTesti, AnOpeningDialogIsReadAsAWhole)
{
    auto* bolge = new Bolge;
    goster(dikey(0, {metin(u"Sayfa"_s)}));
    bolge->goster(dikey(0, {notKutusu(NotKutusu::Tur::uyari, u"Süre işler"_s)}));
    QDialog soru(pencere_.get());
    soru.setLayout(dikey(0, {bolge}));
    soru.open();
    ASSERT_TRUE(QTest::qWaitFor([&] { return soru.isActiveWindow(); }));
    EXPECT_EQ(haberler, QStringList());
    bolge->goster(dikey(0, {notKutusu(NotKutusu::Tur::hata, u"Olmadı"_s)}));
    EXPECT_EQ(haberler, QStringList{u"Olmadı"_s});
}

TEST_F(ErisilebilirlikTesti, APasswordIsNotSaidAloud)
{
    auto* pin = parolaAlani(u"PIN"_s);
    auto* ad = metinAlani(u"Ad"_s);
    goster(dikey(8, {pin, ad}));
    for (QLineEdit* alan : {pin, ad}) {
        yolla<QAccessibleTextInsertEvent>(alan, 0, u"47"_s);
        yolla<QAccessibleTextRemoveEvent>(alan, 1, u"7"_s);
    }
    EXPECT_EQ(alanOlaylari, (QStringList{u"••"_s, u"•"_s, u"47"_s, u"7"_s}));
}

TEST_F(ErisilebilirlikTesti, ANewFieldTellsOfItsFocusBeforeItsCursor)
{
    auto* alan = metinAlani(u"Ad"_s);
    goster(dikey(8, {alan}));
    alan->setFocus();
    yolla<QAccessibleTextCursorEvent>(alan, 0);
    yolla<QAccessibleEvent>(alan, QAccessible::Focus);
    yolla<QAccessibleTextCursorEvent>(alan, 1);
    EXPECT_EQ(alanOlaylari, (QStringList{u"odak"_s, u"imleç"_s}));
}

TEST_F(ErisilebilirlikTesti, OnlyANewNameIsAnEvent)
{
    auto* kaydetDugmesi = dugme(u"Kaydet"_s, {});
    goster(dikey(8, {kaydetDugmesi}));
    for (const QString& ad : {u"Kaydet: dilekçe"_s, u"Kaydet: dilekçe"_s, u"Kaydet: ek"_s}) {
        kaydetDugmesi->setAccessibleName(ad);
        yolla<QAccessibleEvent>(kaydetDugmesi, QAccessible::NameChanged);
    }
    EXPECT_EQ(alanOlaylari.count(u"ad"_s), 2);
}
