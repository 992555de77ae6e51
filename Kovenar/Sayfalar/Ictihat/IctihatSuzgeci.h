#pragma once

#include "Kovenar/Sayfalar/Ictihat/IctihatModeli.h"

#include <QWidget>

class QCheckBox;

namespace kovenar::arayuz {

class Bolge;

// The column at the left of the search: the courts, and beside results the other criteria too.
class IctihatSuzgeci : public QWidget
{
    Q_OBJECT
public:
    explicit IctihatSuzgeci(IctihatModeli& model);

private:
    void goster();
    QLayout* merciListesi();

    IctihatModeli& model_;
    Bolge* sayi_;
    Bolge* merciler_;
    QWidget* alanlar_;
    QWidget* tarihNotu_;
    QMultiHash<QString, QCheckBox*> kutucuklar_;
    std::optional<IctihatDurumu> gosterilen_;
};

} // namespace kovenar::arayuz
