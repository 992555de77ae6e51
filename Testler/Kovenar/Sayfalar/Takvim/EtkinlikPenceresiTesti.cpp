/*
 * Tests the event editor mostly by keyboard and checks what ends up in defter, the calendar store
 * behind the page. The helpers open an occurrence or a new event, tab to a field by its name and
 * type into it. Requests named in bozuklar fail, those in tutulacaklar are held in tutulanlar
 * until the test answers them, and istekler logs what was sent. Writing to defter directly plays
 * another device, so the editor works with an older copy than the server has. Much of the file is
 * about what a save may then overwrite.
 */
#include "TakvimTesti.h"

#include "KovenarAlan/Yanit/BelirsizHata.h"

#include <QScrollBar>
#include <QSpinBox>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class EtkinlikPenceresiTesti : public TakvimTesti
{
protected:
    void penceredeAc(EtkinlikAcilisi acilis)
    {
        // Later calls in one test reuse the open page, along with the occurrences it has already
        // listed.
        if (!ekran)
            sayfayiAc();
        takvim().pencereAc(std::move(acilis));
        ASSERT_TRUE(QTest::qWaitForWindowActive(duzenleyici()));
        dondur();
    }
    void ornegiAc(const QString& gun, const QString& baslik = u"Haftalık büro toplantısı"_s)
    {
        // The range runs from this day to the next, and the first occurrence with the title is
        // opened. Finding none fails the test with the day as its message.
        for (const auto& o : defter.ornekler(yerelGunTarihi(gun), yerelGunTarihi(gunEkle(gun, 1)), true)) {
            if (o.baslik == baslik)
                return penceredeAc(o);
        }
        FAIL() << qPrintable(gun);
    }
    void doldur(const QString& alan, const char* harfler)
    {
        // A failed assertion leaves just this helper, so the calling test goes on without the text
        // having been typed.
        ASSERT_TRUE(sekmeyleGit(alan)) << qPrintable(alan);
        yaz(harfler);
    }
    const EtkinlikFormu& f() const { return duzenleyici()->model().f(); }
    // The weekly meeting as the server has it in October: day and hour.
    std::string toplantilar() const
    {
        QStringList hepsi;
        for (const auto& o :
             defter.ornekler(yerelGunTarihi(u"2025-10-01"), yerelGunTarihi(u"2025-11-01"), false)) {
            // The entry "20/15" means the 20th at 15 o'clock: the day is cut from the date key and
            // the hour from the time. Two-digit days make the plain string sort chronological. A
            // series renamed to another beginning drops out, which a test below relies on.
            if (o.baslik.startsWith(u"Haftalık"))
                hepsi << ilkGunAnahtari(o).mid(8) + u'/' + yerelSaat(o.baslangic).left(2);
        }
        hepsi.sort();
        return hepsi.join(u' ').toStdString();
    }
};

TEST_F(EtkinlikPenceresiTesti, KapsamSorulurVeSeriyeUygulanir)
{
    // Kept to restore the store before each choice, so that the rows don't build on one another.
    const auto baslangic = defter.etkinlikler;
    // The series falls on the 6th, 13th, 20th and 27th at 9. The 20th is opened and set to 15, so
    // "this and later" gives 15 on the 20th and 27th and leaves the first two alone.
    const std::pair<QString, const char*> durumlar[] = {
        {u"Yalnız bu etkinliği değiştir"_s, "06/09 13/09 20/15 27/09"},
        {u"Bu ve sonrakileri değiştir"_s, "06/09 13/09 20/15 27/15"},
        {u"Tüm seriyi değiştir"_s, "06/15 13/15 20/15 27/15"},
        {u"Yalnız bu etkinliği sil"_s, "06/09 13/09 27/09"},
        {u"Bu ve sonrakileri sil"_s, "06/09 13/09"},
        {u"Tüm seriyi sil"_s, ""}};
    for (const auto& [secim, beklenen] : durumlar) {
        defter.etkinlikler = baslangic;
        ornegiAc(u"2025-10-20"_s);
        doldur(u"Başlangıç saati"_s, "1500");
        secim.endsWith(u"sil") ? tikla(u"Sil"_s) : tusla(Qt::Key_Return);
        // Until a scope is chosen nothing may be written, and the focus rests on the cancel
        // button, so a second Return changes nothing.
        EXPECT_EQ(defter.etkinlikler, baslangic);
        EXPECT_EQ(okunanAd(QApplication::focusWidget()), u"Vazgeç"_s);
        tikla(secim);
        EXPECT_EQ(toplantilar(), beklenen);
        ASSERT_FALSE(duzenleyici());
    }
}

