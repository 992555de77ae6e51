/*
 * Takes the filing window from finding the case, through choosing a type and ticking the
 * statement, to the filing itself, and checks what a change on the way undoes. dogrula opens the
 * window and looks the case up; turSec and isaretle then bring it to where hazir is true, and
 * gonder files. The window gets the document from a callback that counts its calls, so gonderilen
 * tells how often a filing got as far as asking for the content. Between the steps the tests
 * delay, fail or alter the server's answers.
 */
#include "Kovenar/Sayfalar/Taslak/GonderimSorunu.h"
#include "Kovenar/Sayfalar/Taslak/UdfGonderPenceresi.h"

#include "Testler/Ciftler/EkranTesti.h"

#include <QClipboard>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::dondur;

namespace {

class UdfGonderPenceresiTesti : public deneme::EkranTesti
{
protected:
    void dogrula(const QString& metin = u"Esas No: 2025/123"_s)
    {
        sunucu.gecikmeMs = 0;
        const auto icerik = [this] {
            ++gonderilen;
            return QByteArray("<template/>");
        };
        ac<UdfGonderPenceresi>(
            nullptr, GonderilecekBelge{
                         u"Beyan"_s, metin, {u" Ankara 1. İş Mahkemesi"_s, u"2025/123"_s, {}, {}}, icerik});
        // The lookup needs the portal, so its button must be off while disconnected and usable
        // once the connection is back.
        uyapDurumu(BaglantiDurumu::kapali);
        EXPECT_FALSE(dugme(u"Dosyayı UYAP'ta doğrula"_s)->isEnabled());
        uyapDurumu(BaglantiDurumu::bagli);
        bas(u"Dosyayı UYAP'ta doğrula"_s);
    }
    void uyapDurumu(BaglantiDurumu durum)
    {
        auto bilesenler = *model.bilesenler;
        bilesenler[Bilesen::uyapAvukat].durum = durum;
        model.bilesenler.ata(bilesenler);
        dondur();
    }
    void turSec(int sira)
    {
        auto* turler = pencere->findChild<QComboBox*>();
        turler->setCurrentIndex(sira);
        // Qt emits activated for a user's choice and not for setCurrentIndex, so it has to be
        // emitted here for the window to react.
        Q_EMIT turler->activated(sira);
        dondur();
    }
    QCheckBox* kutucuk(const QString& bas) const
    {
        for (auto* aday : pencere->findChildren<QCheckBox*>()) {
            if (aday->accessibleName().startsWith(bas))
                return aday;
        }
        // Null is a valid answer, as some tests check that a box isn't there.
        return nullptr;
    }
    void isaretle(const QString& bas)
    {
        ASSERT_TRUE(kutucuk(bas));
        kutucuk(bas)->click();
        dondur();
    }
    void tus(Qt::Key tus)
    {
        QTest::keyClick(pencere.get(), tus);
        dondur();
    }
    void gonder() { bas(u"UYAP'a gönder"_s); }
    bool hazir() const { return dugme(u"UYAP'a gönder"_s)->isEnabled(); }

    ornekler::OnizlemeTaslaklari& sunucu = onizleme.panelServisleri.taslaklar;
    const QString beyan = u"Mahkemeyi"_s, yineDe = u"Son 24 saatte"_s;
    int gonderilen = 0;
};

} // namespace

