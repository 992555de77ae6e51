#include "OrnekKaydi.h"

#include <QApplication>
#include <QPainter>

namespace kovenar::ornekler {

namespace {

QList<Ornek>& liste()
{
    static QList<Ornek> ornekler;
    return ornekler;
}

bool ustunde(const QWidget* parca, const QWidget* pencere)
{
    while (parca && parca != pencere)
        parca = parca->parentWidget();
    return parca;
}

} // namespace

OrnekKaydi::OrnekKaydi(QString ad, QSize boyut, std::function<QWidget*()> olustur,
                       std::function<void(QWidget*)> gosterilince)
{
    liste().append({std::move(ad), boyut, std::move(olustur), std::move(gosterilince)});
}

const QList<Ornek>& OrnekKaydi::hepsi()
{
    std::ranges::sort(liste(), {}, &Ornek::ad);
    return liste();
}

QImage pencereResmi(QWidget* pencere)
{
    QImage resim = pencere->grab().toImage();
    QPainter ressam(&resim);
    for (QWidget* ust : QApplication::topLevelWidgets()) {
        if (ust != pencere && ust->isVisible() && ustunde(ust, pencere))
            ressam.drawPixmap(ust->mapToGlobal(QPoint()) - pencere->mapToGlobal(QPoint()), ust->grab());
    }
    return resim;
}

} // namespace kovenar::ornekler
