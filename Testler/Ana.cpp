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
#ifdef QT_WIDGETS_LIB
    // Tests press at once what has just opened; a user's hand would be taken for one on its way elsewhere.
    QApplication::setDoubleClickInterval(0);
#endif
    return RUN_ALL_TESTS();
}