TEST_F(UdfGonderPenceresiTesti, filesOnlyWhatWasVerifiedChosenAndConfirmed)
{
    sunucu.dosyalarKapali = true;
    // The text names 2025/1234, which begins with the case number 2025/123. It must not count as
    // naming that case, so the warning has to appear.
    dogrula(u"Esas No: 2025/1234"_s);
    EXPECT_TRUE(yazilar().contains(u"2025/123 · Hukuk · KAPALI dosya"_s));
    EXPECT_TRUE(yazilar().contains(u"esas numarası (2025/123) geçmiyor"_s));
    EXPECT_EQ(pencere->focusWidget()->accessibleName(), u"Evrak türü") << "the next step";
    EXPECT_LE(pencere->layout()->totalMinimumSize().width(), pencere->width()) << "a type has a long name";
    isaretle(beyan);
    EXPECT_FALSE(hazir());
    turSec(3);
    EXPECT_TRUE(yazilar().contains(u"harçlı evrak göndermez"_s));
    EXPECT_FALSE(hazir());
    turSec(1);
    EXPECT_TRUE(hazir());
    // A new lookup drops the chosen type but keeps the tick, as long as it finds the same case.
    bas(u"Dosyayı UYAP'ta doğrula"_s);
    EXPECT_FALSE(hazir());
    turSec(1);
    EXPECT_TRUE(hazir()) << "the statement is about the same case";
    // The case now comes back open instead of closed. That counts as a different one, so the tick
    // is lost and choosing a type isn't enough.
    sunucu.dosyalarKapali = false;
    bas(u"Dosyayı UYAP'ta doğrula"_s);
    turSec(1);
    EXPECT_FALSE(hazir()) << "the portal now shows another one";

    // Typing 4 makes the number 2025/1234. The edit discards the case that was found along with
    // its box, and Return looks up the new number, which the text does name.
    QTest::keyClicks(pencere->findChildren<QLineEdit*>().last(), u"4"_s);
    dondur();
    EXPECT_FALSE(hazir() || kutucuk(beyan));
    tus(Qt::Key_Return);
    EXPECT_FALSE(yazilar().contains(u"geçmiyor"_s));
    turSec(2);
    EXPECT_FALSE(hazir());
    isaretle(beyan);
    kutucuk(beyan)->setFocus();
    QTest::keyClick(kutucuk(beyan), Qt::Key_Tab);
    EXPECT_EQ(pencere->focusWidget(), dugme(u"Vazgeç"_s)) << "the sentence holds no link";

    // Keeps the filing in flight, so that Return, Escape and close can be tried while it runs; the
    // window must stay open through them.
    sunucu.gecikmeMs = 5;
    tus(Qt::Key_Return);
    EXPECT_TRUE(hazir()) << "Return files nothing";
    gonder();
    for (const auto basilan : {Qt::Key_Return, Qt::Key_Escape})
        tus(basilan);
    pencere->close();
    EXPECT_TRUE(pencere->isVisible());
    EXPECT_TRUE(yazilar().contains(u"Dosya UYAP'ta doğrulanıyor…"_s));
    // Later steps answer without delay, but the request already sent still needs its 5 ms.
    sunucu.gecikmeMs = 0;
    saat.ilerlet(5);
    dondur();
    EXPECT_EQ(gonderilen, 1);
    EXPECT_TRUE(yazilar().contains(u"Ankara 1. İş Mahkemesi · 2025/1234 · Beyan Dilekçesi"_s));
    EXPECT_EQ(pencere->focusWidget(), dugme(u"Kapat"_s));
    bas(u"Kopyala"_s);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), sunucu.isEmriNo);
    dugme(u"Kapat"_s)->setFocus();
    QTest::keyClick(dugme(u"Kapat"_s), Qt::Key_Return);
    EXPECT_FALSE(pencere->isVisible());
}

TEST_F(UdfGonderPenceresiTesti, saysThatTheAttachmentsOfThePetitionStayBehind)
{
    // "EKLER:" and " Ek :" at the start of a line announce attachments; "ek" within a sentence, or
    // "Ekonomik" at the start of a line, doesn't.
    for (const auto& [metin, eki] : {std::pair(u"2025/123\nEKLER: 1. Vekâletname"_s, true),
                                     {u"2025/123\n Ek : Vekâletname"_s, true},
                                     {u"2025/123 sayılı dosyaya ek beyanımızdır.\nEkonomik kriz"_s, false}}) {
        dogrula(metin);
        EXPECT_EQ(yazilar().contains(u"Buradan yalnız bu belge gönderilir"_s), eki) << metin.toStdString();
    }
}

TEST_F(UdfGonderPenceresiTesti, asksAgainAfterAFilingThatMayHaveArrived)
{
    dogrula();
    turSec(1);
    isaretle(beyan);
    sunucu.hata = std::make_exception_ptr(KovenarHatasi(u"BELIRSIZ"_s, u"Yanıt gelmedi."_s, 500));
    gonder();
    EXPECT_TRUE(yazilar().contains(u"yeniden göndermeyin"_s));
    EXPECT_FALSE(yazilar().contains(u"gönderilmedi"_s));
    // The uncertain filing took the tick away, so this press does nothing. With the statement
    // ticked again the next press is still held back by the unticked 24-hour box, and the count
    // stays at 1.
    gonder();
    isaretle(beyan);
    gonder();
    EXPECT_EQ(gonderilen, 1);

    isaretle(yineDe);
    // This failure has a known outcome, so the message may say that nothing was sent. The count
    // still rises to 2, as the content was asked for before the failure.
    sunucu.hata = std::make_exception_ptr(KovenarHatasi(u"PIN_IPTAL"_s, u"PIN girilmedi."_s, 400));
    gonder();
    EXPECT_EQ(gonderilen, 2);
    EXPECT_TRUE(yazilar().contains(u"PIN girilmedi. Hiçbir şey gönderilmedi."_s));
}

TEST_F(UdfGonderPenceresiTesti, asksForTheCaseOrTheWarningAgainWhenTheFilingFoundAnother)
{
    using Kod = GonderimHatasi::Kod;
    for (const Kod kod : {Kod::baskaDosya, Kod::mukerrer, Kod::imza}) {
        SCOPED_TRACE(int(kod));
        // The rounds share one server, so the error and the recorded filings of the round before
        // are cleared first.
        sunucu.hata = nullptr;
        sunucu.yerelGonderimler.clear();
        dogrula();
        turSec(1);
        isaretle(beyan);
        sunucu.hata = std::make_exception_ptr(GonderimHatasi(kod, u"Olmadı."_s));
        gonder();
        EXPECT_TRUE(yazilar().contains(u"Olmadı."_s));
        // After imza she can try again at once. mukerrer keeps the list of types but needs a
        // further answer, and baskaDosya removes the list too, as the case has to be found again.
        EXPECT_EQ(hazir(), kod == Kod::imza);
        EXPECT_EQ(pencere->findChild<QComboBox*>() == nullptr, kod == Kod::baskaDosya);
    }
}

