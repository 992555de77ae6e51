// The yardstick: a window of Qt's own with sixty controls.
#include "PencereIzi.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

using kovenar::olcum::PencereIzi;

int main(int argc, char** argv)
{
    const QApplication uygulama(argc, argv);
    // Comes after the application object, since its constructor installs the filter on qApp.
    PencereIzi iz;
    QWidget pencere;
    auto* izgara = new QGridLayout(&pencere);
    for (int i = 0; i < 15; ++i) {
        const QString ad = QStringLiteral("Alan %1").arg(i);
        izgara->addWidget(new QLabel(ad), i, 0);
        izgara->addWidget(new QLineEdit(ad), i, 1);
        izgara->addWidget(new QCheckBox(ad), i, 2);
        izgara->addWidget(new QPushButton(ad), i, 3);
    }
    pencere.resize(1240, 820);
    pencere.show();
    // Must be registered before exec(): paints that arrive with nothing registered are passed
    // over.
    iz.cizilince([&pencere] { return &pencere; },
                 [] {
                     // This line goes out first because the benchmark takes the arrival of the
                     // first line as the opening time; the later ones become counters.
                     PencereIzi::soyle("hazir");
                     PencereIzi::soyle("bellek", PencereIzi::bellekMB());
                     QApplication::quit();
                 });
    return QApplication::exec();
}
