/*
 * Runs the whole program with a fake card against a fake notification site and a fake citizens'
 * portal. The tests act through the inbox, the ports, requests by path or a log-in window, and
 * then compare the answer with what the site counted and what lies on the disk. A task in the
 * background plays the user: it answers each request for a PIN and gathers the notices of new
 * mail. Because the faults armed at a site meet the next fitting request, the order of the calls
 * is part of each test.
 */
#include "AjanTesti.h"
#include "Deneme/Kart/SahteAdaletEImza.h"
#include "Deneme/Kart/SahteKart.h"
#include "KovenarAltyapi/Depo/AnahtarZinciriKasasi.h"
#include "KovenarTemel/Metin/Base64.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/HazirOlan.h"

#include <QDirIterator>

using namespace kovenar;
using deneme::bekle;
using deneme::hatasi;
using Ariza = deneme::SahteSite::Ariza;
using Durum = UetsOturumu::Durum;

namespace {

const JSONDegeri bos = JSONDegeri::Nesne{};
const QString ayse = deneme::SahteSite::ornekKimlik;

class TebligatTesti : public AjanTesti
{
protected:
    TebligatTesti()
    {
        // The card's environment is set before the program starts. ac() comes after the stored
        // sign-in, and pairing needs the running program.
        kart().ortamiKur();
        girisYapilmis();
        ac();
        eslestir();
    }
    // The card's driver is loaded once in a process.
    static const deneme::SahteKart& kart()
    {
        // Built at the first call and shared by the tests of the process, so a test must leave it
        // as it found it.
        static const deneme::SahteKart tek;
        return tek;
    }
    // Starts the program, with a user who types the right PIN whenever asked.
    void ac()
    {
        baslat();
        // The lambda captures nothing on purpose: the closure is gone once this statement ends,
        // while the coroutine runs on. Parameters are kept in the coroutine's own frame. After a
        // restart the new task replaces the one that listened to the former program.
        kullaniciGorevi.degistir([](TebligatTesti* t, Akis<arayuz::UygulamaOlayi> olaylar) -> Gorev<void> {
            while (const auto olay = co_await olaylar.sonraki()) {
                if (const auto* istek = std::get_if<arayuz::PinIstegi>(&*olay))
                    t->ajan->pinGir(istek->id, kart().pin(), true);
                // coz() stands last because it has an effect: it answers the notice. Notices with
                // another title are left unanswered here, and a body is noted only when coz()
                // returns true.
                if (const auto* bildirim = std::get_if<arayuz::YerelBildirim>(&*olay);
                    bildirim && bildirim->baslik == u"Yeni e-Tebligat" && bildirim->yanit->coz())
                    t->bildirimler << bildirim->govde;
            }
        }(this, ajan->olaylar()));
    }
    hizmet::UetsKutusu& kutu() { return ajan->uetsKutusu(); }
    JSONDegeri vatandasOturumu() const { return iste(u"/vatandas/oturum"_s).govde; }
    bool baglanana(Bilesen bilesen) const
    {
        return olana([&] { return durum(bilesen).durum == BaglantiDurumu::bagli; });
    }
    void acikMetinYok(const QList<QByteArray>& gizliler) const
    {
        // fileName() of a QFile includes the path it was given, so the names of folders and files
        // are searched along with the contents. A file that cannot be opened fails the test
        // instead of passing as empty.
        for (QDirIterator d(klasor.path(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
             d.hasNext();) {
            QFile dosya(d.next());
            ASSERT_TRUE(dosya.open(QIODevice::ReadOnly));
            const QByteArray icerik = dosya.fileName().toUtf8() + dosya.readAll();
            for (const QByteArray& gizli : gizliler)
                EXPECT_FALSE(icerik.contains(gizli)) << qPrintable(dosya.fileName());
        }
    }

    // Lives across ac(), so notices from before and after a restart gather in one list. It is
    // declared before the task that writes to it, and so outlives it.
    QStringList bildirimler;
    GorevKutusu kullaniciGorevi;
};

} // namespace

// Opening a notification changes its state at the site, so it needs consent and must not be
// repeated by the program itself.
TEST_F(TebligatTesti, LogsInWithTheCardAndOpensOnceAndOnlyWithConsent)
{
    const auto oturum = bekle(kutu().eimzaIleGiris(), 60'000);
    ASSERT_EQ(oturum.durum, Durum::bagli) << qPrintable(oturum.hata.value_or(QString()));
    EXPECT_TRUE(baglanana(Bilesen::uets));
    const auto liste = bekle(kutu().listele(300)).tebligatlar;
    ASSERT_EQ(liste.size(), 30);
    EXPECT_EQ(liste[1].merci, u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ"_s);

    // The three attempts that follow, through the inbox, the port and a path, must be turned down
    // before anything is sent. The site's list of requests therefore has to be the same
    // afterwards.
    const auto istekler = uets().istekler();
    EXPECT_EQ(hatasi(kutu().tebligatAc(liste[0].id, false)).kod, u"ONAY_GEREKLI"_s);
    EXPECT_EQ(hatasi(ajan->portlar().uets->tebligatDetayi(liste[0].id, false)).kod, u"ONAY_GEREKLI"_s);
    EXPECT_EQ(iste(u"/uets/messages/41030/open"_s, bos).durum, 404);
    EXPECT_EQ(uets().istekler(), istekler);

    const auto detay = bekle(kutu().tebligatAc(liste[0].id, true));
    EXPECT_EQ(detay.tebligat.durum, TebligatDurumu::okundu);
    EXPECT_EQ(bekle(kutu().deliller(liste[0].id)).back().olay, u"Muhatap tarafından açıldı (tebellüğ)"_s);
    EXPECT_EQ(bekle(kutu().belgeIndir(liste[0].id, detay.parcalar.at(0))).veri,
              deneme::SahteUets::parca(uets().kutu()[0], u"1"_s));

    // The line breaks during the opening, so nobody can tell whether it took effect. The answer
    // has to say so, and the count of 1 shows that no second attempt was made.
    const QString yol = u"/messages/%1/open"_s.arg(liste[1].id);
    uets().arizala(yol, Ariza::kopuk);
    EXPECT_EQ(hatasi(kutu().tebligatAc(liste[1].id, true)).kod, u"BELIRSIZ"_s);
    EXPECT_EQ(uets().kacKez(yol), 1);

    EXPECT_EQ(bekle(kutu().baglantiyiKes()).durum, Durum::bagliDegil);
    EXPECT_EQ(uets().kacKez(u"/logout"_s), 1);
    // The number is also sought as the hex of its characters, where "12" would read "3132", so
    // that writing it in that form does not hide it.
    acikMetinYok({ayse.toLatin1(), ayse.toLatin1().toHex()});
}

TEST_F(TebligatTesti, AnnouncesANewNotificationOnceAlsoOverARestart)
{
    ASSERT_EQ(bekle(kutu().eimzaIleGiris(), 60'000).durum, Durum::bagli);
    // The program looks at the list by itself after a log-in. Were that look still to come, it
    // could use up the fault armed next, which is meant for the test's own call.
    ASSERT_TRUE(olana([] { return uets().istekler().join(u' ').contains(u"/messages?"_s); }))
        << "the program's own first look";
    uets().arizala(u"/messages"_s, Ariza::bakim);
    EXPECT_EQ(hatasi(kutu().listele(300)).ileti, u"Bakım"_s);
    bekle(kutu().listele(20));
    // The new item arrives while the next answer is a fault. No notice may come from the failed
    // look, only from the live list that follows.
    uets().tebligatEkle(u"G"_s, u"Denemeli 7. İş Mahkemesi 2026/5"_s);
    uets().arizala(u"/messages"_s, Ariza::bakim);
    EXPECT_EQ(hatasi(kutu().listele(300)).ileti, u"Bakım"_s) << "the archive's copy is no live list";
    EXPECT_TRUE(bildirimler.isEmpty());
    bekle(kutu().listele(300));
    ASSERT_TRUE(olana([&] { return !bildirimler.isEmpty(); }));

    // The second item arrives while the program is stopped. After the restart it alone is new, and
    // listing twice must not announce it again.
    durdur();
    uets().tebligatEkle(u"Örnekkent 1. Noterliği"_s, u"İhtar"_s);
    ac();
    ASSERT_EQ(bekle(kutu().eimzaIleGirisDene(), 60'000).durum, Durum::bagli) << "the PIN was remembered";
    for (int i = 0; i < 2; ++i)
        bekle(kutu().listele(300));
    // With "G" as the sender the notice takes the court and the number out of the subject and sets
    // a dot between them. A full sender's name is shown as it is, without the subject.
    EXPECT_EQ(bildirimler,
              (QStringList{u"Denemeli 7. İş Mahkemesi · 2026/5"_s, u"Örnekkent 1. Noterliği"_s}));
}

// The archive belongs to the first person. While another is logged in it must not answer for them,
// and afterwards it must still be the first person's.
TEST_F(TebligatTesti, AGuestsSessionIsAnsweredFromNobodysArchive)
{
    const QString yol = hamDeger(UetsIslemi::mesajlar), burak = u"20000000046"_s;
    const auto arsivSahibi = [&] { return iste(yol, bos).govde[u"kimlik"][u"tcMaske"]; };
    ASSERT_EQ(bekle(kutu().eimzaIleGiris(), 60'000).durum, Durum::bagli);
    EXPECT_EQ(bekle(kutu().listele(300)).tebligatlar.size(), 30);
    bekle(kutu().baglantiyiKes());
    const JSONDegeri kendisi = arsivSahibi();
    // The mask leaves the last four digits, which is enough to tell the two apart: 0146 here,
    // while the guest's number ends in 0046.
    EXPECT_EQ(kendisi, JSONDegeri(u"*******0146"_s));

    bekle(kutu().baglan());
    penceredeGir(u"UETS"_s, uets(), burak);
    ASSERT_TRUE(baglanana(Bilesen::uets));
    EXPECT_EQ(bekle(kutu().listele(300)).tebligatlar.size(), 30);
    // With the live list refused, only the archive could answer. An owner that is null shows that
    // it was withheld from the guest.
    uets().arizala(u"/messages"_s, Ariza::reddet);
    EXPECT_EQ(arsivSahibi(), JSONDegeri());
    bekle(kutu().baglantiyiKes());
    EXPECT_EQ(arsivSahibi(), kendisi);
}

// The second try is stopped by the program's own guard, so the count of errors in a row stays at
// 1. The log-in at the end succeeds because there the user types the right PIN.
TEST_F(TebligatTesti, TriesAWrongRememberedPinOnce)
{
    const JSONDegeri yanlis = JSONDegeri::Nesne{{u"pin"_s, u"999999"_s}};
    bekle(ajan->portlar().imza->isle(ImzaIslemi::pinKaydet, yanlis, {}));
    const auto ilk = bekle(kutu().eimzaIleGirisDene(), 60'000);
    EXPECT_EQ(ilk.kod, u"CKR_PIN_INCORRECT"_s);
    EXPECT_TRUE(ilk.pinKoruma);
    EXPECT_EQ(bekle(kutu().eimzaIleGirisDene()).kod, u"PIN_KORUMA"_s);
    QFile koruma(veriKlasoru() + u"/pin-koruma.json"_s);
    ASSERT_TRUE(koruma.open(QIODevice::ReadOnly));
    EXPECT_EQ(JSONDegeri::oku(koruma.readAll())[u"ardisikHata"], JSONDegeri(1));
    EXPECT_EQ(bekle(kutu().eimzaIleGiris(), 60'000).durum, Durum::bagli);
}

TEST_F(TebligatTesti, TellsThatTheWindowWasClosedAndLogsInThroughTheNext)
{
    GorevKapsami kapsam;
    // Reconnecting lasts until the window is done with, so it runs in the scope while the test
    // closes that window. baglan() further down returns at once, still connecting.
    auto giris = kapsam.yurut(ajan->yenidenBaglan(Bilesen::uets));
    ASSERT_TRUE(olana([] { return pencere(u"UETS"_s); }));
    pencere(u"UETS"_s)->close();
    EXPECT_EQ(hatasi(std::move(giris)).ileti, u"Giriş penceresi kapatıldı."_s);
    EXPECT_EQ(bekle(kutu().durum()), (UetsOturumu{Durum::bagliDegil, u"Giriş penceresi kapatıldı."_s}));

    EXPECT_EQ(bekle(kutu().baglan()).durum, Durum::baglaniyor);
    penceredeGir(u"UETS"_s, uets(), ayse);
    EXPECT_TRUE(baglanana(Bilesen::uets));
    EXPECT_EQ(pencere(u"UETS"_s), nullptr);
    bekle(ajan->cikisYap());
    EXPECT_EQ(uets().kacKez(u"/logout"_s), 1);
}

TEST_F(TebligatTesti, ReconnectingTheCitizensPortalLastsUntilTheLogInInItsWindow)
{
    GorevKapsami kapsam;
    auto giris = kapsam.yurut(ajan->yenidenBaglan(Bilesen::uyapVatandas));
    penceredeGir(u"e-Devlet ile giriş"_s, vatandas(), ayse);
    bekle(std::move(giris), 60'000);
    EXPECT_EQ(vatandasOturumu()[u"status"], JSONDegeri(u"CONNECTED"_s));
}

TEST_F(TebligatTesti, ACitizensSessionOutlivesARestartAndGivesWayToTheNextPersons)
{
    const QString baslik = u"e-Devlet ile giriş"_s, burak = u"20000000046"_s;
    const auto evrak = [&] {
        const JSONDegeri govde = JSONDegeri::Nesne{{u"dosyaId"_s, u"5002"_s}, {u"evrakId"_s, u"92"_s}};
        return base64Coz(iste(u"/vatandas/evrak"_s, govde).govde[u"base64"].metinHali());
    };
    // Taken before the first connection, so that the stream holds each change of state that the
    // loop causes.
    auto durumlar = ajan->portlar().vatandas->durumAkisi();
    for (const QString& kisi : {ayse, burak}) {
        EXPECT_EQ(iste(u"/vatandas/baglan"_s, bos).govde[u"status"], JSONDegeri(u"CONNECTING"_s));
        penceredeGir(baslik, vatandas(), kisi);
        ASSERT_TRUE(baglanana(Bilesen::uyapVatandas));
        EXPECT_EQ(evrak(), deneme::SahteVatandasPortali::belge(kisi, u"5002"_s, u"92"_s));
    }
    using B = BaglantiDurumu;
    // The second person's log-in goes from connected straight to connecting, with no closed state
    // in between.
    for (const B beklenen : {B::kapali, B::baglaniyor, B::bagli, B::baglaniyor, B::bagli})
        EXPECT_EQ(deneme::hazirOlan(durumlar).value().durum, beklenen);

    // The program is stopped before the search, so that what it writes on its way out is searched
    // as well.
    durdur();
    acikMetinYok({burak.toLatin1(), burak.toLatin1().toHex(), "vatandas-oturumu"});
    ac();
    // The window is looked for at each poll and not just at the end, so one that opens briefly
    // during the return of the session is noticed too.
    ASSERT_TRUE(olana([&] {
        EXPECT_EQ(pencere(baslik), nullptr);
        return durum(Bilesen::uyapVatandas).durum == B::bagli;
    }));
    EXPECT_EQ(vatandasOturumu()[u"dosyaSayisi"], JSONDegeri(1));

    const QDir depo(veriKlasoru() + u"/uyap"_s, u"vatandas*"_s);
    EXPECT_EQ(depo.entryList(QDir::Files).size(), 2);
    iste(u"/vatandas/cikis"_s, bos);
    EXPECT_EQ(depo.entryList(QDir::Files, QDir::Name), QStringList());
}
