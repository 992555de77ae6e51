/*
 * Drives the page of drafts through its texts, buttons and fields, against a preview server and a
 * clock that the tests advance. A test usually prepares the server's ledger, opens the page with
 * the portal shown as connected, acts as the lawyer would, and then compares the screen with the
 * draft stored in the ledger. Changes made straight in the ledger reach an open page with a
 * 30-second step of the clock. To catch a request in flight, a test sets the server's delay before
 * the act that starts it and then moves the clock by that delay. The last tests cover the watcher,
 * which opens new drafts without the page, and the text for a file size.
 */
#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Sayfalar/Belge/EvrakOnizlemesi.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"
#include "Kovenar/Sayfalar/Taslak/OnayKutusuEkrani.h"
#include "Kovenar/Sayfalar/Taslak/TaslakIzleyici.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"
#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"
#include "Testler/Ciftler/EkranTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::dondur;

namespace {

class OnayKutusuTesti : public deneme::EkranTesti
{
protected:
    OnayKutusuTesti() { sunucu.gecikmeMs = 0; }

    void kutuyuAc()
    {
        ac<OnayKutusuEkrani>(acici);
        // The page is already open when the connection turns to connected, so it has to follow
        // that change too.
        auto bilesenler = *model.bilesenler;
        bilesenler[Bilesen::uyapAvukat].durum = BaglantiDurumu::bagli;
        model.bilesenler.ata(bilesenler);
        dondur();
    }
    template <class P = QAbstractButton>
    P* bul(const QString& ad) const
    {
        for (P* aday : pencere->findChildren<P*>()) {
            // A prefix is enough, so that "Bekleyen 3" or "Yeni, " finds a longer name. If several
            // visible widgets match, the first in the order of findChildren is taken.
            if (aday->isVisible() && (aday->accessibleName().startsWith(ad) || aday->text().startsWith(ad)))
                return aday;
        }
        // Throwing ends the test with a failure at once, so callers can use the result without a
        // null check.
        throw std::runtime_error("Not on the screen: " + ad.toStdString());
    }
    void tikla(const QString& ad)
    {
        bul(ad)->click();
        dondur();
    }
    void yaz(const QString& alan, const QString& metin)
    {
        bul<QLineEdit>(alan)->setText(metin);
        dondur();
    }
    void ilerlet(qint64 ms)
    {
        saat.ilerlet(ms);
        dondur();
    }
    void gonder()
    {
        // The first press only brings up the question; the second, on the question's own button,
        // files.
        bas(u"UYAP'a gönder"_s);
        bas(u"Gönder"_s);
    }
    bool yaziyor(const QString& metin) const { return yazilar().contains(metin); }
    Taslak taslak(const QString& id) const { return sunucu.defter.ayrinti(id).taslak; }

    ornekler::OnizlemeTaslaklari& sunucu = onizleme.panelServisleri.taslaklar;
    QList<Taslak> acilanlar;
    TaslakBildirimi editor;
    // Takes the place of the editor: it records the draft it was given and keeps the callback, so
    // that a test can report a save later by calling editor.
    const TaslakAcici acici = [this](const Taslak& t, TaslakBildirimi bildir) {
        acilanlar << t;
        editor = std::move(bildir);
    };
    const QString beyan = u"Bu evrakı okudum"_s, sifre = u"Kovenar şifreniz"_s;
};

} // namespace

