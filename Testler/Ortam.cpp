// Linked into every test program; all of it holds before main() begins.
#include <QtGlobal>

#include <cstdlib>
#include <initializer_list>

#include <openssl/crypto.h>
#include <unistd.h>

extern "C" const char* __asan_default_options()
{
    // The browser engine deletes some objects by another size than it made them with.
    return "new_delete_type_mismatch=0";
}

extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\n"
#if QT_VERSION >= QT_VERSION_CHECK(6, 8, 0)
           // The engine leaves a surface behind, whose stacks end in these.
           "leak:libQt6Core\n"
           "leak:libQt6Gui\n"
#endif
           "leak:libQt6WebEngineCore\n"
           // Qt keeps its parser of a PDF that it could not read.
           "leak:libQt6Pdf\n"
           "leak:libglib-2.0\n"
           "leak:libsofthsm2\n";
}

extern "C" const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

namespace {

const bool ortamKuruldu = [] {
    ::setenv("QT_QPA_PLATFORM", "offscreen", 0);
    // A test that forgets its stand-in reaches nobody, least of all a real portal.
    for (const char* portal : {"TZ_UYAP_KOKU", "TZ_UETS_KOKU", "TZ_VATANDAS_KOKU"})
        ::setenv(portal, "http://127.0.0.1:1", 0);
    // Nor does one go the way of the desktop it is run on; what reads a desktop's proxy settings leaks, too.
    ::setenv("PX_MODULE_PATH", "/nonexistent", 0);
    // Its clean-up at exit races with the end of the worker threads, and what they hold then counts as
    // leaked.
    OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
    // The engine's sandbox refuses to start for root.
    if (::geteuid() == 0)
        ::setenv("QTWEBENGINE_DISABLE_SANDBOX", "1", 0);
    return true;
}();

} // namespace
