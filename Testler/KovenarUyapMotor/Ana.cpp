#include <gtest/gtest.h>

#include <QApplication>

#include <unistd.h>

int main(int argc, char** argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    // The engine's sandbox refuses to start for root.
    if (::geteuid() == 0)
        qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
    ::testing::InitGoogleTest(&argc, argv);
    // The engine's library is loaded long after the application object is made.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication uygulama(argc, argv);
    return RUN_ALL_TESTS();
}
