// The calendar in the real window, on the real root, against the trial server, without a mouse.
#include "AjanTesti.h"

#include "Deneme/Sunucu/DenemeSunucusu.h"
#include "Deneme/Sunucu/Takvim/TakvimBolumu.h"
#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kok/UygulamaKoku.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikPenceresi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimEkrani.h"
#include "Testler/Ciftler/BaskaDilim.h"
#include "Testler/Ciftler/TakvimElleri.h"

#include <QClipboard>
#include <QDirIterator>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

// Works the program by keyboard alone: controls are reached by the name they are read out with,
// and the outcome is checked in the screen's model, in the trial server's ledger and at last in
// its log of requests. The parameter is a time zone, and the expected log is the same for each.
class TakvimUctanUca : public AjanTesti, public testing::WithParamInterface<const char*>
{
protected:
    void SetUp() override
    {
        Tema::kur(GorunumTercihi::acik);
        sunucu.bolumEkle(bolum);
        // The server's address and the finished wizard are stored before the root and the window
        // are built, so that both find them from the start.
        altyapi::DosyaAyarDeposu(veriKlasoru()).guncelle([&](Ayarlar& a) { a.apiKoku = sunucu.kok(); });
        secimler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
        kok.emplace(secimler, KokAyari{port});
        uygulama.emplace(*kok, secimler);
        uygulama->baslat({});
        bekle(kok->panel().epostaIleGirisYap(DenemeSunucusu::eposta, DenemeSunucusu::sifre));
        uygulama->ortam().model.secilenSayfa.ata(Sayfa::takvim);
        // ekran is set inside the condition and durdu() reads through it, so the search for the
        // screen has to stand first.
        ASSERT_TRUE(olana([&] { return (ekran = gorunen<TakvimEkrani>(&uygulama->pencere())) && durdu(); }));
    }
    void TearDown() override
    {
        // The window goes first because it was built on *kok, and only then is the root's work
        // stopped and waited for. ekran was found in that window, so nothing may use it after
        // this.
        uygulama.reset();
        bekle(kok->uygulama().durdur());
    }

    // The page has its answers and the keyboard.
    bool durdu() const
    {
        const TakvimModeli& model = ekran->model();
        return model.takvimler().deger() && !model.yukleniyor() && !model.pencere() &&
               ekran->isActiveWindow() && QApplication::focusWidget();
    }
    bool sayfayaDon() const
    {
        // No window manager is there to give the keyboard back.
        const bool kapandi = olana([&] { return !ekran->model().pencere(); });
        ekran->activateWindow();
        return kapandi && olana([&] { return durdu(); });
    }
    static bool odakta(const QString& ad)
    {
        return olana([&] { return okunanAd(QApplication::focusWidget()) == ad; });
    }
    static void git(const QString& ad, const char* harfler)
    {
        ASSERT_TRUE(sekmeyleGit(ad)) << qPrintable(ad);
        yaz(harfler);
    }
    // In the list, from wherever the keyboard is.
    void ornegiAc(const QString& gun) const
    {
        // An empty text only moves the keyboard. Where the surface itself has not received it, one
        // Tab has to lead there.
        git(u"Liste"_s, "");
        if (!qobject_cast<TakvimYuzeyi*>(QApplication::focusWidget()))
            tusla(Qt::Key_Tab);
        auto* liste = qobject_cast<TakvimYuzeyi*>(QApplication::focusWidget());
        ASSERT_TRUE(liste);
        // secili() is below 0 while nothing is chosen, so that is asked before it serves as an
        // index. Fifty steps bound the walk if the day is not in the list.
        for (int adim = 0;
             adim < 50 && (liste->secili() < 0 || liste->hedefler()[liste->secili()].o.ornek != gun); ++adim)
            tusla(Qt::Key_Down);
        tusla(Qt::Key_Return);
        ASSERT_TRUE(odakta(u"Başlık"_s));
    }
    static QByteArray icerik(const QString& yol)
    {
        QFile dosya(yol);
        return dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray();
    }

    // Declared first, so the zone is in place before the clock, the server and the root are made,
    // and is given up after them.
    const BaskaDilim dilim{GetParam()};
    SistemSaati saat;
    TakvimBolumu bolum{saat, klasor.filePath(u"istekler"_s)};
    DenemeSunucusu sunucu;
    KullaniciTercihleri secimler;
    std::optional<UygulamaKoku> kok;
    std::optional<KovenarUygulamasi> uygulama;
    TakvimEkrani* ekran = nullptr;
};