TEST_F(EtkinlikPenceresiTesti, SeriGunuyleTasinirVeEskiSaatineDonmez)
{
    ornegiAc(u"2025-10-20"_s);
    doldur(u"Başlangıç tarihi"_s, "22.10.2025");
    tusla(Qt::Key_Return);
    tikla(u"Bu ve sonrakileri değiştir"_s);
    // Moving the 20th to the 22nd shifts the later ones by the same two days, 27 to 29, and the
    // earlier ones stay as a series of their own.
    EXPECT_EQ(toplantilar(), "06/09 13/09 22/09 29/09");

    // Another device moves the series while this page still shows the old hour.
    const auto eskiOrnek =
        defter.ornekler(yerelGunTarihi(u"2025-10-13"), yerelGunTarihi(u"2025-10-14"), false);
    // Six hours in milliseconds: the series moves from 9 to 15 o'clock behind the page's back.
    defter.etkinlikler[2].baslangic += 6 * 3'600'000;
    defter.etkinlikler[2].bitis += 6 * 3'600'000;
    penceredeAc(*std::ranges::find(eskiOrnek, u"Haftalık büro toplantısı"_s, &TakvimOrnegi::baslik));
    // Written with a plain i, so toplantilar no longer counts this series. The result below lists
    // just the split-off one.
    doldur(u"Başlık"_s, "Haftalik");
    tusla(Qt::Key_Return);
    tikla(u"Tüm seriyi değiştir"_s);
    EXPECT_EQ(toplantilar(), "22/09 29/09");
    // Changing the title alone must not send the hour of the outdated occurrence back with it.
    EXPECT_EQ(yerelSaat(defter.etkinlikler[2].baslangic), u"15:00"_s);
}

TEST_F(EtkinlikPenceresiTesti, SerininSonOrnegiTekBasinaErtelenir)
{
    // The series now ends on the very day that is opened, so its last occurrence is the one moved
    // past the end.
    defter.etkinlikler[2].tekrar->bitisTarih = u"2025-10-20"_s;
    ornegiAc(u"2025-10-20"_s);
    doldur(u"Başlangıç tarihi"_s, "22.10.2025");
    tusla(Qt::Key_Return);
    tikla(u"Tüm seriyi değiştir"_s);
    // The refused choice leaves the question open, so another scope can be picked without starting
    // over.
    EXPECT_TRUE(yazilar(duzenleyici()).contains(u"Tekrar bitiş tarihi başlangıçtan önce olamaz."));
    tikla(u"Yalnız bu etkinliği değiştir"_s);
    EXPECT_EQ(toplantilar(), "06/09 13/09 22/09");

    // It is an event of its own now; a refused deletion keeps its question.
    ornegiAc(u"2025-10-22"_s);
    // A detached occurrence can't be made to repeat.
    EXPECT_FALSE(gorunen<QComboBox>(duzenleyici(), u"Tekrar"_s)->isEnabled());
    bozuklar << u"etkinlikSil"_s;
    tikla(u"Sil"_s);
    // The first click merely asks. The second one sends the request, fails, and leaves the
    // question there for a third.
    EXPECT_FALSE(istekler.contains(u"etkinlikSil"_s));
    tikla(u"Sil"_s);
    EXPECT_TRUE(yazilar(duzenleyici()).contains(agYok));
    bozuklar.clear();
    tikla(u"Sil"_s);
    EXPECT_EQ(toplantilar(), "06/09 13/09");
    EXPECT_EQ(takvim().bildirim(), u"Etkinlik silindi."_s);
}

