/*
 * Works the account page as a user would, by its labels, buttons and fields, against the preview's
 * account service. That service can be cut off through kopuk and lists what reaches it in
 * istekler, so the tests can tell input refused on the page from input refused by the server. Each
 * test opens the page with ac(), after preparing any state the first load should find. The cases
 * run from loading and refreshing through the single sections to deleting the account.
 */
#include "Kovenar/Sayfalar/Hesap/HesabimEkrani.h"

#include "Kovenar/Sayfalar/Hesap/GuvenlikBolumu.h"
#include "Kovenar/Sayfalar/Hesap/HesapSilBolumu.h"
#include "Kovenar/Sayfalar/Hesap/HesapTuruBolumu.h"
#include "Kovenar/Sayfalar/Hesap/ProfilBolumu.h"
#include "Kovenar/Sayfalar/Ortak/OrtakYetkilerBolumu.h"
#include "Testler/Ciftler/EkranElleri.h"
#include "Testler/Ciftler/EkranTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class HesabimEkraniTesti : public EkranTesti
{
protected:
    bool yaziyor(const QString& yazi) const { return yazilar().contains(yazi); }

    // A reference, not a copy: what is set here acts on the very service the page talks to. The
    // inherited onizleme is built before it is bound.
    ornekler::OnizlemeHesabi& sunucu = onizleme.panelServisleri.hesap;
};

} // namespace

TEST_F(HesabimEkraniTesti, SaysSoWhileTheServerIsAwayAndKeepsWhatIsTyped)
{
    const QString bulten = u"Ürün yenilikleri ve kampanya e-postaları almak istiyorum."_s;
    // Set before the page opens, so that its first load already fails and no section can appear.
    sunucu.kopuk = true;
    auto* ekran = ac<HesabimEkrani>();
    EXPECT_TRUE(yaziyor(u"ulaşılamadı"_s));
    EXPECT_FALSE(yaziyor(u"Profil"_s));
    sunucu.kopuk = false;
    bas(u"Yeniden dene"_s);
    doldur(ekran, u"Ad soyad"_s, u"Yarım"_s);

    sunucu.kopuk = true;
    tikla(ekran, bulten);
    EXPECT_TRUE(parca(ekran, bulten).isChecked());
    // A setting that fails to save must not add a second copy of the notice.
    EXPECT_EQ(yazilar().count(u"ulaşılamadı"_s), 1);
    bas(u"Yenile"_s);
    // After a failed refresh the setting can't be changed, and the unlink button is gone.
    EXPECT_FALSE(parca(ekran, bulten).isEnabled());
    EXPECT_FALSE(parcaBul(ekran, u"Google bağlantısını kaldır"_s));

    sunucu.kopuk = false;
    bas(u"Yenile"_s);
    EXPECT_FALSE(yaziyor(u"ulaşılamadı"_s));
    // The unsaved name has lived through a failed refresh and a successful one.
    EXPECT_EQ(parca<QLineEdit>(ekran, u"Ad soyad"_s).text(), u"Yarım");
    tikla(ekran, u"Google bağlantısını kaldır"_s);
    EXPECT_TRUE(yaziyor(u"Bağlı Google ya da Apple hesabı yok."_s));
    EXPECT_TRUE(yaziyor(u"Google bağlantısı kaldırıldı."_s));
}

