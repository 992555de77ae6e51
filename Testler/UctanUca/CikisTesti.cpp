// Quitting with everything under way, and what the next start finds.
#include "ArayuzTesti.h"

#include "Deneme/Bilgisayar.h"
#include "Deneme/Sunucu/BulutBolumu.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"

#include <QTextCursor>

#include <csignal>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::bekle;
using Nesne = JSONDegeri::Nesne;

namespace {

const QString meslektasinYolu = u"/dava_acilis_evrak_gonder_brd.ajx"_s;
const QString dilekce =
    u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ'NE\nDOSYA NO: 2025/412 Esas\nRapora itiraz ediyoruz."_s;

// Stands before the cloud archive, which takes lists but no documents while it is down.
struct YuklemeArizasi final : deneme::SunucuBolumu
{
    std::optional<deneme::Cevap> isle(const HTTPIstegi& istek, const JSONDegeri&) override
    {
        // Returning nothing passes the request on to the next section. Only requests with an
        // x-kimlik header are refused, so lists still get through.
        if (!var || !istek.baslik(u"x-kimlik"))
            return std::nullopt;
        ++reddedilen;
        return deneme::Cevap{503};
    }
    bool var = true;
    // indirVeYukle() watches this to learn that an upload has been tried and turned away.
    int reddedilen = 0;
};

class CikisTesti : public ArayuzTesti
{
protected:
    CikisTesti()
    {
        // Added before the cloud section, so that it sees the requests first.
        sunucu.bolumEkle(ariza);
        sunucu.bolumEkle(bulut);
    }
    ~CikisTesti() override
    {
        if (kok)
            programiKapat();
        // Signal handlers belong to the process and would outlast the test, so the defaults are
        // put back.
        for (const int sinyal : {SIGTERM, SIGINT, SIGHUP})
            std::signal(sinyal, SIG_DFL);
    }

    // Looked up at each use and not kept, because programiKapat() and ac() replace the program
    // behind these references.
    CekirdekServisleri& servisler() const { return static_cast<CekirdekServisleri&>(kok->uygulama()); }
    hizmet::OrtakImzaModulu& ortak() const { return servisler().ortak().modul(); }
    hizmet::YerelArsivHizmeti& arsiv() const { return servisler().arsiv(); }
    BelgeEditoruPenceresi* editor() const { return BelgeEditoruPenceresi::acikPencereler().value(0); }

    void ac()
    {
        programiAc();
        // Cleared for each start, as a result left from the previous quit would satisfy the wait
        // in cikarkenYanitla() at once.
        temizBitti.reset();
        uygulama->bitince = [this](bool temiz) { temizBitti = temiz; };
        uygulama->temsilci().sistemiDinle();
    }

