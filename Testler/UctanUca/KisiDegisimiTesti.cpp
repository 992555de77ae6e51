// One person fills every page, window, cache and file; the next one finds nothing of it.
#include "ArayuzTesti.h"

#include "Deneme/Sunucu/BulutBolumu.h"
#include "Deneme/Sunucu/KisiselBolumler.h"
#include "Deneme/Sunucu/TebligatBolumu.h"
#include "Kovenar/Kit/Denetim/Bekleme.h"
#include "Kovenar/Sayfalar/Belge/EvrakOnizlemesi.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAltyapi/YerelApi/UcTablosu.h"
#include "Testler/Ciftler/EkranElleri.h"

#include <QAccessible>
#include <QApplication>
#include <QDialog>
#include <QDirIterator>
#include <QTextCursor>
#include <QTimer>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::bekle;
using Nesne = JSONDegeri::Nesne;

namespace {

// What only the first person's card leads to, and what only the first account has.
const QStringList kartIzleri{u"2025/412"_s, u"Borca itiraz"_s, u"SAFAHAT-IZI"_s, u"10000000146"_s};
// Kept apart from the card's traces because a change of card alone must remove only those. The
// three in capitals are put in by hesabiDoldur; they are a search, a file name and typed text.
const QStringList hesapIzleri{u"Deniz Örnek"_s,        u"avukat@deneme.example"_s,
                              u"Müvekkil görüşmesi"_s, u"Cevaba karşı beyan"_s,
                              u"ARAMA-IZI"_s,          u"DOSYA-IZI"_s,
                              u"YAZI-IZI"_s,           u"Tüketici Mahkemesi"_s};

// Walks the accessibility tree depth first and joins name, value and description of each part. A
// null part gives an empty text, and a hidden widget is skipped together with everything below it.
QString yazilar(QAccessibleInterface* parca)
{
    // Only widgets are tested for visibility. Painted rows have no widget of their own, so they
    // are read even when their state says invisible.
    if (!parca || (parca->object() && parca->object()->isWidgetType() && parca->state().invisible))
        return {};
    QString hepsi;
    for (const auto tur : {QAccessible::Name, QAccessible::Value, QAccessible::Description})
        hepsi += parca->text(tur) + u'\n';
    for (int i = 0; i < parca->childCount(); ++i)
        hepsi += yazilar(parca->child(i));
    return hepsi;
}

// All that the open windows tell a reader, painted rows included.
QString ekran()
{
    QString hepsi;
    for (QWidget* pencere : QApplication::topLevelWidgets()) {
        if (pencere->isVisible())
            hepsi += pencere->windowTitle() + yazilar(QAccessible::queryAccessibleInterface(pencere));
    }
    return hepsi;
}

// Runs the whole program against a fake server, portal and card reader. The ways of leaving and
// returning are public because the parameter tables outside the class take pointers to them.
class KisiDegisimi : public ArayuzTesti
{
public:
    // The ways in which an account goes and the colleague's comes.
    void cikipGir()
    {
        bekle(model().cikisYap());
        girisYap(ikinci);
    }
    // The sign-out is only started, not awaited, since its answer is held until birak. The program
    // is thus closed with the sign-out unanswered, and the colleague signs in after the restart.
    void cikarkenKapat()
    {
        tutulan << u"/uygulama/cikis"_s;
        GorevKapsami ekrani;
        ekrani.baslat(model().cikisYap());
        kapatipAc();
        girisYap(ikinci);
    }
    void cikmadanGir() { girisYap(ikinci); }
    void belirteciDegistir() { belirtecVer(ikinci); }
    // With the first account's own data held back, the program restarts without having read it,
    // and the token changes in that gap. The colleague's request for the same path carries another
    // token and goes through.
    void cevrimdisiDegistir()
    {
        tutulan << u"/uygulama/ben"_s;
        kapatipAc();
        belirtecVer(ikinci);
    }
    void sunucudaKaldir()
    {
        birinci.oturumAcik = false;
        bekle(kok->uygulama().yenidenBaglan(Bilesen::hesap));
        girisYap(ikinci);
    }
    // The session is ended between closing and starting. Waiting for the special state makes sure
    // that the program has noticed the removal before the colleague signs in.
    void kapaliykenKaldir()
    {
        kapatipAc([this] { birinci.oturumAcik = false; });
        ASSERT_TRUE(olana([&] { return model().ozelDurum->has_value(); }));
        girisYap(ikinci);
    }
    void hesabiSil()
    {
        bekle(kok->panel().hesabiSil(birinci.sifre, u"SİL"_s));
        girisYap(ikinci);
    }

