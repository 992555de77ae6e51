/*
 * Checks how the editor keeps a draft in step with its server copy while keys are typed,
 * asistanYazar changes the draft elsewhere, or the server is away, slow or loses answers. Many
 * tests type, move the clock by 1500 ms for a save or 4000 ms for a check of the server's version,
 * and then compare metin(), the editor's text, with sunucuMetni(), the stored one. Others cover
 * the approval page, keyboard focus, closing and signing out.
 */
#include "EditorTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

const QString catismaIletisi = u"Taslak siz düzenlerken"_s;
const QString guncellendi = u"en son hâli yüklendi"_s;
const QString soru = u"kaydedilsin mi?"_s;

class TaslakDuzenlemeTesti : public EditorTesti
{
protected:
    void taslakAc(const QString& icerik = u"ilk"_s)
    {
        // A window must be active before the draft opens; the list plays the one she clicked in.
        // Where a test has already activated its own field, the list stays hidden.
        if (!QApplication::activeWindow()) {
            liste.show();
            liste.activateWindow();
            EXPECT_TRUE(QTest::qWaitForWindowActive(&liste));
        }
        id = defter.ekle({.baslik = u"Cevap"_s, .evrakTuru = u"Beyan"_s, .metin = icerik}).id;
        kullan(Pencere::taslakAc(editorOrtami, sunucudaki(), [this](const Taslak&) { ++bildirilen; }));
    }
    Taslak sunucudaki() const { return defter.ayrinti(id).taslak; }
    QString sunucuMetni() const
    {
        // A draft may be stored as plain text, as asistanYazar writes it, or as a document. What
        // cannot be parsed is returned as it stands, so both compare alike.
        const auto okunan = uyap::UdfBelgeOkuyucu::oku(sunucudaki().metin);
        return okunan ? UdfMetinCozucu::duzMetin(okunan->bloklar) : sunucudaki().metin;
    }
    void asistanYazar(const QString& icerik, const QString& baslik = u"Cevap"_s)
    {
        // Names the version the server holds now as the one being replaced, so this edit itself is
        // not outdated.
        defter.duzenle(id, baslik, u"Beyan"_s, icerik, *sunucudaki().icerikSha256);
    }
    void sunucuYok(bool yok)
    {
        panel.taslaklar.hata =
            yok ? std::make_exception_ptr(KovenarHatasi(u"AG"_s, u"Sunucu yok."_s, 0)) : nullptr;
    }

    QWidget liste; // where she has clicked it
    QString id;
    int bildirilen = 0;
};

TEST_F(TaslakDuzenlemeTesti, savesOnceAfterTheLastKeyAndNeverWhatIsUntouched)
{
    taslakAc();
    // A dead key that is begun and then cancelled changes no text, so the 2000 ms below must not
    // lead to a save.
    QInputMethodEvent yarim(u"^"_s, {}), vazgecildi;
    QApplication::sendEvent(sayfa, &yarim);
    QApplication::sendEvent(sayfa, &vazgecildi);
    gecsin(2000);
    // Three keys 1000 ms apart: 3000 ms after the first nothing is saved, because each change
    // restarts the wait. The title change restarts it once more, and 1500 ms later one save
    // carries both.
    for (const char* harf : {"a", "b", "c"}) {
        yaz(QString::fromLatin1(harf));
        gecsin(1000);
    }
    EXPECT_EQ(panel.kayitlar, 0);
    belge->baslikAyarla(u"  İkinci cevap "_s);
    EXPECT_TRUE(gorunur(u"Değişiklikler kaydediliyor…"_s));
    gecsin(1500);
    EXPECT_EQ(panel.kayitlar, 1);
    EXPECT_EQ(sunucuMetni(), u"ilkabc"_s);
    EXPECT_EQ(sunucudaki().baslik, u"İkinci cevap"_s);
    EXPECT_TRUE(gorunur(u"Kaydedildi"_s));
    EXPECT_EQ(bildirilen, 1);
    EXPECT_EQ(Pencere::taslakAc(editorOrtami, sunucudaki()), editor);
    EXPECT_FALSE(dugme(u"UYAP'a gönder"_s, editor));
}

TEST_F(TaslakDuzenlemeTesti, textThatOnlyBeginsLikeXmlOpensAsPlainText)
{
    taslakAc(u"<template> diye başlayan dilekçe"_s);
    EXPECT_EQ(metin(), u"<template> diye başlayan dilekçe"_s);
}

