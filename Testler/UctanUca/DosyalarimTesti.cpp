/*
 * Drives the case list page through the real window, with the fake portal working, failing,
 * disconnected or replaced by the archive. The tests read cases and documents once while
 * connected, then repeat the same clicks under worse conditions and expect the same content from
 * the store. The portal's request log shows what was really asked of it. Further tests cover
 * identifiers that change between log-ins and a citizen whose data must vanish on logging out.
 */
#include "ArayuzTesti.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "Kovenar/Sayfalar/Belge/HizliBakis.h"
#include "Kovenar/Sayfalar/Dosyalar/ListeSatirlari.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"

#include <QComboBox>
#include <QLineEdit>

using namespace kovenar;
using namespace kovenar::arayuz;

TEST_F(ArayuzTesti, BrowsesThePortalsCasesAndReadsOnFromTheArchive)
{
    deneme::SahtePortalVerileri::buroyuBuyut();
    // A guard and not a last line, because a failed ASSERT leaves the test early and the enlarged
    // data would stay for the tests after it.
    const auto bitince = qScopeGuard([] { deneme::SahtePortalVerileri::buroyuBuyut(false); });
    // One reading round, run while connected, while the portal fails and while disconnected. Its
    // assertions leave only the lambda, so calls are wrapped in ASSERT_NO_FATAL_FAILURE.
    const auto evraklariOku = [] {
        const auto aramaMi = [](const QLineEdit& a) { return a.accessibleName() == u"Dosyalarda ara"_s; };
        ASSERT_TRUE(olana([&] { return gorunen<QLineEdit>(aramaMi); }));
        gorunen<QLineEdit>(aramaMi)->setText(u"MUĞLA 7"_s);
        ASSERT_TRUE(yazar(u"1 dosya"_s));
        bas(u"Muğla 7."_s);
        for (const auto& [evrak, sayfa] :
             {std::pair(u"Bilirkişi Raporu, 25.03"_s, 1), {u"Tebligat Mazbatası, 16.03"_s, 3}}) {
            bas(evrak);
            // The page count in the accessible name is checked only after hazir(), when the
            // document has been loaded.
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
         {std::pair(icHata, u"Beklenmeyen hata."_s), {bakim, u"UYAP bakımda — "_s}}) {
        portal().arizala(u"/dosya_listesi_sorgula_brd.ajx"_s, ariza);
        bas(u"Yenile"_s);
        ASSERT_TRUE(yazar(metin));
    }

    // A portal that has failed once is not waited for again: not for the other units, nor for documents.
    portal().gunlukSil();
    ASSERT_NO_FATAL_FAILURE(evraklariOku());
    portal().arizala(u"/dosya_listesi_sorgula_brd.ajx"_s, bakim);
    // Setting the index by program would not emit activated(), so the user's choice is imitated by
    // emitting it directly.
    Q_EMIT gorunen<QComboBox>()->activated(0);
    ASSERT_TRUE(yazar(u"UYAP bakımda — "_s));
    ASSERT_NO_FATAL_FAILURE(evraklariOku());
    // At most one request for the list, although choosing another unit would call for several, and
    // none for documents: after the first failure the archive takes over.
    EXPECT_LE(portal().kacKez(u"/dosya_listesi_sorgula_brd.ajx"_s), 1);
    EXPECT_EQ(portal().kacKez(u"/dosya_evrak_bilgileri_brd.ajx"_s), 0);

    // From here on there is no session at all, and the cleared log must still be empty after the
    // whole round.
    deneme::bekle(kok->uygulama().uyapOturumuKapat());
    portal().gunlukSil();
    ASSERT_TRUE(yazar(u"Bağlantı yok — "_s));
    ASSERT_NO_FATAL_FAILURE(evraklariOku());
    EXPECT_TRUE(portal().istekler().empty());
    // This document was not opened in the rounds above, so the archive has to say that it isn't
    // there instead of showing an empty view.
    bas(u"Bilirkişi Raporu, 09.05"_s);
    EXPECT_TRUE(yazar(u"Bu evrak bu bilgisayara indirilmemiş"_s));
    bas(u"Kapalı"_s);
    EXPECT_TRUE(yazar(u"saklanan dosya yok"_s));
}

// The portal numbers its cases and documents anew at each log-in.
TEST_F(ArayuzTesti, AfterARestartAStoredCaseShowsWhatHasBeenFiledSince)
{
    using Nesne = JSONDegeri::Nesne;
    // Set before the program starts, so that the first log-in already hands out numbers that the
    // next one will not repeat.
    portal().huylar.yeniNumaralar = true;
    programiAc();
    ASSERT_NO_FATAL_FAILURE(uyapaBaglan());
    // As a filing leaves the archive: one kind of court.
    const auto dosyalar =
        iste(u"/uyap/dosya/ara"_s, Nesne{{u"birim"_s, u"0920"_s}, {u"yargiTuru"_s, u"1"_s}}).govde;
    const auto dosya = AvukatDosyaAyristirici::dosyalar(dosyalar[u"data"]).value(0);
    ASSERT_EQ(dosya.dosyaNo, u"2025/412"_s);
    iste(u"/uyap/dosya/evraklar"_s, Nesne{{u"dosyaId"_s, dosya.kimlik}});
    // Closed before the petition is put into the fake portal, so the program can learn of it only
    // by asking again after the restart.
    programiKapat();
    portal().kalem.alinanlar.append(
        {.isEmriNo = u"DENEME-4101"_s,
         .dosyaNo = dosya.dosyaNo,
         .alanlar = {{u"dosyaId"_s, u"9007199254740993"_s}, {u"turKodu"_s, u"101"_s}},
         .dosyalar = {}});

    programiAc();
    model().secilenSayfa.ata(Sayfa::dosyalarim);
    ASSERT_TRUE(yazar(u"Bağlantı yok — "_s));
    EXPECT_TRUE(yazar(u"saklanıyor: Asliye Hukuk Mahkemesi. Tümü için UYAP'a bağlanın."_s));
    bas(u"UYAP'a bağlan"_s);
    ASSERT_TRUE(yazar(u"Liste henüz yenilenmedi — "_s));
    bas(u"Ankara 7."_s);
    // The new document is found by its title, since its identifier is a different one after each
    // log-in. Seeing it means that the stored case was matched to the portal's renumbered one.
    const auto beyan = [](const EvrakDugmesi& e) { return e.satir().baslik == u"Beyan Dilekçesi"_s; };
    ASSERT_TRUE(olana([&] { return gorunen<EvrakDugmesi>(beyan); }));
    bas(u"Dava Dilekçesi"_s);
    ASSERT_TRUE(olana([] { return gorunen<UdfSayfaGorunumu>(); }));
    bas(u"Kapat"_s);

    // Whoever has yesterday's identifier reads the portal's refusal.
    const Nesne talep{{u"dosyaId"_s, dosya.kimlik}, {u"onay"_s, true}, {u"udfB64"_s, u"AAAA"_s}};
    for (const QString& yol : {u"/uyap/dosya/evraklar"_s, u"/uyap/evrak/turler"_s, u"/uyap/dosya/tahsilat"_s,
                               u"/uyap/yazma/talep-evraki-gonder"_s}) {
        const auto eski = iste(yol, talep);
        EXPECT_EQ(eski.govde[u"uyapHata"][u"uyapKodu"], u"PRTL_GNL_10001"_s)
            << qPrintable(yol) << eski.govde.veri().constData();
    }
    const Nesne gecen{{u"path"_s, u"/dosyaAyrintiBilgileri_brd.ajx"_s},
                      {u"method"_s, u"POST"_s},
                      {u"body"_s, Nesne{{u"dosyaId"_s, dosya.kimlik}}}};
    // The passed-through body may be an object or the same JSON as a string. Both forms must lead
    // to the same refusal of the stale identifier.
    Nesne metinle = gecen;
    metinle.ayarla(u"body"_s, gecen[u"body"].jsonMetni());
    for (const Nesne& istek : {gecen, metinle})
        EXPECT_EQ(iste(u"/uyap/fetch"_s, istek).govde[u"uyapHata"][u"uyapKodu"], u"PRTL_GNL_10001"_s);
}

TEST_F(ArayuzTesti, ACitizenReadsOnFromTheArchiveUntilLoggingOut)
{
    // With an empty name this matches any case button, because each string contains the empty one;
    // satir({}) thus asks whether a case is on show.
    const auto satir = [](const QString& ad) {
        return gorunen<DosyaDugmesi>([&](const DosyaDugmesi& d) { return d.accessibleName().contains(ad); });
    };
    const auto gir = [](const QString& kimlik) {
        bas(u"e-Devlet ile giriş yap"_s);
        penceredeGir(u"e-Devlet ile giriş"_s, vatandas(), kimlik);
    };
    const auto taramayiOku = [] {
        bas(u"Tebligat Mazbatası"_s);
        ASSERT_TRUE(olana([] { return gorunen<HizliBakis>() && gorunen<HizliBakis>()->hazir(); }));
        bas(u"Kapat"_s);
    };
    // The fake citizen portal is shared, so it is set running again even when an assertion ends
    // the test early.
    const auto bitince = qScopeGuard([] { vatandas().durdur(false); });
    sunucu.hesaplar().avukat().tur = u"vatandas"_s;
    programiAc();
    model().secilenSayfa.ata(Sayfa::dosyalarim);
    gir(deneme::SahteSite::ornekKimlik);
    bas(u"Örnekkent 2."_s);
    ASSERT_NO_FATAL_FAILURE(taramayiOku());
    // The case is still open after a visit to another page.
    model().secilenSayfa.ata(Sayfa::durum);
    // Waits until the list is really gone; otherwise the return to the page could be checked
    // against widgets that had never left.
    ASSERT_TRUE(olana([&] { return !satir({}); }));
    model().secilenSayfa.ata(Sayfa::dosyalarim);
    ASSERT_NO_FATAL_FAILURE(taramayiOku());

    // An unresponsive portal comes first, then one that has ended the sessions: the stored scan
    // must open in both cases, but only the second one asks for a new log-in.
    vatandas().durdur(true);
    bas(u"Listeyi yenile"_s);
    ASSERT_TRUE(yazar(u"UYAP yanıt vermedi — "_s));
    ASSERT_NO_FATAL_FAILURE(taramayiOku());

    vatandas().durdur(false);
    vatandas().oturumlariBitir();
    bas(u"Listeyi yenile"_s);
    // The page begins anew when it hears of the session's end, and takes no click while it refreshes.
    ASSERT_TRUE(olana([&] {
        return model().bilesenDurumu(Bilesen::uyapVatandas).durum != BaglantiDurumu::bagli &&
               gorunen<QAbstractButton>([](const QAbstractButton& d) {
                   return d.isEnabled() && d.text().startsWith(u"e-Devlet ile giriş yap");
               });
    }));
    ASSERT_TRUE(yazar(u"Bağlantı yok — "_s));
    bas(u"Örnekkent 2."_s);
    ASSERT_NO_FATAL_FAILURE(taramayiOku());

    gir(u"20000000282"_s);
    // A different citizen logs in, so both halves are needed: the new person's case appears and
    // the previous person's is no longer shown.
    ASSERT_TRUE(olana([&] { return satir(u"Örnekkent 4."_s) && !satir(u"Örnekkent 2."_s); }));
    bas(u"Çıkış"_s);
    ASSERT_TRUE(yazar(VatandasKurallari::tanitimMetni));
    // Behind whatever the page may have asked of the archive.
    for (int i = 0; i < 3; ++i)
        iste(u"/vatandas/dosyalar"_s);
    EXPECT_FALSE(satir({}));
}
