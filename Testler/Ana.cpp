#include <gtest/gtest.h>

#ifdef QT_WIDGETS_LIB
#include <QApplication>
using Uygulama = QApplication;
#else
#include <QCoreApplication>
using Uygulama = QCoreApplication;
#endif

#include <openssl/crypto.h>

int main(int argc, char** argv)
{
    // Its clean-up at exit would race with the worker threads that are just ending.
    OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
    ::testing::InitGoogleTest(&argc, argv);
    Uygulama uygulama(argc, argv);
    return RUN_ALL_TESTS();
}