TEST_F(TaslakDuzenlemeTesti, typingDuringASaveWaitsForItsAnswer)
{
    taslakAc();
    panel.yanitlarBekler = true;
    yaz(u"1"_s);
    gecsin(1500);
    yaz(u"2"_s);
    // The first save is still unanswered, so neither this pause nor the 4000 ms after it may send
    // anything: one save counted, one answer held.
    gecsin(1500);
    gecsin(4000);
    EXPECT_EQ(panel.kayitlar, 1);
    EXPECT_EQ(panel.bekleyenler.size(), 1) << "no check runs beside a save";
    yanitlarGelsin();
    EXPECT_EQ(panel.kayitlar, 2);
    EXPECT_EQ(sunucuMetni(), u"ilk12"_s);
    EXPECT_EQ(belge->kayit(), Kayit::kaydedildi);
}

TEST_F(TaslakDuzenlemeTesti, aCheckThatWasAskedBeforeASaveIsDropped)
{
    taslakAc();
    panel.yanitlarBekler = true;
    gecsin(4000);
    // New requests pass again while the answer to the old check, taken when the text was "ilk",
    // stays in the list. The save goes through first; loading the late answer would then put "ilk"
    // over "ilk yeni".
    panel.yanitlarBekler = false;
    yaz(u" yeni"_s);
    gecsin(1500);
    yanitlarGelsin();
    EXPECT_EQ(metin(), u"ilk yeni"_s);
}

TEST_F(TaslakDuzenlemeTesti, takesAnotherVersionWhenNothingIsUnsavedAndLocksWhenItIsClosed)
{
    taslakAc();
    tus(Qt::Key_Right);
    asistanYazar(u"asistanın metni"_s);
    gecsin(4000);
    EXPECT_EQ(metin(), u"asistanın metni"_s);
    EXPECT_EQ(sayfa->alan()->textCursor().position(), 1);
    EXPECT_TRUE(gorunur(guncellendi));
    tikla(u"Tamam"_s);

    defter.reddet(id, {});
    gecsin(4000);
    yaz(u"x"_s);
    tus(Qt::Key_Return);
    gecsin(4000);
    EXPECT_EQ(metin(), u"asistanın metni"_s);
    EXPECT_TRUE(gorunur(u"Salt okunur (Reddedildi)"_s));
    EXPECT_FALSE(gorunur(guncellendi));
    EXPECT_FALSE(dugme(u"Kaydet"_s, editor));
    EXPECT_EQ(panel.kayitlar, 0);
}

