/*
 * Shows the cloud archive's four widgets together and checks that an action in one reaches the
 * others. The fixture fills an archive with one case and one document, then the tests press
 * buttons by their text and let a pretend server answer. Its quota and the hook araya decide how
 * an upload or a deletion ends. The last test needs no window: it merges local and server
 * identities into rows.
 */
#include "Kovenar/Sayfalar/Bulut/BulutArsivBolumu.h"
#include "Kovenar/Sayfalar/Bulut/BulutGostergeleri.h"
#include "Kovenar/Sayfalar/Bulut/BulutaYukleDugmesi.h"
#include "Testler/Ciftler/BulutOrtami.h"
#include "Testler/Ciftler/EkranTesti.h"

#include <QCheckBox>

namespace kovenar::arayuz {
namespace {

using deneme::KurguPortal;
using hizmet::ArsivTuru;

struct Hepsi : Bolge
{
    explicit Hepsi(const ArayuzOrtami& ortam)
        : Bolge(dikey(0, {new BulutaYukleDugmesi(ortam), new BulutRozeti(ortam, ArsivTuru::avukat),
                          new BulutDurumSatiri(ortam), bulutArsivBolumu(ortam)}))
    {}
};

// Holds a request until the wait is resolved, then leaves the answer to the pretend server. The
// wait is taken by value, so it stays valid when the list it came from grows and moves its
// elements.
Gorev<std::optional<deneme::Cevap>> sonra(Bekleyis<void> an)
{
    co_await an;
    co_return std::nullopt;
}

class BulutEkranlariTesti : public deneme::EkranTesti
{
protected:
    BulutEkranlariTesti()
    {
        onizleme.kaynakServisleri.arsivHizmeti = o.hizmet.get();
        o.portal.dosyalar[KurguPortal::ayse] = {{u"2024/1"_s, {{1, u"Karar"_s, u"01.02.2024"_s, u"1"_s}}}};
        o.baglan(KurguPortal::ayse);
        o.dosyalar();
        o.evraklar(o.portal.dosyaId(0));
        o.belge(o.portal.dosyaId(0), o.portal.evrakId(1));
    }
    // A failed ASSERT leaves only this helper. The test itself goes on with its next line.
    void bas(const QString& yazi, const QWidget* nerede = nullptr)
    {
        ASSERT_TRUE(dugme(yazi, nerede)) << yazi.toStdString();
        dugme(yazi, nerede)->click();
        esitle();
    }
    void esitle()
    {
        o.esitle();
        o.gecir(200);
        deneme::dondur();
    }
    template <class P>
    P* parca() const
    {
        return pencere->findChild<P*>();
    }

