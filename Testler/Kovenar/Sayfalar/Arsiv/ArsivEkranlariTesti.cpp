/*
 * Drives the download card, the countdown and the archive parts of the status and settings pages
 * against a fake portal and a fake clock. The fixture gives the portal one open case file and
 * hands the archive service to the page services before a test opens its page. A test then clicks
 * by text or accessible name, lets pending work settle, and reads either the window's text or the
 * service's own state. Steps within a test build on what the step before left, so their order
 * matters.
 */
#include "Kovenar/Sayfalar/Arsiv/BilgisayaraIndirDugmesi.h"
#include "Kovenar/Sayfalar/Arsiv/GeriSayim.h"
#include "Kovenar/Sayfalar/Ayarlar/AyarlarEkrani.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "Kovenar/Sayfalar/Durum/DurumEkrani.h"
#include "Kovenar/Sayfalar/Editor/OncekiHaller.h"
#include "Testler/Ciftler/ArsivOrtami.h"
#include "Testler/Ciftler/EkranTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using hizmet::IndirmeKapsami;

namespace {

struct IndirmeSayfasi : QWidget
{
    explicit IndirmeSayfasi(const ArayuzOrtami& ortam)
        : indir(new BilgisayaraIndirDugmesi(ortam))
    {
        setLayout(dikey(0, {hizala(indir, Qt::AlignRight), esnek()}));
    }
    BilgisayaraIndirDugmesi* indir;
};

class ArsivEkranlariTesti : public EkranTesti
{
protected:
    ArsivEkranlariTesti()
    {
        onizleme.kaynakServisleri.arsivHizmeti = o.hizmet.get();
        o.portal.dosyalar[KurguPortal::ayse] = {{u"2024/1"_s, {{1, u"Karar"_s, u"dün"_s, u"1"_s}}}};
        k = o.baglan(KurguPortal::ayse);
        o.dosyalar();
    }
    // Lets the archive's work and then the event loop settle before it reads, so a check never
    // sees a page that lags behind. A part of a text is enough for a match.
    bool yaziyor(const QString& yazi)
    {
        o.durul();
        dondur();
        return yazilar().contains(yazi);
    }
    template <class D>
    void tikla(const QString& ad)
    {
        o.durul();
        dondur();
        // The first visible widget of the type wins, and its text or accessible name must match in
        // full. If there is none, the test is marked failed but goes on.
        for (auto* aday : pencere->findChildren<D*>()) {
            if (aday->isVisible() && (aday->text() == ad || aday->accessibleName() == ad))
                return aday->click(), dondur();
        }
        ADD_FAILURE() << ad.toStdString();
    }
    void yanitla(const QString& yanit)
    {
        auto* soru = pencere->findChild<SayfaPenceresi*>();
        // ASSERT leaves only this helper: after a missing question the calling test still runs its
        // next lines.
        ASSERT_TRUE(soru);
        dugme(yanit, soru)->click();
        o.durul();
        dondur();
    }
    hizmet::TopluIndirici& indirici() { return o.hizmet->indirici; }

    ArsivOrtami o{saat};
    QString k;
};

} // namespace

TEST_F(ArsivEkranlariTesti, TheCardStartsPausesAndRestartsADownload)
{
    auto* indir = ac<IndirmeSayfasi>()->indir;
    indir->click();
    EXPECT_TRUE(yaziyor(u"Arşivde 1 açık, 0 kapalı dosya"_s));
    EXPECT_FALSE(yaziyor(u"Kapalı dosyalar çok olabilir"_s));
    tikla<QRadioButton>(u"Tümü"_s);
    EXPECT_TRUE(yaziyor(u"Kapalı dosyalar çok olabilir"_s));
    // The scope is stored as soon as it is picked, before any download has started.
    EXPECT_EQ(bekle(indirici().kayitliKapsam()), IndirmeKapsami::tumu);

    o.portal.arizalar = {KurguPortal::sinir(u"KOTA"_s)};
    bas(u"Başlat"_s);
    EXPECT_TRUE(yaziyor(u"Yeniden deneme: 30 dk 0 sn sonra"_s));
    // Waiting for the next try still counts as running; only the pause below ends that.
    EXPECT_TRUE(indir->calisiyor());
    bas(u"Duraklat"_s);
    EXPECT_TRUE(yaziyor(u"Duraklatıldı: dosya listesi 0/52 birim"_s));
    EXPECT_FALSE(indir->calisiyor());

    // Another scope would replace the paused download, so the card asks. After a refusal the strip
    // has to jump back to the old scope, or it would show one that is not in use.
    tikla<QRadioButton>(u"Açık dosyalar"_s);
    yanitla(u"Vazgeç"_s);
    ASSERT_TRUE(indir->kart()) << "the question leaves it open";
    EXPECT_EQ(indir->kart()->findChild<SecimSeridi*>()->secili(), int(IndirmeKapsami::tumu));
    tikla<QRadioButton>(u"Açık dosyalar"_s);
    yanitla(u"Yeniden başlat"_s);
    EXPECT_EQ(indirici().ozet()->kapsam, IndirmeKapsami::acik);

    bas(u"Durdur"_s);
    o.kop();
    // The connection is gone but the status shown to the page has not changed yet, so the button
    // can still be pressed and the service's refusal is what appears. Once the status says so too,
    // the button is disabled.
    bas(u"Başlat"_s);
    EXPECT_TRUE(yaziyor(u"Evrak indirmek için önce UYAP'a bağlanın."_s));
    servisler.bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::kopuk);
    EXPECT_TRUE(yaziyor(u"Önce UYAP'a bağlanın."_s));
    EXPECT_FALSE(dugme(u"Başlat"_s)->isEnabled());
}

