// A lawyer's day, through the real window and composition root.
#include "ArayuzTesti.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "Deneme/Sunucu/Takvim/TakvimBolumu.h"
#include "Deneme/Sunucu/TebligatBolumu.h"
#include "Kovenar/Kabuk/KenarCubuguSatiri.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimEkrani.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "Testler/Ciftler/ArsivOrtami.h"
#include "Testler/Ciftler/CmsYardimcisi.h"

#include <QLineEdit>
#include <QTextCursor>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::bekle;

namespace {

// Holds the steps of the day as methods that work on the visible window, much as a user would.
// They build on each other: tebligatiOku() sets the deadline that sureyiTakvimeYaz() enters, and
// the document sent by dilekceyiYazipGonder() is the one that evrakiAc() later looks for. The
// assertions inside end just the step itself, which is why callers wrap the steps in
// ASSERT_NO_FATAL_FAILURE.
class BirGun : public ArayuzTesti
{
protected:
    BirGun()
    {
        // This is static state that outlives the test, so the destructor has to switch it back.
        deneme::SahtePortalVerileri::buroyuBuyut();
        portal().huylar = deneme::SiteHuylari::hepsi();
        pinKendiliginden = false;
        sunucu.bolumEkle(takvim);
        sunucu.bolumEkle(tebligatlar);
        tercihler->yaz(u"dosyalarim.avukat.birim"_s, u"0920"_s);
    }
    ~BirGun() override
    {
        // Closes the program while the calendar and notification sections below still exist.
        // Members of this class are destroyed before the base class destructor runs, so leaving it
        // to the base would be too late.
        if (kok)
            programiKapat();
        deneme::SahtePortalVerileri::buroyuBuyut(false);
    }

    static QLineEdit* alan(const QString& ad)
    {
        QLineEdit* bulunan = nullptr;
        // Polls until the field shows up. The outcome is not checked here: the pointer stays null
        // if the field never appears, and doldur() asserts on that.
        olana([&] {
            return (bulunan = gorunen<QLineEdit>([&](const auto& a) { return a.accessibleName() == ad; }));
        });
        return bulunan;
    }
    static void doldur(const QString& ad, const QString& metin)
    {
        QLineEdit* hedef = alan(ad);
        ASSERT_TRUE(hedef) << qPrintable(ad);
        // Selecting everything first makes insert() replace the old text instead of adding to it.
        hedef->selectAll();
        hedef->insert(metin);
    }

    void git(Sayfa sayfa) const
    {
        KenarCubuguSatiri* satir = nullptr;
        ASSERT_TRUE(olana([&] {
            return (satir = gorunen<KenarCubuguSatiri>(
                        [&](const auto& s) { return s.text() == sayfaBilgisi(sayfa).baslik; }));
        }));
        satir->click();
        // The click takes effect when the window's title has changed; going on earlier could find
        // widgets of the previous page.
        ASSERT_TRUE(olana([&] { return uygulama->pencere().windowTitle() == sayfaBilgisi(sayfa).baslik; }));
    }
    void pinYaz() const
    {
        ASSERT_NO_FATAL_FAILURE(doldur(u"e-İmza PIN"_s, kart.pin()));
        bas(u"Gönder"_s);
    }

