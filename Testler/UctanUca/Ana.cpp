#include "AjanTesti.h"

#include "KovenarAlan/Portal/PortalAdresleri.h"

#include <QApplication>

#include <csignal>

using namespace kovenar;

int main(int argc, char** argv)
{
    // A full disk is played with a limit on the size of files.
    std::signal(SIGXFSZ, SIG_IGN);
    ::testing::InitGoogleTest(&argc, argv);
    // The engine's library is loaded long after the application object is made.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication uygulama(argc, argv);
    QApplication::setQuitOnLastWindowClosed(false);
    // Tests press at once what has just opened; a user's hand would be taken for one on its way elsewhere.
    QApplication::setDoubleClickInterval(0);

    // The portals' addresses and the keyring's file are read once in a process.
    SistemSaati saat;
    deneme::SahtePortal portal(saat);
    AjanTesti::portal_ = &portal;
    qputenv("TZ_UYAP_KOKU", portal.koken().toUtf8());
    deneme::SahteUets uets(saat);
    AjanTesti::uets_ = &uets;
    qputenv("TZ_UETS_KOKU", uets.koken().toUtf8());
    deneme::SahteVatandasPortali vatandas;
    AjanTesti::vatandas_ = &vatandas;
    qputenv("TZ_VATANDAS_KOKU", vatandas.koken().toUtf8());
    PortalAdresleri::guncel();
    const QTemporaryDir anahtarlik;
    if (qEnvironmentVariableIsEmpty("ANAHTARLIKSIZ")) {
        qputenv("SECRET_BACKEND", "file");
        qputenv("SECRET_FILE_TEST_PATH", QFile::encodeName(anahtarlik.filePath(u"kasa"_s)));
        qputenv("SECRET_FILE_TEST_PASSWORD", "deneme");
    }
    return RUN_ALL_TESTS();
}