TEST_F(ArsivEkranlariTesti, TheCardTellsHowMuchItStarts)
{
    QList<KurguPortal::Evrak> evraklar;
    for (int i = 1; i <= 2000; ++i)
        evraklar.append({i, u"Karar"_s, u"dün"_s, QString::number(i)});
    o.portal.dosyalar[KurguPortal::ayse] = {{u"2024/1"_s, evraklar}, {u"2024/2"_s}, {u"2024/3"_s}};
    o.dosyalar();
    auto* indir = ac<IndirmeSayfasi>()->indir;
    indir->click();
    EXPECT_TRUE(yaziyor(u"UYAP'tan günde en çok 5.400 evrak alınır."_s)) << "no list is known";
    // This click closes the card, and the one after the list was read opens it again with the new
    // numbers.
    indir->click();
    o.evraklar(o.portal.dosyaId(0));
    indir->click();
    // One list of 2,000 documents is known and there are three files, which fits 3 × 2,000 =
    // 6,000. At 5,400 a day that takes a second day.
    EXPECT_TRUE(yaziyor(u"Yaklaşık 6.000 evrak inecek; Kovenar açıkken 2 gün sürer"_s));
    bas(u"Başlat"_s);
    EXPECT_FALSE(yaziyor(u"evrak inecek"_s));
}

TEST_F(ArsivEkranlariTesti, TheCardClosesForEscapeItsButtonAndAClickBesideIt)
{
    onizleme.kaynakServisleri.arsivHizmeti = nullptr;
    auto* indir = ac<IndirmeSayfasi>()->indir;
    const std::function<void()> kapatanlar[] = {
        [&] { QTest::keyClick(indir->kart(), Qt::Key_Escape); },
        [&] { QTest::mouseClick(indir, Qt::LeftButton); },
        [&] {
            QTest::mouseClick(pencere.get(), Qt::LeftButton, {}, {5, 600});
        }};
    for (const auto& kapat : kapatanlar) {
        indir->click();
        dondur();
        // A click inside the card must not count as one beside it, so the card has to outlive this
        // before each way of closing is tried.
        QTest::mouseClick(dugme(u"Başlat"_s), Qt::LeftButton);
        ASSERT_TRUE(indir->kart());
        EXPECT_TRUE(pencere->rect().contains(dugme(u"Başlat"_s)->mapTo(pencere.get(), QPoint(300, 30))));
        kapat();
        EXPECT_FALSE(indir->kart());
    }
}