    void girisYap()
    {
        // Starts from a signed-out state, so that the sign-in form is there to be filled in.
        bekle(model().cikisYap());
        git(Sayfa::takvim);
        ASSERT_NO_FATAL_FAILURE(doldur(u"E-posta"_s, sunucu.eposta));
        doldur(u"Şifre"_s, sunucu.sifre);
        bas(u"Giriş yap"_s);
        ASSERT_TRUE(olana([&] { return model().hesap->has_value(); }));
        ASSERT_TRUE(tarifBekle());
    }
    void baglan()
    {
        git(Sayfa::uyap);
        ASSERT_NO_FATAL_FAILURE(bas(u"Bağlan"_s));
        ASSERT_NO_FATAL_FAILURE(pinYaz());
        ASSERT_TRUE(yazar(u"oturumunuz açık"_s));
    }
    void tebligatiOku()
    {
        git(Sayfa::tebligatlar);
        ASSERT_TRUE(olana([] {
            return gorunen<QAbstractButton>([](const auto& d) { return d.text() == u"Bağlantıyı kes"_s; });
        }));
        // A reference on purpose: okunma is empty at the first check and is filled in by the fake
        // when the notification is opened. A copy would stay empty.
        const auto& yeni = uets().kutu()[1];
        ASSERT_NO_FATAL_FAILURE(bas(u"ANKARA 7. ASLİYE"_s));
        EXPECT_FALSE(yeni.okunma) << "not before the lawyer has said so";
        ASSERT_NO_FATAL_FAILURE(bas(u"Aç (tebellüğ)"_s));
        ASSERT_TRUE(yazar(u"Tebligat zarfı"_s));
        EXPECT_EQ(uets().kacKez(u"/messages/%1/open"_s.arg(yeni.id)), 1);
        // Fourteen days from the day of reading in Istanbul, not in UTC: read at 22:30 UTC on 1
        // March, it is already 2 March there, and the deadline is 16 March.
        sonGun = istanbulda(yeni.okunma.value()).date().addDays(14);
        bas(u"Kapat"_s);
    }
    void sureyiTakvimeYaz()
    {
        git(Sayfa::takvim);
        ASSERT_TRUE(olana(
            [] { return gorunen<TakvimEkrani>() && gorunen<TakvimEkrani>()->model().takvimler().deger(); }));
        ASSERT_NO_FATAL_FAILURE(bas(u"Yeni etkinlik"_s));
        ASSERT_NO_FATAL_FAILURE(doldur(u"Başlık"_s, u"Beyan süresi"_s));
        doldur(u"Başlangıç tarihi"_s, sonGun.toString(u"dd.MM.yyyy"_s));
        // Text set by the program does not emit editingFinished, which normally comes with Return
        // or loss of focus, so it is emitted by hand for the date to be taken over.
        Q_EMIT alan(u"Başlangıç tarihi"_s)->editingFinished();
        bas(u"Ekle"_s);
        ASSERT_TRUE(olana([&] { return takvim.defter.ara(u"Beyan süresi"_s).size() == 1; }));
        EXPECT_EQ(istanbulda(takvim.defter.ara(u"Beyan süresi"_s)[0].baslangic).date(), sonGun);
    }
    void evrakiAc(const QString& evrak, const QString& metin)
    {
        // The text that a start brings back must not pass for the court's copy.
        ASSERT_TRUE(
            olana([&] { return model().bilesenDurumu(Bilesen::hesap).durum == BaglantiDurumu::bagli; }));
        deneme::dondur();
        EXPECT_TRUE(bekle(BelgeEditoruPenceresi::tumunuKapat(false)));
        git(Sayfa::dosyalarim);
        // Narrows the list to one case, so that the click on "Ankara 7." can't hit another.
        ASSERT_NO_FATAL_FAILURE(doldur(u"Dosyalarda ara"_s, u"2025/412"_s));
        ASSERT_TRUE(yazar(u"1 dosya"_s));
        ASSERT_NO_FATAL_FAILURE(bas(u"Ankara 7."_s));
        ASSERT_NO_FATAL_FAILURE(bas(evrak));
        ASSERT_NO_FATAL_FAILURE(bas(u"Editörde düzenle"_s));
        ASSERT_TRUE(olana([] { return BelgeEditoruPenceresi::acikPencereler().size() == 1; }));
        EXPECT_TRUE(BelgeEditoruPenceresi::acikPencereler()[0]->model().depo().toPlainText().contains(metin));
        // Leaves no editor open, because the next call counts on finding exactly one window.
        EXPECT_TRUE(bekle(BelgeEditoruPenceresi::tumunuKapat(false)));
    }
    void dilekceyiYazipGonder()
    {
        git(Sayfa::udfEditoru);
        ASSERT_NO_FATAL_FAILURE(bas(u"Yeni belge"_s));
        ASSERT_TRUE(olana([] { return BelgeEditoruPenceresi::acikPencereler().size() == 1; }));
        auto* editor = BelgeEditoruPenceresi::acikPencereler().first();
        // Wide enough for the buttons pressed below to be shown and not folded into a menu.
        editor->resize(1280, 720);
        // The heading carries the court and the number 2025/412, the same case that the check
        // against the portal must show further down.
        QTextCursor(&editor->model().depo())
            .insertText(
                u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ'NE\nDOSYA NO: 2025/412 Esas\nCevabı kabul etmiyoruz."_s);
        ASSERT_NO_FATAL_FAILURE(bas(u"UYAP'a gönder"_s));
        ASSERT_NO_FATAL_FAILURE(bas(u"Dosyayı UYAP'ta doğrula"_s));
        ASSERT_TRUE(yazar(u"Ankara 7. Asliye Hukuk Mahkemesi · 2025/412"_s));
        ASSERT_NO_FATAL_FAILURE(turuSecVeOnayla(u"Beyan Dilekçesi"_s));
        // The same label a second time: the first press opened the sending dialog, this one sends
        // and brings up the PIN prompt.
        bas(u"UYAP'a gönder"_s);
        ASSERT_NO_FATAL_FAILURE(pinYaz());
        ASSERT_TRUE(yazar(u"DENEME-4101"_s));
        bas(u"Kapat"_s);
        EXPECT_TRUE(bekle(BelgeEditoruPenceresi::tumunuKapat(false)));

        ASSERT_EQ(portal().kalem.alinanlar.size(), 1);
        const QByteArray udf = portal().kalem.alinanlar[0].dosyalar.value(0).veri;
        // Verifies sign.sgn against the content.xml of the same package that the portal received.
        // If verification gives nothing, value_or() yields an empty array and the expectation
        // fails instead of throwing.
        const auto imzalanan = deneme::opensslDogrula(zipGirdisi(udf, u"sign.sgn").value(), kart.sertifika(),
                                                      zipGirdisi(udf, u"content.xml"));
        EXPECT_TRUE(imzalanan.value_or(QByteArray()).contains("Cevabı kabul etmiyoruz."));
    }

    QDate sonGun;
    deneme::TakvimBolumu takvim{saat, klasor.filePath(u"takvim-istekleri"_s)};
    deneme::TebligatBolumu tebligatlar{uets(), saat};
};

} // namespace

TEST_F(BirGun, FromSigningInToTheArchiveOfTheNextMorning)
{
    programiAc();
    ASSERT_NO_FATAL_FAILURE(girisYap());
    ASSERT_NO_FATAL_FAILURE(baglan());
    ASSERT_NO_FATAL_FAILURE(tebligatiOku());
    ASSERT_NO_FATAL_FAILURE(sureyiTakvimeYaz());
    ASSERT_NO_FATAL_FAILURE(evrakiAc(u"Cevap Dilekçesi"_s, u"mücbir sebepten"_s));
    ASSERT_NO_FATAL_FAILURE(dilekceyiYazipGonder());
    git(Sayfa::dosyalarim);
    // The list is fetched again because the petition has been filed since it was last loaded.
    ASSERT_NO_FATAL_FAILURE(bas(u"Yenile"_s));
    ASSERT_NO_FATAL_FAILURE(evrakiAc(u"Beyan Dilekçesi"_s, u"Cevabı kabul etmiyoruz."_s));

    programiKapat();
    // Cleared while the program is closed, so that the empty log below covers the start as well as
    // the reading.
    portal().gunlukSil();
    programiAc();
    ASSERT_NO_FATAL_FAILURE(evrakiAc(u"Beyan Dilekçesi"_s, u"Cevabı kabul etmiyoruz."_s));
    EXPECT_TRUE(yazar(u"itibarıyla bu bilgisayarda saklanan veriler"_s));
    EXPECT_TRUE(portal().istekler().empty());

    programiKapat();
    const QStringList sirlar{u"10000000146"_s, u"2025/412"_s,    u"Mahkemesi"_s,   u"Muğla"_s,
                             u"mücbir"_s,      u"content.xml"_s, u"Cevabı kabul"_s};
    // Searches these three folders by name, since the test folder also holds a file of the fake
    // calendar. The program is closed by now and writes nothing more.
    for (const QString& ad : {u"veri"_s, u"durum"_s, u"tercihler"_s})
        EXPECT_EQ(deneme::aciktaKalanlar(klasor.filePath(ad), sirlar), QStringList());
}