    // Declared here, it is ready before the constructor's body fills it, and it goes before the
    // base class's clock that it uses.
    deneme::BulutluArsiv o{saat};
};

TEST_F(BulutEkranlariTesti, AllFourFollowTheSynchronisation)
{
    // Too little for the one document, so the upload is refused until the quota is raised below.
    o.sunucu.kota = 1;
    ac<Hepsi>();
    o.durul();
    EXPECT_FALSE(parca<BulutRozeti>()->isVisible() || parca<BulutDurumSatiri>()->isVisible());
    EXPECT_TRUE(yazilar().contains(u"Bulutta değil"));
    bas(u"Buluta yükle"_s);
    QWidget* kart = parca<BulutaYukleDugmesi>()->kart();
    EXPECT_TRUE(yazilar(kart).contains(u"sunucu tarafında çözülür")) << "before anything is uploaded";
    QTest::keyClick(kart, Qt::Key_Return);
    esitle();
    EXPECT_TRUE(dugme(u"Yeniden dene"_s, kart));
    EXPECT_TRUE(yazilar(kart).contains(u" kullanılıyor"));
    EXPECT_TRUE(yazilar(parca<BulutDurumSatiri>()).contains(u"Bulut arşiv kotanız doldu."));

    o.sunucu.kota = 1'000'000;
    bas(u"Devam"_s, parca<BulutDurumSatiri>());
    EXPECT_TRUE(yazilar(parca<BulutRozeti>()).contains(u"son senkron "));
    EXPECT_TRUE(yazilar(parca<BulutArsivBolumu>()).contains(u" · 1 belge bulutta"));
    // Nobody clicked the box: starting the upload from the button turned the same setting on.
    EXPECT_TRUE(parca<QCheckBox>()->isChecked());
    bas(u"Durdur"_s, kart);
    EXPECT_FALSE(parca<BulutRozeti>()->isVisible() || parca<QCheckBox>()->isChecked());
}

TEST_F(BulutEkranlariTesti, DeletingAsksFirstAndTellsAFailure)
{
    o.bulut().acikAyarla(true);
    o.esitle();
    ac<Hepsi>();
    bas(u"Buluttan sil…"_s);
    bas(u"Vazgeç"_s);
    o.araya = [](HTTPIstegi) -> Gorev<std::optional<deneme::Cevap>> {
        co_return deneme::Cevap{500, JSONDegeri::Nesne{{u"hata"_s, u"Şimdi olmaz."_s}}};
    };
    bas(u"Buluttan sil…"_s);
    bas(u"Buluttan sil"_s);
    EXPECT_TRUE(yazilar().contains(u"Şimdi olmaz."));
    // A refused deletion leaves the account as it was.
    EXPECT_EQ(o.hesap().size(), 1);
    // Each request gets its own wait, in the order of sending. The first is the deletion, the
    // later ones ask what is left.
    QList<Bekleyis<void>> yanitlar;
    o.araya = [&](const HTTPIstegi&) { return sonra(yanitlar.emplaceBack()); };
    bas(u"Buluttan sil…"_s);
    bas(u"Buluttan sil"_s);
    // While the deletion is on its way a second one can't be started.
    EXPECT_FALSE(dugme(u"Buluttan sil…"_s)->isEnabled());
    yanitlar[0].coz();
    deneme::dondur();
    EXPECT_TRUE(o.hesap().isEmpty());
    EXPECT_FALSE(dugme(u"Buluttan sil…"_s)) << "although the server hasn't told yet what is left";
    // Goes first, so that requests sent after the release are answered at once and add no wait to
    // the list being walked.
    o.araya = {};
    for (const auto& yanit : std::as_const(yanitlar))
        yanit.coz();
    esitle();
    EXPECT_FALSE(yazilar().contains(u"Şimdi olmaz.") || dugme(u"Buluttan sil…"_s));
}

TEST(BulutSatirlariTesti, EachIdentityIsListedOnce)
{
    hizmet::BulutOzeti ozet;
    ozet.kimlikler = {{.kimlik = {u"k-2"_s}, .kimlikId = u"b"_s, .tcMaske = u"2"_s, .hata = u"Yetki yok."_s},
                      {.kimlik = {u"k-1"_s, ArsivTuru::vatandas}, .kimlikId = u"a"_s, .belgeSayisi = 1200}};
    // The server's part is optional and has to be created before it can be filled.
    ozet.sunucu.emplace().kimlikler = {{u"a"_s, u"1"_s, {}, {}, false, {}},
                                       {u"c"_s, u"3"_s, {}, {}, true, {}}};
    // Five entries make four rows, since the server's "a" is the citizen k-1. The lawyer k-1 stays
    // apart because the kind belongs to the identity. An error is shown instead of the state, and
    // "c" is known to the server alone. Rows go by number, then by kind.
    const QList<BulutSatiri> beklenen{
        {u"1"_s, {}, ArsivTuru::avukat, {}, u"Bulutta değil"_s},
        {u"1"_s, {}, ArsivTuru::vatandas, u"a"_s, u"Senkron bekliyor · 1200 belge bulutta"_s},
        {u"2"_s, {}, ArsivTuru::avukat, u"b"_s, u"Yetki yok."_s},
        {u"3"_s, {}, ArsivTuru::avukat, u"c"_s, u"Yalnız bulutta"_s}};
    EXPECT_EQ(bulutSatirlari({{u"k-1"_s, u"1"_s, {}, {}}}, ozet), beklenen);
}

} // namespace
} // namespace kovenar::arayuz