TEST_F(EtkinlikPenceresiTesti, YuklenemeyenEtkinlikKaydedilemezYuklenenBozulmaz)
{
    TakvimEtkinligi& e = defter.etkinlikler[0];
    // A long title, a 45-minute reminder beside one at the start, and notes of two lines: values
    // that a form could easily cut or replace when it loads them.
    e.baslik = QString(250, u'x');
    e.hatirlatmalar = {45, 0};
    e.notlar = u"bir\niki"_s;
    const TakvimEtkinligi onceki = e;
    bozuklar << u"etkinlikGetir"_s;
    ornegiAc(u"2025-10-10"_s, e.baslik);
    EXPECT_TRUE(yazilar(duzenleyici()).contains(agYok));
    // Without the loaded event there are no fields and no saving, otherwise a save could overwrite
    // it with blanks.
    EXPECT_FALSE(gorunen<QLineEdit>(duzenleyici()) || dugme(u"Ekle"_s, duzenleyici()));
    bozuklar.clear();
    tikla(u"Yeniden dene"_s);
    EXPECT_EQ(gorunen<QComboBox>(duzenleyici(), u"Hatırlatma"_s)->currentText(), u"45 dakika önce"_s);
    EXPECT_TRUE(yazilar(duzenleyici()).contains(u"UYAP'tan aktarıldı."));

    tutulacaklar << u"etkinlikGuncelle"_s;
    // The save is held, so the second Return must not send another one and Escape must not close
    // the editor.
    tusla(Qt::Key_Return);
    tusla(Qt::Key_Return);
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(duzenleyici() && dugme(u"Kaydediliyor…"_s, duzenleyici()));
    ASSERT_EQ(tutulanlar.size(), 1);
    yanitla(0, true);
    // The version is taken out of the comparison, because a save may change it. All else must come
    // back as it was loaded.
    e.surum = onceki.surum;
    EXPECT_EQ(e, onceki);
    EXPECT_EQ(takvim().bildirim(), u"Etkinlik güncellendi."_s);
}

TEST_F(EtkinlikPenceresiTesti, BaskaYerdenErtelenenDurusmaGeriAlinmaz)
{
    // Looks the element up at each use, since a save may put a new object in its place.
    const auto durusma = [&]() -> TakvimEtkinligi& { return defter.etkinlikler[0]; };
    const auto ertele = [&](const QString& gun) {
        TakvimEtkinligi& e = durusma();
        e.baslangic = EtkinlikFormu::zaman(gun, u"14:00");
        e.bitis = e.baslangic + 3'600'000;
        e.baslangicTarih = e.bitisTarih = gun;
    };
    const auto kaydet = [&](const QString& beklenenGun) {
        tusla(Qt::Key_Return);
        EXPECT_EQ(takvim().bildirim(), u"Etkinlik güncellendi."_s);
        EXPECT_EQ(yerelGunAnahtari(durusma().baslangic), beklenenGun);
        EXPECT_EQ(yerelSaat(durusma().baslangic), u"14:00"_s);
    };
    // The occurrence as it was listed before the hearing was postponed; both openings below start
    // from this outdated copy.
    const auto listedeki = TakvimOrnegi::etkinlikten(durusma());
    ertele(u"2025-10-17"_s);
    penceredeAc(listedeki);
    kaydet(u"2025-10-17"_s);

    penceredeAc(listedeki);
    doldur(u"İlgili dosya"_s, "2025/7");
    // Postponed while the editor is open, with a field changed that has nothing to do with the
    // day. The save must carry the file over and keep the server's new day and room.
    ertele(u"2025-10-24"_s);
    durusma().konum = u"Salon 4"_s;
    kaydet(u"2025-10-24"_s);
    EXPECT_EQ(durusma().konum, u"Salon 4"_s);
    EXPECT_TRUE(durusma().dosya->contains(u"2025/7"_s));
}