TEST_F(ArsivEkranlariTesti, TheCountdownStopsAtZero)
{
    // 3,725,900 ms are 62 min 5.9 s, and the fraction is dropped. After 3,666,000 ms there are
    // 59,900 left, shown as 59 s without minutes. Another 90,000 would give a negative rest, which
    // shows as 0.
    const GeriSayim sayim(saat, saat.simdiMs() + 3'725'900, u"Kalan:"_s);
    EXPECT_EQ(sayim.text(), u"Kalan: 62 dk 5 sn sonra"_s);
    o.gecir(3'666'000);
    EXPECT_EQ(sayim.text(), u"Kalan: 59 sn sonra"_s);
    o.gecir(90'000);
    EXPECT_EQ(sayim.text(), u"Kalan: 0 sn sonra"_s);
}

TEST_F(ArsivEkranlariTesti, TheStatusPageShowsADownloadWhileThereIsOne)
{
    ac<DurumEkrani>();
    EXPECT_FALSE(yaziyor(u"EVRAK İNDİRME"_s));
    bekle(indirici().kapsamlaBaslat(IndirmeKapsami::acik));
    EXPECT_TRUE(yaziyor(u"Dosyalar UYAP'tan alınıyor"_s));
    bas(u"Duraklat"_s);
    // The page is opened anew, so the offer to go on must come from the paused download and not
    // from what the old page remembered.
    ac<DurumEkrani>();
    bas(u"Devam"_s);
    EXPECT_TRUE(indirici().ozet()->suruyor());
    indirici().durdur();
    EXPECT_FALSE(yaziyor(u"EVRAK İNDİRME"_s));
}

TEST_F(ArsivEkranlariTesti, TheSettingsDeleteOnlyWhatWasConfirmed)
{
    o.baglan(KurguPortal::mehmet);
    ac<AyarlarEkrani>();
    EXPECT_TRUE(yaziyor(u"Son güncelleme 09.10.2025 11:53 · 1 dosya · 0 evrak · 0 tebligat · "_s));

    const QString dosyalar = u"Dosyalarım ve evraklar bu bilgisayarda saklansın"_s;
    tikla<Anahtar>(dosyalar);
    // Keeping the data still switches the storing off: one of the two settings is now false, while
    // the file count stays on the page.
    yanitla(u"Hayır, kalsın"_s);
    EXPECT_EQ(o.hizmet->arsiv.ayarlar(), (hizmet::ArsivAyarlari{true, false}));
    tikla<Anahtar>(u"e-Tebligat bu bilgisayarda saklansın"_s);
    yanitla(u"Sil"_s);
    EXPECT_TRUE(yaziyor(u" 1 dosya "_s));
    // The first click switches storing on again, the second switches it off and brings the
    // question back. This time the answer deletes the files.
    tikla<Anahtar>(dosyalar);
    tikla<Anahtar>(dosyalar);
    yanitla(u"Sil"_s);
    EXPECT_FALSE(yaziyor(u" 1 dosya "_s));

    EXPECT_FALSE(yaziyor(u"Ayşe"_s));
    // The first round declines, so the check at the start of the second proves that nothing was
    // deleted. Only after the second is the account gone, and the other one stays.
    for (const QString& yanit : {u"Vazgeç"_s, u"Sil"_s}) {
        EXPECT_TRUE(yaziyor(u"*0146"_s));
        tikla<QPushButton>(u"Sil… TC *******0146"_s);
        yanitla(yanit);
    }
    EXPECT_FALSE(yaziyor(u"*0146"_s));
    EXPECT_TRUE(yaziyor(u"Mehmet"_s));
    // What lies outside the archive goes with all of it.
    const QTemporaryDir durum;
    // Must come before the copy is written, so that it lands in the temporary folder and not in
    // the user's own state folder.
    qputenv("XDG_STATE_HOME", QFile::encodeName(durum.path()));
    const QString kopya = bekle(OnizlenenEvrak::hazirla({u"Karar"_s, {}, "metin"}, {}, {}))->kopyaYaz();
    const OncekiHaller haller(ortam, u"ayse"_s);
    haller.sakla(u"/Dava.udf"_s, "metin");
    EXPECT_EQ(haller.halleri(u"/Dava.udf"_s).size(), 1);
    bas(u"Tümünü sil…"_s);
    yanitla(u"Tümünü sil"_s);
    // The files may go a little after the click, so this waits for both to vanish instead of
    // looking once.
    EXPECT_TRUE(dondur([&] { return !QFile::exists(kopya) && haller.halleri(u"/Dava.udf"_s).isEmpty(); }));
    EXPECT_TRUE(yaziyor(u"Henüz saklanan veri yok."_s));
    EXPECT_FALSE(dugme(u"Tümünü sil…"_s));
}

TEST_F(ArsivEkranlariTesti, TheSettingsSayThatALockedKeyringStoresNothing)
{
    o.ac();
    o.kasa.okumaz = true;
    onizleme.kaynakServisleri.arsivHizmeti = o.hizmet.get();
    ac<AyarlarEkrani>();
    EXPECT_TRUE(yaziyor(u"Anahtarlık kullanılamadığı için bu bilgisayarda veri saklanmıyor."_s));
}
