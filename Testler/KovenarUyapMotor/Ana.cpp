#include <gtest/gtest.h>

#include <QApplication>

int main(int argc, char** argv)
{
    ::testing::InitGoogleTest(&argc, argv);
    // The stand-ins' certificates are their own.
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "--ignore-certificate-errors");
    // The engine's library is loaded long after the application object is made.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication uygulama(argc, argv);
    return RUN_ALL_TESTS();
}
