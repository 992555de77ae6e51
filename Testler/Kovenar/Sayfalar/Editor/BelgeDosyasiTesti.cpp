/*
 * Tests saving a document and giving back its earlier text in a real temporary folder, with a
 * second writer getting in between. UdfDosyasi reads and writes bytes directly and often plays the
 * other person, while BelgeDosyasi is told what the file held and has its calls waited for with
 * bekle. To imitate a network share, a renameat2 defined here takes the place of the library's;
 * paylasimdaAdlandirilacak switches it over and has to be emptied after use.
 */
#include "Kovenar/Sayfalar/Editor/BelgeDosyasi.h"

#include "Deneme/Dongu.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "Testler/Ciftler/UdfUretici.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include <atomic>
#include <thread>

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using Yazma = BelgeDosyasi::Yazma;

namespace {

// What a share, which knows no exchange of names, holds before each of its renames.
std::function<void()> paylasimdaAdlandirilacak;

} // namespace

// In place of the library's.
extern "C" __attribute__((visibility("default"))) int
renameat2(int eskiKlasor, const char* eski, int yeniKlasor, const char* yeni, unsigned bayraklar) noexcept
{
    // EINVAL is what a file system without RENAME_EXCHANGE answers, so the writer has to make do
    // with plain renames.
    if (paylasimdaAdlandirilacak && (bayraklar & RENAME_EXCHANGE)) {
        errno = EINVAL;
        return -1;
    }
    // Called before the rename takes place, so it sees the folder as a cut at this moment would
    // leave it.
    if (paylasimdaAdlandirilacak)
        paylasimdaAdlandirilacak();
    // By its number, since a call by name would come straight back here.
    return int(::syscall(SYS_renameat2, eskiKlasor, eski, yeniKlasor, yeni, bayraklar));
}

namespace {

uyap::UdfBelge belge(const QString& metin)
{
    return {.bloklar = {udfParagraf(metin)}};
}

class BelgeDosyasiTesti : public testing::Test
{
protected:
    // Goes past BelgeDosyasi, so an open one is not told of the change.
    void baskasiYazsin(const QString& metin) const
    {
        UdfDosyasi::yaz(UdfDosyasi::paketle(belge(metin)), yol);
    }
    // Compares packed bytes, which works as long as paketle gives the same bytes for the same
    // text.
    bool icinde(const QString& metin) const
    {
        return UdfDosyasi::oku(yol) == UdfDosyasi::paketle(belge(metin));
    }

    // Has to stay before yol, whose initialiser asks it for the path.
    const QTemporaryDir klasor;
    const QString yol = klasor.filePath(u"Beyan.udf"_s);
};

TEST_F(BelgeDosyasiTesti, givesBackWhatSheWantedInItAndWhatSheTypedButNeverOverSomebodyElsesText)
{
    baskasiYazsin(u"eski"_s);
    BelgeDosyasi dosya(yol, UdfDosyasi::oku(yol));
    // Nothing has been saved yet, so there is nothing to give back.
    EXPECT_FALSE(bekle(dosya.geriVer()));
    bekle(dosya.yaz(belge(u"yazdığı"_s), Yazma::kendiliginden));
    // Giving back swaps the two texts: the first call brings eski, the second yazdığı again.
    for (const QString& beklenen : {u"eski"_s, u"yazdığı"_s}) {
        EXPECT_TRUE(bekle(dosya.geriVer()));
        EXPECT_TRUE(icinde(beklenen));
    }
    // The file no longer holds what dosya left in it, so geriVer declines and leaves it alone.
    baskasiYazsin(u"başkasının"_s);
    EXPECT_FALSE(bekle(dosya.geriVer()));
    EXPECT_TRUE(icinde(u"başkasının"_s));
}

TEST_F(BelgeDosyasiTesti, keepsWhatSomebodyElseSavesInTheSameInstant)
{
    constexpr int adet = 100;
    QByteArray bizim = "0";
    UdfDosyasi::yaz(bizim, yol);
    std::atomic bitti = false;
    const std::jthread baskasi([&] {
        for (int sira = 1; sira <= adet; ++sira) {
            const QByteArray onun = "onun " + QByteArray::number(sira);
            AtomikYazici::belgeYaz(onun, yol);
            // Waits until the other side has replaced this text. Writing the next one sooner would
            // destroy it by this thread's own hand, and the count at the end would fall short.
            while (UdfDosyasi::oku(yol) == onun)
                std::this_thread::yield();
        }
        bitti = true;
    });
    QSet<QByteArray> saklanan;
    for (int sira = 1; !bitti; ++sira) {
        const QByteArray yeni = QByteArray::number(sira);
        // bizim is what this side believes the file to hold. If something else was there, it is
        // put aside and the copy is returned, to be counted and removed.
        if (const auto kopya = UdfDosyasi::yaz(yeni, yol, {bizim, true})) {
            saklanan.insert(UdfDosyasi::oku(kopya->yol));
            QFile::remove(kopya->yol);
        }
        bizim = yeni;
    }
    // The 100 texts all differ, so a lost one makes the set smaller.
    EXPECT_EQ(saklanan.size(), adet);
    // Hidden files are listed too, so a temporary file left behind would show.
    EXPECT_EQ(QDir(klasor.path()).entryList(QDir::Files | QDir::Hidden), QStringList(u"Beyan.udf"_s));
}

TEST_F(BelgeDosyasiTesti, isThereWhileSomebodyElseSavesItOnAShare)
{
    baskasiYazsin(u"metin"_s);
    BelgeDosyasi dosya(yol, UdfDosyasi::oku(yol));
    ASSERT_TRUE(QFile::rename(yol, yol + u'~'));
    const std::jthread baskasi([this] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        QFile::rename(yol + u'~', yol);
    });
    // bak() is false for a file that is gone as well, so it is kayip() that tells whether the gap
    // of some 20 ms was waited out.
    EXPECT_FALSE(bekle(dosya.bak()));
    EXPECT_FALSE(dosya.kayip());
}

