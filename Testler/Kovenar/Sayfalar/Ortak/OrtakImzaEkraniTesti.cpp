/*
 * Runs the shared signing page and its station and rights sections against the preview ports,
 * checking both what is visible and which requests went out. A test prepares port and sunucu,
 * opens a page, then clicks by visible text or accessible name and spins the loop so that the
 * answers can arrive. A Bekleyis put into one of the fields ending in Gelince holds an answer back
 * until coz or hataVer, which produces slow, late and failed readings. Periodic refreshes are set
 * off by advancing the clock, and port.istekler is the log that many tests compare as one joined
 * string.
 */
#include "Kovenar/Sayfalar/Ortak/OrtakImzaEkrani.h"

#include "Kovenar/Sayfalar/Ortak/KayitTablosu.h"
#include "Kovenar/Sayfalar/Ortak/OrtakIstasyonBolumu.h"
#include "Kovenar/Sayfalar/Ortak/OrtakYetkilerBolumu.h"
#include "Testler/Ciftler/EkranTesti.h"

#include <QAccessible>
#include <QClipboard>
#include <QScrollBar>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::dondur;

namespace {

class OrtakImzaEkraniTesti : public deneme::EkranTesti
{
protected:
    OrtakImzaEkraniTesti() { onizleme.kaynakDeposu.hesapAyarla({.kullaniciId = u"ornek"_s}); }

    void sayfayiAc()
    {
        ac<OrtakImzaEkrani>();
        // Focus and selection checks need an active window. The assertion leaves just this helper,
        // not the test that called it.
        pencere->activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(pencere.get()));
    }
    // By its text or by its name for screen readers.
    template <class P = QAbstractButton>
    P* bul(const QString& ad) const
    {
        // Looks the text up as a property, so labels, buttons and line edits work without a common
        // base class. Hidden widgets are passed over, and a miss throws, so callers may
        // dereference the result.
        for (auto* aday : pencere->findChildren<P*>()) {
            if (aday->isVisible() && (aday->accessibleName() == ad || aday->property("text") == ad))
                return aday;
        }
        throw std::logic_error("Not on the screen: " + ad.toStdString());
    }
    void tikla(const QString& ad)
    {
        bul(ad)->click();
        dondur();
    }
    // As an assistive tool does.
    void isaretle(const QString& ad)
    {
        // Goes through the accessibility interface instead of click(), so logic tied to the mouse
        // alone would show up as missing.
        auto* kutu = QAccessible::queryAccessibleInterface(bul(ad))->actionInterface();
        kutu->doAction(QAccessibleActionInterface::toggleAction());
        dondur();
    }
    // Answers the open question and gives its text.
    QString yanitla(const QString& yazi)
    {
        // The question is a child of the page's window, not a top-level window as in the approval
        // dialogs.
        auto* soru = pencere->findChild<SayfaPenceresi*>();
        if (!soru)
            throw std::logic_error("Nothing was asked");
        // Read before the click, because answering may destroy the question.
        const QString sorulan = soru->accessibleName();
        dugme(yazi, soru)->click();
        dondur();
        // Makes the page's window active again after the question, for the key presses and focus
        // checks that may follow.
        pencere->activateWindow();
        dondur();
        return sorulan;
    }
    void yenilensin()
    {
        // Four seconds are enough to make the page read its state once more. Tests with a
        // countdown must reckon with them.
        saat.ilerlet(4'000);
        dondur();
    }
    bool gorunur(const QString& yazi) const { return yazilar().contains(yazi); }

    // Both references point into onizleme, a base class member and therefore built earlier and
    // destroyed later.
    ornekler::OnizlemeOrtakImza& port = onizleme.kaynakServisleri.ortakImzaPortu;
    ornekler::OnizlemeYetkileri& sunucu = onizleme.kaynakServisleri.baglantiPortu;
};

} // namespace

