/*
 * Drives the notifications screen through its real widgets, against an in-memory inbox and a clock
 * moved by hand. A test first writes the session state, failures and delays into the shared
 * `kutu`, then opens the page, clicks, and reads visible texts, accessible names and the box's
 * call log. Failures and delays are keyed by the logged call, such as "listele" or "ac u1", and
 * must be set before the step that makes that call. A delayed answer comes once `ilerlet` has
 * moved the clock far enough, which lets a test close a sheet, drop the session or destroy the
 * window in between.
 */
#include "Kovenar/Sayfalar/Tebligat/TebligatlarEkrani.h"

#include "Kovenar/Sayfalar/Tebligat/AcmaSorusu.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatSatiriGorunumu.h"
#include "Kovenar/Sayfalar/Tebligat/UetsTebligatSayfasi.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "Testler/Ciftler/EkranTesti.h"
#include "Testler/Ciftler/Json.h"
#include "Testler/Ciftler/Masaustu.h"

#include <QStandardPaths>

namespace kovenar::arayuz {
namespace {

using deneme::dondur;
using Durum = UetsOturumu::Durum;

class TebligatlarEkraniTesti : public deneme::EkranTesti
{
protected:
    // The state is set before the page is built, so the page finds a live session at its very
    // start instead of seeing one arrive.
    void bagliAc()
    {
        kutu.oturum.durum = Durum::bagli;
        ac<TebligatlarEkrani>();
    }
    QList<TebligatSatiriGorunumu*> satirlar() const
    {
        auto hepsi = pencere->findChildren<TebligatSatiriGorunumu*>();
        // findChildren also returns hidden rows. Without this filter the counts and the row
        // indexes used by the tests would not match what the user sees.
        hepsi.removeIf([](const QWidget* satir) { return !satir->isVisible(); });
        return hepsi;
    }
    void satiraBas(int sira)
    {
        // The rows are looked up anew at each click, because a reloaded list may have replaced the
        // widgets. The index must exist, as `at` does not accept one out of range.
        satirlar().at(sira)->click();
        dondur();
    }
    void ilerlet(qint64 ms)
    {
        saat.ilerlet(ms);
        dondur();
    }
    // Changes the session and the model's component state together. The session goes first, so
    // whatever reacts to the new map already reads the new session; the map is edited as a copy
    // and assigned whole.
    void bilesenOldu(Durum durum, BaglantiDurumu bilesen)
    {
        kutu.oturum.durum = durum;
        auto harita = *model.bilesenler;
        harita[Bilesen::uets].durum = bilesen;
        model.bilesenler.ata(harita);
        dondur();
    }
    AcmaSorusu* soru() const { return pencere->findChild<AcmaSorusu*>(); }
    UetsTebligatSayfasi* ayrinti() const { return pencere->findChild<UetsTebligatSayfasi*>(); }
    // An opening is logged as "ac " and the id, so an empty list here proves that nothing was
    // opened on the server.
    QStringList acilanlar() const { return kutu.cagrilar.filter(u"ac "_s); }

