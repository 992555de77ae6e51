#include "ArayuzTesti.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "Kovenar/Sayfalar/Belge/HizliBakis.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"

#include <QLineEdit>

using namespace kovenar;
using namespace kovenar::arayuz;

TEST_F(ArayuzTesti, BrowsesThePortalsCasesAndReadsOnFromTheArchive)
{
    deneme::SahtePortalVerileri::buroyuBuyut();
    const auto bitince = qScopeGuard([] { deneme::SahtePortalVerileri::buroyuBuyut(false); });
    const auto evraklariOku = [] {
        const auto aramaMi = [](const QLineEdit& a) { return a.accessibleName() == u"Dosyalarda ara"_s; };
        ASSERT_TRUE(olana([&] { return gorunen<QLineEdit>(aramaMi); }));
        gorunen<QLineEdit>(aramaMi)->setText(u"MUĞLA 7"_s);
        ASSERT_TRUE(yazar(u"1 dosya"_s));
        bas(u"Muğla 7."_s);
        for (const auto& [evrak, sayfa] :
             {std::pair(u"Bilirkişi Raporu, 25.03"_s, 1), {u"Tebligat Mazbatası, 16.03"_s, 3}}) {
            bas(evrak);
            ASSERT_TRUE(olana([] { return gorunen<HizliBakis>() && gorunen<HizliBakis>()->hazir(); }));
            EXPECT_TRUE(gorunen<HizliBakis>()->accessibleName().endsWith(u" %1 sayfa"_s.arg(sayfa)));
            bas(u"Kapat"_s);
        }
        bas(u"Dilekçe, 07.03"_s);
        ASSERT_TRUE(olana([] { return gorunen<UdfSayfaGorunumu>(); }));
        bas(u"Kapat"_s);
    };
    tercihler->yaz(u"dosyalarim.avukat.birim"_s, u"0920"_s);
    programiAc();
    model().secilenSayfa.ata(Sayfa::dosyalarim);
    bas(u"UYAP'a bağlan"_s);
    ASSERT_NO_FATAL_FAILURE(evraklariOku());

    // Still connected, but failing.
    using enum deneme::SahtePortal::Ariza;
    for (const auto& [ariza, metin] :
         {std::pair(icHata, u"Beklenmeyen hata."_s), {bakim, u"UYAP yanıt vermedi — "_s}}) {
        portal().arizala(u"/dosya_listesi_sorgula_brd.ajx"_s, ariza);
        bas(u"Yenile"_s);
        ASSERT_TRUE(yazar(metin));
    }

    deneme::bekle(kok->uygulama().uyapOturumuKapat());
    portal().gunlukSil();
    ASSERT_TRUE(yazar(u"Bağlantı yok — "_s));
    ASSERT_NO_FATAL_FAILURE(evraklariOku());
    EXPECT_TRUE(portal().istekler().empty());
}