TEST_F(TaslakDuzenlemeTesti, undoTakesTheAssistantsVersionBack)
{
    taslakAc();
    yaz(u" ve benim"_s);
    gecsin(1500);
    asistanYazar(u"onların"_s);
    gecsin(4000);
    ASSERT_EQ(metin(), u"onların"_s);
    // Loading a version is an undo step like typing. The text that undo brings back counts as an
    // edit, so it is saved after the usual pause, and the save leaves redo intact.
    tus(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(metin(), u"ilk ve benim"_s);
    gecsin(1500);
    EXPECT_EQ(sunucuMetni(), u"ilk ve benim"_s);
    tus(Qt::Key_Y, Qt::ControlModifier);
    EXPECT_EQ(metin(), u"onların"_s);
}

TEST_F(TaslakDuzenlemeTesti, aConflictWaitsForTheLawyersChoice)
{
    taslakAc();
    yaz(u" benim"_s);
    asistanYazar(u"onların"_s);
    gecsin(1500);
    ASSERT_TRUE(gorunur(catismaIletisi));
    yaz(u"ki"_s);
    gecsin(4000);
    // One attempt was counted although it was refused; the later "ki" is not sent while the
    // conflict is open, and the callback has not run.
    EXPECT_EQ(panel.kayitlar, 1);
    EXPECT_EQ(bildirilen, 0);

    // The conflict shown is about "onların". This newer version has not been seen, so the first
    // click is refused and a second one is needed to overwrite it.
    asistanYazar(u"görülmemiş"_s);
    tikla(u"Benimkini kaydet"_s);
    EXPECT_EQ(sunucuMetni(), u"görülmemiş"_s) << "only the version that was shown is overwritten";
    tikla(u"Benimkini kaydet"_s);
    EXPECT_EQ(sunucuMetni(), u"ilk benimki"_s);
    EXPECT_FALSE(gorunur(catismaIletisi));

    yaz(u"!"_s);
    asistanYazar(u"son"_s);
    gecsin(1500);
    tikla(u"Onların sürümünü yükle"_s);
    EXPECT_EQ(metin(), u"son"_s);
    EXPECT_EQ(belge->kayit(), Kayit::kaydedildi);
}

TEST_F(TaslakDuzenlemeTesti, textWhoseSaveFailedIsNeverLoadedOver)
{
    taslakAc();
    sunucuYok(true);
    yaz(u" benim"_s);
    gecsin(1500);
    EXPECT_TRUE(gorunur(u"Sunucu yok."_s));
    sunucuYok(false);
    // Same text, new title: it does not clash with her unsaved text, so both survive. Further down
    // the text itself differs, which is a conflict.
    asistanYazar(u"ilk"_s, u"Yeni başlık"_s);
    gecsin(2500);
    gecsin(1500);
    EXPECT_EQ(sunucuMetni(), u"ilk benim"_s);
    EXPECT_EQ(sunucudaki().baslik, u"Yeni başlık"_s);

    sunucuYok(true);
    yaz(u"ki"_s);
    gecsin(1500);
    sunucuYok(false);
    asistanYazar(u"onların"_s);
    gecsin(4000);
    EXPECT_TRUE(gorunur(catismaIletisi));
    EXPECT_EQ(metin(), u"ilk benimki"_s);
}

TEST_F(TaslakDuzenlemeTesti, aSaveWhoseAnswerWasLostIsNoConflict)
{
    taslakAc();
    panel.yanitKaybolur = true;
    yaz(u"1"_s);
    gecsin(1500);
    // The server already holds "ilk1", though the editor was told of a failure. The next save
    // meets that version and has to recognise it as the editor's own.
    panel.yanitKaybolur = false;
    yaz(u"2"_s);
    gecsin(1500);
    gecsin(1500);
    EXPECT_EQ(sunucuMetni(), u"ilk12"_s);
    EXPECT_EQ(belge->kayit(), Kayit::kaydedildi);
}

TEST_F(TaslakDuzenlemeTesti, editsToADraftThatWasClosedMeanwhileCanGoToAFile)
{
    taslakAc();
    yaz(u" benim"_s);
    defter.reddet(id, {});
    gecsin(1500);
    gecsin(4000);
    EXPECT_TRUE(gorunur(u"Taslak onaylandığı ya da kapandığı için değiştirilemez."_s));
    EXPECT_FALSE(dugme(u"Yeniden dene"_s, editor)->isEnabled());
    // The folder does not exist, so writing fails and the document must stay a locked draft. The
    // second path works and turns it into an editable file.
    secilenYol = klasor.filePath(u"yok/kurtarılan.udf"_s);
    tikla(u"Benimkini dosyaya kaydet…"_s);
    EXPECT_TRUE(belge->saltOkunur());
    secilenYol = klasor.filePath(u"kurtarılan.udf"_s);
    tikla(u"Benimkini dosyaya kaydet…"_s);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"ilk benim"_s);
    EXPECT_FALSE(sayfa->alan()->isReadOnly());
    EXPECT_EQ(editor->windowTitle(), u"kurtarılan.udf"_s);
}

TEST_F(TaslakDuzenlemeTesti, approvalIsOfferedOnlyForWhatTheServerHas)
{
    const QString onay = u"Onay ve gönderim…"_s;
    taslakAc();
    sunucuYok(true);
    yaz(u" benim"_s);
    tikla(onay);
    EXPECT_TRUE(gorunur(u"kaydedilmeden taslak onaylanamaz"_s));
    EXPECT_TRUE(sayfa->isVisible());

    sunucuYok(false);
    // Two rounds, so that saving on the way to approval is also tried after a return to the text.
    // The first also sends " benim", left over from the failed attempt.
    for (const QString& beklenen : {u"ilk benim1"_s, u"ilk benim11"_s}) {
        yaz(u"1"_s);
        tikla(onay);
        EXPECT_FALSE(sayfa->isVisible());
        EXPECT_EQ(sunucuMetni(), beklenen);
        EXPECT_TRUE(gorunur(*sunucudaki().icerikSha256));
        tikla(u"Belgeye dön"_s);
    }
    EXPECT_FALSE(gorunur(u"kaydedilmeden taslak onaylanamaz"_s));

    yaz(u"!"_s);
    asistanYazar(u"onların"_s);
    tikla(onay);
    EXPECT_TRUE(gorunur(catismaIletisi));
}