    // A reference and not a copy: what a test writes here is what the page's own services answer
    // with.
    ornekler::OnizlemeTebligatlari& kutu = onizleme.panelServisleri.tebligatlar;
};

TEST_F(TebligatlarEkraniTesti, WhatMayBeUnreadOpensOnlyByItsButton)
{
    bagliAc();
    // Unread, and of unknown state.
    for (const int sira : {0, 1}) {
        EXPECT_EQ(satirlar()[sira]->accessibleDescription(), u"Açmadan önce onay istenir"_s);
        for (const QString& odakta : {u"Aç (tebellüğ)"_s, u"Vazgeç"_s}) {
            // Two rows, two focused buttons and three keys give twelve rounds. Even Enter on the
            // focused open button merely closes the question; that none of the rounds opened
            // anything is checked once, by the empty log further down.
            for (const Qt::Key tus : {Qt::Key_Return, Qt::Key_Enter, Qt::Key_Escape}) {
                satiraBas(sira);
                ASSERT_TRUE(soru());
                dugme(odakta)->setFocus();
                QTest::keyClick(dugme(odakta), tus);
                dondur();
                EXPECT_FALSE(soru());
            }
        }
    }
    // Stands for the second click of a double click on the row, which would land on the open
    // button. The interval is ten minutes just while the question appears, so the click is
    // expected to be ignored by the value in force at that moment. It is put back at once because
    // it holds for the whole application.
    const int aralik = QApplication::doubleClickInterval();
    QApplication::setDoubleClickInterval(600'000);
    satiraBas(0);
    QApplication::setDoubleClickInterval(aralik);
    QTest::mouseClick(dugme(u"Aç (tebellüğ)"_s), Qt::LeftButton);
    EXPECT_EQ(acilanlar(), QStringList());

    // The ignored click has left the question open, so its text can still be read.
    EXPECT_TRUE(
        yazilar(soru()).contains(u"Ankara 3. Asliye Hukuk Mahkemesi\nEsas: 2026/418\nBarkod: RR000000001TR"));
    // The day of service moves even when the list cannot be read again.
    kutu.hatalar.insert(u"listele"_s, KovenarHatasi(u"YANIT"_s, u"Ağ yok."_s, 502));
    auto* onay = dugme(u"Aç (tebellüğ)"_s);
    // Both clicks come before events run, as with an impatient user. The exact comparison below
    // fails if the second one sends another opening.
    onay->click();
    onay->click();
    dondur();
    EXPECT_EQ(acilanlar(), QStringList{u"ac u1"_s});
    EXPECT_TRUE(satirlar()[0]->accessibleName().endsWith(u"tebliğ sayılır 13.10.2025, Açıldı 09.10.2025"));
    bas(u"Kapat"_s);
    // This row is u2, which opens without a question: the call is in the log right after the
    // click.
    satiraBas(3);
    EXPECT_EQ(acilanlar().back(), u"ac u2"_s);
}

TEST_F(TebligatlarEkraniTesti, AFailedOpeningAsksAgainAndALateOneStaysOutOfTheNextSheet)
{
    bagliAc();
    // The error leaves open whether the server has opened it. The page therefore reads the list
    // again, which is why "listele" is the last call, and a retry has to ask once more: the count
    // of openings stays at one.
    kutu.hatalar.insert(u"ac u1"_s, KovenarHatasi(u"BELIRSIZ"_s, u"Açılmış olabilir."_s, 500));
    satiraBas(0);
    bas(u"Aç (tebellüğ)"_s);
    EXPECT_EQ(kutu.cagrilar.back(), u"listele"_s);
    bas(u"Yeniden dene"_s);
    EXPECT_EQ(acilanlar().size(), 1);
    bas(u"Vazgeç"_s);
    bas(u"Kapat"_s);

    // The answer for u5 is still on its way when its sheet is closed and the next row's sheet is
    // opened. When it arrives after 1000 ms, its number 2025/903 must not replace 2025/7781.
    kutu.gecikmeler[u"ac u5"_s] = 1000;
    satiraBas(2);
    bas(u"Kapat"_s);
    satiraBas(3);
    ilerlet(1000);
    EXPECT_TRUE(yazilar(ayrinti()).contains(u"2025/7781"));
    EXPECT_FALSE(yazilar(ayrinti()).contains(u"2025/903"));
}

TEST_F(TebligatlarEkraniTesti, ADocumentComesAlsoWhenSheHasLeftThePage)
{
    const deneme::Masaustu masaustu;
    const QTemporaryDir ev;
    const QByteArray oncekiEv = qgetenv("HOME");
    // Declared after the temporary folder and so destroyed before it: HOME points back to its old
    // value by the time the folder is removed. Without the changed HOME the test would write into
    // the real download folder.
    const auto geri = qScopeGuard([&] { qputenv("HOME", oncekiEv); });
    qputenv("HOME", QFile::encodeName(ev.path()));
    kutu.gecikmeler[u"indir u5"_s] = 1000;
    const auto isteyipAyril = [&] {
        bagliAc();
        satiraBas(2);
        bas(u"Aç"_s);
        // The window is destroyed while the download is still waiting for its 1000 ms, so what
        // follows must work without the page.
        pencere.reset();
        ilerlet(1000);
    };
    isteyipAyril();
    // One turn of the event loop may not be enough for saving and opening the file, so this waits
    // for the condition itself.
    EXPECT_TRUE(dondur([&] { return !masaustu.acilanlar().isEmpty(); }));
    EXPECT_EQ(
        masaustu.acilanlar(),
        QStringList{QStandardPaths::writableLocation(QStandardPaths::DownloadLocation) + u"/ornek.pdf"_s});
    EXPECT_EQ(*model.hataIletisi, std::nullopt);

    // With the page gone the failure has to reach the user through the model. The delay set above
    // still applies, so this one too fails after the window is destroyed.
    kutu.hatalar.insert(u"indir u5"_s, KovenarHatasi(u"YANIT"_s, u"Ağ yok."_s, 502));
    isteyipAyril();
    EXPECT_EQ(*model.hataIletisi, u"“Ödeme emri.pdf” indirilemedi: Ağ yok."_s);
}

TEST_F(TebligatlarEkraniTesti, ASavedRowConnectsFirstAndTheLiveListDecides)
{
    // The saved list says read while the live one still says unread. If the saved state were
    // believed, the click would open the notification without asking.
    kutu.kayitlilar[0].durum = TebligatDurumu::okundu;
    // Leaves one saved row without a counterpart in the live inbox; it is the row clicked last in
    // this test.
    kutu.kutu.removeLast();
    ac<TebligatlarEkrani>();
    // Set after the page is open, so the failed connection comes from the click on the row. The
    // notice that it is connecting must be gone again afterwards.
    kutu.girisSonucu = {.hata = u"Kart yok."_s};
    satiraBas(0);
    EXPECT_TRUE(yazilar().contains(u"bağlanılamadı: Kart yok."));
    EXPECT_FALSE(yazilar().contains(TebligatKutusu::acmaBaglaniyor));

    kutu.girisSonucu = {Durum::bagli};
    satiraBas(0);
    // That there is a button to cancel with shows the question was asked, although the saved row
    // is marked as read.
    bas(u"Vazgeç"_s);
    satiraBas(4);
    EXPECT_TRUE(yazilar().contains(TebligatKutusu::gelenKutusundaYok));
    EXPECT_EQ(acilanlar(), QStringList());
}

TEST_F(TebligatlarEkraniTesti, NothingOfOneSessionGoesOverIntoTheNext)
{
    // A row that marks the first session: if it is still seen after the change of session,
    // something was carried over.
    kutu.kutu.append({.id = u"onceki"_s, .merci = u"Öncekinin"_s, .gonderim = u"01.01.2020 10:00"_s});
    const auto oncekininVar = [&] {
        return std::ranges::any_of(satirlar(), [](const QWidget* satir) {
            return satir->accessibleName().startsWith(u"Öncekinin");
        });
    };
    bagliAc();
    EXPECT_TRUE(oncekininVar());
    // Set after the first list has arrived, so it holds up the reading that follows the opening of
    // row 2. That reading is still pending when the session ends.
    kutu.gecikmeler[u"listele"_s] = 1000;
    satiraBas(2);
    bas(u"Kapat"_s);
    satiraBas(0);
    bilesenOldu(Durum::sureDoldu, BaglantiDurumu::kopuk);
    EXPECT_FALSE(soru());
    EXPECT_TRUE(yazilar().contains(u"Oturum düştü"));

    // The new session's inbox is empty and answers without delay. The clock then passes the moment
    // at which the old session's answer was due, and that answer must change nothing.
    kutu.kutu.clear();
    kutu.gecikmeler.clear();
    bilesenOldu(Durum::bagli, BaglantiDurumu::bagli);
    ilerlet(1000);
    EXPECT_FALSE(oncekininVar());
    // The live inbox is empty here, so the rows seen must be saved ones. Without any row, the
    // check above would pass on a blank page too.
    EXPECT_GT(satirlar().size(), 0) << "an empty inbox proves nothing";
    EXPECT_FALSE(yazilar().contains(u"başka bir UETS kutusuna ait"));
}

TEST_F(TebligatlarEkraniTesti, AnOpeningThatWaitsForTheListEndsWithItsSession)
{
    // With the live list held back, the click falls on a saved row and its opening has to wait.
    // The disconnect must end that wait, or the question would appear in the session that follows.
    kutu.gecikmeler[u"listele"_s] = 1000;
    bagliAc();
    satiraBas(0);
    bas(u"Bağlantıyı kes"_s);
    kutu.gecikmeler.clear();
    kutu.girisSonucu = {Durum::bagli};
    bas(u"Bağlan"_s);
    ilerlet(1000);
    EXPECT_FALSE(soru());
    EXPECT_EQ(acilanlar(), QStringList());
}

TEST_F(TebligatlarEkraniTesti, ARefusedPinIsNeverTriedAgainByItself)
{
    // With this set the page logs in by itself when opened, logged as "oto". The refused PIN makes
    // that attempt the one that may not be repeated, since more tries could lock the card.
    kutu.uyapBagli = true;
    kutu.girisSonucu = {.pinKoruma = true};
    ac<TebligatlarEkrani>();
    EXPECT_TRUE(yazilar().contains(TebligatKutusu::kayitliPinReddedildi));
    // Not even after a session that came from elsewhere.
    for (const Durum durum : {Durum::bagliDegil, Durum::bagli, Durum::sureDoldu, Durum::sureDoldu}) {
        // The state is changed behind the page's back, and a minute passes each time so that its
        // timers can notice. The expired state comes twice to cover a session that stays expired.
        kutu.oturum.durum = durum;
        ilerlet(60'000);
    }
    EXPECT_EQ(kutu.cagrilar.count(u"oto"_s), 1);

    // A login by the user's own click is still allowed and succeeds; the count of automatic ones
    // must stay at one through it and after the disconnect.
    kutu.girisSonucu = {Durum::bagli};
    bas(u"Bağlan"_s);
    ilerlet(60'000);
    bas(u"Bağlantıyı kes"_s);
    ilerlet(60'000);
    EXPECT_EQ(kutu.cagrilar.count(u"oto"_s), 1) << "nor after the user's disconnect";
}

TEST_F(TebligatlarEkraniTesti, FollowsAWindowLogInAndStopsAskingWhenItIsLeft)
{
    ac<TebligatlarEkrani>();
    bas(u"e-Devlet ile giriş"_s);
    EXPECT_FALSE(dugme(u"Bağlan"_s)->isEnabled());
    // The page is not told of the closed window. It finds the message by asking for the session
    // again as the three seconds pass.
    kutu.oturum = {Durum::bagliDegil, u"Giriş penceresi kapatıldı."_s};
    ilerlet(3'000);
    EXPECT_TRUE(yazilar().contains(u"Giriş penceresi kapatıldı."));

    bas(u"e-Devlet ile giriş"_s);
    kutu.oturum = {Durum::bagli};
    kutu.hatalar.insert(u"listele"_s, KovenarHatasi(u"UETS_HATA"_s, u"Bakım"_s, 502));
    // With no saved rows and a failing list the page has nothing to show. It must give the error
    // and not claim that there are no notifications.
    kutu.kayitlilar.clear();
    QTest::keyClick(pencere.get(), Qt::Key_R, Qt::ControlModifier);
    ilerlet(3'000);
    EXPECT_TRUE(yazilar().contains(u"Bakım"));
    EXPECT_FALSE(yazilar().contains(u"tebligat yok"));

    bas(u"Bağlantıyı kes"_s);
    bas(u"e-Devlet ile giriş"_s);
    // Destroyed while a login is being followed. The log is cleared afterwards, so a single call
    // in the next two minutes would show a timer that outlived the page.
    pencere.reset();
    kutu.cagrilar.clear();
    ilerlet(120'000);
    EXPECT_EQ(kutu.cagrilar, QStringList());
}

TEST_F(TebligatlarEkraniTesti, TheArchivesCopyIsShownWhenTheServerFails)
{
    const QTemporaryDir klasor;
    altyapi::BellekKasasi kasa;
    hizmet::YerelArsivHizmeti arsiv({klasor.path(), kasa, saat});
    const auto kimlik = hizmet::ArsivKimligi::tc(u"10000000146"_s, {}, hizmet::ArsivTuru::avukat);
    // The identity is stored first, because its result is the key under which the list is written.
    // In this record the list says DELIVERY, while the detail says RETRIEVAL with a read time; the
    // detail must win, so the row counts as opened on 04.03.2025.
    deneme::bekle(arsiv.arsiv.yaz(*deneme::bekle(arsiv.arsiv.kimlikKaydet(kimlik)),
                                  hizmet::ArsivAdi::tebligatlar, json(R"({
        "liste":[{"id":"u1","status":"DELIVERY","inserttime":"03.03.2025 16:20"}],
        "detaylar":{"u1":{"detay":{"detay":{"status":"RETRIEVAL","readtime":"04.03.2025 09:00"}}}}})")));
    onizleme.kaynakServisleri.arsivHizmeti = &arsiv;
    kutu.hatalar.insert(u"kayitli"_s, KovenarHatasi(u"AG"_s, u"Ağ yok."_s, 503));
    kutu.hatalar.insert(u"listele"_s, KovenarHatasi(u"YANIT"_s, u"Ağ yok."_s, 502));
    for (const Durum durum : {Durum::bagliDegil, Durum::bagli}) {
        pencere.reset();
        kutu.oturum.durum = durum;
        ac<TebligatlarEkrani>();
        EXPECT_TRUE(dondur([&] {
            // While connected, the server's error must be shown beside the archived row and not in
            // place of it.
            return satirlar().size() == 1 && (durum != Durum::bagli || yazilar().contains(u"Ağ yok."));
        }));
        EXPECT_TRUE(yazilar().contains(u"bu bilgisayarda saklanan veriler (TC "_s + kimlik.tcMaske));
        // The arrival on 03.03.2025 plus five days gives 08.03.2025 as the day of service, though
        // it was opened on 04.03.2025.
        for (const QWidget* satir : satirlar())
            EXPECT_TRUE(satir->accessibleName().endsWith(u"tebliğ sayılır 08.03.2025, Açıldı 04.03.2025"));
    }

    // It is no lack of a connection while the live list is on its way.
    pencere.reset();
    // The loop has left the session connected, and the list is still set to fail, now after 1000
    // ms. Until then the page must say that it is loading; the lack of a connection may be named
    // once the failure is in.
    kutu.gecikmeler[u"listele"_s] = 1000;
    ac<TebligatlarEkrani>();
    EXPECT_TRUE(dondur([&] { return satirlar().size() == 1 && yazilar().contains(u"Yükleniyor…"); }));
    EXPECT_FALSE(yazilar().contains(u"Bağlantı yok"));
    kutu.gecikmeler.clear();
    ilerlet(1000);
    EXPECT_TRUE(yazilar().contains(u"Bağlantı yok") && !yazilar().contains(u"Yükleniyor…"));

    // She has read it before.
    satiraBas(0);
    // An ASSERT, because the sheet is used right after. The sheet is filled from the archive, so
    // no opening goes to the server.
    ASSERT_TRUE(dondur([&] { return ayrinti() != nullptr; }));
    EXPECT_TRUE(yazilar(ayrinti()).contains(u"04.03.2025 09:00"));
    EXPECT_EQ(acilanlar(), QStringList());
    bas(u"Kapat"_s);

    // In the session's own inbox it is unread.
    kutu.hatalar.clear();
    // Guards the index: with an empty list the missing question fails the test instead of the run
    // ending in `satirlar().at`.
    if (!satirlar().isEmpty())
        satiraBas(0);
    EXPECT_TRUE(soru());
    EXPECT_EQ(acilanlar(), QStringList());

    pencere.reset();
    kutu.oturum.durum = Durum::bagliDegil;
    ac<TebligatlarEkrani>();
    // The server's rows may come before the archive's.
    TebligatSatiriGorunumu* eski = nullptr;
    // Waits for the row by its opening date and not by its index, as the rows of two sources
    // arrive in no fixed order.
    ASSERT_TRUE(dondur([&] {
        for (auto* satir : satirlar()) {
            if (satir->accessibleName().endsWith(u"Açıldı 04.03.2025"))
                eski = satir;
        }
        return eski != nullptr;
    }));
    eski->click();
    EXPECT_TRUE(dondur([&] { return ayrinti() != nullptr; }));
    bilesenOldu(Durum::bagli, BaglantiDurumu::bagli);
    ilerlet(1000);
    EXPECT_TRUE(ayrinti()) << "UETS has connected while she reads";
    // The window belongs to the fixture and would outlive the archive service and vault, which are
    // locals of this test. It has to go first.
    pencere.reset();
}

TEST_F(TebligatlarEkraniTesti, ShowsWhatAnyListOfOneInboxKnowsAndNothingOfAnother)
{
    const QTemporaryDir klasor;
    altyapi::BellekKasasi kasa;
    hizmet::YerelArsivHizmeti arsiv({klasor.path(), kasa, saat});
    const auto kimlik = hizmet::ArsivKimligi::tc(u"10000000146"_s, {}, hizmet::ArsivTuru::avukat);
    const auto arsivle = [&](qint64 an) {
        JSONDegeri kayit = json(R"({"liste":[
        {"id":"u1","status":"DELIVERY","inserttime":"08.10.2025 11:53","barcode":"RR000000001TR"},
        {"id":"eski","status":"RETRIEVAL","inserttime":"03.03.2025 16:20","barcode":"RR7"}]})");
        // The time stamp is put in apart from the text, so that the caller decides how old the
        // record is.
        kayit.ayarla(u"ts"_s, an);
        deneme::bekle(arsiv.arsiv.yaz(*deneme::bekle(arsiv.arsiv.kimlikKaydet(kimlik)),
                                      hizmet::ArsivAdi::tebligatlar, kayit));
    };
    arsivle(1);
    onizleme.kaynakServisleri.arsivHizmeti = &arsiv;
    Sahip giren;
    // Captures `giren` by reference, so later assignments change whose session the archive
    // reports. While it is unset, the owner is unknown.
    arsiv.uetsOturumu = [&] { return PortalOturumBilgisi{BaglantiDurumu::bagli, 1, giren}; };
    kutu.kayitlilar.append({.id = u"s"_s, .barkod = u"RR8"_s, .dusme = saat.simdiMs()});
    const auto satirSayisi = [&](qsizetype sayi) {
        return dondur([&] { return satirlar().size() == sayi; });
    };
    // The office has opened it since.
    kutu.kayitlilar[0].durum = TebligatDurumu::okundu;
    kutu.kayitlilar[0].okunma = kutu.kayitlilar[0].dusme;
    // The status is the last part of the accessible name, after the final comma and space.
    const auto ilkinDurumu = [&] { return satirlar()[1]->accessibleName().section(u", "_s, -1); };
    ac<TebligatlarEkrani>();
    bilesenOldu(Durum::bagliDegil, BaglantiDurumu::kapali);
    EXPECT_TRUE(satirSayisi(5)) << "the server's and the archive's";
    EXPECT_EQ(ilkinDurumu(), u"Açıldı 08.10.2025"_s);
    bilesenOldu(Durum::bagli, BaglantiDurumu::bagli);
    EXPECT_TRUE(satirSayisi(7));
    EXPECT_EQ(ilkinDurumu(), u"Açılmamış"_s) << "there the live list decides";

    kutu.kutu.prepend({.id = u"u9"_s, .merci = u"Yeni"_s, .gonderim = u"09.10.2025 11:53:20"_s});
    // Nothing has told the page of u9 yet. The signal makes it read the list again, and seven rows
    // become eight.
    Q_EMIT onizleme.bildirimler.gosterildi(Bilesen::uets);
    EXPECT_TRUE(satirSayisi(8)) << "a click on the notice finds it";
    kutu.kutu.prepend({.id = u"u10"_s, .merci = u"Daha yeni"_s, .gonderim = u"09.10.2025 11:54"_s});
    // Fifteen minutes without any click: the page must read again by itself to find u10, the ninth
    // row.
    ilerlet(900'000);
    EXPECT_TRUE(satirSayisi(9)) << "nor does an open page grow old";

    bilesenOldu(Durum::bagliDegil, BaglantiDurumu::kapali);
    // The other inbox uses the id u1 as well, with a different barcode. Rows matched by id alone
    // would mix his notification with hers.
    kutu.kutu = {{.id = u"u1"_s, .merci = u"Misafirin"_s, .barkod = u"RR5"_s}};
    giren = u"20000000282"_s;
    kutu.gecikmeler[u"listele"_s] = 1000;
    bilesenOldu(Durum::bagli, BaglantiDurumu::bagli);
    // Her rows must be gone before his list arrives, not merely once it replaces them.
    EXPECT_TRUE(dondur([&] { return satirlar().isEmpty() && yazilar().contains(u"Yükleniyor…"); }))
        << "his list is on its way";
    kutu.gecikmeler.clear();
    ilerlet(1000);
    EXPECT_TRUE(satirSayisi(1));
    EXPECT_TRUE(satirlar().value(0)->accessibleName().startsWith(u"Misafirin, , düşme —, tebliğ sayılır —"));
    EXPECT_TRUE(dondur([&] { return yazilar().contains(u"başka bir UETS kutusuna ait"); }));
    giren.reset();
    bilesenOldu(Durum::bagliDegil, BaglantiDurumu::kapali);
    EXPECT_TRUE(satirSayisi(5));

    // One new notification, or none, hides nothing of hers.
    giren = u"10000000146"_s;
    // The live list shares nothing with the stored rows, but the session's owner is the archive's
    // owner. So the new row joins the five others and makes six.
    kutu.kutu = {{.id = u"yeni"_s, .merci = u"Yeni"_s, .barkod = u"RR9"_s}};
    bilesenOldu(Durum::bagli, BaglantiDurumu::bagli);
    EXPECT_TRUE(satirSayisi(6));
    kutu.kutu.clear();
    Q_EMIT onizleme.bildirimler.gosterildi(Bilesen::uets);
    EXPECT_TRUE(satirSayisi(5));

    // Another lawyer's card has connected the portal, and what the account took in is known to be of the
    // first one's inbox, at no moment beside the other's.
    kutu.kayitlilar.append({.id = u"s7"_s, .barkod = u"RR7"_s, .dusme = saat.simdiMs()});
    giren = u"20000000282"_s;
    // The saved row s7 carries the barcode RR7 of the archived "eski", which ties the account's
    // list to the first owner although the ids differ. The second owner is now known to the
    // archive too, so being known there is not enough to be taken for the account's owner.
    deneme::bekle(arsiv.arsiv.kimlikKaydet(hizmet::ArsivKimligi::tc(*giren, {}, hizmet::ArsivTuru::avukat)));
    kutu.kutu = {{.id = u"digerinin"_s, .merci = u"Diğerinin"_s, .barkod = u"RR10"_s}};
    bilesenOldu(Durum::bagliDegil, BaglantiDurumu::kapali);
    bilesenOldu(Durum::bagli, BaglantiDurumu::bagli);
    const auto digerininVar = [&] {
        return std::ranges::any_of(satirlar(), [](const QWidget* satir) {
            return satir->accessibleName().startsWith(u"Diğerinin");
        });
    };
    EXPECT_TRUE(dondur(digerininVar));
    EXPECT_EQ(satirlar().size(), 1);
    EXPECT_TRUE(dondur([&] { return yazilar().contains(u"başka bir UETS kutusuna ait"); }));
    // Counted again once the notice is up, as rows read in the meantime must not have joined the
    // other lawyer's.
    EXPECT_EQ(satirlar().size(), 1);
    bilesenOldu(Durum::bagliDegil, BaglantiDurumu::kapali);
    EXPECT_TRUE(dondur([&] { return !digerininVar() && satirlar().size() == 4; }))
        << "the account's own, whoever connected last";
    // As the archive and its vault end with this test, the window must be destroyed before them.
    pencere.reset();
}

TEST_F(TebligatlarEkraniTesti, SearchesFiltersAndPages)
{
    // With the five already in the inbox this makes 26, one more than a page of 25 holds. The
    // subject has markup that must appear as plain text, and the date cannot be parsed: it is
    // shown as written, with no day of service.
    for (int i = 0; i < 21; ++i)
        kutu.kutu.append({.id = u"e%1"_s.arg(i), .konu = u"<b>Eski</b>"_s, .gonderim = u"dün"_s});
    bagliAc();
    EXPECT_EQ(satirlar().size(), 25);
    EXPECT_EQ(satirlar().at(0)->accessibleName(),
              u"—, <b>Eski</b>, düşme dün, tebliğ sayılır —, Bilinmiyor"_s);
    bas(u"Sonraki"_s);
    EXPECT_TRUE(yazilar().contains(u"26–26 / 26"));
    // Choosing a filter goes back to the first page, hence 25 rows again and not the single one of
    // page two.
    bas(u"Tümü"_s);
    EXPECT_TRUE(dugme(u"Tümü"_s)->isChecked());
    EXPECT_EQ(satirlar().size(), 25);
    pencere->findChild<QLineEdit*>()->setText(u"İCRA"_s);
    dondur();
    EXPECT_EQ(satirlar().size(), 1);
    // The label still counts 24 although the search has left one row: the number ignores the
    // search, while the rows obey both.
    bas(u"Okunmamış (24)"_s);
    EXPECT_EQ(satirlar().size(), 1) << "it counts as served, but was never opened";
    pencere->findChild<QLineEdit*>()->setText(u"Bursa"_s);
    dondur();
    EXPECT_TRUE(yazilar().contains(u"Filtreye uygun tebligat yok."));
}

TEST_F(TebligatlarEkraniTesti, TheSwitchShowsWhatTheServerHas)
{
    ac<TebligatlarEkrani>();
    bas(u"Şimdi eşitle"_s);
    EXPECT_TRUE(yazilar().contains(u"e-Tebligat: "_s + EsitlemeParcasi::sonucMetni(u"uets_bagli_degil"_s)));
    kutu.hatalar.insert(u"ayar"_s, KovenarHatasi(u"X"_s, {}, 500));
    // The second round shows that a failed change does not turn the remembered value either: the
    // switch is back on both times.
    for (int i = 0; i < 2; ++i) {
        pencere->findChild<Anahtar*>()->click();
        dondur();
        EXPECT_TRUE(yazilar().contains(u"Değiştirilemedi."));
        EXPECT_TRUE(pencere->findChild<Anahtar*>()->isChecked());
    }
}

} // namespace
} // namespace kovenar::arayuz