TEST_F(EtkinlikPenceresiTesti, FormunGosterdigiGunKaydedilir)
{
    TakvimEtkinligi& e = defter.etkinlikler[0];
    const auto durusmayiAc = [&] { ornegiAc(yerelGunAnahtari(e.baslangic), u"Duruşma — 2025/412"_s); };
    const auto kayitli = [&] {
        return (yerelGunAnahtari(e.baslangic) + u' ' + yerelSaat(e.baslangic)).toStdString();
    };
    const auto tasi = [&](const QString& gun, const QString& saat) {
        e.baslangic = EtkinlikFormu::zaman(gun, saat);
        e.bitis = e.baslangic + 1'800'000;
    };
    // The first save arrived, its answer did not, and the old day is set again.
    durusmayiAc();
    doldur(u"Başlangıç tarihi"_s, "17.10.2025");
    tutulacaklar << u"etkinlikGuncelle"_s;
    tusla(Qt::Key_Return);
    // Plays the save that reached the server although its answer got lost: the hearing is on the
    // 17th now.
    tasi(u"2025-10-17"_s, u"10:30"_s);
    tutulanlar.last().hataVer(belirsizSay(KovenarHatasi(u"AG"_s, u"Yanıt gelmedi."_s, 503)));
    dondur();
    tutulacaklar.clear();
    ASSERT_TRUE(sekmeyleGit(u"Başlık"_s));
    // The 10th is the day the form was first loaded with, so compared with that it looks
    // unchanged. It must still be saved, because the server may hold the 17th.
    doldur(u"Başlangıç tarihi"_s, "10.10.2025");
    tusla(Qt::Key_Return);
    EXPECT_FALSE(duzenleyici());
    EXPECT_EQ(kayitli(), "2025-10-10 10:30");

    // The hearing is postponed while she changes its hour: neither day is taken unasked.
    for (const auto& [secim, beklenen] : {std::pair(u"Takvimdeki kalsın"_s, "2025-10-24 14:00"),
                                          {u"Yazdığımı kaydet"_s, "2025-10-10 11:00"}}) {
        tasi(u"2025-10-10"_s, u"10:30"_s);
        durusmayiAc();
        doldur(u"Başlangıç saati"_s, "1100");
        // She has changed the hour of the 10th, and the server now says the 24th at 14:00. Both
        // touch the start, so neither can be taken without asking.
        tasi(u"2025-10-24"_s, u"14:00"_s);
        // The first pass cancels: nothing is written, and the next Return has to ask again. The
        // second pass makes the choice.
        for (const bool vazgecer : {true, false}) {
            tusla(Qt::Key_Return);
            ASSERT_TRUE(duzenleyici());
            EXPECT_EQ(kayitli(), "2025-10-24 14:00");
            // The end, 14:30, follows from the half hour that tasi gives the hearing.
            EXPECT_TRUE(yazilar(duzenleyici()).contains(u"24 Ekim 2025 Cuma 14:00–14:30"));
            tikla(vazgecer ? u"Vazgeç"_s : secim);
        }
        EXPECT_FALSE(duzenleyici());
        EXPECT_EQ(kayitli(), beklenen);
    }
}

TEST_F(EtkinlikPenceresiTesti, YanitiKaybolanKayittanSonraSayfaTazelenir)
{
    const QString baslik = u"Duruşma — 2025/412"_s;
    ornegiAc(u"2025-10-10"_s, baslik);
    bozuklar << u"etkinlikGuncelle"_s;
    tusla(Qt::Key_Return);
    // Changed on the server after the failed save. The page shows it once it has read the calendar
    // again, even though the editor was cancelled.
    defter.etkinlikler[0].baslik = u"Keşif"_s;
    tikla(u"Vazgeç"_s);
    EXPECT_TRUE(dondur([&] {
        return std::ranges::count(takvim().gorunurOrnekler(), u"Keşif"_s, &TakvimOrnegi::baslik) == 1;
    }));
}