TEST_F(HesabimEkraniTesti, ChangesTheKindAfterTellingWhatItTakesAndBrings)
{
    auto* ekran = ac<HesabimEkrani>();
    auto* bolum = &parca<HesapTuruBolumu>(ekran);
    // Nothing to save until another kind is chosen.
    EXPECT_FALSE(parca(bolum, u"Kaydet"_s).isEnabled());
    tikla(bolum, u"Vatandaş"_s);
    tikla(bolum, u"Kaydet"_s);
    // yanitla presses the named button and returns the question's text, here four lines: first
    // what goes, then what comes.
    const QStringList soru = yanitla(ekran, u"Türü değiştir"_s).split(u'\n');
    ASSERT_EQ(soru.size(), 4);
    EXPECT_EQ(soru[0],
              u"Hesap türü Avukat yerine Vatandaş olsun mu? Kalkacak: UYAP Avukat (e-imza) bağlantısı, "
              u"Onay kutusu ve Ortak e-İmza; Atıf denetimi; Asistan hafızası.");
    EXPECT_EQ(soru[1], u"Eklenecek: UYAP Vatandaş (e-Devlet) dosyaları.");
    // The button changes its label and stays off while the save is open, so it can't be sent
    // twice.
    EXPECT_FALSE(parca(bolum, u"Kaydediliyor…"_s).isEnabled());
    // Moving the clock by 600 and turning the loop lets the save finish.
    saat.ilerlet(600);
    dondur();
    EXPECT_EQ(onizleme.servisler.hesap->hesapTuru, HesapTuru::vatandas);
    EXPECT_FALSE(parca(bolum, u"Kaydet"_s).isEnabled());

    // Between these two kinds the text stays on one line, unlike the question above.
    EXPECT_FALSE(turDegisimiEtkileri(HesapTuru::hakim, HesapTuru::savci).contains(u'\n'));
}

TEST_F(HesabimEkraniTesti, ShowsTheGrantsOnlyToAnAccountWithTheLawyersPortal)
{
    auto* ekran = ac<HesabimEkrani>();
    EXPECT_TRUE(parcaBul<OrtakYetkilerBolumu>(ekran));
    // Changes the account behind the sources while the page is open. The section has to go without
    // the page being opened anew.
    onizleme.kaynakDeposu.hesapAyarla(
        ornekler::OnizlemeServisleri::ornekHesap(HesapTuru::hakim).kaynakBaglami());
    dondur();
    EXPECT_FALSE(parcaBul<OrtakYetkilerBolumu>(ekran));
}

TEST_F(HesabimEkraniTesti, OpensAtItsTopWithWhatWaitsForAnAnswer)
{
    onizleme.ortakYetkiRozeti.bekleyenAyarla(1);
    auto* ekran = ac<HesabimEkrani>();
    // Gives a widget's top in the page's own coordinates, since positions inside different parents
    // can't be compared.
    const auto yeri = [&](const QWidget* parca) { return parca->mapTo(ekran, QPoint()).y(); };
    ASSERT_TRUE(dugme(u"Kabul et"_s));
    EXPECT_LT(yeri(dugme(u"Kabul et"_s)), 720);
    EXPECT_LT(yeri(dugme(u"Kabul et"_s)), yeri(&parca<ProfilBolumu>(ekran)));
    // Taken before the failure, to compare with the same button after the notice has appeared.
    const int baslik = yeri(dugme(u"Yenile"_s));
    sunucu.kopuk = true;
    bas(u"Yenile"_s);
    EXPECT_TRUE(yaziyor(u"ulaşılamadı"_s));
    EXPECT_EQ(yeri(dugme(u"Yenile"_s)), baslik) << "a setting that can't be read moves nothing";
}