// The series falls on Mondays from 3 March 2031: 3, 10, 17, 24 and so on. The 10th is moved alone,
// and the 24th goes with what follows it, which leaves the 3rd, 10th and 17th.
TEST_P(TakvimUctanUca, BirSeriKurulurDegisirKisalirAranirVeGizlenir)
{
    bolum.defter.etkinlikler.clear();
    // No text field has the keyboard yet, so the letters act as commands, and they end in the
    // title of a new event.
    yaz("ln");
    ASSERT_TRUE(odakta(u"Başlık"_s));
    yaz("Arabuluculuk");
    git(u"Başlangıç tarihi"_s, "03032031");
    git(u"Başlangıç saati"_s, "0130");
    git(u"Tekrar"_s, "H");
    git(u"Hatırlatma"_s, "3");
    git(u"+ Hatırlatma ekle"_s, " ");
    yaz("15");
    git(u"Ekle"_s, " ");
    ASSERT_TRUE(sayfayaDon());

    git(u"Takvimde ara"_s, " arabul");
    ASSERT_TRUE(olana([&] { return gorunen<TakvimYuzeyi>(ekran, u"Arama sonuçları"_s); }));
    tusla(Qt::Key_Down);
    tusla(Qt::Key_Return);
    ASSERT_TRUE(odakta(u"Başlık"_s));
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(sayfayaDon());

    ornegiAc(u"2031-03-10"_s);
    git(u"Başlangıç saati"_s, "1100");
    tusla(Qt::Key_Return);
    git(u"Yalnız bu etkinliği değiştir"_s, " ");
    ASSERT_TRUE(sayfayaDon());
    ornegiAc(u"2031-03-24"_s);
    git(u"Sil"_s, " ");
    git(u"Bu ve sonrakileri sil"_s, " ");
    ASSERT_TRUE(sayfayaDon());
    EXPECT_EQ(ekran->model().gorunurOrnekler().size(), 3);

    git(u"Kişisel görünsün"_s, " ");
    EXPECT_TRUE(ekran->model().gorunurOrnekler().isEmpty());
    // The screen hides the events at once, while the server hears of it later. Waiting here also
    // keeps this request ahead of the subscription in the log.
    ASSERT_TRUE(olana([&] { return !bolum.defter.takvimler[0].gorunur; }));
    git(u"Telefon takvimine bağla"_s, " ");
    git(u"Bağlantı oluştur"_s, " ");
    ASSERT_TRUE(olana([&] { return gorunen<QAbstractButton>(ekran, u"Kopyala"_s); }));
    git(u"Kopyala"_s, " ");
    // Only the last part of the copied address is looked for, in hidden files too. It must not be
    // empty, since every file contains an empty text; the check for its ending sees to that.
    const QByteArray adres = QApplication::clipboard()->text().section(u'/', -1).toUtf8();
    ASSERT_TRUE(adres.endsWith(".ics"));
    for (QDirIterator dosya(klasor.path(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         dosya.hasNext();)
        EXPECT_FALSE(icerik(dosya.next()).contains(adres)) << qPrintable(dosya.filePath());

    // Half past one on 3 March is written as 22:30 UTC on the 2nd, three hours back. The weekday
    // stays 1, the Monday that was typed, though in UTC it is still Sunday. The moved event keeps
    // its length of an hour: 11:00 becomes 08:00 to 09:00 UTC.
    EXPECT_EQ(icerik(klasor.filePath(u"istekler"_s)).toStdString(),
              R"(POST /takvim/etkinlik {"baslangic":"2031-03-02T22:30:00.000Z","baslik":"Arabuluculuk",)"
              R"("bitis":"2031-03-02T23:30:00.000Z","dosya":null,"hatirlatmalar":[30,15],"konum":null,)"
              R"("notlar":null,"takvimId":"kisisel","tekrar":{"aralik":1,"gunler":[1],"siklik":"hafta"},)"
              R"("tumGun":false,"url":null})"
              "\n"
              R"(PUT /takvim/etkinlik/etkinlik-1 {"baslangic":"2031-03-10T08:00:00.000Z",)"
              R"("baslik":"Arabuluculuk","bitis":"2031-03-10T09:00:00.000Z","dosya":null,)"
              R"("hatirlatmalar":[30,15],"kapsam":"bu","konum":null,"notlar":null,"ornek":"2031-03-10",)"
              R"("takvimId":"kisisel","tekrar":null,"tumGun":false,"url":null})"
              "\n"
              "DELETE /takvim/etkinlik/etkinlik-1?kapsam=sonraki&ornek=2031-03-24\n"
              "PUT /takvim/kisisel {\"gorunur\":false}\n"
              "POST /takvim/abonelik {}\n");
}

// One zone lies west of the calendar's three hours ahead of UTC and one east. When the series
// begins it is still 2 March in Los Angeles and already 07:30 on the 3rd in Tokyo.
INSTANTIATE_TEST_SUITE_P(Dilimler, TakvimUctanUca, testing::Values("America/Los_Angeles", "Asia/Tokyo"));

} // namespace