TEST_F(EtkinlikPenceresiTesti, YanitiKaybolanYeniEtkinlikSorulmadanIkiKezEklenmez)
{
    penceredeAc(YeniEtkinlik{u"2025-10-10"_s});
    yaz("Kesif");
    tutulacaklar << u"etkinlikOlustur"_s;
    const auto adet = [&] { return istekler.count(u"etkinlikOlustur"_s); };
    tusla(Qt::Key_Return);
    // Counted before the answer fails, so the one additional reading can be traced to the failure.
    const auto okunan = istekler.count(u"etkinlikleriGetir"_s);
    tutulanlar[0].hataVer(belirsizSay(KovenarHatasi(u"AG"_s, u"Yanıt gelmedi."_s, 503)));
    dondur();
    EXPECT_EQ(istekler.count(u"etkinlikleriGetir"_s), okunan + 1) << "the calendar shows whether it is there";
    // The first Return brings up the question and the second must not confirm it, so the count
    // stays at one. Another copy takes the explicit choice below.
    for (int i = 0; i < 2; ++i)
        tusla(Qt::Key_Return);
    EXPECT_EQ(adet(), 1);
    tusla(Qt::Key_Return);
    tikla(u"Yeniden kaydet"_s);
    EXPECT_EQ(adet(), 2);
}

TEST_F(EtkinlikPenceresiTesti, YanitiKaybolanOrnekDegisikligiSorulmadanIkilenmez)
{
    const auto baslangic = defter.etkinlikler;
    const auto adet = [&] { return istekler.count(u"etkinlikGuncelle"_s); };
    for (const auto& [secim, sorulur] :
         {std::pair(u"Yalnız bu etkinliği değiştir"_s, true), {u"Tüm seriyi değiştir"_s, false}}) {
        defter.etkinlikler = baslangic;
        ornegiAc(u"2025-10-20"_s);
        doldur(u"Başlangıç saati"_s, "1500");
        const auto once = adet();
        tutulacaklar << u"etkinlikGuncelle"_s;
        tusla(Qt::Key_Return);
        tikla(secim);
        const auto okunan = istekler.count(u"etkinlikleriGetir"_s);
        tutulanlar.last().hataVer(belirsizSay(KovenarHatasi(u"AG"_s, u"Yanıt gelmedi."_s, 503)));
        dondur();
        tutulacaklar.clear();
        // The flag adds 1 or 0: the calendar is read again after the uncertain change to a single
        // occurrence, but not after the one to the whole series.
        EXPECT_EQ(istekler.count(u"etkinlikleriGetir"_s), okunan + sorulur);
        tusla(Qt::Key_Return);
        tikla(secim);
        // Repeating the change to one occurrence could create it twice, so it is asked about and
        // the count stays at one more. Changing the whole series again gives the same result and
        // is sent at once.
        EXPECT_EQ(adet(), once + (sorulur ? 1 : 2));
        if (sorulur)
            tikla(u"Yeniden kaydet"_s);
        EXPECT_EQ(adet(), once + 2);
        ASSERT_FALSE(duzenleyici());
    }
}

TEST_F(EtkinlikPenceresiTesti, ListedeOlmayanTakvimKendiligindenDegismez)
{
    // Takes away the calendar that the hearing belongs to. The box then shows no selection, while
    // the form keeps the original id instead of slipping to another calendar.
    defter.takvimler.removeAt(1);
    defter.takvimler[0].gorunur = false;
    ornegiAc(u"2025-10-10"_s, u"Duruşma — 2025/412"_s);
    EXPECT_EQ(gorunen<QComboBox>(duzenleyici(), u"Takvim"_s)->currentIndex(), -1);
    EXPECT_EQ(f().takvimId, u"durusmalar"_s);
    penceredeAc(YeniEtkinlik{u"2025-10-10"_s});
    EXPECT_EQ(f().takvimId, u"buro"_s);
}

