// Feeds come from the project's own script; a version's program is a script that tells its number.
#include "Kovenar/Sayfalar/Ayarlar/GuncellemeSayfasi.h"
#include "KovenarHizmetler/Guncelleme/KurulumKlasoru.h"
#include "Testler/Ciftler/EkranTesti.h"
#include "Testler/Ciftler/SahteSunucu.h"

#include <QDir>
#include <QProcess>

#include <sys/resource.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

using Asama = Guncelleyici::Asama;
constexpr qint64 saatMs = 3'600'000;

// Each test gets a temporary folder with version 1.2.0 installed, a local server for the feed and
// a clock that moves by hand. The usual order is yayimla(), baslat(), perhaps ilerlet(), then
// cikarkenKur(), with kurulu() to see what is on disk.
class GuncelleyiciTesti : public EkranTesti
{
protected:
    GuncelleyiciTesti()
    {
        // The script leaves gizli.pem for signing; what it prints is given to the updater as its
        // key.
        anahtar = kabuk("\"$BETIK\" anahtar gizli.pem");
        arsivYap("1.2.0");
        // benim.txt is a file of the person's own inside the installation, which an update must
        // leave alone.
        kabuk("tar -xzf arsiv && echo dilekce > kovenar/benim.txt");
    }

    // Runs a command in the test's folder, where -e stops it at the first failure. Runs of white
    // space in the output, line ends too, become one space, so results can be compared as one
    // line.
    QString kabuk(const QByteArray& komut) const
    {
        QProcess surec;
        surec.setWorkingDirectory(klasor.path());
        surec.start(u"env"_s, {u"BETIK="_s + QStringLiteral(AKIS_BETIGI), u"bash"_s, u"-ec"_s,
                               QString::fromUtf8(komut)});
        EXPECT_TRUE(surec.waitForFinished(-1) && surec.exitCode() == 0)
            << komut.constData() << surec.readAllStandardError().constData();
        return QString::fromUtf8(surec.readAllStandardOutput()).simplified();
    }
    void arsivYap(const QByteArray& surum, const QByteArray& program = {}) const
    {
        const QByteArray yer = "yapim/kovenar/surumler/" + surum + "/bin";
        // With exactly one argument, as in "kovenar --surum", the script only prints its number.
        // Started otherwise it also leaves the file basladi-<version>, by which a test sees that
        // it was launched. The text goes between single quotes below, so it must contain none.
        const QByteArray betik = program.isEmpty() ? "echo " + surum + "; [ $# = 1 ] || touch " +
                                                         klasor.filePath(u"basladi-"_s).toUtf8() + surum
                                                   : program;
        // The dolgu file of 100,000 bytes makes the version larger than the file size limit that
        // the full disk test sets.
        kabuk("rm -rf yapim; mkdir -p " + yer + "; printf '#!/bin/sh\\n%s\\n' '" + betik + "' > " + yer +
              "/kovenar; chmod +x " + yer + "/kovenar; head -c 100000 /dev/zero > " + yer +
              "/dolgu; ln -s surumler/" + surum + " yapim/kovenar/guncel; tar -czf arsiv -C yapim kovenar");
    }
    // `sonra` may spoil what was signed.
    void yayimla(const QByteArray& surum, const QByteArray& sonra = "true", const QByteArray& program = {})
    {
        // A new server each time, so the counted requests start at zero. This must have run before
        // baslat(), which asks the server for its address.
        sunucu.emplace();
        arsivYap(surum, program);
        // The signature is made first and `sonra` runs after it, so a change there no longer fits
        // what was signed.
        kabuk("\"$BETIK\" imzala gizli.pem arsiv " + sunucu->kok().toUtf8() + "/arsiv akis; " + sonra);
        for (const auto& ad : {u"akis"_s, u"akis.imza"_s, u"arsiv"_s}) {
            // The files are read after `sonra` has run. One that it removed or renamed gets its
            // path closed, as on a server that lacks it.
            if (QFile dosya(klasor.filePath(ad)); dosya.open(QIODevice::ReadOnly))
                sunucu->yanitla(u"GET /"_s + ad, HTTPYaniti{200, {}, dosya.readAll()});
            else
                sunucu->kapat(u"GET /"_s + ad);
        }
    }
    // The program starts, and has done its first check.
    void baslat(const QString& program = u"kovenar/guncel/bin/kovenar"_s)
    {
        // A second call destroys the updater and builds a new one, which plays a restart: folder,
        // preferences and clock keep their state.
        g.emplace(onizleme.tercihler, saat);
        g->kur({{{}, {}, sunucu->kok() + u"/akis"_s, anahtar},
                klasor.filePath(program),
                [this] { return mesgul; },
                [this](const YerelBildirim& b) { bildirimler << b; },
                [this](const QString&) { ++uyarilar; },
                [this](bool sor) { cikislar << sor; },
                [this] { return tebligatIzleniyor; }});
        durul();
    }
    void durul()
    {
        // Turns the loop once before asking, because work that was only just queued has not
        // changed the stage yet and the wait would end at once.
        dondur();
        ASSERT_TRUE(dondur(
            [&] { return g->asama() != Asama::denetleniyor && g->asama() != Asama::indiriliyor; }, 60'000));
    }
    void ilerlet(qint64 ms)
    {
        saat.ilerlet(ms);
        durul();
    }
    // The version that starts, and the folders of all.
    std::string kurulu() const
    {
        // Goes through the guncel link, so the number before the colon is the version that would
        // start. ls -A also shows hidden folders, so leftovers of an unpacking would be noticed.
        return kabuk("kovenar/guncel/bin/kovenar --surum; echo :; ls -A kovenar/surumler").toStdString();
    }

    QTemporaryDir klasor;
    QString anahtar;
    std::optional<SahteSunucu> sunucu;
    bool mesgul = false;
    bool tebligatIzleniyor = false;
    QList<YerelBildirim> bildirimler;
    // The argument of each request to quit: true after a person's request, false when the updater
    // chose the moment at night.
    QList<bool> cikislar;
    int uyarilar = 0;
    // Declared last and so destroyed first, while the members that its callbacks write to still
    // exist.
    std::optional<Guncelleyici> g;
};

TEST_F(GuncelleyiciTesti, YeniSurumYaninaAcilirVeCikarkenYeriniAlir)
{
    onizleme.tercihler.yaz(u"guncellemeOtomatik"_s, false);
    // 1.10.0 is newer than 1.2.0 by number but would come before it as text.
    yayimla("1.10.0");
    baslat();
    // With automatic updates off, the start must not send a single request.
    EXPECT_TRUE(sunucu->istekler.empty());
    g->guncelle();
    pencere = std::make_unique<GuncellemeSayfasi>(*g, nullptr);
    pencere->show();
    EXPECT_TRUE(yazilar().contains(u"denetleniyor"));
    durul();
    // The new version lies beside the old one, and the link still leads to 1.2.0 until the program
    // quits.
    EXPECT_EQ(kurulu(), "1.2.0 : 1.10.0 1.2.0");
    EXPECT_TRUE(bildirimler.size() == 1 && bildirimler[0].yenidenBaslatEylemi);

    tebligatIzleniyor = true;
    bas(u"Yeniden başlat"_s);
    // With an update ready, a check by hand asks to quit just as the button does, hence two
    // entries.
    g->kullaniciDenetimi();
    EXPECT_EQ(cikislar, (QList{true, true}));
    tebligatIzleniyor = false;
    // Quitting may still be called off.
    EXPECT_EQ(kurulu(), "1.2.0 : 1.10.0 1.2.0");
    g->cikarkenKur(true);
    EXPECT_TRUE(dondur([&] { return QFile::exists(klasor.filePath(u"basladi-1.10.0"_s)); }, 60'000));

    pencere.reset();
    // Plays the start after the update. Watching was on when the restart was asked for and is off
    // now, which the person is told; the folder of 1.2.0 is cleared away too.
    baslat();
    EXPECT_EQ(bildirimler.last().kimlik, u"kopuk-uets"_s) << "nobody watches for new notifications now";
    g->guncelle();
    durul();
    EXPECT_EQ(g->asama(), Asama::guncel);
    EXPECT_EQ(kurulu(), "1.10.0 : 1.10.0");
    EXPECT_EQ(kabuk("cat kovenar/benim.txt"), u"dilekce"_s);
    EXPECT_EQ(sunucu->sayi(u"GET /arsiv"_s), 1);
}

TEST_F(GuncelleyiciTesti, HerArizaEskiProgramiCalisirBirakirVeSoyler)
{
    // One row for each fault: the version published, the command that spoils it, the program
    // inside, part of the expected message, and whether the archive was requested. A fault in the
    // feed, or an older version, has to be found before any download, hence 0.
    const struct
    {
        const char *surum, *boz, *program, *ileti;
        int indirme;
    } durumlar[] = {{"1.3.0", "sed -i s/1.3.0/1.4.0/ akis", "", "imzası doğrulanamadı", 0},
                    {"1.3.0",
                     "\"$BETIK\" anahtar el.pem; \"$BETIK\" imzala el.pem arsiv http://127.0.0.1:1/ akis", "",
                     "imzası doğrulanamadı", 0},
                    {"1.3.0", "head -c 99999 /dev/zero > akis", "", "beklenenden büyük", 0},
                    {"1.1.9", "true", "", "kurulu sürümden eski", 0},
                    {"1.3.0", "printf xx | dd of=arsiv bs=1 seek=4 conv=notrunc", "", "aynı değil", 1},
                    {"1.3.0", "truncate -s -1 arsiv", "", "eksik indi", 1},
                    {"1.3.0", "rm arsiv", "", "indirilemedi", 1},
                    {"1.3.0", "truncate -s 8M arsiv", "", "beklenenden büyük", 1},
                    {"1.3.0", "true", "exit 127", "bu bilgisayarda çalışmıyor", 1}};
    for (const auto& durum : durumlar) {
        SCOPED_TRACE(durum.boz);
        yayimla(durum.surum, durum.boz, durum.program);
        baslat();
        EXPECT_TRUE(g->hata().value_or(QString()).contains(QString::fromUtf8(durum.ileti)))
            << qPrintable(g->hata().value_or(QString()));
        // Counts above 1 are cut to 1: the row says whether the archive was asked for, not how
        // often.
        EXPECT_EQ(std::min(sunucu->sayi(u"GET /arsiv"_s), 1), durum.indirme);
        // Quitting after a failed update must change nothing, neither the link nor the folders.
        g->cikarkenKur(false);
        EXPECT_EQ(kurulu(), "1.2.0 : 1.2.0");
    }
    EXPECT_TRUE(bildirimler.isEmpty());
}

TEST_F(GuncelleyiciTesti, DoluDiskVeYaridaKalanKurulumErtesiGunAsilir)
{
    yayimla("1.3.0");
    // What a kill leaves while unpacking, and before the link is replaced.
    kabuk("cd kovenar/surumler; mkdir -p .yarim-a/kovenar/surumler/1.3.0/bin .yarim-b; ln -s surumler/1.3.0 "
          ".yarim-b/guncel");
    rlimit olagan{};
    ::getrlimit(RLIMIT_FSIZE, &olagan);
    // A limit of 50,000 bytes per file stands for the full disk, as the padding file needs
    // 100,000. It holds for the whole process, so it is lifted right after the start.
    const rlimit dar{50'000, olagan.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &dar);
    baslat();
    ::setrlimit(RLIMIT_FSIZE, &olagan);
    EXPECT_TRUE(g->hata().value_or(QString()).contains(u"Diskte yer"));
    // The two .yarim- folders made above are gone as well, or ls -A would list them.
    EXPECT_EQ(kurulu(), "1.2.0 : 1.2.0");

    // After 23 hours there is still the one request from the start; the 24th hour brings the next
    // check, which succeeds and clears the error.
    ilerlet(23 * saatMs);
    EXPECT_EQ(sunucu->sayi(u"GET /akis"_s), 1);
    ilerlet(saatMs);
    ASSERT_TRUE(g->guncellemeHazir() && !g->hata());

    // What fails while quitting is told at the next start.
    kabuk("rm -r kovenar/surumler/1.3.0");
    g->cikarkenKur(false);
    EXPECT_EQ(kurulu(), "1.2.0 : 1.2.0");
    // Without a key there is no feed to check, but the failure kept from the last quit must still
    // be shown.
    anahtar.clear();
    baslat();
    EXPECT_TRUE(g->hata() && bildirimler.last().govde == *g->hata()) << "also where no updater can run";
}

TEST_F(GuncelleyiciTesti, AgYokkenYapilamayanDenetimAgGelinceYapilir)
{
    // The feed is renamed after signing, so its path is closed while signature and archive can be
    // fetched.
    yayimla("1.3.0", "mv akis sonraki");
    baslat();
    // A failed check is repeated after ten minutes and not the next day: one request at the start
    // and one now.
    ilerlet(600'000);
    EXPECT_EQ(sunucu->sayi(u"GET /akis"_s), 2);
    EXPECT_TRUE(g->hata());
    EXPECT_EQ(uyarilar, 1) << "the log has one line for one cause";

    QFile akis(klasor.filePath(u"sonraki"_s));
    ASSERT_TRUE(akis.open(QIODevice::ReadOnly));
    sunucu->yanitla(u"GET /akis"_s, HTTPYaniti{200, {}, akis.readAll()});
    // Two steps of ten minutes, as the next try need not fall into the first.
    ilerlet(600'000);
    ilerlet(600'000);
    EXPECT_TRUE(g->guncellemeHazir() && !g->hata());
}

TEST_F(GuncelleyiciTesti, AyniKlasordenCalisanlarBirbiriniBozmaz)
{
    // Stands for a second running program that uses the folder, found while the link still led to
    // 1.2.0.
    auto oteki = hizmet::KurulumKlasoru::bul(klasor.filePath(u"kovenar/guncel/bin/kovenar"_s));
    yayimla("1.3.0");
    baslat();
    QFile arsiv(klasor.filePath(u"arsiv"_s));
    ASSERT_TRUE(arsiv.open(QIODevice::ReadOnly));
    // The updater has already unpacked 1.3.0 here; unpacking it again from the other side must not
    // fail.
    EXPECT_NO_THROW(oteki->ac(arsiv.readAll(), {1, 3, 0}));

    g->cikarkenKur(false);
    baslat();
    // 1.2.0 stays although the link has moved on, because the other one still holds it. After
    // oteki.reset() the next start removes it.
    EXPECT_EQ(kurulu(), "1.3.0 : 1.2.0 1.3.0");
    oteki.reset();
    baslat();
    EXPECT_EQ(kurulu(), "1.3.0 : 1.3.0");
}

TEST_F(GuncelleyiciTesti, BirGunBekleyenGuncellemeGeceBosAndaKurulur)
{
    // It is 11:53.
    yayimla("1.3.0");
    baslat();
    // 02:53 of the next night, but the update has waited only 15 hours, less than a day.
    ilerlet(15 * saatMs);
    // The wait goes on counting after a crash.
    baslat();
    // 14:53, after 27 hours: long enough, but not at night.
    ilerlet(12 * saatMs);
    mesgul = true;
    // 02:53 again, after 39 hours. Now only the running work stands in the way, and ten minutes
    // after it ends the request to quit comes.
    ilerlet(12 * saatMs);
    EXPECT_TRUE(cikislar.isEmpty());
    mesgul = false;
    ilerlet(600'000);
    EXPECT_EQ(cikislar, QList{false});
    g->cikarkenKur(false);
    EXPECT_EQ(kurulu(), "1.3.0 : 1.2.0 1.3.0");
    // The stored moment is cleared with the installation, or the next update would seem to have
    // waited since then.
    EXPECT_FALSE(onizleme.tercihler.tamsayi(u"guncellemeHazirOlma"_s));
    EXPECT_EQ(sunucu->sayi(u"GET /arsiv"_s), 1);
}

TEST_F(GuncelleyiciTesti, PaketleKurulanSorulanaKadarSusar)
{
    yayimla("1.3.0");
    // The link leads to the running test program itself, so the updater finds its own program
    // outside a folder of versions, as after an installation by package.
    kabuk("mkdir -p usr/bin; ln -s '" + QCoreApplication::applicationFilePath().toUtf8() +
          "' usr/bin/kovenar");
    baslat(u"usr/bin/kovenar"_s);
    // An automatic check keeps quiet about this; the explanation appears when the person asks.
    EXPECT_FALSE(g->hata());
    g->guncelle();
    EXPECT_EQ(
        g->hata(),
        u"Güncelleme denetimi başlatılamadı: Kovenar bu bilgisayarda sistemin paket yöneticisiyle güncellenir."_s);
    EXPECT_TRUE(cikislar.isEmpty());

    kabuk("rm usr/bin/kovenar");
    g->guncelle();
    EXPECT_TRUE(cikislar.isEmpty()) << "it was removed: nothing would start again";
    arsivYap("1.3.0");
    // The file at the program's path is now another one than the one running, so a restart brings
    // the new version without any download.
    kabuk("mv yapim/kovenar/guncel/bin/kovenar usr/bin/"); // as the package manager does
    g->kullaniciDenetimi();
    EXPECT_TRUE(cikislar.isEmpty()) << "she asked for a look, not for a restart";
    g->guncelle();
    EXPECT_EQ(cikislar, QList{true});
    g->cikarkenKur(true);
    EXPECT_TRUE(dondur([&] { return QFile::exists(klasor.filePath(u"basladi-1.3.0"_s)); }, 60'000));

    anahtar.clear();
    baslat(u"kovenar/surumler/1.2.0/bin/kovenar"_s);
    // No key means that no checks are started, and the server sees no request.
    EXPECT_FALSE(g->baslat());
    EXPECT_TRUE(sunucu->istekler.empty());

    // Without a feed a newer archive is unpacked by hand.
    cikislar.clear();
    g->guncelle();
    EXPECT_TRUE(cikislar.isEmpty());
    arsivYap("1.4.0");
    // Unpacking over the installation also moves the guncel link to 1.4.0. That is how the updater
    // can tell that a restart is worth it, though it fetched nothing.
    kabuk("tar -xzf arsiv");
    g->kullaniciDenetimi();
    EXPECT_TRUE(cikislar.isEmpty());
    g->guncelle();
    EXPECT_EQ(cikislar, QList{true});
    g->cikarkenKur(true);
    EXPECT_TRUE(dondur([&] { return QFile::exists(klasor.filePath(u"basladi-1.4.0"_s)); }, 60'000));
}

} // namespace
