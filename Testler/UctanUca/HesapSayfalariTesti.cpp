/*
 * Uses the account, assistant and research pages through the program's real window, against a
 * trial server in the same process. The fixture sets the environment and the server address, opens
 * the program and signs in; tests then press buttons by their visible names and wait for text to
 * appear. Results are checked on the screen, in the server's accounts and in the files left in the
 * data folder. A restart is kapat followed by programiAc, which keeps the settings and data but
 * replaces the window, so widget pointers from before it must not be used again.
 */
#include "AjanTesti.h"

#include "Deneme/Asistan/SahteArac.h"
#include "Deneme/Kart/SahteAdaletEImza.h"
#include "Deneme/Sunucu/DenemeSunucusu.h"
#include "Deneme/Sunucu/KisiselBolumler.h"
#include "Kovenar/Kabuk/KenarCubugu.h"
#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kit/Parca/SecilirSatir.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kok/UygulamaKoku.h"
#include "Kovenar/Sayfalar/Hesap/GuvenlikBolumu.h"
#include "Kovenar/Sayfalar/Hesap/HesapTuruBolumu.h"
#include "Kovenar/Sayfalar/Hesap/ProfilBolumu.h"
#include "Kovenar/Sayfalar/Kaynak/MetinDugmesi.h"
#include "KovenarAltyapi/Depo/DosyaAyarDeposu.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "Testler/Ciftler/EkranElleri.h"

#include <QDirIterator>
#include <QLabel>
#include <QSplitter>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

// A file that cannot be opened gives the same empty result as an empty file.
QByteArray oku(const QString& yol)
{
    QFile dosya(yol);
    return dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray();
}

// The program with its window, signed in to the trial server.
class HesapSayfalariTesti : public AjanTesti
{
protected:
    // The environment variables and the server address are set before programiAc, so the program
    // finds them from its start.
    HesapSayfalariTesti()
    {
        qputenv("TZ_ESIGN_APP", adalet.adres().toUtf8());
        qputenv("TZ_ARAC_KLASORU", QFile::encodeName(klasor.filePath(u"araclar"_s)));
        altyapi::DosyaAyarDeposu(veriKlasoru()).guncelle([&](Ayarlar& a) { a.apiKoku = sunucu.kok(); });
        Tema::kur(GorunumTercihi::acik);
        tercihler = std::make_unique<KullaniciTercihleri>();
        tercihler->yaz(TercihAnahtari::sihirbazTamamlandi, true);
        programiAc();
        girisYap(DenemeHesaplari::avukatEpostasi);
    }
    ~HesapSayfalariTesti() override
    {
        kapat();
        qunsetenv("TZ_ARAC_KLASORU");
    }