TEST_F(OnayKutusuTesti, listsSearchesAndKeepsItsDraftsWhenTheServerIsAway)
{
    kutuyuAc();
    EXPECT_TRUE(bul(u"Bekleyen 3"_s)->isChecked());
    EXPECT_TRUE(yaziyor(u"birebir aynı"_s) && yaziyor(u"Sozlesme.pdf"_s));
    EXPECT_FALSE(yaziyor(u"UYAP'a gönder\n"_s));
    yaz(u"Taslaklarda ara"_s, u" I\u0307ZMİR"_s);
    EXPECT_TRUE(dugme(u"UYAP'a gönder"_s) && !yaziyor(u"Cevap dilekçesi"_s));
    yaz(u"Taslaklarda ara"_s, u"IZMIR"_s);
    EXPECT_TRUE(yaziyor(u"Aramaya uyan taslak yok"_s) && yaziyor(u"Taslak seçilmedi"_s));
    yaz(u"Taslaklarda ara"_s, {});
    tikla(u"Gönderilen 1"_s);
    EXPECT_TRUE(yaziyor(u"Okunamadı — UYAP İşlemlerim'den bakın"_s));

    // The refresh after 30 seconds meets the failure. The drafts already loaded must stay on the
    // screen beside the message, which goes away with the next refresh that succeeds.
    sunucu.hata = std::make_exception_ptr(KovenarHatasi(u"AG"_s, {}, 503));
    ilerlet(30'000);
    EXPECT_TRUE(yaziyor(u"sunucusuna ulaşılamadı"_s) && yaziyor(u"Süre tutum"_s));
    sunucu.hata = nullptr;
    ilerlet(30'000);
    EXPECT_FALSE(yaziyor(u"ulaşılamadı"_s));
}

TEST_F(OnayKutusuTesti, leadsToTheDraftsThatTheServerDoesntList)
{
    // These 50 come on top of the 5 drafts that the ledger starts with, which gives the total of
    // 55 and passes the 50 that are shown.
    for (int i = 0; i < 50; ++i)
        sunucu.defter.ekle({});
    kutuyuAc();
    EXPECT_TRUE(yaziyor(u"En yeni 50 taslak gösteriliyor (toplam 55)."_s));
    EXPECT_TRUE(dugme(u"Ötekileri web panelinde aç"_s));
}

TEST_F(OnayKutusuTesti, approvesOnlyTheContentAndTheDeclarationThatWereRead)
{
    kutuyuAc();
    // A password without the tick leaves the button disabled, whatever the password is.
    yaz(sifre, u"yanlış"_s);
    EXPECT_FALSE(dugme(u"Onayla"_s)->isEnabled());
    tikla(beyan);
    bas(u"Onayla"_s);
    // A wrong password costs only the password: the tick stays, the field is emptied and gets the
    // focus for another try.
    EXPECT_TRUE(yaziyor(u"Şifre hatalı."_s) && bul(beyan)->isChecked());
    EXPECT_EQ(pencere->focusWidget(), bul<QLineEdit>(sifre));
    EXPECT_EQ(bul<QLineEdit>(sifre)->text(), QString());

    // The ledger changes while the page still shows the old text, and the clock isn't moved, so
    // the page learns of it only from the answer to the approval.
    sunucu.defter.duzenle(u"t1"_s, u"Başka"_s, {}, u"Başka metin"_s, *taslak(u"t1"_s).icerikSha256);
    yaz(sifre, sunucu.sifre);
    bas(u"Onayla"_s);
    EXPECT_TRUE(yaziyor(u"siz incelerken değişmiş"_s) && !bul(beyan)->isChecked());

    // The editor gets the whole draft, and what it saves takes the tick away.
    tikla(beyan);
    bas(u"Belge düzenleyicide aç"_s);
    ASSERT_EQ(acilanlar.value(0).metin, u"Başka metin"_s);
    Taslak yeni = sunucu.defter.duzenle(u"t1"_s, u"Yeni"_s, {}, hizmet::UdfBelgeYazici::icerikXml(u"Yeni"_s),
                                        *acilanlar[0].icerikSha256);
    editor(yeni);
    dondur();
    EXPECT_TRUE(pencere->findChild<UdfSayfaGorunumu*>() && !bul(beyan)->isChecked());
    EXPECT_TRUE(bul(u"Yeni, "_s));

    // The added space changes the text but not icerikSha256, so the two no longer agree and the
    // page must refuse the approval even with tick and password given.
    yeni.metin += u' ';
    editor(yeni);
    tikla(beyan);
    yaz(sifre, sunucu.sifre);
    EXPECT_TRUE(yaziyor(u"bu taslak onaylanamaz"_s) && !dugme(u"Onayla"_s)->isEnabled());
    // The ledger's copy has a text that fits its digest. It is the same digest that was ticked
    // above, so the tick and the password still count and needn't be given again.
    editor(taslak(u"t1"_s));
    dugme(u"Onayla"_s)->setFocus();
    bas(u"Onayla"_s);
    EXPECT_EQ(taslak(u"t1"_s).durum, TaslakDurumu::onaylandi);
    EXPECT_TRUE(yaziyor(u"Onaylandı (şifre + sorumluluk beyanı)"_s));
    // The focus must not land on a button after the approval, or a key press meant for "Onayla"
    // could press the one that files. A single Tab still reaches it.
    EXPECT_FALSE(qobject_cast<QAbstractButton*>(pencere->focusWidget()));
    QTest::keyClick(pencere->focusWidget(), Qt::Key_Tab);
    EXPECT_EQ(pencere->focusWidget(), dugme(u"UYAP'a gönder"_s));
}

TEST_F(OnayKutusuTesti, approvesNoTypeThatTheCaseDoesntOfferWhileItCanStillBeChanged)
{
    onizleme.panelServisleri.tebligatlar.uyapBagli = true;
    // Changes only the type of t1 and then lets 30 seconds pass, so that a page that is open hears
    // of the change.
    const auto turuYap = [this](const QString& tur) {
        const Taslak t = taslak(u"t1"_s);
        sunucu.defter.duzenle(t.id, t.baslik, tur, t.metin, *t.icerikSha256);
        ilerlet(30'000);
    };
    turuYap(u"Olmayan"_s);
    kutuyuAc();
    tikla(beyan);
    yaz(sifre, sunucu.sifre);
    EXPECT_TRUE(yaziyor(u"gönderilebilenler: Cevap Dilekçesi, Beyan Dilekçesi, Tanık Listesi."_s));
    EXPECT_FALSE(dugme(u"Onayla"_s)->isEnabled());

    turuYap(u"Islah Dilekçesi"_s);
    // A refresh doesn't replace the draft being read, so the new type has to be loaded by hand
    // before it can be ticked.
    bas(u"Güncel hâlini yükle"_s);
    // With this delay the check that the tick starts is still unanswered when "Onayla" is pressed.
    // The approval has to wait for the answer, which comes 5 ms later and forbids it.
    sunucu.gecikmeMs = 5;
    tikla(beyan);
    EXPECT_TRUE(yaziyor(u"Evrak türü UYAP'ta denetleniyor…"_s));
    bas(u"Onayla"_s);
    sunucu.gecikmeMs = 0;
    ilerlet(5);
    EXPECT_TRUE(yaziyor(u"harçlı evrak göndermez"_s));
    EXPECT_EQ(taslak(u"t1"_s).durum, TaslakDurumu::bekliyor);

    // An approval doesn't wait for a portal that is silent.
    sunucu.gecikmeMs = 60'000;
    // Two clicks take the tick off and set it again, which starts a new check whose answer is due
    // after 60 seconds. The approval goes through once 20 seconds have passed, well before that.
    tikla(beyan);
    tikla(beyan);
    sunucu.gecikmeMs = 0;
    yaz(sifre, sunucu.sifre);
    bas(u"Onayla"_s);
    ilerlet(20'000);
    EXPECT_EQ(taslak(u"t1"_s).durum, TaslakDurumu::onaylandi);

    // Nor does it end with the page, unless another person may sit here.
    const auto onayla = [this] {
        // The page loads without delay; the 5 ms are set afterwards so that the approval is still
        // under way when this returns, as the last line confirms.
        sunucu.gecikmeMs = 0;
        kutuyuAc();
        tikla(taslak(u"t2"_s).baslik);
        sunucu.gecikmeMs = 5;
        tikla(beyan);
        yaz(sifre, sunucu.sifre);
        bas(u"Onayla"_s);
        EXPECT_EQ(taslak(u"t2"_s).durum, TaslakDurumu::bekliyor);
    };
    onayla();
    const auto hesap = *model.hesap;
    // The account goes before the window does, and that stops the approval in flight. In the
    // second round the account stays, and the same approval finishes after the window is gone.
    model.hesap.ata(std::nullopt);
    pencere.reset();
    ilerlet(5);
    EXPECT_EQ(taslak(u"t2"_s).durum, TaslakDurumu::bekliyor);
    model.hesap.ata(hesap);
    onayla();
    pencere.reset();
    ilerlet(5);
    EXPECT_EQ(taslak(u"t2"_s).durum, TaslakDurumu::onaylandi);
}

TEST_F(OnayKutusuTesti, saysThatNothingWasFiledWhenSheLeavesBeforeTheQuestion)
{
    int geldi = 0;
    model.pencereyiOneGetir = [this, &geldi] {
        ++geldi;
        // The request to come forward can arrive after the window was destroyed; it is counted all
        // the same.
        if (pencere)
            pencereyiGetir(pencere.get(), Gelis::istendi);
    };
    // Starts a filing whose first answer is 5 ms away, leaves in the given way and destroys the
    // page. Returns how often the window was asked to come forward, and sets the counter back to 0
    // for the next round.
    const auto gonderipAyril = [this, &geldi](const std::function<void()>& ayril) {
        sunucu.gecikmeMs = 0;
        kutuyuAc();
        tikla(u"Tanık listesi"_s);
        sunucu.gecikmeMs = 5;
        bas(u"UYAP'a gönder"_s);
        ayril();
        pencere.reset();
        dondur();
        return std::exchange(geldi, 0);
    };
    EXPECT_EQ(gonderipAyril([this] { tikla(u"Cevap dilekçesi"_s); }), 1);
    EXPECT_TRUE(model.hataIletisi->value_or(QString()).startsWith(u"“Tanık listesi” gönderilmedi"));
    const auto vazgec = [this] {
        // Two steps rather than one of 10 ms: a request that starts when the first is answered
        // gets its own 5 ms. After both, the question is up and can be declined.
        ilerlet(5);
        ilerlet(5);
        bas(u"Vazgeç"_s);
    };
    EXPECT_EQ(gonderipAyril(vazgec), 0) << "she has answered";
    EXPECT_EQ(gonderipAyril([this] { model.hesap.ata(std::nullopt); }), 0) << "another person may sit here";
}

TEST_F(OnayKutusuTesti, keepsWhatIsBeingReadAndNeverApprovesWhatTheAssistantMadeOfItMeanwhile)
{
    kutuyuAc();
    const auto gorunen = [this] { return pencere->findChild<UdfSayfaGorunumu*>()->belge(); };
    const auto onayla = [this] {
        tikla(beyan);
        yaz(sifre, sunucu.sifre);
        bas(u"Onayla"_s);
    };
    const uyap::UdfBelge okunan = gorunen();
    saat.ilerlet(1'000);
    sunucu.defter.duzenle(u"t1"_s, u"Cevap"_s, {}, u"Davayı kabul ediyoruz."_s,
                          *taslak(u"t1"_s).icerikSha256);
    ilerlet(30'000);
    EXPECT_TRUE(yaziyor(u"Taslak siz incelerken değişmiş"_s) && gorunen() == okunan);
    // This approval is for the content that was read, so the server's newer one stays unapproved.
    // Only now does the page show the new text, and the second round, with a fresh tick and
    // password, approves that.
    onayla();
    EXPECT_EQ(taslak(u"t1"_s).durum, TaslakDurumu::bekliyor);
    EXPECT_TRUE(yaziyor(u"yeniden inceleyin"_s) && gorunen() != okunan);
    onayla();
    EXPECT_EQ(taslak(u"t1"_s).durum, TaslakDurumu::onaylandi);
}

TEST_F(OnayKutusuTesti, asksAboutTheCaseThatWasFoundAndTellsOfAnEarlierFiling)
{
    Taslak onayli = taslak(u"t2"_s);
    onayli.durum = TaslakDurumu::onaylandi;
    // The ledger already has a draft with this id; adding it again puts the approved state in its
    // place, without going through the approval on the page.
    sunucu.defter.ekle(onayli);
    // The case number and a type code are enough for the question to warn of a filing in the last
    // 24 hours.
    YerelGonderimKaydi onceki;
    onceki.dosyaNo = onayli.dosya.dosyaNo;
    onceki.turKodu = u"T2"_s;
    sunucu.yerelGonderimler = {onceki};
    sunucu.dosyalarKapali = true;
    sunucu.imzalayan = u"Av. Ayşe Misal"_s;
    kutuyuAc();
    tikla(onayli.baslik);
    bas(u"UYAP'a gönder"_s);
    EXPECT_TRUE(yaziyor(u"Av. Ayşe Misal adına imzalanır."_s));
    EXPECT_TRUE(yaziyor(u"2025/903 · Hukuk · KAPALI dosya"_s) && yaziyor(u"Son 24 saatte bu dosyaya"_s));
    EXPECT_TRUE(yaziyor(u"Dilekçe metninde bu dosyanın esas numarası (2025/903) geçmiyor."_s));
    // Declining must leave the draft approved, so that it can be filed later without a new
    // approval.
    bas(u"Vazgeç"_s);
    EXPECT_EQ(taslak(u"t2"_s).durum, TaslakDurumu::onaylandi);
    EXPECT_TRUE(dugme(u"UYAP'a gönder"_s)->isEnabled());
}

TEST_F(OnayKutusuTesti, asksNothingAboutATypeThatThePortalHasTwice)
{
    Taslak onayli = taslak(u"t2"_s);
    onayli.durum = TaslakDurumu::onaylandi;
    sunucu.defter.ekle(onayli);
    // With two types of one name there is no telling which is meant, so the filing stops before
    // the question and the draft stays approved.
    sunucu.turlerIkiKez = true;
    kutuyuAc();
    tikla(onayli.baslik);
    bas(u"UYAP'a gönder"_s);
    EXPECT_TRUE(yaziyor(u"adlı birden çok tür var; hiçbir şey gönderilmedi."_s));
    EXPECT_EQ(taslak(u"t2"_s).durum, TaslakDurumu::onaylandi);
}

TEST_F(OnayKutusuTesti, rejectsWithAReasonOfBoundedLength)
{
    kutuyuAc();
    bas(u"Reddet…"_s);
    // The input is one space and 1500 letters, and 999 letters are stored: the text is cut to 1000
    // characters first and the space is trimmed afterwards.
    pencere->findChild<QPlainTextEdit*>()->setPlainText(u' ' + QString(1500, u'ğ'));
    bas(u"Taslağı reddet"_s);
    EXPECT_EQ(taslak(u"t1"_s).durumAciklama, QString(999, u'ğ'));
    EXPECT_TRUE(bul(u"Arşiv 2"_s) && yaziyor(u"Neden"_s));
}

TEST_F(OnayKutusuTesti, filesAgainOnlyAfterTheLawyerHasSettledAnUncertainFiling)
{
    kutuyuAc();
    tikla(u"Tanık listesi"_s);
    bas(u"UYAP'a gönder"_s);
    // Set while the question is open: had "Vazgeç" begun a filing, it would still be in flight and
    // its notice would be on the screen.
    sunucu.gecikmeMs = 5;
    bas(u"Vazgeç"_s);
    EXPECT_FALSE(yaziyor(u"Kovenar'ı kapatmayın"_s)) << "nothing was begun";
    sunucu.gecikmeMs = 0;
    EXPECT_EQ(taslak(u"t3"_s).durum, TaslakDurumu::onaylandi);
    // An uncertain result takes the filing button away until the lawyer has stated what became of
    // the document.
    sunucu.sonuc = GonderimSonucu::Tur::belirsiz;
    gonder();
    EXPECT_TRUE(yaziyor(u"Evrak gitmiş olabilir."_s) && !dugme(u"UYAP'a gönder"_s));

    // She first says that it arrived and types a number, then changes her mind. The number must
    // not be saved with the opposite statement, and after that statement the draft can be filed
    // again.
    tikla(u"Evrak gitmiş"_s);
    yaz(u"İş emri no"_s, u"77"_s);
    tikla(u"Evrak gitmemiş"_s);
    yaz(sifre, sunucu.sifre);
    bas(u"Beyanı kaydet"_s);
    EXPECT_FALSE(taslak(u"t3"_s).isEmriNo || yaziyor(u"gitmiş olabilir"_s));
    sunucu.sonuc = GonderimSonucu::Tur::gonderildi;
    gonder();
    EXPECT_TRUE(yaziyor(u"İş emri no: 4815162342."_s) && !dugme(u"UYAP'a gönder"_s));
}

TEST_F(OnayKutusuTesti, tellsOnlyAnothersFilingAsAnothers)
{
    const QString baskasi = u"Başka bir bilgisayarda ya da sekmede"_s;
    // Each step of the filing now takes 40 seconds, so the 30-second refresh falls inside a filing
    // that is still running.
    sunucu.adimYolu = [this] { return saat.bekle(40'000); };
    kutuyuAc();
    tikla(u"Tanık listesi"_s);
    gonder();
    saat.ilerlet(1);
    // The ledger marks t3 as begun while this page's own filing is at its first step. The refresh
    // can't tell yet whose start that is, so the page goes on showing its own progress.
    sunucu.defter.baslat(u"t3"_s, *taslak(u"t3"_s).onaySha256);
    ilerlet(30'000);
    EXPECT_TRUE(yaziyor(u"Onaylanan içerik doğrulanıyor…"_s) && !yaziyor(baskasi));
    // It was another's after all.
    for (int adim = 0; adim < 6; ++adim)
        ilerlet(40'000);
    // By now the page's own filing has run out and the start in the ledger turns out not to be its
    // own, so the notice about another computer takes the place of the progress.
    EXPECT_TRUE(yaziyor(baskasi) && !yaziyor(u"Kovenar'ı kapatmayın"_s));
}

TEST_F(OnayKutusuTesti, offersToSettleAFilingThatHasBeenSilentForTenMinutes)
{
    kutuyuAc();
    tikla(u"Tanık listesi"_s);
    // The page hasn't heard of this start, so its button can still be pressed; the filing then
    // finds one already under way.
    sunucu.defter.baslat(u"t3"_s, *taslak(u"t3"_s).onaySha256);
    gonder();
    EXPECT_TRUE(yaziyor(u"Gönderim sürüyor"_s) && !yaziyor(u"Hiçbir şey gönderilmedi"_s));
    // At exactly 600,000 ms the offer isn't there yet; after a further 30 seconds it is.
    ilerlet(600'000);
    EXPECT_FALSE(dugme(u"Beyanı kaydet"_s));
    ilerlet(30'000);
    tikla(u"Evrak gitmiş"_s);
    yaz(u"İş emri no"_s, u" 77 "_s);
    yaz(sifre, sunucu.sifre);
    bas(u"Beyanı kaydet"_s);
    EXPECT_EQ(taslak(u"t3"_s).isEmriNo, u"77"_s);
}

TEST_F(OnayKutusuTesti, showsOnlyTheAttachmentThatTheDigestNames)
{
    kutuyuAc();
    tikla(u"Sozlesme.pdf ekini"_s);
    ASSERT_TRUE(dondur([&] { return pencere->findChild<EvrakOnizlemesi*>(); }, 60'000));
    EXPECT_TRUE(dugme(u"İndir"_s) && !dugme(u"Varsayılan uygulamada aç"_s));
    bas(u"Kapat"_s);

    // The name stays but the bytes change, so they no longer fit the digest that the page knows,
    // and no preview may open.
    sunucu.defter.ekle(taslak(u"t1"_s), {{u"Sozlesme.pdf"_s, {}, "%PDF-başka"}});
    tikla(u"Sozlesme.pdf ekini"_s);
    EXPECT_TRUE(dondur([&] { return yaziyor(u"onaylanan ekle aynı değil"_s); }, 60'000));
    EXPECT_FALSE(pencere->findChild<EvrakOnizlemesi*>());
}

TEST_F(OnayKutusuTesti, opensARequestedDraft)
{
    // The wish is set before the page exists. The page must clear it on opening, even before the
    // draft has arrived, as the check ahead of the clock step shows.
    model.istenenTaslak.ata(u"t2"_s);
    sunucu.gecikmeMs = 5;
    kutuyuAc();
    EXPECT_FALSE(*model.istenenTaslak);
    ilerlet(5);
    EXPECT_EQ(acilanlar, QList{taslak(u"t2"_s)});
}

TEST_F(OnayKutusuTesti, theWatcherOpensEachNewDraftOfAnAssistantOnce)
{
    const auto yazilsin = [this](const QString& id, const QString& kaynak, TaslakDurumu durum) {
        Taslak t;
        t.id = t.metin = id;
        t.kaynak = kaynak;
        t.durum = durum;
        sunucu.defter.ekle(t);
    };
    const auto bekleyen = [&](const QString& id) { yazilsin(id, u"mcp-uzak"_s, TaslakDurumu::bekliyor); };
    const TaslakIzleyici izleyici(ortam, acici);
    // Without an account the watcher has nothing waiting on the clock, so it asks the server
    // nothing.
    EXPECT_EQ(saat.bekleyenSayisi(), 0);
    HesapGorunumu hesap{{}, {}, {}, {}, {u"uyap"_s}, u"a"_s};
    model.hesap.ata(hesap);
    // Neither of these two may open: the first doesn't come from an assistant, and the second is
    // approved already.
    yazilsin(u"panelden"_s, u"web"_s, TaslakDurumu::bekliyor);
    yazilsin(u"onayli"_s, u"mcp-yerel"_s, TaslakDurumu::onaylandi);
    bekleyen(u"yeni"_s);
    // The round that fails must neither lose the new draft nor end the watch. The second round
    // opens the draft, and the third must not open it again.
    sunucu.hata = std::make_exception_ptr(KovenarHatasi(u"AG"_s, {}, 503));
    ilerlet(4'000);
    sunucu.hata = nullptr;
    ilerlet(4'000);
    ilerlet(4'000);
    EXPECT_EQ(acilanlar, QList{taslak(u"yeni"_s)});

    // Another person signs in while a draft of the first is on its way.
    bekleyen(u"yolda"_s);
    sunucu.gecikmeMs = 5;
    ilerlet(4'000);
    ilerlet(5);
    hesap.kullaniciId = u"b"_s;
    model.hesap.ata(hesap);
    // Time for the old answer to arrive and for a full round of the new account. The count stays
    // at 1, so the draft asked for under the first account isn't opened for the second.
    for (const qint64 ms : {5, 4'000, 5, 5})
        ilerlet(ms);
    EXPECT_EQ(acilanlar.size(), 1);
}

TEST(OnayBilesenleriTesti, writesTheSizeOfAnAttachment)
{
    QStringList yazilar;
    // Half a unit rounds up: 1535 bytes are 1.499 KB and give 1, while 1536 are exactly 1.5 and
    // give 2.
    for (const qint64 bayt : {1023, 1535, 1536, 1'048'575, 1'572'864})
        yazilar << ekBoyutuMetni(bayt);
    EXPECT_EQ(yazilar.join(u'|'), u"1023 B|1 KB|2 KB|1024 KB|1,5 MB"_s);
}