    // The ways in which she comes back.
    void cikipDon()
    {
        bekle(model().cikisYap());
        girisYap(birinci);
    }
    void reddedilipDon()
    {
        birinci.oturumAcik = false;
        bekle(kok->uygulama().yenidenBaglan(Bilesen::hesap));
        girisYap(birinci);
    }
    void kapanipAcil() { kapatipAc(); }
    void sunucusuzAcil()
    {
        tutulan << u"/uygulama/ben"_s;
        kapatipAc();
    }
    // Switches the account to the other kind and back, with a refresh after each step, so that the
    // program sees both changes although the account ends as it began.
    void turDegisipDon()
    {
        for (const QString& tur : {u"vatandas"_s, u"avukat"_s}) {
            birinci.tur = tur;
            bekle(kok->uygulama().yenidenBaglan(Bilesen::hesap));
        }
    }

protected:
    // Sets up card, server sections and settings but does not start the program, so a test can
    // still alter the account first.
    KisiDegisimi()
    {
        kart.ortamiKur();
        sunucu.bolumEkle(takvim);
        sunucu.bolumEkle(tebligatlar);
        sunucu.bolumEkle(bulut);
        sunucu.yanittanOnce = std::bind_front(&KisiDegisimi::tut, this);
        tercihler->yaz(u"dosyalarim.avukat.birim"_s, u"0920"_s);
    }
    // Held answers are released before the program closes, so that no request is left waiting on
    // members about to be destroyed. A test may already have closed the program, hence the check.
    ~KisiDegisimi() override
    {
        birak();
        if (kok)
            programiKapat();
    }

    // The first account's answers under these paths come only after `birak`.
    Gorev<void> tut(HTTPIstegi istek)
    {
        // Paths match by prefix, so "/taslaklar" also holds what lies below it. The token is
        // compared at the time of the request, which leaves the second account's requests
        // untouched.
        if (std::ranges::any_of(tutulan, [&](const QString& yol) { return istek.yol().startsWith(yol); }) &&
            istek.baslik(u"authorization") == u"Bearer "_s + birinci.belirtec)
            co_await bekleyenler.emplace_back();
    }
    // The list of paths is emptied first so that follow-up requests are not held again. The
    // waiting answers are moved out before any is resumed, because resumed code may add to the
    // vector.
    void birak()
    {
        tutulan.clear();
        for (const auto& yanit : std::exchange(bekleyenler, {}))
            yanit.coz();
    }
    // The step passed in runs while no program exists, which is how a test changes the server or
    // the account behind its back.
    void kapatipAc(const std::function<void()>& arada = [] {})
    {
        bekle(BelgeEditoruPenceresi::tumunuKapat(false));
        programiKapat();
        arada();
        programiAc();
    }
    // Returns when the panel's sign-in is done, which does not yet mean that the account has been
    // read; callers that depend on it wait with girdi.
    void girisYap(const deneme::DenemeHesabi& kisi)
    {
        bekle(kok->panel().epostaIleGirisYap(kisi.eposta, kisi.sifre));
    }
    // Hands over a token through the local endpoint, without any sign-in or sign-out in the panel.
    void belirtecVer(const deneme::DenemeHesabi& kisi)
    {
        EXPECT_EQ(iste(u"/rele/belirtec"_s, Nesne{{u"belirtec"_s, kisi.belirtec}}).durum, 200);
    }
    bool girdi(const deneme::DenemeHesabi& kisi) const
    {
        return olana([&] { return *model().hesap && (*model().hesap)->kullaniciId == kisi.id; });
    }
    bool bagli(Bilesen bilesen, bool beklenen = true) const
    {
        return olana(
            [&] { return (model().bilesenDurumu(bilesen).durum == BaglantiDurumu::bagli) == beklenen; });
    }
    // What is on the screen in place of a finished page.
    QString bekleyen() const
    {
        QString yer = uygulama->pencere().windowTitle();
        // Climbs from the visible spinner to the window, so that a timeout message tells which
        // part was still loading. Without a spinner it adds nothing.
        for (const QWidget* parca = gorunen<BeklemeHalkasi>(); parca; parca = parca->parentWidget())
            yer +=
                u" < "_s + QLatin1String(parca->metaObject()->className()) + u' ' + parca->accessibleName();
        for (const auto* sayfacik : uygulama->pencere().findChildren<QDialog*>()) {
            if (sayfacik->isVisible())
                yer += u", under "_s + QLatin1String(sayfacik->metaObject()->className()) +
                       sayfacik->accessibleName();
        }
        return yer;
    }
    // A page counts as open once the window has its title and no spinner is visible; the title
    // alone could be there before the content. Opening a page also discards a pending assistant
    // request, which callers must put back if they need it.
    void ac(Sayfa sayfa)
    {
        // A page stays as long as a sheet lies over it.
        model().mcpOnayi.ata(std::nullopt);
        model().secilenSayfa.ata(sayfa);
        EXPECT_TRUE(olana([&] {
            // Requests that are held back may fail at any time.
            for (auto* sayfacik : uygulama->pencere().findChildren<QDialog*>()) {
                if (sayfacik->isVisible() && sayfacik->accessibleName().startsWith(u"İşlem tamamlanamadı"))
                    sayfacik->accept();
            }
            deneme::dondur();
            return uygulama->pencere().windowTitle() == sayfaBilgisi(sayfa).baslik &&
                   !gorunen<BeklemeHalkasi>();
        })) << qPrintable(sayfaBilgisi(sayfa).baslik + u" is not there: "_s + bekleyen());
    }
    // Changes the card in the reader and the signing application's certificate and PIN together,
    // since otherwise the two would speak for different people. The application's key stays the
    // same; only the certificate on it differs.
    void kartiTak(const deneme::SahteKart& yeni, const deneme::SertifikaBilgileri& bilgiler)
    {
        yeni.ortamiKur();
        adalet.kartTak(adaletAnahtari, deneme::sertifikaYap(adaletAnahtari, bilgiler), bilgiler);
        adalet.pin = yeni.pin();
    }