TEST_F(BelgeDosyasiTesti, isInSightOnAShareWheneverASaveIsCutOff)
{
    // The long name has 125 letters of two bytes, so 250 bytes, and 254 with .udf. The usual limit
    // on Linux is 255, so the words added for the copy fit only if the name is cut; that is why
    // just its first 100 letters are compared below.
    for (const QString& ad : {u"Beyan"_s, QString(125, u'ş')}) {
        const QString dosya = klasor.filePath(ad + u".udf"_s);
        UdfDosyasi::yaz("eski", dosya);
        QStringList gorulen;
        paylasimdaAdlandirilacak = [&] {
            for (const QString& gorunur : QDir(klasor.path()).entryList(QDir::Files))
                if (UdfDosyasi::oku(klasor.filePath(gorunur)) == "eski")
                    gorulen += gorunur;
        };
        UdfDosyasi::yaz("yeni", dosya, {"eski", true});
        // The hook refers to locals of this loop, and left in place it would refuse exchanges in
        // later tests too.
        paylasimdaAdlandirilacak = {};
        // The last one hides it, for it is about to be deleted.
        ASSERT_EQ(gorulen.size(), 3);
        EXPECT_EQ(gorulen[1], gorulen[2]);
        EXPECT_EQ(gorulen[0], ad + u".udf"_s);
        EXPECT_TRUE(gorulen[1].startsWith(ad.left(100)) && gorulen[1].contains(u" (önceki hâli "_s));
        EXPECT_EQ(QDir(klasor.path()).entryList(QDir::Files | QDir::Hidden), QStringList(ad + u".udf"_s));
        EXPECT_EQ(UdfDosyasi::oku(dosya), "yeni");
        QFile::remove(dosya);
    }
}

TEST_F(BelgeDosyasiTesti, savesAgainWhateverNameTheFirstSaveTook)
{
    // 251 letters and .udf make 255 bytes, the usual limit, so a temporary name cannot be made by
    // adding to this one.
    BelgeDosyasi dosya(klasor.filePath(QString(251, u'u') + u".udf"_s));
    for (const auto yazma : {Yazma::yeniYere, Yazma::kendiliginden, Yazma::kendiliginden})
        EXPECT_NO_THROW(bekle(dosya.yaz(belge(u"metin"_s), yazma)));
}

TEST_F(BelgeDosyasiTesti, tellsARenamedFileFromAShareOrAStickThatIsNotThere)
{
    const QString ev = QDir::homePath();
    // The flag says whether the place itself is away. In the first row the folder is there without
    // the file; in the second the folder is gone too, but it belonged to a home that is there.
    const std::pair<QString, bool> dosyalar[] = {
        {yol, false},
        {ev + u"/Silinen klasör/Beyan.udf"_s, false},
        {u"/media/ayse/BELLEK/Beyan.udf"_s, true},
        {u"/run/user/1000/gvfs/smb-share:server=buro,share=ortak/Beyan.udf"_s, true}};
    for (const auto& [dosya, uzakta] : dosyalar) {
        BelgeDosyasi sorulan(dosya);
        EXPECT_FALSE(bekle(sorulan.bak()));
        EXPECT_TRUE(sorulan.kayip());
        EXPECT_EQ(UdfDosyasi::uzaktaMi(sorulan.kayip()), uzakta) << dosya.toStdString();
        // An automatic save does not bring a lost file back, not even the first one, whose folder
        // exists.
        EXPECT_THROW(bekle(sorulan.yaz(belge({}), Yazma::kendiliginden)), std::system_error);
    }
}

} // namespace