TEST_F(EtkinlikPenceresiTesti, YarimYazilanTarihIslenmez)
{
    penceredeAc(YeniEtkinlik{u"2027-02-15"_s});
    yaz("Tanik");
    // Six digits leave the year unfinished, so the end date doesn't follow and saving is refused.
    doldur(u"Başlangıç tarihi"_s, "310320");
    EXPECT_EQ(f().bitT, u"2027-02-15"_s);
    tusla(Qt::Key_Return);
    ASSERT_TRUE(duzenleyici());
    EXPECT_TRUE(yazilar(duzenleyici()).contains(u"Tarihleri kontrol edin."));
    tikla(u"Ekle"_s);

    ASSERT_TRUE(sekmeyleGit(u"Başlık"_s));
    doldur(u"Başlangıç tarihi"_s, "31032028");
    doldur(u"Başlangıç saati"_s, "0230");
    ASSERT_TRUE(sekmeyleGit(u"Bitiş tarihi"_s));
    // Down steps the date back by a day. The end had followed the start to 31 March, an hour later
    // at 03:30, and now lies on the 30th, before the start.
    tusla(Qt::Key_Down);
    EXPECT_EQ((QStringList{f().basT, f().basS, f().bitT, f().bitS}.join(u' ').toStdString()),
              "2028-03-31 02:30 2028-03-30 03:30");
    EXPECT_FALSE(istekler.contains(u"etkinlikOlustur"_s));

    // Alt and Down open the day picker, Right moves from the 30th to the 31st, and Return takes
    // that day without saving the form.
    tusla(Qt::Key_Down, Qt::AltModifier);
    tusla(Qt::Key_Right);
    tusla(Qt::Key_Return);
    EXPECT_EQ(f().bitT, u"2028-03-31"_s);
    doldur(u"Bitiş saati"_s, "25");
    tusla(Qt::Key_Return);
    EXPECT_TRUE(yazilar(duzenleyici()).contains(u"Saatleri SS:DD biçiminde girin."));
    // An all-day event needs no hours, so the invalid one no longer stands in the way.
    tikla(u"Tüm gün"_s);
    tikla(u"Ekle"_s);
    EXPECT_EQ(defter.etkinlikler.last().bitisTarih, u"2028-03-31"_s);
}

TEST_F(EtkinlikPenceresiTesti, KisaYazilanSaatKaydedilmedenOnceGorulur)
{
    constexpr int ciftTikMs = 50;
    for (const auto basan : {"Return", "tik", "cift tik"}) {
        istekler.clear();
        penceredeAc(YeniEtkinlik{u"2027-02-15"_s});
        yaz("Tanik");
        doldur(u"Başlangıç saati"_s, "103");
        const auto* alan = qobject_cast<QLineEdit*>(QApplication::focusWidget());
        const auto kaydet = [&] {
            auto* ekle = gorunen<QPushButton>(duzenleyici(), u"Ekle"_s);
            // Compared as text; comparing the two pointers would not be reliable.
            if (basan == "Return"_L1)
                tusla(Qt::Key_Return);
            else
                QTest::mouseClick(ekle, Qt::LeftButton);
            // A positive interval means the double-click round: its second press must not count as
            // the confirmation.
            if (QApplication::doubleClickInterval() > 0) {
                QTest::mouseDClick(ekle, Qt::LeftButton);
                QTest::mouseRelease(ekle, Qt::LeftButton);
            }
            dondur();
        };
        // With an interval of 0, the two separate clicks of the other rounds can't be joined into
        // a double-click.
        QApplication::setDoubleClickInterval(basan == "cift tik"_L1 ? ciftTikMs : 0);
        kaydet();
        // Waits 100 ms in the double-click round, twice the interval, so that the next press
        // stands on its own. In the others it is 0.
        QTest::qWait(QApplication::doubleClickInterval() * 2);
        QApplication::setDoubleClickInterval(0);
        ASSERT_TRUE(duzenleyici()) << basan;
        // "103" is read as 01:03, perhaps not what was meant, so the first attempt completes the
        // field and saves nothing. The second one sends it.
        EXPECT_EQ(alan->text(), u"01:03"_s);
        EXPECT_FALSE(istekler.contains(u"etkinlikOlustur"_s));
        kaydet();
        EXPECT_TRUE(istekler.contains(u"etkinlikOlustur"_s)) << basan;
    }
}