TEST_F(HesabimEkraniTesti, ReadsTheGrantsAnewWithTheBadgeAndOnRequest)
{
    const QString kimse = u"Henüz kimseye yetki vermediniz."_s;
    auto& yetkiler = onizleme.kaynakServisleri.baglantiPortu;
    // Takes the incoming grants out, so the page opens without them. They are put back below, and
    // the change of the badge alone must make the page read them.
    const auto gelecek = std::exchange(yetkiler.banaVerilen.yetkiler, {});
    ac<HesabimEkrani>();
    yetkiler.banaVerilen.yetkiler = gelecek;
    onizleme.ortakYetkiRozeti.bekleyenAyarla(1);
    dondur();
    ASSERT_TRUE(dugme(u"Kabul et"_s));
    // Still being set after the click shows that the page did not read the given grants again.
    yetkiler.verdiklerimGelince.emplace();
    bas(u"Kabul et"_s);
    EXPECT_EQ(*onizleme.ortakYetkiRozeti.bekleyen, 0);
    EXPECT_TRUE(yetkiler.verdiklerimGelince) << "her own answer needs no second look";

    // With this unset, the next refresh gets the emptied list at once and the page can say that
    // nobody has a grant.
    yetkiler.verdiklerimGelince.reset();
    yetkiler.verdiklerim.clear();
    bas(u"Yenile"_s);
    EXPECT_TRUE(yaziyor(kimse));
    // Now the refresh stays unanswered, and the text from the earlier answer must not stand in for
    // it.
    yetkiler.verdiklerimGelince.emplace();
    bas(u"Yenile"_s);
    EXPECT_FALSE(yaziyor(kimse)) << "that was another time's answer";
}

TEST_F(HesabimEkraniTesti, SendsANameOnceTrimmedAndCut)
{
    auto* bolum = &parca<ProfilBolumu>(ac<HesabimEkrani>());
    // Outer blanks alone don't count as a change, so Save stays off.
    doldur(bolum, u"Ad soyad"_s, u" Av. Elif Şahinoğlu\t"_s);
    EXPECT_FALSE(parca(bolum, u"Kaydet"_s).isEnabled());
    auto& alan = parca<QLineEdit>(bolum);
    // 131 characters: the leading blank is trimmed, and the 130 letters left are cut to 120.
    alan.setText(u' ' + QString(130, u'ş'));
    Q_EMIT alan.returnPressed();
    // Comes before the loop has turned, so the first save is still open, and just one request may
    // result.
    Q_EMIT alan.returnPressed();
    dondur();
    EXPECT_EQ(sunucu.istekler, QStringList{u"ad "_s + QString(120, u'ş')});
    EXPECT_TRUE(yaziyor(u"Kaydedildi."_s));
}

TEST_F(HesabimEkraniTesti, ChangesTheAddressWithThePasswordAndThenACode)
{
    auto* ekran = ac<HesabimEkrani>();
    // A last part of one letter is refused on the page, and nothing reaches the server.
    doldur(ekran, u"Yeni e-posta"_s, u"yeni@buro.x"_s);
    bas(u"Değiştir"_s);
    EXPECT_TRUE(yaziyor(u"Geçerli bir e-posta adresi girin"_s));
    EXPECT_TRUE(sunucu.istekler.isEmpty());

    doldur(ekran, u"Yeni e-posta"_s, u" yeni@buro.example "_s);
    doldur(ekran, u"Mevcut şifre"_s, sunucu.sifre);
    bas(u"Değiştir"_s);
    // Five digits are too few, so this one is missing from the requests below.
    doldurVeGonder(ekran, u"Doğrulama kodu"_s, u"12 345"_s);
    // The digits are 6543219, cut to 654321. That is complete, so it is sent, and the server
    // refuses it.
    doldurVeGonder(ekran, u"Doğrulama kodu"_s, u"Kod: 654-321-9"_s);
    EXPECT_TRUE(yaziyor(u"Kod hatalı"_s));
    doldurVeGonder(ekran, u"Doğrulama kodu"_s, sunucu.kod);
    EXPECT_EQ(sunucu.istekler,
              (QStringList{u"eposta yeni@buro.example"_s, u"kod 654321"_s, u"kod 123456"_s}));
    EXPECT_EQ(yazilar().count(u"yeni@buro.example"_s), 2) << "under the title and in the section";
    EXPECT_TRUE(parca<QLineEdit>(ekran, u"Yeni e-posta"_s).text().isEmpty());
}