    void istasyonuAc()
    {
        const auto izin = bekle(kok->kaynaklar().baglanti().ortakBelirtec(std::nullopt));
        const auto yanit =
            iste(u"/ortak/istasyon/ac"_s,
                 Nesne{{u"belirtec"_s, izin.belirtec}, {u"api"_s, sunucu.kok()}, {u"port"_s, bosPort()}});
        EXPECT_EQ(yanit.durum, 200) << yanit.govde.veri().constData();
    }

    // Fills what hangs on the card: the portal session, the saved PIN, messages, the archive and
    // an opened case. A failed ASSERT only leaves this method, so callers wrap it in
    // ASSERT_NO_FATAL_FAILURE.
    void portallariDoldur()
    {
        uyapaBaglan();
        iste(u"/esign/pin/save"_s, Nesne{{u"pin"_s, kart.pin()}});
        ASSERT_TRUE(bagli(Bilesen::uets));
        iste(u"/uets/messages"_s, Nesne{});
        bekle(kok->kaynaklar().arsiv()->cozucu.oturum(hizmet::ArsivTuru::avukat));
        // Answers are kept only under cases that the portal has listed.
        iste(u"/uyap/dosya/ara"_s, Nesne{});
        iste(u"/uyap/dosya/safahat"_s, dosya);
        ac(Sayfa::dosyalarim);
        bas(u"Ankara 7."_s);
        ASSERT_TRUE(olana([] { return ekran().contains(u"Tensip Zaptı"_s); }))
            << qPrintable(ekran().simplified());
    }
    // Fills what hangs on the account: cloud consent, the signing station, the citizen login, a
    // search, files, drafts, unsaved text and an assistant's request. It needs a running program
    // with the account signed in.
    void hesabiDoldur()
    {
        kok->kaynaklar().arsiv()->bulut.acikAyarla(true);
        istasyonuAc();
        iste(u"/vatandas/baglan"_s, Nesne{});
        penceredeGir(u"e-Devlet ile giriş"_s, vatandas(), deneme::SahteSite::ornekKimlik);
        ASSERT_TRUE(bagli(Bilesen::uyapVatandas));
        ac(Sayfa::ictihat);
        deneme::doldurVeGonder(&uygulama->pencere(), u"İçtihat arama"_s, u"ARAMA-IZI"_s);

        const auto& ortam = uygulama->ortam();
        const QString yol = belgeler.filePath(u"DOSYA-IZI.udf"_s);
        UdfDosyasi::yaz(UdfDosyasi::paketle(uyap::UdfBelge::bos()), yol);
        udfBelgesiniAc(ortam, yol, &uygulama->pencere());
        OnizlenenEvrak{.belge = {u"DOSYA-IZI.pdf"_s, {}, "%PDF"}}.kopyaYaz();
        BelgeEditoruPenceresi::taslakAc(ortam, taslaklar.defter.ayrinti(u"tsl-2"_s).taslak);
        auto* yazilan =
            BelgeEditoruPenceresi::dosyaAc(ortam, uyap::UdfBelge::bos(), std::nullopt, u"YAZI-IZI"_s);
        // Edits the document without saving it, so the text can come back later only through
        // recovery.
        QTextCursor(&yazilan->model().depo()).insertText(u"YAZI-IZI"_s);
        model().baglantiAc(QUrl(u"kovenar://ac?sayfa=asistanlar&istek=ist_123456"_s));
        ASSERT_TRUE(olana([&] { return model().mcpOnayi->has_value(); }));
        // Remembered because opening pages clears the request; yoldaBirak shows it again at its
        // end.
        asistanSorusu = *model().mcpOnayi;
    }
    // The server and the portal still owe the first person answers, and a document is in the preview.
    void yoldaBirak()
    {
        tutulan = {u"/taslaklar"_s, u"/oauth"_s};
        model().baglantiAc(QUrl(u"kovenar://ac?sayfa=asistanlar&istek=ist_geciken"_s));
        ac(Sayfa::dosyalarim);
        auto* evrak = gorunen<QAbstractButton>(
            [](const auto& d) { return d.accessibleName().startsWith(u"Tensip Zaptı"); });
        ASSERT_TRUE(evrak);
        evrak->click();
        // Goes on only when the preview is up and at least two answers are really held, so that
        // the account change meets unfinished work.
        ASSERT_TRUE(olana([&] { return gorunen<EvrakOnizlemesi>() && bekleyenler.size() >= 2; }));
        const QString yol = u"/dosya_safahat_bilgileri_brd.ajx"_s;
        portal().gunlukSil();
        // The log was cleared just before, so a count of one below means that this forced request
        // itself has reached the slow portal.
        portal().arizala(yol, deneme::SahtePortal::Ariza::yavas);
        yoldakiler.baslat(gonderVeUnut(u"/uyap/dosya/safahat"_s, dosya.birlestir({{u"zorla"_s, true}})));
        ASSERT_TRUE(olana([&] { return portal().kacKez(yol) == 1; }));
        model().mcpOnayi.ata(asistanSorusu);
    }
    // Takes its arguments by value because the coroutine outlives the call that started it. The
    // answer is dropped; a connection that breaks off is expected, as some tests close the program
    // under it.
    Gorev<void> gonderVeUnut(QString yol, JSONDegeri govde)
    {
        GidenIstek istek{.yontem = "POST", .adres = u"http://127.0.0.1:%1%2"_s.arg(port).arg(yol)};
        istek.govde = govde.veri();
        istek.baslikKoy("authorization", "Bearer " + anahtar.toUtf8());
        try {
            co_await http.gonder(istek);
        } catch (const TasimaHatasi&) {
            // The program was closed meanwhile.
        }
    }