    // Can be called again after kapat. The window belongs to uygulama, so the pencere pointer is
    // renewed with each start.
    void programiAc()
    {
        kok = std::make_unique<UygulamaKoku>(*tercihler, KokAyari{port, &kullanici});
        uygulama = std::make_unique<KovenarUygulamasi>(*kok, *tercihler);
        uygulama->baslat({});
        pencere = &uygulama->pencere();
    }
    // Does nothing if the program is already closed, because some tests close it themselves and
    // the destructor calls this again. The application object was built on kok and goes first; kok
    // must then finish stopping before it is destroyed.
    void kapat()
    {
        if (!kok)
            return;
        uygulama.reset();
        bekle(kok->uygulama().durdur());
        kok.reset();
        dondur();
        gunluguDenetle(durumKlasoru() + u"/ajan.log"_s, {DenemeHesaplari::ilkSifre});
    }
    UygulamaModeli& model() const { return uygulama->ortam().model; }
    // The assertion stands in a void method because a fatal one cannot be used in a constructor,
    // from which this is called. A failure leaves only this method.
    void girisYap(const QString& eposta)
    {
        bekle(kok->panel().epostaIleGirisYap(eposta, DenemeHesaplari::ilkSifre));
        ASSERT_TRUE(olana([&] { return model().hesap->has_value(); }));
    }
    void ac(Sayfa sayfa)
    {
        model().secilenSayfa.ata(sayfa);
        dondur();
    }
    // Joins the labels below the given widget, or in the whole window if none is given. Hidden
    // labels are skipped, so text on a page that is not shown does not count.
    QString yazilar(const QWidget* nerede = nullptr) const
    {
        QString hepsi;
        for (const auto* etiket : (nerede ? nerede : pencere)->findChildren<QLabel*>()) {
            if (etiket->isVisible())
                hepsi += etiket->text() + u'\n';
        }
        return hepsi;
    }
    // Both wait for the screen.
    testing::AssertionResult yazar(const QString& yazi, const QWidget* nerede = nullptr) const
    {
        // Waits up to 30 seconds. On failure the result carries all visible text, which shows
        // where the program stood instead.
        if (dondur([&] { return yazilar(nerede).contains(yazi); }, 30'000))
            return testing::AssertionSuccess();
        return testing::AssertionFailure() << qPrintable(yazilar(nerede));
    }
    void hesabiSil()
    {
        ac(Sayfa::hesabim);
        bas(u"Hesabımı sil"_s);
        doldur(pencere, u"Şifre"_s, DenemeHesaplari::ilkSifre);
        // Typed in small letters although the label asks for SİL: the confirmation must accept
        // either case, with the Turkish dotted i.
        doldur(pencere, u"Onaylamak için SİL yazın"_s, u"sil"_s);
        bas(u"Kalıcı olarak sil"_s);
    }
    // Waits for the name anywhere in the window, then clicks inside the given part. Passing a part
    // matters where several sections have a button of the same name.
    void bas(const QString& ad, const QWidget* nerede = nullptr) const
    {
        dondur([&] { return parcaBul(pencere, ad) != nullptr; }, 30'000);
        tikla(nerede ? nerede : pencere, ad);
    }
    void adresVer(const QString& adres) const
    {
        kok->kaynaklar().ayarlar().guncelle([&](Ayarlar& a) { a.apiKoku = adres; });
    }
    // Lists files at any depth, hidden ones included, by relative path and in a fixed order. Empty
    // folders do not appear.
    QStringList dosyalar(const QString& nerede) const
    {
        QStringList yollar;
        for (QDirIterator o(nerede, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories); o.hasNext();)
            yollar << QDir(nerede).relativeFilePath(o.next());
        yollar.sort();
        return yollar;
    }

    // Members are built in this order and destroyed in reverse: the server exists before the
    // sections added to it, the key before the signing application that uses it, and both outlive
    // the program.
    SistemSaati saat;
    DenemeSunucusu sunucu;
    KisiselBolumler bolumler{sunucu, saat};
    const Anahtar anahtari = anahtarUret();
    SahteAdaletEImza adalet{anahtari, sertifikaYap(anahtari)};
    std::unique_ptr<UygulamaKoku> kok;
    std::unique_ptr<KovenarUygulamasi> uygulama;
    QWidget* pencere = nullptr;
};

} // namespace

TEST_F(HesapSayfalariTesti, ResearchesAndCitesAndLeavesNothingOfItToTheNextAccount)
{
    ac(Sayfa::ictihat);
    bas(u"Yargıtay"_s);
    doldurVeGonder(pencere, u"İçtihat arama"_s, u"kiracının tahliyesi"_s);
    ASSERT_TRUE(yazar(u"20 karar · sayfa 1/1"_s));
    bas(u"Bölge adliye mahkemeleri"_s);
    bas(u"Uygula"_s);
    bas(u"Sonraki"_s);
    // Adding the regional courts widens the result from 20 to 26 decisions, enough for a second
    // page to move to.
    ASSERT_TRUE(yazar(u"26 karar · sayfa 2/2"_s));
    parca<SecilirSatir>(pencere->findChild<QSplitter*>()).click();
    ASSERT_TRUE(yazar(u"Benzer kararlar"_s));
    // The first similar decision's button text is also its citation, so it serves as the expected
    // clipboard content after it is opened.
    const QString benzer = parca<MetinDugmesi>(pencere).text();
    bas(benzer);
    bas(u"Künyeyi kopyala"_s);
    EXPECT_EQ(pano(), benzer);

    ac(Sayfa::mevzuat);
    doldurVeGonder(pencere, u"Mevzuat arama"_s, u"İİK 68/a"_s);
    bas(u"Atfı kopyala"_s);
    // The abbreviation in the query must be resolved: the copied citation has the law's full
    // title, its year and the article.
    EXPECT_EQ(pano(), u"İcra ve İflas Kanunu (2004) m.68/a");

    bekle(model().cikisYap());
    girisYap(DenemeHesaplari::meslektasEpostasi);
    // Case law comes last on purpose, since the checks after the loop read the recent searches and
    // the search field of that page.
    for (const Sayfa sayfa : {Sayfa::mevzuat, Sayfa::ictihat}) {
        ac(sayfa);
        ASSERT_TRUE(yazar(u"KAYNAKLAR"_s));
        EXPECT_FALSE(parcaBul(pencere, u"Metni kopyala"_s));
    }
    ASSERT_TRUE(yazar(u"SON ARAMALARINIZ"_s));
    EXPECT_FALSE(parcaBul(pencere, u"kiracının tahliyesi"_s));
    EXPECT_TRUE(parca<QLineEdit>(pencere, u"İçtihat arama"_s).text().isEmpty());
}

TEST_F(HesapSayfalariTesti, ConnectsAnAssistantAndTakesAccessBack)
{
    // Puts a fake command-line tool in the folder named by TZ_ARAC_KLASORU. It writes its
    // arguments to a file, so the exact command can be compared below.
    sahteAracYaz(klasor.filePath(u"araclar"_s), u"claude"_s);
    const QString uygulamaAnahtari = eslestir(EslesmeTuru::uygulama);
    ac(Sayfa::asistanlar);
    bas(u"Claude Code: Komutu çalıştır"_s);
    ASSERT_TRUE(yazar(u"kovenar eklendi"_s));
    EXPECT_EQ(oku(klasor.filePath(u"araclar/claude.cagrilar"_s)),
              "mcp add --transport http --scope user kovenar " + sunucu.kok().toUtf8() + "/mcp\n");

    bas(u"Bu bilgisayar"_s);
    bas(u"Anahtar üret"_s);
    ASSERT_TRUE(yazar(u"2 / 3 anahtar"_s));
    const QByteArray yeni = QRegularExpression(u"dnm_\\w{32}"_s).match(yazilar()).captured().toUtf8();
    // The search through the files at the end depends on this, as an empty text would be found in
    // each of them.
    ASSERT_FALSE(yeni.isEmpty());
    bas(u"Yerel bağlantı: İptal et"_s);
    yanitla(pencere, u"İptal et"_s);
    ASSERT_TRUE(yazar(u"1 / 3 anahtar"_s));

    const auto uygulamadan = [&] { return iste(u"/uyap/session"_s, std::nullopt, uygulamaAnahtari).durum; };
    // Cancelling the newly made key must leave the application's own key working; only removing
    // the whole connection turns 200 into 401.
    EXPECT_EQ(uygulamadan(), 200);
    bas(u"MCP bağlantısını kaldır"_s);
    yanitla(pencere, u"Kaldır"_s);
    EXPECT_EQ(uygulamadan(), 401);

    // Port 1 on this machine stands for a server that cannot be reached. The right address is then
    // restored, so that the retry button is what recovers the page.
    adresVer(u"http://127.0.0.1:1"_s);
    bas(u"Web ve telefon"_s);
    ASSERT_TRUE(yazar(u"ulaşılamadı"_s));
    adresVer(sunucu.kok());
    bas(u"Yeniden dene"_s);
    bas(u"Eski büro bilgisayarı: Kaldır"_s);
    yanitla(pencere, u"Kaldır"_s);
    ASSERT_TRUE(yazar(u"Bilgisayar kaldırıldı."_s));
    EXPECT_TRUE(olana([&] { return !yazilar().contains(u"Eski büro"_s); }));

    // Closed first so that files written on exit are searched too. The key may be shown on the
    // screen but must not be stored as plain text.
    kapat();
    for (const QString& yol : dosyalar(klasor.path()))
        EXPECT_FALSE(oku(klasor.filePath(yol)).contains(yeni)) << qPrintable(yol);
}

TEST_F(HesapSayfalariTesti, TheSidebarFollowsTheAccountsChanges)
{
    const auto* kenar = &parca<KenarCubugu>(pencere);
    // The account's card is painted; its tip says the same.
    const auto kenarda = [kenar](const QString& yazi) {
        return olana([&] {
            return std::ranges::any_of(kenar->findChildren<QAbstractButton*>(), [&](const auto* d) {
                return d->isVisible() && d->toolTip().contains(yazi);
            });
        });
    };
    ac(Sayfa::hesabim);
    ASSERT_TRUE(yazar(u"Profil"_s));
    doldurVeGonder(&parca<ProfilBolumu>(pencere), u"Ad soyad"_s, u"Av. Yeni Ad"_s);
    EXPECT_TRUE(kenarda(u"Av. Yeni Ad"_s));

    doldur(pencere, u"Yeni e-posta"_s, u"yeni@deneme.example"_s);
    doldur(pencere, u"Mevcut şifre"_s, DenemeHesaplari::ilkSifre);
    bas(u"Değiştir"_s);
    ASSERT_TRUE(yazar(u"kod gönderildi"_s));
    doldurVeGonder(pencere, u"Doğrulama kodu"_s, DenemeSunucusu::kod);
    EXPECT_TRUE(kenarda(u"yeni@deneme.example"_s));

    // The e-mail form has a field named "Mevcut şifre" too, so the search is limited to the
    // security section.
    const auto* guvenlik = &parca<GuvenlikBolumu>(pencere);
    doldur(guvenlik, u"Mevcut şifre"_s, DenemeHesaplari::ilkSifre);
    for (const QString& alan : {u"Yeni şifre"_s, u"Yeni şifre (tekrar)"_s})
        doldur(guvenlik, alan, u"baska1234"_s);
    bas(u"Şifreyi değiştir"_s);
    ASSERT_TRUE(yazar(u"Şifreniz değişti."_s));
    EXPECT_EQ(sunucu.hesaplar().avukat().sifre, u"baska1234");

    // The e-signature entry must be present before the change, or its absence afterwards would
    // prove nothing.
    EXPECT_TRUE(parcaBul(kenar, u"e-İmza"_s));
    bas(u"Hâkim"_s);
    bas(u"Kaydet"_s, &parca<HesapTuruBolumu>(pencere));
    yanitla(pencere, u"Türü değiştir"_s);
    ASSERT_TRUE(yazar(u"Menü ve asistanınız yeni türe göre düzenlendi"_s));
    EXPECT_TRUE(olana([&] { return !parcaBul(kenar, u"e-İmza"_s); }));
}

TEST_F(HesapSayfalariTesti, WhoJoinedWithoutAPasswordIsLedToOne)
{
    // A reference and not a copy: the password is cleared on the next line, and the later use must
    // read the one that the server holds after the link was requested.
    const QString& sifre = sunucu.hesaplar().avukat().sifre;
    sunucu.hesaplar().avukat().sifre.clear();
    ac(Sayfa::hesabim);
    ASSERT_TRUE(yazar(u"Profil"_s));
    doldur(pencere, u"Yeni e-posta"_s, u"yeni@deneme.example"_s);
    bas(u"Değiştir"_s);
    ASSERT_TRUE(yazar(u"Hesabım → Şifre ve oturumlar"_s));
    bas(u"Şifre belirleme bağlantısı gönder"_s);
    ASSERT_TRUE(yazar(DenemeSunucusu::eposta + u" adresine şifre belirleme bağlantısı gönderildi."_s));
    doldur(pencere, u"Mevcut şifre"_s, sifre);
    bas(u"Değiştir"_s);
    EXPECT_TRUE(yazar(u"kod gönderildi"_s));
}

TEST_F(HesapSayfalariTesti, DeletingTheAccountLeavesNothingOfThePortals)
{
    eslestir();
    ASSERT_TRUE(tarifBekle());
    ASSERT_EQ(iste(u"/uyap/login-eimza"_s, JSONDegeri::Nesne{{u"pin"_s, adalet.pin}}).durum, 200);
    // The id is 2^53 + 1, which a double cannot hold; it would become 9007199254740992. It is
    // therefore passed as a string.
    const auto safahat =
        JSONDegeri::oku(R"({"dosyaId":"9007199254740993","birim":"1040221","dosyaNo":"2025/412"})");
    // Answers are kept only under cases that the portal has listed.
    ASSERT_EQ(iste(u"/uyap/dosya/ara"_s, JSONDegeri::Nesne{}).durum, 200);
    // Repeated until the reply says that it came from the cache, so there is a stored answer for
    // the deletion to remove.
    ASSERT_TRUE(olana(
        [&] { return iste(u"/uyap/dosya/safahat"_s, safahat).govde[u"onbellek"] == JSONDegeri(true); }));
    auto& arsiv = kok->kaynaklar().arsiv()->arsiv;
    ASSERT_TRUE(olana([&] { return bekle(arsiv.etkinKlasor(hizmet::ArsivTuru::avukat)).has_value(); }));
    const auto arsivKlasoru = bekle(arsiv.etkinKlasor(hizmet::ArsivTuru::avukat));
    ASSERT_TRUE(bekle(arsiv.yaz(arsivKlasoru.value(), u"not"_s, true)));
    // Writes the pending note to disk now; otherwise the deletion might find nothing of the
    // archive to remove.
    bekle(arsiv.bekleyenleriYaz());
    kok->kaynaklar().arsiv()->bulut.acikAyarla(true);
    ASSERT_TRUE(olana([&] { return QFile::exists(arsiv.kok() + u"/bulut.json"_s); }));
    // Written by hand to cover further files that belong to the account without going through the
    // features that create them.
    for (const QString& ad : {u"yerel-gonderimler.json"_s, u"gorulen-tebligatlar.json"_s,
                              u"uyap/vatandas-cerezler.json"_s, u"uyap/uyap-cache.json.enc"_s})
        ASSERT_TRUE(DosyaDeposu(veriKlasoru()).yaz(ad, "[]"));

    hesabiSil();
    ASSERT_TRUE(yazar(u"Hesabım sayfası Kovenar hesabınızla açılır."_s));
    EXPECT_TRUE(sunucu.hesaplar().avukat().silindi);
    EXPECT_FALSE(*model().ozelDurum);

    // Settings, and the counters that protect the card and the portal.
    const QRegularExpression kalir(
        uR"(^(ayarlar\.json|.*\.(ini|conf)|arac-durum\.json|pin-koruma\.json|YerelArsiv/durum\.json)$)"_s);
    // Lists what is left apart from the allowed files. The pattern covers the whole relative path,
    // so a file named ayarlar.json in a subfolder would still be reported.
    const auto fazlalar = [&] {
        QStringList yollar = dosyalar(veriKlasoru());
        yollar.removeIf([&](const QString& yol) { return yol.contains(kalir); });
        return yollar.join(u' ').toStdString();
    };
    // The page can change before the clean-up has ended, so this waits for an empty list and an
    // idle program.
    ASSERT_TRUE(olana([&] { return fazlalar().empty() && !kok->uygulama().mesgulMu(); })) << fazlalar();
    dondur();
    EXPECT_FALSE(*model().hataIletisi);
    kapat();
    // Checked again after closing, since a component that saves its state on exit could bring a
    // deleted file back.
    EXPECT_EQ(fazlalar(), "");
}

TEST_F(HesapSayfalariTesti, ADeletionWhoseAnswerWasLostIsFinishedWhenTheAccountIsFoundGoneLater)
{
    const QString kalan = veriKlasoru() + u"/yerel-gonderimler.json"_s;
    ASSERT_TRUE(DosyaDeposu(veriKlasoru()).yaz(u"yerel-gonderimler.json"_s, "[]"));
    ac(Sayfa::hesabim);
    // The page must have loaded before the fault is set, because from then on the request to
    // /uygulama/ben fails as well.
    ASSERT_TRUE(olana([&] { return parcaBul(pencere, u"Hesabımı sil"_s) != nullptr; }));
    // Loses the answers to the deletion and to the account query, while other requests go through.
    // The server has deleted the account, but the program cannot find that out yet.
    sunucu.yanittanOnce = [](HTTPIstegi istek) -> Gorev<void> {
        if (istek.yol() == "/hesap/sil"_L1 || istek.yol() == "/uygulama/ben"_L1)
            throw IptalEdildi();
        co_return;
    };
    hesabiSil();
    ASSERT_TRUE(yazar(u"işlem yapılmış olabilir"_s));
    sunucu.yanittanOnce = {};
    bekle(kok->uygulama().yenidenBaglan(Bilesen::hesap));
    QWidget* soru = nullptr;
    // Looks the question up anew on each call, because the one from before the restart is gone
    // with its window. The qualifier is needed as the member pencere hides the base class's
    // function.
    const auto soruldu = [&] { return (soru = AjanTesti::pencere(u"Hesabınız silinmiş"_s)) != nullptr; };
    ASSERT_TRUE(olana(soruldu));
    kapat();
    programiAc();
    ASSERT_TRUE(olana(soruldu)) << "she had not answered";
    EXPECT_TRUE(sunucu.hesaplar().avukat().silindi);
    // The local data must survive until she agrees, even though the account itself is already
    // gone.
    EXPECT_TRUE(QFile::exists(kalan));
    tikla(soru, u"Verileri sil"_s);
    EXPECT_TRUE(olana([&] { return !QFile::exists(kalan) && !*model().ozelDurum; }));
}

TEST_F(HesapSayfalariTesti, WhatCouldNotBeDeletedWithTheAccountIsTold)
{
    // Nobody can remove a folder as a file.
    ASSERT_TRUE(QDir(veriKlasoru()).mkpath(u"uyap/vatandas-cerezler.json/x"_s));
    hesabiSil();
    // The message has to name the data folder, because removing the rest is now up to her.
    EXPECT_TRUE(
        yazar(u"bir kısmı silinemedi. Kovenar'dan çıkıp şu klasörü kendiniz silin: "_s + veriKlasoru()));
    // A failed clean-up must not keep the deleted account signed in.
    EXPECT_FALSE(*model().hesap);
}
