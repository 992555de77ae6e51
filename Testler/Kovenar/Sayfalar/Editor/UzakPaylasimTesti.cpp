/*
 * Counts what the main thread asks the file system about a path with "uzak-paylasim" in it, and
 * expects nothing of the kind while other documents are opened and saved. The program's own stat,
 * statx and access take the place of the library's, report the path to sorulur and then make the
 * system call themselves.
 */
#include "EditorTesti.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"

#include <atomic>
#include <cstring>

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

// What the main thread asks about a share, which would hang with it.
std::atomic<int> anadanSorulan;

void sorulur(const char* yol)
{
    if (yol && std::strstr(yol, "uzak-paylasim") && ::gettid() == ::getpid())
        ++anadanSorulan;
}

} // namespace

#define DISARI extern "C" __attribute__((visibility("default")))

// In place of the library's.
DISARI int stat(const char* yol, struct stat* bilgi) noexcept
{
    sorulur(yol);
    // Calling stat by its name would end up here again; syscall goes to the kernel and sets errno
    // as the library does.
    return int(::syscall(SYS_newfstatat, AT_FDCWD, yol, bilgi, 0));
}

DISARI int statx(int klasor, const char* yol, int bayraklar, unsigned maske, struct statx* bilgi) noexcept
{
    sorulur(yol);
    return int(::syscall(SYS_statx, klasor, yol, bayraklar, maske, bilgi));
}

DISARI int access(const char* yol, int kip) noexcept
{
    sorulur(yol);
    return int(::syscall(SYS_faccessat, AT_FDCWD, yol, kip));
}

namespace {

class UzakPaylasimTesti : public EditorTesti
{};

TEST_F(UzakPaylasimTesti, holdsNeitherOtherDocumentsNorTheStart)
{
    ASSERT_TRUE(QDir(klasor.path()).mkdir(u"uzak-paylasim"_s));
    const QString uzakta = dosyaYaz(u"uzak-paylasim/Ortak.udf"_s, udf(u"ortak"_s));
    anadanSorulan = 0;
    // The question must be asked before the counter is read. If it went uncounted, the zero at the
    // end would prove nothing.
    ASSERT_TRUE(QFileInfo::exists(uzakta) && anadanSorulan > 0) << "the questions are heard";
    dosyaAc(uzakta);
    isleriBitir();

    anadanSorulan = 0;
    dosyaAc(dosyaYaz(u"Beyan.udf"_s, udf(u"beyan"_s)));
    editor->resize(1300, 700);
    secilenYol = klasor.filePath(u"Yeni.udf"_s);
    tikla(u"Farklı kaydet…"_s);
    EXPECT_EQ(dosyaMetni(*secilenYol), u"beyan"_s);
    // Ortak, Beyan and Yeni: the remote file is still listed although nobody asked whether it
    // exists.
    EXPECT_EQ(YerelUdfBelgeleri(ortam.tercihler).sonlar().size(), 3);
    gecsin(10'000);
    EXPECT_EQ(anadanSorulan, 0);
}

} // namespace