TEST_F(UdfGonderPenceresiTesti, aCaseThatWasNotFoundCanBeCorrectedAtOnce)
{
    sunucu.hata = std::make_exception_ptr(GonderimHatasi(GonderimHatasi::Kod::dosyaYok, u"Bulunamadı."_s));
    dogrula();
    EXPECT_TRUE(yazilar().contains(u"Bulunamadı."_s));
    ASSERT_TRUE(pencere->focusWidget());
    EXPECT_EQ(pencere->focusWidget()->accessibleName(), u"Mahkeme"_s);
}

TEST_F(UdfGonderPenceresiTesti, oneOfSeveralCasesWithTheCourtAndNumberIsChosen)
{
    // The two cases differ only in their id and in the prefix of the court's name, so the list has
    // to show enough to tell them apart.
    DogrulanmisDosya yasayan{u"1"_s, {}, u"Ankara 1. İş Mahkemesi"_s, u"2025/123"_s}, kapatilan = yasayan;
    yasayan.dosyaTur = kapatilan.dosyaTur = u"Değişik İş Dosyası (Delil Tespiti)"_s;
    kapatilan.dosyaId = u"2"_s;
    kapatilan.birimAdi.prepend(u"(Kapatılan) "_s);
    sunucu.hata = std::make_exception_ptr(
        CokluDosyaHatasi({GonderimHatasi::Kod::cokluEslesme, u"Çok."_s}, {kapatilan, yasayan}));
    dogrula();
    EXPECT_TRUE(yazilar().contains(u"Evrakın gideceği dosyayı seçin."_s) && !yazilar().contains(u"Çok."_s));
    auto* dosyalar = pencere->findChild<QComboBox*>();
    ASSERT_TRUE(dosyalar);
    EXPECT_EQ(pencere->focusWidget(), dosyalar);
    // The error names the closed court's case first and this one second, yet it is item 2, so item
    // 0 is not a case.
    EXPECT_EQ(dosyalar->itemText(2), yasayan.tanim());
    EXPECT_LE(pencere->layout()->totalMinimumSize().width(), pencere->width());
    sunucu.hata = nullptr;
    // turSec takes the first combo box it finds, which here lists cases and not types. The choice
    // starts a lookup with the id of that case.
    turSec(2);
    EXPECT_EQ(sunucu.aranan.dosyaId, yasayan.dosyaId);
    EXPECT_EQ(pencere->focusWidget()->accessibleName(), u"Evrak türü");
}

TEST_F(UdfGonderPenceresiTesti, namesTheOwnerOfTheStationsCardAndLeadsToTheConnection)
{
    sunucu.imzalayan = u"Av. Ayşe Misal"_s;
    dogrula();
    EXPECT_TRUE(yazilar().contains(u"Av. Ayşe Misal adına imzalanır."_s));
    EXPECT_TRUE(kutucuk(beyan)->accessibleName().contains(u"Av. Ayşe Misal adına"_s));
    EXPECT_FALSE(dugme(u"UYAP sayfası"_s));
    uyapDurumu(BaglantiDurumu::kapali);
    bas(u"UYAP sayfası"_s);
    EXPECT_EQ(*model.secilenSayfa, Sayfa::uyap);
}

TEST_F(UdfGonderPenceresiTesti, waitsForTheLatestDuplicateCheckAndRepeatsItBeforeFiling)
{
    dogrula();
    isaretle(beyan);
    YerelGonderimKaydi onceki;
    onceki.dosyaNo = u"2025/123"_s;
    onceki.turKodu = u"T1"_s;
    sunucu.yerelGonderimler = {onceki};
    // The check for item 2 takes 100 ms, while the one for item 1 starts later and answers at
    // once. After 10 ms the later answer, which finds the T1 record, must be the one that counts.
    sunucu.gecikmeMs = 100;
    turSec(2);
    EXPECT_FALSE(hazir());
    sunucu.gecikmeMs = 0;
    turSec(1);
    saat.ilerlet(10);
    dondur();
    EXPECT_TRUE(kutucuk(yineDe) && !hazir());

    turSec(2);
    ASSERT_TRUE(hazir());
    // The record changes after the check for this type came back clear. Filing repeats the check,
    // finds the duplicate and stops before it asks for the content, so the count stays at 0.
    sunucu.yerelGonderimler[0].turKodu = u"T2"_s;
    gonder();
    EXPECT_EQ(gonderilen, 0);
    EXPECT_TRUE(kutucuk(yineDe));
}

TEST(GonderimSorunu, AnUncertainFilingSaysWhatToDo)
{
    // The server's own sentence stays in front, and the advice not to file again is added after
    // it.
    EXPECT_EQ(GonderimSorunu::hatadan(KovenarHatasi(u"BELIRSIZ"_s, u"Sonuç belirsiz."_s, 409)).ileti,
              u"Sonuç belirsiz. Evrakın gidip gitmediğini UYAP'ta (İşlemlerim) kontrol edin; yeniden "
              u"göndermeyin."_s);
}
