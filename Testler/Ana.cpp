#include <gtest/gtest.h>

#ifdef QT_WIDGETS_LIB
#include <QApplication>
using Uygulama = QApplication;
#else
#include <QCoreApplication>
using Uygulama = QCoreApplication;
#endif

int main(int argc, char** argv)
{
    ::testing::InitGoogleTest(&argc, argv);
    Uygulama uygulama(argc, argv);
    return RUN_ALL_TESTS();
}