TEST_F(TaslakDuzenlemeTesti, aCitizenIsNotPromisedAFilingAfterTheApproval)
{
    model.hesap.ata(ornekler::OnizlemeServisleri::ornekHesap(HesapTuru::vatandas));
    taslakAc();
    EXPECT_FALSE(dugme(u"Onay ve gönderim…"_s, editor));
    tikla(u"Onay…"_s);
    EXPECT_TRUE(gorunur(u"yalnız avukatlar gönderebilir"_s));
}

TEST_F(TaslakDuzenlemeTesti, onlyTheTextCountsAsReadInTheEditor)
{
    const QString onay = u"Onay ve gönderim…"_s, degismis = u"Taslak siz incelerken değişmiş"_s;
    taslakAc();
    // Leaves the approval, makes a change, gives it 4000 ms to be saved or fetched, and tells
    // whether the approval then warns of a change.
    const auto donulur = [&](const std::function<void()>& arada) {
        tikla(u"Belgeye dön"_s);
        arada();
        gecsin(4000);
        tikla(onay);
        return gorunur(degismis);
    };
    tikla(onay);
    tikla(u"Belgeye dön"_s);
    yaz(u" yeni"_s);
    gecsin(1500);
    panel.yanitlarBekler = true;
    tikla(onay);
    EXPECT_TRUE(gorunur(*sunucudaki().icerikSha256)) << "before the server has answered";
    yanitlarGelsin();
    EXPECT_FALSE(donulur([&] { yaz(u" benim"_s); }));
    EXPECT_FALSE(donulur([&] { belge->evrakTuruAyarla(u"Cevap"_s); }));
    EXPECT_FALSE(donulur([&] { asistanYazar(u"onların"_s); })) << "read in the editor";
    EXPECT_TRUE(donulur([&] {
        // An attachment is not part of the text, so reading in the editor does not cover it.
        defter.ekle(sunucudaki(), {{u"Ek.pdf"_s, u"application/pdf"_s, "%PDF-başka"}});
    }));
    EXPECT_TRUE(donulur([&] {
        Taslak taslak = sunucudaki();
        // The attachment is the same as before, so the case number alone makes the difference
        // here.
        taslak.dosya.dosyaNo = u"2025/413"_s;
        defter.ekle(taslak, {{u"Ek.pdf"_s, u"application/pdf"_s, "%PDF-başka"}});
    }));
}

TEST_F(TaslakDuzenlemeTesti, aFilingThatStaysSilentIsOfferedToBeSettled)
{
    taslakAc();
    tikla(u"Onay ve gönderim…"_s);
    gecsin(1000);
    Taslak taslak = sunucudaki();
    taslak.durum = TaslakDurumu::gonderiliyor;
    taslak.olusturma = saat.simdiMs();
    defter.ekle(taslak);
    gecsin(4000);
    ASSERT_TRUE(gorunur(u"Gönderim sürüyor"_s));
    // Counted from olusturma, 4000 + 590000 is 594 s, still too early, and 20000 more makes 614 s,
    // past the limit.
    gecsin(590'000);
    EXPECT_FALSE(gorunur(u"Gönderim sonucu belirsiz"_s));
    gecsin(20'000);
    EXPECT_TRUE(gorunur(u"Gönderim sonucu belirsiz"_s));
}

TEST_F(TaslakDuzenlemeTesti, nothingTypedForTheApprovalReachesTheText)
{
    taslakAc();
    ASSERT_TRUE(QTest::qWaitForWindowActive(editor));
    sayfa->setFocus();
    tikla(u"Onay ve gönderim…"_s);
    ASSERT_TRUE(editor->focusWidget());
    EXPECT_TRUE(editor->focusWidget()->isVisible());
    // Tab walks the focus through the approval page. Were the text ever reached, select-all and x
    // would replace it.
    for (int adim = 0; adim < 20; ++adim) {
        QTest::keyClick(editor->focusWidget(), Qt::Key_A, Qt::ControlModifier);
        QTest::keyClick(editor->focusWidget(), 'x');
        QTest::keyClick(editor->focusWidget(), Qt::Key_Tab);
    }
    QTest::keyClicks(sayfa, u"parola"_s);
    EXPECT_EQ(metin(), u"ilk"_s);
    tikla(u"Belgeye dön"_s);
    QTest::keyClick(editor->focusWidget(), '!');
    EXPECT_EQ(metin(), u"!ilk"_s);
}

TEST_F(TaslakDuzenlemeTesti, anUnaskedWindowWaitsForThePinAndTakesNoText)
{
    id = defter.ekle({.baslik = u"Cevap"_s, .evrakTuru = u"Beyan"_s, .metin = u"ilk"_s}).id;
    const std::unique_ptr<QLineEdit> parola(parolaAlani(u"Parola"_s));
    parola->show();
    parola->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(parola.get()));
    parola->setFocus();
    // The draft arrives by itself while a password field is in use, so its window stays hidden
    // until the field goes away. Even when activated it ignores keys until the draft is opened
    // through taslakAc.
    Pencere::taslakGeldi(editorOrtami, sunucudaki(), {});
    kullan(Pencere::acikPencereler().value(0));
    EXPECT_FALSE(editor->isVisible());
    parola->hide();
    ASSERT_TRUE(dondur([this] { return editor->isVisible(); }));
    editor->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(editor)) << "as some window systems do";
    QTest::keyClicks(QApplication::focusWidget(), u"4821"_s);
    EXPECT_EQ(metin(), u"ilk"_s);
    EXPECT_EQ(Pencere::taslakAc(editorOrtami, sunucudaki()), editor);
    QTest::keyClick(QApplication::focusWidget(), '!');
    EXPECT_EQ(metin(), u"!ilk"_s);
}