TEST_F(HesabimEkraniTesti, ChecksANewPasswordBeforeItLeaves)
{
    auto* bolum = &parca<GuvenlikBolumu>(ac<HesabimEkrani>());
    // Three inputs and the expected message. The first row also lacks a digit, yet the mismatch is
    // told first. The third passes the page's checks and fails at the server. In the last, the
    // repeat spells ş as s with a combining cedilla, which must count as the same password.
    const QList<QStringList> durumlar{
        {u"eski"_s, u"yalnizharf"_s, u"baska"_s, u"Yeni şifreler eşleşmiyor."_s},
        {u"eski"_s, u"yalnizharf"_s, u"yalnizharf"_s, u"bir rakam içermeli."_s},
        {u"yanlis"_s, u"parola12"_s, u"parola12"_s, u"Mevcut şifre hatalı."_s},
        {sunucu.sifre, u"parolaş1"_s, u"parolas\u03271"_s, u"Şifreniz değişti."_s}};
    const auto alanlar = bolum->findChildren<QLineEdit*>();
    for (const QStringList& durum : durumlar) {
        for (int i = 0; i < 3; ++i)
            alanlar[i]->setText(durum[i]);
        bas(u"Şifreyi değiştir"_s);
        EXPECT_TRUE(yaziyor(durum[3])) << qPrintable(durum[3]);
        // The fields are emptied after success alone; a refused attempt keeps them.
        EXPECT_EQ(alanlar[0]->text().isEmpty(), durum == durumlar.last());
    }
    // Asks twice: cancelling sends nothing, so the list below holds a single "oturumlar".
    for (const QString& yanit : {u"Vazgeç"_s, u"Oturumları kapat"_s}) {
        bas(u"Diğer cihazlardaki oturumları kapat"_s);
        yanitla(pencere.get(), yanit);
    }
    // The first two rows are missing, as they were stopped on the page. The password arrives with
    // ş as one character.
    EXPECT_EQ(sunucu.istekler, (QStringList{u"sifre parola12"_s, u"sifre parolaş1"_s, u"oturumlar"_s}));
}

TEST_F(HesabimEkraniTesti, DeletesOnlyWithTheTypedWord)
{
    auto* ekran = ac<HesabimEkrani>();
    const QString kelime = u"Onaylamak için SİL yazın"_s;
    bas(u"Hesabımı sil"_s);
    // Letter case and the dot on the i make no difference, nor do outer blanks. Blanks between the
    // letters or an extra letter do, and an empty field keeps the button off.
    const QList<std::pair<QString, bool>> yazilanlar{{{}, false},         {u"SİLL"_s, false},
                                                     {u"S İ L"_s, false}, {u"SIL"_s, true},
                                                     {u"sıl"_s, true},    {u"\tsil "_s, true}};
    for (const auto& [yazi, gecer] : yazilanlar) {
        doldur(ekran, kelime, yazi);
        EXPECT_EQ(dugme(u"Kalıcı olarak sil"_s)->isEnabled(), gecer) << qPrintable(yazi);
    }
    doldur(ekran, u"Şifre"_s, u"yanlis"_s);
    bas(u"Kalıcı olarak sil"_s);
    // The field still holds "\tsil " from the last row; the word arrives without its outer blanks.
    EXPECT_EQ(sunucu.istekler, QStringList{u"sil sil"_s});
    EXPECT_TRUE(yaziyor(u"Şifre hatalı."_s));

    // Pressed within this section. Cancelling must drop the error, the password and the typed
    // word, so that opening it again starts from nothing.
    tikla(&parca<HesapSilBolumu>(ekran), u"Vazgeç"_s);
    bas(u"Hesabımı sil"_s);
    EXPECT_FALSE(yaziyor(u"Şifre hatalı."_s));
    EXPECT_TRUE(parca<QLineEdit>(ekran, u"Şifre"_s).text().isEmpty());
    EXPECT_FALSE(dugme(u"Kalıcı olarak sil"_s)->isEnabled());
}
