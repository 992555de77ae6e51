/*
 * Files court documents to a simulated portal from end to end and checks that what the lawyer is
 * told agrees with what the portal saw. Both an approved draft and a local document are sent:
 * gonder starts the filing in a scope that stands for a window, and dinle turns its result or
 * exception into haber. Tests wait for haber, then compare it with the portal's request log, the
 * files it accepted, and the draft's state or the local filing record. The program must be open
 * and connected to the portal before a filing starts. Each filing clears the request log but not
 * the accepted files, so request counts concern the latest filing and file counts the whole test.
 */
#include "ArayuzTesti.h"

#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Editor/DuzenlenebilirSayfa.h"
#include "Kovenar/Sayfalar/Taslak/GonderimSorunu.h"
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinAlani.h"
#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"
#include "Testler/Ciftler/CmsYardimcisi.h"

#include <QClipboard>
#include <QComboBox>
#include <QGuiApplication>
#include <QLineEdit>
#include <QMimeData>
#include <QProcess>
#include <QTextCursor>

#include <csignal>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::bekle;
using Ariza = deneme::SahtePortal::Ariza;

namespace {

const QString yol = deneme::SahteKalem::yol;

// What the lawyer is told.
enum class Haber { yok, gitti, belirsiz, gitmedi };

class GonderimTesti : public ArayuzTesti
{
protected:
    // Sets the approved state directly, without going through the approval dialog. The attachment
    // holds a blank CRLF line and the byte 0xff, which is not valid UTF-8, so a transfer that
    // treated it as text or split it at the blank line would change it.
    Taslak onayliTaslak()
    {
        Taslak taslak = deneme::TaslaklarBolumu::beyanDilekcesi();
        taslak.durum = TaslakDurumu::onaylandi;
        return taslaklar.defter.ekle(taslak, {{u"Ek.pdf"_s, u"application/pdf"_s, "%PDF\r\n\r\n\xff"}});
    }
    // As a window does it, which `pencere` stands for.
    void gonder(const Taslak& taslak, bool yerel)
    {
        // Clearing the log and haber first keeps a later wait or count from being satisfied by the
        // previous filing.
        portal().gunlukSil();
        haber = Haber::yok;
        const auto adim = [this](const QString& metin) { adimda(metin); };
        // The target is looked up on the portal before the filing starts, so the approval carries
        // a case found in the session that is open now.
        GonderimOnayi onay{bekle(kok->panel().gonderimHedefiBul(taslak.dosya), 60'000).dosya};
        // A repeated filing for the same case names the earlier record in its approval; without
        // such a record the field stays unset.
        if (const auto onceki = kayit())
            onay.mukerrer = onceki->kimlik;
        pencere = std::make_unique<GorevKapsami>();
        // The local route sends the text as XML bytes with its title, case and type 101, the same
        // type that kayit() searches for. The other route hands over the stored draft with its
        // attachments.
        pencere->baslat(dinle(
            yerel ? kok->panel().yerelBelgeGonder(hizmet::UdfBelgeYazici::icerikXml(taslak.metin).toUtf8(),
                                                  taslak.baslik, taslak.dosya, u"101"_s, onay, adim)
                  : kok->panel().taslakGonder(taslak, onay, adim)));
    }
    // Takes over the running filing and writes one final value to haber. A normal return other
    // than "sent" counts as uncertain, so a return by itself is no proof of success.
    Gorev<void> dinle(Gorev<GonderimSonucu> gonderim)
    {
        try {
            const GonderimSonucu sonuc = co_await std::move(gonderim);
            haber = sonuc.sonuc == GonderimSonucu::Tur::gonderildi ? Haber::gitti : Haber::belirsiz;
        } catch (const std::exception& hata) {
            // An exception does not mean that nothing was sent: the request may have arrived
            // before the failure, and hatadan tells the two cases apart.
            haber = GonderimSorunu::hatadan(hata).belirsiz ? Haber::belirsiz : Haber::gitmedi;
        }
    }
    bool portalaVarana() const
    {
        return olana([] { return portal().kacKez(yol) > 0; });
    }
    // Searches by court, case number and type, not by filing. Once one filing of this case has
    // left a record, later calls find a record as well.
    std::optional<YerelGonderimKaydi> kayit() const
    {
        return bekle(
            kok->panel().mukerrerGonderimBul(u"Ankara 7. Asliye Hukuk Mahkemesi"_s, u"2025/412"_s, u"101"_s));
    }
    // What OpenSSL finds signed by the card in the one file that the portal received.
    QString imzalananMetin() const
    {
        EXPECT_EQ(portal().kalem.alinanlar.size(), 1);
        const QByteArray udf = portal().kalem.alinanlar.value(0).dosyalar.value(0).veri;
        // The returned text comes out of the signature check of sign.sgn over content.xml. A
        // failed check gives an empty string, on which the callers' comparisons fail.
        const auto metin = deneme::opensslDogrula(zipGirdisi(udf, u"sign.sgn").value(), kart.sertifika(),
                                                  zipGirdisi(udf, u"content.xml"));
        return QString::fromUtf8(metin.value_or(QByteArray()));
    }
    TaslakDurumu durumu(const Taslak& taslak) const
    {
        return taslaklar.defter.ayrinti(taslak.id).taslak.durum;
    }

    // Called with the text of each progress step. Tests replace it to act in the middle of a
    // filing, for example to sign out while the document is being signed.
    std::function<void(const QString&)> adimda = [](const QString&) {};
    Haber haber = Haber::yok;
    // Declared after haber and adimda, so it is destroyed before them; the coroutine started in it
    // uses both through the fixture.
    std::unique_ptr<GorevKapsami> pencere;
};

// The parameter picks the route: true files a local document, false an approved draft.
class GonderimKesintisi : public GonderimTesti, public testing::WithParamInterface<bool>
{};

} // namespace

TEST_F(GonderimTesti, AnAssistantsNewDraftOpensByItselfIsCorrectedAndFiled)
{
    programiAc();
    uyapaBaglan();
    // With no editor open beforehand, the one window counted below can only come from the new
    // draft.
    EXPECT_TRUE(BelgeEditoruPenceresi::acikPencereler().isEmpty());
    const Taslak taslak = taslaklar.defter.ekle(deneme::TaslaklarBolumu::beyanDilekcesi());
    ASSERT_TRUE(olana([] { return BelgeEditoruPenceresi::acikPencereler().size() == 1; }));
    QTextCursor imlec(&BelgeEditoruPenceresi::acikPencereler().first()->model().depo());
    imlec.movePosition(QTextCursor::End);
    imlec.insertText(u" Saygılarımızla."_s);
    // A fatal failure inside a helper leaves only that helper. The macro ends the test as well, so
    // later steps do not press buttons on the wrong screen.
    ASSERT_NO_FATAL_FAILURE(bas(u"Onay ve gönderim…"_s));
    bas(u"Bu evrakı okudum"_s);
    gorunen<QLineEdit>([](const auto& a) {
        return a.echoMode() == QLineEdit::Password;
    })->setText(sunucu.sifre);
    for (const QString& dugme : {u"Onayla"_s, u"UYAP'a gönder"_s, u"Gönder"_s})
        ASSERT_NO_FATAL_FAILURE(bas(dugme));
    ASSERT_TRUE(yazar(u"İş emri no: DENEME-4101."_s));
    // The sentence typed into the editor must directly follow the petition's last one in the
    // signed text, which shows that the correction and not the stored draft was signed.
    EXPECT_TRUE(imzalananMetin().contains(u"talep ederiz. Saygılarımızla."_s));
    EXPECT_EQ(durumu(taslak), TaslakDurumu::gonderildi);
    bas(u"Belgeye dön"_s);
    EXPECT_TRUE(yazar(u"Salt okunur (UYAP'a gönderildi)"_s));
    EXPECT_TRUE(bekle(BelgeEditoruPenceresi::tumunuKapat(false)));
}

TEST_F(GonderimTesti, APetitionWithATableAndAnImageGoesFromTheEditorToTheCaseThatItsHeaderNames)
{
    programiAc();
    uyapaBaglan();
    const QString xml = hizmet::UdfBelgeYazici::icerikXml(deneme::TaslaklarBolumu::beyanDilekcesi().metin);
    QImage resim(40, 30, QImage::Format_RGB32);
    resim.fill(Qt::darkRed);
    const QByteArray png = UdfGorseli::png(resim);
    auto* editor = BelgeEditoruPenceresi::dosyaAc(uygulama->ortam(), uyap::UdfBelgeOkuyucu::oku(xml).value(),
                                                  {}, u"Beyan"_s);
    editor->resize(1280, 720);
    auto* pano = new QMimeData;
    pano->setHtml(
        u"<table><tr><td>Alacak</td><td>12.500 TL</td></tr></table><p><img src='data:image/png;base64,%1'></p>"_s
            .arg(QString::fromLatin1(png.toBase64())));
    // The clipboard takes ownership of the mime data, so it is not deleted here.
    QGuiApplication::clipboard()->setMimeData(pano);
    auto* alan = editor->findChild<DuzenlenebilirSayfa*>()->alan();
    alan->moveCursor(QTextCursor::End);
    alan->paste();
    ASSERT_NO_FATAL_FAILURE(bas(u"UYAP'a gönder"_s));
    ASSERT_NO_FATAL_FAILURE(bas(u"Dosyayı UYAP'ta doğrula"_s));
    ASSERT_TRUE(yazar(u"Ankara 7. Asliye Hukuk Mahkemesi · 2025/412"_s));
    auto* turler = gorunen<QComboBox>([](const auto& s) { return s.accessibleName() == u"Evrak türü"_s; });
    // Qt sends activated only when a user picks an entry, not when code sets the index, so the
    // signal is emitted by hand.
    Q_EMIT turler->activated(turler->findText(u"Beyan Dilekçesi"_s));
    bas(u"Mahkemeyi, esas numarasını"_s);
    bas(u"UYAP'a gönder"_s);
    ASSERT_TRUE(yazar(u"DENEME-4101"_s));
    const QString imzalanan = imzalananMetin();
    for (const QString& parca : {u"davamızın kabulünü talep ederiz."_s, u"12.500 TL"_s,
                                 u"columnCount=\"2\""_s, QString::fromLatin1(png.toBase64())})
        EXPECT_TRUE(imzalanan.contains(parca)) << qPrintable(parca);
    // The editor's document, written out again, must equal the signed text exactly; filing may
    // neither drop nor reformat anything.
    EXPECT_EQ(uyap::UdfXmlYazici::yaz(editor->model().belge()), imzalanan);
    EXPECT_EQ(kayit().value().isEmriNo, u"DENEME-4101"_s);
    bas(u"Kapat"_s);
    EXPECT_TRUE(bekle(BelgeEditoruPenceresi::tumunuKapat(false)));
}

TEST_P(GonderimKesintisi, ThePortalSeesAFilingAtMostOnceAndNotSentIsSaidOnlyOfWhatItNeverSaw)
{
    struct Kesinti
    {
        const char* ad;
        std::function<void()> hazirla;
        Haber haber;
        // The fewest filing requests that the portal must have logged. It is 0 where the
        // connection breaks before or inside the request.
        int gordu;
    };
    const auto ariza = [](Ariza tur) { return [tur] { portal().arizala(yol, tur); }; };
    GorevKapsami baskasi;
    // Signs out of the portal from within the progress callback, at the signing step, so the
    // session is gone before the request could leave.
    const auto oturumKapanir = [&] {
        adimda = [&](const QString& adim) {
            if (adim.contains(u"imzalanıyor"_s))
                baskasi.baslat(kok->uygulama().uyapOturumuKapat());
        };
    };
    const bool yerel = GetParam();
    programiAc();
    // The two rows that end as not sent come first. On the local route kayit() searches by case,
    // so after a row that leaves a record it would find that one and the check for "no record"
    // would fail.
    for (const Kesinti& k : std::initializer_list<Kesinti>{
             {"before the request", oturumKapanir, Haber::gitmedi, 0},
             {"a 401", ariza(Ariza::yetkisiz), Haber::gitmedi, 1},
             {"in its body", [] { portal().govdesiniKes(yol); }, Haber::belirsiz, 0},
             {"before the answer", ariza(Ariza::kopuk), Haber::belirsiz, 1},
             {"in the answer", ariza(Ariza::yarim), Haber::belirsiz, 1},
             {"a 504", ariza(Ariza::gecitSuresi), Haber::belirsiz, 1},
             {"a page for an answer", ariza(Ariza::htmlSayfa), Haber::belirsiz, 1},
             {"a 500 with an error", ariza(Ariza::icHata), Haber::belirsiz, 1},
             {"an empty answer", ariza(Ariza::bosYanit), Haber::belirsiz, 1},
             {"the log-in page", ariza(Ariza::giriseAt), Haber::belirsiz, 1},
             {"none", [] {}, Haber::gitti, 1}}) {
        SCOPED_TRACE(k.ad);
        if (!kok->panel().uyapBagliMi())
            uyapaBaglan();
        // Removes the sign-out callback of the first row. It has to happen before hazirla, which
        // may install a new one.
        adimda = [](const QString&) {};
        k.hazirla();
        const Taslak taslak = onayliTaslak();
        gonder(taslak, yerel);
        // Also waits for the sign-out to end, so that the next row reads a settled connection
        // state when it decides whether to connect again.
        ASSERT_TRUE(olana([&] { return haber != Haber::yok && baskasi.bos(); }));
        EXPECT_EQ(haber, k.haber);
        // Of a request whose body breaks off the portal may have logged the head.
        EXPECT_LE(portal().kacKez(yol), std::max(k.gordu, int(k.haber != Haber::gitmedi)));
        // Together the two bounds allow a range only for the request broken in its body, 0 to 1.
        // For the sign-out before the request both are 0, and for the other rows both are 1.
        EXPECT_GE(portal().kacKez(yol), k.gordu);
        if (yerel)
            EXPECT_EQ(kayit().has_value(), k.haber != Haber::gitmedi);
        else
            EXPECT_EQ(durumu(taslak), k.haber == Haber::gitmedi    ? TaslakDurumu::hata
                                      : k.haber == Haber::belirsiz ? TaslakDurumu::belirsiz
                                                                   : TaslakDurumu::gonderildi);
    }
    // The request log and the accepted files are separate counts: of eleven filings, most reach
    // the log but two are accepted.
    ASSERT_EQ(portal().kalem.alinanlar.size(), 2) << "the one whose answer broke off, and the last";
    // The draft's attachment arrives as the second file with its bytes unchanged. A local document
    // has none, so value(1) yields a default file with empty data.
    EXPECT_EQ(portal().kalem.alinanlar.last().dosyalar.value(1).veri, yerel ? "" : "%PDF\r\n\r\n\xff");
}

TEST_P(GonderimKesintisi, AFilingOutlivesItsWindowAndIsRecordedBeforeTheProgramQuits)
{
    programiAc();
    uyapaBaglan();
    const bool yerel = GetParam();
    // The first round only closes the window; the second also quits and restarts the program while
    // the portal is still slow to answer.
    for (const bool cikis : {false, true}) {
        const Taslak taslak = onayliTaslak();
        portal().arizala(yol, Ariza::yavas);
        gonder(taslak, yerel);
        // Before quitting, the request must have reached the portal; otherwise the round could end
        // without a filing under way.
        ASSERT_TRUE(!cikis || portalaVarana());
        pencere.reset();
        EXPECT_TRUE(kok->uygulama().mesgulMu());
        if (cikis) {
            programiKapat();
            programiAc();
        }
        ASSERT_TRUE(olana([&] { return !kok->uygulama().mesgulMu(); }));
        EXPECT_EQ(portal().kacKez(yol), 1);
        // The flag serves as an index: false is 0 and true is 1, since each round adds one
        // accepted file.
        const QString isEmri = portal().kalem.alinanlar.value(cikis).isEmriNo;
        EXPECT_EQ(yerel ? kayit().value().isEmriNo : taslaklar.defter.ayrinti(taslak.id).taslak.isEmriNo,
                  isEmri);
    }
}

TEST_P(GonderimKesintisi, ASignOutUnderAFilingNeitherRepeatsItNorEndsTheNextSession)
{
    programiAc();
    uyapaBaglan();
    const Bekleyis<void> serbest;
    // Holds the filing open at the portal until serbest is released, so the sign-out and the new
    // log-in both happen while it is under way.
    portal().beklet(yol, serbest);
    gonder(onayliTaslak(), GetParam());
    ASSERT_TRUE(portalaVarana());

    auto& kisi = sunucu.hesaplar().avukat();
    GorevKapsami ekran;
    ekran.baslat(model().cikisYap());
    ASSERT_TRUE(olana([&] { return !kisi.oturumAcik; }));
    bekle(kok->panel().epostaIleGirisYap(kisi.eposta, kisi.sifre));
    // Only for a moment: the question closes as soon as the PIN is on its way.
    bool pinYolda = false;
    const Abonelik izleme = model().pinDogrulaniyor.dinle([&] { pinYolda |= *model().pinDogrulaniyor; });
    ekran.baslat(kok->uygulama().uyapBaglan());
    // Releasing only after the new session has begun its PIN check lets the old filing finish in
    // the middle of the next log-in, where a late clean-up could end the wrong session.
    ASSERT_TRUE(olana([&] { return pinYolda; }));
    serbest.coz();
    ASSERT_TRUE(olana([&] { return ekran.bos() && haber != Haber::yok; }));
    EXPECT_EQ(haber, Haber::gitti);
    EXPECT_EQ(model().kullaniciId(), kisi.id);

    gonder(onayliTaslak(), GetParam());
    ASSERT_TRUE(olana([&] { return haber != Haber::yok; }));
    EXPECT_EQ(haber, Haber::gitti);
    EXPECT_EQ(portal().kalem.alinanlar.size(), 2);
}

// The portal may number its cases anew with each log-in.
TEST_P(GonderimKesintisi, WhatWasFoundBeforeALogInLeavesInNoOther)
{
    programiAc();
    uyapaBaglan();
    // Leaves the PIN question open, which stops the filing after its case was found but before
    // anything is signed.
    pinKendiliginden = false;
    const Taslak taslak = onayliTaslak();
    gonder(taslak, GetParam());
    ASSERT_TRUE(olana([&] { return bool(*model().pinIstegi); }));
    bekle(kok->uygulama().uyapOturumuKapat());
    uyapaBaglan();
    // The PIN is correct, so the refusal must come from the change of session and not from the
    // card.
    model().pinGonder(kart.pin(), false);
    ASSERT_TRUE(olana([&] { return haber != Haber::yok; }));
    EXPECT_EQ(haber, Haber::gitmedi);
    EXPECT_EQ(portal().kacKez(yol), 0);
}

TEST_P(GonderimKesintisi, WhatWaitsBehindASlowReadNeverLeavesAfterASignOut)
{
    const QString okuma = u"/dosya_listesi_sorgula_brd.ajx"_s;
    programiAc();
    for (const bool hesaptan : {false, true}) {
        SCOPED_TRACE(hesaptan);
        uyapaBaglan();
        const Bekleyis<void> serbest;
        GorevKapsami baskasi;
        bool kuyrukta = false;
        int onceki = 0;
        adimda = [&](const QString& adim) {
            // Assigned on each step, so it is true only while sending is the latest step reported.
            kuyrukta = adim == u"UYAP'a gönderiliyor";
            if (!adim.contains(u"imzalanıyor"_s))
                return;
            // The count is taken before the read starts, because the search in gonder may already
            // have used the same path.
            onceki = portal().kacKez(okuma);
            portal().beklet(okuma, serbest);
            // The panel and the case are parameters, not captures: a coroutine keeps its
            // parameters in its frame, while captures would vanish with this temporary lambda. Its
            // errors are dropped because the sign-out may well interrupt the read.
            baskasi.baslat([](PanelServisleri& panel, TaslakDosyasi dosya) -> Gorev<void> {
                try {
                    co_await panel.gonderimHedefiBul(dosya);
                } catch (const std::exception&) {
                }
            }(kok->panel(), deneme::TaslaklarBolumu::beyanDilekcesi().dosya));
        };
        const Taslak taslak = onayliTaslak();
        gonder(taslak, GetParam());
        ASSERT_TRUE(olana([&] { return kuyrukta && portal().kacKez(okuma) > onceki; }));
        // The filing reaches the portal's queue over worker threads.
        deneme::dondur([] { return false; }, 1'000);
        baskasi.baslat(hesaptan ? model().cikisYap() : kok->uygulama().uyapOturumuKapat());
        ASSERT_TRUE(olana([&] { return haber != Haber::yok; })) << "told before the read has ended";
        EXPECT_EQ(haber, Haber::gitmedi);
        // Released only after haber is set, which proves that the lawyer does not wait for the
        // slow read to learn the outcome.
        serbest.coz();
        ASSERT_TRUE(olana([&] { return baskasi.bos() && !kok->uygulama().mesgulMu(); }));
        EXPECT_EQ(portal().kacKez(yol), 0);
        if (!GetParam())
            EXPECT_EQ(durumu(taslak), TaslakDurumu::hata);
    }
}

INSTANTIATE_TEST_SUITE_P(Yol, GonderimKesintisi, testing::Bool(),
                         [](const auto& bilgi) { return bilgi.param ? "LocalDocument" : "Draft"; });

// Runs itself a second time, and that process is the one that dies.
TEST_F(GonderimTesti, AFilingOfAKilledProcessIsFoundAsUncertainAndNotRepeated)
{
    // The variable is set only for the child process. It works in the parent's data folder, so the
    // record it leaves can be read there afterwards.
    if (const QByteArray veri = qgetenv("OLDURULECEK_VERI"); !veri.isEmpty()) {
        qputenv("XDG_DATA_HOME", veri);
        altyapi::DosyaAyarDeposu(veriKlasoru()).guncelle([&](Ayarlar& a) { a.apiKoku = sunucu.kok(); });
        programiAc();
        uyapaBaglan();
        portal().arizala(yol, Ariza::yavas);
        gonder(onayliTaslak(), true);
        ASSERT_TRUE(portalaVarana());
        // SIGKILL cannot be caught, so nothing is saved or cleaned up on the way out. What the
        // parent finds must have been written before the answer came.
        std::raise(SIGKILL);
    }
    auto ortam = QProcessEnvironment::systemEnvironment();
    ortam.insert(u"OLDURULECEK_VERI"_s, qEnvironmentVariable("XDG_DATA_HOME"));
    // A killed process cannot remove its temporary files, so they are put below this test's own
    // folder.
    ortam.insert(u"TMPDIR"_s, klasor.path());
    QProcess program;
    program.setProcessEnvironment(ortam);
    program.start(QCoreApplication::applicationFilePath(), {u"--gtest_filter=*AFilingOfAKilledProcess*"_s});
    ASSERT_TRUE(olana([&] { return program.state() == QProcess::NotRunning; }));
    // The child must have died of the signal; if it stopped at a failed assertion instead, its
    // output is shown.
    ASSERT_EQ(program.exitCode(), SIGKILL) << program.readAll().constData();

    // The child stored its own server's address in the shared settings; this puts back the address
    // of the server in this process.
    altyapi::DosyaAyarDeposu(veriKlasoru()).guncelle([&](Ayarlar& a) { a.apiKoku = sunucu.kok(); });
    programiAc();
    uyapaBaglan();
    EXPECT_EQ(kayit().value().sonuc, YerelGonderimKaydi::Sonuc::belirsiz);
    // This portal is new to the filing, so a count of 0 shows that the restart did not send it
    // again.
    EXPECT_EQ(portal().kacKez(yol), 0);
}

TEST_F(GonderimTesti, ThePortalRefusesADocumentThatWasChangedAfterItWasSigned)
{
    programiAc();
    uyapaBaglan();
    const QByteArray udf = bekle(kok->panel().belgeImzala("<template>bir</template>"), 60'000);
    // Packs the given content with the one signature made over "bir". The two calls below differ
    // only in content, so the refusal of the first cannot come from another field.
    const auto gonder = [&](const QByteArray& icerik) {
        const QByteArray belge =
            zipYaz({{u"content.xml"_s, icerik}, {u"sign.sgn"_s, *zipGirdisi(udf, u"sign.sgn")}});
        const auto govde =
            JSONDegeri::oku(R"({"onay":true,"dosyaId":820114,"dosyaNo":"2025/77","birimId":"1040610",
            "turKodu":101,"dosyaAdi":"a.udf","udfB64":")" +
                            belge.toBase64() + "\"}");
        return iste(u"/uyap/evrak/gonder"_s, govde).govde[u"data"][u"success"];
    };
    EXPECT_EQ(gonder("<template>iki</template>"), JSONDegeri(false));
    EXPECT_EQ(gonder("<template>bir</template>"), JSONDegeri(true));
}
