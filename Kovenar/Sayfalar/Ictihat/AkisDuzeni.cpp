/*
 * Places items in lines that wrap at the given width. `olc` computes the rectangles from the
 * origin, and the size functions and `setGeometry` all use it, so the reported height fits the
 * placement.
 */
#include "Kovenar/Sayfalar/Ictihat/AkisDuzeni.h"

namespace kovenar::arayuz {

AkisDuzeni::AkisDuzeni(int aralik)
    : aralik_(aralik)
{
    setContentsMargins({});
}

AkisDuzeni::~AkisDuzeni()
{
    // The layout owns its items; the QLayout base does not delete them.
    qDeleteAll(ogeler_);
}

QLayoutItem* AkisDuzeni::takeAt(int sira)
{
    // Callers take items until they get null, so an index out of range must give null.
    return sira >= 0 && sira < ogeler_.size() ? ogeler_.takeAt(sira) : nullptr;
}

AkisDuzeni::Olcu AkisDuzeni::olc(int genislik) const
{
    Olcu olcu;
    QPoint yer;
    for (const QLayoutItem* oge : ogeler_) {
        const QSize boyut = oge->sizeHint();
        // Width 100, gap 10, items 60, 30 and 40 wide and 20 high: the second ends at 70 + 30 =
        // 100 and stays; the third would end at 150 and starts a line at y = 30. The first item of
        // a line stays there however wide it is.
        if (yer.x() > 0 && yer.x() + boyut.width() > genislik)
            yer = {0, olcu.boyut.height() + aralik_};
        olcu.yerler << QRect(yer, boyut);
        yer.rx() += boyut.width() + aralik_;
        olcu.boyut = olcu.boyut.expandedTo({yer.x(), yer.y() + boyut.height()});
    }
    return olcu;
}

void AkisDuzeni::setGeometry(const QRect& alan)
{
    QLayout::setGeometry(alan);
    const auto yerler = olc(alan.width()).yerler;
    for (qsizetype i = 0; i < ogeler_.size(); ++i)
        ogeler_[i]->setGeometry(yerler[i].translated(alan.topLeft()));
}

} // namespace kovenar::arayuz