TEST_F(EtkinlikPenceresiTesti, TekrarVeHatirlatmaAlanlariSinirlidir)
{
    penceredeAc(YeniEtkinlik{u"2025-10-08"_s});
    doldur(u"Tekrar"_s, "H");
    doldur(u"Aralık"_s, "180");
    // The third digit would exceed the allowed range and is refused, which leaves 18.
    EXPECT_EQ(gorunen<QSpinBox>(duzenleyici(), u"Aralık"_s)->text(), u"18"_s);
    // 8 October 2025 is a Wednesday, so this is the start's own day; a click can't untick it.
    tikla(u"Çarşamba"_s);
    EXPECT_TRUE(gorunen<QAbstractButton>(duzenleyici(), u"Çarşamba"_s)->isChecked());
    tikla(u"Pazartesi"_s);
    EXPECT_TRUE(yazilar(duzenleyici()).contains(u"Her 18 haftada bir: Pzt, Çar"));

    ASSERT_TRUE(sekmeyleGit(u"Hatırlatma"_s));
    for (int satir = 1; satir <= 5; ++satir) {
        EXPECT_FALSE(dugme(u"+ Hatırlatma ekle"_s, duzenleyici()));
        // Row n goes down n entries and so gets its own value: 0, 5, 15, 30 and 60 minutes. The
        // button for another row is missing until the current one is set, and again after the
        // fifth.
        for (int adim = 0; adim < satir; ++adim)
            tusla(Qt::Key_Down);
        if (satir < 5)
            tikla(u"+ Hatırlatma ekle"_s);
    }
    EXPECT_FALSE(dugme(u"+ Hatırlatma ekle"_s, duzenleyici()));
    tikla(u"Hatırlatmayı kaldır"_s);
    // The first row, 0 minutes, is the one removed.
    EXPECT_EQ(f().hat.join(u' '), u"5 15 30 60"_s);
    // One character over the limit: the form and the visible text must both stop at 5000 and
    // agree.
    gorunen<QPlainTextEdit>(duzenleyici())->insertPlainText(QString(5001, u'ğ'));
    EXPECT_EQ(f().notlar.size(), 5000);
    EXPECT_EQ(gorunen<QPlainTextEdit>(duzenleyici())->toPlainText(), f().notlar);
}

TEST_F(EtkinlikPenceresiTesti, KucukEkrandaDurusmaninTumuGorunur)
{
    sayfayiAc();
    // What a desktop's panel and a title bar leave of 768.
    pencere->resize(1366, 690);
    ornegiAc(u"2025-10-10"_s, u"Duruşma — 2025/412"_s);
    const auto* kaydirma = gorunen<KaydirmaAlani>(duzenleyici())->verticalScrollBar();
    // A maximum of 0 means that there is nothing to scroll.
    EXPECT_EQ(kaydirma->maximum(), 0);
    EXPECT_LT(duzenleyici()->layout()->contentsRect().height(), pencere->height() - 20);
    EXPECT_TRUE(yazilar(duzenleyici()).contains(u"Bu bilgisayar hatırlatmaz"));
}

TEST_F(EtkinlikPenceresiTesti, SaltOkunurOlanaYalnizTatilseTatilDenir)
{
    ornegiAc(u"2025-08-01"_s, u"Adli tatil"_s);
    EXPECT_TRUE(yazilar(duzenleyici())
                    .contains(u"20 Temmuz 2025 Pazar – 31 Ağustos 2025 Pazar\nTatiller takvimi otomatiktir"));
    // The hearing from before, now marked read-only. It must not be called a holiday, and showing
    // it needs no request for the full event.
    auto o = TakvimOrnegi::etkinlikten(defter.etkinlikler[0]);
    o.salt = true;
    penceredeAc(o);
    EXPECT_TRUE(yazilar(duzenleyici()).contains(u"10 Ekim 2025 Cuma · 10:30'dan itibaren\nAnkara Adliyesi"));
    EXPECT_FALSE(yazilar(duzenleyici()).contains(u"Tatil") || istekler.contains(u"etkinlikGetir"_s));
}

} // namespace