    // Null while nobody listens.
    Gorev<JSONDegeri> sor(QString adres, QString kimlik, Nesne govde)
    {
        // The long limit leaves room for answers that a test withholds until the program is
        // quitting.
        GidenIstek istek{.yontem = "POST", .adres = adres, .sessizlikSiniri = std::chrono::seconds(90)};
        istek.basliklar = {{"authorization", "Bearer " + kimlik.toUtf8()}, {"origin", sunucu.kok().toUtf8()}};
        istek.govde = JSONDegeri(govde).veri();
        try {
            // An answer that isn't valid JSON ends up as null too, just like a failed connection.
            co_return JSONDegeri::ayristir((co_await http.gonder(istek)).govde).value_or(nullptr);
        } catch (const TasimaHatasi&) {
            co_return nullptr;
        }
    }
    // Not a coroutine itself, so its reference parameters need to last only until sor() has copied
    // its arguments into its own frame.
    Gorev<JSONDegeri> meslektasta(const QString& yol, const Nesne& govde)
    {
        return sor(u"http://127.0.0.1:%1%2"_s.arg(meslektasPortu).arg(yol), meslektasAnahtari, govde);
    }
    // Runs the colleague's agent as a separate process with its own data folder, keyring file and
    // port, so that the two share nothing but the fake server. It returns once /health answers and
    // pairing has yielded a key.
    void meslektasiBaslat()
    {
        const QString yer = klasor.filePath(u"meslektas"_s);
        klasorHazirla(yer + u"/Kovenar"_s);
        altyapi::DosyaAyarDeposu(yer + u"/Kovenar"_s).guncelle([&](Ayarlar& a) {
            a.apiKoku = a.webKoku = sunucu.kok();
        });
        program.emplace(QMap<QString, QString>{{u"XDG_DATA_HOME"_s, yer},
                                               {u"XDG_STATE_HOME"_s, yer},
                                               {u"SECRET_FILE_TEST_PATH"_s, yer + u"/kasa"_s},
                                               {u"TZ_AGENT_PKCS11_LIB"_s, {}}},
                        QStringLiteral(DENEME_PROGRAMI),
                        QStringList{u"--dunyasiz"_s, u"--port"_s, QString::number(meslektasPortu)});
        program->setProcessChannelMode(QProcess::ForwardedErrorChannel);
        // Connected before start(), so that no prompt is missed. A question ending in "[e/h]" is
        // answered with e, which stands in for the person at the other computer.
        QObject::connect(&*program, &QProcess::readyRead, [this] {
            if (program->readAll().contains("[e/h]"))
                program->write("e\n");
        });
        program->start();
        ASSERT_TRUE(olana([&] { return !bekle(meslektasta(u"/health"_s, {})).nullMu(); }));
        meslektasAnahtari =
            metinYaDaBos(bekle(meslektasta(u"/eslesme/iste"_s, {{u"kod"_s, u"123456"_s}}))[u"anahtar"]);
    }
    // The order matters: the station is opened with a token from the server, its owner grants
    // querying and signing, the colleague accepts, and only then does the colleague's agent start,
    // receive its token and pair using a code from the station.
    void istasyonuAc()
    {
        const auto sahip = sunucu.hesaplar().avukat();
        const auto oteki = sunucu.hesaplar().meslektas();
        const auto sunucuda = [&](const auto& kim, const QString& yol, const Nesne& govde) {
            return bekle(sor(sunucu.kok() + u"/ortak-imza/"_s + yol, kim.belirtec, govde));
        };
        const int kapi = bosPort();
        iste(u"/ortak/istasyon/ac"_s, Nesne{{u"belirtec"_s, sunucuda(sahip, u"belirtec"_s, {})[u"belirtec"]},
                                            {u"api"_s, sunucu.kok()},
                                            {u"port"_s, kapi}});
        sunucuda(sahip, u"yetki"_s, {{u"eposta"_s, oteki.eposta}, {u"sorgu"_s, true}, {u"imza"_s, true}});
        sunucuda(oteki, u"bana-verilen/%1/kabul"_s.arg(sahip.id), {});
        ASSERT_NO_FATAL_FAILURE(meslektasiBaslat());
        bekle(meslektasta(u"/rele/belirtec"_s, {{u"belirtec"_s, oteki.belirtec}}));
        const auto kod = iste(u"/ortak/istasyon/eslesme-kodu"_s, Nesne{}).govde[u"kod"];
        const auto yanit = bekle(meslektasta(u"/ortak/istemci/eslestir"_s,
                                             {{u"adres"_s, u"127.0.0.1:%1"_s.arg(kapi)}, {u"kod"_s, kod}}));
        ASSERT_TRUE(bayrak(yanit[u"ok"])) << yanit.veri().constData();
    }
    // The answer is written through the reference, so the caller's variable must outlive the task.
    // It stays empty until the answer is in.
    Gorev<void> meslektasGonderir(std::optional<JSONDegeri>& yanit)
    {
        yanit =
            co_await meslektasta(u"/uyap/yazma/evrak-gonder"_s, {{u"onay"_s, true}, {u"dosyaId"_s, u"1"_s}});
    }

