/*
 * End-to-end tests that put the agent under trouble: a malformed token, an occupied port, a disk
 * that takes no more bytes and a session without a keyring. The fixture runs the agent inside the
 * test process, so a test can reach its core directly as well as through requests. Damage is
 * judged by what the agent answers meanwhile and by what a restart brings back.
 */
#include "AjanTesti.h"

#include "Testler/Ciftler/HataBekle.h"

#include <QProcess>

#include <sys/resource.h>

using namespace kovenar;
using deneme::bekle;
using deneme::hatasi;

namespace {

// No file can grow while this lives, as on a full disk.
class DoluDisk
{
public:
    DoluDisk()
    {
        // The old limits are read first because the destructor puts them back. Only the soft limit
        // drops to 0: an unprivileged process that lowered its hard limit could not raise it
        // again.
        getrlimit(RLIMIT_FSIZE, &onceki_);
        const rlimit dolu{0, onceki_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &dolu);
    }
    DoluDisk(const DoluDisk&) = delete;
    DoluDisk& operator=(const DoluDisk&) = delete;
    ~DoluDisk() { setrlimit(RLIMIT_FSIZE, &onceki_); }

private:
    rlimit onceki_{};
};

using ArizaTesti = AjanTesti;

const JSONDegeri oturum =
    JSONDegeri::oku(R"({"cihazId":"c","belirtec":"belirtec-0","kullanici":{"id":"k1"}})");

} // namespace

TEST_F(ArizaTesti, TakesNoTokenWithALineBreakAndSignsOutWhollyWithoutOne)
{
    girisYapilmis();
    baslat();
    anahtar = eslestir();
    ASSERT_TRUE(tarifBekle());
    // The raw literal leaves \r\n to the JSON parser, so the token holds a real line break, and
    // x-ek: 1 would become a header of its own wherever the token went into one.
    EXPECT_EQ(iste(u"/rele/belirtec"_s, JSONDegeri::oku(R"({"belirtec":"a\r\nx-ek: 1"})")).durum, 400);
    ASSERT_TRUE(ajan->cekirdek().belirtecVar());

    altyapi::AnahtarZinciriKasasi().metinYaz(u"123456"_s, KasaHesabi::eimzaPin);
    yenidenBaslat();
    // Counts how often "true" occurs in the answer, so a lower count after signing out means that
    // a flag has gone.
    const auto pinVar = [&] { return iste(u"/esign/pin/status"_s).govde.jsonMetni().count(u"true"); };
    const auto once = pinVar();
    EXPECT_EQ(iste(u"/rele/belirtec"_s, JSONDegeri::oku(R"({"belirtec":null})")).durum, 200);
    EXPECT_LT(pinVar(), once);
}

TEST_F(ArizaTesti, StartsBesideWhoeverHoldsItsPortAndTakesItLater)
{
    QTcpServer baskasi;
    ASSERT_TRUE(baskasi.listen(QHostAddress::LocalHost, quint16(port)));
    girisYapilmis();
    baslat();
    EXPECT_TRUE(releBekle(ReleDurumu::bagli));
    const auto hata = *ajan->cekirdek().sunucuHatasi;
    ASSERT_TRUE(hata);
    EXPECT_EQ(hata->kod, u"PORT_DOLU"_s);
    EXPECT_TRUE(hata->ileti.contains(u"(port %1 kullanımda)"_s.arg(port)));
    baskasi.close();
    bekle(ajan->baslatmayiYenidenDene());
    EXPECT_FALSE(*ajan->cekirdek().sunucuHatasi);
    eslestir();
    EXPECT_EQ(iste(u"/health"_s).govde[u"hesap"][u"bagli"], JSONDegeri(true));
}

TEST_F(ArizaTesti, GoesOnWithAFullDiskAndLosesNothing)
{
    const auto releAyarla = [&](bool acik) {
        return iste(u"/rele/durum"_s, JSONDegeri::Nesne{{u"acik"_s, acik}}).govde[u"acik"].mantiksalDegeri();
    };
    girisYapilmis();
    baslat();
    eslestir();
    ASSERT_TRUE(releBekle(ReleDurumu::bagli));
    // The keyring's own file does not outlive a full disk.
    ASSERT_TRUE(tarifBekle());
    {
        // Lives in a block of its own, so that the limit is lifted before the restart has to write
        // anything.
        const DoluDisk dolu;
        // The answer carries the value that is kept, not the one asked for: still true, although
        // the relay does close for this run.
        EXPECT_EQ(releAyarla(false), true) << "it could not be stored";
        EXPECT_EQ(rele(), ReleDurumu::kapali);
        EXPECT_EQ(iste(u"/uyap/disconnect"_s, JSONDegeri::Nesne{}).durum, 200);
    }
    yenidenBaslat();
    ASSERT_TRUE(releBekle(ReleDurumu::bagli));
    EXPECT_EQ(releAyarla(false), false);
    yenidenBaslat();
    EXPECT_EQ(rele(), ReleDurumu::kapali);
}

TEST_F(ArizaTesti, RunsWithoutAKeyring)
{
    const char* const isaret = "ANAHTARLIKSIZ";
    // The parent branch starts this same test in a child with a changed environment. Without the
    // marker variable the child would start another child in turn.
    if (qEnvironmentVariableIsEmpty(isaret)) {
        auto ortam = QProcessEnvironment::systemEnvironment();
        ortam.remove(u"SECRET_BACKEND"_s);
        ortam.insert(u"DBUS_SESSION_BUS_ADDRESS"_s, u"unix:path=/olmayan"_s);
        ortam.insert(QString::fromLatin1(isaret), u"1"_s);
        QProcess program;
        program.setProcessEnvironment(ortam);
        program.setProcessChannelMode(QProcess::MergedChannels);
        // Keep the filter in step with the test's name: by default a filter that matches nothing
        // also ends with exit code 0.
        program.start(QCoreApplication::applicationFilePath(),
                      {u"--gtest_filter=ArizaTesti.RunsWithoutAKeyring"_s});
        EXPECT_TRUE(program.waitForFinished(60'000));
        EXPECT_EQ(program.exitCode(), 0) << program.readAll().constData();
        return;
    }
    baslat();
    EXPECT_EQ(iste(u"/health"_s).durum, 200);
    EXPECT_EQ(eslesmeIste().kod(), u"ESLESME_KULLANILAMIYOR"_s);
    const auto hata = hatasi(ajan->cekirdek().oturumuUygula(oturum));
    EXPECT_EQ(hata.kod, u"NO_DPAPI"_s);
    EXPECT_EQ(hata.httpDurum, 503);
    EXPECT_EQ(rele(), ReleDurumu::belirtecYok);
}