TEST_F(OrtakImzaEkraniTesti, theOwnerOpensTheStationMakesACodeRemovesAComputerAndCloses)
{
    // The copy handed to sunucu shares its pending answer with yanit, so coz() here releases the
    // reading that the page waits for.
    const Bekleyis<void> yanit;
    sunucu.banaVerilenGelince = yanit;
    sayfayiAc();
    EXPECT_FALSE(gorunur(u"İstasyonu yalnız kart sahibi avukat açabilir."_s)) << "nobody knows yet";
    yanit.coz();
    dondur();
    bas(u"İstasyonu aç"_s);
    EXPECT_TRUE(gorunur(u"İstasyon açıkken bilgisayar uyumuyor"_s));
    EXPECT_FALSE(gorunur(u"Mac"_s) || gorunur(u"macOS"_s));

    port.yarimKalir = true;
    bas(u"Eşleştirme kodu üret"_s);
    // Remaining time is rounded up to minutes: 61 s show as 2, and after the refresh's 4 s the 57
    // s left show as 1. Another 57 s bring it to exactly zero, and the code is gone.
    port.kodBitisi = saat.simdiMs() + 61'000;
    bas(u"Eşleştirme kodu üret"_s);
    EXPECT_TRUE(gorunur(u"K7MD-42XR"_s) && gorunur(u" 2 dk geçerli"_s));
    yenilensin();
    EXPECT_TRUE(gorunur(u" 1 dk geçerli"_s));
    saat.ilerlet(57'000);
    dondur();
    EXPECT_FALSE(gorunur(u"K7MD-42XR"_s));

    // Ten minutes keep expiry out of the picture, so the code can vanish below just because
    // kodBitisi was cleared.
    port.kodBitisi = saat.simdiMs() + 600'000;
    bas(u"Eşleştirme kodu üret"_s);
    yenilensin();
    EXPECT_TRUE(gorunur(u"K7MD-42XR"_s));
    port.ortakDurum.istasyon->kodBitisi.reset();
    yenilensin();
    EXPECT_FALSE(gorunur(u"K7MD-42XR"_s)) << "a computer has used it";

    tikla(u"Kaldır: Yan oda"_s);
    // The cancelled question must send nothing: the log at the end holds a single "kaldır c1".
    yanitla(u"Vazgeç"_s);
    tikla(u"Kaldır: Yan oda"_s);
    EXPECT_EQ(yanitla(u"Tamam"_s), u"Yan oda kaldırılsın mı?");
    EXPECT_FALSE(gorunur(u"Yan oda"_s));

    bas(u"İstasyonu kapat"_s);
    yanitla(u"Tamam"_s);
    EXPECT_TRUE(dugme(u"İstasyonu aç"_s));
    EXPECT_EQ(port.istekler.join(u'|'),
              u"aç izin:kendi https://api.kovenar.example|kod|kod|kod|kaldır c1|kapat");
}

TEST_F(OrtakImzaEkraniTesti, theCloudSwitchShowsTheStationsStateAndIsTheOwnersAlone)
{
    const QString anahtar = u"Bulut üzerinden de erişilsin"_s;
    port.istasyonYap();
    sayfayiAc();
    // The refused click has to leave the switch off. The log shows it: the next click asks for
    // "bulut 1" again and not for switching off.
    port.hata.emplace(u"ORTAK_BULUT_YOK"_s, u"Giriş yapın."_s, 409);
    tikla(anahtar);
    EXPECT_FALSE(bul(anahtar)->isChecked());
    EXPECT_TRUE(gorunur(u"Giriş yapın."_s));

    tikla(anahtar);
    tikla(u"Uzaktan imzada onay iste"_s);
    EXPECT_TRUE(bul(u"Uzaktan imzada onay iste"_s)->isChecked());
    bas(u"Kopyala"_s);
    EXPECT_EQ(QApplication::clipboard()->text(), port.ortakDurum.istasyon->bulutAdres);
    EXPECT_EQ(port.istekler.join(u'|'), u"bulut 1|bulut 1|onay 1");

    // The station now belongs to an account other than the one set in the constructor. Since the
    // port is changed directly, the page learns of it at the next refresh.
    port.ortakDurum.istasyon->sahipId = u"baskasi"_s;
    port.ortakDurum.istasyon->dinliyor = false;
    yenilensin();
    EXPECT_TRUE(gorunur(u"başka bir hesapla (Av. Elif Şahinoğlu)"_s));
    EXPECT_FALSE(bul(anahtar)->isEnabled() || dugme(u"Eşleştirme kodu üret"_s)->isEnabled());
}

TEST_F(OrtakImzaEkraniTesti, aRefreshDisturbsNeitherSelectionNorFocusNorScrolling)
{
    port.istasyonYap();
    sayfayiAc();
    // A QPointer turns null when its widget is deleted, so it tells whether a refresh updated the
    // label or built a new one.
    const QPointer adres = bul<QLabel>(u"192.168.1.20:7711"_s);
    // Seven characters from the start are "192.168", the text that must still be selected at the
    // end.
    adres->setSelection(0, 7);
    const QPointer odak = bul(u"Kaldır: Mert'in dizüstü"_s);
    odak->setFocus();
    auto* cubuk = pencere->findChild<QScrollArea*>()->verticalScrollBar();
    cubuk->setValue(120);

    auto& istasyon = *port.ortakDurum.istasyon;
    // Changes the shown data a little, a later last-seen time and no queue, so that the refresh
    // has something to update.
    istasyon.cihazlar[0].sonGorulme = *istasyon.cihazlar[0].sonGorulme->tamsayiDegeri() + 4'000;
    istasyon.sira.reset();
    yenilensin();
    ASSERT_TRUE(adres && odak);
    EXPECT_TRUE(odak->hasFocus());

    // The device above the focused row disappears. The button is looked up again for the
    // comparison, so the row may be rebuilt as long as the focus comes along.
    istasyon.cihazlar.removeFirst();
    yenilensin();
    EXPECT_EQ(QApplication::focusWidget(), bul(u"Kaldır: Mert'in dizüstü"_s));
    ASSERT_TRUE(adres);
    EXPECT_EQ(adres->selectedText(), u"192.168");
    EXPECT_EQ(cubuk->value(), 120);
}

TEST_F(OrtakImzaEkraniTesti, aSlowRefreshDoesNotUndoAnActionAndAFailedOneIsMendedByTheNext)
{
    sayfayiAc();
    const Bekleyis<void> eski, bozuk;
    // This reading starts before the station is opened and is answered after it. It carries the
    // older state, which must not bring the opening button back.
    port.durumGelince = eski;
    yenilensin();
    bas(u"İstasyonu aç"_s);
    eski.coz();
    dondur();
    EXPECT_TRUE(dugme(u"İstasyonu kapat"_s));

    tikla(u"İşlem kayıtları"_s);
    // Failed before it is handed over, so the next reading fails at once. It serves one reading;
    // the refresh after it succeeds and removes the message.
    bozuk.hataVer(KovenarHatasi({}, u"Okunamadı."_s, 500));
    port.durumGelince = bozuk;
    yenilensin();
    EXPECT_TRUE(gorunur(u"Okunamadı."_s));
    yenilensin();
    EXPECT_TRUE(dugme(u"İstasyonu kapat"_s) && !gorunur(u"Okunamadı."_s));
}

TEST_F(OrtakImzaEkraniTesti, aColleaguePairsOpensAndClosesWindowsAndLeaves)
{
    sunucu.banaVerilen.kartSahibiOlabilir = false;
    sayfayiAc();
    EXPECT_FALSE(dugme(u"İstasyonu aç"_s) || pencere->findChild<SecimSeridi*>());
    auto* kod = bul<QLineEdit>(u"Eşleştirme kodu"_s);
    // The blanks are typed on purpose; the request at the end carries the address without them.
    QTest::keyClicks(bul<QLineEdit>(u"İstasyon adresi"_s), u" 10.0.0.5 "_s);
    // Seven letters are one too few, so the button stays disabled. The refresh must not clear the
    // half-typed code, and of "hjk" the field accepts just the h: capitals, a hyphen and eight
    // characters.
    QTest::keyClicks(kod, u"abcd-efg"_s);
    EXPECT_FALSE(dugme(u"Bağlan"_s)->isEnabled());
    yenilensin();
    QTest::keyClicks(kod, u"hjk"_s);
    EXPECT_EQ(kod->text(), u"ABCD-EFGH");
    QTest::keyClick(kod, Qt::Key_Return);
    dondur();
    EXPECT_TRUE(gorunur(u"İstasyona bağlandı. Doğrulama numarası: 482913"_s));

    // The refusal is recognised by its code: the page offers the way to the account page, and the
    // link is followed here.
    sunucu.yetkiHatasi.emplace(u"ORTAK_YETKI_ONAY_BEKLIYOR"_s, u"x"_s, 403);
    bas(u"UYAP'ı Aç"_s);
    bas(u"Hesabım → Ortak e-İmza yetkileri"_s);
    EXPECT_EQ(*model.secilenSayfa, Sayfa::hesabim);
    // Even with the refused attempt these are four clicks, yet the page shows 5/5, so it also
    // counts sessions that the test didn't open.
    for (int i = 0; i < 3; ++i)
        bas(u"UYAP'ı Aç"_s);
    EXPECT_TRUE(gorunur(u"Açık UYAP oturumu: 5/5."_s) && gorunur(u"5 oturum sınırına ulaşıldı."_s));
    EXPECT_FALSE(dugme(u"UYAP'ı Aç"_s)->isEnabled());
    tikla(u"Kapat: UYAP penceresi 1"_s);
    EXPECT_TRUE(dugme(u"UYAP'ı Aç"_s)->isEnabled());

    bas(u"İstasyondan ayrıl"_s);
    yanitla(u"Tamam"_s);
    EXPECT_EQ(bul<QLineEdit>(u"Eşleştirme kodu"_s)->text(), u"");
    // Opening a window was requested several times. Dropping repeats keeps the first of each,
    // which still shows the order of the steps.
    port.istekler.removeDuplicates();
    EXPECT_EQ(port.istekler.join(u'|'),
              u"bağlan 10.0.0.5 ABCD-EFGH Büro bilgisayarı|pencere izin:ornek|pencereyi kapat p1|ayrıl");
}

TEST_F(OrtakImzaEkraniTesti, theQueueFollowsTheStationAndTheRecordsLoadOnRequest)
{
    port.istasyonYap();
    sayfayiAc();
    tikla(u"İmza sırası"_s);
    // Must survive the refresh: a button replaced every few seconds could vanish under the pointer
    // between press and release.
    const QPointer cikar = dugme(u"Sıradan çıkar"_s);
    port.ortakDurum.istasyon->sira->bekleyen[0].bekleme = 7'000;
    yenilensin();
    EXPECT_TRUE(cikar && gorunur(u"7 sn bekliyor"_s));
    bas(u"Sıradan çıkar"_s);
    EXPECT_TRUE(gorunur(u"imzalanıyor"_s) && !dugme(u"Sıradan çıkar"_s));

    tikla(u"İşlem kayıtları"_s);
    // No table exists until the records are asked for; the log accordingly has one "kayıtlar 300".
    EXPECT_FALSE(pencere->findChild<KayitTablosu*>());
    bas(u"Kayıtları göster"_s);
    auto* tablo = pencere->findChild<KayitTablosu*>();
    tablo->selectRow(4);
    QTest::keySequence(tablo, QKeySequence::Copy);
    // Cells are joined by tabs, the row ends with a newline, and a missing value is copied as a
    // dash.
    EXPECT_TRUE(QApplication::clipboard()->text().endsWith(u"\t—\tYan oda\tBilgisayar eşleşti\t—\n"));

    sunucu.banaVerilen.yetkiler.clear();
    tikla(u"Yetkiler"_s);
    const QString kimse = u"Size henüz kimse e-imza yetkisi vermedi."_s;
    EXPECT_TRUE(gorunur(kimse)) << "as it is now";
    // An answer that nobody will release. While it is pending, the page must not repeat the
    // earlier "nobody" as if it were still true.
    sunucu.banaVerilenGelince.emplace();
    tikla(u"İşlem kayıtları"_s);
    tikla(u"Yetkiler"_s);
    EXPECT_FALSE(gorunur(kimse)) << "and not as it was";
    EXPECT_EQ(port.istekler.join(u'|'), u"çıkar i2|kayıtlar 300");
}

TEST_F(OrtakImzaEkraniTesti, anAccountWithoutThePortalSeesNeitherThePageNorTheSettingsSection)
{
    ac<OrtakIstasyonBolumu>();
    tikla(u"İstasyon açıkken bilgisayar uyumasın"_s);
    EXPECT_FALSE(port.hazirlik.uykuEngeli);
    // The account now has an empty feature list, whereas the constructor left the list unset. The
    // section hides while it is already open.
    onizleme.kaynakDeposu.hesapAyarla({.kullaniciId = u"ornek"_s, .ozellikler = QStringList()});
    EXPECT_TRUE(pencere->isHidden());

    port.durumGelince.emplace();
    sayfayiAc();
    EXPECT_TRUE(gorunur(u"Ortak e-İmza hesap türünüzde yer almıyor"_s));
    // A reading would have taken this pending answer out of the port. That it is still there
    // proves that the page didn't ask for the state.
    EXPECT_TRUE(port.durumGelince);
}

TEST_F(OrtakImzaEkraniTesti, aNewGrantIsCheckedAndTheRightToSignIsConfirmed)
{
    ac<OrtakYetkilerBolumu>();
    auto* eposta = bul<QLineEdit>(u"Kişi ekle (Kovenar e-postası)"_s);
    QTest::keyClick(eposta, Qt::Key_Return);
    EXPECT_TRUE(gorunur(u"Geçerli bir e-posta adresi girin."_s));
    // Typed with blanks and capitals; the confirmation below names the address trimmed and in
    // lower case.
    QTest::keyClicks(eposta, u" Yeni@Buro.example "_s);
    // The box starts ticked, so this click clears it and leaves no right chosen.
    tikla(u"Sorgu"_s);
    QTest::keyClick(eposta, Qt::Key_Return);
    EXPECT_TRUE(gorunur(u"En az bir yetki seçin."_s));

    tikla(u"İmza ve gönderim"_s);
    // The right to sign includes querying, so that box is ticked and locked with it.
    EXPECT_TRUE(bul(u"Sorgu"_s)->isChecked() && !bul(u"Sorgu"_s)->isEnabled());
    bas(u"Yetki ver"_s);
    yanitla(u"Vazgeç"_s);
    // The page chooses its own message for status 429 and doesn't show the port's text.
    sunucu.yetkiHatasi.emplace(u"X"_s, u"x"_s, 429);
    bas(u"Yetki ver"_s);
    yanitla(u"Yetki ver"_s);
    EXPECT_TRUE(gorunur(u"Çok sık denendi."_s));
    // Still two entries: neither the cancelled question nor the refused request added one.
    EXPECT_EQ(sunucu.verdiklerim.size(), 2);

    bas(u"Yetki ver"_s);
    yanitla(u"Yetki ver"_s);
    EXPECT_TRUE(gorunur(u"yeni@buro.example için yetki verildi."_s));
    EXPECT_TRUE(sunucu.verdiklerim.last().sorgu && sunucu.verdiklerim.last().imza);
    EXPECT_TRUE(eposta->text().isEmpty() && !bul(u"İmza ve gönderim"_s)->isChecked());

    QTest::keyClicks(eposta, u"ilk@buro.example"_s);
    const Bekleyis<void> yanit;
    // Holds back the list that follows the grant. The next address is typed meanwhile, and
    // finishing the first grant must not wipe it out.
    sunucu.verdiklerimGelince = yanit;
    bas(u"Yetki ver"_s);
    eposta->selectAll();
    QTest::keyClicks(eposta, u"sonraki@"_s);
    yanit.coz();
    dondur();
    EXPECT_TRUE(gorunur(u"ilk@buro.example için yetki verildi."_s));
    EXPECT_EQ(eposta->text(), u"sonraki@");
}

TEST_F(OrtakImzaEkraniTesti, aRightThatWasTakenBackDoesntReturnWithAnOlderList)
{
    const QString imza = u"Av. Mert Karayel imza yetkisi"_s;
    sayfayiAc();
    const Bekleyis<void> eski;
    // Requested when the tab opens and answered after the right was taken back. The late list must
    // not tick the box again.
    sunucu.verdiklerimGelince = eski;
    tikla(u"Yetkiler"_s);
    tikla(imza);
    EXPECT_FALSE(sunucu.verdiklerim[0].imza || bul(imza)->isChecked());
    eski.coz();
    dondur();
    EXPECT_FALSE(bul(imza)->isChecked());
}

TEST_F(OrtakImzaEkraniTesti, theRemoteSwitchGivesNoRightBackAndIsSentAlsoWhenThePageIsLeft)
{
    const QString uzaktan = u"Av. Mert Karayel uzaktan kullanım"_s,
                  kaldirilmis = u"Bu kişinin yetkisi bu arada kaldırılmış."_s;
    ac<OrtakYetkilerBolumu>();
    // The page has already loaded this right as granted, so it now holds an outdated copy.
    sunucu.verdiklerim[0].imza = false; // at another computer
    const Bekleyis<void> yanit;
    sunucu.verdiklerimGelince = yanit;
    tikla(uzaktan);
    // Destroys the page while its change still waits for a reading. The change must reach the
    // server anyway, and without sending the outdated signing right along with it.
    pencere.reset();
    yanit.coz();
    dondur();
    const auto mert = sunucu.verdiklerim[0];
    EXPECT_TRUE(mert.sorgu && !mert.imza && !mert.uzak);

    ac<OrtakYetkilerBolumu>();
    sunucu.verdiklerim.removeFirst();
    tikla(uzaktan);
    yanitla(u"Uzaktan aç"_s);
    EXPECT_TRUE(gorunur(kaldirilmis) && !gorunur(u"Av. Mert Karayel"_s));
    ac<OrtakYetkilerBolumu>();
    EXPECT_FALSE(gorunur(kaldirilmis)) << "a new visit begins anew";
}

TEST_F(OrtakImzaEkraniTesti, theRightsAreAskedForAnewWithThePageButNotWhileTheyAreOnTheirWay)
{
    sayfayiAc();
    const Bekleyis<void> yanit;
    sunucu.banaVerilenGelince = yanit;
    tikla(u"Yetkiler"_s);
    // Serves as a probe: a second request would take it away. The tab is reopened while the first
    // answer is still on its way, so it must stay.
    sunucu.banaVerilenGelince.emplace();
    tikla(u"Kurulum"_s);
    tikla(u"Yetkiler"_s);
    yanit.coz();
    dondur();
    EXPECT_TRUE(sunucu.banaVerilenGelince) << "it was asked for again";

    tikla(u"Kurulum"_s);
    tikla(u"Yetkiler"_s);
    sunucu.verdiklerim[0].imza = false;
    // Builds the page anew while the previous one still waits for an answer. That wait must not
    // keep the new page from reading for itself.
    sayfayiAc();
    tikla(u"Yetkiler"_s);
    EXPECT_FALSE(bul(u"Av. Mert Karayel imza yetkisi"_s)->isChecked()) << "although that answer never came";
}

TEST_F(OrtakImzaEkraniTesti, aFailedReadingSaysNothingAboutWhoMayGiveRights)
{
    const QString dogrulayin = u"Yetki vermek için önce e-posta adresinizi doğrulayın."_s;
    const KovenarHatasi hata({}, u"Okunamadı."_s, 500);
    sunucu.yetkiHatasi = hata;
    ac<OrtakYetkilerBolumu>();
    EXPECT_TRUE(gorunur(hata.ileti) && !gorunur(dogrulayin));

    sayfayiAc();
    tikla(u"Yetkiler"_s);
    tikla(u"Kurulum"_s);
    sunucu.yetkiHatasi = hata;
    tikla(u"Yetkiler"_s);
    // A failed refresh keeps the list loaded earlier and adds the message to it.
    EXPECT_TRUE(gorunur(hata.ileti) && gorunur(u"Av. Mert Karayel"_s));

    // Now the reading succeeds and says that this account can't own a card, and just then the hint
    // about the e-mail address is right.
    sunucu.banaVerilen.kartSahibiOlabilir = false;
    ac<OrtakYetkilerBolumu>();
    EXPECT_TRUE(gorunur(dogrulayin));
}

TEST_F(OrtakImzaEkraniTesti, anAssistiveToolTicksTheBoxesToo)
{
    ac<OrtakYetkilerBolumu>();
    const QString sorgu = u"Sorgu"_s, yeniImza = u"İmza ve gönderim"_s,
                  imza = u"Derya Aksoylu imza yetkisi"_s;
    // Clears the query box, which starts ticked. The signing right then ticks it for her, and must
    // give the cleared state back when it goes.
    isaretle(sorgu);
    isaretle(yeniImza);
    EXPECT_TRUE(bul(sorgu)->isChecked() && !bul(sorgu)->isEnabled());
    isaretle(yeniImza);
    EXPECT_FALSE(bul(sorgu)->isChecked()) << "the right to sign had ticked it, not she";

    isaretle(imza);
    // The box stays empty until the question is answered, so what it shows doesn't run ahead of
    // what the server holds.
    EXPECT_FALSE(bul(imza)->isChecked() || sunucu.verdiklerim[1].imza);
    yanitla(u"Yetki ver"_s);
    EXPECT_TRUE(bul(imza)->isChecked() && sunucu.verdiklerim[1].imza);
}

TEST_F(OrtakImzaEkraniTesti, rightsWidenOrEndOnlyAfterAQuestionAndTheBadgeFollowsTheAnswers)
{
    ac<OrtakYetkilerBolumu>();
    const QString imza = u"Derya Aksoylu imza yetkisi"_s;
    tikla(imza);
    yanitla(u"Vazgeç"_s);
    EXPECT_FALSE(bul(imza)->isChecked() || sunucu.verdiklerim[1].imza);
    tikla(imza);
    yanitla(u"Yetki ver"_s);
    EXPECT_TRUE(bul(imza)->isChecked());
    // Taking a right back asks nothing, hence no yanitla here; widening one does.
    tikla(imza);
    tikla(u"Derya Aksoylu uzaktan kullanım"_s);
    EXPECT_TRUE(
        yanitla(u"Uzaktan aç"_s).startsWith(u"Uzaktan kullanım açılsın mı? Derya Aksoylu e-imzanızı"));
    const auto derya = sunucu.verdiklerim[1];
    EXPECT_TRUE(derya.sorgu && !derya.imza && derya.uzak);
    tikla(u"Av. Mert Karayel sorgu yetkisi"_s);
    yanitla(u"Kaldır"_s);
    EXPECT_TRUE(gorunur(u"Av. Mert Karayel için yetki kaldırıldı."_s) && !gorunur(u"mert@"_s));

    EXPECT_EQ(*onizleme.ortakYetkiRozeti.bekleyen, 1);
    bas(u"Kabul et"_s);
    EXPECT_EQ(*onizleme.ortakYetkiRozeti.bekleyen, 0);
    EXPECT_TRUE(gorunur(u"Av. Selin Ertunç'un e-imza yetkisini kabul ettiniz."_s));
    tikla(u"Yetkiyi bırak: Av. Kaan Dumanlı"_s);
    yanitla(u"Yetkiyi bırak"_s);
    // Counts the message because it could appear twice, once in the list and once as a notice.
    EXPECT_EQ(yazilar().count(u"Av. Kaan Dumanlı'nın yetkisini bıraktınız."_s), 1);
    EXPECT_EQ(sunucu.banaVerilen.yetkiler.size(), 1);
}
