/*
 * Drives the page of court cases the way a user does, by visible buttons and fields, for lawyers
 * and for citizens. Pretend portals supply cases and documents, and can be told to fail or hold a
 * request. Time passes only when a test moves the clock, which is also what carries a scan from
 * unit to unit. Tests that need stored lists create the archive before opening the page. Most
 * checks read the visible text or count portal requests, to tell fetched, cached and stored lists
 * apart.
 */
#include "Deneme/Onizleme/OnizlemeArsivi.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyalarimEkrani.h"
#include "Kovenar/Sayfalar/Dosyalar/ListeSatirlari.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"
#include "Testler/Ciftler/EkranTesti.h"

#include <QFileDialog>
#include <QThreadPool>

using namespace kovenar;
using namespace kovenar::arayuz;
using deneme::dondur;

namespace {

class DosyalarimTesti : public deneme::EkranTesti
{
protected:
    // The cache is shared by the whole process. Left filled, it would answer for the portal in the
    // next test and upset the request counts.
    DosyalarimTesti() { AvukatDosyaOnbellegi::paylasilan().temizle(); }
    // The models listen to the fixture's, which goes first.
    void TearDown() override
    {
        EkranTesti::TearDown();
        onizleme.modeller.birak();
    }

    // Called again within a test, it stands for leaving the page and coming back: what still shows
    // was kept outside the page.
    void sayfayiAc() { ac<DosyalarimEkrani>(EvrakOnizlemesi::EditordeAc()); }
    void oturum(BaglantiDurumu durum, Bilesen bilesen = Bilesen::uyapAvukat)
    {
        // Gives each report a later time. Two connected states in a row then differ, which is how
        // a new session without a visible break is told.
        saat.ilerlet(1);
        auto bilesenler = *model.bilesenler;
        bilesenler[bilesen] = {durum, {}, saat.simdi()};
        model.bilesenler.ata(bilesenler);
        dondur();
    }
    // The unit has to be stored before the page opens. With a single known unit the list is
    // fetched at once, without the button that a scan of all units waits for.
    void birimleAc()
    {
        onizleme.tercihler.yaz(u"dosyalarim.avukat.birim"_s, u"0920"_s);
        sayfayiAc();
    }
    template <class S>
    QList<S*> gorunen() const
    {
        // Hidden widgets stay in the window's tree, so a plain search would also find those of
        // pages and tabs not shown.
        auto hepsi = pencere->findChildren<S*>();
        hepsi.removeIf([](const S* s) { return !s->isVisible(); });
        return hepsi;
    }
    void tikla(const QString& ad)
    {
        const auto adaylar = gorunen<QAbstractButton>();
        // Takes the first match in tree order. A part of the accessible name is enough, but a
        // button's text has to match whole, so "Açık" doesn't hit a longer caption.
        const auto aday = std::ranges::find_if(
            adaylar, [&](const auto* a) { return a->accessibleName().contains(ad) || a->text() == ad; });
        ASSERT_NE(aday, adaylar.end()) << qPrintable(ad);
        (*aday)->click();
        dondur();
    }
    void ara(int alan, const QString& metin)
    {
        auto alanlar = gorunen<QLineEdit>();
        // Sorted by accessible name, 0 is the search among the cases and 1 the one among the open
        // case's documents. The second exists only while a case with enough documents is open.
        std::ranges::sort(alanlar, {}, &QWidget::accessibleName);
        alanlar.at(alan)->setText(metin);
        dondur();
    }
    void tara()
    {
        // One step for each of the 12 units. The events have to run between the steps, because the
        // next unit's wait begins only after the last answer was handled.
        for (int i = 0; i < 12; ++i) {
            saat.ilerlet(800);
            dondur();
        }
    }
    bool yaziyor(const QString& metin) const { return yazilar().contains(metin); }
    bool onizlemeGelir() const
    {
        return dondur([this] { return !gorunen<EvrakOnizlemesi>().isEmpty(); }, 60'000);
    }

    // Empty unless a test fills it, so that the other tests have no stored lists to fall back on.
    std::optional<ornekler::OnizlemeArsivi> arsiv;
    ornekler::OnizlemeAvukatDosyalari& avukat = onizleme.kaynakServisleri.avukatDosyaPortu;
    ornekler::OnizlemeVatandasDosyalari& vatandas = onizleme.kaynakServisleri.vatandasPortu;
    // Put into a portal's hata it fails one request only. The next one succeeds without a reset,
    // and the counts below rely on that.
    const std::exception_ptr kota =
        std::make_exception_ptr(KovenarHatasi(u"KOTA"_s, u"Sınır aşıldı."_s, 503));
};

} // namespace

TEST_F(DosyalarimTesti, scansAllUnitsOnlyWhenAskedAndShowsThemByPages)
{
    // No unit has this code any more, so the page falls back to all units, and those are scanned
    // only on request.
    onizleme.tercihler.yaz(u"dosyalarim.avukat.birim"_s, u"kalkmış"_s);
    sayfayiAc();
    oturum(BaglantiDurumu::kapali);
    EXPECT_TRUE(dugme(u"UYAP sayfası"_s) && !dugme(u"Dosyaları getir"_s));
    oturum(BaglantiDurumu::bagli);
    tikla(u"Ceza"_s);
    tikla(u"Hukuk"_s);
    EXPECT_EQ(avukat.istekSayisi, 0);

    bas(u"Dosyaları getir"_s);
    EXPECT_TRUE(yaziyor(u"Birimler taranıyor (1/12)…"_s) && !dugme(u"Yenile"_s)->isEnabled());
    tara();
    EXPECT_TRUE(yaziyor(u"50 / 55 dosya gösteriliyor"_s));
    bas(u"5 tane daha göster"_s);
    EXPECT_EQ(gorunen<DosyaDugmesi>().size(), 55);
    ara(0, u"KAPATILAN"_s);
    ASSERT_EQ(gorunen<DosyaDugmesi>().size(), 1);
    EXPECT_EQ(gorunen<DosyaDugmesi>()[0]->satir().rozet, u"Kapatılan"_s);
    sayfayiAc();
    EXPECT_TRUE(gorunen<QLineEdit>()[0]->actions().last()->isVisible()) << "what clears the search";
    ara(0, u"yok"_s);
    EXPECT_TRUE(yaziyor(u"Bu listede birimi, numarası ya da türü aramanıza uyan dosya yok."_s));
    // After a complete scan there is nothing more to fetch, so the hint to do so has to be
    // missing.
    EXPECT_FALSE(yaziyor(u"Tümü için"_s));
    ara(0, {});
    EXPECT_EQ(gorunen<DosyaDugmesi>().size(), 50);

    // What was fetched comes back without the portal, until it is refreshed.
    tikla(u"Kapalı"_s);
    // Closed cases are a list of their own, and that one hasn't been fetched.
    EXPECT_TRUE(gorunen<DosyaDugmesi>().isEmpty());
    EXPECT_FALSE(onizleme.tercihler.acikMi(u"dosyalarim.avukat.acik"_s, true));
    tikla(u"Açık"_s);
    sayfayiAc();
    EXPECT_EQ(gorunen<DosyaDugmesi>().size(), 50);
    // One request for each unit. The filters, the searches and the reopened pages added none.
    EXPECT_EQ(avukat.istekSayisi, 12);
    avukat.hata = kota;
    bas(u"Yenile"_s);
    EXPECT_TRUE(yaziyor(u"Sınır aşıldı."_s));
}

TEST_F(DosyalarimTesti, theStoredListStaysUntilThePortalsIsThere)
{
    onizleme.kaynakServisleri.arsivHizmeti = &arsiv.emplace(saat).servis;
    using hizmet::ArsivTuru;
    const auto eskiler = deneme::bekle(arsiv->servis.arsivDosyalari(YargiTuru::hukuk, true));
    // Stored documents are filed under a key made from the case's own data, so they are found
    // again when the portal's ids change.
    const QString anahtar = hizmet::ArsivKurallari::Dosya::dan(eskiler[0]).anahtar();
    const auto& dilekce = avukat.dosyaDeposu[0].evraklar[0];
    // Type, number, sender and date are those of the portal's first document, under an id of its
    // own.
    const JSONDegeri evrak =
        JSONDegeri::Nesne{{u"evrakId"_s, u"e1"_s},
                          {u"tur"_s, dilekce.tur},
                          {u"birimEvrakNo"_s, dilekce.no},
                          {u"gonderenYerKisi"_s, dilekce.gonderen},
                          {u"onaylandigiTarih"_s, dilekce.tarih.toString(u"dd.MM.yyyy"_s)}};
    deneme::bekle(arsiv->servis.arsiv.yaz(*deneme::bekle(arsiv->servis.arsiv.etkinKlasor(ArsivTuru::avukat)),
                                          hizmet::ArsivAdi::evrakListesi(ArsivTuru::avukat, anahtar),
                                          JSONDegeri::Nesne{{u"satirlar"_s, JSONDegeri::Dizi{evrak}}}));
    // The portal has these cases under other ids, and the second one's id for the first.
    for (const int i : {0, 1}) {
        auto& simdiki = avukat.dosyaDeposu[i];
        // Number and unit are all that links the two lists now. A match by id would put the second
        // case's documents under the first.
        simdiki.no = eskiler[i].dosyaNo;
        simdiki.birim = u"0920"_s;
        simdiki.birimAdi = eskiler[i].birimAdi;
        simdiki.birimId = eskiler[i].birimId;
    }
    avukat.dosyaDeposu[0].id = 2;
    const auto saklananlar = [this] { return dondur([this] { return !gorunen<DosyaDugmesi>().isEmpty(); }); };
    sayfayiAc();
    oturum(BaglantiDurumu::kapali);
    ASSERT_TRUE(saklananlar());
    // After a log-in by window the last lawyer's cases aren't shown to whoever it may be.
    auto& cozucu = arsiv->servis.cozucu;
    using Kimlik = std::optional<hizmet::ArsivKimligi>;
    // A source that answers with nothing means the portal is connected but its owner unknown.
    cozucu.kaynakKaydet(ArsivTuru::avukat, []() -> Gorev<Kimlik> { co_return std::nullopt; });
    cozucu.bagliIsaretle(ArsivTuru::avukat, false);
    cozucu.bagliIsaretle(ArsivTuru::avukat, true);
    oturum(BaglantiDurumu::bagli);
    // Waits the full time in vain, which shows that the list doesn't turn up late either.
    EXPECT_FALSE(saklananlar());
    cozucu.kaynakKaydet(ArsivTuru::avukat, []() -> Gorev<Kimlik> {
        co_return hizmet::ArsivKimligi::tc(u"10000000146"_s, u"Deniz Örnek"_s, ArsivTuru::avukat);
    });
    cozucu.sahipOgrenildi(ArsivTuru::avukat);
    deneme::bekle(cozucu.cozumle(ArsivTuru::avukat));
    saat.ilerlet(1'000);
    ASSERT_TRUE(saklananlar());
    const QString eski = u"Liste henüz yenilenmedi — "_s;
    EXPECT_TRUE(yaziyor(eski));
    const QString tumu = u" Tümü için “Dosyaları getir”e basın."_s;
    EXPECT_TRUE(yaziyor(u"saklanıyor: Asliye Hukuk Mahkemesi."_s + tumu));
    ara(0, u"Ayşe Yılmaz"_s);
    EXPECT_TRUE(yaziyor(u"aramanıza uyan dosya yok."_s + tumu)) << yazilar().toStdString();
    ara(0, {});
    // The archive has one document for this case and the portal several, so the number alone tells
    // whose list is shown.
    const auto saklananEvrak = [this] { return gorunen<EvrakDugmesi>().size() == 1; };
    const auto portalinki = [this] { return gorunen<EvrakDugmesi>().size() > 1; };
    // A case's documents are the portal's all the same. The stored ones stay where none come, and open.
    avukat.hata = kota;
    gorunen<DosyaDugmesi>().first()->click();
    ASSERT_TRUE(dondur([&] { return saklananEvrak() && yaziyor(u"Sınır aşıldı. "_s); }));
    gorunen<EvrakDugmesi>().first()->click();
    ASSERT_TRUE(onizlemeGelir()) << yazilar().toStdString();
    bas(u"Kapat"_s);
    // The first click closes the case. Only the one after the hold is set asks the portal again.
    gorunen<DosyaDugmesi>().first()->click();
    const Bekleyis<void> evraklar;
    avukat.bekletme = evraklar;
    gorunen<DosyaDugmesi>().first()->click();
    ASSERT_TRUE(dondur(saklananEvrak));
    evraklar.coz();
    ASSERT_TRUE(dondur(portalinki));
    bas(u"Dosyaları getir"_s);
    ASSERT_TRUE(saklananlar());
    EXPECT_TRUE(yaziyor(u"Birimler taranıyor"_s) && yaziyor(eski));
    EXPECT_TRUE(dondur(portalinki)) << "the case stays open";
    // What an assistant gets out of the archive meanwhile doesn't end her scan.
    ASSERT_TRUE(deneme::bekle(arsiv->servis.arsivEvraklari(eskiler[0])));
    const Bekleyis<void> ikincininki;
    avukat.bekletme = ikincininki;
    gorunen<DosyaDugmesi>()[1]->click();
    // A hold serves one request and is emptied when taken. Without this wait the first case's
    // request could take it instead of the second's.
    ASSERT_TRUE(dondur([this] { return !avukat.bekletme; }));
    gorunen<DosyaDugmesi>().first()->click();
    tara();
    EXPECT_TRUE(yaziyor(u"50 / 55 dosya gösteriliyor"_s));
    EXPECT_FALSE(yaziyor(eski) || yaziyor(u"saklanıyor: "_s));
    EXPECT_TRUE(dondur(portalinki));
    const auto adet = gorunen<EvrakDugmesi>().size();
    // Doubles what the portal sends, so a late answer shown under the wrong case would change the
    // count.
    avukat.evrakKati = 2;
    ikincininki.coz();
    dondur();
    EXPECT_EQ(gorunen<EvrakDugmesi>().size(), adet) << "what was asked for the other case isn't shown here";
}

TEST_F(DosyalarimTesti, sheGoesOnSearchingAndReadingWhenUyapConnects)
{
    onizleme.kaynakServisleri.arsivHizmeti = &arsiv.emplace(saat).servis;
    sayfayiAc();
    oturum(BaglantiDurumu::kapali);
    ASSERT_TRUE(dondur([this] { return !gorunen<DosyaDugmesi>().isEmpty(); }));
    // Becomes null when the widget is deleted. A field rebuilt with the same text would therefore
    // not pass for the one she was typing in.
    const QPointer alan = gorunen<QLineEdit>()[0];
    alan->setText(u"asliye"_s);
    dondur();
    // Gives the portal's case the stored one's id, so that the open case is still in the list once
    // UYAP is connected.
    avukat.dosyaDeposu[0].id = gorunen<DosyaDugmesi>().first()->satir().id.toLongLong();
    gorunen<DosyaDugmesi>().first()->click();
    ASSERT_TRUE(dondur([this] { return !gorunen<EvrakDugmesi>().isEmpty(); }));
    gorunen<EvrakDugmesi>().first()->click();
    ASSERT_TRUE(onizlemeGelir());
    const QPointer okunan = gorunen<EvrakOnizlemesi>()[0];
    oturum(BaglantiDurumu::bagli);
    ASSERT_TRUE(okunan && alan);
    EXPECT_TRUE(okunan->isVisible() && alan->text() == u"asliye");
    // A lost session is the opposite case: the preview is deleted and the search emptied.
    oturum(BaglantiDurumu::kopuk);
    EXPECT_TRUE(!okunan && alan->text().isEmpty());
}

TEST_F(DosyalarimTesti, aVainSearchNamesTheTabsWhoseStoredListsHaveTheCase)
{
    onizleme.kaynakServisleri.arsivHizmeti = &arsiv.emplace(saat).servis;
    const JSONDegeri icra = JSONDegeri::oku(
        R"({"2|acik|1101":{"ts":1,"satirlar":[{"dosyaId":9,"dosyaNo":"2025/9","birimAdi":"Muş İcra"}]}})");
    // Merges into what the file already holds. Writing the new entry alone would drop the sample
    // lists that the page opens with.
    deneme::bekle(arsiv->servis.arsiv.guncelle(
        *deneme::bekle(arsiv->servis.arsiv.etkinKlasor(hizmet::ArsivTuru::avukat)),
        hizmet::ArsivAdi::dosyalar, [icra](const JSONDegeri& eski) { return eski.birlestir(icra.nesne()); }));
    birimleAc();
    const auto aranirVeBulunur = [this] {
        // The word after the number must not spoil the match with "2025/9".
        ara(0, u"2025/9 Esas"_s);
        return dondur([this] { return yaziyor(u"Şuralarda var: İcra (açık)."_s); });
    };
    EXPECT_TRUE(aranirVeBulunur()) << yazilar().toStdString();

    // The next lawyer's search goes on, but in her own lists.
    oturum(BaglantiDurumu::kapali);
    ASSERT_TRUE(dondur([this] { return !gorunen<DosyaDugmesi>().isEmpty(); }));
    EXPECT_TRUE(aranirVeBulunur());
    auto& cozucu = arsiv->servis.cozucu;
    // The order matters: the old session ends, the new source is registered, and only then does
    // the new session begin and ask that source who she is.
    cozucu.bagliIsaretle(hizmet::ArsivTuru::avukat, false);
    cozucu.kaynakKaydet(hizmet::ArsivTuru::avukat, []() -> Gorev<std::optional<hizmet::ArsivKimligi>> {
        co_return hizmet::ArsivKimligi::tc(u"20000000282"_s, {}, hizmet::ArsivTuru::avukat);
    });
    cozucu.bagliIsaretle(hizmet::ArsivTuru::avukat, true);
    oturum(BaglantiDurumu::bagli);
    EXPECT_TRUE(dondur([this] {
        return yaziyor(u"aramanıza uyan dosya yok."_s) && !yaziyor(u"Şuralarda"_s);
    })) << yazilar().toStdString();
}

TEST_F(DosyalarimTesti, aRefreshThatALostSessionCutOffGoesOnInTheSameLawyersNext)
{
    onizleme.kaynakServisleri.arsivHizmeti = &arsiv.emplace(saat).servis;
    sayfayiAc();
    // Starts a scan as whoever is logged in, cuts the session, logs in as the given person and
    // tells whether the scan went on by itself. The second call therefore starts as the person
    // whom the first one left logged in.
    const auto kopuncaTariyor = [this](const QString& kim) {
        auto& cozucu = arsiv->servis.cozucu;
        bas(u"Dosyaları getir"_s);
        oturum(BaglantiDurumu::kopuk);
        cozucu.bagliIsaretle(hizmet::ArsivTuru::avukat, false);
        cozucu.kaynakKaydet(hizmet::ArsivTuru::avukat, [kim]() -> Gorev<std::optional<hizmet::ArsivKimligi>> {
            // A coroutine's parameters live in its own frame, but a lambda's captures go with the
            // lambda. The number is passed on as a parameter because the coroutine may resume
            // after that.
            return [](QString tc) -> Gorev<std::optional<hizmet::ArsivKimligi>> {
                co_return hizmet::ArsivKimligi::tc(tc, {}, hizmet::ArsivTuru::avukat);
            }(kim);
        });
        cozucu.bagliIsaretle(hizmet::ArsivTuru::avukat, true);
        oturum(BaglantiDurumu::bagli);
        return dondur([this] { return yaziyor(u"Birimler taranıyor"_s); });
    };
    EXPECT_FALSE(kopuncaTariyor(u"20000000282"_s)) << "another's";
    EXPECT_TRUE(kopuncaTariyor(u"20000000282"_s));
}

TEST_F(DosyalarimTesti, namesTheUnitsThatAScanLeftOut)
{
    const auto hata = std::make_exception_ptr(KovenarHatasi(u"PORTAL_HATA"_s, u"Beklenmeyen hata."_s, 502));
    sayfayiAc();
    avukat.hata = hata;
    // The pressed button goes away with the scan. Focus set here has to end up in the search field
    // and not be lost.
    dugme(u"Dosyaları getir"_s)->setFocus();
    bas(u"Dosyaları getir"_s);
    tara();
    // The error hits only the first request, which is for the first unit in the table. The other
    // units still fill the list.
    EXPECT_TRUE(yaziyor(u"alınamadı: %1."_s.arg(YargiBirimTablosu::birimler(YargiTuru::hukuk).first().ad)));
    EXPECT_EQ(pencere->focusWidget(), gorunen<QLineEdit>().value(0));
    bas(u"Yenile"_s);
    tara();
    EXPECT_FALSE(yaziyor(u"Liste eksik"_s));

    tikla(u"Ceza"_s);
    tikla(u"Kapalı"_s);
    avukat.hata = hata;
    bas(u"Dosyaları getir"_s);
    tara();
    // Here the list is empty, and calling it that without naming the gap would suggest that there
    // are no such cases.
    EXPECT_TRUE(yaziyor(u"UYAP listenin yalnız bir bölümünü gönderdi"_s))
        << "the only one lies with the unit that failed";
}

TEST_F(DosyalarimTesti, listsTheDocumentsOfOneCaseAndOpensOneAtATime)
{
    birimleAc();
    avukat.hata = kota;
    tikla(u"Muğla 7."_s);
    EXPECT_TRUE(yaziyor(u"Sınır aşıldı."_s));
    for (int i = 0; i < 4; ++i)
        tikla(u"Muğla 7."_s);
    // One for the list, one that failed, one that succeeded. The four clicks close, ask again,
    // close and open from the cache, so the case ends up open.
    EXPECT_EQ(avukat.istekSayisi, 3);
    bas(u"3 tane daha göster"_s);
    // Pages of documents hold 25, and the button brings the last 3.
    EXPECT_EQ(gorunen<EvrakDugmesi>().size(), 28);
    ara(1, u"rapor"_s);
    EXPECT_TRUE(yaziyor(u"6 evrak"_s));

    const Bekleyis<void> indi;
    avukat.bekletme = indi;
    tikla(u"Bilirkişi"_s);
    gorunen<EvrakDugmesi>().last()->click();
    // The click on the last document asked for nothing, as another one was still on its way.
    EXPECT_EQ(avukat.istekSayisi, 4);
    indi.coz();
    ASSERT_TRUE(onizlemeGelir());
    EXPECT_TRUE(yaziyor(u"Muğla 7. Asliye Hukuk Mahkemesi 2023/863"_s));
    bas(u"İndir"_s);
    auto* secici = pencere->findChild<QFileDialog*>();
    const QString onerilen = QFileInfo(secici->selectedFiles().value(0)).fileName();
    // The slash of 2023/863 can't stand in a file name, so a hyphen takes its place.
    EXPECT_TRUE(onerilen.startsWith(u"2023-863 "_s)) << onerilen.toStdString();
    secici->reject();
    bas(u"Kapat"_s);

    // Not one of the program's own errors, so a general sentence is shown and its text "x" is kept
    // from the user.
    avukat.hata = std::make_exception_ptr(std::runtime_error("x"));
    tikla(u"Bilirkişi"_s);
    EXPECT_TRUE(yaziyor(u"İşlem tamamlanamadı."_s) && gorunen<EvrakOnizlemesi>().isEmpty());
    tikla(u"İstanbul 1."_s);
    EXPECT_EQ(gorunen<EvrakDugmesi>().size(), 3);
    // Three documents need no search of their own, so only the field for the cases is left.
    EXPECT_EQ(gorunen<QLineEdit>().size(), 1);

    const int once = avukat.istekSayisi;
    const QString kesik =
        u"Bu dosyanın ilk 1000 evrakı getirildi; aradığınız evrak yoksa dosyayı UYAP Avukat "
        u"Portalı'nda açın."_s;
    tikla(u"Muğla 7."_s);
    EXPECT_EQ(avukat.istekSayisi, once);
    EXPECT_FALSE(yaziyor(kesik));
    tikla(u"Muğla 7."_s);
    // Exactly the cache's lifetime, after which opening the case has to ask again.
    saat.ilerlet(AvukatDosyaOnbellegi::varsayilanOmurMs);
    // 28 documents times 40 are 1120, more than the 1000 that are fetched, so the notice appears.
    avukat.evrakKati = 40;
    tikla(u"Muğla 7."_s);
    EXPECT_EQ(avukat.istekSayisi, once + 1) << "yesterday's list lacks what has come since";
    EXPECT_TRUE(yaziyor(kesik));

    avukat.hata = std::make_exception_ptr(KovenarHatasi(u"OTURUM_DEGISTI"_s, u"Yeniden bulun."_s, 409));
    tikla(u"Bilirkişi"_s);
    EXPECT_TRUE(yaziyor(u"önceki oturumundan"_s));
    bas(u"Yenile"_s);
    EXPECT_FALSE(yaziyor(u"önceki oturumundan"_s)) << "the list is new";
}

TEST_F(DosyalarimTesti, nothingOfOneSessionShowsInTheNext)
{
    birimleAc();
    tikla(u"İstanbul 1."_s);
    // Two answers are held across the change of session, a document's and the list's. Each hold is
    // set just before the click it is meant for.
    const Bekleyis<void> evrak, liste;
    avukat.bekletme = evrak;
    tikla(u"Bilirkişi"_s);
    avukat.bekletme = liste;
    bas(u"Yenile"_s);

    // The card is changed on another page, and the interface sees only the new session.
    pencere.reset();
    for (auto& dosya : avukat.dosyaDeposu)
        dosya.birimAdi = u"İkinci avukatın mahkemesi"_s;
    oturum(BaglantiDurumu::bagli);
    sayfayiAc();
    evrak.coz();
    liste.coz();
    dondur();
    // Work may still run on other threads and hand its result back to this one. Waiting for it and
    // then running the events once more keeps the checks below from passing merely because they
    // came too early.
    QThreadPool::globalInstance()->waitForDone();
    dondur();
    EXPECT_TRUE(gorunen<EvrakOnizlemesi>().isEmpty());
    ASSERT_FALSE(gorunen<DosyaDugmesi>().isEmpty());
    for (const auto* satir : gorunen<DosyaDugmesi>())
        EXPECT_EQ(satir->satir().birim, u"İkinci avukatın mahkemesi"_s);

    tikla(u"İkinci"_s);
    tikla(u"Bilirkişi"_s);
    ASSERT_TRUE(onizlemeGelir());
    // The focused button disappears with the session. Focus must not slip to the next button,
    // where a key meant for the old one would act.
    gorunen<EvrakDugmesi>().first()->setFocus();
    oturum(BaglantiDurumu::kopuk);
    EXPECT_FALSE(qobject_cast<QAbstractButton*>(pencere->focusWidget())) << "the next Return presses it";
    EXPECT_TRUE(gorunen<DosyaDugmesi>().isEmpty() && gorunen<EvrakOnizlemesi>().isEmpty());
    EXPECT_TRUE(dugme(u"UYAP'a yeniden bağlan"_s));
}

TEST_F(DosyalarimTesti, followsACitizensLogInOnlyWhileThePageIsShown)
{
    ortam.kaynakDeposu.hesapAyarla({{}, {}, QStringList{u"arac"_s}});
    sayfayiAc();
    EXPECT_TRUE(yaziyor(u"hesap türünüzde yer almıyor"_s));
    ortam.kaynakDeposu.hesapAyarla({{}, {}, QStringList{u"uyap"_s, u"vatandas"_s}});
    dondur();
    // Waiting for the log-in adds one timer to this count. It has to go with the window, or the
    // page would keep asking after it was closed.
    const auto bekleyenler = saat.bekleyenSayisi();
    bas(u"e-Devlet ile giriş yap"_s);
    EXPECT_TRUE(yaziyor(VatandasKurallari::girisMetni));
    EXPECT_EQ(saat.bekleyenSayisi(), bekleyenler + 1);
    pencere.reset();
    EXPECT_EQ(saat.bekleyenSayisi(), bekleyenler);
    sayfayiAc();
    EXPECT_TRUE(yaziyor(u"Bağlı · 7 dosya"_s));

    auto* turler = gorunen<QComboBox>().at(0);
    // Choosing an entry in code doesn't send activated(), which stands for a choice by the user,
    // so it is sent by hand.
    Q_EMIT turler->activated(turler->findText(u"İcra"_s));
    ASSERT_EQ(gorunen<DosyaDugmesi>().size(), 1);
    tikla(u"Alacaklı"_s);
    bas(u"Listeyi yenile"_s);
    // The documents are still there to click, so the refresh left the case open.
    tikla(u"Tebligat"_s);
    ASSERT_TRUE(onizlemeGelir());
    bas(u"Kapat"_s);

    // A list that comes after the session has gone is not the next person's.
    const Bekleyis<void> liste;
    vatandas.bekletme = liste;
    bas(u"Listeyi yenile"_s);
    // The old list had 7 cases, the new session's has 1, and none are left when the held answer is
    // let go. The number on the page thus tells which list it shows.
    vatandas.dosyaDeposu.resize(1);
    oturum(BaglantiDurumu::bagli, Bilesen::uyapVatandas);
    vatandas.dosyaDeposu.clear();
    liste.coz();
    dondur();
    EXPECT_TRUE(yaziyor(u"Bağlı · 1 dosya"_s));
    bas(u"Çıkış"_s);
    EXPECT_TRUE(gorunen<DosyaDugmesi>().isEmpty() && dugme(u"e-Devlet ile giriş yap"_s));
}