    // Every text that can be had, by its place.
    QMap<QString, QString> pencereler()
    {
        // The windows are read as they stand before any page is opened, because ac closes sheets
        // and drops the assistant's request, and their texts would be lost to the search.
        deneme::dondur();
        QMap<QString, QString> bulunan{{u"open windows"_s, ekran()}};
        for (const Sayfa sayfa : model().izinliSayfalar()) {
            ac(sayfa);
            bulunan[u"page "_s + hamDeger(sayfa)] = ekran();
        }
        return bulunan;
    }
    // GET endpoints come from the program's own table, so a new one is searched without a change
    // here. The others need a body and are named by hand.
    QMap<QString, QString> uclar()
    {
        QMap<QString, QString> bulunan;
        for (const auto& uc : altyapi::UcTablosu::tum()) {
            if (uc.yontem == u"GET")
                bulunan[uc.yol] = iste(uc.yol).govde.jsonMetni();
        }
        for (const char* yol : {"/uyap/dosya/ara", "/uyap/dosya/evraklar", "/uets/messages"})
            bulunan[QLatin1String(yol)] =
                iste(QLatin1String(yol), govdesi(QLatin1String(yol))).govde.jsonMetni();
        // These count only when the answer says that it came from the cache. The marker stored for
        // them is one of the card's traces, so izYok and izVar treat a cache hit like any other
        // finding.
        for (const char* yol : {"/uyap/onbellek/oku", "/uyap/dosya/safahat"}) {
            if (bayrak(iste(QLatin1String(yol), dosya).govde[u"onbellek"]))
                bulunan[QLatin1String(yol)] = u"SAFAHAT-IZI"_s;
        }
        return bulunan;
    }
    // Each value starts with the file's path, so a trace in a file or folder name is found as well
    // as one in the content.
    QMap<QString, QString> dosyalar() const
    {
        QMap<QString, QString> bulunan;
        for (QDirIterator o(klasor.path(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
             o.hasNext();) {
            QFile okunan(o.next());
            // The station's audit log is evidence, and stays.
            if (o.fileName() != u"ortak-imza-kayit.jsonl" && okunan.open(QIODevice::ReadOnly))
                bulunan[o.filePath()] = o.filePath() + QString::fromUtf8(okunan.readAll());
        }
        return bulunan;
    }
    // Files are read last, so that whatever the program writes while its endpoints and pages are
    // visited is searched too.
    QMap<QString, QString> heryer()
    {
        auto bulunan = uclar();
        bulunan.insert(pencereler());
        bulunan.insert(dosyalar());
        return bulunan;
    }
    // Uses EXPECT so that one run reports each place and trace. The message quotes the
    // surroundings: for a trace at position 100 it shows the 120 characters from position 40.
    static void izYok(const QMap<QString, QString>& yerler, const QStringList& izler, const char* an)
    {
        for (const auto& [yer, metin] : yerler.asKeyValueRange()) {
            for (const QString& iz : izler)
                EXPECT_FALSE(metin.contains(iz))
                    << an << ": "
                    << qPrintable(yer + u" has "_s + metin.mid(metin.indexOf(iz) - 60, 120).simplified());
        }
    }
    // The counterpart of izYok: the same search has to find the traces while they are there, or
    // their later absence would mean nothing. It is enough that each turns up in one place.
    static void izVar(const QMap<QString, QString>& yerler, const QStringList& izler)
    {
        const QString hepsi = QStringList(yerler.values()).join(u'\n');
        for (const QString& iz : izler)
            EXPECT_TRUE(hepsi.contains(iz)) << "the search is blind for " << qPrintable(iz);
    }
    // The list is asked for by the courts' kind, a case by its court.
    JSONDegeri govdesi(const QString& yol) const { return yol == u"/uyap/dosya/ara" ? Nesne{} : dosya; }
    bool pinVar() const { return bayrak(iste(u"/esign/pin/status"_s).govde[u"var"]); }

    // References into the server's accounts, so a changed token, kind or session flag takes effect
    // in the server's answers at once.
    deneme::DenemeHesabi& birinci = sunucu.hesaplar().avukat();
    deneme::DenemeHesabi& ikinci = sunucu.hesaplar().meslektas();
    // The case number is 2^53 + 1 and is kept as text; read as a double it would become
    // 9007199254740992, another case.
    const JSONDegeri dosya = Nesne{{u"dosyaId"_s, u"9007199254740993"_s},
                                   {u"birim"_s, u"1040221"_s},
                                   {u"dosyaNo"_s, u"2025/412"_s},
                                   {u"tur"_s, u"safahat"_s}};
    // Made before the program starts, whose looks at the reader use the same driver.
    const deneme::SahteKart ikinciKart{deneme::meslektasinSertifikasi, {}, u"246810"_s};
    // Declared before the calendar section, whose initialiser takes a path inside this directory.
    const QTemporaryDir belgeler;
    deneme::TakvimBolumu takvim{saat, belgeler.filePath(u"takvim"_s)};
    deneme::TebligatBolumu tebligatlar{uets(), saat};
    deneme::BulutBolumu bulut{saat};
    deneme::KisiselBolumler kisisel{sunucu, saat};
    std::optional<McpOnayIstegi> asistanSorusu;
    QStringList tutulan;
    std::vector<Bekleyis<void>> bekleyenler;
    HTTPIstemcisi http;
    // Declared after the HTTP client that its tasks use, and therefore destroyed before it.
    GorevKapsami yoldakiler;
};

struct Yol
{
    const char* ad;
    void (KisiDegisimi::*degistir)();
};

// GoogleTest calls this to show the parameter; without it, the failure would print the raw bytes
// of the struct.
void PrintTo(const Yol& yol, std::ostream* cikti)
{
    *cikti << yol.ad;
}

class HesapDegisimi : public KisiDegisimi, public testing::WithParamInterface<Yol>
{};

} // namespace

// Searches again at each stage at which something could resurface: right after the change, after
// the late answers, after a restart and after a login with the second card.
TEST_P(HesapDegisimi, LeavesNothingToTheNextAccount)
{
    const QStringList izler = kartIzleri + hesapIzleri;
    programiAc();
    ASSERT_TRUE(girdi(birinci));
    ASSERT_NO_FATAL_FAILURE(portallariDoldur());
    ASSERT_NO_FATAL_FAILURE(hesabiDoldur());
    izVar(heryer(), izler);
    ASSERT_NO_FATAL_FAILURE(yoldaBirak());

    // The card changes before the account does, so a trace found later cannot have been read
    // afresh from the first card.
    kartiTak(ikinciKart, deneme::meslektasinSertifikasi);
    ASSERT_NO_FATAL_FAILURE((this->*GetParam().degistir)());
    // Only the endpoints, and before waiting for the new account: the gap between the two accounts
    // must already be empty.
    izYok(uclar(), izler, "at once");
    ASSERT_TRUE(girdi(ikinci));
    // The held answers belong to the first account and arrive only now, with the second one signed
    // in. The wait below lets the slow portal request end before the next search.
    birak();
    ASSERT_TRUE(olana([&] { return yoldakiler.bos(); }));
    izYok(heryer(), izler, "after the late answers");
    EXPECT_FALSE(pinVar());
    EXPECT_FALSE(kok->kaynaklar().arsiv()->bulut.ozet().acik) << "the colleague has not agreed to it";

    // A deleted account cannot sign in again. The others must get their unsaved text back in
    // exactly one window, and the colleague then returns for the remaining checks.
    if (!birinci.silindi) {
        girisYap(birinci);
        EXPECT_TRUE(olana([] {
            const auto metin = [](auto* pencere) { return pencere->model().depo().toPlainText(); };
            return std::ranges::count(BelgeEditoruPenceresi::acikPencereler(), u"YAZI-IZI"_s, metin) == 1;
        })) << "unsaved text comes back, once";
        girisYap(ikinci);
        ASSERT_TRUE(girdi(ikinci));
    }

    kapatipAc();
    ASSERT_TRUE(girdi(ikinci));
    izYok(heryer(), izler, "after a restart");
    uyapaBaglan();
    ASSERT_TRUE(bagli(Bilesen::uets));
    istasyonuAc();
    izYok(heryer(), izler, "with the second card");
    // Each identity stored in the colleague's cloud must carry her own number; an empty list
    // passes too.
    EXPECT_TRUE(std::ranges::all_of(bulut.hesap(ikinci.belirtec), [](const auto& kimlik) {
        return kimlik.tc == deneme::meslektasinSertifikasi.tcKimlikNo;
    }));
}

INSTANTIATE_TEST_SUITE_P(KisiDegisimi, HesapDegisimi,
                         testing::Values(Yol{"SignOut", &KisiDegisimi::cikipGir},
                                         Yol{"SignOutUnansweredThenQuit", &KisiDegisimi::cikarkenKapat},
                                         Yol{"SignInOverIt", &KisiDegisimi::cikmadanGir},
                                         Yol{"TokenSwap", &KisiDegisimi::belirteciDegistir},
                                         Yol{"TokenSwapBeforeTheAccountIsRead",
                                             &KisiDegisimi::cevrimdisiDegistir},
                                         Yol{"Removed", &KisiDegisimi::sunucudaKaldir},
                                         Yol{"RemovedWhileOff", &KisiDegisimi::kapaliykenKaldir},
                                         Yol{"Deleted", &KisiDegisimi::hesabiSil}));

namespace {

// What takes her away for a while.
struct Donus
{
    const char* ad;
    void (KisiDegisimi::*git)();
    bool cikar; // she is signed out, and signs in again
};

void PrintTo(const Donus& donus, std::ostream* cikti)
{
    *cikti << donus.ad;
}

class HesabinDonusu : public KisiDegisimi, public testing::WithParamInterface<Donus>
{};

} // namespace

// The reverse of the test above: the same filling, but the same person returns, so what was hers
// has to be there without another portal login by the test.
TEST_P(HesabinDonusu, FindsAllThatWasHersWithoutANewLogIn)
{
    programiAc();
    ASSERT_TRUE(girdi(birinci));
    ASSERT_NO_FATAL_FAILURE(portallariDoldur());
    ASSERT_NO_FATAL_FAILURE(hesabiDoldur());

    ASSERT_NO_FATAL_FAILURE((this->*GetParam().git)());
    ASSERT_TRUE(girdi(birinci));
    EXPECT_EQ(pinVar(), !GetParam().cikar) << "a sign-out forgets the PIN, and says so";
    EXPECT_TRUE(olana([&] { return iste(u"/ortak/durum"_s).govde[u"mod"] == JSONDegeri(u"istasyon"_s); }));
    ac(Sayfa::udfEditoru);
    EXPECT_TRUE(olana([] { return ekran().contains(u"DOSYA-IZI"_s); }));
    for (const char* yol : {"/uyap/dosya/ara", "/uets/messages"}) {
        // From the archive, or from the portal once its session has come back by itself.
        const auto yanit = iste(QLatin1String(yol), govdesi(QLatin1String(yol)));
        EXPECT_EQ(yanit.durum, 200) << yol << yanit.govde.veri().constData();
    }
    izVar(uclar(), {u"2025/412"_s});
    // Only the ways with a sign-out promise the window back; after a plain restart the file just
    // has to be listed on the editor page, as checked above.
    if (GetParam().cikar) {
        EXPECT_TRUE(olana([] {
            return std::ranges::any_of(BelgeEditoruPenceresi::acikPencereler(), [](auto* pencere) {
                return pencere->windowTitle().contains(u"DOSYA-IZI"_s);
            });
        })) << "its window is open again";
    }
}

INSTANTIATE_TEST_SUITE_P(
    KisiDegisimi, HesabinDonusu,
    testing::Values(Donus{"SignedOutAndIn", &KisiDegisimi::cikipDon, true},
                    Donus{"Refused", &KisiDegisimi::reddedilipDon, true},
                    Donus{"Restarted", &KisiDegisimi::kapanipAcil, false},
                    Donus{"RestartedWithoutTheServer", &KisiDegisimi::sunucusuzAcil, false},
                    Donus{"OfAnotherKindMeanwhile", &KisiDegisimi::turDegisipDon, false}));

// The kind is set while the program is closed, so each round starts with it. Two restarts are made
// because the second one depends on what the first start left on disk.
TEST_F(KisiDegisimi, EveryKindOfAccountKeepsItsPinAndArchiveOverARestart)
{
    for (const HesapTuru tur : butunDegerler<HesapTuru>()) {
        birinci.tur = hamDeger(tur);
        programiAc();
        ASSERT_TRUE(girdi(birinci));
        iste(u"/esign/pin/save"_s, Nesne{{u"pin"_s, kart.pin()}});
        auto& arsiv = kok->kaynaklar().arsiv()->arsiv;
        const auto kimlik =
            hizmet::ArsivKimligi::tc(deneme::SahteSite::ornekKimlik, {}, hizmet::ArsivTuru::vatandas);
        ASSERT_TRUE(bekle(arsiv.kimlikKaydet(kimlik)));
        for (int acilis = 0; acilis < 2; ++acilis) {
            kapatipAc();
            ASSERT_TRUE(girdi(birinci));
            EXPECT_TRUE(pinVar()) << qPrintable(birinci.tur);
            EXPECT_TRUE(bekle(kok->kaynaklar().arsiv()->arsiv.etkinKlasor(hizmet::ArsivTuru::vatandas)));
        }
        programiKapat();
    }
}

// The portal login and the PIN come after the sign-out, so they belong to no account. They are
// shown to be present first and must then be gone for whoever signs in next.
TEST_F(KisiDegisimi, WhatWasOpenedWithNobodySignedInIsNotTheNextAccounts)
{
    programiAc();
    ASSERT_TRUE(girdi(birinci));
    ASSERT_TRUE(tarifBekle());
    bekle(model().cikisYap());
    uyapaBaglan();
    iste(u"/esign/pin/save"_s, Nesne{{u"pin"_s, kart.pin()}});
    izVar(uclar(), {u"2025/412"_s});

    girisYap(ikinci);
    ASSERT_TRUE(girdi(ikinci));
    izYok(uclar(), kartIzleri, "after the sign-in");
    EXPECT_FALSE(pinVar());
    kapatipAc();
    ASSERT_TRUE(girdi(ikinci));
    izYok(uclar(), kartIzleri, "after a restart");
}

TEST_F(KisiDegisimi, ANewTokenOfTheSameAccountEndsNothing)
{
    programiAc();
    ASSERT_TRUE(girdi(birinci));
    ASSERT_NO_FATAL_FAILURE(portallariDoldur());
    // Changes the token on the server's side as well, so the one handed over next is valid for the
    // same account. Neither that nor the full sign-in after it may clear anything.
    birinci.belirtec = u"yenilenen-belirtec"_s;
    belirtecVer(birinci);
    girisYap(birinci);
    EXPECT_TRUE(pinVar());
    izVar(uclar(), kartIzleri);
}

TEST_F(KisiDegisimi, TheNextAccountsAssistantReadsNothingThroughASessionThatIsStillEnding)
{
    programiAc();
    ASSERT_TRUE(girdi(birinci));
    ASSERT_NO_FATAL_FAILURE(portallariDoldur());
    // Sends a request through the relay as the given account and keeps it running in yoldakiler,
    // so several can be under way before any answer is awaited.
    const auto sor = [&](const deneme::DenemeHesabi& kisi, const QString& yol) {
        return yoldakiler.yurut(sunucu.rele().cagir(
            kisi.id, Nesne{{u"t"_s, u"istek"_s}, {u"yol"_s, yol}, {u"govde"_s, govdesi(yol)}}));
    };
    const auto metin = [](Gorev<std::optional<deneme::Cevap>> yanit) {
        return bekle(std::move(yanit), 60'000).value().govde.jsonMetni();
    };
    izVar({{u"relay"_s, metin(sor(birinci, u"/uyap/dosya/ara"_s))}}, {u"2025/412"_s});

    const QString yol = u"/dosya_safahat_bilgileri_brd.ajx"_s;
    const Bekleyis<void> serbest;
    portal().gunlukSil();
    // Holds the portal's answer to the first account's request, which keeps her session from
    // ending while the second account's questions arrive over the relay.
    portal().beklet(yol, serbest);
    yoldakiler.baslat(gonderVeUnut(u"/uyap/dosya/safahat"_s, dosya.birlestir({{u"zorla"_s, true}})));
    ASSERT_TRUE(olana([&] { return portal().kacKez(yol) == 1; }));
    belirtecVer(ikinci);
    ASSERT_TRUE(olana([&] { return sunucu.rele().bagli(ikinci.id) && !sunucu.rele().bagli(birinci.id); }));
    std::map<QString, Gorev<std::optional<deneme::Cevap>>> yanitlar;
    for (const QString& uc :
         {u"/uyap/dosya/ara"_s, u"/uyap/dosya/safahat"_s, u"/uyap/dosya/evraklar"_s, u"/uets/messages"_s})
        yanitlar.emplace(uc, sor(ikinci, uc));
    // Its answer shows that the frames before it have arrived.
    metin(sor(ikinci, u"/health"_s));
    // Released only after the questions are in, so that they have met the old session. None of
    // their answers may contain its data, whether they waited or were refused.
    serbest.coz();
    for (auto& [uc, yanit] : yanitlar)
        izYok({{uc, metin(std::move(yanit))}}, kartIzleri + QStringList{u"Tensip"_s}, "over the relay");
}

TEST_F(KisiDegisimi, TheNextAccountsSessionAndArchiveAreItsOwnThoughAWriteKeepsTheFormerSessionOpen)
{
    programiAc();
    ASSERT_TRUE(girdi(birinci));
    ASSERT_NO_FATAL_FAILURE(portallariDoldur());
    const QString yol = u"/evrak_gonder.ajx"_s;
    const Bekleyis<void> serbest;
    portal().gunlukSil();
    portal().beklet(yol, serbest);
    yoldakiler.baslat(gonderVeUnut(u"/uyap/fetch"_s, Nesne{{u"path"_s, yol}}));
    ASSERT_TRUE(olana([&] { return portal().kacKez(yol) == 1; }));

    kartiTak(ikinciKart, deneme::meslektasinSertifikasi);
    belirtecVer(ikinci);
    ASSERT_TRUE(girdi(ikinci));
    // A timer has to release the write, because the calls below may wait for the old session to
    // end and no later line could run in the meantime.
    QTimer::singleShot(2'000, [serbest] { serbest.coz(); });
    izYok(uclar(), kartIzleri, "while the write is under way");
    uyapaBaglan();
    izYok(uclar(), kartIzleri, "in the next session");
    auto& cozucu = kok->kaynaklar().arsiv()->cozucu;
    const auto oturum = bekle(cozucu.oturum(hizmet::ArsivTuru::avukat));
    ASSERT_TRUE(oturum.kimlik);
    EXPECT_EQ(oturum.kimlik->tcNumarasi(), deneme::meslektasinSertifikasi.tcKimlikNo);

    // The second card is still in place, so the first account's case cannot come from a login with
    // her own card; it has to be in her archive.
    belirtecVer(birinci);
    ASSERT_TRUE(girdi(birinci));
    EXPECT_TRUE(
        olana([&] { return iste(u"/uyap/dosya/ara"_s, Nesne{}).govde.jsonMetni().contains(u"2025/412"); }));
}

TEST_F(KisiDegisimi, UnsavedTextThatCannotBeOpenedAtTheStartComesBackOnceTheAccountIsRead)
{
    programiAc();
    ASSERT_TRUE(girdi(birinci));
    auto* yazilan = BelgeEditoruPenceresi::dosyaAc(uygulama->ortam(), uyap::UdfBelge::bos(), std::nullopt);
    QTextCursor(&yazilan->model().depo()).insertText(u"YAZI-IZI"_s);
    bekle(BelgeEditoruPenceresi::tumunuKapat(false));
    programiKapat();

    // As behind a keyring that is still locked, while the remembered account is shown.
    const QString yer = tercihler->klasor() + u"/Kurtarma"_s;
    ASSERT_TRUE(QDir().rename(yer, yer + u"-kilitli"_s));
    // Put together by hand so that the start runs with the recovery folder missing and the
    // remembered account is checked before anything else.
    kok = std::make_unique<UygulamaKoku>(*tercihler, KokAyari{port, &kullanici});
    uygulama = std::make_unique<KovenarUygulamasi>(*kok, *tercihler);
    uygulama->baslat({});
    ASSERT_EQ(model().kullaniciId(), birinci.id);
    // The program has made a new one.
    QDir().rmdir(yer);
    // Renaming fails when the target exists, hence the removal just before, which takes the new
    // folder only if it is empty.
    ASSERT_TRUE(QDir().rename(yer + u"-kilitli"_s, yer));
    ASSERT_TRUE(olana([] { return BelgeEditoruPenceresi::acikPencereler().size() == 1; }));
    EXPECT_EQ(BelgeEditoruPenceresi::acikPencereler()[0]->model().depo().toPlainText(), u"YAZI-IZI"_s);
}

// Here the account stays and only the card changes, so the card's data must go while the account's
// own pages may keep theirs.
TEST_F(KisiDegisimi, AnotherCardGetsNeitherTheFirstOnesPinNorItsCasesAndNotifications)
{
    programiAc();
    ASSERT_TRUE(girdi(birinci));
    ASSERT_NO_FATAL_FAILURE(portallariDoldur());
    ASSERT_TRUE(olana([&] { return model().eimza->sertifika.has_value(); }));
    ASSERT_NO_FATAL_FAILURE(yoldaBirak());
    birak();

    kartiTak(ikinciKart, deneme::meslektasinSertifikasi);
    const auto imzala = [&] {
        return iste(u"/uyap/evrak/imzala"_s, Nesne{{u"icerikB64"_s, u"PHRlbXBsYXRlPjwvdGVtcGxhdGU+"_s}});
    };
    // The open session is the first person's and the card the second's, so signing is refused
    // until a login with the new card.
    EXPECT_EQ(imzala().kod(), u"BASKA_KISI"_s) << "in the first one's session";
    EXPECT_TRUE(olana([&] {
        const auto& sertifika = model().eimza->sertifika;
        return sertifika && sertifika->sahip == deneme::meslektasinSertifikasi.ad;
    }));

    uyapaBaglan();
    EXPECT_TRUE(olana([&] { return iste(u"/uets/messages"_s, Nesne{}).govde[u"toplam"] == JSONDegeri(0); }));
    auto yerler = heryer();
    // These are the account's, which has stayed.
    for (const Sayfa sayfa : {Sayfa::takvim, Sayfa::udfEditoru, Sayfa::tebligatlar})
        yerler.remove(u"page "_s + hamDeger(sayfa));
    izYok(yerler, kartIzleri, "with the second card");

    // The same mismatch the other way round. After the new login signing works although no PIN is
    // sent or saved again: the one stored at the beginning was kept for this card.
    kartiTak(kart, {});
    EXPECT_EQ(imzala().kod(), u"BASKA_KISI"_s);
    uyapaBaglan();
    EXPECT_TRUE(bayrak(imzala().govde[u"ok"])) << "the PIN serves its own card again";
}