    void indirVeYukle()
    {
        const auto dosyalar = iste(u"/uyap/dosya/ara"_s, Nesne{}).govde[u"data"];
        arsiv().bulut.acikAyarla(true);
        bekle(arsiv().indirici.baslat(AvukatDosyaAyristirici::dosyalar(dosyalar)));
        // Downloads work while uploads get 503, so from here on there is work left over for the
        // quit to interrupt.
        ASSERT_TRUE(olana([&] { return ariza.reddedilen > 0; }));
    }
    void yeniBelge()
    {
        BelgeEditoruPenceresi::dosyaAc(uygulama->ortam(), uyap::UdfBelge::bos(), {})->resize(1280, 720);
        QTextCursor(&editor()->model().depo()).insertText(dilekce);
    }
    void gondermeyeHazirlan()
    {
        ASSERT_NO_FATAL_FAILURE(bas(u"UYAP'a gönder"_s));
        ASSERT_NO_FATAL_FAILURE(bas(u"Dosyayı UYAP'ta doğrula"_s));
        ASSERT_NO_FATAL_FAILURE(turuSecVeOnayla(u"Beyan Dilekçesi"_s));
    }
    // The portal answers only after the stop has had its chance to cut the filing off.
    void cikarkenYanitla(const Bekleyis<void>& serbest)
    {
        // A station that no longer listens shows that the stop has begun.
        ASSERT_TRUE(olana([&] { return !ortak().istasyon().dinliyor(); }));
        // For up to a second nothing may give way: while the filing is unanswered, the portal
        // session has to stay open and the program must not report that it has finished.
        EXPECT_FALSE(deneme::dondur([&] { return !portal().oturumVar() || temizBitti; }, 1'000));
        serbest.coz();
        ASSERT_TRUE(olana([&] { return temizBitti.has_value(); }));
        EXPECT_EQ(temizBitti, true);
        EXPECT_FALSE(portal().oturumVar());
        programiKapat();
    }

    YuklemeArizasi ariza;
    deneme::BulutBolumu bulut{saat};
    HTTPIstemcisi http;
    const int meslektasPortu = bosPort();
    QString meslektasAnahtari;
    std::optional<deneme::Bilgisayar> program;
    std::optional<bool> temizBitti;
};

} // namespace

TEST_F(CikisTesti, ASignalInTheMiddleOfEverythingLosesNothingAndRepeatsNothing)
{
    ac();
    uyapaBaglan();
    ASSERT_NO_FATAL_FAILURE(istasyonuAc());
    yeniBelge();
    ASSERT_NO_FATAL_FAILURE(gondermeyeHazirlan());
    ASSERT_NO_FATAL_FAILURE(indirVeYukle());
    const Bekleyis<void> serbest;
    portal().beklet(deneme::SahteKalem::yol, serbest);
    bas(u"UYAP'a gönder"_s);
    // The filing must have reached the portal before the signal comes; otherwise nothing would be
    // in flight.
    ASSERT_TRUE(olana([] { return portal().kacKez(deneme::SahteKalem::yol) == 1; }));
    // Declared before yanOda, so that the scope holding the task is destroyed first and never
    // writes to a dead variable.
    std::optional<JSONDegeri> bekleyen;
    GorevKapsami yanOda;
    yanOda.baslat(meslektasGonderir(bekleyen));
    ASSERT_TRUE(olana([&] {
        // Polls the station's log on disk until the colleague's request is noted as begun. It then
        // waits behind the owner's filing and must later be told that it was not sent.
        QFile kayit(veriKlasoru() + u"/ortak-imza-kayit.jsonl"_s);
        return kayit.open(QIODevice::ReadOnly) && kayit.readAll().contains("basladi");
    }));
    // A snapshot from before the quit, used after the restart to see that downloads and uploads
    // have moved on.
    const auto plan = arsiv().indirici.ozet().value();
    ASSERT_TRUE(plan.suruyor());

    // The user is still being asked when the system has waited long enough.
    uygulama->cikisIste(true);
    ASSERT_TRUE(yazar(u"Gönderim sürerken çıkılsın mı?"_s));
    std::raise(SIGTERM);
    ASSERT_NO_FATAL_FAILURE(cikarkenYanitla(serbest));
    ASSERT_TRUE(olana([&] { return bekleyen.has_value(); }));
    EXPECT_TRUE(bayrak((*bekleyen)[u"gonderilmedi"])) << bekleyen->veri().constData();

    // The cloud accepts documents again from the second start, so the uploads refused earlier can
    // be made good.
    ariza.var = false;
    ac();
    ASSERT_EQ(BelgeEditoruPenceresi::acikPencereler().size(), 1);
    EXPECT_EQ(editor()->model().depo().toPlainText(), dilekce);
    // Some versions of Qt have made it fit the screen, where its buttons hide in a menu.
    editor()->resize(1280, 720);
    uyapaBaglan();
    ASSERT_NO_FATAL_FAILURE(gondermeyeHazirlan());
    EXPECT_TRUE(yazar(u"DENEME-4101"_s)) << "the warning of a second filing";
    // The summary may be empty until the stored plan is read. Falling back to the old plan makes
    // the comparison false in that case, so polling goes on.
    ASSERT_TRUE(olana([&] { return arsiv().indirici.ozet().value_or(plan).indirilen > plan.indirilen; }));
    // If 3 documents had been downloaded before the quit, at least 4 must now be uploaded, so it
    // can't be met by the earlier ones alone.
    EXPECT_TRUE(olana([&] { return arsiv().bulut.ozet().yuklenen > plan.indirilen; }));
    // The portal's log spans both runs: one filing in total means that the restart did not send it
    // again.
    EXPECT_EQ(portal().kacKez(deneme::SahteKalem::yol), 1);
    EXPECT_EQ(portal().kacKez(meslektasinYolu), 0);
}

TEST_F(CikisTesti, AColleaguesFilingThatHasLeftGetsItsAnswerAndTheStationIsBackAtTheNextStart)
{
    ac();
    uyapaBaglan();
    ASSERT_NO_FATAL_FAILURE(istasyonuAc());
    const Bekleyis<void> serbest;
    portal().beklet(meslektasinYolu, serbest);
    std::optional<JSONDegeri> yanit;
    GorevKapsami yanOda;
    yanOda.baslat(meslektasGonderir(yanit));
    ASSERT_TRUE(olana([] { return portal().kacKez(meslektasinYolu) == 1; }));
    uygulama->yenidenBaslat(true);
    ASSERT_TRUE(yazar(u"yeniden başlatılmadı"_s)) << "an update waits for it";
    const QString kopya = bekle(OnizlenenEvrak::hazirla({u"Karar"_s, {}, "metin"}, {}, {}))->kopyaYaz();
    // Quits through Qt's own event this time instead of a signal. The event queue takes ownership
    // of the event.
    QCoreApplication::postEvent(qApp, new QEvent(QEvent::Quit));
    ASSERT_NO_FATAL_FAILURE(cikarkenYanitla(serbest));
    ASSERT_TRUE(olana([&] { return yanit.has_value(); }));
    EXPECT_TRUE(bayrak((*yanit)[u"ok"])) << yanit->veri().constData();
    EXPECT_FALSE(QFile::exists(kopya)) << "it was opened in another program";

    ac();
    EXPECT_TRUE(olana([&] { return ortak().istasyon().dinliyor(); }));
    // Asks the station's log for a single entry, which must record the colleague's filing as
    // finished although the program was quitting when the answer came.
    EXPECT_EQ(iste(u"/ortak/istasyon/kayit?adet=1"_s).govde[u"kayitlar"].dizi().value(0)[u"sonuc"],
              u"tamam"_s);
    EXPECT_EQ(portal().kacKez(meslektasinYolu), 1);
}

TEST_F(AjanTesti, AStopDuringTheStartIsNotOvertakenByIt)
{
    girisYapilmis();
    baslat();
    bekle(ajan->durdur());
    // Watches for a second after the stop: neither the relay nor the account may turn up late from
    // the start that was cut short.
    EXPECT_FALSE(
        deneme::dondur([&] { return rele() != ReleDurumu::kapali || *ajan->cekirdek().hesap; }, 1'000));
}