TEST_F(TaslakDuzenlemeTesti, aDraftThatWasOnItsWayTakesNoTextTypedElsewhere)
{
    const std::unique_ptr<QLineEdit> arama(metinAlani(u"Ara"_s));
    arama->show();
    arama->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(arama.get()));
    arama->setFocus();
    QTest::keyClicks(arama.get(), u"kira"_s);
    taslakAc();
    QTest::keyClicks(QApplication::focusWidget(), u"cilik"_s);
    EXPECT_EQ(metin(), u"ilk"_s) << "also where the window system gives it the keyboard";
}

TEST_F(TaslakDuzenlemeTesti, closingAwaitsTheSave)
{
    taslakAc();
    panel.yanitlarBekler = true;
    yaz(u"1"_s);
    gecsin(1500);
    kapat();
    ASSERT_TRUE(editor);
    // Typed while the window waits to close; the answer to the first save must lead to a second
    // before the window goes.
    yaz(u"2"_s);
    yanitlarGelsin();
    EXPECT_FALSE(editor);
    EXPECT_EQ(sunucuMetni(), u"ilk12"_s);
}

TEST_F(TaslakDuzenlemeTesti, closingAsksWhenTheServerIsAwaySlowOrInConflict)
{
    const std::pair<const char*, std::function<void()>> engeller[] = {
        {"away", [this] { sunucuYok(true); }},
        {"slow", [this] { panel.yanitlarBekler = true; }},
        {"conflict", [this] { asistanYazar(u"onların"_s); }},
    };
    for (const auto& [ad, engelle] : engeller) {
        SCOPED_TRACE(ad);
        taslakAc();
        yaz(u" benim"_s);
        engelle();
        kapat();
        gecsin(10'000);
        ASSERT_TRUE(gorunur(u"Cevap "_s + soru));
        tikla(u"Vazgeç"_s);
        EXPECT_EQ(metin(), u"ilk benim"_s);

        kapat();
        gecsin(10'000);
        secilenYol = klasor.filePath(QString::fromLatin1(ad) + u".udf"_s);
        tikla(u"Kaydet"_s);
        EXPECT_FALSE(editor);
        EXPECT_EQ(dosyaMetni(*secilenYol), u"ilk benim"_s);
        // Undoes the obstacles for the next round; answers still held are released although their
        // window is gone.
        sunucuYok(false);
        yanitlarGelsin();
    }
}

TEST_F(TaslakDuzenlemeTesti, signingOutClosesSavedDraftsAndKeepsUnsavedText)
{
    model.hesap.ata(HesapGorunumu{.kullaniciId = u"ayse"_s});
    taslakAc();
    const QPointer kayitli = editor;
    taslakAc();
    yaz(u" benim"_s);
    // Signed out before the pause after typing has passed, so the second draft is unsaved. It
    // lives on as a local document, while the first window, unchanged, closes.
    model.hesap.ata(std::nullopt);
    gecsin(4000);
    EXPECT_FALSE(kayitli);
    EXPECT_EQ(metin(), u"ilk benim"_s);
    EXPECT_TRUE(belge->yerelMi());
    EXPECT_EQ(panel.kayitlar, 0);
}

} // namespace
